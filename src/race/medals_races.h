// Medals races: the server opens them all the time, and whoever enters one pays with medals. The list as it came, and the
// race chosen in it.
#pragma once
#include "state/columns.h"

#include <cstdint>
#include <string>

namespace RaceF {

// In the order of the reply.
#define MEDALS_RACES(X)                                                                                                 \
    X(int, gFCR_No) X(int, gFCR_Region) X(int, gFCR_RAC_No) /* a race of the programme, by race group and number */     \
    X(std::string, gFCR_EndDate, Date) X(int, gFCR_NoofRegister) X(int, gFCR_Weather)                                   \
    X(int, gFCR_RegisterGold) X(int, gFCR_FirstGold) X(int, gFCR_SecondGold) X(int, gFCR_ThirdGold)                     \
    X(int, gFCR_RegisterCoin) X(int, gFCR_FirstCoin) X(int, gFCR_SecondCoin) X(int, gFCR_ThirdCoin)                     \
    X(int, gFCR_RegisterActionPoint) X(int, gFCR_FirstCredits) X(int, gFCR_SecondCredits) X(int, gFCR_ThirdCredits)     \
    X(int, gFCR_Status)                                                                                                 \
    X(std::int64_t, gFCR_Entered, Own) /* the player's Lumar, until the race has been watched */
MEDALS_RACES(COLUMN_LIST)
inline constexpr Column medalsRaces[] = {MEDALS_RACES(COLUMN_ENTRY)};
enum MedalsStatus { MedalsOpen = 1, MedalsRun, MedalsCancelled };
inline constexpr int medalsRunners = 12;

inline std::string gFCR_OnlineRace;                  // a text of the server's
inline int gFCR_MaxRegisterUser = 3;                 // Lumars that one player may enter in a race
inline std::string gFCR_UpdateDateTime;              // the server's stamp of the list held; "" for none
inline std::string gFCR_RefreshDateTime;             // not asked again before
inline constexpr int medalsListHolds = 15;           // seconds
void forgetMedalsRaces();                            // with the account

// The list tells of no player's races, and soon no longer of old ones: so the device keeps the player's own until they
// have been watched, or for a day. After that the server pays by letter.
bool isOwnMedalsRace(int row);
void saveOwnMedalsRaces();
std::string restoreOwnMedalsRaces();                 // in place of the list; the stamp of what they are known by

void askForMedalsRaces();                            // in the background, as often as the server likes

}  // namespace RaceF

namespace HorseListF {
inline std::int64_t gSelectFCR_No = 0;               // the medals race chosen: its number, and its row in the list
inline int gSelectFCR_ArrNo = 0;
inline int gINTRegisterCoin = 0;                     // what an international race costs
}
