// The race that is entered, shown or run, for all who tell about it. Its block count and number stand in state/slot.h.
#pragma once
#include "programme/timetable.h"

#include <cstdint>

namespace RaceCardF {

// 1 online, 2 single or story, 3 gold championship; 0: no complete card is held.
inline int gRaceCardRaceType = 0;

// Can the race start? Only the upcoming online race has to wait for its time.
inline bool RaceButtonOn() {
    return gRaceCardRaceType != 1 || gRaceCardCount != RaceF::gRAICount || gRaceCardRacNo != RaceF::gRAIRacNo ||
           PubF::getCurDateTime() >= RaceF::gRaceStartTimeCur;
}

}  // namespace RaceCardF

namespace RaceListF {

// What a story race has of its own; all 0 for any other race.
inline int gRegisterStory_Mode = 0;                       // its chapter
inline int gRegisterStory_DescNo = 0;                     // 1 to 3: a race with a title of its own
inline int gRegisterStory_INT = 0, gRegisterStory_Class = 0, gRegisterStory_Distance = 0, gRegisterStory_Land = 0;
inline int gRegisterStory_Ground = 0, gRegisterStory_LeftRightTurn = 0, gRegisterStory_TurnRoundLevel = 0;
inline int gRegisterStory_FirstCredits = 0, gRegisterStory_SecondCredits = 0;
inline void clearStoryEntry() {
    gRegisterStory_Mode = gRegisterStory_DescNo = 0;
    gRegisterStory_INT = gRegisterStory_Class = gRegisterStory_Distance = gRegisterStory_Land = 0;
    gRegisterStory_Ground = gRegisterStory_LeftRightTurn = gRegisterStory_TurnRoundLevel = 0;
    gRegisterStory_FirstCredits = gRegisterStory_SecondCredits = 0;
}

}  // namespace RaceListF

namespace RaceResultF {
inline int gResultgetRaceCard = 0;   // 1: the result's reply has to bring the runners, too
}

namespace MainScrF {
// The race whose result or bets are collected.
inline std::int64_t gResult_Count = 0, gResult_ServerNo = 0;
inline int gResult_Group = 0, gResult_RacNo = 0;
inline void collectFrom(std::int64_t count, int race) {
    gResult_Count = count;
    gResult_Group = RaceF::getRaceGroup(count);
    gResult_RacNo = race;
}

inline int gStorySuccess = 0;    // how a story race has ended: 1 the goal was missed, 2 reached, 3 the chapter is complete
}
