// The frame loop: window, events, scenes and their behaviours.
#include "engine/app.h"

#include "engine/audio.h"
#include "engine/clock.h"
#include "engine/device.h"
#include "engine/drawlist.h"
#include "engine/font.h"
#include "engine/gui.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/prefs.h"
#include "engine/render.h"
#include "engine/scene_render.h"
#include "engine/settings.h"
#include "engine/texture_data.h"

#include <GLES3/gl3.h>
#include <GLES2/gl2ext.h>
#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <malloc.h>
#include <thread>
#include <utility>

namespace engine {
namespace {

using Moment = std::chrono::steady_clock::time_point;

AppConfig config;
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
int width = 0, height = 0;                  // of the picture, in pixels
Rect areaSet;                               // by setSceneArea(); without a width none
std::atomic<bool> started = false, ending = false;
bool away = false, unattended = false;
bool heldElsewhere = false;                 // the mouse was down when the focus went,
bool upElsewhere = false;                   // and has gone up since
double leastFrame = 0;                      // seconds; what keeps the loop calm where the screen doesn't hold it

std::vector<std::unique_ptr<Behaviour>> behaviours;
std::string scene, wanted;                  // running, and asked for
SceneLoad loading = SceneLoad::Done;
Moment showsBy{};                           // the new scene, with or without all its pictures
std::thread pictureWriter;

void measureWindow() {
    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(window, &w, &h);
    if (w <= 0 || h <= 0) return;                    // a minimised window keeps its size: layouts divide by it
    width = w;
    height = h;
}

bool fail(const char* what) {
    log(what, SDL_GetError());
    return false;
}

// Without a graphics card every sample costs the processor.
bool drawsInSoftware() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string_view renderer = name ? name : "";
    return renderer.find("llvmpipe") != renderer.npos || renderer.find("SwiftShader") != renderer.npos;
}

bool openWindow() {
    SDL_SetHint(SDL_HINT_APP_NAME, config.title.c_str());  // as the mixer of the desktop lists it
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "1");   // the primary touch arrives as the mouse
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");   // the click that comes back to the window counts, too
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");    // the desktop's own settings decide
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else long compositions arrive in pieces, without their order
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail("app: no screen:");
    // Without a display the library would go on and draw for nobody; only scripted play asks for that.
    if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        log("app: there is no display to open the window on");
        return false;
    }
    float fit = 1;
    if (SDL_Rect desktop; !unattended && SDL_GetDisplayUsableBounds(0, &desktop) == 0) {
        constexpr float part = 0.92f;                // the rest is for the window's own frame
        fit = std::min({fit, part * float(desktop.w) / float(config.width), part * float(desktop.h) / float(config.height)});
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    constexpr Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE;
    for (const int samples : {4, 0}) {               // smooth edges where they are cheap
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
        window = SDL_CreateWindow(config.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  int(fit * float(config.width)), int(fit * float(config.height)), flags);
        context = window ? SDL_GL_CreateContext(window) : nullptr;
        if (context && (!samples || !drawsInSoftware())) break;
        if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
        if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    }
    if (!context) return fail("app: no OpenGL ES 3:");
    // Some drivers hand out windows that can hold sRGB, and OpenGL ES converts all colours for those: they get far too bright.
    if (SDL_GL_ExtensionSupported("GL_EXT_sRGB_write_control")) glDisable(GL_FRAMEBUFFER_SRGB_EXT);
    SDL_GL_SetSwapInterval(1);
    SDL_StopTextInput();
    SDL_DisplayMode mode{};
    const int rate = SDL_GetWindowDisplayMode(window, &mode) == 0 && mode.refresh_rate > 0 ? mode.refresh_rate : 60;
    leastFrame = 0.9 / rate;                         // a little less, so that the screen itself sets the beat
    measureWindow();
    return true;
}

