// Entries, and the weather of the races to come.
#include "programme/entry.h"
#include "race/panels.h"
#include "race/race_list.h"
#include "race/race_reply.h"
#include "race/requests.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;

namespace NetProcessF {

int raceInfoNextEnd(int first) {
    // The first row has two fields more than the others.
    const int end = rowsEnd(first, 1);
    return end == first + 1 ? end : fieldsEnd(end, 2);
}

int UpdateRaceInfoNext(int lTempRegion, int lNo) {
    const int rows = rowsAt(lNo);
    ReplyReader in{lNo + 1};
    std::int64_t block = 0;
    int race = 0;
    if (rows > 0) in.read(block, race);
    for (int row = 1; row <= rows; ++row) {      // from the last race back
        std::string text;
        in.read(text);
        if (row < RaceF::gRaceInfoNext_Count[0].size()) {
            RaceF::gRaceInfoNext_Count[lTempRegion][row] = block;
            RaceF::gRaceInfoNext_RacNo[lTempRegion][row] = race;
            RaceF::gRaceInfoNext_Str[lTempRegion][row] = text;
        }
        if (race > 1) {
            --race;
            continue;
        }
        race = RaceF::gNoofRaceList;
        add(block, -1);
    }
    RaceF::getCurRaceInfo();

    MainScrF::gGetRaceInfoNext_Region = gUserRegion;
    MainScrF::gGetRaceInfoNext_Count = RaceF::gRAICount;
    MainScrF::gGetRaceInfoNext_RacNo = RaceF::gRAIRacNo + 30;
    if (MainScrF::gGetRaceInfoNext_RacNo > RaceF::gNoofRaceList) {
        MainScrF::gGetRaceInfoNext_RacNo -= RaceF::gNoofRaceList;
        ++MainScrF::gGetRaceInfoNext_Count;
    }
    return in.at;
}

namespace {

using enum Server;
using enum Number;

void RaceRegister(RecordWriter& own) {
    own.field(gHORID[gSelectHorseNo]).field(RaceListF::gSelectRaceCount).field(RaceListF::gSelectRaceNo);
}

bool Result_RaceRegister() {
    if (!replyHolds(5, {0})) return false;
    int progress;
    ReplyReader().read(gCredits, gActionCount, gActionRacNo, progress, gNewUser);
    add(gUserEventValueGet, progress);
    gHORRegisterRaceCount[gSelectHorseNo] = RaceListF::gSelectRaceCount;
    gHORRegisterRaceNo[gSelectHorseNo] = RaceListF::gSelectRaceNo;
    CheckNearRegisterRacNo();
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("Register_Success", {gHORName[gSelectHorseNo]}));
    return true;
}

void otherLumarEntered() {
    notice("Register_Message3", {gHORName[CheckUserRegister(RaceListF::gSelectRaceCount, RaceListF::gSelectRaceNo)]});
}

void ratingTooLow() { notice("Register_Message" + CStr(ArrayInt(gArr, 0)), {gHORPoint[gSelectHorseNo]}); }

constexpr Refusal entryRefusals[] = {
    {"1,2,4,7-21,25,27-30,36,37", {}, {}, reloadLumar},
    {"3", {}, {}, otherLumarEntered},
    {"8,9", {}, {}, ratingTooLow},
    {"36", "Register_OldHorseNotRegister"},
    {"37", "Register_AgeCount"},
    {"41", "Register_RaceNotReady"},
    {"42", {}, {&gCredits}, MsgBoxF::NoCredits},
    {"43", "User_NoJockeyCoupon", {&gUserJockeyCoupon}},
    {"44", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
    {"1,2,4-7,10-35,38-40,45-", "Register_Message#"},
};

void Ended_RaceRegister(std::string_view status) {
    if (status.empty() || status == "E") RaceListF::closeEntry();
}

bool Result_RaceInfoNext() {
    const int region = ArrayInt(gArr, 0);
    if (region < 1 || region > gNoofGroup || !replyHolds(raceInfoNextEnd(1))) return false;
    UpdateRaceInfoNext(region, 1);
    return true;
}

constexpr Transaction rows[] = {
    {"R01", Race, Resent, "vldupkn***", RaceRegister, Result_RaceRegister, entryRefusals, Ended_RaceRegister},
    {"R10", Record, None, "vldk", nullptr, Result_RaceInfoNext},
};

}  // namespace

extern constinit const Family entryTransactions{rows};

}  // namespace NetProcessF
