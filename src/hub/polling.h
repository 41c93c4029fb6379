// What the hub asks for by itself while the player looks at it.
#pragma once

namespace MainScrF {

void startPolling();   // each arrival at the hub
void poll();           // each pass in which nothing is busy

}  // namespace MainScrF
