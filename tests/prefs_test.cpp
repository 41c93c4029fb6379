// The preferences store against what happens to files: kills, flipped bytes, full disks, a second client.
#include "engine/prefs.h"

#include "harness/harness.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace prefs = engine::prefs;

struct Prefs : testing::Test {
    const harness::TemporaryFolder home;
    const std::filesystem::path folder = home.path() + "/data";
    void TearDown() override { prefs::close(); }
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

TEST_F(Prefs, DamagedFilesArePutAside) {
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "account");
    prefs::saveNow();
    prefs::close();
    const auto contents = [](const std::filesystem::path& file) {
        std::ifstream in(file, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(in), {});
    };
    std::filesystem::resize_file(folder / "prefs", 30);
    std::filesystem::resize_file(folder / "prefs.twin", 40);
    const std::string first = contents(folder / "prefs"), second = contents(folder / "prefs.twin");
    for (int start = 0; start < 2; ++start) {
        ASSERT_TRUE(prefs::open(folder));
        EXPECT_EQ(prefs::get("GVData"), start ? "new account" : "");
        prefs::set("GVData", "new account");
        EXPECT_TRUE(prefs::saveNow());
    }
    EXPECT_EQ(contents(folder / "prefs.damaged1"), first);
    EXPECT_EQ(contents(folder / "prefs.twin.damaged1"), second);
}

// Files that are there but can't be opened may be whole: nothing takes their place, and the next start finds them.
TEST_F(Prefs, WhatCantBeReadIsNeverOverwritten) {
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "account");
    prefs::saveNow();
    prefs::close();
    const std::filesystem::path files[] = {folder / "prefs", folder / "prefs.twin"};
    for (const auto& file : files) {
        std::filesystem::rename(file, file.string() + ".away");
        std::filesystem::create_symlink(file, file);             // can't be opened, by anybody
    }
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "new account");
    EXPECT_FALSE(prefs::saveNow());
    EXPECT_TRUE(prefs::failing());
    prefs::close();
    for (const auto& file : files) {
        EXPECT_TRUE(std::filesystem::is_symlink(file));
        std::filesystem::rename(file.string() + ".away", file);
    }
    ASSERT_TRUE(prefs::open(folder));
    EXPECT_EQ(prefs::get("GVData"), "account");
    prefs::close();

    // Nor what a folder brings with it that wasn't there at the start.
    std::filesystem::rename(folder, folder.string() + "-away");
    std::ofstream(folder) << "in the way";
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "new account");
    EXPECT_FALSE(prefs::saveNow());
    std::filesystem::remove(folder);
    std::filesystem::rename(folder.string() + "-away", folder);
    EXPECT_FALSE(prefs::saveNow());
    ASSERT_TRUE(prefs::open(folder));
    EXPECT_EQ(prefs::get("GVData"), "account");
}

TEST_F(Prefs, AFailedSaveIsTriedAgain) {
    std::filesystem::create_directories(folder / "prefs.new");   // in the way of every save
    ASSERT_TRUE(prefs::open(folder));
    prefs::set("GVData", "account");
    EXPECT_FALSE(prefs::saveNow());
    EXPECT_TRUE(prefs::failing());
    std::filesystem::remove(folder / "prefs.new");
    for (int i = 0; i < 1000 && prefs::failing(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(prefs::failing());

    std::filesystem::create_directory(folder / "prefs.new");
    prefs::set("GVData", "later");
    EXPECT_FALSE(prefs::saveNow());
    std::filesystem::remove(folder / "prefs.new");
    ASSERT_TRUE(prefs::open(folder));                            // whose close tries once more
    EXPECT_EQ(prefs::get("GVData"), "later");
}

TEST_F(Prefs, AFolderBelongsToOneClientUntilItDies) {
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t other = fork();
    if (other == 0) {
        const char opened = prefs::open(folder) ? 'y' : 'n';
        if (write(pipe[1], &opened, 1) == 1) pause();
        _exit(0);
    }
    char opened = 0;
    ASSERT_EQ(read(pipe[0], &opened, 1), 1);
    EXPECT_EQ(opened, 'y');
    EXPECT_FALSE(prefs::open(folder));
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    EXPECT_TRUE(prefs::open(folder));
    for (const int end : pipe) close(end);
}
