// What nothing opens yet, the function menu and the map of the regions: the state that requests and the frame dispatcher
// read.
#pragma once

namespace FuncListF {
inline bool gShowFuncList = false;
inline bool gShowServerLocal = false;   // its chooser of the server's location
inline int gSelectServerLocal = 0;      // and the location chosen there
}

namespace MapF {
inline int gSelectRegion = 1;          // the region that a change of region asks for
}
