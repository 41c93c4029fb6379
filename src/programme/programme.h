// The race programme: the 350 races that the timetable runs, five race groups (A to E) of 70, and the international
// races. Tables are indexed by race group 1 to 5 and race number 1 to 70, or by international race number 1 to 35.
#pragma once
#include "state/slot.h"
#include "state/tables.h"

#include <string>

namespace RaceF {

inline constexpr int gNoofRaceIntList = 35, gNoofSeries = 5;

template <class T>
using Programme = Grid<T, gNoofGroup + 1, gNoofRaceList + 1>;

inline Programme<std::string> gRaceDesc;          // name in the language spoken
inline Programme<int> gRaceNoofSec;               // how long the race has the track, in seconds
inline Programme<int> gRaceDistance;              // metres
inline Programme<int> gRaceLand;                  // course 1 to 17
inline Programme<std::string> gRaceRacecourse;    // its name; "" for all
inline Programme<int> gRaceFlag;                  // region of the course: 1 Hong Kong to 5 America
inline Programme<int> gRaceGround;                // 1 turf, 2 dirt
inline Programme<int> gRaceLeftRightTurn;         // 1 clockwise, 2 counter-clockwise
inline Programme<int> gRaceTurnRoundLevel;        // bends, 0 (a straight course) to 4
inline Programme<int> gRaceObliqueLevel;          // slopes, 0 to 2
inline Programme<std::string> gRaceHorseSkill;    // what getRaceSkill gives
inline Programme<int> gRaceClass;                 // 6 GIII, 7 GII, 8 GI
inline Programme<int> gRaceInt;                   // 1: international, and class 8
inline Programme<int> gRaceSeries, gRaceWT;       // series and weight; 0 for all
inline Programme<std::string> gRaceCondition;     // who may enter, in the server's terms
inline Programme<int> gRaceNoofRacingHorse;       // field size, 10 to 20
inline Programme<int> gRaceActionPoint, gRaceRegisterCredits;                    // what an entry costs
inline Programme<int> gRaceFirstCredits, gRaceSecondCredits, gRaceThirdCredits;  // prizes
inline Programme<int> gRaceFirstCoin, gRaceSecondCoin, gRaceThirdCoin;           // 0 for all
inline Table<int, gNoofRaceList + 1> gRaceNo;     // race number by its place in the group read last
inline Table<bool, gNoofGroup + 1> gRacListDataLoad;   // by region: its race list has come from the server

// Fills a race group's tables, with names in the language spoken: at the start and after each change of language.
void getRaceList(int group);
void ClearRaceList();                             // forgets which regions' lists have come

std::string getRaceSkill(int group, int race);    // skills that count: ground 4 or 5, turn 7 or 8, slope 9, INT C
std::string getClassStr(int raceClass, int international);   // "GIII" to "GI", or "INT"
std::string getRaceGroupChar(int group);          // "A" to "E"
int getSeriesRound(int group, int series, int race);   // how many races of the series there are up to this one

constexpr bool inProgramme(int group, int number) {
    return group >= 1 && group <= gNoofGroup && number >= 1 && number <= gNoofRaceList;
}

// The international races, entered for coin: races 61 to 64 of a block.
constexpr bool isIntRace(int number) { return number >= 61 && number <= 64; }
template <class T>
using International = Table<T, gNoofRaceIntList + 1>;

inline International<int> gRIN_Region, gRIN_No, gRIN_NoofSec, gRIN_Distance, gRIN_Land, gRIN_Ground,
    gRIN_LeftRightTurn, gRIN_TurnRoundLevel, gRIN_ObliqueLevel, gRIN_Class, gRIN_Int, gRIN_Local, gRIN_ActionPoint,
    gRIN_RegisterCoin, gRIN_FirstCredits, gRIN_SecondCredits, gRIN_ThirdCredits, gRIN_FirstCoin, gRIN_SecondCoin,
    gRIN_ThirdCoin, gRIN_Series, gRIN_WT, gRIN_NoofRacingHorse;
inline International<std::string> gRIN_Desc, gRIN_Racecourse, gRIN_HorseSkill, gRIN_Condition;

void getRaceIntList();                            // fills them, with names in the language spoken

}  // namespace RaceF
