// The recruitment scene.
#include "stable/recruitment.h"

#include "engine/scene.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"
#include "text/worded.h"

using namespace PubF;

namespace BuyHorseF {
namespace {

enum ScreenState { Banners, Reveal, Odds };

// Kept for the next visit.
int gSelectBuyHorse = Normal;
bool gSkipAnimation = false;

// A group of the screen that slides in and plays again when another banner is chosen.
struct Group : popup::Slide {
    using Slide::Slide;
    void place(const Texture& picture, int left, int top) const { Draw2F::DrawTex1(picture, float(x + left), float(y + top)); }
};

struct Recruitment {
    int item;                                  // its ticket
    const Texture* ticket;
    std::string_view name;                     // in the pictures' paths
    int captionLeft, captionTop;
    std::string_view odds[4];                  // of SSR, SR, R and N
    Texture line, caption, one, ten;
};

struct Banner {
    int top;
    Texture picture;
    popup::Button button;
};

struct Scene : Screen {
    Recruitment types[4] = {
        {},
        {8, &Texicon_ticketNormal, "Normal", 463, 652, {"0.1%", "0.4%", "1.5%", "98%"}, {}, {}, {}, {}},
        {9, &Texicon_ticketAdvance, "Advanced", 463, 652, {"1%", "11%", "13.5%", "74.5%"}, {}, {}, {}, {}},
        {10, &Texicon_ticketLimited, "Limited", 414, 68, {"3%", "15%", "40%", "42%"}, {}, {}, {}, {}}};
    Banner banners[5] = {{}, {181, {}, {}}, {384, {}, {}}, {586, {}, {}}, {789, {}, {}}};   // the last opens one day
    Texture Texbanner_selected, Texbase_banner, Texbase_currecny, Texbase_info, Texline_LimitedGacha2;

    Group upper{0, 164}, right{3540, 0}, left{-448, 0};
    popup::Button back{tutorial::Control::Back}, one, ten{tutorial::Control::RecruitTen}, info, limitShop, skip, closeOdds;
    popup::Entrance odds;
    int featuredChannels[3] = {-1, -1, -1};
    bool asked = false;                        // for the limited recruitment, since it was last known

    engine::Object advancedBackground, normalBackground, animation;
    std::string gAnimiatorStr;                 // the state that plays
    engine::AudioClip Audse_gacha;

    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        Audse_gacha = engine::loadClip("New/se_gacha");
        advancedBackground = engine::findObject("Gacha/AdvancedGachaBackground");
        normalBackground = engine::findObject("Gacha/NormalGacha");
        animation = engine::findObject("BuyHorseAni/GachaAnimation");
        if (gNewUser != 0) gSelectBuyHorse = Normal;   // the tutorial chooses the advanced one
        Set_BG();
        LoadPrivateTexture();
        banners[Advanced].button.control = tutorial::Control::AdvancedBanner;
        EffectF::Init_AllEffect(0, 0, 0);
        gBuyHorseScreen = Banners;
    }

    void whenIdle() override {
        const bool over = !gBHEEndDate.empty() && !DateBetweenNow("", gBHEEndDate);   // the next week has other Lumars
        const bool known = gBuyHorseEvents_get && !over;
        if (!known && !asked) NetProcessF::raise("B01");
        asked = !known;
    }

    void LoadPrivateTexture() {
        for (int n = 1; n <= 4; ++n) banners[n].picture = ownPicture("Lang/banner0" + CStr(n));
        for (int type = Normal; type <= Limited; ++type) {
            Recruitment& recruitment = types[type];
            const std::string name(recruitment.name);
            recruitment.line = ownPicture("BuyHorse/line_" + name + "Gacha");
            recruitment.caption = ownPicture("Lang/txt_" + name + "Gacha");
            recruitment.one = ownPicture("BuyHorse/btn_" + name + "_blue");
            recruitment.ten = ownPicture("BuyHorse/btn_" + name + "_orange");
        }
        Texline_LimitedGacha2 = ownPicture("BuyHorse/line_LimitedGacha2");
        Texbanner_selected = ownPicture("BuyHorse/banner_selected");
        Texbase_banner = ownPicture("BuyHorse/base_banner");
        Texbase_currecny = ownPicture("BuyHorse/base_currecny");
        Texbase_info = ownPicture("BuyHorse/base_info");
    }

