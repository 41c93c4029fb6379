// Counts races and ranks those who ran.
#include "world/rankings.h"

#include <algorithm>
#include <array>
#include <map>
#include <tuple>

namespace server {
namespace {

struct Score {
    Figures figures;
    int points = 0, pointsInBlock = 0;
    void add(RaceClass raceClass, int place, bool thisBlock) {
        const int earned = championPoints(raceClass, place);
        figures.add(raceClass, place);
        points += earned;
        if (thisBlock) pointsInBlock += earned;
    }
};

// The other owners' scores. They follow from the races alone, so what has been counted once is kept.
struct Tally {
    Race to = 0;
    std::vector<Score> scores;                // by placeOf(), without the computer's
};

const MayGoOn toTheEnd = [] { return true; };

// Counted up to the last race, or as far as it may.
const Tally& tallyOf(Race from, Race to, const MayGoOn& mayGoOn = toTheEnd) {
    static std::map<std::pair<Race, Race>, Tally> kept;       // by where it begins, and the block that it has reached
    constexpr std::size_t most = 400;
    if (kept.size() > most) kept.clear();
    const auto key = std::pair(from, blockOf(to));
    const auto [found, isNew] = kept.try_emplace(key);
    Tally& tally = found->second;
    if (isNew || tally.to > to) {
        tally = {from, std::vector<Score>(placeOf(computer().stable.front()))};
        // One that reaches less far goes on.
        const auto before = found == kept.begin() ? kept.end() : std::prev(found);
        if (before != kept.end() && before->first.first == from && before->second.to <= to) {
            tally = before->second;
            for (Score& score : tally.scores) score.pointsInBlock = 0;
        }
    }
    std::vector<Entrant> field;
    for (; tally.to < to && mayGoOn(); ++tally.to) {
        const RaceClass raceClass = terms(tally.to).raceClass;
        for (int region = 1; region <= 5; ++region) {
            placesOf(region, tally.to, field);
            for (std::size_t i = 0; i < field.size(); ++i) {
                if (field[i].owner->id == 0) continue;
                tally.scores[placeOf(*field[i].lumar)].add(raceClass, int(i) + 1, blockOf(tally.to) == blockOf(to));
            }
        }
    }
    return tally;
}

void addTo(Standing& standing, const Score& score) {
    for (std::size_t i = 0; i < score.figures.wins.size(); ++i) standing.figures.wins[i] += score.figures.wins[i];
    for (std::size_t i = 0; i < score.figures.places.size(); ++i) standing.figures.places[i] += score.figures.places[i];
    standing.points += score.points;
    standing.pointsInBlock += score.pointsInBlock;
}

// What decides first, then what decides between equals.
std::array<int, 4> keyOf(const Standing& s, By by) {
    const auto& wins = s.figures.wins;
    switch (by) {
    case By::G1Wins: return {wins[G1], wins[G2], wins[G3], wins[International]};
    case By::G2Wins: return {wins[G2], wins[G3], wins[G1], wins[International]};
    default: return {s.points, wins[G1], wins[G2], wins[G3]};
    }
}

void rank(std::vector<Standing>& all, By by) {
    std::erase_if(all, [&](const Standing& s) { return keyOf(s, by) == std::array<int, 4>{}; });
    std::ranges::sort(all, [&](const Standing& a, const Standing& b) {
        const auto left = keyOf(a, by), right = keyOf(b, by);
        return left != right ? left > right : std::pair(a.user, a.lumar->id) < std::pair(b.user, b.lumar->id);
    });
}

}  // namespace

Standing standingOf(const Owner& owner) {
    Standing standing;
    standing.user = owner.id;
    standing.name = owner.name;
    standing.portrait = owner.portrait;
    standing.region = owner.region;
    standing.room = owner.room;
    return standing;
}

Standing standingOf(const Account& account) {
    Standing standing;
    standing.user = account.id;
    standing.name = account.name;
    standing.portrait = account.portrait;
    standing.region = account.region;
    standing.room = account.room;
    return standing;
}

namespace {

Standing standingOf(const World& world, const Syndicate& syndicate) {
    Standing standing = lifeOf(world, syndicate.leader().user, 0);
    standing.figures = {};
    standing.syndicate = &syndicate;
    standing.region = syndicate.region;
    return standing;
}

// Each with the best season, and with the points of the one that runs.
std::vector<Standing> bestSeasons(const World& world, Subject subject, Race from, Race to) {
    std::vector<Standing> all;
    for (Race season = from; season < to; season += racesInBlock) {
        for (const Standing& each : standings(world, subject, By::Points, season, std::min(season + racesInBlock, to))) {
            const auto known = std::ranges::find_if(all, [&](const Standing& other) {
                return std::tie(other.user, other.lumar, other.syndicate) == std::tie(each.user, each.lumar, each.syndicate);
            });
            if (known == all.end()) all.push_back(each);
            else if (each.points > known->points) *known = each;
            else known->pointsInBlock = each.pointsInBlock;
        }
    }
    rank(all, By::Points);
    return all;
}

}  // namespace

std::vector<Standing> standings(const World& world, Subject subject, By by, Race from, Race to) {
    if (by == By::BestSeason) return bestSeasons(world, subject, from, to);
    const Tally& tally = tallyOf(from, to);
    std::vector<Standing> all;
    for (const Owner& owner : owners()) {
        Standing trainer = standingOf(owner);
        for (const Lumar& lumar : owner.stable) {
            const Score& score = tally.scores[placeOf(lumar)];
            if (score.figures.races() == 0) continue;
            if (subject == Subject::Lumars) {
                all.push_back(standingOf(owner));
                all.back().lumar = &lumar;
                addTo(all.back(), score);
            }
            addTo(trainer, score);
        }
        if (subject != Subject::Lumars) all.push_back(trainer);
    }
    for (const auto& [id, account] : world.all()) {
        std::map<std::int64_t, Score> scores;                 // by Lumar, or all as one
        for (const Result& result : account.results) {
            if (result.race < from || result.race >= to) continue;
            scores[subject == Subject::Lumars ? result.lumar : 0].add(terms(result.race).raceClass, result.place,
                                                                      blockOf(result.race) == blockOf(to));
        }
        for (const auto& [lumarId, score] : scores) {
            const Lumar* lumar = subject == Subject::Lumars ? account.everLumar(lumarId) : &noLumar;
            if (!lumar) continue;
            all.push_back(standingOf(account));
            all.back().lumar = lumar;
            addTo(all.back(), score);
        }
    }
    if (subject == Subject::Syndicates) {
        std::vector<Standing> joined;
        for (const Syndicate& syndicate : world.syndicates.all()) {
            joined.push_back(standingOf(world, syndicate));
            for (const Standing& each : all) {
                if (syndicate.member(each.user)) addTo(joined.back(), {each.figures, each.points, each.pointsInBlock});
            }
        }
        all = std::move(joined);
    }
    rank(all, by);
    return all;
}

bool countRaces(const Edition& edition, std::time_t now, const MayGoOn& mayGoOn) {
    const Race to = std::min(edition.end(), upcoming(now));
    const Race atOnce = edition.event == 5 ? racesInBlock : to - edition.first();     // as they are ranked
    for (Race from = edition.first(); from < to; from += atOnce) {
        const Race end = std::min(from + atOnce, to);
        if (tallyOf(from, end, mayGoOn).to < end) return false;
    }
    return true;
}

std::vector<Standing> eventStandings(const World& world, const Edition& edition, std::time_t now) {
    const Race to = std::min(edition.end(), upcoming(now));
    switch (edition.event) {
    case 2: return standings(world, Subject::Trainers, By::G2Wins, edition.first(), to);
    case 3: return standings(world, Subject::Lumars, By::G2Wins, edition.first(), to);
    case 4: return standings(world, Subject::Trainers, By::G1Wins, edition.first(), to);
    default: return standings(world, Subject::Trainers, By::BestSeason, edition.first(), to);
    }
}

int rankIn(const std::vector<Standing>& standings, std::int64_t user) {
    const auto found = std::ranges::find(standings, user, &Standing::user);
    return found == standings.end() ? 0 : int(found - standings.begin()) + 1;
}

Standing lifeOf(const World& world, std::int64_t user, std::time_t now) {
    Standing standing;
    const auto account = world.all().find(user);
    if (account != world.all().end()) {
        standing = standingOf(account->second);
        standing.figures = account->second.figures;
    } else if (const Owner* owner = findOwner(user)) {
        standing = standingOf(*owner);
        standing.figures = lifetimeOf(*owner, now);
    }
    return standing;
}

std::vector<Standing> syndicateStandings(const World& world) {
    std::vector<Standing> all;
    for (const Syndicate& syndicate : world.syndicates.all()) {
        all.push_back(standingOf(world, syndicate));
        all.back().figures = syndicate.total(&Member::all).figures;
    }
    rank(all, By::G1Wins);
    return all;
}

std::vector<Standing> lifetimeStandings(const World& world, std::time_t now, int region) {
    std::vector<Standing> all;
    for (const Owner& owner : owners()) {
        if (region == 0 || owner.region == region) all.push_back(lifeOf(world, owner.id, now));
    }
    for (const auto& [id, account] : world.all()) {
        if (region == 0 || account.region == region) all.push_back(lifeOf(world, id, now));
    }
    rank(all, By::G1Wins);
    return all;
}

void winRaces(World& world, int races, std::time_t now) {
    for (auto& [id, account] : world.everybody()) {
        if (account.stable.empty()) continue;
        for (Race race = upcoming(now) - 1; race >= upcoming(now) - races; --race) {
            account.results.push_back({race, account.stable.front().id, 1});
            account.figures.add(terms(race).raceClass, 1);
            account.stable.front().career.add(2, terms(race), 1, 0, blockOf(race));
        }
    }
}

}  // namespace server
