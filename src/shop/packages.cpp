// The shop's catalogue of packages.
#include "shop/packages.h"

#include "engine/log.h"
#include "net/process.h"
#include "shop/shop.h"
#include "state/dates.h"
#include "state/records.h"
#include "state/region.h"

using namespace PubF;

namespace NewShopF {
namespace {

int oneTimeOffer(int type) {
    for (int row = 1; row < gPAS_PKGID.size(); ++row) {
        if (gPAS_OneTime[row] == 1 && gPAS_Type[row] == type && !isIn(gPackageOneTime, gPAS_PKGID[row])) return row;
    }
    return 0;
}

void getShopOneTime_ArrNo() {
    gShopOneTime1_ArrNo = oneTimeOffer(Newcomers);
    gShopOneTime2_ArrNo = oneTimeOffer(Daily);
    gShopOneTime3_ArrNo = oneTimeOffer(OfTheHub);
    showOffers();
}

}  // namespace

bool isIn(std::string_view bought, int package) { return bought.find("~" + CStr(package) + "~") != bought.npos; }

void reportMissing(std::string_view what, int package) {
    const bool known = package >= 1 && package <= newestPackage;
    if (known) engine::mistake("a package without its " + std::string(what) + ":", CStr(package));
    else engine::logOnce("shop: a package that this game doesn't know isn't offered:", CStr(package));
}

void PreparePackageSell() {
    if (gPKS_RefreshTime >= DateToStr(localNow())) getShopOneTime_ArrNo();
    else NetProcessF::raise("P05");
}

// It holds until noon.
void packagesRenewed() {
    const auto noonOf = [](DateTime day) { return Left(DateToStr(day), 10) + " 12:00:00"; };
    gPKS_RefreshTime = noonOf(localNow());
    if (gPKS_RefreshTime < DateToStr(localNow())) gPKS_RefreshTime = noonOf(NowAddHour(24));
    renewLists();
    getShopOneTime_ArrNo();
}

}  // namespace NewShopF
