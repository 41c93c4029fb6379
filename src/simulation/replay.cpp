// The recording of the last 200 m and its replay. It restores what the live race did and draws nothing.
#include "simulation/race.h"

#include "simulation/rules.h"
#include "state/random.h"

using namespace RunV;

namespace MainF {

void clearReplay() {
    gRacReplayFirstTime = true;
    gRacReplayClickSeed.clear();
#define X(name, field) \
    name##Arr.clear(); \
    name##Count = 0;
    REPLAY_COLUMNS(X)
#undef X
}

void StoreReplayStr() {
    if (gRacReplayFirstTime) gRacReplayClickSeed = PubF::gRndClickSeed.text();
    gRacReplayFirstTime = false;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
#define X(name, field) \
    name##Arr.push_back(float(field[i])); \
    ++name##Count;
        REPLAY_COLUMNS(X)
#undef X
    }
}

void ReadyReplay() {
#define X(name, field) name##Count = 0;
    REPLAY_COLUMNS(X)
#undef X
    gRacControlView = gGateOpen = lGateDelateOK = lGateHide = false;
    PubF::gRndClickSeed = gRacReplayClickSeed;
    lRaceCameraNo = 0;
    gRacMode = modeReplay;
    gRacStatus = statusRunning;
    lReplyStart = true;
}

bool getReplayRunningValue() {
    if (gRacReplayHorCount >= gRacReplayHorArr.size()) {
        clearReplay();
        return true;
    }
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
#define X(name, field) field[i] = decltype(+field[i])(name##Arr[name##Count++]);
        REPLAY_COLUMNS(X)
#undef X
        ++lFootPrintCount[i];
    }
    gRacRunTheFastestHorseNo = RunF::FindTheFastestHorseNo();
    return gRacRunHor[gRacRunSortHor[3]] >= (gRacDistance + 20) * 100;
}

}  // namespace MainF
