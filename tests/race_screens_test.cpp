// Going to the races by taps: entry, card, strategy, race and result, the story, and all that can go wrong on the way.
#include "hub/training.h"
#include "in_hub.h"
#include "programme/entry.h"
#include "race/bets.h"
#include "race/outfits.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "race/race_result.h"
#include "race/race_rows.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/widgets/race.h"
#include "shop/requests.h"
#include "simulation/card.h"
#include "stable/lumar_detail.h"
#include "state/account.h"
#include "state/lumar_before.h"
#include "state/random.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"
#include "store/bets.h"
#include "text/txtf.h"

#include <algorithm>
#include <filesystem>
#include <limits>

using RaceListF::getRaceCount;

namespace {

struct Races : InHub {
    void openList() {
        ASSERT_TRUE(tap("Lang/btn_racecourse_eng"));
        ASSERT_TRUE(game->waitForScene("RaceList"));
        ASSERT_TRUE(idle());
        game->wait(900);
    }
    void openStory() {
        openList();
        ASSERT_TRUE(tap("Lang/btn_competition_eng"));
        game->wait(700);
    }
    void confirm() {
        game->wait(700);
        EXPECT_TRUE(!MsgBoxF::gShowMsgBox || tap("\"Confirm\""));
    }
    // The selected Lumar, in the first race open to her.
    void enterRace() {
        openList();
        RaceListF::gRaceListType = RaceListF::View::Registration;
        game->wait(1000);
        ASSERT_TRUE(tap("Lang/btn_season_eng"));
        ASSERT_TRUE(tap("Nominate/btn_vsp"));
        confirm();
        ASSERT_TRUE(idle());
    }
    // To so many seconds before the start of a Lumar's race, with the timetable on show.
    void goToStart(int lumar, int seconds) {
        const int race = PubF::gHORRegisterRaceNo[lumar],
                  group = RaceF::getRaceGroup(PubF::gHORRegisterRaceCount[lumar]);
        passTime(RaceF::gRaceStartTime[group][race] - PubF::getCurDateTime() - seconds);
        ASSERT_EQ(RaceF::gRAIRacNo, race);
        RaceListF::gRaceListType = RaceListF::View::Timetable;
        game->wait(1500);
    }
    // No race begins for some minutes: the lists stay as they are, and the hub doesn't ask again for what was refused.
    void goPastAStart() {
        // The client's clock runs ahead of the server's while frames pass faster than in real time, and back with each reply.
        constexpr int beyondDoubt = 30;
        passTime(RaceF::gRaceStartTimeCur - PubF::getCurDateTime() + beyondDoubt);
    }
    // From the card's button to the result, without watching.
    void runRace() {
        ASSERT_TRUE(tap("RaceCard/btn_start"));
        ASSERT_TRUE(tap("Running/btn_skip"));
        ASSERT_TRUE(game->waitForScene("RaceResult", 60000));
    }
    // Through the prizes and the gains, to the result's buttons.
    void lookAtResult() {
        for (int taps = 0; taps < 8; ++taps) {
            game->wait(1500);
            game->waitFor([] { return !NetProcessF::gNetProcessStart && !LoadingBoxF::gShowLoadingBox; });
            if (!EffectF::running() && !PubF::gSystemProcessing && RaceResultF::gResultUpdateStatus == 0) return;
            const bool gainsShown = game->shows("Pub/btn_close");
            game->tap(gainsShown ? engine::Vec2{1754, 144} : engine::Vec2{960, 1000});
            EXPECT_FALSE(gainsShown && MainScrF::gShowGirlDetail) << "whatever plays above, the cross closes";
        }
        FAIL() << "the result can't be left\n" << game->list();
    }
    // The game is opened again; true when the hub tells that a race is over.
    bool isToldOnReturn() {
        openTitle();
        game->tap("Lang/btn_start_eng");
        EXPECT_TRUE(game->waitForScene("MainScr"));
        return game->waitFor([] { return MsgBoxF::gShowMsgBox; }, 3000);
    }
    // The selected Lumar's race is over, but the server refuses to tell its result.
    void learnNoResult() {
        for (const char* message : {"RacingResult_ReturnHorse", "RacingResult_RaceNoResult"}) {
            ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
            EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(message, {PubF::gHORName[MainScrF::gSelectHorseNo]}));
            game->wait(700);
            ASSERT_TRUE(tap("Pub/btn_close"));
        }
    }
    // Times rise from place to place. Behind them come those whom the time limit stopped: they have their place, negative.
    void expectOrder() {
        std::int64_t before = 0;
        for (int place = 1; place <= RunV::gNoofRacingHorse; ++place) {
            const int r = RunV::gRacRunAIWinner[place];
            const std::int64_t time = RunV::gRacRunTime[r];
            EXPECT_EQ(RaceF::gRAC_Result[r], place);
            if (time < 0) EXPECT_EQ(time, -place);
            else EXPECT_GE(time, before) << place;
            before = time < 0 ? std::numeric_limits<std::int64_t>::max() : time;
        }
    }
};

