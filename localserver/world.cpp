// Accounts, ledger and Lumars.
#include "world.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <random>
#include <sstream>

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

// A believable Lumar: the better her card, the higher her values; her board partly trained. The same owner and number
// give the same one, so that players find their stable again when the server has been started anew.
Lumar makeLumar(std::int64_t id, std::int64_t owner, int number) {
    std::mt19937 dice(std::uint32_t(owner + number));
    const auto draw = [&](int low, int high) { return std::uniform_int_distribution(low, high)(dice); };
    Lumar lumar;
    lumar.id = id;
    lumar.region = number % 5 + 1;
    lumar.character = lumar.picture = number % 60 + 1;
    lumar.name = names[std::size_t(number) % std::size(names)];
    lumar.cardClass = number % 4 == 0 ? 6 : 5;
    lumar.grade = lumar.cardClass == 6 ? draw(6, 8) : draw(5, 6);
    for (std::size_t i = 0; i < lumar.ability.size(); ++i) {
        lumar.most[i] = draw(500, 700) + 60 * lumar.grade;
        lumar.ability[i] = lumar.most[i] * draw(45, 80) / 100;
    }
    for (int& aptitude : lumar.distance) aptitude = draw(40, 95);
    lumar.turf = draw(50, 100);
    lumar.dirt = draw(30, 90);
    lumar.races = draw(0, 12);
    lumar.wins = lumar.races ? draw(0, lumar.races / 2) : 0;
    for (int cell = 0; cell < 16; ++cell) lumar.board += char((draw(0, 3) ? '1' : 'A') + draw(0, 4));
    lumar.hair = draw(1, 3);
    lumar.skin = draw(1, 5);
    lumar.cloth = draw(1, 2);
    lumar.color1 = draw(1, 23);
    lumar.color2 = draw(1, 23);
    return lumar;
}

}  // namespace

// One account stands from the start, so that everybody can try a recovery.
World::World() { create(123'456'789, "Old Friend", {}).recoveryPassword = "lucky777"; }

// An account a line: id, balances, items, name.
void World::keepIn(const std::string& path) {
    file = path;
    std::ifstream in(file);
    for (std::string line, name; std::getline(in, line);) {
        std::istringstream fields(line);
        Account known;
        fields >> known.id;
        for (std::int64_t& balance : known.balance) fields >> balance;
        for (int& quantity : known.items) fields >> quantity;
        if (!std::getline(fields >> std::ws, name) || known.id < 1 || find(known.id)) continue;
        Account& account = create(known.id, name, {});
        account.password.clear();
        account.balance = known.balance;
        account.items = known.items;
    }
}

void World::save() const {
    if (file.empty()) return;
    const std::string fresh = file + ".new";
    std::ofstream out(fresh);
    for (const auto& [id, account] : accounts) {
        out << id;
        for (const std::int64_t balance : account.balance) out << ' ' << balance;
        for (const int quantity : account.items) out << ' ' << quantity;
        out << ' ' << account.name << '\n';
    }
    out.close();
    std::error_code error;
    if (out) std::filesystem::rename(fresh, file, error);
    if (!out || error) std::cerr << "localserver: can't write " << file << std::endl;
}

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
    for (int i = 0; i < 24; ++i) addLumar(account, int(id % 60) + i);
    return account;
}

const Lumar& World::addLumar(Account& account, int number) {
    account.stable.push_back(makeLumar(nextLumar++, account.id, number));
    return account.stable.back();
}

void World::renewLogin(Account& account) {
    account.loginCode = letters(12);
    account.lastNumber = 0;
    account.lastRequest.clear();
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
