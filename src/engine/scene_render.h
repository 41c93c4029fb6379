// What the frame loop asks of the scene graph.
#pragma once
#include "engine/scene_effects.h"

#include <span>
#include <string_view>

namespace engine {

// Everything of the old scene goes, its handles test as none; then the objects of assets/scenes/NAME.txt are made. A
// scene without a file, or with a damaged one, has at least a main camera and an "AudioChannel".
void resetScene(std::string_view name);
void stepScene();        // animations, by the frame time, and the behaviours of objects
void stepSceneLate();    // those that follow what the frame has moved
// Cameras with a target into it, then the main camera to the scene area of the screen, which it clears. What is hidden there
// isn't drawn.
void renderCameras(std::span<const Rect> hidden);
void closeScene();       // frees what the graphics card holds; before the context goes

void setEffectMaker(EffectMaker maker);
std::unique_ptr<Effect> makeEffect(std::string_view name);
void addEffect(Object object, std::unique_ptr<Effect> effect);

}  // namespace engine
