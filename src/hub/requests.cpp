// Requests of the hub.
#include "hub/requests.h"

#include "app/dialogs.h"
#include "app/requests.h"
#include "app/scenes.h"
#include "net/process.h"
#include "race/programme/timetable.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"

using namespace PubF;

namespace MainScrF {

void clearRequests() {
    gEventsRetryTime = 0;
    gGetRaceInfoNext_Region = gFirstDispEvents = 0;
}

void PrepareEvent() {
    const bool sameBlock = RaceF::gRAICount == gEventRacCount && gUserRegion == gEventRegion;
    if ((gDPY_GetData && sameBlock) || localNow() < gEventsRetryTime) return;
    if (!sameBlock) gEventLoadData = 0;
    NetProcessF::raise("U09");
}

void PrepareUserEventsValue() {
    PrepareEvent();                                    // without the missions their values say nothing
    if (gUserEventValueGet == 0 && !NetProcessF::gNetProcessStart) MissionF::Start_Mission();
    else NetProcessF::raise("U22");
}

void PrepareUserDefaultItem() {
    if (gLoadUserDefItem) LoadingBoxF::GoScene("JockeyCloth");
    else NetProcessF::raise("H16");
}

void PrepareRecoverAP(int type) {
    constexpr int drink = 12;
    if (type == 2 && gCoin < gRecoverActionPointCoin) return MsgBoxF::NoCoin();
    if (type == 3 && gUserItem[drink] < 1) return MsgBoxF::notice("RecoverAP_NotItem");
    gRecoverActionPointType = type;
    NetProcessF::raise("U04");
}

void PrepareCoinToCredits(int type) {
    const int price = type == 2 ? gGetCredits1_Coin : type == 3 ? gGetCredits2_Coin : 0;
    if (gCoin < price) return MsgBoxF::NoCoin();
    MsgBoxF::gGetCreditsType = type;
    NetProcessF::raise("U24");
}

void PrepareSkillUpgrade(int advert) {
    if (advert == 0 && gCoin < gSkillUpgradeCoin) return MsgBoxF::NoCoin();
    gSendAdv = advert;
    NetProcessF::raise("H09");
}

void PrepareHorseComment() { NetProcessF::raise("H06"); }
void PrepareOpenRegion() { NetProcessF::raise("U18"); }

void PrepareHorseInfo(int region) {
    if (!CheckRegionOpenRanch(region)) return LoadingBoxF::GoScene("MainScr");
    ClearHorseInfo();
    NetProcessF::chain("H01");
}

}  // namespace MainScrF
