// Who enters the special races, and how they end.
#include "world/special_races.h"

#include "world/chance.h"
#include "world/rankings.h"
#include "world/world.h"

#include <algorithm>
#include <set>
#include <utility>

namespace server {
namespace {

constexpr int apart = 24, lasts = 120;        // seconds

// Someone who takes a place in a medals race.
struct Comer {
    std::time_t date;
    const Owner* owner;                       // or a player
    const Account* account;
    const Lumar* lumar;
};

// Players show another owner's Lumar as the one whose picture has her number, so those who come have the pictures 1 to
// 12.
struct Candidate {
    const Owner* owner;
    const Lumar* lumar;
};
const std::vector<Candidate>& withPicture(int picture) {
    static const auto byPicture = [] {
        std::array<std::vector<Candidate>, medalsRunners + 1> all;
        for (const Owner& owner : owners()) {
            for (const Lumar& lumar : owner.stable) {
                if (lumar.picture <= medalsRunners) all[std::size_t(lumar.picture)].push_back({&owner, &lumar});
            }
        }
        return all;
    }();
    return byPicture[std::size_t(picture)];
}

// All for whom there is room, in the order of their coming.
std::vector<Comer> comers(const World& world, const MedalsRace& race) {
    std::vector<Comer> all;
    for (const auto& [id, account] : world.all()) {
        for (const MedalsEntry& entry : account.medals) {
            if (entry.race == race.number) all.push_back({entry.date, nullptr, &account, &entry.runner});
        }
    }
    Dice draw{race.number, 21};
    const int usual = draw(1, 8) == 1 ? draw(5, 9) : medalsRunners;
    const int wanted = world.medalsOwners < 0 ? usual : world.medalsOwners, first = draw(1, medalsRunners);
    for (int i = 0; i < wanted; ++i) {
        std::vector<Candidate> candidates = withPicture((first + 5 * i) % medalsRunners + 1);   // each picture once
        const auto entered = [&](const Candidate& each) {
            return std::ranges::find(all, each.owner, &Comer::owner) != all.end();
        };
        std::erase_if(candidates, entered);
        if (std::ranges::any_of(candidates, [&](const Candidate& each) { return each.lumar->suits(race.terms); }))
            std::erase_if(candidates, [&](const Candidate& each) { return !each.lumar->suits(race.terms); });
        if (candidates.empty()) continue;
        const auto [owner, lumar] = candidates[std::size_t(draw(0, int(candidates.size()) - 1))];
        all.push_back({race.opens + 10 * (i + 1) - (i + 1 < medalsRunners ? draw(0, 5) : 0), owner, nullptr, lumar});
    }
    std::ranges::stable_sort(all, {}, &Comer::date);
    if (int(all.size()) > medalsRunners) all.resize(medalsRunners);
    return all;
}

// Every second one is a small race, so that there is always one for each Lumar.
RaceTerms termsOf(std::int64_t number) {
    Dice draw{number, 20};
    while (true) {
        const RaceTerms race = terms(int(number % 5) + 1, draw(1, racesInBlock));
        if ((race.raceClass == G2 || race.raceClass == G3) == (number % 2 == 0)) return race;
    }
}

template <class Trainer>
Standing entrant(const Trainer& trainer, const Lumar& lumar) {
    Standing standing = standingOf(trainer);
    standing.lumar = &lumar;
    return standing;
}

// One Lumar each of some of the owners, who enter in the course of so many races.
template <class Take>
void eachEntrant(std::int64_t about, int suits, int oneIn, Take take) {
    for (const Owner& owner : owners()) {
        Dice draw{owner.id, about, 22};
        if (draw(1, oneIn) != 1) continue;
        const Lumar& lumar = owner.stable[owner.stable.size() - 1 - std::size_t(draw(0, suits - 1))];
        take(owner, lumar, draw(1, lastRaceOfEntries));
    }
}

void sortByPoints(std::vector<Standing>& entries) {
    std::ranges::sort(entries, [](const Standing& a, const Standing& b) {
        return a.points != b.points ? a.points > b.points : a.lumar->id < b.lumar->id;
    });
}

// What these Lumars have done since a race, as the rankings count it.
void addScores(const World& world, std::vector<Standing>& entries, Race from, Race to) {
    for (const Standing& scored : standings(world, Subject::Lumars, By::Points, from, to)) {
        const auto entry = std::ranges::find(entries, scored.lumar->id, [](const Standing& s) { return s.lumar->id; });
        if (entry == entries.end()) continue;
        entry->figures = scored.figures;
        entry->points = scored.points;
    }
}

}  // namespace

std::int64_t newestMedalsRace(std::time_t now) { return (now - firstBlock) / apart; }

MedalsRace::MedalsRace(std::int64_t itsNumber)
    : number(itsNumber), opens(firstBlock + number * apart), closes(opens + lasts),
      terms(termsOf(number)),
      weather(server::weather(terms.group, upcoming(opens))) {
    struct Price {
        int gold, coin, points, wonCoin;
    };
    constexpr Price prices[] = {{50, 2, 10, 20}, {30, 1, 8, 10}, {20, 0, 5, 0}, {10, 0, 3, 0}};   // by class
    const Price& price = prices[terms.raceClass];
    gold = price.gold;
    coin = price.coin;
    points = price.points;
    wonGold = {6 * gold, 3 * gold, gold};
    wonCoin = {price.wonCoin, price.wonCoin / 2, price.wonCoin / 5};
    wonCredits = {terms.prize[0], terms.prize[1], terms.prize[2]};
}

void columns(Row& row, MedalsEntry& entry) {
    row(entry.race, entry.lumar, entry.date, entry.settled, entry.runner);
}

MedalsState stateOf(const World& world, const MedalsRace& race, std::time_t now) {
    const auto all = comers(world, race);
    const int entries = int(std::ranges::count_if(all, [&](const Comer& each) { return each.date <= now; }));
    return {entries, entries == medalsRunners ? Raced : now >= race.closes ? Cancelled : Open};
}

Card cardOf(const World& world, const MedalsRace& race) {
    std::vector<Runner> runners;
    for (const Comer& each : comers(world, race)) {
        runners.push_back(each.owner ? runnerOf(*each.owner, *each.lumar, upcoming(race.opens)) : runnerOf(*each.account, *each.lumar));
        if (each.owner) runners.back().ownerFigures = lifetimeOf(*each.owner, race.opens);
    }
    Card card = cardOf(race.terms, std::move(runners), 6, race.number);   // no region has this number
    std::set<int> numbers;
    for (int number = 1; number <= medalsRunners; ++number) numbers.insert(number);
    for (Runner& runner : card.runners) {
        if (findOwner(runner.owner)) numbers.erase(runner.number = runner.lumar.picture);
    }
    for (Runner& runner : card.runners) {                 // players take what is left
        if (!findOwner(runner.owner)) runner.number = numbers.extract(numbers.begin()).value();
    }
    return card;
}

MedalsPrize settle(World& world, Account& account, MedalsEntry& entry) {
    const MedalsRace race(entry.race);
    const Card card = cardOf(world, race);
    const auto own = std::ranges::find(card.runners, entry.lumar, [](const Runner& r) { return r.lumar.id; });
    MedalsPrize prize{.place = own == card.runners.end() ? 0 : own->place};
    if (std::exchange(entry.settled, true) || prize.place == 0) return prize;
    account.special.medals.add(race.terms.raceClass, prize.place);
    if (Lumar* lumar = account.lumar(entry.lumar)) {
        ++lumar->medalsRaces;
        lumar->medalsWins += prize.place == 1;
    }
    if (prize.place > 3) return prize;
    const std::size_t place = std::size_t(prize.place - 1);
    prize.gold = race.wonGold[place];
    prize.coin = race.wonCoin[place];
    prize.credits = race.wonCredits[place];
    world.book(account, Gold, prize.gold, "medals race prize");
    world.book(account, Coin, prize.coin, "medals race prize");
    world.book(account, Credits, prize.credits, "medals race prize");
    return prize;
}

void settleEntries(World& world, Account& account, std::time_t now) {
    for (MedalsEntry& entry : account.medals) {
        if (entry.settled) continue;
        const MedalsRace race(entry.race);
        const MedalsStatus status = stateOf(world, race, now).status;
        const std::string number = std::to_string(race.number);
        Letter letter;
        if (status == Cancelled || race.opens > tomorrow(now)) {
            entry.settled = true;
            world.book(account, Gold, race.gold, "medals race cancelled");
            world.book(account, Coin, race.coin, "medals race cancelled");
            account.actionsFull -= race.points;
            letter.date = std::min(race.closes, now);
            letter.title = keyedMessage("GoldChamp_CancelTitle");
            letter.body = keyedMessage("GoldChamp_Cancel", {entry.runner.name, number});
        } else if (status == Raced && now >= race.closes + day) {
            const MedalsPrize won = settle(world, account, entry);
            const std::string place = std::to_string(won.place);
            letter.date = race.closes + day;
            letter.title = keyedMessage("GoldChamp_LetterTitle", {place});
            letter.body = keyedMessage("GoldChamp_Letter", {entry.runner.name, number, place, std::to_string(won.gold),
                                                            std::to_string(won.credits), std::to_string(won.coin)});
        } else {
            continue;
        }
        addLetter(world, account, letter);
    }
}

void forgetEntries(Account& account, std::time_t now) {
    // All of a race at once: without one of them it would have fewer entries.
    const std::int64_t oldest = newestMedalsRace(now - daysOfReplays * day), newest = newestMedalsRace(tomorrow(now));
    std::erase_if(account.medals, [&](const MedalsEntry& entry) { return entry.race < oldest || entry.race > newest; });
    // These end with the block, and with the week.
    const Race block = raceOf(blockOf(upcoming(now)), 1), week = editionAt(3, now).first(), last = upcoming(tomorrow(now));
    std::erase_if(account.internationals, [&](const auto& entry) { return entry.race < block || entry.race > last; });
    std::erase_if(account.kings, [&](const auto& entry) { return entry.from < week || entry.from > last; });
}

void columns(Row& row, InternationalEntry& entry) { row(entry.race, entry.lumar); }

const InternationalEntry* internationalOf(const Account& account, const Lumar& lumar, std::time_t now) {
    const auto found = std::ranges::find_if(account.internationals, [&](const InternationalEntry& entry) {
        return entry.lumar == lumar.id && entry.race >= upcoming(now);
    });
    return found == account.internationals.end() ? nullptr : &*found;
}

std::vector<Standing> internationalEntries(const World& world, int number, std::time_t now) {
    const Race next = upcoming(now), race = raceOf(blockOf(next), number);
    std::vector<Standing> entries;
    eachEntrant(race, 4, 6, [&](const Owner& owner, const Lumar& lumar, int after) {
        if (numberOf(next) > after) entries.push_back(entrant(owner, lumar));
    });
    for (const auto& [id, account] : world.all()) {
        for (const InternationalEntry& entry : account.internationals) {
            const auto lumar = std::ranges::find(account.stable, entry.lumar, &Lumar::id);
            if (entry.race == race && lumar != account.stable.end()) entries.push_back(entrant(account, *lumar));
        }
    }
    addScores(world, entries, raceOf(blockOf(next), 1), next);
    sortByPoints(entries);
    return entries;
}

void columns(Row& row, KingEntry& entry) { row(entry.lumar, entry.from); }

std::vector<Standing> kingStandings(const World& world, std::time_t now) {
    constexpr std::size_t racesThatCount = 20;
    const Edition week = editionAt(3, now);
    std::vector<Standing> entries;
    eachEntrant(week.number, 12, 3, [&](const Owner& owner, const Lumar& lumar, int) {
        entries.push_back(entrant(owner, lumar));
    });
    addScores(world, entries, week.first(), upcoming(now));
    for (const auto& [id, account] : world.all()) {
        for (const KingEntry& entry : account.kings) {
            const auto lumar = std::ranges::find(account.stable, entry.lumar, &Lumar::id);
            if (lumar == account.stable.end()) continue;
            entries.push_back(entrant(account, *lumar));
            Standing& hers = entries.back();
            std::size_t races = 0;
            for (const Result& result : account.results) {
                if (result.lumar != entry.lumar || result.race < entry.from || ++races > racesThatCount) continue;
                hers.figures.add(terms(result.race).raceClass, result.place);
                hers.points += championPoints(terms(result.race).raceClass, result.place);
            }
        }
    }
    sortByPoints(entries);
    return entries;
}

void columns(Row& row, SpecialCounts& counts) {
    row(counts.weatherViews, counts.kings, counts.medals);
}

}  // namespace server
