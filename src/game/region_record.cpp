// What the player has in a region.
#include "game/region_record.h"

#include "engine/device.h"
#include "net/reply.h"
#include "programme/programme.h"
#include "programme/timetable.h"
#include "social/chat.h"
#include "state/account.h"
#include "state/region.h"
#include "store/bets.h"
#include "store/races.h"
#include "store/store.h"

using namespace PubF;

namespace NetProcessF {

int regionEnd(int first) { return fieldsEnd(first, ArrayStr(gArr, first) == "Y" ? 28 : 2); }

int FillUserRegionInfo(int lNo) {
    ReplyReader in{lNo + 1};
    in.read(ChatF::gUserRoomNo);
    ChatF::gRoomFirstLoadData = false;
    if (ArrayStr(gArr, lNo) != "Y") {        // the player has nothing in this region
        clearRegionRecord();
        return in.at;
    }
    in.read(gURG_Horse, gURG_MaxHorse, gURG_RanchHorse, gURG_MaxRanchHorse, gURG_NewHorse)
        .read(gURG_RaceCount, gURG_CurRecord, gURG_CurPoint)
        .read(gURG_NoofRace, gURG_INT, gURG_G1, gURG_G2, gURG_G3)
        .read(gURG_First, gURG_Second, gURG_Third, gURG_Fourth, gURG_Lost)
        .read(gURG_NoofRacingResult, gURG_NoofBettingResult, gURG_ShowWeatherCount)
        .read(gURG_BuyHorseTime, gURG_BuyHorseTime1)
        .dates(gAdvBuyHorseDate, gPackageAdv)
        .read(gPackageOneTime);
    return in.at;
}

void UpdateRegionSaveData(int lTempRegion) {
    gUserRegion = lTempRegion;
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) RaceF::getRaceList(group);
    SaveDataF::SaveSetting();
    RaceF::getCurRaceInfo();
    SaveDataF::getRecentRaces();
    SaveDataF::getBettingNoPayRecord(gUserRegion);
    if (!gDeleteOldRecord) {
        gDeleteOldRecord = true;
        SaveDataF::DeleteOldRaceServerNo();
        SaveDataF::DeleteOldRaceResult();
    }
    SaveDataF::gNeedSaveData = true;
    if (gNewUser != 0) engine::services::analyticsEvent("NewUser0054-New Login");
}

}  // namespace NetProcessF
