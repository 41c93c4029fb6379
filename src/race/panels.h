// The overlay panels of the race screens. The frame dispatcher draws them.
#pragma once
#include <string>

namespace RaceListF {

// The entry in the race chosen (race_list.h).
inline bool gShowSingleOnline = false;
void Start_SelectSingleOnline();
void closeEntry();
void Draw_SelectSingleOnline(float elapsed);

// What the winner of a race gets besides: an item string, "count/item/quantity/...".
inline bool gShowRaceGift = false;
void Start_RaceGift(std::string lRaceGiftStr);
void Draw_RaceGift(float elapsed);
std::string raceGift(int lRacGroup, int lRacNo);     // "" for none

}  // namespace RaceListF

namespace RaceCardF {

inline bool gRaceCardScreen = false;                 // how the player's runner is to run
void Start_Strategy();
void closeStrategy();
void Draw_Strategy(float elapsed);

}  // namespace RaceCardF

namespace FullWinF {
void Start_FullWin();                                // the trophy cabinet
inline bool gShowFullWin = false;
void Draw_FullWin(float elapsed);
}

// The series of a race: a panel that nothing opens and nothing draws.
namespace RaceSeriesF {
inline bool gShowSeries = false;
inline int gSelectSeries = 0, gSeriesRegion = 0;
void Start_Series(int lRegion, int lRaceNo, int lSeries = 0);
}
