// The race programme and its timetable, the rules of entering races, and the odds.
#include "programme/entry.h"
#include "programme/timetable.h"
#include "simulation/card.h"
#include "simulation/odds.h"
#include "simulation/track.h"

#include "engine/clock.h"
#include "state/language.h"
#include "state/random.h"
#include "state/region.h"
#include "state/roster.h"

#include <gtest/gtest.h>

#include <array>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

using namespace RaceF;

struct Programmed : testing::Test {
    void SetUp() override { speak(2); }
    void TearDown() override { engine::clock::resetLocalTime(); }
    static void speak(int language) {
        PubF::gLang = language;
        for (int group = 1; group <= gNoofGroup; ++group) getRaceList(group);
    }
    template <class Visit>
    static void eachRace(Visit visit) {
        for (int group = 1; group <= gNoofGroup; ++group) {
            for (int race = 1; race <= gNoofRaceList; ++race) visit(group, race);
        }
    }
    // How many races have each value.
    template <class Value>
    static auto count(Value value) {
        std::map<decltype(value(1, 1)), int> counts;
        eachRace([&](int group, int race) { ++counts[value(group, race)]; });
        return counts;
    }
};

using Counts = std::map<int, int>;

TEST_F(Programmed, HasItsTotals) {
    const std::array<int, 3> classes[] = {{}, {31, 20, 19}, {32, 20, 18}, {31, 20, 19}, {32, 20, 18}, {31, 21, 18}};
    const std::array<int, 5> regions[] = {
        {}, {24, 9, 14, 15, 8}, {12, 17, 10, 22, 9}, {7, 12, 18, 23, 10}, {7, 11, 10, 32, 10}, {6, 11, 11, 34, 8}};
    for (int group = 1; group <= gNoofGroup; ++group) {
        std::array<int, 3> byClass{};
        std::array<int, 5> byRegion{};
        std::vector<int> international;
        int seconds = 0;
        for (int race = 1; race <= gNoofRaceList; ++race) {
            ++byClass[std::size_t(8 - gRaceClass[group][race])];
            ++byRegion[std::size_t(gRaceFlag[group][race] - 1)];
            if (gRaceInt[group][race] == 1) international.push_back(race);
            seconds += gRaceNoofSec[group][race];
        }
        EXPECT_EQ(byClass, classes[group]) << group;
        EXPECT_EQ(byRegion, regions[group]) << group;
        EXPECT_EQ(international, group == 1 ? std::vector({34, 40, 46, 52, 58, 64, 70})
                                            : std::vector({35, 41, 47, 53, 58, 64, 70}));
        EXPECT_EQ(seconds, 4 * 60 * 60);
        EXPECT_EQ(gRaceNoofSec[group][70], 255);
    }
    EXPECT_EQ(count([](int g, int r) { return gRaceTurnRoundLevel[g][r]; }),
              (Counts{{0, 56}, {1, 152}, {2, 110}, {3, 27}, {4, 5}}));
    EXPECT_EQ(count([](int g, int r) { return gRaceObliqueLevel[g][r]; }), (Counts{{0, 274}, {1, 71}, {2, 5}}));
    EXPECT_EQ(count([](int g, int r) { return gRaceGround[g][r]; }), (Counts{{1, 284}, {2, 66}}));

    // class, international, action points, entry, prizes
    using Costs = std::array<int, 7>;
    EXPECT_EQ(count([](int g, int r) {
                  return Costs{gRaceClass[g][r], gRaceInt[g][r], gRaceActionPoint[g][r], gRaceRegisterCredits[g][r],
                               gRaceFirstCredits[g][r], gRaceSecondCredits[g][r], gRaceThirdCredits[g][r]};
              }),
              (std::map<Costs, int>{{{6, 0, 2, 8, 80, 16, 8}, 74}, {{6, 0, 2, 10, 100, 20, 10}, 18},
                                    {{7, 0, 3, 10, 100, 20, 10}, 82}, {{7, 0, 3, 15, 150, 30, 15}, 19},
                                    {{8, 0, 5, 50, 500, 100, 50}, 86}, {{8, 0, 8, 100, 1000, 200, 100}, 31},
                                    {{8, 0, 10, 150, 1500, 300, 150}, 5}, {{8, 1, 15, 300, 3000, 600, 300}, 35}}));

    using Condition = std::pair<int, std::string>;   // class and entry credits as one number, condition
    EXPECT_EQ(count([](int g, int r) { return Condition(gRaceClass[g][r] * 1000 + gRaceRegisterCredits[g][r],
                                                        gRaceCondition[g][r]); }),
              (std::map<Condition, int>{{{6008, ""}, 74}, {{6010, ""}, 18}, {{7010, ""}, 77}, {{7010, "W3/"}, 4},
                                        {{7010, "A/"}, 1}, {{7015, "W3/"}, 18}, {{7015, ""}, 1}, {{8050, "W10/"}, 85},
                                        {{8050, "W10/A/"}, 1}, {{8100, "W10/"}, 30}, {{8100, "W10/A/"}, 1},
                                        {{8150, "W10/"}, 4}, {{8150, "W10/A/"}, 1}, {{8300, "G10/"}, 34},
                                        {{8300, "G10/A/"}, 1}}));

    const std::map<int, std::set<int>> fields{{6008, {10}},         {6010, {10}},     {7010, {12}},
                                              {7015, {12, 14}},     {8050, {14}},     {8100, {14, 16, 18}},
                                              {8150, {14, 16}},     {8300, {14, 16, 18, 20}}};
    std::map<int, std::set<int>> found;
    eachRace([&](int g, int r) {
        found[gRaceClass[g][r] * 1000 + gRaceRegisterCredits[g][r]].insert(gRaceNoofRacingHorse[g][r]);
    });
    EXPECT_EQ(found, fields);
}

