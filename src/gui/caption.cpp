#include "gui/caption.h"

#include "gui/label.h"

#include <string>

namespace ButtonF {

void drawCaption(std::string_view text, float left, float top, float width, float height, float size) {
    static std::string bold;   // kept, so that a pass allocates nothing
    bold.assign("<b>").append(text).append("</b>");
    const Draw2F::Font font = Draw2F::fitted(bold, width * 0.86f, {size});
    constexpr struct { float x, y, dark; } shadows[] = {{-1.5f, 1.5f, 0.3f}, {2, 2.5f, 0.5f}};
    for (const auto& shadow : shadows)
        Draw2F::DrawText1(bold, left + shadow.x, top + shadow.y, width, height, font,
                          {0.04f, 0.08f, 0.15f, shadow.dark}, Draw2F::Middle);
    Draw2F::DrawText1(bold, left, top, width, height, font, {1, 1, 1, 1}, Draw2F::Middle);
}

}  // namespace ButtonF
