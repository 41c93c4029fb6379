// The Lumar switcher.
#include "stable/switcher.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "screen/scenes.h"
#include "stable/list.h"
#include "state/roster.h"

using namespace PubF;

namespace MainScrF {

void Draw_SelectLeftRight(int left, int top) {
    const auto arrow = [top](popup::Button& button, const Texture& picture, int x, int areaX, bool live) {
        if (live) button.place(areaX, top, 60, 120);
        const float sunk = live && button.pressed() ? 3 : 0;
        Draw2F::drawFaded(picture, float(x), float(top + 25) + sunk, 40, 60, live ? 1 : 0.3f);
    };
    if (gTrainHorseNo > 0) ButTraining_HorseList.place(left + 50, top, 140, 120);
    Draw2F::DrawTex1(Texhorse_sequence_panel, float(left), float(top));
    Draw2F::DrawText1(CStr(gTrainHorseNo) + " / " + CStr(gNoofTrainHorse), float(left), float(top),
                      float(Texhorse_sequence_panel.width()), float(Texhorse_sequence_panel.height()), {}, gDefaultBlack,
                      Draw2F::Middle);
    arrow(ButTraining_HorseLeft, Texbtn_arrow_l, left - 5, left - 10, gTrainHorseNo > 1);
    arrow(ButTraining_HorseRight, Texbtn_arrow_r, left + 205, left + 190, gTrainHorseNo > 0 && gTrainHorseNo < gNoofTrainHorse);
}

bool switcherMouseUp(int detail) {
    const int before = gSelectHorseNo;
    if (ButTraining_HorseLeft.tapped(SoundF::AudClick)) CheckTrainingValid(1);
    if (ButTraining_HorseRight.tapped(SoundF::AudClick)) CheckTrainingValid(2);
    if (ButTraining_HorseList.tapped(SoundF::AudClick)) HorseListF::Start_HorseList(detail);
    return gSelectHorseNo != before;
}

}  // namespace MainScrF