TEST_F(Races, ByTapsFromTheEntryToThePrize) {
    MainScrF::gSelectHorseSkill = 2;
    MainScrF::gSendAdv = 0;
    const int before = PubF::gHORSkill2[MainScrF::gSelectHorseNo];
    ASSERT_TRUE(run("H09"));
    const int raised = PubF::gHORSkill2[MainScrF::gSelectHorseNo];
    EXPECT_GT(raised, before);
    ASSERT_TRUE(idle());
    requests();
    enterRace();
    const int lumar = MainScrF::gSelectHorseNo, race = PubF::gHORRegisterRaceNo[lumar];
    ASSERT_GT(race, 0);
    EXPECT_EQ(PubF::gCredits, holds("credits"));

    goToStart(lumar, 60);
    ASSERT_TRUE(tap("Lang/btn_table_eng"));
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    const int own = RunV::gRacUserControlHorse;
    EXPECT_EQ(RaceF::gRAC_HOR_Up[own], PubF::gHORUp[lumar]) << "else her sixth star is missing";
    // It shows how she suits this race: its distance (6 to 9) and its ground (10 turf, 11 dirt).
    const int group = RaceF::getRaceGroup(PubF::gHORRegisterRaceCount[lumar]), metres = RaceF::gRaceDistance[group][race];
    const int band = metres <= 1400 ? 0 : metres <= 1800 ? 1 : metres <= 2200 ? 2 : 3;
    const int distances[] = {PubF::gHORDistance1[lumar], PubF::gHORDistance2[lumar], PubF::gHORDistance3[lumar],
                             PubF::gHORDistance4[lumar]};
    const bool dirt = RaceF::gRaceGround[group][race] == 2;
    const std::string suits = "/" + PubF::CStr(6 + band) + "/" + PubF::CStr(distances[band]) + (dirt ? "/11/" : "/10/") +
                              PubF::CStr(dirt ? PubF::gHORDirt[lumar] : PubF::gHORGreen[lumar]) + "/";
    EXPECT_NE(RaceF::gRAC_HOR_Detail[own].find(suits), std::string::npos) << suits;
    ASSERT_TRUE(tap("RaceCard/btn_start_off"));
    game->wait(700);
    EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("RaceCard_NotStart"));
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(tap("Lang/btn_strategy_eng"));
    ASSERT_TRUE(tap("RaceCard/icon_outside_off"));
    ASSERT_TRUE(tap("Pub/btn_yellow2"));
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    EXPECT_EQ(RaceF::gRAC_HOR_Pos[RunV::gRacUserControlHorse], 3);
    game->wait(700);
    ASSERT_TRUE(tap("Pub/btn_close"));

    passTime(70);
    runRace();
    expectOrder();
    lookAtResult();
    EXPECT_EQ(PubF::gCredits, holds("credits"));
    EXPECT_EQ(PubF::gHORRegisterRaceNo[lumar], 0);
    EXPECT_GE(PubF::gHORSkill2[lumar], raised);                        // what she has learned stays
    ASSERT_TRUE(tap("result/btn_next"));
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());

    std::vector<std::string> sent = codes();
    std::erase(sent, "R10");
    std::erase(sent, "U09");
    sent.erase(std::unique(sent.begin(), sent.end()), sent.end());     // a card's pages
    EXPECT_EQ(sent, (std::vector<std::string>{"R01", "R02", "R05", "R03", "R04"}));

    // The place stands beside the race, and still does when a block has begun.
    const int place = PubF::gCurRunNo[0][race];
    EXPECT_GT(place, 0);
    passTime(4 * 3600);
    game->frames(3);
    EXPECT_EQ(PubF::gCurRunNo[0][race], 0);
    EXPECT_EQ(PubF::gCurRunNo[1][race], place);

    // Watched again, the pad tells of her, whoever is selected by now.
    const std::int64_t runner = PubF::gHORID[lumar];
    MainScrF::gSelectHorseNo = lumar == 1 ? 2 : 1;
    RaceListF::PrepareRaceCard(RaceF::gRAICount - 1, race);
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    // She speaks of that race: in it she was fit, whatever has come after.
    for (int r = 1; r <= RunV::gNoofRacingHorse; ++r) RaceF::gRAC_HOR_NoofTrain1[r] = 90;
    MainScrF::gOld_HORTrainTime2 = 10;
    runRace();
    lookAtResult();
    EXPECT_FALSE(game->shows('"' + TxtF::Register_NotEnoughTrain + '"')) << place;
    ASSERT_TRUE(tap("result/btn_resultpad"));
    game->wait(900);
    EXPECT_NE(PubF::gHORID[MainScrF::gSelectHorseNo], runner);       // an old race selects nobody
    EXPECT_TRUE(game->shows('"' + PubF::gHORName[lumar] + '"'));
}

// Shown: the server's balance, without a prize that the player hasn't watched yet.
TEST_F(Races, StoryRacesPayOnceAndOnlyWhenTheyHaveBeenWatched) {
    PubF::gUserItem[15] = 0;
    openStory();
    ASSERT_TRUE(tap("Lang/btn_confirm_eng"));
    game->tap(engine::Vec2{930, 930});                      // a double tap's second half, where the race's button lies now
    EXPECT_FALSE(PubF::busy());
    const std::string graded = PubF::gHORResultList[MainScrF::gSelectHorseNo];
    for (int race = 1; race <= 5; ++race) {
        SCOPED_TRACE(race);
        game->wait(4000);
        ASSERT_TRUE(idle());
        if (game->shows("Lang/btn_retry_eng")) {
            PubF::gUserItem[15] = 1;                        // else the shop offers one
            ASSERT_TRUE(tap("Lang/btn_retry_eng"));
            game->wait(4500);
        }
        ASSERT_TRUE(tap("Lang/btn_season_eng"));
        confirm();
        ASSERT_TRUE(game->waitForScene("RaceCard"));
        ASSERT_TRUE(idle());
        MsgBoxF::gGetCreditsType = 2;                       // credits for coin, bought over the card
        NetProcessF::raise("U24");
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
        EXPECT_EQ(PubF::gCredits, holds("credits"));
        game->frames(2);
        const std::int64_t prize = MainScrF::gResult_WinCredits;
        EXPECT_TRUE(game->shows('"' + std::to_string(PubF::gCredits - prize) + '"')) << game->list();
        while (EffectF::running()) {
            game->wait(2000);
            game->tap(engine::Vec2{960, 1000});
        }
        runRace();
        expectOrder();
        lookAtResult();
        if (race == 1) {
            EXPECT_EQ(PubF::gHORResultList[MainScrF::gSelectHorseNo], graded) << "a maiden's race has no grade";
        }
        EXPECT_EQ(PubF::gCredits, holds("credits"));
        EXPECT_TRUE(game->shows('"' + std::to_string(PubF::gCredits) + '"'));
        ASSERT_TRUE(tap("result/btn_next"));
        ASSERT_TRUE(game->waitForScene("MainScr"));
        ASSERT_TRUE(idle());
        openStory();
    }
}

