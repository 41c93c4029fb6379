// Bodies that scene files describe by rings: limbs, clothes and hair, fine ones for close up and coarser ones for the
// distance.
#include "engine/scene_bodies.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>

namespace engine {
namespace {

// A smooth line through the values, of which the second and the third enclose the place.
float through(float a, float b, float c, float d, float part) {
    return b + 0.5f * part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a)));
}

struct Surface {
    const Body& body;
    float last = float(body.rings.size() - 1);

    // The ring at a place between two of them. Widths are squared on the way, so that ends come out round.
    Body::Ring ring(float place) const {
        const int first = std::clamp(int(place), 0, std::max(int(last) - 1, 0));
        const auto near = [&](int step) -> const Body::Ring& {
            return body.rings[std::size_t(std::clamp(first + step, 0, int(last)))];
        };
        const float part = place - float(first);
        const auto smooth = [&](auto&& value) { return through(value(near(-1)), value(near(0)), value(near(1)), value(near(2)), part); };
        const auto round = [&](float Body::Ring::*width) {
            return std::sqrt(std::max(smooth([&](const Body::Ring& r) { return r.*width * r.*width; }), 0.0f));
        };
        return {smooth([](const Body::Ring& r) { return r.up; }), round(&Body::Ring::wide), round(&Body::Ring::deep),
                smooth([](const Body::Ring& r) { return r.forward; })};
    }
    // Where the surface has that height.
    float placeOf(float up) const {
        float low = 0, high = last;
        for (int i = 0; i < 14; ++i) {
            const float middle = (low + high) / 2;
            (ring(middle).up > up ? low : high) = middle;
        }
        return low;
    }
    // Folds grow toward the lower end.
    float fold(float place, float angle) const {
        return body.folds ? 1 + body.foldDepth * place / last * std::cos(angle * float(body.folds)) : 1;
    }
    glm::vec3 at(float place, float angle) const {
        const Body::Ring r = ring(place);
        const float fold = this->fold(place, angle);
        return {r.wide * fold * std::sin(angle), r.up, r.forward + r.deep * fold * std::cos(angle)};
    }
    glm::vec3 normal(float place, float angle) const {
        const float down = std::clamp(place, 0.02f, last - 0.02f);
        const glm::vec3 around = at(down, angle + 0.02f) - at(down, angle - 0.02f), along = at(down + 0.02f, angle) - at(down - 0.02f, angle);
        const glm::vec3 out = glm::cross(along, around);
        const float length = glm::length(out);
        return length > 0 ? out / length : glm::vec3(0, place < last / 2 ? 1 : -1, 0);
    }
};

void put(Mesh& mesh, glm::vec3 at, glm::vec3 normal, glm::vec2 uv, float bright = 1) {
    Vertex vertex{at, normal, uv};
    for (int part = 0; part < 3; ++part) vertex.paint[part] = std::uint8_t(std::clamp(bright, 0.0f, 1.0f) * 255);
    mesh.vertices.push_back(vertex);
}

void grid(Mesh& mesh, std::uint32_t columns, std::uint32_t rows) {
    for (std::uint32_t column = 0; column + 1 < columns; ++column) {
        for (std::uint32_t row = 0; row + 1 < rows; ++row) {
            const std::uint32_t at = column * rows + row, next = at + rows;
            const auto apart = [&](std::uint32_t a, std::uint32_t b) {
                return glm::distance(mesh.vertices[a].position, mesh.vertices[b].position) > 1e-5f;
            };
            if (apart(at, next)) mesh.triangle(at, at + 1, next);
            if (apart(at + 1, next + 1)) mesh.triangle(at + 1, next + 1, next);
        }
    }
}

// A piece of its front: its picture fills the whole of it.
void patch(Mesh& mesh, const Surface& surface, int level) {
    const int cells = level ? 4 - level : 6;
    const float lift = surface.body.patch.lift * float(1 + level);     // coarse ones cut off the bends that they lie on
    const Body::Patch& place = surface.body.patch;
    const float tilt = glm::radians(place.tilt), along = std::cos(tilt), aside = std::sin(tilt);
    for (int column = 0; column <= cells; ++column) {
        for (int row = 0; row <= cells; ++row) {
            const glm::vec2 part = glm::vec2(column, row) / float(cells);
            const glm::vec2 from = glm::vec2(place.wide, place.high) * (0.5f - part);
            const float down = surface.placeOf(place.up + from.y * along + from.x * aside);
            const float across = place.x + from.x * along - from.y * aside;
            const float angle = std::asin(std::clamp(across / std::max(surface.ring(down).wide, 1e-4f), -1.0f, 1.0f));
            const glm::vec3 normal = surface.normal(down, angle);
            put(mesh, surface.at(down, angle) + normal * lift, normal, part);
        }
    }
    grid(mesh, std::uint32_t(cells + 1), std::uint32_t(cells + 1));
}

