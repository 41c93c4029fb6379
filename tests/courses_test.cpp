// The racecourses: in every race of the programme the field runs on its track, through nothing solid, and the cameras show
// the leader with nothing before her.
#include "broadcast.h"
#include "engine/scene_graph.h"
#include "harness/harness.h"
#include "race/scene/course.h"
#include "race/scene/effects.h"
#include "screen/widgets/race.h"

#include <array>
#include <glm/gtc/type_ptr.hpp>
#include <gtest/gtest.h>
#include <map>
#include <optional>

namespace {

using Cell = std::pair<int, int>;
constexpr float cellSize = 8;
Cell cellOf(float x, float z) { return {int(std::floor(x / cellSize)), int(std::floor(z / cellSize))}; }
glm::vec3 asVector(engine::Vec3 v) { return {v.x, v.y, v.z}; }

struct Triangle {
    std::uint32_t node;
    bool rail;
    glm::vec3 a, b, c;
    // The height above or below the place, if the triangle covers it.
    std::optional<float> heightAt(float x, float z) const {
        const float area = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
        if (std::fabs(area) < 1e-6f) return std::nullopt;
        const float v = ((x - a.x) * (c.z - a.z) - (c.x - a.x) * (z - a.z)) / area;
        const float w = ((b.x - a.x) * (z - a.z) - (x - a.x) * (b.z - a.z)) / area;
        if (v < -0.001f || w < -0.001f || v + w > 1.001f) return std::nullopt;
        return a.y + v * (b.y - a.y) + w * (c.y - a.y);
    }
    bool cuts(const glm::vec3& from, const glm::vec3& to) const {
        const glm::vec3 way = to - from, side = b - a, other = c - a, across = glm::cross(way, other);
        const float facing = glm::dot(side, across);
        if (std::fabs(facing) < 1e-9f) return false;
        const glm::vec3 off = (from - a) / facing, turned = glm::cross(off, side);
        const float v = glm::dot(off, across), w = glm::dot(way, turned), at = glm::dot(other, turned);
        return v >= 0 && w >= 0 && v + w <= 1 && at >= 0 && at <= 1;
    }
};

// What a course's scene holds, by place: the ground of its tracks, and whatever is solid.
class Scenery {
public:
    Scenery() {
        for (const std::uint32_t child : engine::nodes()[0].children) gather(child, false, false);
    }
    float turfAt(engine::Vec3 place) const {
        float highest = -99;
        const auto found = turf.find(cellOf(place.x, place.z));
        if (found == turf.end()) return highest;
        for (const Triangle& triangle : found->second) {
            if (engine::isShown(triangle.node)) highest = std::max(highest, triangle.heightAt(place.x, place.z).value_or(-99));
        }
        return highest;
    }
    // What stands between two places; 0 for nothing. Rails hide nobody.
    enum Things { Bodies = 1, Rails = 2 };
    std::uint32_t between(const glm::vec3& from, const glm::vec3& to, int things) const {
        const int steps = int(glm::distance(from, to) / cellSize * 4) + 1;
        Cell last{1 << 30, 0};
        for (int i = 0; i <= steps; ++i) {
            const glm::vec3 at = glm::mix(from, to, float(i) / float(steps));
            const Cell cell = cellOf(at.x, at.z);
            if (std::exchange(last, cell) == cell) continue;
            const auto found = solid.find(cell);
            if (found == solid.end()) continue;
            for (const Triangle& triangle : found->second) {
                if ((triangle.rail ? Rails : Bodies) & things && triangle.cuts(from, to) && engine::isShown(triangle.node)) return triangle.node;
            }
        }
        return 0;
    }

