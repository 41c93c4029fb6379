// Who may know whom: the platform knows nothing of the game, and its model and race simulation need no screen.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <string>
#include <vector>

TEST(Borders, NoFolderIncludesWhatLiesAboveIt) {
    const std::filesystem::path source = SOURCE_DIR "/src";
    const std::vector<std::string> screens{"gui", "app", "net"};
    std::vector<std::string> game;
    for (const auto& entry : std::filesystem::directory_iterator(source)) {
        if (entry.is_directory() && entry.path().filename() != "engine") game.push_back(entry.path().filename());
    }
    ASSERT_GE(game.size(), 10u);
    const struct {
        const char* folder;
        const std::vector<std::string>& forbidden;
    } borders[] = {{"engine", game}, {"state", screens}, {"race/sim", screens}};
    for (const auto& border : borders) {
        int files = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(source / border.folder)) {
            if (!entry.is_regular_file()) continue;
            ++files;
            std::ifstream in(entry.path());
            for (std::string line; std::getline(in, line);) {
                if (!line.starts_with("#include \"")) continue;
                const std::string included = line.substr(10), above = included.substr(0, included.find('/'));
                EXPECT_EQ(std::ranges::count(border.forbidden, above), 0) << entry.path() << ": " << line;
            }
        }
        EXPECT_GT(files, 5) << border.folder;
    }
}
