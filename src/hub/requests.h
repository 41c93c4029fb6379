// What the hub asks the servers for: the parameters that its requests read, and the marks that their replies leave.
#pragma once
#include <cstdint>

namespace MainScrF {

// While one of them is set, the hub asks for nothing more by itself.
inline bool gMainScrConnecting = false;      // a request of its own is under way
inline bool gResult_Process = false;         // a race result is being fetched or shown
inline bool gCheckBetting = false;           // a bet is being settled

inline int gRecoverActionPointType = 0;      // action points for 1 a video, 2 coin, 3 the drink
inline std::int64_t gEventsRetryTime = 0;    // after a failure the events are asked for again from this local time on

// Up to which race the weather of the races to come is known, and for which region.
inline int gGetRaceInfoNext_Region = 0, gGetRaceInfoNext_RacNo = 0;
inline std::int64_t gGetRaceInfoNext_Count = 0;

void clearRequests();                        // the title screen's start: none is under way
void PrepareHorseInfo(int region);           // chains the loading of the region's Lumars into an empty roster

}  // namespace MainScrF
