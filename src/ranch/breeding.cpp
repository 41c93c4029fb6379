// Rows of the breeding list.
#include "ranch/breeding.h"

#include "state/account.h"
#include "state/columns.h"
#include "state/dates.h"

using namespace PubF;

namespace BreedF {

namespace {

constexpr Column foals[] = {                 // in the order of the foal record
#define RECORD(type, name, field) Column{&name},
#define COLUMN(type, name) Column{&name, Column::Own},
#include "ranch/foal_columns.inc"
};
static_assert(tables::recordFields(foals) == foalRecordFields);

}  // namespace

void PushBornHorseList() { tables::push(foals); }

void ClearBornHorseList() {
    tables::clear(foals);
    gBornHorseListLastNo = 0;
    gBornHorseListConnected = false;
}

int readFoalRecord(const Fields& fields, int first, int row) {
    if (first < 0 || std::int64_t(fields.size()) - first < foalRecordFields) return 0;
    if (row == 0) row = tables::push(foals);
    if (row < 1 || row >= gBHO_ID.size()) return 0;

    tables::read(foals, row, fields, std::size_t(first));
    gBHO_Name[row] = gUTF8ToStr(gBHO_Name[row]);
    gBHO_HHC_Name[row] = gUTF8ToStr(gBHO_HHC_Name[row]);
    gBHO_Distance[row] = toInt64(CStr(gBHO_MinDistance[row]) + CStr(gBHO_MaxDistance[row]));
    gBHO_SortGrade[row] = toInt(double(gBHO_Grade[row]) * 100 + gBHO_GradePer[row]);
    const std::int64_t seconds = toInt64(gBHO_StartDate[row]);
    gBHO_StartDate[row] = seconds < 1 ? std::string() : DateToStr(NowAddSec(seconds));
    return row;
}

}  // namespace BreedF
