// The panel that sells stable space.
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/account.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <utility>

using namespace PubF;

namespace RanchAddSpaceF {
namespace {

constexpr int largestToGrow = 499;

popup::Panel panel{"RanchAddSpace", gShowRanchAddSpace};
popup::Button buy;

void PrepareRanchAddSpace() {
    if (gCoin < gRanchAddSpaceCoin) return MsgBoxF::NoCoin();
    if (gURG_MaxHorse > largestToGrow) return MsgBoxF::notice("Ranch_SpaceFull");
    NetProcessF::raise("B11");
}

}  // namespace

void Start_RanchAddSpace() {
    gCloseRanchAddSpace = false;
    panel.open();
}

void moreSpace(std::string_view key) {
    if (gURG_MaxHorse > largestToGrow) MsgBoxF::notice(key);
    else Start_RanchAddSpace();
}

void Draw_RanchAddSpace(float) {
    if (std::exchange(gCloseRanchAddSpace, false)) panel.close();
    if (!gShowRanchAddSpace) return;
    if (panel.begin(Texpopup_bank, 340, 201, 1466, 254)) {
        Draw2F::drawFitted(TxtF::RanchAddSpace_Title, 450, 245, 960, 60, {1.2f}, gDefaultBlack, Draw2F::Middle, 60);
        buy.draw(807, 379, Texgetcoin_bar2);
        const std::string& caption = TxtF::RanchAddSpace_Add10;
        Draw2F::drawFitted(caption, 817, 392, 280, 42, {0.9f}, gDefaultBlack, Draw2F::Middle, 10);
        Draw2F::DrawTex1(Texitem_Coin, 862, 440);
        Draw2F::DrawText1("x" + CStr(gRanchAddSpaceCoin), 807, 640, 300, 60, {1.3f}, gColorOrange, Draw2F::Middle);
    }
    if (panel.takesTouch() && buy.tapped(SoundF::AudClose)) PrepareRanchAddSpace();
}

}  // namespace RanchAddSpaceF
