// Breeding: the stud farm, its foals and pedigrees, and the Lumars who leave the stable for it.
#include "net/reply_records.h"
#include "ranch/breeding.h"
#include "ranch/leaving.h"
#include "ranch/pedigree.h"
#include "ranch/ranch.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/roster.h"

using namespace PubF;
using namespace BreedF;

namespace NetProcessF {

// Requests and replies for the stud farm, for retiring Lumars and for more space. The table at the
// end ties a code to the function that writes its fields, the one that reads its reply and its
// refusals. The readers check the reply with replyHolds before they store anything, and return
// false if it fails. Many replies don't say which foal they are about, so the selection must still
// point to the row that was sent. Foal records go through ChangeBornHorseInfo: lAdd passes row 0
// on, a positive lArrayID passes that row, neither just skips the record, and the result is the
// index after it.
int ChangeBornHorseInfo(int lNo, int lAdd, int lArrayID) {
    if (lAdd || lArrayID > 0) readFoalRecord(gArr, lNo, lAdd ? 0 : lArrayID);
    return lNo + foalRecordFields;
}

namespace {

// The list.

void BornHorseList(RecordWriter& own) { own.field(gBornHorseListLastNo).field(gUserTCPRecLen).field(gBornNewHorseOnly); }

// Takes one page. Index 0 has the total, index 1 the number of rows, and the foals start at 3.
// While *next is positive, C03 is chained for the page after it; then the list counts as connected
// and the scene opens.
bool Result_BornHorseList() {
    constexpr int count = 1, foals = 3;
    const auto next = nextPage(count, 2, gBornHorseListLastNo);
    if (!next || !replyHolds(rowsEnd(count, foalRecordFields, 1))) return false;
    // Asked for with 0, this is the first page, so old rows go. On a later page that would drop
    // the foals just loaded, and before the checks above a malformed reply would cost the player
    // the old list.
    if (gBornHorseListLastNo == 0) ClearBornHorseList();
    gBornHorse = ArrayInt(gArr, 0);
    // The result of one call is the start of the next record: two rows are read at 3 and at 3 +
    // foalRecordFields.
    for (int row = rowsAt(count), at = foals; row > 0; --row) at = ChangeBornHorseInfo(at, 1, 0);
    gBornHorseListLastNo = *next;
    if (*next > 0) {
        chain("C03");
        return true;
    }
    gBornHorseListConnected = true;
    gNewBornHorse = 0;
    LoadingBoxF::GoScene("Breed");
    return true;
}

// Breeding.

void BornHorseProcess(RecordWriter& own) {
    own.field(gBHO_ID[gSelectFHorseArrNo]).field(gBHO_ID[gSelectMHorseArrNo]).field(BreedInfoF::gBreedInfo_UseItem);
}

bool Result_BornHorseProcess() {
    constexpr int foal = 3;
    if (!replyHolds(foal + foalRecordFields, {0, 1})) return false;
    ReplyReader().read(gCoin, gUserFood[8], gBornHorse);
    // The reply brings no new birth counts for the parents, so they are raised here, in the rows
    // that the request named.
    add(gBHO_NoofBorn[gSelectFHorseArrNo], 1);
    add(gBHO_NoofBorn[gSelectMHorseArrNo], 1);
    ChangeBornHorseInfo(foal, 1, 0);
    // Right only after the foal has been appended: if the list then has size 5, she is row 4.
    // UpdateSelectHorseArrNo follows, so that it runs with the new selection.
    gSelectNewHorseArrNo = gBHO_ID.size() - 1;
    UpdateSelectHorseArrNo();
    gShowBornNewHorseList = true;
    gShowBornFHorseList = gShowBornMHorseList = false;
    gNewScollGoBottom = gBreedAnimationStart = BreedInfoF::gCloseBreedInfo = true;
    return true;
}

// The refusal tells how many births the row has had and how many it may have. Both go into the
// list before the notice, which shows the stored maximum.
void usedUp(int row) {
    readDetails(gBHO_NoofBorn[row], gBHO_NoofMaxBorn[row]);
    notice("Breed_OverNoofBorn", {gBHO_Name[row], gBHO_NoofMaxBorn[row]});
}
// An empty text key leaves the message to the function at the end of the entry. Codes 6 and 7 name
// the parents in the reverse of the order in which BornHorseProcess sends them.
constexpr Refusal noFoal[] = {
    {"3", "", {&gBornHorse, &gMaxBornHorse}, [] { offerFoalSpace("Breed_FullAddSpace"); }},
    {"6", "", {}, [] { usedUp(gSelectMHorseArrNo); }},
    {"7", "", {}, [] { usedUp(gSelectFHorseArrNo); }},
    {"8", "", {&gCoin}, [] { notice("User_NoBreedCoin", {gCoin}); }},
    {"9", "User_NoFood8", {&gUserFood[8]}},
    {"10", "Breed_SecondBreedNotOpen"},
};

void RanchBornRetire(RecordWriter& own) { own.field(gBHO_ID[gSelectHorseNo]); }

// Deletes by the current selection, since the reply holds just a count and the credits. If
// gSelectHorseNo moved between request and reply, another foal would vanish from the list.
bool Result_RanchBornRetire() {
    if (!replyHolds(2, {1})) return false;
    ReplyReader().read(gBornHorse, gCredits);
    DeleteBornHorseList(gSelectHorseNo);
    return true;
}

bool Result_RanchAddBornSpace() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gGold, gMaxBornHorse);
    notice("Breed_AddSpaceFinish", {gMaxBornHorse});
    return true;
}
constexpr Refusal noFoalSpace[] = {
    {"1", "", {&gGold}, MsgBoxF::NoGold},
    {"2", "Breed_SpaceFull", {&gMaxBornHorse}},
};

