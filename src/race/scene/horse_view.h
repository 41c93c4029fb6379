// The view that follows one runner: a second camera, whose picture the HUD draws over the whole play area.
#pragma once
#include "race/scene/runners.h"

namespace MainF {

struct HorseView {
    engine::Texture RTRaceHorse;

    void Prepare_RaceCam();
    // Each frame, with the runners in their places: turns this camera on, and then the main one off, or back.
    void show(engine::Object mainCamera, const Runners& runners);
    void turn(float drag);                    // design units; positive when the finger moves left

private:
    void place(const engine::Object& model);

    engine::Object lRaceCamera;
    float shownFor = 0;                       // ms
    float lRaceCameraRound = 0;               // degrees around the runner, 0 to 360; 0: behind her
};

}  // namespace MainF
