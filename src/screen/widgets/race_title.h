// The title of a race of the programme: its picture in the language spoken or, where there is none, its name in letters.
#pragma once
#include "engine/texture.h"

#include <string>

namespace PubF {

// A screen loads it once and draws it centred in its place, at so many times its own size.
struct RaceTitle {
    engine::Texture picture;
    std::string name;
    void draw(float left, float top, float width, float height, float scale = 1) const;
};
RaceTitle raceTitle(int lRacGroup, int lRacNo);

}  // namespace PubF
