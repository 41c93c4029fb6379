// What every screen's behaviour has in common: its start, and the order of its GUI pass. A screen says only what is
// special about it.
#pragma once
#include "engine/app.h"
#include "screen/panels.h"
#include "screen/popup.h"
#include "screen/sound.h"

struct Screen : engine::Behaviour {
    float quietTime = 1000;                     // idle ms before a pending save; 0: not on this screen
    bool hasBackKey = false;                    // the back key leaves it

    virtual void Init() {}                      // once, when the scene has been loaded
    virtual engine::AudioClip music() { return {}; }
    virtual void eachFrame() {}                 // outside the GUI pass, also while something covers the screen
    virtual void draw() {}
    virtual void whenIdle() {}                  // while nothing is busy, before the touch; what it opens takes that
    virtual void MouseUp() {}                   // the same, with the buttons ready to be asked
    virtual void Back_Process();                // goes back one screen

    void start() final;
    void gui() final;
    void update() final;
    void paused(bool now) final;                // whatever is pending reaches the disk from every screen
    void quitting() final;
};
