// The ranch and the legends, opened by name and played by taps against the local server.
#include "gui/model.h"
#include "in_hub.h"
#include "ranch/legend.h"
#include "ranch/ranch.h"
#include "ranch/tips.h"
#include "screen/dialogs.h"
#include "social/point_list.h"
#include "ways_in.h"

#include <set>

using namespace PubF;
using namespace RanchF;

namespace {

// The list's rules need no server.
struct RanchRows : testing::Test {
    RanchRows() { ClearRanchList(); }
    int add(std::int64_t id, int grade, int from = 1200, int to = 1600, const char* methods = "1") {
        const int row = tables::push(ranchLumars);
        gRanchID[row] = id;
        gRanchName[row] = "Lumar " + CStr(id);
        gRanchGrade[row] = grade;
        gRanchMinDistance[row] = from;
        gRanchMaxDistance[row] = to;
        gRanchRunningMethod[row] = methods;
        completeRanchRow(row, false);
        return row;
    }
    static std::int64_t selected() { return gRanchSelect > 0 ? gRanchID[gRanchSelect] : 0; }
};

TEST_F(RanchRows, TheSelectionStaysWithItsLumar) {
    for (const int id : {5, 3, 1, 4, 2}) add(id, 5);             // they show by name
    SortRanchList();
    HighlightRanchNo(4);
    EXPECT_EQ(selected(), 4);
    DeleteRanchList(ranchRow(2));                                // one before her
    EXPECT_EQ(selected(), 4);
    DeleteRanchList(ranchRow(4));                                // she goes: the next one has it
    EXPECT_EQ(selected(), 5);
    DeleteRanchList(ranchRow(5));                                // the last one: the one before
    EXPECT_EQ(selected(), 3);
    DeleteRanchList(ranchRow(3));
    DeleteRanchList(ranchRow(1));
    EXPECT_EQ(selected(), 0);
}

TEST_F(RanchRows, OneSwitchThatIsOffHidesHer) {
    const int middle = add(1, 5, 1600, 1800), wide = add(2, 5, 1400, 2400), both = add(3, 6, 1000, 1200, "12");
    SortRanchList();
    const auto shows = [](bool& flag, int row) {
        flag = false;
        FillerFunc(1);
        flag = true;
        return gRanchShow[row];
    };
    EXPECT_FALSE(shows(gSelectDistance2, middle));
    EXPECT_TRUE(shows(gSelectDistance2, wide));
    EXPECT_FALSE(shows(gSelectDistance3, wide));
    EXPECT_FALSE(shows(gSelectRM1, both));
    EXPECT_FALSE(shows(gSelectStar6, both));
    EXPECT_EQ(selected(), 1);                                    // not the six-star one, who would come first
}

struct Ranch : InHub {
    void openRanch() {
        open("Ranch");
        ASSERT_TRUE(game->waitForScene("Ranch"));
        ASSERT_TRUE(idle());
    }
    void confirm() { ASSERT_TRUE(tap('"' + TxtF::But_Confirm + '"')); }
    void pay() {                                                 // the button with the price
        game->wait(700);
        ASSERT_TRUE(tap("Pub/btn_yellow1"));
    }
    static std::set<std::int64_t> onRanch() {
        std::set<std::int64_t> ids(&gRanchID[1], &gRanchID[gRanchID.size() - 1] + 1);
        EXPECT_EQ(int(ids.size()), gRanchID.size() - 1) << "a row came twice";
        return ids;
    }
    static int free() {                                          // the place of one who isn't at auction and may be given away
        for (int place = 1; place < int(gRanchSortNo.size()); ++place) {
            const int row = gRanchSortNo[std::size_t(place)];
            if (gRanchStatus[row] == 0 && gRanchNotTransfer[row] == 0) return place;
        }
        return 0;
    }
    void sameAsServer() {
        matchesLedger();
        EXPECT_EQ(holds("gold"), gGold);
        EXPECT_EQ(holds("ranch"), gRanchID.size() - 1);
        EXPECT_EQ(holds("ranch"), gURG_RanchHorse);
    }
};

// Each booking gets its first two replies damaged.
TEST_F(Ranch, WhoLeavesTheRanchLeavesOnce) {
    openRegion(3);
    openRanch();
    EXPECT_EQ(onRanch().size(), 7u);
    const std::int64_t gold = gGold, credits = gCredits;
    for (const char* code : {"B03", "B04", "B08", "B17", "B18"}) server.command(std::string(code) + " damaged times 2");

    open("B04", {CStr(free())});
    confirm();
    ASSERT_TRUE(idle());
    EXPECT_EQ(onRanch().size(), 6u);

    open("B08", {CStr(free())});
    const std::string name = gRanchName[gRanchSelect];
    confirm();
    read("Ranch_HorseToRaceFinish");
    EXPECT_EQ(gHORName[gHORID.size() - 1], name);

    open("B17", {CStr(free()), "3"});
    pay();
    read("RanchTransfer_OverseaSuccess", {TxtF::Map_Region[3]});

    // The first gift opens the transfers; the receiver's id stays in its box.
    open("B03", {CStr(free())});
    give("123456789");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    MsgBoxF::answerMsgBox(2);
    ASSERT_TRUE(game->waitFor([] { return gUSR_TransferHorse == 1; }));
    answer("Pub/btn_close");
    game->wait(700);
    game->tap(engine::Vec2{1290, 740});
    read("RanchTransfer_Finish2", {"Old Friend"});

    EXPECT_EQ(gGold, gold - 1 - 3);
    EXPECT_EQ(gCredits, credits - 10);
    EXPECT_EQ(onRanch().size(), 3u);
    sameAsServer();

    const std::set<std::int64_t> left = onRanch();
    server.restart();
    openAgain();
    EXPECT_EQ(gUSR_TransferHorse, 1);
    openRanch();
    EXPECT_EQ(onRanch(), left);
    sameAsServer();
    MapF::gSelectRegion = 3;                                     // she waits there
    run("U17");
    ASSERT_TRUE(game->waitForScene("MainScr"));
    openRanch();
    EXPECT_EQ(onRanch().size(), 1u);
}

TEST_F(Ranch, FiveOfAKindBecomeTheSelectedOne) {
    openRanch();
    server.command("B09 damaged times 2");
    open("B09", {CStr(free() + 2)});
    const std::int64_t kept = gRanchID[gRanchSelect], coin = gCoin;
    const int grade = gRanchGrade[gRanchSelect];
    std::set<std::int64_t> others;
    for (int slot = 2; slot <= 5; ++slot) {
        const std::int64_t id = gRanchCombineURRNo[slot];
        others.insert(id);
        EXPECT_NE(MsgBoxF::gMessage.find(gRanchName[ranchRow(id)]), std::string::npos) << "she goes unnamed";
    }
    EXPECT_EQ(others.size(), 4u);
    pay();
    read("RanchMix_Success");
    for (const std::int64_t id : others) EXPECT_EQ(ranchRow(id), 0);
    EXPECT_EQ(gRanchID[gRanchSelect], kept);
    EXPECT_EQ(gRanchGrade[gRanchSelect], grade + 1);
    EXPECT_EQ(gCoin, coin - 30);
    EXPECT_EQ(onRanch().size(), 3u);
    sameAsServer();
    open("B09");                                                 // too few are left
    read("Ranch_Combine5Horse");
}

TEST_F(Ranch, WhoStandsAtAuctionStays) {
    openRanch();
    requests();
    int place = 1;
    while (gRanchStatus[gRanchSortNo[std::size_t(place)]] != 1) ++place;
    for (const char* action : {"B03", "B04", "B08", "B09", "B17"}) {
        open(action, {CStr(place), "3"});
        read("Ranch_HorseBid");
    }
    EXPECT_EQ(requests(), "");
}

// Three pages and more: nobody comes twice, and a list that doesn't go on ends.
TEST_F(Ranch, ListsThatStandStillEndAndBeginAnew) {
    const struct { const char *way, *code, *field; int size; List<std::int64_t>& ids; } lists[] = {
        {"Ranch", "C01", "3", 7, gRanchID}, {"LegHorse", "C05", "2", 5, LegHorseF::gLOR_ID}};
    for (const auto& list : lists) {
        server.command(std::string(list.code) + " field " + list.field + " 2");
        open(list.way);
        ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; })) << list.code;
        ASSERT_TRUE(tap('"' + TxtF::But_Cancel + '"'));
        ASSERT_TRUE(idle());
        server.command("behave");
        for (int times = 0; times < 2; ++times) {
            open(list.way);
            ASSERT_TRUE(game->waitForScene(list.way));
            ASSERT_TRUE(idle());
            EXPECT_EQ(list.ids.size() - 1, list.size) << list.code;
            EXPECT_EQ(std::set<std::int64_t>(&list.ids[1], &list.ids[list.size] + 1).size(), std::size_t(list.size));
            gRanchListConnected = gLegHorseListConnected = false;
        }
        game->key("escape");
        ASSERT_TRUE(game->waitForScene("MainScr"));
    }
}

