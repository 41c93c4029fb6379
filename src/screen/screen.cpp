// The common part of every screen.
#include "screen/screen.h"

#include "engine/input.h"
#include "gui/colors.h"
#include "screen/dialogs.h"
#include "screen/scenes.h"
#include "screen/widgets/topbar.h"
#include "state/frame.h"
#include "store/store.h"

namespace {

// The account lives on this device alone until its player has set a password.
void warnWhenNothingIsKept() {
    if (!SaveDataF::gWarnWhenFailing || !SaveDataF::failing()) return;
    SaveDataF::gWarnWhenFailing = false;
    MsgBoxF::notice("Sys_CannotSave");
}

}  // namespace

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
    tutorial::step();
    if (PubF::gSystemProcessing) return;
    warnWhenNothingIsKept();
    whenIdle();
    if (PubF::busy()) return;
    popup::press(0, own);
    if (popup::mayRelease(0, own, false)) {
        PubF::TopBarMouseUp();
        MouseUp();
    }
    if (hasBackKey && tutorial::letsBackKey() && engine::input::escapePressed()) {
        SoundF::playEffect(SoundF::AudClose);
        tutorial::tapped(tutorial::Control::Back);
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
