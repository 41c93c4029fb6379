// The characters that Lumars are: each has one name, one region and her own talents, whoever owns her.
#pragma once
#include <array>
#include <string_view>

namespace server {

struct Character {
    int number, region;                       // the number is her picture's too
    std::string_view name;
};
inline constexpr int everydayCharacters = 60; // 1 to 60; those above come by events and offers only
const Character& characterOf(int number);     // an unknown number gives the first one

// What she begins her career with, up to mostAptitude each.
inline constexpr int mostAptitude = 950;
struct Talents {
    std::array<int, 4> distance{};            // from the shortest to the longest
    int turf = 0, dirt = 0, style = 1;        // style: the running method that suits her, 1 to 4
    std::array<int, 8> skill{};               // rain, straight, clockwise, anticlockwise, the four running methods
};
Talents talentsOf(int character);
// Of 0 to 3. Of the everyday characters as many are made for each distance.
constexpr int bestDistanceOf(int character) { return (character - 1) / 5 % 4; }

}  // namespace server
