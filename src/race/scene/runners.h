// The runners' models: their outfits, their places, how they run and where they look.
#pragma once
#include "engine/scene.h"
#include "simulation/state.h"

namespace MainF {

struct Runners {
    RunV::PerRunner<engine::Object> gRunHorse;              // the body, which is posed and has the body's animator
    RunV::PerRunner<engine::Object> gRunGirlHeadAnimator;   // the head that shows

    void find();                        // hides those that the scene holds beyond the race's runners
    // Dresses the next runner and puts her into her ready pose; false when all are done. What has to be composed takes
    // some milliseconds, one picture a call.
    bool Prepare_GirlObject();
    void place(bool atOnce);            // after a race step: the places to move to, or to jump to
    void move(float share);             // the share of the time between two steps that has passed
    void GirlEyeMove();
    void hide();

    // How far a runner has run as it is shown, in centimetres.
    float shownHor(int runner) const;

private:
    struct Way {
        engine::Vec3 from, to, shown;
        engine::Vec3 turnFrom, turnTo;      // degrees
        float horFrom = 0, horTo = 0;
    };
    void stride(int runner, float metres);
    RunV::PerRunner<Way> ways;
    RunV::PerRunner<float> gRunGirlEyeWaitInterval;
    int dressed = 0;
    float share = 1;
};

}  // namespace MainF
