// The stand-in pictures of the interface: buttons, panels, plates, badges, numbers, frames.
#include "engine/log.h"
#include "engine/standins/looks.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace engine::paint {
namespace {

struct Size {
    float w, h;
    explicit Size(const Canvas& canvas) : w(float(canvas.width)), h(float(canvas.height)) {}
};

// A rim that catches the light from above.
void rim(Canvas& canvas, float x, float y, float w, float h, float r, float width, Color top, Color low) {
    canvas.fill(Path().box(x + width / 2, y + width / 2, w - width, h - width, r - width / 2).stroke(width),
                {top, low, {0, y}, {0, y + h}});
}

// The body that all buttons share: a shadow, an edge below, a gradient and a gloss.
void button(Canvas& canvas, float x, float y, float w, float h, float r, Color color) {
    const float lip = std::clamp(h * 0.05f, 2.f, 5.f);
    canvas.shadow(Path().box(x, y, w, h, r), rgb(0x04101c, 0.55f), lip * 0.8f, {0, lip * 0.5f});
    canvas.fill(Path().box(x, y, w, h, r), darker(color, 0.5f));
    const bool light = color.r + color.g + color.b > 2.6f;  // paper and white: no grey in their shade
    canvas.fill(Path().box(x, y, w, h - lip, r),
                {lighter(color, 0.2f), light ? rgb(0xeadfc4) : darker(color, 0.16f), {0, y}, {0, y + h}});
    const float inset = std::max(2.5f, h * 0.045f);
    canvas.fill(Path().box(x + inset, y + inset, w - 2 * inset, h - lip - 2 * inset, r - inset),
                {rgb(0xffffff, 0.42f), rgb(0xffffff, 0), {0, y + inset}, {0, y + h * 0.5f}});
    rim(canvas, x, y, w, h - lip, r, std::max(1.6f, h * 0.022f), clear(paleGold, 0.95f), clear(paleGold, 0.3f));
}

void caption(Canvas& canvas, const Order& order, Rect box, float size, Color color = white) {
    Lettering style;
    style.language = order.language;
    style.rim = rgb(0x0a1526, 0.6f), style.rimWidth = std::max(2.f, size * 0.09f);
    write(canvas, order.caption, box, size, color, style);
}

// The first word that names a symbol, drawn with the colour given.
bool symbol(Canvas& canvas, const Order& order, float x, float y, float size, Color color) {
    for (const std::string_view word : order.words)
        if (drawIcon(canvas, word, x, y, size, color)) return true;
    if (order.words.size() > 1 && order.caption.empty()) mistake("manifest: no such symbol:", order.words.back());
    return false;
}

// pill COLOUR [SYMBOL] [room=N] ["CAPTION"]: a wide button; high ones carry the symbol above the caption. The lowest N
// units stay free for what the game writes there.
void pill(Canvas& canvas, const Order& order) {
    const auto [w, whole] = Size(canvas);
    const float m = std::clamp(whole * 0.07f, 3.f, 9.f), h = whole - float(order.value("room="));
    const bool tall = h > w * 0.5f, roomy = h < whole;
    button(canvas, m, m * 0.6f, w - 2 * m, whole - 2 * m, tall || roomy ? std::min(whole * 0.2f, 34.f) : h * 0.42f,
           colorNamed(order.word(0)));
    if (roomy)
        canvas.fill(Path().box(m + 10, h - 4, w - 2 * m - 20, whole - h - 2 * m - 4, 14), rgb(0x0a1526, 0.34f));
    if (tall || roomy) {
        const bool found = symbol(canvas, order, w / 2, h * (order.caption.empty() ? 0.49f : 0.37f),
                                  h * (order.caption.empty() ? 0.62f : 0.46f), white);
        caption(canvas, order, {w * 0.13f, found ? h * 0.57f : 0, w * 0.74f, found ? h * 0.32f : h * 0.95f},
                std::min(h * (found ? 0.2f : 0.6f), 36.f));
        return;
    }
    // Symbol and caption stand in the middle together.
    const bool marked = order.words.size() > 1, both = marked && !order.caption.empty();
    const float size = h * 0.36f, icon = h * 0.52f, room = w - h * (both ? 1.4f : 0.7f),
                text = std::min(widthOf(order.caption, size, order.language), room), gap = both ? h * 0.16f : 0;
    const float left = (w - text - gap - (marked ? icon : 0)) / 2;
    if (marked) symbol(canvas, order, left + icon / 2, h * 0.46f, icon, white);
    caption(canvas, order, {left + (marked ? icon + gap : 0) - 4, 0, text + 8, h * 0.93f}, size);
}

// round COLOUR SYMBOL
void round(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const float d = std::min(w, h) * 0.9f;
    button(canvas, (w - d) / 2, (h - d) / 2 - h * 0.015f, d, d, d / 2, colorNamed(order.word(0)));
    symbol(canvas, order, w / 2, h * 0.475f, d * 0.58f, white);
    caption(canvas, order, {w * 0.15f, 0, w * 0.7f, h * 0.95f}, h * 0.36f);
}

// The game's mark: a horseshoe on green, in a golden ring.
void mark(Canvas& canvas, float x, float y, float r) {
    canvas.fill(Path().circle(x, y, r), {lighter(green, 0.2f), darker(green, 0.3f), {0, y - r}, {0, y + r}});
    canvas.fill(Path().circle(x, y, r).stroke(r * 0.1f), {paleGold, darker(gold, 0.25f), {0, y - r}, {0, y + r}});
    drawIcon(canvas, "horseshoe", x, y + r * 0.04f, r * 1.5f, paleGold);
}

// mark
void markAlone(Canvas& canvas, const Order&) {
    const auto [w, h] = Size(canvas);
    mark(canvas, w / 2, h / 2, std::min(w, h) * 0.46f);
}

// sheet [HEADER HEIGHT] [girlN]: light paper for dark texts, with a slightly deeper head, and someone at its left
void sheet(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const float m = std::min(14.f, h * 0.05f), r = std::min(34.f, h * 0.16f), line = h > 250 ? 6.f : 3.f;
    canvas.shadow(Path().box(m, m, w - 2 * m, h - 2 * m, r), rgb(0x04101c, 0.6f), m * 0.55f, {0, m * 0.15f});
    canvas.fill(Path().box(m, m * 0.7f, w - 2 * m, h - 2 * m, r),
                {lighter(green, 0.08f), darker(green, 0.35f), {0, 0}, {0, h}});
    const float x = m + line, y = m * 0.7f + line, iw = w - 2 * x, ih = h - 2 * m - 2 * line;
    canvas.fill(Path().box(x, y, iw, ih, r - line), {rgb(0xfffdf5), rgb(0xf0e7d1), {0, y}, {0, y + ih}});
    const Path paper = Path().box(x, y, iw, ih, r - line);
    if (const float head = float(order.number(0)); head > 0) {
        const Mask inside = canvas.mask(paper);
        canvas.clip = &inside;
        canvas.fill(Path().box(0, 0, w, head), {rgb(0xf7e3ad), rgb(0xeccf87), {0, 0}, {0, head}});
        canvas.fill(Path().box(0, head, w, 3), rgb(0xc79a45, 0.8f));
        canvas.clip = nullptr;
    }
    if (const int number = order.value("girl")) {
        Canvas art(canvas.width, canvas.height);
        art.to = move(185, h * 0.47f) * zoom(1.15f);
        drawGirl(art, number);
        const Mask inside = canvas.mask(paper);
        canvas.draw(art, &inside);
    }
    canvas.fill(Path().box(x + 3, y + 3, iw - 6, ih - 6, r - line - 3).stroke(2),
                {gold, clear(gold, 0.55f), {0, 0}, {0, h}});
    if (order.has("crest")) mark(canvas, 64, y + (float(order.number(0)) - y) / 2, 33);
    Lettering style;
    style.language = order.language;
    write(canvas, order.caption, {w * 0.1f, y, w * 0.8f, float(std::max(order.number(0), 60)) - y}, 44, rgb(0x3a2a14),
          style);
}

// panel [COLOUR]: dark and translucent, for white texts
void panel(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const float m = std::min(6.f, h * 0.05f), r = std::min({28.f, h * 0.3f, w * 0.3f});
    const Color base = order.word(0).empty() ? navy : mix(colorNamed(order.word(0)), navy, 0.45f);
    canvas.shadow(Path().box(m, m, w - 2 * m, h - 2 * m, r), rgb(0x04101c, 0.45f), m * 0.5f, {0, m * 0.2f});
    const float thickness = w >= 300 && h >= 250 ? 1 : 0.91f;   // a large one hides what lies behind, which saves drawing it
    canvas.fill(Path().box(m, m * 0.8f, w - 2 * m, h - 2 * m, r),
                {clear(lighter(base, 0.08f), thickness), clear(darker(base, 0.45f), thickness), {0, 0}, {0, h}});
    rim(canvas, m, m * 0.8f, w - 2 * m, h - 2 * m, r, h > 150 ? 2.6f : 1.8f, clear(paleGold, 0.95f), clear(gold, 0.4f));
    const bool found = symbol(canvas, order, h * 0.62f, h * 0.46f, h * 0.56f, white);
    caption(canvas, order, {found ? h : h * 0.3f, 0, w - h * (found ? 1.3f : 0.6f), h * 0.94f},
            std::min(h * 0.5f, 46.f));
}

// plate [square] [box] [black]: a low bar that a value stands on; with a box to tick at its left; around a text field,
// which is black
void plate(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color base = ink;
    const float r = order.has("square") ? 8 : h * 0.44f;
    canvas.fill(Path().box(2, 2, w - 4, h - 4, r),
                {clear(base, 0.72f), clear(lighter(base, 0.1f), 0.86f), {0, 0}, {0, h}});
    if (order.has("black")) canvas.fill(Path().box(2, 2, w - 4, h - 4, r), rgb(0x000000));
    rim(canvas, 2, 2, w - 4, h - 4, r, 1.8f, clear(gold, 0.55f), clear(paleGold, 0.9f));
    if (order.has("box")) canvas.fill(Path().box(h * 0.36f, h * 0.24f, h * 0.52f, h * 0.52f, 5).stroke(3), paleGold);
}

// timer: a bar with a clock, beside which the game writes how long something takes. Another one laid over its left end
// makes it longer.
void timer(Canvas& canvas, const Order&) {
    const auto [w, h] = Size(canvas);
    const float bar = h * 0.86f;
    canvas.fill(Path().box(0, 0, w, bar, bar * 0.3f), {lighter(navy, 0.16f), darker(navy, 0.2f), {0, 0}, {0, bar}});
    drawIcon(canvas, "clock", h * 0.62f, bar * 0.47f, bar * 0.74f, white);
}

// band [COLOUR] [left] ["CAPTION"]: a dark stripe that fades out to both sides, or only to the right
void band(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color base = order.word(0).empty() ? ink : mix(colorNamed(order.word(0)), ink, 0.35f);
    canvas.fill(Path().box(0, h * 0.06f, w, h * 0.88f), clear(base, 0.95f));
    canvas.fill(Path().box(0, h * 0.06f, w, 2.4f).box(0, h * 0.94f - 2.4f, w, 2.4f), gold);
    const bool left = order.has("left");
    canvas.fadeEdges(left ? 0 : w * 0.08f, 0, w * (left ? 0.16f : 0.08f), 0);    // texts of notices begin close to its ends
    Lettering style{Lettering::Sans, order.language, clear(ink, 0.7f), 3, left ? -1 : 0};
    write(canvas, order.caption, {left ? h * 0.4f : w * 0.16f, 0, w * 0.7f, h * 0.96f}, h * 0.5f,
          {white, paleGold, {0, h * 0.25f}, {0, h * 0.8f}}, style);
}

// tab on | off
void tab(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const bool on = order.has("on") || order.has("active");
    const Path body = Path().box(3, 3, w - 6, h - 6, std::min(18.f, h * 0.3f));
    if (on) canvas.fill(body, {rgb(0xffefbd), rgb(0xecc36a), {0, 0}, {0, h}});
    else canvas.fill(body, {clear(lighter(navy, 0.12f), 0.94f), clear(ink, 0.94f), {0, 0}, {0, h}});
    rim(canvas, 3, 3, w - 6, h - 6, std::min(18.f, h * 0.3f), 2, on ? white : clear(gold, 0.8f),
        on ? gold : clear(gold, 0.35f));
    const Color text = on ? rgb(0x3a2a14) : white;
    symbol(canvas, order, w / 2, order.caption.empty() ? h / 2 : h * 0.38f, h * 0.5f, on ? rgb(0x7a4a1c) : paleGold);
    Lettering style;
    style.language = order.language;
    write(canvas, order.caption, {6, h * 0.64f, w - 12, h * 0.28f}, h * 0.22f, text, style);
}

// node on | off SYMBOL "CAPTION": a tab of a row of discs, its caption above; the disc's middle lies at half the height
void node(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const bool on = order.has("on");
    const float r = 46, x = w / 2, y = h / 2;
    if (on) canvas.shadow(Path().circle(x, y, r + 3), clear(paleGold, 0.95f), 9);
    button(canvas, x - r, y - r, 2 * r, 2 * r + 3, r, on ? rgb(0xe0a32c) : mix(colorNamed("blue"), navy, 0.55f));
    if (on) canvas.fill(Path().circle(x, y, r - 8), rgb(0x7a4a1c));       // golden symbols must show
    symbol(canvas, order, x, y - 1, r * 1.16f, on ? white : rgb(0xc9d8ec));
    Lettering style{Lettering::Sans, order.language, rgb(0x0a1526, 0.85f), 3.5f, 0};
    write(canvas, order.caption, {0, y - r - 32, w, 32}, 25, on ? rgb(0xffe69a) : white, style);
}

// board X Y W H: paper with a sunk window at that place
void board(Canvas& canvas, const Order& order) {
    sheet(canvas, order);
    const float x = float(order.number(0)), y = float(order.number(1)), w = float(order.number(2)),
                h = float(order.number(3));
    canvas.fill(Path().box(x - 12, y - 12, w + 24, h + 24, 18), {rgb(0x9a6c3a), rgb(0xe6c078), {0, y}, {0, y + h}});
    canvas.fill(Path().box(x - 5, y - 5, w + 10, h + 10, 12), colorNamed("night"));
}

// grid: the left and upper side of a cell; the others are those of the next cells, which begin before this one ends. In
// the colour of the plates that darken cells the lines look the same beneath them.
void grid(Canvas& canvas, const Order&) {
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().box(0, 0, w, 5).box(0, 0, 5, h - 2), colorNamed("night"));
}

