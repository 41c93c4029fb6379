// Speed and stamina. A runner's top speed falls as it uses up its speed reserve; its stamina is the way it can run.
#include "simulation/rules.h"

#include "simulation/track.h"

#include <algorithm>

using namespace RunV;

namespace RunF {

// Keeps the figures that decide how fast a runner goes: its speed, the reserve behind it and its
// stamina, with tables that give stamina and top speed by distance. In a jockey decision the speed
// first drains or refills the reserve, and the reserve then sets the current maximum, so
// ChangeTopPowerDependonSpeed() comes before ChangeMaxSpeedDependonTopPower(). AddSpeed() and
// ReduceSpeed() change the speed within limits. Other functions deal with bends: the drift
// outward, the way lost by running wide and the turns of course 2. All state is in the RunV
// tables, indexed by runner.
float getDefaultMaxPower(float distance) {
    struct Row {
        int distance;
        float power;
    };
    constexpr Row rows[] = {
        {1000, 135000}, {1100, 135000}, {1200, 135000}, {1300, 140000}, {1400, 150000}, {1500, 170000}, {1600, 178000},
        {1650, 200000}, {1700, 200000}, {1800, 200000}, {1900, 210000}, {2000, 220000}, {2100, 230000}, {2200, 265000},
        {2400, 265000}, {2500, 295000}, {2600, 295000},
    };
    for (const Row& row : rows) {
        if (row.distance == int(distance)) return row.power;
    }
    return 360000;
}

void AddSpeed(int h, float amount, float ceiling) {
    // A runner out of reserve or stamina, or already placed, gains nothing more, so from then on
    // it can only hold its speed or slow down.
    if (gRacRunCurTopPower[h] <= 0 || gRacRunCurPower[h] <= 0 || gRacRunFinish[h]) return;
    float& speed = gRacRunCurSpeed[h];
    if (speed < ceiling) speed += amount;
    // The ceiling also pulls down: a runner at 1780 that is pushed with a ceiling of 1750 ends at
    // 1750.
    if (speed > ceiling) speed = ceiling;
}

void ReduceSpeed(int h, float amount, float final) {
    // The floor is 500 under the runner's own top speed. With a top of 1800, a speed of 1310 less
    // 50 ends at 1300, not 1260. A final speed of 0 means that none is given.
    const float lowest = float(gRacHORMaxSpeed[h] - 500);
    float& speed = gRacRunCurSpeed[h];
    if (final != 0) speed = final;
    else if (speed > lowest) speed -= amount;
    if (speed < lowest) speed = lowest;
}

void ReduceCurPower(int h, float amount) {
    if (gRacRunCurPower[h] > 0) gRacRunCurPower[h] = std::max(gRacRunCurPower[h] - amount, 0.0f);
}

void ReduceTopPower(int h, float amount) {
    if (gRacRunCurTopPower[h] > 0) gRacRunCurTopPower[h] = std::max(gRacRunCurTopPower[h] - amount, 0.0f);
}

void ChangeTopPowerDependonSpeed(int h) {
    const float speed = gRacRunCurSpeed[h], hor = gRacRunHor[h];
    const int top = gRacHORMaxSpeed[h];
    const bool beforeZone = hor < gRacControlLFStart;
    // The share of a band 130 wide below top speed. At 65 under the top it is 0.5, which costs 10
    // of the reserve before the lane zone and 7.5 from there on.
    const float above = (speed - float(top - 130)) / 130;
    float change = 0;
    if (speed > float(top - 90)) {
        change = above * (beforeZone ? -20.0f : -15.0f);
    } else if (speed > float(top - 100)) {
        change = above * (beforeZone ? -15.0f : -10.0f);
    } else if (speed > float(top - 130)) {
        change = above * (hor < gRacRunDistance[3] ? -15.0f : beforeZone ? -10.0f : -5.0f);
    } else if (speed >= float(top - 160)) {
        // From 130 under the top downward the change turns positive and the reserve recovers.
        // Nothing here caps it at its starting value.
        change = std::min((float(top - 130) - speed) / 130 * 3, 3.0f);
    } else {
        float most = 3;
        // In the first 150 m recovery is quicker, up to 10 a decision, or 5 once the reserve is
        // more than 30 above its start.
        if (hor <= gRacFirstDistance[1] + 5000) {
            most = gRacRunCurTopPower[h] > float(gRacRunTopPower[h] + 30) ? 5.0f : 10.0f;
        }
        change = std::min((float(top - 160) - speed) / 130 * most, most);
    }
    gRacRunCurTopPower[h] = std::max(gRacRunCurTopPower[h] + change, 0.0f);
}

void ChangeMaxSpeedDependonTopPower(int h) {
    struct Row {
        float percent;
        int cut;
    };
    constexpr Row rows[] = {{95, 0},  {90, 5},  {85, 10}, {80, 15}, {75, 20}, {70, 25}, {65, 30}, {60, 35},  {55, 40},
                            {50, 45}, {45, 50}, {40, 55}, {35, 60}, {30, 70}, {25, 80}, {20, 90}, {15, 100}, {10, 110}};
    const int start = gRacRunTopPower[h];
    // A start below 1 counts as 0 percent, which avoids a division by zero and gives the full cut
    // of 120.
    const float percent = start < 1 ? 0 : gRacRunCurTopPower[h] / float(start) * 100;
    int cut = 120;
    // The rows fall, so the first that fits is the right one: 83 left of 100 passes 95, 90 and 85,
    // stops at 80 and cuts 15.
    for (const Row& row : rows) {
        if (percent < row.percent) continue;
        cut = row.cut;
        break;
    }
    gRacRunCurMaxSpeed[h] = gRacHORMaxSpeed[h] - cut;
}

bool CheckHorseTooSlow(int h, int very) {
    return gRacRunCurSpeed[h] <= float(gRacHORMaxSpeed[h] - (very == 1 ? 220 : 160));
}

void BallOut(int h) {
    const float hor = gRacRunHor[h], below = float(gRacRunCurMaxSpeed[h]) - gRacRunCurSpeed[h];
    if (RacecourceF::straightCourse()) return;
    if (hor < gRacControlLFStart || hor > gRacControlLFEnd || below >= 140) return;
    // The closer to its current maximum, the wider the runner is carried. At 30 below it, with a
    // turning ability of 60, the drift is 24 times 1.5, so 36 is added to the outward move already
    // planned.
    const int drift = below < 50 ? 24 : below < 100 ? 20 : below < 110 ? 16 : below < 120 ? 12 : below < 130 ? 8 : 4;
    const float factor = 1.5f - float(gRacHORTurnRound[h] / 100);
    gRacRunRemindLeft[h] = int(factor * float(drift) + float(gRacRunRemindLeft[h]));
}

float ReduceSpeedRound(int h, float advance) {
    const float hor = gRacRunHor[h];
    for (int bend = 1; bend <= 10 && gRacLand != 2; ++bend) {
        const float start = gRacRoundStart[bend], end = gRacRoundEnd[bend], length = gRacRoundLength[bend];
        if (start == 0 || end == 0 || hor < start || hor > end) continue;
        // Running wide costs way. At Ver 500 on a bend of 30000 about 942 is lost over the bend,
        // so an advance of 1000 becomes about 969.
        advance = (length - 0.6f * gPI * gRacRunVer[h]) * advance / length;
        break;
    }
    return std::max(advance, 20.0f);
}

int CheckisRound_HV(float hor) {
    if (hor > gRacDistance * 100) {
        constexpr int turns[] = {0, 1, 2, 3, 0, 4, 5, 0};
        for (int k = 7; k >= 1; --k) {
            if (hor > gRunHVAfterPartDistance[k]) return turns[k];
        }
        return 0;
    }
    constexpr int turns[] = {0, 0, 0, 6, 0, 0, 1, 2, 3, 0, 4, 5, 0, 6, 0};   // of the part that begins at entry k
    // Counting down gives a place exactly on a boundary to the later part. Part 14 ends at the
    // line.
    for (int k = 14; k >= 3; --k) {
        const float end = k == 14 ? gRacDistance * 100 : gRunHVPartDistance[k + 1];
        if (hor < gRunHVPartDistance[k] || hor > end) continue;
        // These races begin beside the turn, in a chute.
        const bool chute = (gRacDistance == 1000 && (k == 10 || k == 11)) || (gRacDistance == 1200 && k == 8) ||
                           (gRacDistance == 1800 && k == 3);
        return chute ? 0 : turns[k];
    }
    return 0;
}

int RoundReduceSpeedAdj(int h) {
    constexpr int percent[] = {0, 2, 3, 5, 2, 2, 8};
    // Multiplying before dividing keeps the percentage in integers: turn 6 takes 8 percent, 144 of
    // a top speed of 1800.
    return gRacLand == 2 ? percent[CheckisRound_HV(gRacRunHor[h])] * gRacHORMaxSpeed[h] / 100 : 0;
}

int CalMaxSpeedDependDistance(int course, int distance, int topSpeed) {
    struct Row {
        int course, distance;   // course 0: any but 1 to 3
        float factor;
    };
    constexpr Row rows[] = {
        {3, 1200, 1.012f}, {3, 1650, 0.96f}, {3, 1800, 0.95f}, {3, 2000, 0.94f}, {2, 1650, 0.97f}, {2, 1800, 0.95f},
        {2, 2200, 0.9025f}, {1, 1000, 1.005f}, {1, 1400, 0.968f}, {1, 1600, 0.959f}, {1, 1800, 0.937f},
        {1, 2000, 0.915f}, {1, 2200, 0.9025f}, {1, 2400, 0.89f}, {0, 1000, 1.005f}, {0, 1100, 1}, {0, 1200, 1},
        {0, 1300, 0.968f}, {0, 1400, 0.968f}, {0, 1500, 0.959f}, {0, 1600, 0.959f}, {0, 1650, 0.959f},
        {0, 1700, 0.937f}, {0, 1800, 0.937f}, {0, 1900, 0.937f}, {0, 2000, 0.915f}, {0, 2100, 0.915f},
        {0, 2200, 0.9025f}, {0, 2400, 0.9f}, {0, 2500, 0.9f}, {0, 2600, 0.9f},
    };
    const int group = course >= 1 && course <= 3 ? course : 0;
    for (const Row& row : rows) {
        if (row.course == group && row.distance == distance) return int(float(topSpeed) * row.factor);
    }
    // Without a row, courses 1 to 3 keep the top speed as it is, while the others take 0.89 of it.
    return group == 0 ? int(float(topSpeed) * 0.89f) : topSpeed;
}

}  // namespace RunF
