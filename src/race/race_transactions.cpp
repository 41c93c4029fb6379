// Entries, race cards, races, their results and trophies, the story, and bets.
#include "net/reply_records.h"
#include "programme/entry.h"
#include "race/bets.h"
#include "race/panels.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "race/race_result.h"
#include "race/requests.h"
#include "records/race_events.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/widgets/race.h"
#include "shop/panels.h"
#include "simulation/card.h"
#include "simulation/odds.h"
#include "social/mail.h"
#include "state/account.h"
#include "state/lumar_before.h"
#include "state/offers.h"
#include "state/random.h"
#include "state/region.h"
#include "state/rules.h"
#include "store/bets.h"
#include "store/races.h"
#include "store/store.h"

#include <algorithm>

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;

namespace NetProcessF {

// Handles the exchanges with the server around a race: entry, race card, start, result, strategy,
// story races, bets and trophies. A table at the end ties a code to the function that writes the
// request's own fields, the one that takes the reply, and a list of refusals. The reply handlers
// check the reply first, return false if it does not fit, and then change the shared game state.
// Requests and replies meet through that state, above all the selected Lumar, the card's race and
// the gResult values, so these must hold still in between. A race card may take several replies.
int raceInfoNextEnd(int first) {
    // The first row has two fields more than the others.
    const int end = rowsEnd(first, 1);
    // Without rows the list is its count alone, so nothing is added. With three rows counted at
    // field 1, rowsEnd gives 5 and the two extra fields make it 7: count at 1, block at 2, race at
    // 3, texts at 4 to 6.
    return end == first + 1 ? end : fieldsEnd(end, 2);
}

// Stores the rows for one region and returns the index of the field behind them, so that a caller
// with more to read can go on from there. lNo is the field with the row count. The length of the
// reply and the region, which indexes the arrays, have to be checked beforehand, as
// Result_RaceInfoNext does.
int UpdateRaceInfoNext(int lTempRegion, int lNo) {
    const int rows = rowsAt(lNo);
    ReplyReader in{lNo + 1};
    std::int64_t block = 0;
    int race = 0;
    // Block and race stand once, before the first text, and hold for row 1. The loop works them
    // out for the rows after it.
    if (rows > 0) in.read(block, race);
    for (int row = 1; row <= rows; ++row) {      // from the last race back
        std::string text;
        in.read(text);
        // A text beyond the array is still read, so that in.at ends behind the list, but it is not
        // stored.
        if (row < RaceF::gRaceInfoNext_Count[0].size()) {
            RaceF::gRaceInfoNext_Count[lTempRegion][row] = block;
            RaceF::gRaceInfoNext_RacNo[lTempRegion][row] = race;
            RaceF::gRaceInfoNext_Str[lTempRegion][row] = text;
        }
        // With 96 races to a block, race 1 of block 500 is followed by race 96 of block 499.
        if (--race >= 1) continue;
        race = RaceF::gNoofRaceList;
        add(block, -1);
    }
    // Has to run before the lines below, which take the current race from gRAICount and gRAIRacNo.
    RaceF::getCurRaceInfo();

    MainScrF::gGetRaceInfoNext_Region = gUserRegion;
    MainScrF::gGetRaceInfoNext_Count = RaceF::gRAICount;
    // Thirty races past the current one, carried into the next count if the list ends first: with
    // 96 races, current race 80 gives 110, which becomes race 14 of the next count.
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

constexpr auto itemSeparator = "/";
// Length of the seed that is made here for a story race, since its reply brings none.
constexpr int seedLength = 200;

// Runners come as rows. Is this field of theirs 1 to N, each once?
bool numbersRunners(const Fields& fields, int first, int rowFields, int rows) {
    RunV::PerRunner<bool> taken;
    if (rows < 1 || rows > RunV::gMaxRacingHorse) return false;
    for (int row = 0; row < rows; ++row) {
        const int number = ArrayInt(fields, first + row * rowFields);
        // The range test stands before taken[number], which it guards. As many rows as numbers,
        // all in range and none twice, means that none is missing: 2, 3, 1 passes, while 2, 2, 1
        // fails at the second row. The handlers rely on this when they use the numbers as indexes
        // of the gRAC_ arrays.
        if (number < 1 || number > rows || taken[number]) return false;
        taken[number] = true;
    }
    return true;
}

// Takes fifteen fields in the order of the reply. The rows of the race card and of the story race
// share this stretch, so a change here moves both and has to agree with their row lengths, 72 and
// 55.
void readOutfit(ReplyReader& in, int r) {
    in.read(gRAC_HOR_HR[r], gRAC_HOR_Hair[r], gRAC_HOR_Hair2[r], gRAC_HOR_HA[r], gRAC_HOR_HB[r], gRAC_HOR_HBColor[r])
        .read(gRAC_HOR_HC[r], gRAC_HOR_HD[r], gRAC_HOR_HEColor1[r], gRAC_HOR_HEColor2[r], gRAC_HOR_HFColor1[r])
        .read(gRAC_HOR_HFColor2[r], gRAC_HOR_HGColor1[r], gRAC_HOR_ItemGood[r], gRAC_HOR_Shoe[r]);
}

// The player's four choices for a runner, a digit each; "" leaves them.
void readStrategy(ReplyReader& in, int r) {
    std::string digits;
    in.read(digits);
    int* const choices[] = {&gRAC_HOR_ChangeRunningMethod[r], &gRAC_HOR_F100[r], &gRAC_HOR_L800[r], &gRAC_HOR_Pos[r]};
    // The min keeps substr from throwing when the string is shorter than four: for the digits 21
    // the first two choices become 2 and 1, and the other two are read from an empty piece.
    for (std::size_t i = 0; i < std::size(choices) && !digits.empty(); ++i)
        *choices[i] = toInt(digits.substr(std::min(i, digits.size()), 1));
}

// The selected Lumar's record, which a refusal brings from field 1 on.
void reloadLumar() {
    // A refusal too short for a whole record leaves the Lumar as she is.
    if (replyHolds(fieldsEnd(1, horseRecordFields))) ChangeHorseInfo(1, 0, gSelectHorseNo);
}

// ---- Entry ----

void RaceRegister(RecordWriter& own) {
    // The reply does not repeat these, so Result_RaceRegister takes Lumar and race from the same
    // selection again. It must not change in between.
    own.field(gHORID[gSelectHorseNo]).field(RaceListF::gSelectRaceCount).field(RaceListF::gSelectRaceNo);
}

bool Result_RaceRegister() {
    if (!replyHolds(5, {0})) return false;
    int progress;
    ReplyReader().read(gCredits, gActionCount, gActionRacNo, progress, gNewUser);
    // The reply brings an increase here, not a total, so it is added, unlike the values read
    // straight into their variables.
    add(gUserEventValueGet, progress);
    gHORRegisterRaceCount[gSelectHorseNo] = RaceListF::gSelectRaceCount;
    gHORRegisterRaceNo[gSelectHorseNo] = RaceListF::gSelectRaceNo;
    // Run again whenever the registered races change: here, after a result and after a cancelled
    // entry.
    CheckNearRegisterRacNo();
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("Register_Success", {gHORName[gSelectHorseNo]}));
    return true;
}

void otherLumarEntered() {
    // CheckUserRegister gives the row of the Lumar who is already in this race, and the message
    // takes her name from it.
    notice("Register_Message3", {gHORName[CheckUserRegister(RaceListF::gSelectRaceCount, RaceListF::gSelectRaceNo)]});
}

// Field 0 holds the number of the refusal, 8 or 9, and so picks Register_Message8 or
// Register_Message9.
void ratingTooLow() { notice("Register_Message" + CStr(ArrayInt(gArr, 0)), {gHORPoint[gSelectHorseNo]}); }

// A reason may stand in more than one row. 7 is in the first, which reloads the Lumar, and in the
// last, where it completes the key Register_Message7. 36 reloads her too but has a key of its own,
// so the last row leaves it out. The third column names the variables for which the refusal brings
// new values, in the order of its fields.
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

// A status other than empty or E leaves the entry open.
void Ended_RaceRegister(std::string_view status) {
    if (status.empty() || status == "E") RaceListF::closeEntry();
}

// ---- Race card ----

// A long card comes in pages, which wait here for the last one: only a whole card takes the place of the one held.
constexpr int cardHead = 25, cardRowFields = 72, cardPlace = 5;
// Holds the 25 head fields of the first page and the runners of the pages so far. It lives from
// one reply to the next and is emptied once the card is complete.
Fields loadingCard;

// Works out the rows from the length: 385 fields are 25 of head and 5 rows of 72. A page that is
// not the last need only keep the card within the number of runners in field 0. A whole card must
// have just that many rows, with the runners numbered 1 to N.
bool fitsCard(const Fields& card, bool whole) {
    const int runners = ArrayInt(card, 0), rows = int(card.size() - cardHead) / cardRowFields;
    if (runners < 1 || runners > RunV::gMaxRacingHorse || rows > runners) return false;
    if (!whole) return true;
    const auto undecided = [&](int row) { return ArrayInt(card, cardHead + row * cardRowFields + cardPlace) == 0; };
    int open = 0;
    for (int row = 0; row < rows; ++row) open += undecided(row);
    // Places must be all 0, for a race not yet decided, or 1 to N. With 12 runners, twelve zeros
    // pass and so do the places 1 to 12, but one place among eleven zeros fails.
    // Result_RaceCardStart relies on this when it looks at a single runner's place.
    return rows == runners && numbersRunners(card, cardHead, cardRowFields, rows) &&
           (open == rows || numbersRunners(card, cardHead + cardPlace, cardRowFields, rows));
}

// Reads one row of 72 fields. The row is the position in the reply and r the runner's own number;
// gRAC_No leads from the first to the second, and the other arrays go by r. fitsCard must have
// passed the card, since r serves as an index at once.
void readCardRunner(ReplyReader& in, int row) {
    int r;
    in.read(r);
    gRAC_No[row] = r;
    in.read(gRAC_HOR_ID[r], gRAC_USR_ID[r], gRAC_BetPoint[r], gRAC_DrawNo[r], gRAC_Result[r], gRAC_WinDistance[r])
        .read(gRAC_HOR_Adj1[r], gRAC_HOR_Adj2[r], gRAC_HOR_Adj3[r], gRAC_HOR_Adj4[r])
        .text(gRAC_USR_Name[r])
        .read(gRAC_USR_INT[r], gRAC_USR_G1[r], gRAC_USR_First[r], gRAC_USR_NoofRace[r], gRAC_USR_NoofTopHorse[r])
        .text(gRAC_HOR_Name[r])
        .read(gRAC_HOR_Point[r], gRAC_HOR_NoofRace[r], gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_TopSpeed[r])
        .read(gRAC_HOR_TotalLevel[r], gRAC_HOR_Level[r])
        .read(gRAC_HOR_Distance1[r], gRAC_HOR_Distance2[r], gRAC_HOR_Distance3[r], gRAC_HOR_Distance4[r])
        .read(gRAC_HOR_Fit[r], gRAC_HOR_NoofTrain1[r], gRAC_HOR_Starting[r], gRAC_HOR_TurnRound[r], gRAC_HOR_Control[r])
        .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_RMPos[r]);
    readOutfit(in, r);
    in.read(gRAC_HOR_Fire[r], gRAC_HOR_Detail[r], gRAC_HOR_TopHorse[r], gRAC_HOR_INT[r], gRAC_HOR_G1[r],
            gRAC_HOR_First[r])
        .read(gRAC_HOR_ResultList[r], gRAC_HOR_PredNo[r], gRAC_HOR_Region[r], gRAC_HOR_PicNo[r], gRAC_HOR_Grade[r])
        .read(gRAC_HOR_GradePer[r], gRAC_HOR_Up[r], gRAC_GRP_ID[r], gRAC_GRP_Position[r])
        .text(gRAC_GRP_Name[r])
        .read(gRAC_GRP_Level[r], gRAC_GRP_NoofTopGroup[r], gRAC_GRP_INT[r], gRAC_GRP_G1[r]);
    readStrategy(in, r);
    // The player may tell her how to run until the race is decided.
    if (gRAC_USR_ID[r] == gUserID && gRAC_Result[r] == 0) RaceCardF::gJockeyGuideOpen = true;
}

