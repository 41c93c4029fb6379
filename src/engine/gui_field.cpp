// The one-line text field: focus, caret, editing keys and input methods.
#include "engine/app.h"
#include "engine/clock.h"
#include "engine/font.h"
#include "engine/gui.h"
#include "engine/gui_state.h"
#include "engine/input.h"
#include "engine/utf8.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine::gui {
namespace {

// A field is known again by its middle on the screen, so that it keeps the focus while it moves or the window changes.
struct Focus {
    bool on = false, drawn = false;
    Vec2 middle;                 // as a fraction of the screen
    std::size_t caret = 0;       // a byte offset
    float scroll = 0;            // design units that a long text is moved to the left
    double since = 0;            // when the caret moved last: it shows at once, then blinks
    std::string scene;
} focus;

// The field in which this pass's touch began; it gets the focus unless something drawn later covers it.
struct Touched {
    bool any = false;
    Rect shown;
    std::size_t item = 0;        // its place in the draw list
    Focus focus;
} touched;
bool touchBefore = false, blank = true;
constexpr std::size_t noDecoration = std::size_t(-1);
std::size_t decoration = noDecoration;   // from this item of the draw list on

int length(std::string_view text) {
    int count = 0;
    for (const char c : text) count += utf8::units(c);
    return count;
}
std::size_t nextCharacter(std::string_view text, std::size_t at) {
    if (at < text.size()) ++at;
    while (at < text.size() && !utf8::begins(text[at])) ++at;
    return at;
}
std::size_t characterBefore(std::string_view text, std::size_t at) {
    if (at) --at;
    while (at && !utf8::begins(text[at])) --at;
    return at;
}
// As many whole characters of the text as fit.
std::string_view fitting(std::string_view text, int room) {
    std::size_t end = 0;
    while (end < text.size() && (room -= utf8::units(text[end])) >= 0) end = nextCharacter(text, end);
    return text.substr(0, end);
}

// A secret shows as one star a character. From a place in the text to the same in what shows, and back.
std::string stars(std::string_view text) { return std::string(std::size_t(std::ranges::count_if(text, utf8::begins)), '*'); }
std::size_t textPlace(std::string_view text, std::size_t star) {
    std::size_t at = 0;
    while (star--) at = nextCharacter(text, at);
    return at;
}

void edit(std::string& text, int maxLength) {
    std::size_t& caret = focus.caret;
    caret = std::min(caret, text.size());
    while (caret && caret < text.size() && !utf8::begins(text[caret])) --caret;
    for (const auto& [key, typed] : input::edits()) {
        focus.since = clock::realTime();
        if (!typed.empty()) {
            const std::string_view part = maxLength > 0 ? fitting(typed, maxLength - length(text)) : std::string_view(typed);
            text.insert(caret, part);
            caret += part.size();
        } else if (key == "backspace" || key == "delete") {
            const std::size_t from = key == "delete" ? caret : characterBefore(text, caret);
            text.erase(from, (key == "delete" ? nextCharacter(text, caret) : caret) - from);
            caret = from;
        } else if (key == "left") {
            caret = characterBefore(text, caret);
        } else if (key == "right") {
            caret = nextCharacter(text, caret);
        } else if (key == "home") {
            caret = 0;
        } else if (key == "end") {
            caret = text.size();
        } else if (key == "return" || key == "escape") {
            dropFocus();
            return;
        }
    }
}

// Where the character that begins at this byte stands.
float placeOf(const font::Layout& layout, std::size_t offset) {
    const auto glyph = std::ranges::lower_bound(layout.glyphs, offset, {}, &font::Glyph::offset);
    return glyph == layout.glyphs.end() ? layout.end : glyph->x;
}

// The byte at which a caret stands nearest to a place.
std::size_t caretAt(const font::Layout& layout, float x) {
    std::size_t best = layout.source.size();
    float distance = std::fabs(layout.end - x);
    for (const font::Glyph& glyph : layout.glyphs) {
        if (std::fabs(glyph.x - x) >= distance) continue;
        distance = std::fabs(glyph.x - x);
        best = glyph.offset;
    }
    return best;
}

// Where the caret stands in what shows: within the input method's text, if there is any, or among the stars.
std::size_t shownCaret(std::string_view edited, std::string_view shown, std::size_t composedSize, bool secret) {
    if (secret) return stars(edited.substr(0, focus.caret)).size();
    std::size_t caret = focus.caret;
    const std::size_t end = caret + composedSize;
    for (int i = 0; i < input::compositionCaret() && caret < end; ++i) caret = nextCharacter(shown, caret);
    return caret;
}

// Where an input method shows its suggestions. The library wants the window's own units, which may be several pixels each.
void suggestAt(const Rect& place) {
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const float x = float(width) / float(std::max(screenWidth(), 1)), y = float(height) / float(std::max(screenHeight(), 1));
    const SDL_Rect units{int(place.x * x), int(place.y * y), int(place.width * x), int(place.height * y)};
    SDL_SetTextInputRect(&units);
}

}  // namespace

