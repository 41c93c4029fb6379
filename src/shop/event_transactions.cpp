// Missions, timed events, banners and the daily gift.
#include "net/reply_records.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/offers.h"
#include "state/region.h"
#include "state/slot.h"

#include <algorithm>

using namespace PubF;

namespace NetProcessF {
namespace {

// Turns the replies about missions, events, banners and the daily gift into the global tables that
// the panels draw, and writes the requests that claim gifts. U09 loads the plan, the events and
// the banners and marks the player's progress as due for a new fetch. U22 then brings that
// progress and judges each mission by the type and target that U09 stored, so it depends on U09
// having come first. U13 and U21 claim a gift, update the balances and hand the gains to the
// effect display.
constexpr auto separator = "~";
constexpr int days = 7, dayItems = 5, choice = 5, banners = 10;
// These have to match what the readers below take from each row. An event, for example, has its
// slot, three numbers, two dates and nine more values, which makes 15.
constexpr int dayFields = 7, eventFields = 15, bannerFields = 6;
using enum MissionF::Type;
using enum MissionF::Finish;

// Without a plan the reply has just the plan number. With one it has the number, two dates and
// seven days of seven fields, 52 in all.
int giftPlanEnd(int first) { return fieldsEnd(first, ArrayInt(gArr, first) < 1 ? 1 : 3 + days * dayFields); }

// Adds the Lumars of a list to the plan's choice, as long as it has room.
void readChoice(std::string_view list) {
    const Fields parts = getData2(list, separator);
    // With three Lumars already in the choice, a list of four adds only two. A count of zero or
    // less adds none.
    const int count = std::min(ArrayInt(parts, 0), choice - gDPY_NoofHorse);
    for (int i = 0, at = 1; i < count; ++i, at += 5) {
        // Raised before use, so the slots count from 1, as the cards of the daily gift panel do.
        const int slot = ++gDPY_NoofHorse;
        gDPY_Horse_Name[slot] = ArrayText(parts, at);
        gDPY_Horse_Region[slot] = ArrayInt(parts, at + 1);
        gDPY_Horse_PicNo[slot] = ArrayInt(parts, at + 2);
        gDPY_Horse_Grade[slot] = ArrayInt(parts, at + 3);
        gDPY_Horse_GradePer[slot] = ArrayInt(parts, at + 4);
    }
}

void readGiftPlan(ReplyReader& in) {
    in.read(gDPY_No);
    // Set even when there is no plan: it says that the answer has come, and the panel waits for
    // that before it draws the gifts.
    gDPY_GetData = true;
    if (gDPY_No < 1) return;
    gDPY_StartDate = in.date(ReplyReader::NoDate::Minus9999);
    gDPY_EndDate = in.date(ReplyReader::NoDate::Minus9999);
    for (int day = 1; day <= days; ++day) {
        in.read(gDPY_Credits[day], gDPY_Coin[day], gDPY_ItemStr[day], gDPY_Horse5[day], gDPY_Horse5Str[day],
                gDPY_Horse6[day], gDPY_Horse6Str[day]);
        const Fields items = getData2(gDPY_ItemStr[day], separator);
        const int count = ArrayInt(items, 0);
        // A count outside the range empties the day instead of being cut: six items give 0, not 5.
        gDPY_NoofItem[day] = count >= 0 && count <= dayItems ? count : 0;
        for (int item = 1; item <= gDPY_NoofItem[day]; ++item) {
            // The first item is in parts 1 and 2, the second in parts 3 and 4.
            gDPY_ItemNo[item][day] = ArrayInt(items, 2 * item - 1);
            gDPY_ItemQty[item][day] = ArrayInt(items, 2 * item);
        }
    }
    gDPY_NoofHorse = 0;                      // the Lumars to choose from are those of the last day
    // This list goes first, so when both together are too long it is the second one that gets cut.
    readChoice(gDPY_Horse6Str[days]);
    readChoice(gDPY_Horse5Str[days]);
}

void readEvents(ReplyReader& in) {
    gEVT_No.clear();
    gEVT_Type.clear();
    // The sort keys are text. Slots that no row fills keep "999" and so come after a key such as
    // "012".
    gEVT_SortStr.fill("999");
    for (int row = rowsAt(in.at++); row > 0; --row) {
        int slot;
        in.read(slot);
        if (slot < 1 || slot > gUserNoofEvents) {
            // The slot number has been read already, so the other 14 fields are passed over to
            // bring the reader to the next row.
            in.skip(eventFields - 1);
            continue;
        }
        gEVT_No[slot] = slot;
        in.read(gEVT_EventNo[slot], gEVT_Sort[slot], gEVT_Type[slot]);
        // Both dates are read for every type, even where they are then dropped, or the fields
        // after them would be taken from the wrong place.
        const std::string start = in.date(), end = in.date();
        const bool timed = gEVT_Type[slot] == 4;
        gEVT_StartDate[slot] = timed ? start : "";
        gEVT_EndDate[slot] = timed ? end : "";
        in.read(gEVT_RaceCount[slot], gEVT_Reply[slot], gEVT_AccValue[slot], gEVT_ItemStr[slot], gEVT_Credits[slot],
                gEVT_Coin[slot], gEVT_5StarHorse[slot], gEVT_6StarHorse[slot], gEVT_HorseList[slot]);
        const int items = std::clamp(ArrayInt(getData2(gEVT_ItemStr[slot], separator), 0), 0, gNoofUserItem);
        // Each comparison adds 1 when that gift exists: two items with credits and coin make 4,
        // however large the amounts are.
        gEVT_NoofGift[slot] = items + (gEVT_Credits[slot] != 0) + (gEVT_Coin[slot] != 0) +
                              (gEVT_5StarHorse[slot] != 0) + (gEVT_6StarHorse[slot] != 0);
        gEVT_SortStr[slot] = leadingZeros(gEVT_Sort[slot], 3);
    }
    MissionF::SortMissionhList();
}

void readBanners(ReplyReader& in) {
    tables::clear(bannerColumns);
    gEVK_GetPicStatus.clear();
    gEVK_Tex.clear();
    const int rows = std::min(rowsAt(in.at++), banners);
    // The link stands once between the row count and the first row. It is the extra field that the
    // length check in Result_UserAllEvents allows for.
    in.read(gSysLink);
    for (int row = 1; row <= rows; ++row) {
        tables::push(bannerColumns);
        in.read(gEVK_Link[row]);
        gEVK_StartDate[row] = in.date(ReplyReader::NoDate::BelowOne);
        gEVK_EndDate[row] = in.date(ReplyReader::NoDate::BelowOne);
        in.read(gEVK_Type[row], gEVK_Sort[row], gEVK_Call[row]);
        gEVK_GetPicStatus[row] = 1;
    }
    gEVK_StartGetPic = true;
}

// When the stored events are no longer current, 0 is sent even if gEventLoadData still holds 1.
void UserAllEvents(RecordWriter& own) { own.field(MainScrF::eventsAreCurrent() ? gEventLoadData : 0).field(gUSR_GPY_No); }

bool Result_UserAllEvents() {
    // The end of each part is the start of the next, so the whole length is known before anything
    // is stored. The three functions below share one reader and have to run in this same order.
    if (!replyHolds(rowsEnd(rowsEnd(giftPlanEnd(0), eventFields), bannerFields, 1))) return false;
    ReplyReader in;
    readGiftPlan(in);
    readEvents(in);
    readBanners(in);
    // Region and block count are kept with the data, as a record of what it was loaded for.
    gEventRegion = gUserRegion;
    gEventLoadData = 1;
    gEventRacCount = RaceF::gRAICount;
    add(gUserEventValueGet, 1);              // a new block changes the player's progress
    return true;
}

// How far the mission is, by the player's value. Those of a season may count on past their target; theirs lies below 0 once
// the gift is claimed.
void judge(int slot) {
    // With a target of 10, a value of 9 is under way, 10 can be claimed and 11 has been claimed.
    // For a mission of a season 11 can still be claimed, and only a value such as -1 means
    // claimed.
    const int value = gUserEvent[slot], target = gEVT_AccValue[slot];
    const bool claimed = gEVT_Type[slot] == OfASeason ? value < 0 : value > target;
    gEVT_Finish[slot] = claimed ? Claimed : value >= target ? Claimable : UnderWay;
}

// The new player's missions come first; once all are finished, the others open.
void openOtherMissions() {
    bool finished = false;                   // nothing is, before they have been loaded
    for (int slot = 1; slot <= gUserNoofEvents; ++slot) {
        if (gEVT_Type[slot] != ForNewOwners) continue;
        // One mission still under way is enough to stop. A gift that waits to be claimed counts as
        // finished.
        if (gEVT_Finish[slot] == UnderWay) return;
        finished = true;
    }
    // The level is only ever raised here, so a higher one stays.
    if (finished) gUserEventLevel = std::max(gUserEventLevel, 1);
}

bool Result_UserEventsValue() {
    constexpr int count = 1, values = 2;
    // The values start at field 2, after the block count and their number, and the field right
    // after them is read as gURG_NewHorse.
    const int end = rowsEnd(count, 1);
    if (!replyHolds(fieldsEnd(end, 1))) return false;
    gUserEventRaceCount = ArrayInt64(gArr, 0);
    const bool today = gUserEventRaceCount == RaceF::gRAICount;
    for (int slot = 1; slot <= std::min(rowsAt(count), gUserNoofEvents); ++slot) {
        // A season's progress that belongs to another block counts as 0, while the other types
        // keep their value.
        const bool outdated = gEVT_Type[slot] == OfASeason && !today;
        gUserEvent[slot] = outdated ? 0 : ArrayInt(gArr, values + slot - 1);
        judge(slot);
        // The state comes first in the key, so missions are grouped by state and follow their own
        // order within it.
        gEVT_SortStr[slot] = CStr(gEVT_Finish[slot]) + leadingZeros(gEVT_Sort[slot], 3);
    }
    MissionF::SortMissionhList();
    gURG_NewHorse = ArrayInt(gArr, end);
    gUserEventValueGet = 0;
    MissionF::Start_Mission();               // with the new player's missions, whose gifts may wait still
    openOtherMissions();
    return true;
}

void UserGetEventsGift(RecordWriter& own) { own.field(MissionF::gSelectEventNo); }

bool Result_UserGetEventsGift() {
    if (!replyHolds(6, {1, 2})) return false;
    std::int64_t credits;
    int coin;
    std::string items;
    // gCredits and gCoin take the new balances. The local values are what was gained and serve
    // only the effect display.
    ReplyReader().read(gUserEvent[MissionF::gSelectEventNo], gCredits, gCoin, credits, coin, items);
    gEVT_Finish[MissionF::gSelectEventNo] = Claimed;
    ReadyEffectItem(credits, coin, items, separator);
    showEffectItems("Gift_Get_Success");
    return true;
}

void UserDailyGift(RecordWriter& own) {
    own.field(DailyGiftF::gDailyGift_Day).field(DailyGiftF::gDailyGift_SelectHorseNo);
}

bool Result_UserDailyGift() {
    constexpr int horses = 6;
    if (!replyHolds(rowsEnd(horses, MainScrF::horseRecordFields), {1, 2})) return false;
    std::int64_t credits;
    int coin;
    std::string items;
    ReplyReader().read(gUserLoginGiftStr, gCredits, gCoin, credits, coin, items);
    addHorses(horses, horses + 1);
    // This reply has no new total, so the number of records received is added to the old one.
    add(gURG_Horse, rowsAt(horses));
    ReadyEffectItem(credits, coin, items, separator);
    // A gift of Lumars alone leaves the effect list empty, and then there is nothing to show.
    if (gEffectItemNo[1] > 0) showEffectItems("DailyBonus_Finish");
    return true;
}

void correctMission() {
    readDetails(gUserEvent[MissionF::gSelectEventNo], gCredits, gCoin);   // the answer that paid may have been lost
    // The state is derived from the value, so it has to be judged again once the value has been
    // corrected.
    judge(MissionF::gSelectEventNo);
}

// The rows overlap on codes 1 and 2: the first has only the correction and no text, the second has
// the text for 1 to 3.
constexpr Refusal missionRefusals[] = {
    {"1,2", "", {}, correctMission},
    {"1-3", "DailyEvents_Error#"},
};
// The first two codes bring the login day, the claim string and both balances, so the panel shows
// the right state afterwards.
constexpr Refusal dailyGiftRefusals[] = {
    {"1", "DailyBonus_Already", {&gUserLoginGift, &gUserLoginGiftStr, &gCredits, &gCoin}},
    {"2", "DailyBonus_ReTick", {&gUserLoginGift, &gUserLoginGiftStr, &gCredits, &gCoin}},
    {"3", "", {&gURG_Horse, &gURG_MaxHorse}, RanchAddSpaceF::Start_RanchAddSpace},   // the stable is full
};

using enum Server;
using enum Number;

// The two claims are marked Resent, while the two that only fetch data are None.
constexpr Transaction rows[] = {
    {"U09", Record, None, "vldu+", UserAllEvents, Result_UserAllEvents},
    {"U13", Game, Resent, "fvldupk+n", UserGetEventsGift, Result_UserGetEventsGift, missionRefusals},
    {"U21", Game, Resent, "vldupk+n", UserDailyGift, Result_UserDailyGift, dailyGiftRefusals},
    {"U22", Game, None, "vldu", nullptr, Result_UserEventsValue},
};

}  // namespace

extern constinit const Family eventTransactions{rows};

}  // namespace NetProcessF
