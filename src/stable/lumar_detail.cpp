// The Lumar detail popup.
#include "stable/lumar_detail.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "programme/entry.h"
#include "programme/race_shown.h"
#include "screen/popup.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/lumar.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/lumar_before.h"
#include "state/records.h"
#include "text/txtf.h"
#include "text/worded.h"

#include <algorithm>
#include <array>
#include <span>
#include <string_view>

using namespace PubF;

namespace MainScrF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1, Draw2F::fitted;

popup::Panel panel{"GirlDetail", gShowGirlDetail};
std::int64_t shown = 0;                    // the Lumar's id

bool showsChanges() { return gShowGirlType == Detail::AfterRace || gShowGirlType == Detail::AfterAdvancement; }

Abilities abilitiesBefore() {
    return {gOld_HORSpeedPer, gOld_HORPower, gOld_HORStarting, gOld_HORHeart, gOld_HORTurnRound};
}
Aptitudes aptitudesBefore() {
    return {gOld_HORGreen,
            gOld_HORDirt,
            {gOld_HORSkill1, gOld_HORSkill2, gOld_HORSkill3, gOld_HORSkill4, gOld_HORSkill5, gOld_HORSkill6, gOld_HORSkill7,
             gOld_HORSkill8},
            {gOld_HORDistance1, gOld_HORDistance2, gOld_HORDistance3, gOld_HORDistance4}};
}

void drawPortrait(int row) {
    DrawTex1(TexdecoLine_result, 190, 338);
    DrawSmallGirl(190, 130, rosterLook(row), 3);
    const std::string& name = gHORName[row];
    drawFitted(name, 190, 282, 410, 50, {1.1f}, {0, 0, 0, 1}, Draw2F::MiddleLeft);
    DrawMood(gHORTrainTime2[row], 640, 118);
    drawFitted(TxtF::Horse_Fit, 612, 262, 200, 44, {0.9f}, gColorBrownL, Draw2F::Middle);
    if (showsChanges()) Draw_UpDownArrow(790, 170, gOld_HORTrainTime2, gHORTrainTime2[row]);
}

// What has come of a story race.
void drawStamps() {
    if (gShowGirlType != Detail::AfterRace || RaceListF::gRegisterStory_Mode == 0) return;
    DrawTex1(Texicon_storymode, 890, 150);
    if (gStorySuccess == 1) Draw2F::DrawTex2(Texicon_storyfail, 1300, 230, 1);
    else if (gStorySuccess > 1 && gNewUser == 0) Draw2F::DrawTex2(Texicon_storysuccess, 1300, 230, 1);
    else if (gStorySuccess > 1) DrawTex1(Texicon_storysuccess, 1300, 230);
}

// How much of her career is behind her.
void drawCareer(int row) {
    constexpr int left = 140, top = 372, width = 690;
    const std::int64_t races = gHORNoofRace[row], allowed = gHORAgeCount[row];
    const float ratio = allowed > 0 ? std::clamp(float(races) / float(allowed), 0.0f, 1.0f) : races > 0 ? 1.0f : 0.0f;
    DrawTex1(Texprogress_bar2, left, top);
    Draw2F::setAlpha(0.6f);
    Draw2F::DrawTex7(Texprogress_bar2_base, left, top, 0, ratio, 0, 1);
    Draw2F::setAlpha(1);
    const bool late = ratio >= 0.75f;
    DrawText1(CStr(races) + "/" + CStr(allowed), left + 14, top - 8, width - 28, 38, {0.75f},
              late ? Color{0, 0, 0, 1} : gDefaultWhite, late ? Draw2F::MiddleLeft : Draw2F::MiddleRight);
    const Texture& marker = ratio >= 1 ? Texprogress_3 : ratio >= 0.9f ? Texprogress_2 : ratio >= 0.8f ? Texprogress_1 : Texprogress_0;
    DrawTex1(marker, float(int(ratio * width) + 120), 363);
    if (gShowGirlType == Detail::AfterAdvancement) Draw_UpDownArrow(845, 360, gOld_HORMaxValue, gHORMaxValue[row]);

    const std::int64_t racesLeft = std::int64_t{gHOREatRaceCount[row]} - gHOREatRaceNo[row];
    if (racesLeft <= 0) return;
    const std::string growth = growthPeriod(racesLeft);
    Draw2F::DrawText2(growth, 190, 408, 640, 50, fitted(growth, 630, {0.9f}), {1, 0, 0, 1}, Draw2F::MiddleLeft, false, 1);
}