// table COLUMNS "HEAD|HEAD|..": paper cells in rows, each with its heading in the upper third; the game fills in numbers
void table(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const std::vector<std::string_view> heads = pieces(order.caption);
    const int columns = std::max(1, order.number(0)), rows = std::max(1, (int(heads.size()) + columns - 1) / columns);
    const float cw = w / float(columns), ch = h / float(rows), bh = std::min(ch * 0.24f, 64.f);
    for (std::size_t i = 0; i < heads.size(); ++i) {
        const float x = cw * float(int(i) % columns), y = ch * float(int(i) / columns);
        canvas.fill(Path().box(x + 8, y + 8, cw - 16, ch - 16, 18),
                    {rgb(0xffffff, 0.95f), rgb(0xf1e6cb), {0, y}, {0, y + ch}});
        canvas.fill(Path().box(x + 8, y + 8, cw - 16, ch - 16, 18).stroke(2.4f), gold);
        drawShield(canvas, heads[i], {x + cw / 2 - bh * 1.2f, y + ch * 0.13f, bh * 2.4f, bh});
    }
}

// form paper | night "X Y HEAD|X Y HEAD|..": a ground with shields at these places, beside which the game writes numbers
void form(Canvas& canvas, const Order& order) {
    Order ground = order;
    ground.words.clear();
    ground.caption = {};
    (order.has("night") ? panel : sheet)(canvas, ground);
    for (const std::string_view piece : pieces(order.caption)) {
        const std::vector<std::string_view> part = pieces(piece, ' ');
        const auto number = [&](std::size_t i) {
            return i < part.size() ? float(std::atoi(std::string(part[i]).c_str())) : 0;
        };
        if (part.size() == 3) drawShield(canvas, part[2], {number(0), number(1), 92, 52});
    }
}

