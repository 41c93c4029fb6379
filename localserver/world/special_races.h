// Races that are entered for a fee of their own: medals races, the international ones, and the horse king's competition.
#pragma once
#include "world/races.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <vector>

namespace server {

class World;
struct Standing;

// Every 24 seconds a medals race opens, each time in the next region, and the other owners fill it within two minutes: so
// five are always open. A full one is run at once. To some of them too few come: they are cancelled when their time is
// over, and what an entry has cost goes back.
inline constexpr int medalsRunners = 12;
std::int64_t newestMedalsRace(std::time_t now);

struct MedalsRace {
    explicit MedalsRace(std::int64_t number);
    std::int64_t number;
    std::time_t opens, closes;
    RaceTerms terms;
    int weather;
    int gold = 0, coin = 0, points = 0;       // what an entry costs
    std::array<int, 3> wonGold{}, wonCoin{}, wonCredits{};   // by place
};

struct MedalsEntry {
    std::int64_t race = 0, lumar = 0;
    std::time_t date = 0;
    bool settled = false;                     // paid, or the fee returned
    Lumar runner;                             // as she was then
};
void columns(Row& row, MedalsEntry& entry);

enum MedalsStatus { Open = 1, Raced, Cancelled };
struct MedalsState {
    int entries = 0;
    MedalsStatus status = Open;
    bool operator==(const MedalsState&) const = default;
};
MedalsState stateOf(const World& world, const MedalsRace& race, std::time_t now);
Card cardOf(const World& world, const MedalsRace& race);      // once it is full

// What the player gets, paid the first time; all 0 after that.
struct MedalsPrize {
    int place = 0, gold = 0, coin = 0, credits = 0;
};
MedalsPrize settle(World& world, Account& account, MedalsEntry& entry);
// What time does with the entries: fees of cancelled races go back, prizes that nobody has fetched for a day are paid, and
// a letter tells of either. Old ones go after that, when everybody's are settled: a race needs all its entries.
void settleEntries(World& world, Account& account, std::time_t now);
void forgetEntries(Account& account, std::time_t now);

// The international races of a block are its races 61 to 64. Entries are taken until its race 30.
inline constexpr int firstInternational = 61, lastInternational = 64, lastRaceOfEntries = 30, internationalFee = 3;
struct InternationalEntry {
    Race race = 0;
    std::int64_t lumar = 0;
};
void columns(Row& row, InternationalEntry& entry);
const InternationalEntry* internationalOf(const Account& account, const Lumar& lumar, std::time_t now);   // still to be run
std::vector<Standing> internationalEntries(const World& world, int number, std::time_t now);

// The horse king's competition counts the points of her next 20 races.
struct KingEntry {
    std::int64_t lumar = 0;
    Race from = 0;
};
void columns(Row& row, KingEntry& entry);
std::vector<Standing> kingStandings(const World& world, std::time_t now);

// How often the player has taken part, by region or in all.
struct SpecialCounts {
    std::array<int, 6> weatherViews{}, kings{};
    Figures medals;
};
void columns(Row& row, SpecialCounts& counts);

}  // namespace server
