// The stand-ins of the race screens: emblems, tactics, places, trophies' stands.
#include "engine/standins/looks.h"

#include <algorithm>

namespace engine::paint {
namespace {

// Adds all leaves to one path, so a caller can fill both branches with a single gradient. The
// radius r is where the leaves are attached; their tips reach further.
Path laurel(float x, float y, float r) {   // two branches that open upwards
    Path leaves;
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 9; ++i) {
            // Read from right to left: tilt the leaf, push it out by r, swing it around the
            // centre, mirror it for the other branch, then move it into place. The angles run from
            // 200 down to 64 degrees, so each branch starts 20 degrees past the foot, where the
            // two cross, and leaves the top open.
            const Map at = move(x, y) * zoom(side, 1) * turn(200.f - 17.f * float(i)) * move(0, -r) * turn(62);
            // This zoom acts first and so changes the leaf alone, not its distance from the
            // centre: 44 long at r = 150, 22 at r = 75.
            leaves.add(Path().draw("M0 0Q14 -17 0 -44Q-14 -17 0 0Z"), at * zoom(r / 150));
        }
    return leaves;
}

// emblem COLOUR: behind a race's title: a crest with laurels for the cup, and a ribbon for the name
void emblem(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height), x = w / 2;
    const Color color = colorNamed(order.word(0));
    // The crest spans 0.03 to 0.51 of the height and the ribbon begins at 0.55, so changing either
    // number can make them collide.
    const float r = h * 0.24f, y = h * 0.27f;
    // Painted from back to front: glow, laurels, shadow, disc, rim. The disc hides whatever of the
    // leaves reaches inside it.
    canvas.fill(Path().circle(x, y, r * 1.6f), {clear(lighter(color, 0.5f), 0.7f), clear(color, 0), {x, y}, r * 1.6f});
    canvas.fill(laurel(x, y, r * 1.08f), {paleGold, darker(gold, 0.15f), {0, y - r}, {0, y + r}});
    canvas.shadow(Path().circle(x, y, r), rgb(0x04101c, 0.6f), 9, {0, 5});
    canvas.fill(Path().circle(x, y, r), {lighter(color, 0.3f), darker(color, 0.4f), {0, y - r}, {0, y + r}});
    canvas.fill(Path().circle(x, y, r - 4).stroke(8), {paleGold, darker(gold, 0.2f), {0, y - r}, {0, y + r}});
    const float top = h * 0.55f, rh = h * 0.36f, fold = 26;
    for (const float side : {-1.f, 1.f}) {
        const Map at = move(x, 0) * zoom(side, 1);
        // Distances from the centre line, as the map mirrors around it. The tail starts 44.2 from
        // the canvas's edge and the ribbon ends 26 from it, so the tail runs 18.2 beneath the
        // ribbon, which must therefore be drawn later.
        const float end = w / 2 - 4, in = w / 2 - fold * 1.7f;
        canvas.fill(Path().add(Path()
                                   .moveTo(in, top + 20)
                                   .lineTo(end, top + 20)
                                   .lineTo(end - 26, top + 20 + rh / 2)
                                   .lineTo(end, top + 20 + rh)
                                   .lineTo(in, top + 20 + rh)
                                   .close(),
                               at),
                    darker(color, 0.5f));
    }
    const Path ribbon = Path().box(fold, top, w - 2 * fold, rh, 10);
    canvas.shadow(ribbon, rgb(0x04101c, 0.55f), 8, {0, 4});
    canvas.fill(ribbon, {darker(color, 0.1f), darker(color, 0.55f), {0, top}, {0, top + rh}});
    canvas.fill(
        Path().box(fold + 6, top + 8, w - 2 * fold - 12, 3, 1).box(fold + 6, top + rh - 11, w - 2 * fold - 12, 3, 1),
        gold);
}

