// What makes a stable grow, played against the local server: recruitment, advancement, decomposition, workshop, outfits.
#include "gui/model.h"
#include "hub/hub.h"
#include "in_hub.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "shop/panels.h"
#include "stable/advancement.h"
#include "stable/decomposition.h"
#include "stable/list.h"
#include "stable/outfit.h"
#include "stable/picker.h"
#include "stable/recruitment.h"
#include "stable/workshop.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <set>
#include <unistd.h>

using namespace PubF;
using HorseListF::materialCount;

namespace {

// The rules need no server: a roster made by hand.
struct Rules : testing::Test {
    Rules() {
        MainScrF::ClearHorseInfo();
        gGirlUp_NeedSameHorse[7] = gGirlUp_NeedSameRegion5Star[5] = gGirlUp_NeedSameRegion5Star[7] = 1;
        gGirlUp_NeedSameRegion4Star[4] = 2;
    }
    int add(int character, int grade, int advanced = 0, int region = 1, int cardClass = 5) {
        MainScrF::PushHorseInfo();
        const int row = gHORID.size() - 1;
        gHORID[row] = 100 + row;
        gHORRegion[row] = region;
        gHORHHCNo[row] = character;
        gHORGrade[row] = grade;
        gHORUp[row] = advanced;
        gHORGradePer[row] = cardClass;
        gHORNew[row] = 2;
        MainScrF::renewGradeKey(row);
        return row;
    }
};

TEST_F(Rules, MaterialsAreThoseThatThePickerOffers) {
    const int target = add(1, 7, 2);
    add(1, 5);                                         // the same character, and five stars
    add(1, 3);                                         // the same character only
    add(2, 6, 0);                                      // six stars without an advancement: five
    add(2, 6, 1);                                      // six
    add(2, 5, 0, 2);                                   // another region
    EXPECT_EQ(HorseListF::getGirlUpValue(target), 1);
    EXPECT_EQ(materialCount(HorseListF::SameHorse).found, 2);
    EXPECT_EQ(materialCount(HorseListF::FiveStar).found, 2);

    const int fourStar = add(9, 4, 0, 3, 4);
    add(9, 3, 0, 3, 4);
    add(8, 4, 0, 3, 4);
    EXPECT_EQ(HorseListF::getGirlUpValue(fourStar), 2);          // a three-star one is none
    EXPECT_EQ(materialCount(HorseListF::FourStar).found, 1);
    gHORTick[1] = HorseListF::FourStar;
    EXPECT_EQ(HorseListF::getGirlUpValue(add(3, 12)), 3);
    EXPECT_EQ(gHORTick[1], 0);
}

TEST_F(Rules, ASortKeepsTheSelectedLumarAndHerNeeds) {
    for (int character = 1; character <= 8; ++character) add(character, 3 + character % 5, 0, 1, character % 2 ? 5 : 4);
    const int fiveStar = add(20, 5);
    MainScrF::gSelectHorseNo = fiveStar;
    const std::int64_t id = gHORID[fiveStar];
    for (const int type : {1, 2, 3}) {
        HorseListF::SortHorseList(type);
        EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], id) << type;
        EXPECT_EQ(HorseListF::gNeedStar5SameRegion, 1) << type;
        EXPECT_EQ(HorseListF::gNeedStar4SameRegion, 0) << type;
    }
}