TEST_F(Races, TheNextChapterTakesStarsAndBeginsAtItsFirstRace) {
    ASSERT_EQ(server.command("stories 10"), "");
    openAgain();
    const auto selectWith = [](int stars) {
        for (int row = 1; row < int(PubF::gHORID.size()); ++row)
            if (PubF::gHORGrade[row] == stars) MainScrF::gSelectHorseNo = row;
        return PubF::gHORGrade[MainScrF::gSelectHorseNo] == stars;
    };
    ASSERT_TRUE(selectWith(5));
    RaceListF::openFromStable();
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());
    game->wait(900);
    EXPECT_TRUE(game->shows("Lang/icon_storysuccess_eng"));
    EXPECT_FALSE(game->shows("Lang/btn_confirm_eng"));

    ASSERT_TRUE(selectWith(6));
    ASSERT_TRUE(tap("Lang/btn_confirm_eng"));
    ASSERT_TRUE(idle());
    game->wait(700);
    EXPECT_EQ(PubF::gHORStoryMode[MainScrF::gSelectHorseNo], 2);
    EXPECT_TRUE(game->shows("Lang/btn_season_eng")) << game->list();
}

TEST_F(Races, OnAWetDayTheCardTellsHowTheyRunThen) {
    const auto rainy = [](const auto& race) {
        const PubF::Weather* weather = PubF::weatherOf(PubF::getRaceWeather(race.count, race.race).value_or(0));
        return weather && weather->wet;
    };
    int back = 1;
    while (back < 150 && !rainy(getRaceCount(back, false))) ++back;          // of so many races the weather is known
    const auto race = getRaceCount(back, false);
    MainScrF::PrepareRaceCard(race.count, race.race);
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    EXPECT_TRUE(game->shows('"' + TxtF::HorseDetail_Skill1 + '"')) << game->list();
}

TEST_F(Races, APastRaceIsAlwaysTheSameRace) {
    openList();
    ASSERT_TRUE(tap("Lang/btn_replay_eng"));
    game->wait(700);
    server.command("R02 field 42 <b>Bo times 1");           // the first runner's name
    ASSERT_TRUE(tap("schedule/btn_replay_schedule"));
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    EXPECT_EQ(RaceF::gRAC_HOR_Name[RaceF::gRAC_No[1]], PubF::asTyped("<b>Bo"));
    std::vector<std::int64_t> times[2];
    for (auto& list : times) {
        ASSERT_TRUE(idle());
        runRace();
        lookAtResult();
        EXPECT_FALSE(game->shows("result/winner_namebar")) << "none of the player's has run";
        list.assign(RunV::gRacRunTime.begin(), RunV::gRacRunTime.end());
        RaceResultF::gResultUpdateStatus = 1;               // gains without a runner of the player's hold nothing up
        ASSERT_TRUE(tap("result/btn_replay"));
        ASSERT_TRUE(game->waitForScene("RaceCard"));
    }
    EXPECT_GT(times[0][1], 50000);
    EXPECT_EQ(times[0], times[1]);
    codes();
}

TEST_F(Races, EachTimetableOpensWhereItWasLeft) {
    const int &upcoming = RaceListF::gLast2ScrollPosY, &past = RaceListF::gLast1ScrollPosY;
    const auto scroll = [this](float way) {
        game->drag({700, 1050}, {700, 1050 - way});
        game->wait(2000);
    };
    const auto turnTo = [this](const char* button) {
        ASSERT_TRUE(tap(button));
        game->tap(engine::Vec2{1729, 108});                 // a double tap's second half doesn't turn back
        game->wait(1500);
    };
    openList();
    scroll(200);
    const int leftUpcoming = upcoming;
    turnTo("Lang/btn_replay_eng");
    scroll(400);
    const int leftPast = past;
    ASSERT_TRUE(leftUpcoming > 0 && leftPast > leftUpcoming) << leftUpcoming << " " << leftPast;
    turnTo("Lang/btn_table_eng");
    EXPECT_EQ(upcoming, leftUpcoming);
    turnTo("Lang/btn_replay_eng");
    EXPECT_EQ(past, leftPast);
}

TEST_F(Races, AReplaysButtonSaysWhatItTakes) {
    goPastAStart();
    openList();
    ASSERT_TRUE(tap("Lang/btn_replay_eng"));
    game->wait(700);
    const auto prices = [this] {                            // and one icon in the top bar
        const std::string shown = game->list();
        int icons = -1;
        for (std::size_t at = 0; (at = shown.find("Pub/icon_ep ", at)) != shown.npos; ++at) ++icons;
        return icons;
    };
    const int races = prices();
    EXPECT_GE(races, 5);
    for (const int taken : {1, 0}) {                        // the card that is held shows for nothing
        const std::int64_t points = PubF::getCurActionPoint();
        ASSERT_TRUE(tap("schedule/btn_replay_schedule"));
        ASSERT_TRUE(game->waitForScene("RaceCard"));
        ASSERT_TRUE(idle());
        EXPECT_EQ(PubF::getCurActionPoint(), points - taken);
        ASSERT_TRUE(tap("Pub/btn_back"));
        ASSERT_TRUE(game->waitForScene("RaceList"));
        ASSERT_TRUE(idle());
        game->wait(700);
        EXPECT_EQ(prices(), races - 1);
    }
}

