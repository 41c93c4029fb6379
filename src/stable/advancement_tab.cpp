// The list's advancement tab: four-star Lumars and the materials for one of them.
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "stable/advancement.h"
#include "stable/list_tabs.h"
#include "stable/picker.h"
#include "state/roster.h"
#include "text/txtf.h"

using namespace PubF;

namespace HorseListF {
namespace {

popup::Button material, confirm{tutorial::Control::Advance};

// One card for each character: which of her equals advances makes no difference.
bool shows(int row, int previous) {
    return gHORRegisterRaceCount[row] == 0 && gHORGrade[row] == 4 && (!previous || gHORHHCNo[row] != gHORHHCNo[previous]);
}

void drawCard(int row, int left, int top) {
    drawRosterCard(row, left, top, row == gSelectGirlUpArrNo);
    if (gHORValidUp[row] == 1) Draw2F::DrawTex2(Texdot_red, float(left + 175), float(top + 13), 1);
}

void drawControls() {
    const int target = gSelectGirlUpArrNo;
    if (target == 0) return;
    Draw2F::DrawTex1(Texbase_adv_bar, 200, 540);
    const LumarLook look = rosterLook(target);
    Draw_NewStar(look.grade, look.advanced, 310, 582, 126, 38);
    Draw2F::DrawTex1(Texarrow_up[1], 470, 578, 46, 46);
    Draw_NewStar(look.grade + 1, look.advanced, 550, 582, 126, 38);
    Draw2F::drawFitted(TxtF::GirlUp_Mat, 257, 630, 472, 34, {0.9f}, gDefaultBlack, Draw2F::Middle);
    const MaterialCount count = materialCount(FourStar);
    material.control = count.found > 0 ? tutorial::Control::Material : tutorial::Control::None;
    material.place(403, 710, Texitemicon_bg.width(), Texitemicon_bg.height());
    const bool pulses = tutorial::awaits(material.control);
    if (pulses) Draw2F::ShrinkStart(2, 0.5f);
    DrawCard_Up(FourStar, 403, 710, look, gHORLevel[target], gHORRegisterRaceCount[target] != 0, count.found, count.marked,
                count.needed, material.pressed());
    if (pulses) Draw2F::ShrinkEnd();
    const bool ready = materialCount(SameHorse).complete() && count.complete();
    confirm.draw(340, 910, Texbtn_Synthesize, ready ? ButtonF::Plain : ButtonF::Dimmed);
    if (!ready) confirm.hide();
}

void cardTapped(int row) {
    gSelectGirlUpArrNo = gSelectGirlUpArrNo == row ? 0 : row;
    getGirlUpValue(row);
}

void MouseUp() {
    if (material.tapped(SoundF::AudClick)) SelectGirlF::Start_SelectGirl(FourStar, gSelectGirlUpArrNo);
    if (confirm.tapped(SoundF::AudClick)) PrepareHorseCombine(gSelectGirlUpArrNo, false);
}

}  // namespace

const Tab advancementTab{3, shows, drawCard, drawControls, cardTapped, MouseUp};

}  // namespace HorseListF
