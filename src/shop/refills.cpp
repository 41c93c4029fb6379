// The panels that refill action points and credits: for a video, or for what the player owns.
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "shop/videos.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "text/txtf.h"

#include <utility>

using namespace PubF;

namespace {

// Three ways side by side.
constexpr int wayTop = 379;
constexpr int wayLeft(int way) { return 483 + 324 * way; }

struct Way {
    popup::Button button;
    int left = 0;
    bool open = true;

    void draw(int number, const std::string& caption, bool isOpen = true) {
        left = wayLeft(number);
        open = isOpen;
        if (open) button.place(left, wayTop, Texgetcoin_bar2.width(), Texgetcoin_bar2.height());
        else button.hide();
        picture(Texgetcoin_bar2, 0, 0);
        Draw2F::drawFitted(caption, float(left + 12), 388, 276, 42, {0.9f}, gDefaultBlack, Draw2F::Middle, 6);
    }
    // A picture on the button sinks and pales with it.
    void picture(const Texture& texture, int x, int y, int width, int height) const {
        ButtonF::ButtonDown1(left + x, wayTop + y, width, height, texture, {}, button.pressed(), look());
    }
    void picture(const Texture& texture, int x, int y) const { picture(texture, x, y, texture.width(), texture.height()); }

private:
    int look() const { return open ? ButtonF::Plain : ButtonF::Dimmed; }
};

void drawTitle(const std::string& title) {
    Draw2F::drawFitted(title, 450, 245, 960, 60, {1.2f}, gDefaultBlack, Draw2F::Middle, 60);
}

}  // namespace

namespace RecoverAPF {
namespace {

constexpr int drink = 12;

popup::Panel panel{"RecoverAP", gShowRecoverAP};
Way video, item, coin;

void drawGain(const Way& way) {
    way.picture(Texicon_ep, 55, 262);
    Draw2F::DrawText1("+" + CStr(gCoinToActionPoint_AP), float(way.left + 135), 666, 150, 50, {1.2f},
                      way.open ? gColorOrange : Color{0.5f, 0.5f, 0.5f, 1}, Draw2F::MiddleLeft);
}

void drawWays() {
    drawTitle(TxtF::RecoverAP_Title);
    video.draw(0, TxtF::RecoverAP_Adv, AdmobF::isReady(gUSR_AdvDate1));
    video.picture(Texicon_getcoin_4, 55, 49, 190, 190);
    drawGain(video);
    if (!video.open) AdmobF::drawWait(video.left, 592, gUSR_AdvDate1);

    item.draw(1, TxtF::RecoverAP_Item, gUserItem[drink] > 0);
    item.picture(Texicon_getcoin_5, 55, 49, 190, 190);
    Draw2F::DrawText1("(1/" + CStr(gUserItem[drink]) + ")", float(item.left), 615, 300, 42, {0.9f}, gDefaultBlack,
                      Draw2F::Middle);
    drawGain(item);

    coin.draw(2, TxtF::RecoverAP_Coin);
    coin.picture(Texicon_getcoin_6, 55, 49, 190, 190);
    Draw2F::DrawText1("x" + CStr(gRecoverActionPointCoin), float(coin.left), 615, 300, 42, {1}, gColorOrange, Draw2F::Middle);
    drawGain(coin);
}

}  // namespace

void Start_RecoverAP() {
    gCloseRecoverAP = false;
    panel.open();
}

void Draw_RecoverAP(float) {
    if (std::exchange(gCloseRecoverAP, false)) panel.close();
    if (!gShowRecoverAP) return;
    if (panel.begin(Texpopup_bank, 340, 201, 1466, 254)) drawWays();
    if (panel.takesTouch()) {
        if (video.button.tapped(SoundF::AudClose)) AdmobF::Admob_ShowRewardVideo(AdmobF::ActionPoints);
        if (coin.button.tapped(SoundF::AudClose)) MainScrF::PrepareRecoverAP(2);
        if (item.button.tapped(SoundF::AudClose)) MainScrF::PrepareRecoverAP(3);
    }
}

}  // namespace RecoverAPF

namespace GetCreditsF {
namespace {

popup::Panel panel{"GetCredits", gShowGetCredits};
Way video, exchange[2];

std::string credits(int amount) { return CStr(amount) + " " + TxtF::User_Credits; }

void drawExchange(int number, const Texture& icon, int gained, int price) {
    const Way& way = exchange[number];
    exchange[number].draw(1 + number, credits(gained));
    way.picture(icon, 30, 39);
    way.picture(Texbtn_getcoin, -10, 289);
    way.picture(Texicon_gem, 55, 279);
    Draw2F::DrawText1(CStr(price), float(way.left + 145), 683, 100, 50, {1.1f}, gDefaultWhite, Draw2F::MiddleLeft);
}

void drawWays() {
    drawTitle(TxtF::GetCredits_Title);
    video.draw(0, credits(gAdv_ToCredits), AdmobF::isReady(gUSR_AdvDate2));
    video.picture(Texicon_getcoin_1, 30, 39);
    video.picture(video.open ? Texbtn_getcoin : Texbtn_getcoin_block, -10, 289);
    Draw2F::drawFitted(TxtF::GetCredits_Adv, float(video.left), 683, 300, 50, {1},
                       video.open ? gDefaultWhite : Color{0.7f, 0.7f, 0.7f, 1}, Draw2F::Middle, 20);
    if (!video.open) AdmobF::drawWait(video.left, 592, gUSR_AdvDate2);
    drawExchange(0, Texicon_getcoin_2, gGetCredits1_ToCredits, gGetCredits1_Coin);
    drawExchange(1, Texicon_getcoin_3, gGetCredits2_ToCredits, gGetCredits2_Coin);
}

}  // namespace

void Start_GetCredits() { panel.open(); }

void Draw_GetCredits(float) {
    if (!gShowGetCredits) return;
    if (panel.begin(Texpopup_bank, 340, 201, 1466, 254)) drawWays();
    if (!panel.takesTouch()) return;
    if (video.button.tapped(SoundF::AudClose)) AdmobF::Admob_ShowRewardVideo(AdmobF::Credits);
    for (int i = 0; i < 2; ++i) {
        if (exchange[i].button.tapped(SoundF::AudClose)) MainScrF::PrepareCoinToCredits(2 + i);
    }
}

}  // namespace GetCreditsF

namespace MsgBoxF {

void NoCredits() {
    GetCreditsF::Start_GetCredits();
    notice("User_NoCredits", {PubF::shownCredits()});
}
void NoCoin() {
    NewShopF::Start_NewShop(4);
    notice("User_NoCoin", {PubF::shownCoin()});
}
void NoGold() { notice("User_NoGold", {PubF::gGold}); }

}  // namespace MsgBoxF
