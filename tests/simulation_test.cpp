// The race: it repeats to the bit, ends as the server decided, and goes right on every course.
#include "race_card.h"
#include "simulation/rules.h"
#include "text/txtf.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

using namespace RunV;

namespace {

struct Distances {
    int course;
    std::vector<int> metres;
};
const std::vector<Distances> courses = {
    {1, {1000, 1200, 1400, 1600, 1800, 2000, 2400}},
    {2, {1000, 1200, 1650, 1800, 2200}},
    {3, {1200, 1650, 1800}},
    {4, {1200, 1400, 1600, 1800, 2000, 2400, 2500}},
    {5, {1400, 1600, 2100}},
    {6, {1100, 1200, 1300, 1400, 1500, 1900, 2000, 2400}},
    {7, {1000, 1600, 1700, 1800, 2400}},
    {8, {1200, 1400, 1600, 1800, 2000}},
    {9, {1400, 1600, 1800, 2000, 2100, 2400}},
    {10, {1000, 1200, 1400, 1600, 1800, 2000, 2410}},
    {11, {1200, 1600, 1800, 1900, 2000}},
    {12, {1000, 1200, 1400, 1600, 1800, 2000, 2500, 2600, 3200}},
    {13, {1000, 1200, 1400, 1600, 2000, 2400, 2410}},
    {14, {1000, 1200, 1400, 1600, 1800, 2000}},
    {15, {1200, 1400}},
    {16, {1200, 1400, 1600, 1800, 2000, 2200, 2400, 2500, 3000, 3200}},
    {17, {1200, 1800}},
};

const std::string& markerList() {
    static const std::string list = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    return list;
}

// A hash of the runners' places after each step.
class Trace {
public:
    void add() {
        for (int i = 1; i <= gNoofRacingHorse; ++i) {
            for (float value : {gRacRunHor[i], gRacRunVer[i]}) {
                std::uint32_t bits;
                std::memcpy(&bits, &value, sizeof bits);
                hash = (hash ^ bits) * 1099511628211u;
            }
        }
    }
    std::uint64_t hash = 14695981039346656037u;
};

// The race from the opening of the gate, step by step.
template <class AfterStep>
void run(const RaceCard& card, AfterStep afterStep) {
    ASSERT_EQ(card.start(markerList()), "") << "course " << card.course << " over " << card.distance;
    gRacStatus = statusRunning;
    while (gRacStatus == statusRunning) {
        MainF::runRaceStep();
        afterStep();
    }
}

std::uint64_t traceOf(const RaceCard& card) {
    Trace trace;
    run(card, [&] { trace.add(); });
    return trace.hash;
}

std::uint64_t traceAtFrameRate(const RaceCard& card, float framesPerSecond) {
    EXPECT_EQ(card.start(markerList()), "");
    Trace trace;
    for (int steps = 0; gRacStatus != statusFinished;) {
        MainF::CalHorsePos(1000 / framesPerSecond);
        if (MainF::gRaceSteps == steps && gRacStatus != statusFinished) continue;
        steps = MainF::gRaceSteps;
        trace.add();
    }
    return trace.hash;
}

}  // namespace

TEST(Race, RepeatsToTheBit) {
    const RaceCard card = makeCard(9, 2400, 12, 5);
    const std::uint64_t hash = traceOf(card);
    EXPECT_EQ(hash, 1359382917687403269u) << "every compiler and build type gives this race";
    traceOf(makeCard(1, 1400, 20, 6));
    EXPECT_EQ(traceOf(card), hash) << "after a larger race";
    for (float rate : {20.0f, 60.0f, 144.0f}) {
        EXPECT_EQ(traceAtFrameRate(card, rate), hash) << rate << " frames a second";
    }

    Trace watched;
    run(card, [&] {
        watched.add();
        for (int i = 1; i <= gNoofRacingHorse; ++i) {
            RunF::CheckLeftHorse(i, 10);
            RunF::CheckRightHorse(i, 100);
            RunF::CheckFrontHorse(i, 300, 20);
            MainF::CalActualHorPosition_New(i, false, 0, 0, 16);
        }
    });
    EXPECT_EQ(watched.hash, hash) << "while the scene asks for room and places the runners";
}