void BornHorseAddMaxBorn(RecordWriter& own) { own.field(gBHO_ID[gSelectAddMaxBornArrNo]); }

bool Result_BornHorseAddMaxBorn() {
    if (!replyHolds(2, {0})) return false;
    // A reference into the list, so that reading the reply updates the row itself and the notice
    // shows the stored value.
    int& most = gBHO_NoofMaxBorn[gSelectAddMaxBornArrNo];
    ReplyReader().read(gGold, most);
    notice("Born_NoofMaxBornFinish", {most});
    return true;
}

// Serves both refusals of C07, which differ in their text alone. The maximum in the details
// replaces the one in the list before it is shown.
void noMoreBirths(std::string_view key) {
    int& most = gBHO_NoofMaxBorn[gSelectAddMaxBornArrNo];
    readDetails(most);
    notice(key, {most});
}
constexpr Refusal birthsStay[] = {
    {"1", "", {}, [] { noMoreBirths("Born_FatherNoofMaxBorn"); }},
    {"2", "", {}, [] { noMoreBirths("Born_MotherNoofMaxBorn"); }},
};

// Foals.

void sendFoal(RecordWriter& own) { own.field(gBHO_ID[gSelectNewHorseArrNo]); }
// Stores the date at this index for the selected foal. The reply to C08 and refusal 2 of C06 both
// have it at index 1.
void readStartDate(int field) {
    gBHO_StartDate[gSelectNewHorseArrNo] = ReplyReader{field}.date(ReplyReader::NoDate::BelowOne);
}

void BornHorseToRace(RecordWriter& own) {
    own.field(gSelectRegion);
    sendFoal(own);
}

// Index 0 is the number of Lumars in the stable and index 1 the number of foals. If the foal goes
// to the player's own region, her new record must follow from index 2 and she joins the stable's
// list at once. For another region neither the record nor gURG_Horse is touched, but she leaves
// the breeding list all the same.
bool Result_BornHorseToRace() {
    constexpr int horse = 2;
    const bool here = gSelectRegion == gUserRegion;
    if (!replyHolds(here ? horse + MainScrF::horseRecordFields : horse)) return false;
    gBornHorse = ArrayInt(gArr, 1);
    if (here) {
        gURG_Horse = ArrayInt(gArr, 0);
        ChangeHorseInfo(horse, 1, 0);
    }
    DeleteBornHorseList(gSelectNewHorseArrNo);
    gShowSelectRegion = false;
    notice("Ranch_HorseToRaceFinish");
    return true;
}

// Refusal 2 stores the start date before its notice, so the list is up to date even though the
// foal stays.
constexpr Refusal foalStays[] = {
    {"1", "", {}, [] { notice("RanchTransfer_UserHavenotRanch", {TxtF::Map_Region[gSelectRegion]}); }},
    {"2", "", {}, [] { readStartDate(1); notice("Born_HorseToRaceYear2", {gSpeedUpAgeCoin}); }},
    {"3", "", {&gURG_Horse, &gURG_MaxHorse}, [] { notice("Born_OverMaxHorse", {gURG_MaxHorse}); }},
};

bool Result_BornHorseSpeedUpAge() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gCoin);
    readStartDate(1);
    notice("Born_BornHorseSpeedUpAgeFinish");
    return true;
}

void BornHorseTransfer(RecordWriter& own) {
    own.field(RanchF::gTransferToUserID);
    sendFoal(own);
}

bool Result_BornHorseTransfer() {
    if (!replyHolds(3, {0})) return false;
    std::string receiver;
    // The request held just the receiver's id; the name for the closing message comes from index 2
    // of the reply.
    ReplyReader().read(gCoin, gBornHorse).text(receiver);
    DeleteBornHorseList(gSelectNewHorseArrNo);
    RanchF::transferFinished(receiver);
    return true;
}

constexpr Refusal notTransferred[] = {
    {"3", "RanchTransfer_Block"},
    {"5", "RanchTransfer_UserNotFound"},
    {"6", "Breed_Transfer_Full"},
    {"7", "Breed_NewHorseTransfer"},
    {"9", "RanchTransfer_NotTransferOpen", {&gUSR_TransferHorse}},
};

// Pedigrees.

