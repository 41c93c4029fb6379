// Items and rewards.
#include "screen/widgets/item.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/widgets/lumar.h"
#include "state/records.h"

namespace PubF {
namespace {

constexpr int firstFragment = 25, fragmentsOfAKind = 6, lastFragment = 36;

// A fragment belongs to a region by its place among the six of its kind; the first belongs to none.
constexpr int fragmentRegion[fragmentsOfAKind] = {0, 1, 3, 4, 2, 5};

struct Place {
    float x, y;
    float scale;         // of the pictures; quantity, stars and highlight show only at full size
    bool full() const { return scale == 1; }
    float scaled(float length) const { return float(int(length * scale)); }
};
constexpr Draw2F::Font quantityFont{0.9f};

void drawPlainItem(const Place& at, int item, int level, std::int64_t quantity, bool highlighted) {
    const float width = at.scaled(float(Texitem_icon_bg.width())), height = at.scaled(float(Texitem_icon_bg.height()));
    Draw2F::DrawTex1(Texitem_icon_bg, at.x, at.y, width, height);
    Draw2F::DrawTex1(Texitem_icon_rare[level], at.x, at.y, width, height);
    Draw2F::DrawTex1(itemPicture(item), at.x, at.y, width, height);
    if (!at.full()) return;
    if (quantity != -1) Draw2F::drawFitted(CStr(quantity), at.x, at.y + 160, 160, 50, quantityFont, gDefaultWhite,
                                           Draw2F::UpperRight);
    if (highlighted) Draw2F::DrawTex1(Texitem_figure_click, at.x - 10, at.y - 8, width + 15, height - 15);
}

void drawFragment(const Place& at, int item, std::int64_t quantity, bool highlighted) {
    const bool fiveStar = item < firstFragment + fragmentsOfAKind;   // its base carries the other number
    const float width = at.scaled(154), height = at.scaled(167);
    Draw2F::DrawTex1(fiveStar ? Texitem_figure_base4 : Texitem_figure_base5, at.x + 13, at.y, width, height);
    Draw2F::DrawTex1(Texitem_charfigure, at.x + 23, at.y + 15, at.scaled(140), at.scaled(140));
    Draw2F::DrawTex1(fiveStar ? Texitem_figure_5star : Texitem_figure_4star, at.x + 13, at.y, width, height);
    if (at.full()) Draw_NewStar(fiveStar ? 5 : 4, 0, at.x + 18, at.y + 130, 80, 25);
    if (at.full() && quantity != -1) {
        const std::string ofNeeded = CStr(quantity) + (fiveStar ? "/50" : "/40");
        Draw2F::drawFitted(ofNeeded, at.x + 13, at.y + 160, 140, 50, quantityFont, gDefaultWhite, Draw2F::UpperRight);
    }
    const int region = fragmentRegion[(item - firstFragment) % fragmentsOfAKind];
    DrawFlag(region, at.x + 16, at.y + 15, at.scaled(46), at.scaled(46));
    if (at.full() && highlighted) Draw2F::DrawTex1(Texitem_figure_click, at.x - 17, at.y - 5, 212, 175);
}

}  // namespace

const Texture& itemPicture(int item) {
    return item == coinItem ? Texitem_Coin : item == creditsItem ? Texitem_Credits : Texitem[item];
}

void Draw_Item(int left, int top, int item, int level, std::int64_t quantity, int size, bool highlighted) {
    const Place at{float(left), float(top), size == 1 ? 1.0f : size == 2 ? 0.7f : 0.0f};
    if ((item >= 1 && item < firstFragment) || item == creditsItem || item == coinItem) {
        drawPlainItem(at, item, level, quantity, highlighted);
    } else if (item >= firstFragment && item <= lastFragment) {
        drawFragment(at, item, quantity, highlighted);
    }
    if (size == 2 && quantity != -1) {
        Draw2F::drawFaded(TexPT_Dark_BG, at.x + 13, at.y + 82, 102, 24, 0.8f);
        Draw2F::drawFitted("x" + CStr(quantity), at.x + 3, at.y + 82, 105, 30, {0.8f, Draw2F::Plain}, gDefaultWhite,
                           Draw2F::MiddleRight);
    }
}

}  // namespace PubF
