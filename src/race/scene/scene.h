// The race on the screen: the behaviour of every racecourse scene. To show the race of the race card:
//
//     MainF::StartSinglePlayRun(...);                                   // simulation/race.h: copies the card
//     RacecourceF::LoadRacecourseScene(RaceCardF::gCur_RaceLand);
//
// It runs from the gate to the replay of the last 200 m and then opens "RaceResult". The same card shows the same race.
#pragma once
#include "engine/app.h"

#include <memory>

namespace RacecourceF {
void LoadRacecourseScene(int course);          // nothing outside 1 to 17
bool isRacecourse(std::string_view scene);     // is it the scene of one of them?
}

namespace MainF {
std::unique_ptr<engine::Behaviour> makeScene();
}
