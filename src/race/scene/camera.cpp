// The camera director.
#include "race/scene/camera.h"

#include "simulation/card.h"
#include "simulation/race.h"
#include "simulation/rules.h"
#include "state/frame.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

using namespace RunV;
using engine::Vec2, engine::Vec3;

namespace MainF {
namespace {

constexpr Vec3 chest{0, 0.9f, 0};              // above a runner's feet, in metres
constexpr float wellInside = 0.75f;            // of the way from the picture's middle to its side

void moveToward(float& value, float target, float step) {
    value = value < target ? std::min(value + step, target) : std::max(value - step, target);
}

// Most of the way in `seconds`, the faster the farther it is.
void glideToward(float& value, float target, float seconds) {
    value += (target - value) * (seconds > 0 ? 1 - std::exp(-2 * PubF::gTimeElapsed / 1000 / seconds) : 1);
}

float degrees(float radians) { return radians * 180 / std::numbers::pi_v<float>; }
float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// Downward, and to the right.
Vec2 direction(Vec3 from, Vec3 to) {
    const Vec3 way = to - from;
    return {degrees(std::atan2(-way.y, std::hypot(way.x, way.z))), degrees(std::atan2(way.x, way.z))};
}

// Half its width and height at one metre's distance.
Vec2 halfPicture(const engine::Object& camera) {
    const engine::Mat4 projection = camera.projectionMatrix();
    return {1 / projection.m[0], 1 / projection.m[5]};
}

}  // namespace

void Director::prepare(engine::Object camera) {
    lMainCamera = camera;
    script = cameraScript(gRacLand, int(gRacDistance), gRacClass);
    lCamPos = script.anchor;
}

void Director::findFrontHorse() {
    lCamFrontHorse = 1;
    float most = 0;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        if (gRacRunHor[n] <= most) continue;
        most = gRacRunHor[n];
        lCamFrontHorse = n;
    }
    if (most > 0) return;
    if (const int first = RaceF::runnerInStall(1)) lCamFrontHorse = first;   // nobody has moved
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
    // The anchors are high; from half as high the horizon shows behind the runners.
    const bool low = shot.look != Cue::Field && shot.lFixRot == noRotation;
    Values target{lCamPos, float(shot.lDistance), shot.lViewFrustum - 2, shot.lRot, low ? 0.5f : 1};
    const auto each = [](Values& v) {
        return std::array{&v.anchor.x, &v.anchor.y, &v.anchor.z, &v.distance, &v.fieldOfView, &v.turn.x, &v.turn.y, &v.height};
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
    for (const Cue& cue : script.cues) {
        const bool ends = gRacDistance >= float(cue.shortest) && gRacDistance <= float(cue.longest);
        if (SetDefaultCam(cue) && ends) break;
    }
    const bool jumps = lLast200 == 1 || lReplyStart || (lCamPrevStatus != lCamStatus && shot.lSecond == 0);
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
    ease(jumps);
    place(runners, jumps);
}

// For a picture that holds so many times as much as the shot's: from farther away first, then by a wider angle, since
// farther away there are trees.
Director::Stand Director::standFor(float growth) const {
    const float distance = std::min(current.distance * growth, std::max(current.distance, 7500.0f));
    const Vec3 lookAt = lCamLookAt * 0.01f;
    Vec3 position = PubF::MovePointBetweenVector(current.anchor, lCamLookAt, distance) * 0.01f;
    position.y = lookAt.y + (position.y - lookAt.y) * current.height;
    const float half = std::tan(radians(current.fieldOfView / 2)) * current.distance * growth / distance;
    return {position, 2 * degrees(std::atan(half))};
}

// Where the front runner has got away, the picture grows until the next one shows as well.
float Director::growthForCompany(Vec3 frontHorse, Vec3 next) const {
    constexpr float most = 5;
    if (gRacLand == 1 || gRacLand == 3 || shot.look == Cue::Field || gRacStatus != statusRunning) return 1;
    const Vec2 half = halfPicture(lMainCamera);
    float growth = 1;
    for (; growth < most; growth *= 1.1f) {
        const Stand stand = standFor(growth);
        const float apart = std::remainder(direction(stand.position, next).y - direction(stand.position, frontHorse).y, 360.0f);
        const float side = std::tan(radians(stand.fieldOfView / 2)) * half.x / half.y * wellInside;
        if (std::abs(apart) <= 2 * degrees(std::atan(side))) break;
    }
    return growth;
}

void Director::place(const Runners& runners, bool atOnce) {
    const Vec3 frontHorse = runners.gRunHorse[lCamFrontHorse].position() + chest;
    const Vec3 next = runners.gRunHorse[gRacRunSortHor[2] ? gRacRunSortHor[2] : lCamFrontHorse].position() + chest;
    const bool running = gRacStatus == statusRunning;
    glideToward(growth, growthForCompany(frontHorse, next), atOnce ? 0 : 1.5f);

    const auto [position, fieldOfView] = standFor(growth);
    const Vec3 lookAt = lCamLookAt * 0.01f;
    lMainCamera.setFieldOfView(fieldOfView);
    if (position == lookAt) return;                      // no direction to look in: the last pose stays
    lMainCamera.setPosition(position);
    if (shot.lFixRot != noRotation) {
        lMainCamera.setEuler(shot.lFixRot);
        return;
    }
    // The shots' angles suit a field in the middle of the track. Wherever the front runner is, she stays well in the
    // picture, below its middle, so that what lies behind her shows; and the next one too, where there is room.
    const Vec2 look = direction(position, lookAt), half = halfPicture(lMainCamera);
    const float down = look.x + current.turn.x, right = look.y + current.turn.y;
    const float side = degrees(std::atan(half.x * wellInside)), low = degrees(std::atan(half.y)) * 0.5f;
    Vec2 wanted;
    for (const Vec3& runner : {next, frontHorse}) {
        const float off = std::remainder(direction(position, runner).y - right - wanted.y, 360.0f);
        if (running) wanted.y += off - std::clamp(off, -side, side);
    }
    const float below = direction(position, frontHorse).x - down;
    const bool field = shot.look == Cue::Field;          // then the others lie on both sides of her
    if (running) wanted.x = below - std::clamp(below, field ? -low : low / 2, low);
    glideToward(turnOn.x, wanted.x, atOnce ? 0 : 0.6f);
    glideToward(turnOn.y, wanted.y, atOnce ? 0 : 0.6f);
    lMainCamera.setEuler({down + turnOn.x, right + turnOn.y, 0});
}

}  // namespace MainF