void RaceCardDetail(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    // gRaceCardLastNo is the cursor: 0 asks for the first page, and the value from the last reply
    // asks for the page after it.
    own.field(RaceCardF::gRaceRoomNo).field(gRaceCardLastNo).field(gRaceCardSelectBak).field(gUserTCPRecLen);
}

void openCard(int type) {
    // 1 is a card of the timetable, 2 a story race. It is set before the scene changes, so that
    // the new scene finds it.
    RaceCardF::gRaceCardRaceType = type;
    LoadingBoxF::GoScene("RaceCard");
}

// Takes one page of a card. Its rows are joined to those already held, and the result is checked
// before any shared value changes. While more is to come, the joined card is put aside and R02 is
// sent again. The last page puts the whole card into gArr, and all runners are read from there in
// one go.
bool Result_RaceCardDetail() {
    constexpr int count = cardHead - 1, cursor = 7;
    if (!replyHolds(rowsEnd(count, cardRowFields))) return false;
    const int next = ArrayInt(gArr, cursor), rows = rowsAt(count);
    // A page without rows also ends the card, or a cursor that stays positive would go on asking
    // without end.
    const bool whole = next <= 0 || rows == 0;
    // The cursor still holds what the request sent, so 0 marks the reply to a first page, whose
    // head opens a new card. Later pages add their rows but not their head.
    Fields card = gRaceCardLastNo == 0 ? Fields(gArr.begin(), gArr.begin() + cardHead) : loadingCard;
    // A later page is refused if there is nothing to join it to.
    if (card.empty()) return false;
    card.insert(card.end(), gArr.begin() + cardHead, gArr.begin() + cardHead + rows * cardRowFields);
    if (!fitsCard(card, whole)) return false;

    // Reads the page that has just come, still in gArr, so after a long card these values are
    // those of its last page. The fields before them are read further down, from the head of the
    // first page.
    ReplyReader in{6};
    in.read(RaceCardF::gRaceCardServerNo, gRaceCardLastNo, gRaceCardSelectBak, gActionCount, gActionRacNo)
        .read(gGroupAction, gGroupMsg, gFriendRequest, gNewBornHorse, gNewGift, gNewMail, gNewUserMail, gNewGroupMail)
        .read(gUSR_FinishMission, gUSR_PackageSell);
    MailF::gMailQty = gNewMail;
    MailF::gMailUserQty = gNewUserMail;
    MailF::gMailGroupQty = gNewGroupMail;
    if (gNewGift > 0) gUserGiftConnected = false;
    if (!whole) {
        loadingCard = std::move(card);
        chain("R02");
        return true;
    }
    // Back to 0, so that the next card starts with a first page.
    gRaceCardLastNo = 0;
    loadingCard.clear();
    // From here on gArr is the joined card, and the readers below find its rows in one run: 12
    // runners from pages of 8 and 4 make 25 + 12 * 72 = 889 fields.
    gArr = std::move(card);

    ClearRacingData();
    gRndSeed.clear();
    gRndClickSeed.clear();
    std::string betSeed;
    ReplyReader().read(RunV::gNoofRacingHorse, gRaceWeather, gRaceTierceOpen, gRaceTierceJackpot, betSeed,
                       gRndServerSeed);
    gBetRndSeed = SeedString(betSeed);
    in.at = cardHead;
    for (int row = 1; row <= RunV::gNoofRacingHorse; ++row) readCardRunner(in, row);

    // The card may be for another race, whose weather must not replace that of the current one. So
    // the current race is worked out anew before the two are compared.
    getCurRaceInfo();
    if (RaceCardF::gRaceCardCount == gRAICount && RaceCardF::gRaceCardRacNo == gRAIRacNo)
        gRaceCurWeather = gRaceWeather;
    if (RaceCardF::gRaceCardServerNo != RaceCardF::gRaceCardStoreServerNo) {
        SaveDataF::SaveRaceServerNo(gUserRegion, RaceCardF::gRaceCardCount, RaceCardF::gRaceCardRacNo,
                                    toInt(double(RaceCardF::gRaceCardServerNo)));
        SaveDataF::gNeedSaveData = true;
    }
    CalBetPay();
    openCard(1);
    return true;
}

