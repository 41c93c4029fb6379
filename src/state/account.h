// The account: who plays on which device, what they own, and what waits for them.
#pragma once
#include "state/dates.h"
#include "state/prices.h"
#include "state/tables.h"

#include <algorithm>
#include <cstdint>
#include <string>

namespace PubF {

// Identity. The password and the login code go out with every request and never into the log.
inline std::int64_t gUserID = 0;
inline std::string gPWD, gLoginCode, gUserName, gInviteCode, gLastUpdateDate;
inline int gUserSetPassword = 0;            // 1: has set a password to recover the account with
inline int gNewUser = 0;                    // step of the tutorial, 0 when it is over
inline float gNewUser_Interval = 0;         // countdown of a timed step
inline DateTime gRestartTime = 0;           // local time from which the hub asks for a new login

// Device.
inline std::string gDevice, gDeviceID, gDeviceLang;
inline int gDeviceType = 0;
inline bool gFirstLoad = true;              // the shared sounds aren't loaded yet
inline int gIOSFuncDisable = 0;             // 1: another wording of "coming soon"

// Kept in the settings record.
inline int gDisplayLevel = 3;
inline int gWeightDisplay = 1;              // 1 pounds, else kilograms
inline int gStopTrainingHints = 0;
inline int gMainBGNo = 1;                   // the hub's background picture
inline std::string gMainBG_ChangeTime;      // and when the next one is due
inline std::string gUserNewsHint, gMsgUpdateTime;
inline int gUserTrainerRegion = 0, gUserTrainerNo = 0;

// Balances.
inline std::int64_t gGold = 0, gCredits = 0, gCoin = 0;
// The prize of a race that the player hasn't watched yet: the balances hold it already, but they are shown without it.
inline std::int64_t gPendingCredits = 0, gPendingCoin = 0;
inline std::int64_t shownBalance(std::int64_t balance, std::int64_t pending) {
    return std::max<std::int64_t>(balance, 0) - std::max<std::int64_t>(pending, 0);
}
inline std::int64_t shownCredits() { return shownBalance(gCredits, gPendingCredits); }
inline std::int64_t shownCoin() { return shownBalance(gCoin, gPendingCoin); }
inline int gSpecialPoint = 0;
inline std::int64_t gActionCount = 0;       // the race at which the action points are full again: block count
inline int gActionRacNo = 0;                // and number; 0 when they are full
inline int gMaxActionPoint = 0;

// Items by number, 1 to 36.
inline Table<std::int64_t, gNoofUserItem + 1> gUserItem;
inline Table<int, 9> gUserFood;
inline int gUserJockeyCoupon = 0;
// The last item string taken apart.
inline int gItemStr_NoofItem = 0;
inline Table<int, gNoofUserItem + 1> gItemStr_No, gItemStr_Qty;

// Badges: what is new.
inline int gNewMail = 0, gNewUserMail = 0, gNewGroupMail = 0;
inline std::int64_t gLastMailSysNo = 0, gLastMailUserNo = 0, gLastMailGroupNo = 0;   // highest numbers seen
inline int gNewGift = 0, gNewBornHorse = 0, gFriendRequest = 0, gGroupMsg = 0, gGroupAction = 0;
inline int gUSR_FinishMission = 0, gUSR_PackageSell = 0;
inline int gUserLoginGift = 0;              // today's day of the daily gift plan, 1 to 7
inline std::string gUserLoginGiftStr;       // a character a day, "1" when it was claimed

// Limits.
inline int gMaxBet = 0;                     // per race
inline std::int64_t gMaxBet_Count = 0;      // block count that it was last raised for
inline int gAdvView = 0;
inline int gBornHorse = 0, gMaxBornHorse = 0, gNoofLegHorse = 0;
inline int gUserFreeOpenRegion = 0;

// Syndicate.
inline std::int64_t gGRPID = 0;             // 0 for none
inline int gGRPPosition = 0;                // 9 leader, 8 sub-leader, 1 senior, 0 member

// Where the loading of a long list goes on (0 at its start and end), and whether the list is complete.
inline std::int64_t gHorseInfoLastNo = 0, gRanchListLastNo = 0, gBornHorseListLastNo = 0, gLegHorseListLastNo = 0;
inline bool gHorseInfoConnected = false, gRanchListConnected = false, gBornHorseListConnected = false;
inline bool gLegHorseListConnected = false, gUserGiftConnected = false, gLoadUserDefItem = false;
inline int gRaceCardLastNo = 0, gRaceCardSelectBak = 0;
inline bool gDeleteOldRecord = false;       // old saved races were purged in this run

// Behind each reply that tells of new gifts: the gift box is fetched again, also when later replies tell of none.
inline void expireGifts() {
    if (gNewGift > 0) gUserGiftConnected = false;
}

// Forgets what was fetched for the account; with the next login another may follow.
void resetAccount();

}  // namespace PubF

// What is to lead back into an account, on its way to the server.
namespace LoginScrF {
inline std::string gRecoverUserID, gRecoverUserPWD, gRecoverFBID;
}

namespace SoundF {
inline int gBGMusic = 1;                    // music switch, 1 on; kept in the settings record, too
inline int gSoundOpen = 1;                  // switch of all other sounds
}
