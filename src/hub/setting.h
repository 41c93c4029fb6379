// The settings panel: music, sounds, and the reset of the account.
#pragma once

namespace SettingF {

inline bool gShowSetting = false;
void Start_Setting();
void Draw_Setting(float elapsed);       // the frame dispatcher's call, once per pass

}  // namespace SettingF
