// What a Lumar can do: ability columns, aptitudes, grade badges, running method. Places are design units.
#pragma once
#include "engine/types.h"

#include <array>
#include <cstdint>
#include <string_view>

namespace PubF {

inline constexpr engine::Color gColorMiddling{0.78f, 0.42f, 0, 1};   // on the way to the maximum; a yellow for light ground

using Abilities = std::array<int, 5>;    // speed, power, starting, heart, turn round

struct Aptitudes {
    int green = 0, dirt = 0;             // turf and dirt
    std::array<int, 8> skill{};          // wet going, straight, clockwise, anticlockwise, then the four running methods
    std::array<int, 4> distance{};       // by distance band, shortest first
};

// Of a roster row.
Abilities rosterAbilities(int lHorseNo);
Abilities rosterMaxAbilities(int lHorseNo);
Aptitudes rosterAptitudes(int lHorseNo);

// The five ability columns: icon (on fire once a line of the training board is trained in it), name, value, maximum and
// grade. Position 1 detail popup, 2 advancement, 3 training, 4 race list; they differ in spacing. Where the old values
// differ, an arrow shows the change, but not in position 3.
void DrawGirlValue(int lPosition, int lLeft, int lTop, std::string_view lTrainList, const Abilities& lValue,
                   const Abilities& lMax, const Abilities& lOldValue);
void DrawGirlValue(int lPosition, int lLeft, int lTop, std::string_view lTrainList, const Abilities& lValue,
                   const Abilities& lMax);

// Aptitudes with their grades. Types 1, 3, 5, 6 and 7 show everything (made for the detail popup: its best distance and
// running method stand at x = 1456); others only distances, turf, dirt and the running method. A method is its number's
// text, "" for none.
void DrawGirlDistance(int lType, int lLeft, int lTop, const Aptitudes& lValue, int lTopDistance,
                      std::string_view lRunningMethod, const Aptitudes& lOldValue);
void DrawGirlDistance(int lType, int lLeft, int lTop, const Aptitudes& lValue, int lTopDistance,
                      std::string_view lRunningMethod);

// The grade, g to ss1, of an ability and of an aptitude (type 1 large, 2 framed, else plain).
void DrawLevel(std::int64_t lLevel, int lLeft, int lTop, int lType);
void DrawLevel2(std::int64_t lLevel, int lLeft, int lTop, int lType = 3);
// An arrow up or down, nothing when the values are equal.
void Draw_UpDownArrow(int lLeft, int lTop, std::int64_t lOldValue, std::int64_t lNewValue);
// Method 1 to 4 as the chosen one of four dots; size 1 is the picture's own, 2 is 210 by 50.
void Draw_RunningMethod(int lRM, int lLeft, int lTop, int lSize);

}  // namespace PubF
