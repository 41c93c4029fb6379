// The software painter: paths, masks, and their way onto the canvas.
#include "engine/standins/canvas.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine::paint {

Color rgb(unsigned hex, float alpha) {
    return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, alpha};
}

Color mix(Color a, Color b, float part) {
    return {a.r + (b.r - a.r) * part, a.g + (b.g - a.g) * part, a.b + (b.b - a.b) * part, a.a + (b.a - a.a) * part};
}

Map operator*(const Map& l, const Map& r) {
    return {l.a * r.a + l.c * r.b, l.b * r.a + l.d * r.b, l.a * r.c + l.c * r.d, l.b * r.c + l.d * r.d,
            l.a * r.e + l.c * r.f + l.e, l.b * r.e + l.d * r.f + l.f};
}

float Map::scale() const { return std::sqrt(std::abs(a * d - b * c)); }

Map turn(float degrees) {
    const float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    return {c, s, -s, c, 0, 0};
}

// ---- Paths ----

Path& Path::moveTo(float x, float y) {
    lines.push_back({{{x, y}}});
    return *this;
}

Path& Path::lineTo(float x, float y) {
    if (lines.empty()) return moveTo(x, y);
    if (lines.back().closed) moveTo(lines.back().points[0].x, lines.back().points[0].y);
    lines.back().points.push_back({x, y});
    return *this;
}

Path& Path::curveTo(float x1, float y1, float x2, float y2, float x, float y) {
    if (lines.empty()) moveTo(x1, y1);
    const Vec2 p = lines.back().points.back();
    const float length = std::hypot(x1 - p.x, y1 - p.y) + std::hypot(x2 - x1, y2 - y1) + std::hypot(x - x2, y - y2);
    const int steps = std::clamp(int(std::sqrt(length) * 1.8f), 12, 44);
    for (int i = 1; i <= steps; ++i) {
        const float t = float(i) / steps, u = 1 - t, a = u * u * u, b = 3 * u * u * t, c = 3 * u * t * t, d = t * t * t;
        lineTo(a * p.x + b * x1 + c * x2 + d * x, a * p.y + b * y1 + c * y2 + d * y);
    }
    return *this;
}

Path& Path::quadTo(float x1, float y1, float x, float y) {
    if (lines.empty()) moveTo(x1, y1);
    const Vec2 p = lines.back().points.back();
    return curveTo(p.x + (x1 - p.x) * 2 / 3, p.y + (y1 - p.y) * 2 / 3, x + (x1 - x) * 2 / 3, y + (y1 - y) * 2 / 3, x,
                   y);
}

Path& Path::close() {
    if (!lines.empty()) lines.back().closed = true;
    return *this;
}

Path& Path::box(float x, float y, float w, float h, float r) {
    r = std::min({r, w / 2, h / 2});
    if (r <= 0) return moveTo(x, y).lineTo(x + w, y).lineTo(x + w, y + h).lineTo(x, y + h).close();
    const float k = r * 0.4477f;  // where the control points of a quarter circle lie
    moveTo(x + r, y).lineTo(x + w - r, y).curveTo(x + w - k, y, x + w, y + k, x + w, y + r);
    lineTo(x + w, y + h - r).curveTo(x + w, y + h - k, x + w - k, y + h, x + w - r, y + h);
    lineTo(x + r, y + h).curveTo(x + k, y + h, x, y + h - k, x, y + h - r);
    return lineTo(x, y + r).curveTo(x, y + k, x + k, y, x + r, y).close();
}

Path& Path::ellipse(float x, float y, float rx, float ry) {
    const float kx = rx * 0.5523f, ky = ry * 0.5523f;
    moveTo(x, y - ry)
        .curveTo(x + kx, y - ry, x + rx, y - ky, x + rx, y)
        .curveTo(x + rx, y + ky, x + kx, y + ry, x, y + ry);
    return curveTo(x - kx, y + ry, x - rx, y + ky, x - rx, y)
        .curveTo(x - rx, y - ky, x - kx, y - ry, x, y - ry)
        .close();
}

Path& Path::star(int points, float x, float y, float outer, float inner) {
    const int corners = outer == inner ? points : points * 2;
    for (int i = 0; i < corners; ++i) {
        const float angle = 6.2831853f * i / corners, r = i % 2 ? inner : outer;
        const float px = x + r * std::sin(angle), py = y - r * std::cos(angle);
        if (i == 0) moveTo(px, py);
        else lineTo(px, py);
    }
    return close();
}

