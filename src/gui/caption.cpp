#include "gui/caption.h"

#include "gui/label.h"

namespace ButtonF {

void drawCaption(std::string_view text, float left, float top, float width, float height, float size) {
    const Draw2F::Font font = Draw2F::fitted(text, width * 0.86f, {size});
    const float shadow = 3 * font.size / 1.1f;   // small letters would be smeared by that of large ones
    Draw2F::DrawText1(text, left + shadow, top + shadow, width, height, font, {0, 0, 0, 1}, Draw2F::Middle);
    Draw2F::DrawText1(text, left, top, width, height, font, {1, 1, 1, 1}, Draw2F::Middle);
}

}  // namespace ButtonF
