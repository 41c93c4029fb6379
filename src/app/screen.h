// What every screen's behaviour has in common: the order of its GUI pass. A screen overrides only what differs.
#pragma once
#include "app/panels.h"
#include "app/sound.h"
#include "engine/app.h"
#include "net/process.h"
#include "state/frame.h"
#include "store/store.h"

struct Screen : engine::Behaviour {
    float quietTime = 1000;                     // idle ms before a pending save; 0: not on this screen

    virtual engine::AudioClip music() { return {}; }
    virtual void draw() {}
    virtual void CheckMsgBoxResult() {}         // answers of the questions this screen has asked
    virtual void MouseDown() {}                 // only while nothing is busy, in this order
    virtual void MouseMove() {}
    virtual void MouseUp() {}

    void gui() final {
        PubF::CheckSystemProcess();
        draw();
        PubF::Draw_PublicBox(PubF::gDefaultColor, quietTime);
        if (NetProcessF::gConnectRetry) {
            NetProcessF::ConnectionRetry();
        } else {
            CheckMsgBoxResult();
        }
        if (PubF::gSystemProcessing) return;
        MouseDown();
        MouseMove();
        MouseUp();
    }
    void update() override {
        if (const engine::AudioClip clip = music()) SoundF::SoundBGPlay(clip);
    }
    void paused(bool now) override {
        if (now) quitting();
    }
    // Whatever is pending reaches the disk from every screen.
    void quitting() override {
        if (SaveDataF::gNeedSaveData) SaveDataF::saveNow();
    }
};
