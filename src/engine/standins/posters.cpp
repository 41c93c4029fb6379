// Illustrated stand-ins: places and characters behind a caption. Buttons of menus, banners and title cards.
#include "engine/standins/looks.h"

#include <algorithm>
#include <cmath>

namespace engine::paint {
namespace {

// Draws a place so that it covers the canvas, with the part that matters in its middle.
void cover(Canvas& canvas, std::string_view place, float closer) {
    // Points in the 1920 by 1080 space of the places that should end up in the middle of the
    // canvas. A place that is not listed keeps the default below.
    constexpr struct { std::string_view name; float x, y; } centres[] = {
        {"stable", 960, 430}, {"hall", 960, 470}, {"gym", 900, 720}, {"workshop", 960, 540}, {"shop", 960, 420},
        {"stage", 960, 560}, {"redstage", 960, 560}, {"bluestage", 960, 560}, {"calm", 960, 540}};
    Vec2 middle{1100, 570};   // a landscape's stand and rail
    for (const auto& centre : centres)
        if (centre.name == place) middle = {centre.x, centre.y};
    // The larger of the two ratios fills both directions: a 960 by 300 canvas gives 0.5 and 0.28,
    // so 0.5 is taken and the surplus height is cut. A closer below 1 would leave the picture too
    // small to cover, and the bounds of the clamp below would cross.
    const float w = float(canvas.width), h = float(canvas.height), scale = std::max(w / 1920, h / 1080) * closer;
    // Shifts the middle to the canvas's centre, but never so far that an edge of the picture
    // shows. At 960 by 300 the hall gets y = 150 - 235 = -85, within -240 to 0, while the gym's x
    // of 480 - 450 = 30 is held at 0.
    const float x = std::clamp(w / 2 - middle.x * scale, w - 1920 * scale, 0.f),
                y = std::clamp(h / 2 - middle.y * scale, h - 1080 * scale, 0.f);
    // The map is replaced, not extended, so the place is laid out in plain canvas pixels; the
    // caller gets its own map back afterwards.
    const Map before = canvas.to;
    canvas.to = move(x, y) * zoom(scale);
    drawPlace(canvas, place);
    canvas.to = before;
}

// The characters that the words name ("girl12"), side by side between two x, drawn on nothing.
Canvas people(int width, int height, const Order& order, float left, float right, float scale, float eyes) {
    Canvas art(width, height);
    // Numbers keep the order of the words. A word with no digits after "girl" counts as 0, and the
    // copy into a string gives atoi the terminator that a view lacks.
    std::vector<int> numbers;
    for (const std::string_view word : order.words)
        if (word.starts_with("girl"))
            numbers.push_back(std::atoi(std::string(word.substr(4)).c_str()));
    // Without any girl this is 0, but then the loop that divides by it does not run and the canvas
    // comes back empty.
    const float count = float(numbers.size());
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        // The middle one stands in front, so she comes last.
        const std::size_t place = numbers.size() == 3 ? (i == 2 ? 1 : i * 2) : i;
        const bool front = numbers.size() == 3 && i == 2;
        const float x = left + (right - left) * (float(place) + 0.5f) / count;
        // The front one is set a little lower. Whoever stands in the left half of the canvas is
        // mirrored; the canvas's middle decides, not that of the range from left to right.
        art.to = move(x, eyes + (front ? scale * 22 : 0)) * zoom(x < float(width) / 2 ? -scale : scale, scale);
        drawGirl(art, numbers[i]);
    }
    art.to = {};
    return art;
}

// Tries each word after the place as an icon and draws just the first that drawIcon accepts, so
// words such as "girl3" can stand anywhere among them. If none fits, nothing is drawn.
void symbol(Canvas& canvas, const Order& order, float x, float y, float size) {
    for (std::size_t i = 1; i < order.words.size(); ++i) {
        Canvas art(canvas.width, canvas.height);
        if (!drawIcon(art, order.words[i], x, y, size, paleGold)) continue;
        // The icon's own shape, blurred and strengthened, becomes a dark halo. It has to be filled
        // before the icon is laid on top.
        Mask edge = art.cover();
        edge.blur(std::max(2.f, size * 0.06f));
        edge.strengthen(2.4f);
        canvas.fill(edge, rgb(0x0a1526, 0.55f));
        return canvas.draw(art);
    }
}

// poster PLACE [girlN..] [SYMBOL] [aside] [bare] ["CAPTION"]: a button that shows where it leads. Flat ones carry the
// caption at the left, in lines between its '|', others at the foot; "aside" keeps people to the left and the right dark,
// where the game lays a caption; a bare one lies in another picture's frame.
void poster(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height), m = std::clamp(std::min(w, h) * 0.03f, 4.f, 8.f);
    const float r = std::min(std::min(w, h) * 0.16f, 34.f);
    // Decides the whole layout: 400 by 100 is flat, since 100 < 144, but 400 by 200 is not.
    const bool flat = h < w * 0.36f;
    const Path body = Path().box(m, m * 0.7f, w - 2 * m, h - 2 * m, r);
    canvas.shadow(body, rgb(0x04101c, 0.6f), m * 0.8f, {0, m * 0.35f});
    const Mask inside = canvas.mask(body);
    Canvas art(canvas.width, canvas.height);
    cover(art, order.word(0), flat ? 1.f : 1.25f);
    const bool text = !order.caption.empty();
    // Width kept for the people at the right of a flat button, at most half of it. At 400 by 100
    // one girl takes 85 and three take 195; four would take 250 and get 200.
    const float crowd = std::min(w * 0.5f, h * (0.3f + 0.55f * float(std::count_if(
        order.words.begin(), order.words.end(), [](std::string_view word) { return word.starts_with("girl"); }))));
    if (flat) art.draw(people(canvas.width, canvas.height, order, w * 0.98f - crowd, w * 0.98f, h / 235, h * 0.56f));
    else art.draw(people(canvas.width, canvas.height, order, w * 0.06f, w * (order.has("aside") ? 0.52f : 0.94f),
                         h / (text ? 430 : 380), h * 0.42f));
    const Color night = rgb(0x0d1c38);
    const float size = flat ? std::min(h * 0.4f, 64.f) : std::clamp(h * 0.165f, 26.f, 58.f);
    // The shading goes over place and people but under symbol and caption, so those two keep their
    // full brightness.
    if (text && flat)
        art.fill(Path().box(0, 0, w, h), {clear(night, 0.92f), clear(night, 0), {w * 0.25f, 0}, {w - crowd * 0.7f, 0}});
    else if (text)
        art.fill(Path().box(0, h * 0.4f, w, h * 0.6f),
                 {clear(night, 0), clear(night, 0.94f), {0, h * 0.48f}, {0, h * 0.86f}});
    else if (order.has("aside"))
        art.fill(Path().box(0, 0, w, h), {clear(night, 0), clear(night, 0.88f), {w * 0.42f, 0}, {w * 0.72f, 0}});
    if (flat) symbol(art, order, h * 0.56f, h * 0.48f, h * 0.62f);
    else if (order.value("girl")) symbol(art, order, w * 0.86f, h * 0.24f, h * 0.3f);   // beside her
    else symbol(art, order, w / 2, h * (text ? 0.4f : 0.5f), std::min(w, h) * 0.5f);
    Lettering style{Lettering::Sans, order.language, rgb(0x0a1526, 0.75f), std::max(2.5f, size * 0.1f), flat ? -1 : 0};
    // Any word after the place that names no girl counts as a mark and moves a flat caption from
    // 0.32 to 0.98 of the height, clear of the symbol.
    const bool marked = std::any_of(order.words.begin() + 1, order.words.end(),
                                    [](std::string_view word) { return !word.starts_with("girl"); });
    const Rect line = flat ? Rect{h * (marked ? 0.98f : 0.32f), 0, w - crowd - h * (marked ? 1.16f : 0.62f), h * 0.95f}
                           : Rect{w * 0.05f, h - m - size * 1.62f, w * 0.9f, size * 1.5f};
    const std::vector<std::string_view> texts = pieces(order.caption);
    float letters = size;                                     // one size for all lines
    // Each line is measured at full size and the tightest one sets the size for all: 250 wide at
    // size 40 in a room of 199 gives 31.8. Letters never grow beyond size, and the 1 guards the
    // division for an empty line.
    for (const std::string_view text : texts)
        letters = std::min(letters, size * line.width / std::max(widthOf(text, size, order.language), 1.f));
    for (std::size_t i = 0; i < texts.size(); ++i) {
        // Spreads the lines evenly around the middle of the box: two lines at size 40 go 23 up and
        // 23 down.
        const float top = line.y + letters * 1.15f * (float(i) - float(texts.size() - 1) / 2);
        write(art, texts[i], {line.x, top, line.width, line.height}, letters,
              {white, paleGold, {0, top + line.height * 0.3f}, {0, top + line.height * 0.75f}}, style);
    }
    if (order.has("bare")) return canvas.draw(art);
    canvas.draw(art, &inside);
    const float line2 = std::clamp(std::min(w, h) * 0.022f, 3.f, 6.f);
    // Inset by half its width, so that the outer edge of the stroke falls on the edge of the body.
    canvas.fill(Path().box(m + line2 / 2, m * 0.7f + line2 / 2, w - 2 * m - line2, h - 2 * m - line2, r).stroke(line2),
                {paleGold, darker(gold, 0.2f), {0, 0}, {w * 0.4f, h}});
    canvas.fill(Path().box(m + line2 * 1.6f, m * 0.7f + line2 * 1.6f, w - 2 * m - line2 * 3.2f, h - 2 * m - line2 * 3.2f,
                           r - line2).stroke(1.6f), rgb(0xffffff, 0.4f));
}

