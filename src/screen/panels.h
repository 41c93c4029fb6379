// What floats above every screen, and the two calls that open and close a screen's GUI pass.
#pragma once
#include "engine/types.h"

#include <span>

namespace PubF {

// The game's list of it (game/panel_list.cpp), in drawing order, the last on top.
struct Panel {
    bool* shown;                  // none: busy() asks it by another way
    void (*draw)(float elapsed);  // none: it only counts as busy
    bool busyOnlyInHub = false;   // shown over another screen, it leaves that screen's input live
};
extern const std::span<const Panel> panels;

// Whether something is open or running that takes all input. gSystemProcessing is its answer at the start of the pass.
bool busy();

// First call of a pass: the pass time and the busy flag.
void CheckSystemProcess();
// After the screen has drawn itself: the panels, ripple, side bars, and the save of the store once the game has been idle
// for the screen's quiet time in ms (0: not on this screen).
void Draw_PublicBox(const engine::Color& defaultColor = {}, float quietTime = 1000);
// The entry scene's start: closes all that, and drops what waits to be shown.
void ClearSystemProcess();

}  // namespace PubF
