// Random numbers: fresh ones, and dice that always fall the same way for the same thing.
#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

namespace server {

// Each throw needs a statement of its own: which one of a call or a sum comes first is up to the compiler, and other dice
// make another world.
class Dice {
public:
    explicit Dice(std::initializer_list<std::int64_t> about) {
        for (const std::int64_t each : about) state = next() ^ (std::uint64_t(each) * 0x9E3779B97F4A7C15u);
        next();
    }
    int operator()(int low, int high) {
        return low >= high ? low : low + int(next() >> 33) % (high - low + 1);
    }

private:
    std::uint64_t next() {                    // splitmix
        std::uint64_t z = state += 0x9E3779B97F4A7C15u;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
        return z ^ (z >> 31);
    }
    std::uint64_t state = 0;
};

int between(int low, int high);               // chance
void seedChance(std::uint32_t seed);          // for tests: the same chances again
std::string letters(int count);               // for codes and passwords

// Of things, each with when it was last there: any of the few that have been away for longest, or for as long as these.
template <typename Time, typename Thing>
Thing longestAway(std::vector<std::pair<Time, Thing>> things, std::size_t few = 1) {
    std::ranges::sort(things, {}, &std::pair<Time, Thing>::first);
    const Time last = things[std::min(few, things.size()) - 1].first;
    std::erase_if(things, [&](const auto& each) { return each.first > last; });
    return things[std::size_t(between(0, int(things.size()) - 1))].second;
}

}  // namespace server