// The game is closed on the way to a race or in it: the race is over when the player comes back, and the hub reports it
// once.
TEST_F(Races, ARaceThatWasLeftIsReportedOnce) {
    for (const char* moment : {"on the card", "before the start", "in the race", "in the replay"}) {
        SCOPED_TRACE(moment);
        enterRace();
        goToStart(MainScrF::gSelectHorseNo, 30);
        ASSERT_TRUE(tap("Lang/btn_table_eng"));
        ASSERT_TRUE(game->waitForScene("RaceCard"));
        ASSERT_TRUE(idle());
        if (moment != std::string_view("on the card")) {
            passTime(40);
            ASSERT_TRUE(tap("RaceCard/btn_start"));
            ASSERT_TRUE(game->waitFor([&] { return game->shows("Running/btn_screenshot"); }));
        }
        if (moment == std::string_view("in the race")) {
            ASSERT_TRUE(game->waitFor([&] { return game->shows("Running/btn_skip"); }));
        } else if (moment == std::string_view("in the replay")) {
            ASSERT_TRUE(tap("Running/btn_skip"));
            ASSERT_TRUE(game->waitFor([&] { return game->shows("Running/icon_replaysymbol"); }));
        }
        openAgain();
        passTime(300);
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        game->wait(700);
        ASSERT_TRUE(tap("Pub/btn_close"));
        ASSERT_TRUE(game->waitForScene("RaceResult"));
        lookAtResult();
        EXPECT_EQ(PubF::gCredits, holds("credits"));
        ASSERT_TRUE(tap("result/btn_next"));
        arrive();
        game->wait(3000);
        EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    }
}

// The order on the screen is the server's, so are place and prize, and nobody ahead has needed longer.
TEST_F(Races, TwentyRacesEndAsTheServerSays) {
    RaceListF::openFromHub();
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());
    for (int run = 0, lumar = 0; run < 20; ++run) {
        SCOPED_TRACE(run);
        RaceListF::gRaceListType = RaceListF::View::Registration;
        do {
            lumar = lumar % (PubF::gHORID.size() - 1) + 1;
            MainScrF::gSelectHorseNo = lumar;
            game->wait(1000);
        } while (!game->shows("Lang/btn_season_eng"));
        ASSERT_TRUE(tap("Lang/btn_season_eng"));
        ASSERT_TRUE(tap("Nominate/btn_vsp"));
        confirm();
        ASSERT_TRUE(idle());
        const std::int64_t block = PubF::gHORRegisterRaceCount[lumar], before = holds("credits");
        const int race = PubF::gHORRegisterRaceNo[lumar];
        ASSERT_GT(race, 0);
        goToStart(lumar, 2);
        passTime(3);
        RaceListF::PrepareRaceCard(block, race);
        ASSERT_TRUE(game->waitForScene("RaceCard"));
        ASSERT_TRUE(idle());
        runRace();
        expectOrder();
        ASSERT_TRUE(game->waitFor([] { return EffectF::running() || RaceResultF::gResultUpdateStatus == 1; }));
        const std::int64_t prize = holds("credits") - before;
        const int place = MainScrF::gResult_RunNo;
        if (prize > 0) {
            game->wait(1500);
            EXPECT_TRUE(game->shows("\"x " + std::to_string(prize) + '"')) << game->list();
        }
        lookAtResult();
        std::istringstream order(server.command("race " + std::to_string(PubF::gUserRegion) + ' ' + std::to_string(block) +
                                                ' ' + std::to_string(race)));
        const std::string shown = game->list();
        std::string name;
        for (int at = 1; std::getline(order, name); ++at) {
            EXPECT_EQ(RaceF::gRAC_HOR_Name[RunV::gRacRunAIWinner[at]], name) << at;
            if (at == place) { EXPECT_EQ(PubF::gHORName[lumar], name); }
            if (at > 5) continue;                              // the others are below
            const std::string row = '"' + name + "\"  307," + std::to_string(195 + (at - 1) * 145) + ' ';
            EXPECT_NE(shown.find(row), shown.npos) << row << shown;
        }
        EXPECT_EQ(PubF::gCredits, holds("credits"));
        ASSERT_TRUE(tap("result/btn_next"));
        ASSERT_TRUE(game->waitForScene("RaceList"));
        ASSERT_TRUE(idle());
    }
    // What the profile shows, counted along, and as the next login tells it.
    const auto record = [] {
        using namespace PubF;
        return std::tuple(gURG_RaceCount, gURG_CurRecord, gURG_CurPoint, gUserINT, gUserG1, gUserG2, gUserG3, gUserFirst,
                          gUserSecond, gUserThird, gUserFourth, gUserLost);
    };
    const auto counted = record();
    openAgain();
    EXPECT_EQ(record(), counted);
}

// Whatever the server does, the hub can be used.
TEST_F(Races, AResultThatIsAlwaysRefusedHoldsNothingUp) {
    enterRace();
    passTime(5 * 3600);
    goPastAStart();
    server.command("R04 refuse 1");
    openAgain();
    learnNoResult();
    game->wait(3000);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    openList();
}

// She can enter no race before the result of the last one has come. The list says so where the server can't tell it yet.
TEST_F(Races, ALumarWhoseResultIsMissingSaysWhyShesNotEntered) {
    server.command("R04 refuse 1");
    openList();
    PubF::gHORRegisterRaceCount[MainScrF::gSelectHorseNo] = RaceF::gRAICount - 1;
    PubF::gHORRegisterRaceNo[MainScrF::gSelectHorseNo] = 5;
    RaceListF::gRaceListType = RaceListF::View::Registration;
    learnNoResult();
    game->wait(3000);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox) << "it is asked for once";
    EXPECT_TRUE(game->shows("\"has finished its race\"")) << game->list();
    ASSERT_TRUE(tap("Lang/btn_overview_eng"));
    ASSERT_TRUE(tap("Lang/btn_ineligible_eng"));
    RaceListF::gShowFullRaceList = false;
    learnNoResult();
}

TEST_F(Races, ALumarWhoRunsIsLeftAlone) {
    enterRace();
    const int lumar = MainScrF::gSelectHorseNo;
    goToStart(lumar, 10);
    passTime(20);
    MainScrF::PrepareTraining();
    read("Horse_RacingNow", {PubF::gHORName[lumar]});
    RaceListF::PrepareSingleRegister(RaceListF::storyRace(lumar, 1));
    read("Register_Message34", {PubF::gHORName[lumar]});
}

