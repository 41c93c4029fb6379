// The shop, rewards, missions and the daily gift, played against the local server.
#include "engine/clock.h"
#include "engine/log.h"
#include "hub/requests.h"
#include "hub/training.h"
#include "in_hub.h"
#include "mistakes.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/sound.h"
#include "shop/packages.h"
#include "shop/panels.h"
#include "shop/part_exchange.h"
#include "shop/requests.h"
#include "shop/videos.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"

#include <algorithm>
#include <iterator>
#include <utility>

using namespace PubF;
using engine::services::Advert;

namespace {

struct Shop : InHub {
    Shop() { engine::services::outcomes() = {}; }
    ~Shop() override {
        engine::services::outcomes() = {};
        engine::clock::resetLocalTime();
    }

    bool answered() {
        return game->waitFor([] { return !NetProcessF::gNetProcessStart; });
    }
    // Takes the reward that is on show, or a notice.
    void takeIt() {
        ASSERT_TRUE(answered());
        for (int taps = 0; taps < 15 && (EffectF::running() || MsgBoxF::CheckShowBox()); ++taps) {
            game->wait(1200);
            if (MsgBoxF::gShowMsgBox) MsgBoxF::CloseMsgBox();
            else game->tap(engine::Vec2{960, 1000});
            game->wait(600);
        }
        ASSERT_FALSE(EffectF::running());
    }
    // Everything that a panel or a video hides is back.
    void inputWorks() {
        ASSERT_TRUE(idle()) << game->list();
        game->wait(100);
        game->tap(engine::Vec2{700, 500});
        game->frames(3);
        EXPECT_TRUE(MsgBoxF::gShowMsgBox);             // she answers
        MsgBoxF::CloseMsgBox();
        game->frames(3);
    }
    void goOn(std::int64_t days) {
        clockAhead += 86400 * days;
        server.command("clock " + std::to_string(clockAhead));
        engine::clock::Date date = engine::clock::localTime();
        date.day += int(days);
        engine::clock::setLocalTime(date);
    }
    std::string list(const std::vector<std::string>& codes) {
        std::string text;
        for (const std::string& code : codes) text += code + " ";
        return text;
    }
};

struct ShopPanels : Shop {
    struct Panel {
        const char* what;
        std::function<void()> open;
        bool& shown;
        const char* close;
    };
    const std::vector<Panel> ofTopBar{
        {"action points", [&] { game->tap(engine::Vec2{1200, 25}); }, RecoverAPF::gShowRecoverAP, "Pub/btn_close"},
        {"credits", [&] { game->tap(engine::Vec2{1450, 25}); }, GetCreditsF::gShowGetCredits, "Pub/btn_close"},
        {"coin", [&] { game->tap(engine::Vec2{1700, 25}); }, NewShopF::gShowNewShop, "Pub/btn_back"}};
    const std::vector<Panel> ofHub{
        {"shop", [&] { game->tap("Lang/btn_shop_eng"); }, NewShopF::gShowNewShop, "Pub/btn_back"},
        {"missions", [&] { game->tap("Main/icon_task"); }, MissionF::gShowMission, "Pub/btn_close"},
        {"gift", [&] { game->tap("Main/icon_welfare"); }, DailyGiftF::gShowDailyGift, "Pub/btn_close"}};