void drawValues(int row) {
    DrawGirlValue(1, 194, 513, gHORTrainList[row], rosterAbilities(row), rosterMaxAbilities(row), abilitiesBefore());
    DrawTex1(Texresult_iconscore, 204, 800);
    const std::string level = CStr(gHORLevel[row]);
    constexpr Draw2F::Font font{1.1f};
    DrawText1(level, 256, 798, 300, 50, font, {0, 0, 0, 1}, Draw2F::MiddleLeft);
    if (showsChanges()) Draw_UpDownArrow(270 + int(Draw2F::lineWidth(level, font)), 800, gOld_HORLevel, gHORLevel[row]);
    DrawGirlDistance(gShowGirlType, 915, 430, rosterAptitudes(row), gHORTopDistance[row], gHORRunningMethod[row], aptitudesBefore());
}

// Advice.

// All tips of one size, which the longest decides.
void drawTips(const std::string& heading, std::span<const std::string_view> tips) {
    constexpr float room = 800;
    constexpr Draw2F::Font largest{0.9f};
    int top = 742;
    const auto line = [&](std::string_view text, const Draw2F::Font& font, const Color& color) {
        DrawText1(text, 935, float(top), 820, 44, font, color, Draw2F::MiddleLeft);
        top += 40;
    };
    line(heading, fitted(heading, room, largest), {0, 0, 0, 1});
    Draw2F::Font font = largest;
    for (const std::string_view tip : tips) font = fitted(tip, room, font);
    for (const std::string_view tip : tips) line(tip, font, gColorBrownL);
}

// For which races her wins and her level suggest to enter.
std::string raceAdvice(int row) {
    if (gHORStoryMode[row] == 1) return TxtF::GirlUp_FinishNewRace;
    const std::string &single = TxtF::SelectRace_Single, &online = TxtF::SelectRace_Online;
    const std::int64_t level = gHORLevel[row];
    std::string races = " GI " + online;
    if (gHORG1[row] >= RaceListF::gMaxWinG1) {
        races = " INT " + online;
    } else if (gHORG2[row] < RaceListF::gMaxWinG2) {
        if (gHORG3[row] >= RaceListF::gMaxWinG3) races = " GII " + (level >= 2800 ? online : single);
        else if (level >= 2800) races = " GII " + online;
        else if (level >= 2000) races = " GII " + single + ",  GIII " + online;
        else races = " GIII " + single;
    }
    return TxtF::Register_Tip[2] + races;
}

void adviseOnTraining(int row) {
    const Abilities now = rosterAbilities(row), most = rosterMaxAbilities(row);
    std::array<std::string_view, std::tuple_size_v<Abilities>> tips;
    std::size_t count = 0;
    for (std::size_t k = 0; k < now.size(); ++k) {
        if (float(now[k]) < 0.8f * float(most[k])) tips[count++] = TxtF::Training_Tip[10 + std::int64_t(k)];
    }
    drawTips(TxtF::Training_Hint, {tips.data(), count});
}

void adviseOnEntry(int row) {
    if (gHORRegisterRaceCount[row] >= 1) {
        const std::string_view tips[] = {TxtF::Register_Tip[3]};
        return drawTips(TxtF::Register_Hint, tips);
    }
    constexpr int steps[] = {115, 110, 100, 80, 70};   // from tip 3 on
    const auto step = std::ranges::find_if(steps, [&](int least) { return gHORTrainTime2[row] >= least; });
    const std::string races = raceAdvice(row);
    const std::string_view tips[] = {TxtF::Training_Tip[3 + (step - steps)], TxtF::Register_Tip[1], races};
    drawTips(TxtF::Register_Hint, tips);
}

void adviseOnAdvancement() {
    const std::string_view tips[] = {TxtF::GirlUp_Tip[1], TxtF::GirlUp_Tip[2]};
    drawTips(TxtF::GirlUp_Hint, tips);
}

void drawAdvice(int row) {
    if (gShowGirlType == Detail::Training) adviseOnTraining(row);
    if (gShowGirlType == Detail::RaceEntry) adviseOnEntry(row);
    if (gShowGirlType == Detail::Advancement) adviseOnAdvancement();
}

}  // namespace

void Start_GirlDetail(int kind, int row) {
    gShowGirlType = kind;
    shown = gHORID[row];
    // Without old values of her own there is no change to show.
    if (!showsChanges() || gOld_HORID != shown) rememberLumar(row);
    panel.open();
}

void Draw_GirlDetail(float) {
    if (!gShowGirlDetail) return;
    if (panel.beginLarge()) {
        const int row = rosterRow(shown);
        drawStamps();
        drawPortrait(row);
        drawCareer(row);
        drawValues(row);
        drawAdvice(row);
    }
    panel.takesTouch();
}

}  // namespace MainScrF
