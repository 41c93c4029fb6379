// A button's rectangle as its last draw returned it. It carries the pass that drew it, so that a button which a later
// pass no longer drew reads as hidden by itself and takes no touch.
#pragma once
#include "engine/types.h"

#include <cstdint>

// Counts the GUI passes; the frame dispatcher moves it on at the start of each.
inline std::uint32_t gGuiPass = 1;

class But {
public:
    But() = default;                                                   // hidden
    But(const engine::Rect& screen) : rect(screen), pass(gGuiPass) {}  // drawn in this pass
    // In screen pixels; all zero when hidden.
    engine::Rect shown() const { return pass == gGuiPass ? rect : engine::Rect{}; }
    operator engine::Rect() const { return shown(); }
    bool hidden() const { return shown() == engine::Rect{}; }

private:
    engine::Rect rect;
    std::uint32_t pass = 0;
};
