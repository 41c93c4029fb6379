// The result of a race for the player, and the trophies.
#include "net/reply_records.h"
#include "programme/entry.h"
#include "race/panels.h"
#include "race/race_card.h"
#include "race/race_reply.h"
#include "race/race_result.h"
#include "records/race_events.h"
#include "screen/scenes.h"
#include "simulation/card.h"
#include "state/account.h"
#include "state/lumar_before.h"
#include "state/offers.h"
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

void RaceHorseResult(RecordWriter& own) {
    const int row = gSelectHorseNo;
    clearOutcome();
    gResult_Count = gHORRegisterRaceCount[row];
    gResult_Group = getRaceGroup(gResult_Count);
    gResult_RacNo = gHORRegisterRaceNo[row];
    // Asked for again: a login may have brought the items of the prize, which are added once more.
    const bool again = !SaveDataF::noteAsked(gUserRegion, gResult_Count, gResult_RacNo, gHORID[row]);
    if (again && gTranRetry == 0) gOutOfDate = true;
    SaveDataF::DataSave();                               // the game may be closed before the answer comes
    own.field(gHORID[row]).field(gResult_Count).field(gResult_RacNo).field(RaceResultF::gResultgetRaceCard);
}

constexpr int resultRowFields = 17;

// The runners as the result screen shows them. They lack what a race needs, so no card is held any more.
void readFinishers(ReplyReader& in, int rows) {
    ClearRacingData();
    RaceCardF::forgetCard();
    RaceCardF::gRaceCardCount = gHORRegisterRaceCount[gSelectHorseNo];
    RaceCardF::gRaceCardGroup = getRaceGroup(RaceCardF::gRaceCardCount);
    RaceCardF::gRaceCardRacNo = gHORRegisterRaceNo[gSelectHorseNo];
    gRaceWeather = 0;                                    // the result screen finds it in the timetable
    RunV::gNoofRacingHorse = rows;
    for (int row = 1; row <= rows; ++row) {
        int r;
        in.read(r);
        gRAC_No[row] = r;
        in.read(gRAC_USR_ID[r], gRAC_DrawNo[r], gRAC_Result[r], gRAC_WinDistance[r])
            .text(gRAC_USR_Name[r])
            .text(gRAC_HOR_Name[r])
            .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_PredNo[r], gRAC_HOR_Region[r], gRAC_HOR_PicNo[r],
                  gRAC_HOR_Grade[r])
            .read(gRAC_HOR_GradePer[r], gRAC_HOR_Up[r], gRAC_HOR_Fit[r], gRAC_HOR_Fire[r], gRAC_HOR_NoofTrain1[r]);
    }
    Prepare_Winner();
}

void showPrize() {
    if (gResult_WinCredits <= 0 && gResult_WinCoin <= 0 && gResult_WinItemStr.empty()) return;
    ReadyEffectItem(gResult_WinCredits, gResult_WinCoin, gResult_WinItemStr, itemSeparator);
    showEffectItems("Result_Prize", {gResult_RunNo});
    gResult_WinCredits = gResult_WinCoin = 0;
    gResult_WinItemStr.clear();
}

bool Result_RaceHorseResult() {
    constexpr int runnersFlag = 74, count = 75, runners = 76;
    const bool listed = ArrayStr(gArr, runnersFlag) == "Y";
    const int rows = listed ? rowsAt(count) : 0, tail = listed ? rowsEnd(count, resultRowFields) : count;
    if (!replyHolds(rankingEnd(fieldsEnd(tail, 1)), {0, 1})) return false;
    if (rows > 0 && !(numbersRunners(gArr, runners, resultRowFields, rows) &&
                      numbersRunners(gArr, runners + 3, resultRowFields, rows)))
        return false;

    const int row = gSelectHorseNo;
    rememberLumar(row);
    ReplyReader in;
    in.read(gCoin, gCredits, gActionCount, gActionRacNo, gURG_NewHorse, gURG_RaceCount, gURG_CurRecord, gURG_CurPoint);
    readPlayerCareer(in);
    in.read(gResult_RunNo, gResult_WinCredits, gResult_WinCoin, gResult_WinItemStr)
        .skip(1)
        .read(gHORRunningMethod[row]);
    readAbilities(in, row);
    in.read(gHORTrainTime2[row]);
    readSkills(in, row);
    in.read(gHOREatRaceNo[row], gHORJockeyGuide[row]);
    readBoard(in, row);
    int runnersInRace;
    in.read(runnersInRace);
    readCareer(in, row);
    in.read(gHORResultList[row], gHORCupList[row]);
    readPeriod(in, row);

    in.at = runners;
    if (rows > 0) readFinishers(in, rows);
    add(gUserEventValueGet, ArrayInt(gArr, tail));
    FillAllRanking(tail + 1);

    gHORRegisterRaceCount[row] = gHORRegisterRaceNo[row] = 0;
    CheckNearRegisterRacNo();
    RecordWriter result;
    result.field(gResult_RunNo).field(gHORID[row]).text(gHORName[row]).field(runnersInRace);
    SaveDataF::SaveRaceResult(gUserRegion, gResult_Count, gResult_RacNo, result.record);
    SaveDataF::forgetAsked(gUserRegion, gResult_Count, gResult_RacNo);
    SaveDataF::gNeedSaveData = true;
    SaveDataF::getCurRaceResult(gUserRegion, gResult_Count);

    RaceResultF::gResultUpdateStatus = 1;
    if (LoadingBoxF::gCurrentScene == "RaceResult") {
        showPrize();
    } else if (rows > 0) {
        RaceResultF::gResultFromMainScr = true;
        LoadingBoxF::GoScene("RaceResult");
    }
    return true;
}

// The race was not run: the server gives back what the entry cost.
void entryCancelled() {
    gHORRegisterRaceCount[gSelectHorseNo] = gHORRegisterRaceNo[gSelectHorseNo] = 0;
    CheckNearRegisterRacNo();
    SaveDataF::forgetAsked(gUserRegion, gResult_Count, gResult_RacNo);
    SaveDataF::gNeedSaveData = true;
}

constexpr Refusal resultRefusals[] = {
    {"1,2", "RacingResult_RaceNoResult"},
    {"3", "RacingResult_HorseCancel", {&gCoin, &gCredits, &gActionCount, &gActionRacNo}, entryCancelled},
};

// ---- Trophies ----

bool Result_UserFullWin() {
    if (!replyHolds(2 * RaceF::gNoofGroup)) return false;
    ReplyReader in;
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) in.read(gUserFullWin[group], gUserNoofFullWin[group]);
    gUserFullTime_RaceNo = RaceF::gRAIRacNo;
    gUserFullTime_Count = RaceF::gRAICount;
    FullWinF::Start_FullWin();
    return true;
}

constexpr Transaction rows[] = {
    {"R04", Race, Resent, "fvldupkn****", RaceHorseResult, Result_RaceHorseResult, resultRefusals},
    {"U29", Game, Resent, "vldupkn", nullptr, Result_UserFullWin},
};

}  // namespace

extern constinit const Family resultTransactions{rows};

}  // namespace NetProcessF
