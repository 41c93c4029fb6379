// "PlayVideo": the introduction that a new player sees once, before the first visit to the hub.
#pragma once
#include "engine/app.h"

#include <memory>

namespace PlayVideoF {
std::unique_ptr<engine::Behaviour> makeScene();
}
