// Ability columns, aptitudes and grade badges.
#include "screen/widgets/ability.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/tutorial.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/roster.h"
#include "state/rules.h"
#include "text/txtf.h"

#include <algorithm>
#include <span>
#include <utility>

namespace PubF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;

constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1}, red{1, 0, 0, 1};

constexpr int grades = 18;
// The lowest value of each grade but the first.
constexpr int abilitySteps[grades - 1] = {100, 150, 200, 250, 300, 350, 400, 450, 500, 550, 600, 650, 700, 800, 900, 1000, 1100};
constexpr int aptitudeSteps[grades - 1] = {50, 100, 150, 200, 250, 300, 350, 400, 450, 500, 550, 600, 650, 750, 800, 850, 950};

#define GRADES(set) {&set##g, &set##g1, &set##f, &set##f1, &set##e, &set##e1, &set##d, &set##d1, &set##c, &set##c1, \
                     &set##b, &set##b1, &set##a, &set##a1, &set##s, &set##s1, &set##ss, &set##ss1}
enum BadgeSet { Large, Framed, Plain };
constexpr const Texture* badges[][grades] = {GRADES(Texlv_), GRADES(Texcard_lv_), GRADES(Texicon_skill_)};
#undef GRADES

// The names of a row of columns, all as large as leaves some room between each and its neighbours.
void drawNames(std::span<const std::string* const> names, int centre, int top, int spacing, float size, const Color& color) {
    const float room = float(spacing - 10);
    const auto widthOf = [&](const std::string* name) { return Draw2F::lineWidth(*name, {size}); };
    float before = widthOf(names.front()), widest = std::max(before, widthOf(names.back()));
    for (const std::string* name : names.subspan(1)) {
        const float width = widthOf(name);
        widest = std::max(widest, (std::exchange(before, width) + width) / 2);
    }
    const float fitting = size * std::min(room / widest, 1.0f);
    int x = centre - spacing;
    for (const std::string* name : names) {
        DrawText1(*name, float(x), float(top), 2 * float(spacing), 43 * size, {fitting}, color, Draw2F::Middle);
        x += spacing;
    }
}

void drawGrade(std::int64_t value, const int (&steps)[grades - 1], int type, int left, int top) {
    const BadgeSet set = type == 1 ? Large : type == 2 ? Framed : Plain;
    DrawTex1(*badges[set][std::ranges::upper_bound(steps, value) - steps], float(left), float(top));
}

}  // namespace

Abilities rosterAbilities(int row) {
    return {gHORSpeedPer[row], gHORPower[row], gHORStarting[row], gHORHeart[row], gHORTurnRound[row]};
}

Abilities rosterMaxAbilities(int row) {
    return {gHORMaxSpeedPer[row], gHORMaxPower[row], gHORMaxStarting[row], gHORMaxHeart[row], gHORMaxTurnRound[row]};
}

Aptitudes rosterAptitudes(int row) {
    return {gHORGreen[row],
            gHORDirt[row],
            {gHORSkill1[row], gHORSkill2[row], gHORSkill3[row], gHORSkill4[row], gHORSkill5[row], gHORSkill6[row],
             gHORSkill7[row], gHORSkill8[row]},
            {gHORDistance1[row], gHORDistance2[row], gHORDistance3[row], gHORDistance4[row]}};
}

void DrawGirlValue(int position, int left, int top, std::string_view board, const Abilities& value, const Abilities& maximum,
                   const Abilities& old) {
    static constexpr const Texture* icons[] = {&Texicon_skill_1, &Texicon_skill_2, &Texicon_skill_3, &Texicon_skill_4, &Texicon_skill_5};
    const std::string* const names[] = {&TxtF::HorseDetail_Speed, &TxtF::HorseDetail_Power, &TxtF::HorseDetail_Starting,
                                        &TxtF::HorseDetail_Heart, &TxtF::HorseDetail_TurnRound};
    const int spacing = position == 1 ? 130 : position == 3 ? 126 : 102;
    const float caption = position == 1 ? 0.8f : 0.7f;
    const bool pulsing = tutorial::speaksOf(tutorial::Topic::Abilities);
    for (int k = 0; k < 5; ++k) {
        const int x = left + k * spacing, v = value[std::size_t(k)], most = maximum[std::size_t(k)];
        const float fx = float(x), fy = float(top);
        if (pulsing) Draw2F::DrawTex2(*icons[k], fx + 12, fy, 100, 100, 1);
        else DrawTex1(*icons[k], fx + 12, fy, 100, 100);
        if (CheckTrainSuccess(board, 0, std::string_view("ABCDE").substr(std::size_t(k), 1)) > 0) {
            Draw2F::DrawTex3(Texicon_fire, x + 12, top, {0, 2});
        }
        // Red below 60 % of the maximum, amber below 80 %.
        const bool low = float(most) * 0.6f > float(v), middle = !low && float(most) * 0.8f > float(v);
        const std::string number = CStr(v);
        DrawText1(number, fx + 12, fy + 123, 110, 60, {1.1f}, white, Draw2F::UpperCentre);
        DrawText1(number, fx + 10, fy + 121, 110, 60, {1.1f}, low ? red : middle ? gColorMiddling : gColorGreen,
                  Draw2F::UpperCentre);
        DrawText1("/" + CStr(most), fx + 10, fy + 163, 110, 50, {0.8f, Draw2F::Plain}, {0.3f, 0.3f, 0.3f, 1},
                  Draw2F::UpperCentre);
        DrawLevel(v, x + 10, top + 202, 3);
        if (position != 3) Draw_UpDownArrow(x + 90, top + 140, old[std::size_t(k)], v);
    }
    drawNames(names, left + 65, top + 85, spacing, caption, gColorBrownL);
}

