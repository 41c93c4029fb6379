// The stable's race records: what the selected Lumar has won, her trophies, and her latest races.
#include "gui/label.h"
#include "gui/textures.h"
#include "hub/hub.h"
#include "programme/programme.h"
#include "race/race_rows.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "stable/list.h"
#include "stable/switcher.h"
#include "state/records.h"
#include "state/roster.h"
#include "state/rules.h"
#include "text/txtf.h"

#include <array>
#include <vector>

using namespace PubF;

namespace MainScrF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;
using RaceListF::ListedRace;

enum Page { Single = 1, Online, Trophies, Recent };
int gRecordScreen = Single;

struct PageButton {
    Page page;
    int left, top;
    std::string_view path;
    popup::Button button;
    Texture picture;
};
PageButton pages[] = {
    {Online, 65, 225, "Lang/btn_multimode", {}, {}},
    {Single, 65, 455, "Lang/btn_singlemode", {}, {}},
    {Trophies, 100, 695, "Lang/btn_trophy", {}, {}},
    {Recent, 100, 865, "Lang/btn_recentrecords", {}, {}},
};
Texture frame, table, rowPlate;

constexpr int rowHeight = 170, listWidth = 923;
popup::ScrollView list;                         // of trophies, or of the latest races

// Wins by class, and places.

void drawCounts(int row, float x, float y) {
    DrawTex1(table, x + 280, y + 225);
    if (gHORNew[row] != 2) return;
    const std::array<std::int64_t, 8> single{gHORFCINT[row],   gHORFCG1[row],     gHORFCG2[row],    gHORFCG3[row],
                                             gHORFCFirst[row], gHORFCSecond[row], gHORFCThird[row], gHORFCLost[row]};
    const std::array<std::int64_t, 8> all{gHORINT[row],   gHORG1[row],     gHORG2[row],    gHORG3[row],
                                          gHORFirst[row], gHORSecond[row], gHORThird[row], gHORLost[row] + gHORFourth[row]};
    for (std::size_t i = 0; i < all.size(); ++i) {
        const std::int64_t count = gRecordScreen == Single ? single[i] : all[i] - single[i];
        constexpr float width = 233, height = 350;
        DrawText1(CStr(count), x + 280 + float(i % 4) * width, y + 225 + float(i / 4) * height + height * 0.6f - 40, width, 80,
                  {1.8f}, {0, 0, 0, 1}, Draw2F::Middle);
    }
}

// Rows of the lists.

void drawRace(const ListedRace& race, int top) {
    const float y = float(top);
    DrawTex1(rowPlate, 0, y);
    DrawTex1(Texicon_bk_bar2_s, 18, y + 22, 124, 62);
    RaceListF::drawRaceNumber(race, 18, y + 22, 124, 62, 1.2f);
    Draw_NewClass(RaceF::gRaceInt[race.group][race.race], RaceF::gRaceClass[race.group][race.race], 40, y + 94);
}

void drawTrophy(const ListedRace& race, int top) {
    drawRace(race, top);
    const float y = float(top);
    const int raceClass = RaceF::gRaceClass[race.group][race.race];
    const Texture& cup = RaceF::gRaceInt[race.group][race.race] == 1 ? Texicon_trophy_int
                         : raceClass == 8                            ? Texicon_trophy_g1
                         : raceClass == 7                            ? Texicon_trophy_g2
                                                                     : Texicon_trophy_g3;
    DrawTex1(cup, 165, y + 12, 140, 140);
    DrawFlag(RaceF::gRaceFlag[race.group][race.race], 330, y + 52, 60, 60);
    RaceListF::drawRaceName(race, 410, y + 52, 490, 60, {0, 0, 0, 1});
}

void drawResult(const ListedRace& race, bool single, int place, int top) {
    drawRace(race, top);
    const float y = float(top);
    DrawFlag(RaceF::gRaceFlag[race.group][race.race], 165, y + 20, 60, 60);
    RaceListF::drawRaceName(race, 240, y + 20, 400, 60, {0, 0, 0, 1});
    DrawTex1(single ? Texicon_ssigle : Texicon_smulit, 172, y + 98);
    RaceListF::drawGoing(race, 240, y + 98, 177, 36, 0.8f);
    DrawRaceInfoTrack(440, y + 88, 100, 60, race.group, race.race);
    const Texture* const medals[] = {&Texicon_1st_b, &Texicon_2nd_b, &Texicon_3rd_b};
    if (place >= 1 && place <= 3) DrawTex1(*medals[place - 1], 745, y + 37);
    else if (place > 3) DrawTex1(Texicon_ranking[place], 645, y + 54, 268, 56);
}

