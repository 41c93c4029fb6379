// Medals races, international races, the horse king, and the weather for coin.
#include "net/reply_records.h"
#include "programme/programme.h"
#include "race/medals_races.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "race/race_reply.h"
#include "race/race_result.h"
#include "records/race_events.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "simulation/card.h"
#include "social/chat.h"
#include "stable/entered.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/offers.h"
#include "state/random.h"
#include "state/region.h"
#include "state/roster.h"

#include <utility>

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;
using HorseListF::gSelectFCR_ArrNo, HorseListF::gSelectFCR_No;

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

// ---- Medals races ----

void GoldChampRaceList(RecordWriter& own) { own.field(gFCR_UpdateDateTime); }

int rowOf(int number) {
    for (int row = 1; row < gFCR_No.size(); ++row) {
        if (gFCR_No[row] == number) return row;
    }
    return tables::push(medalsRaces);
}

bool behind = false;                         // some rows are older than the list

// The rows that have changed since the stamp that was sent; without a new stamp nothing has.
bool Result_GoldChampRaceList() {
    constexpr int count = 3, first = 4, rowFields = tables::recordFields(medalsRaces);
    if (!replyHolds(1)) return false;
    if (ArrayStr(gArr, 0).empty()) return true;
    if (!replyHolds(rowsEnd(count, rowFields))) return false;
    for (int row = 0, at = first; row < rowsAt(count); ++row, at += rowFields)
        if (!inProgramme(ArrayInt(gArr, at + 1), ArrayInt(gArr, at + 2))) return false;
    const std::string known = gFCR_UpdateDateTime.empty() ? restoreOwnMedalsRaces() : std::string();
    ReplyReader in;
    in.read(gFCR_UpdateDateTime, gFCR_OnlineRace, gFCR_MaxRegisterUser).skip(1);
    for (int rows = rowsAt(count); rows > 0; --rows) in.row(medalsRaces, rowOf(ArrayInt(gArr, in.at)));
    // The player's own ones from before a restart may have ended before those that a new list begins with.
    behind = !known.empty();
    if (behind) gFCR_UpdateDateTime = known;
    for (int row = 1; row < gFCR_No.size(); ++row) {
        if (gFCR_Status[row] != MedalsCancelled || gFCR_Entered[row] == 0) continue;
        gFCR_Entered[row] = 0;
        gOutOfDate = true;                               // the server has given the fee back
    }
    saveOwnMedalsRaces();
    return true;
}

void Ended_GoldChampRaceList(std::string_view) {
    gFCR_RefreshDateTime = DateToStr(NowAddSec(std::exchange(behind, false) ? 0 : medalsListHolds));
}

void GoldChampRaceRegister(RecordWriter& own) {
    sendLumar(own);
    own.field(gSelectFCR_No).field(ChatF::gUserRoomNo);
}

void entered() {
    gFCR_Entered[gSelectFCR_ArrNo] = gHORID[sentRow()];
    saveOwnMedalsRaces();
}

bool Result_GoldChampRaceRegister() {
    if (!replyHolds(7, {0, 1})) return false;
    ReplyReader().read(gCoin, gGold, gUserJockeyCoupon, gActionCount, gActionRacNo, gHORChangeName[sentRow()],
                       gFCR_NoofRegister[gSelectFCR_ArrNo]);
    entered();
    if (gFCR_NoofRegister[gSelectFCR_ArrNo] >= medalsRunners) gFCR_RefreshDateTime.clear();   // it is run at once
    return true;
}

