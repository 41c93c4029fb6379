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
constexpr float wellInside = 0.65f;            // of the way from the picture's middle to its side, where panels lie
// The same way to the mini-map on the left, to the buttons on the right and down to the portraits.
constexpr float miniMap = 0.76f, buttons = 0.95f, portraits = 0.6f;

void moveToward(float& value, float target, float step) {
    value = value < target ? std::min(value + step, target) : std::max(value - step, target);
}

float degrees(float radians) { return radians * 180 / std::numbers::pi_v<float>; }
float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// Downward, and to the right.
Vec2 direction(Vec3 from, Vec3 to) {
    const Vec3 way = to - from;
    return {degrees(std::atan2(-way.y, std::hypot(way.x, way.z))), degrees(std::atan2(way.x, way.z))};
}

// Degrees to the right of a direction.
float aside(Vec3 from, Vec3 to, float yaw) {
    return std::remainder(direction(from, to).y - yaw, 360.0f);
}

// Half its width and height at one metre's distance.
Vec2 halfPicture(const engine::Object& camera) {
    const engine::Mat4 projection = camera.projectionMatrix();
    return {1 / projection.m[0], 1 / projection.m[5]};
}

}  // namespace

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

// For a picture that holds so many times as much as the shot's: from farther away first, then by a wider angle, since
// farther away there are trees.
Director::Stand Director::standFor(float growth) const {
    const float distance = std::min(current.distance * growth, std::max(current.distance, 7500.0f));
    const float side = radians(bearing.value), up = radians(elevation.value);
    const Vec3 way{std::cos(up) * std::sin(side), std::sin(up), std::cos(up) * std::cos(side)};
    const float half = std::tan(radians(current.fieldOfView / 2)) * current.distance * growth / distance;
    return {(lCamLookAt + way * distance) * 0.01f, 2 * degrees(std::atan(half))};
}

// Half the picture's width at one metre's distance.
float Director::halfWidth(float fieldOfView) const {
    const Vec2 half = halfPicture(lMainCamera);
    return std::tan(radians(fieldOfView / 2)) * half.x / half.y;
}

// How many degrees beside the leader they show from there whom the picture is to hold with her: the next one, the player's
// own unless she is far behind and, in the home straight, who will win. Over the last 100 m it is the next one alone, so
// that the line is seen from beside it.
float Director::spread(const Runners& runners, Vec3 eye) const {
    constexpr float farBehind = 4000;                        // centimetres
    const bool nearLine = leaderHor() > gRacLastDistance[1], home = !nearLine && leaderHor() > gRacLastDistance[4];
    const bool own = !nearLine && leaderHor() - gRacRunHor[gRacUserControlHorse] < farBehind;
    const float leader = direction(eye, runners.gRunHorse[lCamFrontHorse].position()).y;
    float widest = 0;
    for (const int runner : {gRacRunSortHor[2], own ? gRacUserControlHorse : 0, home ? gRacRunAIWinner[1] : 0}) {
        if (runner != 0) widest = std::max(widest, std::abs(aside(eye, runners.gRunHorse[runner].position(), leader)));
    }
    return widest;
}

// The camera stands toward the shot's anchor, but as near to the leader's front as it takes to show who follows her. Where
// that isn't enough, the picture holds a little more.
void Director::goAround(const Runners& runners, bool atOnce) {
    const bool running = gRacStatus >= statusRunning;
    float left = aside(lCamLookAt, current.anchor, bearing.value), size = 1;
    const bool follows = shot.look != Cue::Field && shot.lFixRot == noRotation;
    if (running && leaderHor() > 0 && follows) {
        const float ahead = runners.gRunHorse[lCamFrontHorse].euler().y;
        const float side = std::remainder(bearing.value - ahead, 360.0f);
        float toAnchor = aside(lCamLookAt, current.anchor, ahead);
        // It changes sides only for an anchor that lies clearly on the other one, and then before her.
        if (!atOnce && std::abs(std::sin(radians(toAnchor))) < 0.5f) toAnchor = std::copysign(toAnchor, side);
        const float room = degrees(std::atan(halfWidth(current.fieldOfView)));
        float least = 180;
        for (float most = 100; most >= 20 && least > room; most -= 4) {      // from beside her to almost before her
            const float wanted = std::clamp(toAnchor, -most, most);
            const Vec3 way{std::sin(radians(ahead + wanted)), 0, std::cos(radians(ahead + wanted))};
            const float widest = spread(runners, (lCamLookAt + way * current.distance) * 0.01f);
            if (widest >= least) continue;
            least = widest;
            left = wanted - side;
        }
        // Over the last 100 m the picture always holds more: the leader comes to its middle, and leaves less room behind her.
        size = std::clamp(least / room, leaderHor() > gRacLastDistance[1] ? 1.15f : 1.0f, 1.3f);
    }
    // It goes no faster than the eye follows, however close to her the anchor passes.
    bearing.toward(bearing.value + left, atOnce ? 0 : 3, 15);
    // The anchors are high; from half as high the horizon shows behind the runners.
    elevation.toward(-direction(lCamLookAt, current.anchor).x * (follows ? 0.5f : 1), atOnce ? 0 : 3, 15);
    growth.toward(running ? size : growthForGate(runners), atOnce ? 0 : 1.5f);
}

