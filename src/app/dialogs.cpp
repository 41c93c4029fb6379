// The dialog boxes' common frame: who is drawn and who takes the touch; and the small boxes: toast, confirm box, gifts.
#include "app/dialogs.h"

#include "app/dialog_box.h"
#include "app/effects.h"
#include "app/scenes.h"
#include "app/sound.h"
#include "gui/label.h"
#include "gui/touch.h"
#include "gui/widgets/item.h"
#include "state/frame.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>

namespace MsgBoxF {
namespace {

int toastChannel = -1, confirmChannel = -1, giftChannel = -1;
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

struct Box {
    const bool* shown;
    void (*draw)();
    void (*release)();
};
// In drawing order.
constexpr Box boxes[] = {
    {&gShowInputBox, drawInputBox, releaseInputBox},
    {&gShowConfirmBox, drawConfirmBox, releaseConfirmBox},
    {&gShowGiftBox, drawGiftBox, releaseGiftBox},
    {&gShowMsgBox, drawMessageBox, releaseMessageBox},
    {&gShowSmallMsgBox, drawToast, nullptr},
};

popup::Button* const buttons[] = {&confirm, &cancel, &button1, &button2, &button3, &randomName};
void hideButtons() {
    close.rect = {};
    for (popup::Button* button : buttons) button->rect = {};
}

// The topmost box that has buttons takes the lift.
void release() {
    for (auto box = std::rbegin(boxes); box != std::rend(boxes); ++box) {
        if (*box->shown && box->release) return box->release();
    }
}

}  // namespace

void drawCaptioned(popup::Button& button, const engine::Texture& picture, int left, int top, std::string_view caption) {
    button.rect = ButtonF::ButtonDown1(left, top, picture, {}, button.pressed, 0);
    const float width = float(picture.width()), height = float(picture.height());
    Draw2F::DrawText1(caption, float(left + 3), float(top - 9), width, height, {1.1f, 1.1f, 1}, {0, 0, 0, 1}, 4);
    Draw2F::DrawText1(caption, float(left), float(top - 12), width, height, {1.1f, 1.1f, 1}, {1, 1, 1, 1}, 4);
}

void notice(std::string_view key) { Start_MsgBox(TxtF::getMsg(key), MsgBox::Notice); }
void notice(std::string_view key, std::int64_t number) {
    Start_MsgBox(TxtF::getMsg(key, {PubF::CStr(number)}), MsgBox::Notice);
}

bool CheckShowBox() {
    return std::ranges::any_of(boxes, [](const Box& box) { return *box.shown; });
}

void Draw_MessageBox(float) {
    const bool any = CheckShowBox();
    for (const Box& box : boxes) {
        if (!*box.shown) continue;
        if (box.release) hideButtons();      // of the box below, which this one covers
        box.draw();
    }
    answerOwnQuestions();
    // They lie above every panel, also one that was opened later, and panels wait for them. Only an effect comes first.
    if (!any || EffectF::running()) return;
    Control2F::MousePos();
    for (popup::Button* button : buttons) button->press();
    scrollMessageBox();
    release();
}

void CloseAll() {
    CloseMsgBox();
    CloseSmallMsgBox();
    CloseInputBox();
    CloseConfirmBox();
    CloseGiftBox();
    gConfirmGoldChange = gConfirmGoldTransfer = gConfirmTransferOpen = false;
}

// Toast.

void Start_SmallMsgBox(std::string_view message, int left, int top) {
    toast = message;
    std::erase(toast, '\n');
    toastLeft = left;
    toastTop = top;
    toastClock = 0;
    gShowSmallMsgBox = true;
    LoadingBoxF::PushShowBox("SmallMsgBox");
}

void CloseSmallMsgBox() {
    gShowSmallMsgBox = false;
    popup::playAgain(toastChannel);
    LoadingBoxF::CloseShowBox("SmallMsgBox");
}

void drawToast() {
    const engine::Color before = engine::gui::color();
    // Two seconds in full, the third one fading.
    const float alpha = std::min((3000 - toastClock) / 1000, 1.0f);
    engine::gui::setColor({before.r, before.g, before.b, alpha});
    toastChannel = Draw2F::DrawTex5(PubF::Texwinner_bar, toastLeft, toastTop, 0.5f, 0);
    if (Draw2F::gDraw_Finish[toastChannel]) {
        Draw2F::DrawText1(toast, float(toastLeft - 400), float(toastTop), 1489, 75, {0.9f, 0.9f, 1}, {1, 1, 1, alpha}, 4);
        toastClock += PubF::gTimeElapsed;
        if (toastClock > 3000) CloseSmallMsgBox();
    }
    engine::gui::setColor(before);
}

// Confirm box.

void Start_ConfirmBox(std::string_view message, std::string_view title, int, int, int, int, int) {
    confirmMessage = message;
    confirmTitle = title.empty() ? std::string_view(TxtF::ConfirmBox_Title) : title;
    gConfirmBoxResult = -1;
    gShowConfirmBox = true;
    LoadingBoxF::PushShowBox("ConfirmBox");
}

void CloseConfirmBox() {
    gConfirmBoxResult = 0;
    gShowConfirmBox = false;
    popup::playAgain(confirmChannel);
    LoadingBoxF::CloseShowBox("ConfirmBox");
}

void drawConfirmBox() {
    Draw2F::Draw_Dark_BG();
    if (!popup::growIn(PubF::Texpopup_bank, 340, 200, confirmChannel)) return;
    popup::drawClose(close, 1466, 253);
    Draw2F::DrawText1(confirmTitle, 450, 240, 900, 60, {1.1f, 1.1f, 1}, PubF::gDefaultBlack, 3);
    Draw2F::DrawText1(confirmMessage, 446, 380, 1030, 330, {1, 1, 1}, PubF::gDefaultBlack, 3, true);
    drawCaptioned(confirm, PubF::Texbtn_yellow1, 850, 730, TxtF::But_Confirm);
    drawCaptioned(cancel, PubF::Texbtn_blue1, 1190, 730, TxtF::But_Cancel);
}

void releaseConfirmBox() {
    if (confirm.clicked()) {
        CloseConfirmBox();
        gConfirmBoxResult = 1;
        SoundF::playEffect(SoundF::AudSelect);
    } else if (close.clicked() || cancel.clicked()) {
        CloseConfirmBox();
        SoundF::playEffect(SoundF::AudClose);
    }
}

// Gift dialog: up to 8 items with their quantities.

void Start_GiftBox(std::string_view giftList) {
    gifts.clear();
    const PubF::Fields fields = PubF::getData2(giftList, "~");
    for (int i = 0; i + 1 < int(fields.size()) && int(gifts.size()) < mostGifts; i += 2) {
        gifts.push_back({PubF::ArrayInt(fields, i), PubF::ArrayInt64(fields, i + 1)});
    }
    gShowGiftBox = true;
    LoadingBoxF::PushShowBox("GiftBox");
}

void CloseGiftBox() {
    gShowGiftBox = false;
    popup::playAgain(giftChannel);
    LoadingBoxF::CloseShowBox("GiftBox");
}

void drawGiftBox() {
    Draw2F::Draw_Dark_BG();
    if (!popup::growIn(PubF::Texpopup_bank, 340, 200, giftChannel)) return;
    close.rect = PubF::ARect(0, 0, float(PubF::gScreenWidth), float(PubF::gScreenHeight));
    const int perRow = 4, step = 230;
    for (int i = 0; i < int(gifts.size()); ++i) {
        const int inRow = std::min(int(gifts.size()) - i / perRow * perRow, perRow);
        const int x = 960 - inRow * step / 2 + i % perRow * step, y = (gifts.size() > perRow ? 320 : 430) + i / perRow * 240;
        PubF::Draw_Item(x + 20, y, gifts[std::size_t(i)].item, 0, -1, 1);
        Draw2F::DrawText1("x " + PubF::CStr(gifts[std::size_t(i)].quantity), float(x), float(y + 185), float(step), 50,
                          {1, 1, 1}, PubF::gDefaultBlack, 4);
    }
}

void releaseGiftBox() {
    if (!close.clicked()) return;
    CloseGiftBox();
    SoundF::playEffect(SoundF::AudClose);
}

}  // namespace MsgBoxF
