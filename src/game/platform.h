// The device's options and its language.
#pragma once

namespace PubF {

void PlatformSetup();        // the title screen's start: the options and the text skins
int getSystemLanguage();     // the game's language that fits the device's best; Spanish only by choice

}  // namespace PubF
