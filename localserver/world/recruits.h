// Recruitment: who comes for which ticket, and the limited recruitment's Lumars of the week.
#pragma once
#include "world/lumar.h"

#include <ctime>
#include <optional>
#include <string_view>
#include <vector>

namespace server {

enum Rarity { N = 3, R, SR, SSR };            // card classes; an N is worth keeping to nobody
std::optional<Rarity> rarityOf(std::string_view name);

struct Ticket {
    int item;
    int odds[4];                              // of N, R, SR and SSR in a thousand
};
inline constexpr Ticket tickets[] = {{}, {8, {980, 15, 4, 1}}, {9, {745, 135, 110, 10}}, {10, {420, 400, 150, 30}}};
enum { LimitedTicket = 3 };
inline constexpr int featuredAfter = 100;     // limited recruits

Rarity drawRarity(int ticket);

// The week's characters, one, two or three of them by turns; a new week begins on Monday.
std::vector<int> featured(std::time_t now);
// A new Lumar without a past: of a region or (0) of any, or this character.
Lumar newcomer(std::int64_t owner, Rarity rarity, int region, int character = 0);
std::time_t weekEnd(std::time_t now);

}  // namespace server
