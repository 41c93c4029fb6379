// The Lumar list: its frame with tabs, region filter and grid of cards, and the list itself.
#include "stable/list.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "shop/panels.h"
#include "stable/advancement.h"
#include "stable/decomposition.h"
#include "stable/list_tabs.h"
#include "stable/outfit.h"
#include "stable/region_filter.h"
#include "state/frame.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"
#include "state/slot.h"
#include "text/txtf.h"

#include <vector>

using namespace PubF;

namespace HorseListF {
namespace {

enum Screen { List, Advancement, Decomposition, Gallery };
int gHorseListScreen = List, gHorseListDetail = Plain;

popup::Panel panel{"HorseList", gShowHorseList};
popup::Button back{tutorial::Control::Back}, space;

// The cards' grid, in design units. The view is a little larger than the cards, so that a chosen one shows its frame.
struct Grid {
    popup::ScrollView view;
    int left, columnStep, perRow;
};
constexpr int rowStep = 430, margin = 30;
Grid listGrid{{{0, 177, 1780, 894}}, 180, 251, 6}, sideGrid{{{935, 218, 832, 860}}, 35, 240, 3};
std::vector<int> shownRows;                    // of the roster, in this pass

RegionFilter regions{gSelectRegionHK, gSelectRegionJP, gSelectRegionEU, gSelectRegionAU, gSelectRegionUS};

// The list to choose from.

// What training, race, advancement and record say about a Lumar.
void drawDetails(int row, int left, int top) {
    const auto mark = [&](const Texture& icon) { Draw2F::DrawTex2(icon, float(left + 195), float(top - 2), 0.8f); };
    const auto line = [&](std::string_view text, float size, const Color& color) {
        Draw2F::drawFitted(text, float(left + 14), float(top + 354), 200, 56, {size}, color, Draw2F::MiddleLeft);
    };
    switch (gHorseListDetail) {
        case ForTraining:
            if (!CheckFullTraining(gHORTrainList[row])) mark(Texicon_update4);
            DrawMood(gHORTrainTime2[row], float(left + 160), float(top + 354), 0.42f * float(Texicon_mood_base.width()),
                     0.42f * float(Texicon_mood_base.height()));
            break;
        case ForRacing:
            if (CheckFullTraining(gHORTrainList[row])) mark(Texicon_update2);
            line(getTopDistanceRange(gHORTopDistance[row]), 0.8f,
                 gHORGreen[row] >= gHORDirt[row] ? Color{0, 1, 0, 1} : Color{1, 0.7f, 0.4f, 1});
            break;
        case ForAdvancement:
            if (gHORValidUp[row] == 1) mark(Texicon_update3);
            break;
        case ForRecords: {
            // Of this season. What she did in an earlier one stays in her row until she runs again; row 0 holds none.
            const int ran = gHORCurRaceCount[row] == RaceF::gRAICount ? row : 0;
            line("(" + CStr(gHORCurPoint[ran]) + ")  " + CStr(gHORCurINT[ran]) + "-" + CStr(gHORCurG1[ran]) + "-" +
                     CStr(gHORCurG2[ran]) + "-" + CStr(gHORCurG3[ran]), 0.7f, gDefaultWhite);
            if (gHORCurNoofRace[ran] >= 1) Draw2F::DrawTex2(Texdot_red, float(left + 190), float(top), 1);
            break;
        }
    }
}

void drawListCard(int row, int left, int top) {
    const bool line = gHorseListDetail == ForTraining || gHorseListDetail == ForRacing || gHorseListDetail == ForRecords;
    DrawCard(left, top, rosterLook(row), line ? -1 : gHORLevel[row], gHORRegisterRaceCount[row] != 0,
             row == MainScrF::gSelectHorseNo);
    drawDetails(row, left, top);
    if (gHORNew[row] != 2) Draw2F::DrawTex1(Texicon_lock, float(left + 67), float(top + 140));
}

void close() {
    Draw2F::ClearDrawChannel();                // the screen below comes in anew
    if (gHorseListDetail == ForOutfits) JockeyClothF::gUpdateGirlCloth = 1;
    panel.close();
}

void choose(int row) {
    MainScrF::gSelectHorseNo = row;
    MainScrF::CheckTrainingValid(0);
    // From the hub itself she leads into the stable, and Back from there here. Any other screen stays where it is.
    if (LoadingBoxF::gCurrentScene == "MainScr" && MainScrF::gMainScreen == 0) {
        MainScrF::gMainScreen = 1;
        gLastShowHorseList = true;
    }
    close();
}

constexpr Tab listTab{1, [](int row, int) { return gHORGradePer[row] >= 5; }, drawListCard, nullptr, choose, nullptr};

const Tab* tabOf(int screen) {
    constexpr const Tab* tabs[] = {&listTab, &advancementTab, &decompositionTab, nullptr};
    return tabs[screen];
}

struct TabButton {
    int top;
    const Texture &on, &off;
    popup::Button button{};
};
TabButton tabButtons[] = {{105, Texbtn_girls_on, Texbtn_girls_off},
                          {300, Texbtn_advan_on, Texbtn_advan_off, {tutorial::Control::AdvancementTab}},
                          {495, Texbtn_decom_on, Texbtn_decom_off},
                          {680, Texbtn_list_on, Texbtn_list_off}};
popup::Slide tabSlide{139, 0};

void drawTabs() {
    tabSlide.move();
    const int x = tabSlide.x, y = tabSlide.y;
    for (int screen = List; screen <= Gallery; ++screen) {
        TabButton& tab = tabButtons[screen];
        tab.button.draw(1780 + x, tab.top + y, screen == gHorseListScreen ? tab.on : tab.off);
    }
    for (const int top : {209, 404, 594}) Draw2F::DrawTex1(Texbtn_girls_line, float(1832 + x), float(top + y));
}

void show(int screen) {
    gHorseListScreen = screen;
    gSelectGirlUpArrNo = 0;
    clearHighLight();
    if (const Tab* tab = tabOf(screen)) SortHorseList(tab->sortType);
}

void drawGrid(Grid& grid, const Tab& tab) {
    shownRows.clear();
    for (int row = 1; row < gHORID.size(); ++row) {
        if (regionShown(gHORRegion[row]) && tab.shows(row, shownRows.empty() ? 0 : shownRows.back())) shownRows.push_back(row);
    }
    const int cards = int(shownRows.size());
    grid.view.begin(margin + (cards + grid.perRow - 1) / grid.perRow * rowStep);
    for (int i = 0; i < cards; ++i) {
        const int row = shownRows[std::size_t(i)];
        const int left = grid.left + i % grid.perRow * grid.columnStep, top = margin + i / grid.perRow * rowStep;
        if (!grid.view.shows(top - margin, rowStep + margin)) continue;
        const bool wanted = i == 0 && tutorial::awaits(tutorial::Control::AdvancingCard);
        if (wanted) Draw2F::ShrinkStart(1, 0.5f);
        tab.drawCard(row, left, top);
        if (wanted) Draw2F::ShrinkEnd();
        ButHORSelect[row] = Draw2F::screenRect(left, top, 224, 418);
        if (wanted) popup::awaited(ButHORSelect[row]);
    }
    grid.view.end();
}

void drawSpace(int left, int top) {
    space.draw(left, top, Texbtn_amount);
    Draw2F::DrawText1(CStr(int(shownRows.size())) + "/" + CStr(gURG_MaxHorse), float(left + 22), float(top + 16), 202, 60, {},
                      gDefaultBlack, Draw2F::Middle);
}

void drawScreen() {
    // The gallery's own takes its time to be painted.
    const bool ownGround = gHorseListScreen == Gallery && engine::prepare(Texbg_collection);
    Draw2F::DrawTex1(ownGround ? Texbg_collection : Texbg_stable, 0, 0);
    const Tab* tab = tabOf(gHorseListScreen);
    if (tab == &listTab) {
        drawGrid(listGrid, *tab);
        if (shownRows.empty()) popup::drawInstead(TxtF::getMsg("List_Nobody"), 560, 520, 800);
        regions.draw(1130, 98);
        drawSpace(863, 94);
    } else if (tab) {
        Draw2F::DrawTex1(TexHorseSelect_bar, 921, 110);
        const bool advancement = tab == &advancementTab;
        Draw2F::DrawTex2(advancement ? Teximage_vfx1_SSR : Texdecomposition_vfx, advancement ? 100 : 0,
                         advancement ? 580 : 120, 2);
        drawGrid(sideGrid, *tab);
        if (shownRows.empty()) {
            popup::drawInstead(TxtF::getMsg(advancement ? "GirlUp_NoCandidate" : "List_Nobody"), 966, 520, 770);
        }
        regions.draw(1180, 155);
        drawSpace(935, 149);
        tab->drawControls();
    }
    Draw_TopBar(2, true);
    back.draw(17, 73, Texbtn_back);
    drawTabs();
}

void releaseCards(const Tab& tab) {
    for (const int row : shownRows) {
        if (!popup::tapped(ButHORSelect[row], SoundF::AudClick)) continue;
        tutorial::tapped(tutorial::Control::AdvancingCard);
        return tab.cardTapped(row);
    }
}

void MouseUp() {
    TopBarMouseUp();
    if (back.tapped(SoundF::AudClick)) {
        SortHorseList(1);
        return close();
    }
    if (space.tapped(SoundF::AudClick)) RanchAddSpaceF::moreSpace("Ranch_SpaceFull");
    if (regions.release()) dropHiddenPicks();
    for (int screen = List; screen <= Gallery; ++screen) {
        if (tabButtons[screen].button.tapped(SoundF::AudClick)) return show(screen);
    }
    const Tab* tab = tabOf(gHorseListScreen);
    if (!tab) return;
    releaseCards(*tab);
    if (tab->MouseUp) tab->MouseUp();
}

}  // namespace

bool regionShown(int code) { return regions.shows(code); }

void showRegion(int code) {
    regions.showOnly(code);
    if (code) sideGrid.view.position = {};
}

void drawRosterCard(int row, int left, int top, bool highlighted) {
    DrawCard(left, top, rosterLook(row), gHORLevel[row], false, highlighted);
}

void Start_HorseList(int detail) {
    gHorseListDetail = detail;
    show(List);
    panel.open();
}

void Draw_HorseList(float) {
    if (!gShowHorseList) return;
    panel.begin();
    drawScreen();
    if (panel.takesTouch()) MouseUp();
}

}  // namespace HorseListF
