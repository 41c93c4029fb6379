// What an advancement takes, by the Lumar's stars: the client is told with the list of races.
#pragma once
#include "world/recruits.h"

#include <algorithm>

namespace server {

struct AdvancementNeeds {
    int same, fourStar, fiveStar, sixStar, item6, item7;
};
inline constexpr int firstAdvancing = 4;
inline int mostStars(const Lumar& lumar) { return lumar.cardClass == SSR ? 10 : 9; }
inline constexpr AdvancementNeeds advancementNeeds[] = {{0, 2, 0, 0, 0, 0},  {0, 0, 1, 0, 10, 0}, {0, 0, 2, 0, 20, 0},
                                                        {1, 0, 2, 0, 30, 0}, {1, 0, 3, 0, 40, 0}, {1, 0, 3, 1, 60, 0},
                                                        {2, 0, 4, 1, 80, 0}, {2, 0, 5, 1, 100, 0}};

// Six stars without an advancement count as five.
inline int countedStars(const Lumar& lumar) { return lumar.grade == 6 && lumar.advanced == 0 ? 5 : lumar.grade; }
inline const AdvancementNeeds& needsOf(const Lumar& lumar) {
    return advancementNeeds[std::clamp(countedStars(lumar), firstAdvancing, 11) - firstAdvancing];
}

// What a decomposed Lumar becomes, by stars.
struct Yield {
    int credits, fragments, item6;
};
inline constexpr Yield yields[] = {{0, 0, 0}, {10, 0, 2}, {20, 0, 5}, {50, 10, 10}, {100, 25, 25}, {500, 250, 100}, {500, 250, 250}};
inline const Yield& yieldOf(int grade) { return yields[std::clamp(grade, 0, 6)]; }

}  // namespace server
