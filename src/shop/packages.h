// The shop's catalogue of packages, in the order in which the server has sent them. Row 0 is a placeholder.
#pragma once
#include "state/columns.h"

#include <string>

namespace NewShopF {

enum PackageType { Newcomers = 1, Daily, Weekly, OfTheHub, Tickets };    // a one-time Daily is the recommended offer

#define PACKAGES(X)                                                                                                    \
    X(int, gPAS_PKGID) X(std::string, gPAS_StoreID) X(int, gPAS_Type) X(std::string, gPAS_Desc)                        \
    X(float, gPAS_Amount)                                                        /* its price, in US dollars */       \
    X(int, gPAS_Credits) X(int, gPAS_Coin) X(std::string, gPAS_ItemStr)                                               \
    X(std::string, gPAS_HorseList5) X(std::string, gPAS_HorseList6)                                                   \
    X(std::string, gPAS_StartDate) X(std::string, gPAS_EndDate) X(int, gPAS_OneTime)
PACKAGES(COLUMN_LIST)
inline constexpr Column packages[] = {PACKAGES(COLUMN_ENTRY)};

// Packages are numbered in the order in which they came into the game, up to this one. A server may sell newer ones:
// the player sees them once the game has been updated. A new limited one needs its TxtF::Package_Name, a new one-time offer
// its picture BG/shop_bannerN, with room for what it holds (drawOffered() in shop.cpp).
inline constexpr int newestPackage = 12;

void PreparePackageSell();             // asks for the catalogue, once a day, and chooses the one-time offers from it
void packagesRenewed();                // a reply has brought it

// The one-time offers that the player hasn't bought yet, by row; 0 for none. The shop shows the first two.
inline int gShopOneTime1_ArrNo = 0, gShopOneTime2_ArrNo = 0;
inline int gShopOneTime3_ArrNo = 0;    // the hub's
inline std::string gPKS_RefreshTime;   // from this date on the catalogue is out of date

}  // namespace NewShopF
