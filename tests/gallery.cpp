// The pages of the gallery.
#include "gallery.h"
#include "../localserver/world/looks.h"
#include "game/change_language.h"

#include "engine/scene_graph.h"
#include "game/platform.h"
#include "gui/button.h"
#include "gui/label.h"
#include "gui/model.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "programme/timetable.h"
#include "screen/screen.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/item.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/race.h"
#include "screen/widgets/topbar.h"
#include "simulation/card.h"
#include "state/account.h"
#include "state/language.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <array>

namespace gallery {
namespace {

using namespace PubF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1};

void caption(std::string_view text, float left, float top) {
    DrawText1(text, left, top, 900, 40, {0.6f}, white, Draw2F::UpperLeft);
}
void plate(float left, float top, float width, float height) {
    engine::gui::setColor({0.97f, 0.94f, 0.86f, 1});
    DrawTex1(TexPT_line1, left, top, width, height);
    engine::gui::setColor(white);
}

const LumarLook looks[] = {{"Nori", 3, 2, 1, 0, 1},       {"Silver Lake", 17, 3, 3, 0, 2}, {"Momo", 25, 4, 4, 0, 3},
                           {"Étoile Filante", 58, 5, 5, 0, 4}, {"Golden Hour", 101, 6, 6, 0, 5}, {"流星", 220, 8, 6, 3, 6},
                           {"サクラ", 301, 12, 6, 7, 7},   {"Newcomer", 412, 1, 2, 0, 0}};

void drawForms() {
    const Texture& picture = Texbtn_yellow1;
    DrawTex1(picture, 40, 100, 200, 100);
    caption("DrawTex1, stretched", 40, 205);
    for (int i = 0; i < 9; ++i) {
        engine::gui::setColor({0.3f, 0.4f, 0.6f, 1});
        DrawTex1(TexPT_line1, 300 + float(i) * 130, 100, 120, 100);
        engine::gui::setColor(white);
        DrawTex1(Texicon_gcoin, 300 + float(i) * 130, 100, 120, 100, i);
    }
    caption("DrawTex1, alignments 0 to 8", 300, 205);
    Draw2F::DrawTex2(picture, 1500, 100, 1);
    caption("DrawTex2, pulsing", 1500, 205);

    Draw2F::DrawTex3(Texicon_fire, 40, 270, {0, 2});
    caption("DrawTex3", 40, 375);
    Draw2F::DrawTex4(picture, 220, 270, -310, 270, 1);
    caption("DrawTex4, slid in", 220, 375);
    Draw2F::DrawTex6(picture, 560, 270, 1);
    caption("DrawTex6, faded in", 560, 375);
    Draw2F::DrawTex7(picture, 900, 270, 0, 0.6f, 0, 1);
    caption("DrawTex7, 60 %", 900, 375);
    Draw2F::DrawTex8(Texicon_gem, 1240, 270, 200, 100);
    caption("DrawTex8, centred", 1240, 375);
    Draw2F::DrawNumber1("+25", 1560, 290);
    Draw2F::DrawNumber1("-130", 1720, 290);
    caption("DrawNumber1, floats away", 1540, 375);

    for (int i = 0; i <= 10; ++i) Draw2F::DrawTex5(Texitem_Coin, 40 + i * 165, 430, 150, 150, 1.5f, i);
    caption("DrawTex5, grown in from the origins 0 to 10", 40, 585);

    plate(40, 650, 620, 330);
    for (int i = 0; i < 9; ++i) DrawText1("Aa 亜 " + CStr(i), 50, 660, 600, 310, {}, black, Draw2F::Alignment(i));
    for (int style = 10; style <= 14; ++style) {
        DrawText1("12,345", 700, 640 + float(style - 10) * 45, 200, 50, {1, style}, white, Draw2F::MiddleLeft);
    }
    Draw2F::DrawText2("DrawText2", 920, 650, 300, 50, {}, gColorYellow, Draw2F::MiddleLeft, false, 1);
    Draw2F::DrawText3("DrawText3", 920, 710, 300, 50, {}, white, Draw2F::MiddleLeft, false, 1500, 710, 1);
    Draw2F::DrawText4("DrawText4", 920, 770, 300, 50, {}, white, Draw2F::MiddleLeft, false, 1.5f);
    DrawText1(TxtF::getMsg("Login_MaxLogin", {3}), 1240, 650, 620, 200, {}, white, Draw2F::UpperLeft, true);
    static std::string typed;
    typed = Draw2F::InputText1(typed, 1240, 880, 620, 80, {}, 20, white, Draw2F::MiddleLeft, false);
}

// The button page counts its clicks, so that scripted play sees each button answer.
struct Buttons {
    static constexpr int count = 13;
    std::array<But, count> button;
    std::array<bool, count> pressed{};

