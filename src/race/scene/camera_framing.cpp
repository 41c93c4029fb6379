// The camera director: where the camera stands and looks, so that the runners show and no panel covers them.
#include "race/scene/camera.h"

#include "simulation/race.h"

#include <algorithm>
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

// Where the shot looks from there: downward, and to the right. The camera turns beyond that for the runners to show.
Vec2 Director::shotDirection(const Stand& stand) const {
    const Vec2 look = direction(stand.position, lCamLookAt * 0.01f);
    return {look.x + current.turn.x, look.y + current.turn.y};
}

// How far to the right the camera turns at least and at most, so that no panel covers a runner in the gate. With no room
// for all of them the least is more than the most.
std::pair<float, float> Director::turnsToGate(const Runners& runners, const Stand& stand) const {
    const float half = halfWidth(stand.fieldOfView);
    const float right = shotDirection(stand).y;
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

// How far the camera turns beyond the shot's direction in the race, down and to the right. The shots' angles suit a field in
// the middle of the track. Wherever the front runner is, she stays well in the picture, below its middle, so that what lies
// behind her shows; and those whom there is room for.
Vec2 Director::turnToLeader(const Runners& runners, const Stand& stand) const {
    const auto [down, right] = shotDirection(stand);
    const Vec2 half = halfPicture(lMainCamera);
    const float halfWayDown = degrees(std::atan(half.y)) * 0.5f;
    const Vec3 front = runners.gRunHorse[lCamFrontHorse].position();
    const float leaderDown = direction(stand.position, front + chest).x - down;
    const bool field = shot.look == Cue::Field;      // then the others lie on both sides of her
    Vec2 wanted{leaderDown - std::clamp(leaderDown, field ? -halfWayDown : halfWayDown / 2, halfWayDown), 0};
    // How far from her, to the left and right, the picture holds the others: the first of them first, as long as there is
    // room. Who is 1.2 times the room away just shows; from there on she counts less and less, at 1.6 times not at all.
    const float leader = aside(stand.position, front, right), room = 2 * degrees(std::atan(half.x * wellInside));
    float least = 0, most = 0, lowestRunner = leaderDown;
    for (int place = 1; place <= gNoofRacingHorse; ++place) {
        const int n = gRacRunSortHor[place] != 0 ? gRacRunSortHor[place] : place;   // no order before the first step
        const Vec3 runner = runners.gRunHorse[n].position();
        float off = aside(stand.position, runner, right + leader);
        off *= std::clamp((1.6f - std::abs(off) / room) / 0.4f, 0.0f, 1.0f);
        least = std::max(std::min(least, off), most - room);
        most = std::min(std::max(most, off), least + room);
        lowestRunner = std::max(lowestRunner, direction(stand.position, runner + chest).x - down);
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
    const float covered = lowestRunner - wanted.x - degrees(std::atan(half.y * portraits));
    wanted.x += std::clamp(covered, 0.0f, leaderDown - wanted.x + halfWayDown);
    return wanted;
}

void Director::aim(const Runners& runners, const Stand& stand, bool atOnce) {
    Vec2 wanted;
    if (gRacStatus >= statusRunning) {
        wanted = turnToLeader(runners, stand);
    } else {
        const auto [least, most] = turnsToGate(runners, stand);
        wanted.y = least <= most ? std::clamp(0.0f, least, most) : (least + most) / 2;
    }
    turnDown.toward(wanted.x, atOnce ? 0 : 0.6f);
    turnRight.toward(wanted.y, atOnce ? 0 : 0.6f);
    const auto [down, right] = shotDirection(stand);
    lMainCamera.setEuler({down + turnDown.value, right + turnRight.value, 0});
}

}  // namespace MainF
