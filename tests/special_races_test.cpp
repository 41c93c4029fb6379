// Medals races, international races and the horse king, played against the local server.
#include "in_hub.h"
#include "programme/programme.h"
#include "race/medals_races.h"
#include "race/race_card.h"
#include "race/race_result.h"
#include "race/requests.h"
#include "records/rankings.h"
#include "screen/dialogs.h"
#include "simulation/card.h"
#include "state/rules.h"
#include "store/mail.h"
#include "text/txtf.h"
#include "ways_in.h"

#include <algorithm>
#include <map>

using namespace PubF;
using namespace RaceF;

namespace {

using Codes = std::vector<std::string>;

struct SpecialRaces : InHub {
    void openCup() {
        ASSERT_TRUE(idle());
        ASSERT_EQ(ways::open(*game, "RaceCup"), ways::Answer::Opened);
        ASSERT_TRUE(game->waitForScene("RaceCup"));
        listed();
        game->wait(900);
        ASSERT_GT(gFCR_No.size(), 5);
    }
    // What the screen asks for in the background is here.
    void listed() {
        game->frames(5);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gInBackground && !NetProcessF::gNetProcessStart; }));
        game->frames(5);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gInBackground && !NetProcessF::gNetProcessStart; }));
    }
    static std::vector<int> open() {
        std::vector<int> rows;
        for (int row = 1; row < gFCR_No.size(); ++row)
            if (gFCR_Status[row] == MedalsOpen) rows.push_back(row);
        return rows;
    }
    static int rowOf(int number) {
        for (int row = 1; row < gFCR_No.size(); ++row)
            if (gFCR_No[row] == number) return row;
        return 0;
    }
    // Where a race's button is; none where its row isn't in sight.
    std::optional<engine::Vec2> buttonOf(int row) const {
        const engine::DrawItem* number = game->find("\"No. " + CStr(gFCR_No[row]) + '"');
        if (!number) return {};
        return engine::Vec2{1710, number->rect.y - 40};
    }
    // A small race on another course than the first, in sight.
    int chooseRace() {
        for (int tries = 0; tries < 30; ++tries) {
            for (const int row : open()) {
                const int region = gFCR_Region[row], race = gFCR_RAC_No[row];
                const auto left = StrToDate(gFCR_EndDate[row]) - localNow();
                if (gRaceClass[region][race] < 8 && gRaceLand[region][race] != 1 && left > 12 && buttonOf(row)) return row;
            }
            letPass(16);
            listed();
        }
        ADD_FAILURE() << "no small race has opened";
        return 0;
    }
    void confirm() {
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        game->wait(700);
        ASSERT_TRUE(tap("\"Confirm\""));
        game->frames(3);
        ASSERT_TRUE(idle());
        ASSERT_FALSE(MsgBoxF::gShowMsgBox) << MsgBoxF::gMessage;
    }
    // The selected Lumar in a small race: its number.
    int enter() {
        const int row = chooseRace();
        RaceCupF::PrepareRegister(row);
        confirm();
        return gFCR_No[row];
    }
    // What the books say of such bookings.
    std::map<std::string, std::int64_t> booked(const std::string& why) {
        std::map<std::string, std::int64_t> sums;
        std::istringstream lines(server.command("ledger"));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string word, kind;
            std::int64_t account = 0, amount = 0;
            if (line.ends_with(why) && words >> word >> account >> kind >> amount) sums[kind] += amount;
        }
        return sums;
    }
    std::string message() {
        EXPECT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox; }));
        const std::string text = MsgBoxF::gMessage;
        game->wait(700);
        MsgBoxF::answerMsgBox(0);
        game->frames(3);
        return text;
    }
    void raise(std::string_view code, std::vector<std::string> values = {}) {
        ASSERT_TRUE(idle());
        ASSERT_EQ(ways::open(*game, code, std::move(values)), ways::Answer::Opened);
        ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    }
};

