// The missions panel.
#include "gui/caption.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/widgets/item.h"
#include "shop/contents.h"
#include "shop/panels.h"
#include "shop/requests.h"
#include "state/offers.h"
#include "state/records.h"
#include "state/region.h"
#include "text/txtf.h"

#include <algorithm>

using namespace PubF;

namespace MissionF {
namespace {

constexpr int rowStep = 200;

struct Tab {
    int type;                                          // of the missions that it shows
    const std::string& caption;
    popup::Button button;
};
Tab tabs[] = {{ForNewOwners, TxtF::Mission_NewUser, {}},
              {OfASeason, TxtF::Mission_Daily, {}},
              {Lasting, TxtF::Mission_Normal, {}}};
int selected = 0;

// The missions in the order in which they show.
struct Mission {
    int event;
    std::vector<Content> rewards;
    popup::Button claim;
};
std::vector<Mission> missions;

popup::Panel panel{"Mission", gShowMission};
popup::ScrollView list{{400, 250, 1470, 700}};

bool locked(int tab) { return tab > 0 && gUserEventLevel == 0; }

void drawMission(Mission& mission, int top) {
    const int event = mission.event, target = gEVT_AccValue[event];
    const float y = float(top);
    const bool claimed = gEVT_Finish[event] == Claimed;
    Draw2F::DrawTex1(Texmission_frame, 0, y);
    const std::string progress = CStr(claimed ? target : gUserEvent[event]), ofTarget = "/ " + CStr(target);
    Draw2F::drawFitted(progress, 14, y + 52, 76, 50, {1.2f}, gDefaultBlack, Draw2F::MiddleRight, 2);
    Draw2F::drawFitted(ofTarget, 94, y + 72, 78, 50, {0.9f}, gDefaultBlack, Draw2F::MiddleLeft);
    Draw2F::DrawText1(TxtF::Event_Desc[gEVT_EventNo[event]], 184, y, 490, 176, {0.9f}, gDefaultBlack, Draw2F::MiddleLeft,
                      true);
    drawContents(mission.rewards, 700, top + 32, 360);
    if (locked(selected)) {
        Draw2F::DrawTex1(Texicon_lock, 1180, y + 28);
    } else if (gEVT_Finish[event] == Claimable) {
        mission.claim.draw(1110, top + 42, Texbtn_blue1);
        ButtonF::drawCaption(TxtF::News_EventsGiftGet, 1110, y + 42, 310, 86);
    } else if (claimed) {
        Draw2F::DrawText1(TxtF::News_EventsGiftGot, 1110, y + 42, 310, 86, {1.1f}, {0.5f, 0.5f, 0.5f, 1}, Draw2F::Middle);
    }
}

void drawMissions() {
    for (int tab = 0; tab < 3; ++tab) {
        const bool open = tab == selected;
        const int left = 650 + 288 * tab;
        tabs[tab].button.draw(left, 150, open ? Texbase_tab_topMenu_active : Texbase_tab_topMenu_idle);
        Draw2F::drawFitted(tabs[tab].caption, float(left), 150, 288, 60, {1}, open ? gDefaultBlack : gDefaultWhite,
                           Draw2F::Middle, 18);
    }
    const auto shown = [](const Mission& mission) { return gEVT_Type[mission.event] == tabs[selected].type; };
    const int count = int(std::ranges::count_if(missions, shown));
    if (count == 0) popup::drawInstead(TxtF::getMsg(missions.empty() ? "List_NotLoaded" : "Mission_None"), list.area);
    list.begin(count * rowStep);
    int top = 0;
    for (Mission& mission : missions) {
        if (!shown(mission)) continue;
        if (list.shows(top, rowStep)) drawMission(mission, top);
        top += rowStep;
    }
    list.end();
}

void release() {
    for (int tab = 0; tab < 3; ++tab) {
        if (!tabs[tab].button.tapped(SoundF::AudClose)) continue;
        if (locked(tab)) MsgBoxF::Start_SmallMsgBox(TxtF::getMsg("Mission_FinishNewUser"));
        selected = tab;
        list.position = {};
        return;
    }
    for (const Mission& mission : missions) {
        if (!mission.claim.tapped(SoundF::AudClick)) continue;
        gSelectEventNo = mission.event;
        return NetProcessF::raise("U13");
    }
}

}  // namespace

void SortMissionhList() {
    List<std::string> keys;
    for (const std::string& key : gEVT_SortStr) keys.push_back(key);
    missions.clear();
    for (const int event : SortArray_String(keys, 1)) {
        if (event < 1 || gEVT_No[event] == 0) continue;
        const auto contents =
            contentsOf({{creditsItem, gEVT_Credits[event]}, {coinItem, gEVT_Coin[event]}}, gEVT_ItemStr[event]);
        missions.push_back({event, contents, {}});
    }
}

void Start_Mission() {
    selected = gUserEventLevel == 0 ? 0 : 1;
    list.position = {};
    panel.open();
}

void Draw_Mission(float) {
    if (!gShowMission) return;
    if (panel.begin(Texbase_mission, 60, 100, 1780, 154)) drawMissions();
    if (panel.takesTouch()) release();
}

}  // namespace MissionF
