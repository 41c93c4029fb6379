// What the replies of several kinds of races have in common.
#include "race/race_reply.h"

#include "net/reply_records.h"
#include "programme/race_shown.h"
#include "screen/scenes.h"
#include "simulation/card.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"

#include <algorithm>

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;

namespace NetProcessF {

bool numbersRunners(const Fields& fields, int first, int rowFields, int rows) {
    RunV::PerRunner<bool> taken;
    if (rows < 1 || rows > RunV::gMaxRacingHorse) return false;
    for (int row = 0; row < rows; ++row) {
        const int number = ArrayInt(fields, first + row * rowFields);
        if (number < 1 || number > rows || taken[number]) return false;
        taken[number] = true;
    }
    return true;
}

void readOutfit(ReplyReader& in, int r) {
    in.read(gRAC_HOR_HR[r], gRAC_HOR_Hair[r], gRAC_HOR_Hair2[r], gRAC_HOR_HA[r], gRAC_HOR_HB[r], gRAC_HOR_HBColor[r])
        .read(gRAC_HOR_HC[r], gRAC_HOR_HD[r], gRAC_HOR_HEColor1[r], gRAC_HOR_HEColor2[r], gRAC_HOR_HFColor1[r])
        .read(gRAC_HOR_HFColor2[r], gRAC_HOR_HGColor1[r], gRAC_HOR_ItemGood[r], gRAC_HOR_Shoe[r]);
}

void readStrategy(ReplyReader& in, int r) {
    std::string digits;
    in.read(digits);
    int* const choices[] = {&gRAC_HOR_ChangeRunningMethod[r], &gRAC_HOR_F100[r], &gRAC_HOR_L800[r], &gRAC_HOR_Pos[r]};
    for (std::size_t i = 0; i < std::size(choices) && !digits.empty(); ++i)
        *choices[i] = toInt(digits.substr(std::min(i, digits.size()), 1));
}

void reloadLumar() {
    if (replyHolds(fieldsEnd(1, horseRecordFields))) ChangeHorseInfo(1, 0, gSelectHorseNo);
}

void readAbilities(ReplyReader& in, int row) {
    in.read(gHORSpeedPer[row], gHORPower[row], gHORStarting[row], gHORHeart[row], gHORTurnRound[row], gHORGreen[row])
        .read(gHORDirt[row], gHORLevel[row])
        .read(gHORDistance1[row], gHORDistance2[row], gHORDistance3[row], gHORDistance4[row], gHORFit[row]);
    gHORTopDistance[row] = getTopDistance(row);
}
void readSkills(ReplyReader& in, int row) {
    in.read(gHORSkill1[row], gHORSkill2[row], gHORSkill3[row], gHORSkill4[row], gHORSkill5[row], gHORSkill6[row])
        .read(gHORSkill7[row], gHORSkill8[row]);
}
void readBoard(ReplyReader& in, int row) {
    in.read(gHORTrainList[row]);
    gHORLockTrain[row].clear();
    gHORNoofLockTrain[row] = 0;
}
void readCareer(ReplyReader& in, int row) {
    in.read(gHORNoofRace[row], gHORINT[row], gHORG1[row], gHORG2[row], gHORG3[row])
        .read(gHORFirst[row], gHORSecond[row], gHORThird[row], gHORFourth[row], gHORLost[row]);
}
void readPeriod(ReplyReader& in, int row) {
    in.read(gHORCurRaceCount[row], gHORCurPoint[row], gHORCurNoofRace[row], gHORCurINT[row], gHORCurG1[row])
        .read(gHORCurG2[row], gHORCurG3[row], gHORCurFirst[row], gHORCurSecond[row], gHORCurThird[row])
        .read(gHORCurFourth[row], gHORCurLost[row]);
}
void readPlayerCareer(ReplyReader& in) {
    in.read(gUserNoofRace, gUserINT, gUserG1, gUserG2, gUserG3)
        .read(gUserFirst, gUserSecond, gUserThird, gUserFourth, gUserLost);
    gUserFullTime_RaceNo = 0;                            // the trophies are fetched anew
}

void openCard(int type) {
    RaceCardF::gRaceCardRaceType = type;
    LoadingBoxF::GoScene("RaceCard");
}

}  // namespace NetProcessF
