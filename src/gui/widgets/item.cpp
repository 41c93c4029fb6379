// Items and rewards.
#include "gui/widgets/item.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/widgets/lumar.h"
#include "state/frame.h"
#include "state/records.h"

namespace PubF {
namespace {

constexpr int creditsItem = 100, coinItem = 101;
constexpr int firstFragment = 25, fragmentsOfAKind = 6, lastFragment = 36;

// A fragment belongs to a region by its place among the six of its kind; the first belongs to none.
constexpr int fragmentRegion[fragmentsOfAKind] = {0, 1, 3, 4, 2, 5};

// Part of the size, in whole units.
float part(float units, float factor) { return float(int(units * factor)); }

}  // namespace

void Draw_Item(int left, int top, int item, int level, std::int64_t quantity, int size, bool highlighted) {
    const float x = float(left), y = float(top), f = size == 1 ? 1 : size == 2 ? 0.7f : 0;
    const bool full = size == 1, counted = quantity != -1;
    const Draw2F::Font font{0.9f, 0.9f, 1};
    if ((item >= 1 && item < firstFragment) || item == creditsItem || item == coinItem) {
        const float width = part(float(Texitem_icon_bg.width()), f), height = part(float(Texitem_icon_bg.height()), f);
        Draw2F::DrawTex1(Texitem_icon_bg, x, y, width, height);
        Draw2F::DrawTex1(Texitem_icon_rare[level], x, y, width, height);
        Draw2F::DrawTex1(item == coinItem ? Texitem_Coin : item == creditsItem ? Texitem_Credits : Texitem[item], x, y, width, height);
        if (full && counted) Draw2F::DrawText1(CStr(quantity), x, y + 160, 160, 50, font, gDefaultWhite, 2);
        if (full && highlighted) Draw2F::DrawTex1(Texitem_figure_click, x - 10, y - 8, width + 15, height - 15);
    } else if (item >= firstFragment && item <= lastFragment) {
        const bool fiveStar = item < firstFragment + fragmentsOfAKind;   // its base carries the other number
        const float width = part(154, f), height = part(167, f);
        Draw2F::DrawTex1(fiveStar ? Texitem_figure_base4 : Texitem_figure_base5, x + 13, y, width, height);
        Draw2F::DrawTex1(Texitem_charfigure, x + 23, y + 15, part(140, f), part(140, f));
        Draw2F::DrawTex1(fiveStar ? Texitem_figure_5star : Texitem_figure_4star, x + 13, y, width, height);
        if (full) Draw_NewStar(fiveStar ? 5 : 4, 0, x + 18, y + 130, 80, 25);
        if (full && counted) {
            Draw2F::DrawText1(CStr(quantity) + (fiveStar ? "/50" : "/40"), x + 13, y + 160, 140, 50, font, gDefaultWhite, 2);
        }
        DrawFlag(fragmentRegion[(item - firstFragment) % fragmentsOfAKind], x + 16, y + 15, part(46, f), part(46, f));
        if (full && highlighted) Draw2F::DrawTex1(Texitem_figure_click, x - 17, y - 5, 212, 175);
    }
    if (size == 2 && counted) {
        Draw2F::drawFaded(TexPT_Dark_BG, x + 13, y + 82, 102, 24, 0.8f);
        Draw2F::DrawText1("x" + CStr(quantity), x + 3, y + 82, 105, 30, {0.8f, 0.8f, 11}, gDefaultWhite, 5);
    }
}

}  // namespace PubF
