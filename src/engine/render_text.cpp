// The atlas: every glyph that is on the screen, at its final pixel size.
#include "engine/font.h"
#include "engine/render.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace engine {
namespace {

GLuint texture = 0;
std::unordered_map<std::uint64_t, GlyphCell> cells;
// Those asked for of late, by the end of their key: a look into the table above costs more than all the rest of a glyph.
struct Recent {
    std::uint64_t key = ~0ull;
    const GlyphCell* cell = nullptr;
};
Recent recent[4096];
int shelfX = 0, shelfY = 0, shelfHeight = 0;   // glyphs stand side by side on shelves

bool place(int width, int height, GlyphCell& cell) {
    if (shelfX + width + 1 > atlasSize) {
        shelfY += shelfHeight + 1;
        shelfX = shelfHeight = 0;
    }
    if (width + 1 > atlasSize || shelfY + height + 1 > atlasSize) return false;
    cell.x = std::uint16_t(shelfX);
    cell.y = std::uint16_t(shelfY);
    shelfX += width + 1;
    shelfHeight = std::max(shelfHeight, height);
    return true;
}

void upload(const GlyphCell& cell, const std::uint8_t* coverage) {
    glBindTexture(GL_TEXTURE_2D, glyphAtlas());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, cell.x, cell.y, cell.width, cell.height, GL_RED, GL_UNSIGNED_BYTE, coverage);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

}  // namespace

unsigned glyphAtlas() {
    if (texture) return texture;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_R8, atlasSize, atlasSize);
    for (const GLenum channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_NEAREST);
    clearGlyphs();
    return texture;
}

void clearGlyphs() {
    cells.clear();
    std::ranges::fill(recent, Recent());
    shelfX = shelfY = shelfHeight = 0;
}

GlyphFont glyphFont(int face, Vec2 pixelSize) {
    // Sizes in eighths of a pixel, up to 1000 pixels.
    const auto eighths = [](float size) { return std::uint64_t(std::lround(std::clamp(size, 1.0f, 1000.0f) * 8)); };
    const std::uint64_t width = eighths(pixelSize.x), height = eighths(pixelSize.y);
    return {face, {float(width) / 8, float(height) / 8}, std::uint64_t(face & 15) << 25 | width << 29 | height << 43};
}

const GlyphCell* glyphCell(const GlyphFont& font, char32_t code, std::uint8_t style, int phase) {
    const std::uint64_t key = font.key | code | std::uint64_t(phase) << 21 | std::uint64_t(style) << 23;
    Recent& last = recent[key * 0x9E3779B97F4A7C15u >> 52];
    if (last.key == key) return last.cell;
    if (const auto known = cells.find(key); known != cells.end()) {
        last = {key, &known->second};
        return last.cell;
    }

    const font::Bitmap& glyph = font::rasterize(code, font.face, style, font.pixelSize, phase);
    GlyphCell cell{0, 0, std::uint16_t(glyph.width), std::uint16_t(glyph.height), std::int16_t(glyph.left),
                   std::int16_t(glyph.top)};
    if (glyph.width > 0 && glyph.height > 0) {
        if (!place(glyph.width, glyph.height, cell)) return nullptr;
        upload(cell, glyph.coverage.data());
    }
    last = {key, &cells.emplace(key, cell).first->second};
    return last.cell;
}

void closeGlyphs() {
    cells.clear();
    std::ranges::fill(recent, Recent());
    if (texture) glDeleteTextures(1, &texture);
    texture = 0;
}

}  // namespace engine
