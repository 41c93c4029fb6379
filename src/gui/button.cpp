// Buttons.
#include "gui/button.h"

#include "gui/label.h"
#include "gui/textures.h"

#include <algorithm>

namespace ButtonF {
namespace {

namespace gui = engine::gui;
using Draw2F::drawImage, Draw2F::moved;

void draw(const Texture& texture, int left, int top, int width, int height) {
    drawImage(texture, float(left), float(top), float(width), float(height));
}

struct Place {
    int left, top, width, height;
};

// The common way of the entering buttons: `between` says where the button is at t.
template <class Between>
But enter(const Place& place, const Texture& texture, const Texture& second, bool pressed, int look, float duration,
          Between between) {
    const auto at = [&](const Place& p) {
        return ButtonDown1(p.left, p.top, p.width, p.height, texture, second, pressed, look);
    };
    const Draw2F::Entrance in = Draw2F::entrance(
        {float(place.left), float(place.top), float(place.width), float(place.height)}, duration);
    if (in.complete) return at(place);
    Draw2F::setAlpha(in.t);
    at(between(in.t));
    Draw2F::setAlpha(1);
    return {};
}

}  // namespace

void DrawButtonType(int left, int top, int width, int height, const Texture& texture, int look) {
    if (!texture) return;
    if (look == 0 || look == 3) {
        draw(texture, left, top, width, height);
    } else if (look == 1) {
        const engine::Color before = gui::color();
        gui::setColor({0.4f, 0.4f, 0.4f, 1});
        draw(texture, left, top, width, height);
        gui::setColor(before);
    } else if (look == 2) {
        Draw2F::DrawTex2(texture, float(left), float(top), float(width), float(height), 0.8f);
    }
}

But ButtonDown1(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed, int look) {
    if (pressed && !second) {
        const engine::Color before = gui::color();
        const auto darker = [](float part) { return std::max(part - 0.2f, 0.0f); };
        gui::setColor({darker(before.r), darker(before.g), darker(before.b), 1});
        draw(texture, left + 2, top + 2, width - 4, height - 4);
        gui::setColor(before);
    } else {
        DrawButtonType(left, top, width, height, texture, look);
        if (pressed || look == 3) draw(second, left, top, width, height);
    }
    return Draw2F::screenRect(left, top, width, height);
}

But ButtonDown2(int left, int top, int width, int height, std::span<const Texture> frames, const Texture& second,
                AnimationDetail detail, bool pressed, int look) {
    const int frame = Draw2F::getAnimationTexNo(left, top, width, height, int(frames.size()), detail);
    return ButtonDown1(left, top, width, height, PubF::oneOf(frames, frame), second, pressed, look);
}

But ButtonDown3(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed,
                int look, int fromLeft, int fromTop, float duration) {
    return enter({left, top, width, height}, texture, second, pressed, look, duration, [=](float t) {
        return Place{moved(fromLeft, left, t), moved(fromTop, top, t), width, height};
    });
}

But ButtonDown4(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed,
                int look, float duration, int growType) {
    const Draw2F::GrowOrigin origin = Draw2F::growOrigin(growType > 4 ? -1 : growType, left, top, width, height);
    return enter({left, top, width, height}, texture, second, pressed, look, duration, [=](float t) {
        return Place{moved(origin.x, left, t), moved(origin.y, top, t), int(t * float(width)), int(t * float(height))};
    });
}

But ButtonDown5(int left, int top, int width, int height, const Texture& texture, const Texture& second, bool pressed,
                int look, float duration) {
    return enter({left, top, width, height}, texture, second, pressed, look, duration,
                 [=](float) { return Place{left, top, width, height}; });
}

But ButtonDown6(int left, int top, int width, int height, const Texture& texture, std::string_view caption,
                const Texture& second, bool pressed, int look) {
    const But button = ButtonDown1(left, top, width, height, texture, second, pressed, look);
    Draw2F::DrawText1(caption, float(left), float(top), float(width), float(height), {0.9f}, {1, 1, 1, 1}, Draw2F::Middle);
    return button;
}

// The own-size forms.
But ButtonDown1(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look) {
    return ButtonDown1(left, top, texture.width(), texture.height(), texture, second, pressed, look);
}

But ButtonDown2(int left, int top, std::span<const Texture> frames, const Texture& second, AnimationDetail detail,
                bool pressed, int look) {
    const Texture size = frames.size() > 1 ? frames[1] : Texture();
    return ButtonDown2(left, top, size.width(), size.height(), frames, second, detail, pressed, look);
}

But ButtonDown3(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look, int fromLeft,
                int fromTop, float duration) {
    return ButtonDown3(left, top, texture.width(), texture.height(), texture, second, pressed, look, fromLeft, fromTop, duration);
}

But ButtonDown4(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look, float duration,
                int growType) {
    return ButtonDown4(left, top, texture.width(), texture.height(), texture, second, pressed, look, duration, growType);
}

But ButtonDown5(int left, int top, const Texture& texture, const Texture& second, bool pressed, int look, float duration) {
    return ButtonDown5(left, top, texture.width(), texture.height(), texture, second, pressed, look, duration);
}

But ButtonDown6(int left, int top, const Texture& texture, std::string_view caption, const Texture& second, bool pressed,
                int look) {
    return ButtonDown6(left, top, texture.width(), texture.height(), texture, caption, second, pressed, look);
}

}  // namespace ButtonF
