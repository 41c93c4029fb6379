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
// Of the way from the picture's middle to its side, where panels lie; and for a runner who is alone in it.
constexpr float wellInside = 0.68f, inTheMiddle = 0.3f;
// The same way to the mini-map on the left, to the buttons on the right and down to the portraits.
constexpr float miniMap = 0.76f, buttons = 0.95f, portraits = 0.6f;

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

void Director::prepare(engine::Object camera) {
    lMainCamera = camera;
    script = cameraScript(gRacLand, int(gRacDistance), gRacClass);
    lCamPos = script.anchor;
}

void Director::findFrontHorse() {
    if (lRunViewerFocusHorse != 0) {
        lCamFrontHorse = lRunViewerFocusHorse;
        return;
    }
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

// Where the leader has got away, the broadcast shows the field behind her now and then. True at the cut there and back.
bool Director::chooseRunner() {
    constexpr float alone = 5000, field = 4000;              // milliseconds with her, and with the others
    const int before = lRunViewerFocusHorse;
    const bool away = shown < std::min(3, gNoofRacingHorse) && leaderHor() < gRacLastDistance[3];
    const bool live = gRacStatus == statusRunning && gRacMode == modeLive && lLast200 == 0;
    watched = live && (away || before != 0) ? watched + PubF::gTimeElapsed : 0;
    if (!live || (before != 0 && watched > field)) lRunViewerFocusHorse = 0;
    else if (before == 0 && watched > alone) lRunViewerFocusHorse = groupLeader();
    if (lRunViewerFocusHorse == before) return false;
    watched = 0;
    return true;
}

// Who leads the largest group behind the leader.
int Director::groupLeader() const {
    constexpr float length = 1200;                           // centimetres
    int found = 0, most = -1;
    for (int first = 2; first <= gNoofRacingHorse; ++first) {
        const float end = gRacRunHor[gRacRunSortHor[first]] - length;
        int last = first;
        while (last < gNoofRacingHorse && gRacRunHor[gRacRunSortHor[last + 1]] > end) ++last;
        if (last - first <= most) continue;
        most = last - first;
        found = gRacRunSortHor[first];
    }
    return found;
}

void Director::followFrontHorse(const Cue& cue) {
    const float ver = gRacRunVer[lCamFrontHorse], step = 0.2f * PubF::gTimeElapsed;
    const bool bounded = cue.look == Cue::Rail;
    const float least = script.lCamMinVer, most = script.lCamMaxVer;
    if (cuts || lLast200 == 1 || (cue.lSecond == 0 && cue.lStatus != lCamStatus)) {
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
    // Around the runner it goes no faster than the eye follows, however close to her the anchor passes.
    const float fastest = 0.05f * PubF::gTimeElapsed, left = aside(lCamLookAt, current.anchor, bearing);
    bearing += atOnce ? left : std::clamp(left, -fastest, fastest);
}

void Director::getViewerCam(const Runners& runners) {
    cuts = chooseRunner();
    findFrontHorse();
    lCamPos = script.anchor;
    const bool lookedAtField = shot.look == Cue::Field;
    for (const Cue& cue : script.cues) {
        const bool ends = gRacDistance >= float(cue.shortest) && gRacDistance <= float(cue.longest);
        if (SetDefaultCam(cue) && ends) break;
    }
    const bool first = lCamPrevStatus == 0;                  // there is no picture yet that it could come from
    const bool cutAsWritten = lCamPrevStatus != lCamStatus && shot.lSecond == 0;
    const bool jumps = cuts || lLast200 == 1 || lReplyStart || first || cutAsWritten;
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
    if (lookedAtField != (shot.look == Cue::Field)) lookAside = lookedAt - lCamLookAt;
    for (float* axis : {&lookAside.x, &lookAside.y, &lookAside.z}) glideToward(*axis, 0, jumps ? 0 : 1.5f);
    lookedAt = lCamLookAt = lCamLookAt + lookAside;
    ease(jumps);
    place(runners, jumps);
}

// For a picture that holds so many times as much as the shot's: from farther away first, then by a wider angle, since
// farther away there are trees.
Director::Stand Director::standFor(float growth) const {
    const float distance = std::min(current.distance * growth, std::max(current.distance, 7500.0f));
    const Vec3 lookAt = lCamLookAt * 0.01f;
    Vec3 position = PubF::MovePointBetweenVector(current.anchor, lCamLookAt, distance) * 0.01f;
    const float away = std::hypot(position.x - lookAt.x, position.z - lookAt.z);
    position = {lookAt.x + away * std::sin(radians(bearing)), lookAt.y + (position.y - lookAt.y) * current.height,
                lookAt.z + away * std::cos(radians(bearing))};
    const float half = std::tan(radians(current.fieldOfView / 2)) * current.distance * growth / distance;
    return {position, 2 * degrees(std::atan(half))};
}

// How many times as much as the shot's a picture must hold to show both.
float Director::growthFor(Vec3 frontHorse, Vec3 other) const {
    constexpr float most = 3;
    const Vec2 half = halfPicture(lMainCamera);
    float growth = 1;
    for (; growth < most; growth *= 1.1f) {
        const Stand stand = standFor(growth);
        const float apart = aside(stand.position, other, direction(stand.position, frontHorse).y);
        const float side = std::tan(radians(stand.fieldOfView / 2)) * half.x / half.y * wellInside;
        if (std::abs(apart) <= 2 * degrees(std::atan(side))) break;
    }
    return growth;
}

// Whom the picture is to hold behind the front runner: the next one, and as many more as little room takes, until the
// line comes into view. The shots of courses 1 and 3 keep their size.
Director::Company Director::findCompany(const Runners& runners) const {
    const bool grows = gRacLand != 1 && gRacLand != 3 && shot.look != Cue::Field;
    const bool nearLine = gRacRunHor[lCamFrontHorse] > gRacDistance * 100 - 6000;
    const bool decides = leaderHor() >= gRacLastDistance[3];             // the margin between the first two counts
    const bool longer = growth > 1.3f;                                   // who shows already stays a little longer
    const float forNext = !grows ? 1 : decides ? 2.5f : longer ? 1.9f : 1.6f, forMore = grows ? 1.5f : 1;
    const auto* const sorted = gRacRunSortHor.begin();
    const int front = int(std::find(sorted + 1, sorted + gNoofRacingHorse, lCamFrontHorse) - sorted);
    const auto at = [&](int place) { return runners.gRunHorse[sorted[place]].position(); };
    Company found{front, front, 1};
    for (int place = front + 1; place <= std::min(front + (nearLine ? 1 : 5), gNoofRacingHorse); ++place) {
        const float needed = growthFor(at(front), at(place));
        if (needed > (place == front + 1 ? forNext : forMore)) break;
        found.last = place;
        found.growth = std::max(found.growth, needed);
    }
    return found;
}

// How far to the right the camera turns at least and at most, so that no panel covers a runner in the gate. With no room
// for all of them the least is more than the most.
std::pair<float, float> Director::turnsToGate(const Runners& runners, const Stand& stand) const {
    const Vec2 half = halfPicture(lMainCamera);
    const float halfWidth = std::tan(radians(stand.fieldOfView / 2)) * half.x / half.y;
    const float right = direction(stand.position, lCamLookAt * 0.01f).y + current.turn.y;
    float least = -180, most = 180;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const float off = aside(stand.position, runners.gRunHorse[n].position(), right);
        least = std::max(least, off - degrees(std::atan(halfWidth * buttons)));
        most = std::min(most, off + degrees(std::atan(halfWidth * miniMap)));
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
    const Vec3 frontHorse = runners.gRunHorse[lCamFrontHorse].position() + chest;
    const Company company = running && leaderNo() != 0 ? findCompany(runners) : Company{};
    glideToward(growth, running ? company.growth : growthForGate(runners), atOnce ? 0 : 1.5f);

    auto [position, fieldOfView] = standFor(growth);
    // Over the hedges, and over the heads of runners who come so close that they would hide the others.
    constexpr float close = 10, lowest = 1.8f;           // metres, the second above the front runner's chest
    float nearest = close;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const Vec3 way = runners.gRunHorse[n].position() - position;
        nearest = std::min(nearest, std::hypot(way.x, way.z));
    }
    glideToward(lift, running ? (close - nearest) / 3 : 0, atOnce ? 0 : 0.4f);
    position.y = std::max(position.y + lift, frontHorse.y + lowest);
    const Vec3 lookAt = lCamLookAt * 0.01f;
    lMainCamera.setFieldOfView(fieldOfView);
    if (position == lookAt) return;                      // no direction to look in: the last pose stays
    lMainCamera.setPosition(position);
    if (shot.lFixRot != noRotation) {
        lMainCamera.setEuler(shot.lFixRot);
        return;
    }
    // The shots' angles suit a field in the middle of the track. Wherever the front runner is, she stays well in the
    // picture, below its middle, so that what lies behind her shows; and those whom there is room for.
    const Vec2 look = direction(position, lookAt), half = halfPicture(lMainCamera);
    const float down = look.x + current.turn.x, right = look.y + current.turn.y;
    const float share = company.last == company.first ? inTheMiddle : wellInside;
    const float side = degrees(std::atan(half.x * share)), low = degrees(std::atan(half.y)) * 0.5f;
    Vec2 wanted;
    for (int place = company.last; place >= company.first; --place) {
        const float off = aside(position, runners.gRunHorse[gRacRunSortHor[place]].position(), right + wanted.y);
        wanted.y += off - std::clamp(off, -side, side);
    }
    if (running) {
        const float below = direction(position, frontHorse).x - down;
        const bool field = shot.look == Cue::Field;      // then the others lie on both sides of her
        wanted.x = below - std::clamp(below, field ? -low : low / 2, low);
        // Who runs between her and the camera shows above the portraits, for which she may rise as far above the middle.
        float lowest = below;
        for (int place = company.first; place <= company.last; ++place) {
            const Vec3 runner = runners.gRunHorse[gRacRunSortHor[place]].position() + chest;
            lowest = std::max(lowest, direction(position, runner).x - down);
        }
        const float covered = lowest - wanted.x - degrees(std::atan(half.y * portraits));
        wanted.x += std::clamp(covered, 0.0f, below - wanted.x + low);
    } else {
        const auto [least, most] = turnsToGate(runners, {position, fieldOfView});
        wanted.y = least <= most ? std::clamp(0.0f, least, most) : (least + most) / 2;
    }
    glideToward(turnOn.x, wanted.x, atOnce ? 0 : 0.6f);
    glideToward(turnOn.y, wanted.y, atOnce ? 0 : 0.6f);
    lMainCamera.setEuler({down + turnOn.x, right + turnOn.y, 0});

    shown = 0;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const float off = aside(position, runners.gRunHorse[n].position(), right + turnOn.y);
        shown += std::abs(off) < degrees(std::atan(half.x));
    }
}

}  // namespace MainF
