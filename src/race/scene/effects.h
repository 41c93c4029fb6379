// The small behaviours that scene files attach to their objects: mirrors, water, woods, billboards.
#pragma once
#include "engine/scene_effects.h"

namespace MainF {
std::unique_ptr<engine::Effect> makeEffect(std::string_view name);   // null for an unknown name
}
