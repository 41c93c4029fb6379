// The race list: the limits of race entries, and where its views stand.
#pragma once
#include <cstdint>

namespace RaceListF {

inline int gMaxWinG3 = 0, gMaxWinG2 = 0, gMaxWinG1 = 0;   // wins with which a Lumar can still enter
inline int gMinLevelG2 = 0, gMinLevelG1 = 0;              // and the level that she needs

inline int gRegisterStory_DescNo = 0;                     // 1 to 3: a story race with a title of its own is entered

inline int gRaceList_StartNo = 1;
inline int gLast1ScrollPosY = 0, gLast2ScrollPosY = 0;

// What the shown timetable was made for; all 0: it is made anew.
inline int gStoreRegion = 0, gStoreRacNo = 0, gStoreTimeTable = 0;
inline std::int64_t gStoreRacCount = 0;

}  // namespace RaceListF
