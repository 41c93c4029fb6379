// The panel that greets the player on the records screen: the own rank in four race events, and how it has moved.
#pragma once

namespace AllRankingF {

inline bool gShowAllRanking = false;
void Start_AllRanking();
void Draw_AllRanking(float elapsed);

}  // namespace AllRankingF
