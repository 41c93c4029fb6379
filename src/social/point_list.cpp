// The point list.
#include "social/point_list.h"

#include "gui/label.h"
#include "gui/textures.h"
#include "screen/popup.h"
#include "state/language.h"
#include "text/txtf.h"

#include <iterator>
#include <string>
#include <string_view>

using namespace PubF;

namespace PointListF {
namespace {

popup::Panel panel{"PointList", gShowPointList};

struct ListKind {
    std::string_view name;                     // in its pictures' paths
    Texture on = {}, off = {};
    popup::Button button = {};
};
ListKind lists[] = {{"user"}, {"horse"}, {"group"}};

struct RaceKind {
    const std::string& caption;
    popup::Button button = {};
};
RaceKind races[] = {{TxtF::PointList_MachineRace}, {TxtF::PointList_LocalRace}, {TxtF::PointList_INTRace}};

Texture raceOn, raceOff;

constexpr int left = 483, step = 324;

void draw() {
    Draw2F::drawFitted(TxtF::Chat_PointList, 450, 245, 960, 60, {1.2f}, gDefaultBlack, Draw2F::Middle, 60);
    for (int i = 0; i < int(std::size(lists)); ++i) {
        lists[i].button.draw(left + i * step, 400, i + 1 == gSelectPointList ? lists[i].on : lists[i].off);
    }
    for (int i = 0; i < int(std::size(races)); ++i) {
        const int x = left + i * step;
        races[i].button.draw(x, 630, i + 1 == gSelectRaceType ? raceOn : raceOff);
        Draw2F::drawFitted(races[i].caption, float(x), 630, 288, 72, {0.9f}, gDefaultBlack, Draw2F::Middle, 28);
    }
}

void release() {
    for (int i = 0; i < int(std::size(lists)); ++i) {
        if (lists[i].button.tapped(SoundF::AudClose)) gSelectPointList = i + 1;
    }
    for (int i = 0; i < int(std::size(races)); ++i) {
        if (races[i].button.tapped(SoundF::AudClose)) gSelectRaceType = i + 1;
    }
}

}  // namespace

void Start_PointList(int type) {
    gSelectPointList = type;
    for (ListKind& list : lists) {
        const std::string path = "PointList/btn_" + std::string(list.name);
        list.on = ownPicture(path + "_on" + gLangStr);
        list.off = ownPicture(path + "_off" + gLangStr);
    }
    raceOn = ownPicture("PointList/race_on");
    raceOff = ownPicture("PointList/race_off");
    panel.open();
}

void Draw_PointList(float) {
    if (!gShowPointList) return;
    if (panel.begin(Texpopup_bank, 340, 201, 1466, 254)) draw();
    if (panel.takesTouch()) release();
}

}  // namespace PointListF
