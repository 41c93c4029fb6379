// The lists that replies fill: each field comes into its column. The rankings' are in rankings_test.cpp.
#include "first_row.h"
#include "game/reset.h"
#include "net/reply.h"
#include "programme/entry.h"
#include "race/medals_races.h"
#include "ranch/legend.h"
#include "ranch/ranch.h"
#include "social/chat.h"
#include "social/friends.h"
#include "social/gifts.h"
#include "social/syndicate.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

// The fields of the protocol, in their order.
struct Layout {
    std::string_view name;
    tables::Columns table;
    std::vector<std::string> (*firstRow)();
};
#define ROW(table, P, ...) {#table, table, FIRST_ROW(P, __VA_ARGS__)},
const Layout layouts[] = {
    ROW(FriendF::friends, FriendF::gFriend_, UserID, FBID, Name, LastRoomNo, RegionList, INT, G1, G2, G3, First,
        Second, Third, Fourth, Lost, RegionTopTrainer, RegionTopHorse, WorldTopTrainer, WorldTopHorse)
    ROW(FriendF::friendRequests, FriendF::gFriendRequest_, UserID, LastRoomNo, FBID, Name, INT, G1, G2, G3)
    ROW(UserGroupF::syndicatesToJoin, UserGroupF::gGroupList_, ID, UserID, UserName, Name, Region, Level, Member,
        MaxMember, INT, G1)
    ROW(UserGroupF::joinRequests, UserGroupF::gGroupRequest_, UserID, FBID, Region, Level, UserName, INT, G1, G2)
    ROW(UserGroupF::members, UserGroupF::gGroupMember_, UserID, FBID, UserName, Position, Region, BodyStyle,
        BodyColour0, BodyColour1, BodyColour2, SleeveStyle, SleeveColour0, SleeveColour1, SleeveColour2, CapStyle,
        CapColour0, CapColour1, CapColour2, UserINT, UserG1, UserG2, UserG3, RegionTopTrainer, RegionTopHorse,
        WorldTopTrainer, WorldTopHorse, INT, G1, G2, G3, First, Second, Third, Fourth, Lost, CurPoint, CurINT, CurG1,
        CurG2, CurG3, CurFirst, CurSecond, CurThird, CurFourth, CurLost, Point_Champ, INT_Champ, G1_Champ, G2_Champ,
        G3_Champ, First_Champ, Second_Champ, Third_Champ, Fourth_Champ, Lost_Champ, G1_FC, G2_FC, G3_FC, First_FC,
        Second_FC, Third_FC, Fourth_FC, Lost_FC, GoldIn, GoldOut, CreditsIn, CreditsOut, CoinIn, CoinOut)
    ROW(UserGroupF::championshipEntries, UserGroupF::gGroupChampIn_, UserID, FBID, UserName, Point, INT, G1, G2, G3,
        First, Second, Third, Fourth, Lost)
    ROW(UserGroupF::groupFights, UserGroupF::gGroupChampFight_, RaceCount, Credits, Coin, GRP_ID1, GRP_Name1, GRP_ID2,
        GRP_Name2)
    ROW(ChatF::roomUsers, ChatF::gRoom_, UserID, UserName, FBID, WorldTopTrainer, WorldTopHorse, RegionTopTrainer,
        RegionTopHorse, NoofCup, INT, G1)
    ROW(RoomListF::rooms, RoomListF::gRoomList_, No, Type, NoofUser)
    ROW(GiftF::gifts, GiftF::gUGT_, ID, Date, ExpiredDate, Credits, Coin, ItemStr, EVT_No, GiftMsg, UserName)
    ROW(RanchF::ranchLumars, RanchF::gRanch, ID, HHCNo, Name, Grade, GradePer, Sex, MinDistance, MaxDistance,
        RunningMethod, Father, Mother, Born, NoofMonth, CoinChamp_Count, HR, Hair, Skill, NotTransfer, TransferHorse,
        Status)
    ROW(LegHorseF::legends, LegHorseF::gLOR_, ID, Region, Name, Sex, Born, HR, Hair, Grade, INT, G1, IntResultList,
        TopHorse, WorldTopHorse, RaceHorseChamp, BornHorseChamp)
    ROW(RaceF::medalsRaces, RaceF::gFCR_, No, Region, RAC_No, EndDate, NoofRegister, Weather, RegisterGold, FirstGold,
        SecondGold, ThirdGold, RegisterCoin, FirstCoin, SecondCoin, ThirdCoin, RegisterActionPoint, FirstCredits,
        SecondCredits, ThirdCredits, Status)
    ROW(RaceF::championPoints, RaceF::gCAP_, Type, Class, Local, Run1, Run2, Run3, Run4, Run5, Run6, Run7, Run8, Run9,
        Run10, RunOther, MinHorse)
};

}  // namespace

TEST(Columns, StandInTheOrderOfTheirReplies) {
    for (const Layout& layout : layouts) {
        SCOPED_TRACE(layout.name);
        PubF::gArr.clear();
        for (int place = 1; place <= tables::recordFields(layout.table); ++place) PubF::gArr.push_back(PubF::CStr(place));
        tables::clear(layout.table);
        NetProcessF::ReplyReader().rows(layout.table, 1);
        const std::vector<std::string> row = layout.firstRow();
        ASSERT_EQ(row.size(), PubF::gArr.size());
        for (std::size_t i = 0; i < row.size(); ++i) {
            if (row[i].size() == 19) continue;               // a date, so many seconds from now
            EXPECT_EQ(row[i], PubF::gArr[i]) << "field " << i;
        }
        tables::clear(layout.table);
    }
}

// Whoever logs in next doesn't find what was fetched for somebody else.
TEST(Columns, AreForgottenWithTheAccount) {
    constexpr std::string_view forEverybody[] = {"RoomListF::rooms", "RaceF::championPoints"};
    for (const Layout& layout : layouts) tables::push(layout.table);
    LoginScrF::ResetAllData();
    for (const Layout& layout : layouts) {
        if (std::ranges::count(forEverybody, layout.name)) continue;
        EXPECT_LE(tables::size(layout.table), 1) << layout.name << ": no reset in game/reset.cpp clears it";
    }
}
