// The strategy panel over the race card: how the player's runner is to run, for some action points.
#include "race/panels.h"

#include "gui/caption.h"
#include "gui/draw.h"
#include "gui/label.h"
#include "gui/textures.h"
#include "net/process.h"
#include "race/parts.h"
#include "race/race_card.h"
#include "screen/popup.h"
#include "simulation/card.h"
#include "state/frame.h"
#include "state/prices.h"
#include "state/records.h"
#include "text/txtf.h"

#include <array>
#include <span>

using namespace PubF;
using namespace RaceF;
using Draw2F::DrawTex1, Draw2F::DrawText1;

namespace RaceCardF {
namespace {

popup::Panel panel{"Strategy", gRaceCardScreen};
bool changed = false;                            // since it opened or was reset
std::array<int, 5> methods;                      // runners of the card by running method

// A thing to tell her: one of some buttons, each with its label, or none.
struct Choice {
    std::string_view icon;
    int left;
    const std::string& label;
    popup::Button button = {};
    engine::Texture on = {}, off = {};
};
struct Instruction {
    int& value;
    const std::string& title;
    int titleLeft, titleTop, top, labelTop;
    std::span<Choice> choices;
};
Choice running[] = {{"path", 270, TxtF::HorseDetail_Skill5}, {"path", 420, TxtF::HorseDetail_Skill6},
                    {"path", 570, TxtF::HorseDetail_Skill7}, {"path", 720, TxtF::HorseDetail_Skill8}};
Choice afterStart[] = {{"MiddleFront", 1050, TxtF::Strategy_F100_1}, {"Middleback", 1350, TxtF::Strategy_F100_2}};
Choice finalPart[] = {{"800mgo", 215, TxtF::Strategy_L800_1}, {"back", 530, TxtF::Strategy_L800_2}};
Choice straight[] = {{"inside", 1050, TxtF::Strategy_Pos_1},
                     {"between", 1266, TxtF::Strategy_Pos_2},
                     {"outside", 1482, TxtF::Strategy_Pos_3}};
Instruction instructions[] = {
    {gStrategy_RM, TxtF::Strategy_ChangeRM_Title, 270, 240, 310, 430, running},
    {gStrategy_F100, TxtF::Strategy_F100_Title, 1065, 205, 265, 420, afterStart},
    {gStrategy_L800, TxtF::Strategy_L800_Title, 270, 555, 615, 770, finalPart},
    {gStrategy_Pos, TxtF::Strategy_Pos_Title, 1065, 530, 590, 745, straight},
};
popup::Button reset, confirm;
engine::Texture map;

int methodOf(int r) { return toInt(gRAC_HOR_RunningMethod[r].substr(0, 1)); }

void readStored() {
    const int r = RunV::gRacUserControlHorse;
    gStrategy_RM = gRAC_HOR_ChangeRunningMethod[r];
    gStrategy_F100 = gRAC_HOR_F100[r];
    gStrategy_L800 = gRAC_HOR_L800[r];
    gStrategy_Pos = gRAC_HOR_Pos[r];
    changed = false;
}

void loadPictures() {
    LoadTextureFromRes(map, "RaceCard/icon_strategymap");
    for (Instruction& instruction : instructions) {
        for (Choice& choice : instruction.choices) {
            const bool path = choice.icon == "path";
            const std::string icon = "RaceCard/icon_" + std::string(choice.icon);
            LoadTextureFromRes(choice.on, icon + (path ? "_yellow" : "_on"));
            LoadTextureFromRes(choice.off, icon + (path ? "_black" : "_off"));
        }
    }
}

void drawInstruction(Instruction& instruction) {
    const bool runningMethod = &instruction.value == &gStrategy_RM;
    Draw2F::drawFitted(instruction.title, float(instruction.titleLeft), float(instruction.titleTop), 560, 50, {1.1f},
                       gDefaultBlack, Draw2F::MiddleLeft);
    int number = 0;
    for (Choice& choice : instruction.choices) {
        ++number;
        const bool chosen = instruction.value == number, own = runningMethod && number == gStrategy_OldRM;
        choice.button.draw(choice.left, instruction.top, chosen || own ? choice.on : choice.off,
                           runningMethod && chosen && !own ? ButtonF::Pulsing : ButtonF::Plain);
        const int width = choice.on.width() + (runningMethod ? 30 : 40),
                  left = choice.left + (choice.on.width() - width) / 2;
        Draw2F::drawFitted(choice.label, float(left), float(instruction.labelTop), float(width), 46, {0.9f}, gDefaultBlack,
                           Draw2F::Middle);
        if (!runningMethod) continue;
        DrawText1("(" + CStr(methods[std::size_t(number)]) + ")", float(left), 476, float(width), 46, {0.9f},
                  gDefaultBlack, Draw2F::Middle);
    }
}

void drawContent() {
    constexpr Color grey{0.5f, 0.5f, 0.5f, 1};
    DrawTex1(map, 860, 250);
    for (Instruction& instruction : instructions) drawInstruction(instruction);
    reset.draw(1070, 860, Texbtn_red);
    ButtonF::drawCaption(TxtF::Strategy_Reset, 1070, 860, 312, 102);
    if (changed) confirm.draw(1410, 860, Texbtn_yellow2);
    else ButtonF::ButtonDown1(1410, 860, Texbtn_yellow2, {}, false, ButtonF::Dimmed);
    DrawTex1(Texicon_ep, 1450, 862);
    DrawText1(CStr(gJockeyGuideAP), 1560, 860, 120, 100, {1.2f}, changed ? gDefaultWhite : grey, Draw2F::MiddleLeft);
}

void send() {
    if (gRaceCardRaceType == 1) NetProcessF::raise("R05");
    else if (gRaceCardRaceType == 2) NetProcessF::raise("R05S");
    else closeStrategy();
}

void release() {
    if (confirm.tapped(SoundF::AudSelect)) send();
    if (reset.tapped(SoundF::AudSelect)) readStored();
    for (Instruction& instruction : instructions) {
        int number = 0;
        for (Choice& choice : instruction.choices) {
            ++number;
            if (!choice.button.tapped(SoundF::AudClick)) continue;
            instruction.value = instruction.value == number ? 0 : number;
            changed = true;
            return;
        }
    }
}

}  // namespace

void Start_Strategy() {
    loadPictures();
    methods = {};
    for (int r = 1; r <= RunV::gNoofRacingHorse; ++r) {
        const int method = methodOf(r);
        if (method >= 1 && method <= 4) ++methods[std::size_t(method)];
    }
    gStrategy_OldRM = methodOf(RunV::gRacUserControlHorse);
    readStored();
    panel.open();
}

void closeStrategy() { panel.close(); }

void Draw_Strategy(float) {
    if (!gRaceCardScreen) return;
    if (panel.beginLarge()) drawContent();
    if (panel.takesTouch()) release();
}

}  // namespace RaceCardF