// slots N: sunk fields side by side
void slots(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const int count = std::max(1, order.number(0));
    const float step = (w - 24) / float(count);
    for (int i = 0; i < count; ++i) {
        const float x = 24 + step * float(i);
        canvas.fill(Path().box(x, 4, step - 12, h - 8, 14), {rgb(0xd9c79c, 0.75f), rgb(0xf4ead0, 0.9f), {0, 0}, {0, h}});
        canvas.fill(Path().box(x, 4, step - 12, h - 8, 14).stroke(2), rgb(0xb08d4c, 0.6f));
    }
}

// watermark SYMBOL: an ornament, which isn't to be tapped: a symbol between two fading wings
void watermark(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color dense = rgb(0xb8975a, 0.8f), faint = rgb(0xb8975a, 0);
    for (const float side : {-1.f, 1.f}) {
        for (const int row : {-1, 0, 1}) {
            const float length = w * (row == 0 ? 0.36f : 0.24f);
            const float begin = w / 2 + side * h / 2, end = begin + side * length;
            canvas.fill(Path().box(std::min(begin, end), h * (0.5f + 0.12f * float(row)) - 2, length, 4, 2),
                        {dense, faint, {begin, 0}, {end, 0}});
        }
    }
    symbol(canvas, order, w / 2, h * 0.5f, h * 0.68f, rgb(0x8a6a34));
}

// slice ROW COLUMN: one of nine pieces of a round box that the game puts together and tints
void slice(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    canvas.to = move(-w * float(order.number(1) - 1), -h * float(order.number(0) - 1));
    canvas.fill(Path().box(1, 1, w * 3 - 2, h * 3 - 2, w * 0.8f), white);
}

// tail left | right: what parts a line of the chat from its speaker; tinted like its box
void tail(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    if (order.has("left")) canvas.to = move(w, 0) * zoom(-1, 1);
    canvas.fill(Path().moveTo(0, 0).lineTo(w, h * 0.75f).quadTo(w * 0.4f, h, 0, h * 0.8f).close(), white);
}

// Gems, the front row over those behind it.
void heap(Canvas& canvas, int size) {
    const auto [w, h] = Size(canvas);
    const int rows = (size + 2) / 2, widest = rows + size % 2 - (size == 1);
    const float gem = w * (size == 1 ? 0.46f : 0.9f / float(widest + 1));
    for (int row = rows; row-- > 0;) {
        const int count = widest - row;
        for (int i = 0; i < count; ++i) {
            drawIcon(canvas, "gem", w / 2 + (float(i) - float(count - 1) / 2) * gem * 1.02f,
                     h * 0.78f - gem * 0.4f - float(row) * gem * 0.7f, gem, white);
        }
    }
}

// pile N [gem]: more and more coins, or gems
void pile(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const int size = std::clamp(order.number(0), 1, 6), stacks = 1 + size / 2 * 2 - (size == 6 ? 1 : 0);
    canvas.fill(Path().ellipse(w / 2, h * 0.83f, w * 0.42f, h * 0.07f), rgb(0x04101c, 0.35f));
    canvas.fill(Path().circle(w / 2, h * 0.52f, w * 0.48f),
                {clear(paleGold, 0.5f), clear(gold, 0), {w / 2, h * 0.52f}, w * 0.48f});
    if (order.has("gem")) return heap(canvas, size);
    if (size == 1) drawIcon(canvas, "coin", w / 2, h * 0.53f, w * 0.6f, gold);
    for (int stack = 0; size > 1 && stack < stacks; ++stack) {
        const float x = w / 2 + (float(stack) - float(stacks - 1) / 2) * w * 0.74f / float(std::max(stacks, 2));
        const int height = 2 + (stack % 2 ? size : size / 2 + 1);
        for (int i = 0; i < height; ++i) drawIcon(canvas, "coin", x, h * 0.72f - float(i) * h * 0.062f, w * 0.3f, gold);
    }
    if (size > 4) drawIcon(canvas, "gem", w * 0.78f, h * 0.76f, w * 0.2f, white);
    if (size > 5) drawIcon(canvas, "crown", w * 0.5f, h * 0.16f, w * 0.26f, white);
}

