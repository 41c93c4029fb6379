// The immediate GUI: each pass says anew what is on the screen and takes its input in the same routine. Rectangles are
// pixels, y down, times the scale in force. The result is the draw list (drawlist.h).
#pragma once
#include "engine/texture.h"
#include "engine/types.h"

#include <string>
#include <string_view>

namespace engine::gui {

// The colour tints and fades everything drawn until it is set again; each pass begins with white.
Color color();
void setColor(const Color& color);
// Everything below is scaled by this until it is set again, {1, 1} being the identity.
void setScale(Vec2 scale);

// Stretched over the rectangle, alpha-blended. None draws nothing.
void drawTexture(const Rect& rect, const Texture& texture);

// A clip group: what is drawn inside is clipped to the rectangle and counts from its top left corner. Groups nest.
void beginGroup(const Rect& rect);
void endGroup();

// A view over content that may be larger: shifts and clips what is drawn until endScroll(), and returns the position
// clamped to the content (0 where the content is smaller than the view). Has no bars; views don't nest.
Vec2 beginScroll(const Rect& view, Vec2 position, const Rect& content);
void endScroll();

// Rows upper, middle, lower; columns left, centre, right.
enum class Anchor : std::uint8_t {
    UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight
};

struct TextStyle {
    int fontSize = 34;
    Anchor anchor = Anchor::UpperLeft;
    bool wordWrap = false;
};

// A look for texts, loaded by name: its fonts, and the styles that callers change before they draw.
struct Skin {
    std::string name;
    int face = 0;  // which regional cut of the font: for the engine
    TextStyle label, textField;
    // The regional face for Chinese and Japanese characters: "TC", "SC" or "JP".
    void setRegion(std::string_view region);
};
Skin* loadSkin(std::string_view name);  // lives for the whole run; null when there is none of that name
void setSkin(Skin* skin);               // whose fonts and styles are used from now on; null keeps the one in force
Skin* skin();

// A text in the skin's label style, clipped to its rectangle. Markup: <b>, <i>, <color=NAME> and their ends; a line
// feed or carriage return breaks the line; unknown markup shows as text.
void label(const Rect& rect, std::string_view text);
// The height of that text at this width, wrapped exactly as label() wraps it.
float labelHeight(std::string_view text, float width);
// The width of its longest line, unwrapped.
float labelWidth(std::string_view text);

// A one-line text field in the skin's textField style: returns the text as edited in this pass. maxLength counts 16-bit
// units, 0 for no limit. A tap into it, or no further than the margin beside it, takes the focus and opens the keyboard; the
// focus stays between passes. A secret shows as stars.
std::string textField(const Rect& rect, std::string_view text, int maxLength, bool secret = false, float margin = 0);
bool fieldIsBlank();   // the one drawn last shows no text, nor what an input method is about to write
void dropFocus();
// What this pass draws from here on is decoration, such as the ripple of a tap: it covers no text field.
void decorationFollows();

}  // namespace engine::gui
