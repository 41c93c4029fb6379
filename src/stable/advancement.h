// Advancement: a Lumar gains a star and uses up others as materials. Which she needs, which of the roster would do, and
// the roster's order, which goes by it.
#pragma once
#include "state/tables.h"

#include <cstdint>
#include <string_view>

namespace HorseListF {

// What a Lumar is marked as in gHORTick: the same character, or one of so many stars from the target's region.
enum Material { NoMaterial = 0, SameHorse = 2, FourStar, FiveStar, SixStar };

// Of the Lumar counted last: how many would do, are marked, and are needed.
inline int gNoofSameHorse = 0, gSelectSameHorse = 0, gNeedSameHorse = 0;
inline int gNoofStar4SameRegion = 0, gSelectStar4SameRegion = 0, gNeedStar4SameRegion = 0;
inline int gNoofStar5SameRegion = 0, gSelectStar5SameRegion = 0, gNeedStar5SameRegion = 0;
inline int gNoofStar6SameRegion = 0, gSelectStar6SameRegion = 0, gNeedStar6SameRegion = 0;
inline std::int64_t gNeedItem6 = 0;
// The same by material.
struct MaterialCount {
    int &found, &marked, &needed;
    bool complete() const { return marked == needed; }
};
MaterialCount materialCount(int material);

// A Lumar's stars as the rules count them: grade 6 without an advancement is still 5.
int effectiveGrade(int lHorseNo);
// Whether one row of the roster would do as a material for another.
bool isMaterial(int lHorseNo, int lTargetNo, int material);

// Counts for a row and takes every mark off. Kept in gHORValidUp, too: 1 she can advance, 2 materials are missing, 3 she
// is at the top.
int getGirlUpValue(int lHorseNo);
void ClearGirlTick();

// Puts the roster in order: 1 the highest grade first, 2 the lowest, 3 those first who can advance. Afterwards the counts
// are the selected Lumar's.
void SortHorseList(int lSortType);

inline int gSelectGirlUpArrNo = 0;                 // row of the Lumar who advances; 0 for none
inline bool gSelectCombineDisplayResult = false;   // the hub asked, and shows what has changed
// Sends her and what is marked, as many as she needs, unless one of them is entered in a race.
void PrepareHorseCombine(int lHORArrNo, bool lDisplayResult);

// The notice that a Lumar is entered in a race and can't be used up.
void tellEntered(std::string_view key, int lHorseNo);

}  // namespace HorseListF

// The materials sent, by id from slot 1 on; 0 for none.
namespace SelectGirlF {
inline Table<std::int64_t, 3> gSelectGirl_SameHORID;
inline Table<std::int64_t, 6> gSelectGirl_SameRegionHORID;
inline Table<std::int64_t, 2> gSelectGirl_SameRegion6StarHORID;
}