constexpr Refusal cardRefusals[] = {
    {"1", "RaceCard_RaceCancel"},
    {"2", "RaceCard_NotReady"},
    {"3", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
    {"4", "RaceCard_2DayReplay"},
    {"*", {}, {}, RaceCardF::forgetCard},
};

// ---- Start ----

void RaceCardStart(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    own.field(gRaceCardSelectBak);
}

// Takes the last changes before the race: the server's seed and, if rows come, new values for the
// runners. All checks come before the first write, and RaceStart comes last, when the values are
// in place. Names, outfits and the rest of the card stay as Result_RaceCardDetail read them.
bool Result_RaceCardStart() {
    constexpr int count = 3, runners = 4, rowFields = 13;
    if (!replyHolds(rowsEnd(count, rowFields)) || ArrayStr(gArr, 0).empty()) return false;
    // fitsCard lets through places for all runners or for none, so runner 1 can speak for the
    // others when no rows come.
    const int rows = rowsAt(count);
    // Without rows the card must have the places already.
    const bool decided = rows == 0 ? gRAC_Result[1] != 0
                                   : rows == RunV::gNoofRacingHorse && numbersRunners(gArr, runners, rowFields, rows) &&
                                         numbersRunners(gArr, runners + 1, rowFields, rows);
    if (!decided) return false;

    gRndServerSeed = ArrayStr(gArr, 0);
    ReplyReader in{runners};
    for (int row = 1; row <= rows; ++row) {
        int r;
        in.read(r);
        gRAC_No[row] = r;
        in.read(gRAC_Result[r], gRAC_WinDistance[r], gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_TopSpeed[r])
            .read(gRAC_HOR_Adj1[r], gRAC_HOR_Adj2[r], gRAC_HOR_Adj3[r], gRAC_HOR_Adj4[r])
            .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_Fire[r]);
        readStrategy(in, r);
    }
    RaceCardF::RaceStart();
    return true;
}