// A card of the first course is held; the medals race has a course, outfits and times of its own all the same.
TEST_F(SpecialRaces, ByTapsFromTheEntryToThePrize) {
    server.command("entrants 12");
    server.command("abilities 5000");                    // she wins
    RaceCardF::gCur_RaceLand = 1;
    RaceCardF::gCur_RaceDistance = 1000;
    gRAC_HOR_HR.fill(99);
    openCup();
    const int row = chooseRace();
    const int number = gFCR_No[row], entries = gFCR_NoofRegister[row];
    const int group = gFCR_Region[row], race = gFCR_RAC_No[row], lumar = MainScrF::gSelectHorseNo;
    const std::int64_t gold = gGold;
    requests();
    const auto button = buttonOf(row);
    ASSERT_TRUE(button);
    game->tap(*button);
    game->frames(3);
    EXPECT_NE(MsgBoxF::gMessage.find(gRaceDesc[group][race]), std::string::npos) << MsgBoxF::gMessage;
    EXPECT_EQ(gGold, gold);
    confirm();
    EXPECT_EQ(gGold, gold - gFCR_RegisterGold[row]);
    EXPECT_GT(gFCR_NoofRegister[row], entries);
    EXPECT_TRUE(game->shows("\"Enrolled\""));

    letPass(std::max<std::int64_t>(StrToDate(gFCR_EndDate[row]) - localNow() + 1, 16));
    listed();
    game->wait(300);
    ASSERT_EQ(gFCR_Status[rowOf(number)], MedalsRun);
    EXPECT_GE(open().size(), 4u);                        // hers was full before its time, and the next opens only then
    game->tap(*button);                                  // it has kept its place
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    EXPECT_EQ(HorseListF::gSelectFCR_No, number);
    EXPECT_EQ(RaceCardF::gCur_RaceLand, gRaceLand[group][race]);
    EXPECT_EQ(RaceCardF::gCur_RaceDistance, gRaceDistance[group][race]);
    ASSERT_EQ(RunV::gNoofRacingHorse, medalsRunners);
    const RunV::PerRunner<int> places = gRAC_Result;
    const int own = RunV::gRacUserControlHorse;
    EXPECT_EQ(gRAC_HOR_ID[own], gHORID[lumar]);
    EXPECT_EQ(gRAC_HOR_PicNo[own], gHORPicNo[lumar]);
    for (int r = 1; r <= medalsRunners; ++r) EXPECT_TRUE(gRAC_HOR_HR[r] >= 11 && gRAC_HOR_HR[r] <= 15) << r;

    server.command("R16 damaged times 2");
    ASSERT_TRUE(tap("RaceCard/btn_start"));
    ASSERT_TRUE(tap("Running/btn_skip"));
    ASSERT_TRUE(game->waitForScene("RaceResult", 60000));
    for (int r = 1; r <= medalsRunners; ++r) {
        EXPECT_GT(RunV::gRacRunTime[r], 0) << r;
        EXPECT_EQ(RunV::gRacRunAIWinner[places[r]], r);
    }
    for (int at = 2; at <= medalsRunners; ++at)
        EXPECT_GE(RunV::gRacRunTime[RunV::gRacRunAIWinner[at]], RunV::gRacRunTime[RunV::gRacRunAIWinner[at - 1]]);
    std::ptrdiff_t asked = 0;                            // two answers are lost
    EXPECT_TRUE(game->waitFor([&] { return (asked += std::ranges::count(codes(), "R16")) >= 3; }));
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gNetProcessStart; }));
    EXPECT_EQ(places[own], 1);
    EXPECT_EQ(booked("medals race prize")["gold"], gFCR_FirstGold[row]);
    EXPECT_EQ(gGold, gold - gFCR_RegisterGold[row] + gFCR_FirstGold[row]);
    EXPECT_EQ(gCredits, holds("credits"));
    EXPECT_EQ(gCoin, holds("coin"));
    for (int taps = 0; taps < 8 && engine::sceneName() == "RaceResult"; ++taps) {
        game->wait(1500);
        game->tap(gSystemProcessing ? engine::Vec2{960, 1000} : engine::Vec2{1750, 1000});
    }
    ASSERT_TRUE(game->waitForScene("RaceCup"));
}

// Only the first answer pays, also when it has been lost.
TEST_F(SpecialRaces, APrizeIsPaidOnce) {
    server.command("entrants 11");
    server.command("abilities 5000");                    // she wins
    ASSERT_TRUE(run("R14"));
    const std::vector<int> rows = open();
    const auto isSmall = [](int row) { return gRaceClass[gFCR_Region[row]][gFCR_RAC_No[row]] < 8; };
    const auto small = std::ranges::find_if(rows, isSmall);
    ASSERT_NE(small, rows.end());
    RaceCupF::PrepareRegister(*small);
    confirm();
    letPass(121);
    const std::int64_t before = gGold, prize = gFCR_FirstGold[*small];
    ASSERT_GT(prize, 0);
    server.command("R16 damaged times 2");
    for (int asked = 0; asked < 2; ++asked) {
        ASSERT_TRUE(run("R16"));
        EXPECT_EQ(gGold, before + prize);
        EXPECT_EQ(booked("medals race prize")["gold"], prize);
        EXPECT_EQ(gCredits, holds("credits"));
    }
}

