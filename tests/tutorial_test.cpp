// The tutorials, played by tapping what they wait for: as they should go, and with everything that can go wrong.
#include "engine/input.h"
#include "gui/textures.h"
#include "hub/hub.h"
#include "race/race_list.h"
#include "race/race_result.h"
#include "race/requests.h"
#include "race/story.h"
#include "road.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/popup.h"
#include "screen/tutorial.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/region.h"
#include "state/roster.h"

#include <algorithm>
#include <filesystem>
#include <random>
#include <set>
#include <vector>

using namespace PubF;

namespace {

struct FirstHour : Road {
    std::vector<int> seen;                       // each step that has stood
    bool restless = false;
    std::mt19937 chance{7};

    FirstHour() { server.command("tutorial"); }

    void frame() {
        game->frame();
        if (seen.empty() || seen.back() != gNewUser) seen.push_back(gNewUser);
    }
    void tap(engine::Vec2 place) {
        engine::input::touchBegan(place);
        frame();
        engine::input::touchEnded(place);
        for (int i = 0; i < 3; ++i) frame();
    }
    static engine::Vec2 middle(const engine::Rect& rect) { return {rect.x + rect.width / 2, rect.y + rect.height / 2}; }
    static engine::Vec2 middle() { return {float(engine::screenWidth()) / 2, float(engine::screenHeight()) / 2}; }

