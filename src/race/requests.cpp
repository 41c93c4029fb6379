// Requests of the race screens.
#include "race/requests.h"

#include "net/process.h"
#include "race/medals_races.h"
#include "race/panels.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "social/chat.h"
#include "state/account.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"
#include "store/races.h"

#include <tuple>

using namespace PubF;

namespace {

// Says what is missing.
bool canPay(std::int64_t credits, std::int64_t actionPoints) {
    if (gCredits < credits) MsgBoxF::NoCredits();
    else if (getCurActionPoint() < actionPoints) RecoverAPF::Start_RecoverAP();
    else return true;
    return false;
}

void requestCard(std::int64_t count, int race, int serverNumber, int room) {
    using namespace RaceCardF;
    forgetCard();
    RaceListF::clearStoryEntry();
    gRaceCardCount = count;
    gRaceCardGroup = RaceF::getRaceGroup(count);
    gRaceCardRacNo = race;
    gRaceCardServerNo = gRaceCardStoreServerNo = serverNumber;
    gRaceRoomNo = room;
    gRaceCardLastNo = gRaceCardSelectBak = 0;
    NetProcessF::raise("R02");
}

}  // namespace

namespace RaceCardF {

void forgetCard() {
    gRaceCardRaceType = 0;
    gRaceCardCount = gRaceCardGroup = gRaceCardRacNo = gRaceCardFCR_No = 0;
    gRaceRoomNo = -1;
}

}  // namespace RaceCardF

namespace RaceListF {

void PrepareRegister() {
    const int group = gSelectRaceGroup, race = gSelectRaceNo;
    if (canPay(RaceF::gRaceRegisterCredits[group][race], RaceF::gRaceActionPoint[group][race]))
        NetProcessF::raise("R01");
}

static bool isUpcoming(std::int64_t count, int race) { return count == RaceF::gRAICount && race == RaceF::gRAIRacNo; }

static bool holdsCard(std::int64_t count, int race) {
    using namespace RaceCardF;
    return gNewUser < 1 && gRaceCardRaceType == 1 && gRaceCardCount == count && gRaceCardRacNo == race &&
           gRaceRoomNo == ChatF::gUserRoomNo;
}

int cardPrice(std::int64_t count, int race) {
    return isUpcoming(count, race) || holdsCard(count, race) ? 0 : gViewRacingActionPoint;
}

void PrepareRaceCard(std::int64_t count, int race) {
    if (holdsCard(count, race)) {
        clearStoryEntry();
        return LoadingBoxF::GoScene("RaceCard");
    }
    if (!canPay(0, cardPrice(count, race))) return;
    const int server = isUpcoming(count, race) ? 0 : SaveDataF::getRaceServerNo(gUserRegion, count, race);
    requestCard(count, race, server, ChatF::gUserRoomNo);
}

void PrepareSingleRegister(const StoryRace& chosen) {
    if (!chosen || !canPay(chosen.credits(), chosen.actionPoints())) return;
    const int group = chosen.group, race = chosen.race;
    RaceCardF::forgetCard();
    gRegisterStory_Mode = gHORStoryMode[MainScrF::gSelectHorseNo];
    gRegisterStory_DescNo = chosen.title;
    gRegisterStory_INT = RaceF::gRaceInt[group][race];
    gRegisterStory_Class = RaceF::gRaceClass[group][race];
    gRegisterStory_Distance = RaceF::gRaceDistance[group][race];
    gRegisterStory_Land = RaceF::gRaceLand[group][race];
    gRegisterStory_Ground = RaceF::gRaceGround[group][race];
    gRegisterStory_LeftRightTurn = RaceF::gRaceLeftRightTurn[group][race];
    gRegisterStory_TurnRoundLevel = RaceF::gRaceTurnRoundLevel[group][race];
    gRegisterStory_FirstCredits = chosen.firstPrize();
    gRegisterStory_SecondCredits = chosen.secondPrize();
    RaceCardF::gRaceCardCount = RaceCardF::gRaceCardGroup = group;   // a story race runs in no block
    RaceCardF::gRaceCardRacNo = race;
    NetProcessF::raise("W02");
}

void PrepareStoryModeRetry() {
    constexpr int timer = 15;
    if (gUserItem[timer] < 1) BuyItemF::Start_BuyItem(timer);
    else NetProcessF::raise("H14");
}

void PrepareOpenNextStory() { NetProcessF::raise("H19"); }

void PrepareFullWin() {
    if (gUserFullTime_RaceNo == RaceF::gRAIRacNo && gUserFullTime_Count == RaceF::gRAICount) FullWinF::Start_FullWin();
    else NetProcessF::raise("U29");
}

void PrepareShowWeather() {
    if (gSelectRaceNo >= 1 && gSelectRaceNo <= RaceF::gNoofRaceList) NetProcessF::raise("R11");
}

void PrepareIntRegister(bool enter) {
    if (RaceF::isIntRace(gSelectRaceNo) && MainScrF::gSelectHorseNo > 0) NetProcessF::raise(enter ? "R12" : "R13");
}

}  // namespace RaceListF

namespace RaceCupF {

static void choose(int row) {
    HorseListF::gSelectFCR_ArrNo = row;
    HorseListF::gSelectFCR_No = RaceF::gFCR_No[row];
}

void PrepareRegister(int row) {
    if (MainScrF::gSelectHorseNo < 1) return MsgBoxF::notice("Horse_RegisterNoHorse");
    if (gGold < RaceF::gFCR_RegisterGold[row]) return MsgBoxF::NoGold();
    if (gCoin < RaceF::gFCR_RegisterCoin[row]) return MsgBoxF::NoCoin();
    if (!canPay(0, RaceF::gFCR_RegisterActionPoint[row])) return;
    const std::string& race = RaceF::gRaceDesc[RaceF::gFCR_Region[row]][RaceF::gFCR_RAC_No[row]];
    const TxtF::Fields fields{gHORName[MainScrF::gSelectHorseNo], race, RaceF::gFCR_RegisterGold[row],
                              RaceF::gFCR_RegisterActionPoint[row], RaceF::gFCR_RegisterCoin[row]};
    MsgBoxF::ask(TxtF::getMsg("GoldChamp_Confirm", fields), [row] {
        choose(row);
        NetProcessF::raise("R15");
    });
}

void PrepareRaceCard(int row) {
    choose(row);
    MainScrF::PrepareGoldChampRaceCard();
}

}  // namespace RaceCupF

namespace MainScrF {

void PrepareHorseKing(bool enter) {
    if (gSelectHorseNo > 0) NetProcessF::raise(enter ? "R07" : "R08");
}

void PrepareGoldChampRaceCard() {
    RaceCardF::forgetCard();
    NetProcessF::raise("R17");
}

void PrepareRaceCard(std::int64_t count, int race) {
    if (canPay(0, gViewRacingActionPoint))
        requestCard(count, race, SaveDataF::getRaceServerNo(gUserRegion, count, race), -1);
}

bool weatherIsKnown() {
    return gUserRegion == gGetRaceInfoNext_Region &&
           std::tuple(RaceF::gRAICount, RaceF::gRAIRacNo) < std::tuple(gGetRaceInfoNext_Count, gGetRaceInfoNext_RacNo);
}

void PrepareRaceInfoNext() {
    if (!weatherIsKnown()) NetProcessF::raiseUnasked("R10");   // with the screen that shows it, and again with the next one
}

}  // namespace MainScrF
