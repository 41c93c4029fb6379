// The ranch's scene, and what can be done with the Lumar selected there.
#include "ranch/ranch.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/effects.h"
#include "screen/scenes.h"
#include "screen/screen.h"
#include "screen/widgets/topbar.h"
#include "shop/panels.h"
#include "stable/region_filter.h"
#include "state/account.h"
#include "state/prices.h"
#include "state/region.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace RanchF {
namespace {

bool gSelectRegionHK = true, gSelectRegionAU = true, gSelectRegionJP = true, gSelectRegionEU = true, gSelectRegionUS = true;
// The order here is HK, JP, EU, AU, US, unlike the declaration above. All five are bool, so the
// compiler wouldn't notice a swap.
RegionFilter regions{gSelectRegionHK, gSelectRegionJP, gSelectRegionEU, gSelectRegionAU, gSelectRegionUS};

struct Scene : Screen {
    popup::Button back, home;
    struct SideButton {
        int top;
        // A reference, so the texture must outlive the scene.
        const Texture& picture;
        popup::Button button{};
    };
    SideButton sideButtons[4] = {{105, Texbtn_girls_on}, {299, Texbtn_advan_on}, {493, Texbtn_decom_on}, {684, Texbtn_list_on}};

    Scene() { hasBackKey = true; }
    engine::AudioClip music() override { return SoundF::AudBG_main; }
    void Init() override { EffectF::Init_AllEffect(0, 0, 0); }

    void draw() override {
        // Later pictures cover earlier ones, so the background has to come first.
        Draw2F::DrawTex1(Texbg_stable, 0, 0);
        Draw_TopBar(2, true);
        back.draw(17, 73, Texbtn_back);
        home.draw(118, 73, Texbtn_home);
        Draw2F::DrawTex1(Texbtn_amount, 863, 94);
        // These are the places in the stable, the same two numbers that HorseToRaceProcess
        // compares, not the number of Lumars on the ranch.
        Draw2F::DrawText1(CStr(gURG_Horse) + "/" + CStr(gURG_MaxHorse), 935, 110, 102, 53, {0.8f}, gDefaultBlack, Draw2F::Middle);
        regions.draw(1130, 98);
        for (SideButton& side : sideButtons) side.button.draw(1781, side.top, side.picture);
        // Each line lies between two side buttons: 209 between those at 105 and 299, for example.
        for (const int top : {209, 404, 594}) Draw2F::DrawTex1(Texbtn_girls_line, 1832, float(top));
    }

    void MouseUp() override {
        if (back.tapped(SoundF::AudClick)) return Back_Process();
        if (home.tapped(SoundF::AudClick)) {
            Draw2F::ClearDrawChannel();
            return LoadingBoxF::GoMainScene();
        }
        regions.release();
        for (const SideButton& side : sideButtons) side.button.tapped(SoundF::AudClick);
    }
};

}  // namespace

std::unique_ptr<engine::Behaviour> makeScene() { return std::make_unique<Scene>(); }

// The loaded list is used again only if it is complete and as long as the server's count says. The
// placeholder is taken off first: a size of 13 means 12 Lumars, so a count of 12 opens the scene
// and 13 loads anew. An empty table counts as 0, not -1.
void PrepareRanchList() {
    // What has come or gone without this list is in the count alone.
    if (gRanchListConnected && std::max(gRanchID.size() - 1, 0) == gURG_RanchHorse) return LoadingBoxF::GoScene("Ranch");
    // This also sets the page mark to 0, so C01 starts at the first page. Its last reply opens the
    // scene.
    ClearRanchList();
    NetProcessF::raise("C01");
}

// With nobody selected it answers false without a word; the notice is for a Lumar at auction.
bool selectedIsFree() {
    if (gRanchSelect < 1) return false;
    if (gRanchStatus[gRanchSelect] != 1) return true;
    MsgBoxF::notice("Ranch_HorseBid");
    return false;
}

void DeleteRanchHorseProcess() {
    if (!selectedIsFree()) return;
    MsgBoxF::ask(TxtF::getMsg("Ranch_ConfirmRetire", {gRanchName[gRanchSelect]}), [] { NetProcessF::raise("B04"); });
}

void HorseToRaceProcess() {
    if (!selectedIsFree()) return;
    // A full stable stops only a Lumar whose gRanchCoinChamp_Count is 0. The others go on to the
    // question.
    if (gURG_Horse >= gURG_MaxHorse && gRanchCoinChamp_Count[gRanchSelect] == 0) {
        return RanchAddSpaceF::moreSpace("Horse_SpaceFull");
    }
    MsgBoxF::ask(TxtF::getMsg("Ranch_ConfirmHorseToRace", {gRanchName[gRanchSelect]}), [] {
        // RanchToRace sends this name along with her id, so it has to be set before the request is
        // raised.
        gInputHorseName = gRanchName[gRanchSelect];
        NetProcessF::raise("B08");
    });
}

// The first four matching rows are taken in the order of the table, not of the display, and those
// hidden by a switch count too. The question therefore lists them by name and distance.
void PrepareCombineHorse() {
    if (!selectedIsFree()) return;
    gRanchCombineURRNo.clear();
    gRanchCombineURRNo[1] = gRanchID[gRanchSelect];
    int slot = 1;
    std::string others;
    for (int row = 1; row < gRanchID.size() && slot < 5; ++row) {
        // Of her kind means the same gRanchHHCNo and the same grade. Below, she herself and those
        // at auction are left out.
        const bool same = gRanchHHCNo[row] == gRanchHHCNo[gRanchSelect] && gRanchGrade[row] == gRanchGrade[gRanchSelect];
        if (!same || row == gRanchSelect || gRanchStatus[row] == 1) continue;
        gRanchCombineURRNo[++slot] = gRanchID[row];
        others += "\n - " + gRanchName[row] + "   " + CStr(gRanchMinDistance[row]) + "-" + CStr(gRanchMaxDistance[row]) +
                  TxtF::Horse_Meter;
    }
    // slot started at 1 for her, so it reaches 5 with four others. Three matches leave it at 4 and
    // nothing is sent.
    if (slot < 5) return MsgBoxF::notice("Ranch_Combine5Horse");
    if (gCoin < gCombineHorseCoin) return MsgBoxF::NoCoin();
    MsgBoxF::askPrice(TxtF::getMsg("Ranch_ConfirmCombine", {gRanchName[gRanchSelect], others}), MsgBoxF::MsgBox::CoinPrice,
                      gCombineHorseCoin, [] { NetProcessF::raise("B09"); });
}

void PrepareTransferOverseaHorse() {
    if (!selectedIsFree()) return;
    // The region comes before the gold, as its name is needed for the question.
    if (gSelectTransferToRegion == 0) return MsgBoxF::notice("RanchTransfer_SelectRegion");
    if (gGold < gTransferOverseaHorseGold) return MsgBoxF::NoGold();
    const std::string& region = TxtF::Map_Region[gSelectTransferToRegion];
    MsgBoxF::askPrice(TxtF::getMsg("RanchTransfer_ConfirmOversea", {gRanchName[gRanchSelect], region}),
                      MsgBoxF::MsgBox::GoldPrice, gTransferOverseaHorseGold, [] { NetProcessF::raise("B17"); });
}

}  // namespace RanchF
