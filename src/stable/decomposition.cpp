// The list's decomposition tab.
#include "stable/decomposition.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "stable/advancement.h"
#include "stable/list.h"
#include "stable/list_tabs.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace HorseListF {
namespace {

popup::Button quickSelect, confirm;

// Credits, fragments and item 6 by stars.
struct Yield {
    int credits, fragments, item6;
};
constexpr Yield yields[] = {{0, 0, 0}, {10, 0, 2}, {20, 0, 5}, {50, 10, 10}, {100, 25, 25}, {500, 250, 100}, {500, 250, 250}};

void toast(std::string_view key) { MsgBoxF::Start_SmallMsgBox(TxtF::getMsg(key)); }

void pick(int row) {
    gHORHighLight[row] = true;
    ++gNoofHighLight;
}

void drawCard(int row, int left, int top) {
    drawRosterCard(row, left, top, gHORHighLight[row]);
    if (gHORGrade[row] >= 5 && gHORNew[row] != 2) Draw2F::DrawTex1(Texicon_lock, float(left + 67), float(top + 140));
}

void drawObtained() {
    struct Part {
        int quantity;
        const Texture& icon;
    };
    const Part parts[] = {{gBreakDownObtain_Credits, Texitem_Credits}, {gBreakDownObtain_Item1, Texitem[1]},
                          {gBreakDownObtain_Item6, Texitem[6]}};
    const auto shown = std::ranges::count_if(parts, [](const Part& part) { return part.quantity > 0; });
    if (shown == 0) return;
    Draw2F::DrawText1(TxtF::BreakDown_Obtain, 130, 725, 700, 60, {0.9f}, gDefaultWhite, Draw2F::Middle);
    Draw2F::DrawTex1(Texwinner_bar, 130, 790, 700, 60);
    int left = shown == 2 ? 240 : 140;
    for (const Part& part : parts) {
        if (part.quantity < 1) continue;
        Draw2F::DrawTex1(part.icon, float(left), 772, 96, 96);
        Draw2F::DrawText1("x" + CStr(part.quantity), float(left + 90), 790, 120, 60, {1.1f}, gDefaultWhite, Draw2F::MiddleLeft);
        left += 210;
    }
}

void drawControls() {
    const std::string selected = TxtF::GirlSep_Select + " : " + CStr(gNoofHighLight) + "/" + CStr(mostBreakDown);
    Draw2F::DrawTex1(Texwinner_bar, 500, 165, 400, 63);
    Draw2F::drawFitted(selected, 500, 165, 400, 63, {}, gDefaultWhite, Draw2F::Middle, 60);
    drawObtained();
    quickSelect.draw(140, 872, Texbtn_decomposition_in);
    confirm.draw(520, 872, Texbtn_decomposition);
}

void cardTapped(int row) {
    if (gHORHighLight[row]) {
        gHORHighLight[row] = false;
        --gNoofHighLight;
    } else if (gNoofHighLight >= mostBreakDown) {
        toast("Horse_BreakDownTenHorse");
    } else {
        pick(row);
    }
    getBreakDownObtain();
}

// Looks at the first ten that the list shows, which are the lowest.
void selectLowest() {
    clearHighLight();
    int seen = 0;
    for (int row = 1; row < gHORID.size() && seen < mostBreakDown; ++row) {
        if (!regionShown(gHORRegion[row]) || gHORRegisterRaceCount[row] > 0) continue;
        ++seen;
        if (gHORGradePer[row] <= 4 && gHORGrade[row] <= 4) pick(row);   // an R who has advanced may be wanted
    }
    getBreakDownObtain();
    if (gNoofHighLight == 0) toast("HorseSp_SelectStar4Horse");
}

void PrepareBreakDown() {
    if (gNoofHighLight < 1) return toast("HorseSp_SelectHorse");
    gSendBreakDownHorID.clear();
    int taken = 0;
    for (int row = 1; row < gHORID.size(); ++row) {
        if (!gHORHighLight[row]) continue;
        if (gHORRegisterRaceCount[row] > 0) return tellEntered("Horse_BreakDown", row);
        if (taken < mostBreakDown) gSendBreakDownHorID[++taken] = gHORID[row];
    }
    NetProcessF::raise("H13");
}

void MouseUp() {
    if (quickSelect.tapped(SoundF::AudClick)) selectLowest();
    if (confirm.tapped(SoundF::AudClick)) PrepareBreakDown();
}

}  // namespace

const Tab decompositionTab{2, [](int row, int) { return gHORRegisterRaceCount[row] == 0; }, drawCard, drawControls, cardTapped,
                           MouseUp};

void clearHighLight() {
    gNoofHighLight = 0;
    for (int row = 1; row < gHORHighLight.size(); ++row) gHORHighLight[row] = false;
    getBreakDownObtain();
}

void dropHiddenPicks() {
    for (int row = 1; row < gHORID.size(); ++row) {
        if (!gHORHighLight[row] || regionShown(gHORRegion[row])) continue;
        gHORHighLight[row] = false;
        --gNoofHighLight;
    }
    getBreakDownObtain();
}

void getBreakDownObtain() {
    gBreakDownObtain_Credits = gBreakDownObtain_Item1 = gBreakDownObtain_Item6 = 0;
    for (int row = 1; row < gHORID.size(); ++row) {
        if (!gHORHighLight[row]) continue;
        const Yield& yield = yields[std::clamp(gHORGrade[row], 0, 6)];
        gBreakDownObtain_Credits += yield.credits;
        gBreakDownObtain_Item1 += yield.fragments;
        gBreakDownObtain_Item6 += yield.item6;
    }
}

}  // namespace HorseListF
