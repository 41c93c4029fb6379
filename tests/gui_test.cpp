// The frame loop and the immediate GUI: what a scene draws, types and taps, up to the pixels.
#include "engine/font.h"
#include "engine/gui.h"
#include "engine/input.h"
#include "engine/render.h"
#include "engine/settings.h"
#include "harness/harness.h"
#include "mistakes.h"

#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <hb-subset.h>

using namespace engine;
using harness::Player;
using harness::sceneOf;

namespace {

Texture plain(Color color, int width = 8, int height = 8) {
    Texture texture = createTexture(width, height);
    for (Color& pixel : texture.pixels()) pixel = color;
    texture.upload();
    return texture;
}

// The finished picture as players see it.
struct Picture {
    std::vector<std::uint8_t> bytes;
    int width = screenWidth(), height = screenHeight();
    explicit Picture(Player& player) {
        const harness::TemporaryFolder folder;
        EXPECT_TRUE(player.screenshot(folder.path() + "/picture.png"));
        bytes = readScreen(width, height);
    }
    int red(int x, int y) const { return bytes[std::size_t(y * width + x) * 4]; }
    int blue(int x, int y) const { return bytes[std::size_t(y * width + x) * 4 + 2]; }
    // The box around everything brighter than half.
    Rect bright() const {
        int left = width, top = height, right = 0, bottom = 0;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                if (red(x, y) < 128) continue;
                left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = std::max(bottom, y + 1);
            }
        }
        return {float(left), float(top), float(right - left), float(bottom - top)};
    }
};

void useLabel(const char* skin, int size, gui::Anchor anchor, bool wrap) {
    gui::setSkin(gui::loadSkin(skin));
    gui::skin()->label = {size, anchor, wrap};
}

}  // namespace

TEST(Scenes, NoPassSeesDoneBeforeTheNewSceneHasStarted) {
    allowMistakes();                         // a scene that isn't there
    static std::string events;
    struct Noted : Behaviour {
        std::string name;
        bool started = false;
        explicit Noted(std::string_view name) : name(name) {}
        ~Noted() override { events += "-" + name; }
        void start() override { events += "+" + name, started = true; }
        void gui() override {
            if (sceneLoad() == SceneLoad::Done) {
                EXPECT_TRUE(started);
                EXPECT_EQ(sceneName(), name);
            }
        }
    };
    AppConfig config;
    config.firstScene = "A";
    config.makeScene = [](std::string_view name) {
        std::vector<std::unique_ptr<Behaviour>> behaviours;
        if (name.size() == 1) behaviours.push_back(std::make_unique<Noted>(name));
        return behaviours;
    };
    events.clear();
    {
        Player player(config);
        loadScene("B");
        EXPECT_EQ(sceneLoad(), SceneLoad::Loading);
        player.frame();
        EXPECT_EQ(events, "+A-A+B");
        loadScene("nowhere");
        player.frame();
        EXPECT_EQ(sceneLoad(), SceneLoad::Failed);
        EXPECT_EQ(sceneName(), "B");
    }
    EXPECT_EQ(events, "+A-A+B-B");
}

TEST(Input, EveryChangeOfATouchIsSeenByAPass) {
    std::vector<std::pair<bool, float>> seen;
    Player player(sceneOf([&] { seen.emplace_back(input::touchDown(), input::touchPosition().x); }));
    seen.clear();
    input::touchBegan({10, 0});     // all within one frame
    input::touchMoved({20, 0});
    input::touchMoved({30, 0});
    input::touchEnded({30, 0});
    input::touchBegan({50, 0});
    player.frames(4);
    EXPECT_EQ(seen, (std::vector<std::pair<bool, float>>{{true, 10}, {true, 30}, {false, 30}, {true, 50}}));
    input::reset();
    input::touchMoved({60, 0});     // the finger is still there, but a new screen has begun
    player.frame();
    EXPECT_EQ(seen.back(), std::pair(false, 50.0f));
}

TEST(Input, ATouchEndsWithoutATapWhenTheWindowChangesItsSize) {
    Player player(sceneOf([] {}));
    input::touchBegan({500, 500});
    player.frame();
    EXPECT_GT(input::touchNumber(), 0);
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 960, 540);
    player.frame();
    EXPECT_EQ(screenWidth(), 960);
    EXPECT_EQ(input::touchNumber(), 0);
    input::touchEnded({500, 500});
    player.frame();
    EXPECT_EQ(input::touchNumber(), 0);
}