    // What a player does who only follows; a pass later the game may wait for something else.
    void act() {
        const bool racing = engine::sceneName().starts_with("PlayGround");
        const engine::DrawItem* skip = game->find(racing ? "Running/btn_skip" : "Pub/btn_skip");
        if (LoadingBoxF::gShowLoadingBox || NetProcessF::gNetProcessStart) return frame();
        if (MsgBoxF::gShowMsgBox && MsgBoxF::gMsgBoxMode != MsgBoxF::MsgBox::Dialogue) {
            const engine::DrawItem* way = game->find("Pub/btn_blue1");           // no, or the cross
            if (!way) way = game->find("Pub/btn_close");
            return way ? tap(middle(engine::DrawList::visible(*way))) : frame();
        }
        if (MsgBoxF::gShowMsgBox || EffectF::gNewItem_Status == 2) return tap(middle());
        if (EffectF::running()) return frame();
        if (skip) return tap(middle(engine::DrawList::visible(*skip)));
        if (const engine::Rect part = popup::awaitedPart(); part.width > 0) return tap(middle(part));
        if (tutorial::awaits(tutorial::Control::Anywhere)) return tap(middle());
        frame();
    }
    // Taps and drags anywhere, and the back key.
    void fidget() {
        if (engine::sceneName().starts_with("PlayGround") || LoadingBoxF::gShowLoadingBox) return;
        const auto below = [&](int limit) { return float(chance() % unsigned(limit)); };
        if (chance() % 4 == 0) engine::input::keyPressed("escape");
        tap({below(engine::screenWidth()), below(engine::screenHeight())});
        if (chance() % 4 == 0) game->drag({900 + below(900), 500}, {below(900), 500 + below(300)}, 100);
    }
    // Until one of these steps stands.
    testing::AssertionResult follow(std::vector<int> until) {
        constexpr int patience = 60 * 90;        // frames at one step
        int at = gNewUser, since = 0;
        while (std::ranges::count(until, gNewUser) == 0) {
            const std::size_t before = seen.size();
            if (restless) fidget();
            act();
            since = seen.size() != before ? 0 : since + 1;
            if (seen.size() != before) at = gNewUser;
            if (since > patience) {
                return testing::AssertionFailure() << "stuck at " << at << " in " << engine::sceneName() << "\n" << game->list();
            }
        }
        return testing::AssertionSuccess();
    }
    void begin(int language = 2) {
        openTitle();
        game->tap(spoken("Lang/btn_start"));
        game->wait(700);
        game->tap(std::string("Lang/btn_language") + languageSuffixes[language]);
        game->wait(700);
        game->tap(engine::Vec2{800, 680});
        for (int left = 12; left > 0; --left) game->key("backspace");             // the name that the game proposes
        game->type("Ann" + std::string(1, char('A' + language)));
        game->tap("Pub/btn_tick_on");
        ASSERT_TRUE(game->waitFor([] { return gNewUser == 101; })) << game->list();
    }
    void enter() {
        openTitle();
        game->tap(spoken("Lang/btn_start"));
        ASSERT_TRUE(inHub());
    }
    // The game is closed and opened again, the server too.
    void restart() {
        game.reset();
        server.restart();
        server.command("tutorial");
        enter();
        ASSERT_TRUE(game->waitFor([] { return gHorseInfoConnected; }));
    }
};

const auto languages = testing::Range(1, 6);
std::string languageName(const testing::TestParamInfo<int>& info) { return languageSuffixes[info.param] + 1; }

// Without those that go on in the pass in which they begin.
const std::vector<int> mainSteps = {
    101,  102,  103,   104,   105,   106,   110,   1101,  1100, 112,  113, 1131, 1133, 1135, 115,  116,  117,  1172, 1174, 1176,
    121,  122,  150,   151,   154,   202,   300,   301,   3021, 30221, 30222, 30223, 30224, 30225, 30226, 3023, 3024, 350,
    3501, 3503, 3505,  3507,  3509,  3511,  3513,  3514,  360,  370,  380, 390,  401,  403,  405,  407,  410,  411,  412,  413,
    414,  416,  420,   430,   431,   433,   434,   435,   436,  438,  440, 450,  460,  461,  463,  465,  466,  467,  468,  470,
    472,  473,  474,   490,   500,   501,   503,   505,   507,  509,  511, 513,  515,  517,  519,  521,  523,  525,  0};

struct Led : FirstHour, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(FirstHour, Led, languages, languageName);

TEST_P(Led, StepByStep) {
    begin(GetParam());
    seen.clear();
    // Her card shows what she speaks of, and afterwards what all of her stars have.
    const auto growth = [] { return gHOREatRaceCount[MainScrF::gSelectHorseNo]; };
    const auto career = [] { return gHORAgeCount[MainScrF::gSelectHorseNo]; };
    ASSERT_TRUE(follow({3503}));                 // of ten trainings
    EXPECT_EQ(growth(), 10);
    ASSERT_TRUE(follow({472}));                  // of 30 races
    EXPECT_EQ(career(), 30);
    ASSERT_TRUE(follow({0}));
    EXPECT_TRUE(game->waitFor([&] { return growth() == 12; }));   // asked for in the background
    EXPECT_EQ(career(), 140);
    EXPECT_EQ(seen, mainSteps);
    EXPECT_EQ(engine::sceneName(), "MainScr");
    EXPECT_EQ(MainScrF::gMainScreen, 1);
    EXPECT_EQ(gUserItem[9], 0);
    EXPECT_EQ(gUserItem[12], 5);
    restart();
    EXPECT_EQ(gNewUser, 0) << "she would say her last words again";
}

TEST_F(FirstHour, OutlastsARestlessPlayer) {
    begin();
    restless = true;
    ASSERT_TRUE(follow({0}));
    EXPECT_EQ(std::ranges::count(seen, 524) + std::ranges::count(seen, 525), 1);   // to its proper end
}

TEST_F(FirstHour, EndsWhereNothingLeadsOn) {
    begin();
    ASSERT_TRUE(follow({103}));
    for (const int unknown : {118, 158, 999}) {
        gNewUser = unknown;
        game->wait(14000);
        EXPECT_EQ(gNewUser, unknown);
        ASSERT_TRUE(game->waitFor([] { return gNewUser == 0; }, 4000)) << unknown;
    }
}

// Every request on the way.
constexpr const char* requests[] = {"B02", "H02", "H11", "W02"};

TEST_F(FirstHour, GoesOnAfterRefusals) {
    begin();
    for (const char* code : requests) server.command(std::string(code) + " refuse 99 times 1");
    ASSERT_TRUE(follow({0}));
}

// The answers are lost for good; the player doesn't try again at first, and taps the same a second time.
TEST_F(FirstHour, GoesOnAfterLostAnswers) {
    begin();
    for (const char* code : requests) server.command(std::string(code) + " wrong-key times 3");
    ASSERT_TRUE(follow({0}));
    EXPECT_EQ(bookings("decomposed recruits"), 1);
    EXPECT_EQ(bookings("race entry"), 1);
    EXPECT_EQ(gHORID.size() - 1, gURG_Horse);
}

// She who asks again after other requests does so under a new number.
TEST_F(FirstHour, RecruitsOnceUnderTwoNumbers) {
    begin();
    ASSERT_TRUE(follow({110}));
    const std::string ledger = server.command("ledger");
    ASSERT_TRUE(run("B02"));
    EXPECT_EQ(server.command("ledger"), ledger);
    EXPECT_EQ(gNewUser, 110);
}

// Closed and opened again at each step, the server too, the game goes on. A login leads back to where the server stands, or
// past the result of the race: steps that don't come by any more have a new player's turn.
constexpr int shares = 21;                       // as many as there are steps of the result: one of them for each
struct Closed : FirstHour, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(FirstHour, Closed, testing::Range(0, shares));

TEST_P(Closed, GoesOn) {
    std::set<int> left;
    for (std::size_t i = std::size_t(GetParam()); i + 1 < mainSteps.size(); i += shares) left.insert(mainSteps[i]);
    for (int player = 1; !left.empty(); ++player) {
        ASSERT_LE(player, 4) << "never closed at " << *left.begin();
        game.reset();
        data.emplace();
        begin(player);
        seen.clear();
        while (gNewUser != 0) {
            const int at = gNewUser;
            if (left.contains(at) && !LoadingBoxF::gShowLoadingBox) {
                SCOPED_TRACE(at);
                left.erase(at);
                restart();
            }
            const int now = gNewUser;
            for (int patience = 60 * 90; gNewUser == now && patience > 0; --patience) act();
            ASSERT_NE(gNewUser, now) << "stuck in " << engine::sceneName() << "\n" << game->list();
        }
        // Some steps pass within a tap, or while a scene loads.
        std::erase_if(left, [&](int step) { return std::ranges::count(seen, step) > 0; });
    }
}

const std::vector<int> advancementSteps = {6001, 6003, 6005, 6006, 6010, 6011, 6012, 6013, 6014, 6015, 6016, 6017, 6018, 6019, 6020,
                                           6030, 6031, 6032, 6033, 6034, 6035, 6040, 6042, 6050, 6051, 6052, 6053, 6054, 6055, 0};

struct Advancement : FirstHour {
    int ahead = 0;                               // seconds of the server's clock

