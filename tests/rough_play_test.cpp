// The client in the hands of somebody who taps, drags and types anything anywhere, in every screen, against the local
// server. Whatever is opened on the way, some control closes it, and then the game can be played on. It is never busy for
// long, and neither slow nor greedy.
#include "engine/device.h"
#include "engine/input.h"
#include "game/game.h"
#include "game/login.h"
#include "gui/channels.h"
#include "harness/local_server.h"
#include "hub/hub.h"
#include "net/process.h"
#include "race/scene/scene.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "shop/videos.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <gtest/gtest.h>
#include <malloc.h>
#include <optional>
#include <random>
#include <set>

namespace {

std::size_t memoryInUse() {
    const struct mallinfo2 all = mallinfo2();
    return all.uordblks + all.hblkhd;
}

struct Rough : testing::Test {
    harness::TemporaryFolder data;
    harness::LocalServer server;
    std::optional<harness::Player> game;
    std::mt19937 chance{2024 + unsigned(GTEST_FLAG_GET(random_seed))};   // another one plays otherwise
    std::string steps;                                   // the last ones, for the report
    int hubLoads = 0;
    std::string player;
    int language = 2;
    std::set<std::string, std::less<>> scenes;           // that were opened
    double busySince = 0;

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
            scenes.emplace(scene);
            return make(scene);
        };
        game.emplace(config);
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_start" + PubF::gLangStr); }, 6000));
        game->wait(500);
    }

    // From the title to the hub, as a new player where the last one has reset the account.
    void enter() {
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
            game->type(player);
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
        if (what < 55) tap(something());
        else if (what < 70) tap(anywhere());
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

    static constexpr int longestBusy = 20'000;           // ms

    // From wherever this is to the hub.
    void goHome() {
        for (int steps = 0; steps < 30; ++steps) {
            if (engine::sceneName() == "LoginScr") {
                closeAll();
                if (!HasFatalFailure()) enter();
            } else if (RacecourceF::isRacecourse(engine::sceneName())) {
                game->wait(1000);                        // a race may be left once it runs
                game->tap("Running/btn_skip");
                continue;
            }
            closeAll();
            if (HasFatalFailure()) return;
            if (engine::sceneName() == "MainScr" && MainScrF::gMainScreen == 0) return;
            // The window of the room's best is part of its screen and covers the way back.
            if (engine::sceneName() == "Record" && game->tap("Pub/btn_close")) continue;
            const auto leads = [&](const char* control) { return game->tap(control); };   // a story's race must be run
            if (!std::ranges::any_of(std::array{"Pub/btn_back", "Pub/btn_back1", "result/btn_next", "RaceCard/btn_start"}, leads)) {
                game->tap(engine::Vec2{float(engine::screenWidth()) / 2, float(engine::screenHeight()) - 40});
            }
            game->wait(300);
        }
        FAIL() << "there is no way back to the hub from " << engine::sceneName() << "\n" << game->list();
    }

    // Taps a control once everything has come in; false where there is none. Names without an ending are the language's.
    bool take(const std::string& control) {
        game->waitFor([] { return !waiting(); }, longestBusy);
        game->wait(1000);
        const auto there = [&] { return game->shows(control) || game->shows(control + PubF::gLangStr); };
        return game->waitFor(there, 3000) && (game->tap(control) || game->tap(control + PubF::gLangStr));
    }

    static bool itemsShown() { return EffectF::gNewItem_Status == 2; }   // until a tap
    static bool waiting() {
        return NetProcessF::gNetProcessStart || LoadingBoxF::gShowLoadingBox || MsgBoxF::gShowSmallMsgBox ||
               (EffectF::running() && !itemsShown());
    }
    // Nothing lies over the screen any more.
    static bool free() { return !PubF::gSystemProcessing && LoginScrF::gLoginScreen == 0; }

    // Taps come 20 times a second.
    void tap(engine::Vec2 place) {
        engine::input::touchBegan(place);
        game->frame();
        engine::input::touchEnded(place);
        game->frames(2);
    }

    static std::string why() {
        std::string text = "open:";
        for (const std::string& box : LoadingBoxF::gShowBoxArr) text += " " + box;
        return text + (AdmobF::running() ? ", an advert" : "") + (EffectF::running() ? ", an effect" : "") +
               ", step of the tutorial " + std::to_string(PubF::gNewUser) + ", request " + NetProcessF::gConnectType + "\n";
    }

    // A thumb finds each: 40 units at least, and all of it on the screen, lists aside, whose rows come and go.
    void checkButtons() {
        const engine::DrawList& drawn = engine::drawList();
        const engine::Rect screen{0, 0, float(engine::screenWidth()), float(engine::screenHeight())};
        for (const engine::DrawItem& item : drawn.items) {
            const std::string_view path = drawn.pathOf(item);
            if (path.find("/btn_") == path.npos || path.ends_with("_line") || item.clip != screen) continue;
            const engine::Rect shown = engine::DrawList::visible(item);
            if (shown.width <= 0) continue;
            EXPECT_GE(PubF::AWidth_Rev(shown.width), 39.9f) << path;
            EXPECT_GE(PubF::AHeight_Rev(shown.height), 39.9f) << path;
            EXPECT_NEAR(shown.width * shown.height, item.rect.width * item.rect.height, 1) << path << " in " << engine::sceneName() << why();
        }
    }

    bool closeOne() {
        const engine::DrawItem* top = nullptr;           // what lies below it can't be touched
        for (const char* cross : {"Advert/close", "Pub/btn_close", "Pub/btn_tick_close", "Pub/btn_back"}) {
            top = std::max(top, game->find(cross), std::less<>());
        }
        if (!top) return false;
        const engine::Rect shown = engine::DrawList::visible(*top);
        game->tap(engine::Vec2{shown.x + shown.width / 2, shown.y + shown.height / 2});
        return true;
    }

    // Closes what is open, one thing after the other, as a player who has had enough.
    void closeAll() {
        for (int open = 0; open < 12; ++open) {
            ASSERT_TRUE(game->waitFor([] { return !waiting(); }, longestBusy)) << game->list();
            game->wait(engine::sceneName() == "LoginScr" ? 4500 : 1200);   // everything has come in
            checkButtons();
            if (free()) return;
            const auto before = LoadingBoxF::gShowBoxArr;
            const bool items = itemsShown();
            const std::string message = MsgBoxF::gMessage;
            // A panel comes in once its picture is painted.
            const bool tapped = !items && game->waitFor([&] { return closeOne(); }, 3000);
            if (!tapped) game->tap(engine::Vec2{float(engine::screenWidth()) / 2, float(engine::screenHeight()) / 2});
            ASSERT_TRUE(game->waitFor(
                [&] {
                    return free() || waiting() || itemsShown() != items || LoadingBoxF::gShowBoxArr != before ||
                           MsgBoxF::gMessage != message;
                },
                2000))
                << why() << game->list();
        }
        FAIL() << "always another box\n" << game->list();
    }
};