TEST_F(SpecialRaces, TheListIsAskedForEvery15Seconds) {
    requests();
    openCup();
    EXPECT_EQ(codes(), Codes{"R14"});
    EXPECT_EQ(open().size(), 5u);
    const int newest = gFCR_No[gFCR_No.size() - 1];
    letPass(13);
    listed();
    EXPECT_EQ(codes(), Codes{});
    server.command("R14 refuse 1 times 1");
    letPass(3);
    listed();
    EXPECT_EQ(codes(), Codes{"R14"});
    EXPECT_FALSE(MsgBoxF::gShowMsgBox);
    letPass(16);
    game->frames(2);
    EXPECT_FALSE(gSystemProcessing);                     // taps go on
    listed();
    EXPECT_EQ(codes(), Codes{"R14"});
    EXPECT_GT(gFCR_No[gFCR_No.size() - 1], newest);      // a new one every 24 seconds, behind those that are held
    letPass(-7200);                                      // the device's clock is set back
    listed();
    EXPECT_EQ(codes(), Codes{"R14"});
}

TEST_F(SpecialRaces, ARaceThatIsntFullGivesTheFeeBack) {
    server.command("entrants 4");
    openCup();
    const std::int64_t gold = gGold;
    const int number = enter(), row = rowOf(number);
    ASSERT_EQ(gFCR_Entered[row], gHORID[MainScrF::gSelectHorseNo]);
    EXPECT_LT(getCurActionPoint(), gMaxActionPoint);
    RaceCupF::PrepareRaceCard(row);
    EXPECT_EQ(message(), TxtF::getMsg("GoldChamp_NoStart"));
    MainScrF::gSelectHorseNo = MainScrF::gSelectHorseNo == 1 ? 2 : 1;
    letPass(130);
    listed();
    ASSERT_EQ(gFCR_Status[rowOf(number)], MedalsCancelled);
    EXPECT_EQ(booked("medals race cancelled")["gold"], gFCR_RegisterGold[row]);
    EXPECT_FALSE(isOwnMedalsRace(row));
    RaceCupF::PrepareRaceCard(row);
    EXPECT_EQ(message(), TxtF::getMsg("GoldChamp_RaceCancel", {number}));
    EXPECT_EQ(engine::sceneName(), "RaceCup");
    gRestartTime = NowAddHour(24);                       // a new day would ask for a login itself
    ASSERT_TRUE(tap("Pub/btn_back"));
    arrive();
    ASSERT_TRUE(game->waitFor([] { return !NetProcessF::gOutOfDate; }));
    EXPECT_EQ(gGold, gold);
    EXPECT_EQ(getCurActionPoint(), gMaxActionPoint);
}

