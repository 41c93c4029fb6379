// The timetable runs the programme round the clock in server time. Every four hours from midnight on a block begins and
// runs the 70 races of one race group. Block count and race number name a race for good.
//
// The upcoming race is the first to start after now, the last race the one before it, the next race the one after it.
// Its block count and number, gRAICount and gRAIRacNo, stand in state/slot.h.
#pragma once
#include "programme/programme.h"
#include "state/dates.h"

#include <cstdint>
#include <string>

namespace RaceF {

inline int gRAIGroup = 0;                          // the upcoming race: its race group
inline int gRAIRIN_No = 0;                         // and international race number; always 0
inline PubF::DateTime gRaceStartTimeCur = 0;       // and start
inline std::int64_t gRAILastCount = 0, gRAILastRacNo = 0, gRAINextCount = 0, gRAINextRacNo = 0;
inline int gRAILastGroup = 1, gRAINextGroup = 1;
inline Programme<PubF::DateTime> gRaceStartTime;   // starts of the upcoming race and the 69 that follow, server time
inline PubF::DateTime gLastGetRaceNoDate = 0;      // server time of the last computation

// Brings all this up to date. Call it as often as you like: it computes once a second.
void getCurRaceInfo();
// When a block after the upcoming race's begins; for that one and earlier ones, when the upcoming race starts.
PubF::DateTime getDateTimeFromRacCount(std::int64_t blockCount);
int getRINNoFromRacCount(std::int64_t blockCount, int race);   // international race number; 0 for all races
bool hasEnded(std::int64_t blockCount, int race, int seconds = 45);   // it started so long ago; 0 is no race

// The races to come in each region as the server told them: rows 1 to 200, each a block count, a race number and a
// text, whose first character is the weather's number and the rest skills.
inline constexpr int nextRaceRows = 200;
inline Grid<std::int64_t, gNoofGroup + 1, nextRaceRows + 1> gRaceInfoNext_Count;
inline Grid<int, gNoofGroup + 1, nextRaceRows + 1> gRaceInfoNext_RacNo;
inline Grid<std::string, gNoofGroup + 1, nextRaceRows + 1> gRaceInfoNext_Str;

}  // namespace RaceF
