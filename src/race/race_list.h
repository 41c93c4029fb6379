// The race list, "RaceList": where its views stand, and which race is being entered.
#pragma once
#include "engine/app.h"
#include "programme/race_shown.h"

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

inline int gRaceList_StartNo = 1;
inline int gLast1ScrollPosY = 0, gLast2ScrollPosY = 0;    // past and upcoming races

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace RaceListF
