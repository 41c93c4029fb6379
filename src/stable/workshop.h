// The workshop, "Bag": the player's items, and fragments that become Lumars.
#pragma once
#include "engine/app.h"

#include <memory>

namespace BagF {

std::unique_ptr<engine::Behaviour> makeScene();
inline int gGirlFragment_ItemNo = 0;           // the fragments to combine
inline bool gShowStar4Horse = false;           // the card of the Lumar they became

}  // namespace BagF