    ShopPanels() {
        run("H11");                                    // costs an action point: the top bar offers more
        EXPECT_LT(getCurActionPoint(), gMaxActionPoint);
        idle();
        game->wait(300);
    }
    void openAndClose(const Panel& panel) {
        panel.open();
        ASSERT_TRUE(game->waitFor([&] { return panel.shown; })) << panel.what;
        ASSERT_TRUE(answered());
        game->wait(1000);
        ASSERT_TRUE(game->tap(panel.close)) << panel.what << game->list();
        game->wait(200);
        EXPECT_FALSE(panel.shown) << panel.what;
    }
};

TEST_F(ShopPanels, GiveTheHubBack) {
    for (const std::vector<Panel>* panels : {&ofTopBar, &ofHub}) {
        for (const Panel& panel : *panels) {
            openAndClose(panel);
            inputWorks();
        }
    }
}

TEST_F(ShopPanels, OpenFromTheTopBarOfEveryScreen) {
    for (const std::string_view way : {"Lang/btn_workshop_eng", "Lang/btn_recruit_eng", "Lang/btn_stable1_eng",
                                       "Lang/btn_racecourse_eng"}) {
        SCOPED_TRACE(way);
        ASSERT_TRUE(tap(way));
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Pub/btn_back"); }));
        ASSERT_TRUE(idle());
        game->wait(1500);
        for (const Panel& panel : ofTopBar) ASSERT_NO_FATAL_FAILURE(openAndClose(panel));
        ASSERT_TRUE(tap("Pub/btn_back"));              // the screen's own
        ASSERT_TRUE(game->waitFor([&] { return game->shows("Lang/btn_shop_eng"); })) << game->list();
        ASSERT_TRUE(idle());
        game->wait(1000);
    }
}

TEST_F(Shop, AVideoIsRewardedOnceAndAfterItsEnd) {
    NewShopF::Start_NewShop(5);
    ASSERT_TRUE(answered());
    game->wait(1000);
    requests();
    const std::int64_t credits = gCredits, coin = gCoin;
    ASSERT_TRUE(tap("Shop/icon_getcoin_1"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows("Advert/card"); }));
    game->wait(3000);
    EXPECT_EQ(list(codes()), "") << "paid while it was running";
    takeIt();
    ASSERT_TRUE(game->waitFor([&] { return gCredits > credits; }));
    takeIt();
    EXPECT_EQ(list(codes()), "U24 ");
    EXPECT_EQ(gCredits, credits + gAdv_ToCredits);

    // The second one isn't loaded yet, and is closed by the player.
    ASSERT_TRUE(tap("Shop/icon_getcoin_6"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows("Advert/close"); }));
    game->tap("Advert/close");
    ASSERT_TRUE(game->waitFor([&] { return gCoin > coin; }));
    takeIt();
    EXPECT_EQ(list(codes()), "U27 ");
    EXPECT_EQ(gCoin, coin + gAdvToCoin);
    EXPECT_FALSE(AdmobF::isReady(gUSR_AdvDate2));
    game->wait(300);
    game->tap("Shop/icon_getcoin_1");                            // not before its time
    game->wait(1000);
    EXPECT_FALSE(AdmobF::running());
    matchesLedger();

    // One that breaks off brings nothing; the wait for none at all ends by itself.
    engine::services::outcomes().advert = Advert::Fails;
    ASSERT_TRUE(tap("Shop/icon_getcoin_4"));
    ASSERT_TRUE(game->waitFor([&] { return game->shows("Advert/card"); }));
    ASSERT_TRUE(game->waitFor([] { return !AdmobF::running(); }));
    game->wait(500);
    engine::services::outcomes().advert = Advert::None;
    engine::services::adsLoad("");
    game->wait(100);
    ASSERT_TRUE(tap("Shop/icon_getcoin_4"));
    game->wait(8500);
    EXPECT_TRUE(AdmobF::running());
    game->wait(800);
    EXPECT_FALSE(AdmobF::running());
    EXPECT_EQ(list(codes()), "");
    ASSERT_TRUE(tap("Pub/btn_back"));
    inputWorks();
}

