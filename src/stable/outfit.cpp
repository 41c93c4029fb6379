// The outfit editor.
#include "stable/outfit.h"

#include "engine/clock.h"
#include "gui/colors.h"
#include "gui/label.h"
#include "gui/model.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "shop/panels.h"
#include "stable/list.h"
#include "stable/switcher.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/language.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace JockeyClothF {
namespace {

// The palette's colours by place.
constexpr int lColorSet[gNoofGirlColor + 1] = {0,  16, 20, 17, 18, 19, 2,  14, 4, 12, 13, 15,
                                               23, 3,  22, 9,  10, 11, 1,  5,  6, 7,  8,  21};

// Where a colour stands in its field: as a colour code, the number plus 10, in the first or last two digits, or alone.
enum class Digits { First, Last, All };
struct ColorSlot {
    int* value;                                // in the outfit being edited
    List<int>* normal;                         // in the one she came in
    Digits digits;

    int read(int field) const {
        const std::string text = CStr(field);
        return toInt(digits == Digits::Last ? Right(text, 2) : Left(text, 2)) - 10;
    }
    int color() const { return value ? read(*value) : 0; }
    int normalColor(int row) const { return normal ? read((*normal)[row]) : 0; }
    void write(int color) const {
        const std::string code = CStr(color + 10), text = CStr(*value);
        *value = toInt(digits == Digits::First ? code + Right(text, 2) : digits == Digits::Last ? Left(text, 2) + code : code);
    }
};

enum Part { Whole, Head, Top, Bottom };
const ColorSlot slots[][3] = {
    {},
    {{}, {&gSend_Hair, &gHORDefHair, Digits::Last}, {&gSend_Hair2, &gHORDefHair2, Digits::Last}},
    {{}, {&gSend_HBColor, &gHORDefHBColor, Digits::First}, {&gSend_HBColor, &gHORDefHBColor, Digits::Last}},
    {{}, {&gSend_HC, &gHORDefHC, Digits::All}, {}}};

constexpr Vec3 cameraPlaces[] = {{0, 1.39f, 0}, {-0.85f, 1.95f, 4.89f}, {-0.85f, 1.56f, 4.89f}, {-0.43f, 0.85f, 2.99f}};

bool changed(int row) {
#define X(type, name) if (gSend_##name != gHOR##name[row]) return true;
    OUTFIT_FIELDS(X)
#undef X
    return false;
}

// Most colours are a reward for graded races won online.
bool opened(int place, int row) {
    const std::int64_t g1 = gHORG1[row] - gHORFCG1[row], g2 = gHORG2[row] - gHORFCG2[row], g3 = gHORG3[row] - gHORFCG3[row];
    const std::int64_t wins = g1 + g2 + g3;
    if (place <= 4) return true;
    if (place <= 8) return wins >= place - 4;
    if (place <= 12) return wins >= 5 && g2 >= place - 8;
    return gHORGradePer[row] >= 6 && wins >= 9 && g1 >= place - 12;
}

struct Tab {
    std::string_view name;                     // in its pictures' paths
    int top;
    Texture on, off;
    popup::Button button;
};

struct Scene : Screen {
    int lSelectGirlPart = Whole, lSelectColorPart = 1;
    float lGirlRotY = 180;
    Texture TexCloth, TexHair;                 // as the model wears them
    Texture swatch, selected, tick, popupColor;
    Tab tabs[4] = {{}, {"haed", 230, {}, {}, {}}, {"top", 430, {}, {}, {}}, {"bottom", 630, {}, {}, {}}};
    popup::Button back, confirm, colorParts[3], ButGirlColour[gNoofGirlColor + 1];
    popup::Slide tabSlide{-160, 0, 0.4f};
    popup::Entrance palette;
    popup::ScrollView colors{{1240, 290, 550, 615}};

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        gUpdateGirlCloth = 1;
        Init_ShirtObject("RoomHorse");
        ObjbaseBody.play("Standing");
        swatch = ownPicture("GirlCloth/base_color");
        selected = ownPicture("GirlCloth/color_selected");
        tick = ownPicture("GirlCloth/icon_tick");
        popupColor = ownPicture("GirlCloth/popup_color");
        for (int part = Head; part <= Bottom; ++part) {
            const std::string path = "GirlCloth/btn_" + std::string(tabs[part].name);
            tabs[part].on = ownPicture(path + "_on" + gLangStr);
            tabs[part].off = ownPicture(path + "_off" + gLangStr);
        }
    }

    const ColorSlot& slot(int number) const { return slots[lSelectGirlPart][number]; }

    // The model.

    void eachFrame() override {
        ObjbaseBody.setLocalEuler({0, lGirlRotY, 0});
        if (gUpdateGirlCloth > 0) UpdateGirlTexture();
        engine::Object camera = engine::mainCamera();
        const Vec3 place = camera.position(), target = cameraPlaces[lSelectGirlPart];
        const float part = std::clamp(engine::clock::frameTime() * 3, 0.0f, 1.0f);
        camera.setPosition(place + (target - place) * part);
    }

