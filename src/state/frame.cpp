// The play area, and steps of moving things.
#include "state/frame.h"

#include "engine/app.h"

#include <algorithm>
#include <cmath>

namespace PubF {

void setPlayArea(int screenWidth, int screenHeight) {
    // A 2400 by 1080 screen gives min(2400, 2160) = 2160, so the area starts at x = 120; a screen
    // narrower than twice its height is used whole and starts at 0.
    const int width = std::min(screenWidth, screenHeight * 2);
    gScreenRect = {float((screenWidth - width) / 2), 0, float(width), float(screenHeight)};
    engine::setSceneArea(gScreenRect);
}

bool CheckInArea(Vec2 point, const Rect& design) {
    return point.x >= ALeft(design.x) && point.x <= ALeft(design.xMax()) && point.y >= ATop(design.y) &&
           point.y <= ATop(design.yMax());
}

bool isMouseOver(const Rect& rect, float x, float y) {
    return x > rect.x && x < rect.xMax() && y > rect.y && y < rect.yMax();
}

Vec3 MovePointBetweenVector(Vec3 from, Vec3 to, float distance) {
    const Vec3 way = to - from;
    const float length = std::sqrt(way.z * way.z + (way.x * way.x + way.y * way.y));
    // Two equal points have no direction, and the division by the length below would yield NaN.
    if (length == 0) return to;
    // From 0 to 10 with distance 4 this gives 0 + 10 * 6 / 10 = 6. A distance beyond the length
    // lands behind `from`.
    const auto part = [&](float start, float along) { return start + along * (length - distance) / length; };
    return {part(from.x, way.x), part(from.y, way.y), part(from.z, way.z)};
}

Vec3 VectorMove(Vec2 from, Vec2 to, Vec3 now, float span, float elapsed) {
    const auto step = [&](float start, float end, float value) {
        // The speed comes from the whole way, not from what is left, so it stays even; the clamp
        // stops an overshoot, which lets the test for arrival compare exactly.
        if (start > end) return std::max(value - (start - end) * elapsed / span, end);
        return start < end ? std::min(value + (end - start) * elapsed / span, end) : end;
    };
    const float x = step(from.x, to.x, now.x), y = step(from.y, to.y, now.y);
    if (x != to.x || y != to.y) return {x, y, 0.5f};
    // At 0.5 / 300 per millisecond, z climbs from 0.5 to 1 in 300 ms, beginning in the very step
    // that arrives.
    return {x, y, now.z >= 1 ? now.z : std::min(now.z + elapsed * 0.5f / 300, 1.0f)};
}

bool CheckAnimationisPlay(const engine::Object& animated, std::string_view state) { return animated.state() == state; }

}  // namespace PubF
