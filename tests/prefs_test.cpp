// The preferences store against what happens to files: kills, flipped bytes, two accounts.
#include "engine/prefs.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace prefs = engine::prefs;

struct Prefs : testing::Test {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("galvory-prefs-" + std::to_string(getpid()));
    void SetUp() override { std::filesystem::remove_all(folder); }
    void TearDown() override {
        prefs::close();
        std::filesystem::remove_all(folder);
    }
};

TEST_F(Prefs, KeepEveryByteInSectionsOfTheirOwn) {
    const std::string key = "1/305/S", value("a\x1f\r\x1c\0b\n\xff", 8);
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "shared");
    prefs::setSection("1001");
    prefs::set(key, value);
    prefs::setSection("1002");
    prefs::set(key, "other");
    prefs::saveNow();
    ASSERT_TRUE(prefs::open(folder));
    EXPECT_EQ(prefs::get("GVData"), "shared");
    EXPECT_FALSE(prefs::has(key));
    prefs::setSection("1001");
    EXPECT_EQ(prefs::get(key), value);
    prefs::setSection("1002");
    EXPECT_EQ(prefs::get(key), "other");
    struct stat info{};
    ASSERT_EQ(stat((folder / "prefs").c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(Prefs, AnyFlippedByteLosesNothing) {
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "first");
    prefs::saveNow();
    prefs::set("GVData", "last");
    prefs::saveNow();
    const auto size = std::filesystem::file_size(folder / "prefs");
    for (std::uintmax_t at = 0; at < size; ++at) {
        prefs::close();
        std::fstream file(folder / "prefs", std::ios::in | std::ios::out | std::ios::binary);
        file.seekg(std::streamoff(at));
        const char byte = char(file.get() ^ 0x10);
        file.seekp(std::streamoff(at));
        file.put(byte);
        file.close();
        ASSERT_TRUE(prefs::open(folder));
        ASSERT_EQ(prefs::get("GVData"), "last") << "byte " << at;
        prefs::saveNow();
    }
}

TEST_F(Prefs, SurviveAKillAtAnyMoment) {
    // A child counts upward, saying each number once it is saved; whatever it had said must be there after the kill.
    for (int round = 0; round < 20; ++round) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t child = fork();
        if (child == 0) {
            if (!prefs::open(folder)) _exit(1);
            for (int number = 1;; ++number) {
                prefs::set("number", std::to_string(number));
                prefs::saveNow();
                if (write(pipe[1], &number, sizeof number) != sizeof number) _exit(1);
            }
        }
        usleep(useconds_t(3000 + 1700 * round));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(pipe[1]);
        int said = 0, number = 0;
        while (read(pipe[0], &number, sizeof number) == sizeof number) said = number;
        close(pipe[0]);
        ASSERT_TRUE(prefs::open(folder));
        const std::string kept = prefs::get("number");
        EXPECT_GE(kept.empty() ? 0 : std::stoi(kept), said);
        prefs::removeAll();
        prefs::saveNow();
        prefs::close();
    }
}
