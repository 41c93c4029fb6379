// Requests of the hub.
#include "hub/requests.h"

#include "app/scenes.h"
#include "net/process.h"
#include "state/roster.h"
#include "state/rules.h"

namespace MainScrF {

void clearRequests() {
    gMainScrConnecting = gResult_Process = gCheckBetting = false;
    gEventsRetryTime = 0;
    gGetRaceInfoNext_Region = 0;
}

void PrepareHorseInfo(int region) {
    if (!PubF::CheckRegionOpenRanch(region)) return LoadingBoxF::GoScene("MainScr");
    ClearHorseInfo();
    NetProcessF::chain("H01");
}

}  // namespace MainScrF
