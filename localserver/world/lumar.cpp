// Makes Lumars.
#include "world/lumar.h"

#include "world/chance.h"
#include "world/characters.h"
#include "world/life.h"
#include "world/looks.h"

#include <algorithm>
#include <numeric>

namespace server {

int Lumar::level() const { return std::accumulate(ability.begin(), ability.end(), 0); }

int Lumar::lines() const { return fullLines(board, true); }

int Lumar::ceiling() const { return std::accumulate(most.begin(), most.end(), 0); }

int Lumar::rating() const { return std::min(52 + career.points, 130); }

int Lumar::openCells() const { return int(std::ranges::count_if(board, isOpen)); }

int Lumar::condition() const {
    if (board.empty()) return 40;
    const int trained = int(board.size()) - openCells();
    return std::min(40 + 60 * trained / int(board.size()) + 5 * lines() + rested, 120);
}

bool Lumar::likes(int metres) const {
    // The nearest distances to her best band count, those beside it only where she has half the aptitude for them.
    const auto best = std::size_t(std::ranges::max_element(distance) - distance.begin());
    const auto weak = [&](std::size_t band) { return distance[band] < distance[best] / 2; };
    constexpr int from[][2] = {{1000, 1000}, {1400, 1000}, {1800, 1400}, {2000, 1800}};   // weak below, or not
    constexpr int to[][2] = {{1400, 1800}, {1800, 2000}, {2200, 2400}, {3200, 3200}};     // weak above, or not
    const int low = from[best][best == 0 || !weak(best - 1)], high = to[best][best == 3 || !weak(best + 1)];
    return metres >= low && metres <= high;
}

bool Lumar::suits(const RaceTerms& race) const {
    if (!likes(race.distance)) return false;
    const int wins = career.all.places[0];
    switch (race.raceClass) {
    case International: return grade >= 9;
    case G1: return grade >= 7;
    case G2: return grade == 6 || grade == 7 || (grade > 7 && wins < 10);
    default: return grade < 7 || wins < 5;
    }
}

void Lumar::become(int who) {
    const Character& she = characterOf(who);
    const Talents talents = talentsOf(who);
    character = picture = who;
    name = she.name;
    region = she.region;
    distance = talents.distance;
    turf = talents.turf;
    dirt = talents.dirt;
    skill = talents.skill;
    style = talents.style;
    outfit = outfitOf(who);
}

void columns(Row& row, Lumar& l) {
    std::array<int, 5> looks{};                             // which her picture tells by now
    row(l.id, l.name, l.renamed, l.region, l.character, l.picture, l.grade, l.cardClass, l.ability, l.most, l.distance,
        l.turf, l.dirt, l.style, looks, l.board, l.rested, l.boardFrom, l.entered, l.lastRun);
    l.region = std::clamp(l.region, 1, 5);                  // both are places in tables
    l.style = std::clamp(l.style, 1, 4);
    row(l.career, l.story, l.advanced, l.outfit);
    if (l.outfit[0] == 0) l.outfit = outfitOf(l.picture);    // from an older file
    bool pupil = false;                                     // which the races of her career tell by now
    row(l.skill, pupil, l.equipment, l.medalsRaces, l.medalsWins, l.boards, l.growthBoards, l.careerRaces, l.methodLesson,
        l.extraBoard);
    if (l.careerRaces == 0) {                               // she comes from an older file, too, and begins her best years
        l.skill = talentsOf(l.character).skill;
        beginCareer(l);
    }
    l.story.region = l.region;
}

void columns(Row& row, FormerLumar& l) { row(l.id, l.name, l.region, l.picture, l.grade, l.cardClass, l.advanced); }

Lumar newLumar(std::int64_t owner, int number, int grade, int character) {
    Dice draw{owner, number};
    Lumar lumar;
    lumar.become(character ? character : number % everydayCharacters + 1);
    lumar.cardClass = number % 4 == 0 ? 6 : 5;
    lumar.grade = grade ? grade : lumar.cardClass == 6 ? draw(6, 8) : draw(5, 6);
    lumar.advanced = lumar.grade > 6 ? lumar.grade - 5 : lumar.grade == 6 && lumar.cardClass == 5;
    for (std::size_t i = 0; i < lumar.ability.size(); ++i) {
        lumar.most[i] = draw(500, 700) + 60 * lumar.grade;
        lumar.ability[i] = lumar.most[i] * draw(45, 80) / 100;
    }
    // Most boards have 4 x 4 cells, every 24th 3 x 3.
    for (int cell = 0; cell < (number % 24 == 3 ? 9 : 16); ++cell) {
        const char first = draw(0, 3) ? '1' : 'A';
        lumar.board += char(first + draw(0, 4));
    }
    beginCareer(lumar);
    return lumar;
}

Lumar makeLumar(std::int64_t owner, int number, int grade, int character) {
    Lumar lumar = newLumar(owner, number, grade, character);
    Dice draw{owner, number, 2};
    // Some races that suit her, wherever they stand in the programme.
    for (int left = draw(0, 12), tries = 0; left > 0 && tries < 400; ++tries) {
        const RaceTerms race = anyRace(draw);
        if (!lumar.suits(race)) continue;
        const int place = draw(0, 2) ? draw(2, race.runners) : 1;
        lumar.career.add(draw(1, 2), race, place, place <= 3 ? race.prize[place - 1] : 0);
        trainAndRace(lumar, race, place, 0);
        --left;
    }
    return lumar;
}

}  // namespace server