struct Stable : InHub {
    // All that recruiting, advancing and dressing changes, by id.
    static std::map<std::int64_t, std::string> roster() {
        std::map<std::int64_t, std::string> lumars;
        for (int row = 1; row < gHORID.size(); ++row) {
            std::string& text = lumars[gHORID[row]] = gHORName[row] + " " + CStr(gHORLevel[row]);
            for (const List<int>* column : {&gHORRegion, &gHORPicNo, &gHORGrade, &gHORUp, &gHORGradePer, &gHORMaxValue, &gHORHair,
                                            &gHORHBColor}) {
                text += " " + CStr((*column)[row]);
            }
        }
        return lumars;
    }
    void recruit(const char* rarities, const char* button, bool skip = true) {
        server.command(std::string("recruits ") + rarities);
        ASSERT_TRUE(tap("Lang/btn_recruit_eng"));
        ASSERT_TRUE(game->waitForScene("BuyHorse"));
        ASSERT_TRUE(idle());
        game->wait(900);
        if (game->shows("BuyHorse/base_skipAnimation_tick") != skip) {
            ASSERT_TRUE(tap("BuyHorse/base_skipAnimation"));
        }
        ASSERT_TRUE(tap(button));
        ASSERT_TRUE(game->waitFor([] { return BuyHorseF::gBuyHorseScreen == 1; }));
    }
    void home() {
        game->wait(700);
        ASSERT_TRUE(idle());
        ASSERT_TRUE(tap("Pub/btn_back"));
        ASSERT_TRUE(game->waitForScene("MainScr"));
        game->wait(2500);                                        // the hub asks for its news
        ASSERT_TRUE(idle());
    }
    void tapCard(int row) { game->tap(engine::Vec2{ButHORSelect[row].shown().x + 100, ButHORSelect[row].shown().y + 60}); }
};

TEST_F(Stable, EveryRecruitmentsStageIsPaintedBeforeItIsChosen) {
    ASSERT_TRUE(tap("Lang/btn_recruit_eng"));
    ASSERT_TRUE(game->waitForScene("BuyHorse"));
    ASSERT_TRUE(idle());
    engine::setUnattended(false);
    game->frames(2);
    engine::finishTextures();
    for (const char* stage : {"BuyHorse/stage_1", "BuyHorse/stage_2", "BuyHorse/stage_3"}) {
        EXPECT_TRUE(engine::prepare(engine::loadTexture(stage))) << stage;
    }
}

