// The mail on the phone: one row a mail, of all three types. The columns have the same length, row 0 is a placeholder.
#pragma once
#include "engine/app.h"
#include "state/but.h"
#include "state/columns.h"

#include <cstdint>
#include <memory>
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

inline int gMailQty = 0, gMailUserQty = 0, gMailGroupQty = 0;   // new mail by type, for the hub's badge

// The scene "Mail": both mail tabs list all mail, and differ in what "delete all" takes.
enum Tab { SystemMail = 1, UserMail, GiftBox };
inline int gMailScreen = SystemMail;                            // the open tab
inline int gMailDefaultScreen = SystemMail;                     // the one that the next list opens
inline int gMailSystemArrNo = 0;                                // the mail being read; 0 for none
inline bool gConnectMail = false;                               // the list has come since the login

void SortMailSystem();                                          // gMASSortNo anew
void LoadMailFromPP();                                          // all mail from the store, after a login
void DeleteMailSystem(int row);
void DeleteAllMailSystem();                                     // what has been read of the open tab's type
void openFromHub();                                             // fetches new mail first
void leaveAccount();

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace MailF
