// The scene graph: places and turns, handles, clones, animations, scene files, cameras and what they draw.
#include "engine/clock.h"
#include "engine/gui.h"
#include "engine/render.h"
#include "engine/scene_graph.h"
#include "harness/harness.h"
#include "mistakes.h"

#include <GLES3/gl3.h>
#include <SDL.h>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <memory>

using namespace engine;

namespace {

// Starts a client on small scene texts and checks the engine through its handles and through the
// pixels it draws. A World writes the text to a temporary folder and then starts the player; tests
// that need further files write them there afterwards and load the scene again. Then they change
// objects, let frames or time pass and compare numbers, or take a Picture, which reads the screen
// back. The flag here is shared with glGetString below and is set before the World that is to see
// it.
bool onCard = false;           // what the engine is told that it draws on: it wants smooth edges only there

// A running client whose one scene has this file.
struct World {
    harness::TemporaryFolder assets;
    std::unique_ptr<harness::Player> player;

    explicit World(std::string_view file, std::function<void()> gui = [] {}) {
        std::filesystem::create_directories(assets.path() + "/scenes/parts");
        std::ofstream(assets.path() + "/scenes/Test.txt") << file;
        AppConfig config = harness::sceneOf(std::move(gui));
        config.assetFolder = assets.path();
        config.width = config.height = 200;
        player = std::make_unique<harness::Player>(config);
    }
};

void expectNear(Vec3 a, Vec3 b, const char* what = "") {
    // Angles are compared as plain numbers, without wrapping: 359.995 does not count as near 0.
    EXPECT_NEAR(a.x, b.x, 0.01) << what;
    EXPECT_NEAR(a.y, b.y, 0.01) << what;
    EXPECT_NEAR(a.z, b.z, 0.01) << what;
}

// Of the finished picture: 0xRRGGBB.
struct Picture {
    std::vector<std::uint8_t> bytes;
    explicit Picture(World& world) {
        // The picture file is not read; the bytes come from the screen after the shot. ASSERT_TRUE
        // cannot be used in a constructor, so after a failed shot the reading goes on.
        EXPECT_TRUE(world.player->screenshot(world.assets.path() + "/shot.png"));
        bytes = readScreen(screenWidth(), screenHeight());
    }
    int at(int x, int y) const {
        // Row 0 is the top. With a width of 200, pixel 50,100 starts at byte (100 * 200 + 50) * 4
        // = 80200. The width is the window's at this moment, so it must not change after the
        // picture was taken; x and y are not checked.
        const std::uint8_t* pixel = &bytes[std::size_t(y * screenWidth() + x) * 4];
        return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    }
};

void expectColour(int got, int wanted, const char* what) {
    // Each channel may be off by 3 of 255, so rounding while blending passes: 0x7f7f00 counts as
    // 0x808000.
    for (int shift = 0; shift < 24; shift += 8) EXPECT_NEAR(got >> shift & 255, wanted >> shift & 255, 3) << what << std::hex << " " << got;
}

}  // namespace

// The engine asks for the renderer's name; this takes the place of the driver's own function.
const GLubyte* glGetString(GLenum) { return reinterpret_cast<const GLubyte*>(onCard ? "a graphics card" : "llvmpipe"); }

