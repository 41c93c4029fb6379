// The view that follows one runner.
#include "race/scene/horse_view.h"

#include "simulation/race.h"
#include "state/frame.h"

#include <cmath>

namespace MainF {

void HorseView::Prepare_RaceCam() {
    lRaceCamera = engine::findObject("RaceCamera");
    RTRaceHorse = engine::renderTexture("RTRaceHorse");
    lRaceCamera.setTarget(RTRaceHorse);
    lRaceCamera.setActive(false);
}

void HorseView::show(engine::Object mainCamera, const Runners& runners) {
    constexpr float slide = 500;                       // ms that the HUD takes to slide the picture over the screen
    const bool on = lRaceCameraNo != 0;
    shownFor = on ? shownFor + PubF::gTimeElapsed : 0;
    if (lRaceCamera.active() != on) lRaceCamera.setActive(on);
    mainCamera.setCameraEnabled(shownFor <= slide);
    if (on) place(runners.gRunHorse[lRaceCameraNo]);
    // Whoever runs right before the camera would fill the picture. She comes back a little farther off, so that one who
    // keeps to that distance doesn't blink.
    constexpr float tooClose = 1, farEnough = 1.3f;
    const engine::Vec3 eye = lRaceCamera.position();
    for (int n = 1; n <= RunV::gNoofRacingHorse; ++n) {
        engine::Object other = runners.gRunHorse[n];
        const engine::Vec3 at = other.position();
        const float least = other.active() ? tooClose : farEnough;
        other.setActive(!on || n == lRaceCameraNo || std::hypot(at.x - eye.x, at.z - eye.z) >= least);
    }
}

void HorseView::place(const engine::Object& model) {
    lRaceCamera.setPosition(model.position());
    lRaceCamera.setRotation(model.rotation());
    lRaceCamera.move({0, 0, -2.3f});
    lRaceCamera.move({0, 1.2f, 0});
    lRaceCamera.turnAround(model.position(), lRaceCameraRound);
}

void HorseView::turn(float drag) {
    lRaceCameraRound += drag / 10;
    if (lRaceCameraRound > 360) lRaceCameraRound -= 360;
    if (lRaceCameraRound < 0) lRaceCameraRound += 360;
}

}  // namespace MainF
