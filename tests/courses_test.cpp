// The racecourses: over every distance of the programme the field runs on its track, and through no rail.
#include "engine/scene_graph.h"
#include "game/game.h"
#include "harness/harness.h"
#include "programme/programme.h"
#include "race/scene/scene.h"
#include "race_card.h"
#include "screen/scenes.h"

#include <cmath>
#include <gtest/gtest.h>
#include <map>
#include <optional>
#include <set>

namespace {

using Cell = std::pair<int, int>;
constexpr float cellSize = 8;
Cell cellOf(float x, float z) { return {int(std::floor(x / cellSize)), int(std::floor(z / cellSize))}; }

struct Triangle {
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
};

// What the scene has on and along its tracks, by place.
struct Ground {
    std::map<Cell, std::vector<Triangle>> turf;
    struct Rail {
        std::uint32_t node;
        glm::vec3 at;
    };
    std::map<Cell, std::vector<Rail>> rails;

    Ground() {
        for (std::uint32_t i = 1; i < engine::nodes().size(); ++i) {
            const engine::Node& node = engine::nodes()[i];
            if (!node.look || !node.look->mesh) continue;
            const std::string& owner = engine::nodes()[node.parent].name;
            const engine::Mesh& mesh =
                node.look->mesh->coarser && owner == "ground" ? *node.look->mesh->coarser : *node.look->mesh;
            if (owner == "ground" && engine::isShown(i)) {
                for (std::size_t k = 0; k + 2 < mesh.indices.size(); k += 3) {
                    const Triangle triangle{mesh.vertices[mesh.indices[k]].position, mesh.vertices[mesh.indices[k + 1]].position,
                                            mesh.vertices[mesh.indices[k + 2]].position};
                    const auto [low, high] = std::minmax({triangle.a.x, triangle.b.x, triangle.c.x});
                    const auto [near, far] = std::minmax({triangle.a.z, triangle.b.z, triangle.c.z});
                    for (int x = cellOf(low, 0).first; x <= cellOf(high, 0).first; ++x) {
                        for (int z = cellOf(0, near).second; z <= cellOf(0, far).second; ++z) turf[{x, z}].push_back(triangle);
                    }
                }
            }
            if (owner != "rails" && owner != "rail") continue;
            for (const engine::Vertex& vertex : mesh.vertices) {
                if (vertex.position.y < 0.5f) rails[cellOf(vertex.position.x, vertex.position.z)].push_back({i, vertex.position});
            }
        }
    }
    float turfAt(engine::Vec3 place) const {
        float highest = -99;
        const auto found = turf.find(cellOf(place.x, place.z));
        if (found == turf.end()) return highest;
        for (const Triangle& triangle : found->second)
            highest = std::max(highest, triangle.heightAt(place.x, place.z).value_or(-99));
        return highest;
    }
    // Whose post stands where the runner is; "" for none.
    std::string postAt(engine::Vec3 place) const {
        const auto found = rails.find(cellOf(place.x, place.z));
        if (found == rails.end()) return "";
        for (const Rail& rail : found->second) {
            if (std::hypot(rail.at.x - place.x, rail.at.z - place.z) > 0.2f || !engine::isShown(rail.node)) continue;
            const engine::Node& owner = engine::nodes()[engine::nodes()[rail.node].parent];
            return engine::nodes()[owner.parent].name + " at " + std::to_string(rail.at.x) + ", " + std::to_string(rail.at.z);
        }
        return "";
    }
};

TEST(Courses, EveryRaceRunsOnItsTrackAndThroughNoRail) {
    harness::TemporaryFolder data;
    harness::Player player(gameConfig(SOURCE_DIR "/config/galvory.conf", data.path()));
    player.setFrameRate(15);
    std::set<std::array<int, 3>> races;              // course, distance, class where that changes the way
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
        for (int number = 1; number <= RaceF::gNoofRaceList; ++number) {
            const int course = RaceF::gRaceLand[group][number];
            races.insert({course, RaceF::gRaceDistance[group][number], course == 13 ? RaceF::gRaceClass[group][number] : 8});
        }
    }
    ASSERT_GT(races.size(), 50u);
    for (const auto& [course, distance, raceClass] : races) {
        SCOPED_TRACE(testing::Message() << "course " << course << " over " << distance << " m, class " << raceClass);
        RaceCard card = makeCard(course, distance, 20, 1);
        card.raceClass = raceClass;
        ASSERT_TRUE(card.fill());
        LoadingBoxF::gLoadingSceneArr = {"MainScr", "RaceCard"};
        RacecourceF::LoadRacecourseScene(course);
        ASSERT_TRUE(player.waitFor([&] {
            return engine::sceneName() == RacecourceF::getSceneName(course) && !LoadingBoxF::gShowLoadingBox;
        }));
        const Ground ground;
        int beside = 0, through = 0, seen = 0;
        std::string first;
        while (RacecourceF::isRacecourse(engine::sceneName()) && RunV::gRacMode == RunV::modeLive) {
            player.frames(4);
            for (int n = 1; n <= RunV::gNoofRacingHorse; ++n) {
                const engine::Vec3 place = engine::findObject("RaceHorse" + std::to_string(n) + "/KV_model_baseBody").position();
                const std::string post = ground.postAt(place);
                const bool off = std::fabs(ground.turfAt(place) - place.y) > 0.2f, hit = !post.empty();
                if ((off || hit) && first.empty()) {
                    first = "runner " + std::to_string(n) + " at " + std::to_string(int(RunV::gRacRunHor[n] / 100)) + " m, " +
                            std::to_string(int(RunV::gRacRunVer[n])) + " cm out, height " + std::to_string(place.y) + " over " +
                            std::to_string(ground.turfAt(place)) + " " + post;
                }
                beside += off, through += hit, ++seen;
            }
        }
        EXPECT_GT(seen, 1000);
        EXPECT_EQ(beside, 0) << first;
        EXPECT_EQ(through, 0) << first;
    }
}

}  // namespace