// The hub brings the result. Whoever wants something of her before that gets it then, and comes back to where she was.
TEST_F(Races, WhoeverWantsALumarAfterHerRaceGetsTheResult) {
    const auto inStable = [this](const char* tab, const char* button) {
        MainScrF::gMainScreen = 1;
        LoadingBoxF::GoMainScene();
        ASSERT_TRUE(game->waitForScene("MainScr"));
        ASSERT_TRUE(tap(tab));
        ASSERT_TRUE(tap(button));
    };
    const std::pair<const char*, std::function<void()>> wishes[] = {
        {"MainScr", [&] { inStable("Lang/btn_cultivation_on_eng", "Training/btn_gym1"); }},
        {"MainScr", [&] { inStable("Lang/btn_inheritance_off_eng", "Pub/btn_upgrade"); }},
        {"RaceList", [] { RaceListF::PrepareSingleRegister(RaceListF::storyRace(MainScrF::gSelectHorseNo, 1)); }},
        {"RaceList", [] { RaceListF::gRaceListType = RaceListF::View::Registration; }},
    };
    for (const auto& [scene, ask] : wishes) {
        enterRace();
        const int& lumar = MainScrF::gSelectHorseNo;
        const std::int64_t id = PubF::gHORID[lumar];
        SCOPED_TRACE(scene);
        goToStart(lumar, 10);
        passTime(60);
        ask();
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("RacingResult_ReturnHorse", {PubF::gHORName[lumar]}));
        answer("Pub/btn_close");
        ASSERT_TRUE(game->waitForScene("RaceResult"));
        lookAtResult();
        ASSERT_TRUE(tap("result/btn_next"));
        ASSERT_TRUE(game->waitForScene(scene));
        ASSERT_TRUE(idle());
        game->wait(1000);
        EXPECT_FALSE(MsgBoxF::gShowMsgBox);
        EXPECT_EQ(PubF::gHORID[lumar], id);
        EXPECT_EQ(PubF::gHORRegisterRaceCount[lumar], 0);
        MainScrF::gMainScreen = 0;
        LoadingBoxF::GoMainScene();
        arrive();
    }
}

// A closed game: the hub brings what it missed, once.
TEST_F(Races, TheHubBringsTheResultOfARaceThatNobodyWatched) {
    enterRace();
    const std::int64_t entry = holds("credits");
    passTime(5 * 3600);
    server.command("R04 damaged times 2");
    openAgain();
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    game->wait(700);
    ASSERT_TRUE(tap("Pub/btn_close"));
    ASSERT_TRUE(game->waitForScene("RaceResult"));
    const int place = MainScrF::gResult_RunNo;
    const std::int64_t prize = place == 1 ? RaceF::gRaceFirstCredits[MainScrF::gResult_Group][MainScrF::gResult_RacNo]
                               : place == 2
                                   ? RaceF::gRaceSecondCredits[MainScrF::gResult_Group][MainScrF::gResult_RacNo]
                               : place == 3 ? RaceF::gRaceThirdCredits[MainScrF::gResult_Group][MainScrF::gResult_RacNo]
                                            : 0;
    lookAtResult();
    EXPECT_GT(RaceF::gRaceWeather, 0);
    EXPECT_EQ(holds("credits"), entry + prize);
    EXPECT_EQ(PubF::gCredits, holds("credits"));
    ASSERT_TRUE(tap("result/btn_next"));
    arrive();
    game->wait(3000);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
}

// Whoever closes the game before the result is on show hears of it the next time, and nobody hears of it twice.
TEST_F(Races, AResultIsToldOnce) {
    server.command("abilities 5000");                        // so that she wins items, too
    const int& row = MainScrF::gSelectHorseNo;
    const std::pair<const char*, std::function<void()>> roads[] = {
        {"asked for by the hub", [&] {
             ASSERT_TRUE(isToldOnReturn());
             answer("Pub/btn_close");
         }},
        {"asked for from training", [&] {
             MainScrF::PrepareTraining();
             answer("Pub/btn_close");
         }},
        {"watched", [&] {
             RaceListF::PrepareRaceCard(PubF::gHORRegisterRaceCount[row], PubF::gHORRegisterRaceNo[row]);
             ASSERT_TRUE(tap("RaceCard/btn_start"));
             ASSERT_TRUE(tap("Running/btn_skip"));
         }},
    };
    for (const auto& [road, take] : roads) {
        for (const bool onShow : {false, true}) {
            SCOPED_TRACE(std::string(road) + (onShow ? ", closed while it is on show" : ", closed while it loads"));
            enterRace();
            goToStart(row, 10);
            passTime(60);
            take();
            ASSERT_TRUE(game->waitFor([] { return LoadingBoxF::gLoadingScene == "RaceResult"; }, 60000));
            if (onShow) {                                    // with what it has brought
                ASSERT_TRUE(game->waitFor(
                    [] { return !LoadingBoxF::gShowLoadingBox && RaceResultF::gResultUpdateStatus == 1; }));
                game->frames(1);
            }
            goPastAStart();                                  // the hub asks once between two races
            game.reset();
            LoadingBoxF::gShowLoadingBox = false;            // as in a new process
            ASSERT_EQ(isToldOnReturn(), !onShow);
            if (onShow) continue;
            answer("Pub/btn_close");
            ASSERT_TRUE(game->waitForScene("RaceResult"));
            lookAtResult();
            matchesLedger();
            ASSERT_TRUE(tap("result/btn_next"));
            arrive();
        }
    }
}

