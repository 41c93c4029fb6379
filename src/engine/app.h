// The frame loop, scenes and their behaviours.
//
// One frame: input, clock, service step, update, late update, exactly one GUI pass, cameras into textures, main camera,
// GUI draw list, present.
#pragma once
#include "engine/scene_effects.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The code of one scene, made anew each time the scene is loaded.
struct Behaviour {
    virtual ~Behaviour() = default;      // destroyed: the scene is gone
    virtual void start() {}              // before its first frame, with the scene's objects in place
    virtual void update() {}             // once per frame
    virtual void lateUpdate() {}         // after every update
    virtual void gui() {}                // exactly once per frame
    virtual void paused(bool /*now*/) {} // the app went to the background or came back
    virtual void quitting() {}           // the app is about to end
};

// Makes the behaviours of a scene by its name; an empty list means that there is no such scene.
using SceneMaker = std::function<std::vector<std::unique_ptr<Behaviour>>(std::string_view scene)>;

struct AppConfig {
    std::string title, icon;           // of the window; the icon is a picture's path, "" for none
    int width = 1920, height = 1080;   // of the window, which is smaller where the desktop hasn't that much room
    std::string assetFolder;      // pictures, sounds, scenes; "": the setting "assets"
    std::string dataFolder;       // preferences and screenshots; made where it is missing
    std::string firstScene;
    SceneMaker makeScene;
    EffectMaker makeEffect;       // the behaviours that scene files attach to objects
    std::function<void()> service;  // runs once per frame in every scene, before the behaviours
};

bool startApp(const AppConfig& config);  // false, with a log line, when there is no picture to draw on
bool runFrame();                         // one frame; false once the app shall end
void stopApp();                          // quitting() reaches the behaviours, then everything is closed
void pauseApp(bool paused);              // as the system does when the app goes to the background

// Loads a scene in the background. By the time that a GUI pass sees Done, the old scene's behaviours are gone and the
// new ones have started. A scene that can't be loaded leaves the old one running and reports Failed.
enum class SceneLoad { Loading, Done, Failed };
void loadScene(std::string_view name);
SceneLoad sceneLoad();            // of the last loadScene()
std::string_view sceneName();     // the scene that runs now

int screenWidth();                // pixels; may change while running
int screenHeight();
// The part of the screen that scenes fill, in pixels; all of it until another is set.
void setSceneArea(const Rect& area);
Rect sceneArea();
std::string assetFolder();        // known before the app starts too, for programs that only make pictures

// For tests and scripted play: frames neither wait for the screen nor draw on it; the GUI's draw list is made all the
// same, and saveScreenshot() draws the last frame first.
void setUnattended(bool unattended);
bool drawsFrames();               // false while unattended
bool saveScreenshot(const std::string& pngFile);

}  // namespace engine
