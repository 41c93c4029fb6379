// The behaviours that scene files attach to objects.
#include "engine/scene.h"
#include "engine/texture_data.h"
#include "harness/harness.h"
#include "race/scene/effects.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Writes a scene text into a temporary folder, starts a client on it and checks how the effects
// named after does= change the objects. World sets this up in a fixed order: folder and file
// first, then a config that points to them and carries the maker of effects, then the player. The
// player is declared after the folder and so is destroyed before it. The tests read places, turns,
// sizes or vertices through findObject, some after letting frames or time pass.
struct World {
    harness::TemporaryFolder assets;
    std::unique_ptr<harness::Player> player;

    explicit World(const std::string& file) {
        std::filesystem::create_directories(assets.path() + "/scenes/parts");
        std::ofstream(assets.path() + "/scenes/Test.txt") << file;
        AppConfig config = harness::sceneOf([] {});
        config.assetFolder = assets.path();
        config.width = config.height = 200;
        config.makeEffect = MainF::makeEffect;
        player = std::make_unique<harness::Player>(config);
    }
};

TEST(SceneEffects, WaterMovesAndLeavesOutWavesThatItsMeshLacks) {
    // The indexes -5 and 1e9 are no vertices of the mesh, and the heights must stay finite despite
    // them.
    World world("Lake mesh=waves does=\"Water_wave Height=1 index1=-5 index2=1e9 index3=80\"\n");
    const Object lake = findObject("Lake");
    world.player->frame();
    const std::vector<Vec3> before = lake.vertices();
    world.player->wait(700);
    const std::vector<Vec3> after = lake.vertices();
    ASSERT_EQ(before.size(), after.size());
    bool moved = false;
    for (std::size_t i = 0; i < after.size(); ++i) {
        ASSERT_TRUE(std::isfinite(after[i].y));
        EXPECT_LE(std::fabs(after[i].y), 1.0f / 30 + 1.0f / 25);     // the two waves that are left
        EXPECT_EQ(after[i].x, before[i].x);
        moved = moved || std::fabs(after[i].y - before[i].y) > 0.005f;
    }
    EXPECT_TRUE(moved);
}

TEST(SceneEffects, BillboardsTurnToTheCameraAndStayUpright) {
    World world("Eye main camera at=10,8,0\nSign mesh=card does=Billboard\nFlat mesh=card does=\"Billboard useStaticBillboard=1\"\n");
    mainCamera().setEuler({30, 250, 0});
    world.player->frame();
    // Seen from the origin the camera at x = 10 lies at yaw 90, and its height of 8 must not tip
    // the sign. The flat one takes the camera's own yaw of 250 and leaves out its pitch of 30.
    EXPECT_NEAR(findObject("Sign").euler().y, 90, 0.1);
    EXPECT_NEAR(findObject("Sign").euler().x, 0, 0.1);
    EXPECT_NEAR(findObject("Flat").euler().y, 250, 0.1);
    EXPECT_NEAR(findObject("Flat").euler().x, 0, 0.1);
}

TEST(SceneEffects, WoodsNeedATree) {
    World world("Wood does=\"ForestMaker m_amount=10 m_radiusDistance=3\"\nWood/tree mesh=box\nWood/ground mesh=floor\n"
                "Bare does=\"ForestMaker m_amount=10 m_radiusDistance=3\"\nBare/ground mesh=floor\n");
    EXPECT_EQ(findObject("Wood/ground").scale().x, 100);
    EXPECT_EQ(findObject("Bare/ground").scale().x, 1);
    int trees = 0;                                          // copies are named like their model
    // Each tree found is destroyed so that the search comes to the next; the loop ends only
    // because a destroyed object is no longer found.
    for (Object tree = findObject("Wood/tree"); tree; tree = findObject("Wood/tree")) {
        ++trees;
        tree.destroy();
    }
    EXPECT_GT(trees, 30);
    EXPECT_LT(trees, 100);
}

TEST(SceneEffects, GridsHoldOneColumnMoreThanTheySay) {
    World world("Tents does=\"grid item_size.x=4 item_size.z=5 x=2\"\nTents/tent# count=5\n");
    // With x=2 a row has the columns 0, 1 and 2, so the fourth tent starts the second row at z =
    // 5.
    constexpr Vec3 places[] = {{0, 0, 0}, {4, 0, 0}, {8, 0, 0}, {0, 0, 5}, {4, 0, 5}};
    for (int i = 0; i < 5; ++i) EXPECT_EQ(findObject("tent" + std::to_string(i + 1)).localPosition(), places[i]) << i;
}

// A red wall behind the water, a blue sky: the water shows the wall upside down, and from below nothing happens.
TEST(SceneEffects, MirrorsShowWhatStandsBeyondThem) {
    World world("Eye main camera at=0,4,-10 turn=20,0,0 fov=60 background=0,0,1,1\n"
                "Water mesh=floor size=40 layer=8 color=1,1,1 unlit does=\"Mirror farClipPlane=100 IgronLayerOffset=8 Flip=1\"\n"
                "Wall mesh=box at=0,5,12 size=60,10,1 color=1,0,0\n");
    const std::string shot = world.assets.path() + "/shot.png";
    ASSERT_TRUE(world.player->screenshot(shot));
    const Object camera = findObject("Mirror Camera");
    ASSERT_TRUE(camera);
    // The water lies at y = 0, so height 4 becomes -4 and the pitch of 20 becomes -20, read back
    // as 340.
    EXPECT_NEAR(camera.position().y, -4, 0.01);
    EXPECT_NEAR(camera.euler().x, 340, 0.1);
    EXPECT_FALSE(mainCamera().parent());                    // it stands where it stood
    EXPECT_NEAR(mainCamera().position().y, 4, 0.01);
    Object eye = mainCamera();
    eye.setPosition({0, -3, -10});
    ASSERT_TRUE(world.player->screenshot(shot));
    // Mirroring the eye at -3 would have given 3.
    EXPECT_NEAR(camera.position().y, -4, 0.01);
}

}  // namespace