// The server ends the entry as it answers. Whoever doesn't ask again still gets the result, with what she has won once, and
// so does whoever closes the game meanwhile and comes back a day later, though she had been away for weeks.
TEST_F(Races, AResultWhoseAnswerGotLostComesLater) {
    server.command("abilities 5000");                    // beats anybody
    for (const bool cancels : {true, false}) {
        SCOPED_TRACE(cancels);
        enterRace();
        passTime(cancels ? 5 * 3600 : 40 * 86'400);
        goPastAStart();
        server.command(cancels ? "R04 damaged" : "R04 delay 30000");
        openAgain();
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        answer("Pub/btn_close");
        if (cancels) {
            ASSERT_TRUE(game->waitFor([] { return NetProcessF::gConnectRetry; }));
            server.command("H01 damaged times 1");       // the balances with her prize come, the stable doesn't
            answer("\"Cancel\"");
            game->wait(5000);
            EXPECT_TRUE(NetProcessF::gOutOfDate);
        } else {
            game->wait(500);
        }
        server.command("behave");
        if (!cancels) passTime(24 * 3600);
        goPastAStart();                                  // the hub asks once between two races
        if (!cancels) openAgain();
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }, 60000));
        EXPECT_EQ(PubF::gHORRegisterRaceNo[MainScrF::gSelectHorseNo], 0) << "she is free meanwhile";
        answer("Pub/btn_close");
        ASSERT_TRUE(game->waitForScene("RaceResult"));
        EXPECT_EQ(MainScrF::gResult_RunNo, 1);
        lookAtResult();
        matchesLedger();
        ASSERT_TRUE(tap("result/btn_next"));
        arrive();
        game->wait(3000);
        EXPECT_FALSE(MsgBoxF::gShowMsgBox);
        matchesLedger();
    }
}

// The player has two phones, and the other one has logged in when this one asks for the result. If the server hadn't heard
// of that before, the other is told; else this one, whose answer got lost.
TEST_F(Races, AResultIsToldOnOneOfTwoPhones) {
    server.command("abilities 5000");
    const std::string here = data->path() + "/data", other = data->path() + "/other", between = data->path() + "/between";
    const auto toldOnOther = [&] {
        goPastAStart();
        game.reset();
        std::filesystem::rename(here, between);
        std::filesystem::rename(other, here);
        std::filesystem::rename(between, other);
        if (!isToldOnReturn()) return false;
        answer("Pub/btn_close");
        EXPECT_TRUE(game->waitForScene("RaceResult"));
        lookAtResult();
        matchesLedger();
        return true;
    };
    for (const bool lost : {false, true}) {
        SCOPED_TRACE(lost);
        enterRace();
        game.reset();
        std::filesystem::remove_all(other);
        std::filesystem::copy(here, other, std::filesystem::copy_options::recursive);
        passTime(5 * 3600);
        ASSERT_TRUE(isToldOnReturn());
        if (lost) server.command("R04 damaged times 1");
        else PubF::gLoginCode = "of another phone";
        answer("Pub/btn_close");
        if (lost) {
            ASSERT_TRUE(game->waitFor([] { return NetProcessF::gTranRetry == 1; }));
            PubF::gLoginCode = "of another phone";
        }
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("User_AccountLoginOtherDevice"));
        EXPECT_EQ(toldOnOther(), !lost);
        EXPECT_EQ(toldOnOther(), lost);
        EXPECT_FALSE(toldOnOther());
        EXPECT_FALSE(toldOnOther());
    }
}

// Whatever comes instead of a card, the one that is held stays as it is.
TEST_F(Races, DamagedAndRefusedCardsChangeNothing) {
    openList();
    goPastAStart();
    ASSERT_TRUE(tap("Lang/btn_replay_eng"));
    game->wait(700);
    const engine::Vec2 first{1650, 470}, second{1650, 590};   // the races' buttons
    game->tap(first);
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    ASSERT_TRUE(tap("Pub/btn_back"));
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());
    const auto names = RaceF::gRAC_HOR_Name;
    const int runners = RunV::gNoofRacingHorse;
    const struct {
        std::vector<const char*> faults;
        const char* message;
    } cases[] = {
        {{"R02 refuse 1"}, "RaceCard_RaceCancel"},
        {{"R02 refuse 2"}, "RaceCard_NotReady"},
        {{"R02 refuse 4"}, "RaceCard_2DayReplay"},
        {{"R02 cut"}, "Sys_DataTransferError"},
        {{"R02 empty"}, "Sys_DataTransferError"},
        {{"R02 billion"}, "Sys_DataTransferError"},
        {{"R02 field 0 21"}, "Sys_DataTransferError"},
        {{"R02 field 0 0"}, "Sys_DataTransferError"},
        {{"R02 field 25 0"}, "Sys_DataTransferError"},
        {{"R02 field 25 1", "R02 field 97 1"}, "Sys_DataTransferError"},
        {{"R02 field 30 1", "R02 field 102 1"}, "Sys_DataTransferError"},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.faults[0]);
        for (const char* fault : row.faults) server.command(fault);
        game->tap(second);
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        game->wait(700);
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg(row.message));
        game->tap("Pub/btn_close");
        server.command("behave");
        ASSERT_TRUE(idle());
        EXPECT_EQ(engine::sceneName(), "RaceList");
        EXPECT_TRUE(std::ranges::equal(RaceF::gRAC_HOR_Name, names));
        EXPECT_EQ(RunV::gNoofRacingHorse, runners);
        EXPECT_EQ(RaceCardF::gRaceCardRaceType, 0);
    }

    // A load that stops between its pages doesn't leak into the next card.
    int row = 1;
    const auto field = [&] {
        return RaceF::gRaceNoofRacingHorse[getRaceCount(row, false).group]
                                          [getRaceCount(row, false).race];
    };
    while (field() < 20) ++row;
    RaceListF::PrepareRaceCard(getRaceCount(row, false).count, getRaceCount(row, false).race);
    ASSERT_TRUE(game->waitFor([] { return PubF::gRaceCardLastNo > 0; }));
    server.command("R02 cut");
    ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
    game->wait(700);
    game->tap("Pub/btn_close");
    server.command("behave");
    ASSERT_TRUE(idle());
    game->tap(first);
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    EXPECT_TRUE(std::ranges::equal(RaceF::gRAC_HOR_Name, names));
}

