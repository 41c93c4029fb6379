// The device's options and its language.
#include "game/platform.h"

#include "engine/device.h"
#include "gui/label.h"
#include "state/account.h"

namespace PubF {

void PlatformSetup() {
    namespace device = engine::device;
    device::setSleepTimeout(0);
    device::setMultiTouch(false);
    device::setRunInBackground(false);
    device::setQuality(3);
    gDeviceType = 2;
    gDevice = "Android";
    gDeviceLang = device::languageName();
    for (const int language : {1, 2, 3, 4, 5}) {
        MainSkin[std::size_t(language)] = engine::gui::loadSkin(language == 2 || language == 5 ? "EngSkin" : "ChiSkin");
    }
}

int getSystemLanguage() {
    using enum engine::device::Language;
    switch (engine::device::language()) {
    case ChineseTraditional: return 1;
    case ChineseSimplified:
    case Chinese: return 3;
    case Japanese: return 4;
    default: return 2;
    }
}

}  // namespace PubF
