// What the dialog boxes share, for their own files: the buttons of the box that is on top, and their captions.
#pragma once
#include "gui/textures.h"
#include "screen/dialogs.h"
#include "screen/popup.h"

#include <functional>
#include <string_view>

namespace MsgBoxF {

inline popup::Button close, confirm, cancel, button1, button2, button3, randomName{.eachTap = true};

// A box on the box stack, with its entrance and with what follows from its answer. Opened anew or closed, it forgets that.
class Box {
public:
    using Answer = std::function<void(int button)>;
    Box(std::string_view name, bool& shown) : name(name), shown(shown) {}
    void open();
    void close();
    bool grow(const engine::Texture& picture, int left, int top, int width = 0) {
        return entrance.grow(picture, left, top, width);
    }
    // The usual popup: veil, sheet and cross; true once the content may be drawn.
    bool growSheet(int top = 200);
    void whenAnswered(Answer then, bool alsoWhenForgotten = false);
    bool asks() const { return bool(answer); }
    Answer take();                     // what follows, for the one who closes the box with an answer; never empty
    void tell(int button) const {      // the same while the box stays
        if (const Answer then = answer) then(button);
    }

private:
    void forget();
    std::string_view name;
    bool& shown;
    popup::Entrance entrance;
    Answer answer;
    bool evenForgotten = false;
};
inline Box messageBox{"MsgBox", gShowMsgBox}, inputBox{"InputBox", gShowInputBox}, confirmBox{"ConfirmBox", gShowConfirmBox};

// A button with its caption in white on a black shadow, and room for an icon at its left.
void drawCaptioned(popup::Button& button, const engine::Texture& picture, int left, int top, std::string_view caption,
                   int iconRoom = 0);

// Each box's own drawing, and its part of the release step.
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
