// Parts of the race screens.
#include "race/parts.h"

#include "gui/draw.h"
#include "programme/programme.h"
#include "screen/widgets/ability.h"
#include "simulation/card.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"

using namespace PubF;

namespace RaceF {

LumarLook runnerLook(int r) {
    return {gRAC_HOR_Name[r],     gRAC_HOR_PicNo[r], gRAC_HOR_Grade[r],
            gRAC_HOR_GradePer[r], gRAC_HOR_Up[r],    gRAC_HOR_Region[r]};
}

void drawRunnerNumber(int r, float left, float top, float side) {
    engine::gui::setColor(gRAC_USR_ID[r] == gUserID ? gColorMe : gRAC_USR_ID[r] != 0 ? gColorOther : gDefaultWhite);
    Draw2F::DrawTex1(TexRB_no[r], left, top, side, side);
    engine::gui::setColor(gDefaultWhite);
}

void drawOwnerName(int r, float left, float top, float width) {
    Color color = gDefaultBlack;
    color.a = 0.6f;
    Draw2F::drawFitted(gRAC_USR_Name[r], left, top, width, 40, {0.85f}, color, Draw2F::MiddleLeft);
}

void drawRunnerMood(int r, float left, float top) {
    constexpr float part = 0.42f;
    const float width = float(Texicon_mood_base.width()), height = float(Texicon_mood_base.height());
    DrawMood(gRAC_HOR_NoofTrain1[r], left, top, width * part, height * part);
}

void drawRunnerMethod(int r, int left, int top) {
    const int method = toInt(gRAC_HOR_RunningMethod[r].substr(0, 1));
    if (method >= 1 && method <= 4) Draw_RunningMethod(method, left, top, 1);
}

void drawPopularity(int r, float left, float top) {
    const int number = gRAC_HOR_PredNo[r];
    if (number >= 1 && number <= RunV::gNoofRacingHorse) Draw2F::DrawTex1(Texicon_support[number], left, top, 90, 85);
}

void drawReplayPrice(int actionPoints, const popup::Button& button, float left, float top) {
    if (actionPoints < 1) return;
    if (button.pressed()) top += 3;
    Draw2F::DrawTex1(Texep_bar, left, top, 82, 46);
    Draw2F::DrawTex1(Texicon_ep, left - 3, top - 5, 56, 56);
    Draw2F::DrawText1(CStr(actionPoints), left + 46, top, 32, 44, {}, gDefaultWhite, Draw2F::MiddleLeft);
}

const Texture& classCup(int group, int race) {
    static Texture international, byClass[3];
    static const Texture none;
    LoadTextureFromRes(international, "result/icon_cup_int");
    LoadTextureFromRes(byClass[0], "result/icon_cup_GIII");
    LoadTextureFromRes(byClass[1], "result/icon_cup_GII");
    LoadTextureFromRes(byClass[2], "result/icon_cup_GI");
    const int level = gRaceClass[group][race];
    if (gRaceInt[group][race] == 1) return international;
    return level >= 6 && level <= 8 ? byClass[level - 6] : none;
}

}  // namespace RaceF
