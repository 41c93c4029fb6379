// What panels and boxes share.
#include "app/popup.h"

#include "app/dialogs.h"
#include "app/effects.h"
#include "app/scenes.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "net/process.h"
#include "state/frame.h"

#include <utility>

namespace popup {

void Button::draw(int left, int top, const engine::Texture& picture, int look) {
    rect = ButtonF::ButtonDown1(left, top, picture, {}, pressed, look);
}
void Button::draw(int left, int top, int width, int height, const engine::Texture& picture, int look) {
    rect = ButtonF::ButtonDown1(left, top, width, height, picture, {}, pressed, look);
}
void Button::press() { pressed = Control2F::isMouseDown(rect); }
bool Button::clicked() const { return Control2F::isMouseUp(rect); }

bool growIn(const engine::Texture& picture, int left, int top, int& channel) {
    channel = Draw2F::DrawTex5(picture, left, top, 0.5f, 0);
    return Draw2F::gDraw_Finish[channel];
}

// The number is dropped: after the next scene change it may be somebody else's.
void playAgain(int& channel) { Draw2F::ClearDrawChannel(std::exchange(channel, -1)); }

void drawClose(Button& button, int left, int top) {
    ButtonF::ButtonDown1(left, top, PubF::Texbtn_close, {}, button.pressed, 0);
    button.rect = PubF::ARect(float(left - 26), float(top - 23), 100, 80);
}

bool hasTouch(std::string_view box) {
    return LoadingBoxF::CurShowBox() == box && !LoadingBoxF::gShowLoadingBox && !NetProcessF::gNetProcessStart &&
           !MsgBoxF::CheckShowBox() && !EffectF::running();
}

}  // namespace popup
