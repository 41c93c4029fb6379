// What syndicates do.
#include "world/syndicates.h"

#include "wire.h"
#include "world/chance.h"
#include "world/rankings.h"

#include <algorithm>
#include <sstream>
#include <unordered_map>

namespace server {
namespace {

// From level 0 on.
constexpr Rise rises[] = {
    {50, 1000, 0, 0},         {100, 2000, 0, 0},       {200, 3000, 100, 0},      {400, 4000, 200, 0},
    {600, 5000, 300, 0},      {800, 6000, 400, 0},     {1000, 8000, 500, 10},    {1200, 8000, 500, 20},
    {1400, 10000, 500, 30},   {1700, 10000, 500, 40},  {2000, 10000, 500, 50},   {2500, 15000, 700, 70},
    {3500, 15000, 700, 70},   {5000, 15000, 700, 70},  {7500, 20000, 1000, 100}, {10000, 20000, 1000, 100},
    {15000, 20000, 1000, 100}, {20000, 20000, 1000, 100}, {25000, 30000, 2000, 200}};

// Percents of the prize for the funds.
int shareOf(int position) { return position == Leader ? 3 : position == SubLeader ? 5 : position == Senior ? 8 : 12; }

void rise(Syndicate& syndicate) {
    const int wins = syndicate.total(&Member::all).figures.wins[G1];
    for (const Rise* next = riseFrom(syndicate.level); next && wins >= next->g1Wins; next = riseFrom(syndicate.level)) {
        ++syndicate.level;
        syndicate.funds[Gold] += next->gold;
        syndicate.funds[Credits] += next->credits;
        syndicate.funds[Coin] += next->coin;
    }
}

void tell(World& world, std::int64_t user, int Circle::*news) {
    if (Account* account = world.find(user)) ++(account->circle.*news);
}

}  // namespace

void Deeds::add(RaceClass raceClass, int place, bool scores) {
    figures.add(raceClass, place);
    if (scores) points += championPoints(raceClass, place);
}

void Deeds::add(const Deeds& others) {
    for (std::size_t i = 0; i < figures.wins.size(); ++i) figures.wins[i] += others.figures.wins[i];
    for (std::size_t i = 0; i < figures.places.size(); ++i) figures.places[i] += others.figures.places[i];
    points += others.points;
}

Member* Syndicate::member(std::int64_t user) {
    const auto found = std::ranges::find(members, user, &Member::user);
    return found == members.end() ? nullptr : &*found;
}

const Member& Syndicate::leader() const { return *std::ranges::max_element(members, {}, &Member::position); }

Deeds Syndicate::total(Deeds Member::*of) const {
    Deeds sum;
    for (const Member& member : members) sum.add(member.*of);
    return sum;
}

bool Syndicate::stake(std::int64_t credits, std::int64_t coin) {
    if (funds[Credits] < credits || funds[Coin] < coin) return false;
    funds[Credits] -= credits;
    funds[Coin] -= coin;
    return true;
}

const Rise* riseFrom(int level) { return level >= 0 && level < int(std::size(rises)) ? &rises[level] : nullptr; }

Syndicate* Syndicates::find(std::int64_t id) {
    const auto found = std::ranges::find(list, id, &Syndicate::id);
    return found == list.end() ? nullptr : &*found;
}

Syndicate* Syndicates::findByName(std::string_view name) {
    const auto found = std::ranges::find(list, name, &Syndicate::name);
    return found == list.end() ? nullptr : &*found;
}

Syndicate* Syndicates::of(std::int64_t user) {
    const auto found = std::ranges::find_if(list, [&](Syndicate& each) { return each.member(user) != nullptr; });
    return found == list.end() ? nullptr : &*found;
}

void Syndicates::join(Syndicate& syndicate, std::int64_t user, int position) {
    syndicate.members.push_back({.user = user, .position = position});
}

void Syndicates::leave(std::int64_t user) {
    Syndicate* syndicate = of(user);
    if (!syndicate) return;
    std::erase_if(syndicate->members, [&](const Member& member) { return member.user == user; });
    const auto isIt = [id = syndicate->id](const Syndicate& each) { return each.id == id; };
    if (syndicate->members.empty()) std::erase_if(list, isIt);
    else syndicate->member(syndicate->leader().user)->position = Leader;
}

void Syndicates::forgetApplications(std::int64_t user) {
    for (Syndicate& each : list) std::erase_if(each.applications, [&](const Application& a) { return a.user == user; });
}

Syndicate& Syndicates::found(std::string_view name, std::int64_t leader, int region, std::time_t now) {
    forgetApplications(leader);
    Syndicate& fresh = list.emplace_back();
    fresh.id = ++lastId;
    fresh.name = name;
    fresh.region = region;
    fresh.founded = now;
    fresh.block = blockOf(upcoming(now));
    join(fresh, leader, Leader);
    return fresh;
}

// Those that stand from the start: their owners have raced for them all their lives.
void Syndicates::begin(std::time_t now) {
    counted = upcoming(now);
    for (int id = 1; id < int(std::size(firstSyndicates)); ++id) {
        Syndicate& fresh = list.emplace_back();
        fresh.id = id;
        fresh.name = firstSyndicates[id].name;
        fresh.region = firstSyndicates[id].region;
        fresh.founded = firstBlock + id * day;
        fresh.block = blockOf(counted);
        constexpr int positions[] = {Leader, SubLeader, Senior, Senior};
        for (const Owner& owner : owners()) {
            if (owner.syndicate != id || fresh.members.size() >= 10) continue;
            const std::size_t number = fresh.members.size();
            join(fresh, owner.id, number < std::size(positions) ? positions[number] : PlainMember);
            Member& member = fresh.members.back();
            member.all.figures = lifetimeOf(owner, now);
            for (int& wins : member.all.figures.wins) wins /= 10;
            for (int& places : member.all.figures.places) places /= 10;
            member.in[Credits] = 20 * member.all.figures.places[0];
        }
        rise(fresh);
    }
}

std::array<std::int64_t, Balances> Syndicates::race(std::int64_t user, RaceClass raceClass, int place, int prize, Race race) {
    std::array<std::int64_t, Balances> change{};
    Syndicate* syndicate = of(user);
    if (!syndicate) return change;
    if (syndicate->block < blockOf(race)) {
        syndicate->block = blockOf(race);
        for (Member& each : syndicate->members) each.season = {};
    }
    Member& member = *syndicate->member(user);
    const bool scores = member.position != PlainMember, thisSeason = syndicate->block == blockOf(race);
    member.all.add(raceClass, place, scores);
    if (thisSeason) member.season.add(raceClass, place, scores);
    if (member.cupBlock == blockOf(race)) member.cup.add(raceClass, place, true);

    const std::int64_t share = prize * shareOf(member.position) / 100;
    syndicate->funds[Credits] += share;
    member.in[Credits] += share;
    change[Credits] -= share;
    const auto pay = [&](Balance kind, int amount) {
        if (syndicate->funds[kind] < amount) return;
        syndicate->funds[kind] -= amount;
        member.out[kind] += amount;
        change[kind] += amount;
    };
    const auto& wins = member.season.figures.wins;
    if (place == 1 && raceClass == International) pay(Gold, 2);
    if (place == 1 && thisSeason && raceClass == G1 && wins[G1] == 5) pay(Coin, 5);
    if (place == 1 && thisSeason && (raceClass == G2 || raceClass == G3) && wins[G2] + wins[G3] == 10) pay(Credits, 100);
    rise(*syndicate);
    return change;
}

// What a clock that was further ahead has left: its fights end now.
void Syndicates::forgetFuture(Syndicate& syndicate, std::time_t now) {
    const std::int64_t running = blockOf(upcoming(now)), last = blockOf(upcoming(tomorrow(now)));
    if (syndicate.block > last) syndicate.block = 0;
    shorten(syndicate.nextApplicant, now);
    for (Application& each : syndicate.applications) shorten(each.answer, now);
    for (Fight& fight : syndicate.fights) {
        shorten(fight.answer, now);
        if (fight.block > last) fight.block = running - 1;
    }
}

// The races of the other owners, those of the last half day at most.
void Syndicates::countRaces(std::time_t now) {
    const Race to = upcoming(now);
    std::vector<Entrant> field;
    for (counted = std::clamp(counted, to - 3 * racesInBlock, upcoming(tomorrow(now))); counted < to; ++counted) {
        const RaceTerms race = terms(counted);
        for (int region = 1; region <= 5; ++region) {
            placesOf(region, counted, field);
            for (int place = 1; place <= int(field.size()); ++place) {
                const std::int64_t owner = field[std::size_t(place - 1)].owner->id;
                if (owner) this->race(owner, race.raceClass, place, place <= 3 ? race.prize[place - 1] : 0, counted);
            }
        }
    }
}

void Syndicates::answerApplications(World& world, Syndicate& syndicate, std::time_t now) {
    for (const Application& each : std::vector(syndicate.applications)) {
        if (each.answer == 0 || now < each.answer) continue;
        std::erase_if(syndicate.applications, [&](const Application& a) { return a.user == each.user; });
        if (of(each.user) || int(syndicate.members.size()) >= syndicate.room()) continue;
        forgetApplications(each.user);
        join(syndicate, each.user);
        tell(world, each.user, &Circle::membership);
    }
}

// Owners come to players' syndicates: three at once to a new one, later one at a time. Those in none are asked first.
void Syndicates::bringApplicants(World& world, Syndicate& syndicate, std::time_t now) {
    constexpr int atFirst = 3;
    constexpr std::time_t later = 2 * 3600;
    if (!syndicate.open || now < syndicate.nextApplicant) return;
    int wanted = syndicate.nextApplicant == 0 ? atFirst : int(syndicate.applications.empty());
    syndicate.nextApplicant = now + later;
    const std::vector<Owner>& all = owners();
    const std::size_t first = std::size_t(Dice{syndicate.id, now / later}(0, int(all.size()) - 1));
    for (const bool free : {true, false}) {
        for (std::size_t i = 0; i < all.size() && wanted > 0; ++i) {
            const std::int64_t user = all[(first + i) % all.size()].id;
            const Syndicate* before = of(user);
            if (free ? before != nullptr : !before || before == &syndicate) continue;
            if (before && before->member(user)->position != PlainMember) continue;
            if (before && world.find(before->leader().user)) continue;      // nobody leaves a player's
            leave(user);
            syndicate.applications.push_back({user});
            for (const Member& member : syndicate.members) {
                if (member.position >= SubLeader) tell(world, member.user, &Circle::applications);
            }
            --wanted;
        }
    }
}

namespace {

std::vector<std::int64_t> team(const Syndicate& syndicate) {
    std::vector<std::int64_t> users;
    for (const Member& member : syndicate.members) {
        if (users.size() < mostFighters) users.push_back(member.user);
    }
    return users;
}

}  // namespace

void Syndicates::followFights(const World& world, Syndicate& syndicate, std::time_t now) {
    const std::int64_t block = blockOf(upcoming(now));
    const auto isOwners = [&](const Syndicate& each) { return findOwner(each.leader().user) != nullptr; };
    std::erase_if(syndicate.fights, [&](const Fight& fight) { return fight.over && fight.block + 1 < block; });
    // One of the others is always open to a fight in the next block.
    constexpr int credits = 1000;
    const bool challenges = isOwners(syndicate) && syndicate.id == block % 8 + 1 && syndicate.fights.empty();
    if (challenges && syndicate.stake(credits, 0)) {
        syndicate.fights.push_back({.block = block + 1, .credits = credits, .own = team(syndicate)});
    }
    for (Fight& fight : syndicate.fights) {
        if (fight.opponent == 0 && fight.answer && now >= fight.answer) {
            fight.answer = 0;
            const auto ready = std::ranges::find_if(list, [&](Syndicate& each) {
                return &each != &syndicate && isOwners(each) && each.stake(fight.credits, fight.coin);
            });
            if (ready != list.end()) {
                fight.opponent = ready->id;
                fight.others = team(*ready);
            }
        }
        if (!fight.over && fight.block < block) end(world, syndicate, fight);
    }
}

void Syndicates::end(const World& world, Syndicate& syndicate, Fight& fight) {
    fight.over = true;
    const auto ranked = standings(world, Subject::Trainers, By::Points, raceOf(fight.block, 1), raceOf(fight.block + 1, 1));
    const auto run = [&](Syndicate* side, const std::vector<std::int64_t>& runners) {
        int points = 0;
        for (const Standing& each : ranked) {
            Member* member = side && std::ranges::count(runners, each.user) ? side->member(each.user) : nullptr;
            if (!member) continue;
            member->fights.add({each.figures, each.points});
            points += each.points;
        }
        return points;
    };
    const auto pay = [&](Syndicate* side, int stakes) {
        if (!side) return;
        side->funds[Credits] += stakes * fight.credits;
        side->funds[Coin] += stakes * fight.coin;
    };
    Syndicate* opponent = find(fight.opponent);
    const int own = run(&syndicate, fight.own), theirs = run(opponent, fight.others);
    if (opponent && own != theirs) return pay(own > theirs ? &syndicate : opponent, 2);
    pay(&syndicate, 1);                       // everybody has the stake back
    pay(opponent, 1);
}

void Syndicates::goOn(World& world, std::time_t now) {
    if (list.empty()) begin(now);
    countRaces(now);
    std::vector<std::int64_t> ids;            // one may go while another is settled
    for (const Syndicate& each : list) ids.push_back(each.id);
    for (const std::int64_t id : ids) {
        Syndicate* each = find(id);
        if (!each) continue;
        forgetFuture(*each, now);
        answerApplications(world, *each, now);
        if (world.find(each->leader().user)) bringApplicants(world, *each, now);
        followFights(world, *each, now);
    }
}

void Syndicates::arrange(Account& account, int position, int members, std::time_t now) {
    if (!of(account.id)) found("Riders of " + account.name, account.id, account.region, now);
    const std::int64_t id = of(account.id)->id;
    std::vector<const Owner*> best;           // who have won enough to lead
    for (const Owner& owner : owners()) best.push_back(&owner);
    std::ranges::stable_sort(best, std::greater(), &Owner::activity);
    std::vector<int> positions;               // of the others
    if (position != Leader) positions.push_back(Leader);
    positions.insert(positions.end(), {SubLeader, Senior});
    positions.resize(std::size_t(std::clamp(members, 1, 10) - 1), PlainMember);
    for (std::size_t i = 0; i < positions.size(); ++i) leave(best[i]->id);
    Syndicate& syndicate = *find(id);
    syndicate.members.clear();
    join(syndicate, account.id, position);
    for (std::size_t i = 0; i < positions.size(); ++i) {
        join(syndicate, best[i]->id, positions[i]);
        for (int win = 0; win < 3; ++win) syndicate.members.back().all.add(G3, 1, false);
    }
    syndicate.funds.fill(10'000);
    syndicate.nextApplicant = now + day;
}

// The accounts file.

namespace {

void columns(Row& row, Deeds& deeds) {
    columns(row, deeds.figures);
    row(deeds.points);
}
void columns(Row& row, Syndicate& s) {
    row(s.name, s.notice, s.region, s.level, s.topTimes, s.founded, s.open, s.funds, s.nextApplicant, s.block);
}
void columns(Row& row, Member& m) {
    row(m.user, m.position, m.in, m.out, m.cupBlock);
    for (Deeds* deeds : {&m.all, &m.season, &m.cup, &m.fights}) columns(row, *deeds);
}
void columns(Row& row, Application& a) { row(a.user, a.answer); }
void columns(Row& row, Fight& f) {
    row(f.block, f.opponent, f.credits, f.coin, f.answer, f.over);
    for (auto* side : {&f.own, &f.others}) {
        std::int64_t count = std::int64_t(side->size());
        row(count);
        side->resize(std::size_t(std::clamp<std::int64_t>(count, 0, 100)));
        for (std::int64_t& user : *side) row(user);
    }
}

template <class Each>
void readInto(std::vector<Each>& rows, std::string_view line) {
    Row row(line);
    columns(row, rows.emplace_back());
}

}  // namespace

std::string Syndicates::write() {
    std::string text;
    const auto add = [&](const char* topic, std::int64_t id, auto& each) {
        Row row;
        columns(row, each);
        text.append(topic).append("\t" + std::to_string(id) + "\t").append(row.line()) += '\n';
    };
    for (Syndicate& each : list) {
        add("syndicate", each.id, each);
        for (Member& member : each.members) add("member", each.id, member);
        for (Application& application : each.applications) add("applicant", each.id, application);
        for (Fight& fight : each.fights) add("fight", each.id, fight);
    }
    return text + "counted\t" + std::to_string(counted) + "\t\n";
}

void Syndicates::read(const std::string& text) {
    std::istringstream in(text);
    for (std::string line; std::getline(in, line);) {
        const auto nameEnd = line.find('\t'), idEnd = line.find('\t', nameEnd + 1);
        if (nameEnd == line.npos || idEnd == line.npos) continue;
        const std::string_view whole = line, topic = whole.substr(0, nameEnd), rest = whole.substr(idEnd + 1);
        const std::int64_t id = std::atoll(line.c_str() + nameEnd);
        if (topic == "counted") counted = id;
        if (topic == "syndicate") {
            readInto(list, rest);
            list.back().id = id;
            lastId = std::max(lastId, id);
        }
        if (list.empty() || list.back().id != id) continue;
        if (topic == "member") readInto(list.back().members, rest);
        if (topic == "applicant") readInto(list.back().applications, rest);
        if (topic == "fight") readInto(list.back().fights, rest);
    }
    std::erase_if(list, [](const Syndicate& each) { return each.members.empty(); });
}

}  // namespace server
