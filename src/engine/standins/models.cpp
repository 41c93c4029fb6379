// What the characters' models wear: the layers that the game tints and lays over each other. Where each part of a model
// finds its piece of them stands in assets/scenes/parts/lumar.txt.
#include "engine/scene.h"
#include "engine/standins.h"
#include "engine/standins/looks.h"

namespace engine::paint {
namespace {

const Color snow = rgb(0xffffff), shadow = rgb(0xdcdfe8), seam = rgb(0x9aa0ac);

// The pieces, in pixels of the whole picture. Skin is left of them all.
constexpr std::string_view sleeves = "B844 0 180 240 0", gloves = "B844 250 180 150 0", boots = "B844 410 180 220 0",
                           cuffs = "B844 410 180 40 0", bottom = "B80 630 360 190 0", silk = "B450 635 190 110 0";
constexpr int patterns = 8;            // a jacket for each, as it is seen from in front
Map jacketAt(int pattern) { return move(80 + 190.f * float(pattern % 4) + 95, 310.f * float(pattern / 4) - 100); }
const Path jacket = Path().box(-95, 100, 190, 226, 0).box(-95, 360, 190, 50, 0), belt = Path().box(-95, 326, 190, 34, 0);

// outfit base STYLE SKIN: the body under its clothes, with eyes and mouths
void base(Canvas& canvas, int style, int skin) {
    const auto fill = [&](std::string_view art, const Ink& ink) { canvas.fill(Path().draw(art), ink); };
    fill("B0 0 1024 1024 0", skinTone(skin));
    for (const std::string_view cloth : {sleeves, bottom, boots, gloves}) fill(cloth, ivory);
    if (style == 1) {
        fill(boots, {rgb(0x4a4450), rgb(0x241f2a), {0, 410}, {0, 630}});
        fill(cuffs, rgb(0x9a6235));
    }
    const Map whole = canvas.to;
    for (int pattern = 0; pattern < patterns; ++pattern) {
        canvas.to = whole * jacketAt(pattern);
        canvas.fill(belt, rgb(0x2a2530));
        canvas.fill(Path().box(-13, 328, 26, 30, 4), gold);
    }
    const auto piece = [&](const Map& place, Rect part, auto&& draw) {
        canvas.to = whole * place;
        const Mask inside = canvas.mask(Path().box(part.x, part.y, part.width, part.height));
        canvas.clip = &inside;
        draw();
        canvas.clip = nullptr;
    };
    for (const float side : {-1.f, 1.f}) {
        const float left = side < 0 ? -72.f : 4.f;
        piece(move(side < 0 ? 445.f : 623.f, side < 0 ? 826.f : 825.f) * zoom(178 / 68.f, 198 / 76.f) * move(-left, 25),
              {left, -52, 68, 103}, [&] { drawModelEye(canvas, skin, side); });
    }
    for (int mouth = 0; mouth < 3; ++mouth) {
        piece(move(80 + 120.f * float(mouth), 840) * zoom(2.6f) * move(22, -50), {-22, 50, 44, 32},
              [&] { drawModelMouth(canvas, skin, mouth); });
    }
}

// On each jacket, where its belt leaves it free.
void onJackets(Canvas& canvas, auto&& draw) {
    const Map whole = canvas.to;
    for (int pattern = 0; pattern < patterns; ++pattern) {
        canvas.to = whole * jacketAt(pattern);
        const Mask inside = canvas.mask(jacket);
        canvas.clip = &inside;
        draw(pattern);
        canvas.clip = nullptr;
    }
    canvas.to = whole;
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
        onJackets(canvas, [&](int) { canvas.fill(jacket, {snow, shadow, {0, 150}, {0, 410}}); });
        canvas.fill(Path().draw(silk), snow);
        if (style == 2) canvas.fill(Path().draw(cuffs), snow);
    } else if (part == "sash") {
        onJackets(canvas, [&](int pattern) { drawModelPattern(canvas, pattern); });
        canvas.fill(Path().draw(sleeves), {snow, shadow, {0, 0}, {0, 240}});
    } else if (part == "trim") {
        canvas.fill(Path().draw(bottom), {snow, shadow, {0, 630}, {0, 820}});
        if (style == 2) {
            canvas.fill(Path().box(844, 450, 180, 180), {snow, shadow, {0, 450}, {0, 630}});
            canvas.fill(Path().box(80, 798, 360, 7), seam);
        }
    } else if (part == "hair") {   // strands, and the light on them in a ring around the head
        canvas.fill(Path().box(0, 0, w, h), {white, rgb(0xe6e6ee), {0, 0}, {0, h}});
        for (int i = 0; i < 14; ++i) {
            const float x = w * (float(i) + 0.7f * chance(i, order.number(1))) / 14;
            canvas.fill(Path().moveTo(x, 0).curveTo(x + 8, h * 0.3f, x - 8, h * 0.7f, x + 4, h).stroke(2.5f, 1), rgb(0xb4b4c0, 0.4f));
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

void engine::wearLooksOf(const Object& model, int portrait) {
    for (Object part : model.children()) {
        if (model.name() == "worn") {
            const std::string_view look = part.name(), kind = look.substr(0, look.find_first_of("0123456789"));
            part.setActive(look.substr(kind.size()) == std::to_string(paint::portraitTrait(portrait, kind)));
        }
        wearLooksOf(part, portrait);
    }
}
