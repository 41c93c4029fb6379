// Forgetting what was fetched, before another region or account is loaded.
#pragma once

namespace LoginScrF {
void ResetData_ChangeRegion();              // whatever belongs to the region played
void ResetAllData();                        // the same, and the account with it
}
