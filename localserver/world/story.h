// A Lumar's story: five chapters of ten single races.
#pragma once
#include "world/programme.h"
#include "world/row.h"

#include <string>

namespace server {

struct Lumar;

inline constexpr int storyRaces = 10, storyChapters = 5;
inline constexpr int storyRetries[] = {0, 10, 10, 8, 6, 5};     // by chapter
inline constexpr int storyStars[] = {0, 0, 6, 7, 8, 9};         // what opens it

struct Story {
    int chapter = 1;
    std::string races;                        // four digits each: race group, race number, worst place that passes
    int passed = 0, retries = 0;
    std::string places;                       // of the races passed, a character each
    bool missed = false;                      // the last one; it takes a Timer to go on

    struct Next {
        int group = 0, number = 0, goal = 0;
    };
    Next next() const;                        // zeros when all are run
    std::string reward() const;               // an item string with "/"
    std::string result() const;               // as the game shows it
};
void columns(Row& row, Story& story);

Story makeStory(const Lumar& lumar, int chapter);
// The first three races of all are a gift.
RaceTerms storyTerms(const Story& story, int group, int number);

}  // namespace server
