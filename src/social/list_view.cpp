#include "social/list_view.h"

#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/widgets/lumar.h"
#include "state/frame.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace {

constexpr engine::Color ink{0.2f, 0.12f, 0.06f, 1}, blue{0, 0.2f, 0.75f, 1};
constexpr int heading = 60, barHeight = 100, margin = 20;

}  // namespace

void ListView::begin(const engine::Rect& place, std::span<const ListColumn> itsColumns, int itsRows) {
    columns = itsColumns;
    rows = std::max(itsRows, 0);
    row = 0;
    float x = place.x + margin;
    for (const ListColumn& each : columns) {
        if (each.badge) {
            Draw2F::DrawTex8(*each.badge, x, place.y, float(each.width), heading, 76, 42);
        } else {
            Draw2F::drawFitted(each.title, x, place.y, float(each.width - 12), heading, {0.85f, Draw2F::Plain},
                               gDefaultWhite, Draw2F::Middle);
        }
        x += float(each.width);
    }
    view.area = {place.x, place.y + heading, place.width, place.height - heading};
    view.begin(step * rows);
}

int ListView::next() {
    while (++row <= rows) {
        top = step * (row - 1);
        if (view.shows(top, step)) return row;
    }
    return 0;
}

void ListView::end(std::string_view whenEmpty) {
    view.end();
    if (rows == 0 && !whenEmpty.empty()) popup::drawInstead(TxtF::getMsg(whenEmpty), view.area);
}

ListView& ListView::bar(Look look, bool isOwn) {
    column = 0;
    left = margin;
    inset = 0;
    own = isOwn;
    if (look == Selected) engine::gui::setColor({1, 0.86f, 0.5f, 1});
    Draw2F::DrawTex1(Texwhite_bar2, 0, float(top), view.area.width, barHeight);
    engine::gui::setColor(gDefaultColor);
    return *this;
}

ListView& ListView::flag(std::int64_t region) {
    DrawFlag(region, float(left + inset + 6), float(top + 22), 56, 56);
    inset += 70;
    return *this;
}

ListView& ListView::portrait(std::string_view number) {
    DrawUserGirl(3, left + inset, top, toInt(number));
    inset += 108;
    return *this;
}

ListView& ListView::text(std::string_view words) {
    const float room = float(width() - inset - 12);
    const auto alignment = inset ? Draw2F::MiddleLeft : Draw2F::Middle;
    Draw2F::drawFitted(words, float(left + inset), float(top), room, barHeight, {1, Draw2F::Plain}, own ? blue : ink,
                       alignment);
    return go();
}

ListView& ListView::number(std::int64_t value) { return text(CStr(value)); }

ListView& ListView::button(But& rect, const engine::Texture& picture, std::string_view caption) {
    popup::Button button;
    button.draw(left + 4, top + 12, width() - 16, 78, picture);
    ButtonF::drawCaption(caption, float(left + 4), float(top + 9), float(width() - 16), 74, 0.85f);
    rect = button.rect;
    return go();
}

void ListView::select(But& rect) {
    popup::Button all;
    all.place(0, top, int(view.area.width), barHeight);
    rect = all.rect;
}

ListView& ListView::go() {
    left += width();
    ++column;
    inset = 0;
    return *this;
}