    void draw() {
        const Texture& plain = Texbtn_yellow1;
        int i = 0;
        const auto next = [&](const But& drawn) { button[std::size_t(i++)] = drawn; };
        const auto down = [&] { return pressed[std::size_t(i)]; };
        for (int look = 0; look < 4; ++look) {
            next(ButtonF::ButtonDown1(60 + look * 450, 130, plain, look == 3 ? Texbtn_blue1 : Texture(), down(), look));
            caption("ButtonDown1, look " + CStr(look), 60 + float(look) * 450, 240);
        }
        next(ButtonF::ButtonDown2(60, 330, 130, 130, Texicon_fire, {}, {0, 2}, down(), 0));
        caption("ButtonDown2, animated", 60, 470);
        next(ButtonF::ButtonDown3(510, 340, plain, {}, down(), 0, 1920, 340, 0.8f));
        caption("ButtonDown3, slid in", 510, 470);
        next(ButtonF::ButtonDown5(960, 340, plain, {}, down(), 0, 0.8f));
        caption("ButtonDown5, faded in", 960, 470);
        next(ButtonF::ButtonDown6(1410, 340, plain, TxtF::But_Confirm, {}, down(), 0));
        caption("ButtonDown6, with a caption", 1410, 470);
        for (int origin = 0; origin < 5; ++origin) {
            next(ButtonF::ButtonDown4(60 + origin * 350, 580, plain, {}, down(), 0, 0.8f, origin));
            caption("ButtonDown4, origin " + CStr(origin), 60 + float(origin) * 350, 690);
        }
        caption("A pressed button with a second picture, and without one", 60, 780);
        ButtonF::ButtonDown1(60, 840, plain, Texbtn_blue1, true, 0);
        ButtonF::ButtonDown1(510, 840, plain, {}, true, 0);
        DrawText1("Clicks: " + CStr(clicks), 960, 840, 600, 100, {1.5f}, white, Draw2F::MiddleLeft);
    }
    void mouseDown() {
        for (int i = 0; i < count; ++i) pressed[std::size_t(i)] = Control2F::isMouseDown(button[std::size_t(i)]);
    }
    void mouseUp() {
        for (const But& each : button) clicks += Control2F::isMouseUp(each);
    }
} buttons;

void drawCards() {
    for (int i = 0; i < 8; ++i) DrawCard(30 + i * 236, 110, looks[i], i == 0 ? -1 : i * 731, i == 3, i == 4);
    caption("Cards: the fourth is entered in a race, the fifth picked", 30, 545);
    plate(20, 600, 1880, 300);
    for (int i = 0; i < 8; ++i) {
        const int needed = i == 2 || i == 3 ? 3 : 0;
        DrawCard_Up(i % 2 ? 3 : 2, 40 + i * 232, 650, looks[i], 40 + i, i == 5, i, i == 3 ? 2 : 0, needed, false);
    }
    caption("Advancement materials: the third and fourth need three, the sixth is entered in a race", 30, 910);
}

void drawGirls() {
    DrawGirl(20, 90, looks[3]);
    DrawGirl(560, 90, looks[5], true);
    caption("DrawGirl, faded in", 40, 1000);
    caption("and pulsing", 600, 1000);
    DrawSmallGirl(1200, 120, looks[4], 1);
    DrawSmallGirl(1420, 120, looks[5], 2);
    DrawSmallGirl(1620, 120, looks[6], 3);
    caption("DrawSmallGirl, sizes 1 to 3", 1200, 320);
    DrawUserGirl(1, 1200, 380, 33);
    DrawUserGirl(2, 1570, 380, 34);
    DrawUserGirl(3, 1730, 380, 0);
    caption("DrawUserGirl", 1200, 710);
}

void drawBadges() {
    for (int i = 1; i <= 7; ++i) DrawFlag(i, float(i) * 130 - 90, 110);
    for (int i = 0; i < 4; ++i) DrawRank(i + 3, 1000 + float(i) * 200, 120);
    caption("Flags of the regions 1 to 7, and rarities", 40, 210);
    for (int i = 1; i <= 12; ++i) Draw_NewStar(i, i == 6 ? 0 : 1, float(i) * 150 - 110, 270);
    caption("Stars 1 to 12; the sixth isn't advanced yet", 40, 315);
    for (int i = 5; i <= 12; ++i) Draw_UpStar(i, 1, float(i - 5) * 170 + 40, 370, 1);
    for (int i = 6; i <= 12; ++i) Draw_UpStar(i, 1, float(i - 5) * 170 + 40, 540, 2);
    caption("Advancement, before and after", 40, 705);
    const int moods[] = {0, 10, 20, 39, 59, 79, 100, 101, 105, 109, 113, 117};
    for (int i = 0; i < 12; ++i) {
        DrawMood(moods[i], 40 + float(i) * 152, 770);
        DrawText1(CStr(moods[i]), 40 + float(i) * 152, 915, 145, 50, {}, white, Draw2F::UpperCentre);
    }
    caption("Mood", 40, 970);
}

void drawItems() {
    for (int i = 0; i < 38; ++i) {
        const int item = i < 36 ? i + 1 : i + 64;
        Draw_Item(20 + i % 10 * 189, 100 + i / 10 * 220, item, i % 6, item * 3, 1, i == 7 || i == 27);
    }
}

void drawSmallItems() {
    for (int i = 0; i < 38; ++i) Draw_Item(40 + i % 13 * 142, 110 + i / 13 * 160, i < 36 ? i + 1 : i + 64, 0, i * i * 37, 2);
    caption("Size 2", 40, 600);
}

const Abilities value{599, 600, 800, 1120, 95}, maximum{1000, 1000, 1000, 1200, 1000}, before{550, 600, 900, 1100, 95};
const Aptitudes fit{820, 340, {300, 455, 120, 760, 980, 640, 410, 90}, {230, 560, 875, 700}};
const Aptitudes fitBefore{800, 340, {300, 500, 120, 760, 900, 640, 410, 90}, {230, 500, 875, 720}};
constexpr std::string_view board = "CCC1223AB";   // a line in "starting" is done

void drawAbilities() {
    plate(180, 90, 1600, 930);
    DrawGirlValue(1, 194, 110, board, value, maximum, before);
    DrawGirlValue(3, 920, 110, board, value, maximum);
    DrawGirlDistance(1, 200, 420, fit, 3, "3", fitBefore);
    DrawGirlValue(4, 200, 770, board, value, maximum);
}

void drawGrades() {
    plate(20, 90, 1880, 900);
    constexpr int ability[] = {0, 100, 150, 200, 250, 300, 350, 400, 450, 500, 550, 600, 650, 700, 800, 900, 1000, 1100};
    constexpr int aptitude[] = {0, 50, 100, 150, 200, 250, 300, 350, 400, 450, 500, 550, 600, 650, 750, 800, 850, 950};
    for (int i = 0; i < 18; ++i) {
        const int x = 40 + i % 9 * 200, y = 110 + i / 9 * 130;
        DrawLevel(ability[i], x, y, 1);
        DrawLevel(ability[i], x, y + 270, 2);
        DrawLevel(ability[i], x + 110, y + 290, 3);
        DrawLevel2(aptitude[i], x + 110, y + 10);
    }
    for (int i = 0; i <= 4; ++i) {
        Draw_RunningMethod(i, 40 + i * 180, 680, 1);
        Draw_RunningMethod(i, 40 + i * 260, 760, 2);
    }
    Draw_UpDownArrow(1000, 680, 1, 2);
    Draw_UpDownArrow(1060, 680, 2, 1);
    DrawGirlDistance(4, 1340, 660, fit, 3, "1");
}

void drawRaces() {
    for (int i = 0; i < 4; ++i) Draw_NewClass(i == 0, 9 - i, 40 + float(i) * 120, 110);
    caption("Classes", 40, 165);
    int shown = 0;
    for (int race = 1, seen = 0; race <= 70; ++race) {
        const int kind = RaceF::gRaceLeftRightTurn[1][race] * 2 + (RaceF::gRaceTurnRoundLevel[1][race] != 0);
        if (seen >> kind & 1) continue;
        seen |= 1 << kind;
        DrawRaceInfoTrack(640 + float(shown++) * 140, 100, 1, race);
    }
    caption("Tracks", 640, 165);
    for (int type = 1; type <= 5; ++type) {
        DrawRecordHeader(type, type % 2 ? 100 : 900, 230 + (type - 1) / 2 * 120);
    }
    caption("Headers of the records; those with an arrow have two pages", 100, 560);
    for (int type = 1; type <= 4; ++type) DrawRemindTime(0, type * 1234 - 1000, type * 300 - 200, 650, type);
    DrawRunningTime(65370, 100, 780);
    DrawRunningTime(59210, 500, 780);
    caption("Countdowns and running times", 100, 880);
}

// The third shows the race of a race card: the 17th of race group 5.
void drawTopBars(int type) {
    Draw_TopBar(type, type != 3, 5, 17);
    caption("Top bar, type " + CStr(type), 40, 400);
}

constexpr int modelsOnPage = 10;

// The main camera shows the models behind the GUI; each stands right of her portrait.
void drawModels(int firstPicture) {
    for (int i = 0; i < modelsOnPage; ++i) {
        
        DrawTex1(GirlTex(firstPicture + i, 1), 384 * float(i % 5) - 55, 40 + 515 * float(i / 5), 310, 500);
        caption(CStr(firstPicture + i), 384 * float(i % 5) + 10, 60 + 515 * float(i / 5));
    }
}

constexpr struct Page {
    std::string_view title;
    void (*draw)();
} pages[] = {
    {"Pictures and texts", drawForms},
    {"Buttons", [] { buttons.draw(); }},
    {"Cards", drawCards},
    {"Portraits", drawGirls},
    {"Badges", drawBadges},
    {"Items", drawItems},
    {"Small items", drawSmallItems},
    {"Abilities", drawAbilities},
    {"Grades", drawGrades},
    {"Races", drawRaces},
    {"", [] { drawTopBars(1); }},
    {"", [] { drawTopBars(2); }},
    {"", [] { drawTopBars(3); }},
    {"", [] { drawTopBars(4); }},
    {"", [] { drawModels(1); }},
    {"", [] { drawModels(11); }},
    {"", [] { drawModels(21); }},
    {"", [] { drawModels(31); }},
    {"", [] { drawModels(41); }},
    {"", [] { drawModels(51); }},
};

struct Scene : Screen {
    popup::Button next{.eachTap = true}, language;
    int dressedPage = 0;