// One who is given away arrives at the other player, who plays in the same run and sees nothing else of the first.
TEST_F(Ranch, AGiftArrivesAndNothingElse) {
    openRanch();
    gUSR_TransferHorse = 1;
    ASSERT_TRUE(run("B18"));
    read("RanchTransferOpen_Success");
    open("LegHorse");
    ASSERT_TRUE(game->waitForScene("LegHorse"));
    ASSERT_TRUE(idle());
    const std::set<std::int64_t> legends(&LegHorseF::gLOR_ID[1], &LegHorseF::gLOR_ID[5] + 1);
    open("B03", {CStr(free())});
    const std::int64_t gift = gRanchID[gRanchSelect];
    give("123456789");
    read("RanchTransfer_Finish2", {"Old Friend"});
    const std::set<std::int64_t> first = onRanch();

    playAsOldFriend();
    EXPECT_EQ(gURG_NewHorse, 1);
    open("C02");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    answer("Pub/btn_close");
    EXPECT_EQ(onRanch(), std::set{gift});
    open("C02");                                                 // told once
    ASSERT_TRUE(idle());
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    openRanch();
    for (const std::int64_t id : onRanch()) EXPECT_FALSE(first.contains(id));
    EXPECT_TRUE(onRanch().contains(gift));
    open("LegHorse");
    ASSERT_TRUE(game->waitForScene("LegHorse"));
    for (int row = 1; row < LegHorseF::gLOR_ID.size(); ++row) EXPECT_FALSE(legends.contains(LegHorseF::gLOR_ID[row]));
}

