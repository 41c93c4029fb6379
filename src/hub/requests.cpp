// Requests of the hub.
#include "hub/requests.h"

#include "net/process.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/roster.h"

using namespace PubF;

namespace MainScrF {

void clearRequests() { gGetRaceInfoNext_Region = gFirstDispEvents = 0; }

void PrepareSkillUpgrade(int advert) {
    if (gSelectHorseNo < 1 || gSelectHorseSkill < 1) return;
    if (advert == 0 && gCoin < gSkillUpgradeCoin) return MsgBoxF::NoCoin();
    gSendAdv = advert;
    NetProcessF::raise("H09");
}

void PrepareHorseComment() {
    if (gSelectHorseNo > 0) NetProcessF::raise("H06");
}
void PrepareOpenRegion() { NetProcessF::raise("U18"); }

}  // namespace MainScrF
