// What panels and boxes share: buttons that remember their pressed look, a picture that grows in, the cross that closes
// it, and the rule who has the touch.
#pragma once
#include "gui/button.h"

#include <string_view>

namespace popup {

struct Button {
    But rect;
    bool pressed = false;

    void draw(int left, int top, const engine::Texture& picture, int look = 0);
    void draw(int left, int top, int width, int height, const engine::Texture& picture, int look = 0);
    void press();             // the press step: renews the pressed look
    bool clicked() const;     // the release step
};

// Grows in within half a second; false until the content may be drawn.
bool growIn(const engine::Texture& picture, int left, int top, int& channel);
void playAgain(int& channel);      // on closing: the next opening grows in anew
// The small cross, with an area large enough for a thumb.
void drawClose(Button& button, int left, int top);
// Whether the panel of this box name lies on top with nothing running, so that its press and release steps may run.
bool hasTouch(std::string_view box);

}  // namespace popup
