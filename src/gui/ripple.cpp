// The tap ripple and the side bars.
#include "gui/ripple.h"

#include "engine/app.h"
#include "engine/gui.h"
#include "gui/draw.h"
#include "gui/textures.h"
#include "state/frame.h"

namespace PubF {

void Draw_Water(float elapsed) {
    struct Ripple {
        float left = 0;       // milliseconds still to run
        int x = 0, y = 0;
    };
    static Ripple ripples[11];
    static int last = 0;
    constexpr float step = 300;   // how long each picture shows
    constexpr int half = 256;     // of a picture's side

    if (gWaterInterval > 0) {
        last = (last + 1) % int(std::size(ripples));
        ripples[last] = {gWaterInterval, int(AWidth_Rev(gWaterPos.x - gScreenRect.x)) - half,
                         int(AHeight_Rev(gWaterPos.y - gScreenRect.y)) - half};
        gWaterInterval = 0;
    }
    engine::gui::decorationFollows();
    for (Ripple& ripple : ripples) {
        if (ripple.left <= 0) continue;
        ripple.left -= elapsed;
        int picture = 5;
        while (picture > 1 && ripple.left > step * float(6 - picture)) --picture;
        Draw2F::DrawTex1(oneOf(TexCursorEffect, picture), float(ripple.x), float(ripple.y));
    }
}

void DrawLeftRightDarkBar() {
    if (gScreenRect.x <= 0) return;
    const float height = float(engine::screenHeight()), right = gScreenRect.xMax();
    const Color before = engine::gui::color();
    engine::gui::setColor({0, 0, 0, 1});
    engine::gui::drawTexture({0, 0, gScreenRect.x, height}, TexPT_line1);
    engine::gui::drawTexture({right, 0, float(engine::screenWidth()) - right, height}, TexPT_line1);
    engine::gui::setColor(before);
}

}  // namespace PubF
