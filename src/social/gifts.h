// The gift box: gifts that the server keeps until the player claims them, one at a time.
#pragma once
#include "state/account.h"
#include "state/columns.h"

#include <cstdint>
#include <string>

namespace GiftF {

// The item string is a count, then pairs of item and quantity. Event numbers above 1000 are race events.
#define GIFT_COLUMNS(X) \
    X(std::int64_t, gUGT_ID) X(std::string, gUGT_Date, Date) X(std::string, gUGT_ExpiredDate, Date) \
    X(std::int64_t, gUGT_Credits) X(std::int64_t, gUGT_Coin) X(std::string, gUGT_ItemStr) X(int, gUGT_EVT_No) \
    X(std::string, gUGT_GiftMsg, Text) X(std::string, gUGT_UserName, Text) \
    X(int, gUGT_Status, Own) /* 1: claimed */ X(But, ButGiftGetList)
GIFT_COLUMNS(COLUMN_LIST)
inline constexpr Column gifts[] = {GIFT_COLUMNS(COLUMN_ENTRY)};
inline int gCurUGTArrNo = 0;                 // the gift being claimed

inline void ClearUserGift() {
    tables::clear(gifts);
    PubF::gUserGiftConnected = false;
}

}  // namespace GiftF
