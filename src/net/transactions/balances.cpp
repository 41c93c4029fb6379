// Exchanges of one balance for another, portrait points, trophies and fragments.
#include "net/transactions/transactions.h"

#include "hub/requests.h"
#include "net/process.h"
#include "net/reply_records.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/slot.h"

using namespace PubF;

namespace NetProcessF {
namespace {

// A video was asked for too early: field 1 says how many seconds are left.
void tooEarly(std::string& date, std::string_view key) {
    date = DateToStr(NowAddSec(ArrayInt64(gArr, 1)));
    notice(key, {getAdvRemindDate(date)});
}

void showBought(std::int64_t credits, int coin, std::string_view key) {
    ReadyEffectItem(credits, coin, "", "~");
    showEffectItems(key);
}

void notEnoughItem(int item) {
    readDetails(gUserItem[item]);
    notice("Item_NotEnough", {item});
}

}  // namespace

void UserRecoverActionPoint(RecordWriter& own) { own.field(MainScrF::gRecoverActionPointType); }

bool Result_UserRecoverActionPoint() {
    if (!replyHolds(5)) return false;
    ReplyReader().read(gCoin, gActionCount, gActionRacNo).dates(gUSR_AdvDate1).read(gUserItem[12]);
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("User_AddActionPoint", {gCoinToActionPoint_AP}), 780, 60);
    RecoverAPF::gCloseRecoverAP = true;
    return true;
}

void Refused_UserRecoverActionPoint(int reason) {
    if (reason == 1) return tooEarly(gUSR_AdvDate1, "RecoverAP_AdvRemindTime");
    if (reason != 2) return;
    readDetails(gUserItem[12]);
    notice("RecoverAP_NotItem");
}

void UserCoinToItem(RecordWriter& own) { own.field(BuyItemF::gBuyItemNo).field(BuyItemF::gBuyItemPlanNo); }

bool Result_UserCoinToItem() {
    constexpr int items = 3;
    if (!replyHolds(itemsEnd(items))) return false;
    ReplyReader().read(gCredits, gCoin, gUSR_DailyBuyItem);
    FillUserItem(items);
    BuyItemF::gCloseBuyItem = true;
    notice("User_CoinToItemSuccess", {TxtF::User_Item[BuyItemF::gBuyItemNo], gUserItem[BuyItemF::gBuyItemNo]});
    return true;
}

void Refused_UserCoinToItem(int reason) {
    if (reason != 1) return;
    readDetails(gUSR_DailyBuyItem);
    notice("BuyItem_BuyOneTimeDaily");
}

void UserGoldTransfer(RecordWriter& own) {
    own.field(MsgBoxF::gGoldTransferUserID).field(MsgBoxF::gGoldTransferPWD).field(MsgBoxF::gGoldTransferTotal);
}

bool Result_UserGoldTransfer() {
    if (!replyHolds(2)) return false;
    std::string receiver;
    ReplyReader().read(gGold).text(receiver);
    notice("TransferGold_Finish", {receiver});
    MsgBoxF::CloseInputBox();
    return true;
}

void Refused_UserGoldTransfer(int reason) {
    switch (reason) {
        case 1: return notice("RanchTransfer_UserNotFound");
        case 2: return notice("TransferGold_InputPWD");
        case 3: return notice("TransferGold_PWDNotMatch");
    }
}

void UserCoinToCredits(RecordWriter& own) { own.field(MsgBoxF::gGetCreditsType); }

bool Result_UserCoinToCredits() {
    if (!replyHolds(3)) return false;
    ReplyReader().read(gCredits, gCoin).dates(gUSR_AdvDate2);
    switch (MsgBoxF::gGetCreditsType) {
        case 1: showBought(gAdv_ToCredits, 0, "Adv_FinishCredits"); break;
        case 2: showBought(gGetCredits1_ToCredits, 0, "CoinExchange_FinishCredits"); break;
        case 3: showBought(gGetCredits2_ToCredits, 0, "CoinExchange_FinishCredits"); break;
    }
    MsgBoxF::CloseInputBox();
    return true;
}

void Refused_UserCoinToCredits(int reason) {
    if (reason == 1) tooEarly(gUSR_AdvDate2, "GetCredits_AdvRemindTime");
}

bool Result_UserAdvToCoin() {
    if (!replyHolds(2)) return false;
    ReplyReader().read(gCoin).dates(gUSR_AdvDate3);
    showBought(0, gAdvToCoin, "Adv_FinishCoin");
    return true;
}

void Refused_UserAdvToCoin(int reason) {
    if (reason == 1) tooEarly(gUSR_AdvDate3, "AdvCoin_AdvRemindTime");
}

void UserExchangeItem(RecordWriter& own) {
    own.field(BuyHorseF::gExchangeItem_Type).field(BuyHorseF::gExchangeItem_NoofItem);
}

bool Result_UserExchangeItem() {
    if (!replyHolds(4)) return false;
    ReplyReader().read(gCredits, gCoin, gUserItem[8], gUserItem[9]);
    BuyHorseF::gNewHorse_No = 0;
    chain("B02");                            // the tickets are spent at once
    return true;
}

bool Result_UserUpdateGirlPoint() {
    if (!replyHolds(3)) return false;
    ReplyReader().read(gGold, gMaxGirlNo, gGirlPoint);
    return true;
}

void Refused_UserUpdateGirlPoint(int reason) {
    if (reason == 1) notice("UserUpdateGirl_NotenoughPoint");
}

bool Result_UserFullWin() {
    if (!replyHolds(2 * RaceF::gNoofGroup)) return false;
    ReplyReader in;
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) in.read(gUserFullWin[group], gUserNoofFullWin[group]);
    gUserFullTime_RaceNo = RaceF::gRAIRacNo;
    FullWinF::Start_FullWin();
    return true;
}

void UserHorsePart(RecordWriter& own) {
    own.field(DailyGiftF::gSelect_ExchangeItem).field(DailyGiftF::gConfirmExchangeItem_ArrNo);
}

bool Result_UserHorsePart() {
    constexpr int horses = 3;
    if (!replyHolds(rowsEnd(horses, MainScrF::horseRecordFields))) return false;
    ReplyReader().read(gURG_Horse, gUserItem[3], gUserItem[4]);
    addHorses(horses, horses + 1);
    return true;
}

void Refused_UserHorsePart(int reason) {
    switch (reason) {
        case 1:                              // the stable is full
            readDetails(gURG_NewHorse, gURG_Horse, gURG_MaxHorse);
            return RanchAddSpaceF::Start_RanchAddSpace();
        case 2: return notEnoughItem(3);
        case 3: return notEnoughItem(4);
    }
}

}  // namespace NetProcessF
