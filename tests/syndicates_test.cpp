// Friends and syndicates, played by taps against the local server.
#include "engine/gui.h"
#include "game/reset.h"
#include "in_hub.h"
#include "screen/dialogs.h"
#include "social/chat.h"
#include "social/friends.h"
#include "social/syndicate.h"
#include "text/txtf.h"
#include "ways_in.h"

#include <algorithm>

using namespace PubF;
using namespace UserGroupF;

namespace {

struct Syndicates : InHub {
    void open(std::string_view name, std::vector<std::string> values = {}) {
        ASSERT_EQ(ways::open(*game, name, std::move(values)), ways::Answer::Opened) << name;
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        game->frames(3);
    }
    void openSyndicate() {
        ASSERT_EQ(ways::open(*game, "UserGroup"), ways::Answer::Opened);
        ASSERT_TRUE(game->waitForScene("UserGroup"));
        ASSERT_TRUE(idle());
    }
    void tapAnd(std::string_view what) {
        ASSERT_TRUE(tap(what));
        game->frames(3);
    }
    // A box answered, and what follows from it done.
    void agree(const char* button = "\"Confirm\"") {
        answer(button);
        game->frames(3);
        game->waitFor([] { return !NetProcessF::gNetProcessStart; });
        game->frames(3);
    }
    // Closes a notice of this key.
    void told(std::string_view key, TxtF::Fields fields = {}) {
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; })) << key;
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(key, fields));
        agree("Pub/btn_close");
    }
    // Confirms a question, and closes the notice that tells what came of it.
    void agreeAndClose() {
        agree();
        agree("Pub/btn_close");
    }
    void tapBut(const But& button) {
        game->frames(2);
        const engine::Rect rect = button;
        ASSERT_GT(rect.width, 0) << game->list();
        game->tap(engine::Vec2{rect.x + rect.width / 2, rect.y + rect.height / 2});
        game->frames(3);
        game->waitFor([] { return !NetProcessF::gNetProcessStart; });
    }
    int withPosition(int position) {
        for (int row = 1; row < tables::size(members); ++row)
            if (gGroupMember_Position[row] == position) return row;
        return 0;
    }
    void pay(std::string_view credits) {
        tapAnd("\"Distribution\"");
        game->wait(700);
        game->tap(engine::Vec2{1000, 585});
        game->type(credits);
        tapAnd("Pub/btn_tick_on");
        game->waitFor([] { return !NetProcessF::gNetProcessStart; });
        game->frames(3);
    }
};

TEST_F(Syndicates, OneIsFoundedLedAndLeftByTaps) {
    openSyndicate();
    EXPECT_EQ(gUserGroupInfo, ToJoin);
    EXPECT_EQ(tables::size(syndicatesToJoin) - 1, 8);
    gUserG1 = 0;
    tapAnd("\"+ Syndicate\"");
    told("Group_Create3G1");
    server.command("wins 400");
    gUserG1 = 3;
    tapAnd("\"+ Syndicate\"");
    game->wait(700);
    EXPECT_TRUE(game->shows("\"Founding a Syndicate costs 20 diamonds\""));
    game->tap(engine::Vec2{850, 680});
    game->type("Night Riders");
    requests();
    tapAnd("Pub/btn_tick_on");
    told("Group_CreateSuccess");
    EXPECT_EQ(codes(), std::vector<std::string>{"N02"});
    EXPECT_EQ(gUserGroupInfo, Own);
    EXPECT_GT(gGRPID, std::int64_t(1) << 32);
    EXPECT_TRUE(game->shows("\"Night Riders\""));
    EXPECT_FALSE(game->shows("\"Distribution\"")) << "there is nobody to pay";
    EXPECT_EQ(holds("coin"), gCoin);

    tapAnd("\"Applications\"");
    ASSERT_TRUE(idle());
    ASSERT_EQ(tables::size(joinRequests) - 1, 3);
    const std::string admitted = gGroupRequest_UserName[1];
    tapBut(ButGroupRequest_Accept[1]);
    told("Group_RequestAcceptSuccess", {admitted});
    tapBut(ButGroupRequest_Delete[1]);
    EXPECT_EQ(tables::size(joinRequests) - 1, 1);
    // The third comes by her id.
    const std::string third = CStr(gGroupRequest_UserID[1]);
    tapAnd("\"Invite\"");
    game->wait(700);
    game->tap(engine::Vec2{1000, 515});
    game->type("1234");
    tapAnd("Pub/btn_tick_on");
    told("User_IDError");
    game->tap(engine::Vec2{1000, 515});
    for (int i = 0; i < 4; ++i) game->key("backspace");
    game->type(third);
    tapAnd("Pub/btn_tick_on");
    game->waitFor([] { return MsgBoxF::gShowMsgBox; });
    agree("Pub/btn_close");
    EXPECT_EQ(tables::size(joinRequests) - 1, 0);

    tapAnd("Pub/btn_back");
    tapAnd("\"Leave\"");
    told("Group_LeaderQuitMemberFirst");
    tapAnd("\"Member\"");
    ASSERT_TRUE(idle());
    ASSERT_EQ(tables::size(members) - 1, 3);
    for (int left = 2; left > 0; --left) {
        tapBut(ButGroupMember_Select[withPosition(PlainMember)]);
        tapAnd("\"Remove\"");
        agreeAndClose();
        EXPECT_EQ(tables::size(members) - 1, left);
    }
    tapAnd("Pub/btn_back");
    tapAnd("\"Leave\"");
    agree();
    ASSERT_TRUE(game->waitForScene("MainScr"));
    EXPECT_EQ(gGRPID, 0);
}

