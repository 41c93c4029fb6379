// The panel that greets the player on the records screen: the own rank in four race events, and how it has moved.
#pragma once

namespace AllRankingF {

inline bool gShowAllRanking = false;
inline bool gAllRankingDue = false;      // the records screen opens it as soon as nothing else is up
void Start_AllRanking();
void Draw_AllRanking(float elapsed);

}  // namespace AllRankingF
