// The device: names that lead out of its folder, links, settings, the clock, and what answers on a desktop.
#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/prefs.h"
#include "engine/settings.h"
#include "harness/harness.h"

#include <arpa/inet.h>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <iterator>
#include <optional>
#include <poll.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>

using namespace engine;

TEST(Device, ReachesOnlyItsOwnFolder) {
    const harness::TemporaryFolder home;
    const std::string folder = home.path() + "/data";
    std::ofstream(home.path() + "/secret") << "not yours";
    AppConfig config = harness::sceneOf([] {});
    config.dataFolder = folder;
    harness::Player player(config);
    std::filesystem::create_directory(folder + "/inner");
    std::string content = "as it was";
    constexpr std::string_view names[] = {"", ".", "..", "../secret", "inner/../../secret", "/etc/passwd", {"a\0b", 3}, "inner"};
    for (const std::string_view name : names) {
        EXPECT_FALSE(device::fileExists(name)) << name;
        EXPECT_FALSE(device::readFile(name, content)) << name;
        EXPECT_FALSE(device::shareFile(name, "")) << name;
        EXPECT_FALSE(device::deleteFile(name)) << name;
    }
    EXPECT_EQ(content, "as it was");
    EXPECT_TRUE(std::filesystem::exists(home.path() + "/secret"));

    device::captureScreen("../picture.png");
    player.frame();
    EXPECT_FALSE(std::filesystem::exists(home.path() + "/picture.png"));
    device::captureScreen("picture.png");
    player.frame();
    ASSERT_TRUE(device::readFile("picture.png", content));
    EXPECT_TRUE(content.starts_with("\x89PNG"));
    EXPECT_TRUE(device::deleteFile("picture.png"));

    const std::string id = device::uniqueId();
    EXPECT_EQ(id.size(), 32u);
    device::openDevice(folder);                  // as at the next start
    EXPECT_EQ(device::uniqueId(), id);
}

TEST(Device, OpensLinksAndNothingElse) {
    setSetting("open_links", "no");
    EXPECT_TRUE(device::openLink("https://example.org/a?b=c&d='$(x)'"));
    EXPECT_EQ(services::lastLink(), "https://example.org/a?b=c&d='$(x)'");
    for (const char* bad : {"", "file:///etc/passwd", "--help", "example.org", "https://a b", "https://a\nb", "javascript:1"}) {
        EXPECT_FALSE(device::openLink(bad)) << bad;
    }
    EXPECT_EQ(services::lastLink(), "https://example.org/a?b=c&d='$(x)'");
}

// What the desktop opens may outlive the game: it holds none of its pipes, and Ctrl+C in the game's terminal spares it.
TEST(Device, OpenedProgramsStandAlone) {
    const harness::TemporaryFolder home;
    const std::string told = home.path() + "/told", opener = home.path() + "/xdg-open";
    std::ofstream(opener) << "#!/bin/sh\ncd '" << home.path() << "'\necho \"$1\" $$ >new\nmv new told\nexec sleep 60\n";
    std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    setenv("PATH", (home.path() + ":" + path).c_str(), 1);
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);                  // as the one that a shell has left open for the game
    setSetting("open_links", "yes");
    EXPECT_TRUE(device::openLink("https://example.org/"));
    setSetting("open_links", "no");
    setenv("PATH", path.c_str(), 1);
    for (int tries = 0; !std::filesystem::exists(told) && tries < 5000; ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::string address;
    pid_t browser = 0;
    std::ifstream(told) >> address >> browser;
    EXPECT_EQ(address, "https://example.org/");
    ASSERT_GT(browser, 0);
    EXPECT_EQ(::getsid(browser), browser);
    ::close(pipe[1]);
    pollfd end{pipe[0], POLLIN, 0};
    EXPECT_EQ(::poll(&end, 1, 2000), 1) << "the pipe stays open while the browser does";
    ::close(pipe[0]);
    ::kill(browser, SIGKILL);
}

