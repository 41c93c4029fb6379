// Bookings whose replies are lost and that the player gives up: the server has booked them, and the hub finds out.
#include "hub/training.h"
#include "in_hub.h"
#include "race/race_list.h"
#include "ranch/ranch.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "stable/advancement.h"
#include "stable/decomposition.h"
#include "stable/recruitment.h"
#include "stable/workshop.h"

#include <functional>
#include <map>

using namespace PubF;

namespace {

struct LostReplies : InHub {
    // All that the server tells of them, but for what is counted from the moment of the reply.
    static std::map<std::int64_t, std::string> roster() {
        std::map<std::int64_t, std::string> lumars;
        for (int row = 1; row < gHORID.size(); ++row) {
            RecordWriter all;
            const std::string date = std::exchange(gHORDailyRegisterDate[row], "");
#define RECORD(type, name, place, ...) all.field(name[row]);
#define COLUMN(type, name)
#include "state/roster_columns.inc"
            gHORDailyRegisterDate[row] = date;
            lumars[gHORID[row]] = all.record;
        }
        return lumars;
    }
    void sameAsServer() {
        matchesLedger();
        EXPECT_EQ(holds("gold"), gGold);
        EXPECT_EQ(holds("stud"), gBornHorse);
        EXPECT_EQ(holds("stud-spaces"), gMaxBornHorse);
        EXPECT_EQ(holds("ranch"), gURG_RanchHorse);
        EXPECT_EQ(holds("legends"), gNoofLegHorse);
    }
    void giveUp() {
        ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
        game->wait(700);
        ASSERT_TRUE(tap('"' + TxtF::But_Cancel + '"'));
        game->frames(3);
    }

    // A Lumar who can advance, with what she needs.
    static void advance() {
        for (int row = gHORID.size() - 1; row > 0; --row) {
            if (HorseListF::getGirlUpValue(row) != 1) continue;
            for (int material = HorseListF::SameHorse; material <= HorseListF::SixStar; ++material) {
                int left = HorseListF::materialCount(material).needed;
                for (int other = 1; other < gHORID.size() && left > 0; ++other) {
                    if (gHORTick[other] != 0 || !HorseListF::isMaterial(other, row, material)) continue;
                    gHORTick[other] = material;
                    --left;
                }
            }
            return HorseListF::PrepareHorseCombine(row, false);
        }
    }
};

TEST_F(LostReplies, TheHubShowsWhatWasBooked) {
    const struct {
        const char* code;
        std::function<void()> ask;
    } bookings[] = {
        {"B02", [] {
             BuyHorseF::gSelectBuyHorseType = BuyHorseF::Normal;
             BuyHorseF::gSelectNoofBuy = 10;
             NetProcessF::raise("B02");
         }},
        {"B19", [] {
             BagF::gGirlFragment_ItemNo = 32;
             NetProcessF::raise("B19");
         }},
        {"H12", advance},
        {"H13", [] {
             HorseListF::gSendBreakDownHorID[1] = gHORID[gHORID.size() - 1];
             HorseListF::gSendBreakDownHorID[2] = gHORID[gHORID.size() - 2];
             NetProcessF::raise("H13");
         }},
        {"H02", [] {
             MainScrF::gSelectTrainNo = 1;
             NetProcessF::raise("H02");
         }},
        {"H11", [] { NetProcessF::raise("H11"); }},
        {"H08", [] {
             MainScrF::gSendHorseName = "Windrose";
             NetProcessF::raise("H08");
         }},
        {"H09", [] {
             MainScrF::gSelectHorseSkill = 2;
             NetProcessF::raise("H09");
         }},
        {"R01", [this] {
             int& row = MainScrF::gSelectHorseNo;                // the first whom a race suits
             for (row = 1; row < gHORID.size() && !findRace(row);) ++row;
             NetProcessF::raise("R01");
         }},
        {"W02", [] {
             MainScrF::gSelectHorseNo = MainScrF::gSelectHorseNo == 1 ? 2 : 1;
             RaceListF::PrepareSingleRegister(RaceListF::storyRace(MainScrF::gSelectHorseNo, 1));
         }},
        {"H03", [] {
             MainScrF::gSelectHorseNo = 1;                       // the first who isn't entered
             while (gHORRegisterRaceNo[MainScrF::gSelectHorseNo] != 0) ++MainScrF::gSelectHorseNo;
             NetProcessF::raise("H03");
         }},
        {"H04", [] { NetProcessF::raise("H04"); }},
        {"B11", [] { NetProcessF::raise("B11"); }},
        {"B16", [] { NetProcessF::raise("B16"); }},
        {"I01", [] {
             MainScrF::gChangeItem = 1;
             NetProcessF::raise("I01");
         }},
        {"I02", [] { NetProcessF::raise("I02"); }},
        {"U04", [] { MainScrF::PrepareRecoverAP(3); }},
        {"U06", [] {
             BuyItemF::gBuyItemNo = 9;
             BuyItemF::gBuyItemPlanNo = 1;
             NetProcessF::raise("U06");
         }},
        {"U21", [] {
             DailyGiftF::gDailyGift_Day = 1;
             NetProcessF::raise("U21");
         }},
        {"U24", [] { MainScrF::PrepareCoinToCredits(2); }},
        {"U27", [] { NetProcessF::raise("U27"); }},
    };
    for (const auto& [code, ask] : bookings) {
        SCOPED_TRACE(code);
        const std::string books = server.command("ledger");
        const auto lumars = roster();
        server.command(std::string(code) + " damaged times 3");
        ask();
        giveUp();
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gOutOfDate; }));
        ASSERT_TRUE(idle());
        EXPECT_TRUE(server.command("ledger") != books || roster() != lumars) << "nothing was booked";
        EXPECT_EQ(LoadingBoxF::gCurrentScene, "MainScr");
        sameAsServer();
    }
    const auto known = roster();
    const int actionPoints = gActionCount;
    openAgain();
    EXPECT_EQ(roster(), known);
    EXPECT_EQ(gActionCount, actionPoints);
}

