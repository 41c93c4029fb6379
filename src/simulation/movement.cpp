// Room and movement: how runners advance, move in and out, push each other and get past one that is in the way.
//
// A runner reaches from its nose one length back, and from its place one width outward.
#include "simulation/rules.h"

#include "simulation/race.h"
#include "state/random.h"

#include <algorithm>

using namespace RunV;

namespace RunF {
namespace {

// Measures the room around a runner and uses it either to move that runner at once or to note how
// far it and its neighbours should move. The Check functions return the room and leave the
// limiting runner and a count in globals, which callers must read before the next check in the
// same direction overwrites them. Horse...Move functions change positions; Cal...Move functions
// only raise entries in the request tables. CalFrontMove chooses between giving way, passing and
// pushing aside by the phase of the race.
enum class Side { In, Out };

// The room for a move to one side. Lanes are counted outward here, so a move inward is tested in the mirror.
int sideRoom(Side side, int h, int move, int& limiting, int& count) {
    const float* const hor = gRacRunHor.cells;
    const float* const ver = gRacRunVer.cells;
    // Only runners whose noses are within one length of h's, ahead or behind, can be in the way.
    const float back = hor[h] - runnerLength, front = hor[h] + runnerLength;
    const float own = ver[h], ownEdge = own + runnerWidth, moved = float(move);
    const bool in = side == Side::In;
    const float movedFrom = in ? own - moved : own + moved, movedTo = movedFrom + runnerWidth;
    int room = move;
    limiting = count = 0;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        if (i == h || hor[i] < back || hor[i] > front) continue;
        const float other = ver[i], otherEdge = other + runnerWidth;
        const bool beside = movedFrom <= otherEdge && movedTo >= other;
        // A move wider than a runner could end beyond a neighbour without touching it at the
        // destination, so those starting within two widths on that side count as well.
        const bool jumped = moved > runnerWidth && (in ? other >= own - 2 * runnerWidth && other <= own
                                                       : other >= own && other <= ownEdge + runnerWidth);
        if (!beside && !jumped) continue;
        ++count;
        // One unit always stays free between two runners: with h at 100 and the other's edge at
        // 90, the room inward is 9. Overlapping runners give a negative gap, which becomes 0
        // below.
        const float gap = in ? own - otherEdge - 1 : other - ownEdge - 1;
        if (gap >= float(room)) continue;
        room = std::max(int(gap), 0);
        limiting = i;
    }
    // The edge of the course can cut the room without naming a limiting runner. For a runner
    // already beyond the edge the result can be negative, which sideMove turns into a step back.
    const float toLimit = in ? own - gRunRaceCourseTop : gRunRaceCourseBottom - ownEdge;
    return float(room) > toLimit ? int(toLimit) : room;
}

// Goes through the public checks so that their globals are filled for limitingRunner.
int sideRoom(Side side, int h, int move) {
    return side == Side::In ? CheckRightHorse(h, move) : CheckLeftHorse(h, move);
}

int limitingRunner(Side side) { return side == Side::In ? gCRHRetHorseNo : gCLHRetHorseNo; }

void sideMove(Side side, int h, int move) {
    const int room = sideRoom(side, h, move);
    gRacRunVer[h] += float(side == Side::In ? -room : room);
    float& head = MainF::gHorseHeadMoveLeftRight[h];
    // Cleared first, so that a move of 2 or less leaves the head straight.
    head = 0;
    if (room <= 2) return;
    const float turn = PubF::Rnd() / 2, share = float(room) / 10;
    // The head turns the way the runner goes, which the direction of the course mirrors.
    const bool toLeft = (side == Side::In) == (MainF::gTrack_LeftRight == 1);
    // A longer move turns the head further, up to 2 either way: room 5 gives a share of 0.5, and
    // with a turn of 0 the head goes to 1.
    head = toLeft ? std::max(share * (turn - 2), -2.0f) : std::min(share * (2 - turn), 2.0f);
}

// Notes the wish of h and passes what is lacking down the row of neighbours, without moving
// anyone. For a move of 50 with room 20, the neighbour is asked for 30; if that one has room 10,
// the next is asked for 20.
void askForMove(Side side, int h, int move) {
    auto& asked = side == Side::In ? gRacRunRemindRightNext : gRacRunRemindLeftNext;
    // The largest request stands, so a later, smaller one cannot weaken it.
    const auto ask = [&asked](int runner, int way) { asked[runner] = std::max(asked[runner], way); };
    const int room = sideRoom(side, h, move);
    int next = limitingRunner(side);
    if (next != 0) {
        int way = move - room;
        if (way < 1) return;
        for (int pushed = 1; pushed <= 4 && next != 0 && way > 0; ++pushed) {
            ask(next, way);
            // The chain ends at the fourth neighbour, whose own room is no longer measured.
            if (pushed == 4) break;
            way -= sideRoom(side, next, way);
            next = limitingRunner(side);
        }
    }
    ask(h, move);
}

void showHint(int h, int hint, int decisions) {
    const int now = gRacUserImagePrev[h];
    // Hints 5 and 6 hold until their count has run out; others are replaced at once.
    if (gRacUserLeftImageCount[h] != 0 && (now == 5 || now == 6)) return;
    gRacUserLeftImageCount[h] = decisions;
    gRacUserImagePrev[h] = hint;
}

// Behind runner j in the home straight: one of the two gives way to a side.
void makeWayInHomeStraight(int h, int j) {
    // As the lanes of h and j overlap, both distances lie between 5 and a width plus 5. With j 30
    // further out than h, out is the width plus 5 and in is the width minus 25.
    const float out = std::min(gRacRunVer[j] - gRacRunVer[h] + runnerWidth + 5, runnerWidth + 5);
    const float in = std::min(gRacRunVer[h] - gRacRunVer[j] + runnerWidth + 5, runnerWidth + 5);
    const int outMove = int(out), inMove = int(in);
    // Room equal to the full move means that neither a runner nor the edge of the course cuts it
    // short.
    const auto free = [](Side side, int runner, int move) { return sideRoom(side, runner, move) == move; };
    const auto outLaneFree = [&] { return free(Side::Out, h, outMove) && CheckFrontHorse(h, 320, out) == 320; };
    const auto inLaneFree = [&] { return free(Side::In, h, inMove) && CheckFrontHorse(h, 320, -in) == 320; };

    // A slow j settles the matter before any lanes are compared: it is asked outward and h keeps
    // its lane.
    if (CheckHorseTooSlow(j, 1)) {
        CalLeftMove(j, 200);
        return ReduceTopPower(j, 50);
    }
    if (CheckHorseTooSlow(j, 0)) {
        CalLeftMove(j, 150);
        return ReduceTopPower(j, 20);
    }
    enum { HOut, HIn, JOut, JIn } choice;
    const bool atRail = gRacRunVer[h] - in < 1;
    // The shorter way apart is tried first: h inside j goes in, or else j goes out. If no option
    // is free, h still asks, because askForMove presses the neighbours for room.
    if (gRacRunVer[h] < gRacRunVer[j]) {
        if (atRail) choice = free(Side::Out, j, inMove) || !free(Side::Out, h, outMove) ? JOut : HOut;
        else choice = inLaneFree() ? HIn : free(Side::Out, j, inMove) ? JOut : outLaneFree() ? HOut : HIn;
    } else {
        if (atRail) choice = HOut;
        else choice = outLaneFree() ? HOut : free(Side::In, j, outMove) ? JIn : inLaneFree() ? HIn : HOut;
    }
    const bool outward = choice == HOut || choice == JOut;
    const int mover = choice == HOut || choice == HIn ? h : j;
    // Moving j outward opens the same gap as moving h inward by that distance, so JOut shares
    // inMove with HIn, and JIn shares outMove with HOut.
    const int move = choice == HOut || choice == JIn ? outMove : inMove;
    askForMove(outward ? Side::Out : Side::In, mover, move);
    // 2 stands for outward and 1 for inward, as with the side in HorseClick.
    gRacComputerDefaultHitLR[mover] = outward ? 2 : 1;
}

// Behind runner j in the middle of the race, and faster: past it on the outside, if those beside can give way.
void passOutside(int h, int j, bool heldUp) {
    const float way = gRacRunVer[j] - gRacRunVer[h] + runnerWidth + 1;
    const int move = int(way);
    // Called for the limiting runner and the count it leaves behind; the room itself is not
    // needed.
    CheckLeftHorse(h, move);
    int hint = 5;
    if (gCLHNoofLeftHorse != 0) {
        // Kept now, because checking the first runner replaces the result with whoever limits that
        // one.
        const int first = gCLHRetHorseNo;
        const bool firstFree = first != 0 && float(CheckLeftHorse(first, move)) == way;
        const int second = first != 0 && !firstFree ? gCLHRetHorseNo : 0;
        if (!firstFree && (second == 0 || float(CheckLeftHorse(second, move)) != way)) {
            if (heldUp && (gRacUserImagePrev[h] != 4 || gRacUserLeftImageCount[h] == 0)) {
                gRacUserImagePrev[h] = 4;
                gRacUserLeftImageCount[h] = 5;
            }
            return;
        }
        gRacUserActionStopLR[first] = 5;
        if (second != 0) gRacUserActionStopLR[second] = 5;
        // Passing costs h more when two runners have to give way than when one does.
        ReduceTopPower(h, second == 0 ? 1 : 2);
        hint = 6;
    }
    showHint(h, hint, 6);
    CalLeftMove(h, move);
    gRacUserActionStopLR[h] = 5;
}

// How far the whip makes a runner drift in the home straight, by its control.
int whipDrift(int control) {
    // Less control means more drift: 30 gives 5, 31 gives 4. Values outside 0 to 100 give none.
    if (control < 0 || control > 100) return 0;
    if (control <= 10) return 6;
    if (control <= 30) return 5;
    if (control <= 50) return 4;
    if (control <= 70) return 3;
    return control <= 90 ? 2 : 1;
}

void moveSlowRunnerAside(int j) {
    CalLeftMove(j, 100);
    gRacUserActionStopLR[j] = 5;
    ReduceTopPower(j, 10);
}

}  // namespace

