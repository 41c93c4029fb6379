// The race cup, "RaceCup": the medals races, for the selected Lumar to enter and for all to watch.
#include "race/race_cup.h"

#include "gui/caption.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "net/process.h"
#include "race/medals_races.h"
#include "race/parts.h"
#include "race/race_list_views.h"
#include "race/requests.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "screen/widgets/topbar.h"
#include "state/account.h"
#include "state/dates.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <vector>

using namespace PubF;
using namespace RaceF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace RaceCupF {
namespace {

constexpr int rowStep = 240;

struct Scene : Screen {
    Texture bar = ownPicture("Nominate/bar");
    popup::Button back;
    RaceListF::LumarCard lumar;
    popup::ScrollView list{{600, 200, 1290, 880}};
    std::vector<popup::Button> buttons;         // by row of the list that is held
    std::vector<int> current, order;            // its rows: those that can be entered or watched, and all

    Scene() {
        hasBackKey = true;
        lumar.warns = false;                    // these races ask for no training
    }
    engine::AudioClip music() override { return SoundF::AudBG_racing; }

    void Init() override {
        EffectF::Init_AllEffect(0, 0, 0);
        MainScrF::CheckTrainingValid(0);
    }

    void whenIdle() override {
        if (gFCR_UpdateDateTime.empty() && gFCR_RefreshDateTime.empty()) NetProcessF::raise("R14");
        else askForMedalsRaces();
    }

    void draw() override {
        DrawTex1(Texcom_bg, 0, 0);
        Draw_TopBar(1, true);
        back.draw(602, 83, Texbtn_back);
        if (MainScrF::gSelectHorseNo > 0) lumar.draw();
        Draw2F::drawFitted(TxtF::getMsg("GoldChamp_Gold", {gGold}), 1180, 110, 460, 60, {1.1f}, gDefaultWhite,
                           Draw2F::MiddleRight);
        arrange();
        if (gFCR_No.size() < 2 && !gFCR_RefreshDateTime.empty())
            return RaceListF::drawInstead(TxtF::getMsg("GoldChamp_Register"));
        list.begin(int(order.size()) * rowStep);
        for (std::size_t place = 0; place < order.size(); ++place) {
            const int top = int(place) * rowStep;
            if (list.shows(top, rowStep)) drawRace(order[place], float(top));
        }
        list.end();
    }

    static bool isCurrent(int row) { return gFCR_Status[row] == MedalsOpen || isOwnMedalsRace(row); }

    // The races keep their places, so that no tap gets another one: a new one takes the place of one that is over. What
    // is over lies below, the last one first.
    void arrange() {
        if (Control2F::gMouseStatus != 0) return;
        buttons.resize(std::size_t(gFCR_No.size()));
        for (int row = 1; row < gFCR_No.size(); ++row) {
            if (!isCurrent(row) || std::ranges::find(current, row) != current.end()) continue;
            const auto over = std::ranges::find_if_not(current, isCurrent);
            if (over != current.end()) *over = row;
            else current.push_back(row);
        }
        const std::size_t before = order.size();
        order = current;
        for (int row = gFCR_No.size() - 1; row > 0; --row)
            if (std::ranges::find(current, row) == current.end()) order.push_back(row);
        const bool amongOver = list.position.y >= float(current.size()) * rowStep;
        if (before > 0 && amongOver) list.position.y += float(order.size() - before) * rowStep;
    }

    void drawRace(int row, float y) {
        const int group = gFCR_Region[row], race = gFCR_RAC_No[row];
        DrawTex1(bar, 0, y);
        Draw_NewClass(gRaceInt[group][race], gRaceClass[group][race], 34, y + 60);
        DrawFlag(gRaceFlag[group][race], 150, y + 52, 60, 60);
        Draw2F::drawFitted(gRaceDesc[group][race], 222, y + 52, 350, 60, {1.1f}, gDefaultBlack, Draw2F::MiddleLeft);
        const RaceListF::ListedRace listed{0, group, race};
        RaceListF::drawGoing(listed, 150, y + 128, 190, 46, 1);
        DrawRaceInfoTrack(360, y + 122, 61, 59, group, race);
        DrawTex1(weatherIcon(gFCR_Weather[row]), 440, y + 122);
        DrawText1("No. " + CStr(gFCR_No[row]), 150, y + 182, 300, 40, {0.75f}, gColorBrown, Draw2F::MiddleLeft);
        drawPrizes(row, 590, y + 62);
        drawEntry(row, 985, y + 55);
    }

    static void drawAmount(const Texture& icon, int amount, float left, float top, float width) {
        if (amount <= 0) return;
        DrawTex1(icon, left - 4, top - 5, 50, 50);
        Draw2F::drawFitted(CStr(amount), left + 44, top, width - 44, 40, {0.85f}, gDefaultBlack, Draw2F::MiddleLeft);
    }

    // By place: medals, diamonds and coins.
    static void drawPrizes(int row, float left, float top) {
        const Texture* const places[] = {&Texicon_1st_b, &Texicon_2nd_b, &Texicon_3rd_b};
        const List<int>* const gold[] = {&gFCR_FirstGold, &gFCR_SecondGold, &gFCR_ThirdGold};
        const List<int>* const coin[] = {&gFCR_FirstCoin, &gFCR_SecondCoin, &gFCR_ThirdCoin};
        const List<int>* const credits[] = {&gFCR_FirstCredits, &gFCR_SecondCredits, &gFCR_ThirdCredits};
        for (int place = 0; place < 3; ++place, top += 60) {
            DrawTex1(*places[place], left, top - 2, 60, 45);
            drawAmount(Texicon_pcoin, (*gold[place])[row], left + 74, top, 110);
            drawAmount(Texicon_gcoin, (*credits[place])[row], left + 184, top, 118);
            drawAmount(Texicon_gem, (*coin[place])[row], left + 302, top, 82);
        }
    }

    // How far the race is, and what can be done about it.
    void drawEntry(int row, float left, float top) {
        constexpr float width = 250;
        const int status = gFCR_Status[row];
        const DateTime now = localNow(), end = StrToDate(gFCR_EndDate[row]);
        const bool open = status == MedalsOpen && now < end;
        popup::Button& button = buttons[std::size_t(row)];
        if (status == MedalsOpen) {
            const std::string entries = CStr(gFCR_NoofRegister[row]) + " / " + CStr(medalsRunners);
            DrawText1(entries, left, top, width / 2, 44, {1}, gDefaultBlack, Draw2F::Middle);
            DrawText1(getRemindTimeStr(now, end), left + width / 2, top, width / 2, 44, {1}, gColorRed, Draw2F::Middle);
        }
        const int own = isOwnMedalsRace(row) ? MainScrF::rosterRow(gFCR_Entered[row]) : 0;
        if (own > 0) Draw2F::drawFitted(gHORName[own], left, top + 136, width, 44, {0.9f}, gColorGreen, Draw2F::Middle);
        if (status == MedalsCancelled) {
            drawText(TxtF::getMsg("GoldChamp_RaceCancel", {gFCR_No[row]}), left, top);
        } else if (status == MedalsRun) {
            drawButton(button, own > 0 ? Texbtn_yellow1 : Texbtn_blue1, TxtF::Race_RaceReplay, left, top + 48);
            if (own > 0) DrawTex1(Texdot_red, left + 4, top + 42);
        } else if (own > 0 || !open) {
            Draw2F::drawFitted(own > 0 ? TxtF::RaceINT_Registered : TxtF::Race_RegEnd, left, top + 48, width, 80, {1.1f},
                               gDefaultBlack, Draw2F::Middle);
        } else {
            drawButton(button, Texbtn_yellow1, TxtF::But_HorseRegister, left, top + 48);
            drawCosts(row, left, top + 136);
        }
    }

    static void drawText(const std::string& text, float left, float top) {
        DrawText1(text, left, top, 250, 170, Draw2F::fittedLines(text, 250, 170, {0.9f}, 0.5f), gDefaultBlack,
                  Draw2F::Middle, true);
    }

    static void drawButton(popup::Button& button, const Texture& picture, std::string_view caption, float left,
                           float top) {
        constexpr int width = 250, height = 84;
        button.draw(int(left), int(top), width, height, picture);
        ButtonF::drawCaption(caption, left, top - 6, width, height);
    }

    static void drawCosts(int row, float left, float top) {
        drawAmount(Texicon_pcoin, gFCR_RegisterGold[row], left, top, 92);
        drawAmount(Texicon_ep, gFCR_RegisterActionPoint[row], left + 96, top, 82);
        drawAmount(Texicon_gem, gFCR_RegisterCoin[row], left + 182, top, 72);
    }

    void MouseUp() override {
        if (back.tapped(SoundF::AudClose)) return Back_Process();
        lumar.release();
        for (const int row : order) {
            if (!buttons[std::size_t(row)].tapped(SoundF::AudSelect)) continue;
            if (gFCR_Status[row] == MedalsRun) PrepareRaceCard(row);
            else PrepareRegister(row);
            return;
        }
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace RaceCupF
