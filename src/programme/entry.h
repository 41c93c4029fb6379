// Rules of entering races: whose Lumar runs when, until when entries are open, champion points and weights. They go by
// the timetable as it was computed last.
#pragma once
#include "state/but.h"
#include "state/columns.h"

#include <cstdint>
#include <string>

namespace RaceF {

int CheckisRacing(int lumar);       // roster row: 1 her race is the upcoming one or has begun, 2 is soon to be, 0 free
bool isRaceOver(int lumar);         // she counts as entered all the same, until the result has come
int CheckUserRegister(std::int64_t blockCount, int race);      // the first roster row entered in the race; 0 for none
int CheckUserRegisterINT(std::int64_t blockCount, int race);   // always 0
// 1 once entries are closed: for the upcoming race and all before it, and for the next race from 30 seconds before the
// upcoming one starts.
int CheckRegisterStop(std::int64_t blockCount, int race);
int CheckRegisterINTStop(std::int64_t blockCount, int race);   // 1 during the first 30 races of the block

// The entry whose race starts first, of those to come; all 0 and "" for none.
inline std::int64_t gRaceNearRegister_Region = 0, gRaceNearRegister_Count = 0;
inline int gRaceNearRegister_RacNo = 0;
inline std::string gRaceNearRegister_HorseName;
void CheckNearRegisterRacNo();

// Champion points as the server sets them: a row for each kind of race, from row 1 on, in the order of its fields.
#define CHAMPION_POINT_COLUMNS(X) \
    X(int, gCAP_Type) X(int, gCAP_Class) X(int, gCAP_Local) \
    X(int, gCAP_Run1) X(int, gCAP_Run2) X(int, gCAP_Run3) X(int, gCAP_Run4) X(int, gCAP_Run5) /* points by place */ \
    X(int, gCAP_Run6) X(int, gCAP_Run7) X(int, gCAP_Run8) X(int, gCAP_Run9) X(int, gCAP_Run10) X(int, gCAP_RunOther) \
    X(int, gCAP_MinHorse) /* fewest entered players for which it pays */
CHAMPION_POINT_COLUMNS(COLUMN_LIST)
inline constexpr Column championPoints[] = {CHAMPION_POINT_COLUMNS(COLUMN_ENTRY)};
// Points for a place in a race with so many entered players (-1: however many). Type: 1 timetabled, 2 single or story,
// 3 gold championship, 5 fourfold points.
int getChampAddPoint(int type, int raceClass, int international, int local, int place, int players);

int CalHorseWT(int lumar, int weight, int raceClass);   // weight carried: the given one, or 126 to 133 by what she won
// 1 when the block is that in which players join the group championship, 2 when it is that of the fight; else 0.
int CheckGroupChampCount(std::int64_t blockCount, int group, int race, std::int64_t joining, std::int64_t fight);

// World races.
#define WORLD_RACE_COLUMNS(X) \
    X(int, gRAW_No) X(std::string, gRAW_Desc) X(int, gRAW_Distance) X(int, gRAW_Land) X(std::string, gRAW_Racecourse) \
    X(int, gRAW_Class) X(int, gRAW_Int) X(int, gRAW_ActionPoint) X(int, gRAW_RegisterCredits) \
    X(int, gRAW_FirstCredits) X(int, gRAW_SecondCredits) X(int, gRAW_ThirdCredits) X(std::string, gRAW_Condition) \
    X(int, gRAW_WT) X(int, gRAW_Weather) X(int, gRAW_NoofRaceHorse) X(But, ButRaceWorld) X(bool, gMDRaceWorld)
#define X(type, name) inline List<type> name;
WORLD_RACE_COLUMNS(X)
#undef X
inline std::string gRAW_RefreshTime, gRAW_CurHorse, gRAW_CurHorseStartDate, gRAW_CurHorseEndDate;
void ClearRaceWorldList();
void PushRaceWorldList();                               // adds an empty row

}  // namespace RaceF

namespace RaceListF {
// For messages and advice only; the login sets them. Wins with which a Lumar can still enter, and the level she needs.
inline int gMaxWinG3 = 10, gMaxWinG2 = 20, gMaxWinG1 = 30;
inline int gMinLevelG2 = 2200, gMinLevelG1 = 2200;
}