    void Init() override {
        PlatformSetup();
        LoginScrF::UpdateLang();
        SoundF::Prepare_PubSound();
        SoundF::Prepare_AudioChannel(3);
        gCredits = 128500;
        gCoin = 940;
        gMaxActionPoint = 60;
        RaceF::getCurRaceInfo();
        gActionCount = RaceF::gRAICount;
        gActionRacNo = 70;                   // the action points are full again with the block's last race
        RaceF::gRaceInfoNext_Count[gUserRegion][1] = RaceF::gRAICount;
        RaceF::gRaceInfoNext_RacNo[gUserRegion][1] = RaceF::gRAIRacNo;
        RaceF::gRaceInfoNext_Str[gUserRegion][1] = "3";
        RaceF::gRaceWeather = 4;
        engine::loadSceneFile(std::string(SOURCE_DIR) + "/tests/gallery_scene.txt", 0);
    }

    // Those of the page's pictures, the upper row in front view, the lower one running past.
    static void dressModels(int firstPicture) {
        for (int i = 0; i < modelsOnPage; ++i) {
            const auto codes = server::outfitOf(firstPicture + i);
            const Outfit outfit{codes[0], codes[1], codes[2], codes[4], codes[5], codes[6], codes[12], firstPicture + i};
            Init_ShirtObject("RaceHorse" + CStr(i + 1));
            Change_ShirtObject(outfit, Prepare_GirlTexture(outfit), Prepare_GirlHairTexture(outfit), Prepare_GirlNoTexture(i + 1));
            const std::string_view state = i < 5 ? "ReadytoRunB" : "Run_Spd01";
            ObjbaseBody.play(state);
            ObjHead[outfit.hairStyle()].play(state);
        }
    }

