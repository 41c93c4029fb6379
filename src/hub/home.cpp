// The hub itself: its controls, and what each does.
#include "hub/home.h"

#include "engine/clock.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "hub/hub.h"
#include "hub/offer.h"
#include "hub/requests.h"
#include "hub/setting.h"
#include "race/race_list.h"
#include "screen/dialogs.h"
#include "screen/links.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/widgets/topbar.h"
#include "shop/packages.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "social/chat.h"
#include "social/mail.h"
#include "stable/list.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <array>
#include <iterator>

using namespace PubF;

namespace MainScrF {
namespace {

// The groups in which the controls slide in, and where each comes from.
enum Group : int { Fixed, RightSide, LeftSide, OtherBar, Banner, groups };
popup::Slide slides[groups] = {{0, 0}, {831, 0}, {-498, 0}, {-520, 0}, {-498, 0}};

struct Place {
    int left, top;
};
Place slide(Group group) {
    slides[group].move();
    return {slides[group].x, slides[group].y};
}

// What waits for the player, told by red dots.
bool missionsWait() { return gUserEventValueGet != 0; }
bool giftWaits() { return Mid(gUserLoginGiftStr, gUserLoginGift, 1) == "0"; }
bool mailWaits() { return MailF::gMailQty > 0 || MailF::gMailUserQty > 0 || MailF::gMailGroupQty > 0 || gNewGift >= 1; }

// What the controls do where it takes more than one step.

void enterStable() {
    SoundF::StopAllSound();
    gMainScreen = 1;
    HorseListF::gLastShowHorseList = false;        // Home may have led past it
    CheckTrainingValid(0);
    Draw2F::ClearDrawChannel();
}

void chooseLumar() {
    Draw2F::ClearDrawChannel();
    HorseListF::Start_HorseList(HorseListF::Plain);
}

void openShop() {
    Draw2F::ClearDrawChannel();
    NewShopF::Start_NewShop(1);
}

void toggleOthers() {
    if (gShowOtherFunc) slides[OtherBar].restart();
    gShowOtherFunc = !gShowOtherFunc;
}

void openDailyGift() {
    gFirstDispEvents = 1;                          // it doesn't open by itself any more
    DailyGiftF::Start_DailyGift();
}

// The shop renews its offers first.
void seeOffer() {
    wantOffer();
    NewShopF::PreparePackageSell();
}

// The controls, each with its picture, the sound of its tap and what the tap does.
struct Control {
    Group group;
    Place place;
    std::string_view path;
    const SoundF::AudioClip& sound;
    void (*tapped)();
    tutorial::Control inTutorial = tutorial::Control::None;
};
const Control controls[] = {
    {RightSide, {1174, 82}, "Lang/btn_training", SoundF::AudClick, chooseLumar, tutorial::Control::TrainingCentre},
    {RightSide, {1136, 459}, "Lang/btn_stable1", SoundF::AudClick, enterStable, tutorial::Control::Stable},
    {RightSide, {1448, 429}, "Lang/btn_workshop", SoundF::AudClick, [] { LoadingBoxF::GoScene("Bag"); },
     tutorial::Control::Workshop},
    {RightSide, {1235, 636}, "Lang/btn_recruit", SoundF::AudClose, [] { LoadingBoxF::GoScene("BuyHorse"); },
     tutorial::Control::Recruit},
    {RightSide, {1153, 774}, "Lang/btn_shop", SoundF::AudClose, openShop},
    {RightSide, {1429, 797}, "Lang/btn_racecourse", SoundF::AudClick, RaceListF::openFromHub},
    {LeftSide, {21, 276}, "Main/icon_task", SoundF::AudClose, PrepareUserEventsValue},
    {LeftSide, {16, 426}, "Main/icon_ranking", SoundF::AudClose, [] { LoadingBoxF::GoScene("Record"); }},
    {LeftSide, {15, 576}, "Main/icon_welfare", SoundF::AudClose, openDailyGift},
    {Fixed, {570, 930}, "Chat/btn_chat", SoundF::AudClose, ChatF::Start_Chat},
    // on the bar that the button for the others opens
    {OtherBar, {160, 736}, "Main/icon_mailbox", SoundF::AudClose, MailF::openFromHub},
    {OtherBar, {400, 726}, "Main/btn_catalog", SoundF::AudClose, SettingF::Start_Setting},
    {OtherBar, {290, 726}, "Main/icon_owner", SoundF::AudClose, [] { LoadingBoxF::GoScene("UserInfo"); }},
    {OtherBar, {530, 736}, "Main/btn_rewind", SoundF::AudClose, toggleOthers},
};

std::array<popup::Button, std::size(controls)> buttons;
std::array<Texture, std::size(controls)> pictures;
popup::Button others, offer, banner, anywhere;
Texture shade, othersPicture, othersBar;
std::array<Texture, 2> banners;
Texture shopGround;                                // held, since it fills the screen as soon as its control is tapped
std::size_t bannerShown = 0;
float bannerTime = 0;                              // ms

void drawDot(Place dot, Place at) { Draw2F::DrawTex1(Texdot_red, float(dot.left + at.left), float(dot.top + at.top)); }

void drawOffer(Place at) {
    if (gPackageOneTime.find("~12~") != gPackageOneTime.npos) return;    // bought
    const int left = 171 + at.left, top = 276 + at.top;
    offer.place(left, top, Texicon_sale[0].width(), Texicon_sale[0].height());
    ButtonF::ButtonDown2(left, top, Texicon_sale, {}, {0, 1}, offer.pressed(), ButtonF::Plain);
}

void drawBanner(Place at) {
    banner.place(0, 882, 570, 198);                // its upper part is clear
    ButtonF::ButtonDown1(-7 + at.left, 758 + at.top, banners[bannerShown], {}, banner.pressed(), ButtonF::Plain);
}

void followBanner() {
    if (bannerShown == 0) return openShop();
    FacebookF::OpenFacebook(LangF::gFacebookLink, LangF::gFacebookAppLink);
}

// She answers whoever taps on nothing else.
void talk() {
    constexpr int lines = 50;
    MsgBoxF::Start_MsgBox(TxtF::Girl_Talk[1 + engine::randomBelow(lines)], MsgBoxF::MsgBox::Bubble);
}

}  // namespace

void loadHome() {
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        pictures[i] = ownPicture(controls[i].path);
        buttons[i].control = controls[i].inTutorial;
    }
    shade = ownPicture("Main/btn_shadow");
    othersPicture = ownPicture("Main/icon_Other");
    othersBar = ownPicture("Main/Active_Bar");
    banners = {ownPicture("Lang/Ad_banner1"), ownPicture("Lang/Ad_banner2")};
    shopGround = ownPicture("BG/bg_shop");
    for (const Texture& ground : {Texbg_stable, Texcom_bg}) engine::prepare(ground);   // the Lumars' list, the stable
}

