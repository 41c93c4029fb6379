// The records screen and its rankings, played against the local server.
#include "first_row.h"
#include "game/menus.h"
#include "in_hub.h"
#include "net/transaction.h"
#include "records/all_ranking.h"
#include "records/cards.h"
#include "records/race_events.h"
#include "records/rankings.h"
#include "records/record.h"
#include "records/top_window.h"
#include "screen/dialogs.h"
#include "screen/widgets/race.h"
#include "state/account.h"
#include "state/region.h"
#include "text/txtf.h"
#include "ways_in.h"

#include <algorithm>

using namespace RecordF;

namespace {

struct Records : InHub {
    Records() {
        gSelectRecordMain = gSelectEventNo = gSelectRecordHistory = gShowRanking = 0;
        PubF::gRecordHeader = 1;
        // No race starts by itself while a test runs: lists would be fetched anew.
        const std::int64_t left = RaceF::gRaceStartTimeCur - PubF::getCurDateTime();
        if (left < 30) letPass(left + 1);
    }

    // In the middle of a season many have run, and entered the international races. The hub asks for its news.
    void goToMidSeason() {
        constexpr std::int64_t season = 4 * 3600;
        passTime((season + season / 2 - PubF::getCurDateTime() % season) % season);
        ASSERT_TRUE(idle());
    }
    void open() {
        ASSERT_TRUE(tap("Main/icon_ranking"));
        ASSERT_TRUE(game->waitForScene("Record"));
        ASSERT_TRUE(game->waitFor([] { return AllRankingF::gShowAllRanking; }));
        game->wait(1200);
        ASSERT_TRUE(tap("Pub/btn_close"));
        ASSERT_TRUE(idle());
        requests();
    }
    void openTrainers() {
        open();
        ASSERT_TRUE(tap("Record/mainrankingBG1"));
        game->wait(900);
    }
    std::vector<std::string> sentBy(std::string_view button) {
        EXPECT_TRUE(tap(button));
        game->wait(400);                             // else the next tap may be a double tap's second half
        EXPECT_TRUE(idle());
        return codes();
    }
};

using Codes = std::vector<std::string>;
constexpr const char *gi = "Lang/btn_owerrk1_eng", *gii = "Lang/btn_owerrk3_eng",
                     *best = "Lang/btn_owerbest_eng", *worldRank = "Lang/btn_worldbest_eng",
                     *past = "Lang/btn_pastwinner_eng", *current = "Lang/btn_current_eng";

// The fields of each reply's rows, in their order.
struct Layout {
    std::string_view code;
    std::vector<std::string> (*firstRow)();
};
#define ROW(code, P, ...) {code, FIRST_ROW(P, __VA_ARGS__)},
const Layout layouts[] = {
    ROW("D02", RecordF::gRecordUserChampG1_, Count, UserID, FBID, UserName, G1, G2, G3, First, Second, Third, Fourth,
        Lost)
    ROW("D02H", RecordF::gRecordUserChampG1History_, EventCount, UserID, FBID, UserName, G1, G2, G3, First, Second,
        Third, Fourth, Lost)
    ROW("D03", RecordF::gRecordUserChamp_, Count, UserID, FBID, UserName, Point, CurPoint, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost)
    ROW("D03H", RecordF::gRecordUserChampHistory_, EventCount, UserID, FBID, UserName, Point, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost)
    ROW("D06", ChatF::gRecordTopTrainerCur_, UserID, FBID, UserName, Point, INT, G1, G2, G3, First, Second, Third,
        Fourth, Lost)
    ROW("D06P", ChatF::gRecordTopTrainerPrev_, UserID, FBID, UserName, Point, INT, G1, G2, G3, First, Second, Third,
        Fourth, Lost)
    ROW("D07", RecordF::gRecordUserFullWin_, NoofRacCount, DateTime, UserID, FBID, UserName)
    ROW("D08", RecordF::gRecordRaceSeries_, DateTime, UserID, FBID, UserName, HorseName)
    ROW("D09", RecordF::gRecordHorseChamp_, Count, HorseName, UserID, FBID, UserName, Point, CurPoint, INT, G1, G2,
        G3, First, Second, Third, Fourth, Lost)
    ROW("D09H", RecordF::gRecordHorseChampHistory_, EventCount, HorseName, UserID, FBID, UserName, Point, INT, G1,
        G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D11", ChatF::gRecordTopHorseCur_, UserID, UserName, HorseName, Grade, GradePer, Up, Region, PicNo, Point,
        INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D11P", ChatF::gRecordTopHorsePrev_, UserID, FBID, UserName, HorseName, Point, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost)
    ROW("D12", RecordF::gRecordGroupG1Champ_, Count, GRPID, GRPName, Region, Level, UserID, FBID, UserName, G1, G2,
        G3, First, Second, Third, Fourth, Lost)
    ROW("D12H", RecordF::gRecordGroupG1ChampHistory_, Count, GRPID, GRPName, Region, Level, UserID, FBID, UserName,
        G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D13", RecordF::gRecordGroupChamp_, Count, GRPID, GRPName, Region, Level, UserID, FBID, UserName, Point,
        CurPoint, INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D13H", RecordF::gRecordGroupChampHistory_, Count, GRPID, GRPName, Region, Level, UserID, FBID, UserName,
        Point, INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D15", RecordF::gRecordUserBet_, Count, DateTime, UserID, FBID, UserName, BetType, BetCredits, WinCredits,
        NetWin)
    ROW("D15H", RecordF::gRecordUserBetHistory_, DateTime, UserID, FBID, UserName, BetType, BetCredits, WinCredits,
        NetWin)
    ROW("D16", RecordF::gRecordUserAccBet_, Count, UserID, FBID, UserName, AccWinCredits, NoofWin)
    ROW("D16H", RecordF::gRecordUserAccBetHistory_, UserID, FBID, UserName, AccWinCredits, NoofWin)
    ROW("D17", RecordF::gRecordGroupTopGroup_, GRPID, GRPName, UserID, FBID, UserName, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost, RacGroup)
    ROW("D18", ChatF::gRecordTopGroupCur_, GRPID, GRPName, UserID, FBID, UserName, Point, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost)
    ROW("D18P", ChatF::gRecordTopGroupPrev_, GRPID, GRPName, UserID, FBID, UserName, Point, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost)
    ROW("D19", UserGroupF::gRecordGroupNoofG1_, Count, GRPID, GRPName, UserID, UserName, Region, Level, Member,
        MaxMember, NoofTopGroup, INT, G1, G2, G3, First, Second, Third, Fourth, Lost, Gold, Credits, Coin)
    ROW("D20", RecordF::gRecordUserNoofTopTrainer_, UserID, FBID, UserName, NoofTop)
    ROW("D21", RecordF::gRecordHorseNoofTopHorse_, UserID, FBID, UserName, NoofTop)
    ROW("D24", RecordF::gRecordHorseKing_, Count, HorseName, UserID, Region, FBID, UserName, Point, INT, G1, G2, G3,
        First, Second, Third, Fourth, Lost)
    ROW("D24H", RecordF::gRecordHorseKingHistory_, Count, HorseName, UserID, Region, FBID, UserName, Point, INT, G1,
        G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D25", RecordF::gRecordCurBet_, UserID, FBID, UserName, Point)
    ROW("D34", RecordF::gRecordNewUserChampG1_, Count, UserID, FBID, UserName, G1, G2, G3, First, Second, Third,
        Fourth, Lost)
    ROW("D34H", RecordF::gRecordNewUserChampG1History_, EventCount, UserID, FBID, UserName, G1, G2, G3, First,
        Second, Third, Fourth, Lost)
    ROW("D35", RecordF::gRecordNewHorseChampG1_, Count, HORID, HORName, Grade, GradePer, Up, Region, PicNo, UserID,
        UserName, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D35H", RecordF::gRecordNewHorseChampG1History_, EventCount, HORID, HORName, Grade, GradePer, Up, Region,
        PicNo, UserID, UserName, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D36", RecordF::gRecordNewUserAccBet_, Count, UserID, FBID, UserName, AccWinCredits, NoofWin)
    ROW("D36H", RecordF::gRecordNewUserAccBetHistory_, EventCount, UserID, FBID, UserName, AccWinCredits, NoofWin)
    ROW("D51", UserInfoF::gRecordUserRegionRank_, Count, UserID, FBID, UserName, INT, G1, G2, G3)
    ROW("D52", UserInfoF::gRecordUserWorldRank_, Count, UserID, GirlNo, UserName, INT, G1, G2, G3)
    ROW("D53", RecordF::gRecordIntRace_, Count, HorseName, UserID, FBID, UserName, Region, RoomNo, CurPoint, CurG1,
        CurG2, CurG3, CurFirst, CurSecond, CurThird, CurFourth, CurLost, Sort)
    ROW("D54", RecordF::gRecordIntHistory_, Count, RacCount, RacNo, RIN_No, HorseName, UserID, FBID, UserName,
        JOC_ID, Region)
    ROW("D55", RecordF::gRecordUserIntChamp_, Count, UserID, Region, UserName, Point, First, Second, Third, Fourth,
        Lost)
    ROW("D55H", RecordF::gRecordUserIntChampHistory_, EventCount, UserID, Region, UserName, Point, First, Second,
        Third, Fourth, Lost)
    ROW("D56", RecordF::gRecordGoldChamp_, Count, UserID, Region, UserName, G1, G2, G3, First, Second, Third, Lost)
    ROW("D56H", RecordF::gRecordGoldChampHistory_, EventCount, UserID, Region, UserName, G1, G2, G3, First, Second,
        Third, Lost)
    ROW("D57", RecordF::gRecordHorseRaceChamp_, Count, HorseName, UserID, FBID, UserName, Region, Group, Point,
        CurPoint, INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D57H", RecordF::gRecordHorseRaceChampHistory_, EventCount, HorseName, UserID, FBID, UserName, Region, Group,
        Point, INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D58", RecordF::gRecordHorseBornChamp_, Count, HorseName, UserID, FBID, UserName, Region, Point, CurPoint,
        INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D58H", RecordF::gRecordHorseBornChampHistory_, EventCount, HorseName, UserID, FBID, UserName, Region, Point,
        INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D59", RecordF::gRecordUserDayChamp_, Count, UserID, FBID, UserName, Region, Point, CurPoint, INT, G1, G2,
        G3, First, Second, Third, Fourth, Lost)
    ROW("D59H", RecordF::gRecordUserDayChampHistory_, EventCount, UserID, FBID, UserName, Region, Point, INT, G1, G2,
        G3, First, Second, Third, Fourth, Lost)
    ROW("D60", RecordF::gRecordGroupDayChamp_, Count, GRPID, GRPName, Region, Level, UserID, FBID, UserName, Point,
        CurPoint, INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
    ROW("D60H", RecordF::gRecordGroupDayChampHistory_, Count, GRPID, GRPName, Region, Level, UserID, FBID, UserName,
        Point, INT, G1, G2, G3, First, Second, Third, Fourth, Lost)
};

}  // namespace

// The screen doesn't flash up between the veil of the loading overlay and that of the panel.
TEST_F(Records, TheRanksComeOutOfTheDark) {
    open();                                          // from now on they are known
    ASSERT_TRUE(tap("Pub/btn_back"));
    arrive();
    ASSERT_TRUE(tap("Main/icon_ranking"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows("Pub/PT_Dark_BG"); }));
    for (; !game->shows("Pub/base_ipad"); game->frame()) ASSERT_TRUE(game->shows("Pub/PT_Dark_BG"));
}

TEST_F(Records, EachFieldOfAReplyComesIntoItsColumn) {
    gRecordSelectIntRaceNo = 62;
    server.command("rows 2");
    server.command("all numbered");
    for (const Layout& layout : layouts) {
        SCOPED_TRACE(layout.code);
        load(*rankingOf(layout.code), true);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        EXPECT_GE(rankingOf(layout.code)->rows(), 2);
        int place = 0;
        for (const std::string& value : layout.firstRow()) EXPECT_EQ(value, std::to_string(++place));
        requests();
        load(*rankingOf(layout.code), true);             // it holds
        game->frames(30);
        EXPECT_EQ(codes(), Codes{});
    }
}

TEST_F(Records, PagesComeOnceEach) {
    server.command("rows 75");
    openTrainers();
    ASSERT_TRUE(tap(gi));
    ASSERT_TRUE(idle());
    for (int drags = 0; drags < 60; ++drags) {
        game->drag({700, 850}, {700, 320}, 200);
        game->wait(100);
        idle();
        game->frames(2);
        ASSERT_TRUE(game->shows("Record/column_place")) << gRecordScroll.position.y;
    }
    const std::string sent = requests();
    for (const char* page : {"D02 1", "D02 26", "D02 51"}) {
        const auto at = sent.find(page + std::string("\n"));
        ASSERT_NE(at, sent.npos) << page << "\n" << sent;
        EXPECT_EQ(sent.find(page + std::string("\n"), at + 1), sent.npos) << sent;
    }
    EXPECT_EQ(std::ranges::count(sent, '\n'), 3) << sent;
    EXPECT_EQ(rankingUserChampG1.rows(), 75);
}

// Who has moved finds the trainers of the new region, in a list like that of the world.
TEST_F(Records, EachRegionRanksItsOwnTrainers) {
    UserInfoF::Load_RecordUserRegionRank();
    ASSERT_TRUE(idle());
    const List<std::int64_t> before = UserInfoF::gRecordUserRegionRank_UserID;
    ASSERT_GT(before.size(), 5);
    openRegion(3);
    MapF::gSelectRegion = 3;
    ASSERT_TRUE(run("U17"));
    arrive();
    requests();

    ASSERT_EQ(ways::open(*game, "RegionRank"), ways::Answer::Opened);
    ASSERT_TRUE(game->waitFor([] { return AllRankingF::gShowAllRanking; }));
    game->wait(1200);
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(idle());
    EXPECT_EQ(codes(), (Codes{"D51", "R06"}));
    ASSERT_GT(UserInfoF::rankingUserRegionRank.rows(), 5);
    for (int row = 1; row < before.size(); ++row)
        for (const std::int64_t user : UserInfoF::rankingUserRegionRank.places)
            EXPECT_TRUE(before[row] != UserInfoF::gRecordUserRegionRank_UserID[user] || before[row] == PubF::gUserID);
    EXPECT_GT(PubF::gUserRegionRank, 0);
    EXPECT_TRUE(game->shows("\"" + UserInfoF::gRecordUserRegionRank_UserName[1] + "\""));
    EXPECT_TRUE(game->shows("\"" + std::to_string(PubF::gUserRegionRank) + "\""));

    ASSERT_TRUE(tap("Pub/btn_back"));
    game->frames(3);
    EXPECT_TRUE(game->shows("Record/mainrankingBG1"));
}

// A header whose list has no such column is a mistake, which fails the test.
TEST_F(Records, EachIconHasItsFigure) {
    server.command("all numbered");
    openTrainers();
    gShowGiftList = false;
    for (const int event : {2, 3, 4, 5, 23, 24}) {
        for (const int view : {1, 2}) {
            gSelectEventNo = event;
            gSelectRecordHistory = view;
            Load_AllRecord(true);
            ASSERT_TRUE(idle());
            for (const int page : {1, 2}) {
                PubF::gRecordHeader = page;
                game->frames(2);
                EXPECT_TRUE(game->shows("Record/Score_Partitions")) << event << " " << view;
            }
        }
    }
}

TEST_F(Records, AnEmptyListSaysSo) {
    server.command("rows 0");
    openTrainers();
    sentBy(gi);
    EXPECT_TRUE(game->shows("\"Nobody is in this ranking yet.\""));
    server.command("D34 refuse 1");
    sentBy(gii);
    EXPECT_TRUE(game->shows("\"The list couldn't be loaded. Please try again later.\""));
}

TEST_F(Records, AFailureLocksNothing) {
    openTrainers();
    for (const char* failure : {"refuse 1", "damaged"}) {
        SCOPED_TRACE(failure);
        server.command("behave");
        server.command("D02 " + std::string(failure));
        server.command("D52 " + std::string(failure));
        for (const char* button : {gi, worldRank, gi}) {
            ASSERT_TRUE(tap(button));
            game->frames(3);
            game->waitFor([] { return MsgBoxF::gShowMsgBox || !NetProcessF::gNetProcessStart; });
            game->wait(1000);
            EXPECT_EQ(codes().size(), 1u) << button;
            EXPECT_EQ(rankingUserChampG1.rows(), 0);
            if (MsgBoxF::gShowMsgBox) {
                game->wait(700);
                MsgBoxF::answerMsgBox(0);
                game->frames(3);
            }
            EXPECT_TRUE(idle());
        }
    }
    ASSERT_TRUE(tap("Pub/btn_back"));
    game->frames(3);
    EXPECT_EQ(gSelectRecordMain, 0);
}

TEST_F(Records, ListsHoldAsLongAsTheyAreTrue) {
    openTrainers();
    const auto toNextRace = [&] {
        const int race = RaceF::gRAIRacNo;
        while (RaceF::gRAIRacNo == race) letPass(30);
    };
    EXPECT_EQ(sentBy(gi), Codes{"D02"});
    EXPECT_EQ(sentBy(gi), Codes{});
    toNextRace();
    EXPECT_EQ(sentBy(gi), Codes{"D02"});
    const int race = RaceF::gRAIRacNo;
    letPass(4 * 3600);
    ASSERT_EQ(RaceF::gRAIRacNo, race);
    EXPECT_EQ(sentBy(gi), Codes{"D02"});                 // the same number in the next block

    EXPECT_EQ(sentBy(past), Codes{"D02H"});
    EXPECT_EQ(sentBy(current), Codes{});
    letPass(6 * 3600 - 120);
    EXPECT_EQ(sentBy(past), Codes{});
    EXPECT_EQ(sentBy(current), Codes{});
    letPass(240);
    EXPECT_EQ(sentBy(past), Codes{"D02H"});

    EXPECT_EQ(sentBy(best), Codes{"D06"});
    ASSERT_GT(ChatF::rankingTopTrainerCur.rows(), 0);
    ASSERT_TRUE(tap("Pub/btn_close"));
    ++ChatF::gUserRoomNo;
    server.command("D06 refuse 1 times 1");
    EXPECT_EQ(sentBy(best), Codes{"D06"});
    EXPECT_EQ(ChatF::rankingTopTrainerCur.rows(), 0);    // nobody of the other room is left
    ASSERT_TRUE(tap("Pub/btn_close"));
    --ChatF::gUserRoomNo;

    leaveRegion();
    EXPECT_EQ(gSelectRecordMain, 0);
    game->frames(2);
    ASSERT_TRUE(tap("Record/mainrankingBG1"));
    game->wait(900);
    EXPECT_EQ(sentBy(gi), Codes{"D02"});
}

TEST_F(Records, TheRoomsBestScrollAndAreThoseOfTheRoom) {
    goToMidSeason();
    server.command("rows 20");
    openTrainers();
    EXPECT_EQ(sentBy(best), Codes{"D06"});
    if (!gShowCurRecordDetail) {
        ASSERT_TRUE(tap("Lang/btn_detail_eng"));
    }
    game->wait(900);
    std::string last;                                    // of those who stand in no other list of the screen
    for (int place = 20; place > 6 && (last.empty() || game->shows(last)); --place)
        last = '"' + ChatF::gRecordTopTrainerCur_UserName[place] + '"';
    EXPECT_FALSE(game->shows(last));
    for (int times = 0; times < 6 && !game->shows(last); ++times) game->drag({900, 850}, {900, 300}, 700);
    EXPECT_TRUE(game->shows(last)) << game->list();

    // Left open, it comes back with the best of the room where the player is now.
    game->key("escape");
    ASSERT_TRUE(game->waitForScene("MainScr"));
    ++ChatF::gUserRoomNo;
    requests();
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("Main/icon_ranking"));
    ASSERT_TRUE(game->waitForScene("Record"));
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    const Codes sent = codes();
    EXPECT_EQ(std::ranges::count(sent, "D06"), 1);
    --ChatF::gUserRoomNo;
}

TEST_F(Records, AllPlacesTellTheSameRank) {
    server.command("wins 60");
    open();
    const PerRaceEvent<int> told = gRaceEvents_RankNo;
    const struct { int event; const Ranking& ranking; } rows[] = {
        {2, rankingNewUserChampG1}, {3, rankingNewHorseChampG1}, {4, rankingUserChampG1}, {5, rankingUserChamp}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.event);
        EXPECT_GT(told[row.event], 0);
        gSelectEventNo = row.event;
        gSelectRecordHistory = 1;
        Load_AllRecord(true);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        while (row.ranking.ownRow == 0 && row.ranking.reply == Ranking::Pages && row.ranking.start > 0) {
            Load_AllRecord(false);
            ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        }
        EXPECT_EQ(row.ranking.ownRank, told[row.event]);
        EXPECT_EQ(gRaceEvents_RankNo[row.event], told[row.event]);
        game->frames(2);
        EXPECT_TRUE(row.event == 3 || game->shows("\"" + std::to_string(told[row.event]) + "\""));
    }
}

// The player stands where the points say, and the first ranks get their part of the coin back.
TEST_F(Records, TheRecruitersAreInOrder) {
    using namespace BuyHorseF;
    for (int times = 0; times < 2; ++times) {            // the second reply takes the place of the first
        load(rankingBuyHorse, true);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        rankingBuyHorse.stamp = {};
    }
    EXPECT_GE(rankingBuyHorse.rows(), 10);
    for (int row = 2; row <= rankingBuyHorse.rows(); ++row)
        EXPECT_LE(gBuyHorseRecord_Point[row], gBuyHorseRecord_Point[row - 1]);
    EXPECT_EQ(gBuyHorseRecord_ReturnPer[1], 10);
    EXPECT_EQ(gBuyHorseRecord_ReturnPer[2], 5);          // 5.5, and the coin counts its fraction
    EXPECT_EQ(gBuyHorseRecord_ReturnCoin[2], gBuyHorse_TotalCoin * 55 / 1000);
    EXPECT_FALSE(gBuyHorseRecord_Name.empty());

    leaveRegion();                                       // another region has a prize of its own
    EXPECT_EQ(gBuyHorseRecord_Name, "");
    EXPECT_EQ(gBuyHorse_TotalPoint, -1);
    load(rankingBuyHorse, true);
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    EXPECT_FALSE(gBuyHorseRecord_Name.empty());
}

// A fall since the last time shows as one also when the game was closed meanwhile.
TEST_F(Records, TheDeviceKeepsTheRanksOfEachAccount) {
    const std::int64_t first = PubF::gUserID;
    const auto tell = [](PubF::Fields ranks) {
        PubF::gArr = std::move(ranks);
        NetProcessF::FillAllRanking(0);
    };
    tell({"1", "4", "3"});
    PubF::gUserID = first + 1;
    restoreRanks();
    EXPECT_EQ(gRaceEvents_RankNo[4], 0);
    PubF::gUserID = first;
    restoreRanks();
    tell({"1", "4", "7"});
    EXPECT_EQ(gRaceEvents_OldRankNo[4], 3);
    EXPECT_EQ(gRaceEvents_RankNo[4], 7);

    // Neither a ranking's own reply nor a season without her changes what she had before.
    PubF::Fields row{"0", "9", std::to_string(first)};
    row.resize(13);
    ASSERT_TRUE(fill(rankingUserChampG1, row));
    EXPECT_EQ(gRaceEvents_RankNo[4], 9);
    EXPECT_EQ(gRaceEvents_OldRankNo[4], 3);
    tell({"0"});
    EXPECT_EQ(gRaceEvents_RankNo[4], 0);
    EXPECT_EQ(gRaceEvents_OldRankNo[4], 3);
}

// The four movements: better, worse, the same, none; and a first rank.
TEST_F(Records, TheGreetingTellsHowTheRanksHaveMoved) {
    open();
    const auto greet = [&](int before, int now) {
        gRaceEvents_RankNo.clear();
        gRaceEvents_OldRankNo[4] = before;
        gRaceEvents_RankNo[4] = now;
        AllRankingF::Start_AllRanking();
        game->wait(1200);
        const engine::DrawItem* text = game->find("\"Rank " + std::to_string(now) + "\"");
        const std::string color = !text ? "none" : text->color.b > 0.9f ? "blue" : "red";
        EXPECT_TRUE(tap("Pub/btn_close"));
        game->frames(3);
        return color;
    };
    EXPECT_EQ(greet(0, 7), "blue");
    EXPECT_EQ(greet(7, 3), "blue");
    EXPECT_EQ(greet(3, 7), "red");
    EXPECT_EQ(greet(7, 7), "none");
    EXPECT_EQ(greet(5, 0), "none");
    EXPECT_FALSE(AllRankingF::gShowAllRanking);

    PubF::gArr = {"0", "0"};                             // between two seasons no event runs
    ASSERT_TRUE(NetProcessF::findTransaction("R06")->result());
    game->frames(2);
    EXPECT_TRUE(AllRankingF::gShowAllRanking);
}

TEST_F(Records, ListsOfAnyLengthAreDrawn) {
    openTrainers();
    std::size_t drawn[5] = {};
    int place = 0;
    for (const int rows : {0, 1, 4, 50, 500}) {
        server.command("rows " + std::to_string(rows));
        empty(rankingNewUserChampG1);
        game->wait(400);
        ASSERT_TRUE(tap(gii));
        ASSERT_TRUE(idle());
        EXPECT_EQ(rankingNewUserChampG1.rows(), rows);
        const std::string all = game->list();
        drawn[place++] = std::size_t(std::ranges::count(all, '\n'));
    }
    EXPECT_LT(drawn[0], drawn[1]);
    EXPECT_LT(drawn[1], drawn[2]);
    EXPECT_EQ(drawn[3], drawn[4]);                       // only those that can be seen
}

TEST(Rewards, GoToTheRanksThatAreThere) {
    gSelectEventNo = 4;
    gRaceEvents_GiftList[4] = "1/1/5000/10/1~6~3~/0//4/2000000000/1000/0/0~/0//0/9/7/7/0~/0//-5/2/1/1/0~/0//3/";
    Push_GiftList(6);
    const std::int64_t credits[] = {1, 1, 0, 1000, 1000, 1000};
    for (int rank = 1; rank <= 6; ++rank) EXPECT_EQ(gRecordGift_Credits[rank], credits[rank - 1]) << rank;
    EXPECT_EQ(tables::size(rewards), 7);
    gSelectEventNo = 0;
}

// The player's figures come from the best of several rows, and half a row or a wrong count changes nothing.
TEST(Rankings, OnlyWholeRepliesAreTaken) {
    PubF::gUserID = 7;
    const PubF::Fields row = {"3", "1", "A", "6", "6", "0", "1", "1", "7", "me", "1", "2", "3", "4", "5", "6", "7", "8"};
    PubF::Fields reply = row;
    reply.insert(reply.end(), row.begin(), row.end());
    reply[18] = "9";
    EXPECT_TRUE(fill(rankingNewHorseChampG1, reply));
    EXPECT_EQ(rankingNewHorseChampG1.rows(), 2);
    EXPECT_EQ(gRaceEvents_RankNo[3], 3);
    reply.pop_back();
    EXPECT_FALSE(fill(rankingNewHorseChampG1, reply));
    EXPECT_EQ(rankingNewHorseChampG1.rows(), 2);
    EXPECT_FALSE(fill(rankingUserNoofTopTrainer, {"2", "1", "5", "A", "4"}));
    EXPECT_EQ(rankingUserNoofTopTrainer.rows(), 0);

    // Whoever stands far behind the others has a reward too.
    gSelectEventNo = 2;
    gRaceEvents_GiftList[2] = "1/100/300/0/0~/0//";
    EXPECT_TRUE(fill(rankingNewUserChampG1, {"1", "5", "1", "<b>A", "0", "0", "0", "0", "0", "0", "0", "0",
                                             "80", "7", "1", "me", "0", "0", "0", "0", "0", "0", "0", "0"}));
    EXPECT_EQ(gRecordNewUserChampG1_UserName[1], PubF::asTyped("<b>A")) << "a name is no order";
    ASSERT_EQ(tables::size(rewards), 81);
    EXPECT_EQ(gRecordGift_Credits[80], 300);
    gRaceEvents_RankNo[2] = 90;                          // also before the list has been read so far
    EXPECT_TRUE(fill(rankingNewUserChampG1, {"1", "5", "1", "A", "0", "0", "0", "0", "0", "0", "0", "0"}));
    EXPECT_EQ(gRecordGift_Credits[90], 300);
    gRaceEvents_RankNo.clear();
    gSelectEventNo = 0;
    PubF::gUserID = 0;
}