TEST_F(Rough, EveryWayLeadsOut) {
    constexpr const char* ways[] = {"Lang/btn_racecourse", "Lang/btn_training", "Lang/btn_stable1", "Lang/btn_workshop",
                                    "Lang/btn_recruit",    "Lang/btn_shop",     "Main/icon_task",   "Main/icon_ranking",
                                    "Main/icon_welfare",   "Main/icon_Other",   "Main/icon_owner",  "Chat/btn_chat",
                                    "Shop/icon_sale1",     "Lang/Ad_banner1"};
    constexpr int actsEach = 40;
    const struct {
        int language, width, height;
    } rounds[] = {{2, 1920, 1080}, {1, 1280, 960}, {3, 2400, 1080}, {4, 800, 480}, {5, 900, 1600}};
    int found = 0;
    for (const auto& round : rounds) {
        engine::device::setLanguage(engine::device::Language::Other, "English");
        language = round.language;
        player = "Player " + std::string(1, char('A' + round.language));
        open(round.width, round.height);
        const auto playFrom = [&](const std::string& way) {
            for (int i = 0; i < actsEach; ++i) {
                act();
                ASSERT_TRUE(game->running());
                if (below(15) == 0) closeAll();
                if (HasFatalFailure()) FAIL() << way << ", language " << language << ": " << steps;
            }
        };
        for (const std::string way : ways) {
            goHome();
            if (HasFatalFailure()) FAIL() << "language " << language << ", scene " << engine::sceneName() << ": " << steps;
            found += game->tap(way) || game->tap(way + PubF::gLangStr);       // offers end, and events
            playFrom(way);
            if (HasFatalFailure()) return;
        }
        goHome();
        // To the story, past its title cards, where they show, into the race.
        ASSERT_TRUE(take("Lang/btn_racecourse") && take("Lang/btn_competition")) << game->list();
        take("Lang/btn_confirm");
        take("Lang/btn_season");
        take('"' + TxtF::But_Confirm + '"');
        if (game->waitForScene("RaceCard", 10'000)) {
            playFrom("the race card");
            if (!HasFatalFailure() && take("RaceCard/btn_start")) playFrom("the race");
        }
        if (!HasFatalFailure()) goHome();
        if (HasFatalFailure()) return;
        game.reset();                                    // what stays is lost
    }
    EXPECT_GT(found, 45);
    for (const char* scene : {"BuyHorse", "Bag", "RaceList", "RaceCard", "RaceResult", "Record"}) {
        EXPECT_TRUE(scenes.contains(scene)) << scene;
    }
}

// Whoever comes and goes leaves nothing behind: pictures and texts are known after the first rounds.
TEST_F(Rough, ComingAndGoingCostsNoMemory) {
    player = "Anna Lee";
    open(1920, 1080);
    const auto round = [&] {
        for (const char* way : {"Lang/btn_racecourse", "Lang/btn_workshop", "Lang/btn_recruit", "Lang/btn_shop", "Main/icon_ranking"}) {
            goHome();
            ASSERT_TRUE(take(way)) << way;
            game->wait(1000);
        }
        goHome();
    };
    std::size_t before = 0;
    for (int rounds = 0; rounds < 16 && !HasFatalFailure(); ++rounds) {
        round();
        if (rounds == 5) before = memoryInUse();
    }
    const std::size_t after = memoryInUse();
    EXPECT_LE(after, before + before / 20) << before << " bytes, later " << after;   // 0 under the sanitizers
}

// Once its entrances are over, a screen costs the same each pass, and nothing on it is left half transparent.
TEST_F(Rough, AScreenThatStandsStaysAsItIs) {
    open(1920, 1080);
    game->wait(4000);
    const int titleChannels = Draw2F::channelCount();
    game->wait(60000);
    EXPECT_EQ(Draw2F::channelCount(), titleChannels);

    player = "Anna Lee";
    enter();
    game->wait(5000);
    closeAll();                                          // the daily gift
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
