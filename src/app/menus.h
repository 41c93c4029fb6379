// Two overlay panels without a way in: the function menu and the point list. Requests and the frame dispatcher know
// their state.
#pragma once

namespace FuncListF {
inline bool gShowFuncList = false;
inline bool gShowServerLocal = false;   // its chooser of the server's location
inline int gSelectServerLocal = 0;      // and the location chosen there
inline void Draw_FuncList(float) {}
}

namespace PointListF {
inline bool gShowPointList = false;
inline void Draw_PointList(float) {}
}
