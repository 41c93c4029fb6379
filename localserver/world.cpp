// Accounts, ledger and Lumars.
#include "world.h"

#include <algorithm>
#include <iostream>
#include <random>

namespace server {
namespace {

std::mt19937 chance{std::random_device{}()};

int between(int low, int high) { return std::uniform_int_distribution(low, high)(chance); }

std::string letters(int count) {
    constexpr std::string_view all = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnpqrstuvwxyz23456789";
    std::string text;
    while (int(text.size()) < count) text += all[std::size_t(between(0, int(all.size()) - 1))];
    return text;
}

constexpr const char* names[] = {"Silver Meadow", "Harbour Light",  "Paper Lantern", "Quick Ginger",  "Blue Thistle",
                                 "Morning Ferry", "Little Thunder", "Amber Waltz",   "Plum Blossom",  "Northern Kite",
                                 "Copper Bell",   "Velvet Storm",   "Sunday Parade", "Lucky Biscuit", "Snow Pepper",
                                 "Jade Whisper",  "River Song",     "Golden Acorn",  "Midnight Tram", "Crimson Sail",
                                 "Honey Comet",   "Dancing Fern",   "Bright Anchor", "Winter Peach"};

// A believable Lumar: the better her card, the higher her values; her board partly trained.
Lumar makeLumar(std::int64_t id, int number) {
    Lumar lumar;
    lumar.id = id;
    lumar.region = number % 5 + 1;
    lumar.character = lumar.picture = number % 60 + 1;
    lumar.name = names[std::size_t(number) % std::size(names)];
    lumar.cardClass = number % 4 == 0 ? 6 : 5;
    lumar.grade = lumar.cardClass == 6 ? between(6, 8) : between(5, 6);
    for (std::size_t i = 0; i < lumar.ability.size(); ++i) {
        lumar.most[i] = between(500, 700) + 60 * lumar.grade;
        lumar.ability[i] = lumar.most[i] * between(45, 80) / 100;
    }
    for (int& aptitude : lumar.distance) aptitude = between(40, 95);
    lumar.turf = between(50, 100);
    lumar.dirt = between(30, 90);
    lumar.races = between(0, 12);
    lumar.wins = lumar.races ? between(0, lumar.races / 2) : 0;
    for (int cell = 0; cell < 16; ++cell) lumar.board += char((between(0, 3) ? '1' : 'A') + between(0, 4));
    lumar.hair = between(1, 3);
    lumar.skin = between(1, 5);
    lumar.cloth = between(1, 2);
    lumar.color1 = between(1, 23);
    lumar.color2 = between(1, 23);
    return lumar;
}

}  // namespace

// One account stands from the start, so that everybody can try a recovery.
World::World() { create(123'456'789, "Old Friend", {}).recoveryPassword = "lucky777"; }

Account* World::find(std::int64_t id) {
    const auto found = accounts.find(id);
    return found == accounts.end() ? nullptr : &found->second;
}

Account* World::findByName(std::string_view name) {
    for (auto& [id, account] : accounts) {
        if (account.name == name) return &account;
    }
    return nullptr;
}

Account* World::findByLoginCode(std::string_view code) {
    for (auto& [id, account] : accounts) {
        if (!account.loginCode.empty() && account.loginCode == code) return &account;
    }
    return nullptr;
}

Account& World::create(std::int64_t id, std::string_view name, std::string_view password) {
    // Drawn, not counted: the next id in turn may belong to a player of an earlier run who hasn't come back yet.
    while (id == 0 || accounts.contains(id)) id = between(100'000'000, 999'999'999);
    Account& account = accounts[id];
    account.id = id;
    account.name = name;
    account.password = password.empty() ? letters(10) : password;
    for (const auto& [item, quantity] :
         {std::pair{1, 30}, {3, 12}, {4, 8}, {6, 40}, {8, 15}, {9, 6}, {10, 2}, {12, 3}, {15, 5}, {26, 22}}) {
        account.items[std::size_t(item)] = quantity;
    }
    const int first = between(0, 59);
    for (int i = 0; i < 24; ++i) addLumar(account, first + i);
    return account;
}

const Lumar& World::addLumar(Account& account, int number) {
    account.stable.push_back(makeLumar(nextLumar++, number));
    return account.stable.back();
}

void World::renewLogin(Account& account) {
    account.loginCode = letters(12);
    account.lastNumber = 0;
}

bool World::book(Account& account, Balance kind, std::int64_t amount, std::string_view why) {
    std::int64_t& balance = account.balance[kind];
    if (balance + amount < 0) return false;
    balance += amount;
    ledger.push_back({account.id, kind, amount, balance, std::string(why)});
    return true;
}

void World::printLedger() const {
    constexpr const char* kinds[] = {"gold", "credits", "coin"};
    for (const Entry& entry : ledger) {
        std::cout << "ledger " << entry.account << ' ' << kinds[entry.kind] << ' ' << entry.amount << " = "
                  << entry.after << ' ' << entry.why << '\n';
    }
}

}  // namespace server
