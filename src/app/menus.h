// Two overlay panels that nothing opens yet, the function menu and the point list: the state that requests and the frame
// dispatcher read.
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
