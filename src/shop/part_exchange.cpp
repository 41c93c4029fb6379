// The part exchange.
#include "shop/part_exchange.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/records.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <vector>

using namespace PubF;

namespace DailyGiftF {
namespace {

struct Currency {
    int item, iconLeft, tabLeft;
    popup::Button tab;
};
Currency currencies[] = {{3, 1100, 1120, {}}, {4, 1370, 1390, {}}};

popup::ScrollView list{{430, 290, 1390, 713}};
std::vector<popup::Button> offers;            // by row
constexpr int columnStep = 695, rowStep = 260;

void drawCurrencies() {
    for (int number = 1; number <= 2; ++number) {
        Currency& currency = currencies[number - 1];
        const bool chosen = number == gSelect_ExchangeItem;
        const std::string& name = TxtF::User_Item[currency.item];
        const float icon = float(currency.iconLeft);
        Draw2F::DrawTex1(Texitem[currency.item], icon, 70, 120, 120);
        Draw2F::drawFitted(CStr(gUserItem[currency.item]), icon + 110, 93, 150, 60, {1.2f, Draw2F::Plain}, {0, 0, 0, 1},
                           Draw2F::MiddleLeft);
        currency.tab.draw(currency.tabLeft, 205, chosen ? Texbase_tab_topMenu_active : Texbase_tab_topMenu_idle);
        Draw2F::drawFitted(name, float(currency.tabLeft), 205, 288, 60, {0.9f}, chosen ? gDefaultBlack : gDefaultWhite,
                           Draw2F::Middle, 18);
    }
}

// Only those of the first currency, between their dates.
bool isListed(int row, const std::string& now) {
    return gSelect_ExchangeItem == 1 && gHRT_ItemNo[row] == 3 && now >= gHRT_StartDate[row] &&
           (gHRT_EndDate[row].empty() || now < gHRT_EndDate[row]);
}

void drawOffer(int row, int left, int top) {
    const float x = float(left), y = float(top);
    offers[std::size_t(row)].draw(left, top, Texbase_exchangeitem);
    if (!gHRT_EndDate[row].empty()) {
        Draw2F::DrawTex1(Texbar_timer, x + 425, y + 8, 240, 66);
        const std::string time = TimeStrFromSec(gHRT_EndDate[row]);
        Draw2F::drawFitted(time, x + 487, y + 8, 170, 56, {0.75f}, gDefaultWhite, Draw2F::MiddleLeft);
    }
    const LumarLook look{.name = {}, .picture = gHRT_HHC_PicNo[row], .grade = gHRT_HHC_Grade[row],
                         .cardClass = gHRT_HHC_GradePer[row], .region = gHRT_HHC_Region[row]};
    DrawSmallGirl(left + 30, top + 58, look, 1);
    Draw2F::drawFitted(gHRT_HHC_Name[row], x + 220, y + 62, 430, 60, {1.1f}, gDefaultBlack, Draw2F::MiddleLeft);
    Draw2F::DrawTex1(Texbase_rate, x + 310, y + 125);
    Draw2F::DrawTex1(Texitem[3], x + 220, y + 123, 120, 120);
    Draw2F::DrawText1(CStr(gHRT_ItemQty[row]), x + 330, y + 157, 215, 50, {1.2f, Draw2F::Plain}, gDefaultWhite,
                      Draw2F::Middle);
}

void trade(int row) {
    if (gUserItem[3] < gHRT_ItemQty[row]) {
        return MsgBoxF::notice("Item_NotEnough", {3});
    }
    MsgBoxF::ask(TxtF::getMsg("ExchangeItem3_Confirm", {gHRT_HHC_Name[row]}), [row] {
        gConfirmExchangeItem_ArrNo = row;
        NetProcessF::raise("U30");
    });
}

}  // namespace

void PrepareHorsePartInfo() {
    if (gUSR_HorsePartInfo) gSelectDailyGift = Exchange;
    else NetProcessF::raise("H15");
}

void drawExchange() {
    drawCurrencies();
    const int rows = gHRT_ID.size();
    const std::string now = DateToStr(localNow());
    offers.resize(std::size_t(rows));
    int listed = 0;
    for (int row = 1; row < rows; ++row) listed += isListed(row, now);
    if (listed == 0) popup::drawInstead(TxtF::getMsg("BuyHorse_SpecOffer_NotOpen"), list.area);
    list.begin((listed + 1) / 2 * rowStep);
    int place = 0;
    for (int row = 1; row < rows; ++row) {
        if (!isListed(row, now)) continue;
        const int top = place / 2 * rowStep;
        if (list.shows(top, rowStep)) drawOffer(row, place % 2 * columnStep, top);
        ++place;
    }
    list.end();
}

void releaseExchange() {
    for (int number = 1; number <= 2; ++number) {
        if (currencies[number - 1].tab.tapped(SoundF::AudSelect)) gSelect_ExchangeItem = number;
    }
    for (std::size_t row = 1; row < offers.size(); ++row) {
        if (offers[row].tapped(SoundF::AudSelect)) return trade(int(row));
    }
}

}  // namespace DailyGiftF
