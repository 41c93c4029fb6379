// The trainer tips' panel.
#include "ranch/tips.h"

#include "gui/textures.h"
#include "screen/popup.h"
#include "state/language.h"

#include <string>
#include <string_view>

using namespace PubF;

namespace TrainerTipF {
namespace {

popup::Panel panel{"TrainerTip", gShowTrainerTip};

// A button lights up while its setting has its value. A second tap takes that back, but for the ground: there is always one.
struct Choice {
    std::string_view name;                     // in its pictures' paths
    int left, top;
    int& setting;
    int value;
    Texture on = {}, off = {};
    popup::Button button = {};
};
Choice choices[] = {
    {"green", 483, 390, gSelectGreenDirt, 1}, {"dirt", 807, 390, gSelectGreenDirt, 2},
    {"right", 483, 610, gSelectLeftRight, 1}, {"left", 807, 610, gSelectLeftRight, 2},
    {"slope", 1131, 390, gSelectSlope, 1},    {"rain", 1131, 610, gSelectRain, 1},
};

void release() {
    for (Choice& choice : choices) {
        if (!choice.button.tapped(SoundF::AudClose)) continue;
        const bool takesBack = choice.setting == choice.value && &choice.setting != &gSelectGreenDirt;
        choice.setting = takesBack ? 0 : choice.value;
    }
}

}  // namespace

void Start_TrainerTip(int raceInfo) {
    gTranerTipRaceInfo = raceInfo != 0;
    for (Choice& choice : choices) {
        const std::string path = "TrainerTip/btn_" + std::string(choice.name);
        choice.on = ownPicture(path + "_on" + gLangStr);
        choice.off = ownPicture(path + "_off" + gLangStr);
    }
    panel.open();
}

void Draw_TrainerTip(float) {
    if (!gShowTrainerTip) return;
    if (panel.begin(Texpopup_bank, 340, 201, 1466, 254)) {
        for (Choice& choice : choices) {
            choice.button.draw(choice.left, choice.top, choice.setting == choice.value ? choice.on : choice.off);
        }
    }
    if (panel.takesTouch()) release();
}

}  // namespace TrainerTipF
