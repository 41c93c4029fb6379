// The race's cameras: which shots come, and whether they show the race.
#include "harness/harness.h"
#include "programme/programme.h"
#include "race/scene/camera.h"
#include "race_card.h"
#include "state/frame.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <tuple>

using namespace RunV;

namespace {

const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");

// Runs a race before the cameras, without the pictures of a course.
struct Broadcast {
    MainF::Runners runners;
    MainF::Director director;
    std::vector<int> shots;                 // up to the line
    int frames = 0, leaderSeen = 0, someoneSeen = 0;

    Broadcast() {
        for (int n = 1; n <= gMaxRacingHorse; ++n) runners.gRunHorse[n] = engine::createObject("runner");
    }

    void run() {
        director = {};
        shots.clear();
        frames = leaderSeen = someoneSeen = 0;
        director.prepare(engine::mainCamera());
        PubF::gTimeElapsed = 45;
        while (gRacMode == modeLive && gRacStatus != statusFinished) {
            const RaceEvents events = MainF::CalHorsePos(PubF::gTimeElapsed);
            if (events.stepped || gRacStatus != statusRunning) runners.place(gRacStatus != statusRunning);
            runners.move(1);
            director.getViewerCam(runners);
            const int leader = gRacRunSortHor[1];
            if (gRacRunHor[leader] > gRacDistance * 100) break;
            if (shots.empty() || shots.back() != director.lCamStatus) shots.push_back(director.lCamStatus);
            if (gRacStatus == statusRunning && leader != 0) count(leader);
        }
    }

private:
    void count(int leader) {
        ++frames;
        leaderSeen += sees(leader);
        bool someone = false;
        for (int n = 1; n <= gNoofRacingHorse; ++n) someone |= sees(n);
        someoneSeen += someone;
    }

    bool sees(int n) {
        const engine::Vec3 at = runners.gRunHorse[n].position() + engine::Vec3{0, 0.8f, 0};
        const auto through = [](const engine::Mat4& m, const float (&v)[4], float (&out)[4]) {
            for (int row = 0; row < 4; ++row) {
                out[row] = 0;
                for (int column = 0; column < 4; ++column) out[row] += m.m[column * 4 + row] * v[column];
            }
        };
        const float place[4] = {at.x, at.y, at.z, 1};
        float seen[4], clip[4];
        through(engine::mainCamera().viewMatrix(), place, seen);
        through(engine::mainCamera().projectionMatrix(), seen, clip);
        return clip[3] > 0 && std::abs(clip[0]) < clip[3] && std::abs(clip[1]) < clip[3];
    }
};

struct RaceCameras : testing::Test {
    harness::Player player{harness::sceneOf([] {})};
    Broadcast broadcast;
};

TEST_F(RaceCameras, ShotsFollowTheScriptOfTheDistance) {
    const struct {
        int distance;
        std::vector<int> shots;
    } cases[] = {{1200, {1, 2, 22, 23, 24, 25, 26, 27, 28, 29, 30}},
                 {2000, {1, 2, 12, 13, 14, 15, 16, 17, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.distance);
        ASSERT_EQ(makeCard(1, c.distance, 14, 1).start(markers), "");
        broadcast.run();
        EXPECT_EQ(broadcast.shots, c.shots);
    }
}

TEST_F(RaceCameras, TheLeaderIsInThePictureInEveryRaceOfTheProgramme) {
    std::set<std::tuple<int, int, int>> races;
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
        RaceF::getRaceList(group);
        for (int race = 1; race <= RaceF::gNoofRaceList; ++race) {
            races.insert({RaceF::gRaceLand[group][race], RaceF::gRaceDistance[group][race],
                          RaceF::gRaceClass[group][race]});
        }
    }
    ASSERT_GT(races.size(), 90u);
    for (const auto& [course, distance, raceClass] : races) {
        RaceCard card = makeCard(course, distance, 16, unsigned(course * 10000 + distance));
        card.raceClass = raceClass;
        if (course == 13 && distance == 1600) card.bend = raceClass == 8 ? 0 : 1;
        SCOPED_TRACE(testing::Message() << "course " << course << ", " << distance << " m, class " << raceClass);
        ASSERT_EQ(card.start(markers), "");
        broadcast.run();
        const int least = course != 1 && course != 3 ? 95 : distance == 1000 ? 65 : 85;
        EXPECT_GE(broadcast.leaderSeen * 100 / broadcast.frames, least);
        EXPECT_EQ(broadcast.someoneSeen, broadcast.frames);
    }
}

}  // namespace
