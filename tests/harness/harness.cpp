// Plays the client without a display.
#include "harness/harness.h"

#include "engine/clock.h"
#include "engine/device.h"
#include "engine/input.h"
#include "engine/socket.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <thread>
#include <utility>

namespace harness {
namespace {

using engine::DrawItem;
using engine::DrawList;
using engine::Vec2;

struct GuiOnly : engine::Behaviour {
    explicit GuiOnly(std::function<void()> pass) : pass(std::move(pass)) {}
    void gui() override { pass(); }
    std::function<void()> pass;
};

bool canBeSeen(const DrawItem& item) {
    const engine::Rect shown = DrawList::visible(item);
    return shown.width > 0 && shown.height > 0 && item.color.a > 0.01f;
}

}  // namespace

TemporaryFolder::TemporaryFolder() {
    std::string pattern = (std::filesystem::temp_directory_path() / "galvory-play-XXXXXX").string();
    if (!mkdtemp(pattern.data())) throw std::runtime_error("no temporary folder can be made");
    folder = pattern;
}

TemporaryFolder::~TemporaryFolder() {
    std::error_code error;
    std::filesystem::remove_all(folder, error);
}

std::string writeKeys(const TemporaryFolder& folder) {
    const std::string file = folder.path() + "/keys.txt";
    std::ofstream keys(file);
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    for (std::size_t key = 0; key < 50; ++key) {
        for (std::size_t i = 0; i < 66; ++i) keys << letters[(key + i) % letters.size()];
        keys << '\n';
    }
    return file;
}

std::string writeSettings(const TemporaryFolder& folder, std::string_view lines) {
    writeKeys(folder);
    // In a settings file a clone's path would end at its first #.
    std::filesystem::create_directory_symlink(SOURCE_DIR "/assets", folder.path() + "/assets");
    const std::string file = folder.path() + "/test.conf";
    std::ofstream(file) << "assets = assets\nkeys_file = keys.txt\nopen_links = no\n" << lines;
    return file;
}

engine::AppConfig sceneOf(std::function<void()> gui) {
    engine::AppConfig config;
    config.firstScene = "Test";
    config.makeScene = [gui = std::move(gui)](std::string_view) {
        std::vector<std::unique_ptr<engine::Behaviour>> behaviours;
        behaviours.push_back(std::make_unique<GuiOnly>(gui));
        return behaviours;
    };
    return config;
}

Player::Player(engine::AppConfig config) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (config.dataFolder.empty()) config.dataFolder = ownFolder.emplace().path();
    engine::setUnattended(true);
    engine::clock::setFixedFrame(frameSeconds);
    alive = engine::startApp(config);
    if (!alive) throw std::runtime_error("the client can't start");
    frame();
}

Player::~Player() {
    engine::stopApp();
    engine::clock::setFixedFrame(0);
    engine::setUnattended(false);
}

void Player::frame() {
    const auto begin = std::chrono::steady_clock::now();
    if (alive) alive = engine::runFrame();
    if (engine::openSockets() > 0 || engine::device::awaitsPicture()) std::this_thread::sleep_until(begin + std::chrono::duration<double>(frameSeconds));
}

void Player::frames(int count) {
    for (int i = 0; i < count && alive; ++i) frame();
}

void Player::setFrameRate(int framesPerSecond) {
    frameSeconds = 1.0 / framesPerSecond;
    engine::clock::setFixedFrame(frameSeconds);
}

void Player::wait(int ms) { frames(int(ms / 1000.0 / frameSeconds + 0.999)); }

bool Player::waitFor(const std::function<bool()>& done, int ms) {
    for (int left = int(ms / 1000.0 / frameSeconds); alive && !done(); --left) {
        if (left <= 0) return false;
        frame();
    }
    return done();
}

bool Player::waitForScene(std::string_view name, int ms) {
    return waitFor([&] { return engine::sceneName() == name && engine::sceneLoad() != engine::SceneLoad::Loading; }, ms);
}

const DrawItem* Player::find(std::string_view what) const {
    const DrawList& drawn = engine::drawList();
    const bool text = what.size() >= 2 && what.front() == '"' && what.back() == '"';
    if (text) what = what.substr(1, what.size() - 2);
    if (what.empty()) return nullptr;
    const DrawItem* part = nullptr;      // a longer text that holds it
    for (auto item = drawn.items.rbegin(); item != drawn.items.rend(); ++item) {
        const std::string_view name = text ? drawn.textOf(*item) : drawn.pathOf(*item);
        if (!canBeSeen(*item)) continue;
        if (name == what) return &*item;
        if (text && !part && name.find(what) != name.npos) part = &*item;
    }
    return part;
}

std::string Player::list() const {
    const DrawList& drawn = engine::drawList();
    std::string lines;
    for (const DrawItem& item : drawn.items) {
        if (!canBeSeen(item)) continue;
        std::string name(drawn.pathOf(item));
        if (item.kind == DrawItem::Kind::Text) name = '"' + std::string(drawn.textOf(item)) + '"';
        if (name.empty()) name = item.texture ? "(made picture)" : "(filling)";
        for (std::size_t at = 0; (at = name.find('\n', at)) != name.npos;) name.replace(at, 1, "\\n");
        char rest[120];
        std::snprintf(rest, sizeof rest, "  %.0f,%.0f %.0fx%.0f  rgba %.2f %.2f %.2f %.2f\n", double(item.rect.x),
                      double(item.rect.y), double(item.rect.width), double(item.rect.height), double(item.color.r),
                      double(item.color.g), double(item.color.b), double(item.color.a));
        lines += name + rest;
    }
    return lines;
}

bool Player::tap(std::string_view what) {
    const DrawItem* item = find(what);
    if (!item) return false;
    const engine::Rect shown = DrawList::visible(*item);
    tap(Vec2{shown.x + shown.width / 2, shown.y + shown.height / 2});
    return true;
}

void Player::tap(Vec2 place, int heldFrames) {
    engine::input::touchBegan(place);
    frames(heldFrames);
    engine::input::touchEnded(place);
    frames(3);                           // the lift, what it caused, and its first picture
}

void Player::drag(Vec2 from, Vec2 to, int ms) {
    engine::input::touchBegan(from);
    frame();
    const int steps = std::max(1, int(ms / 1000.0 / frameSeconds));
    for (int i = 1; i <= steps; ++i) {
        const float t = float(i) / float(steps);
        engine::input::touchMoved({from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t});
        frame();
    }
    engine::input::touchEnded(to);
    frames(3);
}

void Player::type(std::string_view text) {
    engine::input::textTyped(text);
    frames(2);
}

void Player::key(std::string_view name) {
    engine::input::keyPressed(name);
    frames(2);
}

bool Player::screenshot(const std::string& pngFile) { return engine::saveScreenshot(pngFile); }

}  // namespace harness
