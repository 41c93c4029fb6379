// Race cards, the runners' strategy, and the start of a race.
#include "race/panels.h"
#include "race/race_card.h"
#include "race/race_reply.h"
#include "race/race_result.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "simulation/card.h"
#include "simulation/odds.h"
#include "social/mail.h"
#include "state/account.h"
#include "state/lumar_before.h"
#include "state/random.h"
#include "state/region.h"
#include "state/roster.h"
#include "store/races.h"
#include "store/store.h"

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

// A long card comes in pages, which wait here for the last one: only a whole card takes the place of the one held.
constexpr int cardHead = 25, cardRowFields = 72, cardPlace = 5;
Fields loadingCard;

bool fitsCard(const Fields& card, bool whole) {
    const int runners = ArrayInt(card, 0), rows = int(card.size() - cardHead) / cardRowFields;
    if (runners < 1 || runners > RunV::gMaxRacingHorse || rows > runners) return false;
    if (!whole) return true;
    const auto undecided = [&](int row) { return ArrayInt(card, cardHead + row * cardRowFields + cardPlace) == 0; };
    int open = 0;
    for (int row = 0; row < rows; ++row) open += undecided(row);
    return rows == runners && numbersRunners(card, cardHead, cardRowFields, rows) &&
           (open == rows || numbersRunners(card, cardHead + cardPlace, cardRowFields, rows));
}

void readCardRunner(ReplyReader& in, int row) {
    int r;
    in.read(r);
    gRAC_No[row] = r;
    in.read(gRAC_HOR_ID[r], gRAC_USR_ID[r], gRAC_BetPoint[r], gRAC_DrawNo[r], gRAC_Result[r], gRAC_WinDistance[r])
        .read(gRAC_HOR_Adj1[r], gRAC_HOR_Adj2[r], gRAC_HOR_Adj3[r], gRAC_HOR_Adj4[r])
        .text(gRAC_USR_Name[r])
        .read(gRAC_USR_INT[r], gRAC_USR_G1[r], gRAC_USR_First[r], gRAC_USR_NoofRace[r], gRAC_USR_NoofTopHorse[r])
        .text(gRAC_HOR_Name[r])
        .read(gRAC_HOR_Point[r], gRAC_HOR_NoofRace[r], gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_TopSpeed[r])
        .read(gRAC_HOR_TotalLevel[r], gRAC_HOR_Level[r])
        .read(gRAC_HOR_Distance1[r], gRAC_HOR_Distance2[r], gRAC_HOR_Distance3[r], gRAC_HOR_Distance4[r])
        .read(gRAC_HOR_Fit[r], gRAC_HOR_NoofTrain1[r], gRAC_HOR_Starting[r], gRAC_HOR_TurnRound[r], gRAC_HOR_Control[r])
        .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_RMPos[r]);
    readOutfit(in, r);
    in.read(gRAC_HOR_Fire[r], gRAC_HOR_Detail[r], gRAC_HOR_TopHorse[r], gRAC_HOR_INT[r], gRAC_HOR_G1[r],
            gRAC_HOR_First[r])
        .read(gRAC_HOR_ResultList[r], gRAC_HOR_PredNo[r], gRAC_HOR_Region[r], gRAC_HOR_PicNo[r], gRAC_HOR_Grade[r])
        .read(gRAC_HOR_GradePer[r], gRAC_HOR_Up[r], gRAC_GRP_ID[r], gRAC_GRP_Position[r])
        .text(gRAC_GRP_Name[r])
        .read(gRAC_GRP_Level[r], gRAC_GRP_NoofTopGroup[r], gRAC_GRP_INT[r], gRAC_GRP_G1[r]);
    readStrategy(in, r);
    // The player may tell her how to run until the race is decided.
    if (gRAC_USR_ID[r] == gUserID && gRAC_Result[r] == 0) RaceCardF::gJockeyGuideOpen = true;
}

void RaceCardDetail(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    own.field(RaceCardF::gRaceRoomNo).field(gRaceCardLastNo).field(gRaceCardSelectBak).field(gUserTCPRecLen);
}

