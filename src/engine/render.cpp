// Turns the draw list into few draw calls. Everything is clipped here. Without a graphics card each pixel costs, so there is
// a program for each kind of thing, and what nothing shines through isn't blended.
#include "engine/render.h"

#include "engine/font.h"
#include "engine/log.h"
#include "engine/texture_data.h"

#include <GLES3/gl3.h>
#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <cstdio>
#include <utility>
#include <vector>

namespace engine {
namespace {

constexpr const char* guiVertexShader = R"(#version 300 es
precision highp float;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 toClip;
out vec2 at;
out vec4 tint;
void main() {
    gl_Position = vec4(position * toClip + vec2(-1.0, 1.0), 0.0, 1.0);
    at = uv;
    tint = color;
})";
// The results are multiplied by their alpha, as render textures are already.
enum class Kind : std::uint8_t { Glyph, Picture, Multiplied, Fill };
constexpr const char* fragmentShaders[] = {
    "texture(picture, at) * tint", "vec4(texture(picture, at).rgb * texture(picture, at).a, texture(picture, at).a) * tint",
    "texture(picture, at) * tint", "tint"};

struct Program {
    GLuint name = 0;
    GLint toClip = -1;
};
Program programs[std::size(fragmentShaders)];

struct Vertex {
    float x, y, u, v;
    std::uint8_t color[4];
};
struct Batch {
    Kind kind = Kind::Fill;
    bool opaque = false;
    GLuint texture = 0, sampler = 0;
    std::size_t quads = 0;
    bool fits(const Batch& other) const {
        return kind == other.kind && opaque == other.opaque && texture == other.texture && sampler == other.sampler;
    }
};

GLuint array = 0, vertexBuffer = 0, indexBuffer = 0;
GLuint nearest = 0, smooth = 0, smaller = 0;   // samplers: for pictures at their own size, drawn larger, drawn smaller
std::size_t indexedQuads = 0;
std::vector<Vertex> vertices;              // as long as it has ever been; the first `made` count
std::size_t made = 0;
std::vector<Batch> batches;

Vertex* room(std::size_t quads) {
    if (made + quads * 4 > vertices.size()) vertices.resize((made + quads * 4) * 2);
    return &vertices[made];
}

void count(const Batch& like, std::size_t quads) {
    if (batches.empty() || !batches.back().fits(like)) batches.push_back(like);
    batches.back().quads += quads;
    made += quads * 4;
}

struct Bytes {
    std::uint8_t color[4];
};
Bytes multiplied(const Color& color) {
    const auto fraction = [](float part) { return part > 0 ? std::min(part, 1.0f) : 0; };   // not a number is 0
    const float alpha = fraction(color.a) * 255;
    const auto byte = [&](float part) { return std::uint8_t(fraction(part) * alpha + 0.5f); };
    return {{byte(color.r), byte(color.g), byte(color.b), byte(1)}};
}

void put(Vertex* to, float x0, float y0, float x1, float y1, float u0, float v0, float u1, float v1, const Bytes& c) {
    to[0] = {x0, y0, u0, v0, {c.color[0], c.color[1], c.color[2], c.color[3]}};
    to[1] = {x1, y0, u1, v0, {c.color[0], c.color[1], c.color[2], c.color[3]}};
    to[2] = {x0, y1, u0, v1, {c.color[0], c.color[1], c.color[2], c.color[3]}};
    to[3] = {x1, y1, u1, v1, {c.color[0], c.color[1], c.color[2], c.color[3]}};
}

// What of the picture lies within `clip`; all of that is opaque where `solid` says so.
void drawPicture(const DrawItem& item, const Rect& clip, bool solid = false) {
    const Rect& rect = item.rect;
    const Rect shown = item.texture ? item.texture->shown : Rect{0, 0, 1, 1};
    const float x0 = std::max(rect.x + std::floor(shown.x * rect.width), clip.x);
    const float x1 = std::min(rect.x + std::ceil(shown.xMax() * rect.width), clip.xMax());
    const float y0 = std::max(rect.y + std::floor(shown.y * rect.height), clip.y);
    const float y1 = std::min(rect.y + std::ceil(shown.yMax() * rect.height), clip.yMax());
    if (!(x1 > x0 && y1 > y0)) return;
    Batch like;
    Color color = item.color;
    Vec2 from, to{1, 1};
    if (item.texture) {
        Texture::Data& picture = *item.texture;
        const GLuint texture = drawable(picture);
        if (!texture) return;                 // its pixels are still on their way
        if (picture.plain) {
            const Color& own = *picture.plain;
            color = {color.r * own.r, color.g * own.g, color.b * own.b, std::min(color.a, 1.0f) * own.a};
        } else {
            like.kind = picture.bottomUp || picture.opaque || solid ? Kind::Multiplied : Kind::Picture;
            like.texture = texture;
            const float w = float(picture.width), h = float(picture.height);
            const bool own = rect.width == w && rect.height == h && rect.x == std::floor(rect.x) && rect.y == std::floor(rect.y);
            like.sampler = own ? nearest : rect.width >= w && rect.height >= h ? smooth : smaller;
            if (picture.bottomUp) std::swap(from.y, to.y);
        }
    }
    const Bytes bytes = multiplied(color);
    like.opaque = bytes.color[3] == 255 && (!like.texture || item.texture->opaque || solid);
    const float perX = (to.x - from.x) / rect.width, perY = (to.y - from.y) / rect.height;
    put(room(1), x0, y0, x1, y1, from.x + (x0 - rect.x) * perX, from.y + (y0 - rect.y) * perY, from.x + (x1 - rect.x) * perX,
        from.y + (y1 - rect.y) * perY, bytes);
    count(like, 1);
}

void flush() {
    const std::size_t quads = made / 4;
    if (!quads) return;
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(made * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
    if (quads > indexedQuads) {
        indexedQuads = quads * 2;
        std::vector<GLuint> indices;
        indices.reserve(indexedQuads * 6);
        for (GLuint at = 0; at < indexedQuads * 4; at += 4)
            indices.insert(indices.end(), {at, at + 1, at + 2, at + 2, at + 1, at + 3});
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(GLuint)), indices.data(), GL_STATIC_DRAW);
    }
    glActiveTexture(GL_TEXTURE0);
    std::size_t first = 0;
    for (const Batch& batch : batches) {
        glUseProgram(programs[std::size_t(batch.kind)].name);
        if (batch.opaque) glDisable(GL_BLEND);
        else glEnable(GL_BLEND);
        glBindSampler(0, batch.sampler);
        if (batch.kind != Kind::Fill) glBindTexture(GL_TEXTURE_2D, batch.texture);
        glDrawElements(GL_TRIANGLES, GLsizei(batch.quads * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first * 6 * sizeof(GLuint)));
        first += batch.quads;
    }
    glBindSampler(0, 0);
    glBindVertexArray(0);
    made = 0;
    batches.clear();
}