TEST_F(Stable, TenRecruitsAreTenAlsoWhenTheAnswerIsLostTwice) {
    const std::int64_t selected = gHORID[MainScrF::gSelectHorseNo];
    server.command("B02 damaged times 2");
    recruit("R R R R R R R N N N", "BuyHorse/btn_Normal_orange");
    EXPECT_EQ(gUserItem[8], 0);
    EXPECT_EQ(gHORID.size() - 1, 24 + 7);
    EXPECT_EQ(BuyHorseF::gBuyHorse_Name.size() - 1, 10);
    EXPECT_EQ(BuyHorseF::gBuyHorse_SortNo[10], 10);
    EXPECT_EQ(std::set<int>(&BuyHorseF::gBuyHorse_SortNo[1], &BuyHorseF::gBuyHorse_SortNo[10] + 1).size(), 10u);
    EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], selected);       // who can't train doesn't take her place
    matchesLedger();

    game->frames(3);
    game->tap(engine::Vec2{900, 500});                           // a double tap's second half
    game->wait(600);
    EXPECT_TRUE(BuyHorseF::gBuyhorseAnimationFinish);            // skipped: all at once
    EXPECT_EQ(BuyHorseF::gBuyHorseScreen, 1);
    game->tap(engine::Vec2{900, 500});
    ASSERT_TRUE(game->waitFor([] { return EffectF::gNewItem_Status == 2; }));
    game->wait(700);                                             // it takes no tap while it grows
    game->tap(engine::Vec2{900, 500});
    home();

    // A four-star one advances; exactly what was marked is gone.
    for (int i = 0; i < 3; ++i) {                                // three of one region
        BagF::gGirlFragment_ItemNo = 32;
        NetProcessF::raise("B19");
        ASSERT_TRUE(idle());
    }
    EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], selected);
    ASSERT_TRUE(tap("Lang/btn_training_eng"));
    ASSERT_TRUE(tap("Lang/btn_advan_off_eng"));
    game->wait(300);
    int target = 0;
    for (int row = gHORID.size() - 1; row > 0; --row) {
        if (gHORGrade[row] == 4 && gHORValidUp[row] == 1 && !ButHORSelect[row].hidden()) target = row;
    }
    ASSERT_GT(target, 0);
    tapCard(target);
    const std::int64_t id = gHORID[target];
    ASSERT_TRUE(tap("HorseList/itemicon_bg"));
    ASSERT_TRUE(game->waitFor([] { return SelectGirlF::gShowSelectGirl; }));
    game->wait(900);
    std::set<std::int64_t> marked;
    for (int row = 1; row < gHORID.size() && marked.size() < 2; ++row) {
        if (!HorseListF::isMaterial(row, MainScrF::rosterRow(id), HorseListF::FourStar)) continue;
        tapCard(row);
        game->wait(100);
        marked.insert(gHORID[row]);
    }
    EXPECT_EQ(HorseListF::gSelectStar4SameRegion, 2);
    ASSERT_TRUE(tap("Pub/btn_selectok"));
    game->wait(300);
    const int before = gHORID.size();
    ASSERT_TRUE(tap("Lang/btn_Synthesize_eng"));
    ASSERT_TRUE(game->waitFor([&] { return gHORID.size() == before - 2; }));
    for (const std::int64_t gone : marked) EXPECT_EQ(MainScrF::rosterRow(gone), 0);
    EXPECT_EQ(gHORGrade[MainScrF::rosterRow(id)], 5);
    EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], selected);

    // The lowest are decomposed. The player's choice stays through all of it, and the hub shows what she needs.
    game->wait(900);
    ASSERT_TRUE(tap("Pub/btn_close"));                           // of the good news
    ASSERT_TRUE(tap("Lang/btn_decom_off_eng"));
    ASSERT_TRUE(tap("Lang/btn_decomposition_in_eng"));
    const int all = gHORID.size();
    ASSERT_TRUE(tap("Lang/btn_decomposition_eng"));
    ASSERT_TRUE(game->waitFor([&] { return gHORID.size() < all && EffectF::gNewItem_Status == 2; }));
    game->wait(700);
    game->tap(engine::Vec2{900, 500});
    game->wait(700);
    ASSERT_TRUE(tap("Pub/btn_back"));
    ASSERT_TRUE(tap("Lang/btn_stable1_eng"));
    ASSERT_TRUE(tap("Lang/btn_inheritance_off_eng"));
    EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], selected);
    EXPECT_EQ(HorseListF::gNeedStar5SameRegion, gGirlUp_NeedSameRegion5Star[HorseListF::effectiveGrade(MainScrF::gSelectHorseNo)]);
    matchesLedger();
    const auto kept = roster();
    server.restart();
    openAgain();
    EXPECT_EQ(roster(), kept);
    matchesLedger();
}

TEST_F(Stable, QuickSelectionTakesFromTheRegionsShown) {
    ASSERT_TRUE(tap("Lang/btn_training_eng"));
    ASSERT_TRUE(tap("Lang/btn_decom_off_eng"));
    for (int row = 1; row < gHORID.size(); ++row) {              // the first ten live elsewhere
        gHORRegion[row] = row > 10 ? 1 : 2;
        gHORGradePer[row] = 4;
        gHORGrade[row] = row == 12 ? 5 : 4;
    }
    HorseListF::showRegion(1);
    ASSERT_TRUE(tap("Lang/btn_decomposition_in_eng"));
    HorseListF::showRegion(0);
    EXPECT_EQ(HorseListF::gNoofHighLight, 9);
    EXPECT_TRUE(gHORHighLight[11]);
    EXPECT_FALSE(gHORHighLight[12]) << "she has advanced";
}

