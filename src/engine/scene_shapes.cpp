// The stand-in shapes of scene files: triangles, made once for each name.
#include "engine/scene_graph.h"

#include <cmath>
#include <glm/gtc/constants.hpp>
#include <map>

namespace engine {
namespace {

// The four corners in order around the face.
void quad(Mesh& mesh, const glm::vec3 (&corners)[4], const glm::vec2 (&uv)[4]) {
    const glm::vec3 normal = glm::normalize(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    for (const int i : {0, 1, 2, 0, 2, 3}) mesh.vertices.push_back({corners[i], normal, uv[i]});
}

constexpr glm::vec2 whole[4] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};   // bottom left, top left, top right, bottom right

void box(Mesh& mesh) {
    for (int axis = 0; axis < 3; ++axis) {
        for (const float side : {-0.5f, 0.5f}) {
            glm::vec3 out{0}, along{0}, up{0};
            out[axis] = side;
            along[(axis + 1) % 3] = side;          // turns with the side, so that every face looks outward
            up[(axis + 2) % 3] = 0.5f;
            quad(mesh, {out - along - up, out + along - up, out + along + up, out - along + up}, whole);
        }
    }
}

// A body of revolution about y: rings of a radius at a height, from the bottom up.
void turned(Mesh& mesh, const std::vector<glm::vec2>& rings) {
    constexpr int sides = 20;
    const auto at = [&](std::size_t ring, int side) {
        const float angle = glm::two_pi<float>() * float(side) / sides;
        return glm::vec3(std::cos(angle) * rings[ring].x, rings[ring].y, std::sin(angle) * rings[ring].x);
    };
    const auto normal = [&](std::size_t ring, int side) {
        const glm::vec2 before = rings[ring ? ring - 1 : ring], after = rings[ring + 1 < rings.size() ? ring + 1 : ring];
        const glm::vec2 slope = after - before;
        const float angle = glm::two_pi<float>() * float(side) / sides;
        const glm::vec3 out(std::cos(angle) * slope.y, -slope.x, std::sin(angle) * slope.y);
        return glm::dot(out, out) > 0 ? glm::normalize(out) : glm::vec3(0, 1, 0);
    };
    for (std::size_t ring = 0; ring + 1 < rings.size(); ++ring) {
        for (int side = 0; side < sides; ++side) {
            const struct { std::size_t ring; int side; } corners[] = {
                {ring, side}, {ring + 1, side}, {ring + 1, side + 1}, {ring, side}, {ring + 1, side + 1}, {ring, side + 1}};
            for (const auto& corner : corners) {
                mesh.vertices.push_back({at(corner.ring, corner.side), normal(corner.ring, corner.side),
                                         {float(corner.side) / sides, 1 - float(corner.ring) / float(rings.size() - 1)}});
            }
        }
    }
}

void ball(Mesh& mesh) {
    std::vector<glm::vec2> rings;
    for (int i = 0; i <= 12; ++i) {
        const float angle = glm::pi<float>() * (float(i) / 12 - 0.5f);
        rings.emplace_back(0.5f * std::cos(angle), 0.5f * std::sin(angle));
    }
    turned(mesh, rings);
}

}  // namespace

std::shared_ptr<Mesh> shape(std::string_view name) {
    static std::map<std::string, std::shared_ptr<Mesh>, std::less<>> made;
    if (const auto found = made.find(name); found != made.end()) return found->second;
    auto mesh = std::make_shared<Mesh>();
    if (name == "box") box(*mesh);
    else if (name == "ball") ball(*mesh);
    else if (name == "tube") turned(*mesh, {{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}});
    else if (name == "cone") turned(*mesh, {{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}});
    else if (name == "limb") turned(*mesh, {{0, -0.5f}, {0.16f, -0.49f}, {0.27f, -0.455f}, {0.33f, -0.4f}, {0.37f, -0.3f}, {0.42f, -0.1f},
                                            {0.47f, 0.13f}, {0.5f, 0.3f}, {0.48f, 0.4f}, {0.4f, 0.46f}, {0.22f, 0.49f}, {0, 0.5f}});
    else if (name == "floor") quad(*mesh, {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}, whole);
    else if (name == "card") quad(*mesh, {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}}, whole);
    else return nullptr;
    made.emplace(name, mesh);
    return mesh;
}

std::shared_ptr<Mesh> ribbon(const std::vector<glm::vec3>& points, float width) {
    auto mesh = std::make_shared<Mesh>();
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const glm::vec3 way = points[i + 1] - points[i];
        const float length = std::hypot(way.x, way.z);
        if (length == 0) continue;
        const glm::vec3 side = glm::vec3(way.z, 0, -way.x) * (width / 2 / length);   // to the right of the way
        quad(*mesh, {points[i] - side, points[i + 1] - side, points[i + 1] + side, points[i] + side}, whole);
    }
    return mesh;
}

}  // namespace engine
