// The Lumar detail popup: a panel over any screen that tells everything about a Lumar.
#pragma once
#include "state/roster.h"

namespace MainScrF {

// What it advises on, or after what it shows the changes: then her values from before stand in state/lumar_before.h.
namespace Detail {
enum Kind { Training = 1, Advancement = 3, RaceEntry = 5, AfterRace = 6, AfterAdvancement = 7 };
}
void Start_GirlDetail(int kind, int row = gSelectHorseNo);

inline bool gShowGirlDetail = false;
inline int gShowGirlType = 0;             // its kind
void Draw_GirlDetail(float elapsed);      // the frame dispatcher's call, once per pass

}  // namespace MainScrF