bool Result_RaceCardDetail() {
    constexpr int count = cardHead - 1, cursor = 7;
    if (!replyHolds(rowsEnd(count, cardRowFields))) return false;
    const int next = ArrayInt(gArr, cursor), rows = rowsAt(count);
    const bool whole = next <= 0 || rows == 0;
    Fields card = gRaceCardLastNo == 0 ? Fields(gArr.begin(), gArr.begin() + cardHead) : loadingCard;
    if (card.empty()) return false;
    card.insert(card.end(), gArr.begin() + cardHead, gArr.begin() + cardHead + rows * cardRowFields);
    if (!fitsCard(card, whole)) return false;

    ReplyReader in{6};
    in.read(RaceCardF::gRaceCardServerNo, gRaceCardLastNo, gRaceCardSelectBak, gActionCount, gActionRacNo)
        .read(gGroupAction, gGroupMsg, gFriendRequest, gNewBornHorse, gNewGift, gNewMail, gNewUserMail, gNewGroupMail)
        .read(gUSR_FinishMission, gUSR_PackageSell);
    expireGifts();
    MailF::gMailQty = gNewMail;
    MailF::gMailUserQty = gNewUserMail;
    MailF::gMailGroupQty = gNewGroupMail;
    if (!whole) {
        loadingCard = std::move(card);
        chain("R02");
        return true;
    }
    gRaceCardLastNo = 0;
    loadingCard.clear();
    gArr = std::move(card);

    ClearRacingData();
    gRndSeed.clear();
    gRndClickSeed.clear();
    std::string betSeed;
    ReplyReader().read(RunV::gNoofRacingHorse, gRaceWeather, gRaceTierceOpen, gRaceTierceJackpot, betSeed,
                       gRndServerSeed);
    gBetRndSeed = SeedString(betSeed);
    in.at = cardHead;
    for (int row = 1; row <= RunV::gNoofRacingHorse; ++row) readCardRunner(in, row);

    getCurRaceInfo();
    if (RaceCardF::gRaceCardCount == gRAICount && RaceCardF::gRaceCardRacNo == gRAIRacNo)
        gRaceCurWeather = gRaceWeather;
    if (RaceCardF::gRaceCardServerNo != RaceCardF::gRaceCardStoreServerNo) {
        SaveDataF::SaveRaceServerNo(gUserRegion, RaceCardF::gRaceCardCount, RaceCardF::gRaceCardRacNo,
                                    toInt(double(RaceCardF::gRaceCardServerNo)));
        SaveDataF::gNeedSaveData = true;
    }
    CalBetPay();
    openCard(1);
    return true;
}

constexpr Refusal cardRefusals[] = {
    {"1", "RaceCard_RaceCancel"},
    {"2", "RaceCard_NotReady"},
    {"3", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
    {"4", "RaceCard_2DayReplay"},
    {"*", {}, {}, RaceCardF::forgetCard},
};

// ---- Start ----

void RaceCardStart(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    own.field(gRaceCardSelectBak);
}

bool Result_RaceCardStart() {
    constexpr int count = 3, runners = 4, rowFields = 13;
    if (!replyHolds(rowsEnd(count, rowFields)) || ArrayStr(gArr, 0).empty()) return false;
    const int rows = rowsAt(count);
    // Without rows the card must have the places already.
    const bool decided = rows == 0 ? gRAC_Result[1] != 0
                                   : rows == RunV::gNoofRacingHorse && numbersRunners(gArr, runners, rowFields, rows) &&
                                         numbersRunners(gArr, runners + 1, rowFields, rows);
    if (!decided) return false;

    gRndServerSeed = ArrayStr(gArr, 0);
    ReplyReader in{runners};
    for (int row = 1; row <= rows; ++row) {
        int r;
        in.read(r);
        gRAC_No[row] = r;
        in.read(gRAC_Result[r], gRAC_WinDistance[r], gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_TopSpeed[r])
            .read(gRAC_HOR_Adj1[r], gRAC_HOR_Adj2[r], gRAC_HOR_Adj3[r], gRAC_HOR_Adj4[r])
            .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_Fire[r]);
        readStrategy(in, r);
    }
    RaceCardF::RaceStart();
    return true;
}