// std::lround, but quick; pixels lie well within these bounds.
int rounded(float value) { return int(value + 32768.5f) - 32768; }

void drawText(const DrawItem& item) {
    const font::Layout& text = font::layoutAt(item.layout);
    const Rect& clip = item.clip;
    const Vec2 scale = item.scale;
    const float size = float(text.size), lineHeight = font::lineHeight * size * scale.y;
    const float column = float(item.anchor % 3) / 2, row = float(item.anchor / 3) / 2;
    const float top = item.rect.y + (item.rect.height - text.height * scale.y) * row + font::baseline(size) * scale.y;
    const Vec2 pixelSize{size * scale.x, size * scale.y};
    if (!std::isfinite(top + item.rect.x + item.rect.width + pixelSize.x) || !(clip.width > 0 && clip.height > 0)) return;
    const GlyphFont font = glyphFont(text.face, pixelSize);
    const float clipRight = clip.xMax(), clipBottom = clip.yMax();
    const Batch like{Kind::Glyph, false, glyphAtlas(), 0};
    Vertex* to = room(text.glyphs.size());
    std::size_t quads = 0;
    Bytes color{};
    int colorOf = -1, line = -1;
    float y = 0, left = 0;
    bool shows = false;
    for (const font::Glyph& glyph : text.glyphs) {
        if (glyph.code == ' ') continue;
        if (glyph.line != line) {
            line = glyph.line;
            y = std::round(top + float(line) * lineHeight);
            left = item.rect.x + (item.rect.width - text.lines[std::size_t(line)] * scale.x) * column;
            shows = y - 2 * pixelSize.y <= clipBottom && y + pixelSize.y >= clip.y;
        }
        const float pen = left + glyph.x * scale.x;
        if (!shows || pen > clipRight + pixelSize.x || pen < clip.x - 3 * pixelSize.x) continue;
        // Latin letters stand on quarters of a pixel, so that their distances stay even.
        const int quarters = glyph.wide ? rounded(pen) * 4 : rounded(pen * 4), phase = quarters & 3;
        const GlyphCell* cell = glyphCell(font, glyph.code, glyph.style, phase);
        if (!cell) {                          // the atlas is full: it begins anew with this text's rest
            if (quads) count(like, std::exchange(quads, 0));
            flush();
            clearGlyphs();
            to = room(text.glyphs.size());
            cell = glyphCell(font, glyph.code, glyph.style, phase);
        }
        if (!cell || !cell->width) continue;
        if (colorOf != glyph.color) {
            colorOf = glyph.color;
            Color own = colorOf ? font::markupColor(glyph.color) : item.color;
            own.a = item.color.a;
            color = multiplied(own);
        }
        const float x = float((quarters - phase) / 4 + cell->left), up = y - float(cell->top);
        const float x0 = std::max(x, clip.x), x1 = std::min(x + float(cell->width), clipRight);
        const float y0 = std::max(up, clip.y), y1 = std::min(up + float(cell->height), clipBottom);
        if (!(x1 > x0 && y1 > y0)) continue;
        constexpr float texel = 1.0f / atlasSize;    // one is one pixel
        const float u = (float(cell->x) - x) * texel, v = (float(cell->y) - up) * texel;
        put(to + quads++ * 4, x0, y0, x1, y1, u + x0 * texel, v + y0 * texel, u + x1 * texel, v + y1 * texel, color);
    }
    if (quads) count(like, quads);
}