constexpr Refusal startRefusals[] = {{"1", "RaceCard_NotStart"}, {"2", "RaceCard_RaceCancel"}};

// ---- Result ----

void RaceHorseResult(RecordWriter& own) {
    clearOutcome();
    own.field(gHORID[gSelectHorseNo]).field(gHORRegisterRaceCount[gSelectHorseNo]);
    own.field(gHORRegisterRaceNo[gSelectHorseNo]).field(RaceResultF::gResultgetRaceCard);
}

// What a race changes of the Lumar who ran it, from the abilities to the skills.
void readAbilities(ReplyReader& in, int row) {
    in.read(gHORSpeedPer[row], gHORPower[row], gHORStarting[row], gHORHeart[row], gHORTurnRound[row], gHORGreen[row])
        .read(gHORDirt[row], gHORLevel[row])
        .read(gHORDistance1[row], gHORDistance2[row], gHORDistance3[row], gHORDistance4[row], gHORFit[row]);
    // The reply does not bring the top distance, so it is worked out again once the new values are
    // in.
    gHORTopDistance[row] = getTopDistance(row);
}
void readSkills(ReplyReader& in, int row) {
    in.read(gHORSkill1[row], gHORSkill2[row], gHORSkill3[row], gHORSkill4[row], gHORSkill5[row], gHORSkill6[row])
        .read(gHORSkill7[row], gHORSkill8[row]);
}
void readBoard(ReplyReader& in, int row) {
    in.read(gHORTrainList[row]);
    // The locks go with the old board, so their list and their count are cleared together.
    gHORLockTrain[row].clear();
    gHORNoofLockTrain[row] = 0;
}
void readCareer(ReplyReader& in, int row) {
    in.read(gHORNoofRace[row], gHORINT[row], gHORG1[row], gHORG2[row], gHORG3[row])
        .read(gHORFirst[row], gHORSecond[row], gHORThird[row], gHORFourth[row], gHORLost[row]);
}
void readPeriod(ReplyReader& in, int row) {
    in.read(gHORCurRaceCount[row], gHORCurPoint[row], gHORCurNoofRace[row], gHORCurINT[row], gHORCurG1[row])
        .read(gHORCurG2[row], gHORCurG3[row], gHORCurFirst[row], gHORCurSecond[row], gHORCurThird[row])
        .read(gHORCurFourth[row], gHORCurLost[row]);
}
void readPlayerCareer(ReplyReader& in) {
    in.read(gUserNoofRace, gUserINT, gUserG1, gUserG2, gUserG3)
        .read(gUserFirst, gUserSecond, gUserThird, gUserFourth, gUserLost);
    gUserFullTime_RaceNo = 0;                            // the trophies are fetched anew
}

constexpr int resultRowFields = 17;

// The runners as the result screen shows them. They lack what a race needs, so no card is held any more.
void readFinishers(ReplyReader& in, int rows) {
    ClearRacingData();
    RaceCardF::forgetCard();
    // Set after forgetCard and taken from the Lumar's entry, so Result_RaceHorseResult has to call
    // this before it clears the entry.
    RaceCardF::gRaceCardCount = gHORRegisterRaceCount[gSelectHorseNo];
    RaceCardF::gRaceCardGroup = getRaceGroup(RaceCardF::gRaceCardCount);
    RaceCardF::gRaceCardRacNo = gHORRegisterRaceNo[gSelectHorseNo];
    // A race whose weather is not known gets 0.
    gRaceWeather = getRaceWeather(RaceCardF::gRaceCardCount, RaceCardF::gRaceCardRacNo).value_or(0);
    RunV::gNoofRacingHorse = rows;
    for (int row = 1; row <= rows; ++row) {
        int r;
        in.read(r);
        gRAC_No[row] = r;
        in.read(gRAC_USR_ID[r], gRAC_DrawNo[r], gRAC_Result[r], gRAC_WinDistance[r])
            .text(gRAC_USR_Name[r])
            .text(gRAC_HOR_Name[r])
            .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_PredNo[r], gRAC_HOR_Region[r], gRAC_HOR_PicNo[r],
                  gRAC_HOR_Grade[r])
            .read(gRAC_HOR_GradePer[r], gRAC_HOR_Up[r], gRAC_HOR_Fit[r], gRAC_HOR_Fire[r], gRAC_HOR_NoofTrain1[r]);
    }
    Prepare_Winner();
}

void showPrize() {
    if (gResult_WinCredits <= 0 && gResult_WinCoin <= 0 && gResult_WinItemStr.empty()) return;
    ReadyEffectItem(gResult_WinCredits, gResult_WinCoin, gResult_WinItemStr, itemSeparator);
    showEffectItems("Result_Prize", {gResult_RunNo});
    // Emptied once shown, so that a second call finds nothing to show. gResult_RunNo stays, as the
    // strategy request of a story race still sends it.
    gResult_WinCredits = gResult_WinCoin = 0;
    gResult_WinItemStr.clear();
}

