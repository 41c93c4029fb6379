// The hub's scene: the hub itself, or the stable with one of its sub-screens.
#include "hub/hub.h"
#include "stable/outfit.h"

#include "gui/composition.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "hub/home.h"
#include "hub/offer.h"
#include "hub/polling.h"
#include "race/outfits.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "stable/advancement.h"
#include "stable/list.h"
#include "stable/switcher.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <array>

namespace MainScrF {
namespace {

enum ScreenNumber { Home = 0, TrainingScreen = 1, AdvancementScreen = 3, RecordsScreen = 4, ClothesScreen = 5 };

const SubScreen* subScreen() {
    switch (gMainScreen) {
        case TrainingScreen: return &trainingScreen;
        case AdvancementScreen: return &advancementScreen;
        case RecordsScreen: return &recordsScreen;
    }
    return nullptr;
}

// The stable's tabs.
struct Tab {
    int screen, left;
    std::string_view path;
    void (*tapped)();
};
void show(int screen) {
    if (gMainScreen == screen) return;
    Draw2F::ClearDrawChannel(PubF::gGirlChannel);
    gMainScreen = screen;
}
void showAdvancement() {
    HorseListF::getGirlUpValue(gSelectHorseNo);
    show(AdvancementScreen);
}
void showRecords() {
    if (gMainScreen != RecordsScreen) recordsSlide.restart();
    show(RecordsScreen);
}
constexpr Tab tabs[] = {
    {TrainingScreen, 1302, "Lang/btn_cultivation", [] { show(TrainingScreen); }},
    {ClothesScreen, 1454, "Lang/btn_clothing", JockeyClothF::PrepareUserDefaultItem},
    {AdvancementScreen, 1606, "Lang/btn_inheritance", showAdvancement},
    {RecordsScreen, 1757, "Lang/btn_results", showRecords},
};

struct Scene : Screen {
    struct TabButton {
        popup::Button button;
        engine::Texture on, off;
    };
    std::array<TabButton, std::size(tabs)> tabButtons;
    popup::Button back{tutorial::Control::Back};

    Scene() { quietTime = 100; }
    engine::AudioClip music() override { return gMainScreen == Home ? SoundF::AudBG_main : SoundF::AudBG_training; }

    void Init() override {
        for (std::size_t i = 0; i < tabButtons.size(); ++i) {
            tabButtons[i].on = PubF::ownPicture(std::string(tabs[i].path) + "_on");
            tabButtons[i].off = PubF::ownPicture(std::string(tabs[i].path) + "_off");
            if (tabs[i].screen == AdvancementScreen) tabButtons[i].button.control = tutorial::Control::AdvancementTab;
        }
        loadHome();
        for (const SubScreen* screen : {&trainingScreen, &advancementScreen, &recordsScreen}) screen->load();
        EffectF::Init_AllEffect(1, 1, 0);
        startPolling();
        forgetOffer();
        // What scenes with models leave in memory: megabytes a picture.
        MainF::clearRunnerPictures();
        PubF::Reset_Texture();
        LoadingBoxF::GoMainScene();   // nothing to go back to lies behind the hub
    }

    void eachFrame() override {
        if (gMainScreen == Home) changeBanner();
    }

    void draw() override {
        if (!subScreen() && gMainScreen != ClothesScreen) gMainScreen = Home;
        hasBackKey = gMainScreen != Home;
        if (gMainScreen == Home) return drawHome();
        if (gSelectHorseNo < 1) gMainScreen = TrainingScreen;
        Draw2F::DrawTex1(PubF::Texcom_bg, 0, 0);
        PubF::Draw_TopBar(2, true);
        back.draw(17, 73, PubF::Texbtn_back);
        drawTabs();
        if (gTrainHorseNo == 0) popup::drawInstead(TxtF::getMsg("List_Nobody"), 560, 520, 800);
        else if (subScreen()) subScreen()->draw();
    }

    void drawTabs() {
        for (std::size_t i = 0; i < tabButtons.size(); ++i) {
            TabButton& tab = tabButtons[i];
            const bool on = gMainScreen == tabs[i].screen;
            if (i > 0) Draw2F::DrawTex1(PubF::Texicon_flag_line, float(tabs[i].left - 27), 135, 50, 4);
            tab.button.draw(tabs[i].left, 49, on ? tab.on : tab.off);
            if (gSelectHorseNo < 1 && tabs[i].screen != TrainingScreen) tab.button.hide();
        }
        if (gSelectHorseNo > 0 && PubF::gHORValidUp[gSelectHorseNo] == 1) Draw2F::DrawTex2(PubF::Texdot_red, 1630, 80, 1);
    }

    void whenIdle() override {
        if (gMainScreen != Home) return;
        poll();
        openOfferOnceThere();
    }

    void MouseUp() override {
        if (gMainScreen == Home) return releaseHome();
        if (back.tapped(SoundF::AudClick)) return leaveStable();
        for (std::size_t i = 0; i < tabButtons.size(); ++i) {
            if (tabButtons[i].button.tapped(SoundF::AudClick)) return tabs[i].tapped();
        }
        if (!subScreen() || gTrainHorseNo == 0) return;
        if (switcherMouseUp(subScreen()->listDetail)) return Draw2F::ClearDrawChannel(PubF::gGirlChannel);
        subScreen()->MouseUp();
    }

    void Back_Process() override { leaveStable(); }

    // To the hub and, if that is where the player came from, to the list of the Lumars.
    static void leaveStable() {
        gMainScreen = Home;
        SoundF::StopAllSound();
        Draw2F::ClearDrawChannel();
        if (!HorseListF::gLastShowHorseList) return;
        HorseListF::gLastShowHorseList = false;
        HorseListF::Start_HorseList(HorseListF::Plain);
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace MainScrF