// hoop: a white ring with a white ground, which the game tints
void hoop(Canvas& canvas, const Order&) {
    // Only the width is used, also for the vertical centre, so the canvas is expected to be
    // square.
    const float w = float(canvas.width), r = w * 0.46f;
    canvas.fill(Path().circle(w / 2, w / 2, r), rgb(0x182338, 0.55f));
    // The ring hides the rim of the ground: at a width of 200 the ground ends at 92 from the
    // centre, while the ring covers about 78 to 95.
    canvas.fill(Path().circle(w / 2, w / 2, r * 0.94f).stroke(w * 0.085f), {white, rgb(0xd8dce4), {0, 0}, {0, w}});
}

// tactic NAME on | off: the runner's place in the field, on a strip of turf
void tactic(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    const std::string_view name = order.word(0);
    const bool on = order.has("on");
    const Path body = Path().box(5, 4, w - 10, h - 12, 22);
    canvas.shadow(body, rgb(0x04101c, 0.5f), 4, {0, 2});
    canvas.fill(body, on ? Ink(rgb(0x49a862), rgb(0x247a48), {0, 0}, {0, h})
                         : Ink(rgb(0x5f7480), rgb(0x3b4c58), {0, 0}, {0, h}));
    const Mask inside = canvas.mask(body);
    // The clip points to a local mask, so it must be taken off again before the function returns.
    canvas.clip = &inside;
    // Every second of five stripes is lightened: the first, third and fifth.
    for (int i = 0; i < 5; i += 2) canvas.fill(Path().box(w * float(i) / 5, 0, w / 5, h), rgb(0xffffff, 0.07f));
    canvas.fill(Path().box(0, h * 0.1f, w, 5).box(0, h * 0.86f, w, 5), rgb(0xffffff, 0.85f));
    for (int i = 0; i < 8; ++i)
        canvas.fill(Path().box(w * (0.06f + 0.125f * float(i)), h * 0.1f, 4, 11), rgb(0xffffff, 0.85f));
    canvas.clip = nullptr;
    // x and y are shares of the width and height, arrow is a share of the width, and 0 means no
    // arrow. Names are compared exactly, including their capitals.
    static constexpr struct { std::string_view name; float x, y, arrow; bool lanes; } places[] = {
        {"Front", 0.78f, 0.48f, 0, false},        {"MiddleFront", 0.61f, 0.48f, 0.15f, false},
        {"Middleback", 0.4f, 0.48f, 0, false},    {"back", 0.22f, 0.48f, 0, false},
        {"800mgo", 0.42f, 0.48f, 0.34f, false},   {"800m", 0.5f, 0.48f, 0, false},
        {"inside", 0.54f, 0.26f, 0.16f, true},    {"between", 0.54f, 0.49f, 0.16f, true},
        {"outside", 0.54f, 0.72f, 0.16f, true}};
    // A name that is not in the table is shown as the first entry.
    const auto* place = &places[0];
    for (const auto& entry : places)
        if (entry.name == name) place = &entry;
    if (place->lanes)
        for (const float y : {0.375f, 0.605f})
            for (int i = 0; i < 8; ++i)
                canvas.fill(Path().box(w * (0.05f + 0.12f * float(i)), h * y, w * 0.07f, 3, 1.5f), rgb(0xffffff, 0.5f));
    constexpr Vec2 field[] = {{0.83f, 0.33f}, {0.74f, 0.64f}, {0.62f, 0.3f}, {0.5f, 0.68f},
                              {0.38f, 0.28f}, {0.27f, 0.66f}, {0.14f, 0.36f}};
    // The other runners appear only where the place in the field matters; the lane pictures show
    // the lanes instead.
    if (!place->lanes)
        for (const Vec2& one : field) {
            canvas.fill(Path().circle(w * one.x, h * one.y, h * 0.075f), on ? rgb(0xe9f3e6) : rgb(0xaebac2));
            canvas.fill(Path().circle(w * one.x, h * one.y, h * 0.075f).stroke(2), rgb(0x1a2a30, 0.6f));
        }
    const float x = w * place->x, y = h * place->y, r = h * 0.125f;
    if (place->arrow > 0) {
        // The arrow's length counts from the rim of the runner's disc. For "800mgo" at 400 by 100
        // that is 168 + 12.5 + 136 = 316.5, with the tip 12 further on.
        const float end = x + r + w * place->arrow;
        // The shaft begins at the runner's centre and is covered by the disc drawn below. It also
        // runs 4 into the head, so no gap shows between them.
        canvas.fill(Path().moveTo(x, y).lineTo(end - 12, y).stroke(h * 0.09f), on ? paleGold : rgb(0xc4ccd2));
        canvas.fill(Path().moveTo(end - 16, y - h * 0.11f).lineTo(end + 12, y).lineTo(end - 16, y + h * 0.11f).close(),
                    on ? paleGold : rgb(0xc4ccd2));
    }
    canvas.fill(Path().circle(x, y, r),
                on ? Ink(rgb(0xffd75e), rgb(0xe58a1c), {0, y - r}, {0, y + r}) : Ink(rgb(0xdfe5ea)));
    canvas.fill(Path().circle(x, y, r).stroke(4), on ? rgb(0x6b3408) : rgb(0x43525c));
    drawIcon(canvas, "horseshoe", x, y, r * 1.15f, on ? rgb(0x7a3d0c) : rgb(0x55646e));
    canvas.fill(Path().box(7, 6, w - 14, h - 16, 20).stroke(on ? 5 : 2.5f),
                on ? Ink(paleGold, gold, {0, 0}, {0, h}) : Ink(rgb(0xb9c4cc, 0.7f)));
}

