// Who did how well, for all rankings: owners and players, their Lumars, and the syndicates.
#pragma once
#include "world/events.h"
#include "world/world.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace server {

inline const Lumar noLumar{};

struct Standing {
    std::int64_t user = 0;
    std::string name;
    int portrait = 0, region = 1, room = 0;
    const Syndicate* syndicate = nullptr;     // in rankings of syndicates, whose leader is the user
    const Lumar* lumar = &noLumar;            // in rankings of Lumars: their owner's
    Figures figures;
    int points = 0, pointsInBlock = 0;        // champion points
};

Standing standingOf(const Owner& owner);      // without results
Standing standingOf(const Account& account);

enum class Subject { Trainers, Lumars, Syndicates };
enum class By { G1Wins, G2Wins, Points, BestSeason };   // a season: the points in one of the blocks alone

// All who ran in these races, the best first; those without a win or a point aren't ranked.
std::vector<Standing> standings(const World& world, Subject subject, By by, Race from, Race to);
// Counts the races of an edition, which takes long the first time. False when it may not go on before the last one; it goes
// on from there when it is asked again.
using MayGoOn = std::function<bool()>;
bool countRaces(const Edition& edition, std::time_t now, const MayGoOn& mayGoOn);
// The ranking of one of the running events, and the player's rank in it; 0 for none.
std::vector<Standing> eventStandings(const World& world, const Edition& edition, std::time_t now);
int rankIn(const std::vector<Standing>& standings, std::int64_t user);
// Any player or owner, with the figures of a lifetime; user 0: there is none of this id.
Standing lifeOf(const World& world, std::int64_t user, std::time_t now);
std::vector<Standing> syndicateStandings(const World& world);       // by what members have won for them
// By what they have won in their lives; in all regions or one.
std::vector<Standing> lifetimeStandings(const World& world, std::time_t now, int region = 0);

// For tests: every player's first Lumar has won the last races.
void winRaces(World& world, int races, std::time_t now);

}  // namespace server
