// The hub, "MainScr": the player's home, and the stable with its sub-screens for the selected Lumar.
#pragma once
#include "engine/app.h"
#include "hub/lumar_detail.h"

#include <memory>

namespace MainScrF {

std::unique_ptr<engine::Behaviour> makeScene();

inline int gMainScreen = 0;       // its sub-screen: 0 the hub itself, 1 training, 3 advancement, 4 records, 5 clothes
inline int gLastMainScreen = 0;   // the one from which the Lumar list was opened

// What a sub-screen of the stable adds to the frame that all share: background, top bar, back button, tabs and the taps on
// the Lumar switcher. It is shown only with a Lumar selected who can train.
struct SubScreen {
    int listDetail;               // what the switcher's list tells about each Lumar: HorseListF::Detail
    void (*load)();               // the scene's start: its pictures
    void (*draw)();
    void (*MouseUp)();            // taps that the frame has left
};
extern const SubScreen trainingScreen, advancementScreen, recordsScreen;
inline constexpr engine::Rect recordsSlide{0, 0, 5, 10};   // the draw channel of the records' entrance

}  // namespace MainScrF