// Right is inward and left outward; each direction has its own globals, so checking one keeps the
// other's result.
int CheckRightHorse(int h, int move) { return sideRoom(Side::In, h, move, gCRHRetHorseNo, gCRHNoofRightHorse); }
int CheckLeftHorse(int h, int move) { return sideRoom(Side::Out, h, move, gCLHRetHorseNo, gCLHNoofLeftHorse); }

float CheckFrontHorse(int h, float advance, float shift) {
    const float* const hor = gRacRunHor.cells;
    const float* const ver = gRacRunVer.cells;
    const float own = hor[h], reach = own + advance, lane = ver[h] + shift, laneEdge = lane + runnerWidth;
    float room = advance;
    gCFHRetHorseNo = gCFHNoofFrontHorse = 0;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        const float tail = hor[i] - runnerLength;
        // Tails are measured against the nose of h, which also leaves out h itself and runners it
        // already overlaps lengthwise.
        if (tail <= own || tail > reach || ver[i] > laneEdge || ver[i] + runnerWidth < lane) continue;
        ++gCFHNoofFrontHorse;
        if (tail - own - 1 >= room) continue;
        room = std::max(tail - own - 1, 0.0f);
        gCFHRetHorseNo = i;
    }
    return room;
}

// Measures nose to nose, unlike CheckFrontHorse, and leaves its globals alone; 2000 means nobody
// nearer in the lane.
float CheckFrontHorseDistance(int h) {
    const float* const hor = gRacRunHor.cells;
    const float* const ver = gRacRunVer.cells;
    const float own = hor[h], lane = ver[h], laneEdge = lane + runnerWidth;
    float nearest = 2000;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        const bool inLane = laneEdge >= ver[i] && lane <= ver[i] + runnerWidth;
        if (hor[i] > own && hor[i] - own < nearest && inLane) nearest = hor[i] - own;
    }
    return nearest;
}

