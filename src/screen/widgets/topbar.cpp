// The top bar and its clocks.
#include "screen/widgets/topbar.h"

#include "gui/button.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "programme/programme.h"
#include "programme/race_shown.h"
#include "programme/timetable.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "shop/panels.h"
#include "simulation/card.h"
#include "simulation/rules.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/records.h"
#include "state/region.h"
#include "state/rules.h"
#include "text/txtf.h"

#include <algorithm>

namespace PubF {
namespace {

using Draw2F::DrawTex1, Draw2F::DrawText1;

popup::Slide panelSlide{-595, 0}, currencySlide{0, -48}, stripSlide{0, -48};

struct Race {
    int group, number, weather;
};

// The weather of the upcoming race stands in the region's table of the next races, which arrives now and then. Until it
// holds the race, the weather known last stays.
int upcomingWeather() {
    using namespace RaceF;
    const int region = gUserRegion;
    if (gRaceCurWeather_Region == region && gRaceCurWeather_Count == gRAICount && gRaceCurWeather_RacNo == gRAIRacNo) {
        return gRaceCurWeather;
    }
    if (const std::optional<int> weather = getRaceWeather(gRAICount, gRAIRacNo)) {
        gRaceCurWeather = *weather;
        gRaceCurWeather_Region = region;
        gRaceCurWeather_Count = gRAICount;
        gRaceCurWeather_RacNo = gRAIRacNo;
    }
    return gRaceCurWeather;
}

// One digit at one place, two at two others.
void drawRaceNumber(int number, float one, float first, float second, float top) {
    if (number <= 9) return DrawTex1(Texglow_number[number], one, top);
    DrawTex1(Texglow_number[number / 10 % 10], first, top);
    DrawTex1(Texglow_number[number % 10], second, top);
}

void drawRacePanel(const Race& race, float x, float y) {
    DrawTex1(Textime_bar, x, y);
    gRaceRemindSec = DrawRemindTime(getCurDateTime(), RaceF::gRaceStartTimeCur, int(x) + 23, int(y) + 2, 1);
    DrawFlag(RaceF::gRaceFlag[race.group][race.number], x + 230, y + 20, 48, 46);
    DrawTex1(classBadge(RaceF::gRaceInt[race.group][race.number], RaceF::gRaceClass[race.group][race.number]), x + 290, y + 22);
    drawRaceNumber(race.number, x + 42, x + 32, x + 55, y + 97);
    const std::string& name = RaceF::gRaceDesc[race.group][race.number];
    drawFitted(name, x + 100, y + 92, 480, 50, {1}, gDefaultWhite, Draw2F::MiddleLeft);
}

void drawRaceStrip(const Race& race, bool upcoming, float x, float y) {
    const std::string* const titles[] = {&TxtF::StoryMode1_Desc, &TxtF::StoryMode2_Desc, &TxtF::StoryMode3_Desc};
    DrawTex1(Texupper_bar, x, y, 1080, 47);
    float after = x - 143;               // without the countdown the rest moves into its place
    if (upcoming || !RaceCardF::RaceButtonOn()) {
        gRaceRemindSec = DrawRemindTime(getCurDateTime(), RaceF::gRaceStartTimeCur, int(x), int(y) - 7, 2);
        after = x;
    }
    DrawFlag(RaceF::gRaceFlag[race.group][race.number], after + 160, y + 1, 48, 46);
    const int story = upcoming ? 0 : RaceListF::gRegisterStory_DescNo;
    if (story == 0) {
        DrawTex1(classBadge(RaceF::gRaceInt[race.group][race.number], RaceF::gRaceClass[race.group][race.number]), after + 220, y);
        drawRaceNumber(race.number, after + 330, after + 318, after + 341, y + 6);
        const std::string& name = RaceF::gRaceDesc[race.group][race.number];
        drawFitted(name, after + 385, y, 390, 50, {0.9f}, gDefaultWhite, Draw2F::MiddleLeft);
    } else {
        DrawText1(*titles[story == 1 ? 0 : story == 3 ? 2 : 1], after + 245, y, 550, 50, {0.9f}, gDefaultWhite, Draw2F::MiddleLeft);
    }
    if (!weatherOf(race.weather)) return;
    DrawTex1(weatherIcon(race.weather), 785, y + 3);
    DrawText1(TxtF::Weather_Str[race.weather], 832, y, 200, 48, {0.8f}, gDefaultWhite, Draw2F::MiddleLeft);
}

void drawCurrencies(int x, int y) {
    const float fx = float(x), fy = float(y);
    const std::int64_t points = getCurActionPoint();
    const auto& boxes = LoadingBoxF::gShowBoxArr;
    const bool shop = !boxes.empty() && boxes.back() == "NewShop";   // it sells them itself
    const struct {
        const Texture &bar, &icon;
        int barX, iconX, textX, textHeight, plusX, areaX;
        std::string amount;
        popup::Button& button;
        bool more;
    } parts[] = {
        {Texep_bar, Texicon_ep, 1110, 1066, 1166, 40, 1287, 1100, CStr(points) + "/" + CStr(gMaxActionPoint), ButAddActionPoint,
         points < gMaxActionPoint},
        {Texcurrecny_bar, Texicon_gcoin, 1363, 1322, 1412, 50, 1540, 1348, CStr(shownCredits()), ButAddCredits, true},
        {Texcurrecny_bar, Texicon_gem, 1616, 1577, 1662, 50, 1796, 1604, CStr(shownCoin()), ButAddCoin, true},
    };
    for (const auto& part : parts) {
        DrawTex1(part.bar, fx + float(part.barX), fy);
        DrawTex1(part.icon, fx + float(part.iconX), fy - 24);
        Draw2F::drawFitted(part.amount, fx + float(part.textX), fy, float(part.plusX - part.textX - 4),
                           float(part.textHeight), {1.1f}, gDefaultWhite, Draw2F::MiddleLeft);
        if (shop || !part.more) continue;
        part.button.place(x + part.areaX, y, 230, 50);              // the whole bar answers
        ButtonF::ButtonDown1(x + part.plusX, y + 11, Texcurrecny_add, {}, part.button.pressed(), 0);
    }
}

}  // namespace

void Draw_TopBar(int type, bool upcoming, std::int64_t count, int number) {
    if (upcoming) RaceF::getCurRaceInfo();
    const Race race = upcoming ? Race{RaceF::gRAIGroup, RaceF::gRAIRacNo, upcomingWeather()}
                               : Race{RaceF::getRaceGroup(count), number, RaceF::gRaceWeather};
    if (type == 1) {
        panelSlide.move();
        drawRacePanel(race, float(panelSlide.x), float(panelSlide.y));
        currencySlide.move();
        drawCurrencies(currencySlide.x, currencySlide.y);
    } else if (type == 2 || type == 3) {
        stripSlide.move();
        drawRaceStrip(race, upcoming, float(stripSlide.x), float(stripSlide.y));
        drawCurrencies(stripSlide.x, stripSlide.y);
    } else {
        drawCurrencies(0, 0);
    }
}

void TopBarMouseUp() {
    if (ButAddActionPoint.tapped(SoundF::AudSelect)) RecoverAPF::Start_RecoverAP();
    if (ButAddCredits.tapped(SoundF::AudSelect)) GetCreditsF::Start_GetCredits();
    if (ButAddCoin.tapped(SoundF::AudSelect)) NewShopF::Start_NewShop(4);
    if (ButRecordHeaderLeft.tapped(SoundF::AudSelect)) gRecordHeader = 1;
    if (ButRecordHeaderRight.tapped(SoundF::AudSelect)) gRecordHeader = 2;
}

int DrawRemindTime(DateTime from, DateTime to, int left, int top, int type) {
    const int seconds = std::max(DateBetweenToSecond(from, to), 0);
    const int minutes = std::min(seconds / 60, 99), rest = seconds % 60;
    const float x = float(left), y = float(top);
    if (type == 3) DrawTex1(Texicon_bk_bar2_s, x - 4, y - 2, 183, 84);
    if (type == 4) DrawTex1(Texicon_bk_bar2_s, x - 4, y - 2, 156, 64);
    if (type < 1 || type > 4) return seconds;

    const bool own = type == 1 || type == 3;   // at the digits' own size
    const Texture* const signs[] = {&oneOf(Textimer, minutes / 10), &oneOf(Textimer, minutes % 10), &Textimer_other,
                                    &oneOf(Textimer, rest / 10), &oneOf(Textimer, rest % 10)};
    constexpr float places[][5] = {{0, 35, 57, 80, 115}, {0, 25, 47, 70, 100}};
    for (int i = 0; i < 5; ++i) {
        const float at = x + places[own ? 0 : 1][i];
        if (own) DrawTex1(*signs[i], at, y);
        else DrawTex1(*signs[i], at, y, 48, 60);
    }
    return seconds;
}

void DrawRunningTime(std::int64_t time, int left, int top) {
    float x = float(left);
    const float y = float(top);
    for (const char sign : RunF::DispRacTime(time, 2)) {
        if (sign == ':' || sign == '.') {
            DrawTex1(sign == ':' ? Textimer_other : Textimer_dot, x - 7, sign == ':' ? y : y + 30);
            x += 22;
        } else {
            DrawTex1(oneOf(Textimer, sign - '0'), x, y);
            x += 35;
        }
    }
}

}  // namespace PubF