// day COLOUR: the frame around a day's gift, with a corner for its number
void day(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    canvas.fill(Path().box(6.5f, 6.5f, w - 13, h - 13, 20).stroke(11),    // up to the item's own frame
                {lighter(color, 0.4f), darker(color, 0.2f), {0, 0}, {0, h}});
    canvas.fill(Path().box(2, 2, w - 4, h - 4, 24).stroke(2), clear(paleGold, 0.8f));
    canvas.fill(Path().circle(31, 33, 25), {lighter(color, 0.2f), darker(color, 0.25f), {0, 8}, {0, 58}});
    canvas.fill(Path().circle(31, 33, 24).stroke(3), paleGold);
}

// swatch: white, since the game tints it
void swatch(Canvas& canvas, const Order&) {
    const auto [w, h] = Size(canvas);
    canvas.shadow(Path().box(5, 5, w - 10, h - 12, 24), rgb(0x04101c, 0.5f), 3, {0, 2});
    canvas.fill(Path().box(5, 5, w - 10, h - 12, 24), {white, rgb(0xdfe2ea), {0, 0}, {0, h}});
    canvas.fill(Path().box(8, 8, w - 16, h - 18, 21).stroke(4), rgb(0xffffff, 0.9f));
    canvas.fill(Path().box(4, 4, w - 8, h - 10, 25).stroke(2), rgb(0x4a5568, 0.7f));
}

// line COLOUR: a thin line that glows and fades out to both sides
void line(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    canvas.fill(Path().box(0, 0, w, h), {clear(color, 0.5f), clear(color, 0), {w / 2, h / 2}, w / 2});
    canvas.fadeEdges(0, h * 0.5f, 0, h * 0.5f);
    canvas.fill(Path().moveTo(0, h / 2).lineTo(w, h / 2).stroke(5, 0.5f), lighter(color, 0.55f));
    canvas.fadeEdges(w * 0.12f, 0, w * 0.12f, 0);
}

// shade left | right | top | bottom ALPHA%: the night falls in from that side
void shade(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const std::string_view side = order.word(0);
    const Color night = rgb(0x0b1a33, float(order.number(1)) / 100);
    const Vec2 from = side == "right" ? Vec2{w, 0} : side == "bottom" ? Vec2{0, h} : Vec2{},
               to = side == "left" ? Vec2{w, 0} : side == "top" ? Vec2{0, h} : Vec2{};
    canvas.fill(Path().box(0, 0, w, h), {night, clear(night, 0), from, to});
    if (side == "left" || side == "right") canvas.fadeEdges(0, h * 0.25f, 0, 0);
}

// icon SYMBOL [COLOUR] [heap_2 | heap_3]: one, a few or a whole heap, without a ground, but each with a dark edge that parts
// it from whatever lies behind
void icon(Canvas& canvas, const Order& order) {
    struct Piece { float x, y, size; };
    static constexpr Piece single[] = {{0.5f, 0.5f, 0.88f}},
                           few[] = {{0.3f, 0.34f, 0.52f}, {0.7f, 0.34f, 0.52f}, {0.5f, 0.62f, 0.58f}},
                           heap[] = {{0.5f, 0.22f, 0.4f}, {0.33f, 0.45f, 0.42f}, {0.67f, 0.45f, 0.42f},
                                     {0.2f, 0.7f, 0.44f}, {0.8f, 0.7f, 0.44f}, {0.5f, 0.72f, 0.46f}};
    const std::span<const Piece> pieces = order.has("heap_3") ? std::span<const Piece>(heap)
                                          : order.has("heap_2") ? std::span<const Piece>(few) : single;
    const auto [w, h] = Size(canvas);
    const float side = std::min(w, h);
    const std::string_view color = order.word(1);
    for (const Piece& piece : pieces) {
        const float size = side * piece.size;
        Canvas art(canvas.width, canvas.height);
        drawIcon(art, order.word(0), w / 2 + (piece.x - 0.5f) * side, h / 2 + (piece.y - 0.5f) * side, size,
                 color.empty() || color.starts_with("heap") ? white : colorNamed(color));
        Mask edge = art.cover();
        edge.blur(std::max(2.f, size * 0.05f));
        edge.strengthen(2.6f);
        canvas.fill(edge, rgb(0x0a1526, 0.5f));
        canvas.draw(art);
    }
}

// tile [COLOUR] [SYMBOL]: an item's place
void tile(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    const float r = std::min(w, h) * 0.13f;
    canvas.shadow(Path().box(6, 6, w - 12, h - 12, r), rgb(0x04101c, 0.45f), 3, {0, 1.5f});
    const bool paper = order.word(0) == "ivory";  // carries dark texts
    canvas.fill(Path().box(5, 4, w - 10, h - 10, r),
                {lighter(color, paper ? 0.7f : 0.3f), paper ? rgb(0xeadfc4) : darker(color, 0.25f), {0, 0}, {0, h}});
    canvas.fill(Path().box(5, 4, w - 10, h - 10, r),
                {rgb(0xffffff, 0.35f), rgb(0xffffff, 0), {w / 2, h * 0.45f}, w * 0.55f});
    rim(canvas, 5, 4, w - 10, h - 10, r, 3, paleGold, clear(gold, 0.7f));
    symbol(canvas, order, w / 2, h * 0.48f, std::min(w, h) * 0.62f, white);
}

// frame COLOUR [thin|glow]: only a rim; the picture inside stays to be seen. It covers the rim of a tile below; a thin one
// goes around pictures without a rim.
void frame(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    const float side = std::min(w, h);
    Path edge = Path().box(6.5f, 5.5f, w - 13, h - 13, side * 0.13f - 1.5f).stroke(std::max(6.f, side * 0.036f));
    if (order.has("thin")) edge = Path().box(4, 4, w - 8, h - 8, side * 0.1f).stroke(side * 0.03f);
    if (order.has("glow")) {
        // A glow needs room around: the frame of a chosen card lies 35 units inside it.
        const float m = side * 0.105f, line = std::max(3.f, side * 0.03f);
        const Path body = Path().box(m, m, w - 2 * m, h - 2 * m, side * 0.1f);
        canvas.shadow(body.stroke(line * 2.2f), clear(lighter(color, 0.2f), 0.95f), m * 0.6f);
        edge = body.stroke(line);
    }
    canvas.fill(edge, {lighter(color, 0.55f), darker(color, 0.1f), {0, 0}, {w * 0.6f, h}});
}