bool Result_RaceHorseResult() {
    constexpr int runnersFlag = 74, count = 75, runners = 76;
    const bool listed = ArrayStr(gArr, runnersFlag) == "Y";
    // Without the Y the count is left out as well, and what follows the list moves up to field 75.
    // With ten runners it begins at 76 + 10 * 17 = 246. The field at tail is the event progress,
    // and the rankings come right after it.
    const int rows = listed ? rowsAt(count) : 0, tail = listed ? rowsEnd(count, resultRowFields) : count;
    if (!replyHolds(rankingEnd(fieldsEnd(tail, 1)), {0, 1})) return false;
    if (rows > 0 && !(numbersRunners(gArr, runners, resultRowFields, rows) &&
                      numbersRunners(gArr, runners + 3, resultRowFields, rows)))
        return false;

    const int row = gSelectHorseNo;
    // Has to come before the reads, which overwrite the Lumar's old values.
    rememberLumar(row);
    ReplyReader in;
    // The reads from here to readPeriod take fields 0 to 73 in one unbroken run, up to the flag at
    // 74. A field added to or dropped from one of the helpers shifts all that come after it.
    in.read(gCoin, gCredits, gActionCount, gActionRacNo, gURG_NewHorse, gURG_RaceCount, gURG_CurRecord, gURG_CurPoint);
    readPlayerCareer(in);
    in.read(gResult_RunNo, gResult_WinCredits, gResult_WinCoin, gResult_WinItemStr)
        .skip(1)
        .read(gHORRunningMethod[row]);
    readAbilities(in, row);
    in.read(gHORTrainTime2[row]);
    readSkills(in, row);
    in.read(gHOREatRaceNo[row], gHORJockeyGuide[row]);
    readBoard(in, row);
    int runnersInRace;
    in.read(runnersInRace);
    readCareer(in, row);
    in.read(gHORResultList[row], gHORCupList[row]);
    readPeriod(in, row);

    in.at = runners;
    if (rows > 0) readFinishers(in, rows);
    add(gUserEventValueGet, ArrayInt(gArr, tail));
    FillAllRanking(tail + 1);

    gHORRegisterRaceCount[row] = gHORRegisterRaceNo[row] = 0;
    CheckNearRegisterRacNo();
    RecordWriter result;
    // The line to be saved: place, Lumar's id, name and number of runners. That number has a field
    // of its own in the reply, since the list of runners may be absent.
    result.field(gResult_RunNo).field(gHORID[row]).text(gHORName[row]).field(runnersInRace);
    SaveDataF::SaveRaceResult(gUserRegion, gResult_Count, gResult_RacNo, result.record);
    SaveDataF::gNeedSaveData = true;
    SaveDataF::getCurRaceResult(gUserRegion, gResult_Count);

    RaceResultF::gResultUpdateStatus = 1;
    // On the result screen the prize can be shown at once. From the main screen the way leads to
    // the result screen first, but only if runners came, as there would be nothing to list. In any
    // other case the outcome stays in the gResult values.
    if (LoadingBoxF::gCurrentScene == "RaceResult") {
        showPrize();
    } else if (LoadingBoxF::gCurrentScene == "MainScr" && rows > 0) {
        RaceResultF::gResultFromMainScr = true;
        LoadingBoxF::GoScene("RaceResult");
    }
    return true;
}

// The race was not run: the server gives back what the entry cost.
void entryCancelled() {
    gHORRegisterRaceCount[gSelectHorseNo] = gHORRegisterRaceNo[gSelectHorseNo] = 0;
    CheckNearRegisterRacNo();
}

constexpr Refusal resultRefusals[] = {
    {"1,2", "RacingResult_RaceNoResult"},
    {"3", "RacingResult_HorseCancel", {&gCoin, &gCredits, &gActionCount, &gActionRacNo}, entryCancelled},
};

// ---- Strategy ----

void writeStrategy(RecordWriter& own) {
    // The same order as the digits that readStrategy takes apart.
    own.field(RaceCardF::gStrategy_RM).field(RaceCardF::gStrategy_F100);
    own.field(RaceCardF::gStrategy_L800).field(RaceCardF::gStrategy_Pos);
}

void RaceJockeyGuide(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    writeStrategy(own);
}

void RaceSingleJockeyGuide(RecordWriter& own) {
    own.field(gHORID[gSelectHorseNo]).field(gResult_RunNo);
    // The gOld_ values go out, not the current ones, which the reply of the race has already
    // overwritten.
    own.field(gOld_HORSkill5).field(gOld_HORSkill6).field(gOld_HORSkill7).field(gOld_HORSkill8);
    own.field(RaceCardF::gStrategy_OldRM);
    writeStrategy(own);
}

// Neither reply repeats the four choices, so they are copied from the panel to the player's runner
// before the panel closes.
void strategyTaken() {
    const int r = RunV::gRacUserControlHorse;
    gRAC_HOR_ChangeRunningMethod[r] = RaceCardF::gStrategy_RM;
    gRAC_HOR_F100[r] = RaceCardF::gStrategy_F100;
    gRAC_HOR_L800[r] = RaceCardF::gStrategy_L800;
    gRAC_HOR_Pos[r] = RaceCardF::gStrategy_Pos;
    RaceCardF::closeStrategy();
    notice("RaceCard_JockeyGuideSuccess");
}

bool Result_RaceJockeyGuide() {
    if (!replyHolds(2)) return false;
    ReplyReader().read(gActionCount, gActionRacNo);
    strategyTaken();
    return true;
}

