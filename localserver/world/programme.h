// The race programme, as the timetable runs it: the client's table, read for what a race asks and pays.
#pragma once
#include "world/chance.h"
#include "world/timetable.h"

#include <cstddef>
#include <string>

namespace server {

enum RaceClass { International, G1, G2, G3, RaceClasses, Ungraded = RaceClasses };

struct RaceTerms {
    int group, number;                        // race group 1 to 5, race number 1 to 70
    int distance, course, region;             // metres, course 1 to 17, region of the course 1 to 5
    bool dirt;
    RaceClass raceClass;
    int runners;
    int points, fee;                          // what an entry costs: action points, credits
    int prize[3];                             // credits for the first three places
    std::string skills;                       // a character each that counts: ground, turn, slope, international
    int turn = 0;                             // 0 a straight course, 1 clockwise, 2 anticlockwise
    bool rain = false;                        // on the day; the programme doesn't know it
};

// The distances come in four bands, counted from 0.
constexpr std::size_t bandOf(int metres) { return metres <= 1400 ? 0 : metres <= 1800 ? 1 : metres <= 2200 ? 2 : 3; }

// Numbers outside the programme give its first race.
const RaceTerms& terms(int group, int number);
const RaceTerms& anyRace(Dice& draw);
inline const RaceTerms& terms(Race race) { return terms(groupOf(blockOf(race)), numberOf(race)); }
bool inProgramme(int group, int number);

// Champion points: race type (1 of the timetable, 2 single), class as players know it, local, and the winner's, which
// halve with each place. International races bring none. Players find a row by its position: their order is binding.
inline constexpr int championRows[][4] = {{1, 6, 0, 6}, {1, 7, 0, 12}, {1, 8, 0, 30}, {1, 8, 1, 8},
                                          {2, 6, 0, 2}, {2, 7, 0, 4},  {2, 8, 0, 10}, {2, 8, 1, 2}};
constexpr int championPoints(RaceClass raceClass, int place) {
    return raceClass == International || place > 10 ? 0 : championRows[G3 - raceClass][3] >> (place - 1);
}

}  // namespace server
