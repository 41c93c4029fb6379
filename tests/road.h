// A player on the road from the title into the game, against a local server of the test's own.
#pragma once
#include "engine/device.h"
#include "game/game.h"
#include "harness/local_server.h"
#include "hub/requests.h"
#include "net/process.h"
#include "screen/scenes.h"
#include "state/language.h"

#include <gtest/gtest.h>
#include <optional>
#include <string>
#include <string_view>

struct Road : testing::Test {
    std::optional<harness::TemporaryFolder> data{std::in_place};
    harness::TemporaryFolder serverData;
    harness::LocalServer server{serverData.path() + "/accounts"};
    std::optional<harness::Player> game;

    Road() { engine::device::setLanguage(engine::device::Language::Other, "English"); }
    ~Road() override {
        game.reset();
        EXPECT_EQ(server.violations(), "");
    }

    // A picture that each language has, in the player's.
    static std::string spoken(std::string_view picture) { return std::string(picture) + PubF::languageSuffixes[PubF::gLang]; }

    void openTitle() {
        game.reset();
        game.emplace(gameConfig(server.settings(), data->path() + "/data"));
        ASSERT_TRUE(game->waitFor([&] { return game->shows(spoken("Lang/btn_start")); }));
        game->wait(500);
        // What the hub opens by itself would lie over it.
        MainScrF::gFirstDispEvents = 1;
        MainScrF::gPopUpShop = true;
    }
    void startAsNewPlayer(std::string_view name) {
        openTitle();
        signUp(name);
    }
    void signUp(std::string_view name) {
        game->tap("Lang/btn_start_eng");
        game->wait(700);
        game->tap("Lang/btn_language_eng");
        game->wait(700);
        game->tap(engine::Vec2{800, 680});
        game->type(name);
        game->tap("Pub/btn_tick_on");
    }
    // Recovers the account that stands on each server from its start, up to the question whether to replace this one.
    void enterOldFriend() {
        game->wait(100);
        game->tap("Lang/btn_account_eng");
        game->wait(700);
        game->tap(engine::Vec2{900, 465});
        game->key("end");
        for (int digit = 0; digit < 9; ++digit) game->key("backspace");
        game->type("123456789");
        game->tap(engine::Vec2{900, 565});
        game->type("lucky777");
        game->tap("Pub/btn_tick_on");
    }
    bool inHub() {
        return game->waitForScene("MainScr") && game->waitFor([] { return !LoadingBoxF::gShowLoadingBox; });
    }
    void answer(const char* button) {
        game->wait(700);
        ASSERT_TRUE(game->tap(button));
    }
    // Raises a transaction as a screen does, and waits for its end.
    bool run(const char* code) {
        NetProcessF::raise(code);
        return game->waitFor([] { return !NetProcessF::gNetProcessStart; });
    }
    // How often the server's books hold such a booking, named by a part of its line.
    int bookings(std::string_view what) {
        const std::string ledger = server.command("ledger");
        int count = 0;
        for (std::size_t at = 0; (at = ledger.find(what, at)) != ledger.npos; ++at) ++count;
        return count;
    }
};