// card: the ground of a character card; with "shade" the dark foot that its texts stand on, with "glow" a class's rim
void card(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Path body = Path().box(4, 4, w - 8, h - 8, 20);
    if (order.has("shade")) {
        canvas.fill(body, {rgb(0x0d1c38, 0), rgb(0x0d1c38, 0.95f), {0, h * 0.5f}, {0, h * 0.72f}});
    } else if (order.has("glow")) {
        const Color color = colorNamed(order.word(0));
        canvas.fill(body, {clear(color, 0), clear(color, 0.22f), {w / 2, h * 0.45f}, h * 0.62f});
        canvas.fill(Path().box(6, 6, w - 12, h - 12, 18).stroke(6), {lighter(color, 0.6f), color, {0, 0}, {w, h}});
        canvas.fill(Path().box(11, 11, w - 22, h - 22, 14).stroke(1.6f), clear(white, 0.75f));
    } else {
        canvas.fill(body, {rgb(0x7fc2cf), rgb(0x1c4a63), {0, 0}, {0, h}});
        const Mask inside = canvas.mask(body);
        canvas.clip = &inside;
        for (int i = 0; i < 12; ++i)
            canvas.fill(Path().add(Path().draw("M0 0L-34 -520L34 -520Z"), move(w / 2, h * 0.36f) * turn(30.f * i)),
                        rgb(0xffffff, 0.13f));
        canvas.clip = nullptr;
    }
}

// fill COLOUR ALPHA%: one colour all over, also for what is tinted or stretched
void fill(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().box(0, 0, w, h), clear(colorNamed(order.word(0)), float(order.number(1)) / 100));
}

// bar COLOUR ["LETTERS"]: a progress bar, or a prize's with its place at the left end
void bar(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    canvas.fill(Path().box(0, 0, w, h, h / 2), {lighter(color, 0.25f), darker(color, 0.2f), {0, 0}, {0, h}});
    canvas.fill(Path().box(h * 0.1f, h * 0.1f, w - h * 0.2f, h * 0.8f, h * 0.4f),
                {rgb(0xffffff, 0.36f), rgb(0xffffff, 0), {0, h * 0.1f}, {0, h * 0.55f}});
    rim(canvas, 0, 0, w, h, h / 2, 1.6f, clear(white, 0.5f), clear(ink, 0.4f));
    if (!order.caption.empty()) caption(canvas, order, {h * 0.35f, 0, h * 0.9f, h * 0.94f}, h * 0.74f);
}

// text COLOUR [fit | large] "LETTERS": big lettering with a gradient, such as ranks and digits
void text(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    Lettering style{order.has("serif") ? Lettering::Serif : Lettering::Sans, order.language,
                    clear(darker(color, 0.88f), 0.9f), std::max(2.f, h * 0.06f), 0};
    const float size = h * (order.has("fit") ? 0.66f : order.has("large") ? 1 : 0.74f);
    write(canvas, order.caption, {w * 0.03f, -h * 0.02f, w * 0.94f, h}, size,
          {lighter(color, 0.72f), color, {0, h * 0.2f}, {0, h * 0.85f}}, style);
}

// badge COLOUR "LETTERS": letters on a small shield
void badge(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    button(canvas, 2, 2, w - 4, h - 5, h * 0.28f, colorNamed(order.word(0)));
    caption(canvas, order, {w * 0.08f, 0, w * 0.84f, h * 0.94f}, h * 0.58f);
}

// grade LETTER [plain]: the steps g to ss, each in its own colour; a 1 behind the letter is the half step above it
void grade(Canvas& canvas, const Order& order) {
    static constexpr struct { std::string_view letter, color; } steps[] = {
        {"g", "grey"}, {"f", "brown"}, {"e", "teal"}, {"d", "green"}, {"c", "blue"},
        {"b", "purple"}, {"a", "red"}, {"s", "orange"}, {"ss", "gold"}};
    const auto [w, h] = Size(canvas);
    std::string_view letter = order.word(0);
    const bool plus = letter.ends_with('1');
    if (plus) letter.remove_suffix(1);
    Color color = rgb(0x808080);
    for (const auto& step : steps)
        if (step.letter == letter) color = colorNamed(step.color);
    std::string label(letter);
    for (char& c : label) c = char(c - 'a' + 'A');
    if (plus) label += '+';
    if (!order.has("plain")) button(canvas, 2, 2, w - 4, h - 5, h * 0.3f, color);
    const bool plain = order.has("plain");   // without a shield, but with an edge that shows on any ground
    const Lettering style{Lettering::Sans, {}, plain ? darker(color, 0.12f) : clear(darker(color, 0.8f), 0.9f),
                          h * (plain ? 0.11f : 0.07f), 0};
    write(canvas, label, {w * 0.06f, -h * 0.03f, w * 0.88f, h}, h * (plain ? 0.74f : 0.66f),
          {white, plain ? lighter(color, 0.8f) : paleGold, {0, h * 0.25f}, {0, h * 0.8f}}, style);
}

// stars N: up to six gold stars; from seven on they turn red one after another
void stars(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const int number = std::clamp(order.number(0), 1, 12), count = std::min(number, 6), red = std::max(0, number - 6);
    const float step = w / 6.3f, r = std::min(step * 0.62f, h * 0.46f);
    for (int i = 0; i < count; ++i) {
        const float x = step * 0.62f + step * float(i), y = h / 2;
        const Color color = i < red ? rgb(0xf0476a) : rgb(0xf7b92e);
        canvas.fill(Path().star(5, x, y, r * 1.1f, r * 0.55f).add(Path().star(5, x, y, r * 1.1f, r * 0.55f).stroke(2)),
                    rgb(0x3a2208, 0.85f));
        canvas.fill(Path().star(5, x, y, r * 0.98f, r * 0.46f),
                    {lighter(color, 0.65f), color, {0, y - r}, {0, y + r * 0.7f}});
    }
}

// bigstar N: one large star with its number
void bigstar(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const int number = order.number(0);
    const Color color = number > 6 ? rgb(0xe8476a) : rgb(0xf2ae28);
    const Path star = Path().star(5, w / 2, h * 0.53f, h * 0.46f, h * 0.22f);
    canvas.shadow(star, clear(lighter(color, 0.3f), 0.8f), h * 0.05f);
    canvas.fill(star.stroke(h * 0.06f), darker(color, 0.5f));
    canvas.fill(star, {lighter(color, 0.6f), color, {0, h * 0.1f}, {0, h * 0.85f}});
    Lettering style{Lettering::Sans, {}, rgb(0x4a2408, 0.9f), 5, 0};
    write(canvas, std::to_string(number), {0, h * 0.06f, w, h * 0.96f}, h * 0.34f, white, style);
}