    // How much of the camera's picture is covered by what stands right before it: 1 for all.
    float coverClose(engine::Object camera) const {
        constexpr float begin = 5, end = 16;                             // metres
        constexpr int columns = 12, rows = 7;
        const engine::Mat4 view = camera.viewMatrix(), projection = camera.projectionMatrix();
        const glm::mat4 toWorld = glm::inverse(glm::make_mat4(view.m)), toPicture = glm::make_mat4(projection.m);
        int covered = 0;
        for (int i = 0; i < columns * rows; ++i) {
            const glm::vec2 at((float(i % columns) + 0.5f) / columns * 2 - 1, (float(i / columns) + 0.5f) / rows * 2 - 1);
            const float ahead = toPicture[2][3];                         // the way it looks along z
            const glm::vec3 way(toWorld * glm::vec4(at.x / toPicture[0][0], at.y / toPicture[1][1], ahead, 0));
            const glm::vec3 eye(toWorld[3]);
            covered += between(eye + way * begin, eye + way * end, Bodies) != 0;
        }
        return float(covered) / (columns * rows);
    }

private:
    void gather(std::uint32_t index, bool ground, bool rail) {
        const engine::Node& node = engine::nodes()[index];
        for (const char* other : {"RaceHorse", "Main Camera", "RaceCamera", "FootPrint", "Clouds", "Models", "Final_Line_Prefab",
                                  "PlayGround_HK_StartPointGate", "Ground"}) {
            if (node.parent == 0 && node.name.starts_with(other) && node.name != "Grounds") return;
        }
        ground |= node.name == "ground";
        rail |= node.name == "rails" || node.name == "rail";
        if (node.look && node.look->mesh && node.look->lit && !node.look->soft) {
            const engine::Mesh* mesh = node.look->mesh.get();
            if (ground && mesh->coarser) mesh = mesh->coarser.get();         // without tufts
            const glm::mat4 place = engine::worldMatrix(index);
            const auto corner = [&](std::size_t i) { return glm::vec3(place * glm::vec4(mesh->vertices[mesh->indices[i]].position, 1)); };
            for (std::size_t i = 0; i + 2 < mesh->indices.size(); i += 3) add(ground ? turf : solid, {index, rail, corner(i), corner(i + 1), corner(i + 2)});
        }
        for (const std::uint32_t child : node.children) gather(child, ground, rail);
    }
    static void add(std::map<Cell, std::vector<Triangle>>& to, const Triangle& triangle) {
        const auto [low, high] = std::minmax({triangle.a.x, triangle.b.x, triangle.c.x});
        const auto [near, far] = std::minmax({triangle.a.z, triangle.b.z, triangle.c.z});
        for (int x = cellOf(low, 0).first; x <= cellOf(high, 0).first; ++x) {
            for (int z = cellOf(0, near).second; z <= cellOf(0, far).second; ++z) to[{x, z}].push_back(triangle);
        }
    }
    std::map<Cell, std::vector<Triangle>> turf, solid;
};

std::string pathOf(std::uint32_t node) {
    std::string path;
    for (; node; node = engine::nodes()[node].parent) path = engine::nodes()[node].name + (path.empty() ? "" : "/") + path;
    return path;
}

// Steps of the race, with where the first and the longest of them were.
struct Finding {
    int steps = 0, longest = 0, row = 0;
    std::string where;
    void note(bool found, const std::function<std::string()>& what) {
        if (!found) {
            row = 0;
            return;
        }
        ++steps;
        if (++row > longest) longest = row;
        if (row == 1 && steps < 400) where += "\n  " + what();
    }
};

struct Courses : testing::TestWithParam<int> {};

TEST_P(Courses, ShowTheRaceOnAFreeTrack) {
    const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    engine::AppConfig config = harness::sceneOf([] {});
    config.assetFolder = SOURCE_DIR "/assets";
    config.makeEffect = MainF::makeEffect;
    harness::Player player{config};
    int races = 0;
    for (const auto& [course, distance, raceClass] : racesOfTheProgramme()) {
        if (course != GetParam()) continue;
        SCOPED_TRACE(testing::Message() << "over " << distance << " m, class " << raceClass);
        ++races;
        engine::loadScene(RacecourceF::getSceneName(course));
        ASSERT_TRUE(player.waitForScene(RacecourceF::getSceneName(course)));
        for (int weather = 1; PubF::weatherOf(weather); ++weather)
            EXPECT_EQ(std::ranges::count(engine::skies(), std::to_string(weather), &engine::Sky::name), 1) << weather;
        RaceCard card = makeCard(course, distance, 20, unsigned(course * 10000 + distance));
        card.raceClass = raceClass;
        if (course == 13 && distance == 1600) card.bend = raceClass == 8 ? 0 : 1;
        card.own = 20;                                       // whom the cameras look for
        ASSERT_EQ(card.start(markers), "");
        Broadcast broadcast;
        MainF::Course scene;
        broadcast.runners.find();
        scene.prepare();
        const Scenery scenery;

        Finding beside, through, open, unseen, hidden, blocked;
        std::array<glm::vec3, RunV::gMaxRacingHorse + 1> before{};
        int steps = 0;
        broadcast.run([&] {
            scene.step(broadcast.runners.gRunHorse[Broadcast::leader()].position());
            ++steps;
            const int leader = broadcast.director.lCamFrontHorse;
            const auto at = [&](int n) {
                const engine::Vec3 place = broadcast.runners.gRunHorse[n].position();
                return "runner " + std::to_string(n) + " at " + std::to_string(int(RunV::gRacRunHor[n] / 100)) + " m (" +
                       std::to_string(int(place.x)) + "," + std::to_string(int(place.z)) + "), shot " +
                       std::to_string(broadcast.director.lCamStatus);
            };
            for (int n = 1; n <= RunV::gNoofRacingHorse; ++n) {
                const engine::Vec3 place = broadcast.runners.gRunHorse[n].position();
                const float turf = scenery.turfAt(place);
                if (std::fabs(turf - place.y) > 0.2f)
                    beside.note(true, [&] { return at(n) + ", height " + std::to_string(place.y) + " over " + std::to_string(turf); });
                const glm::vec3 body = asVector(place) + glm::vec3(0, 0.95f, 0);
                const glm::vec3 way = body - std::exchange(before[std::size_t(n)], body);
                if (const float length = glm::length(way); steps > 1 && length > 0.01f) {
                    const glm::vec3 side = glm::vec3(way.z, 0, -way.x) * 0.25f / length;
                    std::uint32_t node = scenery.between(body - way, body, Scenery::Bodies | Scenery::Rails);
                    if (!node) node = scenery.between(body - side, body + side, Scenery::Bodies | Scenery::Rails);
                    // A track is 28 m wide. Where it climbs, its rails aren't quite level with her.
                    const auto railed = [&](const glm::vec3& across) {
                        for (float up = -0.6f; up <= 0.6f; up += 0.12f) {
                            if (scenery.between(body, body + across + glm::vec3(0, up, 0), Scenery::Rails)) return true;
                        }
                        return false;
                    };
                    if (n == Broadcast::leader())
                        open.note(!railed(side * 116.0f) || !railed(side * -116.0f), [&] { return at(n); });
                    if (node) through.note(true, [&] { return at(n) + " in " + pathOf(node); });
                }
            }
            const bool begun = RunV::gRacRunHor[leader] > 3000;      // at the gate there is no leader yet
            unseen.note(begun && !broadcast.sees(leader), [&] { return at(leader); });
            const glm::vec3 eye = asVector(engine::mainCamera().position()), feet = asVector(broadcast.runners.gRunHorse[leader].position());
            const std::uint32_t low = scenery.between(eye, feet + glm::vec3(0, 0.6f, 0), Scenery::Bodies);
            const bool covered = low && scenery.between(eye, feet + glm::vec3(0, 1.4f, 0), Scenery::Bodies);
            hidden.note(covered, [&] { return at(leader) + " behind " + pathOf(low); });
            if (steps % 6 == 0) blocked.note(scenery.coverClose(engine::mainCamera()) > 0.15f, [&] { return at(leader); });
            for (const engine::Object& line : engine::findObject("Final_Line_Prefab").children()) {
                const engine::Object post = line.child("model/way/post/pole");
                const glm::vec3 way = asVector(post.position()) - eye, look = asVector(engine::mainCamera().forward());
                const bool close = post && glm::length(way) < 8 && glm::dot(way, look) > 0.97f * glm::length(way);
                if (close && engine::isShown(post.index)) blocked.note(true, [&] { return at(leader) + " at " + std::string(line.name()); });
            }
        });
        EXPECT_GT(steps, 1000);
        EXPECT_TRUE(broadcast.wholeGate);
        EXPECT_EQ(engine::life().cheering, 1);               // of the visitors
        EXPECT_EQ(beside.steps, 0) << beside.where;
        EXPECT_EQ(through.steps, 0) << through.where;
        EXPECT_LE(open.longest, 12) << open.longest << " steps without a rail on both sides" << open.where;
        EXPECT_LE(unseen.longest, 22) << unseen.longest << " steps" << unseen.where;
        EXPECT_LE(hidden.longest, 6) << hidden.longest << " steps" << hidden.where;
        EXPECT_EQ(blocked.steps, 0) << "something stands right before the camera" << blocked.where;
    }
    EXPECT_GT(races, 1);
}
INSTANTIATE_TEST_SUITE_P(All, Courses, testing::Range(1, 18), [](const auto& course) { return std::to_string(course.param); });

}  // namespace
