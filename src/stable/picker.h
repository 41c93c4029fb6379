// The panel in which the player marks the materials of one kind for an advancement.
#pragma once

namespace SelectGirlF {

// The materials of a kind (stable/advancement.h) for a row of the roster, whose counts are those of the last count.
void Start_SelectGirl(int lType, int lHorseNo);
inline bool gShowSelectGirl = false;
void Draw_SelectGirl(float elapsed);

}  // namespace SelectGirlF
