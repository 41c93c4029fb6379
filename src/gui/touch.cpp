// The touch state machine, drags and flings.
#include "gui/touch.h"

#include "engine/clock.h"
#include "engine/input.h"
#include "gui/ripple.h"
#include "state/frame.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Control2F {
namespace {

using engine::Rect;
using engine::Vec2;

constexpr float holdLimit = 5000;    // ms: a press this long is no click
constexpr float flingTime = 1500;    // ms
constexpr float flingLimit = 600;    // ms: a longer drag doesn't fling
constexpr float dragLimit = 20;      // design units: from here on a touch in a scroll area gives no click
constexpr float stepLimit = 2;       // design units: a finger trembles by less
constexpr float samePlace = 50;      // design units between the halves of a double tap
constexpr double doubleTap = 0.25;   // seconds between their presses: three taps a second are meant, by unsteady hands, too
constexpr double uncovered = 0.5;    // the same where the second one would hit what the first has uncovered or opened
constexpr double slowDoubleTap = 0.62;  // the same where something new comes in between
constexpr double glance = 0.15;      // seconds until a finger can mean it

constexpr Rect noButton{-1, -1, 0, 0};
int touch = 0;                       // the number of the one that is felt
Rect pressedButton = noButton;
float holdTime = 0;
bool dragged = false;                // the touch has scrolled something, so its lift is no click
double began = 0;                    // its game time
struct {
    Rect button;
    bool eachTap = false;
    Vec2 place;
    double began = 0;
    double covers = 0;               // until this game time a tap at its place belongs to it
} lastClick;

// One direction of scrolling. Both share the touch, the fling's time and the weight of quick drags.
struct Axis {
    float Vec2::* along;
    float (*pixels)(float);          // design units to pixels and back
    float (*units)(float);
    float sum = 0;                   // of the drag's weighted steps, in pixels
    int steps = 0;
};
Axis vertical{&Vec2::y, PubF::AHeight, PubF::AHeight_Rev};
Axis horizontal{&Vec2::x, PubF::AWidth, PubF::AWidth_Rev};

bool scrolling = false, tracked = false;
Rect owner{};                        // the area that the drag moves, and no other: what lies on top asks first
Vec2 lastPos;
float dragTime = 0;                  // ms, summed over the drag's steps
float flingStep = 0, flingLeft = 0;
const Axis* flinging = nullptr;      // and a fling to one direction of it
bool flung = false;                  // a fling was started and no drag has stopped it since
float weight = 1;                    // 1.5 after a drag that interrupted a fling

bool inside(const Rect& r, Vec2 p) { return p.x >= r.x && p.x <= r.xMax() && p.y >= r.y && p.y <= r.yMax(); }
bool touches(const Rect& r) { return inside(r, gMousePos) && inside(r, gMouseStartPos); }
bool hidden(const Rect& r) { return r == Rect{}; }
// In design units.
Vec2 apart(Vec2 a, Vec2 b) { return {PubF::AWidth_Rev(std::fabs(a.x - b.x)), PubF::AHeight_Rev(std::fabs(a.y - b.y))}; }

// It may be gliding in, or lie in a list that trembles with the finger, where more or less of it shows at the edge. The next
// screen's way back, which lies at its place, is taken for it, too.
bool isLastButton(const Rect& button) {
    const Rect& last = lastClick.button;
    const Vec2 moved = apart({button.x, button.y}, {last.x, last.y});
    const Vec2 grown = apart({button.width, button.height}, {last.width, last.height});
    return moved.x < samePlace && moved.y < dragLimit && grown.x + grown.y < dragLimit;
}

bool belongsToLastClick(const Rect& button) {
    const bool another = !lastClick.eachTap && !isLastButton(button);
    const Vec2 between = apart(gMouseStartPos, lastClick.place);
    return (began < lastClick.covers || (another && began < lastClick.began + uncovered)) &&
           inside(lastClick.button, gMouseStartPos) && between.x < samePlace && between.y < samePlace;
}

float drag(Axis& axis) {
    if (!tracked) {
        tracked = true;
        lastPos = gMousePos;
        vertical.sum = horizontal.sum = 0;
        vertical.steps = horizontal.steps = 0;
        dragTime = 0;
        return 0;
    }
    scrolling = true;
    const Vec2 way = apart(gMousePos, gMouseStartPos);
    if (way.x >= dragLimit || way.y >= dragLimit) dragged = true;
    float step = lastPos.*axis.along - gMousePos.*axis.along;
    if (std::fabs(step) > axis.pixels(stepLimit)) {
        lastPos.*axis.along = gMousePos.*axis.along;
        gMouseWaterOn = false;
    } else {
        step = 0;   // the last position stays, so a slow drag scrolls at any frame rate
    }
    // A pass in which the finger rests counts too: it slows the fling, stops one that runs, and in the end prevents it.
    if (dragTime > flingLimit) {
        flingLeft = 0;
        weight = 1;
    } else if (flung) {
        flung = false;
        flingLeft = 0;
        weight = 1.5f;
    } else {
        axis.sum += step * weight;
        ++axis.steps;
        dragTime += PubF::gTimeElapsed;
    }
    return axis.units(step);
}

float glide(Axis& axis) {
    if (axis.sum != 0) {
        Axis& other = &axis == &vertical ? horizontal : vertical;
        const float sum = std::exchange(axis.sum, 0), average = sum / float(std::exchange(axis.steps, 0));
        if (std::fabs(sum) < std::fabs(other.sum)) return 0;
        other.sum = 0;
        const bool fling = dragTime < flingLimit && std::fabs(sum) > 100;
        flinging = &axis;
        flingStep = fling ? average : 0;
        flingLeft = fling ? flingTime : 0;
        flung = flung || fling;
        dragTime = 0;
    }
    if (flinging != &axis) return 0;
    if (flingLeft > 0) {
        flingLeft -= PubF::gTimeElapsed;
        return axis.units(flingStep);
    }
    scrolling = false;
    return 0;
}

float scroll(Axis& axis, const Rect& area) {
    if (gMouseStatus == 1 || gMouseStatus == 2) {
        if (!touches(area) || (tracked && area != owner)) return 0;
        if (!tracked && gMouseCaught && area == owner) dragged = true;
        owner = area;
        return drag(axis);
    }
    return scrolling && area == owner ? glide(axis) : 0;
}

}  // namespace

