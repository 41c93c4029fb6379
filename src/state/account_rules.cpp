// Action points, bets and balances.
#include "state/rules.h"

#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/slot.h"

#include <algorithm>

namespace PubF {
namespace {

bool localRace(int raceNumber) {   // in the block of the race card on show
    return RaceF::gRaceLocal[RaceF::getRaceGroup(RaceCardF::gRaceCardCount)][raceNumber] == 1;
}

void reduce(std::int64_t& balance, std::int64_t amount) { balance = std::max<std::int64_t>(balance - amount, 0); }

}  // namespace

std::int64_t getCurActionPoint() {
    if (gActionCount == 0 || gActionRacNo == 0) return gMaxActionPoint;
    // One point is missing for each race until they are full. The clamp keeps a damaged count from overflowing.
    const std::int64_t blocks = std::clamp<std::int64_t>(gActionCount, 0, 1'000'000'000'000) - RaceF::gRAICount;
    const std::int64_t missing = blocks * RaceF::gNoofRaceList + gActionRacNo - RaceF::gRAIRacNo;
    return std::clamp<std::int64_t>(gMaxActionPoint - missing, 0, std::max(gMaxActionPoint, 0));
}

int BetMaxBet() { return localRace(RaceCardF::gRaceCardRacNo) ? 30 : gMaxBet; }
bool isCreditsBet(int local) { return local != 1; }
engine::Color BetColor(int raceNumber) {
    return localRace(raceNumber) ? engine::Color{0.4f, 0.9f, 0.9f, 1} : engine::Color{0.9f, 0.9f, 0, 0.9f};
}

bool CheckNewUser() { return gUserNoofRace + gURG_Horse + gURG_RanchHorse == 0; }

void AddCoin(std::int64_t amount) { gCoin += amount; }
void AddCredits(std::int64_t amount) { gCredits += amount; }
void ReduceCoin(std::int64_t amount) { reduce(gCoin, amount); }
void ReduceCredits(std::int64_t amount) { reduce(gCredits, amount); }

bool CheckRegionOpenRanch(int) { return true; }

int getItemCreditsDiamond(int level) {
    constexpr int amounts[] = {1, 2, 5, 10, 20, 1, 2, 3, 4, 5};
    return level >= 1 && level <= 10 ? amounts[level - 1] : 0;
}

bool CheckRacePrizeX2(int raceNumber, DateTime start) {
    const std::string date = DateToStr(start);
    return gEVE_DoublePrize == 1 && gEVE_DoublePrize_StartDate < date && date < gEVE_DoublePrize_EndDate &&
           gEVE_DoublePrize_Gift.find("," + std::to_string(raceNumber) + ",") != std::string::npos;
}

}  // namespace PubF
