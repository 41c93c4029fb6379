// What the characters' models wear: the layers that the game tints and lays over each other. Where each part of a model
// finds its piece of them stands in assets/scenes/parts/lumar.txt.
#include "engine/standin_looks.h"

#include <cmath>

namespace engine::paint {
namespace {

const Color snow = rgb(0xffffff), shadow = rgb(0xdcdfe8), seam = rgb(0x9aa0ac);

// The pieces, in pixels of the whole picture.
constexpr std::string_view jacket = "B80 54 560 268 0", hem = "B80 358 560 42 0", belt = "B80 322 560 36 0", sleeves = "B650 0 360 240 0",
                           bottom = "B80 410 560 200 0", boots = "B650 410 360 220 0", cuffs = "B650 410 360 40 0",
                           gloves = "B830 830 194 194 0";

// outfit base STYLE SKIN: the body under its clothes, with its eyes
void base(Canvas& canvas, int style, int skin) {
    const auto fill = [&](std::string_view art, const Ink& ink) { canvas.fill(Path().draw(art), ink); };
    fill("B0 0 1024 1024 0", skinTone(skin));
    for (const std::string_view cloth : {jacket, hem, sleeves, bottom, boots, gloves}) fill(cloth, ivory);
    // A collar with its bow and brooch
    fill("B80 0 560 54 0", ivory);
    fill("B80 50 560 4 0", seam);
    fill(belt, rgb(0x2a2530));
    fill("B336 318 48 44 6", gold);
    fill("B350 330 20 20 2", rgb(0x2a2530));
    if (style == 1) {
        fill(boots, {rgb(0x4a4450), rgb(0x241f2a), {0, 410}, {0, 630}});
        fill(cuffs, rgb(0x9a6235));
    }
    for (const float side : {-1.f, 1.f}) {
        canvas.to = move(side < 0 ? 445.f : 623.f, side < 0 ? 826.f : 825.f) * zoom(178 / 68.f, 198 / 76.f) * move(side < 0 ? 72.f : -4.f, 25);
        const Mask inside = canvas.mask(Path().box(side < 0 ? -72.f : 4.f, -25, 68, 76));
        canvas.clip = &inside;
        drawModelEye(canvas, skin, side);
        canvas.clip = nullptr;
    }
}

// The jacket's pattern, in the second colour; its collar stays free.
void pattern(Canvas& canvas, int style) {
    Path path;
    for (int i = 0; i < 8; ++i) {
        if (style == 2) path.box(98 + 70.f * float(i), 54, 34, 268);
        else path.add(Path().draw("M0 170L35 200L70 170L70 215L35 245L0 215Z"), move(80 + 70.f * float(i), 0));
    }
    canvas.fill(path, snow);
}

// outfit PART [STYLE] [NUMBER] [x=LEFT] [y=TOP]: white where the game tints it
void outfit(Canvas& canvas, const Order& order) {
    const std::string_view part = order.word(0);
    const int style = order.number(1);
    const float w = float(canvas.width), h = float(canvas.height);
    canvas.to = move(-float(order.value("x=")), -float(order.value("y=")));
    if (part == "base") base(canvas, style, order.number(2));
    else if (part == "face") {
        canvas.to = zoom(w / 150, h / 197) * move(75, 104);
        drawModelFace(canvas, order.number(1));
    } else if (part == "iris") {
        const float side = order.has("left") ? -1.f : 1.f;
        canvas.to = zoom(w / 68, h / 76) * move(side < 0 ? 72.f : -4.f, 25);
        drawModelIris(canvas, side);
    } else if (part == "jacket") {
        canvas.fill(Path().draw(jacket), {snow, shadow, {0, 160}, {0, 322}});
        canvas.fill(Path().draw(hem), shadow);
        if (style == 2) canvas.fill(Path().draw(cuffs), snow);
    } else if (part == "sash") {
        pattern(canvas, style);
        canvas.fill(Path().draw(sleeves), {snow, shadow, {0, 0}, {0, 240}});
    } else if (part == "trim") {
        canvas.fill(Path().draw(bottom), {snow, shadow, {0, 410}, {0, 610}});
        if (style == 2) {
            canvas.fill(Path().box(650, 450, 360, 180), {snow, shadow, {0, 450}, {0, 630}});
            canvas.fill(Path().box(80, 584, 560, 8), seam);
        }
    } else if (part == "hair") {   // strands, and the light on them in a ring around the head
        canvas.fill(Path().box(0, 0, w, h), {rgb(0xf0f0f5), rgb(0xc4c4d2), {0, 0}, {0, h}});
        for (int i = 0; i < 14; ++i) {
            const float x = w * (float(i) + 0.7f * chance(i, order.number(1))) / 14;
            canvas.fill(Path().moveTo(x, 0).curveTo(x + 8, h * 0.3f, x - 8, h * 0.7f, x + 4, h).stroke(2.5f, 1), rgb(0x9898a8, 0.45f));
        }
        canvas.shadow(Path().box(-20, h * 0.25f, w + 40, h * 0.05f), rgb(0xffffff, 0.9f), h * 0.03f);
    } else if (part == "streaks") {
        for (int i = 0; i < 7; ++i) {
            const float x = w * (0.06f + 0.14f * float(i));
            canvas.fill(Path().moveTo(x, 0).curveTo(x + 20, h * 0.3f, x - 15, h * 0.7f, x + 10, h).stroke(17, 5), snow);
        }
    }
}

}  // namespace

Look findModelLook(std::string_view name) { return name == "outfit" ? outfit : nullptr; }

}  // namespace engine::paint