// A story race is decided already: the reply brings what the strategy changes of the runner.
bool Result_RaceSingleJockeyGuide() {
    if (!replyHolds(12)) return false;
    const int r = RunV::gRacUserControlHorse, row = gSelectHorseNo;
    std::string method, reserve;
    int start, finish, line;
    ReplyReader in;
    in.read(gActionCount, gActionRacNo, method, reserve, start, finish, line);
    // An empty method means that it stays as it is. Otherwise runner and Lumar get the new one
    // together, so that they agree.
    if (!method.empty()) {
        gRAC_HOR_RunningMethod[r] = gHORRunningMethod[row] = method;
        gRAC_HOR_TopSpeed[r] = reserve;
    }
    // The reply has a place for all three values, whether or not the choice was made, so a value
    // counts only if its choice is above 0. With F100 at 2 and the other two at 0, gRAC_HOR_Adj1
    // is the only one of the three to change.
    if (RaceCardF::gStrategy_F100 > 0) gRAC_HOR_Adj1[r] = start;
    if (RaceCardF::gStrategy_L800 > 0) gRAC_HOR_Adj3[r] = finish;
    if (RaceCardF::gStrategy_Pos > 0) gRAC_HOR_Adj4[r] = line;
    in.read(gHORSkill5[row], gHORSkill6[row], gHORSkill7[row], gHORSkill8[row], gHORJockeyGuide[row]);
    strategyTaken();
    return true;
}

// Reasons 1 to 3 close the panel. Reason 4 leaves it open and turns to the recovery of action
// points.
constexpr Refusal strategyRefusals[] = {
    {"1", "RaceCard_NotStart", {}, RaceCardF::closeStrategy},
    {"2", "RaceCard_RaceStart", {}, RaceCardF::closeStrategy},
    {"3", "RaceCard_NoHorseRegister", {}, RaceCardF::closeStrategy},
    {"4", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
};
constexpr Refusal storyStrategyRefusals[] = {{"4", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP}};

// ---- Weather of the races to come ----

bool Result_RaceInfoNext() {
    const int region = ArrayInt(gArr, 0);
    // The region becomes an array index in UpdateRaceInfoNext, so it has to lie within 1 to
    // gNoofGroup.
    if (region < 1 || region > gNoofGroup || !replyHolds(raceInfoNextEnd(1))) return false;
    UpdateRaceInfoNext(region, 1);
    return true;
}

// ---- Story ----

void WorldRaceDetail(RecordWriter& own) {
    clearOutcome();
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardGroup).field(RaceCardF::gRaceCardRacNo);
    own.field(RaceListF::gRegisterStory_Mode).field(gHORID[gSelectHorseNo]);
}

void readStoryRunner(ReplyReader& in, int row) {
    int r;
    in.read(r);
    gRAC_No[row] = r;
    in.read(gRAC_USR_ID[r], gRAC_HOR_ID[r], gRAC_DrawNo[r], gRAC_Result[r], gRAC_WinDistance[r]);
    // For the player's own runner the Lumar's id and the player's name come from the game's state.
    // The id replaces the one just read, and the other runners get no player name here.
    if (gRAC_USR_ID[r] == gUserID) {
        gRAC_HOR_ID[r] = gHORID[gSelectHorseNo];
        gRAC_USR_Name[r] = gUserName;
    }
    in.text(gRAC_HOR_Name[r])
        .read(gRAC_HOR_NoofRace[r], gRAC_HOR_MaxSpeed[r], gRAC_HOR_MinSpeed[r], gRAC_HOR_TopSpeed[r])
        .read(gRAC_HOR_Adj1[r], gRAC_HOR_Adj2[r], gRAC_HOR_Adj3[r], gRAC_HOR_Adj4[r]);
    readStrategy(in, r);
    in.read(gRAC_HOR_TotalLevel[r], gRAC_HOR_Level[r])
        .read(gRAC_HOR_Distance1[r], gRAC_HOR_Distance2[r], gRAC_HOR_Distance3[r], gRAC_HOR_Distance4[r])
        .read(gRAC_HOR_Fit[r], gRAC_HOR_NoofTrain1[r], gRAC_HOR_Starting[r], gRAC_HOR_TurnRound[r], gRAC_HOR_Control[r])
        .read(gRAC_HOR_RunningMethod[r], gRAC_HOR_RMPos[r]);
    readOutfit(in, r);
    in.read(gRAC_HOR_Fire[r], gRAC_HOR_PredNo[r], gRAC_HOR_Region[r], gRAC_HOR_PicNo[r], gRAC_HOR_Grade[r])
        .read(gRAC_HOR_GradePer[r], gRAC_HOR_Up[r], gRAC_HOR_Detail[r], gRAC_HOR_TopHorse[r], gRAC_HOR_INT[r],
              gRAC_HOR_G1[r]);
}

