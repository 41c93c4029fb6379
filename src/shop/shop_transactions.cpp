// What the shop sells, and the part exchange.
#include "net/reply.h"
#include "shop/packages.h"
#include "shop/part_exchange.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

using namespace PubF;

namespace NetProcessF {
namespace {

using NoDate = ReplyReader::NoDate;

bool Result_PaymentPackageSell() {
    using namespace NewShopF;
    if (!replyHolds(rowsEnd(0, packages))) return false;
    tables::clear(packages);
    ReplyReader in{1};
    for (int left = rowsAt(0); left > 0; --left) {
        const int row = tables::push(packages);
        in.read(gPAS_PKGID[row], gPAS_StoreID[row], gPAS_Type[row])
            .text(gPAS_Desc[row])
            .read(gPAS_Amount[row], gPAS_Credits[row], gPAS_Coin[row], gPAS_ItemStr[row])
            .read(gPAS_HorseList5[row], gPAS_HorseList6[row]);
        gPAS_StartDate[row] = in.date(NoDate::Minus9999);
        gPAS_EndDate[row] = in.date(NoDate::Minus9999);
        in.read(gPAS_OneTime[row]);
    }
    packagesRenewed();
    return true;
}

// The Lumars that come with payments: nothing shows them yet, only that they have been asked for.
bool Result_PaymentGiftHorseList() {
    gPaymentHorseEvents_Detail = 1;
    return true;
}

// The chest that opens once a day.
void PaymentPackageAdv(RecordWriter& own) {
    constexpr int chest = 6;                               // its number among the packages
    own.field(chest);
}

bool Result_PaymentPackageAdv() {
    if (!replyHolds(26, {3, 4, 5})) return false;
    std::int64_t credits;
    int coin;
    ReplyReader in;
    in.read(credits, coin).skip(1).read(gCredits, gCoin, gGold);
    for (int food = 1; food <= 8; ++food) in.read(gUserFood[food]);
    in.read(gUserJockeyCoupon).skip(9).read(gNewGift).dates(gPackageAdv);
    expireGifts();
    std::string message = TxtF::getMsg("Shop_PackageBuySuccess3");
    const auto tell = [&message](const std::string& what, std::int64_t amount) {
        if (amount > 0) message += "  -  " + what + TxtF::gCBlue + " x " + CStr(amount) + TxtF::gCDefault + '\r';
    };
    tell(TxtF::User_Credits, credits);
    tell(TxtF::User_Coin, coin);
    MsgBoxF::Start_MsgBox(message, MsgBoxF::MsgBox::Notice);
    return true;
}

void chestClosed() {
    gPackageAdv = ReplyReader{1}.date();
    notice("Chest_AdvOpen", {gPackageAdv});
}
constexpr Refusal chestStaysClosed[] = {{"1", "", {}, chestClosed}};

bool Result_HorsePartInfo() {
    if (!replyHolds(rowsEnd(0, partOffers))) return false;
    tables::clear(partOffers);
    tables::pushPlaceholder(partOffers);
    ReplyReader in{1};
    for (int left = rowsAt(0); left > 0; --left) {
        const int row = tables::push(partOffers);
        in.read(gHRT_ID[row])
            .text(gHRT_HHC_Name[row])
            .read(gHRT_HHC_Grade[row], gHRT_HHC_GradePer[row], gHRT_HHC_Region[row], gHRT_HHC_PicNo[row])
            .read(gHRT_NoofPart[row], gHRT_Credits[row], gHRT_Coin[row], gHRT_ItemNo[row], gHRT_ItemQty[row]);
        gHRT_StartDate[row] = in.date(NoDate::Minus9999);
        gHRT_EndDate[row] = in.date(NoDate::Minus9999);
    }
    gUSR_HorsePartInfo = true;
    DailyGiftF::gSelectDailyGift = DailyGiftF::Exchange;
    return true;
}

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"P05", Record, None, "fvldupk", nullptr, Result_PaymentPackageSell},
    {"P06", Shop, None, "vldupk", nullptr, Result_PaymentGiftHorseList},
    {"P07", Shop, Resent, "vldupk*n", PaymentPackageAdv, Result_PaymentPackageAdv, chestStaysClosed},
    {"H15", Care, Resent, "vldupkn", nullptr, Result_HorsePartInfo},
};

}  // namespace

extern constinit const Family shopTransactions{rows};

}  // namespace NetProcessF
