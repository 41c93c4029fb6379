// The hub's one-time offer.
#include "hub/offer.h"

#include "gui/textures.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "shop/packages.h"
#include "shop/shop.h"
#include "state/account.h"
#include "state/frame.h"

#include <utility>

using namespace PubF;

namespace MainScrF {
namespace {

popup::Panel panel{"BigSales", gShowBigSales};
popup::Button anywhere, buy;
engine::Texture sheet;
bool wanted = false;

void drawPackage(int row) {
    using namespace NewShopF;
    int left = 412;
    for (const Content& content : packageContents(row)) {
        Draw_Item(left, 770, content.item, 0, -1, 1);
        drawQuantity(content.quantity, float(left), 920, 180, 1.1f);
        left += 180;
    }
    drawPrice(buy, 1149, 970, Texbtn_shoporange, row);
}

}  // namespace

void wantOffer() { wanted = true; }

void openOfferOnceThere() {
    if (!std::exchange(wanted, false) || NewShopF::gShopOneTime3_ArrNo < 1) return;
    sheet = ownPicture("BG/shop_banner4");
    panel.open();
}

void forgetOffer() { wanted = false; }

void Draw_BigSales(float) {
    if (!gShowBigSales) return;
    if (panel.begin(sheet, 310, 190)) {
        anywhere.place(0, 0, gScreenWidth, gScreenHeight);
        drawPackage(NewShopF::gShopOneTime3_ArrNo);
    }
    if (panel.takesTouch() && anywhere.tapped(SoundF::AudClose)) panel.close();
}

}  // namespace MainScrF
