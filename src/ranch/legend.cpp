// The legends' scene: the one selected on a pedestal with her cups, and the list to choose from.
#include "ranch/legend.h"

#include "engine/clock.h"
#include "gui/label.h"
#include "gui/model.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/race.h"
#include "screen/widgets/topbar.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <vector>

using namespace PubF;

namespace LegHorseF {
namespace {

// Shows the selected legend as a model with her cups, and a list that can be opened to choose
// another. Init gets the pictures and finds the engine's objects. Every frame compares the row on
// show with gLegHorseSelect and dresses the model again if they differ, so other code just sets
// the selection. draw places the buttons whose taps MouseUp handles. The functions after the scene
// load the list before opening it, and ask before a Lumar becomes a legend.
constexpr int cupsShown = 3;

bool gShowLegHorseList = false;                // kept for the next visit

struct Scene : Screen {
    Texture listButton, board, rowOn, rowOff, cup3, cup5;
    Texture body, hair;                        // as the model wears them
    popup::Button back, toggle;
    popup::ScrollView list{{10, 60, 883, 554}};
    std::vector<popup::Button> rows;
    engine::Object model, cups3[cupsShown], cups5[cupsShown];
    // No selection equals -1, so the first frame runs Change_HorseTex even when nobody is
    // selected, and the model and cups are hidden.
    int shown = -1;                            // whose model stands there

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        EffectF::Init_AllEffect(0, 0, 0);
        listButton = ownPicture("btn_legend_list");
        board = ownPicture("LegHorse/board");
        rowOn = ownPicture("LegHorse/row_on");
        rowOff = ownPicture("LegHorse/row_off");
        cup3 = ownPicture("LegHorse/icon_cup3");
        cup5 = ownPicture("LegHorse/icon_cup5");
        model = engine::findObject("HorseHPmodel");
        for (int i = 0; i < cupsShown; ++i) {
            cups3[i] = engine::findObject("Cup03_" + CStr(i));
            cups5[i] = engine::findObject("Cup05_" + CStr(i));
        }
        // The size includes the placeholder, so above 1 means there is at least one legend. A
        // selection made earlier is kept.
        if (gLegHorseSelect == 0 && gLOR_ID.size() > 1) gLegHorseSelect = 1;
    }

    // The model.

    void eachFrame() override {
        // Comes before the animation, because it decides whether the model is visible and which
        // body is to be animated.
        if (shown != gLegHorseSelect) Change_HorseTex();
        if (model.active()) ChangeAnimationAction();
    }

    void Change_HorseTex() {
        shown = gLegHorseSelect;
        const int row = shown;
        // Testing the row first keeps the placeholder's values out. A legend without a positive HR
        // code has no model, yet her cups still show.
        model.setActive(row > 0 && gLOR_HR[row] > 0);
        for (int i = 0; i < cupsShown; ++i) {
            // Shows as many cups as she has won, up to three: a count of 2 shows cups 0 and 1, a
            // count of 5 shows all three.
            cups3[i].setActive(row > 0 && i < gLOR_WorldTopHorse[row]);
            cups5[i].setActive(row > 0 && i < gLOR_TopHorse[row]);
        }
        if (!model.active()) return;
        Init_ShirtObject("HorseHPmodel");
        Outfit outfit;
        outfit.HR = gLOR_HR[row];
        outfit.Hair = gLOR_Hair[row];
        body = Prepare_GirlTexture(outfit);
        hair = Prepare_GirlHairTexture(outfit);
        Change_ShirtObject(outfit, body, hair);
        ObjbaseBody.play("StablesIdleA");
    }

    // She rests, then does one of seven things, each to its end, and rests again. The scene leads to "StablesChoice".
    void ChangeAnimationAction() {
        if (ObjbaseBody.state() != "StablesChoice") return;
        // The random number is 0 to 6, which gives "StablesIdle2" to "StablesIdle8".
        // "StablesIdleA" is the start and isn't among them.
        ObjbaseBody.play("StablesIdle" + CStr(2 + engine::randomBelow(7)));
    }

    // The list.