constexpr Refusal entryRefusals[] = {
    {"1", "GoldChamp_Error1"},
    {"2", "GoldChamp_Error2", {}, [] { readDetails(gFCR_NoofRegister[gSelectFCR_ArrNo]); }},
    {"3", "GoldChamp_Error3", {}, [] { readDetails(gFCR_Status[gSelectFCR_ArrNo]); }},
    {"4-9", {}, {}, reloadLumar},
    {"4", "GoldChamp_Error4", {}, entered},
    {"5", {}, {}, [] { tellEntered("GoldChamp_Error5", sentRow(), gHORName[sentRow()]); }},
    {"6", "Register_Message7"},
    {"7", "GoldChamp_Error6"},
    {"8", "GoldChamp_Error7"},
    {"9", "Register_Message25"},
    {"10", {}, {&gFCR_MaxRegisterUser}, [] { notice("GoldChamp_Error8", {gFCR_MaxRegisterUser}); }},
    {"43", "User_NoJockeyCoupon", {&gUserJockeyCoupon}},
    {"44", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
};

void GoldChampRaceCardDetail(RecordWriter& own) { own.field(gSelectFCR_No); }

// Nobody tells the runners how to run: all hold back alike, and no lane is theirs.
void readMedalsRunner(ReplyReader& in, int row) {
    constexpr int heldBack = 140, usual = 100;
    int r;
    in.read(r);
    gRAC_No[row] = r;
    in.read(gRAC_HOR_ID[r], gRAC_USR_ID[r], gRAC_HOR_Region[r], gRAC_FBID[r])
        .skip(1)
        .read(gRAC_BetPoint[r], gRAC_DrawNo[r], gRAC_RoomNo[r], gRAC_Result[r], gRAC_WinDistance[r])
        .text(gRAC_USR_Name[r])
        .read(gRAC_USR_BodyStyle[r], gRAC_USR_BodyColour0[r], gRAC_USR_BodyColour1[r], gRAC_USR_BodyColour2[r])
        .read(gRAC_USR_SleeveStyle[r], gRAC_USR_SleeveColour0[r], gRAC_USR_SleeveColour1[r], gRAC_USR_SleeveColour2[r])
        .read(gRAC_USR_CapStyle[r], gRAC_USR_CapColour0[r], gRAC_USR_CapColour1[r], gRAC_USR_CapColour2[r])
        .read(gRAC_USR_INT[r], gRAC_USR_G1[r], gRAC_USR_First[r])
        .text(gRAC_HOR_Name[r])
        .read(gRAC_HOR_WT[r], gRAC_HOR_Point[r], gRAC_HOR_Age[r], gRAC_HOR_Sex[r], gRAC_HOR_Weight[r])
        .read(gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_Condition[r], gRAC_HOR_TopSpeed[r])
        .read(gRAC_HOR_Distance[r], gRAC_HOR_RunningMethod[r], gRAC_HOR_RMPos[r])
        .read(gRAC_HOR_HR[r], gRAC_HOR_Hair[r], gRAC_HOR_HA[r], gRAC_HOR_HB[r], gRAC_HOR_HBColor[r], gRAC_HOR_HC[r])
        .read(gRAC_HOR_HD[r], gRAC_HOR_HEColor1[r], gRAC_HOR_HEColor2[r], gRAC_HOR_HFColor1[r], gRAC_HOR_HFColor2[r])
        .read(gRAC_HOR_HGColor1[r])
        .text(gRAC_HOR_Father[r])
        .text(gRAC_HOR_Mother[r])
        .read(gRAC_HOR_INT[r], gRAC_HOR_G1[r], gRAC_HOR_First[r]);
    for (auto* value : {&gRAC_HOR_Adj1, &gRAC_HOR_Adj2, &gRAC_HOR_Adj3}) (*value)[r] = heldBack;
    for (auto* value : {&gRAC_HOR_SpeedPer, &gRAC_HOR_Power, &gRAC_HOR_Starting, &gRAC_HOR_Heart, &gRAC_HOR_TurnRound,
                        &gRAC_HOR_Green, &gRAC_HOR_Dirt, &gRAC_HOR_Distance1, &gRAC_HOR_Distance2, &gRAC_HOR_Distance3,
                        &gRAC_HOR_Distance4, &gRAC_HOR_Fit, &gRAC_HOR_Control})
        (*value)[r] = usual;
    gRAC_HOR_NoofTrain1[r] = gRAC_HOR_Condition[r];      // her mood
    // The reply has no portraits either. The player's Lumar keeps hers.
    const int own = gRAC_USR_ID[r] == gUserID ? rosterRow(gRAC_HOR_ID[r]) : 0;
    gRAC_HOR_PicNo[r] = own != 0 ? gHORPicNo[own] : r;
}

bool Result_GoldChampRaceCardDetail() {
    constexpr int seed = 3, count = 4, runners = 5, rowFields = 57, place = 9;
    const int region = ArrayInt(gArr, 0), race = ArrayInt(gArr, 1), rows = rowsAt(count);
    if (!inProgramme(region, race) || !replyHolds(rowsEnd(count, rowFields)) || ArrayStr(gArr, seed).empty() ||
        !numbersRunners(gArr, runners, rowFields, rows) || !numbersRunners(gArr, runners + place, rowFields, rows)) {
        return false;
    }
    ClearRacingData();
    RaceCardF::forgetCard();
    RaceListF::clearStoryEntry();
    gRndSeed.clear();
    gRndClickSeed.clear();
    ReplyReader in;
    in.read(gRaceFCR_Region, RaceCardF::gRaceCardRacNo, gRaceWeather, gRndServerSeed, RunV::gNoofRacingHorse);
    RaceCardF::gRaceCardCount = RaceCardF::gRaceCardGroup = region;   // it runs in no block
    for (int row = 1; row <= rows; ++row) readMedalsRunner(in, row);
    openCard(3);
    return true;
}

constexpr Refusal cardRefusals[] = {
    {"1", {}, {}, [] { notice("GoldChamp_RaceCancel", {gSelectFCR_No}); }},
    {"2", "GoldChamp_NoStart"},
    {"*", {}, {}, RaceCardF::forgetCard},
};

void GoldChampRaceResult(RecordWriter& own) {
    clearOutcome();
    const std::int64_t entered = gFCR_Entered[gSelectFCR_ArrNo];
    sendLumar(own, entered ? entered : gHORID[gSelectHorseNo]);
    own.field(gSelectFCR_No);
}

// Medals are no item, so the words tell of them.
void showMedalsPrize(std::int64_t gold) {
    const TxtF::Fields fields{gResult_RunNo, gold};
    const std::string_view key = gold > 0 ? "GoldChamp_Prize" : "Result_Prize";
    ReadyEffectItem(gResult_WinCredits, gResult_WinCoin, "", itemSeparator);
    if (gEffectItemNo[1] > 0) showEffectItems(key, fields);
    else if (gold > 0) notice(key, fields);
    gResult_WinCredits = gResult_WinCoin = 0;
}

bool Result_GoldChampRaceResult() {
    constexpr int gift = 39, ranking = 40;
    if (!replyHolds(rankingEnd(ranking), {4, 6, 8})) return false;
    const int row = sentRow();
    std::int64_t gold;
    ReplyReader in{2};
    in.read(gResult_RunNo, gResult_WinCoin, gCoin, gold, gGold, gResult_WinCredits, gCredits)
        .skip(12)                                        // the first three, whom the screen shows already
        .read(gHORAge[row], gHORAgeCount[row]);
    in.at = gift;
    in.read(gNewGift);
    expireGifts();
    FillAllRanking(ranking);
    gFCR_Entered[gSelectFCR_ArrNo] = 0;                  // watched
    saveOwnMedalsRaces();
    if (LoadingBoxF::gCurrentScene == "RaceResult") showMedalsPrize(gold);
    return true;
}

constexpr Refusal resultRefusals[] = {
    {"1", "GoldChamp_NoStart", {}, [] { readDetails(gFCR_Status[gSelectFCR_ArrNo]); }},
};

// ---- International races ----

void RaceIntRegister(RecordWriter& own) {
    getRaceIntList();
    HorseListF::gINTRegisterCoin = gRIN_RegisterCoin[1];  // all cost the same
    sendLumar(own);
    own.field(RaceListF::gSelectRaceCount).field(RaceListF::gSelectRaceNo);
    own.field(ChatF::gUserRoomNo).field(HorseListF::gINTRegisterCoin);
}

bool Result_RaceIntRegister() {
    if (!replyHolds(4, {0})) return false;
    int progress;
    ReplyReader().read(gCoin, gUserJockeyCoupon, gHORChangeName[sentRow()], progress);
    add(gUserEventValueGet, progress);
    return true;
}

constexpr Refusal internationalRefusals[] = {
    {"1,2,7,9-21,25", {}, {}, reloadLumar},
    {"1", {}, {}, [] { notice("RegisterInt_Message1", {""}); }},
    {"2", "RegisterInt_Message2"},
    {"3", {}, {}, [] { notice("RegisterInt_Message3", {ArrayText(gArr, 1), ""}); }},
    {"5", "RegisterInt_Message5"},
    {"7,10-21,25", "Register_Message#"},
    {"9", {}, {}, [] { notice("RegisterInt_Message9", {gHORPoint[gSelectHorseNo]}); }},
    {"41", "RegisterInt_RaceNotReady"},
    {"43", "User_NoJockeyCoupon", {&gUserJockeyCoupon}},
    {"44", "RegisterInt_CoinUpdate"},
};

void RaceIntUnRegister(RecordWriter& own) {
    sendLumar(own);
    own.field(RaceListF::gSelectRaceCount).field(RaceListF::gSelectRaceNo);
}

bool Result_RaceIntUnRegister() {
    notice("UnRegisterInt_Success");
    return true;
}

constexpr Refusal withdrawalRefusals[] = {
    {"1", "UnRegisterInt_Error1", {}, reloadLumar},
    {"2", "UnRegisterInt_Error2"},
};

// ---- Weather ----

void RaceShowWeather(RecordWriter& own) {
    own.field(RaceListF::gSelectRaceCount).field(RaceListF::gSelectRaceNo);
}

bool Result_RaceShowWeather() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gCoin, gURG_ShowWeatherCount);
    return true;
}