// Takes a whole story race in one reply: the outcome, the Lumar as she is after it, and the
// runners. What card, start and result do in turn for a race of the timetable happens here at
// once, so the places must be decided already, and a reply without runners is refused.
bool Result_WorldRaceDetail() {
    constexpr int count = 84, runners = 85, rowFields = 55;
    const int rows = rowsAt(count);
    if (!replyHolds(rowsEnd(count, rowFields), {0, 1}) || !numbersRunners(gArr, runners, rowFields, rows) ||
        !numbersRunners(gArr, runners + 4, rowFields, rows)) {
        return false;
    }
    ClearRacingData();
    gRndSeed.clear();
    gRndClickSeed.clear();
    gRndServerSeed = RndSeed(seedLength);
    const int row = gSelectHorseNo;
    rememberLumar(row);

    // One unbroken run again: fields 0 to 83 come first, so that gNoofRacingHorse falls on the
    // count at 84 and the reader then stands on the first runner at 85.
    ReplyReader in;
    in.read(gCoin, gCredits, gActionCount, gActionRacNo, gResult_RunNo, gResult_WinCoin, gResult_WinCredits,
            gResult_WinItemStr);
    // Kept apart from the gResult values, which showPrize sets back to 0.
    gPendingCoin = gResult_WinCoin;
    gPendingCredits = gResult_WinCredits;
    readPlayerCareer(in);
    int step;
    in.read(step).skip(1);
    // A value other than 0 becomes 430, whatever step the reply names. The step counts only when
    // gNewUser is 0.
    gNewUser = gNewUser != 0 ? 430 : step;
    readAbilities(in, row);
    readSkills(in, row);
    in.read(gHOREatRaceNo[row]);
    readBoard(in, row);
    gHORTrainTime1[row] = 0;
    in.read(gHORTrainTime2[row]);
    readCareer(in, row);
    in.read(gHORFCNoofRace[row], gHORFCINT[row], gHORFCG1[row], gHORFCG2[row], gHORFCG3[row])
        .read(gHORFCFirst[row], gHORFCSecond[row], gHORFCThird[row], gHORFCLost[row]);
    readPeriod(in, row);
    in.read(gHORResultList[row], gHORCupList[row])
        .read(gNew_HORStoryMode, gNew_HORStoryRaceList, gNew_HORStoryResult, gStorySuccess);
    int progress;
    in.read(progress).skip(1).read(gRaceWeather, RunV::gNoofRacingHorse);
    add(gUserEventValueGet, progress);
    // The reply brings neither of these, and the values of an earlier card must not stay.
    gRaceTierceOpen = 0;
    gRaceTierceJackpot = 0;
    for (int runner = 1; runner <= RunV::gNoofRacingHorse; ++runner) readStoryRunner(in, runner);

    RaceCardF::gJockeyGuideOpen = true;
    RaceResultF::gResultUpdateStatus = 1;
    openCard(2);
    return true;
}

void retriesLeft() { notice("Register_Message33", {ArrayStr(gArr, 3)}); }
void reloadStory() {
    if (replyHolds(3)) readDetails(gHORStoryRaceList[gSelectHorseNo], gHORStoryResult[gSelectHorseNo]);
}

// Reason 33 stands in two rows: the story is reloaded, and the message takes the number of retries
// from field 3. 34 and 35 reload the Lumar and show a numbered message, while 36 and 37 reload her
// but have keys of their own.
constexpr Refusal storyRaceRefusals[] = {
    {"1,18-20,34-37", {}, {}, reloadLumar},
    {"31-33", {}, {}, reloadStory},
    {"1,18-20,31,32,34,35", "Register_Message#"},
    {"22", "Register_SingleG2G3"},
    {"33", {}, {}, retriesLeft},
    {"36", "Register_OldHorseNotRegister"},
    {"37", "Register_AgeCount"},
    {"44", {}, {&gActionCount, &gActionRacNo}, RecoverAPF::Start_RecoverAP},
};

void selectedLumar(RecordWriter& own) { own.field(gHORID[gSelectHorseNo]); }

bool Result_HorseOpenNextStory() {
    if (!replyHolds(3)) return false;
    const int row = gSelectHorseNo;
    // Goes straight to the Lumar, unlike the state that a story race brings, which waits in the
    // gNew_ values.
    ReplyReader().read(gHORStoryMode[row], gHORStoryRaceList[row], gHORStoryResult[row]);
    RaceListF::gShowStoryTitle = false;
    return true;
}

bool Result_HorseRetryStoryMode() {
    if (!replyHolds(2)) return false;
    // A retry uses item 15. The reply brings the new amount, as refusal 2 does when there is none
    // to use.
    ReplyReader().read(gUserItem[15], gHORStoryResult[gSelectHorseNo]);
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("StoryRetry_Again"));
    return true;
}

void retryTooEarly() {
    // Field 1 is a wait in seconds. Added to the present time it becomes a fixed date, from which
    // the time left can be worked out again later: 90 gives a moment a minute and a half from now.
    gUSR_AdvDate4 = DateToStr(NowAddSec(ArrayInt64(gArr, 1)));
    notice("StoryMode_AdvRemindTime", {getAdvRemindDate(gUSR_AdvDate4)});
}

constexpr Refusal storyRetryRefusals[] = {
    {"1", {}, {}, retryTooEarly},
    {"2", "StoryMode_NotItem", {&gUserItem.cells[15]}},
};

// ---- Bets ----

void BetAdd(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
    // Seven fields in a fixed order, written whether or not a pool has bets, because the position
    // tells the pools apart.
    for (const std::string* pool :
         {&RaceCardF::gBetWinStr, &RaceCardF::gBetPlaceStr, &RaceCardF::gBetQStr, &RaceCardF::gBetPQStr,
          &RaceCardF::gBetSQStr, &RaceCardF::gBetTStr, &RaceCardF::gBetSTStr}) {
        own.field(*pool);
    }
}

bool Result_BetAdd() {
    if (!replyHolds(2, {0, 1})) return false;
    ReplyReader().read(gCredits, gCoin);
    notice("Bet_Success");
    return true;
}

// The limit lies behind the fields that the reason brings else.
void betTooHigh(int limitField, std::string_view key, int share) {
    // The limit is two fields long and starts at 8 for reason 4 and at 1 for reason 6. If the
    // reply is too short for it, the old limit stays.
    if (replyHolds(limitField + 2)) ReplyReader{limitField}.read(gMaxBet, gMaxBet_Count);
    // Runs between the new limit and the message, so that BetMaxBet goes by the new values. The
    // share divides the result: with a share of 3, 900 is shown as 300.
    RaceCardF::getMaxBet();
    notice(key, {BetMaxBet() / share});
}

