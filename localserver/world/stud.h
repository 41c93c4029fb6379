// The stud farm: sires, dams and their foals, and where every Lumar comes from.
#pragma once
#include "world/lumar.h"
#include "world/row.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <map>
#include <string>
#include <vector>

namespace server {

struct Account;

// What a pedigree tells of a Lumar. Id 0: a foal, who gets hers in the stable.
struct Kin {
    std::int64_t id = 0;
    std::string name;
    int region = 1, character = 1, grade = 5, cardClass = 5;
    std::string strengths;                    // the skills that she passes on, a digit each

    Kin() = default;
    explicit Kin(const Lumar& lumar);
};
void columns(Row& row, Kin& kin);

// A row of the stud farm: who has an id breeds, who has none yet is a foal.
struct Breeder {
    enum Role { Dam = 1, Sire };

    std::int64_t row = 0;
    Lumar lumar;
    Role role = Dam;
    int births = 0, mostBirths = 0;
    Kin father, mother;                       // of a foal
    std::time_t grownFrom = 0;                // when a foal may join the stable

    bool isFoal() const { return lumar.id == 0; }
};
void columns(Row& row, Breeder& breeder);

struct Stud {
    bool opened = false;                      // what a new player finds there has come
    int spaces = 10, cards = 20;              // breeding cards: winners of GI races bring them
    int rowsMade = 0;                         // numbers the rows
    int arrived = 0;                          // foals from other players since the last look at the list
    Breeder::Role next = Breeder::Sire;       // what the next one to come from the stable becomes
};
void columns(Row& row, Stud& stud);

// The parents of a foal who has grown up: hers are the real ones for ever.
struct Descent {
    std::int64_t lumar = 0;
    Kin father, mother;
};
void columns(Row& row, Descent& descent);

// Births that a Lumar begins with, and that each purchase adds; and how many there can be at all.
constexpr int birthsAtOnce(Breeder::Role role) { return role == Breeder::Sire ? 10 : 5; }
constexpr int birthLimit(Breeder::Role role) { return role == Breeder::Sire ? 1000 : 50; }

// Her skills as a pedigree tells them, up to 100.
std::array<int, 8> heritage(const Lumar& lumar);

void promiseWinners(std::vector<Lumar>& stable);                         // of GI races: one may breed, one become a legend
void openStud(Account& account, std::time_t now);                        // two sires, two dams, two foals
Breeder& addBreeder(Account& account, Breeder breeder);                  // under a row number of its own
Breeder& sendToStud(Account& account, const Lumar& lumar);               // by turns as sire and dam
Breeder& breed(Account& account, std::int64_t sire, std::int64_t dam, std::time_t now);
Breeder* breeder(Account& account, std::int64_t row);

// A Lumar and four generations before her, each before her own ancestors, a father's line before a mother's.
using Accounts = std::map<std::int64_t, Account>;
std::vector<Kin> pedigreeOf(const Accounts& accounts, const Breeder& breeder);
// Whosever she is: a Lumar by her id or a foal by her row.
const Breeder* findBreeder(const Accounts& accounts, std::int64_t lumar, std::int64_t foal);

}  // namespace server
