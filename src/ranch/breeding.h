// The breeding list: the Lumars that breed and their foals, one list per property. Row 0 is a placeholder.
#pragma once
#include "state/records.h"
#include "state/tables.h"

#include <cstdint>
#include <string>

namespace BreedF {

#define COLUMN(type, name) inline List<type> name;
#include "ranch/foal_columns.inc"

void PushBornHorseList();                  // adds a row of empty values
void ClearBornHorseList();                 // all, the placeholder too; the list is to be loaded anew

// Writes the foal record that begins at a field into a row (0: a new one, behind the placeholder where the list is
// empty) and returns the row; 0, with nothing written, when the row or the record's fields aren't there.
int readFoalRecord(const PubF::Fields& fields, int first, int row);
inline constexpr int foalRecordFields = 48;

}  // namespace BreedF

namespace NetProcessF {
// A breeding Lumar or foal of a reply: into a row of the breeding list, or with lAdd a new one (net/reply_records.h).
int ChangeBornHorseInfo(int lNo, int lAdd, int lArrayID);
}
