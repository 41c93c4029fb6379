// Pictures on the screen.
#include "gui/draw.h"

#include "gui/button.h"
#include "gui/textures.h"
#include "state/frame.h"

#include <algorithm>
#include <cmath>

namespace Draw2F {
namespace {

namespace gui = engine::gui;

engine::Color colorWith(float alpha) {
    engine::Color color = gui::color();
    color.a = alpha;
    return color;
}

const Texture& sizeFrame(std::span<const Texture> frames) {
    static const Texture none;
    return frames.size() > 1 ? frames[1] : none;
}

}  // namespace

void drawImage(const Texture& texture, float left, float top, float width, float height) {
    if (!texture) return;
    gui::drawTexture(gScrollStart ? engine::Rect{left, top, width, height} : PubF::ARect(left, top, width, height), texture);
}

void drawFaded(const Texture& texture, float left, float top, float width, float height, float alpha) {
    setAlpha(alpha);
    drawImage(texture, left, top, width, height);
    setAlpha(1);
}

engine::Rect screenRect(int left, int top, int width, int height) {
    if (!gScrollStart) return PubF::ARect(float(left), float(top), float(width), float(height));
    // The open view's area already counts from the screen's edge, ARect from the play area's.
    const float area = gScrollDispArea.x - PubF::AWidth_Rev(PubF::gScreenRect.x);
    const engine::Rect whole = PubF::ARect(area + float(left) - gScrollPos.x, gScrollDispArea.y + float(top) - gScrollPos.y,
                                           float(width), float(height));
    const engine::Rect view = PubF::ARect(area, gScrollDispArea.y, gScrollDispArea.width, gScrollDispArea.height);
    const engine::Rect shown = engine::intersection(whole, view);
    return shown.width > 0 ? shown : engine::Rect{};
}

void DrawTex1(const Texture& texture, float left, float top, float width, float height, int alignment) {
    if (!texture) return;
    if (alignment == -1) return drawImage(texture, left, top, width, height);
    const float ownWidth = float(texture.width()), ownHeight = float(texture.height());
    if (alignment >= 0 && alignment <= 8) {
        const int column = alignment % 3, row = alignment / 3;   // 0, 1, 2: none, half, all of the spare room
        left += float(int((width - ownWidth) * 0.5f * float(column)));
        top += float(int((height - ownHeight) * 0.5f * float(row)));
    }
    drawImage(texture, left, top, ownWidth, ownHeight);
}

void DrawTex1(const Texture& texture, float left, float top) { DrawTex1(texture, left, top, 0, 0, 0); }

int DrawTex2(const Texture& texture, float left, float top, float width, float height, float period) {
    const int channel = channelOf({left, top, width, height});
    const float alpha = pulse(gDraw_Interval.at(channel), gDraw_UpDown.at(channel), period, 1);
    record(channel, left, top, colorWith(alpha), false);
    drawFaded(texture, left, top, width, height, alpha);
    return channel;
}

int DrawTex2(const Texture& texture, float left, float top, float period) {
    return DrawTex2(texture, left, top, float(texture.width()), float(texture.height()), period);
}

void DrawTex3(std::span<const Texture> frames, int left, int top, int width, int height, AnimationDetail detail) {
    const int frame = getAnimationTexNo(left, top, width, height, int(frames.size()), detail);
    drawImage(PubF::oneOf(frames, frame), float(left), float(top), float(width), float(height));
}

void DrawTex3(std::span<const Texture> frames, int left, int top, AnimationDetail detail) {
    DrawTex3(frames, left, top, sizeFrame(frames).width(), sizeFrame(frames).height(), detail);
}

int DrawTex4(const Texture& texture, int left, int top, int width, int height, int fromLeft, int fromTop, float duration) {
    const Entrance in = entrance({float(left), float(top), float(width), float(height)}, duration);
    const bool reversed = gDraw_Reverse[in.channel];
    if (in.complete) {
        record(in.channel, float(reversed ? fromLeft : left), float(reversed ? fromTop : top), colorWith(1), true);
        drawImage(texture, float(left), float(top), float(width), float(height));
        return in.channel;
    }
    const int x = reversed ? moved(left, fromLeft, in.t) : moved(fromLeft, left, in.t);
    const int y = reversed ? moved(top, fromTop, in.t) : moved(fromTop, top, in.t);
    const float alpha = reversed ? 1 - in.t : in.t;
    record(in.channel, float(x), float(y), colorWith(alpha), false);
    drawFaded(texture, float(x), float(y), float(width), float(height), alpha);
    return in.channel;
}

int DrawTex4(const Texture& texture, int left, int top, int fromLeft, int fromTop, float duration) {
    return DrawTex4(texture, left, top, texture.width(), texture.height(), fromLeft, fromTop, duration);
}

std::pair<int, int> drawGrowing(const Texture& texture, int left, int top, int width, int height, int growType, float t) {
    const GrowOrigin origin = growOrigin(growType, left, top, width, height);
    const int x = moved(origin.x, left, t), y = moved(origin.y, top, t);
    drawFaded(texture, float(x), float(y), float(origin.width ? int(t * float(width)) : width),
              float(origin.height ? int(t * float(height)) : height), t);
    return {x, y};
}

int DrawTex5(const Texture& texture, int left, int top, int width, int height, float duration, int growType) {
    const Entrance in = entrance({float(left), float(top), float(width), float(height)}, duration);
    if (in.complete) {
        record(in.channel, float(left), float(top), colorWith(1), true);
        drawImage(texture, float(left), float(top), float(width), float(height));
        return in.channel;
    }
    const auto [x, y] = drawGrowing(texture, left, top, width, height, growType, in.t);
    record(in.channel, float(x), float(y), colorWith(in.t), false);
    return in.channel;
}

int DrawTex5(const Texture& texture, int left, int top, float duration, int growType) {
    return DrawTex5(texture, left, top, texture.width(), texture.height(), duration, growType);
}

int DrawTex6(const Texture& texture, int left, int top, int width, int height, float duration) {
    const Entrance in = entrance({float(left), float(top), float(width), float(height)}, duration);
    record(in.channel, float(left), float(top), colorWith(in.t), in.complete);
    if (in.complete) {
        drawImage(texture, float(left), float(top), float(width), float(height));
    } else {
        drawFaded(texture, float(left), float(top), float(width), float(height), in.t);
    }
    return in.channel;
}

int DrawTex6(const Texture& texture, int left, int top, float duration) {
    return DrawTex6(texture, left, top, texture.width(), texture.height(), duration);
}

void DrawTex7(const Texture& texture, int left, int top, int width, int height, float minX, float maxX, float minY, float maxY) {
    if (!texture) return;
    const float w = float(width), h = float(height);
    const engine::Rect part{float(left) + w * minX, float(top) + h * minY, w * (maxX - minX), h * (maxY - minY)};
    if (gScrollStart) {
        gui::beginGroup(part);
        gui::drawTexture({-w * minX, -h * minY, w, h}, texture);
    } else {
        gui::beginGroup(PubF::ARect(part));
        gui::drawTexture({PubF::ALeft1(-w * minX), PubF::ATop(-h * minY), PubF::AWidth(w), PubF::AHeight(h)}, texture);
    }
    gui::endGroup();
}

void DrawTex7(const Texture& texture, int left, int top, float minX, float maxX, float minY, float maxY) {
    DrawTex7(texture, left, top, texture.width(), texture.height(), minX, maxX, minY, maxY);
}

void DrawTex8(const Texture& texture, float left, float top, float width, float height, float drawnWidth, float drawnHeight) {
    drawImage(texture, left + (width - drawnWidth) * 0.5f, top + (height - drawnHeight) * 0.5f, drawnWidth, drawnHeight);
}

void DrawTex8(const Texture& texture, float left, float top, float width, float height) {
    DrawTex8(texture, left, top, width, height, float(texture.width()), float(texture.height()));
}

namespace {

std::uint32_t lastVeil = 0;                      // the pass that drew one
int drawnThen = 0;                               // and how many: a box above a panel has its own
float veils = 0;                                 // that show; part of one while it fades

int veilsDrawn() { return lastVeil == gGuiPass ? drawnThen : 0; }

}  // namespace

void Draw_Dark_BG() {
    drawnThen = veilsDrawn() + 1;
    lastVeil = gGuiPass;
    drawImage(PubF::TexPT_Dark_BG, 0, 0, float(PubF::gScreenWidth), float(PubF::gScreenHeight));
}

bool veilFades() { return veils > float(veilsDrawn()); }

void fadeVeil(bool hold) {
    constexpr float duration = 150;              // ms
    const float drawn = float(veilsDrawn());
    if (!veilFades() || (drawn > 0 && !hold)) veils = drawn;
    veils = std::min(veils, drawn + 1);
    if (veils > drawn) {
        drawFaded(PubF::TexPT_Dark_BG, 0, 0, float(PubF::gScreenWidth), float(PubF::gScreenHeight), veils - drawn);
    }
    // Whole for one more pass, since what this one opens is drawn from the next on.
    const bool held = hold && veils == std::floor(veils);
    if (drawn == 0 && !held) veils = std::max(veils - PubF::gTimeElapsed / duration, 0.0f);
}

engine::Rect Draw_Box(int left, int top, int width, int height, std::span<const Texture, 3> head,
                      std::span<const Texture, 3> body, std::span<const Texture, 3> bottom, const Texture& close) {
    // Whole pixels, so that no seam shows between the pieces; in a scroll view the units are the content's own.
    const auto across = [](int units) { return gScrollStart ? units : int(PubF::AWidth(float(units))); };
    const auto down = [](int units) { return gScrollStart ? units : int(PubF::AHeight(float(units))); };
    const int x = gScrollStart ? left : int(PubF::ALeft(float(left))), y = gScrollStart ? top : int(PubF::ATop(float(top)));
    const int leftWidth = across(head[0].width()), rightWidth = across(head[2].width());
    const int middleWidth = across(width - head[0].width() - head[2].width());
    const int headHeight = down(head[0].height()), bottomHeight = down(bottom[0].height());
    const int bodyHeight = down(height - head[0].height() - bottom[0].height());

    // The middle pieces reach two pixels under their neighbours.
    const struct { std::span<const Texture, 3> pieces; int y, height; } rows[] = {
        {head, y, headHeight}, {body, y + headHeight - 2, bodyHeight + 4}, {bottom, y + headHeight + bodyHeight, bottomHeight}};
    const struct { int x, width; } columns[] = {
        {x, leftWidth}, {x + leftWidth - 2, middleWidth + 4}, {x + leftWidth + middleWidth, rightWidth}};
    for (const auto& row : rows) {
        for (std::size_t i = 0; i < 3; ++i) {
            gui::drawTexture({float(columns[i].x), float(row.y), float(columns[i].width), float(row.height)}, row.pieces[i]);
        }
    }
    if (!close) return {};
    ButtonF::ButtonDown1(left + width - 40, top - 20, close, {}, false, 0);
    return PubF::ARect(float(left + width - 55), float(top - 25), 100, 80);
}

engine::Vec2 BeginScroll(const engine::Rect& display, engine::Vec2 position, const engine::Rect& content) {
    gScrollStart = true;
    gScrollDispArea = {display.x + PubF::AWidth_Rev(PubF::gScreenRect.x), display.y, display.width, display.height};
    gui::setScale({PubF::AWidth(1), PubF::AHeight(1)});
    // The clamped position is what shows, so the buttons of this pass report it too.
    gScrollPos = gui::beginScroll(gScrollDispArea, position, content);
    return gScrollPos;
}

void EndScroll() {
    gScrollStart = false;
    gScrollDispArea = {};
    gScrollPos = {};
    gui::endScroll();
    gui::setScale({1, 1});
}

}  // namespace Draw2F
