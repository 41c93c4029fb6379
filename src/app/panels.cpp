// The frame dispatcher and the table of overlay panels.
#include "app/panels.h"

#include "app/capture.h"
#include "app/dialogs.h"
#include "app/effects.h"
#include "app/menus.h"
#include "app/scenes.h"
#include "app/setting.h"
#include "engine/app.h"
#include "engine/clock.h"
#include "engine/gui.h"
#include "gui/but.h"
#include "gui/ripple.h"
#include "hub/hub.h"
#include "net/process.h"
#include "state/frame.h"
#include "store/store.h"

namespace PubF {
namespace {

struct Panel {
    bool* shown;
    void (*draw)(float elapsed);
    bool busyOnlyInHub = false;   // shown over another screen, it leaves that screen's input live
};

// In drawing order, the last on top: function menu, settings, chat, Lumar list, material picker, breeding information,
// series, daily gift, missions, trophy cabinet, item purchase, stable space, action points, credits, point list, rank
// change, screenshot, shop. A panel's file comes with its own row.
constexpr Panel panels[] = {
    {&FuncListF::gShowFuncList, FuncListF::Draw_FuncList, true},
    {&SettingF::gShowSetting, SettingF::Draw_Setting, true},
    {&PointListF::gShowPointList, PointListF::Draw_PointList},
    {&CaptureScrF::gShowCaptureScr, CaptureScrF::Draw_CaptureScr},
};

bool busy() {
    if (NetProcessF::gNetProcessStart || LoadingBoxF::gShowLoadingBox || MsgBoxF::CheckShowBox() || EffectF::running()) {
        return true;
    }
    const bool inHub = LoadingBoxF::gCurrentScene == "MainScr";
    for (const Panel& panel : panels) {
        if (*panel.shown && (inHub || !panel.busyOnlyInHub)) return true;
    }
    return false;
}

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
    ++gGuiPass;
    gTimeElapsed = engine::clock::frameTime() * 1000;
    setPlayArea(engine::screenWidth(), engine::screenHeight());
    gSystemProcessing = busy();
}

void Draw_PublicBox(const engine::Color& defaultColor, float quietTime) {
    engine::gui::setColor({1, 1, 1, 1});
    for (const Panel& panel : panels) panel.draw(gTimeElapsed);
    MsgBoxF::Draw_MessageBox(gTimeElapsed);
    EffectF::Draw_AllEffect();
    LoadingBoxF::DrawLoadingBox(gTimeElapsed);
    NetProcessF::NetProcess(gTimeElapsed);
    Draw_Water(gTimeElapsed);
    engine::gui::setColor(defaultColor);
    DrawLeftRightDarkBar();
    saveWhenIdle(quietTime);
}

void ClearSystemProcess() {
    for (const Panel& panel : panels) *panel.shown = false;
    MsgBoxF::CloseAll();
    EffectF::clear();
    CaptureScrF::clear();
    LoadingBoxF::gShowBoxArr.clear();
}

}  // namespace PubF
