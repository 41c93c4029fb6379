// Decomposition: up to ten Lumars become credits, fragments and item 6.
#pragma once
#include "state/tables.h"

#include <cstdint>

namespace HorseListF {

inline constexpr int mostBreakDown = 10;
inline int gNoofHighLight = 0;                             // Lumars picked for it, in gHORHighLight
inline Table<std::int64_t, mostBreakDown + 1> gSendBreakDownHorID;   // by id, from slot 1 on; 0 for none

void clearHighLight();
void dropHiddenPicks();                                    // those that the region filter has taken out of sight
// What those picked will bring.
inline int gBreakDownObtain_Credits = 0, gBreakDownObtain_Item1 = 0, gBreakDownObtain_Item6 = 0;
void getBreakDownObtain();

}  // namespace HorseListF
