// The common part of every screen.
#include "app/screen.h"

#include "app/scenes.h"
#include "engine/input.h"
#include "gui/widgets/topbar.h"
#include "state/frame.h"
#include "store/store.h"

void Screen::start() {
    SoundF::Prepare_AudioChannel(3);
    engine::input::reset();
    Init();
}

void Screen::gui() {
    PubF::CheckSystemProcess();
    draw();
    const std::size_t own = popup::partsDrawn();
    PubF::Draw_PublicBox(PubF::gDefaultColor, quietTime);
    if (PubF::gSystemProcessing) return;
    whenIdle();
    if (PubF::busy()) return;
    popup::press(0, own);
    PubF::TopBarMouseUp();
    MouseUp();
    if (hasBackKey && engine::input::escapePressed()) {
        SoundF::playEffect(SoundF::AudClose);
        Back_Process();
    }
}

void Screen::update() {
    if (const engine::AudioClip clip = music()) SoundF::SoundBGPlay(clip);
    eachFrame();
}

void Screen::Back_Process() { LoadingBoxF::BackScene(1); }

void Screen::paused(bool now) {
    if (now) quitting();
}
void Screen::quitting() {
    if (SaveDataF::gNeedSaveData) SaveDataF::saveNow();
}
