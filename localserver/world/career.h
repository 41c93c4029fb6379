// What a Lumar has run so far.
#pragma once
#include "world/programme.h"
#include "world/row.h"

#include <array>
#include <cstdint>
#include <numeric>
#include <string>

namespace server {

struct Figures {
    std::array<int, RaceClasses> wins{};      // by class
    std::array<int, 5> places{};              // first to fourth, and all behind
    int races() const { return std::accumulate(places.begin(), places.end(), 0); }
    void add(RaceClass raceClass, int place);
};

inline int ratingPoints(int place) { return place <= 5 ? 6 - place : 0; }

struct Career {
    Figures all, single;                      // single races are part of all
    int prizes = 0, points = 0;               // credits won; what ranks her
    std::string results;                      // the last 20, newest first: mode, place, race group, race number (2)
    std::string trophies;                     // a field for each race won: race group and number
    int trophyCount = 0;

    std::int64_t block = 0;                   // of her last race of the timetable, and what she did in its races
    int pointsInBlock = 0;
    Figures inBlock;

    // Mode 1 is a single race, 2 one of the timetable.
    void add(int mode, const RaceTerms& race, int place, int prize, std::int64_t blockCount = 0);
};

void columns(Row& row, Figures& figures);
void columns(Row& row, Career& career);

inline char placeCode(int place) { return char(place < 10 ? '0' + place : 'A' + place - 10); }

}  // namespace server
