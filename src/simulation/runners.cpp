// What a runner brings to the race, and the random values of computer runners.
#include "simulation/rules.h"

#include "simulation/card.h"
#include "simulation/race.h"
#include "state/random.h"
#include "state/records.h"

using namespace RunV;

namespace RunF {
namespace {

// By class: GIII and below, GII, GI and above.
int byClass(int raceClass, int low, int middle, int high) {
    return raceClass == 7 ? middle : raceClass == 8 || raceClass == 9 ? high : low;
}

// How much longer than the best a runner stays in the gate.
int startingDelay(int starting) {
    if (starting >= 80) return 0;
    if (starting >= 60) return 20;
    if (starting >= 40) return 40;
    return starting >= 20 ? 60 : 80;
}

}  // namespace

int draw(int count) { return int(PubF::Int(PubF::Rnd() * float(count))); }

void getComputerHorse(int h) {
    gRacComputerControl[h] = true;
    gRacUserID[h] = 0;
    if (gRacClass >= 6 && gRacClass <= 9) gRacHORPoint[h] = byClass(gRacClass, 70, 90, 110);
    gRacHORClass[h] = gRacClass;
    gRacHORDistance[h] = gRacDistance;
    gRacHORMaxPower[h] = getDefaultMaxPower(gRacDistance);
#define X(type, name, value) name[h] = value;
    COMPUTER_RUNNER_COLUMNS(X)
#undef X
    gRacHORRunningMethod[h] = getRNDRunningMethod();
    gRacHORRMPos[h] = getRNDRMPos(4, gRacHORRunningMethod[h]);
    getRNDHorseSpeed(3, h, "", gRacClass, 0);
    getRNDHorsePower(3, h, "", gRacClass, 0);
    gRacHORAge[h] = getRNDAge("");
    gRacHORStarting[h] = gRacHORControl[h] = gRacHORTurnRound[h] = gRacHORBoomLR[h] = gRacHORAcceptHit[h] = 100;
}

void InitRunVariable() {
    gRacTotalTime = 0;
    gRacTempResult = 0;
    gRacRunSortHor.clear();
    gRacRunSortVer.clear();
    MainF::clearReplay();
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        gRacRunTempHor[i] = gRacRunHor[i];
        gRacRunTempVer[i] = gRacRunVer[i];
        gRacRunImageNo[i] = 1;
        gRacRunLastImageNo[i] = 0;
    }
    RacecourceF::Init_HorseStartPos();
}

void CalHorseRunningValue(int h) {
#define X(type, name) name[h] = type{};
    RUN_STATE_COLUMNS(X)
#undef X
    gRacRunUserTime = 0;
    gRacUserActionClickFlag[h] = float(gRacHORAcceptHit[h] / 100 * 20 + 10);
    gRacRunGateDelate[h] = 300;
    if (gRacComputerControl[h]) {
        gRacRunGateDelate[h] = draw(80) + startingDelay(gRacHORStarting[h]);
        gRacHorRunningMethodAdj1[h] = float(RaceF::gRAC_HOR_Adj1[h]);
        gRacHorRunningMethodAdj2[h] = float(RaceF::gRAC_HOR_Adj2[h]);
        gRacHorRunningMethodAdj3[h] = float(RaceF::gRAC_HOR_Adj3[h]);
        gRacRunTRPos[h] = RaceF::gRAC_HOR_Adj4[h];
        gRacHorRunningMethodLeftMove[h] = gRacControlLFStart + float(draw(5000));
        gRacComputerDefaultHitLR[h] = 1;
    }
    gRacRunCurTopPower[h] = float(gRacRunTopPower[h]);
    gRacRunCurSpeed[h] = float(gRacHORMaxSpeed[h] - 300);
    gRacRunCurMaxSpeed[h] = gRacHORMaxSpeed[h];
    gRacRunCurPower[h] = gRacHORMaxPower[h];
}

int getRNDRunningMethod() { return draw(4) + 1; }

int getRNDRMPos(int grade, int method) {
    int position;
    if (grade == 6 || grade == 7) {
        position = draw(2) == 1 ? 1 : 2;
    } else {
        const int oneIn = grade == 4 ? 6 : grade == 5 ? 4 : 8;   // has the first position
        position = draw(oneIn) == 1 ? 1 : draw(2) + 2;
    }
    return position + (method == 2 ? 1 : method == 3 ? 3 : method == 4 ? 5 : 0);
}

void getRNDHorseSpeed(int mode, int h, const std::string& period, int raceClass, int base) {
    if (mode == 3) {
        gRacHORMaxSpeed[h] = gRacHORBMaxSpeed[h] = draw(4) + byClass(raceClass, 970, 972, 976);
    } else if (mode == 2) {
        gRacHORMaxSpeed[h] = base - (period.starts_with('2') ? 8 : period.starts_with('1') ? 6 : 10) - draw(6);
    }
}

void getRNDHorsePower(int mode, int h, const std::string& period, int raceClass, int base) {
    if (mode == 3) {
        gRacHORTopPower[h] = gRacHORBTopPower[h] = draw(50) + byClass(raceClass, 280, 300, 350);
    } else if (mode == 2) {
        gRacHORTopPower[h] = base - (period.starts_with('2') ? 70 : period.starts_with('1') ? 50 : 90) - draw(31);
    }
    gRacRunTopPower[h] = gRacHORTopPower[h];
}

int getRNDAge(const std::string& validity) {
    if (validity == "A3") return 3;
    if (validity == "A4") return 4;
    return validity == "W2" || validity == "W3" || validity == "G1" ? draw(3) + 4 : draw(4) + 3;
}

std::string getRNDSex() { return draw(30) == 0 ? "F" : "M"; }
int getRNDGreen() { return 3; }
int getRNDDirt(int raceClass) { return raceClass == 7 || raceClass == 8 ? 3 : draw(2) + 2; }
int getRNDRain(int raceClass) { return raceClass == 8 ? 3 : raceClass == 7 ? draw(2) + 2 : draw(3) + 1; }

int getHorseHair(int code) {
    switch (code) {
        case 4: case 9: return 1 + draw(4);
        case 5: return 2 + draw(2);
        case 6: case 7: return 2 + draw(3);
        case 11: case 12: return draw(2) != 0 ? 6 : 3;
        case 1: case 2: case 3: case 8: case 10: return 1 + draw(5);
        default: return 0;
    }
}

}  // namespace RunF