void HorseFrontMove(int h, float advance) {
    const float room = CheckFrontHorse(h, advance, 0);
    if (room > 0) gRacRunHor[h] += room;
    const int ahead = gCFHRetHorseNo;
    // The reminder is set only when h was cut short by a slower runner.
    if (ahead != 0 && room != advance && gRacRunCurSpeed[h] > gRacRunCurSpeed[ahead]) gRacRunRemindFrontNext[h] = 60;
    gRacRunLastMove[h] = room;
}

void HorseRightMove(int h, int move) { sideMove(Side::In, h, move); }
void HorseLeftMove(int h, int move) { sideMove(Side::Out, h, move); }
void CalRightMove(int h, int move) { askForMove(Side::In, h, move); }
void CalLeftMove(int h, int move) { askForMove(Side::Out, h, move); }

void CalFrontMove(int h, float advance) {
    const float room = CheckFrontHorse(h, advance, 0), hor = gRacRunHor[h];
    // Saved before the lane checks further down overwrite it.
    const int j = gCFHRetHorseNo;
    if (j == 0) return;
    if (hor >= gRacRunDistance[4]) {
        makeWayInHomeStraight(h, j);
    } else if (hor >= gRacRunDistance[1] && hor <= gRacControlLFStart) {
        if (!CheckHorseTooSlow(j, 0)) {
            // Passing needs a speed advantage of at least 15. Held up means losing 3 or more of
            // the advance, such as 9 of 12.
            if (gRacRunCurSpeed[h] >= gRacRunCurSpeed[j] + 15) passOutside(h, j, advance - room >= 3);
        } else {
            moveSlowRunnerAside(j);
            showHint(h, 6, 5);
        }
    } else if (hor > gRacControlLFStart && hor <= gRacControlLFEnd && CheckHorseTooSlow(j, 0)) {
        moveSlowRunnerAside(j);
    }
}