// Each day of a week has its gift once, and a day left out begins it anew.
TEST_F(Shop, SevenDaysInARow) {
    for (int day = 1; day <= 7; ++day) {
        if (day > 1) {
            goOn(1);
            openAgain();
        }
        EXPECT_EQ(gUserLoginGift, day);
        ASSERT_TRUE(tap("Main/icon_welfare"));
        ASSERT_TRUE(answered());
        game->wait(900);
        const int lumars = gHORID.size();
        if (day == 7) {
            ASSERT_TRUE(tap("Lang/btn_claim_eng"));
            EXPECT_TRUE(MsgBoxF::gShowSmallMsgBox) << "a Lumar has to be chosen";
            ASSERT_TRUE(game->waitFor([] { return !MsgBoxF::gShowSmallMsgBox; }));
            game->tap(engine::Vec2{780, 500});
            game->frames(2);
            EXPECT_EQ(DailyGiftF::gDailyGift_SelectHorseNo, 2);
        }
        ASSERT_TRUE(tap("Lang/btn_claim_eng"));
        takeIt();
        EXPECT_EQ(gUserLoginGiftStr, std::string(std::size_t(day), '1') + std::string(std::size_t(7 - day), '0'));
        EXPECT_FALSE(game->shows("Lang/btn_claim_eng"));
        gCredits = gCoin = 0;                                    // as if the answer had been lost
        NetProcessF::raise("U21");
        takeIt();
        EXPECT_EQ(gHORID.size(), lumars + (day == 7));
        if (day == 7) {
            EXPECT_EQ(gHORName[gHORID.size() - 1], gDPY_Horse_Name[2]);
        }
        matchesLedger();
    }
    goOn(1);
    openAgain();
    EXPECT_EQ(gUserLoginGift, 1);
    goOn(1);
    openAgain();
    EXPECT_EQ(gUserLoginGift, 2);
    goOn(2);
    openAgain();
    EXPECT_EQ(gUserLoginGift, 1);
    EXPECT_EQ(gUserLoginGiftStr, "0000000");
}

// A training is a whole board.
TEST_F(Shop, TenTrainingsAreAMissionThatIsClaimedOnce) {
    constexpr int trainings = 2;                                 // the mission's slot
    const int before = gUserEventValueGet;
    for (int lumar = 1; lumar <= 10; ++lumar) {
        MainScrF::gSelectHorseNo = lumar;
        while (const int left = CheckNoofTrain(gHORTrainList[lumar])) {
            EXPECT_EQ(gUserEventValueGet, before + lumar - 1);
            MainScrF::gSelectTrainNo = 1;
            MainScrF::gNoofTrain = left < 4 ? 1 : 4;
            ASSERT_TRUE(run("H02"));
        }
    }
    ASSERT_TRUE(idle());
    EXPECT_EQ(gUserEventValueGet, before + 10);
    ASSERT_TRUE(tap("Main/icon_task"));
    ASSERT_TRUE(game->waitFor([] { return MissionF::gShowMission; }));
    game->wait(900);
    EXPECT_EQ(gEVT_Finish[trainings], MissionF::Claimable);
    const std::int64_t credits = gCredits;
    ASSERT_TRUE(tap("\"Claim\""));
    takeIt();
    EXPECT_EQ(gCredits, credits + gEVT_Credits[trainings]);
    EXPECT_TRUE(game->shows("\"Claimed\""));
    EXPECT_FALSE(game->shows("Pub/btn_blue1"));
    game->tap("\"Season\"");                                     // locked until the new owner's missions are done
    game->frames(3);
    EXPECT_TRUE(MsgBoxF::gShowSmallMsgBox);
    EXPECT_TRUE(game->shows("Pub/icon_lock"));
    matchesLedger();

    server.restart();
    openAgain();
    ASSERT_TRUE(tap("Main/icon_task"));
    ASSERT_TRUE(game->waitFor([] { return MissionF::gShowMission; }));
    EXPECT_EQ(gEVT_Finish[trainings], 3);
    MissionF::gSelectEventNo = trainings;
    gEVT_Finish[trainings] = MissionF::Claimable;
    gCredits = gCoin = 0;
    NetProcessF::raise("U13");                                   // from a phone that doesn't know yet
    ASSERT_TRUE(answered());
    EXPECT_TRUE(MsgBoxF::gShowMsgBox);
    EXPECT_EQ(gEVT_Finish[trainings], 3);
    matchesLedger();
}

// Once the new owner's missions are finished the other tabs are open, though gifts still wait. There a mission of the season
// whose gift has been claimed looks done.
TEST_F(Shop, FinishedMissionsOpenTheOtherTabs) {
    constexpr int firstValue = 2, owners = 10, threeWins = 20;
    const auto tell = [&](int slot, int value) {
        server.command("U22 field " + CStr(firstValue + slot - 1) + " " + CStr(value));
    };
    for (int slot = 1; slot <= owners; ++slot) tell(slot, gEVT_AccValue[slot]);
    tell(threeWins, -1);
    gUserEventValueGet = 1;
    ASSERT_TRUE(tap("Main/icon_task"));
    ASSERT_TRUE(game->waitFor([] { return MissionF::gShowMission; }));
    game->wait(900);
    EXPECT_TRUE(game->shows("\"Claim\""));
    game->tap("\"Season\"");
    game->frames(3);
    EXPECT_FALSE(MsgBoxF::gShowSmallMsgBox);
    EXPECT_FALSE(game->shows("Pub/icon_lock"));
    EXPECT_EQ(gEVT_Finish[threeWins], MissionF::Claimed);
    EXPECT_EQ(gEVT_Finish[threeWins + 1], MissionF::UnderWay);
}