std::string textField(const Rect& rect, std::string_view text, int maxLength, bool secret, float margin) {
    const Rect screen = toScreen(rect), shown = intersection(screen, currentClip());
    const Vec2 size{float(std::max(screenWidth(), 1)), float(std::max(screenHeight(), 1))}, scale = currentScale();
    const Vec2 middle{(screen.x + screen.width / 2) / size.x, (screen.y + screen.height / 2) / size.y};
    const bool focused = focus.on && !focus.drawn && std::fabs(middle.x - focus.middle.x) * size.x < screen.width / 2 &&
                         std::fabs(middle.y - focus.middle.y) * size.y < screen.height / 2;

    std::string edited(maxLength > 0 ? fitting(text, maxLength) : text);
    if (focused) {
        focus.drawn = true;
        focus.middle = middle;
        edit(edited, maxLength);
        if (clock::realTime() - focus.since > 1) input::forgetEnded();   // an input method has written by now what it had
    }
    const bool editing = focused && focus.on;

    std::string composed;     // the text with what an input method is about to write, or what hides it
    const std::string_view composition = editing && !secret ? input::composition() : std::string_view();
    if (!composition.empty()) composed = std::string(edited).insert(focus.caret, composition);
    if (secret) composed = stars(edited);
    const Skin& look = *skin();
    const TextStyle& style = look.textField;
    const std::uint32_t index =
        font::plainLayout(composed.empty() ? std::string_view(edited) : composed, style.fontSize, look.face);
    const font::Layout& layout = font::layoutAt(index);
    blank = index == 0;

    // A text that fits stands as its style says; a longer one begins at the left edge and follows the caret.
    const float room = rect.width - layout.end;
    const int column = int(style.anchor) % 3, row = int(style.anchor) / 3;
    float left = room > 0 ? room * 0.5f * float(column) : 0;
    const float caretX = editing ? placeOf(layout, shownCaret(edited, composed, composition.size(), secret)) : 0;
    if (editing && room <= 0) {
        focus.scroll = std::clamp(focus.scroll, std::max(0.0f, caretX + 3 - rect.width), caretX);
        left = -focus.scroll;
    }
    const auto pixels = [&](float x) { return std::round(screen.x + (left + x) * scale.x); };
    if (index) addText({pixels(0), screen.y, layout.end * scale.x, screen.height}, shown, index, row * 3);

    if (editing) {   // the caret, and a line under the input method's text
        const float height = float(style.fontSize) * scale.y, line = std::max(2.0f, std::round(2 * scale.x));
        const float top = std::round(screen.y + (screen.height - height) * 0.5f * float(row));
        const float from = std::clamp(pixels(secret ? caretX : placeOf(layout, focus.caret)), screen.x, screen.xMax());
        suggestAt({from, screen.y, screen.xMax() - from, screen.height});
        if (!composition.empty()) {
            const float to = pixels(placeOf(layout, focus.caret + composition.size()));
            addFill({from, top + height, to - from, line}, shown);
        }
        if (std::fmod(clock::realTime() - focus.since, 1.0) < 0.5) addFill({pixels(caretX), top, line, height}, shown);
    }

    const Vec2 touch = input::touchPosition();
    const Rect ground = toScreen({rect.x - margin, rect.y, rect.width + 2 * margin, rect.height});
    if (input::touchDown() && !touchBefore && intersection(ground, currentClip()).contains(touch)) {
        Focus taken{true, true, middle, caretAt(layout, (touch.x - screen.x) / scale.x - left), focused ? focus.scroll : 0,
                    clock::realTime(), std::string(sceneName())};
        if (secret) taken.caret = textPlace(edited, taken.caret);
        touched = {true, shown, currentList().items.size(), std::move(taken)};
    }
    return edited;
}

bool fieldIsBlank() { return blank; }

void dropFocus() {
    if (!focus.on) return;
    focus.on = false;
    input::endComposition();
    SDL_StopTextInput();
}

void decorationFollows() { decoration = currentList().items.size(); }

void endFieldPass() {
    if (input::touchDown() && !touchBefore) {
        // A dialog over the field takes the touch: something that covers all of it and was drawn later.
        const auto& items = currentList().items;
        const auto covers = [&, field = touched.shown](const DrawItem& item) {
            const Rect over = DrawList::visible(item);
            return item.texture && item.color.a > 0 && over.x <= field.x && over.y <= field.y &&
                   over.xMax() >= field.xMax() && over.yMax() >= field.yMax();
        };
        const auto end = items.begin() + std::ptrdiff_t(std::min(decoration, items.size()));
        if (touched.any && std::none_of(items.begin() + std::ptrdiff_t(touched.item), end, covers)) {
            focus = std::move(touched.focus);
            SDL_StartTextInput();
        } else {
            dropFocus();
        }
    }
    if (focus.on && (!focus.drawn || focus.scene != sceneName())) dropFocus();
    focus.drawn = false;
    touched = {};
    decoration = noDecoration;
    touchBefore = input::touchDown();
}

}  // namespace engine::gui
