// The 3D model on the race card: the runner looked at, in her outfit, who warms up and then runs on the spot.
#pragma once
#include "engine/scene.h"

namespace RaceCardF {

class RunnerModel {
public:
    void find();                      // the scene's start
    void show(int runner);            // dresses her
    void step(float elapsed);         // once a frame
    void turn(float drag);            // design units that the finger has moved to the left
    void hide();

private:
    void run();

    engine::Object head, camera;
    float waited = 0;                 // ms of warming up; -1: she runs
};

}  // namespace RaceCardF