static int numbersOf(char command) {
    switch (command) {
        case 'C': return 6;
        case 'B': case 'S': return 5;
        case 'Q': case 'O': return 4;
        default: return 2;
    }
}

Path& Path::draw(std::string_view text) {
    const char *at = text.data(), *end = at + text.size();
    char command = 0;
    while (at < end) {
        if (*at == ' ' || *at == ',') { ++at; continue; }
        if (*at >= 'A' && *at <= 'Z') {
            command = *at++;
            if (command == 'Z') close();
            continue;
        }
        const int count = numbersOf(command);
        float v[6] = {};
        for (int i = 0; i < count; ++i) {
            while (at < end && (*at == ' ' || *at == ',')) ++at;
            const auto [next, error] = std::from_chars(at, end, v[i]);
            if (error != std::errc()) return *this;
            at = next;
        }
        switch (command) {
            case 'M': moveTo(v[0], v[1]); command = 'L'; break;
            case 'L': lineTo(v[0], v[1]); break;
            case 'C': curveTo(v[0], v[1], v[2], v[3], v[4], v[5]); break;
            case 'Q': quadTo(v[0], v[1], v[2], v[3]); break;
            case 'O': ellipse(v[0], v[1], v[2], v[3]); break;
            case 'B': box(v[0], v[1], v[2], v[3], v[4]); break;
            case 'S': star(int(v[0]), v[1], v[2], v[3], v[4]); break;
            default: return *this;
        }
    }
    return *this;
}

Path& Path::add(const Path& other, const Map& map) {
    for (const Line& line : other.lines) {
        lines.push_back(line);
        for (Vec2& p : lines.back().points) p = map(p);
    }
    return *this;
}

Path Path::stroke(float width, float endWidth) const {
    Path result;
    std::vector<Vec2> normals;
    for (const Line& line : lines) {
        std::vector<Vec2> points;
        for (const Vec2& p : line.points)
            if (points.empty() || std::hypot(p.x - points.back().x, p.y - points.back().y) > 1e-3f) points.push_back(p);
        if (line.closed && points.size() > 2 &&
            std::hypot(points[0].x - points.back().x, points[0].y - points.back().y) < 1e-3f)
            points.pop_back();
        const int n = int(points.size()), links = line.closed ? n : n - 1;
        const auto radius = [&](int i) {
            if (line.closed || n < 2) return width / 2;
            const float t = std::abs(2 * float(i) / float(n - 1) - 1);
            return (width + (endWidth - width) * t * t) / 2;
        };
        normals.resize(std::size_t(std::max(links, 0)));
        for (int i = 0; i < links; ++i) {
            const Vec2 a = points[i], b = points[(i + 1) % n];
            const float length = std::hypot(b.x - a.x, b.y - a.y);
            normals[i] = {(b.y - a.y) / length, (a.x - b.x) / length};
        }
        // Where the path bends softly, two pieces share their corners; at a sharp turn and at the ends stands a disc.
        // Everything runs clockwise, so that pieces that overlap add up instead of cancelling out.
        const auto corner = [&](int link, int i) {
            const int other = link == i % n ? (i + links - 1) % links : i % links;
            const Vec2 own = normals[link], sum{own.x + normals[other].x, own.y + normals[other].y};
            const bool end = !line.closed && (i == 0 || i == n - 1);
            const float square = sum.x * sum.x + sum.y * sum.y, r = radius(i % n);
            if (end || square < 3) return Vec2{own.x * r, own.y * r};
            return Vec2{sum.x * 2 * r / square, sum.y * 2 * r / square};
        };
        for (int i = 0; i < links; ++i) {
            const Vec2 a = points[i], b = points[(i + 1) % n], p = corner(i, i), q = corner(i, i + 1);
            result.moveTo(a.x + p.x, a.y + p.y)
                .lineTo(b.x + q.x, b.y + q.y)
                .lineTo(b.x - q.x, b.y - q.y)
                .lineTo(a.x - p.x, a.y - p.y)
                .close();
        }
        for (int i = 0; i < n; ++i) {
            const bool end = !line.closed && (i == 0 || i == n - 1);
            const Vec2 before = end ? Vec2{} : normals[(i + links - 1) % links], after = end ? Vec2{} : normals[i];
            if (end || before.x * after.x + before.y * after.y < 0.5f)
                result.circle(points[i].x, points[i].y, radius(i));
        }
    }
    return result;
}

