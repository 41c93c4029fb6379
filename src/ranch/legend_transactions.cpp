// The legends' list, and a new one among them.
#include "net/reply_records.h"
#include "ranch/leaving.h"
#include "ranch/legend.h"
#include "screen/scenes.h"
#include "state/account.h"
#include "state/prices.h"
#include "state/region.h"
#include "state/roster.h"

using namespace PubF;
using namespace LegHorseF;

namespace NetProcessF {
namespace {

// Loads the legends page by page, and makes a Lumar of the stable one of them. C05 sends the
// number reached so far; its reader appends the rows and chains C05 until no further number comes,
// then opens the scene. H10 brings a single record, which is appended and selected before the
// Lumar leaves the stable.
void RanchLegendList(RecordWriter& own) { own.field(gLegHorseListLastNo).field(gUserTCPRecLen); }

bool Result_RanchLegendList() {
    constexpr int count = 1;
    const auto next = nextPage(count, 2, gLegHorseListLastNo);
    if (!next || !replyHolds(rowsEnd(count, tables::recordFields(legends), 1))) return false;
    if (gLegHorseListLastNo == 0) ClearLegHorseList();
    ReplyReader in;
    // Skips the row count and the next number, at indices 1 and 2, which are already evaluated.
    in.read(gNoofLegHorse).skip(2).rows(legends, rowsAt(count));
    // Must follow ClearLegHorseList, which sets it to 0; otherwise the first page would be asked
    // for again.
    gLegHorseListLastNo = *next;
    if (*next > 0) {
        chain("C05");
        return true;
    }
    gLegHorseListConnected = true;
    LoadingBoxF::GoScene("LegHorse");
    return true;
}

bool Result_HorseToLegend() {
    constexpr int legend = 3;
    if (!replyHolds(legend + tables::recordFields(legends), {0}) || sentRow() == 0) return false;
    ReplyReader in;
    in.read(gCoin, gURG_Horse, gNoofLegHorse);
    // Leaves the new legend selected. If the list wasn't connected, PrepareLegHorseList clears
    // both and loads it in full.
    for (const int added : in.rows(legends, 1)) gLegHorseSelect = added;
    notice("Horse_ConfirmRetireLegend_Finish", {removeLeaving()});
    return true;
}

constexpr Refusal noLegend[] = {
    {"1", "", {}, leavingIsEntered},
    {"3", "", {}, [] { notice("Horse_ConfirmRetireLegend_Error", {gHORName[sentRow()]}); }},
    {"5", "Breed_CoinChamp"},
    {"8", "Breed_NoenoughSkill"},
};

using enum Server;
using enum Number;

constexpr Transaction rows[] = {
    {"C05", Ranch, None, "vldupk**", RanchLegendList, Result_RanchLegendList},
    {"H10", Care, Resent, "vlfdupkn*", sendLumar, Result_HorseToLegend, noLegend},
};

}  // namespace

extern constinit const Family legendTransactions{rows};

}  // namespace NetProcessF
