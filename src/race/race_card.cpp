// The race card: who runs, how the player's own runner is to run, and the way to the race.
#include "race/race_card.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "net/process.h"
#include "race/bets.h"
#include "race/outfits.h"
#include "race/panels.h"
#include "race/parts.h"
#include "race/race_list.h"
#include "race/runner_model.h"
#include "race/scene/scene.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "simulation/card.h"
#include "simulation/race.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <array>

using namespace PubF;
using namespace RaceF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace RaceCardF {
namespace {

constexpr int rowWidth = 766, rowHeight = 180;

// The race that the card belongs to, for the race scene.
void describeRace() {
    if (RaceListF::gRegisterStory_Mode != 0) {
        using namespace RaceListF;
        gCur_RaceInt = gRegisterStory_INT;
        gCur_RaceClass = gRegisterStory_Class;
        gCur_RaceSeries = 0;
        gCur_RaceDistance = gRegisterStory_Distance;
        gCur_RaceLand = gRegisterStory_Land;
        gCur_RaceGround = gRegisterStory_Ground;
        gCur_RaceLeftRightTurn = gRegisterStory_LeftRightTurn;
        gCur_RaceTurnRoundLevel = gRegisterStory_TurnRoundLevel;
        return;
    }
    const int group = gRaceCardGroup, race = gRaceCardRacNo;
    gCur_RaceInt = gRaceInt[group][race];
    gCur_RaceClass = gRaceClass[group][race];
    gCur_RaceSeries = gRaceSeries[group][race];
    gCur_RaceDistance = gRaceDistance[group][race];
    gCur_RaceLand = gRaceLand[group][race];
    gCur_RaceGround = gRaceGround[group][race];
    gCur_RaceLeftRightTurn = gRaceLeftRightTurn[group][race];
    gCur_RaceTurnRoundLevel = gRaceTurnRoundLevel[group][race];
}

// The card whose runners' pictures are composed.
int gTexRaceType = 0, gTexRegion = 0, gTexRacNo = 0, gTexRoomNo = 0;
std::int64_t gTexCount = 0;

void checkRunnerPictures() {
    const bool same = gRaceCardRaceType == 1 && gTexRaceType == 1 && gTexRegion == gUserRegion &&
                      gTexCount == gRaceCardCount && gTexRacNo == gRaceCardRacNo && gTexRoomNo == gRaceRoomNo;
    if (same) return;
    MainF::clearRunnerPictures();
    gTexRaceType = gRaceCardRaceType;
    gTexRegion = gUserRegion;
    gTexCount = gRaceCardCount;
    gTexRacNo = gRaceCardRacNo;
    gTexRoomNo = gRaceRoomNo;
}

// The first runner that fits; 0 for none.
template <class Fits>
int firstRunner(Fits fits) {
    for (int r = 1; r <= RunV::gNoofRacingHorse; ++r) {
        if (fits(r)) return r;
    }
    return 0;
}
bool isOwn(int r) { return gRAC_USR_ID[r] == gUserID; }

struct Scene : Screen {
    Texture panel = ownPicture("RaceCard/bar"), rowBar = ownPicture("RaceCard/tablebar"),
            chosenBar = ownPicture("RaceCard/tablebar2");
    Texture startOn = ownPicture("RaceCard/btn_start"), startOff = ownPicture("RaceCard/btn_start_off"),
            change = ownPicture("UserInfo/btn_change");
    Texture strategyPicture = ownPicture("Lang/btn_strategy");
    std::array<Texture, 3> afterStart{Texture(), ownPicture("RaceCard/icon_MiddleFront_on"),
                                      ownPicture("RaceCard/icon_Middleback_on")};
    std::array<Texture, 3> finish{Texture(), ownPicture("RaceCard/icon_800mgo_on"),
                                  ownPicture("RaceCard/icon_back_on")};
    std::array<Texture, 4> line{Texture(), ownPicture("RaceCard/icon_inside_on"),
                                ownPicture("RaceCard/icon_between_on"), ownPicture("RaceCard/icon_outside_on")};

    popup::Button back, home, strategy, start{tutorial::Control::StartRace}, overviewButton;
    std::array<popup::Button, RunV::gMaxRacingHorse + 1> rows;
    popup::ScrollView all{{100, 216, 1718, 820}}, beside{{1100, 200, 780, 880}};
    RunnerModel model;
    bool overview = false;                  // all runners instead of the one looked at
    bool dress = true, scrollToChosen = true;

    Scene() {
        quietTime = 0;
        hasBackKey = true;
    }
    engine::AudioClip music() override { return SoundF::AudBG_racing; }

    void Init() override {
        getMaxBet();
        describeRace();
        model.find();
        EffectF::Init_AllEffect(0, 0, 0);
        checkRunnerPictures();
        resetBets();
        const int chosen =
            gRaceCardRaceType == 2 ? firstRunner(isOwn) : firstRunner([](int r) { return gRAC_HOR_PredNo[r] == 1; });
        gSelectRaceHorseNo = std::max(chosen, 1);
        RunV::gRacUserControlHorse = firstRunner(isOwn);
    }

    void eachFrame() override {
        // Instructions are taken until shortly before the start, and for the upcoming race only.
        if (gRaceCardRaceType == 1 && (gRaceRemindSec < 16 || gRaceCardRacNo != gRAIRacNo)) gJockeyGuideOpen = false;
        if (overview) return;
        if (dress) model.show(gSelectRaceHorseNo);
        dress = false;
        model.step(gTimeElapsed);
        if (scrollToChosen) beside.position.y = float((gSelectRaceHorseNo - 1) * rowHeight + 14);
        scrollToChosen = false;
    }

    void draw() override {
        if (overview) DrawTex1(Texcom_bg, 0, 0);
        Draw_TopBar(RaceListF::gRegisterStory_Mode != 0 ? 3 : 2, false, gRaceCardCount, gRaceCardRacNo);
        if (gRaceCardRaceType == 1) {
            back.draw(17, 73, Texbtn_back);
            home.draw(118, 73, Texbtn_home);
        }
        if (gJockeyGuideOpen) strategy.draw(1150, 60, strategyPicture);
        start.draw(1517, 65, RaceButtonOn() ? startOn : startOff);
        if (overview) drawOverview();
        else drawRunner(gSelectRaceHorseNo);
    }

    void drawOverview() {
        const int channel = Draw2F::DrawTex5(panel, 62, 176, 0.5f, 0);
        if (!Draw2F::gDraw_Finish[channel]) return;
        const int runners = RunV::gNoofRacingHorse, step = runners < 9 ? 200 : 190;
        all.begin(20 + (runners + 1) / 2 * step);
        for (int r = 1; r <= runners; ++r) {
            const int top = 20 + (r - 1) / 2 * step;
            if (all.shows(top, rowHeight)) drawRow(r, r % 2 == 1 ? 60 : 860, top, false);
        }
        all.end();
    }

    void drawRunner(int r) {
        DrawTex1(Texicon_rotateCamera, 943, 940);
        beside.begin(20 + RunV::gNoofRacingHorse * rowHeight);
        for (int row = 1; row <= RunV::gNoofRacingHorse; ++row) {
            const int top = 20 + (row - 1) * rowHeight;
            if (beside.shows(top, rowHeight)) drawRow(row, 0, top, row == r);
        }
        beside.end();
        overviewButton.draw(980, 220, change);
        DrawTex1(afterStart[std::size_t(std::clamp(gRAC_HOR_F100[r], 0, 2))], 310, 1010, 85, 60);
        DrawTex1(finish[std::size_t(std::clamp(gRAC_HOR_L800[r], 0, 2))], 410, 1010, 85, 60);
        DrawTex1(line[std::size_t(std::clamp(gRAC_HOR_Pos[r], 0, 3))], 510, 1010, 85, 60);
        drawSkills(r);
        drawWins(Texicon_int, gRAC_HOR_INT[r], 900);
        drawWins(Texicon_gi, gRAC_HOR_G1[r], 960);
        drawWins(Texicon_w, gRAC_HOR_First[r], 1020);
    }

    static void drawWins(const Texture& icon, int wins, float top) {
        constexpr Color gold{0.918f, 0.75f, 0.039f, 1};
        if (wins <= 0) return;
        DrawTex1(icon, 40, top);
        DrawText1(CStr(wins), 142, top + 2, 100, 46, {1.2f}, gDefaultBlack, Draw2F::MiddleLeft);
        DrawText1(CStr(wins), 140, top, 100, 46, {1.2f}, gold, Draw2F::MiddleLeft);
    }

    // "skill/value/skill/value/..."
    static void drawSkills(int r) {
        const Fields parts = getData2(gRAC_HOR_Detail[r], "/");
        int top = 220;
        for (int i = 0; i + 1 < int(parts.size()); i += 2) {
            const int skill = ArrayInt(parts, i);
            drawSkill(skill, ArrayInt(parts, i + 1), top);
            top += skill < 6 ? 90 : 80;
        }
    }

    static void drawSkill(int skill, int value, int top) {
        constexpr int left = 20;
        const Texture* const icons[] = {&Texicon_skill_1, &Texicon_skill_2, &Texicon_skill_3, &Texicon_skill_4,
                                        &Texicon_skill_5};
        const struct {
            const Texture& plate;
            const std::string& name;
        } labels[] = {{Texpopup_statusinfo_blue, TxtF::HorseDetail_Distance1},
                      {Texpopup_statusinfo_blue, TxtF::HorseDetail_Distance2},
                      {Texpopup_statusinfo_blue, TxtF::HorseDetail_Distance3},
                      {Texpopup_statusinfo_blue, TxtF::HorseDetail_Distance4},
                      {Texpopup_statusinfo_green, TxtF::HorseDetail_Green},
                      {Texpopup_statusinfo_brown, TxtF::HorseDetail_Dirt},
                      {Texpopup_statusinfo_blue, TxtF::HorseDetail_Skill1}};
        if (skill >= 1 && skill <= 5) {
            DrawTex1(*icons[skill - 1], left, float(top), 100, 100);
            DrawLevel(value, left + 110, top + 18, 1);
        } else if (skill >= 6 && skill <= 12) {
            const auto& label = labels[skill - 6];
            DrawTex1(label.plate, left, float(top + 10), 110, 60);
            Draw2F::drawFitted(label.name, left + 8, float(top + 10), 94, 60, {0.8f}, gDefaultWhite, Draw2F::Middle);
            DrawLevel2(value, left + 120, top + 5, 1);
        }
    }

    void drawRow(int r, int left, int top, bool chosen) {
        const float x = float(left), y = float(top);
        DrawTex1(chosen ? chosenBar : rowBar, x, y);
        drawRunnerNumber(r, x + 30, y + 65, 80);
        DrawSmallGirl(left + 95, top + 21, runnerLook(r), 1);
        drawRunnerMood(r, x + 281, y + 30);
        if (gRAC_HOR_Level[r] > 0) {                       // in a medals race nobody knows it
            DrawLevel(gRAC_HOR_TotalLevel[r], left + 230, top + 92, 2);
            DrawTex1(Texicon_score, x + 355, y + 122, 42, 45);
            DrawText1(CStr(gRAC_HOR_Level[r]), x + 405, y + 120, 160, 46, {}, gDefaultBlack, Draw2F::MiddleLeft);
        }
        Draw2F::drawFitted(gRAC_HOR_Name[r], x + 345, y + 20, 330, 40, {1}, gDefaultBlack, Draw2F::MiddleLeft);
        drawOwnerName(r, x + 370, y + 58, 305);
        const bool pulsing = tutorial::speaksOf(tutorial::Topic::Popularity);
        if (pulsing) Draw2F::ShrinkStart(1, 0.5f);
        drawPopularity(r, x + 683, y - 5);
        if (pulsing) Draw2F::ShrinkEnd();
        drawRunnerMethod(r, left + 579, top + 120);
        rows[std::size_t(r)].place(left, top, rowWidth, rowHeight);
    }

    void MouseUp() override {
        if (!overview) {
            const float drag = Control2F::isMouseMoveLR(ARect(200, 0, 900, gScreenHeight));
            if (drag != 0) model.turn(drag);
        }
        if (back.tapped(SoundF::AudSelect)) Back_Process();
        if (home.tapped(SoundF::AudSelect)) {
            MainScrF::gMainScreen = 0;
            LoadingBoxF::GoMainScene();
        }
        if (overviewButton.tapped(SoundF::AudSelect)) {
            overview = true;
            model.hide();
        }
        if (strategy.tapped(SoundF::AudSelect)) Start_Strategy();
        if (start.tapped(SoundF::AudSelect)) RaceStart();
        for (int r = 1; r <= RunV::gNoofRacingHorse; ++r) {
            if (rows[std::size_t(r)].tapped(SoundF::AudClick)) return look(r);
        }
    }

    void look(int r) {
        scrollToChosen |= overview;
        dress |= overview || r != gSelectRaceHorseNo;
        gSelectRaceHorseNo = r;
        overview = false;
    }

    // A story race is over already: it can only be watched.
    void Back_Process() override {
        if (gRaceCardRaceType == 1) Screen::Back_Process();
    }
};

}  // namespace

void RaceStart() {
    if (!RaceButtonOn()) return MsgBoxF::notice("RaceCard_NotStart");
    if (gRaceCardRaceType == 1 && CheckRacingStart() == 0) {
        gRaceCardSelectBak = 0;
        return NetProcessF::raise("R03");
    }
    gJockeyGuideOpen = false;
    MainF::StartSinglePlayRun(gCur_RaceInt, gCur_RaceClass, gCur_RaceDistance, gCur_RaceLand, gCur_RaceSeries);
    RacecourceF::LoadRacecourseScene(gCur_RaceLand);
}

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace RaceCardF