// These results come from a second simulation, written apart from this one; but not the second race's, in which runners
// are held up until the end: it shows that they stay as they are.
TEST(Race, RunsAsWorkedOutTwice) {
    const struct {
        int course, distance, runners;
        unsigned number;
        std::uint64_t trace;
        std::int64_t times;   // each times its place, added up
    } cases[] = {
        {1, 1000, 14, 1, 10552122672610150885u, 6160613},  {2, 2200, 20, 3, 6357926699210009861u, 29294744},
        {5, 2100, 16, 2, 17364049430621229349u, 17399946}, {12, 3200, 20, 4, 9972129634619894917u, 40965142},
        {13, 1600, 9, 7, 4688170057482690293u, 4263950},   {16, 3000, 18, 6, 4020624186077670869u, 31318418},
        {17, 1200, 2, 8, 3252496493244989493u, 211225},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.course) + " over " + std::to_string(c.distance));
        EXPECT_EQ(traceOf(makeCard(c.course, c.distance, c.runners, c.number)), c.trace);
        std::int64_t times = 0;
        for (int place = 1; place <= gNoofRacingHorse; ++place) times += place * gRacRunTime[gRacRunAIWinner[place]];
        EXPECT_EQ(times, c.times);
    }
}

TEST(Race, DrawsInTheAgreedOrder) {
    const int runners = 13;
    ASSERT_EQ(makeCard(3, 1200, runners, 1).start(markerList()), "");
    EXPECT_EQ(MainF::gStartDraws.steeringStarts, runners);
    EXPECT_EQ(MainF::gStartDraws.marginLeads, runners - 1);
    EXPECT_EQ(MainF::gStartDraws.runnerSetUp, 2 * runners);
    EXPECT_EQ(MainF::gStartDraws.readyPoses, runners);

    // The first number that a seed of "000999..." gives is 0.001, the third 0.099, the fourth 0.999.
    RaceCard card = makeCard(3, 1200, 4, 1);
    card.seed = "000999" + std::string(194, '0');
    ASSERT_EQ(card.start(markerList()), "");
    EXPECT_EQ(gRacRunAIWinnerStart[1], 110000 - 20);
    EXPECT_EQ(gRacRunAIWinnerStart[4], 110000 - 19981);
}

// Two races on every course and distance.
TEST(Race, EndsAsTheServerDecided) {
    int races = 0, runners = 0, astray = 0, leaders = 0;
    for (const Distances& course : courses) {
        for (int distance : course.metres) {
            for (unsigned number : {1u, 2u}) {
                const int field = number == 1 ? 8 : 14;
                const RaceCard card = makeCard(course.course, distance, field, number + unsigned(distance));
                SCOPED_TRACE(std::to_string(course.course) + " over " + std::to_string(distance));
                const float line = float(distance) * 100;
                std::vector<float> off;
                int leader = 0;
                run(card, [&] {
                    const int winner = gRacRunAIWinner[1];
                    if (gRacRunHor[winner] < line) {
                        leaders += leader != gRacRunSortHor[1];
                        leader = gRacRunSortHor[1];
                    } else if (off.empty()) {
                        for (int i = 1; i <= gNoofRacingHorse; ++i) {
                            if (i != winner) off.push_back(gRacRunHor[i] - line - gRacRunAIWinnerDis[i]);
                        }
                    }
                });
                ++races;
                EXPECT_EQ(gRacRunResult[1], gRacRunAIWinner[1]);
                for (int place = 1; place <= gNoofRacingHorse; ++place) {
                    const std::int64_t time = gRacRunTime[gRacRunAIWinner[place]];
                    EXPECT_GT(time, place == 1 ? distance * 55 : gRacRunTime[gRacRunAIWinner[place - 1]] - 1);
                    EXPECT_LE(time, gRacLastTime);
                }
                // In the sharp turns of course 2 runners count as slow and are moved aside: some lose their margin.
                if (course.course == 2) continue;
                std::sort(off.begin(), off.end());
                const float middle = off[off.size() / 2];
                runners += int(off.size());
                for (float way : off) {
                    astray += std::fabs(way - middle) > 10;
                    EXPECT_LT(std::fabs(way - middle), 600) << "even for a runner that was held up";
                }
            }
        }
    }
    EXPECT_LT(astray, runners / 20) << "gaps that are more than 10 cm from the server's margins";
    EXPECT_GT(leaders, races * 3) << "changes of the lead";
}

