// The race on the screen, played from the gate to the result screen.
#include "allocations.h"
#include "engine/scene.h"
#include "engine/texture.h"
#include "game/game.h"
#include "gui/model.h"
#include "harness/harness.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "screen/scenes.h"
#include "state/roster.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <map>

using namespace RunV;
using engine::Vec3;

namespace {

const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");

struct RaceScene : testing::Test {
    harness::TemporaryFolder data;
    harness::Player player{gameConfig(SOURCE_DIR "/config/galvory.conf", data.path())};

    // Opens the race and waits until it can be seen.
    void open(const RaceCard& card) {
        ASSERT_TRUE(card.fill());
        LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
        RacecourceF::LoadRacecourseScene(card.course);
        ASSERT_TRUE(player.waitFor([&] {
            return engine::sceneName() == RacecourceF::getSceneName(card.course) && !LoadingBoxF::gShowLoadingBox;
        }));
    }
    bool atResult() {
        return LoadingBoxF::gLoadingSceneArr == std::vector<std::string>{"MainScr", "RaceResult"};
    }
    bool runsTo(int status) { return player.waitFor([&] { return gRacStatus == status; }, 400000); }
};

float between(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.y - b.y, a.z - b.z); }

engine::Object model(int n) { return engine::findObject("RaceHorse" + std::to_string(n) + "/KV_model_baseBody"); }
Vec3 modelPlace(int n) { return model(n).position(); }

// Each model moves from the place that the race gives it to the next, and is never anywhere else.
TEST_F(RaceScene, TheModelsRunTheRaceThatIsRunWithoutAWindow) {
    for (const auto& [course, distance] : {std::pair(1, 1200), {2, 1650}, {4, 2000}, {9, 2400}, {16, 2500}}) {
        SCOPED_TRACE(course);
        const RaceCard card = makeCard(course, distance, 8, 3);
        ASSERT_EQ(card.start(markers), "");
        std::vector<PerRunner<Vec3>> places;
        const auto note = [&places] {
            for (int n = 1; n <= gNoofRacingHorse; ++n) MainF::CalActualHorPosition_New(n, false, 0, 0, 45);
            places.push_back(MainF::lHorsePos);
        };
        note();
        gRacStatus = statusRunning;
        while (gRacStatus == statusRunning) {
            MainF::runRaceStep();
            note();
        }
        ASSERT_GT(places.size(), 500u);

        open(card);
        ASSERT_TRUE(runsTo(statusRunning));
        std::size_t compared = 0;
        while (gRacStatus == statusRunning && gRacMode == modeLive) {
            player.frame();
            const auto step = std::size_t(MainF::gRaceSteps);
            if (step == 0 || step >= places.size()) continue;
            for (int n = 1; n <= gNoofRacingHorse; ++n) {
                const Vec3 from = places[step - 1][n], to = places[step][n];
                const Vec3 model = modelPlace(n);
                ASSERT_NEAR(between(from, model) + between(model, to), between(from, to), 0.01f)
                    << "step " << step << ", runner " << n;
            }
            ++compared;
        }
        EXPECT_GT(compared, places.size());
    }
}

// From the first stride to the last, in the bends and behind the line.
TEST_F(RaceScene, AFootOnTheGroundStandsStill) {
    for (const int rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        player.setFrameRate(rate);
        open(makeCard(2, 1200, 4, 1));
        ASSERT_TRUE(runsTo(statusRunning));
        std::map<std::string, Vec3> standing;
        int steps = 0;
        float farthest = 0;
        for (; gRacStatus == statusRunning; player.frame()) {
            for (int n = 1; n <= gNoofRacingHorse; ++n) {
                const engine::Object body = model(n);
                for (const std::string side : {"L", "R"}) {
                    const std::string whose = std::to_string(n) + side;
                    const std::string leg = "bodybase/root/DEF-spine/DEF-pelvis." + side + "/DEF-thigh." + side;
                    const engine::Object foot = body.child(leg + "/DEF-shin." + side + "/DEF-foot." + side);
                    const Vec3 sole = foot.position() + foot.forward() * 0.1f - foot.up() * 0.07f;
                    const Vec3 above = sole - body.position(), up = body.up();      // she leans into the bend
                    if (above.x * up.x + above.y * up.y + above.z * up.z > 0.008f || body.state() != "Run_Spd01") {
                        standing.erase(whose);
                    } else if (const auto [place, begins] = standing.try_emplace(whose, sole); begins) {
                        ++steps;
                    } else {
                        farthest = std::max(farthest, std::hypot(sole.x - place->second.x, sole.z - place->second.z));
                    }
                }
            }
        }
        EXPECT_GT(steps, 1000);
        EXPECT_LT(farthest, 0.1f);                  // metres; with a step to the side
    }
}