void drawHome() {
    anywhere.place(0, 0, gScreenWidth, gScreenHeight);
    Draw_TopBar(1, true);
    Place at[groups]{};
    for (const Group group : {RightSide, LeftSide, Banner}) at[group] = slide(group);
    if (gShowOtherFunc) at[OtherBar] = slide(OtherBar);

    Draw2F::DrawTex1(shade, float(1089 + at[RightSide].left), float(132 + at[RightSide].top));
    drawBanner(at[Banner]);
    const Place& bar = at[gShowOtherFunc ? OtherBar : LeftSide];
    if (gShowOtherFunc) Draw2F::DrawTex1(othersBar, float(bar.left), float(726 + bar.top));
    others.draw(25 + bar.left, 726 + bar.top, othersPicture);
    drawOffer(at[LeftSide]);
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        const Control& control = controls[i];
        if (control.group == OtherBar && !gShowOtherFunc) continue;
        buttons[i].draw(control.place.left + at[control.group].left, control.place.top + at[control.group].top, pictures[i]);
    }
    if (missionsWait()) drawDot({21, 276}, at[LeftSide]);
    if (giftWaits()) drawDot({25, 576}, at[LeftSide]);
    if (mailWaits()) drawDot(gShowOtherFunc ? Place{160, 736} : Place{25, 726}, bar);
}

void releaseHome() {
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        if (buttons[i].tapped(controls[i].sound)) return controls[i].tapped();
    }
    if (others.tapped(SoundF::AudClose)) return toggleOthers();
    if (offer.tapped(SoundF::AudClose)) return seeOffer();
    if (banner.tapped(SoundF::AudClose)) return followBanner();
    if (anywhere.tapped(SoundF::AudClose)) talk();
}

void changeBanner() {
    constexpr float showTime = 60000;
    bannerTime += gTimeElapsed;
    if (bannerTime < showTime) return;
    bannerTime = 0;
    slides[Banner].restart();
    bannerShown = 1 - bannerShown;
}

}  // namespace MainScrF
