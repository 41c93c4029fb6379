// The stable's advancement: what the selected Lumar can do, the stars she would gain, and what that takes.
#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "hub/hub.h"
#include "screen/popup.h"
#include "screen/widgets/ability.h"
#include "screen/widgets/lumar.h"
#include "shop/panels.h"
#include "stable/advancement.h"
#include "stable/list.h"
#include "stable/picker.h"
#include "stable/switcher.h"
#include "state/account.h"
#include "state/roster.h"
#include "text/txtf.h"

using namespace PubF;

namespace MainScrF {
namespace {

using HorseListF::MaterialCount, HorseListF::materialCount;

constexpr int atTheTop = 3, materialsMissing = 2;      // in gHORValidUp

Texture plate, arrow, glowSR, glowSSR;
popup::Button detail, confirm{tutorial::Control::Advance};

// The materials that this screen asks for, in the order of their places.
struct Card {
    int material, grade;                               // grade 0: the Lumar herself
    popup::Button button{};
};
Card cards[] = {{HorseListF::SameHorse, 0}, {HorseListF::FiveStar, 5}, {HorseListF::SixStar, 6}};

void drawStars(const LumarLook& look) {
    Draw_UpStar(look.grade, look.advanced, 1010, 240, 1);
    Draw2F::DrawTex1(arrow, 1200, 270);
    const bool sixth = look.grade == 6 && look.advanced == 0;
    Draw_UpStar(sixth ? 6 : look.grade + 1, look.advanced + 1, 1350, 240, 2);
}

void drawCards(int row, const LumarLook& look) {
    constexpr struct {
        int left, top;
    } places[] = {{1500, 440}, {1500, 660}, {1700, 440}};
    int place = 0;
    for (Card& card : cards) {
        const MaterialCount count = materialCount(card.material);
        if (count.needed < 1) continue;
        const auto [left, top] = places[place++];
        LumarLook shown = look;
        if (card.grade) {
            shown.grade = card.grade;
            shown.advanced = 1;
        }
        const bool wanted = card.material == HorseListF::FiveStar && count.found > 0;
        card.button.control = wanted ? tutorial::Control::Material : tutorial::Control::None;
        card.button.place(left, top, Texitemicon_bg.width(), Texitemicon_bg.height());
        const bool pulses = tutorial::awaits(card.button.control);
        if (pulses) Draw2F::ShrinkStart(2, 0.5f);
        DrawCard_Up(card.material, left, top, shown, gHORLevel[row], false, count.found, count.marked, count.needed,
                    card.button.pressed());
        if (pulses) Draw2F::ShrinkEnd();
    }
}

// Across the plate, above the stars.
void drawBar(std::string_view text, bool pulsing) {
    Draw2F::DrawTex1(Texwinner_bar, 900, 196, 620, 54);
    const Draw2F::Font font = Draw2F::fitted(text, 580, {0.9f});
    if (pulsing) Draw2F::DrawText2(text, 900, 196, 620, 54, font, {1, 0.922f, 0.016f, 1}, Draw2F::Middle, false, 0.8f);
    else Draw2F::DrawText1(text, 900, 196, 620, 54, font, gDefaultWhite, Draw2F::Middle);
}

void load() {
    plate = ownPicture("GirlUp/base_up");
    arrow = ownPicture("GirlUp/arrow_upstar");
    glowSR = ownPicture("GirlUp/image_vfx2_sr");
    glowSSR = ownPicture("GirlUp/image_vfx2_ssr");
    afterTrainingCheck = [] {
        if (gSelectHorseNo > 0) HorseListF::getGirlUpValue(gSelectHorseNo);
    };
}

void draw() {
    const int row = gSelectHorseNo, state = gHORValidUp[row];
    const LumarLook look = rosterLook(row);
    Draw2F::DrawTex1(plate, 870, 184, 1130, 708);
    Draw_SelectLeftRight(1672, 239);
    if (look.cardClass >= 5) Draw2F::DrawTex2(look.cardClass == 5 ? glowSR : glowSSR, 20, 160, 1);
    DrawGirl(-12, 184, look);
    if (state != atTheTop) drawStars(look);
    else popup::drawInstead(TxtF::getMsg(look.cardClass == 6 ? "GirlUp_TempMax" : "GirlUp_SRMax9Star"), 925, 270, 720);
    DrawGirlValue(2, 895, 420, gHORTrainList[row], rosterAbilities(row), rosterMaxAbilities(row));
    Draw2F::DrawTex1(Texresult_iconscore, 920, 690);
    Draw2F::DrawText1(CStr(gHORLevel[row]), 990, 690, 200, 60, {1.3f}, gDefaultBlack, Draw2F::MiddleLeft);
    detail.draw(1290, 664, Texbtn_details);
    if (gHORNew[row] != 2) return drawBar(TxtF::onDark(TxtF::getMsg("Register_OldHorseNotRegister")), false);

    drawCards(row, look);
    if (state != atTheTop) {
        confirm.draw(1250, 900, Texbtn_upgrade);
        ButtonF::drawCaption(TxtF::GirlUp_Confirm, 1250, 900, 310, 102, 1.3f);
        Draw2F::DrawTex1(Texitem[6], 1590, 895, 110, 110);
        Draw2F::drawFitted(CStr(HorseListF::gNeedItem6) + "/" + CStr(gUserItem[6]), 1700, 920, 210, 60, {1.2f}, gDefaultWhite,
                           Draw2F::MiddleLeft);
    }
    if (state == materialsMissing) drawBar(TxtF::GirlUp_NotMaterial, true);
}

void MouseUp() {
    if (detail.tapped(SoundF::AudClick)) Start_GirlDetail(Detail::Advancement);
    for (const Card& card : cards) {
        if (card.button.tapped(SoundF::AudClick)) SelectGirlF::Start_SelectGirl(card.material, gSelectHorseNo);
    }
    if (!confirm.clicked()) return;
    if (gUserItem[6] < HorseListF::gNeedItem6) return BuyItemF::Start_BuyItem(6);
    SoundF::playEffect(SoundF::AudClick);
    HorseListF::PrepareHorseCombine(gSelectHorseNo, true);
}

}  // namespace

extern const SubScreen advancementScreen{HorseListF::ForAdvancement, load, draw, MouseUp};

}  // namespace MainScrF
