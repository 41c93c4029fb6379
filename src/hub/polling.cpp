// The hub keeps the game up to date by itself: a new login when the day is over or a lost reply has left doubts, the
// events of each block, the races that have ended, bets that can be collected, the weather, and once the daily gift and
// the shop.
#include "hub/polling.h"

#include "engine/clock.h"
#include "hub/requests.h"
#include "net/process.h"
#include "programme/race_shown.h"
#include "programme/timetable.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "screen/panels.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "stable/entered.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "state/roster.h"
#include "store/bets.h"
#include "store/races.h"

#include <algorithm>
#include <utility>
#include <vector>

using namespace PubF;

namespace MainScrF {
namespace {

constexpr float arrivalTime = 1000, searchTime = 300;   // ms
float arrival = 0, untilRaces = 0, untilBets = 0;

// What has been asked for since the upcoming race became the upcoming one. Where the server has refused it, it would else
// be asked for again at once, and the player could do nothing in between.
struct Asked {
    std::int64_t lumar;                                 // 0: a bet
    std::int64_t count;
    int race, server;
    bool operator==(const Asked&) const = default;
};
std::vector<Asked> asked;
std::int64_t askedCount = 0;
int askedRace = 0;

bool wasAsked(const Asked& what) {
    if (askedCount != RaceF::gRAICount || askedRace != RaceF::gRAIRacNo) {
        askedCount = RaceF::gRAICount;
        askedRace = RaceF::gRAIRacNo;
        asked.clear();
    }
    return std::ranges::find(asked, what) != asked.end();
}

// The last race counts as ended a while after its start, which differs so that the players don't all ask at once.
bool CheckRaceEnd(std::int64_t count, int race) {
    return RaceF::hasEnded(count, race, 30 + engine::randomBelow(15));
}

// True when there is a result to ask for.
bool bringIfOver(int row, std::int64_t count, int race) {
    if (row == 0 || !CheckRaceEnd(count, race)) return false;
    const Asked result{gHORID[row], count, race, 0};
    if (wasAsked(result)) return false;
    asked.push_back(result);
    untilRaces = searchTime;
    bringResult(row, count, race);
    return true;
}

void CheckRacingWaitResult() {
    for (const auto& [lumar, count, race, askedIn] : SaveDataF::missingResults(gUserRegion)) {
        if (bringIfOver(rosterRow(lumar), count, race)) return;
    }
    for (int row = 1; row < gHORID.size(); ++row) {
        if (bringIfOver(row, gHORRegisterRaceCount[row], gHORRegisterRaceNo[row])) return;
    }
}

void CheckBetting() {
    using namespace SaveDataF;
    for (int row = gSaveBetRegion.size() - 1; row >= 0; --row) {   // the newest first
        const Asked bet{0, gSaveBetRaceCount[row], gSaveBetRacNo[row], gSaveBetServerNo[row]};
        if (gSaveBetRegion[row] != gUserRegion || !CheckRaceEnd(bet.count, bet.race) || wasAsked(bet)) continue;
        asked.push_back(bet);
        untilBets = searchTime;
        collectFrom(bet.count, bet.race);
        gResult_ServerNo = bet.server;
        return MsgBoxF::notice("Bet_PayReady", {}, [] { NetProcessF::raise("E02"); });
    }
}

// Counts a wait down; true once it is over.
bool isOver(float& wait) {
    if (wait <= 0) return true;
    wait = std::max(wait - gTimeElapsed, 0.0f);
    return false;
}

// Something that the hub keeps up to date. What is due still after it was asked for has failed, and waits longer each time:
// the servers may be away for hours.
struct Renewal {
    static constexpr float firstPause = 30'000;
    int tries = 0;
    float left = 0;

    bool isTime(bool due) {
        if (!due) *this = {};
        if (!due || !isOver(left)) return false;
        left = firstPause * float(1 << std::min(tries, 4));   // up to eight minutes
        ++tries;
        return true;
    }
    void hurry() { left = std::min(left, firstPause); }
};
Renewal events, account, weather;
bool serversWereAway = false;
bool retryWasOffered = false;                           // to the player, in this visit

void renewEvents() {
    if (!events.isTime(!eventsAreCurrent())) return;
    retryWasOffered |= events.tries > 1;
    if (retryWasOffered) NetProcessF::raiseUnasked("U09");
    else NetProcessF::raise("U09");
}

void openOnce() {
    if (gFirstDispEvents == 0 && gDPY_GetData) {
        gFirstDispEvents = 1;
        if (Mid(gUserLoginGiftStr, gUserLoginGift, 1) == "0") return DailyGiftF::Start_DailyGift();
    }
    // The shop asks for its goods, which would end a request in the background unanswered.
    if (!gPopUpShop && gPackageOneTime.empty() && !NetProcessF::gInBackground) {
        gPopUpShop = true;
        NewShopF::Start_NewShop(1);
    }
}

}  // namespace

void startPolling() {
    arrival = arrivalTime;
    untilRaces = untilBets = searchTime;
    events = weather = {};
    retryWasOffered = false;
}

void forgetFailures() { events = account = weather = {}; }

void poll() {
    if (gUserID == 0 || !isOver(arrival)) return;
    if (localNow() > gRestartTime) return MsgBoxF::notice("Sys_RestartLogin", {}, [] { LoadingBoxF::BackScene(0); });
    // The player has been answered meanwhile, so what has failed is worth another try soon.
    if (std::exchange(serversWereAway, NetProcessF::gServersAway) && !NetProcessF::gServersAway) {
        events.hurry();
        account.hurry();
        weather.hurry();
    }
    // One at a time: whatever asks or opens something lets the others wait.
    renewEvents();
    if (gNewUser != 0 || busy()) return;
    // Only the login's reply brings all balances, items and spaces, and the roster follows it. The tutorial does without:
    // there the player can only ask again for what was lost.
    if (account.isTime(NetProcessF::gOutOfDate)) NetProcessF::raiseUnasked("U01");
    // Whether a result's items are in the balances already, only a roster of the same age can tell.
    if (!busy() && !NetProcessF::gOutOfDate && isOver(untilRaces)) CheckRacingWaitResult();
    if (!busy() && isOver(untilBets)) CheckBetting();
    if (!busy() && weather.isTime(!weatherIsKnown())) NetProcessF::raiseInBackground("R10");
    if (!busy()) openOnce();
}

}  // namespace MainScrF
