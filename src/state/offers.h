// What the server offers and sets as tasks: missions and events, the daily gift, banners, part exchange, packages, and
// the rules of advancement.
#pragma once
#include "engine/texture.h"
#include "state/columns.h"
#include "state/prices.h"

#include <cstdint>
#include <string>

namespace PubF {

// Missions and events, 1 to 50. Types: 1 new player, 3 normal, 4 timed, 5 daily.
template <class T>
using EventTable = Table<T, gUserNoofEvents + 1>;
inline EventTable<int> gEVT_No, gEVT_EventNo, gEVT_Sort, gEVT_Type, gEVT_Reply, gEVT_AccValue;
inline EventTable<std::string> gEVT_StartDate, gEVT_EndDate;    // type 4 only
inline EventTable<std::int64_t> gEVT_RaceCount, gEVT_Credits;
inline EventTable<std::string> gEVT_ItemStr, gEVT_HorseList, gEVT_SortStr;
inline EventTable<int> gEVT_Coin, gEVT_NoofGift, gEVT_5StarHorse, gEVT_6StarHorse;
inline EventTable<int> gEVT_Finish;         // 1 gift can be claimed, 2 under way, 3 claimed
inline EventTable<int> gUserEvent;          // the player's progress
inline std::int64_t gUserEventRaceCount = 0;   // and the block it belongs to
inline int gUserEventValueGet = 1;          // not 0: progress is due for a refresh

// What the events were last fetched for.
inline int gEventRegion = 0, gEventLoadData = 0;
inline std::int64_t gEventRacCount = 0;
inline int gUSR_GPY_No = 0;                 // sent back with that request

// The daily gift plan: days 1 to 7, items 1 to 5 a day, and the Lumars to choose from.
inline bool gDPY_GetData = false;
inline int gDPY_No = 0;                     // 0 or less: no plan
inline std::string gDPY_StartDate, gDPY_EndDate;
inline Table<int, 8> gDPY_Credits, gDPY_Coin, gDPY_NoofItem, gDPY_Horse5, gDPY_Horse6;
inline Table<std::string, 8> gDPY_ItemStr, gDPY_Horse5Str, gDPY_Horse6Str;
inline Grid<int, 6, 8> gDPY_ItemNo, gDPY_ItemQty;   // [item][day]
inline int gDPY_NoofHorse = 0;
inline Table<std::string, 6> gDPY_Horse_Name;
inline Table<int, 6> gDPY_Horse_Region, gDPY_Horse_PicNo, gDPY_Horse_Grade, gDPY_Horse_GradePer;

// Banners, at most 10.
#define BANNER_COLUMNS(X) \
    X(std::string, gEVK_Link) X(std::string, gEVK_StartDate) X(std::string, gEVK_EndDate) X(int, gEVK_Type) \
    X(int, gEVK_Sort) X(std::string, gEVK_Call)
BANNER_COLUMNS(COLUMN_LIST)
inline constexpr Column bannerColumns[] = {BANNER_COLUMNS(COLUMN_ENTRY)};
inline Table<engine::Texture, 11> gEVK_Tex;
inline Table<int, 11> gEVK_GetPicStatus;    // 1: the picture is to be fetched
inline bool gEVK_StartGetPic = false;
inline std::string gSysLink;

// Part-exchange offers, 1 to n.
#define PART_OFFERS(X) \
    X(int, gHRT_ID) X(std::string, gHRT_HHC_Name) X(int, gHRT_HHC_Grade) X(int, gHRT_HHC_GradePer) \
    X(int, gHRT_HHC_Region) X(int, gHRT_HHC_PicNo) X(int, gHRT_NoofPart) X(std::int64_t, gHRT_Credits) \
    X(int, gHRT_Coin) X(int, gHRT_ItemNo) X(int, gHRT_ItemQty) X(std::string, gHRT_StartDate) X(std::string, gHRT_EndDate)
PART_OFFERS(COLUMN_LIST)
inline constexpr Column partOffers[] = {PART_OFFERS(COLUMN_ENTRY)};
inline bool gUSR_HorsePartInfo = false;     // they are loaded

// What advancement takes, by star.
inline Table<int, 12> gGirlUp_NeedSameHorse, gGirlUp_NeedSameRegion4Star, gGirlUp_NeedSameRegion5Star;
inline Table<int, 12> gGirlUp_NeedSameRegion6Star, gGirlUp_NeedItem6, gGirlUp_NeedItem7;

// Videos and packages: date strings from which on they are free again, and what was bought.
inline std::string gUSR_AdvDate1, gUSR_AdvDate2, gUSR_AdvDate3, gUSR_AdvDate4, gUSR_AdvDate5;
inline std::string gUSR_DailyBuyItem, gUSR_DailyPackage, gUSR_WeeklyPackage, gUSR_DailyResetTime, gUSR_WeeklyResetTime;
inline std::string gInAppSales;             // a character per coin pack, "2" for its bonus variant
inline int gHaveFirstPay = 0;
inline int gPaymentHorseEvents_Detail = 0;  // 1: the Lumars that come with payments have been asked for
inline float gUserPayAmount = 0, gUserBuyStar6Per = 0;
inline int gUSR_TransferHorse = 0;

// The limited recruitment.
inline int gBuyHorseEvents = 0;
inline std::string gBuyHorseEvents_EndDate;
inline bool gBuyHorseEvents_get = false;

// Double prizes: the window, and the races as ",5,15,".
inline int gEVE_DoublePrize = 0;
inline std::string gEVE_DoublePrize_StartDate, gEVE_DoublePrize_EndDate, gEVE_DoublePrize_Gift;

}  // namespace PubF
