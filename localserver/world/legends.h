// Legends: Lumars who have won enough to be remembered. They have left the stable for good.
#pragma once
#include "world/lumar.h"

#include <cstdint>
#include <string>

namespace server {

struct Account;

struct Legend {
    std::int64_t id = 0;
    int region = 1, grade = 5;
    std::string name;
    int skin = 11, hair = 1111;               // codes of her outfit
    int international = 0, g1 = 0;            // races won
    int seasonCups = 0, worldCups = 0;        // titles
};
void columns(Row& row, Legend& legend);

inline constexpr int winsOfALegend = 3;       // of GI races
Legend legendOf(const Lumar& lumar);
void firstLegends(Account& account);          // of the years before the player came

}  // namespace server