TEST(Scene, PlacesFollowTheirParents) {
    World world("Room at=10,0,0 turn=0,90,0 size=2\nRoom/Table at=0,0,3\nRoom/Table/Cup hidden at=1,1,0\n");
    const Object table = findObject("Room/Table"), cup = findObject("Table/Cup");
    // The parent's size works before its turn: 3 along z becomes 6, the yaw lays it along x, and
    // 10 + 6 = 16. The cup's 1,1,0 becomes 2,2,0 and, turned, 0,2,-2 from the table.
    expectNear(table.position(), {16, 0, 0});              // yaw 90 turns z to x
    expectNear(cup.position(), {16, 2, -2});
    expectNear(cup.euler(), {0, 90, 0});
    expectNear(cup.forward(), {1, 0, 0});
    expectNear(cup.right(), {0, 0, -1});
    EXPECT_FALSE(cup.active());

    Object moving = cup;
    moving.setPosition({1, 2, 3});
    expectNear(cup.position(), {1, 2, 3});
    moving.move({0, 0, 5});
    // The step goes along the object's own forward, here x, and is not stretched by the room's
    // size of 2: 1 + 5 = 6.
    expectNear(cup.position(), {6, 2, 3});
    moving.turnAround({0, 0, 3}, 90);                      // clockwise from above: from the right to the near side
    // From the pivot the cup lies at 6,2,0; the quarter turn makes that 0,2,-6, and adding the
    // pivot's z of 3 gives -3.
    expectNear(cup.position(), {0, 2, -3});
    expectNear(cup.euler(), {0, 180, 0});
    moving.setParent({});
    expectNear(cup.position(), {0, 2, -3});
    expectNear(cup.scale(), {2, 2, 2});                    // as large as before
    EXPECT_FALSE(findObject("Table/Cup"));
    Object room = findObject("Room");
    room.setParent(table);                                 // below itself: refused
    EXPECT_FALSE(room.parent());
    // Under a size of 0 a world position cannot be turned back into a local one, so the call below
    // must leave the table's 0,0,3 alone. At size 1 that gives 10 + 3 = 13.
    room.setScale({});                                     // nothing in there has a place any more, and none is invented
    Object inside = table;
    inside.setPosition({5, 5, 5});
    room.setScale({1, 1, 1});
    expectNear(table.position(), {13, 0, 0});
}

TEST(Scene, AnglesApplyInTheirOrderAndReadBack) {
    World world("Thing\n");
    Object thing = findObject("Thing");
    // Angles are expected back between 0 and 360, so the list keeps to that form. Its pitches stay
    // off 90, where yaw and roll turn about the same axis and cannot be told apart.
    for (const Vec3 angles : {Vec3{0, 0, 0}, {30, 350, 20}, {330, 10, 200}, {89, 180, 90}, {0, 359.5f, 0}}) {
        thing.setEuler(angles);
        expectNear(thing.euler(), angles);
        thing.setRotation(thing.rotation());
        expectNear(thing.euler(), angles);
    }
    thing.setEuler({90, 0, 0});
    expectNear(thing.forward(), {0, -1, 0}, "positive pitch looks down");
    thing.setEuler({0, 0, 90});
    thing.turn({0, 0, -90});
    thing.turn({0, 400, 0});
    expectNear(thing.euler(), {0, 40, 0});
    thing.setPosition({0, 5, 0});
    thing.lookAt({5, 0, 0});
    expectNear(thing.euler(), {45, 90, 0});
    thing.lookAt({0, 5, 0});                               // at itself: nothing to do
    expectNear(thing.euler(), {45, 90, 0});
}

TEST(Scene, HandlesOutliveTheirObjects) {
    World world("A/B/C mesh=box\nsecond/B/C at=7,0,0\n");
    Object a = findObject("A"), c = findObject("B/C");
    EXPECT_EQ(c, a.child("B/C"));                          // the first in the file
    EXPECT_EQ(findObject("second/B/C").position().x, 7);
    // A path has to match whole names in their order from parent to child, and an empty part finds
    // nothing.
    for (const char* none : {"", "/", "B/", "B/A", "C/B", "second/A"}) EXPECT_FALSE(findObject(none)) << none;
    a.destroy();
    EXPECT_FALSE(a);
    EXPECT_FALSE(c);
    EXPECT_TRUE(findObject("B/C"));                        // the other one
    Object old = findObject("second");
    // The new scene has objects of the same names, yet handles from before must not come to life
    // for them.
    loadScene("Test");
    world.player->frame();
    EXPECT_FALSE(old);
    for (Object none : {old, c, Object()}) {               // every call does nothing and gives a default
        none.setPosition({1, 1, 1}), none.turn({1, 1, 1}), none.setActive(true), none.setParent(none), none.destroy();
        none.setText("x"), none.play("x"), none.playClip("x"), none.setFieldOfView(3), none.renderNow(), none.lookAt({});
        EXPECT_EQ(none.position(), Vec3());
        EXPECT_EQ(none.scale(), (Vec3{1, 1, 1}));
        EXPECT_FALSE(none.clone() || none.parent() || none.child("B") || none.active() || none.playingClip());
        EXPECT_EQ(none.name(), "");
        EXPECT_EQ(none.state(), "");
    }
}