// The library calls exit() in the middle of a frame when the display goes away. What the player has is saved, and the
// program ends, from whichever thread that comes.
TEST(App, EndsWellByExit) {
    for (const bool fromAnotherThread : {false, true}) {
        const harness::TemporaryFolder home;
        const pid_t child = ::fork();
        if (child == 0) {
            struct Leaving : Behaviour {
                bool fromAnotherThread = false, left = false;
                void gui() override {
                    if (std::exchange(left, true)) return;
                    loadClip("New/main");
                    prepare(loadTexture("Login/logo_main"));
                    if (fromAnotherThread) std::thread([] { std::exit(3); }).detach();
                    else std::exit(3);
                }
                void quitting() override {
                    prefs::set("player", "Anna");
                    prefs::save();
                }
            };
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
            setenv("SDL_AUDIODRIVER", "dummy", 1);
            AppConfig config;
            config.assetFolder = SOURCE_DIR "/assets";
            config.dataFolder = home.path();
            config.firstScene = "Test";
            config.makeScene = [&](std::string_view) {
                std::vector<std::unique_ptr<Behaviour>> behaviours;
                auto leaving = std::make_unique<Leaving>();
                leaving->fromAnotherThread = fromAnotherThread;
                behaviours.push_back(std::move(leaving));
                return behaviours;
            };
            if (!startApp(config)) ::_exit(9);
            while (runFrame()) {}
            stopApp();
            ::_exit(0);
        }
        int status = -1;
        for (int tries = 0; ::waitpid(child, &status, WNOHANG) == 0 && tries < 20'000; ++tries)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        EXPECT_TRUE(WIFEXITED(status)) << "it hangs or has crashed";
        if (!WIFEXITED(status)) ::kill(child, SIGKILL);
        ASSERT_TRUE(prefs::open(home.path()));
        EXPECT_EQ(prefs::get("player"), "Anna");
        prefs::close();
    }
}

TEST(Device, FetchesPicturesFromTheWeb) {
    const harness::TemporaryFolder home;
    harness::Player player(harness::sceneOf([] {}));
    ASSERT_TRUE(player.screenshot(home.path() + "/picture.png"));
    std::ifstream in(home.path() + "/picture.png", std::ios::binary);
    const std::string picture{std::istreambuf_iterator<char>(in), {}};

    setenv("no_proxy", "127.0.0.1", 1);
    const int listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ASSERT_EQ(::bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(::listen(listener, 1), 0);
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    const std::string site = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";

    const struct { std::string url, answer; int width; } cases[] = {
        {site, "200 OK\r\n\r\n" + picture, 1920},
        {site, "404 Not Found\r\n\r\n" + picture, 0},
        {site, "200 OK\r\n\r\n" + picture.substr(0, picture.size() / 2), 0},
        {site, "302 Found\r\nLocation: file://" + home.path() + "/picture.png\r\n\r\n", 0},
        {"file://" + home.path() + "/picture.png", "", 0},
    };
    for (const auto& [url, answer, width] : cases) {
        std::optional<Texture> got;
        device::downloadPicture(url, [&](Texture texture) { got = std::move(texture); });
        if (!answer.empty()) {
            const int peer = ::accept(listener, nullptr, nullptr);
            char request[4096];
            EXPECT_GT(::read(peer, request, sizeof request), 0);
            const std::string sent = "HTTP/1.0 " + answer;
            EXPECT_EQ(::send(peer, sent.data(), sent.size(), MSG_NOSIGNAL), ssize_t(sent.size()));
            ::close(peer);
        }
        for (int tries = 0; !got && tries < 5000; ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            player.frame();
        }
        ASSERT_TRUE(got) << url << answer.substr(0, 20);
        EXPECT_EQ(got->width(), width) << url << answer.substr(0, 20);
    }
    ::close(listener);
}

TEST(Services, AnswerInALaterFrame) {
    std::string events;
    services::outcomes() = {};
    services::adsLoad("unit");
    EXPECT_FALSE(services::adsReady());
    device::stepDevice();
    EXPECT_TRUE(services::adsReady());
    services::outcomes().advert = services::Advert::None;
    services::adsLoad("unit");
    device::stepDevice();
    EXPECT_FALSE(services::adsReady());
    services::outcomes().socialUser = "4711";
    services::socialLogin([&](std::string_view user) { events = user; });
    device::stepDevice();
    EXPECT_EQ(events, "4711");
    services::outcomes() = {};
    services::adsInit("", {}, {});
}

TEST(Settings, SkipDamagedLinesAndFindFilesBesideThem) {
    const harness::TemporaryFolder folder;
    const std::string file = folder.path() + "/game.conf";
    std::ofstream(file) << "# comment\nhost = a.example   # where it is\nlink=https://x/#top\r\nno value\n= nameless\nempty =\n"
                           "home = /her \\#1/x # hers\nkeys = ../keys.txt\n\xff\xfe = odd\nhost = b.example\n";
    testing::internal::CaptureStderr();
    ASSERT_TRUE(loadSettings(file));
    const std::string report = testing::internal::GetCapturedStderr();
    EXPECT_NE(report.find("game.conf:4\n"), report.npos) << report;
    EXPECT_NE(report.find("game.conf:5\n"), report.npos) << report;
    EXPECT_EQ(setting("host"), "b.example");
    EXPECT_EQ(setting("link"), "https://x/#top");
    EXPECT_EQ(setting("home"), "/her #1/x");
    EXPECT_EQ(setting("empty", "fallback"), "");
    EXPECT_EQ(setting("none", "fallback"), "fallback");
    EXPECT_EQ(settingPath("keys"), std::filesystem::path(folder.path()).parent_path().string() + "/keys.txt");
    EXPECT_EQ(settingPath("none"), "");
    EXPECT_FALSE(loadSettings(folder.path() + "/none.conf"));
    EXPECT_EQ(setting("host"), "b.example");
}

TEST(Clock, CountsFramesAndRunsThroughMidnight) {
    clock::setFixedFrame(0.25);
    clock::setLocalTime({2024, 2, 28, 23, 59, 59.5});
    clock::beginFrame();
    EXPECT_FLOAT_EQ(clock::frameTime(), 0.1f);   // a slow frame counts no more
    for (int frame = 0; frame < 3; ++frame) clock::beginFrame();
    const clock::Date date = clock::localTime();
    EXPECT_EQ(std::tuple(date.year, date.month, date.day, date.hour, date.minute), std::tuple(2024, 2, 29, 0, 0));
    EXPECT_NEAR(date.second, 0.5, 1e-5);
    clock::setTimeScale(0);
    EXPECT_EQ(clock::frameTime(), 0);
    clock::setTimeScale(-1);
    EXPECT_EQ(clock::timeScale(), 0);
    clock::setTimeScale(1);
    clock::setFixedFrame(0);
    clock::resetLocalTime();
    for (int i = 0; i < 1'000'000; ++i) ASSERT_LT(engine::random(), 1.0f);
}
