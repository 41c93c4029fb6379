// The panel that sells one item in three quantities.
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>
#include <utility>

using namespace PubF;

namespace BuyItemF {
namespace {

// Shows one item in three quantities, each with its own button and price in credits or coin.
// Start_BuyItem copies the item's row into the offer on show, and Draw_BuyItem draws it and
// handles the taps. A tap checks the balance, stores the plan and raises U06, whose reply sets
// gCloseBuyItem so that the next draw closes the panel.
struct Plan {
    int quantity, price;
};
struct Offer {
    int item;
    bool forCredits;                           // else for coin
    Plan plans[3];
};
// Used for display and for the check of the balance; the request carries only the item and the
// plan number. Larger plans cost less for each piece: 1000 of item 6 cost 150 coin, ten times 100
// would cost 200.
constexpr Offer offers[] = {{6, false, {{100, 20}, {1000, 150}, {10000, 1000}}},
                            {8, true, {{1, 200}, {10, 1500}, {100, 10000}}},
                            {9, false, {{1, 20}, {10, 150}, {100, 1000}}},
                            {10, false, {{1, 30}, {10, 225}, {100, 1500}}},
                            {15, false, {{1, 20}, {10, 150}, {100, 1000}}}};
Offer offer{};                                 // the one on show

popup::Panel panel{"BuyItem", gShowBuyItem};
popup::Button buttons[3];

void Draw_ItemPlan(int left, int top, int plan) {
    const auto [quantity, price] = offer.plans[plan];
    const Texture* const pictures[] = {&Texitem[offer.item], &Texitem2[offer.item], &Texitem3[offer.item]};
    buttons[plan].draw(left, top, offer.forCredits ? Texgetcoin_bar3 : Texgetcoin_bar2);
    const float x = float(left), y = float(top);
    Draw2F::DrawTex1(offer.forCredits ? Texbtn_getgreen : Texbtn_getorange, x - 10, y + 289);
    Draw2F::DrawText1("x " + CStr(quantity), x, y + 9, 298, 42, {1}, gDefaultBlack, Draw2F::Middle);
    Draw2F::DrawTex1(*pictures[plan], x + 55, y + 79);
    // Only an item without a row in the table has a price of 0, and its buttons show none.
    if (price == 0) return;
    Draw2F::DrawTex1(offer.forCredits ? Texicon_gcoin : Texicon_gem, x + 40, y + 279);
    Draw2F::DrawText1(CStr(price), x + 130, y + 309, 300, 40, {1}, gDefaultWhite, Draw2F::MiddleLeft);
}

void PrepareBuyItem(int plan) {
    const int price = offer.plans[plan].price;
    // Stopping here saves a request when the balance is too low. A balance equal to the price is
    // enough.
    if (offer.forCredits && price > gCredits) return MsgBoxF::NoCredits();
    if (!offer.forCredits && price > gCoin) return MsgBoxF::NoCoin();
    // The request counts plans from 1, the panel from 0. It has to be set before U06 is raised,
    // since UserCoinToItem writes it into the request.
    gBuyItemPlanNo = plan + 1;
    NetProcessF::raise("U06");
}

}  // namespace

void Start_BuyItem(int item) {
    const auto found = std::ranges::find(offers, item, &Offer::item);
    // An item that isn't in the table gets plans of quantity and price 0.
    offer = found == std::end(offers) ? Offer{item, false, {}} : *found;
    gBuyItemNo = item;
    // A flag left over from before would close the panel at its first draw.
    gCloseBuyItem = false;
    panel.open();
}

void Draw_BuyItem(float) {
    // Reads and clears the flag in one step, ahead of the visibility test, so it is used up even
    // while the panel is hidden.
    if (std::exchange(gCloseBuyItem, false)) panel.close();
    if (!gShowBuyItem) return;
    if (panel.begin(Texpopup_bank, 340, 201, 1466, 254)) {
        const std::string title = TxtF::BuyItem_Obtain + " " + TxtF::User_Item[offer.item];
        Draw2F::drawFitted(title, 450, 245, 960, 60, {1.2f}, gDefaultBlack, Draw2F::Middle, 60);
        for (int plan = 0; plan < 3; ++plan) Draw_ItemPlan(483 + plan * 324, 379, plan);
        Draw2F::DrawText1(TxtF::Shop_StockQty + " : " + CStr(gUserItem[offer.item]), 340, 788, 1150, 40, {0.9f}, gDefaultBlack,
                          Draw2F::Middle);
    }
    if (panel.takesTouch()) {
        for (int plan = 0; plan < 3; ++plan) {
            if (buttons[plan].tapped(SoundF::AudClose)) PrepareBuyItem(plan);
        }
    }
}

}  // namespace BuyItemF
