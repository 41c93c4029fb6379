// The road from the title into the game, played against the local server: as it should be, and with everything that can
// go wrong between the two.
#include "game/menus.h"
#include "harness/local_server.h"
#include "hub/requests.h"
#include "net/process.h"
#include "net/servers.h"
#include "road.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "shop/requests.h"
#include "social/network.h"
#include "social/profile.h"
#include "stable/recruitment.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/frame.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <gtest/gtest.h>
#include <set>

namespace {

TEST_F(Road, ANewPlayerComesBackAsTheSameOne) {
    startAsNewPlayer("Anna Lee");
    ASSERT_TRUE(inHub());
    const std::int64_t id = PubF::gUserID;
    EXPECT_GE(id, 100'000'000);
    EXPECT_EQ(PubF::gUserName, "Anna Lee");
    EXPECT_EQ(PubF::gHORID.size(), PubF::gURG_Horse + 1);      // three pages, each Lumar once
    EXPECT_EQ(PubF::gCredits, 5000);
    EXPECT_EQ(PubF::gUserItem[6], 40);
    EXPECT_EQ(NetProcessF::gRecordIP, NetProcessF::gServerIP);

    openTitle();
    game->tap("Lang/btn_start_eng");
    ASSERT_TRUE(inHub());
    EXPECT_EQ(PubF::gUserID, id);

    // A name that somebody has is asked for again.
    game.reset();
    data.emplace();
    startAsNewPlayer("Anna Lee");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    answer("Pub/btn_close");
    EXPECT_TRUE(MsgBoxF::gShowInputBox);
    game->tap(engine::Vec2{800, 680});
    game->key("end");
    game->type("2");
    game->tap("Pub/btn_tick_on");
    ASSERT_TRUE(inHub());
    EXPECT_EQ(PubF::gUserName, "Anna Lee2");
    EXPECT_NE(PubF::gUserID, id);
}

// With its passwords and login codes, none of which the log may show.
TEST_F(Road, AnAccountIsRecovered) {
    testing::internal::CaptureStderr();
    std::vector<std::string> secrets{"lucky777", "lucky778"};
    openTitle();
    game->tap("Lang/btn_account_eng");
    game->wait(700);
    game->tap(engine::Vec2{900, 465});
    game->type("123456789");
    game->tap(engine::Vec2{900, 565});
    game->type("lucky777");
    game->tap("Pub/btn_tick_on");
    ASSERT_TRUE(inHub());
    EXPECT_EQ(PubF::gUserID, 123456789);
    EXPECT_EQ(PubF::gUserName, "Old Friend");
    secrets.insert(secrets.end(), {PubF::gPWD, PubF::gLoginCode});

    UserInfoF::gUserOldPassword = "lucky777";
    UserInfoF::gUserNewPassword = "lucky778";
    ASSERT_TRUE(run("U03"));
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("User_ChangePasswordSuccess"));
    openTitle();
    game->tap("Lang/btn_start_eng");
    ASSERT_TRUE(inHub());
    secrets.push_back(PubF::gLoginCode);
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_NE(log.find("NetConnect"), log.npos);
    for (const std::string& secret : secrets) {
        ASSERT_GE(secret.size(), 6u);
        EXPECT_EQ(log.find(secret), log.npos) << secret;
    }
}

// Whatever reaches the client in place of a sound reply ends in the question whether to try again, and a yes leads on.
TEST_F(Road, ADamagedReplyAsksAndAYesLeadsOn) {
    startAsNewPlayer("Bella Doe");
    ASSERT_TRUE(inHub());
    const std::int64_t offset = NetProcessF::gServerDiffSec;
    server.command("clock 5000");
    for (const char* code : {"U01", "R09", "H01"}) {
        for (const char* wrong : {"wrong-key", "wrong-code", "damaged", "old-deadline", "cut", "billion"}) {
            SCOPED_TRACE(std::string(code) + " " + wrong);
            server.command("behave");
            server.command(std::string(code) + " " + wrong + " times 1");
            openTitle();
            NetProcessF::gServerDiffSec = offset;
            game->tap("Lang/btn_start_eng");
            ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
            if (code == std::string("U01") && wrong != std::string("cut") && wrong != std::string("billion")) {
                EXPECT_EQ(NetProcessF::gServerDiffSec, offset);
            }
            answer("Pub/btn_yellow1");
            ASSERT_TRUE(inHub());
            EXPECT_EQ(PubF::gCredits, 5000);
            EXPECT_EQ(PubF::gHORID.size(), PubF::gURG_Horse + 1);
        }
    }
}

TEST_F(Road, ALostReplyIsBookedOnce) {
    startAsNewPlayer("Carla Fox");
    ASSERT_TRUE(inHub());
    MsgBoxF::gGetCreditsType = 2;                     // 10 coin give 100 credits
    server.command("U24 damaged times 2");
    ASSERT_TRUE(run("U24"));
    EXPECT_EQ(PubF::gCredits, 5100);
    EXPECT_EQ(PubF::gCoin, 290);
    const auto purchases = [&] { return bookings(" coin -10 = "); };
    EXPECT_EQ(purchases(), 1);

    // All three answers lost, the question answered with no, and bought again: paid once.
    server.command("U24 damaged times 3");
    ASSERT_TRUE(run("U24"));
    ASSERT_TRUE(NetProcessF::gConnectRetry);
    EXPECT_EQ(PubF::gCoin, 290);
    MsgBoxF::answerMsgBox(0);
    ASSERT_TRUE(run("U24"));
    EXPECT_EQ(PubF::gCoin, 280);
    EXPECT_EQ(purchases(), 2);
    ASSERT_TRUE(run("U24"));                          // and once more is another purchase
    EXPECT_EQ(PubF::gCoin, 270);
    EXPECT_EQ(purchases(), 3);
}

