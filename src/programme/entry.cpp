// The rules of entering races.
#include "programme/entry.h"

#include "programme/timetable.h"
#include "state/region.h"
#include "state/roster.h"

#include <algorithm>
#include <tuple>

using namespace PubF;

namespace RaceF {

// The upcoming race and all before it.
static bool isLocked(std::int64_t blockCount, int race) {
    return blockCount < gRAICount || (blockCount == gRAICount && race <= gRAIRacNo);
}

static bool locksSoon(std::int64_t blockCount, int race) {
    return blockCount == gRAINextCount && race == gRAINextRacNo && gRaceStartTimeCur <= getCurDateTime() + 30;
}

int CheckisRacing(int lumar) {
    if (lumar <= 0 || gHORRegisterRaceCount[lumar] == 0) return 0;
    const std::int64_t blockCount = gHORRegisterRaceCount[lumar];
    const int race = gHORRegisterRaceNo[lumar];
    return locksSoon(blockCount, race) ? 2 : isLocked(blockCount, race) ? 1 : 0;
}

bool isRaceOver(int lumar) {
    return hasEnded(gHORRegisterRaceCount[lumar], gHORRegisterRaceNo[lumar]);
}

int CheckUserRegister(std::int64_t blockCount, int race) {
    for (int row = 1; row < gHORID.size(); ++row) {
        if (gHORRegisterRaceCount[row] == blockCount && gHORRegisterRaceNo[row] == race) return row;
    }
    return 0;
}

int CheckUserRegisterINT(std::int64_t, int) { return 0; }

int CheckRegisterStop(std::int64_t blockCount, int race) {
    return isLocked(blockCount, race) || locksSoon(blockCount, race);
}

int CheckRegisterINTStop(std::int64_t blockCount, int) { return blockCount == gRAICount && gRAIRacNo < 31; }

void CheckNearRegisterRacNo() {
    gRaceNearRegister_Region = gRaceNearRegister_Count = gRaceNearRegister_RacNo = 0;
    gRaceNearRegister_HorseName.clear();
    for (int row = 1; row < gHORID.size(); ++row) {
        const std::tuple race(gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]);
        const auto [blockCount, number] = race;
        if (blockCount == 0 || number == 0 || race < std::tuple(gRAICount, gRAIRacNo)) continue;
        const std::tuple nearest(gRaceNearRegister_Count, gRaceNearRegister_RacNo);
        if (gRaceNearRegister_Count != 0 && race >= nearest) continue;
        gRaceNearRegister_Region = gUserRegion;
        gRaceNearRegister_Count = blockCount;
        gRaceNearRegister_RacNo = number;
        gRaceNearRegister_HorseName = gHORName[row];
    }
}

// The row of the champion points for a kind of race; 0: it earns none.
static int championRow(int type, int raceClass, int international, int local) {
    const bool plain = international == 0 && local == 0;
    if (type == 5) return raceClass == 8 && plain ? 7 : 0;
    if (type < 1 || type > 3) return 0;
    const int first = type == 2 ? 5 : 1;
    if (raceClass == 6 || raceClass == 7) return first + raceClass - 6;
    if (raceClass == 8 && international == 0 && (local == 0 || local == 1)) return first + 2 + local;
    return 0;
}

int getChampAddPoint(int type, int raceClass, int international, int local, int place, int players) {
    static const List<int>* const byPlace[] = {
        &gCAP_RunOther, &gCAP_Run1, &gCAP_Run2, &gCAP_Run3, &gCAP_Run4, &gCAP_Run5,
        &gCAP_Run6, &gCAP_Run7, &gCAP_Run8, &gCAP_Run9, &gCAP_Run10,
    };
    const int row = championRow(type, raceClass, international, local);
    if (row == 0 || row >= gCAP_Run1.size()) return 0;
    if (players != -1 && gCAP_MinHorse[row] > players) return 0;
    const int points = (*byPlace[place >= 1 && place <= 10 ? place : 0])[row];
    return type == 5 ? points * 4 : points;
}

int CalHorseWT(int lumar, int weight, int raceClass) {
    constexpr int lightest = 126, heaviest = 133, withoutWin = 130;
    if (weight != 0) return weight;
    const auto within = [](std::int64_t pounds) { return int(std::clamp<std::int64_t>(pounds, lightest, heaviest)); };
    const std::int64_t wins = std::clamp<std::int64_t>(gHORG1[lumar], 0, 100);
    if (raceClass == 8) return within(lightest + wins);
    if (raceClass == 7) return within(lightest + wins * 2);
    if (raceClass != 6) return 0;
    const int byRating = within(lightest + (std::clamp(gHORPoint[lumar], 80, 96) - 80) / 2);
    return gHORFirst[lumar] == 0 ? std::min(byRating, withoutWin) : byRating;
}

int CheckGroupChampCount(std::int64_t blockCount, int group, int race, std::int64_t joining, std::int64_t fight) {
    if (gRaceInt[group][race] != 0) return 0;
    return blockCount == joining ? 1 : blockCount == fight ? 2 : 0;
}

void ClearRaceWorldList() {
#define X(type, name) name.clear();
    WORLD_RACE_COLUMNS(X)
#undef X
}

void PushRaceWorldList() {
#define X(type, name) name.push_back(type{});
    WORLD_RACE_COLUMNS(X)
#undef X
}

}  // namespace RaceF
