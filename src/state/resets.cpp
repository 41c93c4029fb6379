// What is forgotten before another region or account.
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

namespace PubF {

void clearRegionRecord() {
    gURG_Horse = gURG_MaxHorse = gURG_RanchHorse = gURG_MaxRanchHorse = gURG_NewHorse = 0;
    gURG_RaceCount = gURG_CurPoint = 0;
    gURG_NoofRace = gURG_INT = gURG_G1 = gURG_G2 = gURG_G3 = 0;
    gURG_First = gURG_Second = gURG_Third = gURG_Fourth = gURG_Lost = 0;
    gURG_NoofFullWin = gURG_NoofBuyHorse = gURG_NoofTopTrainer = gURG_NoofTopHorse = gURG_NoofHorseKing = 0;
    gURG_NoofRacingResult = gURG_NoofBettingResult = 0;
    gURG_ShowWeatherCount = gUserRegionRank = 0;
    gURG_BuyHorseTime = gURG_BuyHorseTime1 = gURG_BuyHorsePoint = gURG_NoofPackage = 0;
    for (std::string* text : {&gURG_CurRecord, &gURG_SpecialList, &gURG_FullWin, &gURG_BuyHorseSpecOffer,
                              &gAdvBuyHorseDate, &gPackageAdv, &gPackageOneTime, &gPackageDay, &gPackageWeek})
        text->clear();
}

void resetRegion() {
    gBuyHorseEvents = 0;
    gBuyHorseEvents_EndDate.clear();
    gBuyHorseEvents_get = false;
    gUserWorldCurRecord.clear();
    gUserWorldFinishTime.clear();
    gURG_Horse = gURG_MaxHorse = gURG_RanchHorse = gURG_MaxRanchHorse = 0;
    gEventRegion = gEventLoadData = 0;
    gEventRacCount = 0;
    gUserEventValueGet = 1;
    gDPY_GetData = false;
}

void resetAccount() {
    gUserID = 0;
    gUserMaxFriend = 20;
    gPendingCredits = gPendingCoin = 0;
    gUserRegionList.clear();
    gUSR_HorsePartInfo = gUserGiftConnected = false;
    gUserFullTime_RaceNo = gUserFullTime_Count = 0;
    gNewMail = gNewUserMail = gNewGroupMail = gUSR_FinishMission = gUSR_PackageSell = 0;
}

}  // namespace PubF
