// The strip across the top of most screens: the race that is about to run, the player's action points, credits and coin
// with their "+" buttons, and the two clocks that are made of the same digits.
#pragma once
#include "screen/popup.h"
#include "state/dates.h"

#include <cstdint>

namespace PubF {

// Each pass, in the screen's drawing. Types: 1 race panel, sliding in from the left; 2 race strip with the weather; 3 the
// same, where a story race's title takes the place of the race's name; others only the currencies. The first form shows
// the race that runs next, or with false the race of a block count and race number.
void Draw_TopBar(int lDisplayType, bool lDisplayCurRace, std::int64_t lRacCount = 0, int lRacNo = 0);
// Every screen's release step begins with it. It also turns the pages of the records header (race.h).
void TopBarMouseUp();

inline int gRaceRemindSec = 0;           // seconds to the start of the race, while the top bar counts them
inline popup::Button ButAddActionPoint, ButAddCredits, ButAddCoin;

// The countdown "02:30" between two moments. Types: 1 and, on a plate, 3 at the digits' own size; 2 and, on a plate, 4
// smaller; others draw nothing. Returns the seconds, never below 0.
int DrawRemindTime(DateTime lFromTime, DateTime lToTime, int lLeft, int lTop, int lDisplayType);
// The time that a race takes, in ms, as "1:05.37".
void DrawRunningTime(std::int64_t lTotalRunTime, int lLeft, int lTop);

}  // namespace PubF
