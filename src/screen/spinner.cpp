// The connecting spinner.
#include "screen/spinner.h"

#include "gui/draw.h"
#include "gui/textures.h"

namespace ConnectBoxF {

void DrawConnectBox(float elapsed, float waited) {
    static int frame = 1;
    static float clock = 0;
    clock += elapsed;
    if (clock > 200) {
        clock -= 200;
        frame = frame % 4 + 1;
    }
    if (waited >= 800 || Draw2F::veilFades()) Draw2F::Draw_Dark_BG();
    Draw2F::DrawTex1(PubF::oneOf(PubF::Texconnecting, frame), 860, 380);
}

}  // namespace ConnectBoxF
