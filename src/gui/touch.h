// The primary touch as screens ask about it: is this button pressed, was it clicked, how far has a drag scrolled. Every
// rectangle is in screen pixels, as the buttons return it.
#pragma once
#include "engine/types.h"

namespace Control2F {

// 0 idle, 1 finger down, 2 down on a pressed button, 3 lifted and not yet used, 4 lift used.
inline int gMouseStatus = 0;
inline engine::Vec2 gMousePos{-1, -1}, gMouseStartPos{-1, -1};
inline bool gMousePress = false;      // this pass has given its click
inline bool gMouseWaterOn = true;     // the touch may still end in a ripple
inline bool gMouseCaught = false;     // it has stopped a list that glided, so its lift is no click there

void MousePos();                                // first call of the press step, once per pass
bool isMouseDown(const engine::Rect& button);   // pressed now: the button's pressed flag
// Clicked: true once, for the first button that asks and qualifies. A double tap counts once, but on buttons that are meant
// to be tapped quickly; a slow one twice, but not on what its first half has uncovered.
bool isMouseUp(const engine::Rect& button, bool eachTap = false);
bool CheckMouseDown(const engine::Rect& area);  // the touch began inside and is inside
// The scroll step of this pass in design units, positive when the finger moves up or left; goes on after a fling.
float isMouseMove(const engine::Rect& area);
float isMouseMoveLR(const engine::Rect& area);
void endFling();                                // what glides has reached its end
void comesIn();                                 // something new is on its way, which a slow double tap can't mean either

}  // namespace Control2F
