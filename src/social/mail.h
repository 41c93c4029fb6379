// The mail on the phone: one row a mail, of all three types. The columns have the same length, row 0 is a placeholder.
#pragma once
#include "gui/but.h"
#include "state/columns.h"

#include <cstdint>
#include <string>

#define MAIL_COLUMNS(COLUMN)               \
    COLUMN(std::int64_t, gMASID)           \
    COLUMN(std::string, gMASDateTime)      \
    COLUMN(int, gMASRegion)                \
    COLUMN(int, gMASType)                  \
    COLUMN(std::string, gMASTitle)         \
    COLUMN(int, gMASDetail)                \
    COLUMN(std::string, gMASText)          \
    COLUMN(std::int64_t, gMASFromUserID)   \
    COLUMN(std::string, gMASFromUserName)  \
    COLUMN(int, gMASStatus)                \
    COLUMN(int, gMASSortNo)                \
    COLUMN(But, ButMASDetail)              \
    COLUMN(bool, gMDMASDetail)

namespace MailF {

// gMASType: 1 system, 2 player, 3 syndicate. gMASDetail 1: the body is still on the server. gMASStatus 1: read.
// The last three go by place in the list, the newest first: which row stands there, and its button.
MAIL_COLUMNS(COLUMN_LIST)
inline constexpr Column mails[] = {MAIL_COLUMNS(COLUMN_ENTRY)};

inline void PushMailSystem() { tables::push(mails); }
inline void ClearMailSystem() { tables::clear(mails); }

inline int gMailQty = 0, gMailUserQty = 0, gMailGroupQty = 0;   // new mail by type, for the hub's badge

void SortMailSystem();                                          // gMASSortNo anew
void LoadMailFromPP();                                          // all mail from the store, after a login

}  // namespace MailF