TEST(Scene, ClonesMoveByThemselves) {
    World world("Gate\nstate Open 1 stay\nkey Door at steady 0:0 1:10,0,0\nGate/Door mesh=box\n");
    Object gate = findObject("Gate");
    std::vector<Object> copies;                            // many, so that the graph grows while it copies
    for (int i = 0; i < 300; ++i) copies.push_back(gate.clone());
    for (const Object copy : copies) ASSERT_EQ(copy.name(), "Gate");
    // Stops the original alone. The copies run on, so after 1.5 s copy 7 has its door at the last
    // key, x = 10, at its own new height of 100.
    gate.setAnimatorSpeed(0);
    const Vec3 stopped = gate.child("Door").position();
    copies[7].setPosition({0, 100, 0});
    world.player->wait(1500);
    expectNear(copies[7].child("Door").position(), {10, 100, 0});
    expectNear(gate.child("Door").position(), stopped);
    copies[7].destroy();
    EXPECT_TRUE(copies[8].child("Door"));
}

TEST(Animation, StatesFollowEachOther) {
    World world("Runner\n"
                "state Wait 1 loop\nkey . at steady 0:0 1:1,0,0\n"
                "state Jump 0.5 next=Land\nkey . at steady 0:5,0,0 0.5:6,0,0\n"
                "state Land 0.5 stay\nkey . at steady 0:7,0,0 0.5:8,0,0\n"
                "state Wave 1 stay\nkey Hand at steady 0:0,1,0 1:0,2,0\n"
                "Runner/Hand\n");
    Object runner = findObject("Runner");
    EXPECT_EQ(runner.state(), "Wait");
    clock::setTimeScale(0);
    runner.play("Jump");
    EXPECT_EQ(runner.state(), "Jump");
    EXPECT_NEAR(runner.position().x, 5, 0.001);            // in its pose at once, though time stands still
    world.player->wait(1000);
    EXPECT_NEAR(runner.position().x, 5, 0.001);
    clock::setTimeScale(1);
    runner.play("Wave", 1);                                // the second layer leaves the first alone
    world.player->wait(250);
    EXPECT_NEAR(runner.position().x, 5.5, 0.05);
    // By the end of this wait Wave has run for 600 ms: Jump ended after 500 and gave way to Land,
    // while the hand is at 1 + 0.6 = 1.6.
    world.player->wait(350);
    EXPECT_EQ(runner.state(), "Land");
    EXPECT_EQ(runner.state(1), "Wave");
    EXPECT_NEAR(runner.child("Hand").localPosition().y, 1.6, 0.05);
    world.player->wait(2000);
    EXPECT_NEAR(runner.position().x, 8, 0.001);            // it stays in its last pose
    // The name is taken over even so, and with no clip to move it the runner goes back to its
    // place in the file.
    runner.play("a state without a clip");
    EXPECT_EQ(runner.state(), "a state without a clip");
    EXPECT_NEAR(runner.position().x, 0, 0.001);
    // Nothing is expected of these layers but that the calls return.
    runner.play("Wait", 2);
    runner.play("Wait", -1);
}

TEST(Animation, ClipsWrapAsTheyAreTold) {
    World world("Post\nstate Still 1\nstate Swing 1\nkey . turn steady 0:0 1:0,100,0\n");
    Object post = findObject("Post");
    post.playClip("nothing");
    EXPECT_FALSE(post.playingClip());
    // After 1500 ms of a clip that takes 1000, Once has ended and given up its pose, Loop is half
    // way through its second round at 50, and ClampForever holds 100 and still counts as playing.
    const struct { Object::Wrap wrap; bool playing; float yaw; } cases[] = {
        {Object::Wrap::Once, false, 0}, {Object::Wrap::Loop, true, 50}, {Object::Wrap::ClampForever, true, 100}};
    for (const auto& [wrap, playing, yaw] : cases) {
        post.setWrap("Swing", wrap);
        post.playClip("Swing");
        EXPECT_TRUE(post.playingClip());
        world.player->wait(1500);
        EXPECT_EQ(post.playingClip(), playing);
        EXPECT_NEAR(post.euler().y, yaw, 3);
    }
}

