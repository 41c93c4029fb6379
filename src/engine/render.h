// Draws the GUI's draw list with OpenGL ES 3, and reads the finished picture back.
#pragma once
#include "engine/drawlist.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {

// A context must be current. False, with a log line, when the shaders can't be built.
bool openRenderer();
void closeRenderer();
void renderGui(const DrawList& list, int width, int height);   // over what is on the screen
// Where the GUI hides all that lies behind it; until the next call.
std::span<const Rect> hiddenParts(const DrawList& list);
// All of renderGui() but the drawing: how many vertices there are. For measuring.
std::size_t prepareGui(const DrawList& list);

// A shader program for the current context; 0, with a log line, when it can't be built.
unsigned buildProgram(const char* vertexShader, const char* fragmentShader);

// The screen's pixels as they are now, RGBA, row 0 at the top; of a part of it where it begins farther in.
std::vector<std::uint8_t> readScreen(int width, int height, int left = 0, int below = 0);
// Written beside the file and renamed, so that nobody ever finds half a picture. Any thread.
bool writePng(const std::string& file, const std::vector<std::uint8_t>& pixels, int width, int height);

// The atlas of glyphs, for the renderer.
struct GlyphCell {
    std::uint16_t x = 0, y = 0, width = 0, height = 0;   // in the atlas
    std::int16_t left = 0, top = 0;                      // from the pen, right and up, to its upper left corner
};
inline constexpr int atlasSize = 2048;
unsigned glyphAtlas();                // the GL texture
// What all glyphs of a text have in common.
struct GlyphFont {
    int face = 0;
    Vec2 pixelSize;
    std::uint64_t key = 0;
};
GlyphFont glyphFont(int face, Vec2 pixelSize);
// Null when the atlas is full: draw what has been collected, call clearGlyphs() and ask again.
const GlyphCell* glyphCell(const GlyphFont& font, char32_t code, std::uint8_t style, int phase);
void clearGlyphs();
void closeGlyphs();

}  // namespace engine