// ---- Masks ----

void Mask::blur(float radius) {
    const int r = std::max(1, int(radius / 2 + 0.5f)), pad = r * 3;
    Mask wide{x - pad, y - pad, width + 2 * pad, height + 2 * pad, {}};
    wide.cover.assign(std::size_t(wide.width) * wide.height, 0);
    for (int row = 0; row < height; ++row)
        std::copy_n(&cover[std::size_t(row) * width], width, &wide.cover[std::size_t(row + pad) * wide.width + pad]);
    // Three running means come close to a bell curve.
    std::vector<float> line(std::max(wide.width, wide.height)), sums(line.size() + 1);
    const auto pass = [&](std::uint8_t* first, int count, std::size_t step) {
        for (int i = 0; i < count; ++i) line[i] = first[i * step];
        for (int round = 0; round < 3; ++round) {
            for (int i = 0; i < count; ++i) sums[i + 1] = sums[i] + line[i];
            for (int i = 0; i < count; ++i)
                line[i] = (sums[std::min(count, i + r + 1)] - sums[std::max(0, i - r)]) / float(2 * r + 1);
        }
        for (int i = 0; i < count; ++i) first[i * step] = std::uint8_t(std::clamp(line[i] + 0.5f, 0.f, 255.f));
    };
    for (int row = 0; row < wide.height; ++row) pass(&wide.cover[std::size_t(row) * wide.width], wide.width, 1);
    for (int column = 0; column < wide.width; ++column) pass(&wide.cover[column], wide.height, wide.width);
    *this = std::move(wide);
}

void Mask::strengthen(float times) {
    for (std::uint8_t& part : cover) part = std::uint8_t(std::min(float(part) * times, 255.f));
}

// ---- Canvas ----

Canvas::Canvas(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}

// Calls row(y, first x, end x, cover) for each row that the path touches, up to `margin` pixels outside the canvas.
// Each edge leaves the change of coverage it causes in the cells it crosses; a running sum over the row gives the
// cover.
template <class Row>
void Canvas::scan(const Path& path, int margin, Row&& row) const {
    struct Edge { float x0, y0, x1, y1, slope, sign; };
    std::vector<Edge> edges;
    const float left = float(-margin), right = float(width + margin), top = float(-margin),
                bottom = float(height + margin);
    float low = bottom, high = top, minX = right, maxX = left;
    for (const Path::Line& line : path.lines) {
        const std::size_t n = line.points.size();
        if (n < 2) continue;
        Vec2 previous = to(line.points[n - 1]);
        for (const Vec2& point : line.points) {
            const Vec2 a = previous, b = to(point);
            previous = b;
            if (a.y == b.y || std::max(a.y, b.y) <= top || std::min(a.y, b.y) >= bottom) continue;
            Edge e = a.y < b.y ? Edge{a.x, a.y, b.x, b.y, 0, 1} : Edge{b.x, b.y, a.x, a.y, 0, -1};
            e.slope = (e.x1 - e.x0) / (e.y1 - e.y0);
            edges.push_back(e);
            low = std::min(low, e.y0);
            high = std::max(high, e.y1);
            minX = std::min({minX, e.x0, e.x1});
            maxX = std::max({maxX, e.x0, e.x1});
        }
    }
    minX = std::max(minX, left);
    maxX = std::min(maxX, right);
    if (edges.empty() || minX >= maxX) return;
    std::sort(edges.begin(), edges.end(), [](const Edge& a, const Edge& b) { return a.y0 < b.y0; });
    const int x0 = int(std::floor(minX)), x1 = std::min(int(std::ceil(maxX)), width + margin), cells = x1 - x0;
    std::vector<float> cover(cells + 2);
    std::vector<const Edge*> active;
    std::size_t next = 0;
    const int end = int(std::ceil(std::min(high, bottom)));
    for (int y = int(std::floor(std::max(low, top))); y < end; ++y) {
        while (next < edges.size() && edges[next].y0 < y + 1) active.push_back(&edges[next++]);
        std::erase_if(active, [&](const Edge* e) { return e->y1 <= y; });
        if (active.empty()) continue;
        std::fill(cover.begin(), cover.end(), 0.f);
        for (const Edge* e : active) {
            const float ya = std::max(e->y0, float(y)), yb = std::min(e->y1, float(y + 1)), dy = (yb - ya) * e->sign;
            if (yb <= ya) continue;
            float xa = std::clamp(e->x0 + (ya - e->y0) * e->slope - x0, 0.f, float(cells));
            float xb = std::clamp(e->x0 + (yb - e->y0) * e->slope - x0, 0.f, float(cells));
            if (xa > xb) std::swap(xa, xb);
            const int first = int(xa), last = int(std::ceil(xb));
            if (last <= first + 1) {  // within one cell
                const float part = (xa + xb) / 2 - first;
                cover[first] += dy * (1 - part);
                cover[first + 1] += dy * part;
                continue;
            }
            const float per = 1 / (xb - xa);
            for (int cell = first; cell < last; ++cell) {
                const float from = std::max(xa, float(cell)), till = std::min(xb, float(cell + 1));
                const float step = (till - from) * per, inside = step * (1 - ((from + till) / 2 - cell));
                cover[cell] += dy * inside;
                cover[cell + 1] += dy * (step - inside);
            }
        }
        float sum = 0;
        for (int i = 0; i < cells; ++i) {
            sum += cover[i];
            cover[i] = std::min(std::abs(sum), 1.f);
        }
        row(y, x0, x1, cover.data());
    }
}

