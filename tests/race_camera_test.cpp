// The camera director: which shots come. Whether they show the race is for courses_test.
#include "broadcast.h"
#include "harness/harness.h"

#include <gtest/gtest.h>

namespace {

TEST(RaceCameras, ShotsFollowTheScriptOfTheDistance) {
    const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    harness::Player player{harness::sceneOf([] {})};
    Broadcast broadcast;
    for (engine::Object& model : broadcast.runners.gRunHorse) model = engine::createObject("runner");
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

}  // namespace