// Answers that would put another account, or none, in the place of the player's.
TEST_F(Road, NoAnswerTakesTheAccountAway) {
    startAsNewPlayer("Ines Ray");
    ASSERT_TRUE(inHub());
    const std::int64_t id = PubF::gUserID;
    const std::string password = PubF::gPWD;
    for (const char* damage : {"U01 empty", "U01 field 19 5", "U01 field 27 x"}) {
        SCOPED_TRACE(damage);
        openTitle();
        server.command("behave");
        server.command(damage);
        ASSERT_TRUE(game->tap("Lang/btn_start_eng"));
        ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
    }
    server.command("behave");
    openTitle();
    ASSERT_TRUE(game->tap("Lang/btn_start_eng"));
    ASSERT_TRUE(inHub());
    EXPECT_EQ(PubF::gUserID, id);
    EXPECT_EQ(PubF::gPWD, password);
}

TEST_F(Road, SlowAndBrokenUpAnswersDontHoldTheFrames) {
    server.command("U01 delay 6000");
    server.command("all pieces");
    startAsNewPlayer("Dora May");
    std::set<int> turned;                             // pictures of the spinner
    while (turned.size() < 4 && PubF::gUserID == 0) {
        game->frame();
        for (int picture = 1; picture <= 4; ++picture)
            if (game->shows("Loading/connecting_" + std::to_string(picture))) turned.insert(picture);
    }
    EXPECT_EQ(turned.size(), 4u) << "the wait can't be seen";
    ASSERT_TRUE(inHub());
}

// Whatever the server says at the login, the player can close it and try again.
TEST_F(Road, EveryStatusLeavesAWayOn) {
    startAsNewPlayer("Gina Hay");
    ASSERT_TRUE(inHub());
    openTitle();
    for (const char* status : {"V", "T", "U", "B", "D", "C", "NC", "NU2", "R1"}) {
        SCOPED_TRACE(status);
        server.command("behave");
        server.command(std::string("U01 status ") + status);
        ASSERT_TRUE(game->tap("Lang/btn_start_eng"));
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        game->wait(700);
        if (status == std::string("V")) {
            EXPECT_TRUE(game->shows("Pub/icon_FB"));
            EXPECT_TRUE(game->shows("Pub/icon_playstore"));
        }
        while (game->tap("Pub/btn_close")) game->wait(700);             // and the panel that sells credits
        if (MsgBoxF::gShowInputBox) game->tap("Pub/btn_tick_close");    // for another name
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_start_eng") && !PubF::gSystemProcessing; }));
        game->wait(700);
    }
    server.command("behave");
    game->tap("Lang/btn_start_eng");
    ASSERT_TRUE(inHub());
    EXPECT_EQ(PubF::gUserName, "Gina Hay");
}

// Each exchange, list and gift of the account, once: the server finds nothing to object to in a request, nor the client
// in a reply.
TEST_F(Road, EveryAccountTransactionIsAnswered) {
    startAsNewPlayer("Fiona Bee");
    ASSERT_TRUE(inHub());
    PubF::gRestartTime = PubF::NowAddSec(86400);
    MainScrF::gRecoverActionPointType = 2;
    BuyItemF::gBuyItemNo = 6;
    BuyItemF::gBuyItemPlanNo = 1;
    MissionF::gSelectEventNo = 1;
    DailyGiftF::gDailyGift_Day = 1;
    DailyGiftF::gSelect_ExchangeItem = DailyGiftF::gConfirmExchangeItem_ArrNo = 1;
    BuyHorseF::gExchangeItem_Type = BuyHorseF::gExchangeItem_NoofItem = BuyHorseF::gSelectNoofBuy = 1;
    BuyHorseF::gSelectBuyHorseType = 1;
    FuncListF::gSelectServerLocal = 1;
    MsgBoxF::gGetCreditsType = 2;
    MsgBoxF::gGoldTransferUserID = 123456789;
    MsgBoxF::gGoldTransferTotal = 1;
    UserInfoF::gUserNewPassword = MsgBoxF::gGoldTransferPWD = "lucky778";
    FacebookF::gFBMeID = "42";
    for (const char* code : {"U03", "U04", "U06", "U09", "U13", "U14", "U15", "U18", "U19", "U20", "U21", "U22", "U23",
                             "U24", "U25", "U26", "U27", "U28", "U29", "U30", "U17"}) {
        ASSERT_TRUE(run(code)) << code;
        EXPECT_FALSE(NetProcessF::gConnectRetry) << code;
        MsgBoxF::CloseAll();
    }
    EXPECT_TRUE(inHub());                             // a change of region ends there
}

// Another device has logged in: the next request leads back to the title, from where the player can go on.
TEST_F(Road, ARefusedRequestLeavesAWayOn) {
    startAsNewPlayer("Emma Ray");
    ASSERT_TRUE(inHub());
    PubF::gLoginCode = "stale";
    MsgBoxF::gGetCreditsType = 3;
    ASSERT_TRUE(run("U24"));
    EXPECT_EQ(PubF::gCoin, 300);
    answer("Pub/btn_close");
    ASSERT_TRUE(game->waitForScene("LoginScr"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_start_eng"); }));
    game->wait(1000);
    game->tap("Lang/btn_start_eng");
    ASSERT_TRUE(inHub());
}

}  // namespace
