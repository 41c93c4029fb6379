// The social network: accounts that come back by its login, and players' pictures.
#include "road.h"
#include "screen/dialogs.h"
#include "social/network.h"

using namespace FacebookF;
using namespace New_ResultLogger;

namespace {

struct Network : Road {
    std::string requests() { return server.command("requests"); }
    // The outcomes are shared beyond one test, so they are reset here; otherwise a socialUser set
    // by one test would still be in force in the next.
    ~Network() override { engine::services::outcomes() = {}; }
};

TEST_F(Network, ALoginThereLeadsBackToTheAccount) {
    openTitle();
    const struct {
        const char* user;
        // True when the id should reach the server as a U02 request. The last id is split into two
        // literals because \x would otherwise take the following 11 as more hex digits.
        bool sent;
    } cases[] = {{"4711", true}, {"", false}, {"47/../11", false}, {"47\x1f" "11", false}};
    for (const auto& each : cases) {
        engine::services::outcomes().socialUser = each.user;
        // Called for its effect: the check below relies on earlier requests, such as the previous
        // round's U02, being gone.
        requests();
        FacebookRecover_Start();
        ASSERT_TRUE(game->waitFor([] { return gFBStatus == Idle && !NetProcessF::gNetProcessStart; })) << each.user;
        game->frames(3);
        EXPECT_EQ(requests().starts_with("U02"), each.sent) << each.user;
        EXPECT_TRUE(MsgBoxF::gShowMsgBox) << each.user;        // refused by the server, or no login at all
        MsgBoxF::CloseMsgBox();
        game->frames(3);
    }
}

TEST_F(Network, AnAnswerWithoutAnIdAsksOnceMore) {
    openTitle();
    engine::services::outcomes().socialUser = "4711";
    // The first pass leaves it at the empty id, so the repeated question yields 4711 and a U02.
    // The second also breaks off the next answer, and nothing is sent.
    for (const bool second : {false, true}) {
        requests();
        gFBStatus = Answered;
        gFBResultStr = "{\"user_id\":\"\"}";
        game->frames(1);
        if (second) {                                          // the service has nothing better to say
            EXPECT_NE(gFBStatus, Idle);
            gFBStatus = Answered;
            gFBResultStr = "{\"user_id\":";
        }
        ASSERT_TRUE(game->waitFor([] { return gFBStatus == Idle && !NetProcessF::gNetProcessStart; }));
        game->frames(3);
        EXPECT_EQ(requests().starts_with("U02"), !second);
        EXPECT_TRUE(MsgBoxF::gShowMsgBox);
        MsgBoxF::CloseMsgBox();
        game->frames(3);
    }
}

TEST_F(Network, PicturesAreFetchedOnceAndTheOldestMakeRoom) {
    openTitle();
    // Places count from 1, and 0 means the id was refused.
    EXPECT_EQ(AddFacebookIDToList(""), 0);
    EXPECT_EQ(AddFacebookIDToList("../secret"), 0);
    EXPECT_EQ(AddFacebookIDToList("100"), 1);
    EXPECT_EQ(AddFacebookIDToList("101"), 2);
    EXPECT_EQ(AddFacebookIDToList("100"), 1);
    PrepareFacebookPhoto();
    EXPECT_EQ(pictureStatus(1), Loading);
    ASSERT_TRUE(game->waitFor([] { return pictureStatus(1) != Loading && pictureStatus(2) != Loading; }));
    EXPECT_EQ(pictureStatus(1), NotLoaded);                    // there is no such place
    // 100 and 101 plus these 498 ids fill 500 places, so 600 takes over place 1 from 100 while 101
    // keeps place 2.
    for (int id = 102; id <= 599; ++id) AddFacebookIDToList(std::to_string(id));
    EXPECT_EQ(AddFacebookIDToList("600"), 1);
    EXPECT_EQ(pictureStatus(1), Queued);
    EXPECT_EQ(AddFacebookIDToList("101"), 2);
}

TEST(NetworkResults, AreWrittenOutFlat) {
    const std::vector<Result> players{{{"id", "1"}, {"installed", "true"}}, {{"id", "2"}}};
    // The second player has no installed entry and adds neither text nor count.
    logObject({}, &players);
    EXPECT_EQ(gRLStr, "id~1~installed~true~");
    EXPECT_EQ(gRLCount, 1);
    logObject({{"id", "7"}});
    EXPECT_EQ(gRLStr, "id~7~name~~");
    // An empty id yields no record even with a name, and the previous text is cleared.
    logObject({{"id", ""}, {"name", "A"}});
    EXPECT_EQ(gRLStr, "");
    EXPECT_EQ(gRLCount, 0);
}

}  // namespace