// Tickets for coin, spent at once: the price is checked first, and the server's books hold it.
TEST_F(Shop, TicketsAreExchangedForARecruitment) {
    ASSERT_TRUE(tap("Lang/btn_recruit_eng"));
    ASSERT_TRUE(game->waitForScene("BuyHorse"));
    ASSERT_TRUE(idle());
    requests();
    open("U28", {"2", "1", "301"});
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("User_NoCoin", {gCoin}));
    EXPECT_TRUE(NewShopF::gShowNewShop);
    EXPECT_EQ(codes(), std::vector<std::string>());
    answer("Pub/btn_close");
    ASSERT_TRUE(tap("Pub/btn_back"));
    ASSERT_TRUE(idle());

    const int lumars = gHORID.size(), tickets = gUserItem[9];
    requests();
    open("U28", {"2", "1", "20"});
    ASSERT_TRUE(answered());
    EXPECT_EQ(list(codes()), "U28 B02 ");
    EXPECT_EQ(gCoin, 300 - 20);
    EXPECT_EQ(gUserItem[9], tickets);
    EXPECT_LE(gHORID.size(), lumars + 1);
    EXPECT_EQ(BuyHorseF::gBuyHorseScreen, 1);
    EXPECT_NE(server.command("ledger").find(" coin -20 = 280 tickets"), std::string::npos);
    matchesLedger();
}

// Medals go only after a question, and only those that the player has.
TEST_F(Shop, MedalsAreAskedForBeforeTheyGo) {
    const std::int64_t anna = gUserID;
    playAsOldFriend();
    const auto enter = [this](int top, std::vector<std::string> texts) {
        game->wait(700);
        for (const std::string& text : texts) {
            game->tap(engine::Vec2{1000, float(top)});
            for (int digit = 0; digit < 9; ++digit) game->key("backspace");
            game->type(text);
            top += 100;
        }
        game->tap(engine::Vec2{1290, 740});
        game->frames(5);
    };
    requests();
    open("U23");
    enter(415, {"1001", CStr(anna), "lucky777"});
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("User_NoGold", {gGold}));
    answer("Pub/btn_close");                                     // the box for the number stays
    enter(415, {"40"});
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("TransferGold_ConfirmCoin"));
    EXPECT_EQ(codes(), std::vector<std::string>());
    answer("\"Confirm\"");
    read("TransferGold_Finish", {"Anna Lee"});
    EXPECT_FALSE(MsgBoxF::gShowInputBox);
    EXPECT_EQ(gGold, 1000 - 40);
    EXPECT_EQ(gGold, holds("gold"));

    requests();
    open("U24", {"1"});
    enter(515, {"10"});
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("CoinExchange_ConfirmCredits"));
    EXPECT_EQ(codes(), std::vector<std::string>());
    answer("\"Confirm\"");
    ASSERT_TRUE(answered());
    EXPECT_EQ(list(codes()), "U24 ");
    takeIt();
    EXPECT_FALSE(MsgBoxF::gShowInputBox);
    EXPECT_EQ(gGold, holds("gold"));
    matchesLedger();
}

