// Names and talents.
#include "world/characters.h"

#include "world/chance.h"

#include <algorithm>
#include <cstdlib>

namespace server {
namespace {

// Regions: 1 Hong Kong, 2 Australia, 3 Japan, 4 Europe, 5 America.
constexpr Character characters[] = {
    {1, 1, "Silver Meadow"},   {2, 2, "Harbour Light"},   {3, 3, "Paper Lantern"},   {4, 4, "Quick Ginger"},
    {5, 5, "Blue Thistle"},    {6, 1, "Morning Ferry"},   {7, 2, "Little Thunder"},  {8, 3, "Amber Waltz"},
    {9, 4, "Plum Blossom"},    {10, 5, "Northern Kite"},  {11, 1, "Copper Bell"},    {12, 2, "Velvet Storm"},
    {13, 3, "Sunday Parade"},  {14, 4, "Lucky Biscuit"},  {15, 5, "Snow Pepper"},    {16, 1, "Jade Whisper"},
    {17, 2, "River Song"},     {18, 3, "Golden Acorn"},   {19, 4, "Midnight Tram"},  {20, 5, "Crimson Sail"},
    {21, 1, "Honey Comet"},    {22, 2, "Dancing Fern"},   {23, 3, "Bright Anchor"},  {24, 4, "Winter Peach"},
    {25, 5, "Prairie Spark"},  {26, 1, "Lotus Arcade"},   {27, 2, "Wattle Breeze"},  {28, 3, "Moonlit Maple"},
    {29, 4, "Duchess Rain"},   {30, 5, "Cactus Rose"},    {31, 1, "Star Ferry"},     {32, 2, "Opal Ridge"},
    {33, 3, "Quiet Crane"},    {34, 4, "Clover Minuet"},  {35, 5, "Desert Penny"},   {36, 1, "Tea House Tale"},
    {37, 2, "Tidal Reverie"},  {38, 3, "Firefly Bridge"}, {39, 4, "Ivory Steeple"},  {40, 5, "Dusty Sundown"},
    {41, 1, "Neon Sparrow"},   {42, 2, "Gumleaf Gala"},   {43, 3, "Indigo Ribbon"},  {44, 4, "Bramble Tart"},
    {45, 5, "Bayou Banjo"},    {46, 1, "Pagoda Breeze"},  {47, 2, "Outback Flame"},  {48, 3, "Cloud Origami"},
    {49, 4, "Lavender Drum"},  {50, 5, "Canyon Echo"},    {51, 1, "Bamboo Sonnet"},  {52, 2, "Lyrebird Lane"},
    {53, 3, "Wild Wisteria"},  {54, 4, "Chimney Swift"},  {55, 5, "Hickory Dash"},   {56, 1, "Dragon Kite"},
    {57, 2, "Sandy Pearl"},    {58, 3, "Tiny Taiko"},     {59, 4, "Foxglove Fair"},  {60, 5, "Midway Rodeo"},
    {61, 1, "Peak Tram Queen"},{62, 3, "Sakura Express"}, {63, 4, "Lady Ascotine"},  {64, 2, "Coral Sprinter"},
    {65, 5, "Route Sixty"},    {66, 3, "Moon Rabbit"},    {71, 1, "Victoria Haze"},  {72, 3, "Kumo no Uta"},
    {73, 4, "Dame Thistle"},   {74, 2, "Billabong Bee"},  {75, 5, "Delta Firefly"},  {81, 1, "Lantern Lane"},
    {82, 2, "Coral Sonata"},   {83, 3, "Snow Kimono"},    {84, 4, "Marchioness"},    {85, 5, "Silver Dollar"},
};

}  // namespace

const Character& characterOf(int number) {
    const auto found = std::ranges::find(characters, number, &Character::number);
    return found == std::end(characters) ? characters[0] : *found;
}

Talents talentsOf(int character) {
    Dice draw{character, 7};
    Talents talents;
    // The farther from her best distance, the less she likes it.
    constexpr int lowest[] = {540, 250, 120, 60}, highest[] = {640, 440, 260, 160};
    for (int band = 0; band < 4; ++band) {
        const int away = std::abs(band - bestDistanceOf(character));
        talents.distance[std::size_t(band)] = draw(lowest[away], highest[away]);
    }
    talents.turf = draw(480, 600);
    talents.dirt = draw(200, 420);
    if (draw(0, 2) == 0) std::swap(talents.turf, talents.dirt);
    for (int& skill : talents.skill) skill = draw(100, 300);
    talents.skill[std::size_t(draw(2, 3))] = draw(350, 450);          // the turn that she was taught on
    talents.style = draw(1, 4);
    talents.skill[std::size_t(talents.style + 3)] = draw(400, 520);
    return talents;
}

}  // namespace server
