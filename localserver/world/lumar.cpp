// Makes and trains Lumars.
#include "world/lumar.h"

#include "world/chance.h"
#include "world/looks.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <vector>

namespace server {
namespace {

constexpr const char* names[] = {"Silver Meadow", "Harbour Light",  "Paper Lantern", "Quick Ginger",  "Blue Thistle",
                                 "Morning Ferry", "Little Thunder", "Amber Waltz",   "Plum Blossom",  "Northern Kite",
                                 "Copper Bell",   "Velvet Storm",   "Sunday Parade", "Lucky Biscuit", "Snow Pepper",
                                 "Jade Whisper",  "River Song",     "Golden Acorn",  "Midnight Tram", "Crimson Sail",
                                 "Honey Comet",   "Dancing Fern",   "Bright Anchor", "Winter Peach"};

bool isOpen(char cell) { return cell >= '1' && cell <= '5'; }

// Rows, columns and diagonals trained in one ability alone.
int fullLines(const std::string& board) {
    const int side = int(std::sqrt(double(board.size())));
    const auto whole = [&](int start, int step) {
        const char first = board[std::size_t(start)];
        for (int i = 0; i < side; ++i) {
            if (isOpen(first) || board[std::size_t(start + i * step)] != first) return 0;
        }
        return 1;
    };
    if (side < 2) return 0;
    int count = whole(0, side + 1) + whole(side - 1, side - 1);
    for (int i = 0; i < side; ++i) count += whole(i * side, 1) + whole(i, side);
    return count;
}

}  // namespace

int Lumar::level() const { return std::accumulate(ability.begin(), ability.end(), 0); }

int Lumar::lines() const { return fullLines(board); }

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
    character = picture = who;
    outfit = outfitOf(who);
}

void columns(Row& row, Lumar& l) {
    std::array<int, 5> looks{};                             // which her picture tells by now
    row(l.id, l.name, l.renamed, l.region, l.character, l.picture, l.grade, l.cardClass, l.ability, l.most, l.distance,
        l.turf, l.dirt, l.style, looks, l.board, l.rested, l.boardFrom, l.entered, l.lastRun);
    columns(row, l.career);
    columns(row, l.story);
    row(l.advanced, l.outfit);
    if (l.outfit[0] == 0) l.outfit = outfitOf(l.picture);    // from an older file
    row(l.skill, l.pupil, l.equipment, l.medalsRaces, l.medalsWins);
    l.story.region = l.region;
}

Lumar makeLumar(std::int64_t owner, int number, int grade, int bestDistance) {
    Dice draw{owner, number};
    Lumar lumar;
    lumar.region = number % 5 + 1;
    lumar.become(number % 60 + 1);
    lumar.name = names[std::size_t(number) % std::size(names)];
    if (grade) {                              // the many of the other owners: the beginning of one, the end of another
        const auto any = [&] { return std::string(names[std::size_t(draw(0, int(std::size(names)) - 1))]); };
        const std::string one = any(), other = any();
        lumar.name = one.substr(0, one.find(' ')) + other.substr(other.find(' '));
    }
    lumar.cardClass = number % 4 == 0 ? 6 : 5;
    lumar.grade = grade ? grade : lumar.cardClass == 6 ? draw(6, 8) : draw(5, 6);
    lumar.advanced = lumar.grade > 6 ? lumar.grade - 5 : lumar.grade == 6 && lumar.cardClass == 5;
    for (std::size_t i = 0; i < lumar.ability.size(); ++i) {
        lumar.most[i] = draw(500, 700) + 60 * lumar.grade;
        lumar.ability[i] = lumar.most[i] * draw(45, 80) / 100;
    }
    // The farther from her best distance, the less she likes it.
    const int best = bestDistance < 0 ? draw(0, 3) : bestDistance;
    for (int band = 0; band < 4; ++band) {
        lumar.distance[std::size_t(band)] = draw(600, 900) - 180 * std::abs(band - best) - (band == best ? 0 : 100);
    }
    lumar.distance[std::size_t(best)] = draw(800, 950);
    for (int& aptitude : lumar.distance) aptitude = std::max(aptitude, 60);
    lumar.turf = draw(500, 950);
    lumar.dirt = draw(300, 900);
    lumar.style = draw(1, 4);
    // Most boards have 4 x 4 cells, every 24th 3 x 3.
    for (int cell = 0; cell < (number % 24 == 3 ? 9 : 16); ++cell) {
        lumar.board += char((draw(0, 3) ? '1' : 'A') + draw(0, 4));
    }
    for (int i = 0; i < 5; ++i) draw(0, 1);   // they decided her looks once; what follows stays as it was
    // Races of her past: some that suit her, wherever they stand in the programme.
    for (int left = draw(0, 12), tries = 0; left > 0 && tries < 400; ++tries) {
        const RaceTerms race = terms(draw(1, 5), draw(1, racesInBlock));
        if (!lumar.suits(race)) continue;
        const int place = draw(0, 2) ? draw(2, race.runners) : 1;
        lumar.career.add(draw(1, 2), race, place, place <= 3 ? race.prize[place - 1] : 0);
        --left;
    }
    return lumar;
}

void train(Lumar& lumar, char wanted) {
    std::vector<std::size_t> open;
    for (std::size_t i = 0; i < lumar.board.size(); ++i) {
        if (wanted ? lumar.board[i] == wanted : isOpen(lumar.board[i])) open.push_back(i);
    }
    if (open.empty()) return wanted ? train(lumar) : void();
    const std::size_t cell = open[std::size_t(between(0, int(open.size()) - 1))];
    const std::size_t kind = std::size_t(lumar.board[cell] - '1');
    const int before = lumar.lines();
    lumar.board[cell] = char('A' + kind);
    const int gain = between(4, 8) + 12 * (lumar.lines() - before);
    lumar.ability[kind] = std::min(lumar.ability[kind] + gain, lumar.most[kind]);
}

void renewBoard(Lumar& lumar, bool keepTrained, std::string_view locks) {
    for (std::size_t i = 0; i < lumar.board.size(); ++i) {
        const bool locked = i < locks.size() && locks[i] == '1';
        if (!locked && (isOpen(lumar.board[i]) || !keepTrained)) lumar.board[i] = char(between('1', '5'));
    }
    if (!keepTrained) lumar.rested = 0;
}

}  // namespace server