TEST_F(Programmed, EveryRaceFitsItsRacecourse) {
    std::ifstream file(SOURCE_DIR "/assets/scenes/track-markers.txt");
    std::ostringstream markers;
    markers << file.rdbuf();
    const std::set<int> counterClockwise{4, 5, 7, 8, 10, 11, 12};
    std::set<std::pair<int, int>> raced;
    eachRace([&](int group, int race) {
        const int course = gRaceLand[group][race], distance = gRaceDistance[group][race];
        SCOPED_TRACE("course " + std::to_string(course) + " over " + std::to_string(distance));
        raced.insert({course, distance});
        RunV::gRacLand = course;
        RunV::gRacDistance = float(distance);
        RunV::gRacClass = gRaceClass[group][race];
        RaceCardF::gCur_RaceLeftRightTurn = gRaceLeftRightTurn[group][race];
        RaceCardF::gCur_RaceTurnRoundLevel = gRaceTurnRoundLevel[group][race];
        const TrackMarkers track = readTrackMarkers(markers.str(), RacecourceF::getSceneName(course));
        EXPECT_EQ(MainF::Init_TrackPoint(gRaceLeftRightTurn[group][race] == 2 ? mirrored(track) : track), "");
        bool bends = false;
        for (int i = 1; i <= 20 && MainF::gTrackPointDistance[i] < RunV::gRacDistance * 100; ++i) {
            bends |= MainF::gTrackCenter[i] != 0;
        }
        EXPECT_EQ(RacecourceF::CheckStraight(gRaceTurnRoundLevel[group][race]), !bends);
        EXPECT_EQ(gRaceLeftRightTurn[group][race], counterClockwise.contains(course) ? 2 : 1);
        if (course == 1 && distance == 1000) {
            EXPECT_LE(gRaceNoofRacingHorse[group][race], 14);   // its start lies far out
        }
    });
    EXPECT_EQ(raced.size(), 97u);
}

