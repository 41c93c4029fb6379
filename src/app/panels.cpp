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
#include "engine/log.h"
#include "gui/draw.h"
#include "gui/ripple.h"
#include "hub/event_links.h"
#include "hub/hub.h"
#include "hub/offer.h"
#include "net/process.h"
#include "race/screens/panels.h"
#include "records/all_ranking.h"
#include "shop/panels.h"
#include "shop/videos.h"
#include "social/chat.h"
#include "stable/list.h"
#include "stable/picker.h"
#include "state/but.h"
#include "state/frame.h"
#include "store/store.h"

namespace PubF {
namespace {

struct Panel {
    bool* shown;
    void (*draw)(float elapsed);  // none: it only counts as busy
    bool busyOnlyInHub = false;   // shown over another screen, it leaves that screen's input live
};

// In drawing order, the last on top: function menu, settings, chat, Lumar list, material picker, breeding information,
// series, daily gift, missions, trophy cabinet, item purchase, stable space, action points, credits, point list, rank
// change, screenshot, shop. A panel's file comes with its own row.
constexpr Panel panels[] = {
    {&FuncListF::gShowFuncList, FuncListF::Draw_FuncList, true},
    {&SettingF::gShowSetting, SettingF::Draw_Setting, true},
    {&ChatF::gShowChat, ChatF::Draw_Chat},
    {&MainScrF::gShowGirlDetail, MainScrF::Draw_GirlDetail},
    {&MainScrF::gShowBigSales, MainScrF::Draw_BigSales},
    {&MainScrF::gShowEventLink, MainScrF::Draw_EventLink},
    {&RaceListF::gShowSingleOnline, RaceListF::Draw_SelectSingleOnline},
    {&RaceListF::gShowRaceGift, RaceListF::Draw_RaceGift},
    {&RaceCardF::gRaceCardScreen, RaceCardF::Draw_Strategy},
    {&HorseListF::gShowHorseList, HorseListF::Draw_HorseList},
    {&SelectGirlF::gShowSelectGirl, SelectGirlF::Draw_SelectGirl},
    {&RaceSeriesF::gShowSeries, nullptr},
    {&DailyGiftF::gShowDailyGift, DailyGiftF::Draw_DailyGift},
    {&MissionF::gShowMission, MissionF::Draw_Mission},
    {&FullWinF::gShowFullWin, FullWinF::Draw_FullWin},
    {&BuyItemF::gShowBuyItem, BuyItemF::Draw_BuyItem},
    {&RanchAddSpaceF::gShowRanchAddSpace, RanchAddSpaceF::Draw_RanchAddSpace},
    {&RecoverAPF::gShowRecoverAP, RecoverAPF::Draw_RecoverAP},
    {&GetCreditsF::gShowGetCredits, GetCreditsF::Draw_GetCredits},
    {&PointListF::gShowPointList, PointListF::Draw_PointList},
    {&AllRankingF::gShowAllRanking, AllRankingF::Draw_AllRanking},
    {&CaptureScrF::gShowCaptureScr, CaptureScrF::Draw_CaptureScr},
    {&NewShopF::gShowNewShop, NewShopF::Draw_NewShop},
    {&AdmobF::gAdmobRefreshAdv, nullptr},
    {&New_ResultLogger::gRewardStatus, AdmobF::Draw_AdmobBox},
};

}  // namespace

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
    for (const Panel& panel : panels) {
        if (panel.draw) panel.draw(gTimeElapsed);
    }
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
