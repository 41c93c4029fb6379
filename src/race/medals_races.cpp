// The player's own medals races: they stay on the device until they have been watched.
#include "race/medals_races.h"

#include "net/process.h"
#include "state/dates.h"
#include "state/records.h"
#include "store/store.h"

#include <iterator>

using namespace PubF;

namespace RaceF {
namespace {

constexpr std::string_view storeKey = "MedalsRaces";
constexpr DateTime day = 86'400;

bool isDue() {
    if (gFCR_RefreshDateTime.empty()) return true;
    const DateTime left = StrToDate(gFCR_RefreshDateTime) - localNow();
    return left <= 0 || left > medalsListHolds;          // the clock was set back
}

}  // namespace

void forgetMedalsRaces() {
    tables::clear(medalsRaces);
    gFCR_UpdateDateTime.clear();
    gFCR_RefreshDateTime.clear();
}

bool isOwnMedalsRace(int row) {
    return gFCR_Entered[row] != 0 && localNow() < StrToDate(gFCR_EndDate[row]) + day;
}

// The stamp, where one is still open, then the rows, each with all its columns.
void saveOwnMedalsRaces() {
    RecordWriter rows, kept;
    bool open = false;
    for (int row = 1; row < gFCR_No.size(); ++row) {
        if (!isOwnMedalsRace(row)) continue;
        open |= gFCR_Status[row] == MedalsOpen;
#define CELL(type, name, ...) rows.field(name[row]);
        MEDALS_RACES(CELL)
#undef CELL
    }
    if (!rows.record.empty()) kept.field(open ? gFCR_UpdateDateTime : std::string()).record += rows.record;
    if (kept.record == SaveDataF::getKey(storeKey)) return;
    if (kept.record.empty()) SaveDataF::DeleteKey(storeKey);
    else SaveDataF::SaveKey(storeKey, kept.record);
    SaveDataF::gNeedSaveData = true;
}

std::string restoreOwnMedalsRaces() {
    tables::clear(medalsRaces);
    tables::pushPlaceholder(medalsRaces);
    const Fields kept = getData2(SaveDataF::getKey(storeKey), gSep);
    for (std::size_t at = 1; at + std::size(medalsRaces) <= kept.size();) {
        const int row = tables::push(medalsRaces);
#define CELL(type, name, ...) assign(name[row], kept[at++]);
        MEDALS_RACES(CELL)
#undef CELL
        if (!isOwnMedalsRace(row)) tables::erase(medalsRaces, row);
    }
    return gFCR_No.size() > 1 ? kept[0] : std::string();
}

void askForMedalsRaces() {
    if (isDue()) NetProcessF::raiseInBackground("R14");
}

}  // namespace RaceF
