// The roster: the Lumars in the player's stable of the region, one list per property. Row 0 is a placeholder; rows 1 to
// n are the Lumars in the order in which they show. Only the routines below add, remove or move rows.
#pragma once
#include "state/but.h"
#include "state/records.h"
#include "state/tables.h"

#include <cstdint>
#include <string>

namespace PubF {
// One object: were they lists of their own, each file that includes this would hold the code that makes and ends them.
struct RosterColumns {
#define COLUMN(type, name) List<type> name;
#include "state/roster_columns.inc"
};
inline RosterColumns rosterColumns;

#define COLUMN(type, name) inline List<type>& name = rosterColumns.name;
#include "state/roster_columns.inc"
}  // namespace PubF

namespace MainScrF {

inline int gSelectHorseNo = 0;                          // row of the selected Lumar, 0 for none
inline int gTrainHorseNo = 0, gNoofTrainHorse = 0;      // her place among those that can train, and their number

void PushHorseInfo();                    // adds a row of empty values
void DeleteHorseInfo(int row);           // the selection stays with its Lumar; if she is gone, the next one has it
void ClearHorseInfo();                   // all, the placeholder too; the list is to be loaded anew
void MoveHorseInfo(int from, int to);    // copies a row over another
// Sorts by a column, type 1 smallest first; the selection stays with its Lumar.
void sortRoster(const List<std::string>& key, int type);
int rosterRow(std::int64_t id);          // 0 when she isn't there
void renewGradeKey(int row);             // gHORSortGrade, after a change of what it is made of
// Selects a new or changed Lumar if she can train, or nobody is selected; else the player's choice stays.
void selectIfFit(int row);

// Writes the horse record that begins at a field into a row (0: a new one, behind the placeholder where the roster is
// empty) and returns the row; 0, with nothing written, when the row or the record's fields aren't there.
int readHorseRecord(const PubF::Fields& fields, int first, int row);
inline constexpr int horseRecordFields = 108;
inline bool gRosterGrown = false;        // has new rows: the training check runs once the whole reply has been read

// Keeps the selection on a Lumar that can train and race (card class above 4): 0 stays if it can, 1 previous, 2 next.
void CheckTrainingValid(int move);
void getNoofTrainHorse();                // counts them
inline void (*afterTrainingCheck)() = nullptr;   // set by the hub: renews what it derives from the selected Lumar

}  // namespace MainScrF
