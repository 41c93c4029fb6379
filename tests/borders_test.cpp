// The floors of src/ (docs/architecture.md, "Folders"): a folder includes only what stands below it.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

namespace {

// From the ground up.
constexpr std::string_view floors[] = {"engine", "state", "text", "programme", "simulation", "store", "gui", "screen", "net",
                                       "shop", "social", "records", "stable", "ranch", "race", "hub", "game"};

// Whoever runs out of something is led to the shop, from every screen and by every reply.
constexpr std::string_view opensTheShop[] = {"screen/widgets/topbar.cpp", "net/status.cpp"};

// What the engine's files share among themselves.
constexpr std::string_view insideEngine[] = {"engine/drawlist.h",    "engine/font.h",         "engine/gui_state.h",
                                             "engine/render.h",      "engine/scene_bodies.h", "engine/scene_build.h",
                                             "engine/scene_graph.h", "engine/scene_render.h", "engine/sound_card.h",
                                             "engine/texture_data.h"};

// The engine's stand-ins for pictures and sounds lie in a folder of their own behind engine/standins.h. Of the engine they
// know only this, so that its textures, scenes and sound can change without them, and they can go.
constexpr std::string_view standins = "engine/standins/";
constexpr std::string_view knownToStandins[] = {"engine/app.h", "engine/font.h", "engine/log.h", "engine/scene.h",
                                                "engine/standins.h", "engine/types.h"};

auto floorOf(const std::string& path) { return std::ranges::find(floors, path.substr(0, path.find('/'))); }

struct Include {
    std::string by, included;
};
std::vector<Include> allIncludes() {
    std::vector<Include> all;
    const std::filesystem::path source = SOURCE_DIR "/src";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
        const std::string path = entry.path().lexically_relative(source);
        if (!entry.is_regular_file() || path == "main.cpp") continue;
        std::ifstream in(entry.path());
        for (std::string line; std::getline(in, line);) {
            if (line.starts_with("#include \"")) all.push_back({path, line.substr(10, line.size() - 11)});
        }
    }
    return all;
}

}  // namespace

TEST(Borders, NoFolderIncludesWhatLiesAboveIt) {
    const std::vector<Include> includes = allIncludes();
    EXPECT_GT(includes.size(), 1000u);
    for (const auto& [path, included] : includes) {
        ASSERT_NE(floorOf(path), std::end(floors)) << path << ": its folder has no floor yet";
        if (included == "shop/panels.h" && std::ranges::count(opensTheShop, path)) continue;
        EXPECT_LE(floorOf(included), floorOf(path)) << path << ": " << included;
    }
}

TEST(Borders, TheGameLeavesTheInsideOfTheEngineAlone) {
    for (const auto& [path, included] : allIncludes()) {
        EXPECT_TRUE(path.starts_with("engine/") || !std::ranges::count(insideEngine, included)) << path << ": " << included;
    }
}

TEST(Borders, StandInsHaveOneWayIn) {
    int within = 0;
    for (const auto& [path, included] : allIncludes()) {
        if (path.starts_with(standins)) {
            ++within;
            EXPECT_TRUE(included.starts_with(standins) || std::ranges::count(knownToStandins, included))
                << path << ": " << included;
        } else {
            EXPECT_FALSE(included.starts_with(standins)) << path << ": " << included;
        }
    }
    EXPECT_GT(within, 10);
}
