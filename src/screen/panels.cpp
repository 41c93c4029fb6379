// The frame dispatcher.
#include "screen/panels.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/gui.h"
#include "engine/log.h"
#include "gui/draw.h"
#include "gui/ripple.h"
#include "screen/capture.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "state/but.h"
#include "state/frame.h"
#include "state/waiting.h"
#include "store/store.h"

namespace PubF {

bool busy() {
    if (NetProcessF::gNetProcessStart || LoadingBoxF::gShowLoadingBox || MsgBoxF::CheckShowBox() || EffectF::takeTouch()) {
        return true;
    }
    const bool inHub = LoadingBoxF::gCurrentScene == "MainScr";
    for (const Panel& panel : panels) {
        if (panel.shown && *panel.shown && (inHub || !panel.busyOnlyInHub)) return true;
    }
    return false;
}

namespace {

void saveWhenIdle(float quietTime) {
    if (quietTime <= 0 || MainScrF::gMainScreen != 0 || gSystemProcessing || !SaveDataF::gNeedSaveData) return;
    if (SaveDataF::gNeedSaveDataInterval >= quietTime) {
        SaveDataF::DataSave();
        SaveDataF::gNeedSaveDataInterval = 0;
    } else {
        SaveDataF::gNeedSaveDataInterval += gTimeElapsed;
    }
}

}  // namespace

void CheckSystemProcess() {
    if (Draw2F::gScrollStart) {
        engine::mistake("a scroll view was left open");
        Draw2F::EndScroll();
    }
    ++gGuiPass;
    gTimeElapsed = engine::clock::frameTime() * 1000;
    setPlayArea(engine::screenWidth(), engine::screenHeight());
    gSystemProcessing = busy();
}

void Draw_PublicBox(const engine::Color& defaultColor, float quietTime) {
    engine::gui::setColor({1, 1, 1, 1});
    const bool replyAwaited = NetProcessF::gNetProcessStart;     // what it opens is drawn from the next pass on
    for (const Panel& panel : panels) {
        if (panel.draw) panel.draw(gTimeElapsed);
    }
    Draw2F::fadeVeil(replyAwaited);
    Draw_Water(gTimeElapsed);
    engine::gui::setColor(defaultColor);
    DrawLeftRightDarkBar();
    saveWhenIdle(quietTime);
}

void ClearSystemProcess() {
    for (const Panel& panel : panels) {
        if (panel.shown) *panel.shown = false;
    }
    MsgBoxF::CloseAll();
    EffectF::clear();
    CaptureScrF::clear();
    LoadingBoxF::gShowBoxArr.clear();
}

}  // namespace PubF
