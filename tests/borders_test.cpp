// The floors of src/ (docs/architecture.md, "Folders"): a folder includes only what stands below it.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <string>
#include <string_view>

namespace {

// From the ground up.
constexpr std::string_view floors[] = {"engine", "state", "text", "programme", "simulation", "store", "gui", "screen", "net",
                                       "shop", "social", "records", "stable", "ranch", "race", "hub", "game"};

// Whoever runs out of something is led to the shop, from every screen and by every reply.
constexpr std::string_view opensTheShop[] = {"screen/widgets/topbar.cpp", "net/status.cpp"};

auto floorOf(const std::string& path) { return std::ranges::find(floors, path.substr(0, path.find('/'))); }

}  // namespace

TEST(Borders, NoFolderIncludesWhatLiesAboveIt) {
    const std::filesystem::path source = SOURCE_DIR "/src";
    int includes = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(source)) {
        const std::string path = entry.path().lexically_relative(source);
        if (!entry.is_regular_file() || path == "main.cpp") continue;
        ASSERT_NE(floorOf(path), std::end(floors)) << path << ": its folder has no floor yet";
        std::ifstream in(entry.path());
        for (std::string line; std::getline(in, line);) {
            if (!line.starts_with("#include \"")) continue;
            ++includes;
            const std::string included = line.substr(10, line.size() - 11);
            if (included == "shop/panels.h" && std::ranges::count(opensTheShop, path)) continue;
            EXPECT_LE(floorOf(included), floorOf(path)) << path << ": " << line;
        }
    }
    EXPECT_GT(includes, 1000);
}