TEST_F(Syndicates, ALeaderPromotesPaysHandsOverAndLeaves) {
    server.command("syndicate 9 6");
    openSyndicate();
    EXPECT_EQ(gGRPPosition, Leader);
    tapAnd("\"Member\"");
    ASSERT_TRUE(idle());
    EXPECT_EQ(gGroupMember_UserID[1], gUserID) << "the leader comes first";
    tapBut(ButGroupMember_Select[withPosition(PlainMember)]);
    const std::int64_t promoted = gSelectGroupMember;
    tapAnd("\"Promote to Elder\"");
    agreeAndClose();
    EXPECT_EQ(gGroupMember_Position[memberRow(promoted)], Senior);
    tapAnd("\"Promote to Co-Leader\"");
    told("Group_SubLeaderWin10G1");

    tapBut(ButGroupMember_Select[withPosition(SubLeader)]);
    const std::int64_t next = gSelectGroupMember;
    tapAnd("\"Change Leader\"");
    agreeAndClose();
    EXPECT_EQ(gGRPPosition, SubLeader);
    EXPECT_EQ(gGroupInfo_UserID, next);
    EXPECT_EQ(gGroupMember_UserID[1], next);
    tapAnd("Pub/btn_back");
    EXPECT_FALSE(game->shows("\"Distribution\""));
    tapAnd("\"Leave\"");
    agree();
    ASSERT_TRUE(game->waitForScene("MainScr"));
    openSyndicate();
    EXPECT_EQ(gUserGroupInfo, ToJoin);
    tapBut(ButGroupList_Invite[1]);
    told("Group_InviteSend");
    EXPECT_EQ(tables::size(syndicatesToJoin) - 1, 8);        // the other owners' eight and the one just left, less this
    tapAnd("Pub/btn_back");
    arrive();
    requests();
    letPass(60);                                             // she is admitted, but the list holds for half an hour
    openSyndicate();
    EXPECT_EQ(gUserGroupInfo, ToJoin);
    EXPECT_EQ(std::ranges::count(codes(), "N01"), 0);
    tapAnd("Pub/btn_back");
    arrive();
    letPass(1800);
    openSyndicate();
    EXPECT_EQ(gUserGroupInfo, Own);
    EXPECT_EQ(gGRPPosition, PlainMember);
}

