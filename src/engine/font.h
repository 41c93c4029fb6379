// Fonts and shaped texts. A text is shaped once for its size and width and kept; its glyphs are drawn at their final
// pixel size (render_text.cpp). Everything is measured in design units, so that wrapping never depends on the screen.
// Main thread only: fonts of the whole program are opened there.
#pragma once
#include "engine/texture.h"
#include "engine/types.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine::font {

// Texts are written in the fonts of the settings "font_regular" and "font_bold". What these lack comes from where the system
// keeps Noto Sans CJK, and symbols and emoji from "font_symbols", else from Symbola.

// A file that writes every language, for painted texts; "" when none can be read.
const std::string& fontFile(bool bold);
// The index of a region's face in that file: "TC", "SC", "JP"; others get the Japanese one.
int regionFace(std::string_view region);
void openFonts();               // reads what new texts need, so that no GUI pass waits for it
void closeFonts();

// One line is `lineHeight` font sizes high, with the capitals in its middle.
inline constexpr float lineHeight = 1.17f;
float baseline(float size);     // from a line's top to its baseline
float advance(char32_t code, int face, bool bold);                        // in font sizes
float kerning(char32_t first, char32_t second, bool bold);                // what comes between them, mostly below 0

enum : std::uint8_t { Bold = 1, Italic = 2 };

struct Glyph {
    char32_t code = 0;
    float x = 0;                // from the line's left edge
    std::uint16_t line = 0;
    std::uint8_t style = 0;     // Bold, Italic
    std::uint8_t color = 0;     // 0: the label's; else markupColor()
    bool wide = false;          // isWide()
    std::uint32_t offset = 0;   // of its first byte in the source
};

struct Layout {
    std::string source;         // with its markup
    std::string plain;          // as it shows
    int size = 0, face = 0;
    float wrapWidth = 0;        // 0: not wrapped
    std::vector<Glyph> glyphs;
    std::vector<float> lines;   // their widths, without the spaces at their ends
    float width = 0;            // of the longest line
    float end = 0;              // where the next character would stand in the last line
    float height = 0;

    std::size_t hash = 0;       // for the cache
    std::uint32_t next = 0, lastPass = 0;
};

// The shaped text, by a number that stays valid until the next GUI pass begins. Index 0 is an empty text.
std::uint32_t layout(std::string_view text, int size, int face, float wrapWidth);
const Layout& layoutAt(std::uint32_t index);
// The same for texts that show as they are, without markup.
std::uint32_t plainLayout(std::string_view text, int size, int face);
Color markupColor(std::uint8_t index);
void beginLayoutPass();         // forgets texts that nobody has drawn for a while

// A glyph's coverage at a pixel size. `phase` is the pen's place within its pixel, in quarters.
struct Bitmap {
    int left = 0, top = 0;      // from the pen, right and UP, to the upper left corner
    int width = 0, height = 0;
    std::vector<std::uint8_t> coverage;
};
// Stays valid until the next call.
const Bitmap& rasterize(char32_t code, int face, std::uint8_t style, Vec2 pixelSize, int phase);

bool isWide(char32_t code);     // Chinese, Japanese and emoji: breaks on either side, on whole pixels

// A picture of a text in white on nothing, one pixel a design unit: for texts in the scene. None for an empty text.
Texture textPicture(std::string_view text, int size);

}  // namespace engine::font
