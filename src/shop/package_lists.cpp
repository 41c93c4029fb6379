// The shop's lists of packages: the limited ones and the tickets.
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "shop/packages.h"
#include "shop/shop.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "text/txtf.h"

#include <vector>

using namespace PubF;

namespace NewShopF {
namespace {

constexpr int limitedTicket = 10;

struct Package {
    int row;
    std::vector<Content> contents;
    popup::Button price;
};
std::vector<Package> shown;
int shownType = 0;

popup::ScrollView list{{450, 150, 1450, 928}};

void choose(int type) {
    if (type == shownType) return;
    shownType = type;
    shown.clear();
    list.position = {};
    for (int row = 1; row < gPAS_PKGID.size(); ++row) {
        const bool limited = gPAS_Type[row] == Daily || gPAS_Type[row] == Weekly;
        if (gPAS_OneTime[row] != 0 || !(type == Tickets ? gPAS_Type[row] == Tickets : limited)) continue;
        if (limited && TxtF::Package_Name[gPAS_PKGID[row]].empty()) {
            reportMissing("name", gPAS_PKGID[row]);
            continue;
        }
        shown.push_back({row, packageContents(row), {}});
    }
}

bool isBought(int row) {
    if (gPAS_Type[row] == Daily) return isIn(gUSR_DailyPackage, gPAS_PKGID[row]);
    return gPAS_Type[row] == Weekly && isIn(gUSR_WeeklyPackage, gPAS_PKGID[row]);
}

void drawTag(const std::string& text, float left, float top) {
    static const Texture tag = ownPicture("Shop/tag2");
    Draw2F::DrawTex1(tag, left, top);
    Draw2F::drawFitted(text, left, top, 170, 60, {0.9f}, gDefaultWhite, Draw2F::Middle, 20);
}

void drawLimited(Package& package, int left, int top) {
    static const Texture tile = ownPicture("Shop/base_item2");
    const float x = float(left), y = float(top);
    const int row = package.row;
    const bool bought = isBought(row);
    Draw2F::DrawTex1(tile, x, y);
    const std::string& name = TxtF::Package_Name[gPAS_PKGID[row]];
    Draw2F::drawFitted(name, x + 20, y + 14, 660, 50, {1.1f}, gDefaultWhite, Draw2F::Middle, 10);
    const std::string limit = (gPAS_Type[row] == Daily ? TxtF::NewShop_DailyRest : TxtF::NewShop_WeeklyRest) +
                              (bought ? " (1/1)" : " (0/1)");
    Draw2F::DrawText1(limit, x + 20, y + 68, 660, 46, {0.8f}, gDefaultWhite, Draw2F::Middle);
    if (gPAS_PKGID[row] == 4) drawTag(TxtF::NewShop_BigSales, x - 10, y + 64);
    int at = left + 14;
    for (const Content& content : package.contents) {
        Draw_Item(at, top + 122, content.item, 0, -1, 1);
        drawQuantity(content.quantity, float(at), y + 282, 160, 1.1f);
        at += 165;
    }
    drawPrice(package.price, left + 191, top + 343, Texbtn_getorange, row, 1.2f, bought);
}

// What a package of tickets gives more than its price buys one by one.
int extraPercent(int package) { return package == 9 ? 52 : package == 10 ? 98 : package == 11 ? 197 : 0; }

void drawTickets(Package& package, int top) {
    static const Texture base = ownPicture("Shop/base_shop_item_01");
    const float y = float(top);
    Draw2F::DrawTex1(base, 90, y);
    int at = 120;
    for (const Content& content : package.contents) {
        const float x = float(at);
        Draw_Item(at, top + 12, content.item, 0, -1, 1);
        Draw2F::DrawTex1(TexPT_Dark_BG, x + 8, y + 143, 148, 35);
        drawQuantity(content.quantity, x, y + 136, 160, 1.1f);
        at += 165;
        if (content.item != limitedTicket) continue;
        if (const int more = extraPercent(gPAS_PKGID[package.row])) drawTag("+" + CStr(more) + "%", x + 110, y - 8);
        if (&content != &package.contents.back()) {
            Draw2F::DrawText1("+", x + 165, y + 60, 115, 80, {1.5f}, gDefaultWhite, Draw2F::Middle);
        }
        at += 115;
    }
    drawPrice(package.price, 900, top + 43, Texbtn_shoporange, package.row);
}

}  // namespace

void renewLists() { shownType = 0; }

void drawPackages(int type) {
    choose(type);
    const int count = int(shown.size());
    if (count == 0) drawNothingOnSale();
    if (type == Tickets) {
        list.begin(70 + 220 * count);
        for (int i = 0; i < count; ++i) drawTickets(shown[std::size_t(i)], 70 + 220 * i);
    } else {
        list.begin((count + 1) / 2 * 470);
        for (int i = 0; i < count; ++i) drawLimited(shown[std::size_t(i)], i % 2 * 740 + 10, i / 2 * 470);
    }
    list.end();
}

void releasePackages() {
    for (const Package& package : shown) {
        if (!package.price.tapped(SoundF::AudClick)) continue;
        if (!isBought(package.row)) return;
        const bool daily = gPAS_Type[package.row] == Daily;
        return MsgBoxF::notice(daily ? "Shop_DailyPacakgeOne" : "Shop_WeeklyPacakgeOne");
    }
}

}  // namespace NewShopF
