// Font files, widths (HarfBuzz) and glyph bitmaps (SDL_ttf).
#include "engine/font.h"

#include "engine/log.h"
#include "engine/settings.h"

#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <hb.h>
#include <iterator>
#include <unordered_map>

namespace engine::font {
namespace {

constexpr int unitsPerEm = 1000;      // in which widths are told
constexpr int across = 4;             // glyphs are drawn so much wider and then averaged, for places within a pixel
constexpr char32_t latinEnd = 0x250;  // pairs below it are kerned

hb_blob_t* readFont(const std::string& file) {
    hb_blob_t* data = file.empty() ? nullptr : hb_blob_create_from_file_or_fail(file.c_str());
    if (!data || hb_face_count(data) > 0) return data;
    hb_blob_destroy(data);
    return nullptr;
}

// A font's file, which all its faces share.
struct File {
    std::string path;
    hb_blob_t* data = nullptr;
};

// Half a file may still have its letters' widths, but not their shapes. One that writes none of the game's languages, such as
// one of emoji, is of no use here either.
bool hasShapes(const std::string& file) {
    TTF_Font* font = TTF_WasInit() || TTF_Init() == 0 ? TTF_OpenFont(file.c_str(), 32) : nullptr;
    if (!font) return false;
    int left = 0, right = 0;
    for (const char32_t letter : {U'A', U'の', U'一'}) {
        if (!TTF_GlyphIsProvided32(font, letter)) continue;
        TTF_GlyphMetrics32(font, letter, &left, &right, nullptr, nullptr, nullptr);
        break;
    }
    TTF_CloseFont(font);
    return right > left;
}

// The one that the settings name; without data where they name none or it can't be read.
const File& chosenFont(bool bold) {
    const auto find = [](const char* setting) {
        const std::string path = settingPath(setting);
        if (path.empty()) return File();
        if (hb_blob_t* data = readFont(path); data && hasShapes(path)) return File{path, data};
        log("font: can't be read:", path);
        return File();
    };
    static const File files[2] = {find("font_regular"), find("font_bold")};
    return files[bold];
}

const File& systemFont(bool bold) {
    const auto find = [](const std::string& name) {
        for (const char* folder : {"/usr/share/fonts/opentype/noto/", "/usr/share/fonts/noto-cjk/", "/usr/share/fonts/",
                                   "/usr/local/share/fonts/"}) {
            const std::string path = folder + name;
            if (hb_blob_t* data = readFont(path)) return File{path, data};
            if (std::error_code error; std::filesystem::exists(path, error)) log("font: can't be read:", path);
        }
        log("font: not found; install fonts-noto-cjk or set font_regular and font_bold:", name);
        return File();
    };
    static const File files[2] = {find("NotoSansCJK-Regular.ttc"), find("NotoSansCJK-Bold.ttc")};
    return files[bold && files[true].data];        // rather thin letters than none
}

const File& symbols() {
    static const File file = [] {
        const std::string set = settingPath("font_symbols");
        const std::string path = set.empty() ? "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf" : set;
        hb_blob_t* data = readFont(path);
        if (!data && !set.empty()) log("font: can't be read:", set);
        return File{path, data};
    }();
    return file;
}

// One face of a file. Its widths come straight from the file's tables, so that a new text costs a GUI pass next to
// nothing; what draws its glyphs takes milliseconds to open, and is opened with the first one.
struct Face {
    const File& file;
    int index;
    hb_font_t* widths = nullptr;      // none without a file
    TTF_Font* glyphs = nullptr;
    int width = 0, height = 0;        // 72nds of a pixel to the em, as they are set now

    Face(const File& file, int index) : file(file), index(index) {
        if (!file.data) return;
        if (unsigned(index) >= hb_face_count(file.data)) this->index = 0;     // a font set by hand may have one face only
        hb_face_t* face = hb_face_create(file.data, unsigned(this->index));
        widths = hb_font_create(face);
        hb_font_set_scale(widths, unitsPerEm, unitsPerEm);
        hb_face_destroy(face);
    }
    ~Face() {
        hb_font_destroy(widths);
        if (glyphs) TTF_CloseFont(glyphs);
    }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    hb_codepoint_t glyphOf(char32_t code) const {
        hb_codepoint_t glyph = 0;     // the box that stands for what is missing
        if (widths) hb_font_get_nominal_glyph(widths, code, &glyph);
        return glyph;
    }
    int advance(char32_t code) const { return hb_font_get_glyph_h_advance(widths, glyphOf(code)); }

