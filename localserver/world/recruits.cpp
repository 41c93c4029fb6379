// Draws recruits.
#include "world/recruits.h"

#include "world/chance.h"

#include <algorithm>
#include <iterator>

namespace server {
namespace {

constexpr std::time_t week = 7 * day, firstMonday = 4 * day;   // 1970/01/05

std::time_t weekNumber(std::time_t now) { return (now - firstMonday) / week; }

constexpr int stars[] = {61, 62, 63, 64, 65, 66, 31, 29, 47};

}  // namespace

std::optional<Rarity> rarityOf(std::string_view name) {
    constexpr std::string_view names[] = {"N", "R", "SR", "SSR"};
    const auto found = std::ranges::find(names, name);
    if (found == std::end(names)) return std::nullopt;
    return Rarity(N + (found - names));
}

Rarity drawRarity(int ticket) {
    int roll = between(1, 1000);
    for (int rarity = SSR; rarity > N; --rarity) {
        roll -= tickets[ticket].odds[rarity - N];
        if (roll <= 0) return Rarity(rarity);
    }
    return N;
}

std::vector<int> featured(std::time_t now) {
    const std::size_t number = std::size_t(weekNumber(now));
    std::vector<int> chosen;
    for (std::size_t i = 0; i <= number % 3; ++i) chosen.push_back(stars[(number * 2 + i) % std::size(stars)]);
    return chosen;
}

Lumar newcomer(std::int64_t owner, Rarity rarity, int region, int character) {
    const int any = between(1, 500) * 5;
    const int number = any + (region ? region - 1 : between(0, 4));       // the number decides the region
    Lumar lumar = newLumar(owner, number, rarity, character);
    lumar.cardClass = rarity;
    lumar.advanced = 0;
    return lumar;
}

std::time_t weekEnd(std::time_t now) { return firstMonday + (weekNumber(now) + 1) * week; }

}  // namespace server
