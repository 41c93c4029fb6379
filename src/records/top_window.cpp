// The best of the player's room.
#include "records/top_window.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "records/cards.h"
#include "records/rankings.h"
#include "records/record.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace RecordF {
namespace {

using engine::Color;
constexpr Color black{0, 0, 0, 1}, white{1, 1, 1, 1}, gold{1, 0.92156863f, 0.015686275f, 1};

}  // namespace

void TopWindow::open() {
    entrance.restart();
    list.position = {};
}

void TopWindow::draw(bool lumars) {
    cross.hide();
    page.hide();
    Draw2F::Draw_Dark_BG();
    if (!entrance.grow(Texpopup_best, 130, 90)) return;
    popup::drawClose(cross, 1680, 145);
    Draw2F::drawFitted(TxtF::Ranking_Title, 200, 136, 722, 63, {1}, black, Draw2F::MiddleLeft);
    const Ranking& best = lumars ? ChatF::rankingTopHorseCur : ChatF::rankingTopTrainerCur;
    if (gShowCurRecordDetail) {
        DrawRecordHeader(5, 956, 135);
        drawCards(best, list, 120);
    } else if (best.rows() == 0) {
        drawWhyEmpty(best, list.area);
    } else if (lumars) {
        drawLumars();
    } else {
        drawTrainers();
    }
    page.draw(1420, 890, Texbtn_detail);
}

void TopWindow::drawTrainers() {
    using namespace ChatF;
    struct Place { int left, top, textLeft, titleTop, nameTop; };
    constexpr Place places[] = {{784, 240, 826, 498, 558}, {388, 240, 430, 498, 558}, {1188, 240, 1230, 498, 558},
                                {570, 610, 612, 868, 928}, {945, 610, 987, 868, 928}};
    const int rows = rankingTopTrainerCur.rows();
    int row = 0;
    for (const Place& place : places) {
        ++row;
        DrawUserGirl(1, place.left, place.top, row <= rows ? toInt(gRecordTopTrainerCur_FBID[row]) : 0);
    }
    Draw2F::DrawTex1(Texbest_5owers_frame, 345, 210);
    for (row = 1; row <= std::min(rows, int(std::size(places))); ++row) {
        const Place& place = places[row - 1];
        const std::string& title = TxtF::Ranking_Desc[row];
        constexpr float width = 205, height = 60;            // one line, or two small ones
        Draw2F::DrawText1(title, float(place.textLeft), float(place.titleTop - 6), width, height,
                          Draw2F::fittedLines(title, width, height, {0.8f}, 0.6f), white, Draw2F::MiddleLeft, true);
        Draw2F::drawFitted(gRecordTopTrainerCur_UserName[row], float(place.textLeft), float(place.nameTop), 182, 27, {0.7f},
                           white, Draw2F::MiddleLeft);
    }
}

void TopWindow::drawLumars() {
    using namespace ChatF;
    struct Place { int left, top, height, titleLeft, titleTop, nameLeft, nameTop; };
    constexpr Place places[] = {{764, 292, 680, 859, 738, 849, 781}, {362, 342, 630, 457, 776, 450, 814},
                                {1185, 372, 600, 1260, 776, 1250, 814}};
    constexpr int visible = 410;             // of a picture's width
    const int shown = std::min(rankingTopHorseCur.rows(), int(std::size(places)));
    for (int row = 1; row <= shown; ++row) {
        const Place& place = places[row - 1];
        const Texture& girl = GirlTex(gRecordTopHorseCur_PicNo[row], 1);
        if (girl.height() < 1) continue;
        const int width = place.height * girl.width() / girl.height();
        const float beyond = float(width - visible) / 2, cut = std::max(beyond, 0.0f) / float(std::max(width, 1));
        Draw2F::DrawTex7(girl, place.left - int(beyond), place.top, width, place.height, cut, 1 - cut, 0, 1);
    }
    Draw2F::DrawTex1(Texbest_3lumar_frame, 0, 20);
    for (int row = 1; row <= shown; ++row) {
        const Place& place = places[row - 1];
        Draw2F::drawFitted(TxtF::Ranking_Desc[row], float(place.titleLeft), float(place.titleTop), 226, 43, {0.8f}, white,
                           Draw2F::Middle, 8);
        Draw2F::drawFitted(gRecordTopHorseCur_HorseName[row], float(place.nameLeft), float(place.nameTop), 241, 27, {0.7f},
                           gold, Draw2F::Middle, 8);
    }
}

void TopWindow::release() {
    if (page.tapped(SoundF::AudSelect)) {
        gShowCurRecordDetail = !gShowCurRecordDetail;
        open();
    }
    if (cross.tapped(SoundF::AudSelect)) gShowRanking = 0;
}

}  // namespace RecordF
