// Breeds foals and tells pedigrees.
#include "world/stud.h"

#include "world/account.h"
#include "world/chance.h"
#include "world/characters.h"
#include "world/recruits.h"

#include <algorithm>
#include <functional>

namespace server {
namespace {

constexpr int generations = 4;
constexpr std::time_t hour = 3600, growth = 4 * hour;
constexpr int passedOn = 50;                  // the level from which a skill counts in a pedigree

// Nobody remembers who she was: the same one each time.
Kin ancestor(std::int64_t child, Breeder::Role role) {
    Dice draw{child, role};
    const int id = draw(1, 2'000'000'000);
    const int grade = draw(5, 9), number = draw(1, 500);
    Lumar lumar = makeLumar(id, number, grade);
    lumar.id = id;
    return Kin(lumar);
}

const Descent* descentOf(const Accounts& accounts, std::int64_t lumar) {
    for (const auto& [id, account] : accounts) {
        const auto found = std::ranges::find(account.descents, lumar, &Descent::lumar);
        if (found != account.descents.end()) return &*found;
    }
    return nullptr;
}

void addParents(const Accounts& accounts, std::vector<Kin>& pedigree, const Kin& father, const Kin& mother, int left);

void addWithAncestors(const Accounts& accounts, std::vector<Kin>& pedigree, const Kin& kin, int left) {
    pedigree.push_back(kin);
    if (left == 0) return;
    const Descent* known = descentOf(accounts, kin.id);
    addParents(accounts, pedigree, known ? known->father : ancestor(kin.id, Breeder::Sire),
               known ? known->mother : ancestor(kin.id, Breeder::Dam), left);
}

void addParents(const Accounts& accounts, std::vector<Kin>& pedigree, const Kin& father, const Kin& mother, int left) {
    addWithAncestors(accounts, pedigree, father, left - 1);
    addWithAncestors(accounts, pedigree, mother, left - 1);
}

// Races that suit her, until she has won so many of the class.
void winG1(Lumar& lumar, int wins) {
    for (int group = 1; group <= 5; ++group) {
        for (int number = 1; number <= racesInBlock; ++number) {
            if (lumar.career.all.wins[G1] >= wins) return;
            const RaceTerms race = terms(group, number);
            if (race.raceClass == G1 && lumar.likes(race.distance)) lumar.career.add(2, race, 1, race.prize[0]);
        }
    }
}

// A foal of these two, with the character of one of them.
Breeder foalOf(std::int64_t owner, Breeder& sire, Breeder& dam) {
    const Lumar& likeness = between(0, 1) ? sire.lumar : dam.lumar;
    Breeder foal;
    foal.lumar = newcomer(owner, SR, likeness.region, likeness.character);
    // She has the talents of her character, or half of what her parents have learned.
    for (std::size_t i = 0; i < foal.lumar.skill.size(); ++i) {
        const int passed = (sire.lumar.skill[i] + dam.lumar.skill[i]) / 4 + between(-20, 40);
        foal.lumar.skill[i] = std::max(foal.lumar.skill[i], passed);
    }
    foal.role = between(0, 1) ? Breeder::Sire : Breeder::Dam;
    foal.father = Kin(sire.lumar);
    foal.mother = Kin(dam.lumar);
    ++sire.births;
    ++dam.births;
    return foal;
}

}  // namespace

Kin::Kin(const Lumar& lumar)
    : id(lumar.id), name(lumar.name), region(lumar.region), character(lumar.character), grade(lumar.grade),
      cardClass(lumar.cardClass) {
    const std::array levels = heritage(lumar);
    for (std::size_t i = 0; i < levels.size(); ++i) {
        if (levels[i] >= passedOn) strengths += char('1' + i);
    }
}

void columns(Row& row, Kin& kin) { row(kin.id, kin.name, kin.region, kin.character, kin.grade, kin.cardClass, kin.strengths); }

void columns(Row& row, Breeder& b) {
    row(b.row, b.role, b.births, b.mostBirths, b.grownFrom, b.father, b.mother, b.lumar);
}

void columns(Row& row, Stud& s) { row(s.opened, s.spaces, s.cards, s.rowsMade, s.arrived, s.next); }

void columns(Row& row, Descent& d) { row(d.lumar, d.father, d.mother); }

std::array<int, 8> heritage(const Lumar& lumar) {
    std::array<int, 8> levels = lumar.skill;
    for (int& level : levels) level = level * 100 / mostAptitude;
    return levels;
}

Breeder* breeder(Account& account, std::int64_t row) {
    const auto found = std::ranges::find(account.breeders, row, &Breeder::row);
    return found == account.breeders.end() ? nullptr : &*found;
}

Breeder& addBreeder(Account& account, Breeder breeder) {
    breeder.row = account.id * 100'000 + ++account.stud.rowsMade;
    breeder.mostBirths = std::max(breeder.mostBirths, birthsAtOnce(breeder.role));
    return account.breeders.emplace_back(std::move(breeder));
}

Breeder& sendToStud(Account& account, const Lumar& lumar) {
    Breeder breeder;
    breeder.lumar = lumar;
    breeder.role = account.stud.next;
    account.stud.next = breeder.role == Breeder::Sire ? Breeder::Dam : Breeder::Sire;
    return addBreeder(account, std::move(breeder));
}

Breeder& breed(Account& account, std::int64_t sire, std::int64_t dam, std::time_t now) {
    Breeder foal = foalOf(account.id, *breeder(account, sire), *breeder(account, dam));
    foal.grownFrom = now + growth;
    return addBreeder(account, std::move(foal));
}

void openStud(Account& account, std::time_t now) {
    account.stud.opened = true;
    for (int i = 0; i < 4; ++i) {
        Lumar lumar = makeLumar(account.id, int(account.id % 60) + 101 + i, 8);
        lumar.id = account.newLumarId();
        sendToStud(account, lumar);
    }
    const std::int64_t first = account.breeders[account.breeders.size() - 4].row;
    breed(account, first, first + 1, now).grownFrom = now;
    breed(account, first + 2, first + 3, now).grownFrom = now + hour;
}

void promiseWinners(std::vector<Lumar>& stable) {
    std::vector<Lumar*> strongest;
    for (Lumar& lumar : stable) strongest.push_back(&lumar);
    std::ranges::stable_sort(strongest, std::greater(), &Lumar::grade);
    std::size_t next = 0;
    for (const int wins : {3, 1}) {
        if (next < strongest.size()) winG1(*strongest[next++], wins);
    }
}

std::vector<Kin> pedigreeOf(const Accounts& accounts, const Breeder& breeder) {
    std::vector<Kin> pedigree;
    const Kin kin(breeder.lumar);
    if (breeder.isFoal()) {
        pedigree.push_back(kin);
        addParents(accounts, pedigree, breeder.father, breeder.mother, generations);
    } else {
        addWithAncestors(accounts, pedigree, kin, generations);
    }
    return pedigree;
}

const Breeder* findBreeder(const Accounts& accounts, std::int64_t lumar, std::int64_t foal) {
    for (const auto& [id, account] : accounts) {
        for (const Breeder& each : account.breeders) {
            if (each.isFoal() ? each.row == foal : each.lumar.id == lumar) return &each;
        }
    }
    return nullptr;
}

}  // namespace server