TEST_F(Programmed, NamesFollowTheLanguage) {
    const struct {
        int language;
        std::array<const char*, 3> names;   // of group A's races 1, 9 and 70
    } cases[] = {
        {1, {"特首盃", "千禧盃", "香港盃"}},
        {3, {"特首杯", "千禧杯", "香港杯"}},
        {4, {"チーフエグゼクティブＣ", "ミレニアムＣ", "香港カップ"}},
        {5, {"Chief Executive's Cup", "Millennium Cup", "Hong Kong Cup"}},
        {2, {"Chief Executive's Cup", "Millennium Cup", "Hong Kong Cup"}},
    };
    for (const auto& [language, names] : cases) {
        speak(language);
        EXPECT_EQ(gRaceDesc[1][1], names[0]);
        EXPECT_EQ(gRaceDesc[1][9], names[1]);
        EXPECT_EQ(gRaceDesc[1][70], names[2]);
        EXPECT_EQ(count([](int g, int r) { return gRaceDesc[g][r]; }).size(), 350u) << "a name twice in " << language;
    }
}

TEST_F(Programmed, SkillsCountByRace) {
    EXPECT_EQ(gRaceHorseSkill[1][1], "47");
    EXPECT_EQ(gRaceHorseSkill[1][9], "479");
    EXPECT_EQ(gRaceHorseSkill[1][70], "47C");
    EXPECT_EQ(getRaceSkill(0, 0), "");
    getRaceIntList();
    std::map<int, int> regions;
    std::set<std::string> skills;
    for (int race = 1; race <= gNoofRaceIntList; ++race) {
        ++regions[gRIN_Region[race]];
        skills.insert(gRIN_HorseSkill[race]);
        EXPECT_NE(gRIN_Racecourse[race], "");
    }
    EXPECT_EQ(regions, (Counts{{1, 6}, {2, 6}, {3, 6}, {4, 6}, {5, 1}, {6, 5}, {7, 5}}));
    EXPECT_EQ(skills, (std::set<std::string>{"4", "47", "48", "57", "58", "479"}));
}

// The timetable.

using PubF::DateToStr;

static void setServerTime(int day, int hour, int minute, int second, int month = 1, int year = 2024) {
    NetProcessF::gServerDiffSec = 0;
    engine::clock::setLocalTime({year, month, day, hour, minute, double(second)});
    getCurRaceInfo();
}

using Race = std::pair<std::int64_t, std::int64_t>;   // block count and number
static Race upcoming() { return {gRAICount, gRAIRacNo}; }
static Race last() { return {gRAILastCount, gRAILastRacNo}; }
static Race next() { return {gRAINextCount, gRAINextRacNo}; }

TEST_F(Programmed, TimetableAtGivenTimes) {
    const struct {
        int hour, minute, second;
        Race last, upcoming, next;
        const char* start;
    } cases[] = {
        {0, 0, 30, {8286, 1}, {8286, 2}, {8286, 3}, "2024/01/01 00:03:25"},
        {0, 3, 25, {8286, 2}, {8286, 3}, {8286, 4}, "2024/01/01 00:06:50"},       // starts this very second
        {3, 55, 44, {8286, 69}, {8286, 70}, {8287, 1}, "2024/01/01 03:55:45"},
        {3, 57, 0, {8286, 70}, {8287, 1}, {8287, 2}, "2024/01/01 04:00:00"},
        {4, 0, 0, {8287, 1}, {8287, 2}, {8287, 3}, "2024/01/01 04:03:25"},
        {8, 0, 0, {8288, 1}, {8288, 2}, {8288, 3}, "2024/01/01 08:03:25"},
        {23, 59, 59, {8291, 70}, {8292, 1}, {8292, 2}, "2024/01/02 00:00:00"},
    };
    for (const auto& at : cases) {
        setServerTime(1, at.hour, at.minute, at.second);
        EXPECT_EQ(last(), at.last);
        EXPECT_EQ(upcoming(), at.upcoming);
        EXPECT_EQ(next(), at.next);
        EXPECT_EQ(gRAIGroup, getRaceGroup(at.upcoming.first));
        EXPECT_EQ(gRAILastGroup, getRaceGroup(at.last.first));
        EXPECT_EQ(gRAINextGroup, getRaceGroup(at.next.first));
        EXPECT_EQ(DateToStr(gRaceStartTimeCur), at.start);
    }
    setServerTime(21, 4, 0, 0, 3, 2020);
    EXPECT_EQ(gRAICount, 1);
    setServerTime(20, 23, 0, 0, 3, 2020);
    EXPECT_EQ(last().first, -1);
    EXPECT_EQ((std::array{getRaceGroup(0), getRaceGroup(8286), getRaceGroup(8288), getRaceGroup(9)}),
              (std::array{5, 1, 3, 4}));
}

