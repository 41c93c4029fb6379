// Texts and figures on the screen, in design units, and the one-line text field.
#pragma once
#include "engine/gui.h"
#include "gui/colors.h"

#include <array>
#include <string>
#include <string_view>

namespace PubF {
inline std::array<engine::gui::Skin*, 6> MainSkin{};  // by language number; 0 isn't used
}

namespace Draw2F {

enum Style { Bold, Plain = 11, BoldItalic, Italic, AllBold };

// How a label looks: a factor on the language's base size, and the style of figures; AllBold is that of letters, too.
struct Font {
    float size = 1;
    int style = Bold;
};

struct Measured {
    float width = 0;  // of its place; the text's own is lineWidth()
    int height = 0;   // of the whole text, wrapped: what layouts of varying texts are built on
};

enum Alignment { UpperLeft, UpperCentre, UpperRight, MiddleLeft, Middle, MiddleRight, LowerLeft, LowerCentre, LowerRight };

Measured DrawText1(std::string_view text, float left, float top, float width, float height, Font font,
                   const engine::Color& color, Alignment alignment, bool wordWrap = false);
// In one line, smaller where the text would be wider than its place without the margin: for names and for captions in
// every language.
void drawFitted(std::string_view text, float left, float top, float width, float height, Font font,
                const engine::Color& color, Alignment alignment, float margin = 0);
// With a rim, for a text in one line or more that may stand on any ground.
void drawRimmed(std::string_view text, float left, float top, float width, float height, Font font,
                const engine::Color& color, const engine::Color& rim, Alignment alignment, bool wordWrap = false);
// What DrawText1 would measure, without drawing.
Measured measureText(std::string_view text, float width, Font font, bool wordWrap);
float lineWidth(std::string_view text, Font font);       // of a text in one line
// The font that drawFitted takes, for texts that share one or are drawn in another way.
Font fitted(std::string_view text, float width, Font font);
// The same for a text in several lines that would be higher than its place; no smaller than `least`.
Font fittedLines(std::string_view text, float width, float height, Font font, float least);

// Pulsing, sliding in, fading in; they return their draw channel.
int DrawText2(std::string_view text, float left, float top, float width, float height, Font font,
              const engine::Color& color, Alignment alignment, bool wordWrap, float period);
int DrawText3(std::string_view text, float left, float top, float width, float height, Font font,
              const engine::Color& color, Alignment alignment, bool wordWrap, float fromLeft, float fromTop, float duration);
int DrawText4(std::string_view text, float left, float top, float width, float height, Font font,
              const engine::Color& color, Alignment alignment, bool wordWrap, float duration);

// A gain or loss such as "+25" that floats away within two seconds and grows. With a room it stays in the middle of that
// and doesn't grow, so that neighbours are apart and of one size.
int DrawNumber1(std::string_view number, float left, float top, float room = 0);

// Returns the text as edited in this pass. font.style chooses the skin by its number, 0 being the language's own.
std::string InputText1(std::string_view text, int left, int top, int width, int height, Font font, int maxLength,
                       const engine::Color& color, Alignment alignment, bool wordWrap, bool secret = false);

}  // namespace Draw2F
