// Touch and keys as the frame sees them. Only the primary touch counts. A tap shorter than a frame still reads "down"
// in one pass and "up" in the next.
#pragma once
#include "engine/types.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine::input {

bool touchDown();        // the primary touch is down in this frame
Vec2 touchPosition();    // in pixels, y down; after a lift, where it was lifted
bool escapePressed();    // the back key went down in this frame
int touchNumber();       // of the touch that is down or was lifted last; 0 once it is forgotten
void forgetTouch();      // it ends without a tap
void reset();            // forgets a touch and keys that are down: a new screen starts with clean input

// Events, from the window or from a script. They take effect one per frame where they would hide each other.
void touchBegan(Vec2 position);
void touchMoved(Vec2 position);
void touchEnded(Vec2 position);
void keyPressed(std::string_view key);   // "escape", "return", "backspace", "delete", "left", "right", "home", "end"
void textTyped(std::string_view utf8);   // control characters are left out
void textPasted(std::string_view utf8);  // likewise
void textComposed(std::string_view utf8, int caret);  // an input method's unfinished text, "" when it has ended
void endComposition();                   // that text counts as typed; a touch does it, too

// For the frame loop and the text field.
void beginFrame();                       // lets the next events take effect
struct Edit {
    std::string key, text;               // one of them
};
const std::vector<Edit>& edits();        // of this frame, in order
std::string_view composition();
int compositionCaret();                  // in characters
void forgetEnded();                      // no input method will write an ended composition any more

}  // namespace engine::input