void showIcon() {
    if (unattended || config.icon.empty()) return;
    Image icon = std::move(readImages(std::vector{config.icon}).front());
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.bytes.data(), icon.width, icon.height, 32,
                                                              icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    if (!icon.bytes.empty()) SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void closeWindow() {
    if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void takeKey(const SDL_KeyboardEvent& event) {
    static constexpr struct {
        SDL_Keycode code;
        const char* name;
    } keys[] = {{SDLK_ESCAPE, "escape"}, {SDLK_AC_BACK, "escape"}, {SDLK_RETURN, "return"}, {SDLK_KP_ENTER, "return"},
                {SDLK_BACKSPACE, "backspace"}, {SDLK_DELETE, "delete"}, {SDLK_LEFT, "left"}, {SDLK_RIGHT, "right"},
                {SDLK_HOME, "home"}, {SDLK_END, "end"}};
    if (event.keysym.sym == SDLK_v && event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) {
        char* pasted = SDL_GetClipboardText();
        input::textPasted(pasted);
        SDL_free(pasted);
        return;
    }
    if (!input::composition().empty()) return;       // the input method has it
    if (SDL_IsTextInputActive()) input::forgetEnded();   // it left this one to the player, whose letters come next
    for (const auto& key : keys) {
        if (key.code != event.keysym.sym || (event.repeat && event.keysym.sym == SDLK_ESCAPE)) continue;
        input::keyPressed(key.name);
    }
}

// The caret stands behind the part that is being changed, and at the end where an input method doesn't say.
void takeComposition(const char* text, int start, int length) {
    input::textComposed(text, start < 0 ? int(SDL_strlen(text)) : start + std::max(length, 0));
}

Vec2 pixels(int x, int y) {
    int w = 1, h = 1;
    SDL_GetWindowSize(window, &w, &h);
    return {float(x) * float(width) / float(std::max(w, 1)), float(y) * float(height) / float(std::max(h, 1))};
}

// The library doesn't see the mouse go up over another window, and takes the next press for the old one.
void findMissedPress() {
    if (!heldElsewhere) return;
    const bool up = !(SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK);
    if (std::exchange(upElsewhere, up) && !up && SDL_GetMouseFocus() == window) {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        heldElsewhere = false;
        input::touchBegan(pixels(x, y));
    }
}

void takeWindowEvent(int event) {
    switch (event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        measureWindow();
        input::forgetTouch();                        // something else lies under it now
        break;
    case SDL_WINDOWEVENT_MINIMIZED: pauseApp(true); break;
    case SDL_WINDOWEVENT_RESTORED: pauseApp(false); break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        heldElsewhere = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
        upElsewhere = false;
        input::forgetTouch();
        input::endComposition();                     // most input methods forget it
        break;
    default: break;
    }
}

void takeEvents() {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT: ending = true; break;
        case SDL_APP_DIDENTERBACKGROUND: pauseApp(true); break;
        case SDL_APP_WILLENTERFOREGROUND: pauseApp(false); break;
        case SDL_WINDOWEVENT: takeWindowEvent(event.window.event); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            heldElsewhere = false;
            input::touchBegan(pixels(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK) input::touchMoved(pixels(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            heldElsewhere = false;
            input::touchEnded(pixels(event.button.x, event.button.y));
            break;
        case SDL_KEYDOWN: takeKey(event.key); break;
        case SDL_TEXTINPUT: input::textTyped(event.text.text); break;
        case SDL_TEXTEDITING: takeComposition(event.edit.text, event.edit.start, event.edit.length); break;
        case SDL_TEXTEDITING_EXT:
            takeComposition(event.editExt.text, event.editExt.start, event.editExt.length);
            SDL_free(event.editExt.text);
            break;
        default: break;
        }
    }
    findMissedPress();
}

// The scene that was asked for takes the place of the running one, between two frames: no GUI pass sees half of it.
void changeScene() {
    if (loading != SceneLoad::Loading) return;
    const std::string name = std::exchange(wanted, {});
    auto next = config.makeScene ? config.makeScene(name) : std::vector<std::unique_ptr<Behaviour>>();
    if (next.empty()) {
        mistake("there is no scene", name);
        loading = SceneLoad::Failed;
        return;
    }
    behaviours.clear();
    resetScene(name);
#ifdef M_MMAP_THRESHOLD
    malloc_trim(0);                                  // what lies free between blocks in use: after races 100 MB
#endif
    // The first one has no picture to wait behind. The loading overlay waits longer, so nothing can be tapped unseen.
    if (!scene.empty()) showsBy = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    scene = name;
    behaviours = std::move(next);
    awaitPictures();
    loading = SceneLoad::Done;                       // first, since a start may ask for another scene
    for (const auto& behaviour : behaviours) behaviour->start();
}

// A library may end the program by exit(), as Xlib does when the display goes away: in the middle of a frame, with all
// workers at work. Being the main thread's own, this is destroyed before anything else is. It keeps what the player has
// and ends the program; nothing that the display or a worker still uses is touched any more.
struct LastSave {
    ~LastSave() {
        if (!started) return;                        // stopApp() has been here
        for (const auto& behaviour : behaviours) behaviour->quitting();
        if (pictureWriter.joinable()) pictureWriter.join();
        prefs::close();
        std::fflush(nullptr);
        std::_Exit(EXIT_FAILURE);
    }
};

// Another thread that calls exit() waits until the main one has ended the game. What is registered last runs first: so
// this belongs behind the opening of the libraries, whose own handlers end what the game still uses.
void letExitWait() {
    std::atexit([] {
        ending = true;
        while (started) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    });
}

void prepareForExit() {
    static thread_local const LastSave atExit;
    // The terminal was closed. The library takes the other signals that end a program.
    if (std::signal(SIGHUP, [](int) { ending = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

void draw() {
    renderCameras(hiddenParts(drawList()));
    renderGui(drawList(), width, height);
}

void drawComplete() {
    draw();              // which also asks for the pictures that it needs
    finishTextures();
    draw();
}

// The scene area, with the GUI over it.
void writePicture(const std::string& file) {
    if (unattended) drawComplete();
    if (pictureWriter.joinable()) pictureWriter.join();
    const Rect area = sceneArea();
    const int w = int(area.width), h = int(area.height);
    pictureWriter = std::thread([file, pixels = readScreen(w, h, int(area.x), height - int(area.yMax())), w, h] {
        writePng(file, pixels, w, h);
    });
    if (unattended) pictureWriter.join();
}

// Pictures and music come and go, and what they had goes back to the system. By itself the C library would come to keep it,
// since it treats blocks as small ones once it has freed one of their size.
void returnLargeBlocks() {
#ifdef M_MMAP_THRESHOLD
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);    // of small blocks it keeps some at hand
#endif
}

}  // namespace

bool startApp(const AppConfig& with) {
    returnLargeBlocks();
    config = with;
    ending = away = false;
    areaSet = {};
    // First, so that a second client is gone before a window opens.
    if (!prefs::open(config.dataFolder)) {
        log("The game is running already, with its data in", config.dataFolder);
        return false;
    }
    started = true;
    prepareForExit();
    if (!openWindow() || !openRenderer()) {
        closeWindow();
        prefs::close();
        started = false;
        return false;
    }
    showIcon();
    setEffectMaker(config.makeEffect);
    device::openDevice(config.dataFolder);
    openAudio();
    font::openFonts();
    letExitWait();
    input::reset();
    scene.clear();
    loadScene(config.firstScene);
    return true;
}

bool runFrame() {
    const Moment begin = std::chrono::steady_clock::now();
    takeEvents();
    if (away && !device::runsInBackground()) {
        SDL_Delay(20);
        return !ending;
    }
    input::beginFrame();
    clock::beginFrame();
    changeScene();
    if (config.service) config.service();
    device::stepDevice();
    for (const auto& behaviour : behaviours) behaviour->update();
    stepScene();
    for (const auto& behaviour : behaviours) behaviour->lateUpdate();
    stepSceneLate();

    beginGuiPass();
    for (const auto& behaviour : behaviours) behaviour->gui();
    services::drawAdvert();
    endGuiPass();

    stepTextures();
    stepAudio();
    if (!unattended) draw();
    if (const std::string file = device::takeCapture(); !file.empty()) writePicture(file);
    if (!unattended) {
        // The old scene's last picture stays until the new one has its own, which else comes out of the black.
        if (picturesSettled() || begin >= showsBy) {
            showsBy = {};
            SDL_GL_SwapWindow(window);
        }
        const std::chrono::duration<double> spent = std::chrono::steady_clock::now() - begin;
        if (spent.count() < leastFrame) std::this_thread::sleep_for(std::chrono::duration<double>(leastFrame) - spent);
    }
    return !ending;
}

void stopApp() {
    if (!started) return;
    for (const auto& behaviour : behaviours) behaviour->quitting();
    behaviours.clear();
    gui::dropFocus();
    if (pictureWriter.joinable()) pictureWriter.join();
    closeAudio();
    prefs::close();
    device::closeDevice();
    closeScene();
    closeTextures();
    closeRenderer();
    font::closeFonts();
    closeWindow();
    config = {};
    started = false;
}

void pauseApp(bool paused) {
    if (away == paused) return;
    away = paused;
    holdAudio(away && !device::runsInBackground());
    for (const auto& behaviour : behaviours) behaviour->paused(paused);
}

void loadScene(std::string_view name) {
    wanted = name;
    loading = SceneLoad::Loading;
}
SceneLoad sceneLoad() { return loading; }
std::string_view sceneName() { return scene; }

int screenWidth() { return width; }
int screenHeight() { return height; }
void setSceneArea(const Rect& area) { areaSet = area; }
Rect sceneArea() { return areaSet.width > 0 ? areaSet : Rect{0, 0, float(width), float(height)}; }
std::string assetFolder() { return config.assetFolder.empty() ? settingPath("assets") : config.assetFolder; }

void setUnattended(bool now) { unattended = now; }
bool drawsFrames() { return window && !unattended; }

bool saveScreenshot(const std::string& pngFile) {
    drawComplete();
    return writePng(pngFile, readScreen(width, height), width, height);
}

}  // namespace engine
