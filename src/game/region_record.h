// What the player has in a region, as several replies bring it (net/reply_records.h).
#pragma once

namespace NetProcessF {

int FillUserRegionInfo(int lNo);
int regionEnd(int first);

// Makes a region the one played: its races, and what the phone keeps of them.
void UpdateRegionSaveData(int lTempRegion);

}  // namespace NetProcessF