TEST_F(Stable, AnSRHoldsTheOthersUntilHerRevealHasEnded) {
    recruit("SR N N N N N N N N N", "BuyHorse/btn_Normal_orange", false);
    int frames = 0;
    while (!game->shows("Pub/card_bg") && ++frames < 400) game->frame();
    EXPECT_NEAR(frames, 180, 12);                                // the animation's three seconds
    game->tap(engine::Vec2{900, 500});
    ASSERT_TRUE(game->waitFor([] { return EffectF::gNewHorse_Status != 0; }));
    const int held = BuyHorseF::gBuyHorse_SortNo[10];            // she is the last of the reply, and so the last card
    EXPECT_EQ(BuyHorseF::gBuyHorse_GradePer[held], 5);
    EXPECT_FALSE(BuyHorseF::gBuyhorseAnimationFinish);
    ASSERT_TRUE(game->waitFor([] { return EffectF::gNewHorse_Status == 0; }));
    game->wait(600);
    EXPECT_TRUE(BuyHorseF::gBuyhorseAnimationFinish);
    EXPECT_EQ(BuyHorseF::gBuyHorseScreen, 1);                    // the early tap closed nothing
}

TEST_F(Stable, TheLimitedRecruitmentIsFetchedOnceAndLockedFromItsLastMinuteOn) {
    const auto asked = [&] {
        requests();
        EXPECT_TRUE(tap("Lang/btn_recruit_eng"));
        EXPECT_TRUE(game->waitForScene("BuyHorse"));
        EXPECT_TRUE(idle());
        game->frames(5);
        EXPECT_TRUE(idle());
        return std::ranges::count(codes(), "B01");
    };
    server.command("B01 refuse 1");
    EXPECT_EQ(asked(), 1);
    home();
    server.command("behave");
    EXPECT_EQ(asked(), 1);
    EXPECT_TRUE(BuyHorseF::CheckBuyHorseEventsStart());
    home();
    EXPECT_EQ(asked(), 0);
    const auto at = [](std::string date) {
        engine::clock::Date time;
        std::sscanf(date.c_str(), "%d/%d/%d %d:%d:%lf", &time.year, &time.month, &time.day, &time.hour, &time.minute, &time.second);
        engine::clock::setLocalTime(time);
    };
    at(DateToStr(StrToDate(BuyHorseF::gBHEEndDate + ":00") - 1));
    EXPECT_TRUE(BuyHorseF::CheckBuyHorseEventsStart());
    server.command("B01 refuse 1");
    requests();
    at(BuyHorseF::gBHEEndDate + ":00");
    EXPECT_FALSE(BuyHorseF::CheckBuyHorseEventsStart());
    game->frames(2);
    ASSERT_TRUE(idle());
    game->frames(5);
    EXPECT_EQ(std::ranges::count(codes(), "B01"), 1);            // the next week has other Lumars
    SoundF::playEffect(SoundF::AudCoin);
    game->tap("Lang/banner03_eng");
    game->wait(300);
    EXPECT_FALSE(game->shows("Lang/txt_LimitedGacha_eng"));
    EXPECT_EQ(engine::lastPlayedClip(), "AudCoin");
    game->tap("Lang/banner04_eng");                              // it never opens, and clicks all the same
    game->wait(300);
    EXPECT_TRUE(game->shows("Lang/txt_NormalGacha_eng"));
    EXPECT_EQ(engine::lastPlayedClip(), "AudClick");
}

