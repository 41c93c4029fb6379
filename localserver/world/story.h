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

inline constexpr int rewardedFragments = 120, rewardedItem6 = 10;   // with the first chapter: what her next star takes
// The four-star fragments of a region stand in another order than the regions.
constexpr int fourStarFragments(int region) { return region == 2 ? 35 : region == 3 || region == 4 ? 30 + region : 31 + region; }

struct Story {
    int chapter = 1;
    int region = 1;                           // hers
    static constexpr std::size_t digits = 4;  // of a race: its group, its number (2), the worst place that passes
    std::string races;
    int passed = 0, retries = 0;
    std::string places;                       // of the races passed, a character each
    bool missed = false;                      // the last one; it takes a Timer to go on

    struct Next {
        int group = 0, number = 0, goal = 0;
    };
    Next next() const;                        // zeros when all are run
    bool isOpening() const { return chapter == 1 && passed < 3; }   // the next race is a maiden's, without a grade
    void setGoal(int race, int place);        // counted from 0
    std::string reward() const;               // an item string with "/"
    std::string result() const;               // as the game shows it
};
void columns(Row& row, Story& story);

Story makeStory(const Lumar& lumar, int chapter);
// The opening races are a gift.
RaceTerms storyTerms(const Story& story, int group, int number);

}  // namespace server
