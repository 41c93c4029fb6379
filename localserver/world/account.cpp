// An account's columns and its action points.
#include "world/account.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace server {

void Account::addPassword(const std::string& fresh) {
    password = fresh;
    passwords.emplace_back().set(fresh);
}

bool Account::isPassword(const std::string& given) const {
    return given == password || std::ranges::any_of(passwords, [&](const Secret& each) { return each.is(given); });
}

Lumar* Account::lumar(std::int64_t wanted) {
    const auto found = std::ranges::find(stable, wanted, &Lumar::id);
    return found == stable.end() ? nullptr : &*found;
}

const Lumar* Account::everLumar(std::int64_t wanted) const {
    const auto now = std::ranges::find(stable, wanted, &Lumar::id);
    if (now != stable.end()) return &*now;
    const auto before = std::ranges::find(former, wanted, &Lumar::id);
    return before == former.end() ? nullptr : &*before;
}

void Account::dismiss(std::int64_t leaving) {
    const Lumar* her = lumar(leaving);
    if (her && std::ranges::count(results, leaving, &Result::lumar)) former.push_back({*her});
    std::erase_if(stable, [leaving](const Lumar& each) { return each.id == leaving; });
}

Run* Account::run(std::int64_t itsLumar, Race race) {
    const auto found = std::ranges::find_if(runs, [&](const Run& r) { return r.race == race && r.lumar == itsLumar; });
    return found == runs.end() ? nullptr : &*found;
}

Run* Account::runIn(int wantedRegion, Race race) {
    const auto isIt = [&](const Run& r) { return r.race == race && r.region == wantedRegion; };
    const auto found = std::ranges::find_if(runs, isIt);
    return found == runs.end() ? nullptr : &*found;
}

void Account::takeOver(const Lumar& lumar) {
    const Figures& past = lumar.career.all;
    for (std::size_t i = 0; i < past.wins.size(); ++i) figures.wins[i] += past.wins[i];
    for (std::size_t i = 0; i < past.places.size(); ++i) figures.places[i] += past.places[i];
    std::istringstream won(lumar.career.trophies);
    for (std::string race; std::getline(won, race, '~');) addTrophy(race[0] - '0', std::atoi(race.c_str() + 1));
}

void Account::addTrophy(int group, int number) {
    std::string& won = trophies[std::size_t(group)];
    for (std::size_t i = 0; i < won.size(); i += 2) {
        if ((won[i] - '0') * 10 + won[i + 1] - '0' == number) return;
    }
    won += {char('0' + number / 10), char('0' + number % 10)};
}

void Account::addItems(const std::string& gift) {
    std::istringstream in(gift);
    std::string count, item, quantity;
    std::getline(in, count, '/');
    while (std::getline(in, item, '/') && std::getline(in, quantity, '/')) {
        items[std::size_t(std::atoi(item.c_str()))] += std::atoi(quantity.c_str());
    }
}

void columns(Row& row, Account& a) {
    row(a.name, a.balance, a.items, a.actionsFull, a.region, a.room, a.freeRegions, a.stableSpaces, a.regions,
        a.portrait, a.portraitPoints, a.claimedMissions, a.earlyClaims, a.advertFrom, a.lumarsMade,
        a.block, a.wins, a.points, a.trophies,
        a.settledBets, a.recruits, a.limitedRecruits, a.figures, a.inRegion, a.newOnDevice, a.bets, a.language);
    a.region = std::clamp(a.region, 1, 5);                  // both are places in tables
    a.language = std::clamp(a.language, 1, 5);
}

int actionPoints(const Account& account, std::time_t now) {
    return int(std::clamp<Race>(mostActionPoints - (account.actionsFull - upcoming(now)), 0, mostActionPoints));
}

bool spendActionPoints(Account& account, int points, std::time_t now) {
    if (actionPoints(account, now) < points) return false;
    account.actionsFull = std::max(account.actionsFull, upcoming(now)) + points;
    return true;
}

}  // namespace server
