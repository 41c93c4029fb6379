// The message box: notices, questions, the tutorial's dialogue and the hub character's speech bubble.
#include "app/dialog_box.h"
#include "app/dialogs.h"
#include "app/language.h"
#include "app/scenes.h"
#include "app/sound.h"
#include "gui/label.h"
#include "gui/touch.h"
#include "shop/links.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/roster.h"
#include "store/store.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>

namespace MsgBoxF {
namespace {

using namespace MsgBox;
enum Speaker { Player = 0, Guide = -1, SelectedLumar = 2 };

constexpr int popupHeight = 370, dialogueHeight = 130;   // the least that a text takes
constexpr float letterTime = 150;                        // ms

struct ExtraButton {
    int type = 0, quantity = 0;

    bool isLink() const { return type >= SocialPage && type <= StoreLink; }
    bool cancels() const { return !isLink() && quantity <= 0; }   // a question's way out has no price
};
std::array<ExtraButton, 3> extras;
int speaker = 0;

int channel = -1;
int textHeight = 0;                    // measured while drawing
engine::Vec2 scrollPos;
engine::Rect scrollArea;               // design units

// The typewriter of the dialogue.
std::string typed;
int typedUnits = 0;
float letterClock = 0;
bool following = false;                // the view goes with the newest line until the whole text stands there

void drawScrolled(std::string_view text, const engine::Rect& area, const engine::Color& color, int least) {
    scrollArea = area;
    const float height = std::max(float(textHeight), std::min(float(least), area.height));   // what fits doesn't scroll
    scrollPos = Draw2F::BeginScroll(area, scrollPos, {0, 0, area.width, height});
    textHeight = Draw2F::DrawText1(text, 0, 0, area.width, height, {1, 1, 1}, color, 3, true).height;
    Draw2F::EndScroll();
}

// The buttons of a question that has a price say what it takes.
void drawExtra(popup::Button& button, const ExtraButton& extra, int left) {
    if (extra.type == 0 || extra.isLink()) return;
    if (extra.cancels()) return drawCaptioned(button, PubF::Texbtn_blue1, left, 730, TxtF::But_Cancel);
    const std::string price = PubF::CStr(extra.quantity);
    if (extra.type == GoldPrice) {   // medals have no picture
        const std::size_t word = TxtF::Group_UpGold.find_first_not_of(' ');
        const std::string name = word == std::string::npos ? "" : " " + TxtF::Group_UpGold.substr(word);
        return drawCaptioned(button, PubF::Texbtn_yellow1, left, 730, price + name);
    }
    drawCaptioned(button, PubF::Texbtn_yellow1, left, 730, "      " + price);
    if (extra.type == CoinPrice) Draw2F::DrawTex1(PubF::Texicon_gem, float(left + 45), 737, 76, 76);
    if (extra.type == CardPrice) Draw2F::DrawTex8(PubF::Texicon_gi, float(left + 45), 737, 76, 76);   // GI wins earn them
}

void drawButtons() {
    if (gMsgBoxMode == Question || gMsgBoxMode == DeleteAll) {
        drawCaptioned(confirm, PubF::Texbtn_yellow1, 850, 730, TxtF::But_Confirm);
        drawCaptioned(cancel, PubF::Texbtn_blue1, 1190, 730, TxtF::But_Cancel);
    }
    if (gMsgBoxMode != WithButtons) return;
    const auto icon = [](popup::Button& button, const engine::Texture& picture, int left) {
        button.rect = ButtonF::ButtonDown1(left, 720, picture, {}, button.pressed, 0);
    };
    if (extras[0].type == SocialPage) icon(button1, PubF::Texicon_FB, 1380);
    else drawExtra(button1, extras[0], 850);
    if (extras[1].type == AppStore) icon(button2, PubF::Texicon_appstore, 1210);
    else if (extras[1].type == PlayStore) icon(button2, PubF::Texicon_playstore, 1210);
    else drawExtra(button2, extras[1], 1190);
    drawExtra(button3, extras[2], 510);
}

void wholeScreenCloses() { close.rect = PubF::ARect(0, 0, float(PubF::gScreenWidth), float(PubF::gScreenHeight)); }

// One character, or one coloured run with its closing tag, every 150 ms.
void type() {
    if (typed == gMessage) return;
    letterClock -= PubF::gTimeElapsed;
    if (letterClock > 0) return;
    letterClock += letterTime;
    ++typedUnits;
    if (PubF::Mid(gMessage, typedUnits, 7) == "<color=") {
        const int end = PubF::inStr(PubF::Right(gMessage, PubF::Len(gMessage) - typedUnits), "</color>");
        if (end > 0) typedUnits += end - 1 + 8;
    }
    typed = PubF::Left(gMessage, typedUnits);
}

void drawDialogue() {
    Draw2F::Draw_Dark_BG();
    const int row = MainScrF::gSelectHorseNo;
    if (speaker == SelectedLumar || speaker == Guide) {
        const engine::Texture& portrait = speaker == Guide ? PubF::Texchar_unnamed : PubF::GirlTex(PubF::gHORPicNo[row], 1);
        channel = Draw2F::DrawTex6(portrait, 650, 90, 0.6f);
        Draw2F::setAlpha(Draw2F::gDraw_Color[channel].a);
    }
    wholeScreenCloses();
    Draw2F::DrawTex1(PubF::Textalk_block, 252, 719);
    Draw2F::DrawTex1(speaker == Player ? PubF::Textalk_name_b : PubF::Textalk_name, 319, 686);
    const std::string_view name = speaker == Player          ? std::string_view(PubF::gUserName)
                                  : speaker == Guide         ? std::string_view(TxtF::Helper_Name)
                                  : speaker == SelectedLumar ? std::string_view(PubF::gHORName[row])
                                                             : std::string_view();
    Draw2F::DrawText1(name, 370, 696, 350, 70, Draw2F::fitted(name, 340, {1, 1, 1}), {1, 1, 1, 1}, 4);
    type();
    const int heightBefore = textHeight;
    if (following) scrollPos.y = float(textHeight);
    drawScrolled(typed, {390, 810, 1250, 130}, {1, 1, 1, 1}, dialogueHeight);
    following = typed != gMessage || textHeight != heightBefore;
    Draw2F::setAlpha(1);
}

void drawBubble() {
    channel = Draw2F::DrawTex6(PubF::Texmain_bubble, 170, 550, 0.6f);
    const float alpha = Draw2F::gDraw_Color[channel].a;
    wholeScreenCloses();
    Draw2F::DrawText1(gMessage, 240, 650, 870, 100, {1, 1, 1}, {1, 1, 1, alpha}, 3, true);
}

void openLink(int type) {
    if (type == SocialPage) FacebookF::OpenFacebook(LangF::gFacebookLink, LangF::gFacebookAppLink);
    if (type >= AppStore && type <= StoreLink) EtceteraF::ShowWeb(gMsgbox_DownloadLink);
}

void closeByCross() {
    if (gMsgBoxMode == Dialogue && typed != gMessage) {
        typed = gMessage;   // the first tap shows it all
        return;
    }
    const bool silent = gMsgBoxMode == Dialogue || gMsgBoxMode == Bubble;
    if (gMsgBoxMode == ToTitle) LoadingBoxF::BackScene(0);
    CloseMsgBox();
    if (!silent) SoundF::playEffect(SoundF::AudClose);
}

}  // namespace

void Start_MsgBox(std::string_view message, int mode, int buttonType1, int buttonQty1, int buttonType2, int buttonQty2,
                  int buttonType3, int buttonQty3) {
    gMessage = message;
    gMsgBoxMode = mode;
    extras = {{{buttonType1, buttonQty1}, {buttonType2, buttonQty2}, {buttonType3, buttonQty3}}};
    gMsgBoxResult = -1;
    scrollPos = {};
    textHeight = 0;
    if (mode == Dialogue || mode == Bubble) {
        if (gMessage.ends_with('\n')) gMessage.pop_back();
    }
    if (mode == Dialogue) {
        speaker = buttonType1;
        typed.clear();
        typedUnits = 0;
        following = true;
    }
    gShowMsgBox = true;
    LoadingBoxF::PushShowBox("MsgBox");
}

void CloseMsgBox() {
    gMsgBoxMode = 0;
    gMsgBoxResult = 0;
    gShowMsgBox = false;
    popup::playAgain(channel);
    LoadingBoxF::CloseShowBox("MsgBox");
}

void drawMessageBox() {
    if (gMsgBoxMode == Dialogue) return drawDialogue();
    if (gMsgBoxMode == Bubble) return drawBubble();
    Draw2F::Draw_Dark_BG();
    if (!popup::growIn(PubF::Texpopup_bank, 340, 200, channel)) return;
    popup::drawClose(close, 1466, 253);
    const bool hasButtons = gMsgBoxMode == Question || gMsgBoxMode == DeleteAll || gMsgBoxMode == WithButtons;
    drawScrolled(gMessage, {446, 380, 1030, hasButtons ? 340.0f : 410.0f}, PubF::gDefaultBlack, popupHeight);
    drawButtons();
}

void scrollMessageBox() {
    if (gShowMsgBox) scrollPos.y += Control2F::isMouseMove(PubF::ARect(scrollArea));
}

void releaseMessageBox() {
    const std::array buttons{&button1, &button2, &button3};
    if (cancel.clicked()) {
        CloseMsgBox();
        SoundF::playEffect(SoundF::AudClose);
    } else if (confirm.clicked()) {
        const bool deletes = gMsgBoxMode == DeleteAll;
        if (deletes) SaveDataF::DeleteAll();
        CloseMsgBox();
        if (!deletes) gMsgBoxResult = 1;
        SoundF::playEffect(SoundF::AudClose);
    } else if (const auto button = std::ranges::find_if(buttons, &popup::Button::clicked); button != buttons.end()) {
        const int number = int(button - buttons.begin());
        const ExtraButton& extra = extras[std::size_t(number)];
        openLink(extra.type);
        CloseMsgBox();
        gMsgBoxResult = extra.cancels() ? 0 : number + 1;
        SoundF::playEffect(SoundF::AudClose);
    } else if (close.clicked()) {
        closeByCross();
    }
}

}  // namespace MsgBoxF
