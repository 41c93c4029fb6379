// The player's career: profile and rankings, the record in the region played, and the races of the last hours.
#pragma once
#include "state/tables.h"

#include <cstdint>
#include <string>

namespace PubF {

// Profile. Regions: 1 Hong Kong, 2 Australia, 3 Japan, 4 Europe, 5 America.
inline int gUserRegion = 1;
inline std::string gUserRegionList;
inline int gUserVIP = 0, gUserLevel = 0, gUserLevelPer = 0, gUserEventLevel = 0, gUserChampLevel = 0;
inline int gUserFriend = 0, gUserAddFriend = 0, gUserMaxFriend = 20;   // friends, requests, and how many both may be
inline int gGirlNo = 0, gMaxGirlNo = 0;     // the portrait's character, and the highest one unlocked
inline std::int64_t gGirlPoint = 0;         // portrait points
inline std::int64_t gUserRegionRank = 0, gUserWorldRank = 0;
// Lifetime: races, wins by class, places.
inline std::int64_t gUserNoofRace = 0, gUserINT = 0, gUserG1 = 0, gUserG2 = 0, gUserG3 = 0;
inline std::int64_t gUserFirst = 0, gUserSecond = 0, gUserThird = 0, gUserFourth = 0, gUserLost = 0;
// Championships.
inline std::int64_t gUserRegionTopTrainer = 0, gUserRegionTopHorse = 0;
inline std::int64_t gUserWorldTopTrainer = 0, gUserWorldTopHorse = 0;
inline std::int64_t gUserTopGoldChamp = 0, gUserNoofG1Champ = 0, gUserGroupG1Champ = 0, gUserGroupChamp = 0;
// Full wins by race group: the races won, two digits each, and how often all were.
inline Table<std::string, 6> gUserFullWin;
inline Table<std::int64_t, 6> gUserNoofFullWin;
inline std::int64_t gUserFullTime_RaceNo = 0, gUserFullTime_Count = 0;   // the race to come when they were fetched
inline std::string gUserWorldCurRecord, gUserWorldFinishTime;

// The region played: Lumars, stable and ranch.
inline int gURG_Horse = 0, gURG_MaxHorse = 0, gURG_RanchHorse = 0, gURG_MaxRanchHorse = 0, gURG_NewHorse = 0;
inline std::int64_t gURG_RaceCount = 0;     // the block that the next two count for
inline std::string gURG_CurRecord;          // a character a race
inline int gURG_CurPoint = 0;
// Season.
inline std::int64_t gURG_NoofRace = 0, gURG_INT = 0, gURG_G1 = 0, gURG_G2 = 0, gURG_G3 = 0;
inline std::int64_t gURG_First = 0, gURG_Second = 0, gURG_Third = 0, gURG_Fourth = 0, gURG_Lost = 0;
inline std::string gURG_SpecialList, gURG_FullWin;
inline int gURG_NoofFullWin = 0, gURG_NoofBuyHorse = 0, gURG_NoofTopTrainer = 0, gURG_NoofTopHorse = 0;
inline int gURG_NoofHorseKing = 0;
inline int gURG_NoofRacingResult = 0, gURG_NoofBettingResult = 0;   // results that wait
inline std::int64_t gURG_ShowWeatherCount = 0;
inline int gURG_BuyHorseTime = 0, gURG_BuyHorseTime1 = 0, gURG_BuyHorsePoint = 0, gURG_NoofPackage = 0;
inline std::string gURG_BuyHorseSpecOffer;
inline std::string gAdvBuyHorseDate, gPackageAdv;                   // date strings: free again from then on
inline std::string gPackageOneTime, gPackageDay, gPackageWeek;      // packages bought, "~12~"
inline bool gRegKingHorse = false;                                  // entered for the king race

// Tables of the region's races: training points, and prizes by region.
inline Table<std::string, 5> gTrainPoint;
inline Table<std::string, 6> gRaceGift_G3, gRaceGift_G2, gRaceGift_G1, gRaceGift_INT;

// Recent races by how many blocks of four hours they are back, 0 to 2: tallies, and each race.
inline Table<int, 3> gCurUserPoint, gCurUserINT, gCurUserG1, gCurUserG2, gCurUserG3;
inline Table<int, 3> gCurUserFirst, gCurUserSecond, gCurUserThird, gCurUserFourth, gCurUserLost;
inline Grid<int, 3, 71> gCurRunNo;          // the player's place, 0 for none
inline Grid<std::int64_t, 3, 71> gCurHORID;
inline Grid<std::string, 3, 71> gCurHORName;
inline Grid<bool, 3, 71> gCurHaveBet;
inline Grid<int, 3, 71> gCurNoofRegisterUser;

void clearRegionRecord();   // the player has none in this region
void resetRegion();         // forgets what was fetched for the region: before a change, and before a login

}  // namespace PubF