// One report for each damaged line, by its number; what is sound in the file is there all the same.
TEST(SceneFiles, DamagedLinesAreReportedOnceAndSkipped) {
    allowMistakes();
    const char* file = "Good at=1,2,3\n"
                       "Bad at=1,x,3 size=1,2 colour=1\n"                  // 2
                       "Many# count=50 mesh=pyramid\n"                     // 3
                       "Big layer=1e30 at=nan,0,0\n"                       // 4
                       "state Lonely\n"                                    // 5
                       "key . at 0:0\n"                                    // 6
                       "Loop use=loop\n"                                   // 7: a part that uses itself
                       "Out use=../../secret\n"                            // 8
                       "\"Never closed at=1,1,1\n"
                       "Sky target= count=-3 at=5,5,5\n"
                       "Cam camera near=-1 far=-5 fov=1e9 flat=0,3\n"      // 11
                       "Lost texture=No/picture of=nobody\n"               // 12
                       "Last at=4,5,6\n";
    std::string report;
    {
        testing::internal::CaptureStderr();
        World world(file);
        // The part can be written only now that the World has made its folder, so the scene is
        // loaded once more to find it.
        std::ofstream(world.assets.path() + "/scenes/parts/loop.txt") << "Inner# count=1000 use=loop\n";
        loadScene("Test");
        world.player->frame();
        Picture picture(world);
        report = testing::internal::GetCapturedStderr();
        EXPECT_EQ(findObject("Good").position(), (Vec3{1, 2, 3}));
        EXPECT_EQ(findObject("Last").position(), (Vec3{4, 5, 6}));
        // An unknown mesh costs none of the fifty objects, and their line is still reported once,
        // not fifty times.
        EXPECT_TRUE(findObject("Many50"));
        for (const float part : findObject("Cam").projectionMatrix().m) EXPECT_TRUE(std::isfinite(part));
    }
    for (const int line : {2, 3, 4, 5, 6, 8, 11, 12}) {
        // The line break after the number keeps 1 from matching 11, 12 or 13.
        const std::string place = "Test.txt:" + std::to_string(line) + "\n";
        const auto first = report.find(place);
        EXPECT_NE(first, report.npos) << place << report;
        EXPECT_EQ(report.find(place, first + 1), report.npos) << place << report;
    }
    EXPECT_EQ(report.find("Test.txt:1\n"), report.npos);
    EXPECT_EQ(report.find("Test.txt:13\n"), report.npos);
    // The part loop asks for a thousand objects that use it again, so a report for each would run
    // far past this.
    EXPECT_LT(report.size(), 20000u);
}

TEST(SceneFiles, WhatIsSetForAPartEndsWithIt) {
    World world("First\n");
    std::ofstream(world.assets.path() + "/scenes/parts/post.txt") << ". size=$high\nset high 7\n";
    // Given passes 3 for itself alone. The 7 set inside the part comes after its size was read and
    // is gone when the part ends, so Usual and Last still see 2.
    std::ofstream(world.assets.path() + "/scenes/Test.txt") << "set high 2\nGiven use=\"post high=3\"\nUsual use=post\nLast size=$high\n";
    loadScene("Test");
    world.player->frame();
    EXPECT_EQ(findObject("Given").scale().x, 3);
    EXPECT_EQ(findObject("Usual").scale().x, 2);
    EXPECT_EQ(findObject("Last").scale().x, 2);
}