// flag REGION [off] [all]: a round flag
void flag(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const float r = std::min(w, h) * 0.45f;
    const bool off = order.has("off");
    canvas.shadow(Path().circle(w / 2, h / 2, r), rgb(0x04101c, 0.5f), 3, {0, 2});
    if (order.word(0) == "all") {
        canvas.fill(Path().circle(w / 2, h / 2, r), {lighter(green, 0.25f), green, {0, 0}, {0, h}});
        drawIcon(canvas, "globe", w / 2, h / 2, r * 1.45f, white);
    } else {
        const Mask inside = canvas.mask(Path().circle(w / 2, h / 2, r));
        canvas.clip = &inside;
        drawIcon(canvas, "flag_" + std::string(order.word(0)), w / 2, h / 2, r * 2.02f, white);
        canvas.fill(Path().circle(w / 2, h / 2, r), {rgb(0xffffff, 0.22f), rgb(0x000000, 0.16f), {0, 0}, {0, h}});
        canvas.clip = nullptr;
    }
    if (off) canvas.fill(Path().circle(w / 2, h / 2, r), rgb(0x18222f, 0.62f));
    canvas.fill(Path().circle(w / 2, h / 2, r - 1).stroke(std::max(2.f, r * 0.09f)),
                {off ? rgb(0x9aa2ae) : paleGold, off ? rgb(0x59616e) : darker(gold, 0.2f), {0, 0}, {0, h}});
}

// logo: the title
void logo(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().ellipse(w / 2, h / 2, w * 0.5f, h * 0.5f),
                {rgb(0x06121f, 0.6f), rgb(0x06121f, 0), {w / 2, h / 2}, w * 0.5f});
    canvas.fadeEdges(0, h * 0.3f, 0, h * 0.3f);
    const Rect line{w * 0.04f, h * 0.02f, w * 0.92f, h * 0.78f};
    Lettering glow{Lettering::Serif, {}, rgb(0x0f3a2e), 13, 0}, edge{Lettering::Serif, {}, rgb(0xfff1c4), 5, 0};
    write(canvas, order.caption, {line.x, line.y + 7, line.width, line.height}, h * 0.62f, rgb(0x0f3a2e), glow);
    write(canvas, order.caption, line, h * 0.62f, {rgb(0xffe9a6), rgb(0xc47f1d), {0, h * 0.2f}, {0, h * 0.62f}}, edge);
    // A ribbon of turf under it, with a horseshoe in the middle
    for (const float side : {-1.f, 1.f}) {
        Path leaf;
        leaf.moveTo(w / 2 + side * 62, h * 0.83f).quadTo(w / 2 + side * 210, h * 0.77f, w / 2 + side * 370, h * 0.83f);
        leaf.quadTo(w / 2 + side * 210, h * 0.86f, w / 2 + side * 62, h * 0.845f).close();
        canvas.fill(leaf, {paleGold, clear(gold, 0.6f), {w / 2, 0}, {w / 2 + side * 370, 0}});
    }
    mark(canvas, w / 2, h * 0.84f, 40);
}

// ring N: a ripple of five steps
void ring(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const float step = float(std::clamp(order.number(0), 1, 5)), r = w * (0.05f + 0.08f * step);
    canvas.fill(Path().circle(w / 2, h / 2, r).stroke(w * 0.03f / std::sqrt(step)), rgb(0xffffff, 1.1f - 0.2f * step));
    for (int i = 0; i < 8; ++i) {
        const Vec2 at = turn(45.f * i + 22)({0, -r * 1.12f});
        canvas.fill(Path().star(4, w / 2 + at.x, h / 2 + at.y, w * 0.03f, w * 0.009f),
                    clear(paleGold, 1.1f - 0.2f * step));
    }
}

// spinner N: six hoofprints that light up in turn
void spinner(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const int prints = order.has("four") ? 4 : 6;   // as many as the game shows frames
    for (int i = 0; i < prints; ++i) {
        const int age = (order.number(0) - 1 - i + 12) % prints;
        const Map before = canvas.to;
        canvas.to = before * move(w / 2, h / 2) * turn(360.f / float(prints) * float(i)) * move(0, -h * 0.33f) *
                    zoom(h * 0.0058f);
        canvas.fill(Path().draw("M-10 17C-25 -2 -16 -19 0 -19C16 -19 25 -2 10 17").stroke(13, 10),
                    rgb(0x0a1526, 0.45f));
        canvas.fill(Path().draw("M-10 17C-25 -2 -16 -19 0 -19C16 -19 25 -2 10 17").stroke(8, 6),
                    clear(age == 0 ? white : gold, 1 - 0.15f * float(age)));
        canvas.to = before;
    }
}

// mood FACE | ground | level COLOUR | fire N: the parts of the condition gauge
void mood(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const std::string_view part = order.word(0);
    const Path disc = Path().circle(w / 2, h / 2, w * 0.42f);
    if (part == "ground") {
        canvas.shadow(disc, rgb(0x04101c, 0.5f), 4, {0, 2});
        canvas.fill(disc, {rgb(0xdbe3ec), rgb(0xa9b6c6), {0, 0}, {0, h}});
        canvas.fill(disc.stroke(6), {paleGold, gold, {0, 0}, {0, h}});
    } else if (part == "level") {
        const Color color = colorNamed(order.word(1));
        canvas.fill(Path().circle(w / 2, h / 2, w * 0.4f), {lighter(color, 0.35f), color, {0, 0}, {0, h}});
    } else if (part.starts_with("f") && order.number(0) > 0) {
        const float size = h * (0.6f + 0.07f * float(order.number(0)));
        canvas.fill(Path().circle(w / 2, h / 2, w / 2),
                    {rgb(0xffb347, 0.25f + 0.1f * float(order.number(0))), rgb(0xff5a2c, 0), {w / 2, h / 2}, w / 2});
        drawIcon(canvas, "fire", w / 2, h / 2, size, white);
    } else {  // a face
        const Color dark = rgb(0x26324a);
        canvas.to = zoom(w / 100, h / 100);
        const auto stroke = [&](std::string_view art, float width) { canvas.fill(Path().draw(art).stroke(width), dark); };
        if (part == "happy") stroke("M28 44Q36 32 44 44M56 44Q64 32 72 44", 5);
        else canvas.fill(Path().ellipse(36, 43, 4.5f, 6.5f).ellipse(64, 43, 4.5f, 6.5f), dark);
        if (part == "sad") stroke("M26 36L41 30M74 36L59 30", 3.5f);
        if (part == "0") stroke("M26 30L42 36M74 30L58 36", 3.5f);
        constexpr struct { std::string_view name, mouth; } mouths[] = {
            {"happy", "M30 56Q50 82 70 56Z"},
            {"normal", "M34 60Q50 72 66 60"},
            {"ok", "M36 64L64 64"},
            {"sad", "M35 68Q50 57 65 68"},
            {"0", "M33 70Q41 60 50 68Q59 60 67 70"}};
        for (const auto& mouth : mouths) {
            if (mouth.name != part) continue;
            const Path path = Path().draw(mouth.mouth);
            canvas.fill(part == "happy" ? path : path.stroke(4.5f), part == "happy" ? rgb(0xb8434a) : dark);
        }
    }
}

