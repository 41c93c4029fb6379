// The shop's catalogue of packages, in the order in which the server has sent them. Row 0 is a placeholder.
#pragma once
#include "state/tables.h"

#include <string>

namespace NewShopF {

// Type, list.
#define PACKAGE_COLUMNS(X)                                                                                            \
    X(int, gPAS_PKGID) X(std::string, gPAS_StoreID)                                                                   \
    X(int, gPAS_Type)              /* 1 newcomers' offer, 2 daily, 3 weekly, 4 the hub's offer, 5 tickets */          \
    X(std::string, gPAS_Desc) X(float, gPAS_Amount)                              /* its price, in US dollars */       \
    X(int, gPAS_Credits) X(int, gPAS_Coin) X(std::string, gPAS_ItemStr)                                               \
    X(std::string, gPAS_HorseList5) X(std::string, gPAS_HorseList6)                                                   \
    X(std::string, gPAS_StartDate) X(std::string, gPAS_EndDate) X(int, gPAS_OneTime)
#define X(type, name) inline List<type> name;
PACKAGE_COLUMNS(X)
#undef X

inline int gShopOneTime3_ArrNo = 0;    // the row that the hub offers; 0 for none

}  // namespace NewShopF
