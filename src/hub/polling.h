// What the hub asks for by itself while the player looks at it.
#pragma once

namespace MainScrF {

void startPolling();     // each arrival at the hub
void poll();             // each pass in which nothing is busy
void forgetFailures();   // with the next login all is asked for at once

}  // namespace MainScrF
