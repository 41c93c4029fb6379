// Fills the field of a race and decides it.
#include "world/races.h"

#include "world/account.h"
#include "world/chance.h"
#include "world/life.h"

#include <algorithm>
#include <iterator>
#include <numeric>
#include <utility>

namespace server {
namespace {

// By its number, from 1 on: up to which draw it comes, and whether it rains. Fine days are the most.
struct Weather {
    int upTo;
    bool rains;
};
constexpr Weather weathers[] = {{5, false}, {7, false}, {9, true}, {10, true}};

// How well she does in such a race: the abilities that it asks for, how it suits her, and her condition.
int skillFor(const Lumar& l, int condition, const RaceTerms& race, int method) {
    constexpr int weights[][5] = {{40, 10, 25, 10, 15}, {35, 15, 20, 15, 15}, {25, 25, 10, 25, 15}, {15, 30, 5, 35, 15}};
    int skill = 0;
    for (std::size_t i = 0; i < l.ability.size(); ++i) skill += l.ability[i] * weights[bandOf(race.distance)][i];
    skill = skill / 100 * (600 + suitability(l, race, method) * 4 / 10) / 1000;
    return std::max(skill * (950 + condition / 2) / 1000, 1);
}

// To go forward suits short races, to wait suits long ones. Each order that does helps a little; the others do no harm.
int suitingOrders(const Strategy& told, int distance) {
    const int suits = distance <= 1600 ? 1 : 2;
    return (told.first100 == suits) + (told.last800 == suits);
}

// Who of the other owners has a Lumar for a race of the programme, one each, and the computer's.
struct Candidates {
    bool known = false;
    std::vector<Entrant> owners, computers;
};

bool enters(const Lumar& lumar, const RaceTerms& race) {
    // Small races are left to small stars, though greater ones may enter, too.
    const int most = race.raceClass == G3 ? 6 : race.raceClass == G2 ? 8 : 10;
    return lumar.grade <= most && lumar.suits(race);
}

const Candidates& candidates(const RaceTerms& race) {
    static std::array<Candidates, 5 * racesInBlock> byRace;
    Candidates& found = byRace[std::size_t((race.group - 1) * racesInBlock + race.number - 1)];
    if (std::exchange(found.known, true)) return found;
    for (const Owner& owner : owners()) {
        std::vector<const Lumar*> suited;
        for (const Lumar& lumar : owner.stable) {
            if (enters(lumar, race)) suited.push_back(&lumar);
        }
        Dice draw{owner.id, race.group, race.number};
        if (!suited.empty() && draw(1, 100) <= owner.activity) {
            const Lumar* her = suited[std::size_t(draw(0, int(suited.size()) - 1))];
            found.owners.push_back({&owner, her, her->character});
        }
    }
    for (const Lumar& lumar : computer().stable) {
        if (enters(lumar, race)) found.computers.push_back({&computer(), &lumar, lumar.character});
    }
    return found;
}

// Three to six owners run, the rest is the computer's. No character runs twice.
void drawField(const RaceTerms& race, Dice draw, std::vector<Entrant>& field) {
    const Candidates& from = candidates(race);
    const int owners = draw(3, 6);
    field.clear();
    const auto take = [&](const std::vector<Entrant>& pool, int upTo) {
        if (pool.empty()) return;
        for (int tries = 0; int(field.size()) < upTo && tries < 500; ++tries) {
            const Entrant& next = pool[std::size_t(draw(0, int(pool.size()) - 1))];
            const auto same = [&](const Entrant& each) { return each.character == next.character; };
            if (std::ranges::none_of(field, same)) field.push_back(next);
        }
    };
    take(from.owners, owners);
    take(from.computers, race.runners);
}

// How well it goes this time: the skill and, in thousandths of it, luck and the form of another owner's stable, which
// changes with the weeks. Now and then one has the day of her life, so that outsiders win, too. Each runner's luck is her
// own: one more entry leaves the others' order as it was.
int performance(int skill, std::int64_t about, std::int64_t more, const Lumar& lumar) {
    constexpr int luck = 150, bestForm = 80, greatDay = 550, greatDays = 6;   // one in so many
    constexpr Race racesOfForm = 10 * 6 * racesInBlock;
    const std::int64_t stable = lumar.id / lumarsOfOwner;
    const int form = findOwner(stable) ? Dice{stable, more / racesOfForm}(-bestForm, bestForm) : 0;
    Dice hers{about, more, lumar.id};
    int day = hers(-luck, luck);
    if (hers(1, greatDays) == 1) day += greatDay;
    return skill * (1000 + form + day) / 100;
}

// The free places of the field go to others, as they are on that day: first to those who aren't in it already.
void fill(std::vector<Runner>& runners, const RaceTerms& race, Race day, Dice draw) {
    std::vector<Entrant> others;
    drawField(race, draw, others);
    const auto players = std::vector(runners);
    std::stable_partition(others.begin(), others.end(), [&](const Entrant& other) {
        return std::ranges::none_of(players, [&](const Runner& r) { return r.lumar.character == other.lumar->character; });
    });
    for (const Entrant& other : others) {
        if (int(runners.size()) < race.runners) runners.push_back(runnerOf(*other.owner, *other.lumar, day));
    }
}

std::string digits(int count, Dice draw) {
    std::string text;
    while (int(text.size()) < count) text += char(draw('0', '9'));
    return text;
}

// 1 to count, each once.
std::vector<int> shuffled(int count, Dice& draw) {
    std::vector<int> numbers(std::size_t(count), 0);
    std::iota(numbers.begin(), numbers.end(), 1);
    for (int i = count - 1; i > 0; --i) std::swap(numbers[std::size_t(i)], numbers[std::size_t(draw(0, i))]);
    return numbers;
}

using Order = std::vector<std::pair<int, Runner*>>;

// Whoever has a place already has run and been paid for it: she keeps it, whatever rules have changed since.
void keepPlaces(Order& order) {
    const auto placeOf = [](const auto& each) { return each.second->place; };
    const auto ran = std::ranges::stable_partition(order, [](int place) { return place < 1; }, placeOf);
    std::ranges::sort(ran, {}, placeOf);
    for (auto her = ran.begin(); her != ran.end(); ++her) {
        const auto before = std::min<std::ptrdiff_t>(placeOf(*her) - 1, her - order.begin());
        std::rotate(order.begin() + before, her, her + 1);
    }
}

// Numbers, stalls, favourites and the order at the finish.
void decide(Card& card, std::int64_t about, std::int64_t more) {
    Dice draw{about, more, 1};
    const int count = int(card.runners.size());
    const std::vector<int> numbers = shuffled(count, draw), stalls = shuffled(count, draw);
    Order bySkill, byResult;
    for (std::size_t i = 0; i < card.runners.size(); ++i) {
        Runner& runner = card.runners[i];
        runner.number = numbers[i];
        runner.stall = stalls[i];
        Dice hers{about, more, runner.lumar.id, 5};
        const int speed = hers(0, 3), reserve = hers(0, 50);
        runner.adjust = {hers(130, 150), hers(130, 150), hers(130, 150), hers(1, 3)};
        runner.method = runner.lumar.style;
        const int condition = runner.lumar.condition();
        runner.skill = skillFor(runner.lumar, condition, card.terms, runner.method);
        instruct(runner, runner.strategy);
        int instructed = skillFor(runner.lumar, condition, card.terms, runner.method);
        instructed += instructed * suitingOrders(runner.strategy, card.terms.distance) / 50;
        runner.speed = 970 + std::clamp((instructed - 400) / 60, 0, 12) + speed;
        runner.reserve = 600 + std::clamp((instructed - 400) / 5, 0, 150) + reserve;
        bySkill.emplace_back(-runner.skill, &runner);
        byResult.emplace_back(-performance(instructed, about, more, runner.lumar), &runner);
    }
    const auto first = [](const auto& a, const auto& b) {
        return std::pair(a.first, a.second->lumar.id) < std::pair(b.first, b.second->lumar.id);
    };
    std::ranges::sort(bySkill, first);
    std::ranges::sort(byResult, first);
    keepPlaces(byResult);
    for (std::size_t i = 0; i < bySkill.size(); ++i) bySkill[i].second->favourite = int(i) + 1;
    for (std::size_t i = 0; i < byResult.size(); ++i) {
        Runner& runner = *byResult[i].second;
        runner.place = int(i) + 1;
        const int behind = i ? (byResult[i].first - byResult[i - 1].first) / 4 : 0;
        runner.margin = i ? byResult[i - 1].second->margin - std::clamp(behind, 10, 200) : 0;
    }
    card.seed = digits(200, Dice{about, more, 2});
    card.betSeed = digits(200, Dice{about, more, 3});
}

}  // namespace

std::string Strategy::digits() const {
    if (method == 0 && first100 == 0 && last800 == 0 && lane == 0) return {};
    return std::to_string(method) + std::to_string(first100) + std::to_string(last800) + std::to_string(lane);
}

void columns(Row& row, Run& run) {
    Strategy& told = run.strategy;
    bool isCollected = run.collected != 0;                 // all that older files tell of it
    row(run.race, run.region, run.lumar, told.method, told.first100, told.last800, told.lane, run.closed, isCollected,
        run.place, run.credits, run.gift, run.runner, run.collected);
    if (isCollected && run.collected == 0) run.collected = 1;
}

void columns(Row& row, Result& result) { row(result.race, result.lumar, result.place); }

int weather(int region, Race race) {
    const int drawn = Dice{region, race / 15, 4}(1, std::rbegin(weathers)->upTo);   // it changes every 15 races or so
    return int(std::ranges::lower_bound(weathers, drawn, {}, &Weather::upTo) - weathers) + 1;
}

bool rains(int region, Race race) { return weathers[weather(region, race) - 1].rains; }

void instruct(Runner& runner, const Strategy& strategy) {
    if (strategy.method) runner.method = strategy.method;
    // So far below her top speed she is held: 1 sends her forward, 2 lets her wait. Nobody else draws as much or as little.
    if (strategy.first100) runner.adjust[0] = strategy.first100 == 1 ? 120 : 160;
    if (strategy.last800) runner.adjust[2] = strategy.last800 == 1 ? 120 : 160;
    if (strategy.lane) runner.adjust[3] = strategy.lane;
}

Runner runnerOf(const Owner& owner, const Lumar& lumar, Race day) {
    Runner runner;
    runner.owner = owner.id;
    runner.ownerName = owner.name;
    runner.ownerFigures = owner.figures;
    runner.ownerTitles = owner.topLumars;
    runner.lumar = asOf(lumar, day).lumar;
    return runner;
}

Runner runnerOf(const Account& account, const Lumar& lumar) {
    Runner runner;
    runner.owner = account.id;
    runner.ownerName = account.name;
    runner.ownerFigures = account.figures;
    runner.lumar = lumar;
    return runner;
}

Card cardOf(const std::map<std::int64_t, Account>& accounts, int region, Race race) {
    Card card{.terms = terms(race), .runners = {}, .seed = {}, .betSeed = {}};
    for (const auto& [id, account] : accounts) {
        for (const Run& run : account.runs) {
            if (run.race != race || run.region != region || !run.closed) continue;
            card.runners.push_back(runnerOf(account, run.runner));
            card.runners.back().strategy = run.strategy;
            card.runners.back().place = run.place;
        }
    }
    card.terms.rain = rains(region, race);
    fill(card.runners, card.terms, race, Dice{region, race});
    for (Runner& runner : card.runners) {
        if (const Owner* owner = findOwner(runner.owner)) runner.ownerFigures = lifetimeOf(*owner, startOf(race));
    }
    decide(card, region, race);
    return card;
}

Card cardOf(const RaceTerms& race, std::vector<Runner> runners, std::int64_t about, std::int64_t more) {
    Card card{.terms = race, .runners = std::move(runners), .seed = {}, .betSeed = {}};
    decide(card, about, more);
    return card;
}

Card singleCard(const Account& account, const Lumar& lumar, const RaceTerms& race, Race day, int others) {
    const int now = between(1, 1'000'000'000);
    Card card{.terms = race, .runners = {runnerOf(account, lumar)}, .seed = {}, .betSeed = {}};
    card.terms.rain = rains(account.region, day);
    fill(card.runners, race, day, Dice{now});
    for (std::size_t i = 1; i < card.runners.size(); ++i) {
        for (int& ability : card.runners[i].lumar.ability) ability = ability * others / 100;
    }
    decide(card, now, 0);
    return card;
}

void placesOf(int region, Race race, std::vector<Entrant>& field) {
    RaceTerms today = terms(race);
    today.rain = rains(region, race);
    drawField(today, Dice{region, race}, field);
    for (Entrant& each : field) {
        const auto& [runner, condition] = asOf(*each.lumar, race);
        each.skill = -performance(skillFor(runner, condition, today, runner.style), region, race, runner);
    }
    std::ranges::sort(field, [](const Entrant& a, const Entrant& b) {
        return a.skill != b.skill ? a.skill < b.skill : a.lumar->id < b.lumar->id;
    });
}

std::string raceGift(int region, RaceClass raceClass) {
    const int fourStars = fourStarFragments(region), fiveStars = fourStars - 6;
    switch (raceClass) {
    case G3: return "1/" + std::to_string(fourStars) + "/1/";
    case G2: return "1/" + std::to_string(fourStars) + "/2/";
    case G1: return "2/" + std::to_string(fourStars) + "/3/" + std::to_string(fiveStars) + "/1/";
    default: return "2/" + std::to_string(fiveStars) + "/3/9/1/";
    }
}

}  // namespace server
