// Writes what the answers of races share, and ends a race for a runner.
#include "answers/race_blocks.h"

#include "answers/blocks.h"
#include "world/life.h"
#include "world/rankings.h"

#include <algorithm>

namespace server {

int finish(World& world, Account& account, Lumar& lumar, const Finished& f) {
    const std::int64_t block = blockOf(f.race);
    if (f.credits > 0) world.book(account, Credits, f.credits, "race prize");
    account.addItems(f.gift);
    account.figures.add(f.terms.raceClass, f.place);
    if (f.mode == 2) {
        const auto fromSyndicate = world.syndicates.race(account.id, f.terms.raceClass, f.place, f.credits, f.race);
        for (const Balance kind : {Gold, Credits, Coin}) {
            if (fromSyndicate[kind]) world.book(account, kind, fromSyndicate[kind], "syndicate");
        }
        account.inRegion[std::size_t(f.region)].add(f.terms.raceClass, f.place);
        if (account.block < block) {
            account.block = block;
            account.wins.assign(racesInBlock, '0');
            account.points = 0;
        }
        if (account.block == block) {          // a result may be fetched when the next block runs
            if (f.place == 1) account.wins[std::size_t(numberOf(f.race) - 1)] = '1';
            account.points += championPoints(f.terms.raceClass, f.place);
        }
    }
    lumar.career.add(f.mode, f.terms, f.place, f.credits, block);
    if (f.place == 1 && f.terms.raceClass != Ungraded) account.addTrophy(f.terms.group, f.terms.number);
    endRace(lumar, f.terms, f.method, f.place);
    if (f.mode != 2) return 0;
    // A season begins when the last race of the block before starts, which belongs to it therefore.
    const bool ofSeason = blockOf(f.race + 1) == account.progress.block;
    constexpr Task wins[] = {Task::WinG1, Task::WinG1, Task::WinG2, Task::WinG3};
    int mission = 0;
    if (f.place == 1 && f.terms.raceClass != International) mission = count(account, wins[f.terms.raceClass], 1, ofSeason);
    return mission | count(account, Task::Points, championPoints(f.terms.raceClass, f.place), ofSeason);
}

// Cubed, so that favourites stand out.
int betPoints(const Runner& runner) {
    const int tenth = runner.skill / 10;
    return std::max(tenth * tenth * tenth / 1000, 1);
}

std::string skillList(const Lumar& l, const RaceTerms& race) {
    std::string list;
    const auto add = [&](std::size_t number, int value) {
        list += std::to_string(number) + "/" + std::to_string(value) + "/";
    };
    for (std::size_t i = 0; i < l.ability.size(); ++i) add(i + 1, l.ability[i]);
    add(bandOf(race.distance) + 6, l.distance[bandOf(race.distance)]);
    add(race.dirt ? 11 : 10, race.dirt ? l.dirt : l.turf);
    if (race.rain) add(12, l.skill[0]);
    return list;
}

Strategy strategyIn(const Request& request) {
    return {int(request.number("method")), int(request.number("first 100 m")), int(request.number("last 800 m")),
            int(request.number("lane"))};
}

Record withLumar(int reason, const Lumar& lumar, std::time_t now) {
    Record reply = refusal(reason);
    addLumar(reply, lumar, now);
    return reply;
}

Record noActionPoints(int reason, const Account& account, std::time_t now) {
    Record reply = refusal(reason);
    addActionPoints(reply, account, now);
    return reply;
}

void addLifetime(Record& reply, const Account& account) {
    reply.add(account.figures.races());
    addFigures(reply, account.figures);
}

void addAbilities(Record& reply, const Lumar& l) {
    for (const int value : l.ability) reply.add(value);
    reply.add(l.turf, l.dirt, l.level());
    for (const int value : l.distance) reply.add(value);
}

void addSeason(Record& reply, const Lumar& l) {
    reply.add(l.career.block, l.career.pointsInBlock, l.career.inBlock.races());
    addFigures(reply, l.career.inBlock);
}

void addShape(Record& reply, const Runner& r) {
    const Lumar& l = r.lumar;
    const auto percent = [](int value) { return std::clamp(40 + value * 60 / 1100, 40, 100); };
    reply.add(l.level() / int(l.ability.size()), l.level());
    for (const int value : l.distance) reply.add(value);
    reply.add(l.condition(), l.condition());                               // fitness, training
    reply.add(percent(l.ability[2]), percent(l.ability[4]), percent(l.ability[3]));   // starting, cornering, control
    reply.add(r.method, 2 * r.method - 1);                                 // and the position that belongs to it
}

void addRanks(Record& reply, Context& context, const Account& account) {
    std::vector<std::pair<int, int>> ranks;
    for (const int event : runningEvents) {
        const auto standings = eventStandings(context.world, editionAt(event, context.now), context.now);
        if (const int rank = rankIn(standings, account.id)) ranks.emplace_back(event, rank);
    }
    reply.count(std::int64_t(ranks.size()));
    for (const auto& [event, rank] : ranks) reply.add(event, rank);
}

void addEventDates(Record& reply, std::time_t now) {
    reply.count(std::int64_t(std::size(runningEvents)));
    for (const int event : runningEvents) {
        const Edition current = editionAt(event, now);
        reply.add(event, secondsUntil(current.from, now), secondsUntil(current.to, now), 0);
    }
}

}  // namespace server
