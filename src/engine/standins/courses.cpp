// Pictures that repeat over the grounds and buildings of the racecourses. Their edges fit each other.
#include "engine/standins/looks.h"

#include <cmath>

namespace engine::paint {
namespace {

// The same shape at every edge that it crosses.
void fillAround(Canvas& canvas, const Path& path, const Ink& ink) {
    for (const int x : {-1, 0, 1})
        for (const int y : {-1, 0, 1}) canvas.fill(Path().add(path, move(float(x * canvas.width), float(y * canvas.height))), ink);
}

// banner red "TEXT": a board along the rails
void banner(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    const Color color = colorNamed(order.word(0));
    canvas.fill(Path().box(0, 0, w, h), {lighter(color, 0.1f), darker(color, 0.12f), {0, 0}, {0, h}});
    for (int i = 0; i < 2; ++i) {
        const float x = w * float(i) / 2;
        drawIcon(canvas, "horseshoe", x + h * 0.7f, h / 2, h * 0.7f, white);
        write(canvas, order.caption, {x + h * 1.3f, 0, w / 2 - h * 1.6f, h}, h * 0.72f, white);
    }
    canvas.fill(Path().box(0, 0, w, h * 0.06f).box(0, h * 0.94f, w, h * 0.06f), rgb(0xffffff, 0.85f));
}

// stream: water that runs along
void stream(Canvas& canvas, const Order&) {
    const float w = float(canvas.width), h = float(canvas.height);
    canvas.fill(Path().box(0, 0, w, h), {rgb(0x62b6d8), rgb(0x4a9cc8), {0, 0}, {0, h}});
    for (int i = 0; i < 34; ++i) {
        const float x = w * chance(i, 1), y = h * (0.06f + 0.88f * chance(i, 2)), size = 20 + 60 * chance(i, 3);
        fillAround(canvas, Path().moveTo(x, y).curveTo(x + size * 0.3f, y - 4, x + size * 0.7f, y + 4, x + size, y).stroke(4, 0.5f),
                   rgb(0xffffff, 0.35f + 0.5f * chance(i, 4)));
    }
}

// flowers: a bed between two low hedges, colour after colour
void flowers(Canvas& canvas, const Order&) {
    const float w = float(canvas.width), h = float(canvas.height);
    constexpr unsigned petals[] = {0xffffff, 0xff7fa8, 0xffd95c, 0xe8445a};
    canvas.fill(Path().box(0, 0, w, h), rgb(0x3f8a48));
    for (int i = 0; i < 420; ++i) {
        const float x = w * chance(i, 1), y = h * (0.16f + 0.68f * chance(i, 2)), size = h * (0.035f + 0.03f * chance(i, 3));
        const Color petal = rgb(petals[int(x / w * 4 + 0.3f * (chance(i, 4) - 0.5f) + 4) % 4]);
        fillAround(canvas, Path().circle(x, y + size * 0.4f, size * 1.1f), rgb(0x2c6b3a, 0.6f));
        fillAround(canvas, Path().star(5, x, y, size * 1.25f, size * 0.75f), petal);
        fillAround(canvas, Path().circle(x, y, size * 0.35f), mix(petal, rgb(0xc98a1e), 0.7f));
    }
    canvas.fill(Path().box(0, 0, w, h * 0.13f).box(0, h * 0.87f, w, h * 0.13f), {rgb(0x3d8c4a), rgb(0x2b6a3c), {0, 0}, {0, h}});
}

// One visitor from head to hips, who has looks of her own: she waits, raises both arms, or waves a flag.
enum class Mood { Waits, Cheers, Waves };
void visitor(Canvas& canvas, int who, Mood mood, float x, float top, float foot, float size) {
    constexpr unsigned shirts[] = {0xe85d5d, 0xf2b544, 0x4f8fd9, 0xffffff, 0x57b98a, 0xb07ad6, 0xf58bb0, 0x3d4f77, 0xf4e3c3};
    constexpr unsigned hair[] = {0x2b2230, 0x5a3a28, 0x8a5b34, 0xd9b36a, 0x3a3f55};
    const Color shirt = rgb(shirts[int(chance(who, 4) * 9)]), skin = rgb(0xf6cfae);
    const float shoulder = top + size * 2, hand = top - size * 0.1f;
    if (mood == Mood::Cheers) {
        fillAround(canvas, Path().moveTo(x - size * 0.8f, shoulder).lineTo(x - size * 1.05f, hand).stroke(size * 0.42f), skin);
        fillAround(canvas, Path().moveTo(x + size * 0.8f, shoulder).lineTo(x + size * 1.05f, hand).stroke(size * 0.42f), skin);
    } else if (mood == Mood::Waves) {
        fillAround(canvas, Path().moveTo(x + size * 0.8f, shoulder).lineTo(x + size, hand - size * 0.4f).stroke(size * 0.3f), skin);
        fillAround(canvas, Path().box(x + size * 0.2f, hand - size * 0.7f, size * 1.3f, size * 0.9f),
                   rgb(shirts[int(chance(who, 7) * 9)]));
    }
    fillAround(canvas, Path().box(x - size, top + size * 1.6f, size * 2, foot - top - size * 1.6f, size * 0.7f), shirt);
    fillAround(canvas, Path().circle(x, top + size * 0.9f, size * 0.76f), rgb(hair[int(chance(who, 5) * 5)]));
    fillAround(canvas, Path().ellipse(x, top + size * 1.12f, size * 0.56f, size * 0.52f), skin);
    Path face;
    for (const float side : {-0.24f, 0.24f}) face.ellipse(x + size * side, top + size * 1.1f, size * 0.07f, size * 0.11f);
    if (mood != Mood::Waits) face.ellipse(x, top + size * 1.4f, size * 0.12f, size * 0.1f);
    fillAround(canvas, face, rgb(0x5a3a3a));
    if (chance(who, 6) > 0.86f) fillAround(canvas, Path().ellipse(x, top + size * 0.42f, size * 1.05f, size * 0.36f), rgb(0xfaf3df));   // a hat
}

// crowd: four rows of visitors on their steps; some cheer, some wave a flag
void crowd(Canvas& canvas, const Order&) {
    const float w = float(canvas.width), h = float(canvas.height);
    constexpr int rows = 4, seats = 32;
    canvas.fill(Path().box(0, 0, w, h), rgb(0x8e99ad));
    for (int row = 0; row < rows; ++row) {
        const float foot = h * float(row + 1) / rows, step = w / seats;
        canvas.fill(Path().box(0, foot - h / rows, w, h / rows), {rgb(0x6c7890), rgb(0xa4afc2), {0, foot - h / rows}, {0, foot}});
        for (int seat = 0; seat < seats; ++seat) {
            const int who = row * 67 + seat;
            if (chance(who, 1) < 0.08f) continue;
            const float x = step * (float(seat) + 0.5f + 0.25f * (chance(who, 2) - 0.5f) + (row % 2 ? 0.25f : -0.25f)), size = step * 0.44f;
            const float mood = chance(who, 6);
            visitor(canvas, who, mood < 0.3f ? Mood::Cheers : mood < 0.42f ? Mood::Waves : Mood::Waits, x,
                    foot - size * (2.9f + 0.5f * chance(who, 3)), foot, size);
        }
    }
}

// visitors: sixteen who stand side by side, above as they wait, below as they cheer
void visitors(Canvas& canvas, const Order&) {
    constexpr int count = 16;
    const float step = float(canvas.width) / count, high = float(canvas.height) / 2, size = step * 0.3f;
    for (int who = 0; who < count; ++who) {
        const Color legs = rgb(who % 3 ? 0x3d4763 : 0x8a6f5c);
        for (const bool cheers : {false, true}) {
            const float x = step * (float(who) + 0.5f), foot = high * (cheers ? 2 : 1) - 3;   // clear of the next row
            const float top = foot - high * (0.76f + 0.08f * chance(who, 3)), hips = top + size * 4;
            for (const float side : {-0.8f, 0.1f})
                canvas.fill(Path().box(x + size * side, hips - size, size * 0.7f, foot - hips + size, size * 0.2f), legs);
            visitor(canvas, who, !cheers ? Mood::Waits : who % 4 == 1 ? Mood::Waves : Mood::Cheers, x, top, hips, size);
        }
    }
}

// facade blue: a storey of windows, with the wall's own colour left to the scene
void facade(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    const Color glass = colorNamed(order.word(0));
    canvas.fill(Path().box(0, 0, w, h), rgb(0xf2f2f2));
    const int panes = 4;
    for (int i = 0; i < panes; ++i) {
        const float x = w * (float(i) + 0.1f) / panes, width = w * 0.8f / panes;
        canvas.fill(Path().box(x, h * 0.16f, width, h * 0.62f), {lighter(glass, 0.55f), darker(glass, 0.25f), {0, h * 0.16f}, {0, h * 0.78f}});
        canvas.fill(Path().moveTo(x, h * 0.6f).lineTo(x + width * 0.6f, h * 0.16f).lineTo(x + width * 0.9f, h * 0.16f).lineTo(x, h * 0.78f).close(),
                    rgb(0xffffff, 0.28f));
    }
    canvas.fill(Path().box(0, h * 0.88f, w, h * 0.12f), rgb(0xcfd4dc));
}

// cloud: a soft heap with a flat foot
void cloud(Canvas& canvas, const Order& order) {
    const float w = float(canvas.width), h = float(canvas.height);
    const int number = order.number(0);
    Path heap;
    for (int i = 0; i < 9; ++i) {
        const float x = w * (0.16f + 0.085f * float(i)), rise = std::sin(3.14159f * (float(i) + 0.5f) / 9);
        heap.ellipse(x, h * (0.68f - 0.24f * rise), w * (0.07f + 0.05f * chance(i, number)), h * (0.12f + 0.2f * rise * (0.6f + 0.4f * chance(i, number + 9))));
    }
    canvas.shadow(heap, rgb(0xffffff, 0.85f), h * 0.12f);
    const Mask inside = canvas.mask(heap);
    canvas.fill(heap, {rgb(0xffffff), rgb(0xdfe7f5), {0, h * 0.35f}, {0, h * 0.85f}});
    canvas.clip = &inside;
    canvas.fill(Path().ellipse(w / 2, h * 0.95f, w * 0.42f, h * 0.2f), rgb(0xb9c8e4, 0.6f));
    canvas.clip = nullptr;
}

// hoofs: the print of one step
void hoof(Canvas& canvas, const Order&) {
    const float w = float(canvas.width), h = float(canvas.height);
    canvas.fill(Path().ellipse(w * 0.5f, h * 0.36f, w * 0.2f, h * 0.3f), rgb(0x000000, 0.8f));
    canvas.fill(Path().ellipse(w * 0.5f, h * 0.83f, w * 0.14f, h * 0.12f), rgb(0x000000, 0.7f));
}

// puddle: the grey sky in it, and rings where drops fall
void puddle(Canvas& canvas, const Order&) {
    const float w = float(canvas.width), h = float(canvas.height);
    Path pool;
    for (int i = 0; i < 7; ++i)
        pool.ellipse(w * (0.26f + 0.08f * float(i)), h * (0.4f + 0.2f * chance(i, 1)), w * (0.1f + 0.1f * chance(i, 2)), h * (0.16f + 0.16f * chance(i, 3)));
    canvas.fill(pool, {rgb(0xdbe6f0, 0.85f), rgb(0x8ba3ba, 0.7f), {0, h * 0.1f}, {0, h * 0.9f}});
    const Mask inside = canvas.mask(pool);
    canvas.clip = &inside;
    for (int i = 0; i < 6; ++i) {
        const float x = w * (0.22f + 0.56f * chance(i, 4)), y = h * (0.3f + 0.4f * chance(i, 5)), size = h * (0.06f + 0.1f * chance(i, 6));
        canvas.fill(Path().ellipse(x, y, size * 1.3f, size).stroke(2.5f), rgb(0xffffff, 0.75f));
    }
    canvas.clip = nullptr;
}

}  // namespace

Look findCourseLook(std::string_view name) {
    static constexpr struct { std::string_view name; Look look; } looks[] = {
        {"banner", banner}, {"stream", stream}, {"puddle", puddle}, {"crowd", crowd}, {"visitors", visitors}, {"flowers", flowers}, {"facade", facade}, {"hoof", hoof}, {"cloud", cloud}};
    for (const auto& entry : looks)
        if (entry.name == name) return entry.look;
    return nullptr;
}

}  // namespace engine::paint
