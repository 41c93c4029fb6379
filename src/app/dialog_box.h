// What the dialog boxes share, for their own files: the buttons of the box that is on top, and their captions.
#pragma once
#include "app/popup.h"
#include "gui/textures.h"

#include <functional>
#include <string_view>

namespace MsgBoxF {

inline popup::Button close, confirm, cancel, button1, button2, button3, randomName;

// What a box has been asked to do with its answer.
class Asked {
public:
    void ask(std::function<void(int)> what, bool alsoWhenForgotten = false);
    bool waits() const { return bool(answer); }
    void forget();
    void take(int button);             // each answer is taken once

private:
    std::function<void(int)> answer;
    bool evenForgotten = false;
};
inline Asked messageQuestion, inputQuestion, confirmQuestion;

// A button with its caption in white on a shadow.
void drawCaptioned(popup::Button& button, const engine::Texture& picture, int left, int top, std::string_view caption);

// Each box's own drawing, and its part of the release step; true when it used the lift.
void drawMessageBox();
void drawToast();
void drawInputBox();
void drawConfirmBox();
void drawGiftBox();
void releaseMessageBox();
void releaseInputBox();
void releaseConfirmBox();
void releaseGiftBox();

}  // namespace MsgBoxF
