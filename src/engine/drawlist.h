// What one GUI pass has drawn, in order: the only thing that passes from the GUI to the renderer. Tests and scripted
// play read it too. Its memory is used again by a later pass.
#pragma once
#include "engine/texture.h"
#include "engine/types.h"

#include <string_view>
#include <vector>

namespace engine {

struct DrawItem {
    enum class Kind : std::uint8_t { Picture, Text } kind = Kind::Picture;
    std::uint8_t anchor = 0;           // Text: gui::Anchor
    Rect rect;                         // where it shows, in screen pixels, before clipping
    Rect clip;                         // nothing shows outside
    Color color;
    Texture::Data* texture = nullptr;  // Picture: held by the list; null is a plain filling, such as a caret
    std::uint32_t layout = 0;          // Text: the shaped text in the font cache
    std::uint32_t textBegin = 0, textLength = 0;  // Text: the characters as they show, in DrawList::text
    Vec2 scale{1, 1};                  // Text: design units to pixels
};

struct DrawList {
    std::vector<DrawItem> items;
    std::string text;

    // The text without its markup; "" for a picture.
    std::string_view textOf(const DrawItem& item) const {
        return std::string_view(text).substr(item.textBegin, item.textLength);
    }
    std::string_view pathOf(const DrawItem& item) const;  // "" for a text or a picture made at run time
    // The part of it that shows; empty when it is clipped away.
    static Rect visible(const DrawItem& item);
};

// The list of the last finished GUI pass.
const DrawList& drawList();

// For the frame loop: one pass lies between these.
void beginGuiPass();
void endGuiPass();

}  // namespace engine