// A track around a bend, with what stands beside it.
TEST(SceneFiles, StripsAndRowsFollowTheirMarkers) {
    allowMistakes();
    const char* markers = "Test TrackPoint 1 0 10 0\nTest TrackPoint 2 100 10 0\nTest TrackPoint 3 100 -10 180\nTest TrackCenter 1 100 0 0\n"
                          "Other TrackPoint 1 5 5 0\n";
    // The path runs along z = 10 to x = 100, then around 100,0 at a radius of 10 and ends at z =
    // -10. It lies at height 0 until 50 and reaches 2 at 60.
    const std::string file = "markers list.txt MIRRORED\npath way 1 2 3@1 rise=50:0;60:2\nset width 7\nModels hidden\nModels/post mesh=box\n"
                             "strip Turf way profile=0;$width color=0,1,0\n"
                             "row Posts way of=Models/post every=10 span=0,100 out=8\n"
                             "strip Lost nowhere profile=0;1\nrow Lost way of=Nobody every=3\nstrip Thing way profile=0;$nothing\n"
                             "clear way out=0,6 span=40,60\nrow Trees way of=Models/post every=10 span=0,100 out=8 room=4\n";
    for (const bool mirrored : {false, true}) {
        SCOPED_TRACE(mirrored);
        std::string text = file;
        text.replace(text.find(" MIRRORED"), 9, mirrored ? " mirrored" : "");
        testing::internal::CaptureStderr();
        World world("First\n");
        std::ofstream(world.assets.path() + "/scenes/list.txt") << markers;
        std::ofstream(world.assets.path() + "/scenes/Test.txt") << text;
        loadScene("Test");
        world.player->frame();
        const std::string report = testing::internal::GetCapturedStderr();
        for (const int line : {8, 9, 10}) EXPECT_NE(report.find("Test.txt:" + std::to_string(line) + "\n"), report.npos) << report;
        const float side = mirrored ? -1 : 1;
        // Tells whether a mesh right below an object of this name has a vertex within 0.4 of the
        // place. Vertices are compared as stored, without the places of their nodes, so this suits
        // only meshes built where they stand. Mirroring turns z round, so the same places serve
        // both rounds.
        const auto covers = [&](const char* object, Vec3 place) {
            bool found = false;
            for (std::uint32_t i = 1; i < nodes().size(); ++i) {
                if (!nodes()[i].look || !nodes()[i].look->mesh || handleOf(nodes()[i].parent).name() != object) continue;
                for (const Vertex& vertex : nodes()[i].look->mesh->vertices)
                    found = found || glm::distance(vertex.position, glm::vec3(place.x, place.y, place.z * side)) < 0.4f;
            }
            return found;
        };
        EXPECT_TRUE(covers("Turf", {0, 0, 10}));
        // The strip is 7 wide, from the path at 10 outwards to 17; 3, just as far on the inner
        // side, has to stay empty.
        EXPECT_TRUE(covers("Turf", {0, 0, 17}));
        EXPECT_TRUE(covers("Turf", {110, 2, 0}));           // half way around the bend, where the path has risen
        EXPECT_TRUE(covers("Turf", {100, 2, -17}));
        EXPECT_FALSE(covers("Turf", {0, 0, 3}));
        // A corner of the post at 20: 8 out from 10 is 18, and half a box adds 0.5 each way.
        EXPECT_TRUE(covers("Posts", {20.5f, 0.5f, 18.5f}));
        EXPECT_FALSE(covers("Posts", {110, 2, 0}));
        // The ground cleared up to 6 and a post at 8 leave only 2 between them, less than the room
        // of 4. The posts at 30 and 70 are kept, being 10 away from the cleared stretch of 40 to
        // 60.
        for (const float x : {0.f, 30.f, 70.f}) EXPECT_TRUE(covers("Trees", {x + 0.5f, x > 50 ? 2.5f : 0.5f, 18.5f})) << x;
        for (const float x : {40.f, 50.f}) EXPECT_FALSE(covers("Trees", {x + 0.5f, 0.5f, 18.5f})) << x;    // too close
    }
}

TEST(Cameras, DrawWhatIsSolidLitByTheWeather) {
    // Two walls: the nearer one hides the farther one, whichever stands first in the file. Haze covers the far one.
    World world("sky fair haze=10000,20000,1 sun=1,1,1 shade=1,1,1\nsky fog edge=0,0,1 haze=0,1,1 sun=1,1,1 shade=1,1,1\n"
                "Eye main camera at=0,0,-10 fov=60\nNear mesh=box at=0,0,-5 size=4,40,1 color=1,0,0\nFar mesh=box at=0,0,5 size=60,60,1 color=0,1,0\n");
    // Sun and shade of 1 leave the walls their colours from the file, so each can be told by its
    // pure colour.
    expectColour(Picture(world).at(100, 100), 0xff0000, "the nearer wall");
    findObject("Near").setActive(false);
    expectColour(Picture(world).at(100, 100), 0x00ff00, "the farther wall");
    setWeather("fog");
    expectColour(Picture(world).at(100, 100), 0x0000ff, "nothing but haze");
    setWeather("no such weather");
    expectColour(Picture(world).at(100, 100), 0x0000ff, "the haze stays");
}

