// Pictures on the screen, in design units: a picture's pixel size is its size in design units. Durations and periods
// are seconds. None draws nothing; the animated forms return their draw channel (channels.h) and leave the GUI colour's
// alpha at 1.
#pragma once
#include "engine/gui.h"
#include "gui/channels.h"

#include <span>
#include <utility>

namespace Draw2F {

using engine::Texture;

// Stretched; at its own size; with an alignment, at its own size in the rectangle (rows top, middle, bottom; columns
// left, centre, right; -1 stretches).
void DrawTex1(const Texture& texture, float left, float top, float width, float height, int alignment = -1);
void DrawTex1(const Texture& texture, float left, float top);

// Pulsing.
int DrawTex2(const Texture& texture, float left, float top, float width, float height, float period);
int DrawTex2(const Texture& texture, float left, float top, float period);

// The frame that an array of pictures shows now; its own size is that of element 1.
void DrawTex3(std::span<const Texture> frames, int left, int top, int width, int height, AnimationDetail detail);
void DrawTex3(std::span<const Texture> frames, int left, int top, AnimationDetail detail);

// Slides in from a place and fades in. What slides in as a group has popup::Slide.
int DrawTex4(const Texture& texture, int left, int top, int width, int height, int fromLeft, int fromTop, float duration);
int DrawTex4(const Texture& texture, int left, int top, int fromLeft, int fromTop, float duration);

// Grows in from the origin of its type, 0 to 10 (growOrigin), and fades in.
int DrawTex5(const Texture& texture, int left, int top, int width, int height, float duration, int growType);
int DrawTex5(const Texture& texture, int left, int top, float duration, int growType);

// The same on a clock of the caller's: t runs from 0 to 1. Returns the place of the top left corner.
std::pair<int, int> drawGrowing(const Texture& texture, int left, int top, int width, int height, int growType, float t);

// Fades in.
int DrawTex6(const Texture& texture, int left, int top, int width, int height, float duration);
int DrawTex6(const Texture& texture, int left, int top, float duration);

// Only the part of the stretched picture between the ratios, as of a bar that fills.
void DrawTex7(const Texture& texture, int left, int top, int width, int height, float minX, float maxX, float minY, float maxY);
void DrawTex7(const Texture& texture, int left, int top, float minX, float maxX, float minY, float maxY);

// Centred in the rectangle, at a given or its own size.
void DrawTex8(const Texture& texture, float left, float top, float width, float height, float drawnWidth, float drawnHeight);
void DrawTex8(const Texture& texture, float left, float top, float width, float height);

// The veil over the whole screen that dims what lies behind a panel.
void Draw_Dark_BG();
// After all panels: lets it fade when none has drawn it, or holds it while another panel may be about to come.
void fadeVeil(bool hold);
bool veilFades();                                // what is drawn now would lie below it

// A box of nine pieces, each row given as left, middle and right piece. Returns its close button, if it has one.
engine::Rect Draw_Box(int left, int top, int width, int height, std::span<const Texture, 3> head,
                      std::span<const Texture, 3> body, std::span<const Texture, 3> bottom, const Texture& close);

// Scroll views: until EndScroll() everything is drawn in the content's coordinates. They don't nest.
inline bool gScrollStart = false;
inline engine::Rect gScrollDispArea;
inline engine::Vec2 gScrollPos;
// Returns the position, clamped to the content; screens keep that.
engine::Vec2 BeginScroll(const engine::Rect& display, engine::Vec2 position, const engine::Rect& content);
void EndScroll();

// For the other primitives: every picture ends here, on the screen or in the open scroll view.
void drawImage(const Texture& texture, float left, float top, float width, float height);
// The same with the GUI colour's alpha for this picture, and 1 behind it.
void drawFaded(const Texture& texture, float left, float top, float width, float height, float alpha);
// Where a design rectangle shows on the screen: in an open scroll view only the part inside, else all zero.
engine::Rect screenRect(int left, int top, int width, int height);

}  // namespace Draw2F