// What hides the things drawn before it.
struct Solid {
    Rect rect;
    std::size_t item;
};
std::vector<Solid> solids;                 // from the last to the first

bool holds(const Rect& outer, const Rect& inner) {
    return outer.x <= inner.x && outer.y <= inner.y && outer.xMax() >= inner.xMax() && outer.yMax() >= inner.yMax();
}

// The part of an item that nothing shines through.
Rect solidPart(const DrawItem& item) {
    const Texture::Data* const picture = item.texture;
    if (!picture || !picture->gl || picture->solidWithin < 0 || item.color.a < 1) return {};
    if (picture->opaque) return DrawList::visible(item);
    // A pixel less, since its edge is smoothed.
    const float inset = float(picture->solidWithin + 1);
    const float x = std::ceil(inset * item.rect.width / float(picture->width));
    const float y = std::ceil(inset * item.rect.height / float(picture->height));
    const float left = std::ceil(item.rect.x + x), top = std::ceil(item.rect.y + y);
    return intersection({left, top, std::floor(item.rect.xMax() - x) - left, std::floor(item.rect.yMax() - y) - top}, item.clip);
}

void findSolids(const DrawList& list) {
    constexpr float worthIt = 60'000;      // pixels
    solids.clear();
    for (std::size_t i = list.items.size(); i-- > 0;) {
        const Rect part = solidPart(list.items[i]);
        const auto hides = [&](const Solid& solid) { return holds(solid.rect, part); };
        if (part.width * part.height >= worthIt && std::ranges::none_of(solids, hides)) solids.push_back({part, i});
    }
}

constexpr float worthSplitting = 30'000;   // pixels; for fewer, more corners would cost more

// A rectangle without a part of it.
std::array<Rect, 4> without(const Rect& whole, const Rect& part) {
    return {{{whole.x, whole.y, whole.width, part.y - whole.y},
             {whole.x, part.yMax(), whole.width, whole.yMax() - part.yMax()},
             {whole.x, part.y, part.x - whole.x, part.height},
             {part.xMax(), part.y, whole.xMax() - part.xMax(), part.height}}};
}

// Draws what of the rectangle isn't hidden by the solid things after that item, which are asked in turn.
void drawAround(const DrawItem& item, std::size_t number, const Rect& seen, std::size_t solid) {
    if (!(seen.width > 0 && seen.height > 0)) return;
    for (; solid < solids.size() && solids[solid].item > number; ++solid) {
        const Rect hidden = intersection(solids[solid].rect, seen);
        if (holds(hidden, seen)) return;
        if (!(hidden.width > 0 && hidden.height > 0 && hidden.width * hidden.height > worthSplitting)) continue;
        for (const Rect& part : without(seen, hidden)) drawAround(item, number, part, solid + 1);
        return;
    }
    // The middle of a panel needs no blending, only its edges do.
    const Rect core = intersection(solidPart(item), seen);
    if (!(core.width > 0 && core.height > 0 && core.width * core.height > worthSplitting)) return drawPicture(item, seen);
    drawPicture(item, core, true);
    for (const Rect& part : without(seen, core)) {
        if (part.width > 0 && part.height > 0) drawPicture(item, part);
    }
}

void makeVertices(const DrawList& list) {
    findSolids(list);
    for (std::size_t i = 0; i < list.items.size(); ++i) {
        const DrawItem& item = list.items[i];
        const Rect seen = DrawList::visible(item);
        if (item.kind == DrawItem::Kind::Picture) {
            if (item.texture) drawable(*item.texture);   // what is hidden stays ready, too
            drawAround(item, i, seen, 0);
        } else if (std::ranges::none_of(solids, [&](const Solid& solid) { return solid.item > i && holds(solid.rect, seen); })) {
            drawText(item);
        }
    }
}

}  // namespace

