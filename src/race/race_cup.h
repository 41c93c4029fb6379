// The race cup, "RaceCup".
#pragma once
#include "engine/app.h"

#include <memory>

namespace RaceCupF {
std::unique_ptr<engine::Behaviour> makeScene();
}
