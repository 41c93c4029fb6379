// Font files, widths and glyph bitmaps, through SDL_ttf.
#include "engine/font.h"

#include "engine/log.h"
#include "engine/settings.h"

#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <iterator>
#include <memory>
#include <unordered_map>

namespace engine::font {
namespace {

constexpr int unitsPerEm = 1000;      // the size at which widths are measured
constexpr int across = 4;             // glyphs are drawn so much wider and then averaged, for places within a pixel
constexpr char32_t latinEnd = 0x250;  // below it: widths in a table, and kerning between pairs

std::string findFont(bool bold) {
    if (!TTF_WasInit()) TTF_Init();
    const std::string set = settingPath(bold ? "font_bold" : "font_regular");
    const std::string name = bold ? "NotoSansCJK-Bold.ttc" : "NotoSansCJK-Regular.ttc";
    std::vector<std::string> files;
    if (!set.empty()) files.push_back(set);
    for (const char* folder : {"/usr/share/fonts/opentype/noto/", "/usr/share/fonts/noto-cjk/", "/usr/share/fonts/",
                               "/usr/local/share/fonts/"})
        files.push_back(folder + name);
    for (const std::string& file : files) {
        if (TTF_Font* font = TTF_OpenFontIndex(file.c_str(), 32, 0)) {
            TTF_CloseFont(font);
            return file;
        }
        if (std::error_code error; file == set || std::filesystem::exists(file, error)) log("font: can't be read:", file);
    }
    log("font: not found; install fonts-noto-cjk or set font_regular and font_bold:", name);
    return {};
}

struct Face {
    TTF_Font* font = nullptr;
    int width = 0, height = 0;        // 72nds of a pixel to the em, as they are set now
    std::vector<float> latin;         // advances in ems; negative: not measured yet
    std::unordered_map<char32_t, float> others;
    std::unordered_map<std::uint32_t, float> pairs;

