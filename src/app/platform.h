// The device's options and its language.
#pragma once

namespace PubF {

void PlatformSetup();        // the title screen's start: options, text skins; a language where none was chosen
int getSystemLanguage();     // the game's language that fits the device's best; Spanish only by choice

}  // namespace PubF
