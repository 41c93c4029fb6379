// The few plain value types that the whole program passes around.
#pragma once
#include <cstdint>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;
    friend bool operator==(const Vec2&, const Vec2&) = default;
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    friend bool operator==(const Vec3&, const Vec3&) = default;
    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
};

struct Quat {
    float x = 0, y = 0, z = 0, w = 1;
    friend bool operator==(const Quat&, const Quat&) = default;
};

struct Mat4 {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};  // column by column
};

// x to the right, y down, in whatever unit the caller works in.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    float xMax() const { return x + width; }
    float yMax() const { return y + height; }
    bool contains(Vec2 p) const { return p.x >= x && p.x < xMax() && p.y >= y && p.y < yMax(); }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// What both cover; without any area where they don't meet.
inline Rect intersection(const Rect& a, const Rect& b) {
    const float x = a.x > b.x ? a.x : b.x, y = a.y > b.y ? a.y : b.y;
    const float width = (a.xMax() < b.xMax() ? a.xMax() : b.xMax()) - x;
    const float height = (a.yMax() < b.yMax() ? a.yMax() : b.yMax()) - y;
    return width > 0 && height > 0 ? Rect{x, y, width, height} : Rect{x, y, 0, 0};
}

// Fractions; an alpha above 1 shows as opaque.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend bool operator==(const Color&, const Color&) = default;
};

}  // namespace engine