void RanchBreedInfo(RecordWriter& own) {
    using namespace BreedInfoF;
    // Both sides are sent whatever the type. For a foal, Start_BreedInfo has set the first side's
    // keys to 0 and the last field holds the foal's id; for the other types that last field is 0.
    own.field(gBreedInfo_Side1.FromHORID).field(gBreedInfo_Side2.FromHORID);
    own.field(gBreedInfo_Side1.FromHHCNo).field(gBreedInfo_Side2.FromHHCNo).field(gBreedInfo_FromBHOID);
}

bool Result_RanchBreedInfo() {
    if (!replyHolds(rowsEnd(0, BreedInfoF::pedigrees))) return false;
    // The rows must be in before pedigreesArrived, which repeats the lookup that failed before the
    // request was raised.
    ReplyReader().countedRows(BreedInfoF::pedigrees);
    BreedInfoF::pedigreesArrived();
    return true;
}

constexpr Refusal noPedigree[] = {{"1", "Breed_NotFound", {}, [] { BreedInfoF::gCloseBreedInfo = true; }}};

// Lumars who leave the stable.

bool Result_HorseRetire() {
    // Row 0 stands for no Lumar. Stopping here keeps the balances as they were and spares
    // removeLeaving a row that isn't hers.
    if (!replyHolds(3) || sentRow() == 0) return false;
    int cards;
    // cards serves the notice alone and may be 0, which shows none; the new balance is the field
    // after it.
    ReplyReader().read(gURG_Horse, cards, gUserFood[8]);
    removeLeaving();
    if (cards > 0) notice("HorseRetire_Return", {cards});
    return true;
}

bool Result_HorseToBorn() {
    constexpr int parent = 2;
    if (!replyHolds(parent + foalRecordFields) || sentRow() == 0) return false;
    ReplyReader().read(gURG_Horse, gBornHorse);
    // Until the breeding list is loaded to its end, her record is passed over and just the counts
    // change. A load that starts from 0 clears the list anyway.
    if (gBornHorseListConnected) ChangeBornHorseInfo(parent, 1, 0);
    // removeLeaving copies the name before it deletes the row, so the notice can still use it.
    notice("Horse_SendToBreedFinish", {removeLeaving()});
    return true;
}

constexpr Refusal notRetired[] = {{"1", "", {}, leavingIsEntered}};
constexpr Refusal notSentToStud[] = {
    {"1", "", {}, leavingIsEntered},
    {"2", "", {&gBornHorse, &gMaxBornHorse}, [] { offerFoalSpace("Breed_FullAddSpace"); }},
    {"3", "Breed_HorseToBornOnly"},
    {"4", "Breed_Win1G1ToRecover"},
    {"5", "Breed_CoinChamp"},
    {"6", "Breed_Win1G1ToBorn2"},
    {"8", "Breed_NoenoughSkill"},
};

bool Result_HorseAddSpace() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gGold, gURG_MaxHorse);
    notice("Horse_AddSpaceFinish", {gURG_MaxHorse});
    return true;
}
constexpr Refusal noSpace[] = {{"2", "Horse_SpaceFull", {&gURG_MaxHorse}}};

using enum Server;
using enum Number;

// B16 and H04 have no writer because they send no fields of their own. C08 needs nothing but the
// foal's id, so sendFoal, a helper of two other writers, serves it directly.
constexpr Transaction rows[] = {
    {"B12", Ranch, None, "vld+", RanchBreedInfo, Result_RanchBreedInfo, noPedigree},
    {"B14", Ranch, Resent, "ffvldupkn*", RanchBornRetire, Result_RanchBornRetire},
    {"B16", Ranch, Resent, "fvfldupkn", nullptr, Result_RanchAddBornSpace, noFoalSpace},
    {"C03", Ranch, None, "vldufpk+", BornHorseList, Result_BornHorseList},
    {"C04", Ranch, Resent, "fvldupkn+", BornHorseProcess, Result_BornHorseProcess, noFoal},
    {"C06", Ranch, Resent, "fvldupkn+", BornHorseToRace, Result_BornHorseToRace, foalStays},
    {"C07", Ranch, Resent, "vldupkn*", BornHorseAddMaxBorn, Result_BornHorseAddMaxBorn, birthsStay},
    {"C08", Ranch, Resent, "vldupkn*", sendFoal, Result_BornHorseSpeedUpAge},
    {"C09", Ranch, Resent, "fvldupkn+", BornHorseTransfer, Result_BornHorseTransfer, notTransferred},
    {"H03", Care, Resent, "vldfupkn*", sendLumar, Result_HorseRetire, notRetired},
    {"H04", Care, Resent, "fvfldupkn", nullptr, Result_HorseAddSpace, noSpace},
    {"H07", Care, Resent, "fvldupkn*", sendLumar, Result_HorseToBorn, notSentToStud},
};

}  // namespace

// constinit has the object initialised at compile time, so code that runs during start-up can't
// meet it half built.
extern constinit const Family breedingTransactions{rows};

}  // namespace NetProcessF
