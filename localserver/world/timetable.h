// The timetable: 70 races in each block of four hours, around the clock.
#pragma once
#include <algorithm>
#include <cstdint>
#include <ctime>

namespace server {

inline constexpr int racesInBlock = 70, raceSeconds = 205, blockSeconds = 4 * 60 * 60;
inline constexpr std::time_t day = 86'400;                  // seconds
inline constexpr std::time_t firstBlock = 1'584'748'800;    // 2020/03/21 00:00:00

// A race of the timetable, counted from its first one on. Players name it by its block and its number there.
using Race = std::int64_t;
constexpr Race raceOf(std::int64_t block, int number) { return block * racesInBlock + number - 1; }
constexpr std::int64_t blockOf(Race race) { return race / racesInBlock; }
constexpr int numberOf(Race race) { return int(race % racesInBlock) + 1; }
constexpr int groupOf(std::int64_t block) { return block % 5 == 0 ? 5 : int(block % 5); }   // which 70 races it runs

constexpr std::time_t startOf(Race race) {
    return firstBlock + blockOf(race) * blockSeconds + (numberOf(race) - 1) * raceSeconds;
}
// The next race to start.
constexpr Race upcoming(std::time_t now) {
    const std::time_t since = now - firstBlock;
    const int started = int(since % blockSeconds / raceSeconds) + 1;
    return since / blockSeconds * racesInBlock + (started < racesInBlock ? started : racesInBlock);
}

// The clock may be set back. What then lies beyond this was begun while it was further ahead, and doesn't hold any more:
// nothing that players begin is planned farther ahead.
constexpr std::time_t tomorrow(std::time_t now) { return now + day; }
constexpr void shorten(std::time_t& wait, std::time_t now) { wait = std::min(wait, tomorrow(now)); }

}  // namespace server
