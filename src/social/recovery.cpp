// Getting an account back.
#include "social/recovery.h"

#include "net/process.h"
#include "screen/dialogs.h"
#include "state/account.h"
#include "store/store.h"
#include "text/txtf.h"

namespace LoginScrF {

// Sends U02 at once if the save holds no member id or the same one as gRecoverUserID; for a
// different id it waits for the player's consent.
void recoverAccount() {
    const auto request = [] { NetProcessF::raise("U02"); };
    const std::int64_t held = PubF::ArrayInt64(SaveDataF::CheckNewSave(), SaveDataF::MemberId);
    if (held == 0 || PubF::CStr(held) == gRecoverUserID) request();
    else MsgBoxF::ask(TxtF::getMsg("Setting_Reset"), request);
}

}  // namespace LoginScrF