TEST_F(Programmed, TimetableKnowsTheStartsToCome) {
    setServerTime(1, 8, 36, 0);
    ASSERT_EQ(upcoming(), Race(8288, 12));
    const PubF::DateTime block = PubF::StrToDate("2024/01/01 08:00:00");
    for (int race = 12; race <= 70; ++race) EXPECT_EQ(gRaceStartTime[3][race], block + (race - 1) * 205);
    for (int race = 1; race <= 11; ++race) EXPECT_EQ(gRaceStartTime[4][race], block + 14400 + (race - 1) * 205);
    EXPECT_EQ(DateToStr(getDateTimeFromRacCount(8287)), "2024/01/01 08:37:35");
    EXPECT_EQ(DateToStr(getDateTimeFromRacCount(8289)), "2024/01/01 12:00:00");
    EXPECT_EQ(DateToStr(getDateTimeFromRacCount(8291)), "2024/01/01 20:00:00");
}

TEST_F(Programmed, TimetableIsComputedOnceASecondByTheServersClock) {
    setServerTime(1, 0, 0, 30);
    gRAICount = 0;
    getCurRaceInfo();
    EXPECT_EQ(gRAICount, 0);                                 // the same second: nothing new
    NetProcessF::gServerDiffSec = 4 * 60 * 60;               // a reply tells the server's time
    getCurRaceInfo();
    EXPECT_EQ(upcoming(), Race(8287, 2));
    engine::clock::setLocalTime({2023, 12, 31, 0, 0, 31});   // the player sets the clock back
    getCurRaceInfo();
    EXPECT_EQ(upcoming(), Race(8281, 2));
    NetProcessF::gServerDiffSec = 0;
}

// Entries.

struct Entries : Programmed {
    void SetUp() override {
        Programmed::SetUp();
        MainScrF::ClearHorseInfo();
    }
    static int enter(std::int64_t blockCount, int race, const char* name = "") {
        MainScrF::PushHorseInfo();
        const int row = PubF::gHORID.size() - 1;
        PubF::gHORRegisterRaceCount[row] = blockCount;
        PubF::gHORRegisterRaceNo[row] = race;
        PubF::gHORName[row] = name;
        return row;
    }
};

TEST_F(Entries, CloseBeforeTheStart) {
    // Race 12 of the block starts at 08:37:35, race 70 at 11:55:45.
    const struct {
        int hour, minute, second;
        Race entry;
        int state, closed;
    } cases[] = {
        {8, 37, 15, {8288, 13}, 2, 1},   // 20 s before
        {8, 37, 15, {8288, 14}, 0, 0},
        {8, 37, 15, {8288, 12}, 1, 1},
        {8, 37, 15, {8288, 5}, 1, 1},
        {8, 37, 15, {8287, 70}, 1, 1},
        {8, 37, 15, {8289, 1}, 0, 0},
        {8, 37, 5, {8288, 13}, 2, 1},    // 30 s before
        {8, 37, 4, {8288, 13}, 0, 0},
        {11, 55, 30, {8289, 1}, 2, 1},
        {11, 55, 0, {8289, 1}, 0, 0},
        {8, 37, 15, {0, 0}, 0, 1},       // no entry
    };
    for (const auto& at : cases) {
        setServerTime(1, at.hour, at.minute, at.second);
        SCOPED_TRACE(std::to_string(at.entry.first) + "/" + std::to_string(at.entry.second) + " at " +
                     DateToStr(PubF::getCurDateTime()));
        EXPECT_EQ(CheckisRacing(enter(at.entry.first, int(at.entry.second))), at.state);
        EXPECT_EQ(CheckRegisterStop(at.entry.first, int(at.entry.second)), at.closed);
    }
    EXPECT_EQ(CheckisRacing(0), 0);
    EXPECT_EQ(CheckUserRegister(8288, 14), 2);   // the first roster row with this entry
    EXPECT_EQ(CheckUserRegister(8288, 15), 0);
}

