// A Lumar, and the rules of her training.
#pragma once
#include "world/career.h"
#include "world/row.h"
#include "world/story.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

namespace server {

struct Lumar {
    std::int64_t id = 0;
    int region = 1, character = 1, picture = 1, grade = 5, cardClass = 5;
    int advanced = 0;                         // how often; six stars without one count as five
    std::string name;
    int renamed = 0;                          // she takes one new name
    std::array<int, 5> ability{}, most{};     // speed, power, starting, heart, turn round
    std::array<int, 4> distance{};            // aptitudes for the distances, up to 950
    int turf = 0, dirt = 0;                   // and for the goings
    int style = 1;                            // running style 1 to 4
    std::array<int, 13> outfit{};             // as she wears it now
    std::array<int, 8> skill{};               // raised one by one
    bool pupil = false;                       // the first one of a new player: her career is shorter

    std::string board;                        // a cell each: "1" to "5" to be trained, "A" to "E" trained
    Race entered = 0, lastRun = 0;            // 0: none
    int rested = 0;                           // condition that rests have brought on this board
    std::time_t boardFrom = 0;                // when a new board may follow a full one

    Career career;
    int medalsRaces = 0, medalsWins = 0;      // each of these races shortens her career
    Story story;
    std::array<int, 4> equipment{};           // levels of its pieces

    int level() const;                        // the sum of her abilities
    int condition() const;                    // follows from her board: training raises it, a new board lowers it
    int openCells() const;
    int lines() const;                        // of the board, trained in one ability alone
    int rating() const;
    // Stars let her grow longer and farther: races allowed, races of her growth, the ceiling of all abilities.
    int racesAllowed() const { return (pupil ? -20 : 150) + 10 * grade - medalsRaces; }
    int growthRaces() const { return (pupil ? 5 : 7) + grade; }
    int ceiling() const { return 3000 + 200 * grade; }
    void become(int who);                     // her character and picture, in the outfit that goes with it
    bool likes(int metres) const;
    bool suits(const RaceTerms& race) const;  // distance and class
};

void columns(Row& row, Lumar& lumar);

// A believable Lumar: the better her card, the higher her values; her board partly trained. The same owner and number
// give the same one, so that players find their stable again when the server has been started anew. Stars and best
// distance (0 to 3) may be given.
Lumar makeLumar(std::int64_t owner, int number, int grade = 0, int bestDistance = -1);

// Opens one cell at random, which raises its ability, more when it completes a line. Where she has such a cell, one of
// the kind '1' to '5'.
void train(Lumar& lumar, char kind = 0);
// A new board. Trained cells stay where keepTrained says so, and those that the locks mark with "1".
void renewBoard(Lumar& lumar, bool keepTrained, std::string_view locks);

}  // namespace server
