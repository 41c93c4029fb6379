// What stands over the race.
#include "race/scene/hud.h"

#include "gui/colors.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "race/race_card.h"
#include "race/race_list.h"
#include "screen/capture.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "simulation/card.h"
#include "simulation/race.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>

using namespace RunV;
using engine::Color;

namespace MainF {
namespace {

float line() { return gRacDistance * 100; }

// Whose runner it is, which the number badges show by their colour.
enum Owner { Nobody, Other, Player };
Owner ownerOf(std::int64_t user) {
    return user == 0 ? Nobody : user == PubF::gUserID ? Player : Other;
}
void drawNumber(int runner, Owner owner, float left, float top, float size) {
    const Color before = engine::gui::color();
    if (owner != Nobody) engine::gui::setColor(owner == Player ? PubF::gColorMe : PubF::gColorOther);
    Draw2F::DrawTex1(PubF::TexRB_no[runner], left, top, size, size);
    engine::gui::setColor(before);
}

// White words over whatever the camera shows: a black shadow sets them off from a pale sky.
void drawOver(std::string_view words, float left, float top, float width, float height, Draw2F::Font font,
              Draw2F::Alignment alignment) {
    Draw2F::DrawText1(words, left + 2, top + 2, width, height, font, PubF::gDefaultBlack, alignment);
    Draw2F::DrawText1(words, left, top, width, height, font, PubF::gDefaultWhite, alignment);
}

}  // namespace

void Hud::LoadPrivateTexture() {
    const auto load = [](const char* name) { return engine::loadTexture(std::string("Running/") + name); };
    Texbar_progress = load("bar_progress");
    Texbar_progress_base = load("bar_progress_base");
    Texbase_rankBG = load("base_rankBG");
    Texbase_rank_icon = load("base_rank_icon");
    Texbase_time = load("base_time");
    Texbtn_screenshot = load("btn_screenshot");
    Texbtn_zoom = load("btn_zoom");
    Texicon_goal = load("icon_goal");
    Texicon_start = load("icon_start");
    Texicon_replaysymbol = load("icon_replaysymbol");
    const auto icon = [](const char* name) { return engine::loadTexture(std::string("RaceCard/icon_") + name); };
    lanes[1] = icon("inside_on");
    lanes[2] = icon("between_on");
    lanes[3] = icon("outside_on");
    first100[1] = icon("MiddleFront_on");
    first100[2] = icon("Middleback_on");
    last800[1] = icon("800mgo_on");
    last800[2] = icon("back_on");

    const int raceClass = RaceCardF::gCur_RaceClass;
    titled = raceClass >= 6 && raceClass <= 8 && RaceListF::gRegisterStory_DescNo == 0;
    if (!titled) return;
    const char* grade = RaceCardF::gCur_RaceInt == 1 ? "INT" : raceClass == 8 ? "GI" : raceClass == 7 ? "GII" : "GIII";
    Texracepattern = engine::loadTexture(std::string("Running/racepattern_") + grade);
    Texicon_cup = engine::loadTexture(std::string("result/icon_cup_") + (RaceCardF::gCur_RaceInt == 1 ? "int" : grade));
    Texracetitle = PubF::raceTitle(RaceCardF::gRaceCardGroup, RaceCardF::gRaceCardRacNo);
}

bool Hud::titleBegins() {
    if (!titled || lPlayGateMusic) return false;
    lPlayGateMusic = true;
    return true;
}

void Hud::draw(const engine::Texture& horseView) {
    Draw_RaceTitle();
    Draw_BottomNo(horseView);
    if (CaptureScrF::gCapScreenStatus != 0) return;   // a screenshot shows the race alone
    Draw_Button();
    Draw_MiniMap();
    Display_RacTime();
}

void Hud::Draw_RaceTitle() {
    constexpr float stays = 7000;
    if (!titled || lDisplayRaceTitleInterval > stays) return;
    lDisplayRaceTitleInterval += PubF::gTimeElapsed;
    const int channel = Draw2F::DrawTex5(Texracepattern, 605, 155, 1.5f, 9);
    if (!Draw2F::gDraw_Finish[channel]) return;
    Draw2F::DrawTex6(Texicon_cup, 870, 205, 2);
    Texracetitle.draw(550, 390, 790, 227, 1.7f);
}

void Hud::Draw_Button() {
    buttonSlide.move();
    const int left = buttonSlide.x, top = buttonSlide.y;
    ButTakePhoto.draw(left + 1750, top + 60, 120, 120, Texbtn_screenshot);
    const bool canSkip = lLast200 == 0 && leaderHor() > 0 && leaderHor() < gRacLastDistance[2];
    if (canSkip || gRacMode == modeReplay) ButLast200.draw(left + 1750, top + 190, 120, 120, PubF::Texbtn_skip);
    if (lRaceCameraNo != 0) Draw2F::DrawTex1(PubF::Texicon_rotateCamera, float(left + 1695), float(top + 700));
}

void Hud::Draw_BottomNo(const engine::Texture& horseView) {
    if (gRacMode == modeReplay) Draw2F::DrawTex2(Texicon_replaysymbol, 1494, 814, 1);
    if (gRacStatus != statusRunning || gRacMode != modeLive) return;
    for (int i = 1; i <= gNoofRacingHorse; ++i) {
        const float place = float(40 + 200 * (i - 1)), step = 300 * PubF::gTimeElapsed / 1000;
        float& now = lBottomNoLeftCur[gRacRunSortHor[i]];
        now = leaderHor() < 2000 ? place : std::clamp(place, now - step, now + step);
    }
    if (lRaceCameraNo != 0) {
        horseViewSlide.move();
        Draw2F::DrawTex1(horseView, 0, float(horseViewSlide.y), PubF::gScreenWidth, PubF::gScreenHeight);
    }
    if (CaptureScrF::gCapScreenStatus != 0 || leaderHor() >= gRacLastDistance[1]) return;
    drawFollowed();
    strip.beginAcross(20 + 200 * gNoofRacingHorse);
    for (int i = 1; i <= gNoofRacingHorse; ++i) drawPortrait(i);
    strip.end();
}

// The button of the horse view, and whom it follows.
void Hud::drawFollowed() {
    const bool on = lRaceCameraNo != 0;
    ButCamZoom.draw(1750, 320, 120, 120, Texbtn_zoom, on ? ButtonF::Dimmed : ButtonF::Plain);
    if (!on) return;
    const auto bar = [](const std::string& name, int top) {
        Draw2F::DrawTex1(PubF::Texwinner_bar, 1600, float(top), 1000, 60);
        Draw2F::drawFitted(name, 1500, float(top), 390, 60, {0.9f}, PubF::gDefaultWhite, Draw2F::MiddleRight, 140);
    };
    bar(RaceF::gRAC_HOR_Name[lRaceCameraNo], 460);
    const std::string& owner = RaceF::gRAC_USR_Name[lRaceCameraNo];   // a story race doesn't tell the rivals' owners
    if (RaceF::gRAC_USR_ID[lRaceCameraNo] != 0 && !owner.empty()) bar(owner, 530);
}

void Hud::drawPortrait(int position) {
    const int r = gRacRunSortHor[position];
    const int left = int(lBottomNoLeftCur[r]), top = r == lRaceCameraNo ? 70 : 100;
    const float hor = gRacRunHor[r];
    PubF::LumarLook look;
    look.picture = RaceF::gRAC_HOR_PicNo[r];
    look.region = RaceF::gRAC_HOR_Region[r];
    PubF::DrawSmallGirl(left, top, look, 2);
    // With her number, up to the next portrait, and the same whether she is followed or not.
    ButRaceCameraNo[position].place(left, 70, 200, 200);

    // What her strategy asks for where she runs now.
    const auto icon = [top](const auto& icons, int choice, int iconLeft) {
        if (choice < 1 || choice >= icons.size()) return;
        Draw2F::DrawTex1(icons[choice], float(iconLeft), float(top - 70), 85, 60);
    };
    Draw2F::ShrinkStart(0, 0.8f);
    if (hor >= 0 && hor <= gRacFirstDistance[1]) icon(first100, RaceF::gRAC_HOR_F100[r], left);
    if (hor >= gRacLastDistance[8] && hor < gRacControlLFEnd) icon(last800, RaceF::gRAC_HOR_L800[r], left);
    if (hor >= gRacControlLFStart && hor <= gRacControlLFEnd) icon(lanes, RaceF::gRAC_HOR_Pos[r], left + 80);
    Draw2F::ShrinkEnd();

    drawNumber(r, ownerOf(gRacUserID[r]), float(left + 90), float(top + 50), 120);
    const bool front = position == 1;
    if (!front && position != gNoofRacingHorse) return;
    const std::string& words = front ? TxtF::Racing_Front : TxtF::Racing_Back;
    constexpr float width = 92;   // beside her number
    drawOver(words, float(left), float(top + 135), width, 40, Draw2F::fitted(words, width, {0.8f}), Draw2F::Middle);
}

void Hud::Draw_MiniMap() {
    mapSlide.move();
    const int left = mapSlide.x, top = mapSlide.y;
    const float run = std::clamp(leaderHor() / std::max(line(), 1.0f), 0.0f, 1.0f);
    Draw2F::DrawTex1(Texbase_rankBG, float(left), float(top + 230));
    Draw2F::DrawTex1(Texbar_progress_base, float(left + 29), float(top + 291));
    Draw2F::DrawTex7(Texbar_progress, left + 38, top + 301, 0, 1, 1 - run, 1);
    if (const int metres = int((line() - leaderHor()) / 100); metres >= 1) {
        constexpr Color yellow{1, 0.9216f, 0.0157f, 1};
        Draw2F::DrawText1(std::to_string(metres) + "m", 20, 920, 200, 50, {1.1f}, yellow, Draw2F::UpperLeft);
    }

    // A tenth of the course's centimetres up from the start. The leader stays at `highest` once it would rise above, the
    // gaps to it are drawn twice as large, and behind the line the field goes on upward.
    constexpr float bottom = 820, highest = 300, hidden = 220;
    const bool running = gRacStatus == statusRunning && leaderNo() != 0;
    const float front = running ? bottom - leaderHor() / 10 : bottom;
    const float lift = running ? std::max(highest - front, 0.0f) : 0;
    const float behindLine = running ? std::max(leaderHor() - line(), 0.0f) / 10 : 0;
    const auto [inner, outer] = std::minmax_element(gRacRunVer.begin() + 1, gRacRunVer.begin() + 1 + gNoofRacingHorse);
    const float width = std::max(*outer - *inner, 332.0f);
    for (const Owner layer : {Nobody, Other, Player}) {       // the player's own lie on top
        for (int stall = 1; stall <= gNoofRacingHorse; ++stall) {
            const int k = RaceF::runnerInStall(stall);
            if (k == 0 || ownerOf(RaceF::gRAC_USR_ID[k]) != layer) continue;
            const float across = (gRacRunVer[k] - *inner) / width * 80;
            const float x = RaceCardF::gCur_RaceLeftRightTurn == 1 ? 135 - across : 55 + across;
            float y = bottom - gRacRunHor[k] / 10;
            y = std::min(lift + y + (y - front) - behindLine, bottom);
            if (y > hidden) Draw_HorseSmallNo(left + int(x), top + int(y), k, layer);
        }
    }
    Draw2F::DrawTex1(Texicon_goal, float(left), float(top + 225));
    Draw2F::DrawTex1(Texicon_start, float(left), float(top + 825));

    if (gRacUserControlHorse < 1 || leaderHor() <= 0) return;
    // The player's place, which stays open over the last 100 m.
    std::string place = "?";
    if (running && leaderHor() < gRacLastDistance[1]) {
        const auto* const own = std::find(gRacRunSortHor.begin() + 1, gRacRunSortHor.end(), gRacUserControlHorse);
        place = std::to_string(own == gRacRunSortHor.end() ? 0 : own - gRacRunSortHor.begin());
    }
    place += "/" + std::to_string(gNoofRacingHorse);
    drawOver(place, 30, 150, 200, 50, {1.4f}, Draw2F::MiddleLeft);
}

void Hud::Draw_HorseSmallNo(int left, int top, int runner, int owner) {
    const Color before = engine::gui::color();
    engine::gui::setColor(ComHorseF::getJockeyColor(RaceF::gRAC_HOR_Hair[runner] % 100 - 10));   // her hair's
    Draw2F::DrawTex1(Texbase_rank_icon, float(left), float(top));
    engine::gui::setColor(before);
    drawNumber(runner, Owner(owner), float(left + 8), float(top + 8), 70);
}

void Hud::Display_RacTime() {
    if (gRacStatus != statusRunning) return;
    Draw2F::DrawTex1(Texbase_time, 0, 30);
    // The clock counts whole steps; it stops at the time that the result tells.
    const int winner = gRacRunAIWinner[1];
    const bool stopped = gRacRunFinish[winner] && gRacRunTime[winner] > 0;
    PubF::DrawRunningTime(stopped ? gRacRunTime[winner] : gRacTotalTime, 10, 30);
}

}  // namespace MainF
