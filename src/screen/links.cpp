// Ways out of the game.
#include "screen/links.h"

#include "engine/clock.h"
#include "engine/device.h"

#include <string>

void EtceteraF::ShowWeb(std::string_view address) { engine::device::openLink(address); }

void FacebookF::OpenFacebook(std::string_view address, std::string_view page) {
    const double asked = engine::clock::realTime();
    engine::device::openLink("fb://page/" + std::string(page));
    if (engine::clock::realTime() - asked <= 1) EtceteraF::ShowWeb(address);
}
