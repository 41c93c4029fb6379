// The material picker. What it marks it counts at once where the advancement looks.
#include "stable/picker.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "stable/advancement.h"
#include "state/account.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <vector>

using namespace PubF;

namespace SelectGirlF {
namespace {

using tutorial::Control;

constexpr int perRow = 4, columnStep = 190, rowStep = 210;

int gSelectGirlType = 0;
std::int64_t gSelectGirl_HORID = 0;            // who advances

popup::Panel panel{"SelectGirl", gShowSelectGirl};
popup::Button confirm;
popup::ScrollView candidates{{576, 270, 767, 437}};
std::vector<int> shownRows;

void drawCandidates() {
    const int target = MainScrF::rosterRow(gSelectGirl_HORID);
    for (int row = 1; row < gHORID.size(); ++row) {
        ButHORSelect[row] = {};                    // the list below has drawn some elsewhere
        const bool entered = gHORRegisterRaceCount[row] > 0;
        if (HorseListF::isMaterial(row, target, gSelectGirlType) && !(gNewUser > 0 && entered)) shownRows.push_back(row);
    }
    // The tutorial gives away whom the player will miss least.
    if (gNewUser > 0) {
        std::ranges::stable_sort(shownRows, {}, [](int row) { return std::pair(gHORGradePer[row], gHORLevel[row]); });
    }
    const int cards = int(shownRows.size());
    candidates.begin(30 + (cards + perRow - 1) / perRow * rowStep);
    for (int i = 0; i < cards; ++i) {
        const int row = shownRows[std::size_t(i)], left = 20 + i % perRow * columnStep, top = 30 + i / perRow * rowStep;
        if (!candidates.shows(top - 30, rowStep + 30)) continue;
        const tutorial::Control control = i == 0 ? Control::FirstCandidate : i == 1 ? Control::SecondCandidate : Control::None;
        const bool wanted = tutorial::awaits(control);
        if (wanted) Draw2F::ShrinkStart(3, 0.5f);
        DrawCard_Up(HorseListF::SameHorse, left, top, rosterLook(row), gHORLevel[row], gHORRegisterRaceCount[row] != 0, 0, 0, 0,
                    false);
        if (wanted) Draw2F::ShrinkEnd();
        if (gHORTick[row] == gSelectGirlType) {
            Draw2F::DrawTex1(Texbase_skipAnimation_tick, float(left + 25), float(top + 60), 120, 120);
        }
        ButHORSelect[row] = Draw2F::screenRect(left + 10, top + 10, 170, 170);
        if (wanted) popup::awaited(ButHORSelect[row]);
    }
    candidates.end();
}

HorseListF::MaterialCount count() { return HorseListF::materialCount(gSelectGirlType); }

void selectEnough() { MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("GirlUp_SelectEnough", {count().needed})); }

void mark(int row) {
    if (gHORRegisterRaceCount[row] > 0) return HorseListF::tellEntered("HorseCombine_SourceRegisterRace", row);
    int& tick = gHORTick[row];
    if (tick == gSelectGirlType) {
        tick = HorseListF::NoMaterial;
        --count().marked;
    } else if (count().marked < count().needed) {
        if (tick != HorseListF::NoMaterial) --HorseListF::materialCount(tick).marked;   // she was to serve as another kind
        tick = gSelectGirlType;
        ++count().marked;
    } else {
        selectEnough();
    }
}

}  // namespace

void Start_SelectGirl(int material, int target) {
    if (HorseListF::materialCount(material).found == 0) return MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("GirlUp_NotMat"));
    gSelectGirlType = material;
    gSelectGirl_HORID = gHORID[target];
    panel.open();
}

void Draw_SelectGirl(float) {
    if (!gShowSelectGirl) return;
    shownRows.clear();
    if (panel.begin(Texpopup_base, 519, 139, 1298, 183)) {
        Draw2F::DrawText1(TxtF::SelectGirl_Title, 610, 170, 600, 50, {1.1f}, gDefaultBlack, Draw2F::Middle);
        Draw2F::DrawTex1(Texpopup_selectchar, 576, 270);
        drawCandidates();
        confirm.control = count().complete() ? Control::TakeMaterials : Control::None;
        confirm.draw(850, 740, Texbtn_selectok);
        Draw2F::DrawText1(CStr(count().marked) + "/" + CStr(count().needed), 850, 752, 220, 70, {1.2f},
                          gDefaultWhite, Draw2F::Middle);
    }
    if (!panel.takesTouch()) return;
    if (confirm.tapped(SoundF::AudClose)) {
        if (count().complete()) panel.close();
        else selectEnough();
    }
    for (const int row : shownRows) {
        if (!popup::tapped(ButHORSelect[row], SoundF::AudClick)) continue;
        tutorial::tapped(row == shownRows.front() ? Control::FirstCandidate : Control::SecondCandidate);
        return mark(row);
    }
}

}  // namespace SelectGirlF