    void draw() override {
        Draw_TopBar(4, true);
        back.draw(17, 970, Texbtn_back);
        toggle.draw(990, 1, listButton);
        // Buttons share their index with the list's rows, so element 0 belongs to the placeholder
        // and isn't drawn.
        rows.resize(std::size_t(std::max(gLOR_ID.size(), 1)));
        if (gShowLegHorseList) Draw_LegHorseList();
    }

    static constexpr int nameWidth = 250, columnWidth = 80, rowStep = 60;

    void Draw_LegHorseList() {
        Draw2F::DrawTex1(board, 10, 5);
        Draw2F::DrawText1(TxtF::Horse_Name, 20, 8, nameWidth, 48, {0.9f}, gDefaultWhite, Draw2F::Middle);
        // The order must match values in drawRow, or numbers would stand under the wrong icon. The
        // icons start at x = 281, 361, 441 and 521.
        const Texture* const icons[] = {&cup3, &cup5, &classBadge(1, 8), &classBadge(0, 8)};
        for (int i = 0; i < 4; ++i) Draw2F::DrawTex1(*icons[i], float(20 + nameWidth + i * columnWidth + 11), 15, 58, 38);

        const int legends = std::max(gLOR_ID.size() - 1, 0);
        if (legends == 0) {
            Draw2F::DrawText1(TxtF::getMsg("List_Nobody"), 10, 60, 600, 554, {1}, gDefaultWhite, Draw2F::Middle);
        }
        list.begin(legends * rowStep);
        for (int row = 1; row < gLOR_ID.size(); ++row) {
            // Row 1 lies at 0 and row 4 at 180, as the placeholder takes no space. Rows outside
            // the visible part are skipped.
            if (list.shows((row - 1) * rowStep, rowStep)) drawRow(row, (row - 1) * rowStep);
        }
        list.end();
    }

    void drawRow(int row, int top) {
        rows[std::size_t(row)].draw(10, top, row == gLegHorseSelect ? rowOn : rowOff);
        const float y = float(top);
        Draw2F::drawFitted(gLOR_Name[row], 28, y, nameWidth - 24, 56, {0.9f}, gDefaultWhite, Draw2F::MiddleLeft);
        constexpr Color yellow{1, 0.922f, 0.016f, 1};
        const int values[] = {gLOR_WorldTopHorse[row], gLOR_TopHorse[row], gLOR_INT[row], gLOR_G1[row]};
        for (int i = 0; i < 4; ++i) {
            Draw2F::DrawText1(CStr(values[i]), float(10 + nameWidth + i * columnWidth), y, columnWidth, 56, {0.9f},
                              i < 3 ? yellow : gDefaultWhite, Draw2F::Middle);
        }
    }

    void MouseUp() override {
        if (back.tapped(SoundF::AudClose)) return Back_Process();
        if (toggle.tapped(SoundF::AudClick)) gShowLegHorseList = !gShowLegHorseList;
        for (int row = 1; row < int(rows.size()); ++row) {
            if (!rows[std::size_t(row)].tapped(SoundF::AudSelect)) continue;
            // A tap on the row already selected closes the list; a tap on another selects it and
            // leaves the list open. The test must come before the assignment below, or every
            // choice would close the list.
            if (row == gLegHorseSelect) gShowLegHorseList = false;
            gLegHorseSelect = row;
        }
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

// Resetting gLegHorseListLastNo makes the next C05 ask from the beginning, and resetting the
// connected flag makes PrepareLegHorseList load again.
void ClearLegHorseList() {
    tables::clear(legends);
    gLegHorseSelect = 0;
    gLegHorseListLastNo = 0;
    gLegHorseListConnected = false;
}

// A complete list opens the scene at once. Otherwise whatever was loaded is dropped and C05 starts
// over; its reader opens the scene after the last page.
void PrepareLegHorseList() {
    if (gLegHorseListConnected) return LoadingBoxF::GoScene("LegHorse");
    ClearLegHorseList();
    NetProcessF::raise("C05");
}

// Nothing changes here but the question on the screen: the Lumar leaves the stable's list when the
// reply to H10 arrives.
void PrepareHorseToLegend() {
    const int row = MainScrF::gSelectHorseNo;
    if (row < 1) return;
    MsgBoxF::ask(TxtF::getMsg("Horse_ConfirmRetireLegend_OK", {gHORName[row]}), [] { NetProcessF::raise("H10"); });
}

}  // namespace LegHorseF
