// The computer's riding: one choice per decision, from the runner's strategy and the room around it.
#include "simulation/rules.h"

#include "simulation/track.h"

using namespace RunV;

namespace RunF {
namespace {

// Pushes or holds back to stay at the allowed speed.
std::string keepSpeed(int h, float allowed, int strong) {
    std::string action = ComputerPushHorse(h, allowed, strong);
    return action.empty() ? ComputerStopHorse(h, allowed) : action;
}

// Into a lane that is free, or whose runner can be pushed.
std::string takeLaneIn(int h) {
    const bool open = CheckRightHorse(h, 10) == 10 || gRacComputerControl[gCRHRetHorseNo];
    return open ? ComputerRightHorse(h, 1, 2) : "";
}
std::string takeLaneOut(int h) {
    const bool open = CheckLeftHorse(h, 10) == 10 || gRacComputerControl[gCLHRetHorseNo];
    return open ? ComputerLeftHorse(h, 1, 2) : "";
}

// Toward the rail in the opening and in the middle of the race.
std::string closeToRail(int h) {
    if (gRacRunHor[h] <= gRacRunDistance[1]) {
        if (CheckRightHorse(h, 80) > 40) return ComputerRightHorse(h, 1, 2);
        return CheckRightHorse(h, 40) >= 1 ? ComputerRightHorse(h, 1, 1) : "";
    }
    return gRacUserActionStopLR[h] == 0 && CheckRightHorse(h, 40) >= 1 ? ComputerRightHorse(h, 0, 2) : "";
}

// The same on the last bend; near its end only into a lane that stays free.
std::string closeToRailOnBend(int h) {
    if (gRacUserActionStopLR[h] != 0) return "";
    const int room = CheckRightHorse(h, 40);
    if (room < 1) return "";
    const bool early = gRacRunHor[h] < gRacControlLFStart - 10000;
    return early || CheckFrontHorse(h, 600, float(-room)) == 600 ? ComputerRightHorse(h, 0, 2) : "";
}

// Is another so close ahead that a runner without a lane looks for one? The rear of the field comes closer first.
bool heldUp(int h) { return CheckFrontHorseDistance(h) <= (SortHorseHOR(h) >= 7 ? 2 : 3) * runnerLength; }

// The lane for the run-in, chosen before the home straight.
std::string chooseLane(int h) {
    const float ver = gRacRunVer[h];
    const bool close = CheckFrontHorseDistance(h) <= 3 * runnerLength;
    switch (gRacRunTRPos[h]) {
        case 1:
            if (ver > 164) return takeLaneIn(h);
            return close && CheckRightHorse(h, 10) == 10 ? ComputerRightHorse(h, 0, 2) : "";
        case 2:
            if (ver < 164) return close ? takeLaneOut(h) : "";
            return ver > 330 ? takeLaneIn(h) : "";
        case 3:
            return close && ver < 330 ? takeLaneOut(h) : "";
        default:
            return gRacRunHor[h] >= gRacHorRunningMethodLeftMove[h] && heldUp(h) ? takeLaneOut(h) : "";
    }
}

std::string chooseLane_HV(int h) {
    const float ver = gRacRunVer[h];
    if (gRacRunHor[h] < gRacControlLFStart + 6000) return "";
    switch (gRacRunTRPos[h]) {
        case 1:
            return ver > 150 && CheckRightHorse(h, 10) == 10 ? ComputerRightHorse(h, 0, 2) : "";
        case 2:
            if (ver >= 150 && ver <= 300) return "";
            if (CheckRightHorse(h, 10) != 10) return "";
            return ver > 300 ? ComputerRightHorse(h, 0, 2) : ComputerLeftHorse(h, 0, 2);
        case 3:
            return ver < 300 && CheckRightHorse(h, 10) == 10 ? ComputerLeftHorse(h, 0, 2) : "";
        case 0: {
            constexpr float inside = 2, outside = 1;
            float& side = gRacHorSelectLR[h];
            if (!heldUp(h)) return "";
            if (CheckRightHorse(h, 30) == 30 && side != outside) {
                side = inside;
                return ComputerRightHorse(h, 1, 2);
            }
            if (CheckLeftHorse(h, 10) == 10 && side != inside) {
                side = outside;
                return ComputerLeftHorse(h, 1, 2);
            }
            return gRacComputerControl[gCLHRetHorseNo] ? ComputerLeftHorse(h, 1, 2) : "";
        }
        default:
            return "";
    }
}

void chooseAction(int h, bool slopes) {
    const float hor = gRacRunHor[h], speed = gRacRunCurSpeed[h];
    const float top = float(gRacRunCurMaxSpeed[h]) - (slopes ? float(RoundReduceSpeedAdj(h)) : 0);
    const float opening = top - gRacHorRunningMethodAdj1[h], middle = top - gRacHorRunningMethodAdj2[h];
    const bool fast = slopes || speed >= float(gRacRunCurMaxSpeed[h] - 160);   // enough to change lanes
    std::string& action = gRacUserAction[h];

    action.clear();
    if (hor >= 0 && hor <= gRacFirstDistance[1]) {
        action = keepSpeed(h, opening, 1);
    } else if (hor > gRacFirstDistance[1] && hor <= gRacRunDistance[3]) {
        if (fast) action = closeToRail(h);
        if (!action.empty()) return;
        if (hor > gRacFirstDistance[2]) {
            action = keepSpeed(h, middle, 0);
        } else {
            const bool behind = !slopes && hor == gRacFirstDistance[2] &&
                                gRacRunHor[FindHorsePos(SortHorseHOR(h) - 1)] - hor > 300;
            action = keepSpeed(h, behind ? opening - 10 : opening, 1);
        }
    } else if (hor >= 0 && hor <= gRacControlLFEnd) {
        if (hor >= gRacControlLFStart) action = slopes ? chooseLane_HV(h) : chooseLane(h);
        else if (fast) action = closeToRailOnBend(h);
        if (!action.empty()) return;
        action = keepSpeed(h, hor >= gRacLastDistance[8] ? top - gRacHorRunningMethodAdj3[h] : middle, 1);
    } else {
        ComputerClickHorse(h, gRacComputerDefaultHitLR[h]);
    }
}

}  // namespace

void ComputerControl(int h) { chooseAction(h, false); }
void ComputerControl_HV(int h) { chooseAction(h, true); }

std::string ComputerPushHorse(int h, float allowed, int strong) {
    const float speed = gRacRunCurSpeed[h];
    if (speed < allowed - 20) return strong ? "11" : "1";
    return speed < allowed - 5 ? "1" : "";
}

std::string ComputerStopHorse(int h, float allowed) { return gRacRunCurSpeed[h] > allowed ? "4" : ""; }

std::string ComputerRightHorse(int h, int restricted, int power) {
    if (RacecourceF::straightCourse()) return "";
    if (restricted) return power == 1 ? "3" : "33";
    return CheckRightHorse(h, 80) >= 41 ? "33" : CheckRightHorse(h, 40) >= 1 ? "3" : "";
}

std::string ComputerLeftHorse(int h, int restricted, int power) {
    if (RacecourceF::straightCourse()) return "";
    if (restricted) return power == 1 ? "2" : "22";
    return CheckLeftHorse(h, 80) >= 41 ? "22" : CheckLeftHorse(h, 40) >= 1 ? "2" : "";
}

std::string ComputerClickHorse(int h, int defaultSide) {
    const bool out = CheckLeftHorse(h, 20) > 19, in = CheckRightHorse(h, 20) > 19;
    std::string& last = gRacHorTempLastClickLR[h];
    if (out || in) last = !out || (defaultSide == 1 && in) ? "6" : "5";
    else if (last.empty()) last = defaultSide == 1 ? "6" : "5";
    gRacUserAction[h] = last + last;
    return last;
}

int SortHorseHOR(int h) {
    int place = 1;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        if (gRacRunHor[i] > gRacRunHor[h] || (gRacRunHor[i] == gRacRunHor[h] && i < h)) ++place;
    }
    return place;
}

