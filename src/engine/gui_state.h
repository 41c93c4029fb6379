// What the files of the immediate GUI share: where the pass draws now.
#pragma once
#include "engine/drawlist.h"

namespace engine::gui {

Rect toScreen(const Rect& rect);         // from the units in force to pixels
Vec2 currentScale();
Rect currentClip();
const DrawList& currentList();           // of this pass, so far

// Add to the list: a plain filling, a shaped text.
void addFill(const Rect& screen, const Rect& clip);
void addText(const Rect& screen, const Rect& clip, std::uint32_t layout, int anchor);

void endFieldPass();                     // decides who has the focus

}  // namespace engine::gui
