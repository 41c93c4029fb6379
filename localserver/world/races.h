// Races of the timetable and single ones: who runs, and how it ends.
#pragma once
#include "world/lumar.h"
#include "world/owners.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace server {

struct Account;

// What a player tells the jockey; 0: nothing.
struct Strategy {
    int method = 0, first100 = 0, last800 = 0, lane = 0;
    std::string digits() const;               // "" when nothing was told
};

// A Lumar's entry in a race of the timetable, and how it ended. Kept until all players who ran in it have fetched their
// result, and have had two days to watch it.
struct Run {
    Race race = 0;
    int region = 1;
    std::int64_t lumar = 0;
    Strategy strategy;
    bool closed = false;                      // entries are closed: from now on she runs as she was then
    int place = 0;                            // once it has been run
    std::time_t collected = 0;                // when the player fetched the result and was paid; 1: long ago
    int credits = 0;
    std::string gift;                         // an item string with "/"
    Lumar runner;
};
void columns(Row& row, Run& run);

// What a player did in a race of the timetable, kept for the rankings.
struct Result {
    Race race = 0;
    std::int64_t lumar = 0;
    int place = 0;
};
void columns(Row& row, Result& result);

struct Runner {
    std::int64_t owner = 0;
    std::string ownerName;
    Figures ownerFigures;
    int ownerTitles = 0;
    Lumar lumar;
    Strategy strategy;
    int number = 0, stall = 0, favourite = 0; // each 1 to the number of runners
    int place = 0, margin = 0;                // hundredths of a length, negative behind the winner
    int skill = 0;                            // for this race, whatever the jockey is told; the odds follow from it
    int method = 1, speed = 0, reserve = 0;
    std::array<int, 4> adjust{};
};

struct Card {
    RaceTerms terms;
    std::vector<Runner> runners;
    std::string seed, betSeed;
};

inline constexpr int daysOfReplays = 2;
inline constexpr Race farthestEntry = racesInBlock;          // from the upcoming race on

// Entries are closed 30 seconds before the race before this one starts.
constexpr std::time_t closesAt(Race race) { return startOf(race - 1) - 30; }
constexpr std::time_t forgottenAt(Race race) { return startOf(race) + daysOfReplays * day; }

int weather(int region, Race race);           // its number, from 1 on
bool rains(int region, Race race);
// The race as it runs, the same each time. Players' entries are those whose entries have closed.
Card cardOf(const std::map<std::int64_t, Account>& accounts, int region, Race race);
// A race of these alone; two numbers tell it from all others.
Card cardOf(const RaceTerms& terms, std::vector<Runner> runners, std::int64_t about, std::int64_t more);
Runner runnerOf(const Owner& owner, const Lumar& lumar, Race day);   // as she is on that day
Runner runnerOf(const Account& account, const Lumar& lumar);
// The same without players' entries, for counting many races: from the winner on. The field is reused.
struct Entrant {
    const Owner* owner;
    const Lumar* lumar;                       // before her first race
    int character, skill = 0;
};
void placesOf(int region, Race race, std::vector<Entrant>& field);
// A single race of this Lumar in the weather of that race, decided at once and never again. The others have so many
// percent of their abilities.
Card singleCard(const Account& account, const Lumar& lumar, const RaceTerms& terms, Race day, int others);
// What a strategy changes in how a runner runs.
void instruct(Runner& runner, const Strategy& strategy);

// What a winner gets beside the credits: fragments of the course's region. An item string with "/".
std::string raceGift(int region, RaceClass raceClass);

}  // namespace server
