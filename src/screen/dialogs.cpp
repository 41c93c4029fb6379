// The dialog boxes' common frame: who is drawn and who takes the touch; and the small boxes: toast, confirm box, gifts.
#include "screen/dialogs.h"

#include "gui/label.h"
#include "gui/touch.h"
#include "screen/dialog_box.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "screen/widgets/item.h"
#include "state/frame.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>
#include <utility>

namespace MsgBoxF {
namespace {

Box toastBox{"SmallMsgBox", gShowSmallMsgBox}, giftBox{"GiftBox", gShowGiftBox};
std::string toast;
int toastLeft = 0, toastTop = 0;
float toastClock = 0;

std::string confirmTitle, confirmMessage;

struct Gift {
    int item = 0;
    std::int64_t quantity = 0;
};
std::vector<Gift> gifts;
constexpr int mostGifts = 8;

struct Layer {
    const bool* shown;
    void (*draw)();
    void (*release)();
};
// In drawing order.
constexpr Layer layers[] = {
    {&gShowInputBox, drawInputBox, releaseInputBox},
    {&gShowConfirmBox, drawConfirmBox, releaseConfirmBox},
    {&gShowGiftBox, drawGiftBox, releaseGiftBox},
    {&gShowMsgBox, drawMessageBox, releaseMessageBox},
    {&gShowSmallMsgBox, drawToast, nullptr},
};

void hideButtons() {
    for (popup::Button* button : {&close, &confirm, &cancel, &button1, &button2, &button3, &randomName}) button->hide();
}

// The topmost box that has buttons takes the lift.
void release() {
    for (auto box = std::rbegin(layers); box != std::rend(layers); ++box) {
        if (*box->shown && box->release) return box->release();
    }
}

}  // namespace

void drawCaptioned(popup::Button& button, const engine::Texture& picture, int left, int top, std::string_view caption,
                   int iconRoom) {
    button.draw(left, top, picture);
    const float width = float(picture.width() - iconRoom), height = float(picture.height());
    const auto draw = [&](int shift, const engine::Color& color) {
        Draw2F::DrawText1(caption, float(left + iconRoom + shift), float(top - 12 + shift), width, height, {1.1f}, color,
                          Draw2F::Middle);
    };
    draw(3, {0, 0, 0, 1});
    draw(0, {1, 1, 1, 1});
}

void Box::open() {
    forget();
    shown = true;
    LoadingBoxF::PushShowBox(name);
}
void Box::close() {
    shown = false;
    entrance.restart();
    LoadingBoxF::CloseShowBox(name);
    forget();
}
bool Box::growSheet(int top) {
    if (!grow(PubF::Texpopup_bank, 340, top)) {
        Control2F::comesIn();
        return false;
    }
    popup::drawClose(MsgBoxF::close, 1466, top + 53);
    return true;
}
void Box::whenAnswered(Answer then, bool alsoWhenForgotten) {
    answer = std::move(then);
    evenForgotten = alsoWhenForgotten;
}
Box::Answer Box::take() {
    evenForgotten = false;
    Answer then = std::exchange(answer, nullptr);
    return then ? then : [](int) {};
}
void Box::forget() {
    if (evenForgotten) take()(0);
    answer = nullptr;
}

void notice(std::string_view key, TxtF::Fields fields, std::function<void()> closed) {
    Start_MsgBox(TxtF::getMsg(key, fields), MsgBox::Notice);
    if (closed) whenAnswered([closed = std::move(closed)](int) { closed(); });
}

bool CheckShowBox() {
    return std::ranges::any_of(layers, [](const Layer& box) { return *box.shown; });
}

void Draw_MessageBox(float) {
    const bool any = CheckShowBox();
    std::size_t topmost = popup::partsDrawn();
    for (const Layer& box : layers) {
        if (!*box.shown) continue;
        if (box.release) {
            hideButtons();                   // of the box below, which this one covers
            topmost = popup::partsDrawn();
        }
        box.draw();
    }
    // They lie above every panel, also one that was opened later, and panels wait for them. Only an effect comes first.
    if (!any || EffectF::takeTouch()) return;
    popup::press(topmost, popup::partsDrawn());
    release();
}

void forgetQuestions() {
    if (messageBox.asks()) CloseMsgBox();
    if (inputBox.asks()) CloseInputBox();
    if (confirmBox.asks()) CloseConfirmBox();
}

void CloseAll() {
    CloseMsgBox();
    CloseSmallMsgBox();
    CloseInputBox();
    CloseConfirmBox();
    CloseGiftBox();
}

// Toast.

void Start_SmallMsgBox(std::string_view message, int left, int top) {
    toast = TxtF::onDark(std::string(message));
    std::erase(toast, '\n');
    toastLeft = left;
    toastTop = top;
    toastClock = 0;
    toastBox.open();
}

void CloseSmallMsgBox() { toastBox.close(); }

void drawToast() {
    const engine::Color before = engine::gui::color();
    // Two seconds in full, the third one fading.
    const float alpha = std::min((3000 - toastClock) / 1000, 1.0f);
    engine::gui::setColor({before.r, before.g, before.b, alpha});
    // The bar grows to both sides with its text, as far as the screen goes.
    constexpr int ends = 150, widest = 1860, edge = 30;
    constexpr Draw2F::Font font{0.9f};
    const int usual = PubF::Texwinner_bar.width();
    const int width = std::clamp(int(Draw2F::lineWidth(toast, font)) + ends + 1, usual, widest);
    const int left = std::clamp(toastLeft - (width - usual) / 2, edge, PubF::gScreenWidth - edge - width);
    if (toastBox.grow(PubF::Texwinner_bar, left, toastTop, width)) {
        Draw2F::drawFitted(toast, float(left), float(toastTop), float(width), 75, font, {1, 1, 1, alpha}, Draw2F::Middle,
                           ends);
        toastClock += PubF::gTimeElapsed;
        if (toastClock > 3000) CloseSmallMsgBox();
    }
    engine::gui::setColor(before);
}

// Confirm box.

void Start_ConfirmBox(std::string_view message, std::string_view title, std::function<void()> yes) {
    confirmBox.open();
    if (yes) confirmBox.whenAnswered([yes = std::move(yes)](int) { yes(); });
    confirmMessage = message;
    confirmTitle = title.empty() ? std::string_view(TxtF::ConfirmBox_Title) : title;
}

void CloseConfirmBox() { confirmBox.close(); }

void drawConfirmBox() {
    Draw2F::Draw_Dark_BG();
    if (!confirmBox.growSheet()) return;
    Draw2F::DrawText1(confirmTitle, 450, 240, 900, 60, {1.1f}, PubF::gDefaultBlack, Draw2F::MiddleLeft);
    Draw2F::DrawText1(confirmMessage, 446, 380, 1030, 330, {1}, PubF::gDefaultBlack, Draw2F::MiddleLeft, true);
    drawCaptioned(confirm, PubF::Texbtn_yellow1, 850, 730, TxtF::But_Confirm);
    drawCaptioned(cancel, PubF::Texbtn_blue1, 1190, 730, TxtF::But_Cancel);
}

void releaseConfirmBox() {
    if (confirm.tapped(SoundF::AudSelect)) {
        const Box::Answer then = confirmBox.take();
        CloseConfirmBox();
        then(1);
    } else if (close.tapped(SoundF::AudClose) || cancel.tapped(SoundF::AudClose)) {
        CloseConfirmBox();
    }
}

// Gift dialog: up to 8 items with their quantities.

void Start_GiftBox(std::string_view giftList) {
    gifts.clear();
    const PubF::Fields fields = PubF::getData2(giftList, "~");
    for (int i = 0; i + 1 < int(fields.size()) && int(gifts.size()) < mostGifts; i += 2) {
        gifts.push_back({PubF::ArrayInt(fields, i), PubF::ArrayInt64(fields, i + 1)});
    }
    giftBox.open();
}

void CloseGiftBox() { giftBox.close(); }

void drawGiftBox() {
    Draw2F::Draw_Dark_BG();
    if (!giftBox.grow(PubF::Texpopup_bank, 340, 200)) return;
    close.place(0, 0, PubF::gScreenWidth, PubF::gScreenHeight);
    const int perRow = 4, step = 230;
    for (int i = 0; i < int(gifts.size()); ++i) {
        const int inRow = std::min(int(gifts.size()) - i / perRow * perRow, perRow);
        const int x = 960 - inRow * step / 2 + i % perRow * step, y = (gifts.size() > perRow ? 320 : 430) + i / perRow * 240;
        PubF::Draw_Item(x + 20, y, gifts[std::size_t(i)].item, 0, -1, 1);
        Draw2F::DrawText1("x " + PubF::CStr(gifts[std::size_t(i)].quantity), float(x), float(y + 185), float(step), 50,
                          {1}, PubF::gDefaultBlack, Draw2F::Middle);
    }
}

void releaseGiftBox() {
    if (close.tapped(SoundF::AudClose)) CloseGiftBox();
}

}  // namespace MsgBoxF