// Lumars for items: between their dates, at the price of the row that was chosen.
TEST_F(Shop, PartExchange) {
    DailyGiftF::Start_DailyGift();
    ASSERT_TRUE(answered());
    game->wait(900);
    SoundF::playEffect(SoundF::AudCoin);
    game->tap(engine::Vec2{200, 480});                           // the third tab is locked, and clicks all the same
    game->frames(3);
    EXPECT_EQ(engine::lastPlayedClip(), "AudSelect");
    EXPECT_EQ(DailyGiftF::gSelectDailyGift, DailyGiftF::Gifts);
    DailyGiftF::PrepareHorsePartInfo();
    ASSERT_TRUE(answered());
    game->wait(200);
    ASSERT_EQ(gHRT_ID.size(), 6);
    EXPECT_TRUE(game->shows("\"" + gHRT_HHC_Name[2] + "\""));
    EXPECT_FALSE(game->shows("\"" + gHRT_HHC_Name[3] + "\"")) << "not yet";
    game->tap("\"" + gHRT_HHC_Name[2] + "\"");
    game->frames(3);
    EXPECT_TRUE(MsgBoxF::gShowMsgBox) << "too dear";
    MsgBoxF::CloseMsgBox();
    game->frames(3);
    const std::int64_t fame = gUserItem[3];
    game->tap("\"" + gHRT_HHC_Name[1] + "\"");
    game->wait(700);
    MsgBoxF::answerMsgBox(1);
    takeIt();
    EXPECT_EQ(gUserItem[3], fame - gHRT_ItemQty[1]);
    EXPECT_EQ(gHORName[gHORID.size() - 1], gHRT_HHC_Name[1]);
    matchesLedger();

    openAgain();                                                 // the offers were the last login's
    DailyGiftF::Start_DailyGift();
    EXPECT_EQ(DailyGiftF::gSelectDailyGift, DailyGiftF::Gifts);
}

// Whatever is answered twice in vain is booked once.
TEST_F(Shop, LostAnswersAreBookedOnce) {
    ASSERT_TRUE(run("U09"));
    ASSERT_TRUE(run("H15"));
    server.command("stories 0");
    MainScrF::gSendHorseName = "Renamed";
    const struct {
        const char* code;
        std::function<void()> ask;
    } cases[] = {
        {"U04", [] { MainScrF::PrepareRecoverAP(2); }},
        {"U24", [] { MainScrF::PrepareCoinToCredits(3); }},
        {"U27", [] { NetProcessF::raise("U27"); }},
        {"U21", [] {
             DailyGiftF::gDailyGift_Day = 1;
             NetProcessF::raise("U21");
         }},
        {"U30", [] {
             DailyGiftF::gSelect_ExchangeItem = DailyGiftF::gConfirmExchangeItem_ArrNo = 1;
             NetProcessF::raise("U30");
         }},
        {"U13", [] {
             MissionF::gSelectEventNo = 8;                       // three drinks
             NetProcessF::raise("U13");
         }},
    };
    for (int drinks = 0; drinks < 3; ++drinks) {
        MainScrF::PrepareRecoverAP(3);
        ASSERT_TRUE(answered());
    }
    for (const auto& each : cases) {
        requests();
        server.command(std::string(each.code) + " damaged times 2");
        each.ask();
        takeIt();
        const std::vector<std::string> sent = codes();
        EXPECT_EQ(std::ranges::count(sent, each.code), 3) << each.code;
        EXPECT_FALSE(NetProcessF::gConnectRetry);
        matchesLedger();
    }
    EXPECT_EQ(gCoin, 300 - 30 - 50 + 1);
}

// The shop's tabs, and the catalogue that is asked for once a day.
TEST_F(Shop, PackagesAreOnShow) {
    NewShopF::gPKS_RefreshTime.clear();                          // it may stem from another test
    requests();
    ASSERT_TRUE(tap("Lang/btn_shop_eng"));
    ASSERT_TRUE(answered());
    game->wait(900);
    EXPECT_EQ(list(codes()), "P05 ");
    for (int row = 1; row < NewShopF::gPAS_PKGID.size(); ++row) {
        EXPECT_LE(NewShopF::gPAS_PKGID[row], NewShopF::newestPackage) << "the game doesn't know what the local server sells";
    }
    EXPECT_TRUE(game->shows("BG/shop_banner1"));
    game->tap("\"Recommend\"");
    game->wait(700);
    EXPECT_TRUE(game->shows("BG/shop_banner7"));
    gUSR_DailyPackage = "~2~";
    game->tap("Lang/shop2_off_eng");
    game->wait(200);
    game->tap("\"0.99\"");
    game->frames(3);
    EXPECT_TRUE(MsgBoxF::gShowMsgBox) << "bought today";
    MsgBoxF::CloseMsgBox();
    game->frames(3);
    ASSERT_TRUE(tap("Pub/btn_back"));
    gPackageOneTime = "~1~~17~";
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("Lang/btn_shop_eng"));
    game->wait(900);
    EXPECT_EQ(list(codes()), "");
    EXPECT_FALSE(game->shows("BG/shop_banner1"));
    EXPECT_TRUE(game->shows("BG/shop_banner7")) << "an id lies between its own marks";
    openTitle();
    EXPECT_EQ(NewShopF::gPKS_RefreshTime, "") << "the next account asks for its own catalogue";
}