TEST(Gui, GroupsAndScrollViewsMoveClipAndScale) {
    Texture texture;
    Vec2 kept;
    Player player(sceneOf([&] {
        if (!texture) texture = plain({});
        gui::setScale({0.5f, 0.5f});
        kept = gui::beginScroll({100, 100, 400, 200}, {50, 5000}, {0, 0, 300, 1000});
        gui::drawTexture({0, 790, 100, 100}, texture);
        gui::beginGroup({10, 900, 50, 500});
        gui::drawTexture({-20, 0, 100, 100}, texture);
        gui::endGroup();
        gui::endScroll();
        gui::setScale({1, 1});
        gui::drawTexture({7, 8, 9, 10}, texture);
    }));
    EXPECT_EQ(kept, (Vec2{0, 800}));     // narrower than the view, and scrolled to its end
    const DrawList& list = drawList();
    ASSERT_EQ(list.items.size(), 3u);
    EXPECT_EQ(list.items[0].rect, (Rect{50, 45, 50, 50}));
    EXPECT_EQ(DrawList::visible(list.items[0]), (Rect{50, 50, 50, 45}));
    EXPECT_EQ(list.items[1].rect, (Rect{45, 100, 50, 50}));
    EXPECT_EQ(DrawList::visible(list.items[1]), (Rect{55, 100, 25, 50}));
    EXPECT_EQ(list.items[2].rect, (Rect{7, 8, 9, 10}));
}

TEST(Gui, TextsWrapAsTheirScriptWants) {
    struct Case {
        const char *skin, *text;
        float width;
        int lines;
        const char* shown;
    };
    // 38 units a Chinese character.
    const Case cases[] = {
        {"EngSkin", "one two", 1000, 1, "one two"},
        {"EngSkin", "one two", 100, 2, "one two"},
        {"EngSkin", "<b>one</b>\n<color=red>two</color> <u>", 1000, 2, "one\ntwo <u>"},
        {"EngSkin", "one\r\ntwo\rthree", 1000, 3, "one\r\ntwo\rthree"},
        {"EngSkin", "a < b <color=nocolour> </b>", 1000, 1, "a < b <color=nocolour> </b>"},
        {"ChiSkin", "一二三四五六", 38 * 3, 2, "一二三四五六"},
        {"ChiSkin", "一二三。四五", 38 * 3, 3, "一二三。四五"},   // no line begins with a full stop
        {"ChiSkin", "一二三\n", 38 * 3, 2, "一二三\n"},
        {"EngSkin", "Donaudampfschifffahrtsgesellschaft", 200, 4, "Donaudampfschifffahrtsgesellschaft"},
        {"EngSkin", "\xff\xe4\xb8", 200, 1, "\xff\xe4\xb8"},       // damaged bytes harm nobody
    };
    std::size_t at = 0;
    Player player(sceneOf([&] {
        const Case& now = cases[at];
        useLabel(now.skin, 38, gui::Anchor::UpperLeft, true);
        gui::label({0, 0, now.width, 900}, now.text);
        EXPECT_NEAR(gui::labelHeight(now.text, now.width), float(now.lines) * 38 * 1.17f, 0.5f) << now.text;
    }));
    for (; at < std::size(cases); ++at) {
        player.frame();
        EXPECT_EQ(drawList().textOf(drawList().items[0]), cases[at].shown);
    }
}

TEST(Font, EmojiHavePictures) {
    Player player(sceneOf([] {}));
    const auto coverage = [](char32_t code) { return font::rasterize(code, 0, 0, {40, 40}, 0).coverage; };
    const auto unknown = coverage(0x10FFFE);                       // a box
    for (const char32_t code : {U'😀', U'🐎', U'❤', U'★'}) EXPECT_NE(coverage(code), unknown) << std::uint32_t(code);
    const auto glyphs = [](std::string_view text) { return font::layoutAt(font::layout(text, 40, 0, 0)).glyphs.size(); };
    EXPECT_EQ(glyphs("❤\uFE0F"), 1u) << "the selector asks for a coloured heart, and is nothing itself";
}