TEST_F(Stable, WhatIsBoughtCombinedAndRecolouredStays) {
    ASSERT_TRUE(tap("Lang/btn_workshop_eng"));
    ASSERT_TRUE(game->waitForScene("Bag"));
    ASSERT_TRUE(idle());
    game->wait(900);
    ASSERT_TRUE(tap("ItemList/item_9"));
    ASSERT_TRUE(tap("Pub/btn_yellow1"));
    ASSERT_TRUE(game->waitFor([] { return BuyItemF::gShowBuyItem; }));
    game->wait(700);
    ASSERT_TRUE(tap("\"x 10\""));
    ASSERT_TRUE(game->waitFor([] { return gUserItem[9] == 20; }));
    EXPECT_EQ(gCoin, 150);
    game->wait(900);
    ASSERT_TRUE(tap("Pub/btn_close"));
    game->wait(300);
    ASSERT_TRUE(tap("Lang/btn_workshop2_off_eng"));
    game->wait(100);
    game->tap(engine::Vec2{1300, 300});                          // 120 four-star fragments
    game->wait(100);
    ASSERT_TRUE(tap("Lang/btn_Synthesize_eng"));
    ASSERT_TRUE(game->waitFor([] { return gUserItem[32] == 80; }));
    game->tap(engine::Vec2{900, 500});                           // too early: nobody has seen her yet
    EXPECT_TRUE(BagF::gShowStar4Horse);
    game->wait(900);
    game->tap(engine::Vec2{900, 500});
    EXPECT_FALSE(BagF::gShowStar4Horse);
    RanchAddSpaceF::Start_RanchAddSpace();
    game->wait(700);
    ASSERT_TRUE(tap("Shop/getcoin_bar2"));
    ASSERT_TRUE(game->waitFor([] { return gURG_MaxHorse == 110; }));
    game->wait(900);
    ASSERT_TRUE(tap("Pub/btn_close"));
    home();
    matchesLedger();

    ASSERT_TRUE(tap("Lang/btn_stable1_eng"));
    ASSERT_TRUE(tap("Lang/btn_clothing_off_eng"));
    ASSERT_TRUE(game->waitForScene("JockeyCloth"));
    ASSERT_TRUE(idle());
    game->wait(700);
    const int row = MainScrF::gSelectHorseNo;
    const std::int64_t id = gHORID[row];
    const int hair = gHORHair[row];
    ASSERT_TRUE(tap("GirlCloth/btn_haed_off_eng"));
    game->wait(900);
    EXPECT_FALSE(game->shows("Pub/btn_yellow2"));
    const auto worn = [row] { return ObjHead[Outfit{.Hair = gHORHair[row]}.hairStyle()].child("Head001_hair").texture(); };
    const engine::Texture hairBefore = worn();
    ASSERT_TRUE(hairBefore);
    game->tap(engine::Vec2{hair % 100 == 30 ? 1290.f : 1430.f, 360});   // colour 20, or 16 where she has that
    game->wait(100);
    const engine::Texture hairNow = worn();                      // the model wears it at once, and it is made once
    EXPECT_NE(hairNow, hairBefore);
    game->wait(500);
    EXPECT_EQ(worn(), hairNow);
    // Whoever tries a hundred colours needs no more memory than for ten.
    const auto megabytes = [] {
        long pages = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> pages >> resident;
        return resident * sysconf(_SC_PAGESIZE) / 1'000'000;
    };
    long early = 0;
    int made = 0;
    for (int choice = 1; choice <= 100; ++choice) {
        const engine::Texture last = worn();
        game->tap(engine::Vec2{choice % 2 ? 1570.f : hair % 100 == 30 ? 1290.f : 1430.f, 360});
        game->frames(2);
        made += worn() != last;
        if (choice == 10) early = megabytes();
    }
    EXPECT_EQ(made, 100);
    EXPECT_LT(megabytes(), early + 60) << early;                          // one composition takes 5
    EXPECT_NE(JockeyClothF::gSend_Hair, hair);
    EXPECT_EQ(JockeyClothF::gSend_Hair / 100, hair / 100);       // the style stays
    ASSERT_TRUE(tap("Pub/btn_yellow2"));
    game->wait(900);
    ASSERT_TRUE(tap("\"Confirm\""));
    ASSERT_TRUE(game->waitFor([&] { return gHORHair[row] == JockeyClothF::gSend_Hair; }));
    EXPECT_EQ(gCoin, 49);
    game->frames(2);
    EXPECT_FALSE(game->shows("Pub/btn_yellow2"));

    const int changed = JockeyClothF::gSend_Hair;

    // Another Lumar begins with her first colour, also when she was chosen in the list.
    const auto chosenColor = [&] { return game->find("GirlCloth/color_selected")->rect.y; };
    const float firstColor = chosenColor();
    ASSERT_TRUE(idle());
    game->tap(engine::Vec2{1140, 520});
    game->frames(2);
    EXPECT_GT(chosenColor(), firstColor);
    ASSERT_TRUE(tap("Pub/horse_sequence_panel"));
    game->wait(900);
    tapCard(row == 1 ? 2 : 1);
    game->wait(1500);
    EXPECT_NE(MainScrF::gSelectHorseNo, row);
    EXPECT_EQ(chosenColor(), firstColor);

    server.restart();
    openAgain();
    EXPECT_EQ(gHORHair[MainScrF::rosterRow(id)], changed);
    EXPECT_EQ(gCoin, 49);
    EXPECT_FALSE(gLoadUserDefItem);                              // the outfits she came in are asked for anew
    matchesLedger();
}