TEST_F(Ranch, OneWhoHasWonEnoughBecomesALegend) {
    using namespace LegHorseF;
    server.command("wins 70");                                   // a whole block's races, for the first one
    openAgain();
    server.command("H10 damaged times 2");
    const auto select = [](bool worthy) {
        for (int row = 1; row < gHORID.size(); ++row) {
            if ((gHORG1[row] >= 3) == worthy && gHORRegisterRaceCount[row] == 0) MainScrF::gSelectHorseNo = row;
        }
        return gHORName[MainScrF::gSelectHorseNo];
    };
    std::string name = select(false);
    open("H10");
    confirm();
    read("Horse_ConfirmRetireLegend_Error", {name});

    name = select(true);
    const int lumars = gHORID.size();
    open("H10");
    confirm();
    read("Horse_ConfirmRetireLegend_Finish", {name});
    EXPECT_EQ(gHORID.size(), lumars - 1);
    matchesLedger();
    EXPECT_EQ(holds("legends"), 6);

    open("LegHorse");
    ASSERT_TRUE(game->waitForScene("LegHorse"));
    ASSERT_TRUE(idle());
    EXPECT_EQ(gLOR_Name[6], name);
    const auto acts = [] { return ObjbaseBody.state() != "StablesIdleA" && ObjbaseBody.state() != "StablesChoice"; };
    EXPECT_TRUE(game->waitFor(acts, 6000)) << ObjbaseBody.state();
    EXPECT_TRUE(game->waitFor([&] { return !acts(); }, 6000)) << ObjbaseBody.state() << " leads nowhere";
    ASSERT_TRUE(tap("btn_legend_list"));
    const int another = gLOR_Name[2] == name ? 3 : 2;            // two may have one name
    ASSERT_TRUE(tap('"' + gLOR_Name[another] + '"'));
    game->frames(3);
    EXPECT_EQ(gLegHorseSelect, another);
    game->wait(400);
    ASSERT_TRUE(tap('"' + gLOR_Name[another] + '"'));            // again: the list closes
    game->frames(3);
    EXPECT_FALSE(game->shows('"' + gLOR_Name[5 - another] + '"'));
}

