// The stud farm, opened by name and played by taps against the local server.
#include "in_hub.h"
#include "ranch/breeding.h"
#include "ranch/pedigree.h"
#include "ranch/ranch.h"
#include "state/prices.h"

#include <set>

using namespace PubF;
using namespace BreedF;

namespace {

// The list's rules need no server.
struct StudRows : testing::Test {
    StudRows() { ClearBornHorseList(); }
    ~StudRows() override { ClearBornHorseList(); }
    // Role 0: a foal.
    int add(int id, int role) {
        PushBornHorseList();
        const int row = gBHO_ID.size() - 1;
        gBHO_ID[row] = id;
        gBHO_HOR_ID[row] = role ? 10'000'000'000'000 + id : 0;
        gBHO_Born[row] = role;
        return row;
    }
    static std::int64_t idAt(int row) { return row > 0 ? gBHO_ID[row] : 0; }
    static std::vector<std::int64_t> selected() {
        return {idAt(gSelectFHorseArrNo), idAt(gSelectMHorseArrNo), idAt(gSelectNewHorseArrNo)};
    }
    static void remove(int id) {
        int row = 1;
        while (gBHO_ID[row] != id) ++row;
        DeleteBornHorseList(row);
    }
};

TEST_F(StudRows, SelectionsStayWithTheirLumars) {
    for (int id = 1; id <= 9; ++id) add(id, id % 3);             // 1, 4, 7 dams; 2, 5, 8 sires; 3, 6, 9 foals
    gSelectFHorseArrNo = 5;
    gSelectMHorseArrNo = 7;
    gSelectNewHorseArrNo = 9;
    UpdateSelectHorseArrNo();
    remove(1);
    remove(2);
    EXPECT_EQ(selected(), (std::vector<std::int64_t>{5, 7, 9}));
    remove(9);                                                   // the last one: the one before has it
    remove(5);                                                   // the last one left before another
    EXPECT_EQ(selected(), (std::vector<std::int64_t>{8, 7, 6}));
    remove(3);
    remove(6);
    EXPECT_EQ(selected(), (std::vector<std::int64_t>{8, 7, 0}));
    EXPECT_EQ(gNoofFHorse, 1);
    EXPECT_EQ(gNoofMHorse, 2);
    EXPECT_EQ(gNoofNewHorse, 0);
    gBHO_Born[gSelectMHorseArrNo] = 3;                           // nobody knows this role
    UpdateSelectHorseArrNo();
    EXPECT_EQ(selected(), (std::vector<std::int64_t>{8, 4, 0}));
}

TEST_F(StudRows, ARecordTellsNameAndStrongSkills) {
    const int row = add(7, 1);
    gBHO_Name[row] = "Wind~Rose";
    gBHO_HHC_Name[row] = "桜花";
    gBHO_HHC_No[row] = 17;
    gBHO_Region[row] = 3;
    gBHO_Grade[row] = 8;
    gBHO_GradePer[row] = 6;
    gBHO_Skill1[row] = 50;
    gBHO_Skill2[row] = 49;
    gBHO_Skill3[row] = 80;
    gBHO_Skill10[row] = 50;
    const BreedInfoF::Ancestor kin = BreedInfoF::readRecord(BreedInfoF::getBornDetail(row));
    EXPECT_EQ(kin.id, gBHO_HOR_ID[row]);
    EXPECT_EQ(kin.name, "Wind Rose");
    EXPECT_EQ(kin.characterName, "桜花");
    EXPECT_EQ(kin.region * 1000 + kin.grade * 10 + kin.cardClass, 3086);
    EXPECT_EQ(kin.skills, (std::vector<int>{1, 3, 10}));
    EXPECT_EQ(BreedInfoF::readRecord("7~" + gStrToUTF8("風") + "~1~~1~5~5~999~").name, "風");
}

TEST_F(StudRows, TheEstimateWeighsBothParentsAndTheirFamilies) {
    const int sire = add(1, 2), dam = add(2, 1);
    UpdateSelectHorseArrNo();
    const auto parent = [](int row, int grade, int actual, int age, int international, int g1, int births) {
        gBHO_Grade[row] = grade;
        gBHO_ActualGrade[row] = actual;
        gBHO_Age[row] = age;
        gBHO_INT[row] = international;
        gBHO_G1[row] = g1;
        gBHO_NoofBornGen[row] = births;
    };
    parent(sire, 6, 6, 4, 5, 7, 0);
    parent(dam, 6, 6, 4, 5, 7, 0);
    EXPECT_FLOAT_EQ(getBreedPer(), 50);
    parent(sire, 6, 6, 5, 3, 4, 0);
    parent(dam, 5, 5, 4, 5, 0, 0);
    EXPECT_FLOAT_EQ(getBreedPer(), 31.4f);
    gBHO_NoofBornGen[sire] = 510;                                // a point less
    EXPECT_FLOAT_EQ(getBreedPer(), 31.1f);

    // Their parents: father and mother of each, by id and region.
    using namespace BreedInfoF;
    tables::clear(pedigrees);
    const auto family = [](Side& side, int father, int fatherRegion, int mother, int motherRegion) {
        side.ArrNo = tables::push(pedigrees);
        const auto record = [](int id, int region) { return CStr(id) + "~A~1~A~" + CStr(region) + "~5~5~0~"; };
        gBreedInfo_Father[side.ArrNo] = record(father, fatherRegion);
        gBreedInfo_Mother[side.ArrNo] = record(mother, motherRegion);
    };
    gBHO_NoofBornGen[sire] = gBHO_NoofBornGen[dam] = 1;
    family(gBreedInfo_Side1, 11, 1, 12, 2);
    family(gBreedInfo_Side2, 13, 3, 14, 4);
    EXPECT_FLOAT_EQ(getBreedPer(), 36.4f);
    family(gBreedInfo_Side2, 13, 3, 14, 1);
    EXPECT_FLOAT_EQ(getBreedPer(), 33.4f);
    family(gBreedInfo_Side2, 13, 0, 14, 4);                      // one from nowhere
    EXPECT_FLOAT_EQ(getBreedPer(), 31.4f);
    family(gBreedInfo_Side2, 11, 3, 14, 4);                      // one father
    EXPECT_FLOAT_EQ(getBreedPer(), 0);
    tables::clear(pedigrees);
}

struct StudFarm : InHub {
    void openFarm() {
        gShowBornFHorseList = gShowBornMHorseList = gShowBornNewHorseList = false;   // as after a start
        open("Breed");
        ASSERT_TRUE(game->waitForScene("Breed"));
        ASSERT_TRUE(idle());
    }
    // One of the three lists, alone or with another.
    void show(std::string_view list) {
        const std::string button = "Lang/btn_breed_" + std::string(list);
        ASSERT_TRUE(idle());
        if (!game->shows(button + "_on_eng")) {
            ASSERT_TRUE(tap(button + "_off_eng"));
        }
        game->frames(3);
    }
    void tapRow(int row) {
        ASSERT_TRUE(idle());
        game->tap(engine::Vec2{300, 132 + 30 + 60 * float(row - 1)});
        game->frames(3);
    }
    // A button of the box that has just opened.
    void choose(std::string_view button) {
        game->wait(700);
        ASSERT_TRUE(tap(button));
    }
    void openPair() {
        show("sires");
        show("dams");
        ASSERT_TRUE(tap("Lang/btn_breed_match_eng"));
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_breed_pair_off_eng"); }));
    }
    void breed(std::string_view payment) {
        ASSERT_TRUE(tap("Lang/btn_breed_pair_off_eng"));
        ASSERT_TRUE(tap("Lang/btn_breed_born_eng"));
        choose(payment);
    }
    static std::multiset<std::string> names() {
        std::multiset<std::string> all;
        for (int row = 1; row < gBHO_ID.size(); ++row) all.insert(gBHO_Name[row]);
        return all;
    }
    void sameAsServer() {
        matchesLedger();
        EXPECT_EQ(holds("gold"), gGold);
        EXPECT_EQ(holds("stud"), gBHO_ID.size() - 1);
        EXPECT_EQ(holds("stud"), gBornHorse);
        EXPECT_EQ(holds("stud-spaces"), gMaxBornHorse);
    }
};

// Each booking loses its first two replies on the way.
TEST_F(StudFarm, AFoalIsBornGrowsUpAndJoinsTheStable) {
    openFarm();
    EXPECT_EQ(gNoofFHorse * 100 + gNoofMHorse * 10 + gNoofNewHorse, 222);
    for (const char* code : {"C04", "C06", "C07", "C08", "B14", "B16"}) server.command(std::string(code) + " damaged times 2");
    const std::int64_t coin = gCoin, gold = gGold;
    openPair();
    breed("Pub/icon_gi");
    ASSERT_TRUE(game->waitFor([] { return gBHO_ID.size() == 8 && !NetProcessF::gNetProcessStart; }));
    game->wait(2000);
    EXPECT_FALSE(game->shows("Lang/btn_breed_foals_on_eng")) << "the birth plays alone";
    game->tap(engine::Vec2{900, 500});
    game->wait(300);
    EXPECT_EQ(gSelectNewHorseArrNo, 7);
    EXPECT_EQ(gUserFood[8], holds("cards"));
    EXPECT_EQ(gUserFood[8], 10);
    const std::set<int> characters{gBHO_HHC_No[gSelectFHorseArrNo], gBHO_HHC_No[gSelectMHorseArrNo]};
    EXPECT_TRUE(characters.contains(gBHO_HHC_No[7]));

    ASSERT_TRUE(tap("transportation_plane"));                    // the last row's
    choose("Pub/icon_gem");
    read("Born_BornHorseSpeedUpAgeFinish");
    const std::string name = gBHO_Name[7];
    ASSERT_TRUE(tap("transportation_plane"));
    choose("Pub/btn_yellow1");
    choose("Pub/btn_yellow1");                                   // without a region
    read("Born_NoSelectRegion");
    ASSERT_TRUE(tap('"' + TxtF::Map_Region[1] + '"'));           // beside the flag: nothing
    game->tap(engine::Vec2{500, 500});
    game->frames(3);
    choose("Pub/btn_yellow1");
    read("Ranch_HorseToRaceFinish");
    const int lumar = gHORID.size() - 1;
    EXPECT_EQ(gHORName[lumar], name);
    EXPECT_EQ(gHORGradePer[lumar], 5);
    EXPECT_TRUE(characters.contains(gHORPicNo[lumar]));

    ASSERT_TRUE(tap("btn_pasture_add"));
    choose("Pub/btn_yellow1");
    read("Breed_AddSpaceFinish", {15});
    show("sires");
    const int most = gBHO_NoofMaxBorn[gSelectFHorseArrNo];
    ASSERT_TRUE(tap("Breed/btn_births"));                        // the last row's, who is selected with it
    choose("Pub/btn_yellow1");
    read("Born_NoofMaxBornFinish", {most + 10});
    const std::int64_t retired = gBHO_ID[gSelectFHorseArrNo];
    ASSERT_TRUE(tap("Lang/btn_breed_retire_eng"));
    choose("Pub/btn_yellow1");
    ASSERT_TRUE(game->waitFor([] { return gBHO_ID.size() == 6; }));
    ASSERT_TRUE(idle());
    for (int row = 1; row < gBHO_ID.size(); ++row) EXPECT_NE(gBHO_ID[row], retired);
    EXPECT_EQ(gCoin, coin - gSpeedUpAgeCoin);
    EXPECT_EQ(gGold, gold - gRanchAddBornSpaceGold - gAddMaxBornGold);
    sameAsServer();

    const std::multiset<std::string> left = names();
    server.restart();
    openAgain();
    openFarm();
    EXPECT_EQ(names(), left);
    sameAsServer();
    openPair();                                                  // the cards of before are still there
    breed("Pub/icon_gi");
    ASSERT_TRUE(game->waitFor([] { return gBHO_ID.size() == 7 && !NetProcessF::gNetProcessStart; }));
    EXPECT_EQ(gUserFood[8], 0);
    sameAsServer();
}

// Nobody answered whether the birth was booked, and the player has given up asking.
TEST_F(StudFarm, AFoalOfABrokenConnectionIsThereNextTime) {
    openFarm();
    server.command("C04 damaged times 3");
    openPair();
    breed("Pub/icon_gi");
    ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
    ASSERT_TRUE(tap('"' + TxtF::But_Cancel + '"'));
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(idle());
    game->key("escape");
    ASSERT_TRUE(game->waitForScene("MainScr"));
    openFarm();
    EXPECT_EQ(gBHO_ID.size(), 8);
    sameAsServer();
}

TEST_F(StudFarm, AFoalMayGrowUpInAnotherRegionThatIsOpen) {
    openRegion(3);
    openFarm();
    show("foals");
    tapRow(1);
    const std::string name = gBHO_Name[gSelectNewHorseArrNo];
    const std::int64_t foal = gBHO_ID[gSelectNewHorseArrNo];
    const int lumars = gHORID.size();
    game->tap(engine::Vec2{690, 162});                           // her way to the stable
    choose("Pub/btn_yellow1");
    const auto flag = [](int region) { return engine::Vec2{270 + 230 * float(region), 500}; };
    game->wait(700);
    game->tap(flag(2));
    game->frames(3);
    ASSERT_TRUE(tap("Pub/btn_yellow1"));
    read("RanchTransfer_UserHavenotRanch", {TxtF::Map_Region[2]});
    game->tap(flag(3));
    game->frames(3);
    ASSERT_TRUE(tap("Pub/btn_yellow1"));
    read("Ranch_HorseToRaceFinish");
    EXPECT_EQ(gHORID.size(), lumars);
    for (int row = 1; row < gBHO_ID.size(); ++row) EXPECT_NE(gBHO_ID[row], foal);
    sameAsServer();
    MapF::gSelectRegion = 3;
    run("U17");
    ASSERT_TRUE(game->waitForScene("MainScr"));
    open("Ranch");
    ASSERT_TRUE(game->waitForScene("Ranch"));
    ASSERT_EQ(RanchF::gRanchID.size(), 2);
    EXPECT_EQ(RanchF::gRanchName[1], name);
}

// Each list fits on no page: nobody comes twice, and one that doesn't go on ends.
TEST_F(StudFarm, AListThatStandsStillEndsAndBeginsAnew) {
    server.command("C03 field 2 2");
    open("Breed");
    ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
    ASSERT_TRUE(tap('"' + TxtF::But_Cancel + '"'));
    ASSERT_TRUE(idle());
    server.command("behave");
    for (int times = 0; times < 2; ++times) {
        openFarm();
        EXPECT_EQ(std::set<std::int64_t>(&gBHO_ID[1], &gBHO_ID[6] + 1).size(), 6u);
        EXPECT_EQ(gBHO_ID.size(), 7);
        game->key("escape");
        ASSERT_TRUE(game->waitForScene("MainScr"));
        gNewBornHorse = 1;                                       // a new foal: the list is loaded anew
    }
}

TEST_F(StudFarm, PedigreesAreAskedForOnce) {
    openFarm();
    show("sires");
    requests();
    ASSERT_TRUE(tap("Lang/btn_breed_pedigree_eng"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_breed_skills_off_eng") && BreedInfoF::gShowBreedInfo; }));
    game->wait(800);
    ASSERT_TRUE(tap("Lang/btn_breed_skills_off_eng"));           // the panel's: it opens on the tree again
    ASSERT_TRUE(tap("Pub/btn_close"));
    show("dams");
    ASSERT_TRUE(tap("Lang/btn_breed_match_eng"));                // his is known, hers isn't
    ASSERT_TRUE(game->waitFor([] { return BreedInfoF::gShowBreedInfo; }));
    EXPECT_EQ(codes(), (std::vector<std::string>{"B12", "B12"}));
    game->wait(800);
    const std::string& herFather = BreedInfoF::gBreedInfo_Father[BreedInfoF::gBreedInfo_Side2.ArrNo];
    EXPECT_TRUE(game->shows('"' + BreedInfoF::readRecord(herFather).name + '"'));
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(tap("Lang/btn_breed_match_eng"));
    game->wait(800);
    ASSERT_TRUE(tap("Pub/btn_close"));
    EXPECT_EQ(requests(), "");

    // A foal's parents are the real ones.
    show("foals");
    ASSERT_TRUE(tap("Lang/btn_breed_pedigree_eng"));
    ASSERT_TRUE(game->waitFor([] { return BreedInfoF::gShowBreedInfo; }));
    const int row = BreedInfoF::gBreedInfo_Side1.ArrNo;
    const auto breeds = [](const std::string& record) {
        for (int each = 1; each < gBHO_ID.size(); ++each) {
            if (gBHO_HOR_ID[each] != 0 && gBHO_HOR_ID[each] == BreedInfoF::readRecord(record).id) return int(gBHO_Born[each]);
        }
        return 0;
    };
    EXPECT_EQ(breeds(BreedInfoF::gBreedInfo_Father[row]), 2);
    EXPECT_EQ(breeds(BreedInfoF::gBreedInfo_Mother[row]), 1);
    game->wait(800);
    ASSERT_TRUE(tap("Pub/btn_close"));

    // One whom nobody knows.
    requests();
    server.command("B12 empty");
    tapRow(gBHO_ID[gSelectNewHorseArrNo] == gBHO_ID[5] ? 2 : 1);
    ASSERT_TRUE(tap("Lang/btn_breed_pedigree_eng"));
    read("Breed_NotFound");
    EXPECT_EQ(codes(), std::vector<std::string>{"B12"});
    EXPECT_FALSE(BreedInfoF::gShowBreedInfo);
}

TEST_F(StudFarm, WhoHasWonAGIRaceMayBreed) {
    const auto select = [](bool worthy) {
        for (int row = 1; row < gHORID.size(); ++row) {
            if ((gHORG1[row] > 0) == worthy && gHORRegisterRaceCount[row] == 0) MainScrF::gSelectHorseNo = row;
        }
        return gHORName[MainScrF::gSelectHorseNo];
    };
    for (const char* code : {"H03", "H04", "H07"}) server.command(std::string(code) + " damaged times 2");
    select(false);
    open("H07");
    choose("Pub/btn_yellow1");
    read("Breed_Win1G1ToBorn2");
    std::string name = select(true);
    open("H07");
    choose("Pub/btn_yellow1");
    read("Horse_SendToBreedFinish", {name});
    name = select(true);
    const int wins = gHORG1[MainScrF::gSelectHorseNo];
    open("H03");
    choose("Pub/btn_yellow1");
    read("HorseRetire_Return", {wins});
    EXPECT_EQ(gUserFood[8], 20 + wins);
    EXPECT_EQ(holds("cards"), 20 + wins);
    open("H04");
    choose("Pub/btn_yellow1");
    read("Horse_AddSpaceFinish", {gURG_MaxHorse + 10});
    matchesLedger();
    openFarm();
    EXPECT_EQ(gNoofFHorse, 3);                                   // by turns, and the last one was a dam
    sameAsServer();
}

// A foal who is given away arrives at the other player, who plays in the same run and sees nothing else of the first.
TEST_F(StudFarm, AGiftArrivesAndNothingElse) {
    openFarm();
    show("foals");
    server.command("C09 damaged times 2");
    const std::int64_t coin = gCoin;
    const std::string gift = gBHO_Name[gBHO_ID.size() - 1];
    ASSERT_TRUE(tap("Breed/btn_give"));                          // the last row's
    game->wait(700);
    EXPECT_NE(game->list().find(gift, game->list().find("Pub/popup_bank")), std::string::npos) << "whom the box is about";
    give("123456789");
    choose("Pub/btn_yellow1");                                   // transfers have to be opened; the receiver's id stays
    ASSERT_TRUE(game->waitFor([] { return gUSR_TransferHorse == 1; }));
    answer("Pub/btn_close");
    game->wait(700);
    game->tap(engine::Vec2{1290, 740});
    read("RanchTransfer_Finish2", {"Old Friend"});
    EXPECT_EQ(gBHO_ID.size(), 6);
    EXPECT_EQ(gCoin, coin - gTransferBornHorseCoin);
    sameAsServer();
    const std::set<std::int64_t> first(&gBHO_ID[1], &gBHO_ID[5] + 1);

    playAsOldFriend();
    EXPECT_EQ(gNewBornHorse, 1);
    openFarm();
    EXPECT_EQ(gBHO_ID.size(), 8);
    for (int row = 1; row < gBHO_ID.size(); ++row) EXPECT_FALSE(first.contains(gBHO_ID[row]));
    EXPECT_TRUE(names().contains(gift));
    sameAsServer();
}

// Whatever a request is refused for, the game goes on.
TEST_F(StudFarm, NoRefusalHoldsThePlayer) {
    openFarm();
    const std::multiset<std::string> all = names();
    const struct { const char* code; std::vector<const char*> reasons; } refusals[] = {
        {"B12", {"1"}}, {"B14", {"1"}}, {"B16", {"1", "2"}}, {"C04", {"1", "3", "6", "7", "8", "9", "10"}},
        {"C06", {"1", "2", "3"}}, {"C07", {"1", "2"}}, {"C08", {"1"}}, {"C09", {"3", "5", "6", "7", "9"}},
        {"H03", {"1"}}, {"H04", {"2"}}, {"H07", {"1", "2", "3", "4", "5", "6", "8"}}};
    gSelectHorseNo = gSelectAddMaxBornArrNo = gSelectFHorseArrNo;
    gSelectRegion = 1;
    RanchF::gTransferToUserID = "123456789";
    for (const auto& [code, reasons] : refusals) {
        for (const char* reason : reasons) {
            server.command(std::string(code) + " refuse " + reason + " times 1");
            ASSERT_TRUE(run(code));
            game->wait(700);
            if (MsgBoxF::gShowMsgBox) answer("Pub/btn_close");
            ASSERT_TRUE(idle()) << code << " refused for " << reason << "\n" << game->list();
            EXPECT_EQ(names(), all) << code;
        }
    }
    openPair();
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("Pub/btn_back"));
    ASSERT_TRUE(game->waitForScene("MainScr"));
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("Lang/btn_recruit_eng"));
    ASSERT_TRUE(game->waitForScene("BuyHorse"));
}

}  // namespace