TEST(Cameras, ShowFlagsInTheWindAndVisitorsWhoJump) {
    // The flag is in the upper half of the picture, the visitors are in the lower one.
    World world("path way 0,0 9,0\nModels hidden\nModels/visitor mesh=card cheering\nrow Visitors way of=Models/visitor every=1.5\n"
                "Flag mesh=cloth at=4.5,2,0 size=2,1,1 waving\nEye main camera flat=5,5 at=4.5,1,-5 background=0,0,1\n");
    // Compares some rows of the picture, each 200 * 4 = 800 bytes, with the first picture, up to
    // ten times with 5 frames between. The first difference ends it; standing still is believed
    // only after all 50 frames.
    const auto moves = [&](int from, int to) {
        const Picture before(world);
        for (int i = 0; i < 10; ++i) {
            world.player->frames(5);
            const Picture now(world);
            if (!std::equal(now.bytes.begin() + from * 800, now.bytes.begin() + to * 800, before.bytes.begin() + from * 800)) return true;
        }
        return false;
    };
    EXPECT_TRUE(moves(0, 100));
    EXPECT_FALSE(moves(100, 200));
    setCheering(1);
    EXPECT_TRUE(moves(100, 200));
}

TEST(Cameras, SeeTheirLayersInTheRightOrder) {
    // Cards one metre before the camera fill the view; the nearer one is half clear.
    World world("Eye main camera at=0,0,-1 fov=90 sees=0,3 background=0,0,1\n"
                "Near mesh=card size=1,2,1 at=-0.5,0,0 color=1,0,0,0.5 layer=3\n"
                "Behind mesh=card size=2,2,1 at=0,0,0.001 color=0,1,0\n"
                "Unseen mesh=card size=9 at=0,0,-0.5 layer=2\n"
                "Shade hidden\nShade/Card mesh=card size=9 at=0,0,-0.5\n");
    // At a distance of 1 and 90 degrees the view is 2 wide, so the near card from -1 to 0 covers
    // pixels 0 to 99. The unseen and the hidden card stand closer still and would cover
    // everything.
    Picture both(world);
    expectColour(both.at(50, 100), 0x808000, "the nearer one over the farther one");
    expectColour(both.at(150, 100), 0x00ff00, "the farther one");
    findObject("Behind").setActive(false);
    Picture one(world);
    expectColour(one.at(50, 100), 0x800080, "over the background");
    expectColour(one.at(150, 100), 0x0000ff, "the background");
    mainCamera().setCameraEnabled(false);
    expectColour(Picture(world).at(150, 100), 0, "no camera");
}

// What a camera draws on nothing must show in the GUI as if it had been drawn there.
TEST(Cameras, RenderIntoTexturesWithAClearBackground) {
    Texture white, target;
    World world("Eye camera at=0,0,-1 fov=90 target=View\n"
                "Left mesh=card size=1,2,1 at=-0.5,0,0 color=1,0,0,0.5\n"
                "Top mesh=card size=1,1,1 at=0.5,0.5,0 color=0,0,1\n"
                "Screen main camera at=0,50,0 fov=90 background=1,1,1\n"
                "Wall at=0,50,1 mesh=card size=2\n",
                [&] {
                    if (!white) {
                        white = createTexture(1, 1);
                        white.pixels()[0] = {1, 1, 1, 1};
                        white.upload();
                        target = renderTexture("View");
                    }
                    // Over white, the half clear red has to give full red and half of green and
                    // blue. If its share of 0.5 were applied twice, red would come to only 0.25 +
                    // 0.5 = 0.75.
                    gui::drawTexture({0, 0, 200, 200}, white);
                    gui::drawTexture({0, 0, 200, 200}, target);
                });
    const Picture inGui(world);
    const struct { int x, y, colour; const char* what; } points[] = {
        {50, 100, 0xff8080, "half red over white"}, {150, 50, 0x0000ff, "solid, and the right way up"}, {150, 150, 0xffffff, "nothing"}};
    for (const auto& point : points) expectColour(inGui.at(point.x, point.y), point.colour, point.what);

    // The same texture on a card of the scene.
    findObject("Wall").setTexture(target);
    // The GUI goes on drawing both handles, so they get a texture that nobody fills, and the card
    // has to give the colours. The handle must not be empty, or the callback would make the white
    // one again and cover the scene.
    white = createTexture(1, 1);
    const Texture shown = std::exchange(target, white);
    const Picture inScene(world);
    for (const auto& point : points) expectColour(inScene.at(point.x, point.y), point.colour, point.what);
}

