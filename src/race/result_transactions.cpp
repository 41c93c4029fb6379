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

bool firstAsked = false;                                 // no answer to this request was lost before

void RaceHorseResult(RecordWriter& own) {
    clearOutcome();
    firstAsked = SaveDataF::noteAsked(gUserRegion, gResult_Count, gResult_RacNo, gHORID[gSelectHorseNo]);
    own.field(gHORID[gSelectHorseNo]).field(gResult_Count).field(gResult_RacNo).field(RaceResultF::gResultgetRaceCard);
}

// The servers end the entry as they answer. Where that answer got lost, the next login has ended it here, too, and has
// brought what was won.
bool isEntered() {
    const int row = gSelectHorseNo;
    return gHORRegisterRaceCount[row] == gResult_Count && gHORRegisterRaceNo[row] == gResult_RacNo;
}

void endEntry() {
    if (!isEntered()) return;
    gHORRegisterRaceCount[gSelectHorseNo] = gHORRegisterRaceNo[gSelectHorseNo] = 0;
    CheckNearRegisterRacNo();
}

// The result screen adds the items that it shows.
void takeItemsOut() {
    gItemStrToArr(gResult_WinItemStr, 0, itemSeparator);
    for (int slot = 1; slot <= gNoofUserItem && gItemStr_No[slot] > 0; ++slot) {
        add(gUserItem[gItemStr_No[slot]], -std::int64_t{gItemStr_Qty[slot]});
    }
}

constexpr int resultRowFields = 17;

// The runners as the result screen shows them. They lack what a race needs, so no card is held any more.
void readFinishers(ReplyReader& in, int rows) {
    ClearRacingData();
    RaceCardF::forgetCard();
    RaceCardF::gRaceCardCount = gResult_Count;
    RaceCardF::gRaceCardGroup = gResult_Group;
    RaceCardF::gRaceCardRacNo = gResult_RacNo;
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

    if (!isEntered() && rows > 0) takeItemsOut();
    endEntry();
    RecordWriter result;
    result.field(gResult_RunNo).field(gHORID[row]).text(gHORName[row]).field(runnersInRace);
    SaveDataF::SaveRaceResult(gUserRegion, gResult_Count, gResult_RacNo, result.record);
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

// What was refused isn't missing. Nor is what was asked for once and got another answer: whoever has logged in on another
// device is told there. What the result screen is about to show stays missing until it does.
void endResult(std::string_view status) {
    const bool decided = status.empty() || status == "E";
    const bool screenComes = LoadingBoxF::gLoadingScene == "RaceResult";
    if (status == "C" || !(decided || firstAsked) || screenComes) return;
    SaveDataF::forgetAsked(gUserRegion, gResult_Count, gResult_RacNo);
}

constexpr Refusal resultRefusals[] = {
    {"1,2", "RacingResult_RaceNoResult"},
    {"3", "RacingResult_HorseCancel", {&gCoin, &gCredits, &gActionCount, &gActionRacNo}, endEntry},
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
    {"R04", Race, Resent, "fvldupkn****", RaceHorseResult, Result_RaceHorseResult, resultRefusals,
     endResult},
    {"U29", Game, Resent, "vldupkn", nullptr, Result_UserFullWin},
};

}  // namespace

extern constinit const Family resultTransactions{rows};

}  // namespace NetProcessF
