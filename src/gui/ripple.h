// What the end of each GUI pass adds: the ripple that answers a tap on nothing, and the bars beside the play area.
#pragma once
#include "engine/types.h"

namespace PubF {

// Ask for a ripple with its milliseconds, 1200, and the place on the screen.
inline float gWaterInterval = 0;
inline engine::Vec2 gWaterPos{-1, -1};
void Draw_Water(float elapsed);

void DrawLeftRightDarkBar();            // black; last in a pass

}  // namespace PubF