TEST_F(RaceScene, ClocksDontDependOnTheFrameRate) {
    RaceCard card = makeCard(1, 1200, 4, 1);
    for (const int rate : {30, 120}) {
        SCOPED_TRACE(rate);
        player.setFrameRate(rate);
        open(card);
        double waited = 0, title = 0;
        for (int i = 0; i < 10 * rate; ++i) {
            waited += gRacStatus != statusRunning;
            title += player.shows("Running/racepattern_GI");
            player.frame();
        }
        EXPECT_NEAR(waited / rate, 3.5, 0.1);
        EXPECT_NEAR(title / rate, 7, 0.1);
    }
}

TEST_F(RaceScene, EveryWayThroughTheRaceEndsAtTheResultOnce) {
    enum Skip { Never, AtTheStart, InTheRace, InTheReplay, Twice };
    for (const Skip skip : {Never, AtTheStart, InTheRace, InTheReplay, Twice}) {
        SCOPED_TRACE(skip);
        RaceCard card = makeCard(1, 1200, 6, 2);
        for (auto& runner : card.runners) {
            if (runner.place == 6) runner.margin = -9000;       // the last comes in long after the others
        }
        open(card);
        const auto tapSkip = [&] { return player.tap("Running/btn_skip"); };
        if (skip == AtTheStart) {
            EXPECT_FALSE(tapSkip()) << "there is nothing to skip yet";
        }
        ASSERT_TRUE(runsTo(statusRunning));
        player.wait(skip == InTheRace ? 30000 : 3000);
        if (skip != Never && skip != InTheReplay) {
            ASSERT_TRUE(tapSkip());
            EXPECT_GE(gRacRunHor[gRacRunSortHor[1]], gRacLastDistance[2]);
        }
        engine::pauseApp(true);
        engine::pauseApp(false);
        ASSERT_TRUE(player.waitFor([] { return gRacMode == modeReplay; }, 400000));
        player.wait(1000);
        if (skip == InTheReplay || skip == Twice) {
            ASSERT_TRUE(tapSkip());
        }
        if (skip == Twice) player.tap("Running/btn_skip");
        ASSERT_TRUE(player.waitFor([&] { return atResult(); }, 60000));
        player.wait(3000);
        EXPECT_TRUE(atResult());
    }
}

TEST_F(RaceScene, RailsAndPostsSuitTheRace) {
    const std::string jadeBay = "PlayGround_HK_SaiTin_Track/Lugger_W_Race", finish = "Final_Line_Prefab/Line_";
    const struct {
        int course, distance, raceClass;
        std::vector<std::string> stand, areGone;       // while the leader comes from 780 to 750 m before the line
    } cases[] = {
        {1, 1000, 7, {jadeBay + "1000", finish + "Finish"}, {jadeBay + "1800", finish + "100m", finish + "200m"}},
        {1, 1600, 8, {jadeBay + "1800", finish + "Finish", finish + "100m", finish + "200m"}, {jadeBay + "1000", finish + "500m"}},
        {5, 1600, 8, {"TokyoAllFence_Prefab/FencMoving_M1600m"}, {"TokyoAllFence_Prefab/FenceMoving_NormalA"}},
        {13, 1600, 8, {"Ascot_Playground_Prefab/Hide_Fence"}, {"HideLugger1600_C7"}},
        {13, 1600, 7, {"HideLugger1600_C7"}, {"Ascot_Playground_Prefab/Hide_Fence"}},
        {16, 1600, 8, {"HideLuggerOutSide1", finish + "200m"}, {"HideLuggerInSide1", finish + "300m"}},  // it is in the bend
        {16, 2400, 8, {"HideLuggerInSide1"}, {"HideLuggerOutSide1"}},      // it stood until the field had passed
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.course << ", " << c.distance << " m, class " << c.raceClass);
        RaceCard card = makeCard(c.course, c.distance, 6, 1);
        card.raceClass = c.raceClass;
        if (c.course == 13) card.bend = c.raceClass == 8 ? 0 : 1;
        open(card);
        ASSERT_TRUE(runsTo(statusRunning));
        EXPECT_FALSE(engine::findObject(finish + "Finish").active());
        if (c.distance == 2400) {
            EXPECT_TRUE(engine::findObject("HideLuggerOutSide1").active());
        }
        ASSERT_TRUE(player.waitFor([] { return leaderHor() > gRacLastDistance[8] + 2000; }, 400000));
        player.frame();
        for (const std::string& name : c.stand) EXPECT_TRUE(engine::findObject(name).active()) << name;
        for (const std::string& name : c.areGone) EXPECT_FALSE(engine::findObject(name).active()) << name;
    }
}