TEST_F(Syndicates, APaymentGoesToAllByTheirPositions) {
    server.command("syndicate 9 5");
    openSyndicate();
    pay("100");
    told("Group_PaidSuccess");
    EXPECT_EQ(gGroupInfo_Credits, 10'000 - 700);
    for (int row = 1; row < tables::size(members); ++row) {
        const int position = gGroupMember_Position[row];
        EXPECT_EQ(gGroupMember_CreditsOut[row], position == Leader ? 0 : position == SubLeader ? 300 : position == Senior ? 200 : 100);
    }
    // Four times this is there, seven times isn't: the client lets it through, the server pays nothing.
    pay("2000");
    told("Group_CreditsNotEnough", {9300});
    EXPECT_EQ(gGroupInfo_Credits, 9300);
    game->tap("Pub/btn_close");
    game->wait(300);
    requests();
    pay("9000");
    told("Group_CreditsNotEnough", {9300});
    EXPECT_TRUE(codes().empty()) << "the client knows that it can't reach";
}

TEST_F(Syndicates, ALostPositionShowsWithTheNextTap) {
    server.command("syndicate 9 6");
    openSyndicate();
    server.command("syndicate 0 6");
    tapAnd("\"Recruit\"");
    told("Group_ChangeInfoRight");
    EXPECT_EQ(gGRPPosition, PlainMember);
    game->frames(3);
    EXPECT_FALSE(game->shows("\"Recruit\""));
    EXPECT_TRUE(game->shows("\"Leave\""));
}

TEST_F(Syndicates, TheMemoShowsAsItWasTypedAndCanBeEmptied) {
    server.command("syndicate 9 4");
    openSyndicate();
    const auto write = [&](std::string_view memo) {
        tapAnd("\"Syndicate memo\"");
        game->wait(700);
        game->tap(engine::Vec2{1000, 515});
        game->key("end");
        for (int i = 0; i < 20; ++i) game->key("backspace");
        game->type(memo);
        tapAnd("Pub/btn_tick_on");
        told("Group_ChangeInfoSuccess");
    };
    write("<b>Train hard");
    EXPECT_TRUE(game->shows("\"" + asTyped("<b>Train hard") + "\""));
    write("");
    EXPECT_EQ(gGroupInfo_PrivateNotice, "");
}

TEST_F(Syndicates, RecordsAreDeletedByTheirPage) {
    server.command("syndicate 9 4");
    openSyndicate();
    tapAnd("\"Member\"");
    ASSERT_TRUE(idle());
    const int member = withPosition(Senior);
    EXPECT_EQ(gGroupMember_G3[member], 3);
    tapAnd("\"GI Championship 1/3\"");
    tapAnd("\"Delete\"");
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Group_DeleteTotalRecord"));
    agree();
    ASSERT_TRUE(idle());
    EXPECT_EQ(gUserGroupInfo, Members);
    EXPECT_EQ(gGroupMember_G3[withPosition(Senior)], 0);
    EXPECT_EQ(gGroupInfo_G3, 0) << "the syndicate's own page shows it too";
}

TEST_F(Syndicates, CompetitionsAndFights) {
    server.command("syndicate 9 8");
    openSyndicate();
    const std::string block = CStr(RaceF::gRAICount + 1);
    const std::string team = CStr(gUserID) + "~" + CStr(gGroupMember_UserID[2]) + "~";
    open("N15", {block});
    open("N16");
    EXPECT_EQ(gUserGroupInfo, Championship);
    ASSERT_EQ(tables::size(championshipEntries) - 1, 1);
    EXPECT_EQ(gGroupChampIn_UserID[1], gUserID);
    open("N17");
    open("N16");
    EXPECT_EQ(tables::size(championshipEntries), 0);

    // Another syndicate's challenge, with its stakes and not those typed last.
    open("N18");
    EXPECT_EQ(gUserGroupInfo, Fights);
    ASSERT_EQ(tables::size(groupFights) - 1, 1);
    gInputChampFight_Credits = "7";
    open("N21", {CStr(gGroupChampFight_RaceCount[1]), CStr(gGroupChampFight_GRP_ID1[1]), team});
    EXPECT_EQ(gGroupInfo_Credits, 10'000 - gGroupChampFight_Credits[1]);
    open("N22");
    EXPECT_EQ(gUserGroupInfo, FightDetail);
    EXPECT_EQ(gChampFightDetail_GRP_ID_2, gGRPID);
    EXPECT_EQ(tables::size(fighters2) - 1, 2);
    EXPECT_GT(tables::size(fighters1) - 1, 2);
    tapAnd("Pub/btn_back");
    EXPECT_EQ(gUserGroupInfo, Fights);

    open("N19", {block, "500", "5", team});
    told("Group_ChampFightAlready");
    open("N19", {CStr(RaceF::gRAICount + 2), "500", "5", team});
    EXPECT_EQ(gGroupInfo_Coin, 10'000 - 5);
    // Two blocks later the fights are over, and each stake is somewhere.
    passTime(3 * 4 * 3600);
    gGroup_UpdateTime = 0;
    tapAnd("Pub/btn_back");
    game->wait(400);
    tapAnd("Pub/btn_back");
    arrive();
    openSyndicate();
    const std::int64_t won = gGroupInfo_Credits - 8500;
    EXPECT_TRUE(won >= 0) << gGroupInfo_Credits;
    open("N18");
    for (int row = 1; row < tables::size(groupFights); ++row) EXPECT_NE(gGroupChampFight_GRP_ID1[row], gGRPID);
}

TEST_F(Syndicates, FriendsComeAndGo) {
    open("Chat");
    game->wait(900);
    tapAnd("Chat/btn_room");                                 // the list of rooms stays open in its own tab
    tapAnd("\"Friends\"");
    ASSERT_TRUE(game->waitFor([] { return ChatF::gSeletChatType == ChatF::Friends; }));
    EXPECT_EQ(tables::size(FriendF::friends) - 1, 4);        // the player among them
    EXPECT_EQ(gUserFriend, 3);
    ASSERT_EQ(gUserAddFriend, 2);
    ASSERT_TRUE(game->waitFor([] { return !ChatF::gGetFriendOnlineRefreshTime.empty(); })) << "nobody has asked who is online";

    tapAnd("\"Friends +2\"");
    tapBut(FriendF::ButFriendRequestAccept[1]);
    EXPECT_EQ(gUserFriend, 4);
    tapBut(FriendF::ButFriendRequestDelete[1]);
    agree();
    EXPECT_EQ(gUserAddFriend, 0);
    EXPECT_EQ(tables::size(FriendF::friendRequests) - 1, 0);
    tapAnd("Pub/btn_close");

    // None of the buttons is the player's own row's.
    game->frames(3);
    int buttons = 0;
    for (int row = 1; row < tables::size(FriendF::friends); ++row) {
        const bool shown = !FriendF::ButFriendDelete[row].hidden();
        buttons += shown;
        EXPECT_FALSE(shown && FriendF::gFriend_UserID[row] == gUserID);
    }
    EXPECT_EQ(buttons, 4);
    const int row = FriendF::gFriend_UserID[1] == gUserID ? 2 : 1;
    tapBut(FriendF::ButFriendDelete[row]);
    agree();
    EXPECT_EQ(gUserFriend, 3);

    // Somebody of the room is asked, and agrees within a minute.
    tapAnd("\"Room\"");
    tapAnd("Chat/btn_room");
    ASSERT_TRUE(game->waitFor([] { return tables::size(ChatF::roomUsers) > 1; }));
    const auto& ids = FriendF::gFriend_UserID;
    const auto isKnown = [&](std::int64_t id) { return std::count(&ids[0], &ids[0] + ids.size(), id) > 0; };
    int asked = 1;                                           // the player is known, too
    while (isKnown(ChatF::gRoom_UserID[asked])) ++asked;
    const std::int64_t user = ChatF::gRoom_UserID[asked];
    tapBut(ChatF::ButRoom_AddFriend[asked]);
    agree();
    told("Friend_RequestSuccess", {ChatF::gRoom_UserName[asked]});
    tapBut(ChatF::ButRoom_AddFriend[asked]);
    agree();
    told("Friend_AlreadyAdd2");
    passTime(400);
    FriendF::gFriendListUpdateTime = 0;
    tapAnd("\"Friends\"");
    game->waitFor([] { return gUserFriend == 4; }, 3000);
    EXPECT_TRUE(isKnown(user));
}

// Whoever is asked by the player has asked, too, and still stands among the requests.
TEST_F(Syndicates, WhoAskEachOtherAreFriends) {
    open("Chat");
    game->wait(900);
    tapAnd("\"Friends\"");
    ASSERT_TRUE(game->waitFor([] { return gUserAddFriend == 2; }));
    const std::int64_t asker = FriendF::gFriendRequest_UserID[1];
    FriendF::gAddFriend_UserID = CStr(asker);
    FriendF::Prepare_FriendRequest();
    told("Friend_AlreadyFriend", {FriendF::gFriendRequest_Name[1]});
    tapAnd("\"Friends +2\"");
    tapBut(FriendF::ButFriendRequestAccept[1]);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox) << MsgBoxF::gMessage;
    EXPECT_EQ(gUserFriend, 4);
    EXPECT_EQ(gUserAddFriend, 1);
    const auto& ids = FriendF::gFriend_UserID;
    EXPECT_EQ(std::count(&ids[0], &ids[0] + ids.size(), asker), 1);
}

TEST_F(Syndicates, TheRoomsBestShowOverTheChat) {
    open("Chat");
    game->wait(900);
    requests();
    tapAnd("\"The best\"");
    const auto asked = [&](std::string_view code) {
        game->waitFor([] { return !NetProcessF::gNetProcessStart; });
        game->frames(3);
        const auto all = codes();
        return std::ranges::count(all, code) == 1;
    };
    EXPECT_TRUE(asked("D06"));
    tapAnd("\"Previous Season's Record\"");
    EXPECT_TRUE(asked("D06P"));
    tapAnd("\"Horse\"");
    EXPECT_TRUE(asked("D11P"));
    // The scoring lies over it and gives the touch back.
    tapAnd("\"Scoring\"");
    EXPECT_TRUE(PointListF::gShowPointList);
    game->wait(800);
    tapAnd("Pub/btn_close");
    EXPECT_FALSE(PointListF::gShowPointList);
    tapAnd("Pub/btn_close");
    EXPECT_TRUE(ChatF::gShowChat);
    EXPECT_EQ(ChatF::gShowRecord, ChatF::NoRecord);
    tapAnd("Pub/btn_close");
    EXPECT_FALSE(ChatF::gShowChat);
}

TEST_F(Syndicates, TheHubsChatIsAsItWas) {
    const auto drawn = [&] {
        EXPECT_TRUE(game->tap("Chat/btn_chat"));
        EXPECT_TRUE(game->waitFor([] { return !ChatF::gRoomFirstLoadData && !NetProcessF::gNetProcessStart; }));
        game->wait(1000);
        std::string pictures;
        std::istringstream in(game->list());
        for (std::string line; std::getline(in, line);)
            if (line.starts_with("Chat/") || line.starts_with("Pub/") || line.starts_with("Main/")) pictures += line + "\n";
        return pictures;
    };
    const std::string before = drawn();
    game->tap("Pub/btn_close");
    server.command("syndicate 8 5");
    openSyndicate();
    tapAnd("Pub/btn_back");
    arrive();
    open("Chat", {"1"});
    ASSERT_TRUE(game->waitFor([] { return ChatF::gGroupMsgText.size() > 1; })) << "nobody has said anything";
    EXPECT_EQ(ChatF::gSeletChatType, ChatF::Syndicate);
    EXPECT_TRUE(game->waitFor([] { return !ChatF::gGetGroupOnlineRefreshTime.empty(); })) << "nobody has asked who is online";
    game->wait(500);
    game->tap(engine::Vec2{900, 1000});
    game->type("Hello all");
    requests();
    tapAnd("Chat/btn_send");
    ASSERT_TRUE(game->waitFor([] { return ChatF::gInputInterval > 0; }));
    EXPECT_EQ(codes().front(), "MSG7");
    EXPECT_TRUE(game->shows("\"Hello all\""));
    ChatF::gInputInterval = 0;
    game->tap("Pub/btn_close");
    game->wait(300);
    requests();
    const std::string after = drawn();
    EXPECT_FALSE(game->shows("\"Friends\""));
    EXPECT_FALSE(game->shows("\"Hello all\""));
    EXPECT_EQ(std::count(before.begin(), before.end(), '\n'), std::count(after.begin(), after.end(), '\n')) << before << after;
    for (const std::string& code : codes()) EXPECT_TRUE(code == "MSG2" || code == "MSG3A") << code;
}

TEST_F(Syndicates, AnotherAccountFindsNothingOfTheFirst) {
    server.command("syndicate 8 5");
    openSyndicate();
    FriendF::gAddFriendTempList = {"100000005"};
    FriendF::ClearFriendList();
    ASSERT_GT(tables::size(members), 1);
    LoginScrF::ResetAllData();
    EXPECT_EQ(gGRPID, 0);
    for (const tables::Columns table : {tables::Columns(members), tables::Columns(joinRequests), tables::Columns(FriendF::friends),
                                        tables::Columns(FriendF::friendRequests), tables::Columns(ChatF::syndicateLines),
                                        tables::Columns(ChatF::visitedSyndicates)})
        EXPECT_EQ(tables::size(table), 0);
    EXPECT_TRUE(FriendF::gAddFriendTempList.empty());
}

TEST_F(Syndicates, AllOutlastsARestart) {
    server.command("syndicate 8 5");
    openSyndicate();
    const std::int64_t id = gGRPID;
    tapAnd("\"Syndicate memo\"");
    game->wait(700);
    game->tap(engine::Vec2{1000, 515});
    game->type("Be fast");
    tapAnd("Pub/btn_tick_on");
    told("Group_ChangeInfoSuccess");
    server.restart();
    openAgain();
    EXPECT_EQ(gGRPID, id);
    EXPECT_EQ(gGRPPosition, SubLeader);
    EXPECT_EQ(gUserFriend, 3);
    openSyndicate();
    EXPECT_EQ(gGroupInfo_PrivateNotice, "Be fast");
    EXPECT_EQ(tables::size(members) - 1, 5);
}

// Rules without a server.

TEST(SyndicateRules, SortKeysKeepLargeNumbersInOrder) {
    EXPECT_EQ(sortDigits(123'456'789, 8), "99999999");
    EXPECT_EQ(sortDigits(-5, 3), "000");
    EXPECT_EQ(sortDigits(42, 5), "00042");
}

TEST(SyndicateRules, LevelsAndTheMessageBoard) {
    getGroupNewLevel(18);
    EXPECT_EQ(gGroupUp_NoofG1, 25'000);
    EXPECT_EQ(gGroupUp_MaxMember, 29);
    for (const int level : {19, -1}) {
        getGroupNewLevel(level);
        EXPECT_EQ(gGroupUp_NoofG1 + gGroupUp_MaxMember, 0);
    }
    ClearMessage();
    for (int i = 1; i <= 101; ++i) InsertMessage("2026", CStr(i), i, "Anna");
    EXPECT_EQ(gMessage_CurNo, 100);
    EXPECT_EQ(getData2(gMessage_Detail[100], gSep)[1], "101");
    EXPECT_EQ(getData2(gMessage_Detail[1], gSep)[1], "100");
    ClearMessage();
}

TEST(SyndicateRules, WhoMayDoWhat) {
    const auto open = [](int own, int other) {
        gGRPPosition = own;
        std::string actions;
        constexpr std::pair<Action, char> all[] = {{Action::Remove, 'r'}, {Action::UpSubLeader, 'S'}, {Action::UpSenior, 's'},
                                                   {Action::DownSenior, 'd'}, {Action::DownNormal, 'm'}, {Action::ChangeLeader, 'L'}};
        for (const auto& [action, letter] : all)
            if (isOpen(action, other)) actions += letter;
        return actions;
    };
    EXPECT_EQ(open(Leader, Leader), "");
    EXPECT_EQ(open(Leader, SubLeader), "rdmL");
    EXPECT_EQ(open(Leader, Senior), "rSm");
    EXPECT_EQ(open(Leader, PlainMember), "rSs");
    EXPECT_EQ(open(SubLeader, SubLeader), "");
    EXPECT_EQ(open(SubLeader, Senior), "rm");
    EXPECT_EQ(open(SubLeader, PlainMember), "rs");
    EXPECT_EQ(open(Senior, PlainMember), "");
    gGRPPosition = 0;
}

}  // namespace