TEST_F(Ranch, EquipmentHasLevelsAndColoursOfItsOwn) {
    const int row = MainScrF::gSelectHorseNo;
    const int hair = gHORHA[row];
    const std::int64_t credits = gCredits;
    server.command("I01 damaged times 2");
    open("I01", {"1"});
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Item_ConfirmUpgrade", {gHORName[row], 20}));
    confirm();
    read("Item_UpgradeFinish");
    EXPECT_EQ(gHORItemLevel1[row], 1);
    EXPECT_EQ(gHORHA[row], hair);                                // the outfit's code stays
    server.command("I02 damaged times 2");
    open("I02", {"2", "5", "7"});
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Item_ConfirmColor", {gHORName[row], 10}));
    confirm();
    read("Item_ChangeColorFinish");
    EXPECT_EQ(gHORHBColor[row], 1517);
    EXPECT_EQ(gCredits, credits - 20 - 10);
    matchesLedger();
    requests();
    open("I01");                                                 // no piece: nothing to ask for
    EXPECT_TRUE(idle());
    EXPECT_EQ(requests(), "");
}

TEST_F(Ranch, TheChestOpensOnceADay) {
    const std::int64_t credits = gCredits;
    server.command("P07 damaged times 2");
    open("P07");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox && !NetProcessF::gNetProcessStart; }));
    answer("Pub/btn_close");
    EXPECT_EQ(gCredits, credits + 20);
    EXPECT_EQ(gUserFood[8], 25);
    open("P07");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));   // the refusal brings the date anew
    read("Chest_AdvOpen", {gPackageAdv});
    matchesLedger();
}

// Whatever a request is refused for, the game goes on.
TEST_F(Ranch, NoRefusalHoldsThePlayer) {
    openRanch();
    const struct {
        const char* code;
        std::vector<std::string> values;
        std::vector<const char*> reasons;
    } refusals[] = {{"B03", {}, {"3", "4", "5", "6", "8", "9"}}, {"B04", {}, {"1"}},
                    {"B08", {}, {"1", "20", "100", "3"}},        {"B09", {}, {"1"}},
                    {"B17", {"0", "3"}, {"1", "2"}},                {"H10", {}, {"1", "3", "5", "7", "8"}},
                    {"I01", {"1"}, {"1", "2", "3"}},                {"I02", {"2", "1", "1"}, {"1", "2"}}};
    for (const auto& [code, values, reasons] : refusals) {
        for (const char* reason : reasons) {
            SCOPED_TRACE(std::string(code) + " refused for " + reason);
            gUSR_TransferHorse = 1;
            gCredits = 100;                                      // a refusal may have taken them
            HighlightRanchNo(free());
            server.command(std::string(code) + " refuse " + reason + " times 1");
            open(code, values);
            if (MsgBoxF::gShowInputBox) give("123456789");
            else if (MsgBoxF::gShowMsgBox) pay();
            ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
            for (int boxes = 0; boxes < 3 && (game->wait(700), busy()); ++boxes) {
                if (!game->tap("Pub/btn_close")) game->tap("Pub/btn_back");   // the shop's
            }
            ASSERT_TRUE(idle()) << game->list();
            EXPECT_EQ(onRanch().size(), 7u);
            EXPECT_EQ(gHORID.size() - 1, 24);
        }
    }
    ASSERT_TRUE(tap("Pub/btn_home"));
    ASSERT_TRUE(game->waitForScene("MainScr"));
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("Lang/btn_recruit_eng"));
    ASSERT_TRUE(game->waitForScene("BuyHorse"));
}

TEST_F(Ranch, PanelsWithoutADoorOpenAndClose) {
    open("PointList", {"2"});
    ASSERT_TRUE(tap("PointList/btn_group_off_eng"));
    EXPECT_EQ(PointListF::gSelectPointList, PointListF::Syndicates);
    ASSERT_TRUE(tap('"' + TxtF::PointList_LocalRace + '"'));
    EXPECT_EQ(PointListF::gSelectRaceType, PointListF::Local);
    ASSERT_TRUE(tap("Pub/btn_close"));
    open("TrainerTip");
    for (const int value : {1, 0}) {                             // on, and off again
        ASSERT_TRUE(tap(value ? "TrainerTip/btn_right_off_eng" : "TrainerTip/btn_right_on_eng"));
        EXPECT_EQ(TrainerTipF::gSelectLeftRight, value);
        game->wait(400);
    }
    ASSERT_TRUE(tap("TrainerTip/btn_green_on_eng"));
    EXPECT_EQ(TrainerTipF::gSelectGreenDirt, 1);                 // there is always a ground
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(idle());
}

}  // namespace