constexpr Refusal betRefusals[] = {
    {"1", "Bet_NotStart"},
    {"2", "Bet_StopCancelTempBet"},
    {"3", "Bet_CreditsNotEnough", {&gCredits}},
    {"4", {}, {}, [] { betTooHigh(8, "Bet_BetOver", 1); }},
    {"5", {}, {}, [] { notice("Bet_CreditsNotEnoughNewUser", {ArrayStr(gArr, 1)}); }},
    {"6", {}, {}, [] { betTooHigh(1, "Bet_BetTOver", 3); }},
    {"7", "Bet_SameRoom"},
    {"8", "Bet_CoinNotEnough", {&gCoin}},
};

void BetResult(RecordWriter& own) {
    own.field(gResult_Count).field(gResult_RacNo).field(gResult_ServerNo);
}

// Marks the bets on this race as paid in the saved data. This follows a settlement and refusals 3
// to 5. After 1 and 2 the bets stay open, so the player can ask again later.
void betSettled() {
    SaveDataF::UpdateBettingPaid(gUserRegion, gResult_Count, gResult_RacNo, toInt(double(gResult_ServerNo)));
}

bool Result_BetResult() {
    // The eleven stakes take fields 16 to 26, which puts the winner at 27.
    constexpr int stakes = 16, pools = 11, winner = stakes + pools, progress = 39, ranking = 40;
    if (!replyHolds(rankingEnd(ranking))) return false;
    std::int64_t coin, credits;
    std::string items;
    ReplyReader().read(coin, credits, gSpecialPoint).skip(1).read(items);
    std::int64_t staked = 0;
    for (int pool = 0; pool < pools; ++pool) add(staked, ArrayInt(gArr, stakes + pool));
    const bool decided = ArrayInt(gArr, winner) != 0;
    add(gUserEventValueGet, ArrayInt(gArr, progress));
    FillAllRanking(ranking);
    add(gCoin, coin);                                    // the reply tells what they gain, not what they are
    add(gCredits, credits);
    ReadyEffectItem(credits, toInt(double(coin)), items, itemSeparator);
    betSettled();
    // In other scenes the gain is booked and the bets are marked, but no message appears.
    if (LoadingBoxF::gCurrentScene != "MainScr") return true;
    // Something to show comes first. Otherwise a winner in field 27, or no stake at all, gives
    // Bet_NotWinPay, while a stake of 500 with field 27 at 0 gives Bet_Already.
    if (gEffectItemNo[1] > 0) showEffectItems("Bet_Already");
    else notice(decided || staked < 1 ? "Bet_NotWinPay" : "Bet_Already");
    return true;
}

constexpr Refusal settlementRefusals[] = {
    {"1,2", "Bet_PayNotConfirm"},
    {"3", "Bet_Already", {&gCoin, &gCredits, &gSpecialPoint}, betSettled},
    {"4", "Bet_RaceCacnel", {&gCoin, &gCredits}, betSettled},
    {"5", "Bet_NotWinPay", {}, betSettled},
};

// ---- Trophies ----

bool Result_UserFullWin() {
    // Two fields for each group, in turn: four groups would need eight.
    if (!replyHolds(2 * RaceF::gNoofGroup)) return false;
    ReplyReader in;
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) in.read(gUserFullWin[group], gUserNoofFullWin[group]);
    // Notes the race at which the trophies were fetched. readPlayerCareer sets this number back to
    // 0 when a new result comes in.
    gUserFullTime_RaceNo = RaceF::gRAIRacNo;
    gUserFullTime_Count = RaceF::gRAICount;
    FullWinF::Start_FullWin();
    return true;
}

// A null writer means that the request has no fields of its own, and a row that ends after its
// mode has no handler here. R05 and R05S differ in writer, handler and refusals but share
// writeStrategy and strategyTaken.
constexpr Transaction rows[] = {
    {"R01", Race, Resent, "vldupkn***", RaceRegister, Result_RaceRegister, entryRefusals, Ended_RaceRegister},
    {"R02", Race, Carried, "vldufp****kn***", RaceCardDetail, Result_RaceCardDetail, cardRefusals},
    {"R03", Race, None, "vfldup****k", RaceCardStart, Result_RaceCardStart, startRefusals},
    {"R04", Race, Resent, "fvldupkn****", RaceHorseResult, Result_RaceHorseResult, resultRefusals},
    {"R05", Race, Resent, "fvldup+kn", RaceJockeyGuide, Result_RaceJockeyGuide, strategyRefusals},
    {"R05S", Race, Resent, "fvldup+kn", RaceSingleJockeyGuide, Result_RaceSingleJockeyGuide, storyStrategyRefusals},
    {"R07", Race, Resent},
    {"R08", Race, Resent},
    {"R10", Record, None, "vldk", nullptr, Result_RaceInfoNext},
    {"R11", Race, Resent},
    {"R12", Race, Resent},
    {"R13", Race, Resent},
    {"R14", Record, None},
    {"R15", Race, Resent},
    {"R16", Race, Resent},
    {"R17", Race, Carried},
    {"U29", Game, Resent, "vldupkn", nullptr, Result_UserFullWin},
    {"W02", Race, Resent, "fvldup+kn", WorldRaceDetail, Result_WorldRaceDetail, storyRaceRefusals},
    {"H14", Care, Resent, "vfldupkn*", selectedLumar, Result_HorseRetryStoryMode, storyRetryRefusals},
    {"H19", Care, Resent, "vldupkn*", selectedLumar, Result_HorseOpenNextStory},
    {"E01", Race, Resent, "vldup+kn", BetAdd, Result_BetAdd, betRefusals},
    {"E02", Race, Resent, "fvldupkn***", BetResult, Result_BetResult, settlementRefusals, nullptr,
     Notices::InHub},
};

}  // namespace

// A const at namespace scope would be local to this file, so extern makes it visible to others.
// constinit has it ready before any initialiser that runs at start-up.
extern constinit const Family raceTransactions{rows};

}  // namespace NetProcessF
