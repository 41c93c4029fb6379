// Paints the stand-in pictures: what the player sees until an artist's file takes the place.
#pragma once
#include "engine/manifest.h"

#include <cstdint>
#include <vector>

namespace engine {

// RGBA, row 0 at the top. Any thread, once prepareStandins() has run on the main thread.
std::vector<std::uint8_t> paintStandin(const Standin& standin);
void prepareStandins();  // opens the fonts of the captions; cheap when repeated

}  // namespace engine
