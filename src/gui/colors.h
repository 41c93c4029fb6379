// The colours of texts and signs, and those that a Lumar can wear.
#pragma once
#include "engine/types.h"

namespace PubF {

using engine::Color;

inline constexpr Color gDefaultWhite{1, 1, 1, 1}, gDefaultBlack{0.1f, 0.1f, 0.1f, 0.9f};
inline constexpr Color gColorBorn0{0.847f, 0.902f, 0.18f, 1}, gColorBorn1{0.867f, 0.184f, 0.882f, 1};
inline constexpr Color gColorBorn2{0.145f, 0.565f, 0.871f, 1}, gColorBornNew{0, 1, 0, 1};
inline constexpr Color gColorBrown{0.7f, 0.4f, 0.1f, 1}, gColorBrownL{0.28f, 0.13f, 0.07f, 1};
inline constexpr Color gColorRed{0.5f, 0.113f, 0.113f, 1}, gColorYellow{1, 1, 0.5f, 1}, gColorGreen{0, 0.4f, 0.2f, 1};
inline constexpr Color gColorOrange{0.8f, 0.4f, 0, 1}, gColorOrangeLight{0.95f, 0.55f, 0.15f, 1};
inline constexpr Color gColorMe{0.2f, 1, 0.2f, 1}, gColorOther{0.1f, 0.5f, 1, 1};   // rows of the player, of others
inline Color gDefaultColor;              // the GUI colour at the end of a pass

}  // namespace PubF

namespace ComHorseF {

// Colour 1 to 23, each channel a count out of 256; black for any other number. `inverted` gives its complement, which the
// composition takes away from white templates.
constexpr engine::Color getJockeyColor(int lColor, bool inverted = false) {
    constexpr float table[][3] = {
        {252, 165, 165}, {100.992f, 36.992f, 36.992f}, {241, 136, 28}, {172, 90, 34},   {231, 205, 139}, {235, 192, 10},
        {102, 200, 173}, {58, 95, 75},    {116, 166, 217}, {80, 123, 177},  {143, 132, 174}, {153, 95, 29},
        {118, 70, 39},   {82, 36, 10},    {142, 60, 40},   {244, 244, 244}, {223, 223, 222}, {182, 182, 186},
        {100, 100, 100}, {52, 52, 52},    {206, 10, 10},   {240, 98, 10},   {103, 70, 39}};
    engine::Color color{0, 0, 0, 1};
    if (lColor >= 1 && lColor <= 23) {
        const float(&row)[3] = table[lColor - 1];
        color = {row[0] / 256, row[1] / 256, row[2] / 256, 1};
    }
    return inverted ? engine::Color{1 - color.r, 1 - color.g, 1 - color.b, 1} : color;
}

}  // namespace ComHorseF