// In the sharp turns of course 2 everybody is slow, and slow runners are put back.
TEST(Race, TheWinnerIsNeverPutBack) {
    for (unsigned number : {25u, 34u, 37u, 53u}) {
        float before = 0;
        run(makeCard(2, 2200, 14, number), [&] {
            const int winner = gRacRunAIWinner[1];
            EXPECT_GE(gRacRunHor[winner], before) << number;
            before = gRacRunHor[winner];
        });
        EXPECT_EQ(gRacRunResult[1], gRacRunAIWinner[1]) << number;
    }
}

// The finish of a race whose runners have crossed the line with these times, in the server's order; 0: not yet.
std::vector<std::int64_t> finish(const std::vector<std::int64_t>& times, bool timeLimit) {
    EXPECT_EQ(makeCard(1, 1200, int(times.size()), 1).start(markerList()), "");
    gRacStatus = statusRunning;
    for (int place = 1; place <= gNoofRacingHorse; ++place) {
        const int h = gRacRunAIWinner[place];
        gRacRunTime[h] = times[std::size_t(place - 1)];
        gRacRunFinish[h] = gRacRunTime[h] != 0;
        if (gRacRunFinish[h]) gRacRunResult[++gRacTempResult] = h;
        else gRacRunTime[h] = timeLimit ? gRacLastTime + 1 : 1;
        gRacRunHor[h] = gRacRunFinish[h] ? 122001.0f : 119000.0f;
    }
    MainF::StartCalRunning();
    EXPECT_EQ(gRacStatus, statusFinished);
    std::vector<std::int64_t> result;
    for (int place = 1; place <= gNoofRacingHorse; ++place) result.push_back(gRacRunTime[gRacRunAIWinner[place]]);
    return result;
}

TEST(Race, GivesTimesInTheOrderOfTheResult) {
    using Times = std::vector<std::int64_t>;
    const struct {
        Times crossed, shown;
    } cases[] = {
        {{60200, 60200, 60200, 60250}, {60200, 60200, 60201, 60250}},            // at most two share the first place
        {{60200, 60200, 60300, 60400}, {60200, 60200, 60300, 60400}},
        {{60200, 60300, 60300, 60300, 60300}, {60200, 60300, 60300, 60301, 60302}},
        {{60200, 60100, 60250, 60240, 60500}, {60200, 60201, 60250, 60251, 60500}},   // crossed in another order
    };
    for (const auto& c : cases) EXPECT_EQ(finish(c.crossed, false), c.shown);
    const Times stopped = finish({70000, 70000, 70000, 0, 71000, 0}, true);
    EXPECT_EQ(Times(stopped.begin(), stopped.begin() + 3), (Times{70000, 70000, 70001}));
    EXPECT_EQ(stopped[4], 71000);
    EXPECT_EQ(std::min(stopped[3], stopped[5]), -6);
    EXPECT_EQ(std::max(stopped[3], stopped[5]), -5);
}

