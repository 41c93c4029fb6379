// The races that the selected Lumar can enter, or all, and the Lumar herself.
#include "race/race_list_views.h"

#include "gui/draw.h"
#include "gui/textures.h"
#include "programme/entry.h"
#include "race/panels.h"
#include "race/parts.h"
#include "race/race_list.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "stable/entered.h"
#include "stable/list.h"
#include "stable/lumar_detail.h"
#include "stable/switcher.h"
#include "state/account.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <array>

using namespace PubF;
using Draw2F::DrawTex1, Draw2F::DrawText1;
using MainScrF::gSelectHorseNo;
using MsgBoxF::notice;

namespace RaceListF {
namespace {

constexpr int rowHeight = 260;

struct Distances {
    int low = 0, high = 0;
};
// Metres that suit a Lumar: those of her best band, and of the next ones if she is at least half as good there.
Distances suitedDistances(int row) {
    const std::array fit{gHORDistance1[row], gHORDistance2[row], gHORDistance3[row], gHORDistance4[row]};
    const auto weak = [&](std::size_t band, std::size_t best) { return fit[band] < int(float(fit[best]) * 0.5f); };
    switch (gHORTopDistance[row]) {
        case 1: return {1000, weak(1, 0) ? 1400 : 1800};
        case 2: return {weak(0, 1) ? 1400 : 1000, weak(2, 1) ? 1800 : 2000};
        case 3: return {weak(1, 2) ? 1800 : 1400, weak(3, 2) ? 2200 : 2400};
        case 4: return {weak(2, 3) ? 2000 : 1800, 3200};
    }
    return {};
}

bool isEntered(int row) { return gHORRegisterRaceCount[row] != 0 && gHORRegisterRaceNo[row] != 0; }

bool canEnter(int row, const ListedRace& race) {
    if (isEntered(row)) {
        return gHORRegisterRaceCount[row] == race.count && gHORRegisterRaceNo[row] == race.race;
    }
    const int distance = RaceF::gRaceDistance[race.group][race.race], stars = gHORGrade[row];
    const Distances suited = suitedDistances(row);
    if (distance < suited.low || distance > suited.high) return false;
    if (RaceF::gRaceInt[race.group][race.race] == 1) return stars >= 9;
    switch (RaceF::gRaceClass[race.group][race.race]) {
        case 8: return stars >= 7;
        case 7: return stars == 6 || stars == 7 || (stars >= 6 && gHORFirst[row] < 10);
        case 6: return stars < 7 || gHORFirst[row] < 5;
    }
    return false;
}

void explainCondition(const ListedRace& race) {
    if (RaceF::isRaceOver(gSelectHorseNo)) return MainScrF::bringResult(gSelectHorseNo);
    if (isEntered(gSelectHorseNo)) return MsgBoxF::Start_MsgBox(TxtF::Register_Tip[3], MsgBoxF::MsgBox::Notice);
    if (RaceF::gRaceInt[race.group][race.race] == 1) return notice("Register_INTCondition", {gMaxWinG1});
    switch (RaceF::gRaceClass[race.group][race.race]) {
        case 8: return notice("Register_G1Condition", {gMinLevelG1, gMaxWinG1, gMaxWinG2});
        case 7: return notice("Register_G2Condition", {gMinLevelG2, gMaxWinG2, gMaxWinG3});
        case 6: return notice("Register_G3Condition", {gMaxWinG2, gMaxWinG3});
    }
}

}  // namespace

void LumarCard::draw() {
    const int row = gSelectHorseNo;
    MainScrF::Draw_SelectLeftRight(1672, 99);
    slide.move();
    const int x = 11 + slide.x, y = 217 + slide.y;
    const float left = float(x), top = float(y);
    DrawTex1(ground, left, top);
    DrawSmallGirl(x + 46, y + 34, rosterLook(row), 3);
    Draw2F::drawFitted(gHORName[row], left + 49, top + 183, 440, 60, {1.1f}, gDefaultBlack, Draw2F::MiddleLeft);
    DrawMood(gHORTrainTime2[row], left + 375, top + 43);
    DrawTex1(Texicon_score, left + 78, top + 280);
    DrawText1(CStr(gHORLevel[row]), left + 129, top + 273, 240, 60, {1.2f}, gDefaultBlack, Draw2F::MiddleLeft);
    details.draw(x + 375, y + 242, Texbtn_details);
    DrawGirlValue(4, x + 4, y + 340, gHORTrainList[row], rosterAbilities(row), rosterMaxAbilities(row));
    DrawGirlDistance(4, x + 10, y + 610, rosterAptitudes(row), gHORTopDistance[row], gHORRunningMethod[row]);
    if (!warns || gNewUser != 0 || gHORTrainTime2[row] > 69) return;
    DrawTex1(Texwinner_bar, left - 1, 176, 530, 40);
    Draw2F::drawFitted(TxtF::Register_NotEnoughTrain, left - 1, 176, 530, 40, {0.85f}, gDefaultWhite, Draw2F::Middle);
}

void LumarCard::release() {
    MainScrF::switcherMouseUp(HorseListF::ForRacing);
    if (details.tapped(SoundF::AudClick)) MainScrF::Start_GirlDetail(MainScrF::Detail::RaceEntry);
}

void RegistrationView::draw() {
    slide.move();
    otherRaces.draw(602, 73, gShowFullRaceList ? eligiblePicture : allPicture);
    trophies.draw(935, 73, trophiesPicture);
    story.draw(1268, 73, storyPicture);
    if (gHORNew[gSelectHorseNo] != 2) return drawOldVersion();

    struct Row {
        int number;
        ListedRace race;
        bool eligible;
    };
    std::array<Row, listRows> rows;
    std::size_t count = 0;
    for (int row = 2; row <= listRows; ++row) {
        const ListedRace race = getRaceCount(row, true);
        const bool eligible = canEnter(gSelectHorseNo, race);
        if (eligible || gShowFullRaceList) rows[count++] = {row, race, eligible};
    }
    if (count == 0 && isEntered(gSelectHorseNo)) {       // she can enter no other
        return drawInstead(RaceF::isRaceOver(gSelectHorseNo)
                               ? TxtF::getMsg("RacingResult_ReturnHorse", {gHORName[gSelectHorseNo]})
                               : TxtF::Register_Tip[3]);
    }
    list.area = {float(600 + slide.x), float(200 + slide.y), 1290, 880};
    list.begin(int(count) * rowHeight);
    for (std::size_t i = 0; i < count; ++i) {
        const int top = int(i) * rowHeight;
        if (list.shows(top, rowHeight)) drawRow(rows[i].number, rows[i].race, rows[i].eligible, 0, top);
    }
    list.end();
}

void RegistrationView::drawRow(int row, const ListedRace& race, bool eligible, int left, int top) {
    const int group = race.group, number = race.race;
    const float x = float(left), y = float(top);
    DrawTex1(bar, x, y);
    DrawTex1(numberPlate, x + 50, y + 60);
    drawRaceNumber(race, x + 64, y + 65, 144, 70, 1.1f);
    Draw_NewClass(RaceF::gRaceInt[group][number], RaceF::gRaceClass[group][number], x + 96, y + 142);
    DrawFlag(RaceF::gRaceFlag[group][number], x + 240, y + 65, 60, 60);
    drawRaceName(race, x + 320, y + 65, 480, 64, gDefaultBlack);
    drawGoing(race, x + 240, y + 145, 230, 47, 1.1f);
    DrawRaceInfoTrack(x + 518, y + 143, group, number);
    drawCountdown(race, x + 630, y + 138);

    const std::size_t slot = std::size_t(row);
    if (!raceGift(group, number).empty()) gifts[slot].draw(left + 802, top + 70, giftPicture);
    if (const int lumar = RaceF::CheckUserRegister(race.count, number)) {
        DrawText1(TxtF::RaceINT_Registered, x + 1000, y + 121, 230, 60, {}, gDefaultBlack, Draw2F::Middle);
        Draw2F::drawFitted(gHORName[lumar], x + 1000, y + 165, 230, 60, {1}, gColorGreen, Draw2F::Middle);
    } else if (!eligible) {
        conditions[slot].draw(left + 982, top + 80, ineligiblePicture);
    } else if (RaceF::CheckRegisterStop(race.count, number)) {
        Draw2F::drawFitted(TxtF::Race_RegEnd, x + 1000, y + 148, 230, 60, {1}, gColorRed, Draw2F::Middle);
    } else {
        enters[slot].draw(left + 982, top + 80, enterPicture);
        drawCosts(RaceF::gRaceRegisterCredits[group][number], RaceF::gRaceActionPoint[group][number], x + 982, y + 80);
    }
}

void RegistrationView::enter(const ListedRace& race) {
    const int entered = RaceF::CheckUserRegister(race.count, race.race);
    if (entered != 0 && entered == gSelectHorseNo) return notice("Register_Message4");
    if (entered != 0) return notice("Register_Message3", {gHORName[entered]});
    gSelectRaceCount = race.count;
    gSelectRaceGroup = race.group;
    gSelectRaceNo = race.race;
    Start_SelectSingleOnline();
}

void RegistrationView::release() {
    if (otherRaces.tapped(SoundF::AudSelect)) gShowFullRaceList = !gShowFullRaceList;
    if (trophies.tapped(SoundF::AudSelect)) PrepareFullWin();
    if (story.tapped(SoundF::AudClick)) gRaceListType = View::Story;
    for (int row = 2; row <= listRows; ++row) {
        const std::size_t slot = std::size_t(row);
        const ListedRace race = getRaceCount(row, true);
        if (enters[slot].tapped(SoundF::AudSelect)) return enter(race);
        if (conditions[slot].tapped(SoundF::AudSelect)) return explainCondition(race);
        if (gifts[slot].tapped(SoundF::AudSelect)) return Start_RaceGift(raceGift(race.group, race.race));
    }
}

}  // namespace RaceListF