int FindHorsePos(int place) {
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        if (SortHorseHOR(i) == place) return i;
    }
    return 1;
}

namespace {

// A difference of at most 0 is near while it stays above a bound that widens from -1 for runners well ahead of their
// method's position to -5 for those behind it.
int nearBound(int position, int methodPosition) {
    const int ahead = methodPosition - position;
    return ahead >= 4 ? -1 : ahead == 3 ? -2 : ahead == 2 ? -3 : ahead == 1 ? -4 : -5;
}

}  // namespace

int getSpeedStatus(float difference, int fast, int position, int methodPosition) {
    if (difference > 0) return difference > 80 ? 1 : difference > 30 ? 2 : 3;
    if (difference < -10) return difference >= -30 ? 6 : difference >= -90 ? 7 : 8;
    const float bound = float(nearBound(position, methodPosition));
    if (difference >= bound) return fast == 0 ? 4 : 5;
    return difference >= bound - 5 ? 5 : 6;
}

int getPacingStatusPoint(float difference, int fast, int position, int methodPosition) {
    if (difference > 0) return -4;
    const float bound = float(nearBound(position, methodPosition));
    if (difference >= bound) return fast == 0 ? 3 : 1;
    return difference >= bound - 5 ? 1 : -2;
}

}  // namespace RunF
