// Texts and figures on the screen.
#include "gui/label.h"

#include "engine/clock.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/records.h"
#include "text/txtf.h"

#include <algorithm>
#include <cmath>

namespace Draw2F {
namespace {

namespace gui = engine::gui;

int baseSize(int skin) { return skin == 1 || skin == 3 ? 38 : skin == 4 ? 32 : 34; }

// Numbers and plain English look the same in every language.
int skinOf(std::string_view text) { return PubF::CheckisNumber(text) || PubF::CheckisEnglish(text) ? 2 : PubF::gLang; }

void useSkin(int index) {
    if (index < 1 || index > 5 || !PubF::MainSkin[std::size_t(index)]) index = 2;
    gui::setSkin(PubF::MainSkin[std::size_t(index)]);
}

// Chooses the skin and style for a text, and wraps what the style is for in its markup.
std::string_view prepare(std::string_view text, const Font& font, Alignment alignment, bool wordWrap) {
    static std::string marked;   // kept, so that a pass allocates nothing
    const int skin = skinOf(text);
    const bool allBold = font.style == AllBold;
    if (allBold || PubF::CheckisNumber(text)) {
        const bool bold = allBold || font.style < Plain || font.style == BoldItalic;
        const bool italic = font.style == BoldItalic || font.style == Italic;
        if (bold || italic) {
            marked.assign(bold ? "<b>" : "").append(italic ? "<i>" : "").append(text);
            marked.append(italic ? "</i>" : "").append(bold ? "</b>" : "");
            text = marked;
        }
    }
    useSkin(skin);
    if (gui::Skin* current = gui::skin()) {
        current->label = {int(font.size * float(baseSize(skin))), gui::Anchor(alignment), wordWrap};
    }
    return text;
}

// Opens the play area's scale around something drawn in design units while no scroll view is open, and moves its left
// edge there.
struct DesignScale {
    float offset = 0;
    DesignScale() {
        if (gScrollStart) return;
        gui::setScale({PubF::AWidth(1), PubF::AHeight(1)});
        offset = PubF::AWidth_Rev(PubF::gScreenRect.x);
    }
    ~DesignScale() {
        if (!gScrollStart) gui::setScale({1, 1});
    }
};

engine::Color faded(engine::Color color, float alpha) {
    color.a = alpha;
    return color;
}

}  // namespace

Measured DrawText1(std::string_view text, float left, float top, float width, float height, Font font,
                   const engine::Color& color, Alignment alignment, bool wordWrap) {
    if (text.empty()) return {};
    const engine::Color before = gui::color();
    gui::setColor(color);
    text = prepare(text, font, alignment, wordWrap);
    {
        const DesignScale scale;
        gui::label({left + scale.offset, top, width, height}, text);
    }
    gui::setColor(before);
    return {width, int(gui::labelHeight(text, width))};
}

void drawFitted(std::string_view text, float left, float top, float width, float height, Font font,
                const engine::Color& color, Alignment alignment, float margin) {
    DrawText1(text, left, top, width, height, fitted(text, width - margin, font), color, alignment);
}

void drawRimmed(std::string_view text, float left, float top, float width, float height, Font font,
                const engine::Color& color, const engine::Color& rim, Alignment alignment, bool wordWrap) {
    for (const engine::Vec2 shift : {engine::Vec2{-2, -2}, engine::Vec2{2, -2}, engine::Vec2{-2, 2}, engine::Vec2{2, 3}})
        DrawText1(text, left + shift.x, top + shift.y, width, height, font, rim, alignment, wordWrap);
    DrawText1(text, left, top, width, height, font, color, alignment, wordWrap);
}

Measured measureText(std::string_view text, float width, Font font, bool wordWrap) {
    if (text.empty()) return {};
    return {width, int(gui::labelHeight(prepare(text, font, UpperLeft, wordWrap), width))};
}

float lineWidth(std::string_view text, Font font) {
    return text.empty() ? 0 : gui::labelWidth(prepare(text, font, UpperLeft, false));
}

Font fitted(std::string_view text, float width, Font font) {
    const float needed = lineWidth(text, font);
    if (needed <= width) return font;
    // Texts have whole sizes, cut down: the half keeps the one found here.
    const float base = float(baseSize(skinOf(text))), largest = std::floor(std::floor(font.size * base) * width / needed);
    font.size = (largest + 0.5f) / base;
    return font;
}

Font fittedLines(std::string_view text, float width, float height, Font font, float least) {
    while (font.size > least && float(measureText(text, width, font, true).height) > height)
        font.size = std::max(font.size * 0.9f, least);
    return font;
}

int DrawText2(std::string_view text, float left, float top, float width, float height, Font font,
              const engine::Color& color, Alignment alignment, bool wordWrap, float period) {
    const int channel = channelOf({left, top, width, height});
    const engine::Color now = faded(color, pulse(gDraw_Interval.at(channel), gDraw_UpDown.at(channel), period, 0));
    record(channel, left, top, now, false);
    DrawText1(text, left, top, width, height, font, now, alignment, wordWrap);
    return channel;
}

int DrawText3(std::string_view text, float left, float top, float width, float height, Font font,
              const engine::Color& color, Alignment alignment, bool wordWrap, float fromLeft, float fromTop,
              float duration) {
    const Entrance in = entrance({left, top, width, height}, duration);
    if (in.complete) {
        record(in.channel, left, top, faded(color, 1), true);
        DrawText1(text, left, top, width, height, font, color, alignment, wordWrap);
        return in.channel;
    }
    const float x = float(moved(int(fromLeft), int(left), in.t)), y = float(moved(int(fromTop), int(top), in.t));
    const engine::Color now = faded(color, color.a * in.t);
    record(in.channel, x, y, now, false);
    DrawText1(text, x, y, width, height, font, now, alignment, wordWrap);
    return in.channel;
}

int DrawText4(std::string_view text, float left, float top, float width, float height, Font font,
              const engine::Color& color, Alignment alignment, bool wordWrap, float duration) {
    return DrawText3(text, left, top, width, height, font, color, alignment, wordWrap, left, top, duration);
}

int DrawNumber1(std::string_view number, float left, float top, float room) {
    constexpr float length = 2, cellWidth = 45, cellHeight = 55;
    const int channel = channelOf({left, top, cellWidth, cellHeight});
    float& clock = gDraw_Interval.at(channel);
    if (clock == length || number == "+0" || number == "-0") {
        gDraw_Finish.at(channel) = true;
        return channel;
    }
    clock = std::min(clock + engine::clock::frameTime(), length);

    float y = top;
    if (clock > 0.5f) y += (clock - 0.5f) * 130 * (number.starts_with('+') ? -1.0f : 1.0f);
    const float width = cellWidth * float(number.size());
    const float size = room > 0 ? room / std::max(width, 3 * cellWidth) : std::max(clock, 1.0f);
    float x = left + ((room > 0 ? room : width) - width * size) / 2;

    const engine::Color before = gui::color(), now = faded(before, clock <= 1 ? 1 : length - clock);
    record(channel, x, top, now, false);
    gui::setColor(now);
    const Texture* digits = &PubF::Texnum2[0];
    for (const char character : number) {
        const Texture* picture = nullptr;
        if (character == '-') {
            picture = &PubF::Texnum_less;
            digits = &PubF::Texnum1[0];
        } else if (character == '+') {
            picture = &PubF::Texnum_add;
            digits = &PubF::Texnum2[0];
        } else if (character >= '0' && character <= '9') {
            picture = digits + (character - '0');
        }
        if (picture) drawImage(*picture, x, y, cellWidth * size, cellHeight * size);
        x += cellWidth * size;
    }
    gui::setColor(before);
    return channel;
}

std::string InputText1(std::string_view text, int left, int top, int width, int height, Font font, int maxLength,
                       const engine::Color& color, Alignment alignment, bool wordWrap, bool secret) {
    const engine::Color before = gui::color();
    const int skin = font.style == 0 ? PubF::gLang : font.style;
    const float x = float(left), y = float(top), w = float(width), h = float(height);

    gui::setColor({0, 0, 0, 1});
    drawImage(PubF::TexPT_line1, x, y, w, h);
    gui::setColor(color);
    useSkin(skin);
    if (gui::Skin* current = gui::skin()) {
        current->textField = {int(font.size * float(baseSize(skin))), gui::Anchor(alignment), wordWrap};
    }
    std::string edited;
    {
        const DesignScale scale;
        constexpr float margin = 20;
        edited = gui::textField({x + scale.offset + margin, y, w - 2 * margin, h}, text, maxLength, secret, margin);
    }
    if (gui::fieldIsBlank()) {
        DrawText1(TxtF::Input_ClickToEdit, x + 40, y, w, h, font, {0.5f, 0.5f, 0.5f, 1}, alignment, wordWrap);
    }
    gui::setColor(before);
    return edited;
}

}  // namespace Draw2F