constexpr Refusal startRefusals[] = {{"1", "RaceCard_NotStart"}, {"2", "RaceCard_RaceCancel"}};

// ---- Strategy ----

void writeStrategy(RecordWriter& own) {
    own.field(RaceCardF::gStrategy_RM).field(RaceCardF::gStrategy_F100);
    own.field(RaceCardF::gStrategy_L800).field(RaceCardF::gStrategy_Pos);
}

void RaceJockeyGuide(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    writeStrategy(own);
}

void RaceSingleJockeyGuide(RecordWriter& own) {
    own.field(gHORID[gSelectHorseNo]).field(gResult_RunNo);
    own.field(gOld_HORSkill5).field(gOld_HORSkill6).field(gOld_HORSkill7).field(gOld_HORSkill8);
    own.field(RaceCardF::gStrategy_OldRM);
    writeStrategy(own);
}

void strategyTaken() {
    const int r = RunV::gRacUserControlHorse;
    gRAC_HOR_ChangeRunningMethod[r] = RaceCardF::gStrategy_RM;
    gRAC_HOR_F100[r] = RaceCardF::gStrategy_F100;
    gRAC_HOR_L800[r] = RaceCardF::gStrategy_L800;
    gRAC_HOR_Pos[r] = RaceCardF::gStrategy_Pos;
    RaceCardF::closeStrategy();
    notice("RaceCard_JockeyGuideSuccess");
}

bool Result_RaceJockeyGuide() {
    if (!replyHolds(2)) return false;
    ReplyReader().read(gActionCount, gActionRacNo);
    strategyTaken();
    return true;
}

// A story race is decided already: the reply brings what the strategy changes of the runner.
bool Result_RaceSingleJockeyGuide() {
    if (!replyHolds(12)) return false;
    const int r = RunV::gRacUserControlHorse, row = gSelectHorseNo;
    std::string method, reserve;
    int start, finish, line;
    ReplyReader in;
    in.read(gActionCount, gActionRacNo, method, reserve, start, finish, line);
    if (!method.empty()) {
        gRAC_HOR_RunningMethod[r] = gHORRunningMethod[row] = method;
        gRAC_HOR_TopSpeed[r] = reserve;
    }
    if (RaceCardF::gStrategy_F100 > 0) gRAC_HOR_Adj1[r] = start;
    if (RaceCardF::gStrategy_L800 > 0) gRAC_HOR_Adj3[r] = finish;
    if (RaceCardF::gStrategy_Pos > 0) gRAC_HOR_Adj4[r] = line;
    in.read(gHORSkill5[row], gHORSkill6[row], gHORSkill7[row], gHORSkill8[row], gHORJockeyGuide[row]);
    strategyTaken();
    return true;
}

constexpr Refusal strategyRefusals[] = {
    {"1", "RaceCard_NotStart", {}, RaceCardF::closeStrategy},
    {"2", "RaceCard_RaceStart", {}, RaceCardF::closeStrategy},
    {"3", "RaceCard_NoHorseRegister", {}, RaceCardF::closeStrategy},
    {"4", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
};
constexpr Refusal storyStrategyRefusals[] = {{"4", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP}};

constexpr Transaction rows[] = {
    {"R02", Race, Carried, "vldufp****kn***", RaceCardDetail, Result_RaceCardDetail, cardRefusals},
    {"R03", Race, None, "vfldup****k", RaceCardStart, Result_RaceCardStart, startRefusals},
    {"R05", Race, Resent, "fvldup+kn", RaceJockeyGuide, Result_RaceJockeyGuide, strategyRefusals},
    {"R05S", Race, Resent, "fvldup+kn", RaceSingleJockeyGuide, Result_RaceSingleJockeyGuide, storyStrategyRefusals},
};

}  // namespace

extern constinit const Family cardTransactions{rows};

}  // namespace NetProcessF
