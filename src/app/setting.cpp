// The settings panel.
#include "app/setting.h"

#include "app/dialogs.h"
#include "app/popup.h"
#include "app/scenes.h"
#include "app/sound.h"
#include "gui/textures.h"
#include "gui/touch.h"
#include "store/store.h"
#include "text/txtf.h"

#include <array>

namespace SettingF {
namespace {

int channel = -1;
popup::Button closing, reset;

// On and off, of which the one in force is lit.
struct Switch {
    int& value;
    int left;
    popup::Button on, off;

    void draw() {
        on.draw(left, 478, value == 1 ? PubF::Texbtn_on_active : PubF::Texbtn_on_passive);
        off.draw(left + 127, 478, value == 1 ? PubF::Texbtn_off_passive : PubF::Texbtn_off_active);
    }
    bool change() {
        if (!(value == 1 ? off : on).clicked()) return false;
        value = value == 1 ? 0 : 1;
        return true;
    }
};
std::array<Switch, 2> switches{{{SoundF::gBGMusic, 578, {}, {}}, {SoundF::gSoundOpen, 1069, {}, {}}}};

// Nothing is deleted before the player has said yes twice.
enum class Asked { Nothing, Reset, Again };
Asked asked = Asked::Nothing;

void ask(std::string_view key, Asked question) {
    MsgBoxF::Start_MsgBox(TxtF::getMsg(key), MsgBoxF::MsgBox::Question);
    asked = question;
}

void takeAnswer() {
    if (asked == Asked::Nothing || MsgBoxF::gMsgBoxResult == -1) return;
    const Asked question = asked;
    asked = Asked::Nothing;
    if (MsgBoxF::gMsgBoxResult != 1) return;
    if (question == Asked::Reset) return ask("Setting_ConfirmReset", Asked::Again);
    SaveDataF::DeleteAll();
    LoadingBoxF::BackScene(0);
}

void close() {
    gShowSetting = false;
    popup::playAgain(channel);
    LoadingBoxF::CloseShowBox("Setting");
}

void takeTouch() {
    Control2F::MousePos();
    closing.press();
    reset.press();
    for (Switch& row : switches) {
        row.on.press();
        row.off.press();
    }
    if (closing.clicked()) {
        close();
        SoundF::playEffect(SoundF::AudClose);
    } else if (reset.clicked()) {
        ask("Setting_Reset", Asked::Reset);
        SoundF::playEffect(SoundF::AudSelect);
    } else if (switches[0].change() || switches[1].change()) {
        SaveDataF::SaveSetting();
        SaveDataF::gNeedSaveData = true;
        SoundF::playEffect(SoundF::AudClick);
    }
}

}  // namespace

void Start_Setting() {
    gShowSetting = true;
    asked = Asked::Nothing;
    LoadingBoxF::PushShowBox("Setting");
}

void Draw_Setting(float) {
    if (!gShowSetting) return;
    Draw2F::Draw_Dark_BG();
    if (popup::growIn(PubF::Texpopup_bank, 340, 201, channel)) {
        popup::drawClose(closing, 1466, 254);
        Draw2F::DrawTex1(PubF::Texbase_bgm, 569, 411);
        Draw2F::DrawTex1(PubF::Texbar_sfx, 1063, 411);
        for (Switch& row : switches) row.draw();
        reset.draw(789, 637, PubF::Texbtn_reset);
    }
    takeAnswer();
    if (popup::hasTouch("Setting")) takeTouch();
}

}  // namespace SettingF
