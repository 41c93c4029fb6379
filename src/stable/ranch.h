// The ranch.
#pragma once

namespace RanchF {
inline int gRanchScreen = 0;   // its sub-screen, 0 the overview
}