    void draw() override {
        if (page < firstModelPage()) DrawTex1(Texcom_bg, 0, 0, 1920, 1080);
        else if (page != dressedPage) dressModels((page - firstModelPage()) * modelsOnPage + 1);
        dressedPage = page;
        pages[page].draw();
        DrawText1(pages[page].title, 40, 20, 900, 60, {1.4f}, white, Draw2F::MiddleLeft);
        next.draw(1800, 990, 80, 80, Texbtn_arrow_r);
        language.draw(1560, 1000, 200, 64, Texbtn_blue1);
        DrawText1(std::string_view(gLangStr).substr(1), 1560, 1000, 200, 64, {0.9f}, white, Draw2F::Middle);
    }
    void MouseUp() override {
        buttons.mouseDown();
        buttons.mouseUp();
        if (next.clicked()) {
            page = (page + 1) % pageCount();
            Draw2F::ClearDrawChannel();      // each page plays its entrances
        }
        if (language.clicked()) {
            gLang = gLang % 5 + 1;
            LoginScrF::UpdateLang();
        }
    }
};

}  // namespace

int pageCount() { return int(std::size(pages)); }
int firstModelPage() { return pageCount() - 60 / modelsOnPage; }

engine::AppConfig config() {
    engine::AppConfig config;
    config.assetFolder = std::string(SOURCE_DIR) + "/assets";
    config.firstScene = "Gallery";
    config.makeScene = [](std::string_view) {
        std::vector<std::unique_ptr<engine::Behaviour>> behaviours;
        behaviours.push_back(std::make_unique<Scene>());
        return behaviours;
    };
    return config;
}

}  // namespace gallery
