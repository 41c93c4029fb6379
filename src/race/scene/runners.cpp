// The runners' models.
#include "race/scene/runners.h"

#include "engine/clock.h"
#include "gui/model.h"
#include "race/outfits.h"
#include "simulation/race.h"
#include "simulation/rules.h"
#include "state/frame.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

using namespace RunV;

namespace MainF {

void Runners::find() {
    for (int n = 1; n <= gMaxRacingHorse; ++n) {
        const std::string name = "RaceHorse" + std::to_string(n);
        engine::findObject(name).setActive(n <= gNoofRacingHorse);
        if (n > gNoofRacingHorse) continue;
        gRunHorse[n] = engine::findObject(name + "/KV_model_baseBody");
        gRunHorse[n].setActive(false);        // until she is dressed
    }
}

bool Runners::Prepare_GirlObject() {
    const int n = dressed + 1;
    if (n > gNoofRacingHorse) return false;
    if (!composeRunner(n)) return true;
    gRunHorse[n].setActive(true);
    PubF::Init_ShirtObject("RaceHorse" + std::to_string(n));
    dressRunner(n);
    gRunGirlHeadAnimator[n] = PubF::ObjHead[RaceF::runnerOutfit(n).hairStyle()];
    const char pose = char('A' + std::clamp(gReadyPose[n], 0, 3));
    for (engine::Object part : {gRunHorse[n], gRunGirlHeadAnimator[n]}) part.play(std::string("ReadytoRun") + pose);
    gRacRunActionStarting[n] = false;
    dressed = n;
    return true;
}

// A step lasts 45 ms, so that several frames pass between two. The runners glide on instead of jumping: they are shown
// one step behind, on the way from the place before to the one that they have reached.
void Runners::place(bool atOnce) {
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        CalActualHorPosition_New(n, false, 0, 0, PubF::gTimeElapsed);
        Way& way = ways[n];
        way.from = atOnce ? lHorsePos[n] : way.to;
        if (atOnce) way.shown = lHorsePos[n];
        way.horFrom = atOnce ? gRacRunHor[n] : way.horTo;
        way.to = lHorsePos[n];
        way.horTo = gRacRunHor[n];
        way.turnFrom = atOnce ? lHorseRot[n] : way.turnTo;
        way.turnTo = lHorseRot[n];
    }
}

void Runners::move(float passed) {
    share = passed;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        Way& way = ways[n];
        const engine::Vec3 before = way.shown;
        way.shown = way.from + (way.to - way.from) * share;
        gRunHorse[n].setPosition(way.shown);
        const auto turned = [&](float from, float to) { return from + std::remainder(to - from, 360.0f) * share; };
        gRunHorse[n].setEuler({turned(way.turnFrom.x, way.turnTo.x), turned(way.turnFrom.y, way.turnTo.y) + 90,
                               turned(way.turnFrom.z, way.turnTo.z)});
        stride(n, std::hypot(way.shown.x - before.x, way.shown.z - before.z));
    }
}

// She begins to run as she sets off. Her legs go as far as she does, so that a foot on the ground stands still.
void Runners::stride(int n, float metres) {
    constexpr float pace = 14;                             // metres a second for which the running state is made
    const float time = engine::clock::frameTime();
    if (time <= 0 || (metres <= 0 && !gRacRunActionStarting[n])) return;
    const bool setsOff = !std::exchange(gRacRunActionStarting[n], true);
    for (engine::Object part : {gRunHorse[n], gRunGirlHeadAnimator[n]}) {
        if (setsOff) part.play("Run_Spd01");
        part.setAnimatorSpeed(metres / time / pace);
    }
}

float Runners::shownHor(int n) const { return ways[n].horFrom + (ways[n].horTo - ways[n].horFrom) * share; }

void Runners::GirlEyeMove() {
    constexpr int close = 10;   // centimetres
    constexpr const char *left = "am_EyesLookingLeft", *right = "EyesLooking_Right";
    const bool clockwise = gTrack_LeftRight == 1;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        float& wait = gRunGirlEyeWaitInterval[n];
        if (wait > 0) {
            wait -= PubF::gTimeElapsed;
            continue;
        }
        const char* look = "Eyes_Close";
        float longest = 5000;
        if (RunF::CheckLeftHorse(n, close) < close && gCLHRetHorseNo >= 1) {
            look = clockwise ? left : right;
        } else if (RunF::CheckRightHorse(n, close) < close && gCRHRetHorseNo >= 1) {
            look = clockwise ? right : left;
        } else {
            longest = 6000;
            const int chance = engine::randomBelow(12);
            if (chance == 1 || chance == 2) look = right;
            if (chance == 3 || chance == 4) look = left;
        }
        gRunGirlHeadAnimator[n].play(look, 1);
        wait = 3000 + engine::random() * longest;
    }
}

void Runners::hide() {
    for (int n = 1; n <= gNoofRacingHorse; ++n) gRunHorse[n].setActive(false);
}

}  // namespace MainF