// flame N: eight frames of a burning fire
void flame(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const float phase = 0.7854f * float(order.number(0));
    canvas.to = move(w / 2, h * 0.94f) *
                Map{1 + 0.05f * std::sin(phase * 2), 0, 0.12f * std::sin(phase), 1 + 0.08f * std::cos(phase), 0, 0} *
                move(-w / 2, -h * 0.94f);
    drawIcon(canvas, "fire", w / 2, h * 0.53f, h * 0.84f, white);
}

// course DIRECTION: the way round the track
void course(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const std::string_view way = order.word(0);
    if (way.starts_with("cc")) canvas.to = move(w, 0) * zoom(-1, 1);  // counterclockwise
    canvas.to = canvas.to * zoom(w / 100, h / 60);
    const bool straight = way.ends_with("straight");
    const auto stroke = [&](std::string_view art, float width, Color color) {
        canvas.fill(Path().draw(art).stroke(width), color);
    };
    const std::string_view oval = "M30 46L70 46Q90 46 90 30Q90 14 70 14L30 14Q10 14 10 30Q10 46 30 46";
    if (straight) {   // only the near side is run, in the way round the whole track
        stroke(oval, 9, rgb(0x0a1526, 0.35f));
        stroke(oval, 5, rgb(0x9fb8ac));
        stroke("M22 46L94 46", 13, rgb(0x0a1526, 0.6f));
        stroke("M22 46L94 46", 8, rgb(0x5fc08a));
        canvas.fill(Path().draw("M26 33L6 46L26 59Z"), gold);
        return;
    }
    const std::string_view track = "M30 46L70 46Q90 46 90 30Q90 14 70 14L30 14Q10 14 10 30Q10 40 18 44";
    stroke(track, 13, rgb(0x0a1526, 0.6f));
    stroke(track, 8, rgb(0x5fc08a));
    stroke(track, 1.6f, rgb(0xffffff, 0.8f));
    canvas.fill(Path().draw("M44 1L64 14L44 27Z"), gold);
}

// switch on|off active|passive
void toggle(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const bool active = order.has("active");
    button(canvas, 5, 4, w - 10, h - 12, 16,
           active ? (order.has("on") ? colorNamed("green") : colorNamed("red")) : rgb(0x4a5363));
    caption(canvas, order, {8, 0, w - 16, h - 6}, h * 0.4f, active ? white : rgb(0xa9b2c0));
}

// stamp COLOUR "TEXT": printed aslant
void stamp(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    const float line = std::max(3.f, h * 0.05f);
    canvas.fill(Path().box(line, line, w - 2 * line, h - 2 * line, h * 0.2f), clear(white, 0.88f));
    canvas.fill(Path().box(line, line, w - 2 * line, h - 2 * line, h * 0.2f).stroke(line), color);
    canvas.fill(Path().box(line * 2.4f, line * 2.4f, w - 4.8f * line, h - 4.8f * line, h * 0.14f).stroke(line * 0.35f),
                color);
    Lettering style;
    style.language = order.language;
    write(canvas, order.caption, {w * 0.09f, 0, w * 0.82f, h * 0.97f}, h * 0.46f, color, style);
}

// label SYMBOL "TEXT": a heading with room for controls below it
void label(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().box(2, 2, w - 4, h - 4, 18), {clear(navy, 0.92f), clear(ink, 0.92f), {0, 0}, {0, h}});
    rim(canvas, 2, 2, w - 4, h - 4, 18, 2.2f, paleGold, clear(gold, 0.5f));
    drawIcon(canvas, order.word(0), 40, 35, 42, paleGold);
    caption(canvas, order, {70, 4, w - 90, 60}, 34);
}

// namecard: where a new name is written, beside the one who will bear it
void namecard(Canvas& canvas, const Order& order) {
    sheet(canvas, order);
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().box(70, 60, w - 140, 330, 26), {rgb(0x8fd0e6), rgb(0x4f9e6a), {0, 60}, {0, 390}});
    const Mask inside = canvas.mask(Path().box(70, 60, w - 140, 330, 26));
    Canvas people(canvas.width, canvas.height);
    constexpr struct { float x; int number; } group[] = {{300, 21}, {862, 33}, {581, 15}};
    for (const auto& one : group) {
        people.to = move(one.x, one.number == 15 ? 222.f : 250.f) * zoom(one.number == 15 ? 1.f : 0.85f);
        drawGirl(people, one.number);
    }
    canvas.draw(people, &inside);
    canvas.fill(Path().box(70, 60, w - 140, 330, 26).stroke(4), gold);
    const Path field = Path().box(218, 455, 546, 74, 6);             // closely around the game's own black one
    canvas.fill(field, rgb(0x000000));
    canvas.fill(field.stroke(3), gold);
    canvas.fill(Path().box(70, 640, w - 140, 3, 1), gold);
}

// podium 5 | 3: what lies over the portraits of the best five owners or the pictures of the best three Lumars: a plate for
// the title and the name of each, with a medal
void podium(Canvas& canvas, const Order& order) {
    struct Plate { float x, y, w, h, medalX, medalY; };
    constexpr Plate owners[] = {{463, 282, 298, 98, 724, 331}, {67, 282, 298, 98, 328, 331}, {867, 282, 298, 98, 1128, 331},
                                {249, 652, 298, 98, 510, 701}, {624, 652, 298, 98, 885, 701}};
    constexpr Plate lumars[] = {{829, 708, 284, 86, 971, 690}, {429, 746, 284, 86, 571, 728}, {1231, 746, 284, 86, 1373, 728}};
    const bool five = order.number(0) == 5;
    for (int i = 0; i < (five ? 5 : 3); ++i) {
        const Plate& p = five ? owners[i] : lumars[i];
        const Path plate = Path().box(p.x, p.y, p.w, p.h, 18);
        canvas.shadow(plate, rgb(0x04101c, 0.5f), 5, {0, 3});
        canvas.fill(plate, {lighter(green, 0.08f), darker(green, 0.45f), {0, p.y}, {0, p.y + p.h}});
        canvas.fill(plate.stroke(3), gold);
        const Color metal = colorNamed(i == 0 ? "gold" : i == 1 ? "silver" : i == 2 ? "bronze" : "teal");
        canvas.fill(Path().star(12, p.medalX, p.medalY, 34, 29),
                    {lighter(metal, 0.35f), darker(metal, 0.25f), {0, p.medalY - 34}, {0, p.medalY + 34}});
        write(canvas, std::to_string(i + 1), {p.medalX - 26, p.medalY - 27, 52, 52}, 36, white,
              {Lettering::Sans, {}, rgb(0x3a2410, 0.75f), 4, 0});
    }
}

