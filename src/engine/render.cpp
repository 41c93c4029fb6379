// Turns the draw list into few draw calls. Everything is clipped here, and glyphs come from a second texture that is
// always bound, so that only a new picture begins a new call.
#include "engine/render.h"

#include "engine/font.h"
#include "engine/log.h"
#include "engine/texture_data.h"

#include <GLES3/gl3.h>
#include <SDL_image.h>
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdio>
#include <utility>
#include <vector>

namespace engine {
namespace {

constexpr const char* guiVertexShader = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 toClip;
out highp vec2 at;
out lowp vec4 tint;
void main() {
    gl_Position = vec4(position * toClip + vec2(-1.0, 1.0), 0.0, 1.0);
    at = uv;
    tint = color;
})";
// Places from 2 on lie in the glyph atlas. The result is multiplied by its alpha, as render textures are already.
constexpr const char* guiFragmentShader = R"(#version 300 es
precision highp float;
uniform sampler2D picture, glyphs;
uniform bool multiplied;
in highp vec2 at;
in lowp vec4 tint;
out vec4 result;
void main() {
    if (at.x < 1.5) {
        result = texture(picture, at);
        if (!multiplied) result.rgb *= result.a;
    } else {
        result = texture(glyphs, at - 2.0);
    }
    result *= tint;
})";

struct Vertex {
    float x, y, u, v;
    std::uint8_t color[4];
};
struct Batch {
    GLuint texture = 0;
    bool multiplied = false;
    std::size_t quads = 0;
};

GLuint program = 0, array = 0, vertexBuffer = 0, indexBuffer = 0;
GLint toClip = -1, multipliedAt = -1;
std::size_t indexedQuads = 0;
std::vector<Vertex> vertices;
std::vector<Batch> batches;

// One quad, cut to the clip rectangle. `from` and `to` are the picture's places at its upper left and lower right.
void quad(const Rect& rect, const Rect& clip, Vec2 from, Vec2 to, const Color& color, GLuint texture = 0,
          bool multiplied = false) {
    const float x0 = std::max(rect.x, clip.x), x1 = std::min(rect.xMax(), clip.xMax());
    const float y0 = std::max(rect.y, clip.y), y1 = std::min(rect.yMax(), clip.yMax());
    if (!(x1 > x0 && y1 > y0)) return;
    const float perX = (to.x - from.x) / rect.width, perY = (to.y - from.y) / rect.height;
    const float u0 = from.x + (x0 - rect.x) * perX, u1 = from.x + (x1 - rect.x) * perX;
    const float v0 = from.y + (y0 - rect.y) * perY, v1 = from.y + (y1 - rect.y) * perY;
    const auto fraction = [](float part) { return part > 0 ? std::min(part, 1.0f) : 0; };   // not a number is 0
    const float alpha = fraction(color.a);
    const auto byte = [&](float part) { return std::uint8_t(fraction(part) * alpha * 255 + 0.5f); };
    const std::uint8_t r = byte(color.r), g = byte(color.g), b = byte(color.b), a = byte(1);
    vertices.insert(vertices.end(), {{x0, y0, u0, v0, {r, g, b, a}}, {x1, y0, u1, v0, {r, g, b, a}},
                                     {x0, y1, u0, v1, {r, g, b, a}}, {x1, y1, u1, v1, {r, g, b, a}}});
    // A glyph (texture 0) joins any batch, and a batch of glyphs takes the first picture that comes.
    if (batches.empty() || (texture && batches.back().texture && batches.back().texture != texture))
        batches.emplace_back();
    Batch& batch = batches.back();
    if (texture) {
        batch.texture = texture;
        batch.multiplied = multiplied;
    }
    ++batch.quads;
}

void flush() {
    const std::size_t quads = vertices.size() / 4;
    if (!quads) return;
    glBindVertexArray(array);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STREAM_DRAW);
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
        glUniform1i(multipliedAt, batch.multiplied);
        glBindTexture(GL_TEXTURE_2D, batch.texture ? batch.texture : glyphAtlas());
        glDrawElements(GL_TRIANGLES, GLsizei(batch.quads * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first * 6 * sizeof(GLuint)));
        first += batch.quads;
    }
    glBindVertexArray(0);
    vertices.clear();
    batches.clear();
}

