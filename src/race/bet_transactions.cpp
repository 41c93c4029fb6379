// Bets and what they pay.
#include "net/reply_records.h"
#include "race/bets.h"
#include "race/race_card.h"
#include "race/race_reply.h"
#include "race/race_result.h"
#include "records/race_events.h"
#include "screen/scenes.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/rules.h"
#include "store/bets.h"

using namespace PubF;
using namespace RaceF;
using namespace MainScrF;

namespace NetProcessF {
namespace {

using enum Server;
using enum Number;

void BetAdd(RecordWriter& own) {
    own.field(RaceCardF::gRaceCardCount).field(RaceCardF::gRaceCardRacNo).field(RaceCardF::gRaceCardServerNo);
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
    if (replyHolds(limitField + 2)) ReplyReader{limitField}.read(gMaxBet, gMaxBet_Count);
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

void betSettled() {
    SaveDataF::UpdateBettingPaid(gUserRegion, gResult_Count, gResult_RacNo, toInt(double(gResult_ServerNo)));
}

bool Result_BetResult() {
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
    if (LoadingBoxF::gCurrentScene != "MainScr") return true;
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

constexpr Transaction rows[] = {
    {"E01", Race, Resent, "vldup+kn", BetAdd, Result_BetAdd, betRefusals},
    {"E02", Race, Resent, "fvldupkn***", BetResult, Result_BetResult, settlementRefusals, nullptr,
     Notices::InHub},
};

}  // namespace

extern constinit const Family betTransactions{rows};

}  // namespace NetProcessF