TEST_F(Entries, NearestToCome) {
    setServerTime(1, 9, 3, 0);
    ASSERT_EQ(upcoming(), Race(8288, 20));
    PubF::gUserRegion = 3;
    enter(8288, 19, "started");
    enter(8289, 3, "next block");
    enter(8288, 60, "nearest");
    enter(8288, 60, "same race");
    enter(0, 0, "free");
    CheckNearRegisterRacNo();
    EXPECT_EQ(gRaceNearRegister_HorseName, "nearest");
    EXPECT_EQ(Race(gRaceNearRegister_Count, gRaceNearRegister_RacNo), Race(8288, 60));
    EXPECT_EQ(gRaceNearRegister_Region, 3);
    MainScrF::ClearHorseInfo();
    CheckNearRegisterRacNo();
    EXPECT_EQ(gRaceNearRegister_HorseName, "");
    EXPECT_EQ(gRaceNearRegister_Region, 0);
}

TEST(ChampionPoints, GoByTheServersRows) {
    tables::clear(championPoints);
    EXPECT_EQ(getChampAddPoint(1, 6, 0, 0, 1, -1), 0);   // before the server has sent them
    for (int row = 1; row <= 8; ++row) {
        PubF::Fields points;
        for (int column = 1; column <= 15; ++column) points.push_back(std::to_string(row * 100 + column));
        tables::read(championPoints, tables::push(championPoints), points, 0);
        gCAP_MinHorse[row] = 3;
    }
    const struct {
        int type, raceClass, international, local, place, players, points;
    } cases[] = {
        {1, 6, 0, 0, 1, -1, 104}, {3, 7, 1, 1, 2, 3, 205},  {1, 8, 0, 0, 10, 20, 313}, {1, 8, 0, 1, 11, 20, 414},
        {2, 6, 0, 0, 0, 20, 514}, {2, 7, 0, 0, 3, 20, 606}, {2, 8, 0, 0, 1, 20, 704},  {2, 8, 0, 1, 1, 20, 804},
        {5, 8, 0, 0, 1, 20, 4 * 704}, {5, 8, 0, 1, 1, 20, 0}, {5, 7, 0, 0, 1, 20, 0},  {1, 8, 1, 0, 1, 20, 0},
        {1, 8, 0, 2, 1, 20, 0},   {4, 6, 0, 0, 1, 20, 0},   {1, 5, 0, 0, 1, 20, 0},    {1, 6, 0, 0, 1, 2, 0},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(getChampAddPoint(c.type, c.raceClass, c.international, c.local, c.place, c.players), c.points)
            << "type " << c.type << " class " << c.raceClass << " place " << c.place;
    }
}

TEST_F(Entries, Weights) {
    const int lumar = enter(0, 0);
    const struct {
        int given, raceClass, rating, firstPlaces, giWins, weight;
    } cases[] = {
        {120, 8, 0, 0, 0, 120}, {0, 8, 0, 0, 0, 126},    {0, 8, 0, 1, 9, 133},   {0, 7, 0, 1, 2, 130},
        {0, 7, 0, 1, 5, 133},   {0, 6, 80, 1, 0, 126},   {0, 6, 81, 1, 0, 126},  {0, 6, 82, 1, 0, 127},
        {0, 6, 95, 1, 0, 133},  {0, 6, 100, 1, 0, 133},  {0, 6, 100, 0, 0, 130}, {0, 5, 100, 1, 1, 0},
    };
    for (const auto& c : cases) {
        PubF::gHORPoint[lumar] = c.rating;
        PubF::gHORFirst[lumar] = c.firstPlaces;
        PubF::gHORG1[lumar] = c.giWins;
        EXPECT_EQ(CalHorseWT(lumar, c.given, c.raceClass), c.weight) << c.raceClass << " rating " << c.rating;
    }
}