TEST(Race, EndsWhenRunnersNeverReachTheLine) {
    ASSERT_EQ(makeCard(1, 1200, 5, 1).start(markerList()), "");
    gRacStatus = statusRunning;
    gRacRunGateDelate.fill(1000000);
    while (gRacStatus == statusRunning && MainF::gRaceSteps < 10000) MainF::runRaceStep();
    EXPECT_EQ(gRacStatus, statusFinished);
    EXPECT_EQ(gRacRunTime[5], -5);
    EXPECT_EQ(std::int64_t(MainF::gRaceSteps), (gRacLastTime + 30000) / gRacTimeFlag + 1);
}

TEST(Race, EndsWithADamagedCard) {
    for (int value : {std::numeric_limits<int>::min(), std::numeric_limits<int>::max()}) {
        RaceCard card = makeCard(2, 1200, 8, 1);
        for (RaceCard::Runner& r : card.runners) {
            r.stall = r.maxSpeed = r.reserve = r.method = r.starting = r.control = r.turnRound = value;
            r.margin = float(value) * 1e20f;
        }
        run(card, [] {});
        EXPECT_EQ(gRacTempResult, 8);
    }
}

TEST(Race, ShowsTheLast200MetresAgain) {
    for (int runners : {2, 9}) {   // with two there is no third to end the replay
        ASSERT_EQ(makeCard(6, 1200, runners, 3).start(markerList()), "");
        std::vector<float> live, again;
        int sounds = 0, gates = 0, replays = 0;
        bool over = false;
        MainF::lLast200 = 1;
        for (int frame = 0; frame < 20000 && !over; ++frame) {
            const bool replay = gRacMode == modeReplay;
            const RaceEvents events = MainF::CalHorsePos(45);
            sounds += events.startSounds;
            gates += events.gateOpens;
            replays += events.replayStarts;
            over = events.over;
            if (!replay && gRacMode == modeLive && MainF::gRaceSteps > 0) live.push_back(gRacRunHor[2]);
            if (gRacMode == modeReplay && !over) again.push_back(gRacRunHor[2]);
        }
        EXPECT_TRUE(over);
        EXPECT_EQ(sounds + gates + replays, 3);
        ASSERT_GT(again.size(), 200u);   // 200 m take 11 s
        const auto start = std::search(live.begin(), live.end(), again.begin(), again.begin() + 100);
        ASSERT_NE(start, live.end());
        EXPECT_TRUE(std::equal(again.begin(), again.end(), start));
    }
}

TEST(Track, RefusesWhatCannotBeRacedOn) {
    const auto fault = [](RaceCard card, const std::string& markers) { return card.start(markers); };
    const auto without = [](const std::string& marker) {
        std::string list = markerList();
        const std::size_t at = list.find("PlayGround_HK_SaiTin " + marker + " ");
        return list.erase(at, list.find('\n', at) - at);
    };
    EXPECT_EQ(fault(makeCard(1, 1200, 8, 1), markerList()), "");
    EXPECT_EQ(fault(makeCard(1, 1300, 8, 1), markerList()), "there is no course 1 over 1300 m");
    EXPECT_EQ(fault(makeCard(2, 1400, 8, 1), markerList()), "there is no course 2 over 1400 m");
    EXPECT_NE(fault(makeCard(18, 1200, 8, 1), markerList()), "");
    EXPECT_EQ(fault(makeCard(1, 1200, 8, 1), without("TrackPoint 6")), "course 1 over 1200 m has no TrackPoint6");
    EXPECT_EQ(fault(makeCard(1, 1200, 8, 1), without("TrackCenter 1")), "course 1 over 1200 m has no TrackCenter1");
    EXPECT_NE(fault(makeCard(1, 1200, 8, 1), ""), "");
}