    void UpdateGirlTexture() {
        if (gUpdateGirlCloth == 1) {
            const int row = MainScrF::gSelectHorseNo;
#define X(type, name) gSend_##name = gHOR##name[row];
            OUTFIT_FIELDS(X)
#undef X
            lSelectColorPart = 1;
        }
        const Outfit outfit{gSend_HR, gSend_Hair,     gSend_Hair2, gSend_HB, gSend_HBColor,
                            gSend_HC, gSend_HGColor1, gHORPicNo[MainScrF::gSelectHorseNo]};
        TexCloth = Prepare_GirlTexture(outfit);
        TexHair = Prepare_GirlHairTexture(outfit);
        Change_ShirtObject(outfit, TexCloth, TexHair);
        gUpdateGirlCloth = 0;
    }

    // Drawing.

    void draw() override {
        tabSlide.move();
        const int x = tabSlide.x;
        back.draw(x + 17, 73, Texbtn_back);
        for (int part = Head; part <= Bottom; ++part) {
            tabs[part].button.draw(x + 5, tabs[part].top, part == lSelectGirlPart ? tabs[part].on : tabs[part].off);
        }
        if (tabSlide.stands) {
            MainScrF::Draw_SelectLeftRight(1672, 50);
            Draw2F::DrawTex1(Texicon_rotateCamera, 33, 940);
        }
        const int row = MainScrF::gSelectHorseNo;
        if (row < 1) return;
        if (lSelectGirlPart == Whole) {
            Draw2F::DrawTex1(Texwinner_bar, 310, 40, 600, 60);
            Draw2F::drawFitted(gHORName[row], 310, 40, 600, 60, {1.1f}, gDefaultWhite, Draw2F::Middle, 40);
        } else if (palette.grow(popupColor, 1000, 120)) {
            Draw_SelectColor(row);
        }
    }

    void Draw_SelectColor(int row) {
        constexpr int left = 1000, top = 120;
        Draw2F::DrawTex1(selected, left + 81, lSelectColorPart == 1 ? top + 196 : top + 346);
        const int first = slot(1).color(), second = slot(2).color();
        drawSwatch(colorParts[1], left + 85, top + 200, first);
        if (slot(2).value) drawSwatch(colorParts[2], left + 85, top + 350, second > 0 ? second : first);

        const int current = slot(lSelectColorPart).color(), normal = slot(lSelectColorPart).normalColor(row);
        constexpr int perRow = 4, step = 140, rows = (gNoofGirlColor + perRow - 1) / perRow;
        colors.begin(20 + rows * step);
        for (int place = 1; place <= gNoofGirlColor; ++place) {
            const int color = lColorSet[place], x = (place - 1) % perRow * step, y = 20 + (place - 1) / perRow * step;
            drawSwatch(ButGirlColour[place], x, y, color);
            if (color == current) Draw2F::DrawTex1(tick, float(x + 50), float(y - 20));
            if (color == current || color == normal || opened(place, row)) continue;
            Draw2F::DrawTex1(Texicon_lock, float(x + 21), float(y + 16), 70, 80);
            ButGirlColour[place].hide();
        }
        colors.end();

        if (!changed(row)) return;
        confirm.draw(1480, 930, Texbtn_yellow2);
        Draw2F::DrawTex1(Texitem_Coin, 1520, 932, 120, 120);
        Draw2F::DrawText1(CStr(gChangeItemCoin), 1640, 950, 100, 60, {1.3f}, gDefaultBlack, Draw2F::MiddleLeft);
    }

    void drawSwatch(popup::Button& button, int left, int top, int color) {
        engine::gui::setColor(ComHorseF::getJockeyColor(color));
        button.draw(left, top, swatch);
        engine::gui::setColor({1, 1, 1, 1});
    }

    // Input.

    void MouseUp() override {
        lGirlRotY += Control2F::isMouseMoveLR(gScreenRect) / 3;
        if (lGirlRotY > 360) lGirlRotY -= 360;
        if (lGirlRotY < 0) lGirlRotY += 360;

        if (back.tapped(SoundF::AudClose)) return Back_Process();
        for (int part = Head; part <= Bottom; ++part) {
            if (!tabs[part].button.tapped(SoundF::AudClose)) continue;
            if (lSelectGirlPart == part) palette.restart();
            lSelectGirlPart = lSelectGirlPart == part ? Whole : part;
            lSelectColorPart = 1;
        }
        if (lSelectGirlPart != Whole) releasePalette();
        if (MainScrF::switcherMouseUp(HorseListF::ForOutfits)) gUpdateGirlCloth = 1;
    }

    void releasePalette() {
        if (confirm.tapped(SoundF::AudClose)) MsgBoxF::ask(TxtF::getMsg("ChangeItemConfirm"), PrepareSendGirlColor);
        for (const int part : {1, 2}) {
            if (colorParts[part].tapped(SoundF::AudClose)) lSelectColorPart = part;
        }
        for (int place = 1; place <= gNoofGirlColor; ++place) {
            if (ButGirlColour[place].tapped(SoundF::AudClick)) ColorSelected(lColorSet[place]);
        }
    }

    void ColorSelected(int color) {
        slot(lSelectColorPart).write(color);
        gUpdateGirlCloth = 2;
    }

    static void PrepareSendGirlColor() {
        if (gCoin < gChangeItemCoin) return MsgBoxF::NoCoin();
        NetProcessF::raise("H17");
    }
};

}  // namespace

void PrepareUserDefaultItem() {
    if (PubF::gLoadUserDefItem) LoadingBoxF::GoScene("JockeyCloth");
    else NetProcessF::raise("H16");
}

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace JockeyClothF
