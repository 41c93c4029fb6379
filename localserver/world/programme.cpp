// Reads the programme's table.
#include "world/programme.h"

#include "programme/programme_races.h"

#include <vector>

namespace server {
namespace {

RaceTerms read(int group, int number) {
    const RaceF::Race& race = RaceF::races[(group - 1) * racesInBlock + number - 1];
    const RaceF::Course& course = RaceF::courses[race.course];
    RaceTerms terms{.group = group, .number = number, .distance = race.distance, .course = race.course,
                    .region = course.region, .dirt = course.ground == 2, .raceClass = G1, .runners = race.runners,
                    .points = 15, .fee = race.credits, .prize = {race.credits * 10, race.credits * 2, race.credits},
                    .skills = course.ground == 1 ? "4" : "5", .turn = race.bends ? course.turn : 0};
    terms.skills += course.turn == 1 ? "7" : "8";
    if (race.slope > 0) terms.skills += '9';
    if (race.grade == RaceF::INT) terms.skills += 'C';
    switch (race.grade) {
    case RaceF::GIII: terms.raceClass = G3, terms.points = 2; break;
    case RaceF::GII: terms.raceClass = G2, terms.points = 3; break;
    case RaceF::INT: terms.raceClass = International; break;
    case RaceF::GI: terms.points = race.credits <= 50 ? 5 : race.credits <= 100 ? 8 : race.credits <= 150 ? 10 : 15;
    }
    return terms;
}

}  // namespace

bool inProgramme(int group, int number) { return group >= 1 && group <= 5 && number >= 1 && number <= racesInBlock; }

const RaceTerms& terms(int group, int number) {
    static const std::vector<RaceTerms> all = [] {
        std::vector<RaceTerms> races;
        for (int race = 0; race < 5 * racesInBlock; ++race)
            races.push_back(read(race / racesInBlock + 1, race % racesInBlock + 1));
        return races;
    }();
    return all[inProgramme(group, number) ? std::size_t((group - 1) * racesInBlock + number - 1) : 0];
}

const RaceTerms& anyRace(Dice& draw) {
    const int number = draw(1, racesInBlock);
    return terms(draw(1, 5), number);
}

}  // namespace server
