// A small software painter for the stand-in pictures: paths with curves, filled smoothly with colours and gradients.
// Any thread; each canvas belongs to one.
#pragma once
#include "engine/types.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine::paint {

// A colour written as 0xRRGGBB, and the steps that derive one from another.
Color rgb(unsigned hex, float alpha = 1);
Color mix(Color a, Color b, float part);
inline Color lighter(Color c, float part) { return mix(c, {1, 1, 1, c.a}, part); }
inline Color darker(Color c, float part) { return mix(c, {0.02f, 0.03f, 0.09f, c.a}, part); }
inline Color clear(Color c, float alpha) { return {c.r, c.g, c.b, alpha}; }

// x' = a x + c y + e, y' = b x + d y + f. The product applies the right one first.
struct Map {
    float a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;
    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    friend Map operator*(const Map& l, const Map& r);
    float scale() const;  // how much a length grows
};
inline Map move(float x, float y) { return {1, 0, 0, 1, x, y}; }
inline Map zoom(float x, float y) { return {x, 0, 0, y, 0, 0}; }
inline Map zoom(float s) { return zoom(s, s); }
Map turn(float degrees);  // clockwise

class Path {
public:
    Path& moveTo(float x, float y);
    Path& lineTo(float x, float y);
    Path& curveTo(float x1, float y1, float x2, float y2, float x, float y);
    Path& quadTo(float x1, float y1, float x, float y);
    Path& close();
    Path& box(float x, float y, float w, float h, float radius = 0);
    Path& ellipse(float x, float y, float rx, float ry);
    Path& circle(float x, float y, float r) { return ellipse(x, y, r, r); }
    // A star with that many points, or with equal radii a polygon; the first point is at the top.
    Path& star(int points, float x, float y, float outer, float inner);
    // "M x y", "L x y..", "C x1 y1 x2 y2 x y..", "Q x1 y1 x y..", "Z", and the shapes "O x y rx ry", "B x y w h r",
    // "S points x y outer inner".
    Path& draw(std::string_view commands);
    Path& add(const Path& other, const Map& map = {});

    // The outline of a pen that follows the path, with round ends. The width at the ends may differ from the middle's.
    Path stroke(float width) const { return stroke(width, width); }
    Path stroke(float width, float endWidth) const;

    struct Line {
        std::vector<Vec2> points;
        bool closed = false;
    };
    std::vector<Line> lines;
};

// One colour, or a gradient: between two points, or from a centre outwards.
struct Ink {
    Ink(Color c) : from(c), to(c) {}
    Ink(Color from, Color to, Vec2 a, Vec2 b) : from(from), to(to), a(a), b(b), kind(Linear) {}
    Ink(Color centre, Color edge, Vec2 middle, float radius)
        : from(centre), to(edge), a(middle), b{radius, 0}, kind(Radial) {}

    Color from, to;
    Vec2 a, b;
    enum Kind { Plain, Linear, Radial } kind = Plain;
};

// How much of each pixel of a rectangle is covered.
struct Mask {
    int x = 0, y = 0, width = 0, height = 0;
    std::vector<std::uint8_t> cover;   // 255: all of it
    float at(int px, int py) const {
        px -= x;
        py -= y;
        return px < 0 || py < 0 || px >= width || py >= height ? 0 : float(cover[std::size_t(py) * width + px]) / 255;
    }
    void blur(float radius);      // grows the rectangle as needed
    void strengthen(float times); // a blurred edge becomes a thick one
};

class Canvas {
public:
    Canvas(int width, int height);
    int width, height;
    Map to;                     // from the units of the caller to pixels
    const Mask* clip = nullptr; // only inside it, where set

    void fill(const Path& path, const Ink& ink);
    void fill(const Mask& mask, const Ink& ink);
    void draw(const Canvas& other, const Mask* inside = nullptr);  // one of the same size
    // A soft shadow or glow of the shape: `blur` and offset in the caller's units.
    void shadow(const Path& path, Color color, float blur, Vec2 offset = {});
    Mask mask(const Path& path) const;
    Mask cover() const;  // the opacity of what is painted so far
    // Thins out what is painted so far towards the picture's edges, over the given widths in pixels; 0 leaves an edge.
    void fadeEdges(float left, float top, float right, float bottom);

    std::vector<std::uint8_t> bytes() const;  // RGBA, row 0 at the top

private:
    using Pixel = float __attribute__((vector_size(16)));
    template <class Row>
    void scan(const Path& path, int margin, Row&& row) const;
    void blend(int y, int x0, int x1, const float* cover, const Ink& ink);
    std::vector<Pixel> pixels;  // colours times their alpha
};

}  // namespace engine::paint
