// The camera director: which shots come, and whom they show. What stands before them is for courses_test.
#include "broadcast.h"
#include "harness/harness.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <utility>

namespace {

// How suddenly the camera's turning changes between two cuts.
struct Jolts {
    float worst = 0;                                         // degrees from step to step
    void note(const engine::Object& camera) {
        const engine::Vec3 way = camera.position() - std::exchange(place, camera.position());
        const float turned = std::remainder(camera.euler().y - std::exchange(yaw, camera.euler().y), 360.0f);
        const float change = std::abs(turned - std::exchange(turn, turned));
        sinceCut = std::hypot(way.x, way.z) > 3 ? 0 : sinceCut + 1;
        if (sinceCut > 1) worst = std::max(worst, change);
    }

private:
    engine::Vec3 place;
    float yaw = 0, turn = 0;
    int sinceCut = 0;
};

struct RaceCameras : testing::Test {
    const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    harness::Player player{harness::sceneOf([] {})};
    Broadcast broadcast;
    RaceCameras() {
        for (engine::Object& model : broadcast.runners.gRunHorse) model = engine::createObject("runner");
    }
    bool leaderRunsAtTheSideOfAHalfEmptyPicture() const {
        const float leader = broadcast.inPicture(Broadcast::leader()).x;
        for (int n = 1; n <= RunV::gNoofRacingHorse; ++n) {
            if (broadcast.sees(n) && broadcast.inPicture(n).x * leader < 0) return false;
        }
        return std::abs(leader) > 0.5f;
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

// Over all races of the programme, with the next runner, the player's own while she is near and, in the home straight, the
// winner. In the end the line is in the middle.
TEST_F(RaceCameras, ThePictureStaysWithTheLeaderAndHoldsWhoFollowsHer) {
    struct {
        int steps = 0, seen = 0;
        void note(bool sees) { ++steps, seen += sees; }
        float share() const { return float(seen) / float(steps); }
    } leader, next, nextAtTheLine, own, winner, halfEmpty;
    Jolts jolts;
    for (const auto& [course, distance, raceClass] : racesOfTheProgramme()) {
        RaceCard card = makeCard(course, distance, 18, unsigned(course * 10000 + distance));
        card.raceClass = raceClass;
        if (course == 13 && distance == 1600) card.bend = raceClass == 8 ? 0 : 1;
        card.own = 18;
        ASSERT_EQ(card.start(markers), "");
        broadcast.run([&] {
            jolts.note(engine::mainCamera());
            if (RunV::leaderHor() < RunV::gRacFirstDistance[2]) return;
            leader.note(broadcast.sees(Broadcast::leader()));
            next.note(broadcast.sees(RunV::gRacRunSortHor[2]));
            if (RunV::leaderHor() > RunV::gRacDistance * 100 - 5000) nextAtTheLine.note(broadcast.sees(RunV::gRacRunSortHor[2]));
            halfEmpty.note(leaderRunsAtTheSideOfAHalfEmptyPicture());
            if (RunV::leaderHor() > RunV::gRacLastDistance[3]) winner.note(broadcast.sees(RunV::gRacRunAIWinner[1]));
            else if (RunV::leaderHor() - RunV::gRacRunHor[card.own] < 3000) own.note(broadcast.sees(card.own));
        });
        const engine::Object& first = broadcast.runners.gRunHorse[Broadcast::leader()];     // her front is at the line
        EXPECT_NEAR(Broadcast::inPicture(first.position() + first.forward() * 2).x, 0, 0.2f) << course << ", " << distance << " m";
    }
    EXPECT_LT(jolts.worst, 0.6f);
    EXPECT_GT(leader.share(), 0.999f);
    EXPECT_GT(next.share(), 0.98f);
    EXPECT_GT(nextAtTheLine.share(), 0.98f);
    EXPECT_LT(halfEmpty.share(), 0.005f);
    EXPECT_GT(own.share(), 0.95f);
    EXPECT_GT(winner.share(), 0.98f);
}

}  // namespace
