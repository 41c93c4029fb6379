// Remembers who is to leave the stable.
#include "ranch/leaving.h"

#include "net/reply.h"
#include "programme/entry.h"
#include "state/roster.h"

using namespace PubF;

namespace NetProcessF {
namespace {

std::int64_t sentLumar = 0;                  // her row may be another one when the reply comes

}  // namespace

void sendLeaving(RecordWriter& own) {
    sentLumar = gHORID[MainScrF::gSelectHorseNo];
    own.field(sentLumar);
}

int leavingRow() { return MainScrF::rosterRow(sentLumar); }

std::string removeLeaving() {
    const std::string name = gHORName[leavingRow()];
    MainScrF::DeleteHorseInfo(leavingRow());
    MainScrF::CheckTrainingValid(0);
    return name;
}

void leavingIsEntered() {
    const int row = leavingRow();
    if (row) readDetails(gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]);
    RaceF::CheckNearRegisterRacNo();
    notice("Horse_RetireRegistered", {gHORName[row]});
}

}  // namespace NetProcessF
