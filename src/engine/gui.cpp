// The immediate GUI: pictures, labels, groups and scroll views become the draw list.
#include "engine/gui.h"

#include "engine/app.h"
#include "engine/font.h"
#include "engine/gui_state.h"
#include "engine/log.h"
#include "engine/texture_data.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Two lists take turns: the finished one can be read while the next is made.
DrawList building, finished;

// Where drawing counts from, and what of it may show; in pixels.
struct Space {
    Vec2 origin;
    Rect clip;
};
std::vector<Space> spaces(1);

Color tint;
Vec2 unit{1, 1};
bool scrolling = false;

void clear(DrawList& list) {
    for (const DrawItem& item : list.items) {
        Texture held;
        held.data = item.texture;   // its end gives the list's hold back
    }
    list.items.clear();
    list.text.clear();
}

}  // namespace

std::string_view DrawList::pathOf(const DrawItem& item) const {
    return item.texture ? std::string_view(item.texture->path) : std::string_view();
}
Rect DrawList::visible(const DrawItem& item) { return intersection(item.rect, item.clip); }
const DrawList& drawList() { return finished; }

void beginGuiPass() {
    clear(building);
    spaces.assign(1, {{0, 0}, {0, 0, float(screenWidth()), float(screenHeight())}});
    tint = {};
    unit = {1, 1};
    scrolling = false;
    font::beginLayoutPass();
}

void endGuiPass() {
    if (spaces.size() > 1) logOnce("gui: a group or scroll view was left open in", sceneName());
    gui::endFieldPass();
    std::swap(building, finished);
    clear(building);
}

namespace gui {
namespace {

Skin skins[] = {{"ChiSkin", font::regionFace("TC"), {}, {}}, {"EngSkin", font::regionFace(""), {}, {}}};
Skin* used = &skins[1];

DrawItem& add(DrawItem::Kind kind, const Rect& screen, const Rect& clip) {
    DrawItem& item = building.items.emplace_back();
    item.kind = kind;
    item.rect = screen;
    item.clip = clip;
    item.color = tint;
    return item;
}

void open(const Rect& view, Vec2 shift) {
    const Rect screen = toScreen(view);
    spaces.push_back({{screen.x - shift.x, screen.y - shift.y}, intersection(screen, spaces.back().clip)});
}

void close() {
    if (spaces.size() > 1) spaces.pop_back();
}

float wrapWidth(const TextStyle& style, float width) { return style.wordWrap ? std::max(width, 1.0f) : 0; }

}  // namespace

Rect toScreen(const Rect& r) {
    const Vec2 from = spaces.back().origin;
    return {from.x + r.x * unit.x, from.y + r.y * unit.y, r.width * unit.x, r.height * unit.y};
}
Vec2 currentScale() { return unit; }
Rect currentClip() { return spaces.back().clip; }
const DrawList& currentList() { return building; }

void addFill(const Rect& screen, const Rect& clip) { add(DrawItem::Kind::Picture, screen, clip); }

void addText(const Rect& screen, const Rect& clip, std::uint32_t layout, int anchor) {
    const std::string& plain = font::layoutAt(layout).plain;
    DrawItem& item = add(DrawItem::Kind::Text, screen, clip);
    item.anchor = std::uint8_t(anchor);
    item.layout = layout;
    item.textBegin = std::uint32_t(building.text.size());
    item.textLength = std::uint32_t(plain.size());
    item.scale = unit;
    building.text += plain;
}

Color color() { return tint; }
void setColor(const Color& color) { tint = color; }
void setScale(Vec2 scale) { unit = scale; }

void drawTexture(const Rect& rect, const Texture& texture) {
    if (!texture) return;
    DrawItem& item = add(DrawItem::Kind::Picture, toScreen(rect), spaces.back().clip);
    item.texture = texture.data;
    ++texture.data->users;
}

void beginGroup(const Rect& rect) { open(rect, {0, 0}); }
void endGroup() { close(); }

Vec2 beginScroll(const Rect& view, Vec2 position, const Rect& content) {
    if (scrolling) mistake("a scroll view inside another in", sceneName());
    scrolling = true;
    const auto clamped = [](float at, float room) { return at > 0 && room > 0 ? std::min(at, room) : 0; };
    const Vec2 kept{clamped(position.x, content.width - view.width), clamped(position.y, content.height - view.height)};
    // Whole pixels, so that pictures and texts move as one.
    open(view, {std::round((kept.x + content.x) * unit.x), std::round((kept.y + content.y) * unit.y)});
    return kept;
}

void endScroll() {
    scrolling = false;
    close();
}

void Skin::setRegion(std::string_view region) { face = font::regionFace(region); }

Skin* loadSkin(std::string_view name) {
    const auto found = std::ranges::find(skins, name, &Skin::name);
    return found == std::end(skins) ? nullptr : &*found;
}
void setSkin(Skin* skin) {
    if (skin) used = skin;
}
Skin* skin() { return used; }

void label(const Rect& rect, std::string_view text) {
    if (text.empty()) return;
    const TextStyle& style = used->label;
    const Rect screen = toScreen(rect);
    // The tails of letters such as "g" may hang out of a tight rectangle, but nothing of the next line may show.
    const float tail = 0.15f * float(style.fontSize) * unit.y;
    addText(screen, intersection({screen.x, screen.y - tail, screen.width, screen.height + 2 * tail}, spaces.back().clip),
            font::layout(text, style.fontSize, used->face, wrapWidth(style, rect.width)), int(style.anchor));
}

float labelHeight(std::string_view text, float width) {
    const TextStyle& style = used->label;
    return font::layoutAt(font::layout(text, style.fontSize, used->face, wrapWidth(style, width))).height;
}

float labelWidth(std::string_view text) {
    return font::layoutAt(font::layout(text, used->label.fontSize, used->face, 0)).width;
}

}  // namespace gui
}  // namespace engine
