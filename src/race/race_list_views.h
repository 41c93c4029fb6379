// The race list's views. The screen draws the one that is open and lets it feel the touch.
#pragma once
#include "gui/textures.h"
#include "programme/programme.h"
#include "race/race_rows.h"
#include "race/story.h"
#include "screen/popup.h"

#include <array>
#include <string>

namespace RaceListF {

using engine::Texture, PubF::ownPicture;

void drawInstead(std::string_view message);                     // a line where the races would be
void drawOldVersion();                                      // for a Lumar who can no longer race

inline constexpr int listRows = RaceF::gNoofRaceList;       // of either timetable
using RowButtons = std::array<popup::Button, listRows + 1>; // by row from 1

// The races to come, or those that have been, with the player's own results.
class TimetableView {
public:
    void draw();
    void release();
    void restoreScroll();

private:
    void drawRecord();
    void drawUpcoming();
    void drawPast();
    void drawRow(const ListedRace& race, int top);

    Texture recordBar = ownPicture("schedule/bk_bar");
    Texture numberPlate = ownPicture("schedule/icon_no");
    Texture panel = ownPicture("schedule/white_bar"), rowBar = ownPicture("schedule/white_bar2");
    Texture ground = ownPicture("schedule/white_bar3");
    Texture nowLine = ownPicture("schedule/yellow_line");
    Texture ownResult = ownPicture("result/winner_namebar");
    Texture replayPicture = ownPicture("schedule/btn_replay_schedule");
    Texture cardPicture = ownPicture("Lang/btn_table");
    Texture enterPicture = ownPicture("Lang/btn_competition");
    Texture pastPicture = ownPicture("Lang/btn_replay");
    Texture trophiesPicture = ownPicture("Lang/btn_seiha");
    popup::Button enter, trophies, otherTimetable;
    RowButtons cards;
    popup::ScrollView list;
    popup::Slide nextSlide{1920, 0, 0.4f};  // of the upcoming race
};

// The selected Lumar, beside the races that she can enter and beside her story.
class LumarCard {
public:
    bool warns = true;                      // of little training
    void draw();
    void release();                         // the switcher and the details
    void slideInAgain() { slide.restart(); }

private:
    Texture ground = ownPicture("schedule/left_infobase");
    popup::Button details;
    popup::Slide slide{-544, 0, 0.5f};
};

// The races that the selected Lumar can enter.
class RegistrationView {
public:
    void draw();
    void release();
    void slideInAgain() { slide.restart(); }

private:
    void drawRow(int row, const ListedRace& race, bool eligible, int left, int top);
    void enter(const ListedRace& race);

    Texture bar = ownPicture("Nominate/bar"), numberPlate = ownPicture("schedule/icon_no");
    Texture giftPicture = ownPicture("schedule/btn_winprize");
    Texture enterPicture = ownPicture("Lang/btn_season");
    Texture ineligiblePicture = ownPicture("Lang/btn_ineligible");
    Texture trophiesPicture = ownPicture("Lang/btn_seiha");
    Texture allPicture = ownPicture("Lang/btn_overview");
    Texture eligiblePicture = ownPicture("Lang/btn_recommended");
    Texture storyPicture = ownPicture("Lang/btn_story_mode");
    popup::Button otherRaces, trophies, story;
    RowButtons enters, conditions, gifts;
    popup::ScrollView list;
    popup::Slide slide{1331, 0};
};

// Her story: the chapters, or the races of the current one.
class StoryView {
public:
    void draw();
    void release();
    void showCurrent() { moveToCurrent = true; }    // scrolls to where she stands

private:
    void drawChapters(const Story& story);
    void drawChapter(const Story& story, int chapter, int left);
    void drawRaces(const Story& story);
    void drawRace(const Story& story, int number, int left);
    void drawGift(const Story& story);

    Texture seasonPicture = ownPicture("Lang/btn_seasonal_competition");
    Texture tick = ownPicture("SingleMode/icon_tick");
    Texture chapterTitle = ownPicture("SingleMode/base_story_Title");
    Texture namePlate = ownPicture("Training/bar_boardbase");
    Texture confirmPicture = ownPicture("Lang/btn_confirm");
    Texture resultPicture = ownPicture("Lang/btn_result");
    Texture raceGround = ownPicture("SingleMode/base_race");
    Texture raceShadow = ownPicture("SingleMode/base_race01");
    Texture enterPicture = ownPicture("Lang/btn_season");
    Texture retryPicture = ownPicture("Lang/btn_retry");
    Texture claimed = ownPicture("Lang/base_claimed");
    std::array<Texture, storyChapters + 1> chapterPictures;

    // A race's title, and the race that it belongs to: the Lumar or her chapter may have changed.
    struct Title {
        int group = 0, race = 0, title = 0;
        PubF::RaceTitle shown;
    };
    std::array<Title, chapterRaces + 1> titles;

    popup::Button openChapter{tutorial::Control::StoryChapter}, enter{tutorial::Control::StoryRace};
    popup::Button season, nextChapter, retry, back;
    popup::ScrollView chapters{{600, 270, 1320, 810}}, races{{600, 222, 1320, 780}};
    bool moveToCurrent = true, chaptersShown = true;
};

}  // namespace RaceListF
