// The selected race event: its time, its rewards, its rules.
#include "records/race_events.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/reply.h"
#include "records/record.h"
#include "screen/dialogs.h"
#include "screen/widgets/item.h"
#include "shop/contents.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/records.h"
#include "state/region.h"
#include "store/store.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <algorithm>
#include <utility>

using namespace PubF;

namespace RecordF {

constexpr std::string_view ranksKey = "Ranks";  // by event, the rank now and the one before

// Runs once for each change of player: the exchange notes the new one while comparing with the
// old. For the same player the ranks in memory stay, as they may be newer.
void restoreRanks() {
    static std::int64_t player = 0;             // whose they are
    if (std::exchange(player, gUserID) == gUserID) return;
    const Fields kept = getData2(SaveDataF::getKey(ranksKey), gSep);
    for (int event = 1; event <= gNoofRaceEvents; ++event) {
        // Two fields for each event, counted from 0: event 3 has its rank in field 4 and the one
        // before in field 5. saveRanks() has to write them in this order.
        gRaceEvents_RankNo[event] = ArrayInt(kept, 2 * event - 2);
        gRaceEvents_OldRankNo[event] = ArrayInt(kept, 2 * event - 1);
    }
}

void saveRanks() {
    RecordWriter ranks;
    for (int event = 1; event <= gNoofRaceEvents; ++event)
        ranks.field(gRaceEvents_RankNo[event]).field(gRaceEvents_OldRankNo[event]);
    // An unchanged record isn't stored again, so a reply without news causes no saving.
    if (ranks.record == SaveDataF::getKey(ranksKey)) return;
    SaveDataF::SaveKey(ranksKey, ranks.record);
    SaveDataF::gNeedSaveData = true;
}

// Row 0 is a placeholder, so a rank is its own index. All rows are made before the string is read,
// and ranks that no group mentions keep an empty reward.
void Push_GiftList(int ranks) {
    tables::clear(rewards);
    tables::pushPlaceholder(rewards);
    for (int rank = 1; rank <= ranks; ++rank) tables::push(rewards);
    // From rank, to rank, then what each of these gets.
    constexpr std::size_t range = 2, group = range + std::size(rewards);
    // Each group has 7 fields: from, to and the 5 reward columns. A group for ranks 4 to 10 fills
    // rows 4 to 8 when just 8 ranks are wanted.
    const Fields fields = getData2(gRaceEvents_GiftList[gSelectEventNo], "/");
    for (std::size_t at = 0; at < fields.size(); at += group) {
        const int from = toInt(fields[at]), to = std::min(ArrayInt(fields, std::int64_t(at) + 1), ranks);
        // An empty or zero start marks no group.
        if (from == 0) continue;
        for (int rank = std::max(from, 1); rank <= to; ++rank) tables::read(rewards, rank, fields, at + range);
    }
}

void Draw_GiftList(int rank, int left, int top) {
    // Callers may pass 0 for no rank, or a rank beyond the list; both draw nothing.
    if (rank < 1 || rank >= tables::size(rewards)) return;
    const auto contents =
        contentsOf({{creditsItem, gRecordGift_Credits[rank]}, {coinItem, gRecordGift_Coin[rank]}}, gRecordGift_ItemStr[rank]);
    drawContents(contents, left, top, 600);
}

// Dates are compared as text here and below, which needs a format that sorts in order of time.
bool raceEventsKnown() { return !gRaceEvents_RefreshTime.empty() && gRaceEvents_RefreshTime >= DateToStr(localNow()); }

void Draw_RecordEventPeriod() {
    const int event = gSelectEventNo;
    if (event < 1 || event > gNoofRaceEvents) return;
    const std::string &start = gRaceEvents_StartDate[event], &end = gRaceEvents_EndDate[event],
                      &next = gRaceEvents_NextStartDate[event];
    const std::string now = DateToStr(localNow());
    const auto upToMinutes = [](const std::string& date) { return Left(date, 16); };
    std::string text;
    // An event without an end counts as over, so this case has to come before the look at its
    // start.
    if (end.empty() || end < now) {
        text = TxtF::Race_NextStart + " : " + (next.empty() ? TxtF::Race_ChampComeSoon : upToMinutes(next));
    } else if (start > now) {
        text = TxtF::Race_Start + " : " + upToMinutes(start);
    } else {
        text = TxtF::Race_End + " : " + TimeStrFromSec(end);
    }
    Draw2F::DrawTex1(Texbar_timer, 340, 105, 320, 82);    // two make one long bar
    Draw2F::DrawTex1(Texbar_timer, 140, 105, 350, 82);
    Draw2F::drawFitted(text, 250, 124, 390, 34, {0.8f}, {1, 1, 1, 1}, Draw2F::MiddleLeft);
}

void Record_Help() {
    struct Rules {
        int event;
        std::string_view key, more = {};
    };
    constexpr Rules rules[] = {
        {1, "Record_Help5"},   {2, "Record_Help1"},   {3, "Record_Help1"},  {4, "Record_Help1"},
        {5, "Record_Help2", "Record_Help3"},          {6, "Record_Help10"}, {7, "Record_Help2"},
        {8, "Record_Help2", "Record_Help4"},          {9, "Record_Help9"},  {10, "Record_Help11"},
        {13, "Record_Help12"}, {19, "Record_Help8"},  {20, "Record_Help5"}, {21, "Record_Help6"},
        {22, "Record_Help7"},
    };
    // An event without rules in the table opens no box.
    const auto found = std::ranges::find(rules, gSelectEventNo, &Rules::event);
    if (found == std::end(rules)) return;
    std::string text = TxtF::getMsg(found->key);
    if (!found->more.empty()) text += "\n" + TxtF::getMsg(found->more);
    MsgBoxF::Start_MsgBox(text, MsgBoxF::MsgBox::Notice);
}

}  // namespace RecordF

