// Exchanges of one balance for another, stable space, and fragments that become Lumars.
#include "net/reply_records.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

using namespace PubF;

namespace NetProcessF {
namespace {

// A video was asked for too early: field 1 says how many seconds are left.
void tooEarly(std::string& date, std::string_view key) {
    // The reply counts in seconds from now, so with 90 in field 1 the stored date lies a minute
    // and a half ahead. The caller passes the date that belongs to its own kind of video, and the
    // notice is worded from that same stored date.
    date = DateToStr(NowAddSec(ArrayInt64(gArr, 1)));
    notice(key, {getAdvRemindDate(date)});
}

// The effect list has to be filled before it is shown. The item string stays empty here, as these
// exchanges bring only credits or coin.
void showBought(std::int64_t credits, int coin, std::string_view key) {
    ReadyEffectItem(credits, coin, "", "~");
    showEffectItems(key);
}

void UserRecoverActionPoint(RecordWriter& own) { own.field(MainScrF::gRecoverActionPointType); }

bool Result_UserRecoverActionPoint() {
    // Leaving before the first read keeps the balances as they were when the reply is too short or
    // malformed.
    if (!replyHolds(5, {0})) return false;
    // The reader takes the fields strictly in the reply's order, five in all, which is the count
    // checked above. A value added here needs its place in the reply and in that check too.
    ReplyReader().read(gCoin, gActionCount, gActionRacNo).dates(gUSR_AdvDate1).read(gUserItem[12]);
    MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("User_AddActionPoint", {gCoinToActionPoint_AP}), 780, 60);
    RecoverAPF::gCloseRecoverAP = true;
    add(gUserEventValueGet, 1);              // a drink counts for a mission
    return true;
}

void UserCoinToItem(RecordWriter& own) { own.field(BuyItemF::gBuyItemNo).field(BuyItemF::gBuyItemPlanNo); }

bool Result_UserCoinToItem() {
    constexpr int items = 3;
    // The item list begins at field 3, after the three single values, and FillUserItem starts from
    // the same index. All three uses have to move together.
    if (!replyHolds(itemsEnd(items), {0, 1})) return false;
    ReplyReader().read(gCredits, gCoin, gUSR_DailyBuyItem);
    FillUserItem(items);
    // This only raises a flag. The next Draw_BuyItem takes it back and closes the panel.
    BuyItemF::gCloseBuyItem = true;
    // Read after FillUserItem, so the notice gives the new stock and not the quantity bought.
    notice("User_CoinToItemSuccess", {TxtF::User_Item[BuyItemF::gBuyItemNo], gUserItem[BuyItemF::gBuyItemNo]});
    return true;
}

void UserGoldTransfer(RecordWriter& own) {
    own.field(MsgBoxF::gGoldTransferUserID).field(MsgBoxF::gGoldTransferPWD).field(MsgBoxF::gGoldTransferTotal);
}

bool Result_UserGoldTransfer() {
    if (!replyHolds(2, {0})) return false;
    std::string receiver;
    ReplyReader().read(gGold).text(receiver);
    notice("TransferGold_Finish", {receiver});
    MsgBoxF::CloseInputBox();
    return true;
}

void UserCoinToCredits(RecordWriter& own) { own.field(MsgBoxF::gGetCreditsType); }

bool Result_UserCoinToCredits() {
    if (!replyHolds(3, {0, 1})) return false;
    ReplyReader().read(gCredits, gCoin).dates(gUSR_AdvDate2);
    // The reply holds only the new balances, so the gain to show is picked by the type that was
    // sent. With another type nothing is shown, but the balances are still updated and the box
    // still closes.
    switch (MsgBoxF::gGetCreditsType) {
        case 1: showBought(gAdv_ToCredits, 0, "Adv_FinishCredits"); break;
        case 2: showBought(gGetCredits1_ToCredits, 0, "CoinExchange_FinishCredits"); break;
        case 3: showBought(gGetCredits2_ToCredits, 0, "CoinExchange_FinishCredits"); break;
    }
    MsgBoxF::CloseInputBox();
    return true;
}

bool Result_UserAdvToCoin() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gCoin).dates(gUSR_AdvDate3);
    showBought(0, gAdvToCoin, "Adv_FinishCoin");
    return true;
}

void UserExchangeItem(RecordWriter& own) {
    own.field(BuyHorseF::gExchangeItem_Type).field(BuyHorseF::gExchangeItem_NoofItem);
}

