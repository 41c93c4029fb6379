// How well a sire and a dam suit each other, in per cent, as far as this device can tell: the servers decide.
#include "ranch/breeding.h"
#include "ranch/pedigree.h"
#include "state/records.h"

#include <algorithm>
#include <set>

using namespace PubF;

namespace BreedF {
namespace {

// Estimates the match of the selected sire and dam from their grades, ages, wins and ancestors.
// Each parent gets a score, a sire's is reduced for many births, and getBreedPer weighs the two,
// adds a bonus for ancestors from different regions and returns 0 for kin. It reads the breeding
// list's selections and the pedigree rows of both sides, which must belong to the same pair.
int gradePart(int row, bool sire) {
    if (gBHO_Grade[row] > 5) return 75;
    if (gBHO_Grade[row] < 5) return 0;
    return gBHO_ActualGrade[row] == 6 ? 8 : sire ? 4 : 2;
}

int score(int row, bool sire) {
    // Age 4 earns 5 points and age 8 earns 1. With 2 international wins (6) and 4 G1 wins (2), a
    // sire of age 5 (4), grade 5 and actual grade 5 (4) scores 16.
    const int age = gBHO_Age[row], g1 = gBHO_G1[row];
    const int agePart = age >= 4 && age <= 8 ? 9 - age : 0;
    const int internationalPart = gBHO_INT[row] < 5 ? gBHO_INT[row] * 3 : 15;
    return gradePart(row, sire) + agePart + internationalPart + std::clamp(g1 - 2, 0, 5);
}

// A sire of very many foals has less to give.
int wornOut(int births) { return births < 500 ? 0 : std::min((births - 500) / 10, 75); }

}  // namespace

float getBreedPer() {
    using namespace BreedInfoF;
    const int sire = gSelectFHorseArrNo, dam = gSelectMHorseArrNo;
    if (!isSire(sire) || !isDam(dam)) return 0;
    const float sireScore = float(std::max(score(sire, true) - wornOut(gBHO_NoofBornGen[sire]), 0));
    const float damScore = float(score(dam, false));
    // Scores of 16 and 14 give (9.6 + 5.6) * 0.5 = 7.6. Two full scores of 100 give 50, before the
    // region bonus.
    float value = (sireScore * 60 / 100 + damScore * 40 / 100) * 0.5f;
    const int sireRow = gBreedInfo_Side1.ArrNo, damRow = gBreedInfo_Side2.ArrNo;
    if (gBHO_NoofBornGen[sire] < 1 || gBHO_NoofBornGen[dam] < 1 || sireRow < 1 || damRow < 1) return Round(value, 2);

    const Ancestor sireFather = readRecord(gBreedInfo_Father[sireRow]), sireMother = readRecord(gBreedInfo_Mother[sireRow]);
    const Ancestor damFather = readRecord(gBreedInfo_Father[damRow]), damMother = readRecord(gBreedInfo_Mother[damRow]);
    const std::set<int> regions{sireFather.region, sireMother.region, damFather.region, damMother.region};
    // The set is sorted, so a first element of at least 1 means that all four regions are known.
    if (*regions.begin() >= 1) value += regions.size() == 4 ? 5 : regions.size() == 3 ? 2 : 0;
    // Unknown ancestors have no positive id and must not count as the same one.
    const auto same = [](std::int64_t one, std::int64_t other) { return one > 0 && one == other; };
    // Kin are a dam whose father is the sire, a sire whose mother is the dam, and a pair that
    // shares a father or a mother.
    const bool kin = same(damFather.id, gBHO_HOR_ID[sire]) || same(sireMother.id, gBHO_HOR_ID[dam]) ||
                     same(sireFather.id, damFather.id) || same(sireMother.id, damMother.id);
    return kin ? 0 : Round(value, 2);
}

}  // namespace BreedF