    // The world behind the controls.

    void Set_BG() {
        animation.setActive(false);
        normalBackground.setActive(gSelectBuyHorse == Normal);
        advancedBackground.setActive(gSelectBuyHorse != Normal);
        advancedBackground.child("girls").setActive(gSelectBuyHorse == Advanced);   // the limited one shows its own
        advancedBackground.child("limited").setActive(gSelectBuyHorse == Limited);
    }

    void PlayBuyHorseAnimation() {
        normalBackground.setActive(false);
        advancedBackground.setActive(false);
        animation.setActive(true);
        gAnimiatorStr = (gSelectNoofBuy == 1 ? "1x_0" : "10x_0") + CStr(gSelectBuyHorseType) + "_active";
        animation.play(gAnimiatorStr);
    }

    void eachFrame() override {
        hasBackKey = gBuyHorseScreen == Banners;
        // Else another recruitment's stage would be black at first. While the scene loads, the one on show has precedence.
        if (!LoadingBoxF::gShowLoadingBox) {
            normalBackground.preparePictures();
            advancedBackground.preparePictures();
        }
        if (!gPlayBuyHorseAnimation) return;
        gPlayBuyHorseAnimation = false;
        startReveal();
        if (gSkipAnimation) return;
        PlayBuyHorseAnimation();
        SoundF::SoundPlay(2, Audse_gacha, 0.5f, false);
    }

    // Drawing.

    void draw() override {
        if (gBuyHorseScreen == Reveal) {
            if (gSkipAnimation || animation.state() != gAnimiatorStr) BuyHorseFinish(gSelectNoofBuy, gSkipAnimation, false);
            return;
        }
        right.move();
        if (gSelectBuyHorse == Limited) drawLimited();
        drawType();
        drawBanners();
        Draw_TopBar(2, true);
        if (gBuyHorseScreen == Odds) Draw_BuyInfo();
    }

    void drawType() {
        const Recruitment& type = types[gSelectBuyHorse];
        right.place(type.line, 302, 808);
        right.place(type.caption, type.captionLeft, type.captionTop);
        right.place(Texbase_currecny, 1477, 119);
        right.place(*type.ticket, 1426, 93);
        Draw2F::drawFitted(CStr(gUserItem[type.item]), float(right.x + 1550), 124, 130, 40, {1.1f}, gDefaultWhite,
                           Draw2F::MiddleLeft);
        info.draw(right.x + 1350, 90, Texbtn_gachainfo);
        if (gSelectBuyHorse == Limited) limitShop.draw(right.x + 1690, 80, Texbtn_limitshop);
        skip.draw(right.x + 1675, 760, Texbase_skipAnimation);
        const std::string& caption = TxtF::BuyHorse_SkipAnimation;
        Draw2F::drawFitted(caption, float(right.x + 1732), 761, 158, 50, {0.9f}, gDefaultWhite, Draw2F::MiddleLeft);
        if (gSkipAnimation) right.place(Texbase_skipAnimation_tick, 1663, 750);
        upper.move();
        one.draw(upper.x + 687, upper.y + 916, type.one);
        ten.draw(upper.x + 1284, upper.y + 916, type.ten);
    }