void MousePos() {
    if (gMouseStatus >= 3) {
        gMouseStatus = 0;
        if (gMouseWaterOn) {
            PubF::gWaterInterval = 1200;
            PubF::gWaterPos = gMousePos;
        }
    }
    if ((gMouseStatus == 1 || gMouseStatus == 2) && engine::input::touchNumber() != touch) {
        gMouseStatus = 0;                // it began on another screen, or ended while nothing felt it
        scrolling = false;
    }
    if (engine::input::touchDown()) {
        gMousePos = engine::input::touchPosition();
        if (gMouseStatus == 0) {
            touch = engine::input::touchNumber();
            pressedButton = noButton;
            gMouseStartPos = gMousePos;
            gMouseStatus = 1;
            gMouseWaterOn = true;
            began = engine::clock::gameTime();
            gMouseCaught = scrolling && flingLeft > 0;
            scrolling = tracked = dragged = false;
        }
    } else if (gMouseStatus == 1 || gMouseStatus == 2) {
        gMouseStatus = 3;
    }
    gMousePress = false;
}

bool isMouseDown(const Rect& button) {
    if (hidden(button)) return false;
    if (gMouseStatus == 1 && touches(button)) {
        pressedButton = button;
        holdTime = 0;
        gMouseStatus = 2;
        return true;
    }
    if (gMouseStatus != 2 || button != pressedButton) return false;
    if (!touches(button)) {
        holdTime = 0;
        return false;
    }
    if (holdTime < holdLimit) holdTime += PubF::gTimeElapsed;
    return true;
}

bool isMouseUp(const Rect& button, bool eachTap) {
    if (gMousePress || hidden(button) || gMouseStatus != 3) return false;
    const bool pressed = button == pressedButton;
    const bool click = touches(button) && !dragged && !(pressed && holdTime >= holdLimit);
    if (!click && !pressed) return false;
    if (pressed && holdTime >= holdLimit) holdTime = 0;
    gMouseStatus = 4;
    if (click && belongsToLastClick(button) && !(eachTap && lastClick.eachTap)) return false;
    if (click) lastClick = {button, eachTap, gMouseStartPos, began, began + doubleTap};
    gMouseWaterOn = false;
    gMousePress = click;
    return click;
}

void endFling() { flingLeft = 0; }
void comesIn() {
    lastClick.covers = std::clamp(engine::clock::gameTime() + glance, lastClick.covers, lastClick.began + slowDoubleTap);
}
bool CheckMouseDown(const Rect& area) { return touches(area); }
float isMouseMove(const Rect& area) { return scroll(vertical, area); }
float isMouseMoveLR(const Rect& area) { return scroll(horizontal, area); }

}  // namespace Control2F
