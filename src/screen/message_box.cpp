// The message box: notices, questions, the tutorial's dialogue and the hub character's speech bubble.
#include "gui/label.h"
#include "screen/dialog_box.h"
#include "screen/dialogs.h"
#include "screen/links.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/roster.h"
#include "store/store.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>
#include <utility>

namespace MsgBoxF {
namespace {

using namespace MsgBox;
enum Speaker { Player = 0, Guide = -1, SelectedLumar = 2 };

constexpr int popupHeight = 370, dialogueHeight = 242;   // the least that a text takes
constexpr float letterTime = 150;                        // ms

struct ExtraButton {
    int type = 0, quantity = 0;

    bool isLink() const { return type >= SocialPage && type <= StoreLink; }
    bool cancels() const { return !isLink() && quantity <= 0; }   // a question's way out has no price
};
std::array<ExtraButton, 3> extras;
int speaker = 0;

int portrait = -1;                     // the channel in which a dialogue or a bubble fades in
int textHeight = 0;                    // measured while drawing
popup::ScrollView view;

// The typewriter of the dialogue. What is higher than the box comes in pages, each after a tap.
std::string page, pagesLeft;
std::string typed;
int typedUnits = 0;
float letterClock = 0;
bool following = false;                // the view goes with the newest line until the whole text stands there

void drawScrolled(std::string_view text, const engine::Rect& area, const engine::Color& color, int least, float size = 1) {
    view.area = area;
    const float height = std::max(float(textHeight), std::min(float(least), area.height));   // what fits doesn't scroll
    view.begin(int(height));
    textHeight = Draw2F::DrawText1(text, 0, 0, area.width, height, {size}, color, Draw2F::MiddleLeft, true).height;
    view.end();
}

// The buttons of a question that has a price say what it takes.
void drawExtra(popup::Button& button, const ExtraButton& extra, int left) {
    if (extra.type == 0 || extra.isLink()) return;
    if (extra.cancels()) return drawCaptioned(button, PubF::Texbtn_blue1, left, 730, TxtF::But_Cancel);
    drawCaptioned(button, PubF::Texbtn_yellow1, left, 730, PubF::CStr(extra.quantity), 60);
    if (extra.type == CoinPrice) Draw2F::DrawTex1(PubF::Texicon_gem, float(left + 45), 730, 76, 76);
    if (extra.type == GoldPrice) Draw2F::DrawTex1(PubF::Texicon_pcoin, float(left + 45), 730, 76, 76);
    if (extra.type == CardPrice) Draw2F::DrawTex8(PubF::Texicon_gi, float(left + 45), 730, 76, 76);   // GI wins earn them
}

void drawButtons() {
    if (gMsgBoxMode == Question || gMsgBoxMode == DeleteAll) {
        drawCaptioned(confirm, PubF::Texbtn_yellow1, 850, 730, TxtF::But_Confirm);
        drawCaptioned(cancel, PubF::Texbtn_blue1, 1190, 730, TxtF::But_Cancel);
    }
    if (gMsgBoxMode != WithButtons) return;
    if (extras[0].type == SocialPage) button1.draw(1380, 720, PubF::Texicon_FB);
    else drawExtra(button1, extras[0], 850);
    if (extras[1].type == AppStore) button2.draw(1210, 720, PubF::Texicon_appstore);
    else if (extras[1].type == PlayStore) button2.draw(1210, 720, PubF::Texicon_playstore);
    else drawExtra(button2, extras[1], 1190);
    drawExtra(button3, extras[2], 510);
}

popup::Button anywhere{.eachTap = true};       // dialogues are tapped through
void wholeScreenCloses() { anywhere.place(0, 0, PubF::gScreenWidth, PubF::gScreenHeight); }

// As many of the lines that are left as the box holds.
void turnPage(float width, float size) {
    std::size_t end = 0;
    do {
        const std::size_t next = std::min(pagesLeft.find('\n', end + 1), pagesLeft.size());
        const auto text = std::string_view(pagesLeft).substr(0, next);
        if (end > 0 && Draw2F::measureText(text, width, {size}, true).height > dialogueHeight) break;
        end = next;
    } while (end < pagesLeft.size());
    page = pagesLeft.substr(0, end);
    pagesLeft.erase(0, end + 1);
    typed.clear();
    typedUnits = textHeight = 0;
    following = true;
    view.position = {};
}

// One character, or one coloured run with its closing tag, every 150 ms.
void type() {
    if (typed == page) return;
    letterClock -= PubF::gTimeElapsed;
    if (letterClock > 0) return;
    letterClock += letterTime;
    ++typedUnits;
    if (PubF::Mid(page, typedUnits, 7) == "<color=") {
        const int end = PubF::inStr(PubF::Right(page, PubF::Len(page) - typedUnits), "</color>");
        if (end > 0) typedUnits += end - 1 + 8;
    }
    typed = PubF::Left(page, typedUnits);
}

void drawDialogue() {
    Draw2F::Draw_Dark_BG();
    const int row = MainScrF::gSelectHorseNo;
    if (speaker == SelectedLumar || speaker == Guide) {
        const engine::Texture& picture = speaker == Guide ? PubF::Texchar_unnamed : PubF::GirlTex(PubF::gHORPicNo[row], 1);
        engine::gui::beginGroup({0, 0, PubF::ALeft(1920), PubF::ATop(1000)});   // no feet below the panel of the text
        portrait = Draw2F::DrawTex6(picture, 650, 90, 0.6f);
        engine::gui::endGroup();
        Draw2F::setAlpha(Draw2F::gDraw_Color[portrait].a);
    }
    wholeScreenCloses();
    Draw2F::DrawTex1(PubF::Textalk_block, 252, 719);
    Draw2F::DrawTex1(speaker == Player ? PubF::Textalk_name_b : PubF::Textalk_name, 319, 686);
    const std::string name = speaker == Player          ? PubF::gUserName
                             : speaker == Guide         ? TxtF::Helper_Name
                             : speaker == SelectedLumar ? PubF::gHORName[row]
                                                        : "";
    Draw2F::drawFitted(name, 370, 696, 350, 70, {1}, {1, 1, 1, 1}, Draw2F::Middle, 10);
    constexpr engine::Rect area{390, 764, 1250, dialogueHeight};
    const bool isLong = Draw2F::measureText(gMessage, area.width, {1}, true).height > dialogueHeight;
    const float size = isLong ? 0.86f : 1;
    if (page.empty()) turnPage(area.width, size);
    type();
    const int heightBefore = textHeight;
    if (following) view.position.y = float(textHeight);
    drawScrolled(typed, area, {1, 1, 1, 1}, dialogueHeight, size);
    following = typed != page || textHeight != heightBefore;
    Draw2F::setAlpha(1);
}

void drawBubble() {
    portrait = Draw2F::DrawTex6(PubF::Texmain_bubble, 170, 550, 0.6f);
    const float alpha = Draw2F::gDraw_Color[portrait].a;
    wholeScreenCloses();
    Draw2F::DrawText1(gMessage, 240, 650, 870, 100, {1}, {1, 1, 1, alpha}, Draw2F::MiddleLeft, true);
}

void openLink(int type) {
    if (type == SocialPage) FacebookF::OpenFacebook(LangF::gFacebookLink, LangF::gFacebookAppLink);
    if (type >= AppStore && type <= StoreLink) EtceteraF::ShowWeb(gMsgbox_DownloadLink);
}

void closeByCross() {
    if (gMsgBoxMode == Dialogue && typed != page) {
        typed = page;       // the first tap shows it all
        return;
    }
    if (gMsgBoxMode == Dialogue && !pagesLeft.empty()) return page.clear();   // the next one comes
    const bool silent = gMsgBoxMode == Dialogue || gMsgBoxMode == Bubble;
    if (gMsgBoxMode == ToTitle) LoadingBoxF::BackScene(0);
    answerMsgBox(0);
    if (!silent) SoundF::playEffect(SoundF::AudClose);
}

}  // namespace

void Start_MsgBox(std::string_view message, int mode, int buttonType1, int buttonQty1, int buttonType2, int buttonQty2,
                  int buttonType3, int buttonQty3) {
    messageBox.open();
    gMessage = message;
    gMsgBoxMode = mode;
    extras = {{{buttonType1, buttonQty1}, {buttonType2, buttonQty2}, {buttonType3, buttonQty3}}};
    view.position = {};
    textHeight = 0;
    if (mode == Dialogue || mode == Bubble) {
        if (gMessage.ends_with('\n') || gMessage.ends_with('\r')) gMessage.pop_back();
    }
    if (mode == Dialogue) {
        speaker = buttonType1;
        page.clear();
        pagesLeft = gMessage;
    }
}

void ask(std::string_view message, std::function<void()> yes, std::function<void()> no) {
    Start_MsgBox(message, MsgBox::Question);
    whenAnswered([yes = std::move(yes), no = std::move(no)](int button) {
        if (button == 1) yes();
        else if (no) no();
    });
}

void askPrice(std::string_view message, MsgBox::Button kind, int price, std::function<void()> yes) {
    constexpr int cancelButton = 2;
    Start_MsgBox(message, MsgBox::WithButtons, cancelButton, 0, kind, price);
    whenAnswered([yes = std::move(yes)](int button) {
        if (button == 2) yes();
    });
}

void whenAnswered(std::function<void(int)> answer, bool alsoWhenForgotten) {
    messageBox.whenAnswered(std::move(answer), alsoWhenForgotten);
}

void answerMsgBox(int button) {
    const Box::Answer then = messageBox.take();
    CloseMsgBox();
    then(button);
}

void CloseMsgBox() {
    gMsgBoxMode = 0;
    Draw2F::ClearDrawChannel(std::exchange(portrait, -1));   // after a scene change the number may be somebody else's
    messageBox.close();
}

void drawMessageBox() {
    if (gMsgBoxMode == Dialogue) return drawDialogue();
    if (gMsgBoxMode == Bubble) return drawBubble();
    Draw2F::Draw_Dark_BG();
    if (!messageBox.growSheet()) return;
    const bool hasButtons = gMsgBoxMode == Question || gMsgBoxMode == DeleteAll || gMsgBoxMode == WithButtons;
    drawScrolled(gMessage, {446, 380, 1030, hasButtons ? 340.0f : 410.0f}, PubF::gDefaultBlack, popupHeight);
    drawButtons();
}

void releaseMessageBox() {
    const std::array buttons{&button1, &button2, &button3};
    if (cancel.tapped(SoundF::AudClose)) {
        answerMsgBox(0);
    } else if (confirm.tapped(SoundF::AudClose)) {
        if (gMsgBoxMode == DeleteAll) SaveDataF::DeleteAll();
        answerMsgBox(gMsgBoxMode == DeleteAll ? 0 : 1);
    } else if (const auto button = std::ranges::find_if(buttons, &popup::Button::clicked); button != buttons.end()) {
        const int number = int(button - buttons.begin());
        const ExtraButton extra = extras[std::size_t(number)];
        SoundF::playEffect(SoundF::AudClose);
        openLink(extra.type);
        answerMsgBox(extra.cancels() ? 0 : number + 1);
    } else if (close.clicked() || anywhere.clicked()) {
        closeByCross();
    }
}

}  // namespace MsgBoxF
