// The trophy cabinet: which races of each group the player has won.
#include "race/panels.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "programme/programme.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "screen/widgets/race_title.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <array>

using namespace PubF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace FullWinF {
namespace {

// Shows the races the player has won in the open group as a scrolling grid of stands, with one
// race enlarged over it on request. Start_FullWin decodes the stored win strings into flags, loads
// the pictures and opens the panel; Draw_FullWin then draws each frame and lets release act on
// taps. Drawing and input share the open group, the race looked at and the buttons, which drawing
// places and release tests. Groups and races count from 1, and race 0 means that no detail is
// open.
constexpr int perRow = 5, columnStep = 330, rowStep = 400;

popup::Panel panel{"FullWin", gShowFullWin};
popup::Button back, anywhere;
// One slot more than there are groups or races, because both are indexed from 1; slot 0 stays
// unused.
std::array<popup::Button, RaceF::gNoofGroup + 1> groups;
std::array<popup::Button, RaceF::gNoofRaceList + 1> stands;
popup::ScrollView grid{{50, 210, 1800, 866}};

int gFullWin_Gruop = 1;                      // the group whose tab is open
RaceF::Programme<bool> gFullWin_Win;
int gFullWinDetail_RacNo = 0;                // the race looked at, 0 for none
RaceTitle title;                             // and its title

Texture Texbg_trophy, Texbase_infoBox, Texicon_trophyStand_off, Texicon_trophyStand_on, Textab_base, Textab_off,
    Textab_on;
Texture Texicon_trophyBG_INT, Texicon_trophyBG_G1, Texicon_trophyBG_G2, Texicon_trophyBG_G3;

void loadPictures() {
    const struct {
        Texture& picture;
        std::string_view path;
    } pictures[] = {
        {Texbg_trophy, "BG/bg_trophy"},
        {Texbase_infoBox, "FullWin/base_infoBox"},
        {Texicon_trophyBG_G1, "FullWin/icon_trophyBG_G1"},
        {Texicon_trophyBG_G2, "FullWin/icon_trophyBG_G2"},
        {Texicon_trophyBG_G3, "FullWin/icon_trophyBG_G3"},
        {Texicon_trophyBG_INT, "FullWin/icon_trophyBG_INT"},
        {Texicon_trophyStand_off, "FullWin/icon_trophyStand_off"},
        {Texicon_trophyStand_on, "FullWin/icon_trophyStand_on"},
        {Textab_base, "FullWin/tab_base"},
        {Textab_off, "FullWin/tab_off"},
        {Textab_on, "FullWin/tab_on"},
    };
    for (const auto& row : pictures) LoadTextureFromRes(row.picture, row.path);
}

struct Kind {
    const Texture &trophy, &light;
    int lightTop;
};
// The international flag goes before the class, so an international race of class 8 gets the
// international trophy. Both are looked up in the open group. The static entries hold references
// to the textures, so pictures loaded after the first call still show.
const Kind& kindOf(int race) {
    static const Texture none;
    static const Kind international{Texicon_trophy_int, Texicon_trophyBG_INT, 100},
        G1{Texicon_trophy_g1, Texicon_trophyBG_G1, 100}, G2{Texicon_trophy_g2, Texicon_trophyBG_G2, 100},
        G3{Texicon_trophy_g3, Texicon_trophyBG_G3, 170}, other{none, none, 0};
    if (RaceF::gRaceInt[gFullWin_Gruop][race] == 1) return international;
    switch (RaceF::gRaceClass[gFullWin_Gruop][race]) {
        case 8: return G1;
        case 7: return G2;
        case 6: return G3;
    }
    // Any other class gets the blank texture for trophy and light, so callers need no special
    // case.
    return other;
}

const Texture& badgeOf(int race) {
    return classBadge(RaceF::gRaceInt[gFullWin_Gruop][race], RaceF::gRaceClass[gFullWin_Gruop][race]);
}

void drawStand(int race) {
    // Race 7 stands in the second column of the second row: left is 100 + 6 % 5 * 330 = 430, top
    // is 6 / 5 * 400 = 400.
    const int left = 100 + (race - 1) % perRow * columnStep, top = (race - 1) / perRow * rowStep;
    if (!grid.shows(top, rowStep)) return;
    const float x = float(left), y = float(top);
    // Only a won race has its stand drawn as a button, the one that leads to the detail; otherwise
    // a plain picture fills the place.
    if (gFullWin_Win[gFullWin_Gruop][race]) {
        stands[std::size_t(race)].draw(left, top, Texicon_trophyStand_on);
        DrawTex1(kindOf(race).trophy, x + 9, y + 66, 256, 256);
    } else {
        DrawTex1(Texicon_trophyStand_off, x, y);
    }
    DrawTex1(badgeOf(race), x + 98, y + 317, 88, 46);
    DrawText1(RaceF::getRaceGroupChar(gFullWin_Gruop) + CStr(race), x + 20, y + 315, 78, 46, {0.8f}, gDefaultBlack,
              Draw2F::MiddleLeft);
}

void drawDetail() {
    const int group = gFullWin_Gruop, race = gFullWinDetail_RacNo;
    const Kind& kind = kindOf(race);
    Draw2F::Draw_Dark_BG();
    DrawTex1(kind.light, 606, float(kind.lightTop));
    DrawTex1(kind.trophy, 704, 320);
    DrawTex1(Texbase_infoBox, 504, 800);
    title.draw(640, 860, 630, 90);
    DrawFlag(RaceF::gRaceFlag[group][race], 554, 813, 80, 80);
    DrawText1(CStr(RaceF::gRaceDistance[group][race]) + "m", 950, 970, 200, 50, {}, gDefaultWhite, Draw2F::MiddleLeft);
    DrawTex1(badgeOf(race), 840, 970);
    // The button covers the whole screen, so a tap at any point closes the detail.
    anywhere.place(0, 0, gScreenWidth, gScreenHeight);
}

void drawContent() {
    DrawTex1(Texbg_trophy, 0, 0);
    back.draw(17, 73, Texbtn_back);
    DrawTex1(Textab_base, 305, 80, 1300, 76);
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
        const bool open = group == gFullWin_Gruop;
        // A win takes two characters, so a string of six gives "(3/70)".
        const int left = 330 + 250 * (group - 1), wins = int(gUserFullWin[group].size() / 2);
        groups[std::size_t(group)].draw(left, 88, open ? Textab_on : Textab_off);
        DrawText1(RaceF::getRaceGroupChar(group) + " (" + CStr(wins) + "/70)", float(left), 88, 248, 60, {},
                  open ? gDefaultBlack : gDefaultWhite, Draw2F::Middle);
    }
    // Rounds up to whole rows: 12 races would need (12 + 4) / 5 = 3 rows, 1200 high.
    grid.begin((RaceF::gNoofRaceList + perRow - 1) / perRow * rowStep);
    for (int race = 1; race <= RaceF::gNoofRaceList; ++race) drawStand(race);
    grid.end();
    // Drawn last, to lie over the grid and the tabs.
    if (gFullWinDetail_RacNo != 0) drawDetail();
}

void release() {
    // An open detail takes the tap for itself; without the return, the tap that closes it could
    // also open a stand or change the tab beneath.
    if (gFullWinDetail_RacNo != 0) {
        if (anywhere.tapped(SoundF::AudClose)) gFullWinDetail_RacNo = 0;
        return;
    }
    if (back.tapped(SoundF::AudClose)) panel.close();
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
        if (groups[std::size_t(group)].tapped(SoundF::AudSelect)) gFullWin_Gruop = group;
    }
    for (int race = 1; race <= RaceF::gNoofRaceList; ++race) {
        if (!stands[std::size_t(race)].tapped(SoundF::AudSelect)) continue;
        gFullWinDetail_RacNo = race;
        // The title is fetched once, together with the race number, since drawDetail uses both in
        // each frame.
        title = raceTitle(gFullWin_Gruop, race);
    }
}

}  // namespace

void Start_FullWin() {
    // Flags are cleared and rebuilt at each opening, so wins added to the strings since then
    // appear. "010512" marks races 1, 5 and 12.
    for (int group = 1; group <= RaceF::gNoofGroup; ++group) {
        gFullWin_Win[group].clear();
        const std::string& won = gUserFullWin[group];            // two digits a race
        for (std::size_t i = 0; i < won.size(); i += 2) {
            const int race = toInt(won.substr(i, 2));
            // Keeps a number outside the race list from becoming an index.
            if (race >= 1 && race <= RaceF::gNoofRaceList) gFullWin_Win[group][race] = true;
        }
    }
    loadPictures();
    // The panel opens on the grid, while the group tab stays as it was left.
    gFullWinDetail_RacNo = 0;
    panel.open();
}

void Draw_FullWin(float) {
    if (!gShowFullWin) return;
    panel.begin();
    drawContent();
    // Input comes after drawing, because release tests the buttons where drawContent has just
    // placed them.
    if (panel.takesTouch()) release();
}

}  // namespace FullWinF