// tacticmap: the way from the start up to the line, which the three choices of the strategy panel stand around
void tacticmap(Canvas& canvas, const Order&) {
    const float w = float(canvas.width), h = float(canvas.height);
    const Path track = Path()
                           .moveTo(w * 0.62f, h * 0.06f)
                           .curveTo(w * 1.02f, h * 0.28f, w * 0.08f, h * 0.4f, w * 0.3f, h * 0.62f)
                           .curveTo(w * 0.42f, h * 0.78f, w * 0.74f, h * 0.8f, w * 0.66f, h * 0.95f);
    // One path stroked three times, the widest first: the brown of 52 shows 5 on either side of
    // the green of 42, and the thin white line runs along the middle.
    canvas.fill(track.stroke(52), rgb(0x8b6a3c, 0.5f));
    canvas.fill(track.stroke(42), {rgb(0x6cc07c), rgb(0x2f8a52), {0, 0}, {0, h}});
    canvas.fill(track.stroke(3), rgb(0xffffff, 0.7f));
    constexpr struct { float x, y; std::string_view icon, color; } stops[] = {
        {0.62f, 0.06f, "flag", "green"}, {0.3f, 0.6f, "bolt", "blue"}, {0.66f, 0.93f, "finish", "navy"}};
    for (const auto& stop : stops) {
        // Keeps a whole disc on the canvas, as its rim reaches 37 from the centre: at a height of
        // 300 the first stop moves from 18 to 40. The bounds need a height of at least 80.
        const float x = w * stop.x, y = std::clamp(h * stop.y, 40.f, h - 40);
        canvas.fill(Path().circle(x, y, 36),
                    {lighter(colorNamed(stop.color), 0.25f), colorNamed(stop.color), {0, y - 36}, {0, y + 36}});
        canvas.fill(Path().circle(x, y, 35).stroke(4), paleGold);
        drawIcon(canvas, stop.icon, x, y, 42, white);
    }
}