void drawPicture(const DrawItem& item) {
    if (!item.texture) {
        constexpr float middle = 2 + 1.0f / atlasSize;   // of the filled pixels
        return quad(item.rect, item.clip, {middle, middle}, {middle, middle}, item.color);
    }
    const GLuint texture = drawable(*item.texture);
    if (!texture) return;
    const float top = item.texture->bottomUp ? 1 : 0;
    quad(item.rect, item.clip, {0, top}, {1, 1 - top}, item.color, texture, item.texture->bottomUp);
}

void drawText(const DrawItem& item) {
    const font::Layout& text = font::layoutAt(item.layout);
    const Vec2 scale = item.scale;
    const float size = float(text.size), lineHeight = font::lineHeight * size * scale.y;
    const float column = float(item.anchor % 3) / 2, row = float(item.anchor / 3) / 2;
    const float top = item.rect.y + (item.rect.height - text.height * scale.y) * row + font::baseline(size) * scale.y;
    const Vec2 pixelSize{size * scale.x, size * scale.y};
    if (!std::isfinite(top + item.rect.x + item.rect.width + pixelSize.x)) return;
    for (const font::Glyph& glyph : text.glyphs) {
        if (glyph.code == ' ') continue;
        const float y = std::round(top + float(glyph.line) * lineHeight);
        if (y - 2 * pixelSize.y > item.clip.yMax() || y + pixelSize.y < item.clip.y) continue;
        const float pen = item.rect.x + (item.rect.width - text.lines[glyph.line] * scale.x) * column + glyph.x * scale.x;
        // Latin letters stand on quarters of a pixel, so that their distances stay even.
        const int quarters = font::isWide(glyph.code) ? int(std::lround(pen)) * 4 : int(std::lround(pen * 4));
        const int phase = quarters & 3;
        const GlyphCell* cell = glyphCell(glyph.code, text.face, glyph.style, pixelSize, phase);
        if (!cell) {
            flush();
            clearGlyphs();
            cell = glyphCell(glyph.code, text.face, glyph.style, pixelSize, phase);
        }
        if (!cell || !cell->width) continue;
        Color color = item.color;
        if (glyph.color) {
            color = font::markupColor(glyph.color);
            color.a = item.color.a;
        }
        const Rect place{float((quarters - phase) / 4 + cell->left), y - float(cell->top), float(cell->width), float(cell->height)};
        const Vec2 from{2 + float(cell->x) / atlasSize, 2 + float(cell->y) / atlasSize};
        quad(place, item.clip, from, {from.x + float(cell->width) / atlasSize, from.y + float(cell->height) / atlasSize},
             color);
    }
}

}  // namespace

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
    program = buildProgram(guiVertexShader, guiFragmentShader);
    if (!program) return false;
    glUseProgram(program);
    glUniform1i(glGetUniformLocation(program, "picture"), 0);
    glUniform1i(glGetUniformLocation(program, "glyphs"), 1);
    toClip = glGetUniformLocation(program, "toClip");
    multipliedAt = glGetUniformLocation(program, "multiplied");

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
    glDeleteProgram(program);
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertexBuffer);
    glDeleteBuffers(1, &indexBuffer);
}

void renderGui(const DrawList& list, int width, int height) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    for (const GLenum off : {GL_DEPTH_TEST, GL_CULL_FACE, GL_SCISSOR_TEST, GL_STENCIL_TEST}) glDisable(off);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glUseProgram(program);
    glUniform2f(toClip, 2 / float(width), -2 / float(height));
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, glyphAtlas());
    glActiveTexture(GL_TEXTURE0);
    for (const DrawItem& item : list.items) {
        if (item.kind == DrawItem::Kind::Text) drawText(item);
        else drawPicture(item);
    }
    flush();
}

std::vector<std::uint8_t> readScreen(int width, int height) {
    const std::size_t row = std::size_t(width) * 4;
    std::vector<std::uint8_t> pixels(row * std::size_t(height));
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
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