std::span<const Rect> hiddenParts(const DrawList& list) {
    static std::vector<Rect> parts;
    findSolids(list);
    parts.clear();
    for (const Solid& solid : solids) parts.push_back(solid.rect);
    return parts;
}

std::size_t prepareGui(const DrawList& list) {
    makeVertices(list);
    batches.clear();
    return std::exchange(made, 0);
}

unsigned buildProgram(const char* vertexShader, const char* fragmentShader) {
    const GLuint built = glCreateProgram();
    char reason[500]{};
    for (const auto& [kind, source] : {std::pair{GL_VERTEX_SHADER, vertexShader}, {GL_FRAGMENT_SHADER, fragmentShader}}) {
        const GLuint shader = glCreateShader(GLenum(kind));
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        GLint fine = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
        if (!fine) glGetShaderInfoLog(shader, sizeof reason - 1, nullptr, reason);
        glAttachShader(built, shader);
        glDeleteShader(shader);
    }
    glLinkProgram(built);
    GLint fine = 0;
    glGetProgramiv(built, GL_LINK_STATUS, &fine);
    if (fine) return built;
    if (!*reason) glGetProgramInfoLog(built, sizeof reason - 1, nullptr, reason);
    log("render: the shaders can't be built:", reason);
    glDeleteProgram(built);
    return 0;
}

bool openRenderer() {
    for (std::size_t i = 0; i < std::size(programs); ++i) {
        const std::string source = std::string(
                                       "#version 300 es\nprecision highp float;\nuniform sampler2D picture;\nin vec2 at;\n"
                                       "in vec4 tint;\nout vec4 result;\nvoid main() { result = ") +
                                   fragmentShaders[i] + "; }";
        programs[i].name = buildProgram(guiVertexShader, source.c_str());
        if (!programs[i].name) return false;
        programs[i].toClip = glGetUniformLocation(programs[i].name, "toClip");
    }
    for (const auto& [sampler, filter] :
         {std::pair(&nearest, GL_NEAREST), {&smooth, GL_LINEAR}, {&smaller, GL_LINEAR_MIPMAP_NEAREST}}) {
        glGenSamplers(1, sampler);
        glSamplerParameteri(*sampler, GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(*sampler, GL_TEXTURE_MAG_FILTER, filter == GL_NEAREST ? GL_NEAREST : GL_LINEAR);
        for (const GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glSamplerParameteri(*sampler, way, GL_CLAMP_TO_EDGE);
    }
    glGenVertexArrays(1, &array);
    glGenBuffers(1, &vertexBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    const auto column = [](GLuint index, int parts, GLenum type, GLboolean fraction, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, parts, type, fraction, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    column(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    column(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    column(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
    glBindVertexArray(0);
    indexedQuads = 0;
    return true;
}

void closeRenderer() {
    closeGlyphs();
    for (Program& program : programs) glDeleteProgram(std::exchange(program.name, 0));
    for (GLuint* sampler : {&nearest, &smooth, &smaller}) glDeleteSamplers(1, sampler);
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void renderGui(const DrawList& list, int width, int height) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    for (const GLenum off : {GL_DEPTH_TEST, GL_CULL_FACE, GL_SCISSOR_TEST, GL_STENCIL_TEST}) glDisable(off);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    for (const Program& program : programs) {
        glUseProgram(program.name);
        glUniform2f(program.toClip, 2 / float(width), -2 / float(height));
    }
    makeVertices(list);
    flush();
}

std::vector<std::uint8_t> readScreen(int width, int height, int left, int below) {
    const std::size_t row = std::size_t(width) * 4;
    std::vector<std::uint8_t> pixels(row * std::size_t(height));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(left, below, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    for (auto top = pixels.begin(), bottom = pixels.end() - std::ptrdiff_t(row); top < bottom;
         top += std::ptrdiff_t(row), bottom -= std::ptrdiff_t(row))
        std::swap_ranges(top, top + std::ptrdiff_t(row), bottom);
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
    return pixels;
}

bool writePng(const std::string& file, const std::vector<std::uint8_t>& pixels, int width, int height) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width, height, 32,
                                                              width * 4, SDL_PIXELFORMAT_RGBA32);
    const std::string half = file + ".new";
    const bool written = surface && IMG_SavePNG(surface, half.c_str()) == 0 && std::rename(half.c_str(), file.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!written) {
        std::remove(half.c_str());
        log("render: the picture can't be written:", file);
    }
    return written;
}

}  // namespace engine
