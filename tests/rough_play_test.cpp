// The client in the hands of somebody who taps, drags and types anything anywhere, against the local server. Whatever is
// opened on the way, some control closes it, and then the game can be played on.
#include "app/dialogs.h"
#include "app/effects.h"
#include "app/game.h"
#include "app/login.h"
#include "app/scenes.h"
#include "engine/device.h"
#include "gui/channels.h"
#include "harness/local_server.h"
#include "net/process.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/roster.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <optional>
#include <random>

namespace {

struct Rough : testing::Test {
    harness::TemporaryFolder data;
    harness::LocalServer server;
    std::optional<harness::Player> game;
    std::mt19937 chance{2024};
    std::string steps;                                   // the last ones, for the report
    int hubLoads = 0;

    ~Rough() override {
        game.reset();
        EXPECT_EQ(server.violations(), "");
    }

    void open(int width, int height) {
        game.reset();
        engine::AppConfig config = gameConfig(server.settings(), data.path() + "/data");
        config.width = width;
        config.height = height;
        config.makeScene = [this, make = config.makeScene](std::string_view scene) {
            hubLoads += scene == "MainScr";
            return make(scene);
        };
        game.emplace(config);
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_start" + PubF::gLangStr); }, 6000));
        game->wait(500);
    }

    // To the hub, as a new player where the last one has reset the account.
    void enter(int language, const std::string& name) {
        const std::string suffix = PubF::languageSuffixes[language];
        game->tap("Lang/btn_lang" + PubF::gLangStr);
        game->wait(700);
        game->tap("Lang/btn_language" + suffix);
        game->frames(3);
        game->tap("Lang/btn_start" + suffix);
        if (LoginScrF::gLoginScreen == 1) {
            game->wait(700);
            game->tap("Lang/btn_language" + suffix);
            game->wait(700);
            game->tap(engine::Vec2{PubF::ALeft(800), PubF::ATop(680)});
            for (int left = 20; left > 0; --left) game->key("backspace");
            game->type(name);
            game->tap("Pub/btn_tick_on");
        }
        ASSERT_TRUE(game->waitForScene("MainScr")) << game->list();
        ASSERT_TRUE(game->waitFor([] { return !PubF::gSystemProcessing; }));
    }

    int below(int count) { return int(chance() % unsigned(count)); }
    engine::Vec2 anywhere() { return {float(below(engine::screenWidth())), float(below(engine::screenHeight()))}; }

    // The middle of something that shows, rather of what was drawn last.
    engine::Vec2 something() {
        const auto& items = engine::drawList().items;
        if (items.empty()) return anywhere();
        const std::size_t last = items.size() - 1, back = std::size_t(below(int(std::min<std::size_t>(items.size(), 25))));
        const engine::Rect shown = engine::DrawList::visible(items[last - back]);
        return {shown.x + shown.width / 2, shown.y + shown.height / 2};
    }

    void act() {
        static const char* const texts[] = {"Anna", "\"/\\", "露瑪", "🏇🏇🏇", "123456789", "abcd1234", "\x1f\x1d~", ""};
        static const char* const keys[] = {"escape", "return", "backspace", "delete", "left", "home", "end"};
        static const SDL_Point sizes[] = {{1920, 1080}, {1024, 768}, {2400, 1080}, {640, 360}, {700, 1200}};
        const int what = below(100);
        steps += std::to_string(what) + " ";
        if (steps.size() > 200) steps.erase(0, 50);
        if (what < 55) game->tap(something(), 1 + below(4));
        else if (what < 70) game->tap(anywhere(), 1 + below(4));
        else if (what < 80) game->drag(anywhere(), anywhere(), below(400));
        else if (what < 90) game->type(texts[below(int(std::size(texts)))]);
        else if (what < 94) game->key(keys[below(int(std::size(keys)))]);
        else if (what < 96) game->wait(below(1500));
        else if (what < 98) {
            engine::pauseApp(true);
            game->frames(3);
            engine::pauseApp(false);
        } else if (SDL_Window* window = SDL_GL_GetCurrentWindow()) {
            const SDL_Point size = sizes[below(int(std::size(sizes)))];
            SDL_SetWindowSize(window, size.x, size.y);
            game->frames(2);
        }
    }