bool Result_UserExchangeItem() {
    if (!replyHolds(4, {0, 1})) return false;
    ReplyReader().read(gCredits, gCoin, gUserItem[8], gUserItem[9]);
    // Set back before B02 is chained, so that no earlier number is left when that request goes
    // out.
    BuyHorseF::gNewHorse_No = 0;
    chain("B02");                            // the tickets are spent at once
    return true;
}

bool Result_RanchAddSpace() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gCoin, gURG_MaxHorse);
    RanchAddSpaceF::gCloseRanchAddSpace = true;
    notice("Ranch_AddSpaceFinish", {gURG_MaxHorse});
    return true;
}

void UserHorsePart(RecordWriter& own) {
    own.field(DailyGiftF::gSelect_ExchangeItem).field(DailyGiftF::gConfirmExchangeItem_ArrNo);
}

bool Result_UserHorsePart() {
    // Field 3 holds the number of new Lumars and field 4 begins the first record. The new total
    // comes in gURG_Horse itself, so nothing is added to it here, unlike in Result_UserDailyGift.
    constexpr int horses = 3;
    if (!replyHolds(rowsEnd(horses, MainScrF::horseRecordFields))) return false;
    ReplyReader().read(gURG_Horse, gUserItem[3], gUserItem[4]);
    addHorses(horses, horses + 1);
    return true;
}

// An empty message key leaves the wording to the function at the end of the row. These functions
// capture nothing, so each one names its own date.
constexpr Refusal actionPointRefusals[] = {
    {"1", "", {}, [] { tooEarly(gUSR_AdvDate1, "RecoverAP_AdvRemindTime"); }},
    {"2", "RecoverAP_NotItem", {&gUserItem[12]}},
};
constexpr Refusal itemRefusals[] = {{"1", "BuyItem_BuyOneTimeDaily", {&gUSR_DailyBuyItem}}};
constexpr Refusal goldTransferRefusals[] = {
    {"1", "RanchTransfer_UserNotFound"},
    {"2", "TransferGold_InputPWD"},
    {"3", "TransferGold_PWDNotMatch"},
};
constexpr Refusal creditsRefusals[] = {{"1", "", {}, [] { tooEarly(gUSR_AdvDate2, "GetCredits_AdvRemindTime"); }}};
constexpr Refusal coinRefusals[] = {{"1", "", {}, [] { tooEarly(gUSR_AdvDate3, "AdvCoin_AdvRemindTime"); }}};
constexpr Refusal spaceRefusals[] = {{"2", "Ranch_SpaceFull", {&gURG_MaxHorse}}};
constexpr Refusal partRefusals[] = {
    {"1", "", {&gURG_NewHorse, &gURG_Horse, &gURG_MaxHorse}, RanchAddSpaceF::Start_RanchAddSpace},   // the stable is full
    {"2", "", {&gUserItem[3]}, [] { notice("Item_NotEnough", {3}); }},
    {"3", "", {&gUserItem[4]}, [] { notice("Item_NotEnough", {4}); }},
};

using enum Server;
using enum Number;

// Each row ties a request's key to the function that writes its own fields, the one that reads the
// reply, and its refusals. A panel sets its choice in globals and raises the key; the writer then
// picks the choice up from there. Where a request has no fields of its own, the writer is nullptr.
constexpr Transaction rows[] = {
    {"U04", Game, Resent, "fvldu+pkn", UserRecoverActionPoint, Result_UserRecoverActionPoint, actionPointRefusals},
    {"U06", Game, Resent, "fvldupk+n", UserCoinToItem, Result_UserCoinToItem, itemRefusals},
    {"U23", Game, Resent, "vldupk+n", UserGoldTransfer, Result_UserGoldTransfer, goldTransferRefusals},
    {"U24", Game, Resent, "vldupk+n", UserCoinToCredits, Result_UserCoinToCredits, creditsRefusals},
    {"U27", Game, Resent, "vfldupkn", nullptr, Result_UserAdvToCoin, coinRefusals},
    {"U28", Game, Resent, "fvldu+pkn", UserExchangeItem, Result_UserExchangeItem},
    {"U30", Game, Resent, "vldupk+n", UserHorsePart, Result_UserHorsePart, partRefusals},
    {"B11", Ranch, Resent, "vffldupkn", nullptr, Result_RanchAddSpace, spaceRefusals},
};

}  // namespace

// A const at namespace scope is internal by default, so extern is what lets other code link to it.
// With constinit it is ready before any code runs, whatever the order in which files are
// initialised.
extern constinit const Family balanceTransactions{rows};

}  // namespace NetProcessF
