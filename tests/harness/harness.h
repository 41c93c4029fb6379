// Plays the client without a display: tests and scripted play step its frames, tap, type, and read what it draws.
#pragma once
#include "engine/app.h"
#include "engine/drawlist.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace harness {

// An empty folder that is gone at the end.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    const std::string& path() const { return folder; }

private:
    std::string folder;
};

// Makes a file of scrambling keys there and returns its path. Key n is the alphabet from its n-th character on.
std::string writeKeys(const TemporaryFolder& folder);
// Makes a settings file there, with such keys and whatever lines are given, and returns its path.
std::string writeSettings(const TemporaryFolder& folder, std::string_view lines = "");

// A configuration with one scene of the test's own, whose GUI pass is this function.
engine::AppConfig sceneOf(std::function<void()> gui);

// The running client, one at a time. Its picture has the design's size unless the configuration says otherwise, so that
// pixels are design units. Frames count 1/60 s and run as fast as they can, in real time while a connection is open or a
// picture comes in.
class Player {
public:
    // Without a data folder in the configuration it gets an empty one.
    explicit Player(engine::AppConfig config);
    ~Player();
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    bool running() const { return alive; }        // false once the client has ended
    void setFrameRate(int framesPerSecond);       // 60 until it is set
    void frame();
    void frames(int count);
    void wait(int ms);
    // On a busy machine servers and workers take long: a shorter limit is for waits that are about time itself.
    bool waitFor(const std::function<bool()>& done, int ms = 30000);
    bool waitForScene(std::string_view name, int ms = 30000);

    // What the last pass has drawn: a picture by its path, or a text in quotes, whole or a part of a longer one. The
    // last one that can be seen counts.
    const engine::DrawItem* find(std::string_view what) const;
    bool shows(std::string_view what) const { return find(what) != nullptr; }
    std::string list() const;                     // one line for each thing: path or text, rectangle, colour

    bool tap(std::string_view what);              // its middle; false when it isn't there
    void tap(engine::Vec2 place, int heldFrames = 1);
    void drag(engine::Vec2 from, engine::Vec2 to, int ms = 300);
    void type(std::string_view text);
    void key(std::string_view name);
    bool screenshot(const std::string& pngFile);

private:
    std::optional<TemporaryFolder> ownFolder;
    bool alive = false;
    double frameSeconds = 1.0 / 60;
};

}  // namespace harness