    void drawBanners() {
        left.move();
        left.place(Texbase_banner, 0, 163);
        const bool open = CheckBuyHorseEventsStart();
        for (int n = 1; n <= 4; ++n) {
            const bool locked = n == 4 || (n == Limited && !open);
            banners[n].button.draw(left.x - 9, banners[n].top, banners[n].picture, locked ? ButtonF::Dimmed : ButtonF::Plain);
            if (!locked) continue;
            if (n == Limited) banners[n].button.hide();
            left.place(Texicon_lock, 166, banners[n].top + 55);
        }
        if (open) {
            Draw2F::DrawTex1(TexPT_Dark_BG, float(left.x + 6), 600, 210, 34);
            Draw2F::DrawText1(TimeStrFromSec(gBHEEndDate + ":00"), float(left.x + 6), 598, 210, 36, {0.75f}, gDefaultWhite,
                              Draw2F::Middle);
        }
        left.place(Texbanner_selected, -6, banners[gSelectBuyHorse].top + 3);
        back.draw(left.x + 17, 73, Texbtn_back);
    }

    // The limited recruitment's own Lumars: one, two or three, each number with a layout of its own.
    void drawLimited() {
        right.place(Texline_LimitedGacha2, 545, 57);
        const bool shown = right.stands && drawFeatured();
        right.place(Texbase_info, 1175, 785);
        const std::string remaining = TxtF::BuyHorse_BuyTime1_1 + " " + TxtF::gCOrange + CStr(100 - gURG_BuyHorseTime1) +
                                      TxtF::gCDefault + " " + TxtF::BuyHorse_BuyTime1_2;
        Draw2F::drawFitted(remaining, float(right.x + 1200), 830, 700, 60, {0.9f}, gDefaultWhite, Draw2F::Middle, 10);
        if (shown) drawDetails();
    }

    // True once the picture has faded in.
    bool fadeIn(int slot, const Texture& picture, int x, int y, int width, int height, float seconds) {
        featuredChannels[slot] = Draw2F::DrawTex6(picture, x, y, width, height, seconds);
        return Draw2F::gDraw_Finish[featuredChannels[slot]];
    }

    // True once all can be seen.
    bool drawFeatured() {
        const int lumars = gBHENo.size() - 1;
        if (lumars == 1) return fadeIn(0, GirlTex(gBHEPicNo[1], 6, 1), 435, 150, 1485, 740, 2);
        if (lumars == 2) {
            DrawGirl(1270, 185, {{}, gBHEPicNo[2]});
            featuredChannels[1] = gGirlChannel;
            return fadeIn(0, GirlTex(gBHEPicNo[1], 6, 1), 530, 230, 940, 529, 1);
        }
        if (lumars != 3) return false;
        constexpr struct {
            int x, y;
            float size;
        } places[] = {{444, 372, 0.8f}, {788, 272, 0.9f}, {1270, 185, 1}};
        for (int i = 0; i < 3; ++i) {
            const Texture& picture = GirlTex(gBHEPicNo[i + 1], 1);
            if (!fadeIn(i, picture, places[i].x, places[i].y, int(float(picture.width()) * places[i].size),
                        int(float(picture.height()) * places[i].size), 1)) return false;
        }
        return true;
    }

    static void drawDetails() {
        constexpr struct {
            int x, y;
        } places[4][3] = {{}, {{520, 730}}, {{570, 750}, {1300, 600}}, {{470, 750}, {960, 668}, {1450, 586}}};
        const int lumars = gBHENo.size() - 1;
        for (int i = 0; i < lumars; ++i) Draw_HorseDetail(places[lumars][i].x, places[lumars][i].y, i + 1);
    }

    static void Draw_HorseDetail(int x, int y, int row) {
        DrawFlag(gBHERegion[row], float(x), float(y));
        DrawRank(gBHEGradePer[row], float(x + 80), float(y + 10));
        Draw_NewStar(gBHEGrade[row], 1, float(x + 255), float(y + 17), 200, 60);
        Draw2F::DrawTex1(Texwinner_bar, float(x - 37), float(y + 93), 520, 60);
        const std::string& name = gBHEName[row];
        Draw2F::drawFitted(name, float(x + 15), float(y + 90), 400, 60, {1.2f}, gDefaultWhite, Draw2F::MiddleLeft);
    }

