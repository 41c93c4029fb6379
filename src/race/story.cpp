// Reading a Lumar's story.
#include "race/story.h"

#include "programme/programme.h"
#include "state/language.h"
#include "state/records.h"
#include "state/roster.h"
#include "state/rules.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace RaceListF {

Story storyOf(int row) {
    Story story;
    story.chapter = std::clamp(gHORStoryMode[row], 0, storyChapters);
    const Fields result = getData2(gHORStoryResult[row], "~");
    story.finished = std::clamp(ArrayInt(result, 0), 0, chapterRaces);
    story.retries = ArrayInt(result, 1);
    story.retriesAllowed = getStoryRetry(story.chapter);
    story.gift = ArrayStr(result, 2);
    story.places = ArrayStr(result, 3);
    story.missed = ArrayInt(result, 4) != 0;
    return story;
}

StoryRace storyRace(int row, int number) {
    constexpr int length = 4;                    // group, two digits of the race, goal
    const std::string code = Mid(gHORStoryRaceList[row], (number - 1) * length + 1, length);
    const bool digits = code.size() == length && std::ranges::all_of(code, [](char c) { return c >= '0' && c <= '9'; });
    if (!digits) return {};
    StoryRace race{toInt(code.substr(0, 1)), toInt(code.substr(1, 2)), toInt(code.substr(3)), 0};
    if (!RaceF::inProgramme(race.group, race.race)) return {};
    if (gHORStoryMode[row] == 1 && number <= 3) race.title = number;
    return race;
}

int StoryRace::actionPoints() const { return title ? 1 : RaceF::gRaceActionPoint[group][race]; }
int StoryRace::credits() const { return title ? 2 : RaceF::gRaceRegisterCredits[group][race]; }
int StoryRace::firstPrize() const { return title ? 30 : RaceF::gRaceFirstCredits[group][race] / 2; }
int StoryRace::secondPrize() const { return title ? 5 : RaceF::gRaceSecondCredits[group][race] / 2; }

RaceTitle storyTitle(int title) {
    const std::string* const names[] = {&TxtF::StoryMode1_Desc, &TxtF::StoryMode2_Desc, &TxtF::StoryMode3_Desc};
    if (title < 1 || title > 3) return {};
    return {engine::loadTexture("RaceTitle/racetitle_s0" + CStr(title) + gLangStr), *names[title - 1]};
}

}  // namespace RaceListF