void DrawGirlValue(int position, int left, int top, std::string_view board, const Abilities& value, const Abilities& maximum) {
    DrawGirlValue(position, left, top, board, value, maximum, value);
}

void DrawLevel(std::int64_t level, int left, int top, int type) {
    drawGrade(level, abilitySteps, type, left, top);
}

void DrawLevel2(std::int64_t level, int left, int top, int type) {
    drawGrade(level, aptitudeSteps, type, left, top);
}

void Draw_UpDownArrow(int left, int top, std::int64_t old, std::int64_t now) {
    if (now != old) Draw2F::DrawTex3(now > old ? Texarrow_up : Texarrow_down, left, top, {0, 1.5f});
}

void DrawGirlDistance(int type, int left, int top, const Aptitudes& value, int topDistance, std::string_view method,
                      const Aptitudes& old) {
    const bool full = type == 1 || type == 3 || (type >= 5 && type <= 7);
    const int spacing = full ? 130 : 110, row2 = top + (full ? 110 : 100), row3 = row2 + 110;
    const float size = full ? 0.8f : 0.7f;
    using Names = const std::string* const[];
    const auto captions = [&](std::span<const std::string* const> names, int y) {
        drawNames(names, left + 70, y - 10, spacing, size, full ? black : gColorBrownL);
    };
    const auto cell = [&](const Texture& box, int now, int before, int column, int y) {
        const int x = left + column * spacing;
        DrawTex1(box, float(x + 20), float(y + 35), 100, 60);
        DrawLevel2(now, x + 30, y + (y == top ? 42 : 45));
        Draw_UpDownArrow(x + 100, y + 22, before, now);
    };

    captions(Names{&TxtF::HorseDetail_Distance1, &TxtF::HorseDetail_Distance2, &TxtF::HorseDetail_Distance3,
                   &TxtF::HorseDetail_Distance4}, top);
    for (int i = 0; i < 4; ++i) {
        cell(Texpopup_statusinfo_blue, value.distance[std::size_t(i)], old.distance[std::size_t(i)], i, top);
    }
    const Names ground = {&TxtF::HorseDetail_Green,  &TxtF::HorseDetail_Dirt,   &TxtF::HorseDetail_Skill1,
                          &TxtF::HorseDetail_Skill2, &TxtF::HorseDetail_Skill3, &TxtF::HorseDetail_Skill4};
    captions(std::span(ground).first(full ? 6 : 2), row2);
    cell(Texpopup_statusinfo_green, value.green, old.green, 0, row2);
    cell(Texpopup_statusinfo_brown, value.dirt, old.dirt, 1, row2);
    if (full) {
        DrawText1(TxtF::HorseDetail_Distance, 1456, float(top), 260, 60, {size}, black, Draw2F::UpperCentre);
        DrawText1(getTopDistanceRange(topDistance), 1456, float(top + 40), 260, 56, {0.9f},
                  value.green >= value.dirt ? Color{0, 0.4f, 0, 1} : gColorBrown, Draw2F::Middle);
        captions(Names{&TxtF::HorseDetail_Skill5, &TxtF::HorseDetail_Skill6, &TxtF::HorseDetail_Skill7,
                       &TxtF::HorseDetail_Skill8}, row3);
        for (int i = 0; i < 8; ++i) {
            cell(Texpopup_statusinfo_blue, value.skill[std::size_t(i)], old.skill[std::size_t(i)], i < 4 ? i + 2 : i - 4,
                 i < 4 ? row2 : row3);
        }
    }
    if (method.empty()) return;
    const int number = toInt(method.substr(0, 1));
    if (full) Draw_RunningMethod(number, 1462, row2 + 147, 2);
    else Draw_RunningMethod(number, left + spacing + 170, row2 + 33, 2);
}

void DrawGirlDistance(int type, int left, int top, const Aptitudes& value, int topDistance, std::string_view method) {
    DrawGirlDistance(type, left, top, value, topDistance, method, value);
}

void Draw_RunningMethod(int method, int left, int top, int size) {
    static constexpr int dots[][4] = {{18, 46, 72, 98}, {10, 60, 110, 160}};
    if (size != 1 && size != 2) return;
    const bool large = size == 2;
    const float x = float(left), y = float(top);
    const auto draw = [&](const Texture& texture, float at, float down, float width, float height) {
        if (large) DrawTex1(texture, at, down, width, height);
        else DrawTex1(texture, at, down);
    };
    draw(Texicon_path_1, x, y, 210, 50);
    for (int i = 0; i < 4; ++i) {
        const float dot = x + float(dots[size - 1][i]), down = y + (large ? 5 : 9);
        draw(Texicon_path_2, dot, down, 40, 40);
        if (method == i + 1) draw(Texicon_path_3, dot, down, 40, 40);
    }
}

}  // namespace PubF
