// The mail on the phone (store/mail.h) as its scene shows it.
#pragma once
#include "engine/app.h"
#include "store/mail.h"

#include <memory>

namespace MailF {

inline int gMailQty = 0, gMailUserQty = 0, gMailGroupQty = 0;   // new mail by type, for the hub's badge

// The scene "Mail": both mail tabs list all mail, and empty their own type (gMASType).
enum Tab { SystemMail = 1, UserMail, GiftBox };
inline int gMailScreen = SystemMail;                            // the open tab
inline int gMailDefaultScreen = SystemMail;                     // the one that the next list opens
inline int gMailSystemArrNo = 0;                                // the mail being read; 0 for none
inline bool gConnectMail = false;                               // the last list since the login has come whole

void SortMailSystem();                                          // gMASSortNo anew
void LoadMailFromPP();                                          // all mail from the store, after a login
void DeleteMailSystem(int row);
void DeleteAllMailSystem();                                     // what has been read of the open tab's type
void openFromHub();                                             // fetches new mail first
void write(std::string_view id, std::string_view name);         // to a player; no control leads there yet
void leaveAccount();

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace MailF
