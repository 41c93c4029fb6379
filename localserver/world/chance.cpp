// Fresh random numbers.
#include "world/chance.h"

#include <random>
#include <string_view>

namespace server {

static std::mt19937 chance{std::random_device{}()};

void seedChance(std::uint32_t seed) { chance.seed(seed); }

int between(int low, int high) { return std::uniform_int_distribution(low, high)(chance); }

std::string letters(int count) {
    constexpr std::string_view all = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnpqrstuvwxyz23456789";
    std::string text;
    while (int(text.size()) < count) text += all[std::size_t(between(0, int(all.size()) - 1))];
    return text;
}

}  // namespace server
