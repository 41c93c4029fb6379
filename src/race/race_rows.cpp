// What the rows of the race list have in common.
#include "race/race_rows.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "programme/timetable.h"
#include "race/parts.h"
#include "state/frame.h"
#include "state/records.h"
#include "text/txtf.h"

using namespace PubF;

namespace RaceListF {

// Turns rows of the race list into races of the timetable and draws the pieces that the rows
// share. getRaceCount starts from the current race and carries a number past either end of the
// list into the next or previous count: with 96 races, current race 95 and upcoming row 4, 98
// becomes race 2 of the next count. The functions that draw a race take the ListedRace it returns
// and use its group and race as indexes, so both must be in range.
ListedRace getRaceCount(int row, bool upcoming) {
    ListedRace listed{RaceF::gRAICount, 0, upcoming ? RaceF::gRAIRacNo + row - 1 : RaceF::gRAIRacNo - row};
    for (; listed.race > RaceF::gNoofRaceList; ++listed.count) listed.race -= RaceF::gNoofRaceList;
    for (; listed.race < 1; --listed.count) listed.race += RaceF::gNoofRaceList;
    listed.group = RaceF::getRaceGroup(listed.count);
    return listed;
}

void drawRaceNumber(const ListedRace& race, float left, float top, float width, float height, float size) {
    const std::string label = TxtF::gCYellow + RaceF::getRaceGroupChar(race.group) + TxtF::gCDefault + CStr(race.race);
    Draw2F::DrawText1(label, left, top, width, height, {size}, gDefaultWhite, Draw2F::Middle);
}

void drawRaceName(const ListedRace& race, float left, float top, float width, float height, const Color& color) {
    const std::string& name = RaceF::gRaceDesc[race.group][race.race];
    Draw2F::drawFitted(name, left, top, width, height, {1.1f}, color, Draw2F::MiddleLeft);
}

void drawGoing(const ListedRace& race, float left, float top, float width, float height, float size) {
    // Ground 1 gets the green bar, and any other value the brown one.
    const Texture& bar = RaceF::gRaceGround[race.group][race.race] == 1 ? Texgreen_bar : Texbrown_bar;
    Draw2F::DrawTex1(bar, left, top, width, height);
    Draw2F::DrawText1(CStr(RaceF::gRaceDistance[race.group][race.race]) + "M", left, top, width, height, {size},
                      gDefaultWhite, Draw2F::Middle);
}

void drawCountdown(const ListedRace& race, float left, float top) {
    constexpr float width = 183, height = 60;
    Draw2F::DrawTex1(Texicon_bk_bar2_s, left, top, width, height);
    // Measured from the present moment, so the text changes from one draw to the next.
    Draw2F::DrawText1(getLongRemindTime(getCurDateTime(), RaceF::gRaceStartTime[race.group][race.race]), left, top,
                      width, height, {}, gDefaultWhite, Draw2F::Middle);
}

void drawCosts(int credits, int actionPoints, float left, float top) {
    constexpr float icon = 66;
    Draw2F::DrawTex1(Texicon_gcoin, left + 10, top + 77, icon, icon);
    // The credits can grow long in a box 70 wide, so they go through drawFitted, unlike the action
    // points.
    Draw2F::drawFitted(CStr(credits), left + 72, top + 80, 70, 60, {1.1f}, gDefaultWhite, Draw2F::MiddleLeft);
    Draw2F::DrawTex1(Texicon_ep, left + 128, top + 77, icon, icon);
    Draw2F::DrawText1(CStr(actionPoints), left + 190, top + 80, 60, 60, {1.1f}, gDefaultWhite, Draw2F::MiddleLeft);
}

}  // namespace RaceListF
