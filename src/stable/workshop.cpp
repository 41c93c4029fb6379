// The workshop.
#include "stable/workshop.h"

#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/screen.h"
#include "screen/widgets/item.h"
#include "screen/widgets/lumar.h"
#include "screen/widgets/topbar.h"
#include "shop/panels.h"
#include "state/account.h"
#include "state/frame.h"
#include "state/region.h"
#include "state/roster.h"
#include "text/txtf.h"

#include <algorithm>
#include <vector>

using namespace PubF;

namespace BagF {
namespace {

enum Group { Items = 1, Fragments, Coming };
int gSelectItemGroup = Items;                  // kept for the next visit

struct Item {
    int number;
    bool onSale;
};
constexpr Item items[] = {{1, false}, {6, true}, {8, true}, {9, true}, {10, false}, {12, false}, {15, true}};
constexpr int firstFragment = 25, firstFourStar = 31, lastFragment = 36;

bool onSale(int item) {
    return std::ranges::any_of(items, [item](const Item& each) { return each.number == item && each.onSale; });
}
// The four-star fragments of the selected Lumar's region.
int herFragment() {
    constexpr int fragments[] = {0, 32, 35, 33, 34, 36};
    if (MainScrF::gSelectHorseNo == 0) return 0;   // the stable is empty
    const int region = gHORRegion[MainScrF::gSelectHorseNo];
    return region >= 1 && region <= 5 ? fragments[region] : 0;
}
bool enoughToCombine(int item) { return item >= firstFragment && gUserItem[item] >= (item < firstFourStar ? 50 : 40); }

struct Tab {
    int top;
    Texture on, off;
    popup::Button button;
};

struct Scene : Screen {
    Texture background, field, bubble;
    Tab tabs[4] = {{}, {235, {}, {}, {}}, {495, {}, {}, {}}, {745, {}, {}, {}}};
    popup::Button back{tutorial::Control::Back}, buy, combine{tutorial::Control::CombineFragments},
        ButStar4HorseClose{tutorial::Control::CombineFragments};
    popup::ScrollView list{{990, 200, 860, 620}};
    popup::Entrance card;
    popup::Slide tabSlide{-223, 0};
    struct Shown {
        int item;
        But rect;
    };
    std::vector<Shown> shown;                  // in this pass
    int lSelectItemNo = 0;

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }

    void Init() override {
        background = ownPicture("BG/bg_workshop");
        field = ownPicture("ItemList/items_field");
        bubble = ownPicture("ItemList/workshop_bubble");
        for (int group = Items; group <= Coming; ++group) {
            tabs[group].on = ownPicture("Lang/btn_workshop" + CStr(group) + "_on");
            tabs[group].off = ownPicture("Lang/btn_workshop" + CStr(group) + "_off");
        }
        tabs[Fragments].button.control = tutorial::Control::FragmentTab;
        EffectF::Init_AllEffect(0, 0, 0);
        gShowStar4Horse = false;
    }

    void draw() override {
        Draw2F::DrawTex1(background, 0, 0);
        Draw_TopBar(2, true);
        back.draw(17, 73, Texbtn_back);
        tabSlide.move();
        for (int group = Items; group <= Coming; ++group) {
            Tab& tab = tabs[group];
            tab.button.draw(tabSlide.x + 33, tab.top, group == gSelectItemGroup ? tab.on : tab.off);
        }
        shown.clear();
        if (Draw2F::gDraw_Finish[Draw2F::DrawTex5(field, 899, 111, 0.6f, 0)]) Draw_BagList();
        if (gShowStar4Horse) Draw_Star4Horse();
    }

