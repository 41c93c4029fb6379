// Medals races, international races, the horse king, and the weather for coin.
#include "answers/blocks.h"
#include "answers/race_blocks.h"
#include "world/special_races.h"

#include <algorithm>

namespace server {
namespace {

constexpr int entriesOfAPlayer = 1, ratingOfTheGreat = 105;

void addMedalsRace(Record& reply, const MedalsRace& race, const MedalsState& state, std::time_t now) {
    reply.add(race.number, race.terms.group, race.terms.number, race.closes - now, state.entries, race.weather);
    reply.add(race.gold, race.wonGold[0], race.wonGold[1], race.wonGold[2]);
    reply.add(race.coin, race.wonCoin[0], race.wonCoin[1], race.wonCoin[2]);
    reply.add(race.points, race.wonCredits[0], race.wonCredits[1], race.wonCredits[2], state.status);
}

// The open races and the last ones before them, but only those in which something has happened since the client's stamp.
// That is a second old, since more may happen in the one that runs.
Record medalsRaces(Context& context, const Request& request, Account&) {
    constexpr int listed = 25, openAtOnce = 5;
    const std::string stamp = request.text("stamp");
    const std::time_t then = stamp.empty() ? 0 : dateOf(stamp);
    Record rows;
    int count = 0;
    const auto tell = [&](std::int64_t number) {
        const MedalsRace race(number);
        const MedalsState state = stateOf(context.world, race, context.now);
        if (race.opens <= then && state == stateOf(context.world, race, then)) return;
        addMedalsRace(rows, race, state, context.now);
        ++count;
    };
    // After a while those that the client knows as open are no longer among the last. Before race 0 there was none.
    const std::int64_t newest = newestMedalsRace(context.now), known = newestMedalsRace(then);
    const std::int64_t first = std::max<std::int64_t>(newest - listed, 0);
    const std::int64_t oldest = std::max<std::int64_t>(known - openAtOnce, 0);
    for (std::int64_t number = oldest; number <= known && number < first; ++number) tell(number);
    for (std::int64_t number = first; number <= newest; ++number) tell(number);
    return success().add(count ? dateText(context.now - 1) : "", "", entriesOfAPlayer).count(count).append(rows);
}

// In a medals race that hasn't been run yet.
bool isEntered(const World& world, const Account& account, const Lumar& lumar, std::time_t now) {
    return std::ranges::any_of(account.medals, [&](const MedalsEntry& entry) {
        return entry.lumar == lumar.id && stateOf(world, MedalsRace(entry.race), now).status == Open;
    });
}

Record enterMedalsRace(Context& context, const Request& request, Account& account) {
    const std::int64_t number = request.number("race");
    Lumar* lumar = account.lumar(request.number("Lumar"));
    const MedalsRace race(number);
    const MedalsState state = stateOf(context.world, race, context.now);
    const auto entry = std::ranges::find(account.medals, number, &MedalsEntry::race);
    if (!lumar) return refusal(9);                        // nobody rides her
    if (entry != account.medals.end() && entry->lumar == lumar->id) return withLumar(4, *lumar, context.now);
    if (entry != account.medals.end()) return refusal(10).add(entriesOfAPlayer);
    if (state.status == Raced) return refusal(2).add(state.entries);
    if (state.status != Open || number > newestMedalsRace(context.now)) return refusal(3).add(Cancelled);
    if (lumar->entered || isEntered(context.world, account, *lumar, context.now)) {
        return withLumar(5, *lumar, context.now);
    }
    if (!lumar->mayRace()) return withLumar(6, *lumar, context.now);
    const bool isGreat = lumar->rating() >= ratingOfTheGreat || lumar->medalsWins >= 3;
    const bool forTheGreat = race.terms.raceClass == G1 || race.terms.raceClass == International;
    if (isGreat != forTheGreat) return withLumar(forTheGreat ? 8 : 7, *lumar, context.now);
    if (account.balance[Gold] < race.gold) return tooLittle(account, Gold);
    if (account.balance[Coin] < race.coin) return tooLittle(account, Coin);
    if (!spendActionPoints(account, race.points, context.now)) return noActionPoints(44, account, context.now);
    context.world.book(account, Gold, -race.gold, "medals race entry");
    context.world.book(account, Coin, -race.coin, "medals race entry");
    account.medals.push_back({.race = number, .lumar = lumar->id, .date = context.now, .runner = *lumar});
    Record reply = success().add(account.balance[Coin], account.balance[Gold], 0);
    addActionPoints(reply, account, context.now);
    return reply.add(lumar->renamed, stateOf(context.world, race, context.now).entries);
}

// The runners' values are those of a race card; nobody has told them how to run.
void addMedalsRunner(Record& reply, const Runner& r) {
    const Lumar& l = r.lumar;
    const Figures& owners = r.ownerFigures;
    const Owner* owner = findOwner(r.owner);
    reply.add(r.number, l.id, r.owner, l.region, owner ? owner->portrait : 0, 0);   //  0
    reply.add(betPoints(r), r.stall, owner ? owner->room : 0, r.place, r.margin).text(r.ownerName);   //  6
    reply.zeros(12);                                                                // 12: silks
    reply.add(owners.wins[International], owners.wins[G1], owners.places[0]).text(l.name);   // 24
    reply.add(0, l.rating(), 4, "F", 0);                                            // 28: weight, age, sex
    reply.add(r.speed, r.speed - 30, l.condition(), r.reserve, r.lumar.distance[0]);   // 33
    reply.add(r.method, 2 * r.method - 1);                                          // 38
    for (std::size_t part = 0; part < l.outfit.size(); ++part) {                    // 40
        if (part != 2) reply.add(l.outfit[part]);                                   // the hair has one colour here
    }
    reply.add("", "");                                                              // 52: parents
    reply.add(l.career.all.wins[International], l.career.all.wins[G1], l.career.all.places[0]);
}

Record medalsCard(Context& context, const Request& request, Account&) {
    const MedalsRace race(request.number("race"));
    const MedalsStatus status = stateOf(context.world, race, context.now).status;
    if (status == Cancelled) return refusal(1);
    if (status == Open) return refusal(2);
    const Card card = cardOf(context.world, race);
    Record reply = success().add(race.terms.group, race.terms.number, race.weather, card.seed);
    reply.count(std::int64_t(card.runners.size()));
    for (const Runner& runner : card.runners) addMedalsRunner(reply, runner);
    return reply;
}

Record medalsResult(Context& context, const Request& request, Account& account) {
    const auto entry = std::ranges::find(account.medals, request.number("race"), &MedalsEntry::race);
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar || entry == account.medals.end() || entry->lumar != lumar->id) return refusal(2);
    const MedalsRace race(entry->race);
    const MedalsStatus status = stateOf(context.world, race, context.now).status;
    if (status != Raced) return refusal(1).add(status);
    const MedalsPrize won = settle(context.world, account, *entry);
    Card card = cardOf(context.world, race);
    std::ranges::sort(card.runners, {}, &Runner::place);
    const auto eachOfThree = [&](auto add) { std::for_each(card.runners.begin(), card.runners.begin() + 3, add); };
    Record reply = success().add(race.terms.group, race.terms.number, won.place);
    reply.add(won.coin, account.balance[Coin], won.gold, account.balance[Gold], won.credits, account.balance[Credits]);
    eachOfThree([&](const Runner& r) { reply.add(r.number); });                     //  9
    reply.zeros(3);                                                                 // 12: jockeys
    eachOfThree([&](const Runner& r) { reply.text(r.lumar.name); });
    eachOfThree([&](const Runner& r) { reply.text(r.ownerName); });
    reply.add(lumar->career.all.races(), lumar->racesAllowed()).zeros(8);           // 21
    const Figures& all = account.special.medals;
    for (const int wins : all.wins) reply.add(wins);                                // 31
    reply.add(all.places[0], all.places[1], all.places[2], all.places[3] + all.places[4]);
    reply.add(newGifts(account, context.now));                                      // 39
    addRanks(reply, context, account);
    return reply;
}

Record enterKing(Context& context, const Request& request, Account& account) {
    constexpr int price = 50;
    const Lumar* lumar = account.lumar(request.number("Lumar"));
    int& entries = account.special.kings[std::size_t(account.region)];
    if (!lumar || std::ranges::count(account.kings, lumar->id, &KingEntry::lumar)) return refusal(1);
    if (entries > 0 && !context.world.book(account, Coin, -price, "horse king entry")) {
        return refusal(2).add(account.balance[Coin]);
    }
    ++entries;
    account.kings.push_back({lumar->id, upcoming(context.now)});
    return success().add(account.balance[Coin], entries);
}

Record leaveKing(Context&, const Request& request, Account& account) {
    const std::int64_t lumar = request.number("Lumar");
    const auto isHers = [&](const KingEntry& entry) { return entry.lumar == lumar; };
    return std::erase_if(account.kings, isHers) ? success() : refusal(1);
}

Record showWeather(Context& context, const Request&, Account& account) {
    constexpr int price = 3;
    if (!context.world.book(account, Coin, -price, "weather")) return tooLittle(account, Coin);
    return success().add(account.balance[Coin], ++account.special.weatherViews[std::size_t(account.region)]);
}

Record enterInternational(Context& context, const Request& request, Account& account) {
    const Race race = raceOf(request.number("block"), int(request.number("race"))), next = upcoming(context.now);
    const Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return refusal(5);
    if (const InternationalEntry* hers = internationalOf(account, *lumar, context.now)) {
        return withLumar(hers->race == race ? 1 : 2, *lumar, context.now);
    }
    const auto others = std::ranges::find(account.internationals, race, &InternationalEntry::race);
    if (others != account.internationals.end()) {
        const Lumar* other = account.lumar(others->lumar);
        return refusal(3).text(other ? other->name : "").add("");
    }
    if (blockOf(race) > blockOf(next)) return refusal(41);
    if (blockOf(race) < blockOf(next) || numberOf(next) > lastRaceOfEntries) return refusal(5);
    if (!lumar->mayRace()) return withLumar(7, *lumar, context.now);
    if (lumar->rating() < ratingOfTheGreat) return withLumar(9, *lumar, context.now);
    if (request.number("fee") != internationalFee) return refusal(44);
    if (!context.world.book(account, Coin, -internationalFee, "international entry")) return tooLittle(account, Coin);
    account.internationals.push_back({race, lumar->id});
    return success().add(account.balance[Coin], 0, lumar->renamed, 0);              // no invitations, no mission
}

Record leaveInternational(Context& context, const Request& request, Account& account) {
    const Race race = raceOf(request.number("block"), int(request.number("race")));
    const Lumar* lumar = account.lumar(request.number("Lumar"));
    const auto entry = std::ranges::find_if(account.internationals, [&](const InternationalEntry& each) {
        return each.race == race && lumar && each.lumar == lumar->id;
    });
    if (entry == account.internationals.end()) return lumar ? withLumar(1, *lumar, context.now) : refusal(3);
    if (context.now >= startOf(raceOf(blockOf(race), firstInternational))) return refusal(2);
    account.internationals.erase(entry);
    return success();
}

constexpr Field block = parameter("block", 0, largest), medalsRace = parameter("race", 1, largest),
                room = parameter("room", 0, 9999), international = parameter("race", firstInternational, lastInternational);

}  // namespace

const Family specialRaceAnswers = {
    {"R07", Port::Race, enterKing, "vldufpknr", {lumarId}},
    {"R08", Port::Race, leaveKing, "vldfupknr", {lumarId}},
    {"R11", Port::Race, showWeather, "vldupkrrn", {block, parameter("race", 1, racesInBlock)}},
    {"R12", Port::Race, enterInternational, "vldupknR",
     {lumarId, block, international, room, parameter("fee", 0, largest)}},
    {"R13", Port::Race, leaveInternational, "vldupknR", {lumarId, block, international}},
    {"R14", Port::Record, medalsRaces, "vldxyr", {plain("stamp", 20)}},
    {"R15", Port::Race, enterMedalsRace, "vldupknR", {lumarId, medalsRace, room}},
    {"R16", Port::Race, medalsResult, "fvldupknR", {lumarId, medalsRace}},
    {"R17", Port::Race, medalsCard, "vlduprkn", {medalsRace}},
};

}  // namespace server