TEST_F(Stable, TheWorkshopFillsAnEmptyStable) {
    MainScrF::ClearHorseInfo();
    ASSERT_TRUE(tap("Lang/btn_workshop_eng"));
    ASSERT_TRUE(game->waitForScene("Bag"));
    game->wait(900);
    game->tap("Lang/btn_workshop2_off_eng");                     // unless an earlier visit has left it open
    game->wait(100);
    game->tap(engine::Vec2{1300, 300});
    game->wait(100);
    ASSERT_TRUE(tap("Lang/btn_Synthesize_eng"));
    ASSERT_TRUE(game->waitFor([] { return BagF::gShowStar4Horse; }));
    EXPECT_EQ(gHORID.size() - 1, 1);
}

TEST_F(Stable, TheHubAdvancesTheSelectedLumarAndShowsTheChange) {
    HorseListF::SortHorseList(3);
    int row = 1;
    while (gHORGrade[row] != 5 || gHORValidUp[row] != 1) ASSERT_LT(++row, gHORID.size());
    MainScrF::gSelectHorseNo = row;
    const std::int64_t id = gHORID[row], carrots = gUserItem[6];
    ASSERT_TRUE(tap("Lang/btn_stable1_eng"));
    ASSERT_TRUE(tap("Lang/btn_inheritance_off_eng"));
    game->wait(300);
    EXPECT_EQ(HorseListF::gNeedStar5SameRegion, 1);
    ASSERT_TRUE(tap("Pub/btn_upgrade"));                         // without a material the server refuses
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowSmallMsgBox; }));
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("HorseList/itemicon_bg"));
    ASSERT_TRUE(game->waitFor([] { return SelectGirlF::gShowSelectGirl; }));
    game->wait(900);
    int material = 1;
    while (!HorseListF::isMaterial(material, MainScrF::rosterRow(id), HorseListF::FiveStar)) ++material;
    const std::int64_t used = gHORID[material];
    tapCard(material);
    game->wait(100);
    ASSERT_TRUE(tap("Pub/btn_selectok"));
    game->wait(300);
    ASSERT_TRUE(tap("Pub/btn_upgrade"));
    ASSERT_TRUE(game->waitFor([] { return MainScrF::gShowGirlDetail; }));
    EXPECT_EQ(gHORID[MainScrF::gSelectHorseNo], id);
    EXPECT_EQ(gHORGrade[MainScrF::gSelectHorseNo], 6);
    EXPECT_EQ(MainScrF::rosterRow(used), 0);
    EXPECT_GT(gHORSortGrade[1], gHORSortGrade[gHORID.size() - 1]);   // the arrows go from the strongest on
    EXPECT_EQ(gUserItem[6], carrots - 10);
    EXPECT_EQ(HorseListF::gNeedStar5SameRegion, 2);              // what the next star takes
    matchesLedger();

    // Carrots are sold for stars that she can still reach. At the last one nothing is offered, and the screen tells why.
    game->wait(900);
    ASSERT_TRUE(tap("Pub/btn_close"));
    game->wait(900);
    gUserItem[6] = 0;
    const int& selected = MainScrF::gSelectHorseNo;
    constexpr struct {
        int cardClass, last;
        const char* reason;
    } ends[] = {{5, 9, "\"can only be upgraded to\""}, {6, 10, "\"currently open up to\""}};
    for (const auto& [cardClass, last, reason] : ends) {
        gHORGradePer[selected] = cardClass;
        for (const int stars : {last - 1, last}) {
            SCOPED_TRACE(stars);
            gHORGrade[selected] = stars;
            HorseListF::SortHorseList(1);
            ASSERT_TRUE(idle());
            game->wait(300);
            EXPECT_EQ(gHORValidUp[selected] == 3, stars == last);
            EXPECT_EQ(game->shows("Pub/btn_upgrade"), stars < last);
            EXPECT_EQ(game->shows(reason), stars == last);
            if (stars == last) continue;
            ASSERT_TRUE(tap("Pub/btn_upgrade"));
            game->wait(300);
            EXPECT_TRUE(BuyItemF::gShowBuyItem);
            ClearSystemProcess();
        }
    }
}

