// The race events 1 to 24: when they run, and the player's rank in each.
#pragma once
#include "state/tables.h"

#include <string>

namespace RecordF {

inline constexpr int gNoofRaceEvents = 24;
template <class T>
using PerRaceEvent = Table<T, gNoofRaceEvents + 1>;

inline PerRaceEvent<std::string> gRaceEvents_StartDate, gRaceEvents_EndDate;   // date strings, "" for none
inline PerRaceEvent<std::string> gRaceEvents_NextStartDate, gRaceEvents_GiftList;
inline std::string gRaceEvents_RefreshTime;     // the calendar is up to date until then; "" it was never loaded
inline PerRaceEvent<int> gRaceEvents_Group;
inline PerRaceEvent<int> gRaceEvents_RankNo, gRaceEvents_OldRankNo;   // now, and before its last change; 0 none
// "" entered and running, "0" not running, "1" open to all, "3" not entered, "4" too few wins, "5" level too high,
// "6" for members of a syndicate.
inline PerRaceEvent<std::string> gRaceEvents_Register;

inline void InitRaceEvents() {     // the calendar is to be loaded anew, and the ranks are another player's
    gRaceEvents_RefreshTime.clear();
    gRaceEvents_RankNo.clear();
    gRaceEvents_OldRankNo.clear();
    gRaceEvents_Register.clear();
    gRaceEvents_StartDate.clear();
    gRaceEvents_EndDate.clear();
    gRaceEvents_Group.clear();
    gRaceEvents_NextStartDate.clear();
    gRaceEvents_GiftList.clear();
}

}  // namespace RecordF