// ---- Horse king ----

bool Result_RaceHorseKingRegister() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gCoin, gURG_NoofHorseKing);
    gRegKingHorse = true;
    notice("HorseKing_RegisterSuccess", {gHORName[sentRow()]});
    return true;
}

bool Result_RaceHorseKingUnRegister() { return true; }

constexpr Refusal kingRefusals[] = {
    {"1", "HorseKing_RegisterAlready", {}, [] { gRegKingHorse = true; }},
    {"2", {}, {&gCoin}, MsgBoxF::NoCoin},
    {"3", "HorseKing_RegisterCoinUpdate", {&gURG_NoofHorseKing}},
};

constexpr Transaction rows[] = {
    {"R07", Race, Resent, "vldufpkn*", sendLumar, Result_RaceHorseKingRegister, kingRefusals},
    {"R08", Race, Resent, "vldfupkn*", sendLumar, Result_RaceHorseKingUnRegister},
    {"R11", Race, Resent, "vldupk**n", RaceShowWeather, Result_RaceShowWeather},
    {"R12", Race, Resent, "vldupkn+", RaceIntRegister, Result_RaceIntRegister, internationalRefusals},
    {"R13", Race, Resent, "vldupkn***", RaceIntUnRegister, Result_RaceIntUnRegister, withdrawalRefusals},
    {"R14", Record, None, "vldc*", GoldChampRaceList, Result_GoldChampRaceList, {}, Ended_GoldChampRaceList},
    {"R15", Race, Resent, "vldupkn***", GoldChampRaceRegister, Result_GoldChampRaceRegister, entryRefusals},
    {"R16", Race, Resent, "fvldupkn**", GoldChampRaceResult, Result_GoldChampRaceResult, resultRefusals},
    {"R17", Race, Carried, "vldup*kn", GoldChampRaceCardDetail, Result_GoldChampRaceCardDetail, cardRefusals},
};

}  // namespace

extern constinit const Family specialRaceTransactions{rows};

}  // namespace NetProcessF