// Walks along every course and across the line: a metre on the course is about a metre in the scene, the runner looks
// where it goes, and one further out stands further from the rail.
TEST(Track, LeadsThroughTheScene) {
    for (const Distances& course : courses) {
        for (int distance : course.metres) {
            SCOPED_TRACE(std::to_string(course.course) + " over " + std::to_string(distance));
            ASSERT_EQ(makeCard(course.course, distance, 2, 1).start(markerList()), "");
            engine::Vec3 before;
            int astray = 0;
            for (int metre = 0; metre <= distance + 30; ++metre) {
                gRacRunHor[1] = float(metre * 100);
                gRacRunVer[1] = 100;
                MainF::CalActualHorPosition_New(1, false, 0, 0, 0);
                const engine::Vec3 at = MainF::lHorsePos[1], way = at - before;
                const float length = std::sqrt(way.x * way.x + way.z * way.z);
                const float yaw = MainF::lHorseRot[1].y * 3.14159265f / 180;
                const float ahead = (way.x * std::cos(yaw) - way.z * std::sin(yaw)) / length;
                if (metre > 0) astray += length < 0.85f || length > 1.25f || ahead < 0.98f;
                before = at;
            }
            EXPECT_LE(astray, 2);
        }
    }
}

TEST(Track, StartsInsideTheRails) {
    const struct {
        int course, distance, stall;
        float ver;
    } cases[] = {{1, 1000, 1, 1400}, {1, 1200, 1, 200},   {1, 1000, 20, 2666}, {4, 1200, 12, 1095},
                 {4, 1200, 13, 1360}, {12, 1200, 1, 450}, {12, 1400, 1, 50},   {9, 1600, -3, 0}};
    for (const auto& c : cases) {
        RaceCard card = makeCard(c.course, c.distance, 1, 1);
        card.runners[0].stall = c.stall;
        ASSERT_EQ(card.start(markerList()), "");
        EXPECT_EQ(gRacRunVer[1], c.ver) << c.course << " over " << c.distance << ", stall " << c.stall;
    }
}

TEST(Track, GateGoesOnceTheFieldIsPast) {
    const struct {
        int course, distance;
        float mark;   // 0: it stays
    } cases[] = {{1, 2400, 80000}, {1, 1800, 140000}, {2, 1650, 45000}, {4, 2000, 160000}, {4, 2400, 40000},
                 {13, 2410, 40000}, {13, 2400, 0},    {9, 2400, 0},     {17, 1800, 60000}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.course) + " over " + std::to_string(c.distance));
        ASSERT_EQ(makeCard(c.course, c.distance, 1, 1).start(markerList()), "");
        gRacRunSortHor[1] = 1;
        gRacRunHor[1] = c.mark + 1;
        EXPECT_FALSE(RacecourceF::SetGateHide()) << "still closed";
        gGateOpen = true;
        EXPECT_EQ(RacecourceF::SetGateHide(), c.mark > 0);
        gRacRunHor[1] = c.mark > 0 ? c.mark : float(c.distance) * 100;
        EXPECT_FALSE(RacecourceF::SetGateHide());
    }
}

TEST(Card, StartsOnlyWithACompleteResult) {
    RaceF::ClearRacingData();
    gNoofRacingHorse = 3;
    const auto starts = [](std::vector<int> places) {
        for (int i = 1; i <= 3; ++i) RaceF::gRAC_Result[i] = places[std::size_t(i - 1)];
        return RaceF::CheckRacingStart();
    };
    PubF::gRndServerSeed = "1";
    EXPECT_EQ(starts({2, 3, 1}), 1);
    for (const auto& places : std::vector<std::vector<int>>{{2, 0, 1}, {1, 1, 2}, {1, 2, 4}, {-1, 2, 3}}) {
        EXPECT_EQ(starts(places), 0);
    }
    PubF::gRndServerSeed.clear();
    EXPECT_EQ(starts({1, 2, 3}), 0);

    RaceF::gRAC_HOR_Name[20] = "Old";
    RaceF::ClearRacingData();
    EXPECT_EQ(RaceF::gRAC_HOR_Name[20], "") << "a smaller card before this one leaves nothing behind";
}

// Runners on the home straight of course 1, each at its place.
void place(const std::vector<std::pair<float, float>>& places) {
    ASSERT_EQ(makeCard(1, 1200, int(places.size()), 1).start(markerList()), "");
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        gRacRunHor[i] = places[std::size_t(i - 1)].first;
        gRacRunVer[i] = places[std::size_t(i - 1)].second;
    }
}