TEST_F(LostReplies, WhoLeftTheRanchIsWhereSheWent) {
    using namespace RanchF;
    openRegion(3);
    open("Ranch");
    ASSERT_TRUE(game->waitForScene("Ranch"));
    ASSERT_TRUE(idle());
    std::size_t place = 0;
    for (const std::string code : {"B08", "B17"}) {
        SCOPED_TRACE(code);
        while (gRanchStatus[gRanchSortNo[++place]] == 1) {}          // at auction
        server.command(code + " damaged times 3");
        open(code, {std::to_string(place), "3"});
        game->wait(700);
        ASSERT_TRUE(tap("Pub/btn_yellow1"));
        giveUp();
    }
    ASSERT_TRUE(tap("Pub/btn_home"));
    ASSERT_TRUE(game->waitForScene("MainScr"));
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gOutOfDate; }));
    ASSERT_TRUE(idle());
    sameAsServer();
    EXPECT_EQ(holds("lumars"), 25);
    EXPECT_EQ(holds("ranch"), 5);
    open("Ranch");
    ASSERT_TRUE(game->waitForScene("Ranch"));
    EXPECT_EQ(gRanchID.size() - 1, 5);
}

// It isn't asked for again at once, asks the player nothing, and tells neither of another device nor offers to delete
// everything, as the title does.
TEST_F(LostReplies, ARenewalThatFailsLeavesTheHubToThePlayer) {
    const auto closeToTitle = [this](std::string_view key) {
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }, 40000));
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(key));
        EXPECT_EQ(MsgBoxF::gMsgBoxMode, MsgBoxF::MsgBox::ToTitle);
        MsgBoxF::CloseMsgBox();                                  // and stay for the test's sake
    };
    server.command("U27 damaged times 3");
    server.command("U01 status S times 1");
    NetProcessF::raise("U27");
    giveUp();
    closeToTitle("Sys_SystemError");

    server.command("U01 damaged times 1");
    requests();
    game->wait(20000);
    EXPECT_FALSE(busy());
    EXPECT_EQ(std::ranges::count(codes(), "U01"), 0);
    game->wait(20000);
    EXPECT_FALSE(busy());
    EXPECT_EQ(std::ranges::count(codes(), "U01"), 1);
    MainScrF::PrepareCoinToCredits(2);                           // the server knows a later login than the game
    closeToTitle("Sys_AccountErrorRelogin");
}

// Whoever its list leaves out hasn't left the stable.
TEST_F(LostReplies, ARenewalWithoutLumarsTakesNoneAway) {
    const auto lumars = roster();
    server.command("U27 damaged times 3");
    server.command("H01 empty times 1");
    NetProcessF::raise("U27");
    giveUp();
    game->wait(5000);
    EXPECT_EQ(std::ranges::count(codes(), "H01"), 1);
    EXPECT_EQ(roster(), lumars);
    EXPECT_FALSE(busy());
    game->wait(30'000);
    EXPECT_FALSE(NetProcessF::gOutOfDate);
    sameAsServer();
}

// The pauses between its logins have grown by then.
TEST_F(LostReplies, TheHubCatchesUpSoonAfterTheServersAreBack) {
    server.command("U27 damaged times 3");
    server.command("U01 status T times 4");                     // under maintenance
    NetProcessF::raise("U27");
    giveUp();
    game->wait(240'000);
    EXPECT_EQ(std::ranges::count(codes(), "U01"), 4) << "at once and after 30, 60 and 120 seconds";
    game->wait(60'000);
    EXPECT_EQ(std::ranges::count(codes(), "U01"), 0);
    EXPECT_TRUE(NetProcessF::gOutOfDate);
    ASSERT_TRUE(run("R10"));
    game->wait(35'000);
    EXPECT_FALSE(NetProcessF::gOutOfDate);
    sameAsServer();
}

}  // namespace
