// The story: its races, decided at once, and its stages.
#include "net/reply_records.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "race/race_reply.h"
#include "race/race_result.h"
#include "shop/panels.h"
#include "simulation/card.h"
#include "stable/entered.h"
#include "state/account.h"
#include "state/lumar_before.h"
#include "state/offers.h"
#include "state/random.h"
#include "state/roster.h"

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

constexpr int seedLength = 200;

void WorldRaceDetail(RecordWriter& own) {
    clearOutcome();
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardGroup).field(RaceCardF::gRaceCardRacNo);
    own.field(RaceListF::gRegisterStory_Mode).field(gHORID[gSelectHorseNo]);
}

void readStoryRunner(ReplyReader& in, int row) {
    int r;
    in.read(r);
    gRAC_No[row] = r;
    in.read(gRAC_USR_ID[r], gRAC_HOR_ID[r], gRAC_DrawNo[r], gRAC_Result[r], gRAC_WinDistance[r]);
    if (gRAC_USR_ID[r] == gUserID) {
        gRAC_HOR_ID[r] = gHORID[gSelectHorseNo];
        gRAC_USR_Name[r] = gUserName;
    }
    in.text(gRAC_HOR_Name[r])
        .read(gRAC_HOR_NoofRace[r], gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_TopSpeed[r])
        .read(gRAC_HOR_Adj1[r], gRAC_HOR_Adj2[r], gRAC_HOR_Adj3[r], gRAC_HOR_Adj4[r]);
    readStrategy(in, r);
    in.read(gRAC_HOR_TotalLevel[r], gRAC_HOR_Level[r])
        .read(gRAC_HOR_Distance1[r], gRAC_HOR_Distance2[r], gRAC_HOR_Distance3[r], gRAC_HOR_Distance4[r])
        .read(gRAC_HOR_Fit[r], gRAC_HOR_NoofTrain1[r], gRAC_HOR_Starting[r], gRAC_HOR_TurnRound[r], gRAC_HOR_Control[r])
        .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_RMPos[r]);
    readOutfit(in, r);
    in.read(gRAC_HOR_Fire[r], gRAC_HOR_PredNo[r], gRAC_HOR_Region[r], gRAC_HOR_PicNo[r], gRAC_HOR_Grade[r])
        .read(gRAC_HOR_GradePer[r], gRAC_HOR_Up[r], gRAC_HOR_Detail[r], gRAC_HOR_TopHorse[r], gRAC_HOR_INT[r],
              gRAC_HOR_G1[r]);
}

bool Result_WorldRaceDetail() {
    constexpr int count = 84, runners = 85, rowFields = 55;
    const int rows = rowsAt(count);
    if (!replyHolds(rowsEnd(count, rowFields), {0, 1})) return false;
    if (rows > 0 && !(numbersRunners(gArr, runners, rowFields, rows) && numbersRunners(gArr, runners + 4, rowFields, rows)))
        return false;
    const int row = gSelectHorseNo;
    rememberLumar(row);

    ReplyReader in;
    in.read(gCoin, gCredits, gActionCount, gActionRacNo, gResult_RunNo, gResult_WinCoin, gResult_WinCredits,
            gResult_WinItemStr);
    readPlayerCareer(in);
    int step;
    in.read(step).skip(1);
    gNewUser = gNewUser != 0 ? 430 : step;
    readAbilities(in, row);
    readSkills(in, row);
    in.read(gHOREatRaceNo[row]);
    readBoard(in, row);
    gHORTrainTime1[row] = 0;
    in.read(gHORTrainTime2[row]);
    readCareer(in, row);
    in.read(gHORFCNoofRace[row], gHORFCINT[row], gHORFCG1[row], gHORFCG2[row], gHORFCG3[row])
        .read(gHORFCFirst[row], gHORFCSecond[row], gHORFCThird[row], gHORFCLost[row]);
    readPeriod(in, row);
    in.read(gHORResultList[row], gHORCupList[row])
        .read(gNew_HORStoryMode, gNew_HORStoryRaceList, gNew_HORStoryResult, gStorySuccess);
    int progress;
    in.read(progress).skip(1);
    add(gUserEventValueGet, progress);
    if (rows == 0) {                                     // there is nothing to watch
        takeStory();
        return true;
    }
    gPendingCoin = gResult_WinCoin;
    gPendingCredits = gResult_WinCredits;
    ClearRacingData();
    gRndSeed.clear();
    gRndClickSeed.clear();
    gRndServerSeed = RndSeed(seedLength);
    in.read(gRaceWeather, RunV::gNoofRacingHorse);
    gRaceTierceOpen = 0;
    gRaceTierceJackpot = 0;
    for (int runner = 1; runner <= RunV::gNoofRacingHorse; ++runner) readStoryRunner(in, runner);

    RaceCardF::gJockeyGuideOpen = true;
    RaceResultF::gResultUpdateStatus = 1;
    openCard(2);
    return true;
}

void retriesLeft() { notice("Register_Message33", {ArrayStr(gArr, 3)}); }
void reloadStory() {
    if (replyHolds(3)) readDetails(gHORStoryRaceList[gSelectHorseNo], gHORStoryResult[gSelectHorseNo]);
}

void racingElsewhere() { tellEntered("Register_Message34", gSelectHorseNo, gHORName[gSelectHorseNo]); }

constexpr Refusal storyRaceRefusals[] = {
    {"1,18-20,34-37", {}, {}, reloadLumar},
    {"31-33", {}, {}, reloadStory},
    {"1,18-20,31,32,35", "Register_Message#"},
    {"34", {}, {}, racingElsewhere},
    {"22", "Register_SingleG2G3"},
    {"33", {}, {}, retriesLeft},
    {"36", "Register_OldHorseNotRegister"},
    {"37", "Register_AgeCount"},
    {"44", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
};

bool Result_HorseOpenNextStory() {
    if (!replyHolds(3)) return false;
    const int row = gSelectHorseNo;
    ReplyReader().read(gHORStoryMode[row], gHORStoryRaceList[row], gHORStoryResult[row]);
    RaceListF::gShowStoryTitle = false;
    return true;
}

bool Result_HorseRetryStoryMode() {
    if (!replyHolds(2)) return false;
    ReplyReader().read(gUserItem[15], gHORStoryResult[gSelectHorseNo]);
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("StoryRetry_Again"));
    return true;
}

void retryTooEarly() {
    gUSR_AdvDate4 = DateToStr(NowAddSec(ArrayInt64(gArr, 1)));
    notice("StoryMode_AdvRemindTime", {getAdvRemindDate(gUSR_AdvDate4)});
}

constexpr Refusal storyRetryRefusals[] = {
    {"1", {}, {}, retryTooEarly},
    {"2", "StoryMode_NotItem", {&gUserItem.cells[15]}},
};

constexpr Transaction rows[] = {
    {"W02", Race, Resent, "fvldup+kn", WorldRaceDetail, Result_WorldRaceDetail, storyRaceRefusals},
    {"H14", Care, Resent, "vfldupkn*", sendLumar, Result_HorseRetryStoryMode, storyRetryRefusals},
    {"H19", Care, Resent, "vldupkn*", sendLumar, Result_HorseOpenNextStory},
};

}  // namespace

extern constinit const Family storyTransactions{rows};

}  // namespace NetProcessF
