// The mailbox: all letters with a reader, and the gift box.
#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "screen/widgets/item.h"
#include "shop/contents.h"
#include "social/gifts.h"
#include "social/mail.h"
#include "state/dates.h"
#include "state/frame.h"
#include "store/mail.h"
#include "store/store.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <algorithm>

using namespace PubF;

namespace MailF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;
using std::string, std::string_view;

constexpr Color ink{0.2f, 0.12f, 0.06f, 1}, paleInk{0.45f, 0.38f, 0.3f, 1};
constexpr int mailStep = 146, giftStep = 160;

string_view firstLine(string_view text) { return text.substr(0, text.find('\n')); }

string age(int row) {
    const string since = TimeToRemindTime(gMASDateTime[row]);
    return since.empty() ? since : "- " + since;
}

// A title in its row, above the age: smaller where it would take too many lines.
void drawTitle(string_view title, int top) {
    constexpr int width = 345, height = 76;
    const Draw2F::Font font = Draw2F::fittedLines(title, width, height, {0.8f}, 0.5f);
    DrawText1(title, 40, float(top + 14), width, height, font, ink, Draw2F::UpperLeft, true);
}

string giftLabel(int gift) {
    const string& message = GiftF::gUGT_GiftMsg[gift];
    const int event = GiftF::gUGT_EVT_No[gift];
    if (!message.empty() || event == 0) return message;
    return event > 1000 ? TxtF::Champ_Title[event - 1000] + " " + TxtF::Champ_Prize : TxtF::Event_Desc[event];
}

