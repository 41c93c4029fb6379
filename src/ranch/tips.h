// Trainer tips: for which kind of race a trainer wants one.
#pragma once

namespace TrainerTipF {

inline bool gShowTrainerTip = false;
inline bool gTranerTipRaceInfo = false;       // opened for a race's information
inline int gSelectGreenDirt = 1;              // 1 turf, 2 dirt
inline int gSelectLeftRight = 0;              // 1 right-handed, 2 left-handed, 0 either
inline int gSelectRain = 0, gSelectSlope = 0; // 1: with it
void Start_TrainerTip(int lRaceInfo);
void Draw_TrainerTip(float elapsed);

}  // namespace TrainerTipF
