// The 17 racecourses: their scenes, the start and the gate.
#include "simulation/track.h"

#include <algorithm>

using namespace RunV;

namespace RacecourceF {

std::string_view getSceneName(int course) {
    constexpr std::string_view names[] = {
        "", "PlayGround_HK_SaiTin", "PlayGround_HK_HappyValley", "PlayGround_HK_SaiTin", "PlayGround_Tokyo",
        "PlayGround_Tokyo", "PlayGround_RoseHill", "PlayGround_ChurchillDowns", "PlayGround_ChurchillDowns",
        "PlayGround_Longchamp", "PlayGround_Meydan", "PlayGround_Meydan", "PlayGround_Flemington", "PlayGround_Acsot",
        "PlayGround_Newmarket", "PlayGround_Newmarket", "PlayGround_Nakayama", "PlayGround_Nakayama",
    };
    return course >= 1 && course <= 17 ? names[course] : "";
}

void Init_HorseStartPos() {
    // Stalls stand side by side; on some courses the gate has two halves, and the second begins at a stall.
    struct Stalls {
        int width, first, half, second;
    };
    constexpr Stalls stalls[] = {
        {}, {96, 104, 99, 0}, {96, 104, 99, 0}, {96, 104, 99, 0}, {95, -45, 13, 125}, {95, -45, 13, 125},
        {96, -46, 99, 0}, {96, -46, 99, 0}, {96, -46, 99, 0}, {96, -46, 15, 114}, {96, -16, 99, 0}, {96, -16, 99, 0},
        {96, -46, 99, 0}, {96, -46, 11, 114}, {96, -46, 15, 114}, {96, -46, 15, 114}, {96, -46, 13, 124},
        {96, -46, 13, 124},
    };
    if (gRacLand < 1 || gRacLand > 17) return;
    const Stalls& gate = stalls[gRacLand];
    int shift = 0;   // the start of the shortest races lies in a wide chute
    if (gRacLand == 1 && gRacDistance == 1000) shift = 1200;
    if (gRacLand == 12 && gRacDistance <= 1200) shift = 400;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        const int stall = std::clamp(gRacRunStandNo[i], 0, 99);
        const int ver = stall * gate.width + (stall < gate.half ? gate.first : gate.second) + shift;
        gRacRunHor[i] = 0;
        gRacRunVer[i] = std::clamp(float(ver), gRunRaceCourseTop, gRunRaceCourseBottom - gRunHorseActualHeight);
    }
}

engine::Vec3 setGateStartPos(float trackDistance, float ver) {
    constexpr float shifts[] = {0,    -0.64f, -0.64f, -0.64f, -2.56f, -2.56f, -0.64f, -1.6f, -1.6f,
                                2.56f, -3.5f,  -3.5f,  -3.5f,  -0.7f,  -0.7f,  1.36f,  5.82f, 5.82f};
    float height = 2;
    if (gRacLand == 2) {
        switch (int(gRacDistance)) {
            case 1000: height = 258.5528f; break;
            case 1200: height = 263.3779f; break;
            case 2200: height = 2.32383f; break;
            case 2400: height = 257.33f; break;
        }
    }
    const float first = MainF::gTrackPointDistance[1], second = MainF::gTrackPointDistance[2];
    const float along = second == first ? 0 : (0 - first) * trackDistance / (second - first);
    return {along - 2.42f, height / 100, ver / 100 + (gRacLand >= 1 && gRacLand <= 17 ? shifts[gRacLand] : 0)};
}

bool SetGateHide() {
    // The field comes round to where the gate stands, or leaves it behind: course, shortest and longest distance, and
    // the leader's way, from the line when negative. The first row that fits holds; without one the gate stays.
    struct Row {
        int course, shortest, longest;
        float way;
    };
    constexpr int any = 99999;
    constexpr Row rows[] = {
        {1, 2000, 2400, -160000}, {1, 0, any, -40000},  {2, 1650, 2400, -120000}, {2, 0, any, -40000},
        {3, 1650, 2000, -160000}, {3, 0, any, -40000},  {4, 0, 2000, -40000},     {4, 2001, any, 40000},
        {5, 1601, any, -40000},   {6, 2400, any, 40000}, {7, 1600, any, 40000},   {7, 0, 1599, -40000},
        {8, 1800, any, 40000},    {8, 0, 1799, -40000}, {10, 2400, any, 40000},   {11, 1800, any, 40000},
        {12, 2000, any, 40000},   {13, 2401, any, 40000}, {16, 1800, any, 40000}, {17, 1600, any, 60000},
    };
    if (!gGateOpen) return false;
    for (const Row& row : rows) {
        if (row.course != gRacLand || gRacDistance < float(row.shortest) || gRacDistance > float(row.longest)) continue;
        return leaderHor() > (row.way < 0 ? gRacDistance * 100 + row.way : row.way);
    }
    return false;
}

}  // namespace RacecourceF
