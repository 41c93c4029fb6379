// Races of the timetable: entries, cards, strategies and results.
#include "answers/blocks.h"
#include "answers/race_blocks.h"
#include "world/advancement.h"

#include <algorithm>

namespace server {
namespace {

Race raceIn(const Request& request) { return raceOf(request.number("block"), int(request.number("race"))); }

int entriesIn(const World& world, int region, Race race) {
    int entries = 0;
    for (const auto& [id, account] : world.all()) {
        entries += int(std::ranges::count_if(account.runs, [&](const Run& run) {
            return run.race == race && run.region == region;
        }));
    }
    return entries;
}

Record enter(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    const Race race = raceIn(request);
    const RaceTerms asked = terms(race);
    if (!lumar) return unknownLumar();
    if (lumar->entered) return withLumar(4, *lumar, context.now);
    if (!lumar->mayRace()) return withLumar(careerOver, *lumar, context.now);
    if (const Run* run = account.runIn(account.region, race)) return refusal(run->collected ? 5 : 3);   // over, or entered
    const bool full = entriesIn(context.world, account.region, race) >= asked.runners;
    if (full || context.now >= closesAt(race)) return refusal(5);
    if (race > upcoming(context.now) + farthestEntry) return refusal(41);
    if (!lumar->suits(asked)) return refusal(5);
    if (account.balance[Credits] < asked.fee) return refusal(42).add(account.balance[Credits]);
    if (!spendActionPoints(account, asked.points, context.now)) return noActionPoints(44, account, context.now);
    context.world.book(account, Credits, -asked.fee, "race entry");
    lumar->entered = race;
    account.runs.push_back({.race = race, .region = account.region, .lumar = lumar->id, .strategy = {}, .gift = {},
                            .runner = *lumar});
    Record reply = success().add(account.balance[Credits]);
    addActionPoints(reply, account, context.now);
    return reply.add(count(account, Task::Entry), 0);     // no tutorial
}

// Whoever ran in a race can watch it for as long as her run is kept.
bool isForgotten(const Context& context, Account& account, Race race) {
    return context.now > forgottenAt(race) && !account.runIn(account.region, race);
}

// A runner's 72 fields; before the race has started nobody knows how it ends.
void addRunner(Record& reply, const Runner& r, const RaceTerms& race, bool started) {
    const Lumar& l = r.lumar;
    const Figures &all = l.career.all, &owners = r.ownerFigures;
    reply.add(r.number, l.id, r.owner, betPoints(r), r.stall);                       //  0
    reply.add(started ? r.place : 0, started ? r.margin : 0);                       //  5
    for (const int value : r.adjust) reply.add(value);                              //  7
    reply.text(r.ownerName);                                                        // 11
    reply.add(owners.wins[International], owners.wins[G1], owners.places[0], owners.races(), r.ownerTitles);
    reply.text(l.name).add(l.rating(), all.races());                                // 17
    reply.add(r.speed, r.speed - 30, r.reserve);                                    // 20
    addShape(reply, r);                                                             // 23
    addOutfit(reply, l);                                                            // 36
    reply.add(l.lines(), skillList(l, race), 0);                                    // 51
    reply.add(all.wins[International], all.wins[G1], all.places[0], l.career.results);   // 54
    reply.add(r.favourite, l.region, l.picture, l.grade, l.cardClass, l.advanced);  // 58
    reply.add(0, 0, "").zeros(4);                                                   // 64: syndicate
    reply.add(r.strategy.digits());                                                 // 71
}

Record raceCard(Context& context, const Request& request, Account& account) {
    const Race race = raceIn(request);
    const int first = int(request.number("cursor"));
    if (isForgotten(context, account, race)) return refusal(4);
    if (context.now < closesAt(race)) return refusal(2);
    if (first == 0 && race != upcoming(context.now) && !spendActionPoints(account, 1, context.now)) {
        return noActionPoints(3, account, context.now);
    }
    const Card card = cardOf(context.world.all(), account.region, race);
    const bool started = context.now >= startOf(race);
    // As many runners as the page's length allows.
    constexpr int head = 700;
    std::vector<Record> rows;
    std::size_t length = 0;
    int next = first;
    for (; next < int(card.runners.size()); ++next) {
        Record row;
        addRunner(row, card.runners[std::size_t(next)], card.terms, started);
        length += row.data().size();
        if (!rows.empty() && std::int64_t(length) + head > request.number("page length")) break;
        rows.push_back(row);
    }
    Record reply = success().add(int(card.runners.size()), weather(account.region, race), 0, 0, card.betSeed);
    reply.add(started ? card.seed : "", serverNumber(account.region, race));        //  5
    reply.add(next < int(card.runners.size()) ? next : 0, numberOf(race));          //  7: the next page
    addActionPoints(reply, account, context.now);                                   //  9
    reply.add(account.circle.membership, account.circle.applications, account.circle.newRequests);   // 11: badges
    reply.add(0, newGifts(account, context.now));
    for (int kind = 1; kind <= 3; ++kind) reply.add(newLetters(account, kind));
    reply.zeros(2);
    reply.zeros(3).count(std::int64_t(rows.size()));                                // 21: pay-outs
    for (const Record& row : rows) reply.append(row);
    return reply;
}

Record startRace(Context& context, const Request& request, Account& account) {
    const Race race = raceIn(request);
    if (context.now < startOf(race)) return refusal(1);
    if (isForgotten(context, account, race)) return refusal(2);
    const Card card = cardOf(context.world.all(), account.region, race);
    Record reply = success().add(card.seed, 0, 0).count(std::int64_t(card.runners.size()));
    for (const Runner& r : card.runners) {
        reply.add(r.number, r.place, r.margin, r.speed, r.speed - 30, r.reserve);
        for (const int value : r.adjust) reply.add(value);
        reply.add(r.method, r.lumar.lines(), r.strategy.digits());
    }
    return reply;
}

Record raceResult(Context& context, const Request& request, Account& account) {
    const Race race = raceIn(request);
    Lumar* lumar = account.lumar(request.number("Lumar"));
    Run* run = account.run(request.number("Lumar"), race);
    if (!lumar || !run) {                                 // this server knows nothing of it
        if (lumar && lumar->entered == race) lumar->entered = 0;
        Record reply = refusal(3).add(account.balance[Coin], account.balance[Credits]);
        addActionPoints(reply, account, context.now);
        return reply;
    }
    if (context.now < startOf(race)) return refusal(1);
    const Card card = cardOf(context.world.all(), run->region, race);
    const auto own = std::ranges::find(card.runners, lumar->id, [](const Runner& r) { return r.lumar.id; });
    int mission = 0;
    if (!run->collected && own != card.runners.end()) {
        run->collected = context.now;
        run->credits = run->place <= 3 ? card.terms.prize[run->place - 1] : 0;
        run->gift = run->place == 1 ? raceGift(card.terms.region, card.terms.raceClass) : "";
        lumar->entered = 0;
        lumar->lastRun = race;
        mission = finish(context.world, account, *lumar,
                         {card.terms, 2, run->region, race, own->method, run->place, run->credits, run->gift});
    }
    Record reply = success().add(account.balance[Coin], account.balance[Credits]);
    addActionPoints(reply, account, context.now);                                   //  2
    reply.add(0, account.block, account.wins, account.points);                      //  4: the region's record
    addLifetime(reply, account);                                                    //  8
    reply.add(run->place, run->credits, 0, run->gift, 0);                           // 18
    reply.add(lumar->style);                                                        // 23
    addAbilities(reply, *lumar);                                                    // 24
    reply.add(lumar->condition(), lumar->condition());                              // 36
    for (const int value : lumar->skill) reply.add(value);                          // 38
    reply.add(lumar->boards, run->strategy.digits(), lumar->board);                 // 46
    reply.add(int(card.runners.size()), lumar->career.all.races());                 // 49
    addFigures(reply, lumar->career.all);                                           // 51
    reply.add(lumar->career.results, trophyList(*lumar));                           // 60
    addSeason(reply, *lumar);                                                       // 62
    if (request.number("rows") == 1) {
        reply.add("Y").count(std::int64_t(card.runners.size()));                    // 74
        for (const Runner& r : card.runners) {
            const Lumar& l = r.lumar;
            reply.add(r.number, r.owner, r.stall, r.place, r.margin).text(r.ownerName).text(l.name);
            reply.add(r.method, r.favourite, l.region, l.picture, l.grade, l.cardClass, l.advanced);
            reply.add(l.condition(), l.lines(), l.condition());
        }
    } else {
        reply.add("N");
    }
    reply.add(mission);
    addRanks(reply, context, account);
    return reply;
}

Record strategy(Context& context, const Request& request, Account& account) {
    constexpr int lastWord = 15, price = 5;               // seconds before the start; action points
    const Race race = raceIn(request);
    Run* run = account.runIn(account.region, race);
    if (context.now < closesAt(race)) return refusal(1);
    if (context.now > startOf(race) - lastWord) return refusal(2);
    if (!run) return refusal(3);
    if (!spendActionPoints(account, price, context.now)) return noActionPoints(4, account, context.now);
    run->strategy = strategyIn(request);
    Record reply = success();
    addActionPoints(reply, account, context.now);
    return reply;
}

// No bets are taken any more. Those of earlier days were 10 credits on the favourite to win.
constexpr int oldStake = 10;

Record placeBets(Context&, const Request& request, Account& account) {
    for (const char* pool : {"win", "place", "quinella", "quinella place", "forecast", "trifecta", "trio"}) {
        if (!request.text(pool).empty()) return refusal(2);
    }
    return success().add(account.balance[Credits], account.balance[Coin]).zeros(7);
}

Record settleBets(Context& context, const Request& request, Account& account) {
    const Race race = raceIn(request);
    if (context.now < startOf(race)) return refusal(1);
    if (account.settledBets.contains(int(race))) {
        return refusal(3).add(account.balance[Coin], account.balance[Credits], 0);
    }
    if (account.bets.erase(int(race)) == 0) return refusal(5);      // nothing was ever staked
    account.settledBets.insert(int(race));
    Card card = cardOf(context.world.all(), account.region, race);
    std::ranges::sort(card.runners, {}, &Runner::place);
    if (card.runners[0].favourite != 1) return refusal(5);
    int points = 0;
    for (const Runner& runner : card.runners) points += betPoints(runner);
    const int tenths = std::max(6 * points / betPoints(card.runners[0]), 11), won = oldStake * tenths / 10;
    context.world.book(account, Credits, won, "bet");
    Record reply = success().add(0, won, 0, 0, "0~");                               //  0
    reply.add(std::to_string(tenths / 10) + "." + std::to_string(tenths % 10)).zeros(10);   //  5: pay-outs
    reply.add(oldStake).zeros(10);                                                  // 16: stakes
    for (int i = 0; i < 3; ++i) reply.add(card.runners[std::size_t(i)].number);     // 27
    reply.zeros(3);                                                                 // 30: jockeys
    for (int i = 0; i < 3; ++i) reply.text(card.runners[std::size_t(i)].lumar.name);
    for (int i = 0; i < 3; ++i) reply.text(card.runners[std::size_t(i)].ownerName);
    reply.add(0);                                                                   // 39: no mission
    addRanks(reply, context, account);
    return reply;
}

// The weather and skill codes of 200 races, from the latest back. The client asks anew after 30 of them; those behind are
// for results that nobody has looked at yet.
Record nextRaces(Context& context, const Request&, Account& account) {
    constexpr int rows = 200, ahead = 30;
    Race race = upcoming(context.now) + ahead;
    Record reply = success().add(account.region).count(rows).add(blockOf(race), numberOf(race));
    for (int i = 0; i < rows; ++i, --race) {
        reply.add(std::to_string(weather(account.region, race)) + terms(race).skills);
    }
    return reply;
}

Record raceList(Context& context, const Request&, Account& account) {
    Record reply = success();
    reply.add(account.region).count(std::int64_t(std::size(championRows)));
    for (const auto& [type, grade, local, winner] : championRows) {
        reply.add(type, grade, local);
        for (int place = 0; place < 10; ++place) reply.add(winner >> place);
        reply.add(0, 1);
    }
    addEventDates(reply, context.now);
    std::string needs;                                    // what an advancement takes
    for (const AdvancementNeeds& n : advancementNeeds) {
        for (const int need : {n.same, n.fourStar, n.fiveStar, n.sixStar, n.item6, n.item7}) needs += std::to_string(need) + "/";
    }
    return reply.add(needs);
}

// The races won, by race group: their numbers with two digits, and how many.
Record trophies(Context&, const Request&, Account& account) {
    Record reply = success();
    for (int group = 1; group <= 5; ++group) {
        const std::string& won = account.trophies[std::size_t(group)];
        reply.add(won, int(won.size() / 2));
    }
    return reply;
}

constexpr Field block = parameter("block", 0, largest), race = parameter("race", 1, racesInBlock),
                server = parameter("server number", 0, largest);

}  // namespace

const Family raceAnswers = {
    {"E01", Port::Race, placeBets, "vldupRkn",
     {block, race, server, plain("win", 200), plain("place", 200), plain("quinella", 200), plain("quinella place", 200),
      plain("forecast", 200), plain("trifecta", 200), plain("trio", 200)}},
    {"E02", Port::Race, settleBets, "fvldupknR", {block, race, server}},
    {"R01", Port::Race, enter, "vldupknR", {lumarId, block, race}},
    {"R02", Port::Race, raceCard, "vldufprrrrknR",
     {block, race, server, parameter("room", -1, 9999), parameter("cursor", 0, 20), parameter("selection", 0, largest),
      parameter("page length", 4000, 4000)}},
    {"R03", Port::Race, startRace, "vfldupRk", {block, race, server, parameter("selection", 0, 0)}},
    {"R04", Port::Race, raceResult, "fvldupknR", {lumarId, block, race, parameter("rows", 0, 1)}},
    {"R05", Port::Race, strategy, "fvlduprrrrrrrkn",
     {block, race, server, parameter("method", 0, 4), parameter("first 100 m", 0, 2), parameter("last 800 m", 0, 2),
      parameter("lane", 0, 3)}},
    {"R09", Port::Record, raceList, "vflRdk", {parameter("list start", 1, 1)}},
    {"R10", Port::Record, nextRaces, "vldk"},
    {"U29", Port::Game, trophies, "vldupkn"},
};

}  // namespace server