void Canvas::blend(int y, int x0, int x1, const float* cover, const Ink& ink) {
    Pixel* line = &pixels[std::size_t(y) * width];
    const auto premultiplied = [](Color c) { return Pixel{c.r * c.a, c.g * c.a, c.b * c.a, c.a}; };
    const Pixel from = premultiplied(ink.from), span = premultiplied(ink.to) - from;
    const auto put = [&](int x, const Pixel& colour) {
        float part = cover[x - x0];
        if (clip) part *= clip->at(x, y);
        if (part <= 0.002f) return;
        const Pixel source = colour * part;
        line[x] = source + line[x] * (1 - source[3]);
    };
    const int first = std::max(x0, 0), last = std::min(x1, width);
    if (ink.kind == Ink::Plain) {
        for (int x = first; x < last; ++x) put(x, from);
        return;
    }
    const Vec2 a = to(ink.a);
    if (ink.kind == Ink::Linear) {
        const Vec2 b = to(ink.b);
        const float dx = b.x - a.x, dy = b.y - a.y, square = std::max(dx * dx + dy * dy, 1e-6f);
        const float start = ((0.5f - a.x) * dx + (y + 0.5f - a.y) * dy) / square, step = dx / square;
        for (int x = first; x < last; ++x) put(x, from + span * std::clamp(start + step * x, 0.f, 1.f));
    } else {
        const float per = 1 / std::max(ink.b.x * to.scale(), 1e-3f), dy = y + 0.5f - a.y;
        for (int x = first; x < last; ++x) {
            const float dx = x + 0.5f - a.x;
            put(x, from + span * std::min(std::sqrt(dx * dx + dy * dy) * per, 1.f));
        }
    }
}

void Canvas::fill(const Path& path, const Ink& ink) {
    scan(path, 0, [&](int y, int x0, int x1, const float* cover) { blend(y, x0, x1, cover, ink); });
}

void Canvas::fill(const Mask& mask, const Ink& ink) {
    std::vector<float> line(mask.width);
    for (int row = std::max(0, -mask.y); row < mask.height && row + mask.y < height; ++row) {
        const std::uint8_t* from = &mask.cover[std::size_t(row) * mask.width];
        for (int i = 0; i < mask.width; ++i) line[i] = float(from[i]) / 255;
        blend(row + mask.y, mask.x, mask.x + mask.width, line.data(), ink);
    }
}

void Canvas::draw(const Canvas& other, const Mask* inside) {
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const std::size_t i = std::size_t(y) * width + x;
            const Pixel source = other.pixels[i] * (inside ? inside->at(x, y) : 1.f);
            pixels[i] = source + pixels[i] * (1 - source[3]);
        }
}

