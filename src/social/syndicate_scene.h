// The scene "UserGroup": the player's syndicate with its members, or those that can be joined.
#pragma once
#include "engine/app.h"

#include <memory>

namespace UserGroupF {
std::unique_ptr<engine::Behaviour> makeScene();
}
