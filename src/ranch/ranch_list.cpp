// The Lumars on the ranch: their order, who shows, who is selected.
#include "ranch/ranch.h"

#include "state/account.h"
#include "state/records.h"

#include <algorithm>

using namespace PubF;

namespace RanchF {
namespace {

// Searches the display order for a row. 0 means that it has no place, and rows below 1 get 0
// whatever the search finds.
int placeOf(int row) {
    const auto place = std::ranges::find(gRanchSortNo, row);
    return row < 1 || place == gRanchSortNo.end() ? 0 : int(place - gRanchSortNo.begin());
}

// Whom a switch hides while it is off.
struct Filter {
    // A reference, so the constant table below still sees how the switch stands now.
    const bool& on;
    bool (*concerns)(int row);
};
// A Lumar may fall under several entries of one group: 1400 to 2000 is both short and long, 1600
// to 1800 only middle. A value that no entry names, such as grade 7, is never hidden by that
// group.
constexpr Filter filters[] = {
    {gSelectStar3, [](int row) { return gRanchGrade[row] == 3; }},
    {gSelectStar4, [](int row) { return gRanchGrade[row] == 4; }},
    {gSelectStar5, [](int row) { return gRanchGrade[row] == 5; }},
    {gSelectStar6, [](int row) { return gRanchGrade[row] == 6; }},
    {gSelectDistance1, [](int row) { return gRanchMinDistance[row] <= 1400; }},
    {gSelectDistance2, [](int row) { return gRanchMinDistance[row] > 1400 && gRanchMaxDistance[row] < 2000; }},
    {gSelectDistance3, [](int row) { return gRanchMaxDistance[row] >= 2000; }},
    {gSelectSexM, [](int row) { return gRanchSex[row] == "M"; }},
    {gSelectSexF, [](int row) { return gRanchSex[row] == "F"; }},
    {gSelectRM1, [](int row) { return gRanchRunningMethod[row].find('1') != std::string::npos; }},
    {gSelectRM2, [](int row) { return gRanchRunningMethod[row].find('2') != std::string::npos; }},
    {gSelectRM3, [](int row) { return gRanchRunningMethod[row].find('3') != std::string::npos; }},
    {gSelectRM4, [](int row) { return gRanchRunningMethod[row].find('4') != std::string::npos; }},
    {gSelectTransfer, [](int row) { return gRanchNotTransfer[row] == 0; }},
    {gSelectNotTransfer, [](int row) { return gRanchNotTransfer[row] == 1; }},
};

}  // namespace

// Besides the rows it resets the page mark and the sign of a complete list, so the next C01 begins
// at the first page.
void ClearRanchList() {
    tables::clear(ranchLumars);
    gRanchSortNo.clear();
    gRanchSelect = 0;
    gRanchListLastNo = 0;
    gRanchListConnected = false;
}

void completeRanchRow(int row, bool isNew) {
    // Joined as text, not added: 1200 and 1600 become 12001600.
    gRanchDistance[row] = toInt64(CStr(gRanchMinDistance[row]) + CStr(gRanchMaxDistance[row]));
    gRanchNew[row] = isNew ? 0 : 1;
    gRanchShow[row] = true;
    // Last, because the key contains gRanchNew, set just above.
    renewSortKey(row);
}

void renewSortKey(int row) {
    const int grade = gRanchGrade[row];
    // The key is compared as text: 0 for new, then a digit that is smaller for more stars, then
    // the name. A six-star Luna who isn't new gets "12Luna", a three-star one "15Luna". The list
    // must be sorted again afterwards.
    gRanchSortStr[row] = CStr(gRanchNew[row]) + CStr(grade >= 4 && grade <= 7 ? 8 - grade : 5) + gRanchName[row];
}

int ranchRow(std::int64_t id) {
    for (int row = 1; row < gRanchID.size(); ++row) {
        if (gRanchID[row] == id) return row;
    }
    return 0;
}

void selectLumar(std::int64_t id) { gRanchSelect = ranchRow(id); }

void SortRanchList() { gRanchSortNo = SortArray_String(gRanchSortStr, 1); }

void DeleteRanchList(int row) {
    if (row < 1 || row >= gRanchID.size()) return;
    // The selection is kept by id, as row numbers needn't hold after the erasing. 0 means that
    // nobody was selected or that she is the one who goes.
    const std::int64_t selected = gRanchSelect > 0 && gRanchSelect != row ? gRanchID[gRanchSelect] : 0;
    // Taken from the old order, before the row and its place are gone.
    const int place = placeOf(row);
    tables::erase(ranchLumars, row);
    SortRanchList();
    if (selected) selectLumar(selected);
    else HighlightRanchNo(place);
}

// Looks from place to the end first and only then back to the start, and the first who shows is
// kept. From place 3 with 2 and 5 showing, 5 is selected. If nobody shows, or the list is empty,
// the selection stays 0.
void HighlightRanchNo(int place) {
    const int last = int(gRanchSortNo.size()) - 1;
    gRanchSelect = 0;
    const auto select = [](int at) {
        const int row = gRanchSortNo[std::size_t(at)];
        if (gRanchSelect == 0 && gRanchShow[row]) gRanchSelect = row;
    };
    for (int at = std::max(place, 1); at <= last; ++at) select(at);
    for (int at = std::min(place, last); at >= 1; --at) select(at);
}

// Works out anew for every row whether it shows. The selection then goes by gRanchSortNo, so sort
// first when rows were added.
void FillerFunc(int place) {
    for (int row = 1; row < gRanchID.size(); ++row) {
        gRanchShow[row] = std::ranges::none_of(filters, [row](const Filter& filter) { return !filter.on && filter.concerns(row); });
    }
    HighlightRanchNo(place);
}

}  // namespace RanchF
