// Handing a Lumar or foal to another player.
#pragma once
#include <string>

namespace RanchF {
inline std::string gTransferToUserID;   // the receiver's member id, as typed
}
