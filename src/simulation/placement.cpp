// From the course to the scene: the pose of a runner, or of a point that the camera looks at.
#include "simulation/race.h"

#include "simulation/rules.h"

#include <glm/gtc/quaternion.hpp>

#include <algorithm>
#include <cmath>

using namespace RunV;

namespace MainF {
namespace {

glm::quat turned(float degrees, const glm::vec3& axis) { return glm::angleAxis(glm::radians(degrees), axis); }
const glm::vec3 X(1, 0, 0), Y(0, 1, 0), Z(0, 0, 1);

// A place in the scene with its own axes.
struct Pose {
    glm::vec3 position;
    glm::quat rotation;

    Pose(const TrackMarker& at)
        : position(at.position.x, 0, at.position.z),
          rotation(turned(at.euler.y, Y) * turned(at.euler.x, X) * turned(at.euler.z, Z)) {}
    void move(glm::vec3 along) { position += rotation * along; }
    void swing(const TrackMarker& center, float degrees) {
        const glm::quat turn = turned(degrees, Y);
        const glm::vec3 middle(center.position.x, 0, center.position.z);
        position = middle + turn * (position - middle);
        rotation = turn * rotation;
    }
    engine::Vec3 euler() const {
        const glm::mat3 m = glm::mat3_cast(rotation);
        const auto degrees = [](float radians) { return std::fmod(glm::degrees(radians) + 360, 360.0f); };
        return {degrees(std::asin(std::clamp(-m[2].y, -1.0f, 1.0f))), degrees(std::atan2(m[2].x, m[2].z)),
                degrees(std::atan2(m[0].y, m[1].y))};
    }
};

// Moves a value toward a target, not past it.
void ease(float& value, float target, float step) {
    value = value < target ? std::min(value + step, target) : std::max(value - step, target);
}

// Half a swing per bump that is left: out to the given side, then back.
void sway(int runner, float side, int& bumps, float step) {
    float& roll = lHorseLRBoomZ[runner];
    int& back = lHorseLRBoomMoveZ[runner];
    const float target = back == 0 ? side : 0;
    ease(roll, target, step);
    if (roll != target) return;
    back = 1 - back;
    --bumps;
}

}  // namespace

void CalActualHorPosition_New(int h, bool onlyPosition, float hor, float ver, float elapsed) {
    const bool clockwise = gTrack_LeftRight != 2;
    const float seconds = elapsed * 0.001f;
    float shift = 0;
    if (!onlyPosition) {   // the middle of the runner
        hor = gRacRunHor[h];
        ver = gRacRunVer[h] + gRunHorseActualHeight * 0.5f;
        if (!clockwise) ver = -ver;
        shift = -2.15f;
    }
    int i = 1;
    while (i < 19 && gTrackSeq[i + 2] != 0 && hor > gTrackPointDistance[i + 1]) ++i;
    const float from = gTrackPointDistance[i], to = gTrackPointDistance[i + 1];
    const float part = to > from ? (std::clamp(hor, from, to) - from) / (to - from) : 0;
    const TrackMarker &start = gTrackMarkers.points[gTrackSeq[i]], &end = gTrackMarkers.points[gTrackSeq[i + 1]];
    const float height = gRacLand == 2 ? RunF::CalHVActualUpDown(hor) : 0;
    const bool bend = gTrackCenter[i] != 0;

    Pose pose(start);
    if (bend) {
        pose.move({shift, height, (ver + gRoundVerAdj[i]) / 100});
        pose.rotation = turned(start.euler.y, Y);
        const float turn = CalAngle(start, end) * part;
        pose.swing(gTrackMarkers.centers[gTrackCenter[i]], clockwise ? turn : -turn);
    } else {
        const engine::Vec3 way = end.position - start.position;
        const float length = std::sqrt(way.x * way.x + way.y * way.y + way.z * way.z);
        pose.move({shift + length * part, height, ver / 100});
    }

    // Lean into a bend, sway after a bump, and a turn of the body on the way in or out.
    float &lean = lHorseLRRotZ[h], &yaw = lHorseLRRotY[h];
    ease(lean, !bend ? 0.0f : clockwise ? 4.0f : -4.0f, 10 * seconds);
    if (gRacRunLeftBoom[h] >= 1) sway(h, 1, gRacRunLeftBoom[h], 40 * seconds);
    else if (gRacRunRightBoom[h] >= 1) sway(h, -1, gRacRunRightBoom[h], 40 * seconds);
    else lHorseLRBoomZ[h] = 0;
    pose.rotation = pose.rotation * turned(-(lean + lHorseLRBoomZ[h]), Z);

    if (gRacRunTempVer[h] != gRacRunVer[h]) {
        ease(yaw, gRacRunTempVer[h] > gRacRunVer[h] ? 2.0f : -2.0f, 20 * seconds);
        gRacRunTempVer[h] = gRacRunVer[h];
    } else if (gRacRunTempHor[h] != gRacRunHor[h]) {
        ease(yaw, 0, 20 * seconds);
        gRacRunTempHor[h] = gRacRunHor[h];
    }
    pose.rotation = pose.rotation * turned(yaw, Y);

    const engine::Vec3 position{pose.position.x, pose.position.y, pose.position.z};
    if (onlyPosition) {
        lCamLookAt = position * 100;
    } else {
        lHorsePos[h] = position;
        lHorseRot[h] = pose.euler();
    }
}

}  // namespace MainF
