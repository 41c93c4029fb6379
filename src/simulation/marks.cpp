// The marks of a race: every 100 m, its phases, the zone before the home straight; and the parts and heights of
// course 2.
#include "simulation/track.h"

using namespace RunV;

namespace RacecourceF {
namespace {

// Where the last bend and the home straight begin, as ways to the line. Lengths are summed before they are taken off.
struct ToLine {
    float lastBend, homeStraight;
};
ToLine measuredPhases() {
    const auto& p = gPart_Distance;
    switch (gRacLand) {
        case 4: case 8: return {p[4] + p[5], p[5]};
        case 5: return {p[14] + p[15], p[15]};
        case 6: return {p[2] + p[3] + p[4], p[2]};
        case 7: return {p[12] + p[13], p[13]};
        case 9: return {p[13] + p[14] + p[15], p[15]};
        case 10: return {p[5] + p[6] + p[7], p[7]};
        case 11: return {p[15] + p[16] + p[17], p[17]};
        case 12: return {p[8] + p[9], p[9]};
        case 13: return {p[6] + p[7] + 30000, p[7]};
        case 14: case 15: return {100000, 55000};
        case 16: return {p[9] + p[10] + 35000, p[10]};
        case 17: return {p[20] + p[21], p[21]};
        case 3: return {80000, 44450};
        default: return {80000, 45000};
    }
}

// Heights of course 2 in metres, from the line backwards: level on the home straight and the last turn, up to the back
// of the course, and down before the first turn.
constexpr float heights[] = {
    -0.05364258f, -0.05364258f, -0.05364258f, -0.05364258f, -0.05364258f, -0.05364258f, -0.05364258f, -0.048f,
    -0.042f, -0.036f, -0.030f, -0.024f, -0.018f, -0.012f, -0.006f, 0.000f, 0.015f, 0.128f, 0.342f, 0.631f, 0.968f,
    1.328f, 1.684f, 2.011f, 2.282f, 2.471f, 2.552f, 2.557f, 2.562f, 2.566f, 2.571f, 2.576f, 2.580f, 2.585f, 2.589f,
    2.594f, 2.598f, 2.603f, 2.608f, 2.612f, 2.622f, 2.635f, 2.648f, 2.661f, 2.674f, 2.688f, 2.700598f, 2.270f, 1.323f,
    0.377f, -0.05364258f, -0.05364258f, -0.05364258f,
};
constexpr int heightCount = std::size(heights);

}  // namespace

void PrepareDistance() {
    const float line = gRacDistance * 100;
    for (int k = 1; k <= 10; ++k) {
        gRacFirstDistance[k] = float(k * 10000);
        gRacLastDistance[k] = line - float(k * 10000);
    }
    gRacRunDistance[1] = gRacFirstDistance[2];
    gRacRunDistance[2] = gRacFirstDistance[gRacLand == 12 ? 5 : 4];
    if (gRacLand == 2) {
        PrepareHVDistance();
        PrepareHVUDPoint();
        gRacRunDistance[3] = gRunHVPartDistance[13];
        gRacRunDistance[4] = gRunHVPartDistance[14];
    } else {
        const ToLine way = measuredPhases();
        gRacRunDistance[3] = line - way.lastBend;
        gRacRunDistance[4] = line - way.homeStraight;
        if (gRacLand == 16) gRacRunDistance[4] -= 5000;
    }
    gRacControlLFEnd = gRacRunDistance[4];
    gRacControlLFStart = gRacRunDistance[4] - (gRacLand == 9 ? 4000.0f : 12000.0f);
}

void PrepareHVDistance() {
    // One lap backwards from the line, and on into the lap before; then the lap behind the line.
    constexpr float back[] = {gRunHVStraightA_Length, gRunHVRoundF_Length, gRunHVStraightD_Length, gRunHVRoundE_Length,
                              gRunHVRoundD_Length, gRunHVStraightC_Length, gRunHVRoundC_Length, gRunHVRoundB_Length,
                              gRunHVRoundA_Length, gRunHVStraightB_Length};
    constexpr int lap = std::size(back);
    float at = gRacDistance * 100;
    for (int k = 14; k >= 1; --k) {
        at -= back[(14 - k) % lap];
        gRunHVPartDistance[k] = at;
    }
    at = gRacDistance * 100;
    for (int k = 1; k <= 8; ++k) {
        at += back[lap - k];
        gRunHVAfterPartDistance[k] = at;
    }
}

void PrepareHVUDPoint() {
    constexpr float lap = 145068.6f, lastTurn[] = {8547.268f, 1982.072f, 6196.97f, 5075.148f, 4638.192f};
    constexpr float rest =
        (lap - gRunHVStraightA_Length - gRunHVRoundF_Length - gRunHVStraightB_Length) / (heightCount - 7);
    for (int k = 1; k <= heightCount; ++k) {
        gRunUDPoint[k] = {0, heights[k - 1], 0};
        gRunUDPointLength[k] = k == 1 ? gRunHVStraightA_Length : k <= 6 ? lastTurn[k - 2]
                               : k == heightCount ? gRunHVStraightB_Length : rest;
    }
    const auto point = [](int number) { return (number - 1) % heightCount + 1; };
    gRunHVUDPartDistance[99] = gRacDistance * 100;
    gRunHVUDPartPosY[99] = gRunUDPoint[1].y;
    for (int j = 1; j <= 98; ++j) {
        gRunHVUDPartDistance[99 - j] = gRunHVUDPartDistance[100 - j] - gRunUDPointLength[point(j)];
        gRunHVUDPartPosY[99 - j] = gRunUDPoint[point(j + 1)].y;
    }
    gRunHVUDAfterPartDistance[1] = gRacDistance * 100;
    gRunHVUDAfterPartPosY[1] = gRunUDPoint[1].y;
    for (int e = 2; e <= 48; ++e) {
        gRunHVUDAfterPartDistance[e] = gRunHVUDAfterPartDistance[e - 1] + gRunUDPointLength[55 - e];
        gRunHVUDAfterPartPosY[e] = gRunUDPoint[55 - e].y;
    }
}

}  // namespace RacecourceF