// Field by field, the first one aside: race group and number. INT races come first, then GI, GII and GIII.
void drawTrophies(int row) {
    static std::string made;                    // from this list
    static std::vector<ListedRace> trophies;
    if (made != gHORCupList[row]) {
        made = gHORCupList[row];
        trophies.clear();
        const Fields cups = getData2(made, "~");
        for (const int wanted : {0, 8, 7, 6}) {
            for (std::size_t i = 1; i < cups.size(); ++i) {
                const int group = toInt(cups[i].substr(0, 1)), race = cups[i].empty() ? 0 : toInt(cups[i].substr(1));
                if (!RaceF::inProgramme(group, race)) continue;
                const int kind = RaceF::gRaceInt[group][race] == 1 ? 0 : RaceF::gRaceClass[group][race];
                if (kind == wanted) trophies.push_back({0, group, race});
            }
        }
    }
    if (trophies.empty()) return popup::drawInstead(TxtF::getMsg("HorseRecord_NoTrophy"), list.area);
    list.begin(int(trophies.size()) * rowHeight);
    for (int i = 0; i < int(trophies.size()); ++i) {
        if (list.shows(i * rowHeight, rowHeight)) drawTrophy(trophies[std::size_t(i)], i * rowHeight);
    }
    list.end();
}

// Five characters a race: mode, place, race group and race number.
void drawRecent(int row) {
    constexpr std::size_t length = 5;
    const std::string_view results = gHORResultList[row];
    const auto raceAt = [&](std::size_t at) {
        const std::string_view record = results.substr(at, length);
        return record.size() < length ? ListedRace{} : ListedRace{0, toInt(record.substr(2, 1)), toInt(record.substr(3, 2))};
    };
    int rows = 0;
    for (std::size_t at = 0; at < results.size(); at += length) {
        const ListedRace race = raceAt(at);
        rows += RaceF::inProgramme(race.group, race.race);
    }
    if (rows == 0) return popup::drawInstead(TxtF::getMsg("HorseRecord_NoRace"), list.area);
    list.begin(rows * rowHeight);
    int top = 0;
    for (std::size_t at = 0; at < results.size(); at += length) {
        const ListedRace race = raceAt(at);
        if (!RaceF::inProgramme(race.group, race.race)) continue;
        if (list.shows(top, rowHeight)) drawResult(race, results[at] == '1', getResultNo(results.substr(at + 1, 1)), top);
        top += rowHeight;
    }
    list.end();
}

void draw() {
    const int row = gSelectHorseNo;
    recordsSlide.move();
    const int x = recordsSlide.x, y = recordsSlide.y;
    DrawTex1(frame, float(30 + x), float(185 + y));
    for (PageButton& page : pages) {
        page.button.draw(page.left + x, page.top + y, page.picture, page.page == gRecordScreen ? ButtonF::Plain : ButtonF::Dimmed);
    }
    list.area = {float(290 + x), float(254 + y), listWidth, 759};
    const bool current = gHORNew[row] == 2;
    if (gRecordScreen <= Online) drawCounts(row, float(x), float(y));
    if (gRecordScreen == Trophies && current) drawTrophies(row);
    if (gRecordScreen == Recent) {
        DrawText1(TxtF::HorseRecord_Last20, float(290 + x), float(208 + y), listWidth, 50, {}, {0, 0, 0, 1}, Draw2F::Middle);
        if (current) drawRecent(row);
    }
    LumarLook look;
    look.picture = gHORPicNo[row];
    DrawGirl(1230, 184, look);
    Draw_SelectLeftRight(1672, 239);
}

void MouseUp() {
    for (PageButton& page : pages) {
        if (page.button.tapped(SoundF::AudClick)) gRecordScreen = page.page;
    }
}

void load() {
    for (PageButton& page : pages) page.picture = ownPicture(page.path);
    frame = ownPicture("HorseRecord/base_recordframe");
    table = ownPicture("HorseRecord/top_singlemode");
    rowPlate = ownPicture("HorseRecord/recentrecords_column");
}

}  // namespace

extern const SubScreen recordsScreen{HorseListF::ForRecords, load, draw, MouseUp};

}  // namespace MainScrF
