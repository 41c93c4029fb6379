// One race step of one runner: its jockey's decision every tenth step, its advance and its move sideways. From the home
// straight on the advance leads to the result that the server has decided.
#include "simulation/race.h"

#include "simulation/rules.h"
#include "state/random.h"
#include "state/records.h"

#include <algorithm>
#include <cmath>

using namespace RunV;
using namespace RunF;

namespace MainF {
namespace {

// Moves one runner by one race step. When its count of steps has run out, getHorsePosition() has
// decide() make a new plan: the jockey's action changes speed and reserve, tiring adjusts both,
// and the resulting way and sideways moves are split over ten steps. Each step then takes its
// share. From the winner's home straight on, steer() replaces that share for the others with a
// pace worked out in the winner's own step, and in the home straight fanOut() replaces the planned
// sideways moves. Plans and remainders live in the RunV tables between calls, so each call uses up
// one step.
bool inHomeStraight(float hor) { return hor >= gRacRunDistance[4]; }

// An action is strong when it, or it after the last one, is a doubled digit.
bool isStrong(int h) {
    // "5" after "5" is strong, and so is "22" by itself, but "5" after "6" is not. The handlers
    // overwrite the previous action, so this must be asked before they run.
    const std::string both = gRacUserActionPrev[h] + gRacUserAction[h];
    return both.size() >= 2 && both[both.size() - 1] == both[both.size() - 2];
}

void push(int h, float hor, bool strong) {
    // AddSpeed() also lowers a speed above this ceiling, so a push can slow a runner that is
    // already close to its maximum.
    const float ceiling = float(gRacRunCurMaxSpeed[h] - (hor > gRacRunDistance[4] ? 80 : 50));
    strong |= inHomeStraight(hor);
    // In the first 100 m an ordinary push gains and costs as much as a strong one, but keeps the
    // ordinary pose.
    const bool hard = strong || hor < gRacFirstDistance[1];
    gRacRunImageNo[h] = strong ? 3 : 2;
    // The gain comes before the cost: a runner with only 5 left still gets this push, while in the
    // other order AddSpeed() would refuse it.
    AddSpeed(h, float(hard ? draw(4) + 19 : draw(3) + 4), ceiling);
    ReduceTopPower(h, hard ? 5 : 1);
    gRacUserActionPrev[h] = strong ? "11" : "";
}

void holdBack(int h, float hor, bool strong) {
    std::string& before = gRacUserActionPrev[h];
    if (hor >= gRacLastDistance[1] && SortHorseHOR(h) == 1 && (before == "55" || before == "66" || before == "11")) {
        const float run = hor - gRacLastDistance[1];   // the leader eases off before the line
        gRacRunImageNo[h] = before == "55" ? 20 : before == "66" ? 21 : run >= 9000 && run <= 10000 ? 22 : 19;
        // Leaving here keeps the previous action, so the leader can pass the same test at its next
        // decision and go on easing off.
        return;
    }
    if (strong && (gRacUserLeftImageCount[h] == 0 || gRacUserImagePrev[h] != 4)) {
        gRacRunImageNo[h] = gRacUserImagePrev[h] = 4;
        // decide() takes one off in this same decision, so a count of 3 covers this one and the
        // next two.
        gRacUserLeftImageCount[h] = 3;
    }
    const float bend = gRacRunDistance[3];
    const bool lateInRun = hor >= gRacControlLFStart && !inHomeStraight(hor);
    const bool slopedBend = gRacLand == 2 && hor > bend && hor < gRacControlLFStart;
    // No case here matches in the home straight; there the slowing is left to the end of ride().
    if (strong) {
        if (lateInRun) ReduceSpeed(h, 4);
        else if (hor < bend) ReduceSpeed(h, float(draw(3) + 8));
        else if (slopedBend) ReduceSpeed(h, 8);
    } else {
        if (slopedBend || (gRacLand == 2 && hor < bend)) ReduceSpeed(h, 8);
        else if (lateInRun) ReduceSpeed(h, 2);
        else if (hor < bend) ReduceSpeed(h, 4);
    }
    ReduceTopPower(h, strong ? 10 : 1);
    before.clear();
}

// A blocked move shakes the body: by the centimetres blocked.
int bumpLevel(int blocked) { return blocked < 10 ? 0 : blocked <= 20 ? 2 : blocked <= 40 ? 4 : blocked <= 60 ? 6 : 8; }

void moveAside(int h, float hor, bool out, bool strong) {
    const int hint = (out ? 5 : 7) + strong, shown = gRacUserImagePrev[h];
    // Either strength on the same side counts as showing, so a change from weak to strong doesn't
    // restart the pose.
    const bool showing = shown == (out ? 5 : 7) || shown == (out ? 6 : 8);
    if (gRacUserLeftImageCount[h] == 0 || !showing) {
        gRacRunImageNo[h] = gRacUserImagePrev[h] = hint;
        gRacUserLeftImageCount[h] = strong ? 5 : 3;
    }
    int move;
    if (hor >= gRacControlLFEnd) {
        move = strong ? 100 : 80;
    } else if (hor < gRacControlLFStart) {
        move = strong ? 80 : 40;
    } else {
        if (out) {
            // In the lane zone a poor turner swings out further. An ability of 40 gives 30; a
            // strong move within 50 of the current maximum adds 30 and 60, making 120.
            const int drift = int(PubF::Int(float(100 - gRacHORTurnRound[h]) * 0.5f));
            const float speed = gRacRunCurSpeed[h];
            const int top = gRacRunCurMaxSpeed[h];
            const int fast = speed > float(top - 50) ? 60 : speed > float(top - 100) ? 50 : 40;
            move = drift + (strong ? 30 + fast : 60);
        } else {
            move = strong ? 40 : 20;
        }
        ReduceTopPower(h, strong ? 2 : 1);
    }
    // The previous action is cleared, so one move aside doesn't make the next one strong. The bump
    // comes from what the room falls short by: a move of 80 with 50 free leaves 30 blocked, level
    // 4.
    gRacUserActionPrev[h].clear();
    (out ? gRacRunRemindLeft : gRacRunRemindRight)[h] += move;
    (out ? gRacRunLeftBoom : gRacRunRightBoom)[h] = bumpLevel(move - (out ? CheckLeftHorse : CheckRightHorse)(h, move));
}

// The whip's pose, from a draw that moves nothing but poses. For the outward side, and for the inward one two more.
void whipPose(int h, float hor, bool out) {
    struct Row {
        int upTo, outPose, inPose;
    };
    constexpr Row last200[] = {{70, 10, 12}, {85, 9, 11}, {100, 3, 3}};
    constexpr Row last300[] = {{40, 10, 12}, {70, 9, 11}, {85, 13, 14}, {100, 3, 3}};
    constexpr Row before[] = {{30, 3, 3}, {60, 13, 14}, {90, 9, 11}, {100, 10, 12}};
    // The number must not exceed 100, because the search below has no other end than the last row.
    // In the last 300 m, 62 passes 40 and stops at 70, giving pose 9 or 11.
    const int number = int(PubF::Int(PubF::RndClick() * 100));
    int& pose = gRacRunImageNo[h];
    const Row* row = hor >= gRacLastDistance[2] ? last200 : hor >= gRacLastDistance[3] ? last300
                     : hor > gRacRunDistance[4] ? before : nullptr;
    if (row != nullptr) {
        while (number > row->upTo) ++row;
        pose = out ? row->outPose : row->inPose;
    }
    int& last = gRacRunLastImageNo[h];
    // Two different whip poses never follow each other directly; pose 3 is put between them.
    if (pose != last && pose != 3 && last != 3) pose = 3;
    last = pose;
}

void whip(int h, float hor, char digit, bool strong) {
    const bool out = digit == '5';
    std::string& before = gRacUserActionPrev[h];
    const bool changed = before.ends_with(out ? '6' : '5');
    const int side = out ? 2 : 1;
    // A change of side counts at full strength even when the whip is single, and costs 15 of the
    // reserve instead of 10. Two digits are then remembered, so the next whip on this side is
    // strong.
    if (strong || changed) {
        HorseClick(h, gRacUserActionClickFlag[h], side, strong ? 2 : 1);
        ReduceTopPower(h, 10);
        if (changed) ReduceTopPower(h, 5);
        before.assign(2, digit);
    } else {
        HorseClick(h, gRacUserActionClickFlag[h] / 3, side, 1);
        ReduceTopPower(h, 7);
        before.assign(1, digit);
    }
    whipPose(h, hor, out);
}

// Without a task the runner picks up speed where the way is free, most of all to get out of a crowd.
void runFree(int h, float hor) {
    if (hor <= 2000 || inHomeStraight(hor) || CheckFrontHorseDistance(h) < 2 * runnerLength) return;
    float gain = 0;
    // Better control means a smaller gain: 0.2 at 90, 0.6 at 50. Other methods start from 0 and
    // gain only from what is added below.
    if (gRacHORRunningMethod[h] >= 1 && gRacHORRunningMethod[h] <= 4) gain = 1.1f - float(gRacHORControl[h]) / 100;
    if (hor < gRacControlLFStart) {
        if (hor > gRacLastDistance[8]) gain += 0.1f;
        // Less than 10 free on either side counts as a crowd, and near the rail the extra gain is
        // doubled.
        if (CheckRightHorse(h, 10) < 10 || CheckLeftHorse(h, 10) <= 9) gain += gRacRunVer[h] > 164 ? 0.2f : 0.4f;
    }
    if (gain > 0) AddSpeed(h, gain, float(gRacRunCurMaxSpeed[h] - 80));
}

void ride(int h, float hor) {
    std::string& action = gRacUserAction[h];
    if (gRacLand == 2) ComputerControl_HV(h);
    else ComputerControl(h);
    // Only the last two characters count; the first of them picks the handler and both enter the
    // test for strength.
    if (action.size() > 2) action.erase(0, action.size() - 2);
    if (gRacRunImageNo[h] > 0) gRacRunImageNo[h] = 0;

    const char kind = action.empty() ? ' ' : action[0];
    const bool strong = !action.empty() && isStrong(h);
    switch (kind) {
        case '1': push(h, hor, strong); break;
        case '2': case '3': moveAside(h, hor, kind == '2', strong); break;
        case '4': holdBack(h, hor, strong); break;
        case '5': case '6': whip(h, hor, kind, strong); break;
        case ' ': gRacUserActionPrev[h] = " "; runFree(h, hor); break;
    }
    // Without a push or a whip a high speed can't be held: it loses 5 a decision before the home
    // straight and 20 in it. This also applies to a leader that eases off.
    if (kind != '1' && kind != '5' && kind != '6') {
        if (!inHomeStraight(hor)) {
            if (gRacRunCurSpeed[h] > float(gRacHORMaxSpeed[h] - 80)) ReduceSpeed(h, 5);
        } else if (gRacRunCurSpeed[h] > float(gRacRunCurMaxSpeed[h] - 150)) {
            ReduceSpeed(h, 20);
        }
    }
    action.clear();
}

void tire(int h, float hor) {
    if (hor >= gRacDistance * 100 + 5000) ReduceSpeed(h, 50);
    // This still measures against the maximum of the previous decision, which is recalculated only
    // below.
    BallOut(h);
    int& top = gRacRunCurMaxSpeed[h];
    const int before = top, most = gRacHORMaxSpeed[h];
    // In the home straight speed no longer changes the reserve; what is done there, such as pushes
    // and whips, still does.
    if (!inHomeStraight(hor)) ChangeTopPowerDependonSpeed(h);
    ChangeMaxSpeedDependonTopPower(h);
    if (gRacRunCurPower[h] <= 0 || gRacRunCurTopPower[h] <= 0) ReduceSpeed(h, 50);
    top = std::clamp(top, most - 500, most);
    // Speed follows the maximum both ways: a fall from 1795 to 1790 takes 5 off, and a rise gives
    // a negative amount, which adds.
    if (top != before) ReduceSpeed(h, float(before - top));
}

// Runners of each method hold together in the opening: up to here, from the start.
int openingEnd(int h) {
    const int starting = gRacHORStarting[h];
    switch (gRacHORRunningMethod[h]) {
        // A better starter is released sooner: an ability of 80 ends the opening at 11000, which
        // is 110 m.
        case 1: return 15000 - 50 * starting;
        case 2: return 17000 - 5000 * (starting / 100);
        case 3: return 20000 - 5000 * (starting / 100);
        case 4: return 24000 - 5000 * (starting / 100);
        default: return 0;
    }
}

// Spreads a move over the steps of the decision.
void share(int move, int& each, int& left) {
    // A move of 47 gives 4 for each step and 7 left over, so seven steps take 5 and three take 4.
    each = move >= 1 ? move / gRacRunCount : 0;
    left = move >= 1 ? move % gRacRunCount : 0;
}

void planMoves(int h) {
    int &out = gRacRunRemindLeft[h], &in = gRacRunRemindRight[h];
    // The larger of plan and request counts, not their sum. Requests are then cleared so that they
    // serve one decision only.
    out = std::max(out, gRacRunRemindLeftNext[h]);
    in = std::max(in, gRacRunRemindRightNext[h]);
    gRacRunRemindLeftNext[h] = gRacRunRemindRightNext[h] = 0;
    // Opposite moves cancel: 60 out and 20 in leave 40 out.
    if (out > 0 && in > 0 && out != in) {
        const int both = std::min(out, in);
        out -= both;
        in -= both;
    }
    share(out, gRacRunRemindLeftFlag[h], gRacRunRemindLeftMod[h]);
    share(in, gRacRunRemindRightFlag[h], gRacRunRemindRightMod[h]);
}

void decide(int h) {
    const float hor = gRacRunHor[h];
    gRacRunRemindCount[h] = gRacRunCount;
    // These must start at 0, because the jockey's move, the drift on the bend and the pull to the
    // rail are all added to them below.
    gRacRunRemindLeft[h] = gRacRunRemindRight[h] = gRacUserActionLRClick[h] = 0;
    gRacUserActionStopLR[h] = std::max(gRacUserActionStopLR[h] - 1, 0);
    gRacRunLeftBoom[h] = gRacRunRightBoom[h] = 0;

    if (hor < gRacDistance * 100) ride(h, hor);
    tire(h, hor);
    float advance = ReduceSpeedRound(h, std::min(gRacRunCurSpeed[h], float(gRacRunCurMaxSpeed[h])));

    // Between 20 m and 200 m the field is drawn toward the rail, most strongly at 1650 and 2000 m.
    // A runner that already plans at least this much inward gets nothing extra.
    if (!RacecourceF::straightCourse() && hor >= 2000 && hor <= gRacFirstDistance[2]) {
        const int in = gRacDistance == 2000 || gRacDistance == 1650 ? 60 : gRacDistance == 1200 ? 50 : 10;
        if (gRacRunRemindRight[h] < in) gRacRunRemindRight[h] += in;
    }
    // Stamina is counted in centimetres, so it falls by the way itself, before extra way and the
    // opening's restraint are applied.
    ReduceCurPower(h, advance);
    if (gRacUserLeftImageCount[h] > 0) --gRacUserLeftImageCount[h];
    CalRightMove(h, gRacRunRemindRight[h]);
    CalLeftMove(h, gRacRunRemindLeft[h]);

    if (inHomeStraight(hor) && gRacRunRemindLeftNext[h] > 0) gRacRunRemindRightNext[h] = 0;
    if (gRacRunRemindFrontNext[h] > 0 && hor <= gRacRunDistance[4]) {
        advance += float(gRacRunRemindFrontNext[h]);
        gRacRunRemindFrontNext[h] = 0;
    }
    if (hor <= gRacRunDistance[1]) {
        const float end = float(openingEnd(h));
        // At the start everybody advances at 300 under its top speed, and this fades out toward
        // the end of the opening. Halfway, with a top of 1800, an advance of 1700 becomes 1600. An
        // end of 0 never gets to the division.
        if (hor < end) advance = advance - (end - hor) / end * (advance - float(gRacHORMaxSpeed[h] - 300));
    }
    gRacRunRemindSpeed[h] = advance;
    gRacRunRemindSpeedFlag[h] = advance > 0 ? int(std::floor(advance / gRacRunCount)) : 0;
    gRacRunRemindSpeedMod[h] = advance > 0 ? std::fmod(advance, float(gRacRunCount)) : 0;
    planMoves(h);
    gRacRunTheFastestHorseNo = FindTheFastestHorseNo();
}

// From the winner's home straight on: the winner runs as planned, and all others so that they stand at their margins
// behind it when it crosses the line. One that was held up would have to leap there in the last of the winner's steps,
// at worst over 200 m; it hurries instead.
float steer(int h, float advance) {
    const int winner = gRacRunAIWinner[1];
    const float line = gRacDistance * 100, hor = gRacRunHor[winner];
    if (!inHomeStraight(hor) || (h == winner && hor > line)) return advance;
    if (h != winner) {
        // No pace has been worked out for this runner yet, so it keeps its own.
        if (gRacRunLastAddSpeed[h] <= 0) return advance;
        // Behind the winner all keep their pace; that of a winner held up before the line would never bring them home.
        const float least = gRacRunFinish[winner] ? std::min(advance, runnerLength) / 2 : 0;
        return float(PubF::Int(std::clamp(gRacRunLastAddSpeed[h], least, runnerLength)));
    }

    // The steps the winner still needs: 10000 to go at 160 a step is 62.5. Below an advance of 1
    // the last value stands.
    if (advance >= 1) lTempDistance1 = (line - hor) / advance;
    for (int place = 2; place <= gNoofRacingHorse && lTempDistance1 != 0; ++place) {
        const int j = gRacRunAIWinner[place];
        const auto& margin = gRacRunHor[j] > gRacRunAIWinnerStart[j] ? gRacRunAIWinnerDis : gRacRunAIWinnerTempDis;
        // With 62.5 steps left, the line at 120000, a margin of -420 and a place of 108000, the
        // pace is 11580 / 62.5, about 185 a step. It is renewed at each of the winner's steps,
        // which corrects for runners held up meanwhile.
        gRacRunLastAddSpeed[j] = (line - (margin[winner] - margin[j]) - gRacRunHor[j]) / lTempDistance1;
    }
    gRacRunLastAddSpeed[winner] = advance;
    return advance;
}

// In the home straight runners that come up behind others fan out, and push up to seven others along.
void fanOut(int h) {
    if (CheckFrontHorseDistance(h) > 3 * runnerLength) return;
    constexpr int way = 5;
    const bool in = RacecourceF::straightCourse();
    gRacComputerDefaultHitLR[h] = in ? 1 : 2;
    // The chain is collected from this runner to the far side and moved from its far end back, so
    // that each one has room when its turn comes.
    int chain[8] = {h}, length = 1;
    while (length < 8 && (in ? CheckRightHorse : CheckLeftHorse)(chain[length - 1], way) < way) {
        // The check in the loop condition has just set this, so it must be read before another
        // check runs.
        const int next = in ? gCRHRetHorseNo : gCLHRetHorseNo;
        if (next == 0) break;
        chain[length++] = next;
    }
    while (length > 0) (in ? HorseRightMove : HorseLeftMove)(chain[--length], way);
}

// This step's share of a planned move. True when there is one.
bool moveOn(int& left, int each, int& rest, int& move) {
    if (left <= 0) return false;
    move = each;
    if (rest > 0) {
        ++move;
        --rest;
    }
    left -= move;
    return true;
}

}  // namespace

void getHorsePosition(int h) {
    if (gRacRunRemindCount[h] == 0) decide(h);

    float advance = float(gRacRunRemindSpeedFlag[h]);
    // The fraction also earns a full centimetre: an advance of 1634.5 gives 163 a step and 4.5
    // left over, so five steps take 164.
    if (gRacRunRemindSpeedMod[h] > 0) {
        advance += 1;
        gRacRunRemindSpeedMod[h] -= 1;
    }
    gRacRunRemindSpeed[h] -= advance;
    const bool lastStep = gRacRunRemindCount[h] == 1;
    if (lastStep) CalFrontMove(h, advance);
    advance = steer(h, advance);

    const float line = gRacDistance * 100, before = gRacRunHor[h];
    // Behind the line a runner keeps one fixed pace, taken once from the last step of a decision
    // within the final 100 m.
    if (before > line) advance = std::trunc(gRacRunFinishAddSpeed[h]);
    else if (before > line - 10000 && lastStep && gRacRunFinishAddSpeed[h] == 0) gRacRunFinishAddSpeed[h] = advance;
    HorseFrontMove(h, advance);
    gHorseHeadMoveLeftRight[h] = 0;

    int move = 0;
    // The place has already been moved on, so the step that enters the home straight fans out at
    // once and drops the planned sideways moves.
    if (inHomeStraight(gRacRunHor[h])) {
        fanOut(h);
    } else if (moveOn(gRacRunRemindLeft[h], gRacRunRemindLeftFlag[h], gRacRunRemindLeftMod[h], move)) {
        if (move > 0) HorseLeftMove(h, move);
    } else if (moveOn(gRacRunRemindRight[h], gRacRunRemindRightFlag[h], gRacRunRemindRightMod[h], move)) {
        if (move > 0) HorseRightMove(h, move);
    }
    --gRacRunRemindCount[h];
}

}  // namespace MainF
