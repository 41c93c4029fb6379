// Where the timetable stands, for the rules that count in races. A race is named by its block of four hours and its
// number in it. The timetable writes these fields.
#pragma once
#include "state/tables.h"

#include <cstdint>
#include <cstdlib>

namespace RaceF {

inline constexpr int gNoofGroup = 5, gNoofRaceList = 70;   // race groups, and races in each

inline std::int64_t gRAICount = 0;                         // the upcoming race: block count
inline int gRAIRacNo = 1;                                  // and number, 1 to 70
inline Grid<int, gNoofGroup + 1, gNoofRaceList + 1> gRaceLocal;   // 1: a local race, by race group and number

// The race group that a block runs goes by the count's last digit: 1 to 5 and again, 0 being 5.
inline int getRaceGroup(std::int64_t blockCount) {
    const int digit = int(std::abs(blockCount % 10));
    return digit % 5 == 0 ? 5 : digit % 5;
}

}  // namespace RaceF

namespace RaceCardF {
inline std::int64_t gRaceCardCount = 0;                    // the race card on show: block count
inline int gRaceCardRacNo = 0;                             // and race number
}  // namespace RaceCardF
