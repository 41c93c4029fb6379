// The ranch: the player's Lumars who don't race yet, and what can be done with them.
#pragma once
#include "engine/app.h"
#include "state/columns.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace RanchF {

// The list: rows 1 to n, a placeholder before them.
#define RANCH_LUMARS(X)                                                                                                \
    X(std::int64_t, gRanchID) X(int, gRanchHHCNo) X(std::string, gRanchName, Text)                                     \
    X(int, gRanchGrade) X(int, gRanchGradePer)                                      /* stars, card class */            \
    X(std::string, gRanchSex) X(int, gRanchMinDistance) X(int, gRanchMaxDistance) X(std::string, gRanchRunningMethod)  \
    X(std::string, gRanchFather) X(std::string, gRanchMother)                                                          \
    X(int, gRanchBorn)                                                              /* 0 she races, 1 dam, 2 sire */   \
    X(int, gRanchNoofMonth) X(int, gRanchCoinChamp_Count) X(int, gRanchHR) X(int, gRanchHair)                          \
    X(std::string, gRanchSkill) X(int, gRanchNotTransfer) X(int, gRanchTransferHorse)                                  \
    X(int, gRanchStatus)                                                            /* 1 at auction */                 \
    X(std::int64_t, gRanchDistance, Own)                                            /* the digits of both in a row */  \
    X(int, gRanchNew, Own) X(std::string, gRanchSortStr, Own) X(bool, gRanchShow)
RANCH_LUMARS(COLUMN_LIST)
inline constexpr Column ranchLumars[] = {RANCH_LUMARS(COLUMN_ENTRY)};

inline std::vector<int> gRanchSortNo;         // the row at each place, from 1 on
inline int gRanchSelect = 0;                  // the selected row, 0 for none

void ClearRanchList();                        // the list is to be loaded anew
void completeRanchRow(int row, bool isNew);   // what follows from her record; a new one comes first
void renewSortKey(int row);
void DeleteRanchList(int row);                // the selection stays with its Lumar; if she is gone, the next one has it
void SortRanchList();
void HighlightRanchNo(int place);             // selects the Lumar who shows there, or the nearest to it
void selectLumar(std::int64_t id);
int ranchRow(std::int64_t id);                // 0 when she isn't there

// Who shows; one switch that is off is enough to hide her.
inline bool gSelectStar3 = true, gSelectStar4 = true, gSelectStar5 = true, gSelectStar6 = true;
inline bool gSelectDistance1 = true, gSelectDistance2 = true, gSelectDistance3 = true;   // short, middle, long
inline bool gSelectSexM = true, gSelectSexF = true;
inline bool gSelectRM1 = true, gSelectRM2 = true, gSelectRM3 = true, gSelectRM4 = true;   // running methods
inline bool gSelectTransfer = true, gSelectNotTransfer = true;                            // may go to another player
void FillerFunc(int place);                   // applies them, and selects there

void PrepareRanchList();                      // opens the ranch
std::unique_ptr<engine::Behaviour> makeScene();

// What becomes of the selected Lumar. Each says what is in the way, asks, or begins at once.
void DeleteRanchHorseProcess();               // she is released
void HorseToRaceProcess();                    // she goes to the stable
inline std::string gInputHorseName;           // under this name
void PrepareCombineHorse();                   // she takes four of her kind, and a star
inline Table<std::int64_t, 6> gRanchCombineURRNo;   // 1 she, then the others
void PrepareTransferOverseaHorse();           // she goes to another region
inline int gSelectTransferToRegion = 0;       // this one; 0: none chosen

// She, or a foal, goes to another player.
void askForReceiver(bool foal);
inline std::string gTransferToUserID;         // as typed
void PrepareTransferHorse();                  // once everything has been checked
void PrepareTransferBornHorse();
void transferFinished(const std::string& receiver);   // the reply's end; the name may be ""

bool selectedIsFree();                        // there is one, and not at auction; else a notice says so

}  // namespace RanchF
