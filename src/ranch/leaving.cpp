// Lets the Lumar go whom the request was about, or tells why she stays.
#include "ranch/leaving.h"

#include "net/reply_records.h"
#include "programme/entry.h"
#include "stable/entered.h"

using namespace PubF;

namespace NetProcessF {

std::string removeLeaving() {
    const std::string name = gHORName[sentRow()];
    MainScrF::DeleteHorseInfo(sentRow());
    MainScrF::CheckTrainingValid(0);
    return name;
}

void leavingIsEntered() {
    const int row = sentRow();
    if (row) readDetails(gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]);
    RaceF::CheckNearRegisterRacNo();
    MainScrF::tellEntered("Horse_RetireRegistered", row, gHORName[row]);
}

}  // namespace NetProcessF
