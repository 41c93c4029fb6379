// The race list, "RaceList": where its views stand, and which race is being entered.
#pragma once
#include "engine/app.h"

#include <cstdint>
#include <memory>

namespace RaceListF {

namespace View {
enum { Timetable = 1, Registration, Story };
}
inline int gRaceListType = View::Timetable;
inline int gSelectTimeTable = 1;                          // the timetable's races: 1 upcoming, 2 past
inline int gRaceRegister_ScreenFrom = 1;                  // who opened the other views: 1 the timetable, 2 the stable
inline bool gShowFullRaceList = false;                    // registration: every race, not only those open to the Lumar
inline bool gShowStoryTitle = true;                       // story: the chapters, else the races of the current one
void openFromHub();
void openFromStable();                                    // for the selected Lumar

// The race chosen.
inline std::int64_t gSelectRaceCount = 0;
inline int gSelectRaceGroup = 0, gSelectRaceNo = 0;

// For messages and advice only; the login sets them. Wins with which a Lumar can still enter, and the level she needs.
inline int gMaxWinG3 = 10, gMaxWinG2 = 20, gMaxWinG1 = 30;
inline int gMinLevelG2 = 2200, gMinLevelG1 = 2200;

// The story race that is entered, shown or run; all 0 for any other race.
inline int gRegisterStory_Mode = 0;                       // its chapter
inline int gRegisterStory_DescNo = 0;                     // 1 to 3: a race with a title of its own
inline int gRegisterStory_INT = 0, gRegisterStory_Class = 0, gRegisterStory_Distance = 0, gRegisterStory_Land = 0;
inline int gRegisterStory_Ground = 0, gRegisterStory_LeftRightTurn = 0, gRegisterStory_TurnRoundLevel = 0;
inline int gRegisterStory_FirstCredits = 0, gRegisterStory_SecondCredits = 0;
void clearStoryEntry();

inline int gRaceList_StartNo = 1;
inline int gLast1ScrollPosY = 0, gLast2ScrollPosY = 0;    // past and upcoming races

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace RaceListF
