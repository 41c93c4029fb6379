// The hub, "MainScr": the player's home, and the stable with its sub-screens for the selected Lumar.
#pragma once
#include "engine/app.h"
#include "screen/popup.h"
#include "stable/lumar_detail.h"

#include <memory>

namespace MainScrF {

std::unique_ptr<engine::Behaviour> makeScene();

// What a sub-screen of the stable adds to the frame that all share: background, top bar, back button, tabs and the taps on
// the Lumar switcher. It is shown only with a Lumar selected who can train.
struct SubScreen {
    int listDetail;               // what the switcher's list tells about each Lumar: HorseListF::Detail
    void (*load)();               // the scene's start: its pictures
    void (*draw)();
    void (*MouseUp)();            // taps that the frame has left
};
extern const SubScreen trainingScreen, advancementScreen, recordsScreen;
inline popup::Slide recordsSlide{-1250, 0};

}  // namespace MainScrF
