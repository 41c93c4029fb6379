// The places behind the stand-in pictures: the racecourse by day and night, the stable, the hall and others.
#include "engine/standins/looks.h"

#include <algorithm>
#include <cmath>

namespace engine::paint {

// A racecourse in a picture of 1920 by 1080 units: sky, hills, the stand, the rail and the striped turf.
void drawLandscape(Canvas& canvas, std::string_view mood) {
    static constexpr struct Mood {
        std::string_view name;
        unsigned skyTop, skyLow, light, hills, trees, turf, cloud;
        float lightX, lightY, lightSize;
    } moods[] = {
        {"day", 0x3f8fd6, 0xd8f0fb, 0xfff8dc, 0x7fb3a8, 0x2f7a52, 0x4f9e4a, 0xffffff, 1460, 150, 90},
        {"dawn", 0x6a7fc4, 0xffdcb8, 0xfff0c2, 0x9a8fb0, 0x3f6a5c, 0x5f9a54, 0xffece0, 520, 380, 110},
        {"dusk", 0x2e3568, 0xf6a56a, 0xffd98a, 0x6a4f74, 0x2c4048, 0x3f6f48, 0xf3b394, 1380, 400, 120},
        {"night", 0x0a1430, 0x2d4a7c, 0xf4f2dc, 0x1e3358, 0x12283c, 0x1d4a3c, 0x4a659a, 1500, 170, 60}};
    const Mood* found = std::find_if(std::begin(moods), std::end(moods), [&](const Mood& m) { return m.name == mood; });
    const Mood& m = found == std::end(moods) ? moods[0] : *found;
    const bool night = m.name == "night";

    canvas.fill(Path().box(0, 0, 1920, 620), {rgb(m.skyTop), rgb(m.skyLow), {0, 0}, {0, 560}});
    if (night)
        for (int i = 0; i < 90; ++i)
            canvas.fill(Path().star(4, 1920 * chance(i, 1), 460 * chance(i, 2), 2 + 4 * chance(i, 3), 1),
                        rgb(0xffffff, 0.3f + 0.6f * chance(i, 4)));
    canvas.fill(Path().circle(m.lightX, m.lightY, m.lightSize * 4.5f),
                {rgb(m.light, 0.55f), rgb(m.light, 0), {m.lightX, m.lightY}, m.lightSize * 4.5f});
    canvas.fill(Path().circle(m.lightX, m.lightY, m.lightSize), rgb(m.light, 0.95f));
    for (int i = 0; i < 6; ++i) {  // clouds with a flat foot
        const float x = 1920 * chance(i, 10) - 60, y = 90 + 260 * chance(i, 11), s = 0.6f + 0.9f * chance(i, 12);
        Path cloud;
        for (int puff = 0; puff < 5; ++puff)
            cloud.circle(x + 62 * s * float(puff - 2),
                         y - 26 * s * (2 - std::abs(float(puff - 2))) - 14 * s * chance(i, 13 + puff), 44 * s);
        cloud.box(x - 150 * s, y - 30 * s, 300 * s, 60 * s, 30 * s);
        canvas.fill(cloud, {rgb(m.cloud, 0.9f), rgb(m.cloud, 0), {0, y - 80 * s}, {0, y + 28 * s}});
    }
    const Color hill = rgb(m.hills), tree = rgb(m.trees), turf = rgb(m.turf), haze = rgb(m.skyLow);
    const auto ridge = [](float y, float height, float phase) {
        Path path;
        path.moveTo(0, 640);
        for (float x = 0; x <= 1920; x += 24)
            path.lineTo(x, y - height * (std::sin(x * 0.0052f + phase) + 0.45f * std::sin(x * 0.0117f + phase * 2.3f)));
        return path.lineTo(1920, 640).close();
    };
    canvas.fill(ridge(430, 44, 0.6f), {mix(hill, haze, 0.35f), mix(hill, haze, 0.65f), {0, 380}, {0, 600}});
    canvas.fill(ridge(525, 26, 2.9f), {mix(hill, tree, 0.35f), mix(hill, haze, 0.3f), {0, 480}, {0, 640}});
    // The grandstand
    const Color wall = mix(ivory, haze, night ? 0.75f : 0.3f), roof = mix(rgb(m.trees), navy, 0.4f);
    canvas.fill(Path().draw("M1090 596L1090 508L1560 508L1560 596Z"), {wall, darker(wall, 0.2f), {0, 500}, {0, 600}});
    for (int row = 0; row < 3; ++row)
        canvas.fill(Path().box(1104, 520 + 24.f * row, 442, 11, 2), night ? rgb(0xffe2a0, 0.85f) : darker(wall, 0.38f));
    canvas.fill(Path().draw("M1060 510L1110 466L1590 480L1590 498Z"), {lighter(roof, 0.15f), roof, {0, 460}, {0, 510}});
    for (int i = 0; i < 5; ++i) {
        const float x = 1130 + 96.f * i, y = 469 + 2.8f * i;
        canvas.fill(Path().box(x, y - 42, 3, 44), ivory);
        canvas.fill(Path()
                        .moveTo(x + 3, y - 42)
                        .quadTo(x + 18, y - 48, x + 36, y - 36)
                        .quadTo(x + 18, y - 26, x + 3, y - 24)
                        .close(),
                    i % 2 ? gold : rgb(0xc73a3f));
    }
    Path trees;  // a hedge of round tops
    for (int i = 0; i < 44; ++i) {
        const float x = 46.f * i - 20, r = 24 + 22 * chance(i, 30);
        if (x < 1040 || x > 1590) trees.ellipse(x, 596 - r * 0.6f, r, r);
    }
    canvas.fill(trees, {lighter(tree, 0.14f), darker(tree, 0.2f), {0, 540}, {0, 610}});
    // Mown stripes that run to one point on the horizon
    canvas.fill(Path().box(0, 594, 1920, 486), {mix(turf, haze, 0.3f), darker(turf, 0.15f), {0, 594}, {0, 1080}});
    for (int i = -16; i <= 16; i += 2)
        canvas.fill(Path()
                        .moveTo(900 + 34.f * i, 594)
                        .lineTo(900 + 34.f * (i + 1), 594)
                        .lineTo(900 + 330.f * (i + 1), 1080)
                        .lineTo(900 + 330.f * i, 1080)
                        .close(),
                    {rgb(0xffffff, 0.04f), rgb(0xffffff, 0.1f), {0, 594}, {0, 1080}});
    // The white rail comes nearer to the left
    const Color rail = night ? rgb(0xb8c8e4) : white;
    const auto top = [](float x) { return 640 + 0.00008f * (1920 - x) * (1920 - x); };
    Path posts, upper;
    for (float x = 1900, step = 46; x > -60; x -= step, step *= 1.13f) {
        const float size = step / 46;
        posts.box(x, top(x), 5 * size, 34 * size);
    }
    upper.moveTo(1930, top(1930));
    for (int x = 1900; x >= -40; x -= 30) upper.lineTo(float(x), top(float(x)));
    for (int x = -40; x <= 1930; x += 30)
        upper.lineTo(float(x), top(float(x)) + 7 + 0.000005f * (1930.f - x) * (1930.f - x));
    canvas.fill(Path().add(posts, move(5, 6)), rgb(0x0a2a1c, 0.25f));
    canvas.fill(posts, {rail, darker(rail, 0.2f), {0, 640}, {0, 1080}});
    canvas.fill(upper.close(), rail);
}

namespace {

void veil(Canvas& canvas, Color top, Color low) {
    canvas.fill(Path().box(0, 0, 1920, 1080), {top, low, {0, 0}, {0, 1080}});
}

void planks(Canvas& canvas, float top, float height, unsigned one, unsigned other) {
    for (int i = 0; i < 16; ++i) canvas.fill(Path().box(120.f * i, top, 117, height), rgb(i % 2 ? one : other, 0.75f));
}

// Behind lists and panels: quiet, dark enough for white and light enough for dark texts.
void calm(Canvas& canvas) {
    veil(canvas, rgb(0x1d4d5c), rgb(0x0f2c3c));
    canvas.fill(Path().circle(960, 300, 1100), {rgb(0x8fd0c0, 0.28f), rgb(0x8fd0c0, 0), {960, 300}, 1100});
    for (int i = 0; i < 4; ++i)
        canvas.fill(Path().ellipse(960, 1180, 860 + 150.f * i, 340 + 95.f * i).stroke(3), rgb(0xffffff, 0.07f));
    for (int i = 0; i < 12; ++i) {
        const Map before = canvas.to;
        canvas.to =
            before * move(90 + 345.f * (i % 6), 260 + 420.f * (i / 6) + (i % 2 ? 110 : 0)) * turn(-18) * zoom(1.5f);
        canvas.fill(Path().draw("M-10 20C-27 -2 -18 -20 0 -20C18 -20 27 -2 10 20").stroke(9, 7), rgb(0xffffff, 0.035f));
        canvas.to = before;
    }
}

// Boards, boxes with half doors, and light from the yard.
void stable(Canvas& canvas) {
    veil(canvas, rgb(0x6a4a33), rgb(0x3b2a22));
    planks(canvas, 0, 700, 0x8a6243, 0x7d583c);
    canvas.fill(Path().box(0, 0, 1920, 90), {rgb(0x3a261b), rgb(0x553a28), {0, 0}, {0, 90}});
    for (int i = 0; i < 4; ++i) {
        const float x = 90 + 470.f * i;
        canvas.fill(Path().box(x - 14, 150, 358, 560, 14), rgb(0x4a3122));
        canvas.fill(Path().box(x, 164, 330, 270, 8), {rgb(0xbfe4f2), rgb(0xeaf4d8), {0, 164}, {0, 434}});
        canvas.fill(Path().add(Path().draw("M0 0Q80 -50 170 -10Q250 -44 330 0L330 64L0 64Z"), move(x, 370)),
                    rgb(0x6fae68));
        canvas.fill(Path().box(x, 434, 330, 276, 6), {rgb(0x2f7a5c), rgb(0x1d5440), {0, 434}, {0, 710}});
        canvas.fill(Path().add(Path().draw("M12 12L318 264M318 12L12 264"), move(x, 434)).stroke(12),
                    rgb(0xf1e4c4, 0.55f));
        canvas.fill(Path().box(x + 6, 440, 318, 264, 4).stroke(8), rgb(0xf1e4c4, 0.6f));
    }
    canvas.fill(Path().box(0, 700, 1920, 380), {rgb(0xa5824f), rgb(0x5d4630), {0, 700}, {0, 1080}});
    for (int i = 0; i < 240; ++i) {
        const float x = 1920 * chance(i, 1), y = 715 + 360 * chance(i, 2), a = 60 * (chance(i, 3) - 0.5f);
        canvas.fill(Path().moveTo(x, y).lineTo(x + 46, y + a * 0.4f).stroke(3, 1), rgb(0xf0d48a, 0.5f));
    }
    canvas.fill(Path().draw("M1920 0L1920 1080L700 1080L1500 0Z"),
                {rgb(0xfff0c0, 0.2f), rgb(0xfff0c0, 0), {1700, 0}, {1000, 1080}});
    veil(canvas, rgb(0x10202e, 0.35f), rgb(0x10202e, 0.1f));
}

// The club's hall of honour.
void hall(Canvas& canvas) {
    veil(canvas, rgb(0x1a2f55), rgb(0x0e1a34));
    for (int i = 0; i < 7; ++i) {
        const float x = 60 + 300.f * i;
        canvas.fill(Path().add(Path().draw("M0 700L0 150Q0 30 90 30Q180 30 180 150L180 700Z"), move(x - 60, 90)),
                    {rgb(0x2b4a80), rgb(0x152648), {0, 120}, {0, 790}});
        canvas.fill(Path().box(x + 134, 60, 46, 740), {rgb(0xd9c08a), rgb(0x7c6338), {x + 134, 0}, {x + 190, 0}});
        canvas.fill(Path().box(x + 122, 44, 70, 26, 5).box(x + 122, 780, 70, 30, 5), rgb(0xe8d29c));
        drawIcon(canvas, i % 2 ? "trophy" : "medal", x + 30, 480, 120, gold);
        canvas.fill(Path().circle(x + 30, 440, 190), {rgb(0xffe7a8, 0.28f), rgb(0xffe7a8, 0), {x + 30, 440}, 190});
        canvas.fill(Path().box(x - 30, 545, 120, 245, 6), {rgb(0x3d5e96), rgb(0x1c3158), {0, 545}, {0, 790}});
    }
    canvas.fill(Path().box(0, 800, 1920, 280), {rgb(0x6b2336), rgb(0x34111f), {0, 800}, {0, 1080}});
    canvas.fill(Path().box(0, 800, 1920, 8), gold);
    veil(canvas, rgb(0x0a1226, 0.3f), rgb(0x0a1226, 0.2f));
}

// Portraits in golden frames, each under its lamp, on a wall that ends in panels.
void gallery(Canvas& canvas) {
    veil(canvas, rgb(0x7a2c40), rgb(0x4a1a2c));
    for (int i = 0; i < 24; ++i) canvas.fill(Path().box(80.f * i, 0, 40, 860), rgb(0xffffff, 0.035f));
    canvas.fill(Path().box(0, 860, 1920, 220), {rgb(0x6a4530), rgb(0x38241a), {0, 860}, {0, 1080}});
    canvas.fill(Path().box(0, 860, 1920, 14), {rgb(0xd9a66c), rgb(0x8a5d3a), {0, 860}, {0, 874}});
    for (int i = 0; i < 6; ++i) canvas.fill(Path().box(30 + 320.f * i, 905, 260, 130, 8).stroke(5), rgb(0xd9a66c, 0.5f));
    constexpr int girls[] = {17, 19, 47, 8, 39, 22, 34, 12, 58, 26};
    constexpr float width = 240, height = 290;
    const Map before = canvas.to;
    for (int i = 0; i < 10; ++i) {
        canvas.to = before * move(180 + 315.f * float(i % 5), 140 + 370.f * float(i / 5));
        canvas.fill(Path().circle(width / 2, -20, 230), {rgb(0xffe9ae, 0.3f), rgb(0xffe9ae, 0), {width / 2, -20}, 230});
        canvas.shadow(Path().box(-18, -18, width + 36, height + 36, 8), rgb(0x14060c, 0.7f), 16, {5, 12});
        canvas.fill(Path().box(-18, -18, width + 36, height + 36, 8), {rgb(0xf6dc96), rgb(0x9a6a2c), {0, -18}, {width, height}});
        canvas.fill(Path().box(-5, -5, width + 10, height + 10, 4), rgb(0x6e4719));
        const Path picture = Path().box(0, 0, width, height);
        canvas.fill(picture, {rgb(i % 2 ? 0xa9d3c0 : 0xa8c8ea), rgb(i % 2 ? 0x3f7d6a : 0x3c5f94), {0, 0}, {0, height}});
        const Mask inside = canvas.mask(picture);
        Canvas art(canvas.width, canvas.height);
        art.to = canvas.to * move(width / 2, 146) * zoom(0.84f);
        drawGirl(art, girls[i]);
        canvas.draw(art, &inside);
        canvas.fill(Path().box(width / 2 - 46, height + 4, 92, 20, 4), {rgb(0xfff0bc), rgb(0xb98a3c), {0, height}, {0, height + 26}});
    }
    canvas.to = before;
}

// The training ground: the course with hurdles and cones set up in the morning.
void gym(Canvas& canvas) {
    drawLandscape(canvas, "day");
    for (int i = 0; i < 4; ++i) {
        const float s = 0.55f + 0.3f * i, x = 260 + 430.f * i, y = 700 + 62.f * i;
        canvas.fill(Path().ellipse(x + 80 * s, y + 122 * s, 120 * s, 9 * s), rgb(0x0a2a1c, 0.3f));
        canvas.fill(Path().box(x, y, 10 * s, 120 * s, 3).box(x + 150 * s, y, 10 * s, 120 * s, 3), rgb(0xd8dde6));
        for (int part = 0; part < 5; ++part)
            canvas.fill(Path().box(x + 32 * s * part, y - 6 * s, 32 * s, 30 * s), rgb(part % 2 ? 0xffffff : 0xd8434a));
    }
    for (int i = 0; i < 7; ++i) {
        const Map before = canvas.to;
        canvas.to = before * move(120 + 280.f * i, 930 + 40.f * (i % 2)) * zoom(1.3f);
        canvas.fill(Path().draw("M-26 40L-7 -30Q0 -36 7 -30L26 40Z"), {rgb(0xff9a3c), rgb(0xd9601c), {-20, 0}, {24, 0}});
        canvas.fill(Path().draw("M-15 4L-10 -14L10 -14L15 4Z"), rgb(0xffffff, 0.9f));
        canvas.fill(Path().box(-34, 38, 68, 9, 4), rgb(0xb84c12));
        canvas.to = before;
    }
}

// Tools on the wall, a bench, and a lamp over it.
void workshop(Canvas& canvas) {
    veil(canvas, rgb(0x24505a), rgb(0x17323f));
    planks(canvas, 0, 760, 0x2c5f69, 0x27555f);
    canvas.fill(Path().box(250, 150, 1420, 400, 16), {rgb(0x9a7048), rgb(0x7b5636), {0, 150}, {0, 550}});
    canvas.fill(Path().box(250, 150, 1420, 400, 16).stroke(14), rgb(0x5a3d26));
    constexpr std::string_view tools[] = {"hammer", "horseshoe", "key", "whip", "gear", "horseshoe", "pencil"};
    for (int i = 0; i < 7; ++i) {
        canvas.shadow(Path().circle(372 + 196.f * i, 356, 52), rgb(0x2a1a10, 0.5f), 20, {8, 14});
        drawIcon(canvas, tools[i], 368 + 196.f * i, 345, 138, rgb(0xd4dbe4));
    }
    canvas.fill(Path().box(0, 740, 1920, 60), {rgb(0xc08c58), rgb(0x936540), {0, 740}, {0, 800}});
    canvas.fill(Path().box(0, 800, 1920, 280), {rgb(0x6e4a30), rgb(0x3f2a1e), {0, 800}, {0, 1080}});
    for (int i = 0; i < 5; ++i) canvas.fill(Path().box(40 + 384.f * i, 840, 304, 190, 12).stroke(6), rgb(0xc08c58, 0.5f));
    constexpr struct { std::string_view name; float x, size; } things[] = {
        {"shard", 420, 110}, {"shard", 530, 150}, {"stone", 700, 120}, {"gem", 1200, 120}, {"chest", 1390, 190}};
    for (const auto& thing : things) drawIcon(canvas, thing.name, thing.x, 744 - thing.size * 0.42f, thing.size, gold);
    // The lamp hangs where the lists of this screen leave the wall free.
    canvas.fill(Path().draw("M580 0L580 90").stroke(8), rgb(0x1a2a30));
    canvas.fill(Path().draw("M480 150Q490 84 580 80Q670 84 680 150Z"), {rgb(0x3fa384), rgb(0x1d5c48), {0, 80}, {0, 150}});
    canvas.fill(Path().draw("M490 150L670 150L1120 760L40 760Z"),
                {rgb(0xffe9ae, 0.34f), rgb(0xffe9ae, 0.02f), {0, 150}, {0, 760}});
}

// Shelves full of things under a striped awning.
void shop(Canvas& canvas) {
    veil(canvas, rgb(0x5a3350), rgb(0x2e1d3c));
    constexpr std::string_view goods[] = {"chest", "gift", "drink", "gem", "book", "horseshoe", "ticket", "medal", "clock"};
    for (int row = 0; row < 3; ++row) {
        const float y = 420 + 210.f * row;
        for (int i = 0; i < 11; ++i) {
            constexpr std::string_view colors[] = {"red", "blue", "yellow", "green", "purple", "teal"};
            drawIcon(canvas, goods[(i * 4 + row * 2) % 9], 110 + 170.f * i, y - 52, 104, colorNamed(colors[(i + row) % 6]));
        }
        canvas.fill(Path().box(0, y, 1920, 26), {rgb(0xc98d5a), rgb(0x8a5a38), {0, y}, {0, y + 26}});
        canvas.fill(Path().box(0, y + 26, 1920, 40), {rgb(0x120a18, 0.45f), rgb(0x120a18, 0), {0, y + 26}, {0, y + 66}});
    }
    canvas.fill(Path().box(0, 900, 1920, 180), {rgb(0x8a5236), rgb(0x4a2a20), {0, 900}, {0, 1080}});
    for (int i = 0; i < 16; ++i) {
        const Path cloth = Path().draw("M0 0L120 0L120 190Q60 250 0 190Z");
        const unsigned color = i % 2 ? 0xfff4dc : 0xd8434a;
        canvas.fill(Path().add(cloth, move(120.f * i, 0)), {rgb(color), darker(rgb(color), 0.2f), {0, 0}, {0, 230}});
    }
    canvas.fill(Path().circle(960, 560, 900), {rgb(0xffe0a0, 0.25f), rgb(0xffe0a0, 0), {960, 560}, 900});
}

// Curtains, beams of light and a floor that mirrors them: where newcomers step out.
void stage(Canvas& canvas, unsigned cloth) {
    veil(canvas, darker(rgb(cloth), 0.62f), darker(rgb(cloth), 0.35f));
    canvas.fill(Path().circle(960, 560, 900), {lighter(rgb(cloth), 0.55f), clear(rgb(cloth), 0), {960, 560}, 900});
    for (int i = -3; i <= 3; ++i)
        canvas.fill(Path().add(Path().draw("M-30 -60L30 -60L190 900L-190 900Z"), move(960, 0) * turn(17.f * i)),
                    {rgb(0xffffff, 0.22f), rgb(0xffffff, 0), {960, 0}, 940});
    canvas.fill(Path().box(0, 820, 1920, 260), {mix(rgb(cloth), navy, 0.5f), mix(rgb(cloth), ink, 0.8f), {0, 820}, {0, 1080}});
    canvas.fill(Path().ellipse(960, 920, 620, 100), {rgb(0xffffff, 0.5f), rgb(0xffffff, 0), {960, 920}, 620});
    for (int i = 0; i < 60; ++i)
        canvas.fill(Path().star(4, 1920 * chance(i, 1), 820 * chance(i, 2), 6 + 16 * chance(i, 3), 2),
                    rgb(0xffffff, 0.3f + 0.6f * chance(i, 4)));
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 5; ++i) {
            const Map at = move(960, 0) * zoom(side, 1) * move(960 - 86.f * i, 0);
            const Color fold = darker(rgb(cloth), 0.1f + 0.09f * i);
            canvas.fill(Path().add(Path().draw("M0 0L-100 0Q-70 500 -110 1080L0 1080Z"), at),
                        {lighter(fold, 0.2f), darker(fold, 0.4f), at({0, 0}), at({-100, 0})});
        }
    canvas.fill(Path().box(0, 0, 1920, 70), {darker(rgb(cloth), 0.3f), rgb(cloth), {0, 0}, {0, 70}});
    for (int i = 0; i < 16; ++i)
        canvas.fill(Path().ellipse(60 + 120.f * i, 70, 62, 44), {rgb(cloth), darker(rgb(cloth), 0.35f), {0, 60}, {0, 114}});
    canvas.fill(Path().box(0, 64, 1920, 8), gold);
}

}  // namespace

