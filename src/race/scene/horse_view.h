// The view that follows one runner: a second camera, whose picture the HUD draws over the whole play area.
#pragma once
#include "engine/scene.h"

namespace MainF {

struct HorseView {
    engine::Texture RTRaceHorse;

    void Prepare_RaceCam();
    void show(engine::Object mainCamera);     // each frame: turns this camera on, and then the main one off, or back
    void place(const engine::Object& model);
    void turn(float drag);                    // design units; positive when the finger moves left

private:
    engine::Object lRaceCamera, rain;
    float shownFor = 0;                       // ms
    float lRaceCameraRound = 0;               // degrees around the runner, 0 to 360
};

}  // namespace MainF