    // The player has been led through the first hour, has finished the first chapter and trains on.
    void finishFirstChapter(int language = 2) {
        begin(language);
        ASSERT_TRUE(follow({0}));
        do {
            server.command("stories 9");
            server.command("clock " + std::to_string(ahead += 4 * 3600));   // the races before have cost action points
            enter();
            RaceListF::PrepareSingleRegister(RaceListF::storyRace(MainScrF::gSelectHorseNo, 10));
            ASSERT_TRUE(game->waitForScene("RaceCard")) << game->list();
            ASSERT_TRUE(game->waitFor([] { return !LoadingBoxF::gShowLoadingBox; }));
        } while (MainScrF::gStorySuccess != 3);
        server.command("clock " + std::to_string(ahead += 700));            // a new board is due
    }
    void tapWhenShown(const std::string& what) {
        ASSERT_TRUE(game->waitFor([&] { return game->shows(what) && !gSystemProcessing; })) << what << "\n" << game->list();
        game->wait(700);
        game->tap(what);
    }
    void train() {
        enter();
        tapWhenShown(spoken("Lang/btn_stable1"));
        const std::string again = spoken("Lang/btn_continue");
        if (game->waitFor([&] { return game->shows(again); }, 2000)) tapWhenShown(again);
        tapWhenShown("Training/btn_gym1");
        game->waitFor([] { return gNewUser != 0; }, 3000);
    }
};

struct AdvancementLed : Advancement, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(FirstHour, AdvancementLed, languages, languageName);

TEST_P(AdvancementLed, StepByStep) {
    finishFirstChapter(GetParam());
    train();
    const std::int64_t her = gHORID[MainScrF::gSelectHorseNo];
    seen.clear();
    ASSERT_TRUE(follow({0}));
    EXPECT_EQ(seen, advancementSteps);
    EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], her);
    EXPECT_EQ(gHORGrade[MainScrF::gSelectHorseNo], 6);
    EXPECT_EQ(gHORID.size() - 1, gURG_Horse);

    train();                                     // it is over for good
    EXPECT_EQ(gNewUser, 0);
}

// A login ends it at any step. The hub can be used then, and what has been begun can be gone on with.
struct AdvancementClosed : Advancement, testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(FirstHour, AdvancementClosed, testing::Range(0, 4));

TEST_P(AdvancementClosed, LeavesTheHubFree) {
    finishFirstChapter();
    game.reset();
    const std::string accounts = serverData.path() + "/accounts", before = accounts + ".before";
    std::filesystem::copy_file(accounts, before);
    for (std::size_t i = std::size_t(GetParam()); i + 1 < advancementSteps.size(); i += 4) {
        const int step = advancementSteps[i];
        SCOPED_TRACE(step);
        game.reset();
        std::filesystem::copy_file(before, accounts, std::filesystem::copy_options::overwrite_existing);
        server.restart();
        server.command("clock " + std::to_string(ahead));
        train();
        ASSERT_TRUE(follow({step, advancementSteps[i + 1]}));        // some pass within a tap
        ASSERT_TRUE(game->waitFor([] { return !LoadingBoxF::gShowLoadingBox; }));
        restart();
        EXPECT_EQ(gNewUser, 0);
        for (const char* way : {"Lang/btn_workshop", "Pub/btn_back", "Lang/btn_stable1"}) {
            tapWhenShown(way[0] == 'L' ? spoken(way) : way);
        }
        EXPECT_TRUE(game->waitFor([] { return MainScrF::gMainScreen == 1; }));
    }
}

TEST_F(Advancement, GoesOnAfterFailures) {
    finishFirstChapter();
    train();
    ASSERT_TRUE(follow({6006}));
    enter();                                     // a login ends it, and it begins anew
    EXPECT_EQ(gNewUser, 0);
    train();
    ASSERT_EQ(gNewUser / 1000, 6);
    for (const char* code : {"B19", "H12"}) {
        server.command(std::string(code) + " refuse 99 times 1");
        server.command(std::string(code) + " wrong-key times 4");
    }
    restless = true;
    ASSERT_TRUE(follow({0}));
    EXPECT_EQ(gHORGrade[MainScrF::gSelectHorseNo], 6);
}

}  // namespace
