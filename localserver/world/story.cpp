// Writes stories.
#include "world/story.h"

#include "world/chance.h"
#include "world/lumar.h"

#include <vector>

namespace server {

Story::Next Story::next() const {
    if (passed >= storyRaces || races.size() < storyRaces * digits) return {};
    const char* race = races.c_str() + std::size_t(passed) * digits;
    return {race[0] - '0', (race[1] - '0') * 10 + race[2] - '0', race[3] - '0'};
}

void Story::setGoal(int race, int place) { races.at(std::size_t(race) * digits + digits - 1) = char('0' + place); }

std::string Story::reward() const {
    if (chapter == 1) {
        return "2/" + std::to_string(fourStarFragments(region)) + "/" + std::to_string(rewardedFragments) + "/6/" +
               std::to_string(rewardedItem6) + "/";
    }
    constexpr const char* rewards[] = {"", "", "2/15/2/8/5/", "2/15/2/9/3/", "2/26/5/9/5/", "2/26/10/10/5/"};
    return rewards[chapter];
}

std::string Story::result() const {
    return std::to_string(passed) + "~" + std::to_string(retries) + "~" + reward() + "~" + places + "~" +
           (missed ? "1~" : "0~");
}

void columns(Row& row, Story& s) { row(s.chapter, s.races, s.passed, s.retries, s.places, s.missed); }

Story makeStory(const Lumar& lumar, int chapter) {
    // From small races with easy goals to great ones that must be won.
    constexpr RaceClass classes[][2] = {{G3, G3}, {G3, G3}, {G3, G2}, {G2, G1}, {G1, G1}, {G1, International}};
    constexpr int goals[][2] = {{0, 0}, {5, 3}, {5, 3}, {4, 2}, {4, 2}, {3, 1}};
    Story story;
    story.chapter = chapter;
    story.region = lumar.region;
    Dice draw{lumar.id, chapter};
    for (int i = 0; i < storyRaces; ++i) {
        const bool late = i >= storyRaces / 2;
        std::vector<RaceTerms> found;
        for (int group = 1; group <= 5; ++group) {
            for (int number = 1; number <= racesInBlock; ++number) {
                const RaceTerms race = terms(group, number);
                if (race.raceClass == classes[chapter][late] && lumar.likes(race.distance)) found.push_back(race);
            }
        }
        const RaceTerms race = found.empty() ? terms(1, 1) : found[std::size_t(draw(0, int(found.size()) - 1))];
        story.races += {char('0' + race.group), char('0' + race.number / 10), char('0' + race.number % 10),
                        char('0' + goals[chapter][late])};
    }
    return story;
}

RaceTerms storyTerms(const Story& story, int group, int number) {
    RaceTerms race = terms(group, number);
    for (int& prize : race.prize) prize /= 2;
    if (story.isOpening()) {
        race.points = 1;
        race.fee = 2;
        race.prize[0] = 30, race.prize[1] = 5, race.prize[2] = 0;
    }
    return race;
}

}  // namespace server
