// A Lumar's story: five chapters of ten races that she runs alone. The server keeps it; here it is read from her row of
// the roster.
#pragma once
#include "screen/widgets/race_title.h"

#include <string>

namespace RaceListF {

inline constexpr int storyChapters = 5, chapterRaces = 10;

struct Story {
    int chapter = 0;               // 1 to 5; 0: she has none
    int finished = 0;              // races of the chapter already run
    int retries = 0, retriesAllowed = 0;
    std::string gift;              // for the whole chapter: "count/item/quantity/..."
    std::string places;            // a character a race, as getResultNo reads it
    bool missed = false;           // the last race has to be run again

    bool complete() const { return finished >= chapterRaces; }
    bool over() const { return retries >= retriesAllowed; }
};
Story storyOf(int lHorseNo);

struct StoryRace {
    int group = 0, race = 0;       // 0: the list can't be read there
    int goal = 0;                  // the worst place that will do
    int title = 0;                 // 1 to 3: the first races of all have titles, costs and prizes of their own
    explicit operator bool() const { return race != 0; }

    int actionPoints() const;
    int credits() const;           // what the entry costs
    int firstPrize() const;
    int secondPrize() const;
};
StoryRace storyRace(int lHorseNo, int lNo);    // 1 to 10 of her chapter

PubF::RaceTitle storyTitle(int lTitle);        // of those with a title of their own

}  // namespace RaceListF
