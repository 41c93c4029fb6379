// Forgetting what was fetched, before another region or account is loaded.
#pragma once

namespace MapF {
inline int gSelectRegion = 1;               // the region that a change of region asks for
inline bool gChangeRegionProcess = false;   // the ranch's reply goes back a screen
}

namespace LoginScrF {
void ResetData_ChangeRegion();              // whatever belongs to the region played
void ResetAllData();                        // the same, and the account with it
}