    void Draw_BuyInfo() {
        Draw2F::Draw_Dark_BG();
        if (!odds.grow(Texpopup_bank, 340, 201)) return;
        popup::drawClose(closeOdds, 1466, 254);
        const auto text = [](std::string_view words, int x, int y, int width, int height, float size, const Color& color) {
            Draw2F::drawFitted(words, float(x), float(y), float(width), float(height), {size}, color, Draw2F::Middle);
        };
        text(TxtF::BuyInfo_Title, 510, 245, 900, 60, 1.2f, gDefaultBlack);
        const std::string* const heads[] = {&TxtF::BuyInfo_Header1, &TxtF::BuyInfo_Header2, &TxtF::BuyInfo_Header3};
        for (int type = Normal; type <= Limited; ++type) {
            const int x = 400 + 250 * type;
            Draw2F::DrawTex1(Texbase_tab_topMenu_idle, float(x), 400, 250, 60);
            text(*heads[type - 1], x + 10, 400, 230, 60, 0.9f, gDefaultWhite);
            for (int row = 0; row < 4; ++row) text(types[type].odds[row], x, 470 + 80 * row, 250, 80, 1.1f, gDefaultBlack);
        }
        for (int row = 0; row < 4; ++row) {
            const float y = float(470 + 80 * row);
            DrawRank(6 - row, 470, y + 8);
            Draw2F::DrawTex1(TexPT_line1, 650, y + 70, 750, 2);
        }
    }

    // Input.

    void MouseUp() override {
        switch (gBuyHorseScreen) {
            case Banners: return releaseBanners();
            case Reveal: return releaseReveal();
            case Odds:
                if (closeOdds.tapped(SoundF::AudCoin)) gBuyHorseScreen = Banners;
        }
    }

    void releaseBanners() {
        if (back.tapped(SoundF::AudClick)) return Back_Process();
        for (int n = Normal; n <= Limited; ++n) {
            if (n == gSelectBuyHorse || !banners[n].button.tapped(SoundF::AudClick)) continue;
            gSelectBuyHorse = n;
            Set_BG();
            right.restart();
            upper.restart();
            for (const int channel : featuredChannels) Draw2F::ClearDrawChannel(channel);
        }
        banners[4].button.tapped(SoundF::AudClick);          // locked: it only clicks
        if (one.tapped(SoundF::AudCoin)) BuyHorseProcess(gSelectBuyHorse, 1);
        if (ten.tapped(SoundF::AudCoin)) BuyHorseProcess(gSelectBuyHorse, 10);
        if (skip.tapped(SoundF::AudCoin)) gSkipAnimation = !gSkipAnimation;
        if (info.tapped(SoundF::AudCoin)) {
            gBuyHorseScreen = Odds;
            odds.restart();
        }
        if (limitShop.tapped(SoundF::AudCoin)) NewShopF::Start_NewShop(3);
    }

    void BuyHorseProcess(int type, int count) {
        gSelectBuyHorseType = type;
        gSelectNoofBuy = count;
        if (gURG_Horse + count > gURG_MaxHorse) return RanchAddSpaceF::moreSpace("Ranch_Full");
        const int ticket = types[type].item;
        if (gUserItem[ticket] >= count) return NetProcessF::raise("B02");
        if (type == Limited) NewShopF::Start_NewShop(3);
        else BuyItemF::Start_BuyItem(ticket);
    }

    void releaseReveal() {
        if (!revealTappedAway()) return;
        Set_BG();
        // What those who were decomposed at once have brought.
        if (EffectF::gNewItem_Qty[1] > 0 || EffectF::gNewItem_Qty[2] > 0 || EffectF::gNewItem_Qty[3] > 0) {
            EffectF::gNewItem_Status = 1;
        } else {
            tutorial::done(tutorial::Control::NewItems);
        }
        gBuyHorseScreen = Banners;
    }
};

}  // namespace

bool CheckBuyHorseEventsStart() { return gBHENo.size() >= 2 && DateBetweenNow(gBHEStartDate, gBHEEndDate); }

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace BuyHorseF