// place N [at=X] [disc] [name=X]: a row of a list; the first three in their metals with their number, 0 without, or with a
// disc for the number that the game writes; and a line below the name
void place(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    const int number = order.number(0);
    constexpr unsigned papers[][2] = {
        {0xffffff, 0xe9eef2}, {0xfff6d2, 0xf1cd6c}, {0xf8fbff, 0xc3d0de}, {0xffeadb, 0xdba77e}};
    // Numbers above 3 share the third paper and negative ones the plain one, so no number can
    // reach outside the table.
    const auto& paper = papers[std::clamp(number, 0, 3)];
    const Path body = Path().box(4, 4, w - 8, h - 10, 20);
    canvas.shadow(body, rgb(0x04101c, 0.5f), 4, {0, 2});
    canvas.fill(body, {rgb(paper[0]), rgb(paper[1]), {0, 0}, {0, h}});
    canvas.fill(Path().box(6, 6, w - 12, h - 14, 18).stroke(3), number ? gold : rgb(0x9fb0bd));
    // A missing "at=" and a value of 0 both mean 60. The same x serves the disc and the medal.
    const float x = order.value("at=") ? float(order.value("at=")) : 60, y = h * 0.49f;
    if (const float from = float(order.value("name=")); from > 0)
        canvas.fill(Path().box(from, 67, 360, 2, 1), {rgb(0x8a6a34, 0.55f), rgb(0x8a6a34, 0), {from, 0}, {from + 360, 0}});
    // Rows without a medal end here, with or without the disc, so the code below can count on a
    // number of at least 1.
    if (number < 1) {
        if (order.has("disc"))
            canvas.fill(Path().circle(x, y, 38), {rgb(0x3a5f94), rgb(0x1c3560), {0, y - 38}, {0, y + 38}});
        if (order.has("disc")) canvas.fill(Path().circle(x, y, 37).stroke(3), paleGold);
        if (order.has("disc")) canvas.fill(Path().star(5, x, y + 2, 27, 12), clear(paleGold, 0.15f));
        return;
    }
    // Anything from 3 upwards is bronze, which agrees with the clamped paper above.
    const Color metal = colorNamed(number == 1 ? "gold" : number == 2 ? "silver" : "bronze");
    canvas.fill(Path().star(12, x, y, 42, 36), {lighter(metal, 0.35f), darker(metal, 0.25f), {0, y - 40}, {0, y + 40}});
    canvas.fill(Path().circle(x, y, 30), {lighter(metal, 0.15f), darker(metal, 0.12f), {0, y - 30}, {0, y + 30}});
    write(canvas, std::to_string(number), {x - 30, y - 32, 60, 60}, 44, white,
          {Lettering::Sans, {}, rgb(0x3a2410, 0.75f), 4, 0});
}

// program Y H: a race's card, with a ribbon folded around it at that height for its title
void program(Canvas& canvas, const Order& order) {
    // Works on a copy without words, so that the sheet does not take this look's Y and H for its
    // own. The sheet comes first because the ribbon lies on it.
    Order paper = order;
    paper.look = "sheet";
    paper.words.clear();
    // The result is called without a test, so "sheet" has to stay a name that findWidget knows.
    findWidget("sheet")(canvas, paper);
    const float w = float(canvas.width), y = float(order.number(0)), h = float(order.number(1));
    const Path fold = Path().draw("M0 0L14 0L14 14Z");
    // Small dark triangles under the ribbon's lower corners, 14 wide and 14 deep, make it seem to
    // bend around the card. The right one is the left one mirrored.
    canvas.fill(Path().add(fold, move(1, y + h)).add(fold, move(w - 1, y + h) * zoom(-1, 1)), darker(green, 0.7f));
    canvas.fill(Path().box(1, y, w - 2, h), {lighter(green, 0.1f), darker(green, 0.35f), {0, y}, {0, y + h}});
    canvas.fill(Path().box(1, y + 6, w - 2, 3).box(1, y + h - 9, w - 2, 3), gold);
}