    static bool itemsShown() { return EffectF::gNewItem_Status == 2; }   // until a tap
    static bool waiting() {
        return NetProcessF::gNetProcessStart || LoadingBoxF::gShowLoadingBox || MsgBoxF::gShowSmallMsgBox ||
               (EffectF::running() && !itemsShown());
    }
    // Nothing lies over the screen any more.
    static bool free() { return !PubF::gSystemProcessing && LoginScrF::gLoginScreen == 0; }

    // A thumb finds each: 40 units at least, and all of it on the screen, lists aside, whose rows come and go.
    void checkButtons() {
        const engine::DrawList& drawn = engine::drawList();
        const engine::Rect screen{0, 0, float(engine::screenWidth()), float(engine::screenHeight())};
        for (const engine::DrawItem& item : drawn.items) {
            const std::string_view path = drawn.pathOf(item);
            if (path.find("/btn_") == path.npos || path.ends_with("_line") || item.clip != screen) continue;
            const engine::Rect shown = engine::DrawList::visible(item);
            EXPECT_GE(PubF::AWidth_Rev(shown.width), 39.9f) << path;
            EXPECT_GE(PubF::AHeight_Rev(shown.height), 39.9f) << path;
            EXPECT_NEAR(shown.width * shown.height, item.rect.width * item.rect.height, 1) << path;
        }
    }

    // Closes what is open, one thing after the other, as a player who has had enough.
    void closeAll() {
        for (int open = 0; open < 12; ++open) {
            ASSERT_TRUE(game->waitFor([] { return !waiting(); })) << game->list();
            game->wait(engine::sceneName() == "LoginScr" ? 4500 : 700);   // everything has come in
            checkButtons();
            if (free()) return;
            const auto before = LoadingBoxF::gShowBoxArr;
            const bool items = itemsShown();
            const std::string message = MsgBoxF::gMessage;
            const bool tapped = !items && (game->tap("Pub/btn_close") || game->tap("Pub/btn_tick_close") ||
                                           game->tap("Pub/btn_back"));
            if (!tapped) game->tap(engine::Vec2{float(engine::screenWidth()) / 2, float(engine::screenHeight()) / 2});
            ASSERT_TRUE(game->waitFor(
                [&] {
                    return free() || waiting() || itemsShown() != items || LoadingBoxF::gShowBoxArr != before ||
                           MsgBoxF::gMessage != message;
                },
                2000))
                << game->list();
        }
        FAIL() << "always another box\n" << game->list();
    }
};

TEST_F(Rough, EveryWayLeadsOut) {
    const struct {
        int language, width, height;
    } rounds[] = {{2, 1920, 1080}, {1, 1280, 960}, {3, 2400, 1080}, {4, 800, 480}, {5, 900, 1600}};
    int hubs = 0;
    for (const auto& round : rounds) {
        engine::device::setLanguage(engine::device::Language::Other, "English");
        open(round.width, round.height);
        enter(round.language, "Player " + std::string(1, char('A' + round.language)));
        if (HasFatalFailure()) return;
        for (int i = 0; i < 600; ++i) {
            act();
            ASSERT_TRUE(game->running());
            hubs += engine::sceneName() == "MainScr";
            if (below(12) != 0) continue;
            closeAll();
            if (HasFatalFailure()) {
                FAIL() << "language " << round.language << ", step " << i << ", scene " << engine::sceneName() << ": " << steps;
            }
        }
    }
    EXPECT_GT(hubs, 100);                                // it got that far
}

// Once its entrances are over, a screen costs the same each pass, and nothing on it is left half transparent.
TEST_F(Rough, AScreenThatStandsStaysAsItIs) {
    open(1920, 1080);
    game->wait(4000);
    const int titleChannels = Draw2F::channelCount();
    game->wait(60000);
    EXPECT_EQ(Draw2F::channelCount(), titleChannels);

    enter(2, "Anna Lee");
    if (HasFatalFailure()) return;
    game->wait(2000);
    const int channels = Draw2F::channelCount();
    const std::size_t things = engine::drawList().items.size();
    EXPECT_GT(things, 30u);                              // the hub's controls
    game->wait(60000);
    EXPECT_EQ(hubLoads, 1);
    EXPECT_EQ(Draw2F::channelCount(), channels);
    EXPECT_EQ(engine::drawList().items.size(), things);
    for (const engine::DrawItem& item : engine::drawList().items) {
        EXPECT_EQ(item.color.a, 1) << engine::drawList().pathOf(item) << engine::drawList().textOf(item);
    }
}

}  // namespace
