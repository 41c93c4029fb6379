// What the player waits for: while it lasts, no screen and no panel feels the touch.
#pragma once

namespace NetProcessF {
inline bool gNetProcessStart = false;         // a transaction runs
}

namespace New_ResultLogger {
inline bool gRewardStatus = false;            // a rewarded video is on the screen
}

namespace AdmobF {
inline bool gAdmobRefreshAdv = false;         // the player waits for a video that is still loading
inline bool running() { return gAdmobRefreshAdv || New_ResultLogger::gRewardStatus; }
}