namespace NetProcessF {

int rankingEnd(int first) { return rowsEnd(first, 2); }

// Both ends are exclusive. An event without dates isn't running, as an empty end sorts before now.
bool RaceStarted(int lEventNo) {
    const std::string now = DateToStr(localNow());
    return RecordF::gRaceEvents_EndDate[lEventNo] > now && RecordF::gRaceEvents_StartDate[lEventNo] < now;
}

int FillAllRanking(int lNo) {
    using namespace RecordF;
    // Copied before the clearing: an event that the reply leaves out ends with rank 0, and the
    // others need their former rank for comparison.
    const PerRaceEvent<int> before = gRaceEvents_RankNo;
    gRaceEvents_RankNo.clear();
    gRaceEvents_Register.clear();
    ReplyReader in{lNo + 1};
    for (int row = rowsAt(lNo); row > 0; --row) {
        int event, rank;
        in.read(event, rank);
        // Skipped after both numbers are read, so the reader already stands at the next row.
        if (event < 1 || event > gNoofRaceEvents) continue;
        gRaceEvents_RankNo[event] = rank;
        // The old rank moves only with a change. After 7 and then 4 it is 7, and a further reply
        // with 4 leaves it so; the panel goes on showing the rise.
        if (rank != before[event]) gRaceEvents_OldRankNo[event] = before[event];
    }
    saveRanks();
    gRegKingHorse = false;

    // The level and the wins are settled first. The last loop fills just what is still empty, so
    // these states win over "not running".
    for (int event : {1, 2, 3}) {
        if (gUserChampLevel != 0) gRaceEvents_Register[event] = "5";
    }
    for (int event : {4, 5, 8, 20, 21}) {
        if (gUserChampLevel == 0 && gUserFirst <= 9) gRaceEvents_Register[event] = "4";
    }
    // The order decides: missing membership comes before not running, and that before not entered.
    // What is still empty at the end means entered and running.
    for (int event = 1; event <= gNoofRaceEvents; ++event) {
        std::string& state = gRaceEvents_Register[event];
        if (!state.empty()) continue;
        if ((event == 6 || event == 7) && gGRPID == 0) state = "6";
        else if (!RaceStarted(event)) state = "0";
        else if (event == 19) state = "1";
        else if (gRaceEvents_RankNo[event] == 0) state = "3";
    }
    // Where the reader stopped, behind the last row.
    return in.at;
}

}  // namespace NetProcessF
