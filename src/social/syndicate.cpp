// What the player types for the syndicate.
#include "social/syndicate.h"

#include "net/process.h"
#include "screen/dialogs.h"
#include "state/records.h"

#include <algorithm>

namespace UserGroupF {
namespace {

// A leader's payment to one member, so that the totals are what she gets.
void confirmPayment() {
    const auto amount = [](int number) { return std::max<std::int64_t>(PubF::toInt64(MsgBoxF::gInputBoxText[number]), 0); };
    gGroupLeaderPaidMember_Gold = gGroupLeaderPaidMember_TotalGold = amount(1);
    gGroupLeaderPaidMember_Coin = gGroupLeaderPaidMember_TotalCoin = amount(2);
    gGroupLeaderPaidMember_Credits = gGroupLeaderPaidMember_TotalCredits = amount(3);
    if (gGroupLeaderPaidMember_Gold + gGroupLeaderPaidMember_Coin + gGroupLeaderPaidMember_Credits < 1) {
        MsgBoxF::notice("Group_InputCreditsorCoin");
    } else if (gGroupInfo_Gold < gGroupLeaderPaidMember_TotalGold) {
        MsgBoxF::notice("Group_GoldNotEnough", {gGroupInfo_Gold});
    } else if (gGroupInfo_Coin < gGroupLeaderPaidMember_TotalCoin) {
        MsgBoxF::notice("Group_CoinNotEnough", {gGroupInfo_Coin});
    } else if (gGroupInfo_Credits < gGroupLeaderPaidMember_TotalCredits) {
        MsgBoxF::notice("Group_CreditsNotEnough", {gGroupInfo_Credits});
    } else {
        NetProcessF::raise("N12");
    }
}

}  // namespace

void askForPayment() {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::LeaderPayment, "", "", "");
    MsgBoxF::whenConfirmed(confirmPayment);
}

void askForNotice() {
    MsgBoxF::Start_InputBox(MsgBoxF::InputBox::Notice, gGroupInfo_PrivateNotice, "", "");
    MsgBoxF::whenEntered([] {
        gGroupChangeInfo_PrivateNotice = MsgBoxF::gInputBoxText[1];
        NetProcessF::raise("N06");
    });
}

}  // namespace UserGroupF
