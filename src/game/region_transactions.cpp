// Regions, and what comes with a region: the tables of its races, and the player's Lumars there.
#include "engine/log.h"
#include "game/login.h"
#include "game/menus.h"
#include "game/region_record.h"
#include "game/reset.h"
#include "net/reply_records.h"
#include "programme/entry.h"
#include "programme/programme.h"
#include "race/race_list.h"
#include "records/race_events.h"
#include "screen/scenes.h"
#include "stable/advancement.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"
#include "store/store.h"

#include <algorithm>
#include <vector>

using namespace PubF;

namespace NetProcessF {
namespace {

// Chains the loading of the region's Lumars. A roster that is known already is renewed where it stands.
void PrepareHorseInfo(int region) {
    if (!CheckRegionOpenRanch(region)) return LoadingBoxF::GoScene("MainScr");
    if (gHorseInfoConnected) gHorseInfoLastNo = 0;
    else MainScrF::ClearHorseInfo();
    chain("H01");
}

void UserChangeRegion(RecordWriter& own) { own.field(MapF::gSelectRegion); }

bool Result_UserChangeRegion() {
    constexpr int region = 19;
    if (!replyHolds(regionEnd(region))) return false;
    LoginScrF::ResetData_ChangeRegion();
    ReplyReader in;
    readServers(in);
    in.read(gUserRegionList);
    FillUserRegionInfo(region);

    SaveDataF::SaveSetting();
    if (RaceF::gRacListDataLoad[MapF::gSelectRegion]) {
        UpdateRegionSaveData(MapF::gSelectRegion);
        PrepareHorseInfo(MapF::gSelectRegion);
    } else {
        RaceListF::gRaceList_StartNo = 1;
        chain("R09");
    }
    SaveDataF::gNeedSaveData = true;
    return true;
}

void UserOpenRegion(RecordWriter& own) { own.field(gUserRegion); }

bool Result_UserOpenRegion() {
    constexpr int region = 3;
    if (!replyHolds(regionEnd(region), {0})) return false;
    ReplyReader().read(gCoin, gUserRegionList, gUserFreeOpenRegion);
    FillUserRegionInfo(region);
    SaveDataF::SaveSetting();
    SaveDataF::gNeedSaveData = true;
    MainScrF::gMainScreen = 0;
    notice("User_OpenRegionSuccess");
    return true;
}

void UserChangeServerLocal(RecordWriter& own) { own.field(FuncListF::gSelectServerLocal); }

bool Result_UserChangeServerLocal() {
    if (!replyHolds(1)) return false;
    gRecordIP = ArrayStr(gArr, 0);
    gUSR_ServerLocal = FuncListF::gSelectServerLocal;
    FuncListF::gShowServerLocal = false;
    return true;
}

void RaceList(RecordWriter& own) { own.field(RaceListF::gRaceList_StartNo); }

bool Result_RaceList() {
    const int points = 1, events = rowsEnd(points, RaceF::championPoints), requirements = rowsEnd(events, 4);
    const int region = ArrayInt(gArr, 0);
    if (region < 1 || region > RaceF::gNoofGroup || !replyHolds(fieldsEnd(requirements, 1))) return false;

    ReplyReader in{points};
    tables::clear(RaceF::championPoints);
    in.countedRows(RaceF::championPoints);
    constexpr auto noDate = ReplyReader::NoDate::Minus9999;
    for (int row = rowsAt(in.at++); row > 0; --row) {
        int event, group;
        in.read(event);
        const std::string start = in.date(noDate), end = in.date(noDate);
        in.read(group);
        if (event < 1 || event > RecordF::gNoofRaceEvents) continue;
        RecordF::gRaceEvents_StartDate[event] = start;
        RecordF::gRaceEvents_EndDate[event] = end;
        RecordF::gRaceEvents_Group[event] = group;
    }
    const Fields needs = getData2(ArrayStr(gArr, requirements), "/");
    for (int grade = 4, at = 0; grade <= 11; ++grade) {
        for (auto* need : {&gGirlUp_NeedSameHorse, &gGirlUp_NeedSameRegion4Star, &gGirlUp_NeedSameRegion5Star,
                           &gGirlUp_NeedSameRegion6Star, &gGirlUp_NeedItem6, &gGirlUp_NeedItem7})
            (*need)[grade] = ArrayInt(needs, at++);
    }
    RaceListF::gRaceList_StartNo = 1;
    RaceListF::gLast1ScrollPosY = RaceListF::gLast2ScrollPosY = 0;

    RaceF::gRacListDataLoad[region] = true;
    UpdateRegionSaveData(region);
    PrepareHorseInfo(region);
    return true;
}

void HorseInfo(RecordWriter& own) { own.field(gHorseInfoLastNo).field(gUserTCPRecLen); }

std::vector<std::int64_t> listed;             // the Lumars of the pages that have come

// Whoever is in no page has left.
void removeUnlisted() {
    for (int row = gHORID.size() - 1; row > 0; --row) {
        if (std::ranges::find(listed, gHORID[row]) == listed.end()) MainScrF::DeleteHorseInfo(row);
    }
}

// A page of the roster. Whoever has a row already is renewed there. An end that leaves some out is a failure: they would be
// taken for gone. Asked for again, the list then begins anew.
bool Result_HorseInfo() {
    using MainScrF::horseRecordFields;
    constexpr int owned = 0, count = 1, horses = 3;
    const int lumars = rowsAt(count);
    const std::int64_t next = std::max<std::int64_t>(ArrayInt64(gArr, 2), 0);
    const bool standsStill = next > 0 && next == gHorseInfoLastNo, last = next == 0 || standsStill;
    const std::int64_t all = lumars + (gHorseInfoLastNo == 0 ? 0 : std::int64_t(listed.size()));
    if (last && (!isNumber(owned) || all < ArrayInt64(gArr, owned))) {
        gHorseInfoLastNo = 0;
        return false;
    }
    const bool endless = standsStill && lumars > 0;
    if (endless || !replyHolds(rowsEnd(count, horseRecordFields, 1))) return false;
    // Servers may grow, but with longer records all Lumars behind the first are misread.
    const int sent = lumars > 0 ? (int(gArr.size()) - horses) / lumars : 0;
    if (sent > horseRecordFields)
        engine::log("H01: fields of a Lumar, known and sent:", CStr(horseRecordFields) + ", " + CStr(sent));
    gURG_Horse = ArrayInt(gArr, owned);
    if (gHorseInfoLastNo == 0) listed.clear();
    const int selected = MainScrF::gSelectHorseNo;
    for (int left = lumars, at = horses; left > 0; --left) {
        listed.push_back(ArrayInt64(gArr, at));
        const int row = MainScrF::rosterRow(listed.back());
        at = ChangeHorseInfo(at, row == 0, row);
    }
    if (gHorseInfoConnected && selected > 0) MainScrF::gSelectHorseNo = selected;
    if (gInBackground) return true;           // one of them was looked up: the first page is enough
    gHorseInfoLastNo = last ? 0 : next;
    if (!last) {
        chain("H01");
        return true;
    }
    caughtUp();
    removeUnlisted();
    if (gHorseInfoConnected) {                // the hub stays on show
        MainScrF::CheckTrainingValid(0);
        return true;
    }
    HorseListF::SortHorseList(1);
    gHorseInfoConnected = true;
    LoadingBoxF::GoScene(gNewUser == 101 ? "PlayVideo" : "MainScr");
    return true;
}

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"U17", Game, None, "fvlupk+d", UserChangeRegion, Result_UserChangeRegion, {}, nullptr, Notices::TitleForm},
    {"U18", Game, Resent, "fvldupk+n", UserOpenRegion, Result_UserOpenRegion},
    {"U25", Game, Resent, "vldupk+n", UserChangeServerLocal, Result_UserChangeServerLocal},
    {"R09", Record, None, "vfl+dk", RaceList, Result_RaceList},
    {"H01", Game, None, "vldupkf+", HorseInfo, Result_HorseInfo},
};

}  // namespace

extern constinit const Family regionTransactions{rows};

}  // namespace NetProcessF
