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

const Texture& weatherIcon(int weather) {
    static const Texture none;
    const Texture* const icons[] = {&none, &Texicon_wealth_sunny_s, &Texicon_wealth_sunny_s, &Texicon_wealth_cloud_s,
                                    &Texicon_wealth_rain_s};
    return *icons[weather >= 1 && weather <= 4 ? weather : 0];
}

std::optional<int> getRaceWeather(std::int64_t count, int race) {
    using namespace RaceF;
    const auto& counts = gRaceInfoNext_Count[gUserRegion];
    for (int row = 1; row < counts.size(); ++row) {
        if (counts[row] != count || gRaceInfoNext_RacNo[gUserRegion][row] != race) continue;
        const int weather = toInt(gRaceInfoNext_Str[gUserRegion][row].substr(0, 1));
        return weather >= 1 && weather <= 4 ? weather : 0;
    }
    return {};
}

int getClothColor(int international, int raceClass, int series) {
    if (international == 1) return 1;
    return series > 0 || raceClass == 8 ? 2 : 0;
}

void DrawRecordHeader(int type, int left, int top) {
    constexpr const Texture *INT = &Texicon_int, *GI = &Texicon_gi, *GII = &Texicon_gii, *GIII = &Texicon_giii,
                            *first = &Texicon_w, *second = &Texicon_2nd, *third = &Texicon_3th, *lost = &Texicon_x;
    constexpr int places = 4, placeLeft[places] = {30, 170, 320, 470};
    static constexpr const Texture* icons[][2][places] = {   // by type and page
        {{INT, GI, GII, GIII}, {INT, GI, GII, GIII}},
        {{first, second, third, lost}, {first, second, third, lost}},
        {{GII, GIII, second, third}, {lost}},
        {{GI, GII, GIII, first}, {second, third, lost}},
        {{nullptr, GI, GII, GIII}, {first, second, third, lost}},   // the first place has the word for the score
    };
    Draw2F::DrawTex1(Textitleranking_base, float(left), float(top));
    if (type < 1 || type > 5) return;
    const bool firstPage = gRecordHeader == 1;
    if (type >= 3 && gRecordHeader >= 2) {
        ButRecordHeaderLeft.draw(left - 51, top + 5, Texbtn_arrow_l);
    } else if (type >= 3) {
        ButRecordHeaderRight.draw(left + 589, top + 5, Texbtn_arrow_r);
    }
    if (type == 5 && firstPage) {
        // As wide as the column, around the middle of an icon.
        Draw2F::DrawText1(TxtF::Record_Score, float(left + placeLeft[0] - 25), float(top + 10), 130, 46,
                          Draw2F::fitted(TxtF::Record_Score, 114, {0.9f, 0.9f, 1}), {0, 0, 0, 1}, 4);
    }
    for (int i = 0; i < places; ++i) {
        if (const Texture* icon = icons[type - 1][firstPage ? 0 : 1][i]) {
            Draw2F::DrawTex1(*icon, float(left + placeLeft[i]), float(top + 10));
        }
    }
}

}  // namespace PubF
