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

// Milliseconds for which the broadcast leaves the leader, for which it stays with her at least, and that lie between any
// two cuts; and the centimetres that a slow and a fast runner make in one.
constexpr float moment = 4000, atLeast = 5000, betweenCuts = 3000, slowPace = 1.5f, fastPace = 2;

// Metres between the line of sight to one runner and another who runs before her: from where on her face shows, and from
// where on there is nothing to gain.
constexpr float shows = 0.3f, isClear = 0.7f;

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

// How clear the view of a runner's face is: how many metres beside it the next one runs who could hide her, up to isClear.
float clearView(const Runners& runners, int runner, Vec3 eye) {
    constexpr float height = 1.6f;
    const Vec3 feet = runners.gRunHorse[runner].position(), way = feet + chest * 1.3f - eye;
    const float far = std::hypot(way.x, way.z), yaw = direction(eye, feet).y;
    float clear = isClear;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const Vec3 other = runners.gRunHorse[n].position();
        const float near = std::hypot(other.x - eye.x, other.z - eye.z);
        const float off = std::abs(aside(eye, other, yaw));
        if (n == runner || near >= far || off > 90 || eye.y + way.y * near / far > other.y + height) continue;
        clear = std::min(clear, near * std::sin(radians(off)));
    }
    return clear;
}

// Half its width and height at one metre's distance.
Vec2 halfPicture(const engine::Object& camera) {
    const engine::Mat4 projection = camera.projectionMatrix();
    return {1 / projection.m[0], 1 / projection.m[5]};
}

// Where a place shows: from -1 to 1 to the right and up. What lies behind the camera is far outside.
Vec2 inPicture(const engine::Object& camera, Vec3 place) {
    const engine::Mat4 view = camera.viewMatrix();
    const auto along = [&](int axis) {
        return view.m[axis] * place.x + view.m[axis + 4] * place.y + view.m[axis + 8] * place.z + view.m[axis + 12];
    };
    const Vec2 half = halfPicture(camera);
    const float ahead = std::max(along(2), 0.001f);
    return {along(0) / ahead / half.x, along(1) / ahead / half.y};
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

// The broadcast leaves the leader for a moment now and then. True at the cut there and back.
bool Director::chooseRunner() {
    const int before = lRunViewerFocusHorse;
    const bool live = gRacStatus == statusRunning && gRacMode == modeLive && lLast200 == 0 && lRaceCameraNo == 0;
    const bool away = before == 0 && shown < std::min(3, gNoofRacingHorse);
    const float passed = PubF::gTimeElapsed;
    sinceCut = live ? sinceCut + passed : 0;
    withLeader = live && before == 0 ? withLeader + passed : 0;
    leaderAlone = live && away ? leaderAlone + passed : 0;
    unseen = live ? std::max(unseen + (ownShown ? -5 * passed : passed), 0.0f) : 0;      // a glimpse of her isn't enough
    if (!live || (before != 0 && sinceCut > moment)) {
        lRunViewerFocusHorse = 0;
    } else if (withLeader > atLeast && sinceCut > betweenCuts) {
        if (const int next = whoseTurn(); next != 0 && hasTimeFor(next)) lRunViewerFocusHorse = next;
    }
    return lRunViewerFocusHorse != before;
}

// The player's own runner, when she hasn't been seen for a while and the home straight, which is the leader's, is far enough.
// The field, when the leader has got away from it and the other's turn isn't near. Else 0.
int Director::whoseTurn() const {
    constexpr float missed = 9000;                           // milliseconds
    constexpr float apart = 800;                             // centimetres: nearer to the leader she runs in the same picture
    const int own = gRacUserControlHorse;
    const bool behind = own != 0 && leaderHor() - gRacRunHor[own] > apart;
    const bool home = leaderHor() + moment * fastPace > gRacLastDistance[4];
    if (behind && !home && unseen > missed - betweenCuts) return unseen > missed ? own : 0;
    return leaderAlone > atLeast && leaderHor() < gRacLastDistance[3] ? groupLeader() : 0;
}

// Whether a moment with this runner would go without a cut by the script, and none would follow soon after it.
bool Director::hasTimeFor(int runner) const {
    const float from = gRacRunHor[runner], leader = leaderHor();
    return !scriptCuts(from, from + moment * fastPace) &&
           !scriptCuts(leader + moment * slowPace, leader + (moment + betweenCuts) * fastPace);
}

// Whether the script cuts while the front runner comes from one place to another.
bool Director::scriptCuts(float from, float to) const {
    int status = 0;
    for (const Cue& cue : script.cues) {
        const float mark = cue.lCheckPoint.hor();
        if (!cue.endsSearch() || mark <= from) continue;
        if (status != 0 && cue.lStatus != status && cue.lSecond == 0) return true;
        if (mark >= to) break;
        status = cue.lStatus;
        from = mark;
    }
    return false;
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
    if (lRunViewerFocusHorse != 0 && !atOnce) return;        // it stays on the side that goAround() has chosen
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
        if (SetDefaultCam(cue) && cue.endsSearch()) break;
    }
    const bool first = lCamPrevStatus == 0;                  // there is no picture yet that it could come from
    const bool cutAsWritten = lCamPrevStatus != lCamStatus && shot.lSecond == 0;
    const bool jumps = cuts || lLast200 == 1 || lReplyStart || first || cutAsWritten;
    if (jumps) sinceCut = 0;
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
    if (cuts && lRunViewerFocusHorse != 0) goAround(runners);
    place(runners, jumps);
    seeWhoShows(runners);
}

