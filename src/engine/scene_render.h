// What the frame loop asks of the scene graph.
#pragma once
#include <string_view>

namespace engine {

// Everything of the old scene goes, its handles test as none; then the objects of assets/scenes/NAME.txt are made. A
// scene without a file, or with a damaged one, has at least a main camera and an "AudioChannel".
void resetScene(std::string_view name);
void stepScene();        // animations, by the frame time
void renderCameras();    // cameras with a target into it, then the main camera to the screen, which it clears
void closeScene();       // frees what the graphics card holds; before the context goes

}  // namespace engine
