// Training and care of the Lumars.
#include "hub/requests.h"
#include "hub/training.h"
#include "net/reply_records.h"
#include "programme/entry.h"
#include "screen/dialogs.h"
#include "screen/tutorial.h"
#include "shop/panels.h"
#include "stable/entered.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/roster.h"
#include "state/rules.h"

#include <algorithm>

using namespace PubF;

namespace NetProcessF {
namespace {

std::string sentName() { return gHORName[sentRow()]; }

// Training.

void endTraining(std::string_view status) {
    if (!status.empty()) tutorial::undone(tutorial::Control::TrainOne);
}

void HorseTraining(RecordWriter& own) {
    sendLumar(own);
    own.field(MainScrF::gSelectTrainNo).field(MainScrF::gNoofTrain);
}

// Cells that have been trained need no lock any more.
void unlockTrained(int row) {
    std::string& locks = gHORLockTrain[row];
    const std::string& board = gHORTrainList[row];
    for (std::size_t cell = 0; cell < std::min(locks.size(), board.size()); ++cell) {
        if (locks[cell] != '1' || board[cell] < 'A' || board[cell] > 'E') continue;
        locks[cell] = '0';
        --gHORNoofLockTrain[row];
    }
}

void showTraining(int row, const std::string& boardBefore) {
    using namespace MainScrF;
    const std::string& board = gHORTrainList[row];
    gTrainFullSuccess = gTrainFullSuccess || CheckFullTraining(board);
    const Abilities now = rosterAbilities(row);
    for (std::size_t k = 0; k < now.size(); ++k) {
        if (now[k] != gOldTrain_Abilities[k]) showChange(SpeedChange + int(k));
    }
    const std::size_t cells = std::min({boardBefore.size(), board.size(), std::size_t(gTrainingGridInterval.size() - 1)});
    for (std::size_t cell = 0; cell < cells; ++cell) {
        if (board[cell] != boardBefore[cell]) gTrainingGridInterval[std::int64_t(cell) + 1] = 2000;
    }
    unlockTrained(row);
}

bool Result_HorseTraining() {
    const int row = sentRow();
    if (!replyHolds(21) || row == 0) return false;
    const std::string boardBefore = gHORTrainList[row];
    int fit, missionValue;
    ReplyReader()
        .read(gCredits, gHORMaxValue[row])
        .read(gHORSpeedPer[row], gHORPower[row], gHORStarting[row], gHORHeart[row], gHORTurnRound[row])
        .read(gHORMaxSpeedPer[row], gHORMaxPower[row], gHORMaxStarting[row], gHORMaxHeart[row], gHORMaxTurnRound[row])
        .read(gHORLevel[row], gHORFit[row], gHORTrainList[row], gHORTrainTarget[row], gHORTrainTime2[row], fit)
        .dates(gHORDailyRegisterDate[row])
        .read(gNewUser, missionValue);
    add(gUserEventValueGet, missionValue);

    using namespace MainScrF;
    if (gHORTrainTime2[row] != gOldTrain_TrainTime2) showChange(ConditionChange);
    if (gSelectTrainNo != 1) {
        gPlayRestSound = true;
        return true;
    }
    gSelectTrainNo = 0;
    if (fit == 0) MsgBoxF::Start_SmallMsgBox(TxtF::Training_NoFit, 1110, 760);
    else showTraining(row, boardBefore);
    return true;
}

// She is entered in a race.
void racingNow() {
    if (const int row = sentRow()) readDetails(gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]);
    RaceF::CheckNearRegisterRacNo();
    MainScrF::tellEntered("Horse_RacingNow", sentRow(), sentName());
}
constexpr Refusal notTrained[] = {{"2,6", {}, {}, racingNow}};

void HorseChangeTrainList(RecordWriter& own) {
    sendLumar(own);
    own.field(gHORLockTrain[MainScrF::gSelectHorseNo]);
}

bool Result_HorseChangeTrainList() {
    const int row = sentRow();
    if (!replyHolds(5) || row == 0) return false;
    int missionValue;
    ReplyReader().read(gActionCount, gActionRacNo, gNewUser, gHORTrainList[row], missionValue);
    add(gUserEventValueGet, missionValue);
    MainScrF::gTrainShrinkInterval = 3000;
    return true;
}

void otherBoard() {
    if (const int row = sentRow()) readDetails(gHORTrainList[row]);
}
constexpr Refusal sameBoard[] = {
    {"1", "Horse_ChangeTrainList", {}, otherBoard},
    {"2", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
};

bool Result_HorseTrainAgain() {
    const int row = sentRow();
    if (!replyHolds(3) || row == 0) return false;
    ReplyReader().read(gHORTrainList[row], gHORTrainTime2[row], gHOREatRaceNo[row]);
    return true;
}

// Name, comment and skills.

void HorseChangeName(RecordWriter& own) {
    sendLumar(own);
    own.text(MainScrF::gSendHorseName);
}

bool Result_HorseChangeName() {
    const int row = sentRow();
    if (!replyHolds(3) || row == 0) return false;
    int missionValue;
    ReplyReader().read(gHORChangeName[row], gNewUser, missionValue);
    add(gUserEventValueGet, missionValue);
    gHORName[row] = MainScrF::gSendHorseName;
    notice("Horse_ChangeNameFinish", {sentName()});
    return true;
}

void nameStays() {
    const int row = sentRow();
    if (row) readDetails(gHORChangeName[row]);
    notice(gHORChangeName[row] == 1 ? "Horse_ChangeNameRegistered" : "Horse_ChangeNameAlready");
}
constexpr Refusal notRenamed[] = {{"1", {}, {}, nameStays}};

void HorseComment(RecordWriter& own) {
    sendLumar(own);
    own.text(MainScrF::gHorseComment);
}

void HorseAddSkill(RecordWriter& own) {
    sendLumar(own);
    own.field(MainScrF::gSendAdv).field(MainScrF::gSelectHorseSkill);
}

bool Result_HorseAddSkill() {
    const int row = sentRow();
    if (!replyHolds(5) || row == 0) return false;
    List<int>* const skills[] = {nullptr,     &gHORSkill1, &gHORSkill2, &gHORSkill3, &gHORSkill4,
                                 &gHORSkill5, &gHORSkill6, &gHORSkill7, &gHORSkill8};
    int level, missionValue;
    ReplyReader().read(gCoin, level).skip(2).read(missionValue);
    add(gUserEventValueGet, missionValue);
    const int skill = MainScrF::gSelectHorseSkill;
    if (skill >= 1 && skill <= 8) (*skills[skill])[row] = level;
    return true;
}
constexpr Refusal skillStays[] = {{"1", "HorseAddSkill_Already"}};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"H02", Training, Resent, "vldupkn***", HorseTraining, Result_HorseTraining, notTrained, endTraining},
    {"H06", Care, None, "vld**", HorseComment},
    {"H08", Care, Resent, "fvldupkn**", HorseChangeName, Result_HorseChangeName, notRenamed},
    {"H09", Care, Resent, "fvldupkn***", HorseAddSkill, Result_HorseAddSkill, skillStays},
    {"H11", Care, Resent, "vfldupkn**", HorseChangeTrainList, Result_HorseChangeTrainList, sameBoard},
    {"H18", Care, Resent, "vldupkn*", sendLumar, Result_HorseTrainAgain},
};

}  // namespace

extern constinit const Family careTransactions{rows};

}  // namespace NetProcessF
