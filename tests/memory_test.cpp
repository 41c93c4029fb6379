// How much memory pictures take: of a large stable that a player looks through, of models that are no longer on show.
#include "allocations.h"
#include "engine/texture_data.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "road.h"
#include "stable/list.h"
#include "state/roster.h"

using namespace PubF;

namespace {

// Megabytes that pictures take. The process as a whole takes more: the graphics driver, here a program too, lets go of old
// pictures when it finds the time.
double memory() { return double(engine::pictureBytes()) / 1e6; }

struct Stable : Road {
    explicit Stable(const char* command = "") {
        if (*command) server.command(command);
        startAsNewPlayer("Anna Lee");
        EXPECT_TRUE(inHub());
        game->wait(3000);                      // the hub has asked for its news
    }
    // The pictures in view are painted, as for somebody who looks.
    void look() {
        engine::setUnattended(false);
        game->frames(2);
        engine::finishTextures();
        game->frame();
        engine::setUnattended(true);
    }
};

struct LargeStable : Stable {
    LargeStable() : Stable("lumars 500") {}
    void scrollThrough() {
        for (int row = 0; row < 500 / 6; row += 2) {
            look();
            game->drag({1000, 1000}, {1000, 140}, 200);
            game->wait(1000);
        }
        EXPECT_TRUE(game->shows(lastName()));
    }
    static std::string lastName() { return "\"" + PubF::gHORName[PubF::gHORName.size() - 1] + "\""; }
};

TEST_F(LargeStable, LookingAtAllLumarsCostsLittleMemory) {
    ASSERT_GE(gHORID.size(), 500);
    HorseListF::Start_HorseList(HorseListF::Plain);
    game->wait(1000);
    look();
    const double before = memory();
    scrollThrough();
    const double once = memory();
    HorseListF::showRegion(0);                 // from the top again
    scrollThrough();
    EXPECT_LT(memory() - before, 60);
    EXPECT_LT(memory() - once, 10);            // what was seen before costs nothing more
}

TEST_F(Stable, ARaceTakesItsPicturesAlong) {
    look();
    const double before = memory();
    ASSERT_TRUE(makeCard(1, 1200, 14, 1).fill());
    RacecourceF::LoadRacecourseScene(1);
    ASSERT_TRUE(game->waitFor([] { return RunV::gRacStatus == RunV::statusRunning; }));
    look();
    EXPECT_GT(memory() - before, 60);
    LoadingBoxF::GoScene("MainScr");
    ASSERT_TRUE(inHub());
    game->wait(1000);
    look();
    EXPECT_LT(memory() - before, 20);
}

// What the model's clothes are put together from belongs to no texture.
TEST_F(Stable, TheOutfitRoomLeavesNoLayersBehind) {
    constexpr long megabyte = 1'000'000;
    const long before = bytesHeld;
    LoadingBoxF::GoScene("JockeyCloth");
    ASSERT_TRUE(game->waitForScene("JockeyCloth"));
    game->wait(1000);
    EXPECT_GT(bytesHeld - before, 30 * megabyte);
    LoadingBoxF::GoScene("MainScr");
    ASSERT_TRUE(inHub());
    game->wait(1000);
    EXPECT_LT(bytesHeld - before, 15 * megabyte);
}

}  // namespace
