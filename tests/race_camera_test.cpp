// The camera director: which shots come, and whether they show the player's runner. Whether they show the race is for
// courses_test.
#include "broadcast.h"
#include "harness/harness.h"

#include <algorithm>
#include <array>
#include <gtest/gtest.h>

namespace {

struct RaceCameras : testing::Test {
    const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    harness::Player player{harness::sceneOf([] {})};
    Broadcast broadcast;
    RaceCameras() {
        for (engine::Object& model : broadcast.runners.gRunHorse) model = engine::createObject("runner");
    }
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

// In every race of the programme, for the runner whom the cameras would miss longest if she were nobody's.
TEST_F(RaceCameras, ThePlayersRunnerIsNeverMissedForLong) {
    constexpr float step = 0.045f;                           // seconds
    int missedBefore = 0;
    for (const auto& [course, distance, raceClass] : racesOfTheProgramme()) {
        RaceCard card = makeCard(course, distance, 18, unsigned(course * 10000 + distance));
        card.raceClass = raceClass;
        if (course == 13 && distance == 1600) card.bend = raceClass == 8 ? 0 : 1;
        std::array<float, RunV::gMaxRacingHorse + 1> unseen{}, longest{};
        const auto watch = [&] {
            if (RunV::leaderHor() >= RunV::gRacLastDistance[4]) return;
            for (std::size_t n = 1; n <= card.runners.size(); ++n) {
                unseen[n] = broadcast.sees(int(n)) ? 0 : unseen[n] + step;
                longest[n] = std::max(longest[n], unseen[n]);
            }
        };
        ASSERT_EQ(card.start(markers), "");
        broadcast.run(watch);
        card.own = int(std::max_element(longest.begin(), longest.end()) - longest.begin());
        SCOPED_TRACE(testing::Message() << "course " << course << " over " << distance << " m, class " << raceClass
                                        << ", runner " << card.own);
        missedBefore += longest[std::size_t(card.own)] > 20;

        unseen = longest = {};
        float sinceCut = 99, shortestShot = 99;
        engine::Vec3 eye;
        bool leftLeader = false;                             // on her way home
        ASSERT_EQ(card.start(markers), "");
        broadcast.run([&] {
            watch();
            const engine::Vec3 way = engine::mainCamera().position() - std::exchange(eye, engine::mainCamera().position());
            sinceCut += step;
            if (std::hypot(way.x, way.z) > 4) shortestShot = std::min(shortestShot, std::exchange(sinceCut, 0.0f));
            const int followed = broadcast.director.lCamFrontHorse;
            const bool home = RunV::leaderHor() > RunV::gRacLastDistance[4];
            leftLeader |= home && followed == card.own && RunV::gRacRunHor[followed] < RunV::leaderHor();
        });
        EXPECT_LT(longest[std::size_t(card.own)], 20);
        EXPECT_GT(shortestShot, 2.5f);
        EXPECT_FALSE(leftLeader);
    }
    EXPECT_GT(missedBefore, 50);
}

}  // namespace
