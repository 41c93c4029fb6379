// Dressing and moving the race card's model.
#include "race/runner_model.h"

#include "gui/model.h"
#include "race/outfits.h"

#include <cmath>

namespace RaceCardF {
namespace {
constexpr float warmUp = 3400, warmUpSpeed = 0.75f, runSpeed = 1.1f;
}

void RunnerModel::find() {
    PubF::Init_ShirtObject("RoomHorse");
    camera = engine::findObject("CameraBox");
}

void RunnerModel::show(int runner) {
    PubF::ObjbaseBody.setActive(true);
    MainF::dressRunner(runner);
    head = PubF::ObjHead[RaceF::runnerOutfit(runner).hairStyle()];
    if (waited < 0) run();
}

void RunnerModel::hide() { PubF::ObjbaseBody.setActive(false); }

void RunnerModel::run() {
    waited = -1;
    for (engine::Object part : {PubF::ObjbaseBody, head}) {
        part.play("Run_Spd01");
        part.setAnimatorSpeed(runSpeed);
    }
}

void RunnerModel::step(float elapsed) {
    if (waited < 0) return;
    if (waited == 0) {
        for (engine::Object part : {PubF::ObjbaseBody, head}) part.setAnimatorSpeed(warmUpSpeed);
    }
    waited += elapsed;
    if (waited >= warmUp) run();
}

void RunnerModel::turn(float drag) {
    const float degrees = drag / 3;
    if (std::abs(degrees) <= 360) camera.turnAround(PubF::ObjbaseBody.position(), degrees);
}

}  // namespace RaceCardF
