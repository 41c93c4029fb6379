// The outcome of a race for the player, as the replies bring it, and the result screen "RaceResult" that shows it.
#pragma once
#include "engine/app.h"
#include "programme/race_shown.h"

#include <cstdint>
#include <memory>
#include <string>

namespace MainScrF {

// What the latest race has brought: the player's place and prizes. Each request for one clears it.
inline int gResult_RunNo = 0, gResult_WinCoin = 0;
inline std::int64_t gResult_WinCredits = 0;
inline std::string gResult_WinItemStr;
inline void clearOutcome() {
    gResult_RunNo = gResult_WinCoin = 0;
    gResult_WinCredits = 0;
    gResult_WinItemStr.clear();
}

// A story race brings the story's next state at once, but the result screen is the first to show it.
inline int gNew_HORStoryMode = 0;
inline std::string gNew_HORStoryRaceList, gNew_HORStoryResult;
void takeStory();                          // it is the selected Lumar's from now on

}  // namespace MainScrF

namespace RaceResultF {

inline bool gResultFromMainScr = false;    // the race has not been watched: no times
inline int gResultUpdateStatus = 0;        // 1: what the Lumar has gained waits to be looked at

std::unique_ptr<engine::Behaviour> makeScene();

}  // namespace RaceResultF
