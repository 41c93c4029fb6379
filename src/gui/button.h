// Buttons: each pass draws them anew and keeps the screen rectangle that the routine returns in a But field (but.h),
// which the touch routines take (touch.h). `pressed` is what isMouseDown said in the press step before.
#pragma once
#include "gui/draw.h"
#include "state/but.h"

#include <string_view>

namespace ButtonF {

using engine::Texture;

// The second picture lies over a pressed button, with the look `Covered` always; without one, a pressed button is darker
// and sunk.
enum Look { Plain, Dimmed, Pulsing, Covered, NoLook };

But ButtonDown1(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed, int look);
But ButtonDown1(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look);

// With the current frame of an animated picture.
But ButtonDown2(int left, int top, int width, int height, std::span<const Texture> frames, const Texture& second,
                AnimationDetail detail, bool pressed, int look);
But ButtonDown2(int left, int top, std::span<const Texture> frames, const Texture& second, AnimationDetail detail,
                bool pressed, int look);

// Entering: sliding, growing (types 0 to 4), fading. Hidden until they are in place.
But ButtonDown3(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed,
                int look, int fromLeft, int fromTop, float duration);
But ButtonDown3(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look, int fromLeft,
                int fromTop, float duration);
But ButtonDown4(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed,
                int look, float duration, int growType);
But ButtonDown4(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look, float duration,
                int growType);
But ButtonDown5(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed,
                int look, float duration);
But ButtonDown5(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look, float duration);

// With a caption in its middle.
But ButtonDown6(int left, int top, int width, int height, const Texture& texture, std::string_view caption,
                const Texture& second, bool pressed, int look);
But ButtonDown6(int left, int top, const Texture& texture, std::string_view caption, const Texture& second, bool pressed,
                int look);

// Only the look.
void DrawButtonType(int left, int top, int width, int height, const Texture& texture, int look);

}  // namespace ButtonF
