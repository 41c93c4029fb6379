// Clearing and checking the race card, and the targets that lead a race to the server's result.
#include "simulation/card.h"

#include "engine/log.h"
#include "simulation/rules.h"
#include "state/random.h"
#include "state/records.h"

using namespace RunV;

namespace RaceF {

void ClearRacingData() {
#define X(type, name) name.clear();
    RACE_CARD_COLUMNS(X)
#undef X
    gRAC_HOR_HaveFireParticle = false;
    RaceCardF::gJockeyGuideOpen = false;
}

int runnerInStall(int stall) {
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        if (gRAC_DrawNo[i] == stall) return i;
    }
    return 0;
}

int CheckRacingStart() {
    if (PubF::gRndServerSeed.empty()) {
        engine::log("CheckRacingStart - PubF.gRndServerSeed");
        return 0;
    }
    PerRunner<bool> taken;
    bool complete = gNoofRacingHorse >= 0 && gNoofRacingHorse <= gMaxRacingHorse;
    for (int i = 1; complete && i <= gNoofRacingHorse; ++i) {
        const int place = gRAC_Result[i];
        complete = place >= 1 && place <= gNoofRacingHorse && !taken[place];
        if (complete) taken[place] = true;
    }
    if (!complete) engine::log("CheckRacingStart - gRAC_Result");
    return complete;
}

void Prepare_Winner() {
    drawSteeringStarts();
    drawMargins();
}

void drawSteeringStarts() {
    gRacRunAIWinner.clear();
    gRacRunAIWinnerDis.clear();
    gRacRunAIWinnerTempDis.clear();
    gRacRunWinDistance.clear();
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        gRacRunAIWinnerStart[i] = gRacLastDistance[1] - float(RunF::draw(20001));
    }
}

void drawMargins() {
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        const int place = gRAC_Result[i];
        if (place >= 1 && place <= gNoofRacingHorse) gRacRunAIWinner[place] = i;
    }
    const int winner = gRacRunAIWinner[1];
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        gRacRunAIWinnerDis[i] = float(PubF::Int(gRAC_WinDistance[i] / 100 * gRunHorseActualWidth));
        gRacRunAIWinnerTempDis[i] = gRacRunAIWinnerDis[i];
        if (i == winner) continue;
        const float ahead = gRAC_WinDistance[i] + float(RunF::draw(400));
        gRacRunAIWinnerTempDis[i] = float(PubF::toInt(ahead / 100 * gRunHorseActualWidth));
    }
    for (int place = 1; place <= gNoofRacingHorse; ++place) {
        gRacRunWinDistance[place] =
            PubF::toInt64(gRacRunAIWinnerDis[winner] - gRacRunAIWinnerDis[gRacRunAIWinner[place]]);
    }
}

}  // namespace RaceF
