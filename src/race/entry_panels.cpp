// The panels over the registration view: the entry in a race, and what its winner gets besides.
#include "race/panels.h"

#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "programme/timetable.h"
#include "race/parts.h"
#include "race/race_list.h"
#include "race/race_list_views.h"
#include "race/requests.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "screen/widgets/race.h"
#include "state/records.h"
#include "state/region.h"
#include "state/roster.h"
#include "state/rules.h"
#include "text/txtf.h"

using namespace PubF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace RaceListF {
namespace {

popup::Panel entryPanel{"RaceEntry", gShowSingleOnline}, giftPanel{"RaceGift", gShowRaceGift};
popup::Button online;
engine::Texture onlinePicture;
std::string giftItems;

void drawEntry() {
    const int group = gSelectRaceGroup, race = gSelectRaceNo;
    Draw_NewClass(RaceF::gRaceInt[group][race], RaceF::gRaceClass[group][race], 445, 250, 80, 50);
    const std::string& name = RaceF::gRaceDesc[group][race];
    Draw2F::drawFitted(name, 545, 250, 890, 50, {1.1f}, gDefaultBlack, Draw2F::MiddleLeft);
    Draw2F::drawFitted(TxtF::SelectRace_Online, 760, 390, 300, 60, {1}, gColorBrown, Draw2F::Middle);
    online.draw(730, 420, onlinePicture);

    DrawTex1(Texbar_timer, 860, 650, 300, 82);
    const std::string start =
        TxtF::Race_StartTime + "  " + getLongRemindTime(getCurDateTime(), RaceF::gRaceStartTime[group][race]);
    Draw2F::drawFitted(start, 956, 669, 214, 32, {0.65f}, gDefaultWhite, Draw2F::MiddleLeft, 24);
    DrawTex1(Texbar_1st, 620, 760);
    DrawTex1(Texicon_gcoin, 712, 750, 80, 80);
    DrawText1(CStr(RaceF::gRaceFirstCredits[group][race]), 792, 764, 200, 50, {}, gDefaultBlack, Draw2F::MiddleLeft);
    DrawTex1(Texbar_2nd, 990, 760);
    DrawTex1(Texicon_gcoin, 1105, 750, 80, 80);
    DrawText1(CStr(RaceF::gRaceSecondCredits[group][race]), 1188, 764, 200, 50, {}, gDefaultBlack, Draw2F::MiddleLeft);
}

}  // namespace

void Start_SelectSingleOnline() {
    onlinePicture = ownPicture("Nominate/btn_vsp");
    entryPanel.open();
}

void closeEntry() { entryPanel.close(); }

void Draw_SelectSingleOnline(float) {
    if (!gShowSingleOnline) return;
    if (entryPanel.begin(Texpopup_bank, 340, 200, 1466, 253)) drawEntry();
    if (!entryPanel.takesTouch() || !online.tapped(SoundF::AudClick)) return;
    if (CheckFullTraining(gHORTrainList[MainScrF::gSelectHorseNo])) return PrepareRegister();
    MsgBoxF::ask(TxtF::getMsg("RaceRegister_FinishTrain"), PrepareRegister);
}

std::string raceGift(int group, int race) {
    const int region = RaceF::gRaceFlag[group][race];
    if (RaceF::gRaceInt[group][race] == 1) return gRaceGift_INT[region];
    switch (RaceF::gRaceClass[group][race]) {
        case 8: return gRaceGift_G1[region];
        case 7: return gRaceGift_G2[region];
        case 6: return gRaceGift_G3[region];
    }
    return {};
}

void Start_RaceGift(std::string items) {
    giftItems = std::move(items);
    giftPanel.open();
}

void Draw_RaceGift(float) {
    if (!gShowRaceGift) return;
    if (giftPanel.begin(Texpopup_bank, 340, 200, 1466, 253)) {
        constexpr int lefts[] = {0, 855, 700, 545, 550};         // of the first item, by their number
        Draw2F::drawFitted(TxtF::RaceGift_Title, 465, 260, 910, 50, {1.1f}, gDefaultBlack, Draw2F::Middle);
        const Fields items = getData2(giftItems, "/");
        const int count = std::clamp(ArrayInt(items, 0), 0, 4), step = count < 4 ? 310 : 210;
        for (int i = 0; i < count; ++i) Draw_Item(lefts[count] + i * step, 480, ArrayInt(items, 1 + 2 * i), 0, -1, 1);
    }
    giftPanel.takesTouch();
}

}  // namespace RaceListF
