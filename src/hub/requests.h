// What the hub asks the servers for: the parameters that its requests read, and the marks that their replies leave.
#pragma once
#include <cstdint>
#include <string>

namespace MainScrF {

// What it has opened by itself: the daily gift since the login, the shop since the start of the game.
inline int gFirstDispEvents = 0;
inline bool gPopUpShop = false;

inline int gRecoverActionPointType = 0;      // action points for 1 a video, 2 coin, 3 the drink
inline std::int64_t gEventsRetryTime = 0;    // after a failure the events are asked for again from this local time on

// Up to which race the weather of the races to come is known, and for which region.
inline int gGetRaceInfoNext_Region = 0, gGetRaceInfoNext_RacNo = 0;
inline std::int64_t gGetRaceInfoNext_Count = 0;

// About the selected Lumar.
inline std::string gSendHorseName, gHorseComment;
inline int gSendAdv = 0;                     // 1: her skill is paid for with a video
inline int gSelectHorseSkill = 0;            // which of the eight

void clearRequests();                        // the title screen's start: none is under way

// Each asks the server, or says what is in the way. What the game has already is shown at once.
void PrepareEvent();                         // missions, events and the daily gift, for the block and region at hand
void PrepareUserEventsValue();               // the missions
void PrepareUserDefaultItem();               // the outfit editor
void PrepareRecoverAP(int type);             // action points, and credits, for 1 a video, 2 coin, 3 the drink, and
void PrepareCoinToCredits(int type);         // 1 a video, 2 a little coin, 3 more
void PrepareSkillUpgrade(int advert);
void PrepareHorseComment();
void PrepareOpenRegion();

void PrepareHorseInfo(int region);           // chains the loading of the region's Lumars into an empty roster

}  // namespace MainScrF
