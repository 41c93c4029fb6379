// The breeding list, and the questions that lead to the stud farm.
#include "ranch/breeding.h"

#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/columns.h"
#include "state/dates.h"
#include "state/prices.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace BreedF {

namespace {

// Keeps the breeding list, a table of parallel columns in which a row is a sire, a dam or a foal,
// and asks the questions that lead to requests. Replies enter through readFoalRecord, and rows
// leave through the delete and clear functions. Each of the three groups has a selected row and a
// count, which UpdateSelectHorseArrNo brings back in line with the columns. Questions raise their
// request code only from the callback given to the message box.
constexpr Column foals[] = {                 // in the order of the foal record
#define RECORD(type, name, field, ...) COLUMN_ENTRY(type, name __VA_OPT__(, __VA_ARGS__))
#define COLUMN(type, name) Column{&name, Column::Own},
#include "ranch/foal_columns.inc"
};
static_assert(tables::recordFields(foals) == foalRecordFields, "breeding.h counts other fields");
// Columns are read by position, so two swapped lines in the include would put values into the
// wrong lists; this stops the build instead.
static_assert(tables::misplacedField({
#define RECORD(type, name, field, ...) field,
#define COLUMN(type, name)
#include "ranch/foal_columns.inc"
              }) == -1, "a field stands in another place than its number says");

enum Role { Dam = 1, Sire };

// A row with a nonzero gBHO_HOR_ID is a parent and one with zero a foal, so no row is both. Row 0
// is the placeholder and belongs to no group.
bool breedsAs(Role role, int row) { return row > 0 && row < gBHO_ID.size() && gBHO_HOR_ID[row] != 0 && gBHO_Born[row] == role; }

struct Group {
    int &selected, &count;
    bool (*holds)(int row);
};
constexpr Group groups[] = {{gSelectFHorseArrNo, gNoofFHorse, isSire},
                            {gSelectMHorseArrNo, gNoofMHorse, isDam},
                            {gSelectNewHorseArrNo, gNoofNewHorse, isFoal}};

}  // namespace

bool isSire(int row) { return breedsAs(Sire, row); }
bool isDam(int row) { return breedsAs(Dam, row); }
bool isFoal(int row) { return row > 0 && row < gBHO_ID.size() && gBHO_HOR_ID[row] == 0; }

void PushBornHorseList() { tables::push(foals); }

void DeleteBornHorseList(int row) {
    if (row < 1 || row >= gBHO_ID.size()) return;
    tables::erase(foals, row);
    // Rows behind the erased one move up by one: with row 3 deleted, a selection of 5 becomes 4. A
    // selection of 3 itself keeps its number and may now mean a row of another group, which the
    // update then corrects.
    for (const Group& group : groups) group.selected -= group.selected > row;
    UpdateSelectHorseArrNo();
}

void ClearBornHorseList() {
    tables::clear(foals);
    UpdateSelectHorseArrNo();
    gBornHorseListLastNo = 0;
    gBornHorseListConnected = false;
}

void UpdateSelectHorseArrNo() {
    for (const Group& group : groups) {
        int& selected = group.selected;
        if (!group.holds(selected)) {        // the nearest one before it
            // A selection past the end is first brought down to the list's size, and the search
            // goes down from there. If it reaches 0, the loop below takes the group's first row
            // instead.
            selected = std::min(selected, gBHO_ID.size());
            while (selected > 0 && !group.holds(selected)) --selected;
        }
        group.count = 0;
        for (int row = 1; row < gBHO_ID.size(); ++row) {
            if (!group.holds(row)) continue;
            ++group.count;
            if (selected < 1) selected = row;
        }
        // With nobody in the group, a negative selection also ends as 0.
        selected = std::max(selected, 0);
    }
}

int readFoalRecord(const Fields& fields, int first, int row) {
    // Checked before a row is pushed, so a record that is too short leaves no empty row behind.
    // The subtraction is done in 64 bits.
    if (first < 0 || std::int64_t(fields.size()) - first < foalRecordFields) return 0;
    if (row == 0) row = tables::push(foals);
    if (row < 1 || row >= gBHO_ID.size()) return 0;

    tables::read(foals, row, fields, std::size_t(first));
    // The two distances are joined as digits, not added: 1200 and 2400 give 12002400.
    gBHO_Distance[row] = toInt64(CStr(gBHO_MinDistance[row]) + CStr(gBHO_MaxDistance[row]));
    // Grade 4 with 37 per cent gives 437, so the grade decides the order first.
    gBHO_SortGrade[row] = toInt(double(gBHO_Grade[row]) * 100 + gBHO_GradePer[row]);
    const std::int64_t seconds = toInt64(gBHO_StartDate[row]);
    // The record holds seconds still to wait, which become a fixed date here; below 1 the text is
    // empty, which the scene takes as grown.
    gBHO_StartDate[row] = seconds < 1 ? std::string() : DateToStr(NowAddSec(seconds));
    return row;
}

LumarLook lookOf(int row) {
    return {gBHO_Name[row], gBHO_HHC_No[row], gBHO_Grade[row], gBHO_GradePer[row], gBHO_ActualGrade[row] > 5, gBHO_Region[row]};
}

void PrepareBornHorseList() {
    // A list already loaded is shown at once, unless new foals are waiting; then it is emptied and
    // requested again.
    if (gBornHorseListConnected && gNewBornHorse < 1) return LoadingBoxF::GoScene("Breed");
    ClearBornHorseList();
    gBornNewHorseOnly = 0;
    NetProcessF::raise("C03");
}

std::string questionAbout(const std::string& names, std::string_view key, TxtF::Fields fields) {
    return TxtF::gCRed + names + TxtF::gCDefault + "\n\n" + TxtF::getMsg(key, fields);
}

void offerFoalSpace(std::string_view key) {
    MsgBoxF::askPrice(TxtF::getMsg(key, {gMaxBornHorse}), MsgBoxF::MsgBox::GoldPrice, gRanchAddBornSpaceGold,
                      [] { NetProcessF::raise("B16"); });
}

namespace {

void askAboutSelected(std::string_view key, std::string_view code) {
    // This is the stable's selection, an index into gHORName, and not BreedF's own variable of the
    // same name.
    const int row = MainScrF::gSelectHorseNo;
    // The callback keeps only a view of the code, so callers must pass text that outlives the
    // question, such as a literal.
    if (row > 0) MsgBoxF::ask(TxtF::getMsg(key, {gHORName[row]}), [code] { NetProcessF::raise(code); });
}

}  // namespace

void PrepareHorseToBorn() { askAboutSelected("Breed_ConfirmHorseToBorn", "H07"); }
void PrepareHorseRetire() { askAboutSelected("Horse_ConfirmRetire", "H03"); }

}  // namespace BreedF

namespace RanchF {

void PrepareHorseAddSpace() {
    // Too little gold ends it here, before any question is asked.
    if (gGold < gHorseAddSpaceGold) return MsgBoxF::NoGold();
    MsgBoxF::askPrice(TxtF::getMsg("Horse_ConfirmAddSpace", {gURG_MaxHorse}), MsgBoxF::MsgBox::GoldPrice, gHorseAddSpaceGold,
                      [] { NetProcessF::raise("H04"); });
}

}  // namespace RanchF