// Odds.

struct Odds : testing::Test {
    static void price(std::initializer_list<int> betPoints, const std::string& seed) {
        RunV::gNoofRacingHorse = 0;
        for (int points : betPoints) gRAC_BetPoint[++RunV::gNoofRacingHorse] = points;
        PubF::gBetRndSeed = seed;
        CalBetPay();
    }
};

// Values worked out apart from the code, for these bet points and this seed; a draw too many or too early changes them.
TEST_F(Odds, FollowTheBetSeed) {
    price({7, 0, 20, 1}, "0123456789012345678901234567890123456789012345678"
                         "93141592653589793238462643383279502884197169399375105");
    const auto all = [](auto odds, bool ordered) {
        std::vector<float> list;
        for (int i = 1; i <= 4; ++i) {
            for (int j = ordered ? 1 : i + 1; j <= 4; ++j) {
                if (j != i) list.push_back(odds[i][j]);
            }
        }
        return list;
    };
    EXPECT_EQ(std::vector(&gRAC_BetWin[1], &gRAC_BetWin[5]), (std::vector{2.8f, 9345.f, 1.1f, 17.f}));
    EXPECT_EQ(std::vector(&gRAC_BetPlace[1], &gRAC_BetPlace[5]), (std::vector{1.01f, 3567.f, 1.01f, 5.7f}));
    EXPECT_EQ(all(gRAC_BetQ, false), (std::vector{9234.f, 1.1f, 24.f, 9345.f, 9890.f, 9.f}));
    EXPECT_EQ(all(gRAC_BetPQ, false), (std::vector{3456.f, 1.1f, 9.2f, 3567.f, 3012.f, 3.f}));
    EXPECT_EQ(all(gRAC_BetSQ, true),
              (std::vector{9567.f, 2.7f, 52.f, 9901.f, 9123.f, 9345.f, 1.1f, 9678.f, 7.f, 65.f, 9314.f, 25.f}));
    EXPECT_EQ(PubF::gBetRndSeed.drawn(), 52);
    EXPECT_EQ(gHotWinHorseNo, 3);
    EXPECT_EQ(gHotPlaceHorseNo, 1);   // as low as runner 3, which comes later
    EXPECT_EQ(std::pair(gHotQHorseNo1, gHotQHorseNo2), std::pair(1, 3));
    EXPECT_EQ(std::pair(gHotPQHorseNo1, gHotPQHorseNo2), std::pair(1, 3));
    EXPECT_EQ(std::pair(gHotSQHorseNo1, gHotSQHorseNo2), std::pair(3, 1));
}

TEST_F(Odds, WithoutBetPoints) {
    price({0, 0, 0}, std::string(100, '5'));
    for (int i = 1; i <= 3; ++i) {
        EXPECT_EQ(gRAC_BetWin[i], 1.3f);
        EXPECT_EQ(gRAC_BetPlace[i], 1.01f);
    }
    EXPECT_EQ(gRAC_BetQ[1][2], 1.1f);
    EXPECT_EQ(gRAC_BetSQ[2][1], 5.2f);
}

TEST_F(Odds, Rounding) {
    PubF::gBetRndSeed = std::string(100, '5');
    const struct {
        float (*round)(float);
        float odds, shown;
    } cases[] = {
        {RoundWinPay, 1.05f, 1.1f},   {RoundPlacePay, 1.05f, 1.05f}, {RoundPlacePay, 1.005f, 1.01f},
        {RoundWinPay, 2.25f, 2.2f},   {RoundWinPay, 2.75f, 2.8f},    {RoundQPay, 9.995f, 9},
        {RoundPQPay, 15.7f, 15},      {RoundWinPay, 250.8f, 250},    {RoundWinPay, 10000, 10000},
        {RoundWinPay, 10001, 9555},   {RoundPlacePay, 4001, 3555},   {RoundPQPay, 4001, 3555},
        {RoundQPay, 10001, 9555},
    };
    for (const auto& c : cases) EXPECT_EQ(c.round(c.odds), c.shown) << c.odds;
}