// The picker lies over the stable's list, and both draw the same Lumars.
TEST_F(Stable, ATapTakesTheMaterialThatStandsThere) {
    MainScrF::ClearHorseInfo();
    constexpr int lumars = 33;
    for (int row = 1; row <= lumars; ++row) {
        MainScrF::PushHorseInfo();
        gHORID[row] = gHORHHCNo[row] = row;
        gHORRegion[row] = 1;
        gHORGradePer[row] = gHORGrade[row] = 4;
        MainScrF::renewGradeKey(row);
    }
    HorseListF::Start_HorseList(HorseListF::ForTraining);
    game->wait(700);
    ASSERT_TRUE(tap("Lang/btn_advan_off_eng"));
    game->wait(300);
    tapCard(1);
    ASSERT_TRUE(tap("HorseList/itemicon_bg"));
    game->wait(900);
    for (int i = 0; i < 5; ++i) game->drag({960, 690}, {960, 290}, 1000);
    game->wait(300);
    for (const int row : {lumars, lumars - 1}) {
        tapCard(row);
        EXPECT_EQ(gHORTick[row], HorseListF::FourStar) << row;
    }
    EXPECT_EQ(HorseListF::gSelectStar4SameRegion, 2);
}

// Each list shows whom it should, and draws no more cards than can be seen.
TEST_F(Stable, ListsOfAnySize) {
    const auto cards = [&] {
        const std::string drawn = game->list();
        int count = 0;
        for (auto at = drawn.find("Pub/card_bg "); at != drawn.npos; at = drawn.find("Pub/card_bg ", at + 1)) ++count;
        return count;
    };
    constexpr struct {
        int lumars, list, tab;
    } cases[] = {{0, 0, 0}, {1, 1, 1}, {9, 9, 6}, {10, 10, 6}, {500, 18, 6}};
    for (const auto& each : cases) {
        MainScrF::ClearHorseInfo();
        for (int i = 0; i < each.lumars; ++i) {
            MainScrF::PushHorseInfo();
            const int row = gHORID.size() - 1;
            gHORID[row] = row;
            gHORRegion[row] = 1 + i % 5;
            gHORGradePer[row] = gHORGrade[row] = 5;
            gHORHHCNo[row] = i;
            MainScrF::renewGradeKey(row);
        }
        HorseListF::Start_HorseList(HorseListF::ForTraining);
        game->frames(2);
        EXPECT_TRUE(game->shows("\"" + std::to_string(each.lumars) + "/100\"")) << each.lumars;
        EXPECT_EQ(cards(), each.list) << each.lumars;
        game->wait(700);
        ASSERT_TRUE(tap("Lang/btn_decom_off_eng"));
        game->frames(2);
        EXPECT_EQ(cards(), each.tab) << each.lumars;
        if (each.lumars > 1) {                                   // who goes out of sight isn't picked any more
            tapCard(1);
            EXPECT_EQ(HorseListF::gNoofHighLight, 1);
            for (const char* filter : {"HorseList/icon_flag_all_on", "HorseList/icon_flag_all_off"}) {
                ASSERT_TRUE(tap(filter));
                game->wait(400);
            }
            EXPECT_EQ(HorseListF::gNoofHighLight, 0);
        }
        ASSERT_TRUE(tap("Pub/btn_back"));
        game->frames(2);
        EXPECT_FALSE(HorseListF::gShowHorseList);
    }
}

}  // namespace