TEST(Rules, RoomEndsAtRailsAndRunners) {
    place({{100000, 40}, {100100, 300}, {99900, 2618}, {100500, 40}});
    EXPECT_EQ(RunF::CheckRightHorse(1, 80), 40);
    EXPECT_EQ(gCRHRetHorseNo, 0) << "the rail is nobody";
    EXPECT_EQ(RunF::CheckLeftHorse(1, 200), 300 - 40 - 82 - 1);
    EXPECT_EQ(gCLHRetHorseNo, 2);
    EXPECT_EQ(RunF::CheckLeftHorse(3, 100), 48);
    EXPECT_EQ(RunF::CheckFrontHorse(1, 400, 0), 500 - 210 - 1);
    EXPECT_EQ(gCFHRetHorseNo, 4);
    EXPECT_EQ(RunF::CheckFrontHorseDistance(1), 500);
    EXPECT_EQ(RunF::CheckFrontHorseDistance(4), 2000);
}

TEST(Rules, APushReachesFourRunners) {
    place({{100000, 0}, {100000, 83}, {100000, 166}, {100000, 249}, {100000, 332}, {100000, 415}});
    RunF::CalLeftMove(1, 100);
    EXPECT_EQ(gRacRunRemindLeftNext[1], 100);
    for (int i = 2; i <= 5; ++i) EXPECT_EQ(gRacRunRemindLeftNext[i], 100) << i;
    EXPECT_EQ(gRacRunRemindLeftNext[6], 0);
}

TEST(Rules, TopSpeedFollowsTheReserve) {
    place({{0, 0}});
    gRacRunTopPower[1] = 800;
    const int top = gRacHORMaxSpeed[1];
    const struct {
        float left;
        int cut;
    } cases[] = {{900, 0}, {760, 0}, {759, 5}, {280, 60}, {240, 70}, {80, 110}, {79, 120}, {0, 120}};
    for (const auto& c : cases) {
        gRacRunCurTopPower[1] = c.left;
        RunF::ChangeMaxSpeedDependonTopPower(1);
        EXPECT_EQ(gRacRunCurMaxSpeed[1], top - c.cut) << c.left;
    }
    gRacRunCurSpeed[1] = 800;
    RunF::AddSpeed(1, 20, 900);
    EXPECT_EQ(gRacRunCurSpeed[1], 800) << "nothing left to raise it";
}

TEST(Rules, TimesReadAsPeopleWriteThem) {
    EXPECT_EQ(RunF::DispRacTime(0, 2), "");
    EXPECT_EQ(RunF::DispRacTime(9876, 2), "9.87");
    EXPECT_EQ(RunF::DispRacTime(59999, 2), "59.99");
    EXPECT_EQ(RunF::DispRacTime(65432, 2), "1:05.43");
    EXPECT_EQ(RunF::getRacLastTime(2410), 165000);
    EXPECT_EQ(RunF::getRacLastTime(2411), 175000);
}

TEST(Rules, MarginsHaveTheirWords) {
    TxtF::Init_Language();
    const struct {
        float margin;
        const char* text;
    } cases[] = {{0, "Level"},         {1, "Nose"},           {5.5f, "Short head"},   {50, "Head"},
                 {110, "Neck"},        {140, "1/4"},          {220, "1/2"},           {320, "3/4"},
                 {430, "1"},           {431, "1-1/4 body"},   {571, "1-1/2 body"},    {651, "1-3/4 body"},
                 {751, "2 body"},      {860, "2-1/4 body"},   {9900, "23-1/4 body"},  {9901, "Lost"},
                 {9999, "Nil"},        {0.5f, "Lost"},        {-1, "Lost"}};
    for (const auto& c : cases) EXPECT_EQ(RunF::getWinDistance(c.margin), c.text) << c.margin;
}
