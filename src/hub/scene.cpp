// The hub: the account, its balances and the roster.
#include "hub/hub.h"

#include "app/effects.h"
#include "app/popup.h"
#include "app/scenes.h"
#include "app/screen.h"
#include "app/setting.h"
#include "engine/input.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "gui/widgets/lumar.h"
#include "state/account.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

namespace MainScrF {
namespace {

// The cards' grid, in design units; the first column leaves room for a highlighted card's frame.
constexpr engine::Rect listArea{60, 200, 1800, 840};
constexpr int cardsPerRow = 7, columnStep = 252, rowStep = 458, margin = 30;

struct Scene : Screen {
    popup::Button back, settings;
    engine::Vec2 scroll;

    Scene() { quietTime = 100; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void start() override {
        SoundF::Prepare_AudioChannel(3);
        engine::input::reset();
        EffectF::Init_AllEffect(1, 1, 0);
        LoadingBoxF::GoMainScene();   // nothing to go back to lies behind the hub
    }

    void draw() override {
        Draw2F::Draw_Dark_BG();
        back.draw(40, 30, PubF::Texbtn_back);
        settings.draw(1780, 30, PubF::Texbtn_details);
        Draw2F::DrawText1(PubF::gUserName, 170, 30, 600, 60, {1.3f, 1.3f, 1}, PubF::gDefaultWhite, 3);
        const std::string& region = TxtF::Map_Region[PubF::gUserRegion];
        Draw2F::DrawText1(region, 170, 90, 600, 40, {0.8f, 0.8f, 1}, PubF::gDefaultWhite, 3);
        drawBalance(PubF::Texicon_gcoin, PubF::gCredits, 1163);
        drawBalance(PubF::Texicon_gem, PubF::gCoin, 1450);
        drawRoster();
    }

    static void drawBalance(const engine::Texture& icon, std::int64_t balance, int left) {
        Draw2F::DrawTex1(PubF::Texcurrecny_bar, float(left), 55);
        Draw2F::DrawTex1(icon, float(left - 41), 31);
        Draw2F::DrawText1(PubF::CStr(balance), float(left + 49), 55, 150, 50, {}, PubF::gDefaultWhite, 4);
    }

    void drawRoster() {
        const int lumars = std::max(PubF::gHORID.size() - 1, 0), rows = (lumars + cardsPerRow - 1) / cardsPerRow;
        scroll = Draw2F::BeginScroll(listArea, scroll, {0, 0, listArea.width, float(rows * rowStep + margin)});
        for (int i = 0; i < lumars; ++i) {
            const int row = i + 1, top = margin + i / cardsPerRow * rowStep;
            if (float(top + rowStep) < scroll.y || float(top) > scroll.y + listArea.height) continue;
            PubF::DrawCard(margin + i % cardsPerRow * columnStep, top, PubF::rosterLook(row), PubF::gHORLevel[row],
                           PubF::gHORRegisterRaceCount[row] != 0, row == gSelectHorseNo);
        }
        Draw2F::EndScroll();
    }

    void MouseDown() override {
        Control2F::MousePos();
        back.press();
        settings.press();
    }
    void MouseMove() override { scroll.y += Control2F::isMouseMove(PubF::ARect(listArea)); }
    void MouseUp() override {
        if (back.clicked()) {
            LoadingBoxF::BackScene(0);
            SoundF::playEffect(SoundF::AudClose);
        } else if (settings.clicked()) {
            SettingF::Start_Setting();
            SoundF::playEffect(SoundF::AudClose);
        }
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace MainScrF