// bubble left | right | none: what somebody says, for dark texts; the tail points to her
void bubble(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    // The 34 free at either side are the room for a tail, so the box for the text stays the same
    // whichever side speaks.
    Path body = Path().box(34, 8, w - 68, h - 26, 34);
    // The tail's base lies inside the box, which starts at 34, and its tip comes out to x = 6.
    // Being part of the same path, it shares shadow, outline and fill with the box.
    if (order.has("left")) body.draw("M40 70L52 116L6 104Z");
    // Measured from the right edge. The points run in the reverse order of a plain mirror image,
    // so both tails turn the same way round; under a nonzero winding rule an opposite turn could
    // cut a hole where tail and box overlap.
    if (order.has("right")) body.add(Path().draw("M-40 70L-6 104L-52 116Z"), move(w, 0));
    canvas.shadow(body, rgb(0x04101c, 0.5f), 7, {0, 4});
    // The outline goes before the fill, which then covers its inner half and the lines where the
    // tail crosses the box. About 3.5 of it remains visible outside.
    canvas.fill(body.stroke(7), rgb(0xd9a441));
    canvas.fill(body, {white, rgb(0xf7ecd2), {0, 0}, {0, h}});
}

// stand on | off: a lit niche with a foot that carries the race's number
void stand(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height), floor = h - 84;
    const bool on = order.has("on");
    // The control points at -24 lie above the canvas, but the curve itself only rises to (100 - 72
    // - 72 + 100) / 8 = 7, so the arch stays in view.
    canvas.fill(
        Path().moveTo(8, floor).lineTo(8, 100).curveTo(8, -24, w - 8, -24, w - 8, 100).lineTo(w - 8, floor).close(),
        {on ? rgb(0x4468ac, 0.95f) : rgb(0x22355c, 0.85f),
         on ? rgb(0x1c3260, 0.95f) : rgb(0x14213e, 0.85f),
         {0, 0},
         {0, floor}});
    if (on)
        canvas.fill(Path().circle(w / 2, h * 0.45f, w * 0.5f),
                    {rgb(0xffe9a8, 0.75f), rgb(0xffe9a8, 0), {w / 2, h * 0.45f}, w * 0.5f});
    else {
        // The trophy is drawn aside only for its shape: the white never shows, its cover is filled
        // with a dark tone as a silhouette.
        Canvas art(canvas.width, canvas.height);
        drawIcon(art, "trophy", w / 2, h * 0.47f, w * 0.6f, white);
        canvas.fill(art.cover(), rgb(0x0c1730, 0.55f));
    }
    // The same arch as the niche, so both have to change together. It is left open at the bottom,
    // and the foot drawn next covers the two ends.
    canvas.fill(
        Path().moveTo(8, floor).lineTo(8, 100).curveTo(8, -24, w - 8, -24, w - 8, 100).lineTo(w - 8, floor).stroke(6),
        on ? Ink(paleGold, darker(gold, 0.25f), {0, 0}, {0, floor}) : Ink(rgb(0x7d8ba6)));
    canvas.fill(Path().box(2, floor, w - 4, 80, 10),
                {on ? rgb(0xfff3cf) : rgb(0xd5dae3), on ? rgb(0xdcb465) : rgb(0x9da6b6), {0, floor}, {0, h}});
    canvas.fill(Path().box(2, floor, w - 4, 5, 2), on ? white : rgb(0xeef1f6));
}

}  // namespace

// The way from a name to the looks above: a new one can be found only once it stands in this
// table. The match is exact, and an unknown name gives null, which the caller has to test for.
Look findRaceLook(std::string_view name) {
    static constexpr struct { std::string_view name; Look look; } looks[] = {
        {"emblem", emblem}, {"hoop", hoop}, {"tactic", tactic}, {"tacticmap", tacticmap}, {"place", place},
        {"program", program}, {"bubble", bubble}, {"stand", stand}};
    for (const auto& entry : looks)
        if (entry.name == name) return entry.look;
    return nullptr;
}

}  // namespace engine::paint
