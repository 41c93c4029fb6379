// The ranch: its list, and the Lumars who leave it.
#include "net/reply_records.h"
#include "ranch/ranch.h"
#include "screen/scenes.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"

using namespace PubF;
using namespace RanchF;

namespace NetProcessF {
namespace {

// The list.

void RanchList(RecordWriter& own) { own.field(gRanchListLastNo).field(gUserTCPRecLen); }

// The list arrives in pages. Each reply adds its rows and asks for the next page until the mark
// comes back as 0; then the list is sorted, filtered and shown.
bool Result_RanchList() {
    constexpr int count = 2;
    const auto next = nextPage(count, 3, gRanchListLastNo);
    // Checked before anything is changed, so a reply that doesn't hold what it should leaves the
    // old list as it was.
    if (!next || !replyHolds(rowsEnd(count, tables::recordFields(ranchLumars), 1))) return false;
    // Only the first page clears the list; the later ones add to it.
    if (gRanchListLastNo == 0) ClearRanchList();
    ReplyReader in;
    in.read(gURG_RanchHorse, gURG_NewHorse).skip(2);
    for (const int row : in.rows(ranchLumars, rowsAt(count))) completeRanchRow(row, false);
    // RanchList sends this mark with the next C01.
    gRanchListLastNo = *next;
    if (*next > 0) {
        chain("C01");
        return true;
    }
    // Set after the last page alone, so that PrepareRanchList never takes half a list for a whole
    // one.
    gRanchListConnected = true;
    // Before the filter, which selects by place in the sorted order.
    SortRanchList();
    FillerFunc(1);
    LoadingBoxF::GoScene("Ranch");
    return true;
}

// What she is good for, as the shop names it; "" for what it doesn't sell.
std::string kindOf(int row) {
    using namespace TxtF;
    const std::string* const kinds[][3] = {{&Shop_3Star_Run, &Shop_3Star_Born1, &Shop_3Star_Born2},
                                           {&Shop_4Star_Run, &Shop_4Star_Born1, &Shop_4Star_Born2},
                                           {&Shop_5Star_Run, &Shop_5Star_Born1, &Shop_5Star_Born2},
                                           {&Shop_6Star_Run, &Shop_6Star_Born1, &Shop_6Star_Born2}};
    const int grade = gRanchGrade[row], role = gRanchBorn[row];
    // The test keeps both indexes within the array: grades 3 to 6 become 0 to 3, and the role is 0
    // to 2. Grade 5 with role 2 gives Shop_5Star_Born2.
    return grade < 3 || grade > 6 || role < 0 || role > 2 ? std::string() : *kinds[grade - 3][role];
}

bool Result_RanchNewHorseList() {
    if (!replyHolds(rowsEnd(1, ranchLumars))) return false;
    ReplyReader in;
    in.read(gURG_RanchHorse);
    const int count = rowsAt(1);
    std::string arrivals;
    for (const int row : in.countedRows(ranchLumars)) {
        completeRanchRow(row, true);
        if (!arrivals.empty()) arrivals += '\r';
        arrivals += " - " + gRanchName[row];
        if (const std::string kind = kindOf(row); !kind.empty()) {
            arrivals += TxtF::gCBlue + "   (" + kind + ")" + TxtF::gCDefault;
        }
    }
    // Done even when the reply brings nobody, before the early return.
    gURG_NewHorse = 0;
    if (count == 0) return true;
    SortRanchList();
    // completeRanchRow has made the arrivals visible, so the switches must be applied to them.
    // This also moves the selection to the first who shows.
    FillerFunc(1);
    notice("Ranch_NewHorseAdd", {count, arrivals});
    return true;
}

// What becomes of one Lumar: the one selected when the request was built.
std::int64_t sentLumar = 0;

void sendSelected(RecordWriter& own) {
    // Kept until the reply, since the player may select another Lumar meanwhile. removeSent then
    // takes away the one who was sent.
    sentLumar = gRanchSelect > 0 ? gRanchID[gRanchSelect] : 0;
    own.field(sentLumar);
}
// If she is no longer in the list, ranchRow gives 0 and DeleteRanchList does nothing.
void removeSent() { DeleteRanchList(ranchRow(sentLumar)); }

void RanchTransfer(RecordWriter& own) {
    own.field(gTransferToUserID);
    sendSelected(own);
}

bool Result_RanchTransfer() {
    if (!replyHolds(3, {0})) return false;
    std::string receiver;
    // The new count is read and her row removed in the same reply. The two stay equal, and
    // PrepareRanchList needn't load the list again.
    ReplyReader().read(gCredits, gURG_RanchHorse).text(receiver);
    removeSent();
    transferFinished(receiver);
    return true;
}

bool Result_RanchRetire() {
    if (!replyHolds(2, {1})) return false;
    ReplyReader().read(gURG_RanchHorse, gCredits);
    removeSent();
    return true;
}

void RanchToRace(RecordWriter& own) {
    sendSelected(own);
    own.text(gInputHorseName);
}

bool Result_RanchToRace() {
    // Four fields come first, so the record of the horse starts at index 4. The reply must be long
    // enough for both.
    constexpr int horse = 4;
    if (!replyHolds(horse + MainScrF::horseRecordFields)) return false;
    int missionValue;
    ReplyReader().read(gNewUser, gURG_Horse, gURG_RanchHorse, missionValue);
    add(gUserEventValueGet, missionValue);
    ChangeHorseInfo(horse, 1, 0);
    removeSent();
    // While gNewUser isn't 0 the notice is left out.
    if (gNewUser == 0) notice("Ranch_HorseToRaceFinish");
    return true;
}

void RanchCombine(RecordWriter& own) {
    // Slot 1 is the one who stays, 2 to 5 those she takes, as PrepareCombineHorse filled them.
    for (int slot = 1; slot <= 5; ++slot) own.field(gRanchCombineURRNo[slot]);
}

bool Result_RanchCombine() {
    if (!replyHolds(5, {0})) return false;
    // By id, with the row looked up each time, because every deletion can change the rows. It can
    // also move the selection, so she is selected again afterwards.
    for (int slot = 2; slot <= 5; ++slot) DeleteRanchList(ranchRow(gRanchCombineURRNo[slot]));
    selectLumar(gRanchCombineURRNo[1]);
    ReplyReader in;
    in.read(gCoin, gURG_RanchHorse);
    // Her new values go straight into her row. If she isn't in the list, row is 0 and they are
    // left unread.
    if (const int row = gRanchSelect) {
        in.read(gRanchGrade[row], gRanchSkill[row], gRanchNotTransfer[row]);
        // Counts her as new, which puts her at the front once the key is renewed and the list
        // sorted.
        gRanchNew[row] = 0;
        renewSortKey(row);
        SortRanchList();
    }
    notice("RanchMix_Success");
    return true;
}

void RanchTransferOversea(RecordWriter& own) {
    own.field(gSelectTransferToRegion);
    sendSelected(own);
}

// The region that she was sent to, named in a notice.
void tellRegion(std::string_view key) { notice(key, {TxtF::Map_Region[gSelectTransferToRegion]}); }

bool Result_RanchTransferOversea() {
    if (!replyHolds(2, {0})) return false;
    ReplyReader().read(gGold, gURG_RanchHorse);
    removeSent();
    tellRegion("RanchTransfer_OverseaSuccess");
    return true;
}

bool Result_RanchTransferOpen() {
    if (!replyHolds(1, {0})) return false;
    ReplyReader().read(gGold);
    // The reply brings just the gold, so the permission itself is noted here.
    gUSR_TransferHorse = 1;
    notice("RanchTransferOpen_Success");
    return true;
}

// Found by the code that the server refuses with. Code 4 needs the name of the player's region,
// which has to be looked up at that moment, so it has a function instead of a key.
constexpr Refusal notTransferred[] = {
    {"3", "RanchTransfer_Block"},
    {"4", "", {}, [] { notice("RanchTransfer_NotOpenRanch", {TxtF::Map_Region[gUserRegion]}); }},
    {"5", "RanchTransfer_UserNotFound"},
    {"6", "RanchTransfer_Full"},
    {"8", "RanchTransfer_FirstHorseCannot"},
    {"9", "RanchTransfer_NotTransferOpen", {&gUSR_TransferHorse}},
};
// Code 3 offers more space, just as HorseToRaceProcess does when it finds the stable full before
// asking.
constexpr Refusal staysOnRanch[] = {
    {"3", "", {&gURG_Horse, &gURG_MaxHorse}, [] { RanchAddSpaceF::moreSpace("Horse_SpaceFull"); }},
    {"20", "InputName_InputEnglish"},
    {"100", "InputName_InvalidWord"},
};
constexpr Refusal staysInRegion[] = {
    {"1", "", {}, [] { tellRegion("RanchTransfer_UserHavenotRanch"); }},
    {"2", "", {}, [] { tellRegion("RanchTransfer_RegionFull"); }},
};

using enum Server;
using enum Number;

// Each row ties a code raised elsewhere to the function that writes the request, the one that
// reads the reply and, where there are any, its refusals. nullptr stands where a request adds no
// fields of its own.
constexpr Transaction rows[] = {
    {"B03", Ranch, Resent, "fvldupkn**", RanchTransfer, Result_RanchTransfer, notTransferred},
    {"B04", Ranch, Resent, "fvfldfupkn*", sendSelected, Result_RanchRetire},
    {"B08", Ranch, Resent, "fvldufpkn**", RanchToRace, Result_RanchToRace, staysOnRanch},
    {"B09", Ranch, Resent, "vfldupkn+", RanchCombine, Result_RanchCombine},
    {"B17", Ranch, Resent, "vldupkn**", RanchTransferOversea, Result_RanchTransferOversea, staysInRegion},
    {"B18", Ranch, Resent, "vldupkn", nullptr, Result_RanchTransferOpen},
    {"C01", Ranch, None, "vldufpk**", RanchList, Result_RanchList},
    {"C02", Ranch, None, "vldufpk", nullptr, Result_RanchNewHorseList},
};

}  // namespace

// A const object is private to its source file unless declared extern. constinit makes sure that
// it is ready before any start-up code runs.
extern constinit const Family ranchTransactions{rows};

}  // namespace NetProcessF
