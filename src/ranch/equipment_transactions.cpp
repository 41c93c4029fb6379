// Equipment: levels and colours.
#include "net/process.h"
#include "net/reply_records.h"
#include "ranch/equipment.h"
#include "screen/dialogs.h"
#include "shop/panels.h"
#include "stable/list.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/prices.h"
#include "state/roster.h"

using namespace PubF;

namespace MainScrF {

// Asks before a paid upgrade or recolouring, sends the request and stores the result. The Prepare
// functions check the chosen piece, then askFor stops if no Lumar is selected or the credits are
// too few, and raises the code once the player agrees. The piece and colours are read from their
// globals when the request is written, so they must stay set until then. Replies go to the row
// from sentRow(), not to the current selection.
static void askFor(std::string_view code, std::string_view question, int credits) {
    if (gSelectHorseNo < 1) return;
    if (gCredits < credits) return MsgBoxF::NoCredits();
    // The function kept by the dialog copies just the view, so code must point to text that lasts.
    // Both callers pass a string literal.
    MsgBoxF::ask(TxtF::getMsg(question, {gHORName[gSelectHorseNo], credits}), [code] { NetProcessF::raise(code); });
}

void PrepareItemUpgrade() {
    if (gChangeItem >= 1 && gChangeItem <= 4) askFor("I01", "Item_ConfirmUpgrade", gChangeItemCredits);
}

void PrepareItemChangeColor() {
    if (gSelectChangeColorItem > 0) askFor("I02", "Item_ConfirmColor", gItemChangeColorCredits);
}

}  // namespace MainScrF

namespace NetProcessF {
namespace {

void ItemUpgrade(RecordWriter& own) {
    sendLumar(own);
    own.field(MainScrF::gChangeItem);
}

bool Result_ItemUpgrade() {
    const int row = sentRow();
    if (!replyHolds(8, {0, 1}) || row == 0) return false;
    int missionValue;
    // All four levels come back, at indices 2 to 5, though one piece was upgraded.
    ReplyReader()
        .read(gCredits, gCoin, gHORItemLevel1[row], gHORItemLevel2[row], gHORItemLevel3[row], gHORItemLevel4[row])
        .read(gNewUser, missionValue);
    // Added to the total, while the other numbers of the reply replace what was stored.
    add(gUserEventValueGet, missionValue);
    // With 0, PrepareItemUpgrade does nothing until a piece is chosen again.
    MainScrF::gChangeItem = 0;
    if (!HorseListF::gShowHorseList) notice("Item_UpgradeFinish");
    return true;
}

// Piece 3 picks levels[2], which is gHORItemLevel3. The level from the details is stored first and
// then picks the text: 10 gives "Item_UpgradeMax", 7 gives "Item_UpgradeFull".
void noHigherLevel() {
    constexpr int highest = 10;
    List<int>* const levels[] = {&gHORItemLevel1, &gHORItemLevel2, &gHORItemLevel3, &gHORItemLevel4};
    const int piece = MainScrF::gChangeItem, row = sentRow();
    if (piece < 1 || piece > 4 || row == 0) return;
    int& level = (*levels[piece - 1])[row];
    readDetails(level);
    notice(level == highest ? "Item_UpgradeMax" : "Item_UpgradeFull");
}

void ItemChangeColor(RecordWriter& own) {
    sendLumar(own);
    own.field(MainScrF::gSelectChangeColorItem).field(MainScrF::gSelectChangeColor1).field(MainScrF::gSelectChangeColor2);
}

bool Result_ItemChangeColor() {
    const int row = sentRow();
    if (!replyHolds(7, {0}) || row == 0) return false;
    ReplyReader()
        .read(gCredits, gHORHBColor[row], gHORHEColor1[row], gHORHEColor2[row], gHORHFColor1[row], gHORHFColor2[row])
        .read(gHORHGColor1[row]);
    notice("Item_ChangeColorFinish");
    return true;
}

constexpr Refusal notUpgraded[] = {
    {"1", "", {&gCredits}, MsgBoxF::NoCredits},
    {"2", "", {&gCoin}, MsgBoxF::NoCoin},
    {"3", "", {}, noHigherLevel},
};
constexpr Refusal notRecoloured[] = {{"1", "", {&gCredits}, MsgBoxF::NoCredits}};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"I01", Game, Resent, "fvldupk**n", ItemUpgrade, Result_ItemUpgrade, notUpgraded},
    {"I02", Game, Resent, "vlfdupk+n", ItemChangeColor, Result_ItemChangeColor, notRecoloured},
};

}  // namespace

extern constinit const Family equipmentTransactions{rows};

}  // namespace NetProcessF