// How far to the right the camera turns at least and at most, so that no panel covers a runner in the gate. With no room
// for all of them the least is more than the most.
std::pair<float, float> Director::turnsToGate(const Runners& runners, const Stand& stand) const {
    const float half = halfWidth(stand.fieldOfView);
    const float right = direction(stand.position, lCamLookAt * 0.01f).y + current.turn.y;
    float least = -180, most = 180;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const float off = aside(stand.position, runners.gRunHorse[n].position(), right);
        least = std::max(least, off - degrees(std::atan(half * buttons)));
        most = std::min(most, off + degrees(std::atan(half * miniMap)));
    }
    return {least, most};
}

float Director::growthForGate(const Runners& runners) const {
    float growth = 1;
    for (; growth < 2; growth *= 1.05f) {
        const auto [least, most] = turnsToGate(runners, standFor(growth));
        if (least <= most) break;
    }
    return growth;
}

void Director::place(const Runners& runners, bool atOnce) {
    const bool running = gRacStatus >= statusRunning;
    auto [position, fieldOfView] = standFor(growth.value);
    // Over the hedges, and over the heads of runners who come so close that they would hide the others.
    constexpr float close = 10, lowest = 1.8f;           // metres, the second above the front runner's chest
    float nearest = close;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const Vec3 way = runners.gRunHorse[n].position() - position;
        nearest = std::min(nearest, std::hypot(way.x, way.z));
    }
    lift.toward(running ? (close - nearest) / 3 : 0, atOnce ? 0 : 0.4f);
    position.y = std::max(position.y + lift.value, (runners.gRunHorse[lCamFrontHorse].position() + chest).y + lowest);
    lMainCamera.setFieldOfView(fieldOfView);
    if (position == lCamLookAt * 0.01f) return;          // no direction to look in: the last pose stays
    lMainCamera.setPosition(position);
    if (shot.lFixRot != noRotation) lMainCamera.setEuler(shot.lFixRot);
    else aim(runners, {position, fieldOfView}, atOnce);
}

// The shots' angles suit a field in the middle of the track. Wherever the front runner is, she stays well in the picture,
// below its middle, so that what lies behind her shows; and those whom there is room for.
void Director::aim(const Runners& runners, const Stand& stand, bool atOnce) {
    const bool running = gRacStatus >= statusRunning;
    const Vec2 look = direction(stand.position, lCamLookAt * 0.01f), half = halfPicture(lMainCamera);
    const float down = look.x + current.turn.x, right = look.y + current.turn.y;
    const float low = degrees(std::atan(half.y)) * 0.5f;
    Vec2 wanted;
    if (running) {
        const Vec3 front = runners.gRunHorse[lCamFrontHorse].position();
        const float below = direction(stand.position, front + chest).x - down;
        const bool field = shot.look == Cue::Field;      // then the others lie on both sides of her
        wanted.x = below - std::clamp(below, field ? -low : low / 2, low);
        // How far from her, to the left and right, the picture holds the others: the first of them first, as long as there is
        // room. Who is 1.2 times the room away just shows; from there on she counts less and less, at 1.6 times not at all.
        const float leader = aside(stand.position, front, right), room = 2 * degrees(std::atan(half.x * wellInside));
        float least = 0, most = 0, lowest = below;
        for (int place = 1; place <= gNoofRacingHorse; ++place) {
            const int n = gRacRunSortHor[place] != 0 ? gRacRunSortHor[place] : place;   // no order before the first step
            const Vec3 runner = runners.gRunHorse[n].position();
            float off = aside(stand.position, runner, right + leader);
            off *= std::clamp((1.6f - std::abs(off) / room) / 0.4f, 0.0f, 1.0f);
            least = std::max(std::min(least, off), most - room);
            most = std::min(std::max(most, off), least + room);
            lowest = std::max(lowest, direction(stand.position, runner + chest).x - down);
        }
        // They stand around the middle. Half of the room that they leave is for the shot's own angle.
        const float middle = leader + (least + most) / 2, spare = std::max(room - most + least, 0.0f) / 4;
        wanted.y = middle - std::clamp(middle, -spare, spare);
        // Over the last 50 m the line comes to the middle with her. The camera aims 4 m ahead of her: her front is 2 m ahead,
        // and gets 2 m farther while the camera turns.
        const float away = degrees(std::atan(half.x * (gRacDistance * 100 - leaderHor()) / 5000));
        const float next = aside(stand.position, front + runners.gRunHorse[lCamFrontHorse].forward() * 4, right);
        wanted.y = std::clamp(wanted.y, next - away, next + away);
        // Who runs between her and the camera shows above the portraits, for which she may rise as far above the middle.
        const float covered = lowest - wanted.x - degrees(std::atan(half.y * portraits));
        wanted.x += std::clamp(covered, 0.0f, below - wanted.x + low);
    } else {
        const auto [least, most] = turnsToGate(runners, stand);
        wanted.y = least <= most ? std::clamp(0.0f, least, most) : (least + most) / 2;
    }
    turnDown.toward(wanted.x, atOnce ? 0 : 0.6f);
    turnRight.toward(wanted.y, atOnce ? 0 : 0.6f);
    lMainCamera.setEuler({down + turnDown.value, right + turnRight.value, 0});
}

}  // namespace MainF