// One without a name or a banner isn't offered. It is a mistake if the game should know it, but none if a newer server sells it.
TEST_F(Shop, PackagesThatItCantShowAreNotOffered) {
    using namespace NewShopF;
    allowMistakes();
    gPKS_RefreshTime.clear();
    Start_NewShop(2);
    ASSERT_TRUE(answered());
    game->wait(900);
    const auto rowOf = [](int package) {
        int row = gPAS_PKGID.size() - 1;
        while (row > 0 && gPAS_PKGID[row] != package) --row;
        return row;
    };
    const int newcomers = rowOf(1), limited = rowOf(2);
    ASSERT_TRUE(game->shows("\"0.99\"")) << game->list();
    ASSERT_EQ(gShopOneTime1_ArrNo, newcomers);
    const struct {
        int row, package, mistakes;
    } cases[] = {{limited, 6, 1}, {limited, newestPackage + 1, 0}, {newcomers, 3, 1}, {newcomers, newestPackage + 1, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.package);
        const int sound = std::exchange(gPAS_PKGID[each.row], each.package), before = engine::mistakes();
        packagesRenewed();
        game->frames(3);
        EXPECT_EQ(engine::mistakes(), before + each.mistakes);
        EXPECT_EQ(game->shows("\"0.99\""), each.row != limited) << game->list();
        EXPECT_TRUE(game->shows("\"1.99\"")) << "the others stay";
        EXPECT_EQ(gShopOneTime1_ArrNo, each.row == newcomers ? 0 : newcomers);
        gPAS_PKGID[each.row] = sound;
    }
    gPKS_RefreshTime.clear();
}

// The second login opens the shop once by itself; before that comes the gift.
TEST_F(Shop, TheHubOpensGiftAndShopByItself) {
    openTitle();
    MainScrF::gFirstDispEvents = 0;
    MainScrF::gPopUpShop = false;
    game->tap("Lang/btn_start_eng");
    ASSERT_TRUE(game->waitFor([] { return DailyGiftF::gShowDailyGift; }));
    game->wait(900);
    game->tap("Pub/btn_close");
    ASSERT_TRUE(game->waitFor([] { return NewShopF::gShowNewShop; }));
    ASSERT_TRUE(answered());
    game->wait(900);
    game->tap("Pub/btn_back");
    game->wait(3000);
    inputWorks();
}

TEST_F(Shop, ARefusedGiftPlanIsAskedForByATap) {
    for (const char* button : {"Main/icon_welfare", "Main/icon_task"}) {
        SCOPED_TRACE(button);
        server.command("U09 refuse 1 times 1");
        openTitle();
        MainScrF::gFirstDispEvents = 0;
        game->tap("Lang/btn_start_eng");
        ASSERT_TRUE(game->waitForScene("MainScr"));
        game->wait(3000);
        ASSERT_TRUE(idle());
        EXPECT_FALSE(gDPY_GetData);
        EXPECT_EQ(MainScrF::gFirstDispEvents, 0);                // the gift will be considered once the plan is there
        ASSERT_TRUE(tap(button));
        ASSERT_TRUE(game->waitFor([] { return gDPY_GetData; }, 15'000)) << "the hub would ask after 30 seconds";
        game->wait(1500);
        EXPECT_TRUE(game->shows(button == std::string("Main/icon_task") ? "Mission/mission_frame" : "Lang/btn_claim_eng")) << game->list();
    }
}

}  // namespace
