// Class badges, track icons and the records header.
#include "screen/widgets/race.h"

#include "gui/button.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "programme/programme.h"
#include "programme/timetable.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <iterator>

namespace PubF {

const Texture& classBadge(int international, int raceClass) {
    static const Texture none;
    return international == 1 ? Texicon_int
           : raceClass == 8   ? Texicon_gi
           : raceClass == 7   ? Texicon_gii
           : raceClass == 6   ? Texicon_giii
                              : none;
}

void Draw_NewClass(int international, int raceClass, float left, float top, float width, float height) {
    Draw2F::DrawTex1(classBadge(international, raceClass), left, top, width, height);
}

void Draw_NewClass(int international, int raceClass, float left, float top) {
    Draw_NewClass(international, raceClass, left, top, float(Texicon_gi.width()), float(Texicon_gi.height()));
}

void DrawRaceInfoTrack(float left, float top, float width, float height, int group, int race) {
    const int turn = RaceF::gRaceLeftRightTurn[group][race];
    const bool bends = RaceF::gRaceTurnRoundLevel[group][race] != 0;
    if (turn == 1) Draw2F::DrawTex1(bends ? Texicon_clockwise : Texicon_cwstraight, left, top, width, height);
    if (turn == 2) Draw2F::DrawTex1(bends ? Texicon_cclockwise : Texicon_ccwstraight, left, top, width, height);
}

void DrawRaceInfoTrack(float left, float top, int group, int race) {
    DrawRaceInfoTrack(left, top, float(Texicon_cwstraight.width()), float(Texicon_cwstraight.height()), group, race);
}

const Weather* weatherOf(int number) {
    static const Weather weathers[] = {{&Texicon_wealth_sunny_s, false},
                                       {&Texicon_wealth_sunny_s, false},
                                       {&Texicon_wealth_cloud_s, true},
                                       {&Texicon_wealth_rain_s, true}};
    return number >= 1 && number <= int(std::size(weathers)) ? &weathers[number - 1] : nullptr;
}

const Texture& weatherIcon(int number) {
    static const Texture none;
    const Weather* const weather = weatherOf(number);
    return weather ? *weather->icon : none;
}

std::optional<int> getRaceWeather(std::int64_t count, int race) {
    using namespace RaceF;
    const auto& counts = gRaceInfoNext_Count[gUserRegion];
    for (int row = 1; row < counts.size(); ++row) {
        if (counts[row] != count || gRaceInfoNext_RacNo[gUserRegion][row] != race) continue;
        const int weather = toInt(gRaceInfoNext_Str[gUserRegion][row].substr(0, 1));
        return weatherOf(weather) ? weather : 0;
    }
    return {};
}

int getClothColor(int international, int raceClass, int series) {
    if (international == 1) return 1;
    return series > 0 || raceClass == 8 ? 2 : 0;
}

std::span<const RecordColumn, recordColumnsShown> recordColumns(int type) {
    using enum RecordColumn;
    static constexpr RecordColumn columns[][2][recordColumnsShown] = {   // by type and page
        {},
        {{INT, GI, GII, GIII}, {INT, GI, GII, GIII}},
        {{First, Second, Third, Lost}, {First, Second, Third, Lost}},
        {{GII, GIII, Second, Third}, {Lost}},
        {{GI, GII, GIII, First}, {Second, Third, Lost}},
        {{Score, GI, GII, GIII}, {First, Second, Third, Lost}},
    };
    return columns[type >= 1 && type <= 5 ? type : 0][gRecordHeader == 1 ? 0 : 1];
}

static const Texture* iconOf(RecordColumn column) {
    switch (column) {
        case RecordColumn::None:
        case RecordColumn::Score: break;     // it has its word
        case RecordColumn::INT: return &Texicon_int;
        case RecordColumn::GI: return &Texicon_gi;
        case RecordColumn::GII: return &Texicon_gii;
        case RecordColumn::GIII: return &Texicon_giii;
        case RecordColumn::First: return &Texicon_w;
        case RecordColumn::Second: return &Texicon_2nd;
        case RecordColumn::Third: return &Texicon_3th;
        case RecordColumn::Lost: return &Texicon_x;
    }
    return nullptr;
}

void DrawRecordHeader(int type, int left, int top) {
    constexpr int iconLeft[recordColumnsShown] = {30, 170, 320, 470};
    Draw2F::DrawTex1(Textitleranking_base, float(left), float(top));
    if (type >= 3 && type <= 5) {
        if (gRecordHeader == 1) ButRecordHeaderRight.draw(left + 589, top + 5, Texbtn_arrow_r);
        else ButRecordHeaderLeft.draw(left - 51, top + 5, Texbtn_arrow_l);
    }
    const auto columns = recordColumns(type);
    for (std::size_t i = 0; i < columns.size(); ++i) {
        const int x = left + iconLeft[i];
        if (columns[i] == RecordColumn::Score) {
            // As wide as the column, around the middle of an icon.
            Draw2F::drawFitted(TxtF::Record_Score, float(x - 25), float(top + 10), 130, 46, {0.9f}, {0, 0, 0, 1},
                               Draw2F::Middle, 16);
        } else if (const Texture* icon = iconOf(columns[i])) {
            Draw2F::DrawTex1(*icon, float(x), float(top + 10));
        }
    }
}

}  // namespace PubF
