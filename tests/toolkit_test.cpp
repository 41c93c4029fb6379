// The toolkit as fingers meet it: buttons, lists that scroll, drags, flings, entrances. Everything is driven by touches.
#include "engine/clock.h"
#include "engine/input.h"
#include "engine/render.h"
#include "engine/settings.h"
#include "gui/button.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "harness/harness.h"
#include "state/but.h"
#include "state/frame.h"
#include "state/language.h"
#include "text/txtf.h"

#include <cmath>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <vector>

namespace {

constexpr int rows = 60, rowHeight = 150;

// A screen with a list of rows, a button and an entering button, as the game's screens are made.
struct ListScreen {
    engine::Rect area{200, 100, 800, 900};
    engine::Vec2 scroll;
    But row[rows], button, below, entering;
    bool buttonPressed = false, covered = true;       // the button lies over the one below
    int buttonLeft = 1200;
    std::vector<int> clickedRows;
    int buttonClicks = 0, belowClicks = 0, enteringClicks = 0;
    float beside = 0, turn = 0;
    double comesUntil = 0;                            // game time: until then something comes in
    engine::Texture white = engine::createTexture(16, 16);

    void pass() {
        ++gGuiPass;
        PubF::gTimeElapsed = engine::clock::frameTime() * 1000;
        PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
        button = ButtonF::ButtonDown1(buttonLeft, 200, 300, 100, white, {}, buttonPressed, 0);
        below = ButtonF::ButtonDown1(1100, 150, 500, 200, white, {}, false, 0);
        entering = ButtonF::ButtonDown5(1200, 400, 300, 100, white, {}, false, 0, 0.5f);
        scroll = Draw2F::BeginScroll(area, scroll, {0, 0, area.width, float(rows * rowHeight)});
        for (int i = 0; i < rows; ++i) row[i] = ButtonF::ButtonDown1(0, i * rowHeight, 800, rowHeight - 10, white, {}, false, 0);
        Draw2F::EndScroll();

        Control2F::MousePos();
        buttonPressed = Control2F::isMouseDown(button);
        for (const But& each : row) Control2F::isMouseDown(each);
        scroll.y += Control2F::isMouseMove(PubF::ARect(area));
        beside += Control2F::isMouseMove(PubF::ARect(1100, 500, 800, 500));
        turn += Control2F::isMouseMoveLR(PubF::gScreenRect);
        if (engine::clock::gameTime() < comesUntil) Control2F::comesIn();
        if (covered && Control2F::isMouseUp(button)) ++buttonClicks;
        if (Control2F::isMouseUp(below)) ++belowClicks;
        if (Control2F::isMouseUp(entering, true)) ++enteringClicks;
        for (int i = 0; i < rows; ++i) {
            if (PubF::CheckInArea(Control2F::gMousePos, area) && Control2F::isMouseUp(row[i])) clickedRows.push_back(i);
        }
    }
};

struct Toolkit : testing::TestWithParam<int> {
    ListScreen screen;
    harness::Player player{harness::sceneOf([this] { screen.pass(); })};
    Toolkit() {
        player.setFrameRate(GetParam());
        player.wait(400);                            // no tap is the second half of one in the test before
        Draw2F::ClearDrawChannel();
    }
    ~Toolkit() override { screen.white = {}; }
    void settle() { player.wait(3000); }
};

TEST_P(Toolkit, ATapClicksOnceAndOnlyWhereItBeganAndEnded) {
    player.frame();
    player.tap(engine::Vec2{1300, 250});
    player.wait(200);
    EXPECT_EQ(screen.buttonClicks, 1);
    player.drag({1300, 250}, {1300, 800});
    player.drag({1300, 800}, {1300, 250});
    player.wait(200);
    EXPECT_EQ(screen.buttonClicks, 1);
    player.tap(engine::Vec2{1300, 250}, 6 * GetParam());   // six seconds are no click
    player.wait(200);
    EXPECT_EQ(screen.buttonClicks, 1);
}

// Every screen begins with engine::input::reset().
TEST_P(Toolkit, AFingerThatRestsWhileTheScreenChangesTapsNothing) {
    engine::input::touchBegan({1300, 250});
    player.frames(3);
    engine::input::reset();
    player.frames(3);
    engine::input::touchEnded({1300, 250});
    player.frames(3);
    EXPECT_EQ(screen.buttonClicks, 0);
    player.tap(engine::Vec2{1300, 250});
    player.wait(200);
    EXPECT_EQ(screen.buttonClicks, 1);
}

TEST_P(Toolkit, ADoubleTapIsOneTap) {
    player.frame();
    const float edge = 100 + 4 * rowHeight;          // between two rows, which quick fingers may both mean
    for (const float y : {edge - 15, edge + 5, edge + 5}) player.tap(engine::Vec2{600, y});
    EXPECT_EQ(screen.clickedRows, (std::vector{3, 4}));
    const double first = engine::clock::gameTime();
    player.tap(engine::Vec2{1300, 250});
    screen.covered = false;
    player.wait(int((first + 0.4 - engine::clock::gameTime()) * 1000));   // a slow one, on what it has uncovered
    player.tap(engine::Vec2{1300, 250});
    EXPECT_EQ(screen.belowClicks, 0);
    player.wait(400);
    player.tap(engine::Vec2{1300, 250});
    EXPECT_EQ(screen.belowClicks, 1);
    EXPECT_EQ(screen.buttonClicks, 1);
    for (int taps = 0; taps < 3; ++taps) player.tap(engine::Vec2{1300, 450});
    EXPECT_EQ(screen.enteringClicks, 3);             // each of them counts there
}

// Three taps a second are meant, though, also where a button like it glides in at its place, and so is the first one after
// a long wait.
TEST_P(Toolkit, ASlowDoubleTapDoesntMeanWhatHasJustCome) {
    constexpr struct {
        double comesIn, second;                      // seconds after the first press
        bool counts;
        int glides = 0;
    } cases[] = {{0, 0.32, true},    {0, 0.32, true, 40}, {0.5, 0.56, false}, {0.5, 0.66, true},
                 {0.21, 0.3, false}, {0.21, 0.4, true},   {3, 3.02, true}};
    for (const auto& [comesIn, second, counts, glides] : cases) {
        SCOPED_TRACE(second);
        player.wait(1000);
        const int before = screen.buttonClicks;
        const double first = engine::clock::gameTime();
        screen.comesUntil = first + comesIn;
        player.tap(engine::Vec2{1300, 250});
        screen.buttonLeft -= glides;
        player.wait(int((first + second - engine::clock::gameTime()) * 1000));
        player.tap(engine::Vec2{1300, 250});
        screen.buttonLeft += glides;
        EXPECT_EQ(screen.buttonClicks, before + 1 + counts);
    }
}

TEST_P(Toolkit, ScrollingAListNeverClicksARow) {
    for (int i = 0; i < 200; ++i) {
        const float from = 300.0f + float(i % 40) * 15, length = 25.0f + float(i * 37 % 260);
        player.drag({600, from}, {600, i % 3 ? from - std::min(length, from - 110) : from + 60}, 80 + i % 5 * 60);
    }
    settle();
    player.drag({300, 500}, {900, 505}, 200);        // across the list, within one row
    EXPECT_TRUE(screen.clickedRows.empty()) << screen.clickedRows.size() << " rows clicked";
}

TEST_P(Toolkit, ATapAfterScrollingHitsTheRowThatIsSeen) {
    player.drag({600, 900}, {600, 450}, 1000);   // slowly, so that no fling follows
    settle();
    EXPECT_NEAR(screen.scroll.y, 450, 6);
    player.tap(engine::Vec2{600, 100 + 3 * rowHeight + 70 - screen.scroll.y + 450});
    player.wait(100);
    EXPECT_EQ(screen.clickedRows, std::vector{6});
}

TEST_P(Toolkit, AQuickDragFlingsAndTheListStopsAtItsEnds) {
    player.drag({600, 900}, {600, 300}, 150);
    const float after = screen.scroll.y;
    settle();
    EXPECT_GT(screen.scroll.y, after + 300);
    for (int i = 0; i < 40; ++i) player.drag({600, 900}, {600, 150}, 100);
    settle();
    EXPECT_FLOAT_EQ(screen.scroll.y, rows * rowHeight - 900);
}

// Beside the list stands another one, and a model that turns with any drag across the screen.
TEST_P(Toolkit, ADragAndItsFlingMoveOneThingOnly) {
    player.drag({600, 900}, {700, 300}, 150);        // not quite straight
    settle();
    EXPECT_GT(screen.scroll.y, 600);
    EXPECT_EQ(screen.beside, 0);
    EXPECT_EQ(screen.turn, 0);
    const float before = screen.scroll.y;
    player.drag({1300, 900}, {1400, 500}, 150);
    settle();
    EXPECT_GT(screen.beside, 400);
    EXPECT_EQ(screen.turn, 0);
    player.drag({1700, 300}, {1100, 350}, 150);
    settle();
    EXPECT_GT(screen.turn, 600);
    EXPECT_EQ(screen.scroll.y, before);
    player.drag({1700, 300}, {1100, 350}, 150);
    player.tap(engine::Vec2{600, 500}, GetParam() / 10);
    EXPECT_EQ(screen.clickedRows.size(), 1u);        // what glided was the model, not the list
}

TEST_P(Toolkit, AFingerThatRestsStopsTheList) {
    // Pulls the list 300 units up within 150 ms, rests the finger, and says how far the list then moves on by itself.
    const auto movedAfter = [&](int restMs) {
        engine::input::touchBegan({600, 800});
        player.frame();
        const int steps = GetParam() * 150 / 1000;
        for (int i = 1; i <= steps; ++i) {
            engine::input::touchMoved({600, 800 - 300.0f * float(i) / float(steps)});
            player.frame();
        }
        player.wait(restMs);
        const float held = screen.scroll.y;
        engine::input::touchEnded({600, 500});
        player.wait(200);
        return screen.scroll.y - held;
    };
    EXPECT_GT(movedAfter(0), 200);                   // it flies on
    player.tap(engine::Vec2{600, 500}, GetParam() / 10);
    const float stopped = screen.scroll.y;
    settle();
    EXPECT_FLOAT_EQ(screen.scroll.y, stopped);       // a touch has caught it
    EXPECT_TRUE(screen.clickedRows.empty());
    player.tap(engine::Vec2{600, 500});
    EXPECT_EQ(screen.clickedRows.size(), 1u);
    EXPECT_FLOAT_EQ(movedAfter(800), 0);
}

TEST_P(Toolkit, AnEnteringButtonWaitsUntilItIsInPlace) {
    player.wait(300);
    player.tap(engine::Vec2{1300, 450});
    player.frames(2);
    EXPECT_EQ(screen.enteringClicks, 0);
    player.wait(400);
    player.tap(engine::Vec2{1300, 450});
    player.wait(100);
    EXPECT_EQ(screen.enteringClicks, 1);
}

// The list moves with it, and at its edges more or less of the row shows. In some windows no two places are quite equal.
TEST(ListScreen, AFingerThatTremblesTapsTwiceToo) {
    for (const int width : {1766, 1920}) {
        ListScreen screen;
        engine::AppConfig config = harness::sceneOf([&] { screen.pass(); });
        config.width = width, config.height = width * 9 / 16;
        harness::Player player(config);
        for (const float place : {120, 540, 980}) {          // at the upper edge, in the middle, at the lower edge
            for (const float way : {0, 4, 8, 12, 16, -16}) {
                SCOPED_TRACE(testing::Message() << width << ": " << place << ", " << way);
                const engine::Vec2 from{PubF::ALeft(600), PubF::ATop(place)}, to{from.x, PubF::ATop(place + way)};
                screen.scroll.y = 80.3f;
                screen.clickedRows.clear();
                player.wait(1000);
                const double first = engine::clock::gameTime();
                player.drag(from, to, 60);
                player.wait(int((first + 0.35 - engine::clock::gameTime()) * 1000));
                player.drag(from, to, 60);
                EXPECT_EQ(screen.clickedRows.size(), 2u);
            }
        }
        screen.white = {};
    }
}

INSTANTIATE_TEST_SUITE_P(FramesPerSecond, Toolkit, testing::Values(30, 60, 144));

TEST(Drawing, PlacesAndTimes) {
    engine::Texture picture = engine::createTexture(100, 50);
    std::vector<engine::Rect> drawn;
    int slide = -1, grow = -1;
    bool animate = false;
    harness::Player player(harness::sceneOf([&] {
        PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
        if (animate) {
            engine::gui::setColor({1, 1, 1, 0.5f});
            slide = Draw2F::DrawTex4({}, 0, 0, 6, 1, -223, 0, 0.6f);
            grow = Draw2F::DrawTex5(picture, 300, 300, 0.5f, 5);
            EXPECT_EQ(engine::gui::color().a, Draw2F::gDraw_Finish[grow] ? engine::gui::color().a : 1);
        } else {
            Draw2F::DrawTex1(picture, 10, 10, 201, 101, 4);
            Draw2F::DrawTex1(picture, 10, 10, 201, 101, 8);
            Draw2F::DrawTex1(picture, 10, 10, 201, 101, 9);
            Draw2F::DrawTex1(picture, 10, 10, 201, 101);
        }
    }));
    Draw2F::ClearDrawChannel();
    player.frame();
    for (const engine::DrawItem& item : engine::drawList().items) drawn.push_back(item.rect);
    EXPECT_EQ(drawn, (std::vector<engine::Rect>{{60, 35, 100, 50}, {111, 61, 100, 50}, {10, 10, 100, 50}, {10, 10, 201, 101}}));

    animate = true;
    player.wait(300);
    EXPECT_NEAR(Draw2F::gDraw_Left[slide], -111, 5);
    const engine::Rect growing = engine::drawList().items.back().rect;
    EXPECT_EQ(growing.width, 100);                 // unrolls downward
    EXPECT_NEAR(growing.height, 30, 2);
    player.wait(400);
    EXPECT_EQ(Draw2F::gDraw_Left[slide], 0);
    EXPECT_TRUE(Draw2F::gDraw_Finish[slide]);
    EXPECT_EQ(Draw2F::channelCount(), 2);
    picture = {};
}

TEST(Drawing, FittedTextsAreAsWideAsTheyMayBeAndNoWider) {
    harness::Player player(harness::sceneOf([] {}));
    for (const std::string text : {"Golden Hour Handicap", "一二三四五六七八九十", "128,500", "Ñandú Özil \"Q\""}) {
        for (const int language : {1, 2, 4}) {
            PubF::gLang = language;
            for (float size = 0.6f; size < 1.6f; size += 0.07f) {
                const float whole = Draw2F::lineWidth(text, {size});
                for (const float width : {whole * 0.999f, whole * 0.9f, whole * 0.73f, whole * 0.5f}) {
                    const float fitted = Draw2F::lineWidth(text, Draw2F::fitted(text, width, {size}));
                    EXPECT_LE(fitted, width + 0.01f) << text;
                    EXPECT_GT(fitted, width * 0.88f) << text;
                }
            }
        }
    }
}

TEST(Drawing, AnEmptyFieldsHintMakesRoomForAnInputMethod) {
    TxtF::Input_ClickToEdit = "Tap to write";
    std::string text;
    harness::Player player(harness::sceneOf([&] {
        PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
        text = Draw2F::InputText1(text, 100, 100, 500, 70, {1, 1}, 10, {1, 1, 1, 1}, Draw2F::MiddleLeft, false);
    }));
    player.tap(engine::Vec2{300, 130});
    EXPECT_TRUE(player.shows("\"Tap to write\""));
    engine::input::textComposed("に", 1);
    player.frame();
    EXPECT_TRUE(player.shows("\"に\""));
    EXPECT_FALSE(player.shows("\"Tap to write\""));
    engine::input::textComposed("", 0);
}

TEST(Drawing, ATapAnywhereOnAFieldsGroundLetsWrite) {
    std::string text;
    harness::Player player(harness::sceneOf([&] {
        PubF::setPlayArea(engine::screenWidth(), engine::screenHeight());
        text = Draw2F::InputText1(text, 100, 100, 500, 70, {1, 1}, 10, {1, 1, 1, 1}, Draw2F::MiddleLeft, false);
    }));
    for (const float x : {102.0f, 598.0f}) {
        text.clear();
        player.tap(engine::Vec2{x, 130});
        player.type("Anna");
        EXPECT_EQ(text, "Anna") << x;
        player.tap(engine::Vec2{300, 500});
    }
}

TEST(Drawing, ARealPictureInTheNextLanguageComesBeforeAStandIn) {
    const harness::TemporaryFolder assets;
    const std::string before = engine::setting("assets");
    engine::setSetting("assets", assets.path());
    std::filesystem::create_directory(assets.path() + "/Lang");
    std::ofstream(assets.path() + "/pictures.txt") << "Lang/{none,chinese,both}_{chi,eng,sim,jpn} 30x10 fill white 100\n";
    for (const char* real : {"chinese_chi", "both_chi", "both_eng", "last_chi"})
        engine::writePng(assets.path() + "/Lang/" + real + ".png", std::vector<std::uint8_t>(7 * 3 * 4), 7, 3);
    constexpr struct {
        const char *asked, *shown;
    } cases[] = {{"none_sim", "none_sim"},       {"none_spa", "none_eng"},       {"both_jpn", "both_eng"},
                 {"both_chi", "both_chi"},       {"both_sim", "both_chi"},       {"chinese_sim", "chinese_chi"},
                 {"chinese_eng", "chinese_eng"}, {"chinese_jpn", "chinese_jpn"}, {"last_spa", "last_chi"}};
    for (const auto& c : cases) {
        engine::Texture picture;
        PubF::LoadTextureFromRes(picture, std::string("Lang/") + c.asked);
        EXPECT_EQ(picture.path(), std::string("Lang/") + c.shown) << c.asked;
    }
    engine::setSetting("assets", before);
}

TEST(Drawing, ManyThingsPulseAsOne) {
    std::vector<float> alphas;
    harness::Player player(harness::sceneOf([&] {
        ++gGuiPass;
        for (int i = 0; i < 16; ++i) {
            Draw2F::ShrinkStart(0, 0.8f);
            alphas.push_back(engine::gui::color().a);
            Draw2F::ShrinkEnd();
        }
    }));
    alphas.clear();
    player.wait(700);
    EXPECT_EQ(alphas.front(), alphas[15]);
    EXPECT_NEAR(std::abs(alphas.back() - alphas.front()), 0.7f, 0.03f);
}

TEST(Drawing, FrameAnimationsRunTheirCycles) {
    std::vector<int> frames;
    harness::Player player(harness::sceneOf([&] { frames.push_back(Draw2F::getAnimationTexNo(0, 0, 9, 9, 3, {2, 1.5f, 1})); }));
    Draw2F::ClearDrawChannel();
    player.setFrameRate(10);
    frames.clear();
    player.frames(60);
    const auto at = [&](double seconds) { return frames[std::size_t(seconds * 10)]; };
    EXPECT_EQ((std::vector{at(0.2), at(0.7), at(1.2), at(2.2), at(2.6), at(5.9)}), (std::vector{0, 1, 2, 2, 0, 0}));
}

}  // namespace
