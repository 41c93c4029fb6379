// Markup, line breaks, and the cache of shaped texts.
#include "engine/font.h"
#include "engine/utf8.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <functional>
#include <iterator>

namespace engine::font {

namespace {

struct NamedColor {
    std::string_view name;
    std::uint32_t rgb;
};
constexpr NamedColor colors[] = {
    {"aqua", 0x00ffff}, {"black", 0x000000}, {"blue", 0x0000ff}, {"brown", 0xa52a2a}, {"cyan", 0x00ffff},
    {"darkblue", 0x0000a0}, {"fuchsia", 0xff00ff}, {"green", 0x008000}, {"grey", 0x808080}, {"lightblue", 0xadd8e6},
    {"lime", 0x00ff00}, {"magenta", 0xff00ff}, {"maroon", 0x800000}, {"navy", 0x000080}, {"olive", 0x808000},
    {"orange", 0xffa500}, {"purple", 0x800080}, {"red", 0xff0000}, {"silver", 0xc0c0c0}, {"teal", 0x008080},
    {"white", 0xffffff}, {"yellow", 0xffff00},
};

constexpr std::u32string_view noLineStart = U"、。，．・：；？！…‥ー）」』】〕》〉”’％々ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ,.!?:;)]}%";
constexpr std::u32string_view noLineEnd = U"（「『【〔《〈“‘([{";

// What has no glyph of its own: control characters, soft hyphens, joiners, direction marks, and the selectors that say
// how an emoji looks.
bool invisible(char32_t c) {
    return c < ' ' || c == 127 || c == 0xAD || (c >= 0x200B && c <= 0x200F) || c == 0x2060 ||
           (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

bool mayBreak(char32_t before, char32_t after) {
    if (after == ' ') return false;                       // spaces hang over the line's end
    if (before == ' ') return true;
    if (!isWide(before) && !isWide(after)) return false;
    return noLineStart.find(after) == noLineStart.npos && noLineEnd.find(before) == noLineEnd.npos;
}

// The style in force while a text is read. Ends match their beginnings, as tags do.
struct Markup {
    int bold = 0, italic = 0;
    std::vector<std::uint8_t> colors;

    // Takes a tag at the text's start, and returns its length: 0 when there is none that it knows.
    std::size_t take(std::string_view text) {
        const std::size_t end = text.find('>');
        if (end == text.npos) return 0;
        const std::string_view tag = text.substr(1, end - 1);
        if (tag == "b") ++bold;
        else if (tag == "i") ++italic;
        else if (tag == "/b" && bold) --bold;
        else if (tag == "/i" && italic) --italic;
        else if (tag == "/color" && !colors.empty()) colors.pop_back();
        else if (tag.starts_with("color=")) {
            const auto found = std::ranges::find(font::colors, tag.substr(6), &NamedColor::name);
            if (found == std::end(font::colors)) return 0;
            colors.push_back(std::uint8_t(found - std::begin(font::colors) + 1));
        } else return 0;
        return end + 1;
    }
};

void shape(Layout& out, bool marked) {
    static Markup markup;
    markup.bold = markup.italic = 0;
    markup.colors.clear();
    out.plain.clear();
    out.glyphs.clear();
    out.lines.clear();
    out.width = 0;

    const std::string_view text = out.source;
    const float size = float(out.size), limit = out.wrapWidth > 0 ? out.wrapWidth + 0.01f : 1e9f;
    std::size_t lineStart = 0, breakAt = 0;     // glyphs
    float pen = 0;
    char32_t before = 0;
    const auto endLine = [&](std::size_t end, float endX) {   // the first glyph behind it, and where that would stand
        std::size_t visible = end;
        while (visible > lineStart && out.glyphs[visible - 1].code == ' ') --visible;
        const float width = visible == end ? endX : visible == lineStart ? 0 : out.glyphs[visible].x;
        out.lines.push_back(width);
        out.width = std::max(out.width, width);
        lineStart = breakAt = end;
    };

    for (std::size_t at = 0; at < text.size();) {
        if (marked && text[at] == '<') {
            if (const std::size_t length = markup.take(text.substr(at))) {
                at += length;
                continue;
            }
        }
        const std::size_t begin = at;
        auto [code, length] = utf8::first(text.substr(at));
        at += length;
        out.plain.append(text.substr(begin, length));
        if (code == '\r' && at < text.size() && text[at] == '\n') continue;   // they end one line together
        if (code == '\n' || code == '\r') {
            endLine(out.glyphs.size(), pen);
            pen = 0;
            before = 0;
            continue;
        }
        if (code == '\t' || code == 0xA0) code = ' ';
        if (invisible(code)) continue;

        const std::uint8_t style = std::uint8_t((markup.bold ? Bold : 0) | (markup.italic ? Italic : 0));
        const float step = size * advance(code, out.face, style & Bold);
        pen += size * kerning(before, code, style & Bold);
        if (before && mayBreak(before, code)) breakAt = out.glyphs.size();
        if (pen + step > limit && code != ' ' && out.glyphs.size() > lineStart) {
            // A word that is wider than the line breaks where the line ends.
            const std::size_t next = breakAt > lineStart ? breakAt : out.glyphs.size();
            const float moved = next < out.glyphs.size() ? out.glyphs[next].x : pen;
            endLine(next, moved);
            pen -= moved;
            for (std::size_t i = next; i < out.glyphs.size(); ++i) {
                out.glyphs[i].x -= moved;
                ++out.glyphs[i].line;
            }
        }
        out.glyphs.push_back({code, pen, std::uint16_t(std::min<std::size_t>(out.lines.size(), 65535)), style,
                              markup.colors.empty() ? std::uint8_t(0) : markup.colors.back(), isWide(code), std::uint32_t(begin)});
        pen += step;
        before = code;
    }
    endLine(out.glyphs.size(), pen);
    out.end = pen;
    out.height = float(out.lines.size()) * lineHeight * size;
}

// The cache: layouts stay in place, and a table of chains finds them.
std::deque<Layout> layouts(1);
std::vector<std::uint32_t> chains(1024);
std::vector<std::uint32_t> unused;
std::uint32_t pass = 0;
constexpr std::uint32_t keptPasses = 600;

std::uint32_t find(std::string_view text, int size, int face, float wrapWidth, bool marked) {
    if (text.empty() || size <= 0) return 0;
    // Two entries of one text differ in their hashes when they differ in kind, so that the hash needn't be backed up by
    // a comparison of size, face and markup.
    const int kind = size * 64 + face * 2 + marked;
    const std::size_t hash = std::hash<std::string_view>{}(text) ^ std::size_t(kind) * 0x9E3779B97F4A7C15u;
    std::uint32_t& chain = chains[(hash ^ hash >> 32) % chains.size()];
    for (std::uint32_t index = chain; index; index = layouts[index].next) {
        Layout& known = layouts[index];
        if (known.hash != hash || known.wrapWidth != wrapWidth || known.source != text) continue;
        known.lastPass = pass;
        return index;
    }
    std::uint32_t index = 0;
    if (unused.empty()) {
        index = std::uint32_t(layouts.size());
        layouts.emplace_back();
    } else {
        index = unused.back();
        unused.pop_back();
    }
    Layout& made = layouts[index];
    made.source = text;
    made.size = size;
    made.face = face;
    made.wrapWidth = wrapWidth;
    made.hash = hash;
    made.lastPass = pass;
    shape(made, marked);
    made.next = chain;
    chain = index;
    return index;
}

}  // namespace

bool isWide(char32_t c) {
    return (c >= 0x2E80 && c <= 0x9FFF) || (c >= 0xAC00 && c <= 0xD7A3) || (c >= 0xF900 && c <= 0xFAFF) ||
           (c >= 0xFF00 && c <= 0xFFEF) || c >= 0x1F000;
}

std::uint32_t layout(std::string_view text, int size, int face, float wrapWidth) {
    return find(text, size, face, wrapWidth, true);
}
std::uint32_t plainLayout(std::string_view text, int size, int face) { return find(text, size, face, 0, false); }
const Layout& layoutAt(std::uint32_t index) { return layouts[index]; }

Color markupColor(std::uint8_t index) {
    const std::uint32_t rgb = colors[index - 1].rgb;
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}

void beginLayoutPass() {
    if (++pass % keptPasses) return;
    for (std::uint32_t& chain : chains) {
        for (std::uint32_t* link = &chain; *link;) {
            Layout& known = layouts[*link];
            if (pass - known.lastPass < keptPasses) {
                link = &known.next;
                continue;
            }
            unused.push_back(*link);
            *link = known.next;
        }
    }
}

Texture textPicture(std::string_view text, int size) {
    const Layout& shaped = layoutAt(layout(text, size, 0, 0));
    const int width = int(std::ceil(shaped.width)) + 2, height = int(std::ceil(shaped.height));
    if (shaped.glyphs.empty()) return {};
    Texture picture = createTexture(width, height);
    if (!picture) return {};
    const std::span<Color> pixels = picture.pixels();
    for (const Glyph& glyph : shaped.glyphs) {
        const Bitmap& bitmap = rasterize(glyph.code, shaped.face, glyph.style, {float(size), float(size)}, 0);
        const Color color = glyph.color ? markupColor(glyph.color) : Color{};
        const int left = 1 + int(std::lround(glyph.x + (shaped.width - shaped.lines[glyph.line]) / 2)) + bitmap.left;
        const int top = int(std::lround(float(glyph.line) * lineHeight * float(size) + baseline(float(size)))) - bitmap.top;
        for (int y = std::max(0, -top); y < bitmap.height && top + y < height; ++y) {
            for (int x = std::max(0, -left); x < bitmap.width && left + x < width; ++x) {
                const float alpha = float(bitmap.coverage[std::size_t(y * bitmap.width + x)]) / 255;
                Color& pixel = pixels[std::size_t((height - 1 - top - y) * width + left + x)];
                if (alpha > pixel.a) pixel = {color.r, color.g, color.b, alpha};
            }
        }
    }
    picture.upload();
    return picture;
}

}  // namespace engine::font
