// The ranch.
#pragma once
#include <string>

namespace RanchF {

inline int gRanchScreen = 0;            // its sub-screen, 0 the overview

// A Lumar or foal goes to another player; no control leads there yet.
void askForReceiver(bool foal);
inline std::string gTransferToUserID;   // as typed
void PrepareTransferHorse();            // once everything has been checked
void PrepareTransferBornHorse();

}  // namespace RanchF