Mask Canvas::mask(const Path& path) const {
    // Only the part that the path covers.
    Vec2 low{float(width), float(height)}, high{};
    for (const Path::Line& line : path.lines)
        for (const Vec2& point : line.points) {
            const Vec2 at = to(point);
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    Mask result;
    result.x = std::clamp(int(low.x) - 1, 0, width);
    result.y = std::clamp(int(low.y) - 1, 0, height);
    result.width = std::clamp(int(high.x) + 2, result.x, width) - result.x;
    result.height = std::clamp(int(high.y) + 2, result.y, height) - result.y;
    result.cover.resize(std::size_t(result.width) * result.height);
    scan(path, 0, [&](int y, int x0, int x1, const float* cover) {
        if (y < result.y || y >= result.y + result.height) return;
        std::uint8_t* const line = &result.cover[std::size_t(y - result.y) * result.width];
        for (int x = std::max(x0, result.x); x < std::min(x1, result.x + result.width); ++x)
            line[x - result.x] = std::uint8_t(cover[x - x0] * 255 + 0.5f);
    });
    return result;
}

Mask Canvas::cover() const {
    Mask result{0, 0, width, height, std::vector<std::uint8_t>(pixels.size())};
    for (std::size_t i = 0; i < pixels.size(); ++i)
        result.cover[i] = std::uint8_t(std::min(pixels[i][3], 1.f) * 255 + 0.5f);
    return result;
}

void Canvas::shadow(const Path& path, Color color, float blur, Vec2 offset) {
    // Soft things need few pixels: a strong blur works on a coarser grid.
    Path moved;
    moved.add(path, engine::paint::move(offset.x, offset.y));
    const float radius = blur * to.scale();
    const int coarse = std::clamp(int(radius / 5), 1, 8);
    Canvas small(0, 0);                       // only a grid for the mask: it needs no pixels
    small.width = width / coarse + 1;
    small.height = height / coarse + 1;
    small.to = zoom(1.f / coarse) * to;
    Mask soft = small.mask(moved);
    soft.blur(radius / coarse);
    if (coarse == 1) return fill(soft, color);
    const int left = std::max((soft.x - 1) * coarse, 0), right = std::min((soft.x + soft.width + 1) * coarse, width);
    const int top = std::max((soft.y - 1) * coarse, 0), bottom = std::min((soft.y + soft.height + 1) * coarse, height);
    std::vector<float> line(std::size_t(std::max(right - left, 0)));
    for (int y = top; y < bottom; ++y) {
        const float sy = (y + 0.5f) / coarse - 0.5f;
        const int iy = int(std::floor(sy));
        const float fy = sy - iy;
        for (int x = left; x < right; ++x) {
            const float sx = (x + 0.5f) / coarse - 0.5f;
            const int ix = int(std::floor(sx));
            const float fx = sx - ix;
            line[x - left] = (soft.at(ix, iy) * (1 - fx) + soft.at(ix + 1, iy) * fx) * (1 - fy) +
                             (soft.at(ix, iy + 1) * (1 - fx) + soft.at(ix + 1, iy + 1) * fx) * fy;
        }
        blend(y, left, right, line.data(), color);
    }
}

void Canvas::fadeEdges(float left, float top, float right, float bottom) {
    const auto rise = [](float distance, float over) {
        const float t = over > 0 ? std::clamp(distance / over, 0.f, 1.f) : 1;
        return t * t * (3 - 2 * t);
    };
    for (int y = 0; y < height; ++y) {
        const float part = rise(y + 0.5f, top) * rise(height - y - 0.5f, bottom);
        for (int x = 0; x < width; ++x)
            pixels[std::size_t(y) * width + x] *= part * rise(x + 0.5f, left) * rise(width - x - 0.5f, right);
    }
}

std::vector<std::uint8_t> Canvas::bytes() const {
    std::vector<std::uint8_t> result(pixels.size() * 4);
    // A fixed pattern of rounding keeps long gradients free of visible steps.
    static constexpr float pattern[4][4] = {{0.03f, 0.53f, 0.16f, 0.66f},
                                            {0.78f, 0.28f, 0.91f, 0.41f},
                                            {0.22f, 0.72f, 0.09f, 0.59f},
                                            {0.97f, 0.47f, 0.84f, 0.34f}};
    std::uint8_t* out = result.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, out += 4) {
            const Pixel& p = pixels[std::size_t(y) * width + x];
            if (p[3] < 0.002f) continue;
            const float scale = 255 / p[3], shift = pattern[y & 3][x & 3];
            for (int c = 0; c < 3; ++c) out[c] = std::uint8_t(std::min(p[c] * scale + shift, 255.f));
            out[3] = std::uint8_t(std::min(p[3] * 255 + 0.5f, 255.f));
        }
    return result;
}

}  // namespace engine::paint
