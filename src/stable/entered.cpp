#include "stable/entered.h"

#include "net/process.h"
#include "programme/entry.h"
#include "programme/race_shown.h"
#include "screen/dialogs.h"
#include "screen/panels.h"
#include "state/roster.h"

using namespace PubF;

namespace MainScrF {

void bringResult(int row) { bringResult(row, gHORRegisterRaceCount[row], gHORRegisterRaceNo[row]); }

void bringResult(int row, std::int64_t block, int race) {
    ClearSystemProcess();                          // a panel that chooses Lumars goes by the selected one
    collectFrom(block, race);
    gSelectHorseNo = row;
    CheckTrainingValid(0);
    MsgBoxF::notice("RacingResult_ReturnHorse", {gHORName[row]}, [] {
        RaceListF::clearStoryEntry();
        RaceResultF::gResultgetRaceCard = 1;
        NetProcessF::raise("R04");
    });
}

void tellEntered(std::string_view key, int row, const std::string& name) {
    if (RaceF::isRaceOver(row)) bringResult(row);
    else MsgBoxF::notice(key, {name});
}

}  // namespace MainScrF
