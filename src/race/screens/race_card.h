// Which race the race card shows, beside the fields of state/slot.h.
#pragma once
#include "race/sim/timetable.h"

namespace RaceCardF {
inline int gRaceCardRaceType = 0;        // 1 online, 2 single or story, 3 gold championship
inline int gRaceCardGroup = 0, gRaceCardFCR_No = 0, gRaceRoomNo = -1;   // 0, 0 and -1: none

// Can the race start? Only the upcoming online race has to wait for its time.
inline bool RaceButtonOn() {
    return gRaceCardRaceType != 1 || gRaceCardCount != RaceF::gRAICount || gRaceCardRacNo != RaceF::gRAIRacNo ||
           PubF::getCurDateTime() >= RaceF::gRaceStartTimeCur;
}

}  // namespace RaceCardF