    void Draw_BagList() {
        if (gSelectItemGroup == Items) {
            for (const Item& item : items) shown.push_back({item.number, {}});
        } else if (gSelectItemGroup == Fragments) {
            for (int item = firstFragment; item <= lastFragment; ++item) {
                if (gUserItem[item] != 0) shown.push_back({item, {}});
            }
        }
        constexpr int perRow = 4, columnStep = 205, margin = 10;
        const int rowStep = gSelectItemGroup == Fragments ? 200 : 220;   // three rows of fragments fit
        list.begin((int(shown.size()) + perRow - 1) / perRow * rowStep + margin);
        for (int i = 0; i < int(shown.size()); ++i) {
            auto& [item, rect] = shown[std::size_t(i)];
            const int left = margin + i % perRow * columnStep, top = margin + i / perRow * rowStep;
            const bool wanted = tutorial::awaits(tutorial::Control::Fragment) && item == herFragment();
            if (wanted) Draw2F::ShrinkStart(1, 0.5f);
            Draw_Item(left, top, item, 0, gUserItem[item], 1, item == lSelectItemNo);
            if (wanted) Draw2F::ShrinkEnd();
            rect = Draw2F::screenRect(left, top, 190, 190);
            if (wanted) popup::awaited(rect);
        }
        list.end();
        if (gSelectItemGroup == Fragments && shown.empty())
            popup::drawInstead(TxtF::getMsg("Workshop_NoFragments"), list.area);

        Draw2F::DrawTex1(bubble, 847, 808);
        if (lSelectItemNo) {
            const std::string text = TxtF::User_Item[lSelectItemNo] + " - " + TxtF::User_ItemDesc[lSelectItemNo];
            Draw2F::DrawText1(text, 950, 863, 530, 180, {0.9f}, gDefaultWhite, Draw2F::MiddleLeft, true);
        }
        if (gSelectItemGroup == Items && onSale(lSelectItemNo)) {
            buy.draw(1510, 910, Texbtn_yellow1);
            ButtonF::drawCaption(TxtF::Shop_Buy, 1510, 910, 310, 86);
        } else if (gSelectItemGroup == Fragments) {
            const bool enough = enoughToCombine(lSelectItemNo);
            combine.draw(1510, 910, Texbtn_Synthesize, enough ? ButtonF::Plain : ButtonF::Dimmed);
            if (!enough) combine.hide();
        }
    }

    // The Lumar who came last.
    void Draw_Star4Horse() {
        Draw2F::Draw_Dark_BG();
        if (!card.grow(Texcard_bg, 848, 331)) return;
        ButStar4HorseClose.place(0, 0, gScreenWidth, gScreenHeight);    // a tap before that would take her away unseen
        const int row = gHORID.size() - 1;
        LumarLook look = rosterLook(row);
        look.advanced = 0;
        DrawCard(848, 331, look, gHORLevel[row], false, false);
    }

    void MouseUp() override {
        if (gShowStar4Horse) {
            if (!ButStar4HorseClose.tapped(SoundF::AudSelect)) return;
            gShowStar4Horse = false;
            return tutorial::done(tutorial::Control::CombineFragments);
        }
        if (back.tapped(SoundF::AudSelect)) return Back_Process();
        for (const int group : {Items, Fragments}) {
            if (!tabs[group].button.tapped(SoundF::AudSelect) || group == gSelectItemGroup) continue;
            gSelectItemGroup = group;
            lSelectItemNo = 0;
        }
        if (tabs[Coming].button.tapped(SoundF::AudSelect)) {
            MsgBoxF::Start_MsgBox(TxtF::getMsg("Func_Comesoon"), MsgBoxF::MsgBox::WithButtons, MsgBoxF::MsgBox::SocialPage);
        }
        for (const auto& [item, rect] : shown) {
            if (!popup::tapped(rect, SoundF::AudClick)) continue;
            lSelectItemNo = item;
            if (item == herFragment()) tutorial::tapped(tutorial::Control::Fragment);
        }
        if (buy.tapped(SoundF::AudSelect)) BuyItemF::Start_BuyItem(lSelectItemNo);
        if (combine.tapped(SoundF::AudSelect)) PrepareGirlFragment();
    }

    void PrepareGirlFragment() {
        card.restart();
        if (gURG_Horse + 1 > gURG_MaxHorse) return RanchAddSpaceF::moreSpace("Ranch_Full");
        gGirlFragment_ItemNo = lSelectItemNo;
        NetProcessF::raise("B19");
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

}  // namespace BagF
