// Lumars and foals that go to another player.
#include "net/process.h"
#include "ranch/breeding.h"
#include "ranch/ranch.h"
#include "screen/dialogs.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/prices.h"
#include "state/records.h"
#include "text/txtf.h"

using namespace PubF;

namespace RanchF {
namespace {

// Checks that both kinds of transfer share; then the transaction begins.
void transfer(bool affordable, void (*noBalance)(), std::string_view code) {
    // The balance comes first, so a player who can't pay is told that before anything about the
    // receiver's ID.
    if (!affordable) return noBalance();
    // The length and the form are settled here, so the comparison below turns only an accepted ID
    // into a number.
    if (Len(gTransferToUserID) != 9 || !CheckMemberID(gTransferToUserID)) return MsgBoxF::notice("User_IDError");
    if (toInt64(gTransferToUserID) == gUserID) return MsgBoxF::notice("User_InputTransferUser");
    NetProcessF::raise(code);
}

// Takes the ID from the input box into the global that transfer() reads. With gUSR_TransferHorse
// at 0, the player is first asked to pay gTransferOtherUserOpen in gold, and B18 is raised instead
// of a transfer.
void confirmTransfer(void (*prepare)()) {
    gTransferToUserID = MsgBoxF::gInputBoxText[1];
    if (gUSR_TransferHorse != 0) return prepare();
    MsgBoxF::askPrice(TxtF::getMsg("RanchTransfer_Open"), MsgBoxF::MsgBox::GoldPrice, gTransferOtherUserOpen,
                      [] { NetProcessF::raise("B18"); });
}

}  // namespace

// A Lumar has to pass selectedIsFree() before the box opens; a foal skips that test.
void askForReceiver(bool foal) {
    if (!foal && !selectedIsFree()) return;
    MsgBoxF::Start_InputBox(foal ? MsgBoxF::InputBox::FoalTransfer : MsgBoxF::InputBox::LumarTransfer, "", "", "");
    MsgBoxF::explainInput(foal ? TxtF::getMsg("RanchTransfer_SendFoal", {BreedF::gBHO_Name[BreedF::gSelectNewHorseArrNo],
                                                                          gTransferBornHorseCoin})
                               : TxtF::getMsg("RanchTransfer_SendHorse", {gRanchName[gRanchSelect], gTransferHorseCredits}));
    // `foal` is captured by value because the callback can run after this function has returned.
    MsgBoxF::whenConfirmed([foal] { confirmTransfer(foal ? PrepareTransferBornHorse : PrepareTransferHorse); });
}

void PrepareTransferHorse() { transfer(gCredits >= gTransferHorseCredits, MsgBoxF::NoCredits, "B03"); }
void PrepareTransferBornHorse() { transfer(gCoin >= gTransferBornHorseCoin, MsgBoxF::NoCoin, "C09"); }

// An empty receiver gets the message without a name.
void transferFinished(const std::string& receiver) {
    MsgBoxF::CloseInputBox();
    if (receiver.empty()) MsgBoxF::notice("RanchTransfer_Finish");
    else MsgBoxF::notice("RanchTransfer_Finish2", {receiver});
}

}  // namespace RanchF
