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

// Fractions; an alpha above 1 shows as opaque.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend bool operator==(const Color&, const Color&) = default;
};

}  // namespace engine
