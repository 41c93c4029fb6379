// The scene stack, the loading overlay and the box stack.
#include "screen/scenes.h"

#include "engine/app.h"
#include "engine/log.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "screen/dialogs.h"
#include "screen/effects.h"

#include <algorithm>

namespace LoadingBoxF {
namespace {

constexpr float showFirst = 200;     // ms: the veil is on the screen before the heavy work begins
constexpr float frameLength = 300;   // ms
constexpr int frames = 5;
constexpr float longestWait = 2000;  // ms: for pictures

float delay = showFirst;
int frame = 1;
float frameClock = 0, waited = 0;
bool reportFailure = false;          // the player is told once the screen that serves instead has come

void load(std::string_view scene) {
    gLoadingScene = scene;
    gShowLoadingBox = true;
}

void finish() {
    gCurLoadingScene.clear();
    gLoadingScene.clear();
    gShowLoadingBox = false;
    delay = showFirst;
    waited = 0;
}

// A scene that can't be loaded leads back to the hub, and a missing hub to the title; the old screen still stands.
void fail() {
    engine::log("scene: can't be loaded:", gLoadingScene);
    const std::string failed = gLoadingScene;
    const bool atTitle = gLoadingSceneArr.size() <= 1;
    finish();
    reportFailure = true;
    if (failed == "LoginScr") return;
    if (failed == "MainScr" || atTitle) {
        BackScene(0);
    } else {
        GoMainScene();
    }
}

}  // namespace

void GoScene(std::string_view scene) {
    if (gLoadingSceneArr.empty() || gLoadingSceneArr.back() != scene) gLoadingSceneArr.emplace_back(scene);
    load(scene);
}

void BackScene(int levels, bool loadScene) {
    if (levels < 1 || levels >= int(gLoadingSceneArr.size())) {
        gLoadingSceneArr.clear();
        gLoadingScene = "LoginScr";
    } else {
        gLoadingSceneArr.resize(gLoadingSceneArr.size() - std::size_t(levels));
        if (loadScene) gLoadingScene = gLoadingSceneArr.back();
    }
    if (loadScene) gShowLoadingBox = true;
}

void GoMainScene() {
    gLoadingSceneArr.assign(1, "MainScr");
    load("MainScr");
}

std::string_view getCurScene() { return gLoadingSceneArr.empty() ? std::string_view() : gLoadingSceneArr.back(); }

std::string_view getLastScene() {
    return gLoadingSceneArr.size() < 2 ? std::string_view() : gLoadingSceneArr[gLoadingSceneArr.size() - 2];
}

void DrawLoadingBox(float elapsed) {
    if (!gShowLoadingBox) return;
    Draw2F::Draw_Dark_BG();
    Draw2F::DrawTex1(PubF::oneOf(PubF::Texloading, frame), 50, 830, 200, 200);
    frameClock += elapsed;
    if (frameClock >= frameLength) {
        frameClock -= frameLength;
        frame = frame % frames + 1;
    }
    if (delay > 0) {
        delay -= elapsed;
        return;
    }
    if (gLoadingScene != gCurLoadingScene) {
        gCurLoadingScene = gLoadingScene;
        MsgBoxF::forgetQuestions();
        gSceneReady = true;
        engine::loadScene(gLoadingScene);
        return;
    }
    switch (engine::sceneLoad()) {
    case engine::SceneLoad::Loading: return;
    case engine::SceneLoad::Failed: return fail();
    case engine::SceneLoad::Done:
        if (!gSceneReady) return;
        waited += elapsed;
        // What slides or fades in begins when the overlay goes, not unseen behind it.
        if (!engine::picturesSettled() && waited < longestWait) return Draw2F::ClearDrawChannel();
        break;
    }
    gCurrentScene = gLoadingScene;
    finish();
    Control2F::comesIn();
    Draw2F::ClearDrawChannel();
    if (reportFailure) {
        reportFailure = false;
        MsgBoxF::notice("Sys_SystemError");
    }
}

namespace {
std::vector<std::string_view>& knownBoxes() {
    static std::vector<std::string_view> names{"MsgBox", "SmallMsgBox", "InputBox", "ConfirmBox", "GiftBox"};
    return names;
}
}  // namespace

void knowBox(std::string_view box) { knownBoxes().push_back(box); }

void PushShowBox(std::string_view box) {
    if (std::ranges::count(knownBoxes(), box) != 1) engine::mistake("no box, or two, with the name", box);
    gShowBoxArr.emplace_back(box);
}
void CloseShowBox(std::string_view box) { std::erase(gShowBoxArr, box); }

std::string_view CurShowBox() {
    if (EffectF::takeTouch()) return "Effect";
    return gShowBoxArr.empty() ? std::string_view() : gShowBoxArr.back();
}

}  // namespace LoadingBoxF
