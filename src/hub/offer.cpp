// The hub's one-time offer.
#include "hub/offer.h"

#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/reply_records.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "shop/packages.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"

#include <utility>

using namespace PubF;

namespace MainScrF {
namespace {

popup::Panel panel{"BigSales", gShowBigSales};
popup::Button anywhere, buy;
engine::Texture sheet;
bool wanted = false;

void drawItem(int item, std::int64_t quantity, int& left) {
    Draw_Item(left, 770, item, 0, -1, 1);
    const std::string text = "x" + CStr(quantity);
    Draw2F::DrawText1(text, float(left + 2), 922, 180, 60, {1.1f}, {0, 0, 0, 1}, Draw2F::UpperCentre);
    Draw2F::DrawText1(text, float(left), 920, 180, 60, {1.1f}, {1, 0.9216f, 0.0157f, 1}, Draw2F::UpperCentre);
    left += 180;
}

void drawPackage(int row) {
    using namespace NewShopF;
    int left = 412;
    if (gPAS_Coin[row] >= 1) drawItem(101, gPAS_Coin[row], left);
    if (gPAS_Credits[row] >= 1) drawItem(100, gPAS_Credits[row], left);
    NetProcessF::gItemStrToArr(gPAS_ItemStr[row], 0, "~");
    for (int i = 1; i < gItemStr_No.size() && gItemStr_No[i] > 0; ++i) drawItem(gItemStr_No[i], gItemStr_Qty[i], left);
    buy.draw(1149, 970, Texbtn_shoporange);
    ButtonF::drawCaption("USD " + CStr(gPAS_Amount[row]), 1149, 970, 400, 112);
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
