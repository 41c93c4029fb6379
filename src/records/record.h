// The records screen, "Record": which ranking it shows. It opens again as it was left.
#pragma once
#include "engine/app.h"

#include <memory>

namespace RecordF {

std::unique_ptr<engine::Behaviour> makeScene();

inline int gSelectRecordMain = 0;            // the menu: 0 main, 1 trainers, 2 Lumars
// The race event whose list is shown; 23 for the ranking of the world, 24 for that of the region, 0 for none.
inline int gSelectEventNo = 0;
inline int gSelectRecordHistory = 0;         // 1 its ranking, else its past winners
inline int gShowRanking = 0;                 // the window of the room's best: 2 trainers, 3 Lumars; 0 closed
inline bool gShowGiftList = true;            // the ranks' rewards in place of the results

void Load_AllRecord(bool lFirst);            // the list selected

}  // namespace RecordF
