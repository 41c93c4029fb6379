// Rows of the roster come, go and move in all its columns at once.
#include "state/roster.h"

#include "state/account.h"
#include "state/columns.h"
#include "state/rules.h"

#include <algorithm>

using namespace PubF;

namespace MainScrF {
namespace {

constexpr Column roster[] = {                // in the order of the horse record
#define RECORD(type, name, field, ...) COLUMN_ENTRY(type, name __VA_OPT__(, __VA_ARGS__))
#define COLUMN(type, name) Column{&name, Column::Own},
#include "state/roster_columns.inc"
};
static_assert(tables::recordFields(roster) == horseRecordFields, "roster.h counts other fields");
static_assert(tables::misplacedField({
#define RECORD(type, name, field, ...) field,
#define COLUMN(type, name)
#include "state/roster_columns.inc"
              }) == -1, "a field stands in another place than its number says");

bool canTrain(int row) { return gHORGradePer[row] > 4; }

}  // namespace

void PushHorseInfo() { tables::push(roster); }

void DeleteHorseInfo(int row) {
    if (row < 1 || row >= gHORID.size()) return;
    tables::erase(roster, row);
    const int last = gHORID.size() - 1;
    if (gSelectHorseNo > row) --gSelectHorseNo;
    gSelectHorseNo = std::min(gSelectHorseNo, last);
    if (last < 1) CheckTrainingValid(0);
}

void ClearHorseInfo() {
    tables::clear(roster);
    gSelectHorseNo = 0;
    CheckTrainingValid(0);
    gHorseInfoLastNo = 0;
    gHorseInfoConnected = false;
    gLoadUserDefItem = false;
}

void MoveHorseInfo(int from, int to) {
    if (from < 0 || to < 0 || std::max(from, to) >= gHORID.size()) return;
    const int slot = gHORSortID[to];
#define COLUMN(type, name) name[to] = name[from];
#include "state/roster_columns.inc"
    gHORSortID[to] = slot;
}

int rosterRow(std::int64_t id) {
    for (int row = 1; row < gHORID.size(); ++row)
        if (gHORID[row] == id) return row;
    return 0;
}

void sortRoster(const List<std::string>& key, int type) {
    const std::vector<int> order = SortArray_String(key, type);
    if (int(order.size()) != gHORID.size()) return;
    tables::reorder(roster, order);
    for (int row = 1; row < gHORID.size(); ++row) gHORSortID[row] = order[std::size_t(row)];
    if (gSelectHorseNo > 0) gSelectHorseNo = int(std::find(order.begin(), order.end(), gSelectHorseNo) - order.begin());
    getNoofTrainHorse();
}

void renewGradeKey(int row) {
    gHORSortGrade[row] = (gHORNew[row] == 2 ? "2" : "0") + leadingZeros(gHORGrade[row], 2) +
                         leadingZeros(gHORGradePer[row], 2) + leadingZeros(gHORUp[row], 2) +
                         leadingZeros(gHORHHCNo[row], 5);
}

void selectIfFit(int row) {
    if (gSelectHorseNo == 0 || canTrain(row)) gSelectHorseNo = row;
}

int readHorseRecord(const Fields& fields, int first, int row) {
    if (first < 0 || std::int64_t(fields.size()) - first < horseRecordFields) return 0;
    const bool added = row == 0;
    if (added) row = tables::push(roster);
    if (row < 1 || row >= gHORID.size()) return 0;

    tables::read(roster, row, fields, std::size_t(first));
    gHORTopDistance[row] = getTopDistance(row);
    gHORLockTrain[row].clear();
    gHORNoofLockTrain[row] = 0;
    renewGradeKey(row);
    if (added) {
        gHORSortID[row] = gHORNo[row] = row;
        selectIfFit(row);
        gRosterGrown = true;
    }
    return row;
}

void CheckTrainingValid(int move) {
    const int step = move == 1 ? -1 : 1;
    if (gSelectHorseNo > 0 && move >= 0 && move <= 2 && (move > 0 || !canTrain(gSelectHorseNo))) {
        int row = move == 0 ? 1 : gSelectHorseNo + step;
        while (row >= 1 && row < gHORID.size() && !canTrain(row)) row += step;
        if (row >= 1 && row < gHORID.size()) gSelectHorseNo = row;
    }
    getNoofTrainHorse();
    if (afterTrainingCheck) afterTrainingCheck();
}

void getNoofTrainHorse() {
    gTrainHorseNo = gNoofTrainHorse = 0;
    for (int row = 1; row < gHORID.size(); ++row) {
        if (!canTrain(row)) continue;
        ++gNoofTrainHorse;
        if (row == gSelectHorseNo) gTrainHorseNo = gNoofTrainHorse;
    }
}

}  // namespace MainScrF