// A start that leaves the race undecided, or a story race without a sound field, changes nothing but the player's mind.
TEST_F(Races, DamagedStartsAndStoryRacesOpenNothing) {
    openStory();
    ASSERT_TRUE(tap("Lang/btn_confirm_eng"));
    game->wait(1000);
    const auto failsAt = [&](const std::vector<const char*>& faults, const char* button, const char* scene) {
        SCOPED_TRACE(faults[0]);
        for (const char* fault : faults) server.command(fault);
        ASSERT_TRUE(tap(button));
        confirm();
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        game->wait(700);
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Sys_DataTransferError"));
        game->tap("Pub/btn_close");
        server.command("behave");
        ASSERT_TRUE(idle());
        EXPECT_EQ(engine::sceneName(), scene);
    };
    const std::int64_t before = PubF::gCredits;
    failsAt({"W02 field 85 0"}, "Lang/btn_season_eng", "RaceList");
    EXPECT_EQ(PubF::gCredits, before);
    EXPECT_EQ(PubF::gPendingCredits, 0);

    ASSERT_TRUE(tap("Pub/btn_home"));
    arrive();
    enterRace();
    goToStart(MainScrF::gSelectHorseNo, 30);
    ASSERT_TRUE(tap("Lang/btn_table_eng"));
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    passTime(40);
    failsAt({"R03 empty"}, "RaceCard/btn_start", "RaceCard");                               // no seed
    failsAt({"R03 field 4 21"}, "RaceCard/btn_start", "RaceCard");                          // a runner who isn't there
    failsAt({"R03 field 5 1", "R03 field 18 1"}, "RaceCard/btn_start", "RaceCard");         // two winners
    EXPECT_EQ(RaceF::gRAC_Result[1], 0);
    runRace();
}

// The first races of a story have no grade, so winning one brings the mission for GIII wins no further.
TEST_F(Races, AMaidensRaceCountsInNoMission) {
    server.command("abilities 5000");
    const int before = PubF::gUserEventValueGet;
    RaceListF::PrepareSingleRegister(RaceListF::storyRace(MainScrF::gSelectHorseNo, 1));
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_EQ(MainScrF::gResult_RunNo, 1);
    EXPECT_EQ(PubF::gUserEventValueGet, before);
}

// It is booked all the same: the balance and the story go on, though there is nothing to watch.
TEST_F(Races, AStoryRaceWithoutRunnersCounts) {
    openStory();
    ASSERT_TRUE(tap("Lang/btn_confirm_eng"));
    game->wait(1000);
    const std::string before = PubF::gHORStoryResult[MainScrF::gSelectHorseNo];
    server.command("W02 field 84 0");
    ASSERT_TRUE(tap("Lang/btn_season_eng"));
    confirm();
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    ASSERT_TRUE(idle());
    EXPECT_EQ(engine::sceneName(), "RaceList");
    EXPECT_EQ(PubF::shownCredits(), holds("credits"));
    EXPECT_NE(PubF::gHORStoryResult[MainScrF::gSelectHorseNo], before);
}

TEST_F(Races, TheTimetableGoesOnInTheNextBlock) {
    openList();
    const PubF::DateTime now = PubF::getCurDateTime(), block = 4 * 3600;
    passTime((now / block + 1) * block - now - 180);         // three minutes before a block begins
    const std::int64_t count = RaceF::gRAICount;
    const int race = RaceF::gRAIRacNo;
    const int last = RaceF::gNoofRaceList - race + 1;        // the row of the block's last race
    EXPECT_EQ(getRaceCount(1, true).race, race);
    EXPECT_EQ(getRaceCount(last, true).race, 70);
    EXPECT_EQ(getRaceCount(last, true).count, count);
    EXPECT_EQ(getRaceCount(last + 1, true).race, 1);
    EXPECT_EQ(getRaceCount(last + 1, true).count, count + 1);
    EXPECT_EQ(getRaceCount(race, false).race, 70);
    EXPECT_EQ(getRaceCount(race, false).count, count - 1);
    EXPECT_EQ(getRaceCount(70, false).count, count - 1);

    // As the screen shows them, before the block begins and when it has begun.
    for (const int seconds : {0, 180}) {
        passTime(seconds);
        game->wait(1500);
        const auto top = [this](const RaceListF::ListedRace& listed) {
            const engine::DrawItem* name = game->find('"' + RaceF::gRaceDesc[listed.group][listed.race] + '"');
            return name ? name->rect.y : -1;
        };
        EXPECT_FLOAT_EQ(top(getRaceCount(1, true)), 455);
        EXPECT_FLOAT_EQ(top(getRaceCount(2, true)), 600);
        EXPECT_FLOAT_EQ(top(getRaceCount(3, true)), 720);
        ASSERT_TRUE(tap("Lang/btn_replay_eng"));
        game->wait(200);
        EXPECT_FLOAT_EQ(top(getRaceCount(1, false)), 444);
        EXPECT_FLOAT_EQ(top(getRaceCount(2, false)), 564);
        ASSERT_TRUE(tap("Lang/btn_table_eng"));
    }
}

