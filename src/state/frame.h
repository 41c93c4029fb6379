// What a GUI pass goes by: the design space of 1920 by 1080 units in which every screen is laid out, its place on the
// device's screen, the pass time and the busy flag.
#pragma once
#include "engine/types.h"

#include <string_view>

namespace engine {
class Object;
}

namespace PubF {

using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;

inline constexpr int gScreenWidth = 1920, gScreenHeight = 1080;

inline float gTimeElapsed = 0;           // milliseconds that this pass counts
inline bool gSystemProcessing = false;   // something is open or running that takes all input

// The play area in screen pixels: the whole height, and at most twice that in width, centred. Scenes fill it, too.
inline Rect gScreenRect;
void setPlayArea(int screenWidth, int screenHeight);   // each GUI pass does, since the screen's size may have changed

// From design units to screen pixels: places, lengths, and places inside a clip group.
inline float AWidth(float width) {
    return gScreenRect.width == gScreenWidth ? width : gScreenRect.width * (width / gScreenWidth);
}
inline float AHeight(float height) {
    return gScreenRect.height == gScreenHeight ? height : gScreenRect.height * (height / gScreenHeight);
}
inline float ALeft(float left) { return gScreenRect.x + AWidth(left); }
inline float ATop(float top) { return AHeight(top); }
inline float ALeft1(float left) { return AWidth(left); }
inline Rect ARect(float left, float top, float width, float height) {
    return {ALeft(left), ATop(top), AWidth(width), AHeight(height)};
}
inline Rect ARect(const Rect& design) { return ARect(design.x, design.y, design.width, design.height); }
// And back: lengths.
inline float AWidth_Rev(float width) {
    return gScreenRect.width == gScreenWidth ? width : gScreenWidth * width / gScreenRect.width;
}
inline float AHeight_Rev(float height) {
    return gScreenRect.height == gScreenHeight ? height : gScreenHeight * height / gScreenRect.height;
}

bool CheckInArea(Vec2 screenPoint, const Rect& design);       // edges included
bool isMouseOver(const Rect& rect, float x, float y);         // edges excluded, nothing converted

// Steps of moving things.
Vec3 MovePointBetweenVector(Vec3 from, Vec3 to, float distance);   // the point so far short of `to`, seen from `from`
// One step of a straight move that takes `span` milliseconds. z is 0.5 under way and rises to 1 after the arrival.
Vec3 VectorMove(Vec2 from, Vec2 to, Vec3 now, float span, float elapsed);
bool CheckAnimationisPlay(const engine::Object& animated, std::string_view state);

}  // namespace PubF
