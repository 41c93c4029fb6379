// The race card, "RaceCard": what it knows of its race beside programme/race_shown.h, and the strategy being edited.
#pragma once
#include "engine/app.h"
#include "programme/race_shown.h"

#include <memory>

namespace RaceCardF {

inline int gRaceCardGroup = 0, gRaceCardFCR_No = 0, gRaceRoomNo = -1;   // 0, 0 and -1: none
// The server's number for a race: the same race may have been run on several. The phone keeps the first one it learns.
inline std::int64_t gRaceCardServerNo = 0, gRaceCardStoreServerNo = 0;
void forgetCard();

// Runs the race, or asks for its result first. A notice when it is too early.
void RaceStart();

inline int gSelectRaceHorseNo = 1;                       // the runner looked at
// The strategy as the panel's buttons have it: running method 1 to 4, after the start 1 or 2, final 800 m 1 or 2, line
// in the straight 1 to 3; 0 for none.
inline int gStrategy_RM = 0, gStrategy_F100 = 0, gStrategy_L800 = 0, gStrategy_Pos = 0;
inline int gStrategy_OldRM = 0;                          // the runner's own method when the panel opened

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace RaceCardF
