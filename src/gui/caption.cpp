#include "gui/caption.h"

#include "gui/label.h"

namespace ButtonF {

void drawCaption(std::string_view text, float left, float top, float width, float height, float size) {
    const Draw2F::Font font = Draw2F::fitted(text, width * 0.86f, {size, Draw2F::AllBold});
    const auto draw = [&](float right, float down, const engine::Color& color) {
        Draw2F::DrawText1(text, left + right, top + down, width, height, font, color, Draw2F::Middle);
    };
    draw(-1.5f, 1.5f, {0.04f, 0.08f, 0.15f, 0.3f});      // together a soft shadow
    draw(2, 2.5f, {0.04f, 0.08f, 0.15f, 0.5f});
    draw(0, 0, {1, 1, 1, 1});
}

}  // namespace ButtonF
