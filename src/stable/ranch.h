// The ranch.
#pragma once
#include <string>

namespace RanchF {
inline int gRanchScreen = 0;            // its sub-screen, 0 the overview
inline std::string gTransferToUserID;   // the member, as typed, who is to get a Lumar or foal
}
