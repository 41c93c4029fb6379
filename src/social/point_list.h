// The point list: a panel that chooses whose points to look at, and of which races.
#pragma once

namespace PointListF {

enum List { Players = 1, Lumars, Syndicates };
enum Races { Machine = 1, Local, International };   // of the room, of the region, between regions

inline bool gShowPointList = false;
inline int gSelectPointList = Players, gSelectRaceType = Machine;
void Start_PointList(int lPointListType);           // a List
void Draw_PointList(float elapsed);

}  // namespace PointListF