void drawPlace(Canvas& canvas, std::string_view name) {
    if (name == "calm") calm(canvas);
    else if (name == "stable") stable(canvas);
    else if (name == "hall") hall(canvas);
    else if (name == "gallery") gallery(canvas);
    else if (name == "gym") gym(canvas);
    else if (name == "workshop") workshop(canvas);
    else if (name == "shop") shop(canvas);
    else if (name == "stage") stage(canvas, 0x7a4bc0);
    else if (name == "redstage") stage(canvas, 0xb8324a);
    else if (name == "bluestage") stage(canvas, 0x2f6fc4);
    else drawLandscape(canvas, name);
}

namespace {

// scene PLACE [dim] ["CAPTION"]: a whole picture of a place; "title" darkens it below, "dim" all over, for lists on it
void scene(Canvas& canvas, const Order& order) {
    canvas.to = zoom(float(canvas.width) / 1920, float(canvas.height) / 1080);
    drawPlace(canvas, order.word(0));
    if (order.has("title"))
        canvas.fill(Path().box(0, 500, 1920, 580), {rgb(0x0a1a30, 0), rgb(0x0a1a30, 0.55f), {0, 520}, {0, 1080}});
    if (order.has("dim")) veil(canvas, rgb(0x0d1f38, 0.5f), rgb(0x0d1f38, 0.62f));
    write(canvas, order.caption, {160, 420, 1600, 240}, 120, rgb(0xffffff),
          {Lettering::Sans, order.language, rgb(0x0a1a30, 0.6f), 10, 0});
}

}  // namespace

Look findScene(std::string_view name) { return name == "scene" ? scene : nullptr; }

}  // namespace engine::paint