// Stands so far around the runner followed that nobody hides her, or as little as can be.
void Director::goAround(const Runners& runners) {
    const float straight = bearing;
    float clearest = -1, best = 0;
    for (const float around : {0, 10, -10, 20, -20, 30, -30}) {
        bearing = straight + around;
        const float clear = clearView(runners, lCamFrontHorse, standFor(1).position);
        if (clear <= clearest) continue;
        clearest = clear;
        best = bearing;
    }
    bearing = best;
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
float Director::growthFor(Vec3 one, Vec3 other) const {
    constexpr float most = 3;
    const Vec2 half = halfPicture(lMainCamera);
    float growth = 1;
    for (; growth < most; growth *= 1.1f) {
        const Stand stand = standFor(growth);
        const float apart = aside(stand.position, other, direction(stand.position, one).y);
        const float side = std::tan(radians(stand.fieldOfView / 2)) * half.x / half.y * wellInside;
        if (std::abs(apart) <= 2 * degrees(std::atan(side))) break;
    }
    return growth;
}

// Whom the picture is to hold with the front runner: the nearest, and as many more as little room takes, until the line
// comes into view; in the home straight the player's own, too. The shots of courses 1 and 3 keep their size.
Director::Company Director::findCompany(const Runners& runners) const {
    const bool grows = gRacLand != 1 && gRacLand != 3 && shot.look != Cue::Field;
    const bool nearLine = gRacRunHor[lCamFrontHorse] > gRacDistance * 100 - 6000;
    const bool decides = leaderHor() >= gRacLastDistance[3];             // the margin between the first two counts
    const bool longer = growth > 1.3f;                                   // who shows already stays a little longer
    const float forNext = !grows ? 1 : decides ? 2.5f : longer ? 1.9f : 1.6f, forMore = grows ? 1.5f : 1;
    const float forOwn = longer ? 2.2f : 1.9f;
    const auto* const sorted = gRacRunSortHor.begin();
    const auto placeOf = [&](int runner) { return int(std::find(sorted + 1, sorted + gNoofRacingHorse, runner) - sorted); };
    const auto at = [&](int place) { return runners.gRunHorse[sorted[place]].position(); };
    const int front = placeOf(lCamFrontHorse);
    Company found{front, front, front, 1};
    const auto makeRoom = [&](int place, float most) {
        const int first = std::min(found.first, place), last = std::max(found.last, place);
        const float needed = growthFor(at(first), at(last));
        if (needed > most) return false;
        found = {first, front, last, std::max(found.growth, needed)};
        return true;
    };
    const auto gap = [&](int place) { return std::abs(gRacRunHor[sorted[place]] - gRacRunHor[lCamFrontHorse]); };
    for (int others = 0; others < (nearLine ? 1 : 5) && others < gNoofRacingHorse - 1; ++others) {
        const int before = found.first - 1, behind = found.last + 1;
        const bool nearerBefore = before > 0 && (behind > gNoofRacingHorse || gap(before) < gap(behind));
        if (!makeRoom(nearerBefore ? before : behind, others == 0 ? forNext : forMore)) break;
    }
    const bool home = leaderHor() >= gRacLastDistance[4] && !nearLine;
    if (grows && home && gRacUserControlHorse != 0) makeRoom(placeOf(gRacUserControlHorse), forOwn);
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
    position.y = std::max(position.y + lift, (runners.gRunHorse[lCamFrontHorse].position() + chest).y + lowest);
    lMainCamera.setFieldOfView(fieldOfView);
    if (position == lCamLookAt * 0.01f) return;          // no direction to look in: the last pose stays
    lMainCamera.setPosition(position);
    if (shot.lFixRot != noRotation) lMainCamera.setEuler(shot.lFixRot);
    else aim(runners, company, {position, fieldOfView}, atOnce);
}

// The shots' angles suit a field in the middle of the track. Wherever the front runner is, she stays well in the picture,
// below its middle, so that what lies behind her shows; and those whom there is room for.
void Director::aim(const Runners& runners, const Company& company, const Stand& stand, bool atOnce) {
    const bool running = gRacStatus >= statusRunning;
    const Vec2 look = direction(stand.position, lCamLookAt * 0.01f), half = halfPicture(lMainCamera);
    const float down = look.x + current.turn.x, right = look.y + current.turn.y;
    const float share = company.last == company.first ? inTheMiddle : wellInside;
    const float side = degrees(std::atan(half.x * share)), low = degrees(std::atan(half.y)) * 0.5f;
    Vec2 wanted;
    if (running) {
        const float below = direction(stand.position, runners.gRunHorse[lCamFrontHorse].position() + chest).x - down;
        const bool field = shot.look == Cue::Field;      // then the others lie on both sides of her
        wanted.x = below - std::clamp(below, field ? -low : low / 2, low);
        // Who runs between her and the camera shows above the portraits, for which she may rise as far above the middle.
        float lowest = below;
        const auto hold = [&](int place) {
            const Vec3 runner = runners.gRunHorse[gRacRunSortHor[place]].position();
            const float off = aside(stand.position, runner, right + wanted.y);
            wanted.y += off - std::clamp(off, -side, side);
            lowest = std::max(lowest, direction(stand.position, runner + chest).x - down);
        };
        for (int place = company.first; place < company.front; ++place) hold(place);
        for (int place = company.last; place >= company.front; --place) hold(place);     // the front runner counts most
        const float covered = lowest - wanted.x - degrees(std::atan(half.y * portraits));
        wanted.x += std::clamp(covered, 0.0f, below - wanted.x + low);
    } else {
        const auto [least, most] = turnsToGate(runners, stand);
        wanted.y = least <= most ? std::clamp(0.0f, least, most) : (least + most) / 2;
    }
    glideToward(turnOn.x, wanted.x, atOnce ? 0 : 0.6f);
    glideToward(turnOn.y, wanted.y, atOnce ? 0 : 0.6f);
    lMainCamera.setEuler({down + turnOn.x, right + turnOn.y, 0});
}

void Director::seeWhoShows(const Runners& runners) {
    shown = 0;
    for (int n = 1; n <= gNoofRacingHorse; ++n) {
        const Vec2 at = inPicture(lMainCamera, runners.gRunHorse[n].position() + chest);
        shown += std::abs(at.x) < 1;
        if (n != gRacUserControlHorse) continue;
        ownShown = at.x > -miniMap && at.x < buttons && at.y > -portraits && at.y < 1 &&
                   clearView(runners, n, lMainCamera.position()) > shows;
    }
}

}  // namespace MainF
