// Cards, portraits, flags and badges.
#include "screen/widgets/lumar.h"

#include "gui/button.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <utility>

namespace PubF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1, Draw2F::setAlpha;

constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1};

// Pictures by card class 1 to 6; none outside.
const Texture& byClass(std::int64_t cardClass, const Texture& n, const Texture& r, const Texture& sr, const Texture& ssr) {
    static const Texture none;
    const Texture* const pictures[] = {&none, &n, &n, &n, &r, &sr, &ssr};
    return *pictures[cardClass >= 1 && cardClass <= 6 ? cardClass : 0];
}

// Grade 6 is reached in two steps: until the first advancement it looks like grade 5.
std::int64_t starsShown(std::int64_t grade, int advanced) { return grade == 6 && advanced == 0 ? 5 : grade; }

// A flag at a part of its own size.
void smallFlag(int region, int left, int top, float ratio) {
    DrawFlag(region, float(left), float(top), float(int(ratio * float(Texcard_flag_au.width()))),
             float(int(ratio * float(Texcard_flag_au.height()))));
}

}  // namespace

LumarLook rosterLook(int row) {
    return {gHORName[row], gHORPicNo[row], gHORGrade[row], gHORGradePer[row], gHORUp[row], gHORRegion[row]};
}

const Texture& regionFlag(std::int64_t region) {
    static const Texture none;
    const Texture* const flags[] = {&none, &Texcard_flag_hk, &Texcard_flag_au, &Texcard_flag_jp, &Texcard_flag_eu,
                                    &Texcard_flag_us, &Texcard_flag_eu, &Texcard_flag_eu};
    return *flags[region >= 1 && region <= 7 ? region : 0];
}

void DrawFlag(std::int64_t region, float left, float top, float width, float height) {
    DrawTex1(regionFlag(region), left, top, width, height);
}

void DrawRank(std::int64_t cardClass, float left, float top, float ratio) {
    const Texture& badge = byClass(cardClass, Teximage_rank_N, Teximage_rank_R, Teximage_rank_SR, Teximage_rank_SSR);
    DrawTex1(badge, left, top, float(int(float(badge.width()) * ratio)), float(int(float(badge.height()) * ratio)));
}

void Draw_NewStar(std::int64_t grade, int advanced, float left, float top, float width, float height) {
    if (grade >= 1 && grade <= 12) DrawTex1(Texcard_star[starsShown(grade, advanced)], left, top, width, height);
}

void Draw_NewStar(std::int64_t grade, int advanced, float left, float top) {
    Draw_NewStar(grade, advanced, left, top, float(Texcard_star[1].width()), float(Texcard_star[1].height()));
}

void Draw_UpStar(std::int64_t grade, int advanced, float left, float top, int side) {
    const std::int64_t stars = starsShown(grade, advanced);
    if (grade < (side == 1 ? 5 : 6) || grade > 12) return;
    DrawTex1(side == 1 ? Texup_leftstar[stars] : Texup_rightstar[stars], left, top);
}

void DrawMood(int mood, float left, float top, float width, float height) {
    const auto draw = [&](const Texture& texture) { DrawTex1(texture, left, top, width, height); };
    if (mood > 100) {
        const Texture* const fires[] = {&Texicon_mood_f1, &Texicon_mood_f2, &Texicon_mood_f3, &Texicon_mood_f4, &Texicon_mood_f5};
        return draw(*fires[std::min((mood - 101) / 4, 4)]);
    }
    draw(Texicon_mood_base);
    Draw2F::DrawTex7(mood <= 20 ? Texicon_mood_angrybar : Texicon_mood_bar, int(left), int(top), int(width), int(height), 0,
                     1, 0.9f - 0.009f * float(std::max(mood, 0)), 1);
    draw(mood >= 80   ? Texicon_mood_happy
         : mood >= 60 ? Texicon_mood_normal
         : mood >= 40 ? Texicon_mood_ok
         : mood >= 20 ? Texicon_mood_sad
                      : Texicon_mood_0);
}

void DrawMood(int mood, float left, float top) {
    DrawMood(mood, left, top, float(Texicon_mood_base.width()), float(Texicon_mood_base.height()));
}

void DrawCard(int left, int top, const LumarLook& look, std::int64_t level, bool registered, bool highlighted) {
    const float x = float(left), y = float(top);
    DrawTex1(Texcard_bg, x, y);
    DrawTex1(GirlTex(look.picture, 3), x, y);
    DrawTex1(Texcard_shadow, x, y);
    DrawTex1(byClass(look.cardClass, Texcard_glow_n, Texcard_glow_r, Texcard_glow_sr, Texcard_glow_ssr), x, y);
    smallFlag(look.region, left + 12, top + 12, 0.82f);
    DrawRank(look.cardClass, x + 3, y + 251, 0.65f);
    Draw_NewStar(look.grade, look.advanced, x + 16, y + 292);
    Draw2F::drawFitted(look.name, x + 20, y + 322, 190, 42, {0.75f}, white, Draw2F::UpperLeft, 2);
    if (level != -1) {
        DrawTex1(Texcard_score, x + 19, y + 354);
        DrawText1(CStr(level), x + 68, y + 358, 250, 42, {}, white, Draw2F::MiddleLeft);
    }
    if (registered) DrawTex1(Texicon_applied, x, y, 224, 418);
    if (highlighted) DrawTex1(Texcard_click, x - 35, y - 30);
}

