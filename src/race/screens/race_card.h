// The race card, "RaceCard": which race it shows, beside the fields of state/slot.h, and the strategy being edited.
#pragma once
#include "engine/app.h"
#include "race/programme/timetable.h"

#include <memory>

namespace RaceCardF {

// 1 online, 2 single or story, 3 gold championship; 0: no complete card is held.
inline int gRaceCardRaceType = 0;
inline int gRaceCardGroup = 0, gRaceCardFCR_No = 0, gRaceRoomNo = -1;   // 0, 0 and -1: none
// The server's number for a race: the same race may have been run on several. The phone keeps the first one it learns.
inline std::int64_t gRaceCardServerNo = 0, gRaceCardStoreServerNo = 0;
void forgetCard();

// Can the race start? Only the upcoming online race has to wait for its time.
inline bool RaceButtonOn() {
    return gRaceCardRaceType != 1 || gRaceCardCount != RaceF::gRAICount || gRaceCardRacNo != RaceF::gRAIRacNo ||
           PubF::getCurDateTime() >= RaceF::gRaceStartTimeCur;
}
// Runs the race, or asks for its result first. A notice when it is too early.
void RaceStart();

inline int gSelectRaceHorseNo = 1;                       // the runner looked at
// The strategy as the panel's buttons have it: running method 1 to 4, after the start 1 or 2, final 800 m 1 or 2, line
// in the straight 1 to 3; 0 for none.
inline int gStrategy_RM = 0, gStrategy_F100 = 0, gStrategy_L800 = 0, gStrategy_Pos = 0;
inline int gStrategy_OldRM = 0;                          // the runner's own method when the panel opened

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace RaceCardF