TEST_F(RaceScene, TheRunnersLeavePrints) {
    open(makeCard(1, 1200, 8, 1));
    ASSERT_TRUE(runsTo(statusRunning));
    player.wait(2000);
    const Vec3 print = engine::findObject("FootPrint").position();
    float nearest = 1000;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        nearest = std::min(nearest, between(print, modelPlace(n)));
    }
    EXPECT_GT(nearest, 1);
    EXPECT_LT(nearest, 40);
}

TEST_F(RaceScene, TenMoreRacesTakeNoMoreMemory) {
    constexpr int first = 4;                                    // by then all that is loaded once is there
    long before = 0;
    for (int race = 1; race <= first + 10; ++race) {
        open(makeCard(1, 1200, 8, unsigned(race)));
        ASSERT_TRUE(runsTo(statusRunning));
        player.wait(1000);
        ASSERT_TRUE(player.tap("Running/btn_skip"));
        ASSERT_TRUE(player.waitFor([&] { return atResult() && !LoadingBoxF::gShowLoadingBox; }, 100000));
        engine::finishTextures();                               // a picture under way counts for nobody
        if (race == first) before = bytesHeld;
    }
    EXPECT_TRUE(player.waitFor([&] { return bytesHeld < before + 30'000; }, 5000)) << bytesHeld - before;
}

TEST_F(RaceScene, TheHorseViewFollowsFromBehindAndNobodyStandsInItsWay) {
    open(makeCard(1, 1200, 16, 1));
    ASSERT_TRUE(runsTo(statusRunning));
    player.wait(5000);
    ASSERT_TRUE(player.tap("Running/btn_zoom"));
    player.wait(600);
    ASSERT_NE(MainF::lRaceCameraNo, 0);
    const engine::Object camera = engine::findObject("RaceCamera"), followed = model(MainF::lRaceCameraNo);
    int hidden = 0;
    std::vector<bool> shown;
    for (int n = 0; n <= gNoofRacingHorse; ++n) shown.push_back(n == 0 || model(n).active());
    for (int frame = 0; frame < 2000; ++frame) {
        player.frame();
        const Vec3 eye = camera.position(), ahead = followed.forward(), way = followed.position() - eye;
        ASSERT_NEAR(way.x * ahead.x + way.z * ahead.z, 2.3f, 0.01f);
        ASSERT_LT(between(camera.up(), followed.up()), 0.001f);     // it leans into the bend with her
        for (int n = 1; n <= gNoofRacingHorse; ++n) {
            const Vec3 at = model(n).position();
            const float away = std::hypot(at.x - eye.x, at.z - eye.z);
            shown[n] = n == MainF::lRaceCameraNo || away >= (shown[n] ? 1 : 1.3f);   // between the two she stays as she was
            ASSERT_EQ(model(n).active(), shown[n]) << n;
            hidden += !shown[n];
        }
    }
    EXPECT_GT(hidden, 0);
    ASSERT_TRUE(player.tap("Running/btn_zoom"));
    player.frames(2);
    for (int n = 1; n <= gNoofRacingHorse; ++n) EXPECT_TRUE(model(n).active());
    EXPECT_TRUE(engine::mainCamera().cameraEnabled());
}

// In the outfit room and on the race card she turns, in the race the view that follows her.
TEST_F(RaceScene, ADragTurnsAsFarAtAnyFrameRate) {
    const auto direction = [](engine::Object object) {
        const Vec3 ahead = object.forward();
        return std::atan2(ahead.x, ahead.z) * 180 / 3.1415927f;
    };
    const auto go = [this](std::string_view scene) {
        LoadingBoxF::GoScene(scene);
        ASSERT_TRUE(player.waitForScene(scene));
    };
    const auto turns = [&](float degrees, const std::function<float()>& angle) {
        for (const float to : {800.f, 400.f}) {
            const float before = angle();
            player.drag({600, 700}, {to, 700}, 1000);
            EXPECT_NEAR(std::remainder(angle() - before, 360), to > 600 ? -degrees : degrees, 0.01f);
        }
    };
    MainScrF::PushHorseInfo();
    for (const int rate : {30, 60, 144, 240}) {
        SCOPED_TRACE(rate);
        player.setFrameRate(rate);
        open(makeCard(1, 1200, 8, 1));
        ASSERT_TRUE(runsTo(statusRunning));
        player.wait(1000);
        ASSERT_TRUE(player.tap("Running/btn_zoom"));
        player.wait(1000);
        const engine::Object followed = model(MainF::lRaceCameraNo);
        turns(20, [&] { return direction(engine::findObject("RaceCamera")) - direction(followed); });

        go("RaceCard");
        player.wait(1000);
        turns(200 / 3.f, [&] { return direction(engine::findObject("CameraBox")); });

        go("JockeyCloth");
        player.wait(1000);
        turns(200 / 3.f, [&] { return direction(PubF::ObjbaseBody); });
    }
}

// Her portrait rises when she is chosen.
TEST_F(RaceScene, TheNextTapOnHerPortraitLetsHerGo) {
    open(makeCard(1, 1200, 8, 1));
    ASSERT_TRUE(runsTo(statusRunning));
    for (const float y : {905, 1065}) {
        player.wait(1000);
        player.tap(engine::Vec2{250, y});
        EXPECT_NE(MainF::lRaceCameraNo, 0) << y;
        player.wait(260);                                       // a third of a second from tap to tap
        player.tap(engine::Vec2{250, y});
        EXPECT_EQ(MainF::lRaceCameraNo, 0) << y;
    }
}

// In a story race the rivals' owners have no names.
TEST_F(RaceScene, TheHorseViewNamesTheOwnerOnlyWhereThereIsAName) {
    open(makeCard(1, 1200, 8, 1));
    ASSERT_TRUE(runsTo(statusRunning));
    player.wait(1000);
    player.tap(engine::Vec2{380, 1010});                        // the number beside the first portrait
    player.frames(2);
    const int followed = MainF::lRaceCameraNo;
    ASSERT_NE(followed, 0);
    RaceF::gRAC_USR_ID[followed] = 77;
    for (const std::string name : {"Ben Hill", ""}) {
        RaceF::gRAC_USR_Name[followed] = name;
        player.frames(2);
        const std::string list = player.list();
        const bool twoBars = list.find("Pub/winner_bar") != list.rfind("Pub/winner_bar");
        EXPECT_EQ(twoBars, !name.empty()) << list;
    }
}

TEST_F(RaceScene, ACourseThatCantBeRacedOnLeadsBackToTheCard) {
    RaceCard card = makeCard(1, 1300, 6, 1);                    // no race there runs over 1300 m
    ASSERT_TRUE(card.fill());
    LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
    RacecourceF::LoadRacecourseScene(card.course);
    ASSERT_TRUE(player.waitFor([] { return !LoadingBoxF::gShowLoadingBox; }));
    player.wait(1000);
    ASSERT_TRUE(player.tap("Pub/btn_tick_on") || player.tap("Pub/btn_close"));
    player.wait(100);
    EXPECT_EQ(LoadingBoxF::getCurScene(), "RaceCard");
}

}  // namespace