// Back after an hour she can watch it; after three days a letter has brought the prize.
TEST_F(SpecialRaces, AnOwnRaceWaitsToBeWatched) {
    server.command("entrants 12");
    server.command("abilities 5000");                    // she wins
    openCup();
    const std::int64_t gold = gGold;
    const int number = enter(), prize = gFCR_FirstGold[rowOf(number)], fee = gFCR_RegisterGold[rowOf(number)];
    const auto letters = [] {
        int count = 0;
        for (int row = 1; row < MailF::gMASTitle.size(); ++row)
            count += MailF::gMASTitle[row].find("Medals Race") != std::string::npos;
        return count;
    };
    letPass(3600);
    openAgain();
    openCup();
    const int row = rowOf(number);
    ASSERT_EQ(row, 1);                                   // the first of the list
    EXPECT_EQ(gFCR_Status[row], MedalsRun);
    EXPECT_TRUE(isOwnMedalsRace(row));
    EXPECT_GT(gFCR_No.size(), 20);
    EXPECT_EQ(gGold, gold - fee);
    game->tap(buttonOf(row).value());
    ASSERT_TRUE(game->waitForScene("RaceCard"));
    ASSERT_TRUE(idle());
    EXPECT_GT(RunV::gRacUserControlHorse, 0);
    EXPECT_EQ(letters(), 0);

    letPass(3 * 86'400);
    openAgain();
    EXPECT_EQ(gGold, gold - fee + prize);
    ASSERT_TRUE(run("M01"));
    EXPECT_EQ(letters(), 1);
    openCup();
    EXPECT_EQ(rowOf(number), 0);
}

TEST_F(SpecialRaces, RefusalsAndDamagedRepliesOpenNothing) {
    server.command("entrants 12");
    openCup();
    const int row = open().front();
    const struct {
        int reason;
        std::string_view key;
    } refusals[] = {{1, "GoldChamp_Error1"}, {2, "GoldChamp_Error2"}, {3, "GoldChamp_Error3"}, {7, "GoldChamp_Error6"},
                    {8, "GoldChamp_Error7"}, {9, "Register_Message25"}};
    for (const auto& refusal : refusals) {
        server.command("R15 refuse " + std::to_string(refusal.reason) + " times 1");
        gFCR_Status[row] = MedalsOpen;
        RaceCupF::PrepareRegister(row);
        game->wait(700);
        MsgBoxF::answerMsgBox(1);
        ASSERT_TRUE(game->waitFor([] { return MsgBoxF::gShowMsgBox && !NetProcessF::gNetProcessStart; }));
        EXPECT_EQ(message(), TxtF::getMsg(refusal.key)) << refusal.reason;
    }
    int over = 1;
    while (gFCR_Status[over] != MedalsRun) ++over;
    for (const char* damage : {"field 4 0", "field 14 0", "field 0 6", "field 1 71"}) {   // runners, a place, the race
        SCOPED_TRACE(damage);
        server.command("R17 " + std::string(damage) + " times 1");
        RaceCupF::PrepareRaceCard(over);
        message();
        idle();
        EXPECT_EQ(engine::sceneName(), "RaceCup");
    }
}

// A Lumar with enough wins, entered while entries are taken.
TEST_F(SpecialRaces, InternationalRacesTakeOneGreatLumar) {
    while (gRAIRacNo > 25) passTime(600);
    MainScrF::gSelectHorseNo = MainScrF::rosterRow(gUserID * 100'000 + 1);
    ASSERT_GT(MainScrF::gSelectHorseNo, 0);
    const std::vector<std::string> race{std::to_string(gRAICount), "62"};
    raise("R12", race);
    EXPECT_EQ(message(), TxtF::getMsg("RegisterInt_Message9", {gHORPoint[MainScrF::gSelectHorseNo]}));
    server.command("wins 20");
    const std::int64_t coin = gCoin;
    raise("R12", race);
    EXPECT_FALSE(MsgBoxF::gShowMsgBox) << MsgBoxF::gMessage;
    EXPECT_EQ(gCoin, coin - 3);

    RecordF::gRecordSelectIntRaceNo = 62;
    RecordF::Load_RecordIntRace();
    ASSERT_TRUE(idle());
    const auto& users = RecordF::gRecordIntRace_UserID;
    const auto isEntered = [&] {
        for (int row = 1; row < users.size(); ++row)
            if (users[row] == gUserID) return true;
        return false;
    };
    EXPECT_TRUE(isEntered());
    raise("R12", race);
    EXPECT_EQ(message(), TxtF::getMsg("RegisterInt_Message1", {""}));
    raise("R12", {race[0], "63"});
    EXPECT_EQ(message(), TxtF::getMsg("RegisterInt_Message2"));
    raise("R13", race);
    EXPECT_EQ(message(), TxtF::getMsg("UnRegisterInt_Success"));
    RecordF::rankingIntRace.stamp = {};
    RecordF::Load_RecordIntRace();
    ASSERT_TRUE(idle());
    EXPECT_FALSE(isEntered());
    raise("R13", race);
    EXPECT_EQ(message(), TxtF::getMsg("UnRegisterInt_Error1"));
    raise("R12", race);
    while (gRAIRacNo <= 30) passTime(205);
    raise("R12", {race[0], "63"});
    EXPECT_EQ(message(), TxtF::getMsg("RegisterInt_Message2"));
    while (gRAIRacNo <= 61) passTime(205);
    raise("R13", race);
    EXPECT_EQ(message(), TxtF::getMsg("UnRegisterInt_Error2"));
    passTime(205);
    raise("R12", {race[0], "63"});
    EXPECT_EQ(message(), TxtF::getMsg("RegisterInt_Message5"));
}

TEST_F(SpecialRaces, TheFirstHorseKingIsFree) {
    const std::int64_t coin = gCoin;
    raise("R07");
    EXPECT_EQ(message(), TxtF::getMsg("HorseKing_RegisterSuccess", {gHORName[MainScrF::gSelectHorseNo]}));
    EXPECT_TRUE(gRegKingHorse);
    EXPECT_EQ(gCoin, coin);
    RecordF::Load_RecordHorseKing();
    ASSERT_TRUE(idle());
    EXPECT_GT(RecordF::rankingHorseKing.ownRow, 0);
    raise("R07");
    EXPECT_EQ(message(), TxtF::getMsg("HorseKing_RegisterAlready"));
    raise("R08");
    raise("R07");
    message();
    EXPECT_EQ(gCoin, coin - 50);
    EXPECT_EQ(gURG_NoofHorseKing, 2);

    raise("R11", {std::to_string(gRAICount), "40"});
    EXPECT_EQ(gCoin, coin - 53);
    EXPECT_EQ(gURG_ShowWeatherCount, 1);
    EXPECT_EQ(gCoin, holds("coin"));
}

}  // namespace
