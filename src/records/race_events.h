// The race events 1 to 24: when they run, the player's rank in each, and what the ranks win.
#pragma once
#include "state/columns.h"

#include <cstdint>
#include <string>

namespace RecordF {

inline constexpr int gNoofRaceEvents = 24;
template <class T>
using PerRaceEvent = Table<T, gNoofRaceEvents + 1>;

inline PerRaceEvent<std::string> gRaceEvents_StartDate, gRaceEvents_EndDate;   // date strings, "" for none
inline PerRaceEvent<std::string> gRaceEvents_NextStartDate, gRaceEvents_GiftList;
inline std::string gRaceEvents_RefreshTime;     // the calendar is up to date until then; "" it was never loaded
inline PerRaceEvent<int> gRaceEvents_Group;
// Now, and before the last change that a reply with all ranks has told; 0 none. A ranking's own reply changes the first.
inline PerRaceEvent<int> gRaceEvents_RankNo, gRaceEvents_OldRankNo;
// The device keeps them: whoever comes back sees how they have changed meanwhile.
void restoreRanks();                            // at a login; the same player's are there already
void saveRanks();
// "" entered and running, "0" not running, "1" open to all, "3" not entered, "4" too few wins, "5" level too high,
// "6" for members of a syndicate.
inline PerRaceEvent<std::string> gRaceEvents_Register;

inline void InitRaceEvents() {     // the calendar, before it is read anew; the ranks stay
    gRaceEvents_StartDate.clear();
    gRaceEvents_EndDate.clear();
    gRaceEvents_Group.clear();
    gRaceEvents_NextStartDate.clear();
    gRaceEvents_GiftList.clear();
}
inline void forgetRaceEvents() {   // the account is left
    InitRaceEvents();
    gRaceEvents_RefreshTime.clear();
    gRaceEvents_Register.clear();
}

// What the ranks of the selected event win, by rank: credits, coin, an item string, Lumars.
#define REWARD_COLUMNS(X)                                                                                               \
    X(std::int64_t, gRecordGift_Credits) X(std::int64_t, gRecordGift_Coin) X(std::string, gRecordGift_ItemStr, Text)    \
    X(std::int64_t, gRecordGift_NoofHorse) X(std::string, gRecordGift_HorseList, Text)
REWARD_COLUMNS(COLUMN_LIST)
inline constexpr Column rewards[] = {REWARD_COLUMNS(COLUMN_ENTRY)};
void Push_GiftList(int lNoofRank);                       // from the event's reward string, for so many ranks
void Draw_GiftList(int lRank, int lLeft, int lTop);

bool raceEventsKnown();                                  // the calendar is up to date
void Draw_RecordEventPeriod();                           // when the selected event begins or ends
void Record_Help();                                      // how it is won

}  // namespace RecordF

// The player's ranks in them, read from a reply as other records are (net/reply_records.h), and what each event still asks
// of the player.
namespace NetProcessF {
int FillAllRanking(int lNo);
int rankingEnd(int first);
bool RaceStarted(int lEventNo);
}
