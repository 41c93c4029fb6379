// Trains Lumars, and lets races change them.
#include "world/life.h"

#include "world/chance.h"
#include "world/characters.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace server {
namespace {

// A cell raises its ability by three to five, and a board of four by four cells has ten lines. A race takes eight
// thousandths of her abilities: about what half of the cells give.
constexpr int cellGain = 4, lineGain = 9, raceLoss = 8;

// By her stars.
int boardsOfGrowth(const Lumar& lumar) { return 7 + lumar.grade; }
int racesOfCareer(const Lumar& lumar) { return 90 + 10 * lumar.grade; }

// What training still gives, in hundredths: less with each board after her growth period, or it would outweigh what races
// take.
int zeal(const Lumar& lumar) { return std::clamp(100 - 4 * (lumar.boards - lumar.growthBoards) / 3, 0, 100); }

void raise(Lumar& lumar, std::size_t kind, int gain, int least = 0) {
    const int gained = std::max((gain * zeal(lumar) + 50) / 100, least);
    lumar.ability[kind] = std::max(lumar.ability[kind], std::min(lumar.ability[kind] + gained, lumar.most[kind]));
}

void tire(Lumar& lumar) {
    for (int& ability : lumar.ability) ability -= ability * raceLoss / 1000;
}

constexpr std::size_t firstMethod = 4;        // among the skills

// Hands over each aptitude that the race asks for, with its weight.
template <typename AnyLumar, typename Each>
void askedAptitudes(AnyLumar& lumar, const RaceTerms& race, int method, Each each) {
    each(lumar.distance[bandOf(race.distance)], 40);
    each(race.dirt ? lumar.dirt : lumar.turf, 25);
    each(lumar.skill[std::size_t(1 + race.turn)], 15);
    if (race.rain) each(lumar.skill[0], 15);
    each(lumar.skill[firstMethod + std::size_t(method - 1)], 20);
}

// More for a good place, less the higher it stands.
int lesson(int aptitude, int place) {
    const int most = place == 1 ? 24 : place <= 3 ? 17 : 11;
    return std::min(std::max(most * (1000 - aptitude) / 1000, 1), std::max(mostAptitude - aptitude, 0));
}

void learn(Lumar& lumar, const RaceTerms& race, int method, int place) {
    int& ofMethod = lumar.skill[firstMethod + std::size_t(method - 1)];
    const int before = ofMethod;
    askedAptitudes(lumar, race, method, [&](int& aptitude, int) { aptitude += lesson(aptitude, place); });
    lumar.methodLesson = method == lumar.style ? ofMethod - before : 0;
}

// Whatever she runs, the distance that she was made for stays her best: else the races over it would close to her for good.
// Of equal ones the shorter counts, so those must stay below it.
void keepBestDistance(Lumar& lumar) {
    const std::size_t best = std::size_t(bestDistanceOf(lumar.character));
    for (std::size_t band = 0; band < lumar.distance.size(); ++band) {
        if (band == best) continue;
        const int ahead = band < best;
        lumar.distance[band] = std::min(lumar.distance[band], mostAptitude - ahead);
        lumar.distance[best] = std::max(lumar.distance[best], lumar.distance[band] + ahead);
    }
}

}  // namespace

int fullLines(std::string_view board, bool oneAbility) {
    const int side = int(std::sqrt(double(board.size())));
    const auto whole = [&](int start, int step) {
        for (int i = 0; i < side; ++i) {
            const char cell = board[std::size_t(start + i * step)];
            if (isOpen(cell) || (oneAbility && cell != board[std::size_t(start)])) return 0;
        }
        return 1;
    };
    if (side < 2) return 0;
    int count = whole(0, side + 1) + whole(side - 1, side - 1);
    for (int i = 0; i < side; ++i) count += whole(i * side, 1) + whole(i, side);
    return count;
}

void train(Lumar& lumar, char wanted) {
    std::vector<std::size_t> open;
    for (std::size_t i = 0; i < lumar.board.size(); ++i) {
        if (wanted ? lumar.board[i] == wanted : isOpen(lumar.board[i])) open.push_back(i);
    }
    if (open.empty()) return wanted ? train(lumar) : void();
    const std::size_t cell = open[std::size_t(between(0, int(open.size()) - 1))];
    const std::size_t kind = std::size_t(lumar.board[cell] - '1');
    const int before = fullLines(lumar.board, false);
    lumar.board[cell] = char('A' + kind);
    const int least = lumar.extraBoard ? 0 : 1;             // nobody holds off age by boards in between
    raise(lumar, kind, between(cellGain - 1, cellGain + 1) + lineGain * (fullLines(lumar.board, false) - before), least);
}

void changeBoard(Lumar& lumar, std::string_view locks) {
    for (std::size_t i = 0; i < lumar.board.size(); ++i) {
        const bool locked = i < locks.size() && locks[i] == '1';
        if (!locked && isOpen(lumar.board[i])) lumar.board[i] = char(between('1', '5'));
    }
}

void beginBoard(Lumar& lumar) {
    for (char& cell : lumar.board) cell = char(between('1', '5'));
    lumar.rested = 0;
    lumar.boardFrom = 0;
    lumar.extraBoard = true;
    ++lumar.boards;
}

int suitability(const Lumar& lumar, const RaceTerms& race, int method) {
    int sum = 0, weights = 0;
    askedAptitudes(lumar, race, method, [&](int aptitude, int weight) {
        sum += aptitude * weight;
        weights += weight;
    });
    return sum / weights;
}

void endRace(Lumar& lumar, const RaceTerms& race, int method, int place) {
    learn(lumar, race, method, place);
    keepBestDistance(lumar);
    if (!lumar.grows()) tire(lumar);
    beginBoard(lumar);
    lumar.extraBoard = false;
}

void changeMethod(Lumar& lumar, int method) {
    const auto skillFor = [&](int which) -> int& { return lumar.skill[firstMethod + std::size_t(which - 1)]; };
    skillFor(lumar.style) -= lumar.methodLesson;
    skillFor(method) = std::min(skillFor(method) + lumar.methodLesson, mostAptitude);
    lumar.style = method;
}

void beginCareer(Lumar& lumar) {
    lumar.growthBoards = lumar.boards + boardsOfGrowth(lumar);
    lumar.careerRaces = lumar.career.all.races() + racesOfCareer(lumar);
}

void completeCareer(Lumar& lumar) {
    lumar.growthBoards = std::max(lumar.growthBoards, boardsOfGrowth(lumar));
    lumar.careerRaces = std::max(lumar.careerRaces, racesOfCareer(lumar));
}

void advance(Lumar& lumar) {
    // Six stars count as five until the first advancement.
    if (lumar.grade < 6 || lumar.advanced > 0) ++lumar.grade;
    if (lumar.grade > 5) ++lumar.advanced;
    for (int& most : lumar.most) most += 60;
    lumar.growthBoards = lumar.boards + boardsOfGrowth(lumar);
    lumar.careerRaces += 60;
}

void trainAndRace(Lumar& lumar, const RaceTerms& race, int place, int diligence) {
    const double part = diligence / 100.0, lines = 10 * std::pow(part, 4);   // so many are complete on average
    const int gain = int(16 * part * cellGain + lines * lineGain) / int(lumar.ability.size());
    for (std::size_t kind = 0; kind < lumar.ability.size() && gain > 0; ++kind) raise(lumar, kind, gain);
    learn(lumar, race, lumar.style, place);
    if (!lumar.grows()) tire(lumar);
    ++lumar.boards;
}

}  // namespace server
