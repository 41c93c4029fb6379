// Taps, flings and answers reach what the player means, where boxes, lists and models share a screen.
#include "gui/model.h"
#include "hub/hub.h"
#include "in_hub.h"
#include "screen/dialogs.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "stable/list.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/roster.h"

namespace {

struct Astray : InHub {
    void loseReplies() { server.command("U24 damaged times 3"); }
    bool asksToRetry() {
        return game->waitFor([] { return NetProcessF::gConnectRetry; }, 120'000);
    }
};

}  // namespace

// Both lie at the same place. The panel below stands there as soon as the notice has gone.
TEST_F(Astray, ANoticeLeavesThePanelBelowAsItWas) {
    PubF::gCoin = 0;
    RanchAddSpaceF::Start_RanchAddSpace();
    ASSERT_TRUE(tap("Shop/getcoin_bar2"));
    ASSERT_TRUE(MsgBoxF::gShowMsgBox);
    answer("Pub/btn_close");
    ASSERT_FALSE(MsgBoxF::gShowMsgBox);
    EXPECT_TRUE(game->shows("Shop/getcoin_bar2"));
}

TEST_F(Astray, ACardScrolledOutOfItsListTakesNoTap) {
    HorseListF::Start_HorseList(1);
    game->wait(700);
    ASSERT_GE(PubF::gHORID.size(), 19) << "too few Lumars to scroll";
    game->drag({900, 900}, {900, 600}, 900);
    game->wait(500);
    game->tap(engine::Vec2{600, 160});                 // the hidden part of a card in the first row
    EXPECT_TRUE(HorseListF::gShowHorseList);
    game->tap(engine::Vec2{600, 190});                 // what is left of it
    EXPECT_FALSE(HorseListF::gShowHorseList);
}

TEST_F(Astray, AnAnswerIsTakenByItsOwnQuestionOnly) {
    std::string heard;
    const auto ask = [&] { MsgBoxF::ask("Sell her?", [&] { heard += "sold "; }, [&] { heard += "kept "; }); };
    ask();
    MsgBoxF::ask("Race her?", [&] { heard += "raced "; });
    answer("Pub/btn_yellow1");
    EXPECT_EQ(heard, "raced ");

    // The connection's question takes the place of the screen's; its "yes" sells nobody.
    MsgBoxF::gGetCreditsType = 2;
    loseReplies();
    NetProcessF::raise("U24");
    ask();
    ASSERT_TRUE(asksToRetry());
    answer("Pub/btn_yellow1");
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    EXPECT_EQ(heard, "raced ");
    EXPECT_EQ(PubF::gCoin, 290) << "the yes didn't send the request again";
}

// Left behind, the connection's question counts as answered with no, and any other as never asked.
TEST_F(Astray, AQuestionStaysWithItsScreen) {
    bool answered = false;
    MsgBoxF::ask("Sell her?", [&] { answered = true; }, [&] { answered = true; });
    LoadingBoxF::GoScene("RaceList");
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());
    EXPECT_FALSE(answered);

    MsgBoxF::gGetCreditsType = 2;
    loseReplies();
    NetProcessF::raise("U24");
    ASSERT_TRUE(asksToRetry());
    LoadingBoxF::GoScene("MainScr");
    ASSERT_TRUE(game->waitForScene("MainScr"));
    ASSERT_TRUE(idle());
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    EXPECT_FALSE(NetProcessF::gConnectRetry);
}

// Colours in a list beside the model that wears them.
TEST_F(Astray, AListFlungDoesntSpinTheModelBesideIt) {
    MainScrF::gSelectHorseNo = 1;
    LoadingBoxF::GoScene("JockeyCloth");
    ASSERT_TRUE(game->waitForScene("JockeyCloth"));
    game->wait(1000);
    ASSERT_TRUE(tap("GirlCloth/btn_top_off_eng"));
    game->wait(1000);
    const auto facing = [] { return PubF::ObjbaseBody.localEuler().y; };
    const auto swatches = [&] {
        std::istringstream drawn(game->list());
        std::string places;
        for (std::string line; std::getline(drawn, line);) {
            if (line.starts_with("GirlCloth/base_color")) places += line.substr(0, line.find("rgba"));
        }
        return places;
    };
    const float before = facing();
    const std::string places = swatches();
    game->drag({1500, 850}, {1450, 700}, 100);
    game->wait(2000);
    EXPECT_EQ(facing(), before);
    EXPECT_NE(swatches(), places);
    game->drag({300, 500}, {700, 520}, 100);
    game->wait(2000);
    EXPECT_NE(facing(), before);
}

// The tap's ripple lies over the field for a second and more.
TEST_F(Astray, ASecondTextFieldTakesItsTapAtOnce) {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::Recovery, "", "", "");
    game->wait(700);
    game->tap(engine::Vec2{900, 465});
    game->type("123");
    game->tap(engine::Vec2{900, 565});
    game->type("abc");
    game->frames(2);
    EXPECT_TRUE(game->shows("\"123\"")) << game->list();
    EXPECT_FALSE(game->shows("\"123abc\""));
    EXPECT_TRUE(game->shows("\"***\"") || game->shows("\"•••\"")) << game->list();
}