// shine COLOUR: rays and sparks around something rare
void shine(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const Color color = colorNamed(order.word(0));
    const float r = std::min(w, h) / 2;
    canvas.fill(Path().circle(w / 2, h / 2, r),
                {clear(lighter(color, 0.5f), 0.75f), clear(color, 0), {w / 2, h / 2}, r});
    for (int i = 0; i < 16; ++i) {
        const Map at = move(w / 2, h / 2) * turn(22.5f * float(i)) * zoom(r / 500);
        canvas.fill(Path().add(Path().draw("M0 0L-30 -480L30 -480Z"), at),
                    {clear(white, 0.3f), clear(white, 0), {w / 2, h / 2}, r * 0.96f});
        const Vec2 spark = at({0, -180 - 250 * chance(i, 1)});
        canvas.fill(Path().star(4, spark.x, spark.y, r * 0.06f, r * 0.015f), clear(white, 0.9f));
    }
}

// rank N [wide]: a place in an order; the first three shine in their metals. Wide ones have a line to both sides.
void rank(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    const int number = order.number(0);
    const Color color = colorNamed(number == 1 ? "gold" : number == 2 ? "silver" : number == 3 ? "bronze" : "teal");
    const float r = h * 0.46f, x = w / 2;
    if (order.has("wide")) {
        for (const float side : {-1.f, 1.f}) {
            const float from = x + side * r * 1.25f, to = x + side * w * 0.47f;
            canvas.fill(Path().moveTo(from, h / 2).lineTo(to, h / 2).stroke(h * 0.09f, 1),
                        {color, clear(color, 0.25f), {from, 0}, {to, 0}});
            canvas.fill(Path().star(4, from + side * h * 0.2f, h / 2, h * 0.15f, h * 0.06f), darker(color, 0.15f));
        }
    }
    button(canvas, x - r, h / 2 - r, 2 * r, 2 * r, r, color);
    Lettering style{Lettering::Sans, {}, rgb(0x0a1526, 0.65f), 3, 0};
    write(canvas, std::to_string(number), {x - r, 0, 2 * r, h * 0.96f}, h * 0.52f, white, style);
}

// runner N: the number on a runner's cloth; the game tints it, so it is mostly white
void runner(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().box(6, 6, w - 12, h - 12, 22), {white, rgb(0xe6e9ef), {0, 0}, {0, h}});
    canvas.fill(Path().box(9, 9, w - 18, h - 18, 19).stroke(6), rgb(0x4a5568));
    write(canvas, std::to_string(order.number(0)), {14, 0, w - 28, h * 0.96f}, h * 0.58f, rgb(0x1a2436));
}

// digits "N": plain digits on nothing, for the characters' race numbers
void digits(Canvas& canvas, const Order& order) {
    const auto [w, h] = Size(canvas);
    write(canvas, order.caption, {14, 0, w - 28, h * 0.96f}, h * 0.8f, white);
}

// applied: laid over the card of a character who is entered in a race
void applied(Canvas& canvas, const Order&) {
    const auto [w, h] = Size(canvas);
    canvas.fill(Path().box(2, 2, w - 4, h - 4, 9), rgb(0x0a1526, 0.5f));
    canvas.to = move(w / 2, h * 0.4f) * zoom(1, 0.536f);  // the card is 224 x 418
    canvas.fill(Path().circle(0, 0, 40), {lighter(green, 0.25f), green, {0, -40}, {0, 40}});
    canvas.fill(Path().circle(0, 0, 40).stroke(4), gold);
    drawIcon(canvas, "flag", 2, 0, 48, white);
}

}  // namespace

std::vector<std::string_view> pieces(std::string_view caption, char mark) {
    std::vector<std::string_view> result;
    while (!caption.empty()) {
        result.push_back(caption.substr(0, caption.find(mark)));
        caption.remove_prefix(std::min(result.back().size() + 1, caption.size()));
    }
    return result;
}

void drawShield(Canvas& canvas, std::string_view letters, Rect place) {
    static constexpr struct { std::string_view letters, color; } colors[] = {
        {"INT", "purple"}, {"G1", "blue"}, {"G2", "red"}, {"G3", "green"}, {"1", "yellow"}, {"2", "silver"},
        {"3", "bronze"}};
    Color color = colorNamed("grey");
    for (const auto& entry : colors)
        if (entry.letters == letters) color = colorNamed(entry.color);
    button(canvas, place.x, place.y, place.width, place.height, place.height * 0.3f, color);
    write(canvas, letters, {place.x + 6, place.y, place.width - 12, place.height * 0.94f}, place.height * 0.62f, white,
          {Lettering::Sans, {}, rgb(0x0a1526, 0.6f), 3, 0});
}

Look findWidget(std::string_view name) {
    static constexpr struct { std::string_view name; Look look; } looks[] = {
        {"pill", pill},     {"round", round},     {"sheet", sheet},     {"panel", panel},       {"plate", plate},
        {"band", band},     {"tab", tab},         {"icon", icon},       {"tile", tile},         {"frame", frame},
        {"card", card},     {"fill", fill},       {"bar", bar},         {"text", text},         {"badge", badge},
        {"grade", grade},   {"stars", stars},     {"bigstar", bigstar}, {"flag", flag},         {"logo", logo},
        {"ring", ring},     {"spinner", spinner}, {"mood", mood},       {"flame", flame},       {"course", course},
        {"switch", toggle}, {"stamp", stamp},     {"label", label},     {"namecard", namecard}, {"podium", podium},
        {"shine", shine},   {"rank", rank},       {"runner", runner},   {"digits", digits},     {"applied", applied},
        {"node", node},     {"board", board},     {"grid", grid},       {"table", table},       {"shade", shade},
        {"swatch", swatch}, {"line", line},       {"form", form},       {"slots", slots},       {"watermark", watermark},
        {"slice", slice},   {"tail", tail},       {"day", day},         {"pile", pile},         {"mark", markAlone},
        {"timer", timer}};
    for (const auto& entry : looks)
        if (entry.name == name) return entry.look;
    return nullptr;
}

}  // namespace engine::paint
