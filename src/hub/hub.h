// The hub, "MainScr".
#pragma once
#include "engine/app.h"

#include <memory>

namespace MainScrF {
inline int gMainScreen = 0;   // its sub-screen: 0 the hub itself, 1 training, 3 advancement, 4 records, 5 clothes
std::unique_ptr<engine::Behaviour> makeScene();
}
