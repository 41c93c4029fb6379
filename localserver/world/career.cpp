// Adds races to a career.
#include "world/career.h"

#include <algorithm>

namespace server {

void Figures::add(RaceClass raceClass, int place) {
    ++places[std::size_t(std::clamp(place, 1, 5) - 1)];
    if (place == 1 && raceClass != Ungraded) ++wins[raceClass];
}

void Career::add(int mode, const RaceTerms& race, int place, int prize, std::int64_t blockCount) {
    constexpr std::size_t remembered = 20, length = 5;
    all.add(race.raceClass, place);
    if (mode == 1) single.add(race.raceClass, place);
    prizes += prize;
    points += ratingPoints(place);
    if (mode == 2 && blockCount > block) {
        block = blockCount;
        pointsInBlock = 0;
        inBlock = {};
    }
    if (mode == 2 && blockCount == block) {
        pointsInBlock += championPoints(race.raceClass, place);
        inBlock.add(race.raceClass, place);
    }
    if (race.raceClass == Ungraded) return;               // only graded races are remembered one by one
    const std::string number = {char('0' + race.number / 10), char('0' + race.number % 10)};
    results = std::to_string(mode) + placeCode(place) + std::to_string(race.group) + number + results;
    results.resize(std::min(results.size(), remembered * length));
    if (place != 1) return;
    const std::string trophy = std::to_string(race.group) + std::to_string(race.number) + "~";
    if (("~" + trophies).find("~" + trophy) != std::string::npos) return;
    trophies += trophy;
    ++trophyCount;
}

void columns(Row& row, Figures& figures) { row(figures.wins, figures.places); }

void columns(Row& row, Career& career) {
    row(career.all, career.single, career.inBlock, career.prizes, career.points, career.results, career.trophies,
        career.trophyCount, career.block, career.pointsInBlock);
}

}  // namespace server