void whole(Mesh& mesh, const Surface& surface, int level) {
    const Body& body = surface.body;
    const int sides = std::max(level == 0 ? body.sides : level == 1 ? body.sides * 5 / 9 : body.sides / 3, 5);
    std::vector<float> angles;             // from the back around to the back
    for (int side = 0; side <= sides; ++side) angles.push_back(glm::two_pi<float>() * (float(side) / float(sides) - 0.5f));
    if (!body.hem.empty()) {
        angles.clear();
        for (const glm::vec2& point : body.hem) angles.push_back(glm::radians(point.x));
    }
    // A hem has many columns: fewer rows do.
    const int rows = int(surface.last);
    const int steps = body.hem.empty() ? (level == 0 ? rows * 3 : level == 1 ? rows : std::max((rows + 1) / 2, 2))
                                       : (level == 0 ? rows * 2 : rows / 2 + 2 - level);
    float widest = 0;
    for (const Body::Ring& ring : body.rings) widest = std::max(widest, ring.wide);
    for (std::size_t i = 0; i < angles.size(); ++i) {
        const float angle = angles[i], end = body.hem.empty() ? surface.last : surface.placeOf(body.hem[i].y);
        const auto add = [&](float place, float bright) {
            const glm::vec3 at = surface.at(place, angle);
            glm::vec2 uv(0.5f - angle / glm::two_pi<float>(), place / surface.last);
            if (body.flat) uv = {0.5f - at.x / widest / 2, (body.rings[0].up - at.y) / (body.rings[0].up - body.rings.back().up)};
            put(mesh, at, surface.normal(place, angle), uv, bright * (1 - 3 * std::max(1 - surface.fold(place, angle), 0.0f)));
        };
        for (int step = 0; step < steps; ++step) add(end * float(step) / float(steps), 1);
        if (!body.hem.empty()) add(std::max(end - 0.07f, 0.0f), 1);      // a dark line along the hem
        add(end, body.hem.empty() ? 1 : 0.45f);
    }
    grid(mesh, std::uint32_t(angles.size()), std::uint32_t(steps + 1 + !body.hem.empty()));
    mesh.closed = true;
}

}  // namespace

std::shared_ptr<Mesh> makeBody(const Body& body, int level) {
    if (body.rings.size() < 2) return nullptr;
    auto mesh = std::make_shared<Mesh>();
    const Surface surface{body};
    if (body.patch.wide > 0) patch(*mesh, surface, level);
    else whole(*mesh, surface, level);
    mesh->finish();
    if (level < 2) {
        constexpr float coarserBelow[] = {34, 10};   // pixels
        mesh->coarser = makeBody(body, level + 1);
        mesh->coarserBelow = coarserBelow[level];
    }
    return mesh;
}

std::shared_ptr<Mesh> joined(std::span<const Look* const> pieces, int level) {
    auto whole = std::make_shared<Mesh>();
    for (std::size_t bone = 0; bone < pieces.size(); ++bone) {
        const Look& look = *pieces[bone];
        const Mesh* mesh = look.mesh.get();
        for (int i = 0; i < level && mesh->coarser; ++i) mesh = mesh->coarser.get();
        const auto first = std::uint32_t(whole->vertices.size());
        const float color[] = {look.color.r, look.color.g, look.color.b};
        for (Vertex vertex : mesh->vertices) {
            vertex.uv = glm::vec2(look.piece.x, look.piece.y) + vertex.uv * glm::vec2(look.piece.z, look.piece.w);
            for (int part = 0; part < 3; ++part) vertex.paint[part] = std::uint8_t(float(vertex.paint[part]) * color[part]);
            vertex.paint[3] = std::uint8_t(bone);
            whole->vertices.push_back(vertex);
        }
        for (const std::uint32_t index : mesh->indices) whole->indices.push_back(first + index);
    }
    return whole;
}

}  // namespace engine