TEST_F(Races, RefusalsTellTheirReason) {
    const int lumar = MainScrF::gSelectHorseNo;
    RaceListF::gSelectRaceCount = RaceF::gRAICount;
    RaceListF::gSelectRaceNo = RaceF::gRAIRacNo;
    RaceCardF::gRaceCardCount = RaceF::gRAICount;
    RaceCardF::gRaceCardGroup = RaceF::gRAIGroup;
    RaceCardF::gRaceCardRacNo = RaceF::gRAIRacNo;
    PubF::gHORRegisterRaceCount[lumar] = RaceF::gRAICount;
    PubF::gHORRegisterRaceNo[lumar] = RaceF::gRAIRacNo;
    PubF::gRaceCardSelectBak = 0;
    MainScrF::gResult_Count = RaceF::gRAICount - 1;
    MainScrF::gResult_RacNo = MainScrF::gResult_ServerNo = 1;
    const std::string name = PubF::gHORName[lumar];
    const struct {
        const char* code;
        int reason;
        std::string message;
    } cases[] = {
        {"R01", 1, TxtF::getMsg("Register_Message1")},
        {"R01", 8, TxtF::getMsg("Register_Message8", {PubF::gHORPoint[lumar]})},
        {"R01", 22, TxtF::getMsg("Register_Message22")},
        {"R01", 37, TxtF::getMsg("Register_AgeCount")},
        {"R03", 1, TxtF::getMsg("RaceCard_NotStart")},
        {"R03", 2, TxtF::getMsg("RaceCard_RaceCancel")},
        {"R04", 2, TxtF::getMsg("RacingResult_RaceNoResult")},
        {"R04", 3, TxtF::getMsg("RacingResult_HorseCancel")},
        {"R05", 2, TxtF::getMsg("RaceCard_RaceStart")},
        {"W02", 22, TxtF::getMsg("Register_SingleG2G3")},
        {"W02", 32, TxtF::getMsg("Register_Message32")},
        {"H14", 2, TxtF::getMsg("StoryMode_NotItem")},
        {"E01", 7, TxtF::getMsg("Bet_SameRoom")},
        {"E02", 1, TxtF::getMsg("Bet_PayNotConfirm")},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(std::string(row.code) + " " + std::to_string(row.reason));
        server.command(std::string(row.code) + " refuse " + std::to_string(row.reason));
        NetProcessF::raise(row.code);
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        EXPECT_EQ(MsgBoxF::gMessage, row.message);
        EXPECT_EQ(PubF::gHORName[lumar], name);
        server.command("behave");
        while (PubF::gSystemProcessing) {
            game->wait(700);
            game->tap("Pub/btn_close");
        }
    }
    server.command("behave");
}

// Bets that the phone still holds are settled by the hub, once. The server pays those that it knows, too.
TEST_F(Races, AnOldBetIsPaid) {
    constexpr int racesOfThreeBlocks = 210;
    server.command("bets " + std::to_string(racesOfThreeBlocks));
    for (int race = 1; race <= 3; ++race)
        SaveDataF::SaveBetting(PubF::gUserRegion, RaceF::gRAICount - 2, race, 0, "1", "", "", "", "", "", "");
    SaveDataF::getBettingNoPayRecord(PubF::gUserRegion);
    ASSERT_EQ(SaveDataF::gSaveBetRacNo.size(), 3);
    for (int race = 3; race >= 1; --race) {
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        EXPECT_EQ(MsgBoxF::gMessage, TxtF::getMsg("Bet_PayReady"));
        game->wait(700);
        game->tap("Pub/btn_close");
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox || EffectF::running(); }));
        while (PubF::gSystemProcessing) {
            game->wait(1500);
            if (MsgBoxF::gShowMsgBox && MsgBoxF::gMessage == TxtF::getMsg("Bet_PayReady")) break;
            game->tap(MsgBoxF::gShowMsgBox ? engine::Vec2{1490, 277} : engine::Vec2{960, 1000});
        }
        EXPECT_EQ(SaveDataF::gSaveBetRacNo.size(), race - 1);
        EXPECT_EQ(PubF::gCredits, holds("credits"));
    }
}

// A long card, a short one, the first again: each with its own runners, looks and pictures.
TEST_F(Races, EachCardKeepsToItself) {
    openList();
    std::vector<RaceListF::ListedRace> races(2);
    for (int row = RaceF::gNoofRaceList; row >= 1; --row) {
        const RaceListF::ListedRace race = getRaceCount(row, false);
        races[RaceF::gRaceNoofRacingHorse[race.group][race.race] >= 18 ? 0 : 1] = race;
    }
    races.push_back(races[0]);
    const auto card = [] {
        std::string all;
        for (int r = 1; r <= RunV::gMaxRacingHorse; ++r) {
            all += RaceF::gRAC_HOR_Name[r] + "," + std::to_string(RaceF::gRAC_HOR_HBColor[r]) + "," +
                   std::to_string(RaceF::gRAC_HOR_Pos[r]) + "," + std::to_string(RaceF::gRAC_Result[r]) + "\n";
        }
        return all + PubF::gRndServerSeed;
    };
    std::vector<std::string> cards;
    for (const RaceListF::ListedRace& race : races) {
        RaceListF::PrepareRaceCard(race.count, race.race);
        ASSERT_TRUE(game->waitForScene("RaceCard"));
        ASSERT_TRUE(idle());
        game->wait(200);
        EXPECT_EQ(RunV::gNoofRacingHorse, RaceF::gRaceNoofRacingHorse[race.group][race.race]);
        for (int r = RunV::gNoofRacingHorse + 1; r <= RunV::gMaxRacingHorse; ++r) EXPECT_EQ(RaceF::gRAC_HOR_Name[r], "");
        EXPECT_EQ(std::ranges::count_if(MainF::TexGirl, [](const engine::Texture& picture) { return bool(picture); }),
                  1);
        cards.push_back(card());
        ASSERT_TRUE(tap("Pub/btn_back"));
        ASSERT_TRUE(game->waitForScene("RaceList"));
        ASSERT_TRUE(idle());
    }
    EXPECT_EQ(cards[0], cards[2]);
    EXPECT_NE(cards[0], cards[1]);
}

TEST(Bets, ThePickerLeavesWhatCanStillBeChosen) {
    RaceCardF::BetPicker picker;
    picker.first.chosen[3] = picker.second.chosen[5] = true;
    disableTaken(picker);
    EXPECT_TRUE(picker.first.disabled[5] && picker.second.disabled[3]);
    EXPECT_FALSE(picker.first.disabled[4] || picker.first.disabled[3]);
    picker.first.chosen[4] = true;
    disableTaken(picker);
    EXPECT_TRUE(picker.first.disabled[6]);
    EXPECT_FALSE(picker.first.disabled[3] || picker.second.disabled[6]);
}

}  // namespace
