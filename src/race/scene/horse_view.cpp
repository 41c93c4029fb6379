// The view that follows one runner.
#include "race/scene/horse_view.h"

#include "engine/clock.h"
#include "simulation/race.h"
#include "state/frame.h"

namespace MainF {

void HorseView::Prepare_RaceCam() {
    lRaceCamera = engine::findObject("RaceCamera");
    RTRaceHorse = engine::renderTexture("RTRaceHorse");
    lRaceCamera.setTarget(RTRaceHorse);
    rain = engine::findObject("Main Camera/Rain Particle");
    lRaceCamera.setActive(false);
}

void HorseView::show(engine::Object mainCamera) {
    constexpr float slide = 500;                       // ms that the HUD takes to slide the picture over the screen
    const bool on = lRaceCameraNo != 0;
    shownFor = on ? shownFor + PubF::gTimeElapsed : 0;
    if (lRaceCamera.active() != on) lRaceCamera.setActive(on);
    const bool covers = shownFor > slide;
    if (mainCamera.cameraEnabled() != covers) return;
    mainCamera.setCameraEnabled(!covers);
    // It rains before the camera that is on: nearer and wider for this one, which has a wide angle.
    const engine::Vec3 slant = rain.localEuler();
    rain.setParent(covers ? lRaceCamera : mainCamera);
    rain.setLocalPosition({});
    rain.setLocalEuler(slant);
    rain.setScale(covers ? engine::Vec3{1.2f, 0.5f, 0.25f} : engine::Vec3{1, 1, 1});
}

void HorseView::place(const engine::Object& model) {
    lRaceCamera.setPosition(model.position());
    lRaceCamera.setRotation(model.rotation());
    lRaceCamera.move({0, 0, -2.3f});
    lRaceCamera.move({0, 1.2f, 0});
    lRaceCamera.turnAround(model.position(), lRaceCameraRound + 180);
}

void HorseView::turn(float drag) {
    lRaceCameraRound += drag * 6 * engine::clock::frameTime();
    if (lRaceCameraRound > 360) lRaceCameraRound -= 360;
    if (lRaceCameraRound < 0) lRaceCameraRound = 360;
}

}  // namespace MainF