struct Scene : Screen {
    Texture panel, unread, read, title, trash, erase, toGifts, toMail, giftPanel, giftRow, giftIcon;
    popup::Button back, toggle, deleteOne, deleteAll;
    popup::ScrollView letters{{240, 300, 430, 590}}, body{{771, 370, 930, 500}}, gifts{{173, 250, 1830, 830}};
    popup::Entrance entrance;

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        panel = ownPicture("Mail/mail_bg_popup");
        unread = ownPicture("Mail/btn_mail_tapon");
        read = ownPicture("Mail/btn_mail_tapoff");
        title = ownPicture("Mail/mail_title");
        trash = ownPicture("Mail/btn_del");
        erase = ownPicture("Lang/btn_delete");
        toGifts = ownPicture("Lang/btn_giftbox");
        toMail = ownPicture("Lang/btn_mailbox");
        giftPanel = ownPicture("schedule/white_bar3");
        giftRow = ownPicture("schedule/white_bar2");
        giftIcon = ownPicture("Mail/icon_gift");
        EffectF::Init_AllEffect(0, 0, 0);
    }

    void draw() override {
        DrawTex1(Texbg_stable, 0, 0);
        back.draw(17, 73, Texbtn_back);
        toggle.draw(1460, 30, gMailScreen == GiftBox ? toMail : toGifts);
        if (gMailScreen == GiftBox) Draw_GiftList();
        else Draw_MailSystem();
    }

    void Draw_MailSystem() {
        if (!entrance.grow(panel, 135, 103)) return;
        const int count = std::max(gMASID.size() - 1, 0);
        if (count == 0) return popup::drawInstead(TxtF::getMsg("Mail_Empty"), {240, 300, 1460, 590});
        deleteAll.draw(211, 915, trash);
        letters.begin(mailStep * count);
        for (int place = 1; place <= count; ++place) {
            const int row = gMASSortNo[place], top = mailStep * (place - 1);
            if (!letters.shows(top, mailStep)) continue;
            popup::Button button;
            button.draw(0, top, gMASStatus[row] == 0 ? unread : read);
            ButMASDetail[place] = button.rect;
            drawTitle(firstLine(gMASTitle[row]), top);
            DrawText1(age(row), 40, float(top + 88), 345, 40, {0.7f, Draw2F::Plain}, paleInk, Draw2F::MiddleLeft);
        }
        letters.end();
        if (gMailSystemArrNo > 0) Draw_Letter(gMailSystemArrNo);
    }

    void Draw_Letter(int row) {
        DrawTex1(title, 752, 286);
        const string_view heading = firstLine(gMASTitle[row]);
        Draw2F::Font font = Draw2F::fitted(heading, 640, {0.9f});
        font.size = std::max(font.size, 0.65f);
        DrawText1(heading, 772, 286, 645, 56, font, gDefaultWhite, Draw2F::MiddleLeft);
        DrawText1(age(row), 1430, 286, 280, 56, {0.8f, Draw2F::Plain}, gDefaultWhite, Draw2F::MiddleRight);
        // A letter without a body says everything in its title.
        const string& text = gMASDetail[row] == 1 ? gMASText[row] : gMASTitle[row];
        constexpr int width = 930;
        const int height = Draw2F::measureText(text, width, {1}, true).height;
        body.begin(height);
        DrawText1(text, 0, 0, width, float(height), {1}, ink, Draw2F::UpperLeft, true);
        body.end();
        deleteOne.draw(1080, 884, erase);
    }

    void Draw_GiftList() {
        using namespace GiftF;
        if (!Draw2F::gDraw_Finish[Draw2F::DrawTex5(giftPanel, 190, 200, 1700, 1080, 0.5f, 0)]) return;
        DrawTex1(giftIcon, 140, 110);
        const int count = std::max(gUGT_ID.size() - 1, 0);
        if (count == 0) return popup::drawInstead(TxtF::getMsg("Gift_Empty"), {213, 250, 1648, 830});
        gifts.begin(giftStep * count);
        for (int gift = 1; gift <= count; ++gift) {
            const int y = giftStep * (gift - 1);
            if (!gifts.shows(y, giftStep)) continue;
            DrawTex1(giftRow, 40, float(y), 1648, 150);
            DrawText1(giftLabel(gift), 90, float(y + 20), 590, 110, {0.95f}, ink, Draw2F::MiddleLeft, true);
            const auto contents =
                contentsOf({{creditsItem, gUGT_Credits[gift]}, {coinItem, gUGT_Coin[gift]}}, gUGT_ItemStr[gift]);
            drawContents(contents, 700, y + 18, 640);
            if (gUGT_Status[gift] != 0) {
                constexpr Color grey{0.5f, 0.5f, 0.5f, 1};
                DrawText1(TxtF::News_EventsGiftGot, 1350, float(y + 32), 310, 86, {1}, grey, Draw2F::Middle);
                continue;
            }
            popup::Button claim;
            claim.draw(1350, y + 32, Texbtn_blue1);
            ButtonF::drawCaption(TxtF::News_EventsGiftGet, 1350, float(y + 32), 310, 86);
            ButGiftGetList[gift] = claim.rect;
        }
        gifts.end();
    }

    void MouseUp() override {
        if (back.tapped(SoundF::AudSelect)) return Back_Process();
        if (toggle.tapped(SoundF::AudSelect)) {
            if (gMailScreen == GiftBox) gMailScreen = SystemMail;
            else if (gUserGiftConnected) gMailScreen = GiftBox;
            else NetProcessF::raise("G01");
            return;
        }
        if (gMailScreen == GiftBox) return claimGift();
        for (int place = 1; place < gMASID.size(); ++place) {
            if (popup::tapped(ButMASDetail[place], SoundF::AudSelect)) return openLetter(gMASSortNo[place]);
        }
        if (deleteOne.tapped(SoundF::AudSelect)) DeleteMailSystem(gMailSystemArrNo);
        if (deleteAll.tapped(SoundF::AudSelect)) {
            MsgBoxF::ask(TxtF::getMsg("Mail_DeleteAllReadMail"),
                         [] { MsgBoxF::ask(TxtF::getMsg("Mail_ConfirmDelete"), DeleteAllMailSystem); });
        }
    }

    void openLetter(int row) {
        gMailSystemArrNo = row;
        body.position = {};
        if (gMASStatus[row] != 0) return;
        if (gMASDetail[row] == 1) return NetProcessF::raise("M02");
        gMASStatus[row] = 1;
        SaveDataF::SaveMailSystemDetail(row);
        SaveDataF::gNeedSaveData = true;
    }

    static void claimGift() {
        using namespace GiftF;
        for (int gift = 1; gift < gUGT_ID.size(); ++gift) {
            if (!popup::tapped(ButGiftGetList[gift], SoundF::AudSelect)) continue;
            gCurUGTArrNo = gift;
            return NetProcessF::raise("G02");
        }
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace MailF
