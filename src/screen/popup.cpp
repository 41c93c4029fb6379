// What screens, panels and boxes are made of.
#include "screen/popup.h"

#include "engine/log.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/panels.h"
#include "screen/scenes.h"
#include "state/frame.h"
#include "state/waiting.h"

#include <algorithm>
#include <string>
#include <vector>

namespace popup {
namespace {

// What a pass has drawn that feels the touch.
struct Part {
    enum Kind { Tap, Down, Across } kind;
    engine::Rect rect;                   // screen pixels
    bool awaited = false;                // by the tutorial
    bool inList = Draw2F::gScrollStart;
};
std::vector<Part> parts;
std::uint32_t partsPass = 0;

// What the last press step found. The next pass asks for it by place, so a part may be gone by then.
struct Felt {
    engine::Rect rect;
    float step = 0;                      // of a list, in design units
    std::uint32_t pass = 0;

    bool by(const engine::Rect& part) const { return pass + 1 == gGuiPass && rect == part; }
};
Felt held, scrolled;

void note(Part::Kind kind, const engine::Rect& rect, bool awaited = false) {
    if (partsPass != gGuiPass) parts.clear();
    partsPass = gGuiPass;
    if (rect.width > 0 && rect.height > 0) parts.push_back({kind, rect, awaited});
}

// A list stands still while the tutorial waits for something in it: it would scroll out of reach.
bool holdsAwaited(const engine::Rect& list) {
    return std::ranges::any_of(parts, [&](const Part& part) {
        return part.awaited && part.rect.x >= list.x && part.rect.xMax() <= list.xMax() && part.rect.y >= list.y &&
               part.rect.yMax() <= list.yMax();
    });
}

void drawCross(const Button& placed, int left, int top) {
    const int look = tutorial::awaits(placed.control) ? ButtonF::Pulsing : ButtonF::Plain;
    ButtonF::ButtonDown1(left, top, PubF::Texbtn_close, {}, placed.pressed(), look);
}

}  // namespace

std::size_t partsDrawn() { return partsPass == gGuiPass ? parts.size() : 0; }

void press(std::size_t from, std::size_t to) {
    Control2F::MousePos();
    to = std::min(to, partsDrawn());
    for (std::size_t i = to; i-- > from;) {          // what lies on top first
        const Part& part = parts[i];
        if (part.kind == Part::Tap) {
            if (!Control2F::isMouseDown(part.rect)) continue;
            held = {part.rect, 0, gGuiPass};
            if (!part.inList) Control2F::gMouseCaught = false;      // it lies over the list
            continue;
        }
        if (holdsAwaited(part.rect)) continue;
        const float step = part.kind == Part::Down ? Control2F::isMouseMove(part.rect) : Control2F::isMouseMoveLR(part.rect);
        if (step != 0) scrolled = {part.rect, step, gGuiPass};
    }
}

bool mayRelease(std::size_t from, std::size_t to, bool inPanel) {
    bool drawn = false, touched = false;
    for (std::size_t i = from; i < std::min(to, partsDrawn()); ++i) {
        if (!parts[i].awaited) continue;
        drawn = true;
        touched = touched || Control2F::CheckMouseDown(parts[i].rect);
    }
    return tutorial::letsThrough(drawn, touched, inPanel);
}

void awaited(const But& rect) { note(Part::Tap, rect, true); }

engine::Rect awaitedPart() {
    const auto part = std::find_if(parts.rbegin(), parts.rend(), [](const Part& each) { return each.awaited; });
    return part == parts.rend() ? engine::Rect{} : part->rect;
}

// Buttons.

void Button::draw(int left, int top, const engine::Texture& picture, int look) {
    draw(left, top, picture.width(), picture.height(), picture, look);
}
void Button::draw(int left, int top, int width, int height, const engine::Texture& picture, int look) {
    if (!picture) engine::mistake("a button without its picture", picture.path());
    place(left, top, width, height);
    if (look == ButtonF::Plain && tutorial::awaits(control)) look = ButtonF::Pulsing;
    ButtonF::ButtonDown1(left, top, width, height, picture, {}, pressed(), look);
}
void Button::place(int left, int top, int width, int height) {
    rect = Draw2F::screenRect(left, top, width, height);
    note(Part::Tap, rect, tutorial::awaits(control));
}
bool Button::pressed() const { return held.by(rect); }
bool Button::clicked() const {
    const bool click = Control2F::isMouseUp(rect, eachTap);
    if (click) tutorial::tapped(control);
    return click;
}
bool Button::tapped(engine::AudioClip sound) const {
    const bool click = clicked();
    if (click) SoundF::playEffect(sound);
    return click;
}
void Button::hide() {
    for (Part& part : parts) part.awaited = part.awaited && part.rect != rect.shown();
    rect = {};
}

bool tapped(const But& rect, engine::AudioClip sound) {
    const bool click = Control2F::isMouseUp(rect);
    if (click) SoundF::playEffect(sound);
    return click;
}

// Lists.

void ScrollView::begin(engine::Vec2 content, bool across) {
    const engine::Rect shown = PubF::ARect(area);
    note(across ? Part::Across : Part::Down, shown);
    if (scrolled.by(shown)) (across ? position.x : position.y) += scrolled.step;
    const engine::Vec2 wanted = position;
    position = Draw2F::BeginScroll(area, position, {0, 0, content.x, content.y});
    if (scrolled.by(shown) && position != wanted) Control2F::endFling();
}
void ScrollView::begin(int contentHeight) { begin({area.width, float(contentHeight)}, false); }
void ScrollView::beginAcross(int contentWidth) { begin({float(contentWidth), area.height}, true); }
void ScrollView::end() { Draw2F::EndScroll(); }

bool ScrollView::shows(int top, int height) const {
    return float(top + height) > position.y && float(top) < position.y + area.height;
}
bool ScrollView::showsAcross(int left, int width) const {
    return float(left + width) > position.x && float(left) < position.x + area.width;
}

// Panels.

bool Entrance::grow(const engine::Texture& picture, int left, int top, int width) {
    constexpr float duration = 0.5f;
    const int height = picture.height();
    if (width == 0) width = picture.width();
    if (seconds == 0 && !engine::prepare(picture) && (waited += PubF::gTimeElapsed / 1000) < 2) return false;
    if (seconds >= duration) {
        Draw2F::DrawTex1(picture, float(left), float(top), float(width), float(height));
        return true;
    }
    Draw2F::drawGrowing(picture, left, top, width, height, 0, seconds / duration);
    seconds += PubF::gTimeElapsed / 1000;
    return false;
}

void Slide::move() {
    if (clears != Draw2F::timesCleared()) restart();
    clears = Draw2F::timesCleared();
    stands = seconds >= duration;
    seconds = std::min(seconds + PubF::gTimeElapsed / 1000, duration);
    x = Draw2F::moved(fromX, 0, seconds / duration);
    y = Draw2F::moved(fromY, 0, seconds / duration);
}

void drawInstead(std::string_view message, int left, int top, int width) {
    constexpr int height = 80, edge = 30;
    std::string line(message);
    std::erase(line, '\n');
    const float inside = float(width - 2 * edge);
    Draw2F::DrawTex1(PubF::Textitleranking_base, float(left), float(top), float(width), height);
    Draw2F::DrawText1(line, float(left + edge), float(top), inside, height, Draw2F::fittedLines(line, inside, height - 16, {}, 0.6f),
                      PubF::gDefaultBlack, Draw2F::Middle, true);
}

void drawInstead(std::string_view message, const engine::Rect& area) {
    const float width = std::min(area.width - 80, 1100.0f);
    drawInstead(message, int(area.x + (area.width - width) / 2), int(area.y + area.height / 2) - 40, int(width));
}

void drawClose(Button& button, int left, int top) {
    button.place(left - 26, top - 23, 100, 80);
    drawCross(button, left, top);
}

bool hasTouch(std::string_view box) {
    return LoadingBoxF::CurShowBox() == box && !LoadingBoxF::gShowLoadingBox && !NetProcessF::gNetProcessStart &&
           !MsgBoxF::CheckShowBox() && !EffectF::takeTouch() && !AdmobF::running();
}

Panel::Panel(std::string_view name, bool& shown) : name(name), shown(shown) { LoadingBoxF::knowBox(name); }

void Panel::open() {
    const auto isThis = [this](const PubF::Panel& row) { return row.shown == &shown && row.draw; };
    if (std::ranges::none_of(PubF::panels, isThis)) engine::mistake("a panel without its row in game/panel_list.cpp:", name);
    if (shown) LoadingBoxF::CloseShowBox(name);        // it comes to the top
    else entrance.restart();
    shown = true;
    LoadingBoxF::PushShowBox(name);
}

void Panel::close() {
    shown = false;
    LoadingBoxF::CloseShowBox(name);
}

void Panel::begin() {
    firstPart = partsDrawn();
    cross.hide();
}

bool Panel::begin(const engine::Texture& picture, int left, int top) {
    begin();
    Draw2F::Draw_Dark_BG();
    if (entrance.grow(picture, left, top)) return true;
    Control2F::comesIn();
    return false;
}

bool Panel::begin(const engine::Texture& picture, int left, int top, int crossLeft, int crossTop) {
    if (!begin(picture, left, top)) return false;
    drawClose(cross, crossLeft, crossTop);
    return true;
}

bool Panel::beginLarge() {
    if (!begin(PubF::Texbase_ipad, 94, 53)) return false;
    cross.place(1610, 60, 280, 170);
    drawCross(cross, 1730, 120);
    return true;
}

bool Panel::takesTouch() {
    if (!hasTouch(name)) return false;
    press(firstPart, partsDrawn());
    if (!mayRelease(firstPart, partsDrawn(), true)) return false;
    if (!cross.tapped(SoundF::AudClose)) return true;
    close();
    return false;
}

}  // namespace popup