// offer PLACE [girlN..] [left | right]: a sheet with people and a dark side, else a dark foot, on which the game lays out
// what it sells
void offer(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    // If both words are given, left wins. The word names the dark side; the people go to the
    // opposite one.
    const bool left = order.has("left"), side = left || order.has("right");
    const float foot = side ? h : h * 0.63f, middle = side ? w * (left ? 0.72f : 0.27f) : w / 2;
    const Path body = Path().box(10, 6, w - 20, h - 20, 36);
    canvas.shadow(body, rgb(0x04101c, 0.65f), 12, {0, 5});
    const Mask inside = canvas.mask(body);
    Canvas art(canvas.width, canvas.height);
    cover(art, order.word(0), 1);
    // Rays 15 degrees apart make the full circle. They are drawn before the people and so stay
    // behind them.
    for (int i = 0; i < 24; ++i)
        art.fill(Path().add(Path().draw("M0 0L-46 -1400L46 -1400Z"), move(middle, foot * 0.8f) * turn(15.f * float(i))),
                 rgb(0xffffff, 0.07f));
    const Color night = rgb(0x13264a), deep = rgb(0x0b1730);
    if (side) {
        // The shade starts at the outer edge and fades inwards. For the right side from is greater
        // than to, hence min and abs: at a width of 1000 the box begins at 380 and is 620 wide.
        const float from = left ? 0 : w, to = w * (left ? 0.62f : 0.38f);
        art.fill(Path().box(std::min(from, to), 0, std::abs(to - from), h),
                 {clear(deep, 0.9f), clear(night, 0), {from, 0}, {to, 0}});
        art.draw(people(canvas.width, canvas.height, order, middle - w * 0.25f, middle + w * 0.25f, h / 560, h * 0.36f));
        art.fill(Path().box(0, h * 0.72f, w, h * 0.28f),
                 {clear(deep, 0), clear(deep, 0.92f), {0, h * 0.72f}, {0, h * 0.86f}});
    } else {
        art.draw(people(canvas.width, canvas.height, order, w * 0.14f, w * 0.86f, foot / 440, foot * 0.44f));
        // Reaches 2 past the foot's edge, so the solid foot drawn next overlaps it and leaves no
        // seam.
        art.fill(Path().box(0, foot - 90, w, 92), {clear(night, 0), clear(night, 0.95f), {0, foot - 90}, {0, foot}});
        art.fill(Path().box(0, foot, w, h - foot), {night, deep, {0, foot}, {0, h}});
        art.fill(Path().box(0, foot - 2, w, 4), {gold, paleGold, {0, 0}, {w, 0}});
    }
    canvas.draw(art, &inside);
    canvas.fill(Path().box(14, 10, w - 28, h - 28, 32).stroke(7), {paleGold, darker(gold, 0.2f), {0, 0}, {w * 0.4f, h}});
}

}  // namespace

// Gives null for any other name, so the result has to be tested before it is called.
Look findPoster(std::string_view name) {
    return name == "poster" ? poster : name == "offer" ? offer : nullptr;
}

}  // namespace engine::paint
