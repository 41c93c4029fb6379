// The mail on the phone: one row a mail, of all three types. The columns have the same length, row 0 is a placeholder.
// Stored are an index of the mail numbers and a record for each mail. The rows are the truth while the game runs; whoever
// changes one writes it through and sets gNeedSaveData.
#pragma once
#include "state/but.h"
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
    COLUMN(But, ButMASDetail)

namespace MailF {

// gMASType: 1 system, 2 player, 3 syndicate. gMASDetail 1: the body is still on the server. gMASStatus 1: read.
// The last three go by place in the list, the newest first: which row stands there, and its button.
MAIL_COLUMNS(COLUMN_LIST)
inline constexpr Column mails[] = {MAIL_COLUMNS(COLUMN_ENTRY)};

inline void PushMailSystem() { tables::push(mails); }
inline void ClearMailSystem() { tables::clear(mails); }

}  // namespace MailF

namespace SaveDataF {

void getMailSystemList();               // the index: rows anew with only their numbers, and the last mail numbers
void SaveMailSystemList();
void getMailSystemDetail(int row);      // the rest of a row; nothing changes when it was never stored or is damaged
void SaveMailSystemDetail(int row);
void DeleteMailSystemDetail(int row);   // before the row itself goes

}  // namespace SaveDataF
