// What screens, panels and boxes are made of: buttons, lists that scroll, pictures that grow in, and panels themselves.
// Each pass notes what it has drawn; whoever has the touch then lets those parts feel it, so that none has to be named.
#pragma once
#include "gui/button.h"
#include "screen/sound.h"
#include "screen/tutorial.h"

#include <cstddef>
#include <string_view>

namespace popup {

struct Button {
    tutorial::Control control = tutorial::Control::None;   // which of the tutorial's it is
    But rect = {};
    bool eachTap = false;                                  // quick taps all count, as on an arrow; else a double tap is one

    void draw(int left, int top, const engine::Texture& picture, int look = 0);
    void draw(int left, int top, int width, int height, const engine::Texture& picture, int look = 0);
    // Only the area, for what is drawn otherwise; and whether the finger is on it.
    void place(int left, int top, int width, int height);
    bool pressed() const;

    bool clicked() const;                              // the release step: true once, for the first that asks
    bool tapped(engine::AudioClip sound) const;        // the same with its sound
    void hide();                                       // drawn, but dead for this pass
};
bool tapped(const But& rect, engine::AudioClip sound);
// What the tutorial waits for where it is no button: its area, drawn in this pass.
void awaited(const But& rect);
engine::Rect awaitedPart();              // of the last pass, for scripted play; all zero for none

// A list that scrolls: a view over content, which drags it by itself. Between begin() and end() everything is drawn in
// the content's coordinates.
struct ScrollView {
    engine::Rect area;                                 // design units
    engine::Vec2 position{};
    void begin(int contentHeight);                     // down
    void beginAcross(int contentWidth);                // to the right
    void end();
    // Whether a row between these coordinates can be seen; the others needn't be drawn.
    bool shows(int top, int height) const;
    bool showsAcross(int left, int width) const;

private:
    void begin(engine::Vec2 content, bool across);
};

// A picture that grows in from its middle and fades in, on a clock of its own.
class Entrance {
public:
    // Draws it; false until it stands. 0 is the picture's own width.
    bool grow(const engine::Texture& picture, int left, int top, int width = 0);
    void restart() { seconds = waited = 0; }

private:
    float seconds = 0, waited = 0;           // first for its pixels, 2 s at most
};

// Things that slide in together, on a clock of their own: each is drawn x and y away from its place. They come in anew when
// all draw channels are cleared, as after a scene change.
class Slide {
public:
    constexpr Slide(int fromX, int fromY, float duration = 0.6f) : fromX(fromX), fromY(fromY), duration(duration) {}
    void move();                             // once a pass, before they are drawn
    void restart() { seconds = 0; }

    int x = 0, y = 0;
    bool stands = false;

private:
    int fromX, fromY;
    float duration, seconds = 0;
    int clears = 0;
};

// The parts drawn so far in this pass; and the press step for those between two such counts.
std::size_t partsDrawn();
void press(std::size_t from, std::size_t to);
bool mayRelease(std::size_t from, std::size_t to, bool inPanel);   // behind it: the tutorial lets its control through alone

// A message on a plate of its own, where a list or a page has nothing to show.
void drawInstead(std::string_view message, int left, int top, int width);
void drawInstead(std::string_view message, const engine::Rect& area);   // in the middle of the list's area

// The small cross, with an area large enough for a thumb.
void drawClose(Button& button, int left, int top);
// Whether the panel of this box name lies on top with nothing running, so that its press and release steps may run.
bool hasTouch(std::string_view box);

// An overlay panel:
//     if (!gShowX) return;
//     if (panel.begin(picture, left, top, crossLeft, crossTop)) drawContent();
//     if (panel.takesTouch()) release();
class Panel {
public:
    Panel(std::string_view name, bool& shown);
    void open();
    void close();
    // The veil, and the panel's picture growing in; true once the content may be drawn. With a cross, or without one.
    bool begin(const engine::Texture& picture, int left, int top, int crossLeft, int crossTop);
    bool begin(const engine::Texture& picture, int left, int top);
    void begin();                                      // no picture: it covers the screen by itself
    bool beginLarge();                                 // the sheet that fills the screen; its whole corner closes it
    // After the content: whether it has the touch. Its buttons have felt it; a tap on the cross has closed the panel.
    bool takesTouch();

private:
    std::string_view name;
    bool& shown;
    Entrance entrance;
    std::size_t firstPart = 0;
    Button cross{tutorial::Control::Cross};
};

}  // namespace popup
