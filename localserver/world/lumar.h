// A Lumar. The rules of her life stand in life.h.
#pragma once
#include "world/career.h"
#include "world/row.h"
#include "world/story.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <string>

namespace server {

inline constexpr std::int64_t lumarsOfOwner = 100'000;      // their ids begin with their first owner's
constexpr bool isOpen(char cell) { return cell >= '1' && cell <= '5'; }   // of a training board

struct Lumar {
    std::int64_t id = 0;
    int region = 1, character = 1, picture = 1, grade = 5, cardClass = 5;
    int advanced = 0;                         // how often; six stars without one count as five
    std::string name;
    int renamed = 0;                          // she takes one new name
    std::array<int, 5> ability{}, most{};     // speed, power, starting, heart, turn round
    // Aptitudes: for the distances, for the goings, then for rain, a straight course, its turns clockwise and
    // anticlockwise, and the four running methods.
    std::array<int, 4> distance{};
    int turf = 0, dirt = 0;
    std::array<int, 8> skill{};
    int style = 1;                            // her running method, 1 to 4
    int methodLesson = 0;                     // what the last single race has taught her about it
    std::array<int, 13> outfit{};             // as she wears it now

    int boards = 0, growthBoards = 0;         // training boards so far, and those at which her growth period ends
    int careerRaces = 0;                      // how many her whole career has
    std::string board;                        // a cell each: "1" to "5" to be trained, "A" to "E" trained
    Race entered = 0, lastRun = 0;            // 0: none
    int rested = 0;                           // condition that rests have brought on this board
    std::time_t boardFrom = 0;                // when a new board may follow a full one
    bool extraBoard = false;                  // this one has followed a full one, not a race

    Career career;
    int medalsRaces = 0, medalsWins = 0;      // each of these races shortens her career
    Story story;
    std::array<int, 4> equipment{};           // levels of its pieces

    int level() const;                        // the sum of her abilities
    int condition() const;                    // follows from her board: training raises it, a new board lowers it
    int openCells() const;
    int lines() const;                        // of the board, trained in one ability alone
    int rating() const;
    int racesAllowed() const { return careerRaces - medalsRaces; }
    bool mayRace() const { return career.all.races() < racesAllowed(); }
    bool grows() const { return boards < growthBoards; }
    int ceiling() const;                      // the most that her abilities can come to
    void become(int who);                     // this character, as she is before her first race
    bool likes(int metres) const;
    bool suits(const RaceTerms& race) const;  // distance and class
};

void columns(Row& row, Lumar& lumar);

struct FormerLumar : Lumar {};                // who has left the stable, as far as rankings still name her
void columns(Row& row, FormerLumar& lumar);

// A believable Lumar before her first race: the better her card, the higher her values; her board partly trained. The same
// owner and number give the same one, so that players find their stable again when the server has been started anew.
// Stars and character may be given.
Lumar newLumar(std::int64_t owner, int number, int grade = 0, int character = 0);
// The same with some races behind her.
Lumar makeLumar(std::int64_t owner, int number, int grade = 0, int character = 0);

}  // namespace server