TEST(Cameras, RenderIntoTexturesWithSmoothEdges) {
    onCard = true;
    const Texture view = renderTexture("View");
    // The view shows 2 units on 200 pixels, 100 to each. The wall begins at 4.505 - 4.5 = 0.005,
    // which is pixel 100.5, so its edge halves pixel 100.
    World world("Wall mesh=card size=9 at=4.505,0,1 unlit\nEye camera flat=2,2 target=View background=1,0,0\nMain main camera\n",
                [&] { gui::drawTexture({0, 0, 200, 200}, view); });
    onCard = false;
    const Picture picture(world);
    expectColour(picture.at(99, 100), 0xff0000, "beside the wall");
    expectColour(picture.at(100, 100), 0xff8080, "half of this pixel is wall");
    expectColour(picture.at(101, 100), 0xffffff, "the wall");
}

TEST(Cameras, TheirTexturesFollowTheWindow) {
    const Texture view = renderTexture("View");
    World world("Eye camera target=View background=1,0,0\nMain main camera\n", [&] { gui::drawTexture({0, 0, 100, 100}, view); });
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 160, 120);
    // The window was changed from outside the client, so a frame has to pass before the sizes are
    // compared; the texture handle from before the change must follow too.
    world.player->frame();
    EXPECT_EQ(std::pair(screenWidth(), screenHeight()), std::pair(160, 120));
    EXPECT_EQ(std::pair(view.width(), view.height()), std::pair(160, 120));
    expectColour(Picture(world).at(50, 50), 0xff0000, "after the change");
}

TEST(Cameras, FillTheirAreaOfAWiderWindow) {
    World world("Wall mesh=card size=10,10,1 color=0,1,0 unlit at=0,0,5\nEye main camera flat=10,10 background=0,0,1\n"
                "Other camera fov=60\n");
    setSceneArea({50, 0, 100, 200});
    const Picture picture(world);
    // The area reaches from pixel 50 to 149; points this close to its edges show even a small
    // shift.
    for (const int inside : {51, 148}) expectColour(picture.at(inside, 100), 0x00ff00, "the scene");
    for (const int outside : {48, 151}) expectColour(picture.at(outside, 100), 0x0000ff, "beside it");
    const Mat4 projection = findObject("Other").projectionMatrix();
    // The area is half as wide as it is high, so x is stretched twice as much as y.
    EXPECT_FLOAT_EQ(projection.m[0], projection.m[5] * 2);
    EXPECT_EQ(renderTexture("view").width(), 100);
}

TEST(Cameras, ObliquePlanesCutAwayWhatLiesBehindThem) {
    World world("Eye main camera at=0,2,-5 turn=10,0,0\nDeep at=0,-1,0\nHigh at=0,1,0\n");
    Object eye = mainCamera();
    eye.setObliquePlane({0, 0, 0}, {0, 1, 0});             // water: only what is above it
    const Mat4 view = eye.viewMatrix(), projection = eye.projectionMatrix();
    const auto times = [](const Mat4& m, const float (&v)[4], float (&to)[4]) {
        // Matrices are stored column by column: m[4 * column + row].
        for (int row = 0; row < 4; ++row) to[row] = m.m[row] * v[0] + m.m[4 + row] * v[1] + m.m[8 + row] * v[2] + m.m[12 + row] * v[3];
    };
    const auto depth = [&](Vec3 p) {                       // -1 at the near plane, 1 at the far one
        float seen[4], clip[4];
        times(view, {p.x, p.y, p.z, 1}, seen);
        times(projection, seen, clip);
        return clip[2] / clip[3];
    };
    EXPECT_LT(depth({0, -1, 0}), -1);
    EXPECT_NEAR(depth({0, 0, 0}), -1, 0.001);
    // Every point of the plane has to lie on the near plane, not just the one it was given by.
    EXPECT_NEAR(depth({3, 0, 9}), -1, 0.001);
    EXPECT_GT(depth({0, 1, 0}), -1);
    EXPECT_LT(depth({0, 1, 0}), 1);
    eye.setObliquePlane({0, 0, 0}, {});                    // no plane
    EXPECT_EQ(eye.projectionMatrix().m[6], projection.m[6]);
}