void HorseClick(int h, float amount, int side, int power) {
    if (gRacRunCurTopPower[h] <= 0 || gRacRunCurPower[h] <= 0) return;
    if (gRacRunHor[h] > gRacRunDistance[4]) {
        gRacUserActionLRClick[h] = side + (power == 2 ? 2 : 0);
        // Power 2 doubles the drift: a control of 25 gives 5, or 10 with the stronger whip.
        const int drift = whipDrift(gRacHORControl[h]) * (power == 2 ? 2 : 1);
        if (drift > 0) {
            (side == 2 ? gRacRunRemindLeft : gRacRunRemindRight)[h] += drift;
            // With no room at all on the drift side, a tenth of the gain is lost.
            if (sideRoom(side == 2 ? Side::Out : Side::In, h, 10) == 0) amount *= 0.9f;
        }
    }
    // Only power 2 is given the full maximum speed as its limit; otherwise it is 30 lower.
    AddSpeed(h, amount, float(gRacRunCurMaxSpeed[h] - (power == 2 ? 0 : 30)));
}

// Compares the advances last stored by HorseFrontMove; the lowest number wins a tie.
int FindTheFastestHorseNo() {
    int fastest = 1;
    for (int i = 2; i <= gNoofRacingHorse; ++i) {
        if (gRacRunLastMove[i] > gRacRunLastMove[fastest]) fastest = i;
    }
    return fastest;
}

float CalHVActualUpDown(float hor) {
    const auto height = [hor](const auto& distance, const auto& y) {
        for (int i = 1; i + 1 < distance.size(); ++i) {
            const float length = distance[i + 1] - distance[i];
            // Skipping stretches without length avoids a division by zero. A place outside the
            // table falls through to height 0.
            if (hor < distance[i] || hor > distance[i + 1] || length <= 0) continue;
            // Heights run evenly between two marks: a quarter of the way from 2 to 4 gives 2.5.
            return y[i] + (hor - distance[i]) / length * (y[i + 1] - y[i]);
        }
        return 0.0f;
    };
    return hor <= gRacDistance * 100 ? height(gRunHVUDPartDistance, gRunHVUDPartPosY)
                                     : height(gRunHVUDAfterPartDistance, gRunHVUDAfterPartPosY);
}

}  // namespace RunF
