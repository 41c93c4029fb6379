// What the answers of races of the timetable and of single races share.
#pragma once
#include "answers.h"

#include <ctime>
#include <string>

namespace server {

// Each race has a number of its own, which players keep for good, in 32 bits.
constexpr std::int64_t serverNumber(int region, Race race) { return region * 100'000'000LL + race; }

// A race that is over, for one of its runners.
struct Finished {
    RaceTerms terms;
    int mode;                                 // 1 single, 2 of the timetable
    int region;
    Race race;                                // the upcoming one for a single race
    int method, place, credits;
    std::string gift;                         // an item string with "/"
};
// Pays it and writes it down. She learns from it, and gets a new training board. 1 when a mission has moved.
int finish(World& world, Account& account, Lumar& lumar, const Finished& finished);

inline constexpr int careerOver = 37;         // a refusal: she has run all her races
int betPoints(const Runner& runner);          // the weight in the odds
std::string skillList(const Lumar& lumar, const RaceTerms& race);    // number and value of what counts there
Strategy strategyIn(const Request& request);
Record withLumar(int reason, const Lumar& lumar, std::time_t now);   // a refusal that brings her as she is
Record noActionPoints(int reason, const Account& account, std::time_t now);

void addLifetime(Record& reply, const Account& account);     // races, wins and places of the player: 10
void addAbilities(Record& reply, const Lumar& lumar);        // abilities, goings, level, aptitudes: 12
void addSeason(Record& reply, const Lumar& lumar);           // the current period: 12
void addShape(Record& reply, const Runner& runner);          // from the total level to the running style: 13
void addRanks(Record& reply, Context& context, const Account& account);   // the player's rank in each event
inline constexpr int noDate = -9999;
inline std::int64_t secondsUntil(std::time_t date, std::time_t now) {
    return date - now == noDate ? noDate + 1 : date - now;
}
void addEventDates(Record& reply, std::time_t now);          // a count, then event, start, end and group

}  // namespace server
