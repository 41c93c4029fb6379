// The shop panel.
#include "shop/shop.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "screen/widgets/topbar.h"
#include "shop/packages.h"
#include "shop/panels.h"
#include "shop/videos.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "state/waiting.h"
#include "text/txtf.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <optional>

using namespace PubF;

namespace NewShopF {
namespace {

enum Tab { Offers, Limited, TicketPackages, CoinPacks, Videos, tabs };

struct Pictures {
    Texture background = ownPicture("BG/bg_shop"), column = ownPicture("Shop/base_cat");
    Texture arrow = ownPicture("Shop/arrow_selected"), coinTile = ownPicture("Shop/base_starcoin");
    Texture videoTile = ownPicture("Shop/base_item3"), gift = ownPicture("Shop/icon_shopgift");
    Texture more = ownPicture("Shop/tag2"), doubled = ownPicture("Shop/tag_x2");
    std::array<Texture, tabs> off, on;
    std::array<Texture, 6> coins;

    Pictures() {
        for (int tab = 0; tab < tabs; ++tab) {
            off[std::size_t(tab)] = ownPicture("Lang/shop" + CStr(tab + 1) + "_off");
            on[std::size_t(tab)] = ownPicture("Lang/shop" + CStr(tab + 1) + "_on");
        }
        for (std::size_t pack = 0; pack < coins.size(); ++pack) coins[pack] = ownPicture("Shop/icon_item_IAP_0" + CStr(int(pack) + 1));
    }
};
std::optional<Pictures> pictures;             // while the shop is open

popup::Panel panel{"NewShop", gShowNewShop};
popup::Button back, column[tabs];
int selected = Offers;

void redDot(int left, int top) { Draw2F::DrawTex2(Texdot_red, float(left), float(top), 1); }

// The one-time offers, each with a banner of its own. Without that it isn't offered.
struct OneTimeOffer {
    int& row;
    const std::string& caption;
    Texture banner = {};
    popup::Button tab = {};
};
OneTimeOffer offers[] = {{gShopOneTime1_ArrNo, TxtF::NewShop_SpecialBuy1}, {gShopOneTime2_ArrNo, TxtF::NewShop_SpecialBuy2}};
int offer = 0;                                // the one shown
std::vector<Content> offered;
popup::Entrance banner;
popup::Button price;

void selectOffer(int number) {
    offer = number;
    banner.restart();
    offered = packageContents(offers[offer].row);
}

void drawContent(const Content& content, int left, int top) {
    Draw_Item(left, top, content.item, 0, -1, 1);
    drawQuantity(content.quantity, float(left), float(top + 160), 165, 1.5f);
}

void drawOffered() {
    const int package = gPAS_PKGID[offers[offer].row];
    if (package == 1) {
        int left = 580;
        for (const Content& content : offered) {
            if (content.item != 101 && content.item != 9) continue;
            drawContent(content, left, 280);
            left += 260;
        }
    } else if (package == 7 && !offered.empty()) {      // the last of it is the main thing
        int left = 1250;
        for (std::size_t i = 0; i + 1 < offered.size(); ++i, left += 200) drawContent(offered[i], left, 400);
        Draw2F::DrawTex1(pictures->gift, 1380, 590, 420, 260);
        Draw2F::DrawTex1(itemPicture(offered.back().item), 1480, 600, 220, 220);
        drawQuantity(offered.back().quantity, 1620, 770, 150, 1.5f);
    }
    drawPrice(price, 1430, 850, Texbtn_shoporange, offers[offer].row, 1.3f);
    const std::string limit = TxtF::NewShop_OneRest + " (0/1)";
    Draw2F::drawFitted(limit, 1430, 970, 400, 50, {0.9f}, gDefaultWhite, Draw2F::Middle, 10);
}

void drawOffers() {
    if (offers[offer].row == 0) drawNothingOnSale();
    else if (banner.grow(offers[offer].banner, 478, 137)) drawOffered();
    for (int i = 0; i < 2; ++i) {
        const int left = 1095 + 290 * i;
        offers[i].tab.draw(left, 120, i == offer ? Texbase_tab_topMenu_active : Texbase_tab_topMenu_idle);
        Draw2F::drawFitted(offers[i].caption, float(left), 120, 288, 60, {0.9f}, i == offer ? gDefaultBlack : gDefaultWhite,
                           Draw2F::Middle, 18);
        if (offers[i].row > 0) redDot(left, 100);
    }
}

void releaseOffers() {
    for (int i = 0; i < 2; ++i) {
        if (i != offer && offers[i].tab.tapped(SoundF::AudSelect)) return selectOffer(i);
    }
    if (price.tapped(SoundF::AudClick) && isIn(gPackageOneTime, gPAS_PKGID[offers[offer].row])) {
        MsgBoxF::notice("Chest_NewPlayerOpen");
    }
}

// Packs of coin, for money.
struct CoinPack {
    std::string_view price;
    int coin, extra;
};
constexpr CoinPack coinPacks[] = {{"USD <b>0.99</b>", 60, 0},      {"USD <b>4.99</b>", 303, 30},
                                  {"USD <b>14.99</b>", 909, 150},  {"USD <b>29.99</b>", 1818, 300},
                                  {"USD <b>49.99</b>", 3030, 700}, {"USD <b>99.99</b>", 6006, 2000}};
popup::Button packs[std::size(coinPacks)];

void drawCoinPack(int number) {
    const CoinPack& pack = coinPacks[number];
    const int left = 498 + 470 * (number % 3), top = number < 3 ? 189 : 640;
    const float x = float(left), y = float(top);
    popup::Button& button = packs[number];
    button.draw(left, top, pictures->coinTile);
    ButtonF::ButtonDown1(left + 65, top + 80, 280, 270, pictures->coins[std::size_t(number)], {}, button.pressed(), ButtonF::Plain);
    const std::string amount = CStr(pack.coin + pack.extra) + " " + TxtF::User_Coin;
    Draw2F::drawFitted(amount, x, y + 18, 410, 50, {1.1f}, gDefaultWhite, Draw2F::Middle, 30);
    Draw2F::DrawText1(pack.price, x, y + 362, 410, 60, {1.3f}, gDefaultWhite, Draw2F::Middle);
    if (pack.extra > 0) {
        Draw2F::DrawTex1(pictures->more, x + 230, y + 250);
        Draw2F::DrawText1("+" + CStr(pack.extra * 100 / pack.coin) + "%", x + 230, y + 250, 170, 60, {1}, gDefaultWhite,
                          Draw2F::Middle);
    }
    if (gHaveFirstPay != 1 && Mid(gInAppSales, number + 1, 1) != "2") return;
    Draw2F::DrawTex1(pictures->doubled, x - 10, y + 210, 124, 100);
    const std::string more = TxtF::Shop_AddCoin + CStr(pack.coin + pack.extra) + TxtF::Shop_ItemDesc2;
    Draw2F::drawFitted(more, x, y + 66, 410, 40, {0.8f}, gColorYellow, Draw2F::Middle, 20);
}

void drawCoinPacks() {
    if (gHaveFirstPay == 1) {
        Draw2F::DrawTex1(Texwinner_bar, 520, 122, 1315, 60);
        Draw2F::drawFitted(TxtF::NewShop_FirstPay, 520, 122, 1315, 60, {1}, gDefaultWhite, Draw2F::Middle, 115);
    }
    for (int pack = 0; pack < int(std::size(coinPacks)); ++pack) drawCoinPack(pack);
}

// Rewards for videos.
struct Video {
    const std::string& from;                  // there is one from this date on
    const Texture& icon;
    const std::string& name;
    int quantity, reward;
    popup::Button button = {};
};
Video videos[] = {{gUSR_AdvDate3, Texicon_getcoin_6, TxtF::User_Coin, gAdvToCoin, AdmobF::Coin},
                  {gUSR_AdvDate2, Texicon_getcoin_1, TxtF::User_Credits, gAdv_ToCredits, AdmobF::Credits},
                  {gUSR_AdvDate1, Texicon_getcoin_4, TxtF::RaceList_ActionPoint, gCoinToActionPoint_AP, AdmobF::ActionPoints}};

bool aVideoIsReady() {
    return std::ranges::any_of(videos, [](const Video& video) { return AdmobF::isReady(video.from); });
}

void drawVideos() {
    int left = 504;
    constexpr int top = 216;
    for (Video& video : videos) {
        const bool ready = AdmobF::isReady(video.from);
        const int look = ready ? ButtonF::Plain : ButtonF::Dimmed;
        const Texture& tile = pictures->videoTile;
        video.button.hide();
        if (ready) video.button.place(left, top, tile.width(), tile.height());
        ButtonF::ButtonDown1(left, top, tile, {}, video.button.pressed(), look);
        ButtonF::ButtonDown1(left + 79, top + 104, video.icon, {}, video.button.pressed(), look);
        const std::string title = video.name + " x" + CStr(video.quantity);
        const Color color = ready ? gDefaultWhite : Color{0.6f, 0.6f, 0.6f, 1};
        Draw2F::drawFitted(title, float(left), top + 15, 410, 60, {1.1f}, color, Draw2F::Middle, 60);
        Draw2F::drawFitted(TxtF::GetCoin_Adv, float(left), top + 378, 410, 50, {1}, color, Draw2F::Middle, 30);
        if (!ready) AdmobF::drawWait(left + 55, top + 290, video.from);
        left += 470;
    }
}

// The whole panel.

popup::Slide columnSlide{-464, 0};

bool hasNews(int tab) {
    switch (tab) {
        case Offers: return offers[0].row > 0 || offers[1].row > 0;
        case Limited: return true;
        case CoinPacks: return gHaveFirstPay == 1;
        case Videos: return aVideoIsReady();
        default: return false;
    }
}

void drawColumn() {
    constexpr int labels[tabs] = {245, 385, 515, 655, 795}, dots[tabs] = {270, 405, 0, 680, 820};
    columnSlide.move();
    const int x = columnSlide.x, y = columnSlide.y;
    Draw2F::DrawTex1(pictures->column, float(x), float(y + 159));
    for (int tab = 0; tab < tabs; ++tab) {
        const int top = y + labels[tab];
        column[tab].place(0, labels[tab] - 8, 420, 126);
        const Texture& label = tab == selected ? pictures->on[std::size_t(tab)] : pictures->off[std::size_t(tab)];
        ButtonF::ButtonDown1(x + 65, top, label, {}, column[tab].pressed(), ButtonF::Plain);
        if (hasNews(tab)) redDot(x + 30, y + dots[tab]);
    }
    Draw2F::DrawTex1(pictures->arrow, float(x + 395), float(y + labels[selected] + 10));
}

void drawShop() {
    Draw2F::DrawTex1(pictures->background, 0, 0);
    Draw_TopBar(2, true);
    back.draw(17, 73, Texbtn_back);
    switch (selected) {
        case Offers: drawOffers(); break;
        case Limited: drawPackages(Daily); break;
        case TicketPackages: drawPackages(Tickets); break;
        case CoinPacks: drawCoinPacks(); break;
        case Videos: drawVideos(); break;
    }
    drawColumn();
}

void close() {
    panel.close();
    pictures.reset();
    columnSlide.restart();
}

void release() {
    if (back.tapped(SoundF::AudSelect)) return close();
    for (int tab = 0; tab < tabs; ++tab) {
        if (!column[tab].tapped(SoundF::AudSelect)) continue;
        selected = tab;
        banner.restart();
        return;
    }
    if (selected == Offers) return releaseOffers();
    releasePackages();
    for (const popup::Button& pack : packs) pack.tapped(SoundF::AudClick);     // there is nothing to pay with
    for (const Video& video : videos) {
        if (video.button.tapped(SoundF::AudSelect)) return AdmobF::Admob_ShowRewardVideo(video.reward);
    }
}

}  // namespace

void drawQuantity(std::int64_t quantity, float left, float top, float width, float size) {
    const std::string text = "x" + CStr(quantity);
    Draw2F::DrawText1(text, left + 2, top + 2, width, 60, {size}, {0, 0, 0, 1}, Draw2F::UpperCentre);
    Draw2F::DrawText1(text, left, top, width, 60, {size}, {1, 0.922f, 0.016f, 1}, Draw2F::UpperCentre);
}

void drawNothingOnSale() {
    if (NetProcessF::gNetProcessStart) return;               // it may still come
    const bool loaded = gPAS_PKGID.size() > 1;
    popup::drawInstead(TxtF::getMsg(loaded ? "BuyHorse_SpecOffer_NotOpen" : "List_NotLoaded"), 630, 540, 1080);
}

std::vector<Content> packageContents(int row) {
    return contentsOf({{coinItem, gPAS_Coin[row]}, {creditsItem, gPAS_Credits[row]}}, gPAS_ItemStr[row]);
}

void drawPrice(popup::Button& button, int left, int top, const Texture& picture, int row, float size, bool bought) {
    button.draw(left, top, picture, bought ? ButtonF::Dimmed : ButtonF::Plain);
    Draw2F::DrawText1("USD <b>" + CStr(gPAS_Amount[row]) + "</b>", float(left), float(top), float(picture.width()),
                      float(picture.height() - 6), {size}, bought ? Color{0.5f, 0.5f, 0.5f, 1} : gDefaultWhite, Draw2F::Middle);
}

void showOffers() {
    for (OneTimeOffer& each : offers) {
        each.banner = {};
        if (each.row == 0) continue;
        const int package = gPAS_PKGID[each.row];
        each.banner = engine::loadTexture("BG/shop_banner" + CStr(package));
        if (each.banner) {
            engine::prepare(each.banner);
        } else {
            reportMissing("banner", package);
            each.row = 0;
        }
    }
    const bool onlyOther = offers[offer].row == 0 && offers[1 - offer].row > 0;
    selectOffer(onlyOther ? 1 - offer : offer);
}

void Start_NewShop(int tab) {
    selected = std::clamp(tab, 1, int(tabs)) - 1;
    pictures.emplace();
    panel.open();
    PreparePackageSell();
}

void Draw_NewShop(float) {
    if (!gShowNewShop || !pictures) return;
    panel.begin();
    drawShop();
    if (panel.takesTouch()) release();
}

}  // namespace NewShopF