// A program finds its fonts once, so each of these is one of its own. It ends on the spot: its folder must have gone before.
TEST(FontDeathTest, WhatAChosenFontLacksComesFromTheSystems) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto shape = [](char32_t code, std::uint8_t style = 0) {
        return font::rasterize(code, 0, style, {40, 40}, 0).coverage;
    };
    const auto differ = [&](char32_t one, char32_t other) { return shape(one) != shape(other); };   // boxes are alike
    const auto latinAlone = [&] {
        setSetting("font_regular", "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf");
        return differ(U'馬', U'王');
    };
    const auto kanaAlone = [&] {                 // the bold ones, by which they are known
        const harness::TemporaryFolder folder;
        const std::string file = folder.path() + "/kana.otf";
        hb_subset_input_t* const kana = hb_subset_input_create_or_fail();
        hb_set_add_range(hb_subset_input_unicode_set(kana), U'ぁ', U'ヿ');
        hb_face_t* const whole = hb_face_create(hb_blob_create_from_file(font::fontFile(true).c_str()), 0);
        unsigned size = 0;
        const char* const data = hb_blob_get_data(hb_face_reference_blob(hb_subset_or_fail(whole, kana)), &size);
        std::ofstream(file, std::ios::binary).write(data, size);
        setSetting("font_regular", file);
        return shape(U'の') == shape(U'の', font::Bold) && shape('A') != shape('A', font::Bold) && differ('A', 'B');
    };
    const auto damaged = [&] {
        const harness::TemporaryFolder folder;
        const std::string cut = folder.path() + "/cut.ttc";
        std::filesystem::copy_file(font::fontFile(false), cut);
        std::filesystem::resize_file(cut, std::filesystem::file_size(cut) / 10 * 9);
        setSetting("font_regular", cut);
        return differ('A', 'B');
    };
    EXPECT_EXIT(std::_Exit(latinAlone() ? 0 : 1), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(std::_Exit(kanaAlone() ? 0 : 1), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(std::_Exit(damaged() ? 0 : 1), testing::ExitedWithCode(0), "can't be read: .*cut.ttc");
}

TEST(Gui, TextFieldEditsWholeCharactersUpToItsMaximum) {
    std::string text, other = "x";
    bool covered = false;
    Texture veil;
    Player player(sceneOf([&] {
        if (!veil) veil = plain({0, 0, 0, 0.5f});
        gui::setSkin(gui::loadSkin("ChiSkin"));
        text = gui::textField({100, 100, 400, 60}, text, 6);
        other = gui::textField({100, 300, 400, 60}, other, 0);
        if (covered) gui::drawTexture({0, 0, 1920, 1080}, veil);
    }));
    player.type("lost");
    EXPECT_EQ(text, "");
    player.tap(Vec2{200, 130});
    player.type("日a🐎");
    player.type("🐎bc");                          // an emoji takes two of six
    EXPECT_EQ(text, "日a🐎🐎");
    player.key("left");
    player.key("backspace");
    EXPECT_EQ(text, "日a🐎");
    player.key("home");
    player.key("delete");
    player.type("\x1b[ü\n");
    EXPECT_EQ(text, "[üa🐎");

    input::textComposed("に", 1);                 // shows, but isn't in the text yet
    player.frame();
    EXPECT_TRUE(player.shows("\"[üにa🐎\""));
    EXPECT_EQ(text, "[üa🐎");
    input::textComposed("", 0);

    player.tap(Vec2{490, 330});                  // behind the last letter of the other one
    player.type("y");
    EXPECT_EQ(other, "xy");
    player.tap(Vec2{900, 900});
    player.type("z");
    covered = true;
    player.tap(Vec2{200, 130});                  // a dialog lies over it
    player.type("z");
    EXPECT_EQ(text + other, "[üa🐎xy");
}

TEST(Gui, WhatAnInputMethodHasUnderlinedIsWrittenOnce) {
    std::string one, two;
    Player player(sceneOf([&] {
        gui::setSkin(gui::loadSkin("ChiSkin"));
        one = gui::textField({100, 100, 400, 60}, one, 6);
        two = gui::textField({100, 300, 400, 60}, two, 0);
    }));
    const Vec2 toOne{480, 130}, toTwo{480, 330}, elsewhere{900, 900};
    const auto compose = [&](std::string_view text) {
        input::textComposed(text, 0);
        player.frame();
    };
    player.tap(toOne);
    compose("やまだたろうさん");
    player.tap(toTwo);
    EXPECT_EQ(one, "やまだたろう") << "as much as fits";
    input::textTyped("やまだた");                 // some methods write it themselves, in pieces, into the next field
    input::textTyped("ろうさん");
    player.type("y");
    EXPECT_EQ(two, "y");

    compose("に");
    player.tap(elsewhere);
    EXPECT_EQ(two, "yに");
    player.wait(10000);
    player.tap(toTwo);
    player.type("に");                           // it could write no sooner
    EXPECT_EQ(two, "yに");
    player.wait(1500);
    player.type("に");                           // and this is the player
    compose("ほ");
    input::textPasted("ほん");
    player.frame();
    EXPECT_EQ(two, "yににほほん");

    const auto press = [&] {                     // a key that the method leaves alone, as after a change to English
        SDL_Event key{};
        key.type = SDL_KEYDOWN;
        key.key.keysym.sym = SDLK_n;
        SDL_PushEvent(&key);
        player.frame();
    };
    compose("ni");
    player.tap(elsewhere);
    press();                                     // where nothing is written, it changes nothing
    player.tap(toTwo);
    input::textTyped("n");
    press();
    player.type("i");
    EXPECT_EQ(two, "yににほほんnii");
}

TEST(Gui, ASecretIsEditedButNeverShown) {
    std::string text;
    Player player(sceneOf([&] {
        gui::setSkin(gui::loadSkin("EngSkin"));
        text = gui::textField({100, 100, 400, 60}, text, 10, true);
    }));
    player.tap(Vec2{200, 130});
    player.type("sécret");
    player.key("left");
    player.type("e");
    EXPECT_EQ(text, "sécreet");
    EXPECT_TRUE(player.shows("\"*******\""));
    const auto caret = [] {
        const auto& items = drawList().items;
        const auto filling = std::ranges::find_if(
            items, [](const DrawItem& item) { return item.kind == DrawItem::Kind::Picture && !item.texture; });
        return filling == items.end() ? -1 : filling->rect.x;
    };
    const float before = caret();
    EXPECT_GT(before, 100);
    input::textComposed("にに", 2);               // stays hidden, and the caret with it
    player.frame();
    EXPECT_EQ(caret(), before);
    input::textComposed("", 0);
    player.tap(Vec2{102, 130});                  // before the first star
    player.key("right");
    player.key("delete");
    EXPECT_EQ(text, "screet");
    EXPECT_FALSE(player.shows("\"s\""));
}

TEST(Picture, BlendsClipsAndKeepsTheOrder) {
    Texture red, half;
    Player player(sceneOf([&] {
        if (!red) red = plain({1, 0, 0, 1}), half = plain({0, 0, 1, 0.5f});
        gui::drawTexture({0, 0, 100, 100}, red);
        gui::beginGroup({50, 0, 25, 100});
        gui::drawTexture({0, 0, 100, 100}, half);
        gui::endGroup();
        gui::setColor({1, 1, 1, 0.5f});
        gui::drawTexture({200, 0, 100, 100}, red);
        gui::setColor({0.5f, 1, 1, 1.3f});
        gui::drawTexture({300, 0, 100, 100}, red);
    }));
    const Picture picture(player);
    const struct { int x, red, blue; } points[] = {{20, 255, 0}, {60, 128, 128}, {90, 255, 0}, {150, 0, 0}, {250, 128, 0}, {350, 128, 0}};
    for (const auto& point : points) {
        EXPECT_NEAR(picture.red(point.x, 50), point.red, 2) << point.x;
        EXPECT_NEAR(picture.blue(point.x, 50), point.blue, 2) << point.x;
    }
}

TEST(Picture, CapitalsAndCharactersStandInTheMiddleOfTheirBox) {
    for (const char* text : {"H", "<b>H</b>", "田"}) {
        for (const float scale : {1.0f, 0.8333f}) {
            Player player(sceneOf([&] {
                gui::setScale({scale, scale});
                useLabel("ChiSkin", 60, gui::Anchor::MiddleCenter, false);
                gui::label({100, 100, 200, 100}, text);
            }));
            const Rect box = Picture(player).bright();
            EXPECT_NEAR(box.x + box.width / 2, 200 * scale, 2) << text;
            EXPECT_NEAR(box.y + box.height / 2, 150 * scale, 2) << text;
            EXPECT_GT(box.height, 60 * scale * 0.65f);
        }
    }
}
