// A player who has just come to the hub, against a local server of the test's own.
#pragma once
#include "engine/clock.h"
#include "engine/log.h"
#include "programme/entry.h"
#include "programme/programme.h"
#include "programme/timetable.h"
#include "race/race_list.h"
#include "race/race_rows.h"
#include "race/requests.h"
#include "road.h"
#include "screen/dialogs.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"
#include "ways_in.h"

#include <sstream>
#include <utility>
#include <vector>

struct InHub : Road {
    std::int64_t clockAhead = 0;

    InHub() {
        startAsNewPlayer("Anna Lee");
        arrive();
        requests();
    }

    ~InHub() override { engine::clock::resetLocalTime(); }

    void openAgain() {
        openTitle();
        game->tap("Lang/btn_start_eng");
        arrive();
    }
    void arrive() {
        ASSERT_TRUE(game->waitForScene("MainScr"));
        // A second after the arrival the hub asks for its news, and outside the tutorial for the weather.
        game->waitFor([] { return PubF::gDPY_GetData && (PubF::gNewUser != 0 || MainScrF::weatherIsKnown()); }, 5000);
        idle();
    }
    // Nothing runs, loads or covers the screen.
    bool idle() {
        return game->waitFor(
            [] { return !NetProcessF::gNetProcessStart && !LoadingBoxF::gShowLoadingBox && !PubF::gSystemProcessing; });
    }
    // Waits for a control to show and takes it, as a player would.
    testing::AssertionResult tap(std::string_view what) {
        if (!game->waitFor([&] { return game->shows(what); })) {
            return testing::AssertionFailure() << "there is no " << what << " in " << engine::sceneName() << "\n"
                                               << game->list();
        }
        game->wait(200);                                // as long as a hand takes
        game->waitFor([] { return !NetProcessF::gNetProcessStart; });
        game->tap(what);
        return testing::AssertionSuccess();
    }

    // What no control leads to, by its name in ways_in.h.
    void open(std::string_view name, std::vector<std::string> values = {}) {
        ASSERT_TRUE(idle()) << name;
        ASSERT_EQ(ways::open(*game, name, std::move(values)), ways::Answer::Opened) << name;
    }
    // A notice comes up with this text, and is closed.
    void read(std::string_view key, TxtF::Fields fields = {}) {
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox && !NetProcessF::gNetProcessStart; })) << key;
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(key, fields));
        answer("Pub/btn_close");
        ASSERT_TRUE(idle()) << key;
    }
    // The game itself opens only the region where the player is.
    void openRegion(int region) {
        const int here = std::exchange(PubF::gUserRegion, region);
        ASSERT_TRUE(run("U18"));
        PubF::gUserRegion = here;
        read("User_OpenRegionSuccess");
    }

    // Into the box that asks for a receiver.
    void give(std::string_view receiver) {
        game->wait(700);
        game->tap(engine::Vec2{1000, 515});
        game->type(receiver);
        game->tap(engine::Vec2{1290, 740});
        game->frames(5);
    }
    // The account that stands on each server from its start takes this one's place, without a new start of the game.
    void playAsOldFriend() {
        LoadingBoxF::BackScene(0);
        ASSERT_TRUE(game->waitForScene("LoginScr"));
        MainScrF::gFirstDispEvents = 1;                              // nothing opens by itself
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_account_eng"); }));
        enterOldFriend();
        answer("\"Confirm\"");                                       // the account on this device makes room
        arrive();
        ASSERT_EQ(PubF::gUserID, 123456789);
    }

    // The codes sent since the last call, in order.
    std::vector<std::string> codes() {
        std::istringstream lines(server.command("requests"));
        std::vector<std::string> list;
        for (std::string line; std::getline(lines, line);) list.push_back(line.substr(0, line.find(' ')));
        return list;
    }
    std::string requests() { return server.command("requests"); }

    // A race whose entries are open, of a kind that suits her: it is selected.
    bool findRace(int row) {
        const int best = PubF::gHORTopDistance[row], stars = PubF::gHORGrade[row];
        constexpr int from[] = {0, 1000, 1600, 2000, 2400}, to[] = {0, 1400, 1800, 2200, 3200};
        if (best < 1 || best > 4) return false;
        for (int ahead = 3; ahead < 30; ++ahead) {       // those of the second race may close before she is entered
            const auto race = RaceListF::getRaceCount(ahead, true);
            const int metres = RaceF::gRaceDistance[race.group][race.race], kind = RaceF::gRaceClass[race.group][race.race];
            if (metres < from[best] || metres > to[best] || RaceF::gRaceInt[race.group][race.race] == 1) continue;
            if (kind != (stars < 6 ? 6 : stars < 8 ? 7 : 8) || RaceF::CheckUserRegister(race.count, race.race)) continue;
            RaceListF::gSelectRaceCount = race.count;
            RaceListF::gSelectRaceGroup = race.group;
            RaceListF::gSelectRaceNo = race.race;
            return true;
        }
        return false;
    }

    // What the server's own books say of the player: "credits", "coin", "lumars", "spaces", "item8".
    std::int64_t holds(const std::string& what) {
        std::istringstream lines(server.command("ledger"));
        for (std::string line; std::getline(lines, line);) {
            if (!line.starts_with("holds " + std::to_string(PubF::gUserID) + " ")) continue;
            const auto at = line.find(" " + what + " ");
            return at == line.npos ? 0 : std::stoll(line.substr(at + what.size() + 2));
        }
        return -1;
    }
    void matchesLedger() {
        EXPECT_EQ(holds("credits"), PubF::gCredits);
        EXPECT_EQ(holds("coin"), PubF::gCoin);
        EXPECT_EQ(holds("lumars"), PubF::gHORID.size() - 1);
        EXPECT_EQ(holds("lumars"), PubF::gURG_Horse);
        EXPECT_EQ(holds("spaces"), PubF::gURG_MaxHorse);
        for (int item = 1; item <= PubF::gNoofUserItem; ++item) {
            EXPECT_EQ(holds("item" + std::to_string(item)), PubF::gUserItem[item]) << item;
        }
    }

    // Both clocks and the device's go on: refresh times go by that one.
    void letPass(std::int64_t seconds) {
        auto date = engine::clock::localTime();
        date.second += double(seconds);
        engine::clock::setLocalTime(date);
        server.command("clock " + std::to_string(clockAhead += seconds));
        RaceF::getCurRaceInfo();
        game->frames(2);
    }
    // Both clocks go on; the client learns of it as from a reply.
    void passTime(std::int64_t seconds) {
        clockAhead += seconds;
        server.command("clock " + std::to_string(clockAhead));
        NetProcessF::gServerDiffSec += seconds;
        RaceF::getCurRaceInfo();
        if (game) game->frames(2);
    }
};