    bool open(Vec2 emSize) {
        if (!glyphs && widths && (TTF_WasInit() || TTF_Init() == 0)) {
            glyphs = TTF_OpenFontIndex(file.path.c_str(), 32, index);
            if (glyphs) TTF_SetFontHinting(glyphs, TTF_HINTING_LIGHT);
            else logOnce("font: damaged:", file.path);
        }
        if (!glyphs) return false;
        // One point at a resolution of so many dots gives sizes between whole pixels, and each axis its own.
        const int w = std::max(72, int(std::lround(emSize.x * 72))), h = std::max(72, int(std::lround(emSize.y * 72)));
        if (w != width || h != height) TTF_SetFontSizeDPI(glyphs, 1, unsigned(w), unsigned(h));
        width = w;
        height = h;
        return true;
    }
};

enum Source { Chosen, System, Symbols };
std::unordered_map<int, Face> faces;     // by source, index in the file, and whether bold

const File& fileOf(Source source, bool bold) {
    if (source == Symbols) return symbols();
    if (source == Chosen && chosenFont(bold).data) return chosenFont(bold);
    return systemFont(bold).data ? systemFont(bold) : chosenFont(!bold);
}

Face& faceOf(Source source, int index, bool bold) {
    return faces.try_emplace((index * 3 + source) * 2 + bold, fileOf(source, bold), index).first->second;
}

// A chosen font may hold Latin letters only, or none: the rest comes from the system's. What that lacks, most of all emoji,
// comes from a font of symbols where there is one.
Face& faceWith(char32_t code, int index, bool bold) {
    Face& face = faceOf(Chosen, index, bold);
    if (face.glyphOf(code)) return face;
    if (chosenFont(bold).data) {
        if (Face& system = faceOf(System, index, bold); system.glyphOf(code)) return system;
    }
    Face& other = faceOf(Symbols, 0, false);
    return other.glyphOf(code) ? other : face;
}

}  // namespace

const std::string& fontFile(bool bold) { return fileOf(systemFont(bold).data ? System : Chosen, bold).path; }

int regionFace(std::string_view region) { return region == "TC" ? 3 : region == "SC" ? 2 : 0; }

void openFonts() {
    for (const bool bold : {false, true}) {
        for (const std::string_view region : {"JP", "SC", "TC"}) advance(U'馬', regionFace(region), bold);
        kerning('A', 'V', bold);
    }
}

void closeFonts() { faces.clear(); }

float advance(char32_t code, int index, bool bold) {
    const Face& face = faceWith(code, index, bold);
    return face.widths ? float(face.advance(code)) / unitsPerEm : 0.5f;
}

float kerning(char32_t first, char32_t second, bool bold) {
    if (first <= ' ' || second <= ' ' || first >= latinEnd || second >= latinEnd) return 0;
    const Face& face = faceWith(first, 0, bold);  // Latin letters are the same in all
    if (!face.glyphOf(first) || &face != &faceWith(second, 0, bold)) return 0;
    static hb_buffer_t* const pair = hb_buffer_create();
    constexpr hb_feature_t plain[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
    const std::uint32_t letters[] = {first, second};
    hb_buffer_clear_contents(pair);
    hb_buffer_add_utf32(pair, letters, 2, 0, 2);
    hb_buffer_set_direction(pair, HB_DIRECTION_LTR);
    hb_buffer_set_script(pair, HB_SCRIPT_LATIN);
    hb_shape(face.widths, pair, plain, std::size(plain));
    unsigned count = 0;
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(pair, &count);
    int together = 0;
    for (unsigned i = 0; i < count; ++i) together += places[i].x_advance;
    return float(together - face.advance(first) - face.advance(second)) / unitsPerEm;
}

float baseline(float size) {
    // The middle of the capitals lies in the middle of the line, which also suits Chinese characters.
    static const float capital = [] {
        const Face& face = faceWith('H', 0, false);
        hb_glyph_extents_t extents{};
        if (!face.widths || !hb_font_get_glyph_extents(face.widths, face.glyphOf('H'), &extents)) return 0.73f;
        return float(extents.y_bearing) / unitsPerEm;
    }();
    return size * (lineHeight + capital) / 2;
}

const Bitmap& rasterize(char32_t code, int face, std::uint8_t style, Vec2 pixelSize, int phase) {
    static Bitmap glyph;
    static std::vector<std::uint16_t> sums;
    glyph.width = glyph.height = 0;
    Face& from = faceWith(code, face, style & Bold);
    if (!from.open({pixelSize.x * across, pixelSize.y})) return glyph;
    int minX = 0, maxX = 0, minY = 0, maxY = 0;
    if (TTF_GlyphMetrics32(from.glyphs, code, &minX, &maxX, &minY, &maxY, nullptr) != 0 || maxX <= minX || maxY <= minY)
        return glyph;
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(from.glyphs, code, SDL_Color{255, 255, 255, 255});
    if (!surface) return glyph;

    // The surface is a whole line with the glyph in it; these are the glyph's own edges there.
    const int left = std::max(0, minX), top = std::max(0, TTF_FontAscent(from.glyphs) - maxY);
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
