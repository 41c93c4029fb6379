// The stud farm: sires, dams and their foals, and what can be done with them.
#pragma once
#include "engine/app.h"
#include "screen/widgets/lumar.h"
#include "state/records.h"
#include "state/tables.h"
#include "text/txtf.h"

#include <memory>
#include <string>
#include <string_view>

namespace BreedF {

// The breeding list: rows 1 to n, a placeholder before them.
#define COLUMN(type, name) inline List<type> name;
#include "ranch/foal_columns.inc"

void PushBornHorseList();                  // adds a row of empty values
void DeleteBornHorseList(int row);         // each selection stays with its Lumar; if she is gone, one beside her has it
void ClearBornHorseList();                 // all, the placeholder too; the list is to be loaded anew

// Writes the foal record that begins at a field into a row (0: a new one, behind the placeholder where the list is
// empty) and returns the row; 0, with nothing written, when the row or the record's fields aren't there.
int readFoalRecord(const PubF::Fields& fields, int first, int row);
inline constexpr int foalRecordFields = 48;

// Sires have an F in their names, as fathers, dams an M; foals are the new ones. The selected row of each, 0 for none,
// and how many there are.
inline int gSelectFHorseArrNo = 0, gSelectMHorseArrNo = 0, gSelectNewHorseArrNo = 0;
inline int gNoofFHorse = 0, gNoofMHorse = 0, gNoofNewHorse = 0;
bool isSire(int row);
bool isDam(int row);
bool isFoal(int row);
void UpdateSelectHorseArrNo();             // selects where nobody is, and counts

void PrepareBornHorseList();               // opens the stud farm
inline int gBornNewHorseOnly = 0;          // 1: asks for the new foals alone
std::unique_ptr<engine::Behaviour> makeScene();
PubF::LumarLook lookOf(int row);

// What the scene shows; kept for the next visit.
inline bool gShowBornFHorseList = false, gShowBornMHorseList = false, gShowBornNewHorseList = false;
inline bool gShowSelectRegion = false;     // the choice of the region that a foal goes to
inline bool gNewScollGoBottom = false;     // the foals' list is to show its end
inline bool gBreedAnimationStart = false;  // a foal has been born

// Whom the next request is about, and where a foal goes to (0: not chosen yet).
inline int gSelectHorseNo = 0, gSelectAddMaxBornArrNo = 0, gSelectRegion = 0;

// There is no more room, or it may be too little soon: the message offers more.
void offerFoalSpace(std::string_view key);
// A question below the names of those whom it is about.
std::string questionAbout(const std::string& names, std::string_view key, TxtF::Fields fields = {});

// How well the selected sire and dam suit each other, in per cent; 0 for close kin. The servers decide by themselves.
float getBreedPer();

// The Lumar selected in the stable leaves it, if the player says yes.
void PrepareHorseToBorn();                 // for the stud farm
void PrepareHorseRetire();                 // for good

}  // namespace BreedF

namespace RanchF {
void PrepareHorseAddSpace();               // more room in the stable, for gold
}

namespace NetProcessF {
// A breeding Lumar or foal of a reply: into a row of the breeding list, or with lAdd a new one (net/reply_records.h).
int ChangeBornHorseInfo(int lNo, int lAdd, int lArrayID);
}
