// What the title and the dialog boxes leave for their requests.
#pragma once
#include <cstdint>
#include <string>

namespace LoginScrF {
inline bool gRecoverProcess = false;                         // account recovery
inline std::string gRecoverUserID, gRecoverUserPWD, gRecoverFBID;
}

namespace MapF {
inline int gSelectRegion = 1;                                // the region that a change of region asks for
inline bool gChangeRegionProcess = false;                    // the ranch's reply goes back a screen
}

namespace MsgBoxF {
inline int gGetCreditsType = 0;                              // credits for 1 a video, 2 a little coin, 3 more
inline std::int64_t gGoldChangeTotal = 0;                    // medals to exchange
inline std::int64_t gGoldTransferUserID = 0, gGoldTransferTotal = 0;
inline std::string gGoldTransferPWD;
}
