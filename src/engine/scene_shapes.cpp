// The simple shapes of scene files, made once for each name, fine ones for close up and coarser ones for the distance.
#include "engine/scene_graph.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <map>
#include <span>

namespace engine {
namespace {

// The four corners in order around the face.
void quad(Mesh& mesh, const glm::vec3 (&corners)[4], const glm::vec2 (&uv)[4], glm::vec3 normal = {}) {
    if (normal == glm::vec3()) normal = glm::normalize(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    const auto first = std::uint32_t(mesh.vertices.size());
    for (int i = 0; i < 4; ++i) mesh.vertices.push_back({corners[i], normal, uv[i]});
    mesh.triangle(first, first + 1, first + 2);
    mesh.triangle(first, first + 2, first + 3);
}

constexpr glm::vec2 whole[4] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};   // bottom left, top left, top right, bottom right

void box(Mesh& mesh) {
    for (int axis = 0; axis < 3; ++axis) {
        for (const float side : {-0.5f, 0.5f}) {
            glm::vec3 out{0}, along{0}, up{0};
            out[axis] = side;
            along[axis == 0 ? 2 : 0] = axis == 0 ? side : -side;   // to the right of who looks at that face
            up[axis == 1 ? 2 : 1] = 0.5f;
            quad(mesh, {out - along - up, out - along + up, out + along + up, out + along - up}, whole, out * 2.0f);
        }
    }
    mesh.closed = true;
}

// A body of revolution about y: rings of a radius at a height, from the bottom up.
void turned(Mesh& mesh, const std::vector<glm::vec2>& rings, int sides) {
    const auto row = std::uint32_t(sides + 1);
    for (std::size_t ring = 0; ring < rings.size(); ++ring) {
        const glm::vec2 slope = rings[std::min(ring + 1, rings.size() - 1)] - rings[ring ? ring - 1 : ring];
        for (int side = 0; side <= sides; ++side) {
            const float angle = glm::two_pi<float>() * float(side) / float(sides);
            const glm::vec3 around(std::cos(angle), 0, std::sin(angle));
            const glm::vec3 out(around.x * slope.y, -slope.x, around.z * slope.y);
            mesh.vertices.push_back({around * rings[ring].x + glm::vec3(0, rings[ring].y, 0),
                                     glm::dot(out, out) > 0 ? glm::normalize(out) : glm::vec3(0, 1, 0),
                                     {float(side) / float(sides), 1 - float(ring) / float(rings.size() - 1)}});
        }
    }
    for (std::uint32_t ring = 0; ring + 1 < rings.size(); ++ring) {
        for (std::uint32_t side = 0; side + 1 < row; ++side) {
            const std::uint32_t at = ring * row + side;
            if (rings[ring + 1].x > 0) mesh.triangle(at, at + row, at + row + 1);
            if (rings[ring].x > 0) mesh.triangle(at, at + row + 1, at + 1);
        }
    }
    mesh.closed = true;
}

std::vector<glm::vec2> ballRings(int count) {
    std::vector<glm::vec2> rings;
    for (int i = 0; i <= count; ++i) {
        const float angle = glm::pi<float>() * (float(i) / float(count) - 0.5f);
        rings.emplace_back(i % count ? 0.5f * std::cos(angle) : 0, 0.5f * std::sin(angle));
    }
    return rings;
}

// A tree's crown: balls of leaves, each with warm light above and cool shade below. What lies inside of another ball isn't
// made. From afar one ball does.
void crown(Mesh& mesh, int level) {
    constexpr int sides[] = {18, 12, 9, 7}, rings[] = {10, 7, 5, 4};
    constexpr glm::vec4 whole[] = {{0, 0, 0, 0.47f}};                          // middle and radius
    constexpr glm::vec4 balls[] = {{0, -0.1f, 0, 0.36f},         {0.25f, -0.12f, 0.1f, 0.24f},
                                   {-0.22f, -0.02f, 0.18f, 0.26f}, {-0.13f, -0.12f, -0.24f, 0.25f},
                                   {0.08f, 0.2f, 0.04f, 0.29f},  {-0.1f, 0.14f, -0.1f, 0.27f}};
    const std::span<const glm::vec4> wanted = level < 3 ? std::span<const glm::vec4>(balls) : whole;
    for (const glm::vec4& ball : wanted) {
        Mesh one;
        turned(one, ballRings(rings[level]), sides[level]);
        std::vector<bool> covered;
        for (Vertex& vertex : one.vertices) {
            const float up = vertex.position.y;
            vertex.position = glm::vec3(ball) + vertex.position * 2.0f * ball.w;
            const float light = std::clamp(0.45f + 0.6f * (up + vertex.position.y), 0.0f, 1.0f);
            const glm::vec3 shade = glm::mix(glm::vec3(0.54f, 0.6f, 0.68f), glm::vec3(1, 1, 0.94f), light);
            for (int part = 0; part < 3; ++part) vertex.paint[part] = std::uint8_t(255 * shade[part]);
            covered.push_back(std::ranges::any_of(wanted, [&](const glm::vec4& other) {
                return other != ball && glm::distance(vertex.position, glm::vec3(other)) < other.w * 0.9f;
            }));
        }
        std::vector<std::uint32_t> places(one.vertices.size(), ~0u);     // in the crown, of the vertices that it has
        for (std::size_t i = 0; i < one.indices.size(); i += 3) {
            const std::uint32_t* const corners = &one.indices[i];
            if (covered[corners[0]] && covered[corners[1]] && covered[corners[2]]) continue;
            for (const std::uint32_t corner : {corners[0], corners[1], corners[2]}) {
                if (places[corner] == ~0u) {
                    places[corner] = std::uint32_t(mesh.vertices.size());
                    mesh.vertices.push_back(one.vertices[corner]);
                }
                mesh.indices.push_back(places[corner]);
            }
        }
    }
    mesh.closed = true;
}

// A palm's leaves, which hang over toward their tips.
void fronds(Mesh& mesh) {
    constexpr int leaves = 9;
    constexpr glm::vec3 along[] = {{0.02f, 0.1f, 0.02f}, {0.24f, 0.36f, 0.09f}, {0.42f, 0.16f, 0.08f}, {0.5f, -0.3f, 0.01f}};
    for (int leaf = 0; leaf < leaves; ++leaf) {
        const float angle = glm::two_pi<float>() * float(leaf) / leaves, droop = 0.36f * float(leaf % 3);
        const glm::vec3 out(std::cos(angle), 0, std::sin(angle)), side(-out.z, 0, out.x);
        const auto first = std::uint32_t(mesh.vertices.size());
        for (const glm::vec3& at : along) {                   // how far out and up, and half its width
            for (const float edge : {-1.f, 0.f, 1.f}) {       // its middle is the highest and brightest
                const float fall = droop * at.x + 0.7f * at.z * std::fabs(edge);
                const auto bright = std::uint8_t(edge == 0 ? 255 : 190);
                mesh.vertices.push_back({out * at.x + side * edge * at.z + glm::vec3(0, at.y - fall, 0),
                                         glm::normalize(glm::vec3(0, 1, 0) + out * at.x * 2.0f + side * edge * 0.5f), {},
                                         {bright, bright, bright, 255}});
            }
        }
        for (std::uint32_t at = first; at < first + 8; ++at) {
            if ((at - first) % 3 == 2) continue;
            mesh.triangle(at, at + 3, at + 4);
            mesh.triangle(at, at + 4, at + 1);
        }
    }
}

// A flag's cloth, which hangs on its left.
void cloth(Mesh& mesh, int columns) {
    for (int i = 0; i <= columns; ++i) {
        const float x = float(i) / float(columns);
        for (const float y : {0.f, 1.f}) mesh.vertices.push_back({{x - 0.5f, 0.5f - y, 0}, {0, 0, -1}, {x, y}});
    }
    for (std::uint32_t at = 0; at + 3 < mesh.vertices.size(); at += 2) {
        mesh.triangle(at, at + 1, at + 3);
        mesh.triangle(at, at + 3, at + 2);
    }
}

// A shadow: full in the middle, nothing at its edge.
void spot(Mesh& mesh, int sides) {
    mesh.vertices.push_back({{0, 0, 0}, {}, {0.5f, 0.5f}});
    for (const auto& [radius, alpha] : {std::pair(0.3f, 190), {0.5f, 0}}) {
        for (int side = 0; side < sides; ++side) {
            const float angle = glm::two_pi<float>() * float(side) / float(sides);
            mesh.vertices.push_back({{std::cos(angle) * radius, 0, std::sin(angle) * radius}, {}, {0.5f, 0.5f},
                                     {255, 255, 255, std::uint8_t(alpha)}});
        }
    }
    const auto around = std::uint32_t(sides);
    for (std::uint32_t side = 0; side < around; ++side) {
        const std::uint32_t next = (side + 1) % around, inner = 1 + side, outer = 1 + around + side;
        mesh.triangle(0, inner, 1 + next);
        mesh.triangle(inner, outer, 1 + around + next);
        mesh.triangle(inner, 1 + around + next, 1 + next);
    }
}

// A floor of many cells: one that can move, or so wide that haze and light differ over it.
void grid(Mesh& mesh, int cells, float size) {
    for (int z = 0; z <= cells; ++z) {
        for (int x = 0; x <= cells; ++x) {
            const glm::vec2 at = glm::vec2(x, z) / float(cells);
            mesh.vertices.push_back({{(at.x - 0.5f) * size, 0, (at.y - 0.5f) * size}, {0, 1, 0}, {at.x, 1 - at.y}});
        }
    }
    const auto row = std::uint32_t(cells + 1);
    for (std::uint32_t at = 0; at + row + 1 < mesh.vertices.size(); ++at) {
        if (at % row == row - 1) continue;
        mesh.triangle(at, at + row, at + row + 1);
        mesh.triangle(at, at + row + 1, at + 1);
    }
}

// Rain: thin streaks in a box, the same above and below it, so that it can fall without an end.
void streaks(Mesh& mesh) {
    constexpr int count = 70;
    for (int i = 0; i < count; ++i) {
        const auto chance = [&](double of) { return float(i * of - std::floor(i * of)) - 0.5f; };
        const glm::vec3 at(chance(0.6180339887), chance(0.7548776662), chance(0.5698402910));
        const float wide = 0.0011f * (1.5f + at.z), high = 0.035f;
        for (int y = -1; y <= 1; ++y) {
            const glm::vec3 middle = at + glm::vec3(0, y, 0);
            quad(mesh,
                 {middle + glm::vec3(-wide, -high, 0), middle + glm::vec3(-wide, high, 0), middle + glm::vec3(wide, high, 0),
                  middle + glm::vec3(wide, -high, 0)},
                 whole);
        }
    }
}

const std::vector<glm::vec2> limb = {{0, -0.5f}, {0.16f, -0.49f}, {0.27f, -0.455f}, {0.33f, -0.4f}, {0.37f, -0.3f},
                                     {0.42f, -0.1f}, {0.47f, 0.13f}, {0.5f, 0.3f}, {0.48f, 0.4f}, {0.4f, 0.46f},
                                     {0.22f, 0.49f}, {0, 0.5f}};
const std::vector<glm::vec2> coarseLimb = {{0, -0.5f}, {0.3f, -0.44f}, {0.5f, 0.27f}, {0.38f, 0.46f}, {0, 0.5f}};
const std::vector<glm::vec2> coarsestLimb = {{0, -0.5f}, {0.36f, -0.3f}, {0.5f, 0.3f}, {0, 0.5f}};

struct Turned {
    std::string_view name;
    std::vector<glm::vec2> rings[3];     // close up, at race distance, far away
};
const Turned bodies[] = {
    {"ball", {ballRings(12), ballRings(5), ballRings(3)}},
    {"limb", {limb, coarseLimb, coarsestLimb}},
    {"tube",
     {{{0, -0.5f}, {0.5f, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0.5f}},
      {{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}},
      {{0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}}}},
    {"fir",                              // three tiers of branches
     {{{0, -0.5f}, {0.5f, -0.46f}, {0.5f, -0.46f}, {0.22f, -0.12f}, {0.39f, -0.12f}, {0.39f, -0.12f}, {0.15f, 0.16f},
       {0.27f, 0.16f}, {0.27f, 0.16f}, {0, 0.5f}},
      {{0, -0.5f}, {0.5f, -0.46f}, {0.22f, -0.12f}, {0.39f, -0.12f}, {0.15f, 0.16f}, {0.27f, 0.16f}, {0, 0.5f}},
      {{0.5f, -0.5f}, {0.2f, 0}, {0.3f, 0}, {0, 0.5f}}}},
    {"cone",
     {{{0, -0.5f}, {0.5f, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}},
      {{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}},
      {{0.5f, -0.5f}, {0, 0.5f}}}},
};
constexpr int bodySides[] = {20, 8, 5};
constexpr float coarserBelow[] = {34, 10, 5};   // pixels

std::shared_ptr<Mesh> make(std::string_view name, int level) {
    auto mesh = std::make_shared<Mesh>();
    const auto body = std::ranges::find(bodies, name, &Turned::name);
    const bool levels = body != std::end(bodies) || name == "crown" || name == "spot" || name == "cloth";
    if (body != std::end(bodies)) turned(*mesh, body->rings[level], bodySides[level]);
    else if (name == "crown") crown(*mesh, level);
    else if (name == "box") box(*mesh);
    else if (name == "fronds") fronds(*mesh);
    else if (name == "cloth") cloth(*mesh, 9 - 3 * level);
    else if (name == "spot") spot(*mesh, 12 - 4 * level);
    else if (name == "waves") grid(*mesh, 24, 24);
    else if (name == "ground") grid(*mesh, 48, 1);
    else if (name == "streaks") streaks(*mesh);
    else if (name == "floor") quad(*mesh, {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}, whole);
    else if (name == "card") quad(*mesh, {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}}, whole);
    else return nullptr;
    mesh->finish();
    if (levels && level < (name == "crown" ? 3 : 2)) {
        mesh->coarser = make(name, level + 1);
        mesh->coarserBelow = coarserBelow[level];
    }
    return mesh;
}

}  // namespace

void Mesh::triangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    const Vertex &first = vertices[a], &second = vertices[b], &third = vertices[c];
    const glm::vec3 facing = glm::cross(second.position - first.position, third.position - first.position);
    if (glm::dot(facing, first.normal + second.normal + third.normal) < 0) std::swap(b, c);
    indices.insert(indices.end(), {a, b, c});
}

void Mesh::finish() {
    if (vertices.empty()) return;
    glm::vec3 low = vertices[0].position, high = low;
    for (const Vertex& vertex : vertices) {
        low = glm::min(low, vertex.position);
        high = glm::max(high, vertex.position);
    }
    middle = (low + high) * 0.5f;
    radius = 0;
    for (const Vertex& vertex : vertices) radius = std::max(radius, glm::distance(vertex.position, middle));
}

std::shared_ptr<Mesh> shape(std::string_view name) {
    static std::map<std::string, std::shared_ptr<Mesh>, std::less<>> made;
    if (const auto found = made.find(name); found != made.end()) return found->second;
    const std::shared_ptr<Mesh> mesh = make(name, 0);
    if (mesh) made.emplace(name, mesh);
    return mesh;
}

}  // namespace engine
