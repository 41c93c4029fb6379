// The Lumar switcher: the selected Lumar's place among those that can race, with arrows to her neighbours and the way to
// the list of all.
#pragma once
#include "screen/popup.h"

namespace MainScrF {

inline popup::Button ButTraining_HorseList, ButTraining_HorseLeft{.eachTap = true}, ButTraining_HorseRight{.eachTap = true};

void Draw_SelectLeftRight(int left, int top);   // each pass
// In the screen's release step; true when another Lumar was chosen. `detail`: how the list shows them, HorseListF::Detail.
bool switcherMouseUp(int detail);

}  // namespace MainScrF
