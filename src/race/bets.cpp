// Bets on the race of the card.
#include "race/bets.h"

#include "state/account.h"
#include "state/rules.h"
#include "state/slot.h"

#include <algorithm>

namespace RaceCardF {

void disableTaken(BetPicker& picker) {
    auto& [first, second] = picker;
    const bool full = std::count(first.chosen.begin(), first.chosen.end(), true) >= 2;
    for (int r = 1; r <= RunV::gMaxRacingHorse; ++r) {
        first.disabled[r] = second.chosen[r] || (full && !first.chosen[r]);
        second.disabled[r] = first.chosen[r];
    }
}

void resetBets() {
    gBetCredits = gBetConfirmed = {};
    gBetHistory.clear();
    if (gBetUnit > PubF::BetMaxBet()) gBetUnit = 1;
}

void getMaxBet() {
    if (PubF::gMaxBet_Count == RaceF::gRAICount) PubF::gMaxBet = std::min(PubF::gMaxBet + 5, 99);
}

}  // namespace RaceCardF
