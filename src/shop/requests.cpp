// Requests of the shop and reward panels.
#include "shop/requests.h"

#include "net/process.h"
#include "programme/timetable.h"
#include "screen/dialogs.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "text/txtf.h"

using namespace PubF;

namespace MainScrF {

bool eventsAreCurrent() { return gDPY_GetData && RaceF::gRAICount == gEventRacCount && gUserRegion == gEventRegion; }

void PrepareEvent() {
    if (!eventsAreCurrent()) NetProcessF::raise("U09");
}

void PrepareUserEventsValue() {
    PrepareEvent();                                    // without the missions their values say nothing
    if (gUserEventValueGet == 0 && !NetProcessF::gNetProcessStart) MissionF::Start_Mission();
    else NetProcessF::raise("U22");
}

void PrepareRecoverAP(int type) {
    constexpr int drink = 12;
    if (type == 2 && gCoin < gRecoverActionPointCoin) return MsgBoxF::NoCoin();
    if (type == 3 && gUserItem[drink] < 1) return MsgBoxF::notice("RecoverAP_NotItem");
    gRecoverActionPointType = type;
    NetProcessF::raise("U04");
}

void PrepareCoinToCredits(int type) {
    const int price = type == 2 ? gGetCredits1_Coin : type == 3 ? gGetCredits2_Coin : 0;
    if (gCoin < price) return MsgBoxF::NoCoin();
    MsgBoxF::gGetCreditsType = type;
    NetProcessF::raise("U24");
}

}  // namespace MainScrF

namespace BuyHorseF {

void PrepareExchangeItem() {
    if (gExchangeItem_Type == 1 && gCredits < gExchangeItem_Amt) return MsgBoxF::NoCredits();
    if (gExchangeItem_Type == 2 && gCoin < gExchangeItem_Amt) return MsgBoxF::NoCoin();
    NetProcessF::raise("U28");
}

}  // namespace BuyHorseF

namespace MsgBoxF {
namespace {

// Reads an amount that the player can spare; false after a notice.
bool checkGold(std::string_view text, std::int64_t& amount) {
    amount = PubF::toInt64(text);
    if (amount <= 0) {
        notice("CoinExchange_InputGold");
    } else if (amount > PubF::gGold) {
        notice("User_NoGold", {PubF::gGold});
    } else {
        return true;
    }
    return false;
}

}  // namespace

void askForGoldChange(int type) {
    Start_InputBox(type == 1 ? InputBox::GoldToCredits : InputBox::GoldToCoin, "", "", "");
    whenConfirmed([type] {
        if (!checkGold(gInputBoxText[1], gGoldChangeTotal)) return;
        gGetCreditsType = type;
        ask(TxtF::getMsg(type == 1 ? "CoinExchange_ConfirmCredits" : "CoinExchange_ConfirmCoin"),
            [] { NetProcessF::raise("U24"); });
    });
}

void askForGoldTransfer() {
    Start_InputBox(InputBox::GoldTransfer, "", "", "");
    whenConfirmed([] {
        if (!checkGold(gInputBoxText[1], gGoldTransferTotal)) return;
        gGoldTransferUserID = PubF::toInt64(gInputBoxText[2]);
        gGoldTransferPWD = gInputBoxText[3];
        ask(TxtF::getMsg("TransferGold_ConfirmCoin"), [] { NetProcessF::raise("U23"); });
    });
}

}  // namespace MsgBoxF
