// The panel of the daily gift, with the part exchange as its second tab.
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "screen/widgets/lumar.h"
#include "shop/panels.h"
#include "shop/part_exchange.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <algorithm>

using namespace PubF;

namespace DailyGiftF {
namespace {

// Draws the panel of the seven-day gift plan and of the exchange tab, and turns taps into a choice
// or the request U21. In each frame Draw_DailyGift draws the open tab first and then handles the
// touch, so the buttons have their places by then. The login day gUserLoginGift and the claim
// string gUserLoginGiftStr decide what is greyed, marked or claimable. The plan itself lies in the
// gDPY_ arrays, which the reply to U09 fills. A Lumar chosen on the last day is kept in
// gDailyGift_SelectHorseNo until the claim is sent.
constexpr int lastDay = 7, cards = 5;                  // the last day brings one of these Lumars
constexpr Color figures{1, 0.922f, 0.016f, 1};

popup::Panel panel{"DailyGift", gShowDailyGift};
popup::Button tabs[3], claim, lumars[cards];

// The string has one character for each day, and only "1" there counts as claimed.
bool claimed(int day) { return Mid(gUserLoginGiftStr, day, 1) == "1"; }
bool canChoose() { return gUserLoginGift == lastDay && !claimed(lastDay); }
// Capped at the number of cards, so that the loop over the choices can't run past the end of the
// button array.
int choices() { return std::min(gDPY_NoofHorse, cards); }

// The last day whose gift the player has, if that is today or yesterday.
int markedDay() {
    // On day 4 this gives 4 once it is claimed, 3 while only yesterday's is, and otherwise 0. The
    // test for 2 or more keeps day 1 from looking up a day 0.
    if (claimed(gUserLoginGift)) return gUserLoginGift;
    return gUserLoginGift >= 2 && claimed(gUserLoginGift - 1) ? gUserLoginGift - 1 : 0;
}

void drawTabs() {
    const std::string* const captions[] = {&TxtF::Daily_Gift_Title, &TxtF::DailyGift_RankingGift1,
                                           &TxtF::DailyGift_ItemPartGift1};
    for (int tab = 0; tab < 3; ++tab) {
        // The selection counts from 1, the tabs from 0.
        const bool open = tab + 1 == gSelectDailyGift;
        const int top = 100 + 160 * tab;
        tabs[tab].draw(90, top, open ? Textab_event_on : Textab_event_off);
        Draw2F::DrawText1(*captions[tab], 98, float(top), 202, 129, {0.75f}, open ? gDefaultBlack : gDefaultWhite,
                          Draw2F::Middle, true);
    }
    Draw2F::DrawTex1(Texicon_lock, 268, 505, 48, 48);  // what the third stands for isn't open yet
}

void Draw_GirlCard(int left, int number) {
    const float x = float(left), y = 250;
    // A slot without a picture number stays empty, so the caller can go through all five cards
    // whatever the plan holds.
    if (gDPY_Horse_PicNo[number] < 1) return;
    Draw2F::DrawTex1(Tex7day_charbase, x, y);
    Draw2F::DrawTex7(GirlTex(gDPY_Horse_PicNo[number], 3), left - 30, 250, 291, 543, 0.13f, 0.855f, 0.01f, 0.79f);
    if (gDPY_Horse_GradePer[number] == 5) Draw2F::DrawTex1(Tex7day_SR, x, y);
    DrawFlag(gDPY_Horse_Region[number], x + 10, y + 10, 60, 60);
    const std::string& name = gDPY_Horse_Name[number];
    Draw2F::DrawTex1(TexPT_Dark_BG, x + 8, y + 385, 211, 44);
    Draw2F::drawFitted(name, x + 12, y + 385, 203, 42, {0.8f}, gDefaultWhite, Draw2F::Middle, 3);
}

void Draw_DayDetail(int left, int day) {
    constexpr int top = 696;
    const float x = float(left), y = top;
    const bool got = claimed(day);
    // The colour is a setting of the whole gui. It is put back right after the picture, so that
    // only the picture turns grey and the text and stamps keep their colours.
    const Color before = engine::gui::color();
    if (got) engine::gui::setColor({0.5f, 0.5f, 0.5f, 1});
    // One gift is shown for a day: credits before coin, coin before the first item. With no
    // credits and 20 coin, the coin picture appears with "x20". The picture below is chosen by the
    // same tests in the same order and has to stay in step.
    const std::int64_t credits = gDPY_Credits[day], coin = gDPY_Coin[day];
    const std::int64_t quantity = credits >= 1 ? credits : coin >= 1 ? coin : gDPY_ItemQty[1][day];
    Draw_Item(left, top + 5, credits >= 1 ? creditsItem : coin >= 1 ? coinItem : gDPY_ItemNo[1][day], 0, -1, 1);
    engine::gui::setColor(before);
    Draw2F::DrawTex1(Texbase_day, x + 10, y);
    Draw2F::DrawTex1(TexPT_Dark_BG, x + 22, y + 131, 149, 38);
    const std::string text = "x" + CStr(quantity);
    // The same text is drawn twice, first in black two pixels to the right and down, as a shadow
    // for the figures.
    Draw2F::DrawText1(text, x - 10, y + 128, 180, 43, {1.1f, Draw2F::Plain}, {0, 0, 0, 1}, Draw2F::UpperRight);
    Draw2F::DrawText1(text, x - 12, y + 126, 180, 43, {1.1f, Draw2F::Plain}, figures, Draw2F::UpperRight);
    // The days still to go until the last one: day 2 shows 5.
    Draw2F::DrawText1(CStr(lastDay - day), x + 18, y + 12, 45, 43, {0.8f}, gDefaultWhite, Draw2F::Middle);
    // A day that passed unclaimed gets neither the stamp nor the button.
    if (got) Draw2F::DrawTex1(Texbase_claimed, x + 35, y + 45);
    else if (day == gUserLoginGift) claim.draw(left - 5, top + 175, 200, 68, Texbtn_claim, ButtonF::Pulsing);
    if (day == markedDay()) Draw2F::DrawTex1(Texicon_marker, x + 30, y + 182);
}

void drawChoice() {
    for (int number = 1; number <= choices(); ++number) {
        popup::Button& card = lumars[number - 1];
        const int left = 374 + 260 * (number - 1);
        // Every card gets its touch area, with or without a frame, so the player can still change
        // to another one after choosing.
        card.place(left, 215, 303, 506);
        const bool chosen = number == gDailyGift_SelectHorseNo;
        if (gDailyGift_SelectHorseNo == 0 || chosen) {
            ButtonF::DrawButtonType(left, 215, 303, 506, Texcard_click, chosen ? ButtonF::Plain : ButtonF::Pulsing);
        }
    }
}

void drawLastDay() {
    const bool today = gUserLoginGift == lastDay;
    Draw2F::DrawTex1(today ? Texicon_arch_active : Texicon_arch_disable, 1530, 630);
    if (!today) return;
    if (claimed(lastDay)) return Draw2F::DrawTex1(Texbase_claimed, 1610, 830);
    // This is the same button that Draw_DayDetail uses. That function draws only days 1 to 6, so
    // the two never place it in the same frame.
    claim.draw(1525, 870, 260, 92, Texbtn_claim, ButtonF::Pulsing);
    drawChoice();
}

void drawGifts() {
    Draw2F::DrawTex1(Texbase_7Day_login, 350, 105);
    Draw2F::DrawTex1(Texbase_subtitle, 390, 135);
    Draw2F::drawFitted(TxtF::Daily_Gift_NewUser, 410, 135, 1330, 60, {0.8f}, gDefaultWhite, Draw2F::MiddleLeft);
    if (gDPY_No >= 2) {
        Draw2F::DrawText1(TxtF::DailyGift_EndDate + " : " + TimeStrFromSec(gDPY_EndDate), 405, 196, 1310, 50, {0.8f}, figures,
                          Draw2F::MiddleLeft);
    }
    for (int number = 1; number <= cards; ++number) Draw_GirlCard(408 + 260 * (number - 1), number);
    Draw2F::DrawTex1(Texprogress_bar_stand, 390, 937);
    Draw2F::DrawTex1(Texprogress_bar_incomplete, 405, 940);
    // The bar spans six days: day 3 fills half of it, and day 7 would give 7/6 and is cut to 1.
    Draw2F::DrawTex7(Texprogress_bar_completed, 405, 940, 0, std::min(float(markedDay()) / 6, 1.0f), 0, 1);
    for (int day = 1; day < lastDay; ++day) Draw_DayDetail(380 + 195 * (day - 1), day);
    drawLastDay();
}

void PrepareDailyGift() {
    // The last day's gift needs a choice first, unless the plan offers no Lumars; then the claim
    // goes through with number 0.
    if (canChoose() && choices() > 0 && gDailyGift_SelectHorseNo == 0) {
        return MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("DailyGift_SelectHorse"));
    }
    // Room for one more is asked for on every day, whatever the gift is. With 20 Lumars and 20
    // places, 20 is below 21 and the player is offered more space.
    if (gURG_MaxHorse < gURG_Horse + 1) return RanchAddSpaceF::moreSpace("Ranch_Full");
    // The request's writer reads this global, so the day has to be set before the key is raised.
    gDailyGift_Day = gUserLoginGift;
    NetProcessF::raise("U21");
}

void release() {
    if (tabs[0].tapped(SoundF::AudSelect)) gSelectDailyGift = Gifts;
    if (tabs[1].tapped(SoundF::AudSelect)) PrepareHorsePartInfo();
    tabs[2].tapped(SoundF::AudSelect);       // locked: it only clicks
    if (claim.tapped(SoundF::AudSelect)) return PrepareDailyGift();
    for (int number = 1; number <= cards; ++number) {
        if (lumars[number - 1].tapped(SoundF::AudSelect)) gDailyGift_SelectHorseNo = number;
    }
    releaseExchange();
}

}  // namespace

void Start_DailyGift() {
    // A choice left from an earlier visit would otherwise pass the check in PrepareDailyGift
    // without a tap.
    gDailyGift_SelectHorseNo = 0;
    if (!gUSR_HorsePartInfo) gSelectDailyGift = Gifts;   // the offers were another login's
    MainScrF::PrepareEvent();                            // the plan, if the hub hasn't fetched it yet
    panel.open();
}

void Draw_DailyGift(float) {
    if (!gShowDailyGift) return;
    if (panel.begin(Texbase_event, 39, 42, 1787, 86)) {
        drawTabs();
        if (gSelectDailyGift != Gifts) drawExchange();
        else if (gDPY_GetData) drawGifts();              // else the plan is still on its way
    }
    if (panel.takesTouch()) release();
}

}  // namespace DailyGiftF