    void setSize(float emWidth, float emHeight) {
        // One point at a resolution of so many dots gives sizes between whole pixels, and each axis its own.
        const int w = std::max(72, int(std::lround(emWidth * 72))), h = std::max(72, int(std::lround(emHeight * 72)));
        if (w == width && h == height) return;
        TTF_SetFontSizeDPI(font, 1, unsigned(w), unsigned(h));
        width = w;
        height = h;
    }
};

// By the face's index in its file, twice: regular and bold.
std::unordered_map<int, std::unique_ptr<Face>> faces;

Face& faceOf(int index, bool bold) {
    std::unique_ptr<Face>& slot = faces[index * 2 + bold];
    if (slot) return *slot;
    slot = std::make_unique<Face>();
    slot->latin.assign(latinEnd, -1);
    const std::string& file = fontFile(bold);
    if (file.empty()) return *slot;
    slot->font = TTF_OpenFontIndex(file.c_str(), 32, index);
    // A font set by hand may have one face only.
    if (!slot->font) slot->font = TTF_OpenFontIndex(file.c_str(), 32, 0);
    if (slot->font) TTF_SetFontHinting(slot->font, TTF_HINTING_LIGHT);
    return *slot;
}

// What the text's own font lacks, most of all emoji, comes from a font of symbols where there is one.
Face& faceWith(char32_t code, int index, bool bold) {
    constexpr int symbolFont = -1;
    Face& face = faceOf(index, bold);
    if (code < latinEnd || !face.font || TTF_GlyphIsProvided32(face.font, code)) return face;
    std::unique_ptr<Face>& symbols = faces[symbolFont];
    if (!symbols) {
        symbols = std::make_unique<Face>();
        const std::string set = settingPath("font_symbols");
        symbols->font = TTF_OpenFont(
            set.empty() ? "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf" : set.c_str(), 32);
        if (!symbols->font && !set.empty()) log("font: can't be read:", set);
    }
    return symbols->font && TTF_GlyphIsProvided32(symbols->font, code) ? *symbols : face;
}

float measure(Face& face, char32_t code) {
    int advance = 0;
    if (!face.font) return 0.5f;
    face.setSize(unitsPerEm, unitsPerEm);
    TTF_GlyphMetrics32(face.font, code, nullptr, nullptr, nullptr, nullptr, &advance);
    return float(advance) / unitsPerEm;
}

void appendLatin(std::string& utf8, char32_t code) {
    if (code < 0x80) {
        utf8 += char(code);
    } else {
        utf8 += char(0xC0 | code >> 6);
        utf8 += char(0x80 | (code & 63));
    }
}

}  // namespace

const std::string& fontFile(bool bold) {
    static const std::string files[2] = {findFont(false), findFont(true)};
    return files[bold && !files[true].empty()];    // rather thin letters than none
}

int regionFace(std::string_view region) { return region == "TC" ? 3 : region == "SC" ? 2 : 0; }

void closeFonts() {
    for (auto& [index, face] : faces)
        if (face->font) TTF_CloseFont(face->font);
    faces.clear();
}

float advance(char32_t code, int face, bool bold) {
    Face& from = faceOf(face, bold);
    if (code < latinEnd) {
        float& known = from.latin[code];
        if (known < 0) known = measure(from, code);
        return known;
    }
    const auto [at, added] = from.others.try_emplace(code, 0.0f);
    if (added) at->second = measure(faceWith(code, face, bold), code);
    return at->second;
}

float kerning(char32_t first, char32_t second, int face, bool bold) {
    if (first <= ' ' || second <= ' ' || first >= latinEnd || second >= latinEnd) return 0;
    Face& from = faceOf(face, bold);
    if (!from.font) return 0;
    const auto [at, added] = from.pairs.try_emplace(first << 16 | second, 0.0f);
    if (!added) return at->second;
    // The library tells only the width of whole texts: the pair's, with and without kerning.
    std::string pair;
    appendLatin(pair, first);
    appendLatin(pair, second);
    from.setSize(unitsPerEm, unitsPerEm);
    int kerned = 0, plain = 0;
    TTF_SizeUTF8(from.font, pair.c_str(), &kerned, nullptr);
    TTF_SetFontKerning(from.font, 0);
    TTF_SizeUTF8(from.font, pair.c_str(), &plain, nullptr);
    TTF_SetFontKerning(from.font, 1);
    return at->second = float(kerned - plain) / unitsPerEm;
}

float baseline(float size) {
    // The middle of the capitals lies in the middle of the line, which also suits Chinese characters.
    static const float capital = [] {
        Face& face = faceOf(0, false);
        int top = 0;
        if (!face.font) return 0.73f;
        face.setSize(unitsPerEm, unitsPerEm);
        TTF_GlyphMetrics32(face.font, 'H', nullptr, nullptr, nullptr, &top, nullptr);
        return float(top) / unitsPerEm;
    }();
    return size * (lineHeight + capital) / 2;
}

const Bitmap& rasterize(char32_t code, int face, std::uint8_t style, Vec2 pixelSize, int phase) {
    static Bitmap glyph;
    static std::vector<std::uint16_t> sums;
    glyph.width = glyph.height = 0;
    Face& from = faceWith(code, face, style & Bold);
    if (!from.font) return glyph;
    from.setSize(pixelSize.x * across, pixelSize.y);
    int minX = 0, maxX = 0, minY = 0, maxY = 0;
    if (TTF_GlyphMetrics32(from.font, code, &minX, &maxX, &minY, &maxY, nullptr) != 0 || maxX <= minX || maxY <= minY)
        return glyph;
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(from.font, code, SDL_Color{255, 255, 255, 255});
    if (!surface) return glyph;

    // The surface is a whole line with the glyph in it; these are the glyph's own edges there.
    const int left = std::max(0, minX), top = std::max(0, TTF_FontAscent(from.font) - maxY);
    const int columns = std::min(maxX - minX, surface->w - left), rows = std::min(maxY - minY, surface->h - top);
    if (columns <= 0 || rows <= 0) {
        SDL_FreeSurface(surface);
        return glyph;
    }
    // Italics lean by a fifth: each row is moved by its height above the baseline.
    const float lean = style & Italic ? 0.2f * float(across) * pixelSize.x / pixelSize.y : 0;
    const auto start = [&](int row) { return minX + phase + int(std::lround(lean * (float(maxY - row) - 0.5f))); };
    const int first = std::min(start(0), start(rows - 1)), last = std::max(start(0), start(rows - 1)) + columns;

    glyph.left = int(std::floor(float(first) / across));
    glyph.top = maxY;
    glyph.width = (last - glyph.left * across + across - 1) / across;
    glyph.height = rows;
    glyph.coverage.resize(std::size_t(glyph.width) * std::size_t(rows));
    sums.resize(std::size_t(glyph.width));
    for (int row = 0; row < rows; ++row) {
        std::ranges::fill(sums, std::uint16_t(0));
        const auto* pixels = reinterpret_cast<const std::uint32_t*>(
            static_cast<const std::uint8_t*>(surface->pixels) + (top + row) * surface->pitch);
        const int offset = start(row) - glyph.left * across;
        for (int x = 0; x < columns; ++x) sums[std::size_t((offset + x) / across)] += pixels[left + x] >> 24;
        std::ranges::transform(sums, glyph.coverage.begin() + std::ptrdiff_t(row) * glyph.width,
                               [](std::uint16_t sum) { return std::uint8_t(sum / across); });
    }
    SDL_FreeSurface(surface);
    return glyph;
}

}  // namespace engine::font
