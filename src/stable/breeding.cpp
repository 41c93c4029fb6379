// Rows of the breeding list.
#include "stable/breeding.h"

#include "state/account.h"
#include "state/dates.h"

using namespace PubF;

namespace BreedF {

void PushBornHorseList() {
#define COLUMN(type, name) name.push_back(type{});
#include "stable/foal_columns.inc"
}

void ClearBornHorseList() {
#define COLUMN(type, name) name.clear();
#include "stable/foal_columns.inc"
    gBornHorseListLastNo = 0;
    gBornHorseListConnected = false;
}

int readFoalRecord(const Fields& fields, int first, int row) {
    if (first < 0 || std::int64_t(fields.size()) - first < foalRecordFields) return 0;
    if (row == 0) {
        if (gBHO_ID.empty()) PushBornHorseList();
        PushBornHorseList();
        row = gBHO_ID.size() - 1;
    }
    if (row < 1 || row >= gBHO_ID.size()) return 0;

    const std::string* record = &fields[std::size_t(first)];
#define RECORD(type, name, field) assign(name[row], record[field]);
#define COLUMN(type, name)
#include "stable/foal_columns.inc"
    gBHO_Name[row] = gUTF8ToStr(gBHO_Name[row]);
    gBHO_HHC_Name[row] = gUTF8ToStr(gBHO_HHC_Name[row]);
    gBHO_Distance[row] = toInt64(CStr(gBHO_MinDistance[row]) + CStr(gBHO_MaxDistance[row]));
    gBHO_SortGrade[row] = toInt(double(gBHO_Grade[row]) * 100 + gBHO_GradePer[row]);
    const std::int64_t seconds = toInt64(gBHO_StartDate[row]);
    gBHO_StartDate[row] = seconds < 1 ? std::string() : DateToStr(NowAddSec(seconds));
    return row;
}

}  // namespace BreedF
