// The rules of advancement, and the roster's order.
#include "stable/advancement.h"

#include "net/process.h"
#include "stable/entered.h"
#include "state/offers.h"
#include "state/roster.h"

using namespace PubF;

namespace HorseListF {
namespace {

constexpr Material materials[] = {SameHorse, FourStar, FiveStar, SixStar};

const Table<int, 12>& needs(int material) {
    return material == SameHorse  ? gGirlUp_NeedSameHorse
           : material == FourStar ? gGirlUp_NeedSameRegion4Star
           : material == FiveStar ? gGirlUp_NeedSameRegion5Star
                                  : gGirlUp_NeedSameRegion6Star;
}

// An SSR ends at ten stars and all others at nine: the servers refuse more, though they name needs for two more stars.
bool hasHerLastStar(int row) { return gHORGrade[row] >= (gHORGradePer[row] == 6 ? 10 : 9); }

// The counts, with the marks left alone.
int countMaterials(int target) {
    gNeedItem6 = 0;
    for (const Material material : materials) {
        const MaterialCount count = materialCount(material);
        count.found = count.marked = count.needed = 0;
    }
    if (hasHerLastStar(target)) return 3;

    const int grade = effectiveGrade(target);
    gNeedItem6 = gGirlUp_NeedItem6[grade];
    bool enough = true;
    for (const Material material : materials) {
        const MaterialCount count = materialCount(material);
        count.needed = needs(material)[grade];
        if (count.needed < 1) continue;
        for (int row = 1; row < gHORID.size(); ++row) count.found += isMaterial(row, target, material);
        enough = enough && count.found >= count.needed;
    }
    return enough ? 1 : 2;
}

void getGirlValidUp() {
    for (int row = 1; row < gHORID.size(); ++row) {
        gHORValidUp[row] = countMaterials(row);
        gHORSortValidUp[row] = CStr(gHORValidUp[row]) + leadingZeros(gHORGrade[row], 2) + leadingZeros(gHORGradePer[row], 2) +
                               leadingZeros(gHORUp[row], 2) + leadingZeros(gHORHHCNo[row], 5);
    }
}

// Puts an id into the next free slot; what the request has no room for stays at home.
template <int Size>
void take(Table<std::int64_t, Size>& slots, int& taken, std::int64_t id) {
    if (taken < Size - 1) slots[++taken] = id;
}

}  // namespace

MaterialCount materialCount(int material) {
    switch (material) {
        case SameHorse: return {gNoofSameHorse, gSelectSameHorse, gNeedSameHorse};
        case FourStar: return {gNoofStar4SameRegion, gSelectStar4SameRegion, gNeedStar4SameRegion};
        case FiveStar: return {gNoofStar5SameRegion, gSelectStar5SameRegion, gNeedStar5SameRegion};
        default: return {gNoofStar6SameRegion, gSelectStar6SameRegion, gNeedStar6SameRegion};
    }
}

int effectiveGrade(int row) { return gHORGrade[row] == 6 && gHORUp[row] == 0 ? 5 : gHORGrade[row]; }

bool isMaterial(int row, int target, int material) {
    if (row == target || gHORRegion[row] != gHORRegion[target]) return false;
    const int grade = effectiveGrade(row);
    return material == SameHorse ? gHORHHCNo[row] == gHORHHCNo[target] && grade <= 5 : grade == material + 1;
}

void ClearGirlTick() {
    for (int row = 1; row < gHORTick.size(); ++row) gHORTick[row] = NoMaterial;
}

int getGirlUpValue(int row) {
    ClearGirlTick();
    return gHORValidUp[row] = countMaterials(row);
}

void SortHorseList(int type) {
    if (gHORID.empty()) return;
    getGirlValidUp();
    MainScrF::sortRoster(type == 3 ? gHORSortValidUp : gHORSortGrade, type == 1 ? 2 : 1);
    getGirlUpValue(MainScrF::gSelectHorseNo);
}

void tellEntered(std::string_view key, int row) {
    MainScrF::tellEntered(key, row, gHORName[row] + " (" + CStr(gHORLevel[row]) + ")");
}

void PrepareHorseCombine(int target, bool displayResult) {
    using namespace SelectGirlF;
    gSelectGirlUpArrNo = target;
    gSelectCombineDisplayResult = displayResult;
    gSelectGirl_SameHORID.clear();
    gSelectGirl_SameRegionHORID.clear();
    gSelectGirl_SameRegion6StarHORID.clear();
    if (gHORRegisterRaceCount[target] > 0) return tellEntered("HorseCombine_RegisterRace", target);

    Table<int, SixStar + 1> marked;                // of each material so far
    int same = 0, sameRegion = 0, sixStar = 0;
    for (int row = 1; row < gHORID.size(); ++row) {
        const int material = gHORTick[row];
        if (material == NoMaterial) continue;
        if (gHORRegisterRaceCount[row] > 0) return tellEntered("HorseCombine_SourceRegisterRace", row);
        if (++marked[material] > materialCount(material).needed) continue;
        if (material == SameHorse) take(gSelectGirl_SameHORID, same, gHORID[row]);
        else if (material == SixStar) take(gSelectGirl_SameRegion6StarHORID, sixStar, gHORID[row]);
        else take(gSelectGirl_SameRegionHORID, sameRegion, gHORID[row]);
    }
    NetProcessF::raise("H12");
}

}  // namespace HorseListF
