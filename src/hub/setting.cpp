// The settings panel.
#include "hub/setting.h"

#include "gui/textures.h"
#include "screen/dialogs.h"
#include "screen/popup.h"
#include "screen/scenes.h"
#include "screen/sound.h"
#include "store/store.h"
#include "text/txtf.h"

#include <array>

namespace SettingF {
namespace {

popup::Panel panel{"Setting", gShowSetting};
popup::Button reset;

// On and off, of which the one in force is lit.
struct Switch {
    int& value;
    int left;
    popup::Button on, off;

    void draw() {
        on.draw(left, 478, value == 1 ? PubF::Texbtn_on_active : PubF::Texbtn_on_passive);
        off.draw(left + 127, 478, value == 1 ? PubF::Texbtn_off_passive : PubF::Texbtn_off_active);
    }
    void release() {
        if (!(value == 1 ? off : on).clicked()) return;
        value = value == 1 ? 0 : 1;
        SoundF::playEffect(SoundF::AudClick);                    // so that it tells what is in force from now on
        SaveDataF::SaveSetting();
        SaveDataF::gNeedSaveData = true;
    }
};
std::array<Switch, 2> switches{{{SoundF::gBGMusic, 578, {}, {}}, {SoundF::gSoundOpen, 1069, {}, {}}}};

// Nothing is deleted before the player has said yes twice.
void askToReset() {
    MsgBoxF::ask(TxtF::getMsg("Setting_Reset"), [] {
        MsgBoxF::ask(TxtF::getMsg("Setting_ConfirmReset"), [] {
            SaveDataF::DeleteAll();
            LoadingBoxF::BackScene(0);
        });
    });
}

}  // namespace

void Start_Setting() { panel.open(); }

void Draw_Setting(float) {
    if (!gShowSetting) return;
    if (panel.begin(PubF::Texpopup_bank, 340, 201, 1466, 254)) {
        Draw2F::DrawTex1(PubF::Texbase_bgm, 569, 411);
        Draw2F::DrawTex1(PubF::Texbar_sfx, 1063, 411);
        for (Switch& row : switches) row.draw();
        reset.draw(789, 637, PubF::Texbtn_reset);
    }
    if (!panel.takesTouch()) return;
    if (reset.tapped(SoundF::AudSelect)) askToReset();
    for (Switch& row : switches) row.release();
}

}  // namespace SettingF
