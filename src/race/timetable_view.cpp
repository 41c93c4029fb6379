// The timetable: the upcoming race large above those that follow, or the races that have been.
#include "race/race_list_views.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "programme/entry.h"
#include "programme/timetable.h"
#include "race/parts.h"
#include "race/race_list.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "state/frame.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

using namespace PubF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace RaceListF {
namespace {

constexpr int rowStep = 120, rowLeft = 40, overhang = 16;   // of a row beyond its step
constexpr engine::Rect upcomingArea{58, 552, 1830, 525}, pastArea{58, 396, 1830, 681};

}  // namespace

void TimetableView::restoreScroll() {
    list.position.y = float(gSelectTimeTable == 1 ? gLast2ScrollPosY : gLast1ScrollPosY);
}

void TimetableView::draw() {
    if (gSelectTimeTable == 1) {
        enter.draw(1236, 53, enterPicture, MainScrF::gNoofTrainHorse == 0 ? ButtonF::Dimmed : ButtonF::Plain);
        otherTimetable.draw(1569, 53, pastPicture);
        drawRecord();
        const int channel = Draw2F::DrawTex5(ground, 60, 548, 0.5f, 0);
        if (Draw2F::gDraw_Finish[channel]) drawUpcoming();
    } else {
        trophies.draw(1236, 53, trophiesPicture);
        otherTimetable.draw(1569, 53, cardPicture);
        drawRecord();
        DrawTex1(ground, 60, 388, 1800, 703);
        drawPast();
    }
}

// What the player has won in the current block.
void TimetableView::drawRecord() {
    const int channel = Draw2F::DrawTex6(recordBar, 85, 205, 1);
    Color white = gDefaultWhite;
    white.a = Draw2F::gDraw_Color[channel].a;
    constexpr int columns[] = {490, 743, 979, 1228};
    const int wins[] = {gCurUserINT[0], gCurUserG1[0], gCurUserG2[0], gCurUserG3[0]};
    const int places[] = {gCurUserFirst[0], gCurUserSecond[0], gCurUserThird[0], gCurUserFourth[0] + gCurUserLost[0]};
    DrawText1(TxtF::RaceList_CurRecord, 103, 220, 280, 140, {}, white, Draw2F::Middle, true);
    for (int i = 0; i < 4; ++i) {
        const float left = float(columns[i]);
        DrawText1(CStr(wins[i]), left, 234, 148, 40, {1.1f}, white, Draw2F::Middle);
        DrawText1(CStr(places[i]), left, 296, 148, 40, {1.1f}, white, Draw2F::Middle);
    }
    Draw2F::drawFitted(TxtF::Record_TotalPoint, 1397, 230, 150, 44, {1}, white, Draw2F::Middle);
    DrawText1(CStr(gCurUserPoint[0]), 1560, 250, 240, 90, {1.5f}, white, Draw2F::Middle);
}

void TimetableView::drawUpcoming() {
    nextSlide.move();
    const float x = float(nextSlide.x), y = float(nextSlide.y);
    const ListedRace next = getRaceCount(1, true);
    const int group = next.group, race = next.race;
    DrawTex1(panel, x + 3, y + 361, float(panel.width()), 184);
    DrawTex1(nowLine, x + 174, y + 404);
    Draw2F::drawFitted(TxtF::RaceList_Now, x + 230, y + 405, 150, 32, {0.8f}, gDefaultBlack, Draw2F::Middle);
    DrawTex1(numberPlate, x + 43, y + 390);
    drawRaceNumber(next, x + 75, y + 397, 121, 70, 1.2f);
    Draw_NewClass(RaceF::gRaceInt[group][race], RaceF::gRaceClass[group][race], x + 83, y + 476);
    DrawFlag(RaceF::gRaceFlag[group][race], x + 210, y + 455, 60, 60);
    drawRaceName(next, x + 280, y + 455, 500, 60, gDefaultBlack);
    drawGoing(next, x + 818, y + 447, 230, 52, 1.2f);
    DrawRaceInfoTrack(x + 1150, y + 445, group, race);
    drawCountdown(next, x + 1270, y + 443);
    cards[1].draw(int(x) + 1510, int(y) + 400, cardPicture);

    list.area = upcomingArea;
    list.begin((listRows - 1) * rowStep + overhang);
    for (int row = 2; row <= listRows; ++row) {
        const int top = (row - 2) * rowStep;
        if (!list.shows(top, rowStep + overhang)) continue;
        const ListedRace later = getRaceCount(row, true);
        drawRow(later, top);
        drawCountdown(later, 1190, float(top + 44));
        if (const int lumar = RaceF::CheckUserRegister(later.count, later.race)) {
            DrawText1(TxtF::RaceINT_Registered, 1417, float(top + 31), 220, 60, {}, gDefaultBlack, Draw2F::MiddleLeft);
            Draw2F::drawFitted(gHORName[lumar], 1417, float(top + 70), 220, 60, {1}, gColorGreen, Draw2F::MiddleLeft);
        }
    }
    list.end();
    gLast2ScrollPosY = int(list.position.y);
}

void TimetableView::drawPast() {
    list.area = pastArea;
    list.begin(listRows * rowStep + overhang);
    for (int row = 1; row <= listRows; ++row) {
        const int top = (row - 1) * rowStep;
        if (!list.shows(top, rowStep + overhang)) continue;
        const ListedRace past = getRaceCount(row, false);
        drawRow(past, top);
        const std::int64_t back = RaceF::gRAICount - past.count;
        const int place = back < gCurRunNo.size() ? gCurRunNo[back][past.race] : 0;
        if (place >= 1 && place <= RaceF::gRaceNoofRacingHorse[past.group][past.race]) {
            const std::string& lumar = gCurHORName[back][past.race];
            DrawTex1(ownResult, 1118, float(top + 33), 340, 80);
            DrawText1(CStr(place), 1130, float(top + 33), 60, 80, {}, gDefaultWhite, Draw2F::Middle);
            Draw2F::drawFitted(lumar, 1194, float(top + 33), 246, 80, {0.8f}, gDefaultWhite, Draw2F::MiddleLeft);
        }
        popup::Button& card = cards[std::size_t(row)];
        card.draw(1468, top + 26, replayPicture);
        RaceF::drawReplayPrice(cardPrice(past.count, past.race), card, 1628, float(top + 51));
    }
    list.end();
    gLast1ScrollPosY = int(list.position.y);
}

void TimetableView::drawRow(const ListedRace& race, int top) {
    constexpr float x = rowLeft;
    const float y = float(top);
    DrawTex1(rowBar, x, y + 17);
    DrawTex1(numberPlate, x + 35, y + 29, 110, 94);
    drawRaceNumber(race, x + 35, y + 29, 110, 53, 0.8f);
    Draw_NewClass(RaceF::gRaceInt[race.group][race.race], RaceF::gRaceClass[race.group][race.race], x + 57, y + 81, 58,
                  31);
    DrawFlag(RaceF::gRaceFlag[race.group][race.race], x + 145, y + 48, 60, 60);
    drawRaceName(race, x + 220, y + 48, 430, 60, gDefaultBlack);
    drawGoing(race, x + 694, y + 52, 230, 47, 1.1f);
    DrawRaceInfoTrack(x + 1000, y + 49, 61, 59, race.group, race.race);
}

void TimetableView::release() {
    if (enter.tapped(SoundF::AudSelect)) {
        if (MainScrF::gNoofTrainHorse == 0) {
            MsgBoxF::notice("Horse_RegisterNoHorse");
        } else {
            gRaceListType = gHORStoryMode[MainScrF::gSelectHorseNo] != 0 ? View::Story : View::Registration;
            gRaceRegister_ScreenFrom = 1;
        }
    }
    if (otherTimetable.tapped(SoundF::AudSelect)) {
        gSelectTimeTable = gSelectTimeTable == 1 ? 2 : 1;
        restoreScroll();
    }
    if (trophies.tapped(SoundF::AudSelect)) PrepareFullWin();
    for (int row = 1; row <= listRows; ++row) {
        if (!cards[std::size_t(row)].tapped(SoundF::AudSelect)) continue;
        const ListedRace chosen = getRaceCount(row, gSelectTimeTable == 1);
        return PrepareRaceCard(chosen.count, chosen.race);
    }
}

}  // namespace RaceListF
