// The hub itself, sub-screen 0: the ways to everything else, and a Lumar who answers.
#pragma once

namespace MainScrF {

void loadHome();       // the scene's start: its pictures
void drawHome();
void releaseHome();
void changeBanner();   // each frame in which the hub is on show

inline bool gShowOtherFunc = false;   // the bar with mail, profile and settings is open

}  // namespace MainScrF
