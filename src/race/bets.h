// Bets on the race of the card. No control takes any yet: what stands here is empty, and only the limit moves.
#pragma once
#include "simulation/state.h"

#include <string>

namespace RaceCardF {

// Credits on each runner, and on each pair, by pool; `confirmed` as the server has them.
struct BetCredits {
    RunV::PerRunner<int> win, place;
    Grid<int, RunV::gMaxRacingHorse + 1, RunV::gMaxRacingHorse + 1> Q, PQ, SQ;
};
inline BetCredits gBetCredits, gBetConfirmed;
inline List<std::string> gBetHistory;
inline int gBetUnit = 1;                   // credits that a tap adds

// The numbers of a trifecta (T) or trio (ST) are picked in two rows.
struct BetPicker {
    struct Row {
        RunV::PerRunner<bool> chosen, disabled;
    };
    Row first, second;
};
inline BetPicker gBetPickerT, gBetPickerST;
// A number chosen in one row can't be in the other, and two in the first row are enough.
void disableTaken(BetPicker& picker);
inline void DisableTButton() { disableTaken(gBetPickerT); }
inline void DisableSTButton() { disableTaken(gBetPickerST); }

// The pools, as the request for bets sends them.
inline std::string gBetWinStr, gBetPlaceStr, gBetQStr, gBetPQStr, gBetSQStr, gBetTStr, gBetSTStr;

void resetBets();                          // for another card
void getMaxBet();                          // raises the limit by 5, up to 99, in the block that the server named

}  // namespace RaceCardF