But DrawCard_Up(int type, int left, int top, const LumarLook& look, std::int64_t level, bool registered, int owned,
                int selected, int needed, bool pressed) {
    const float x = float(left), y = float(top);
    const Color before = engine::gui::color();
    const But button = ButtonF::ButtonDown1(left, top, Texitemicon_bg, {}, pressed, registered ? 1 : 0);
    if (owned < needed) engine::gui::setColor({0.5f, 0.5f, 0.5f, 1});
    const bool herself = type == 2;
    if (herself) {
        Draw2F::DrawTex7(GirlTex(look.picture, 5), left + 3, top + 12, 154, 160, 0, 1, 0, 0.75f);
        DrawTex1(Texitem_icon_rare_2, x, y);
    } else {
        DrawTex1(Texitem_charfigure, x + 5, y + 3, 165, 165);
        DrawTex1(Texitem_icon_rare_1, x, y);
    }
    engine::gui::setColor(before);
    smallFlag(look.region, left + 16, top + 13, 0.6f);
    if (herself) DrawRank(look.cardClass, x + 8, y + 85, 0.5f);
    Draw_NewStar(look.grade, look.advanced, x + 17, y + 115, 63, 19);
    if (needed >= 1) {
        DrawText1(CStr(selected) + "/" + CStr(needed), x, y - 36, 132, 60, {0.9f, Draw2F::Plain}, black, Draw2F::UpperRight);
    } else if (level >= 1) {
        DrawTex1(Texcard_score, x + 20, y - 20, 32, 32);
        DrawText1(CStr(level), x + 55, y - 28, 130, 42, {0.9f, Draw2F::Plain}, black, Draw2F::UpperLeft);
    }
    const std::string_view name = herself ? look.name : std::string_view(TxtF::GirlUp_GirlStar[look.grade]);
    constexpr float width = 138, height = 42;                // one line, or two where they can be larger
    const Draw2F::Font line = Draw2F::fitted(name, width, {0.8f});
    DrawText1(name, x + 16, y + 138, width, height, Draw2F::fittedLines(name, width, height, {0.8f}, line.size), black,
              Draw2F::MiddleLeft, true);
    return button;
}

void DrawGirl(int left, int top, const LumarLook& look, bool pulsing) {
    const float x = float(left), y = float(top);
    const Texture& picture = GirlTex(look.picture, 1);
    float alpha = 1;
    if (pulsing) {
        Draw2F::DrawTex2(picture, x, y, 3);
    } else {
        gGirlChannel = Draw2F::DrawTex6(picture, left, top, 1);
        alpha = Draw2F::gDraw_Color[gGirlChannel].a;
        setAlpha(alpha);
    }
    if (look.region >= 1) DrawFlag(look.region, x + 41, y + 594);
    if (look.grade >= 1) {
        DrawRank(look.cardClass, x + 110, y + 590);
        Draw_NewStar(look.grade, look.advanced, x + 122, y + 651);
        const Color white{1, 1, 1, alpha}, dark{0.04f, 0.08f, 0.15f, alpha};       // she may wear white, too
        constexpr float room = 350;            // beside the training board and the plates of inheritance
        Draw2F::drawRimmed(look.name, x + 120, y + 685, 400, 100, Draw2F::fitted(look.name, room, {1.4f}), white, dark,
                           Draw2F::UpperLeft);
    }
    setAlpha(1);
}

void DrawSmallGirl(int left, int top, const LumarLook& look, int size) {
    struct Layout {
        Rect base, flag;                 // relative to the place; the base of size 1 has its picture's own size
        float badgeX, badgeY, badgeRatio;
        Rect stars;
    };
    static constexpr Layout layouts[] = {
        {{0, 0, 0, 0}, {5, -5, 46, 46}, 10, 90, 0.58f, {10, 128, 63, 19}},
        {{0, 0, 151, 141}, {15, -10, 46, 46}, 10, 73, 0.58f, {10, 111, 63, 19}},
        {{0, 0, 151, 141}, {15, -10, 46, 46}, 140, 50, 0.7f, {140, 95, 126, 38}},
    };
    if (size < 1 || size > 3) return;
    const Layout& layout = layouts[size - 1];
    const float x = float(left), y = float(top);
    for (const Texture* texture : {&std::as_const(Texresult_char_base), &GirlTex(look.picture, 5)}) {
        if (size == 1) DrawTex1(*texture, x, y);
        else DrawTex1(*texture, x, y, layout.base.width, layout.base.height);
    }
    DrawFlag(look.region, x + layout.flag.x, y + layout.flag.y, layout.flag.width, layout.flag.height);
    if (look.grade == -1) return;
    DrawRank(look.cardClass, x + layout.badgeX, y + layout.badgeY, layout.badgeRatio);
    Draw_NewStar(look.grade, look.advanced, x + layout.stars.x, y + layout.stars.y, layout.stars.width, layout.stars.height);
}

void DrawUserGirl(int type, int left, int top, int picture) {
    const float width = type == 2 ? 130 : type == 3 ? 100 : 345, height = type == 2 ? 130 : type == 3 ? 100 : 322;
    DrawTex1(picture == 0 ? TexFrame_base_big : OwnerTex(picture), float(left), float(top), width, height);
    DrawTex1(TexFrame_01_big, float(left), float(top), width, height);
}

}  // namespace PubF
