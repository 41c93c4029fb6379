// The camera director: which shot is on view, and whom it follows. How it frames them is in camera_framing.cpp.
#include "race/scene/camera.h"

#include "simulation/card.h"
#include "simulation/race.h"
#include "simulation/rules.h"
#include "state/frame.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace RunV;
using engine::Vec3;

namespace MainF {

static void moveToward(float& value, float target, float step) {
    value = value < target ? std::min(value + step, target) : std::max(value - step, target);
}

// Like a spring that is damped so well that it never swings.
void Director::Glide::toward(float target, float seconds, float fastest) {
    if (seconds <= 0) {
        *this = {target, 0};
        return;
    }
    const float passed = PubF::gTimeElapsed / 1000, rate = 4 / seconds, most = 2 * fastest / rate;
    const float way = std::clamp(value - target, -most, most), pull = speed + rate * way, left = std::exp(-rate * passed);
    value += (way + pull * passed) * left - way;
    speed = (speed - rate * pull * passed) * left;
}

void Director::prepare(engine::Object camera) {
    lMainCamera = camera;
    script = cameraScript(gRacLand, int(gRacDistance), gRacClass);
    lCamPos = script.anchor;
}

void Director::findFrontHorse() {
    lCamFrontHorse = leaderNo();
    if (leaderHor() > 0) return;
    lCamFrontHorse = std::max(RaceF::runnerInStall(1), 1);                   // nobody has moved
    lCamCurVer = gRacRunVer[lCamFrontHorse];
}

void Director::followFrontHorse(const Cue& cue) {
    const float ver = gRacRunVer[lCamFrontHorse], step = 0.2f * PubF::gTimeElapsed;
    const bool bounded = cue.look == Cue::Rail;
    const float least = script.lCamMinVer, most = script.lCamMaxVer;
    if (lLast200 == 1 || (cue.lSecond == 0 && cue.lStatus != lCamStatus)) {
        lCamCurVer = bounded ? std::clamp(ver, least, most) : ver;
    } else if (bounded) {
        // From outside the bounds it first comes back to them.
        if (lCamCurVer < least || lCamCurVer > most) moveToward(lCamCurVer, lCamCurVer < least ? least : most, step);
        else moveToward(lCamCurVer, std::clamp(ver, least, most), step);
    } else if (const float hor = gRacRunHor[lCamFrontHorse]; hor <= 0 || hor > gRacFirstDistance[1]) {
        moveToward(lCamCurVer, ver, step);
    }
}

bool Director::SetDefaultCam(const Cue& cue) {
    if (gRacRunHor[lCamFrontHorse] > cue.lCheckPoint.hor()) return false;
    followFrontHorse(cue);
    shot = cue;
    lCamStatus = cue.lStatus;
    if (cue.lSpecialCamPos != noAnchor) lCamPos = cue.lSpecialCamPos;
    return true;
}

Vec3 Director::CalAllHorsePos(const Runners& runners) const {
    const Vec3 first = runners.gRunHorse[1].position();
    Vec3 low = first, high = first;
    for (int n = 2; n <= gNoofRacingHorse; ++n) {
        const Vec3 at = runners.gRunHorse[n].position();
        low = {std::min(low.x, at.x), 0, std::min(low.z, at.z)};
        high = {std::max(high.x, at.x), 0, std::max(high.z, at.z)};
    }
    return {(low.x + high.x) * 50, first.y * 100, (low.z + high.z) * 50};
}

void Director::ease(bool atOnce) {
    Values target{lCamPos, float(shot.lDistance), shot.lViewFrustum - 2, shot.lRot};
    const auto each = [](Values& v) {
        return std::array{&v.anchor.x, &v.anchor.y, &v.anchor.z, &v.distance, &v.fieldOfView, &v.turn.x, &v.turn.y};
    };
    const auto to = each(target), now = each(current), way = each(spans);
    for (std::size_t i = 0; i < to.size(); ++i) {
        if (lCamPrevStatus != lCamStatus) *way[i] = std::abs(*to[i] - *now[i]);
        *now[i] = RunF::CalNewCur(*to[i], *now[i], *way[i], atOnce ? 0 : shot.lSecond, PubF::gTimeElapsed);
    }
    lCamPrevStatus = lCamStatus;
}

void Director::getViewerCam(const Runners& runners) {
    findFrontHorse();
    lCamPos = script.anchor;
    const bool lookedAtField = shot.look == Cue::Field;
    for (const Cue& cue : script.cues) {
        if (SetDefaultCam(cue) && cue.endsSearch()) break;
    }
    const bool first = lCamPrevStatus == 0;                  // there is no picture yet that it could come from
    const bool cutAsWritten = lCamPrevStatus != lCamStatus && shot.lSecond == 0;
    const bool jumps = lLast200 == 1 || lReplyStart || first || cutAsWritten;
    if (lLast200 == 1) lLast200 = 2;
    lReplyStart = false;
    // Behind the line the camera stays and lets the field run through its last picture.
    if (gRacRunHor[lCamFrontHorse] > gRacDistance * 100) return;

    if (shot.look == Cue::Field) {
        lCamLookAt = CalAllHorsePos(runners);
    } else {
        const float ver = gTrack_LeftRight == 2 ? -lCamCurVer : lCamCurVer;
        CalActualHorPosition_New(lCamFrontHorse, true, runners.shownHor(lCamFrontHorse), ver, 0);
    }
    // From the field to the front runner, as at the start, it turns instead of leaping.
    if (lookedAtField != (shot.look == Cue::Field)) {
        lookAside = lookedAt - lCamLookAt;
        wayBack = {1, 0};
    }
    wayBack.toward(0, jumps ? 0 : 1.5f);
    lookedAt = lCamLookAt = lCamLookAt + lookAside * wayBack.value;
    ease(jumps);
    goAround(runners, jumps);
    place(runners, jumps);
}

}  // namespace MainF
