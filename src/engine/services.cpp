// Stand-ins for the outside services of a phone: adverts, social login, analytics.
#include "engine/device.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/gui.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/settings.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine::services {
namespace {

Outcomes chosen;
std::string link;
std::function<void(bool)> adClosed;
std::function<void()> adFailed;
bool adLoaded = false, adShown = false, adTouched = false;
float adTime = 0;                        // seconds on the screen
constexpr float adLength = 5, adBreak = 1.5f;    // an outcome that isn't to watch it all comes after the second
std::vector<std::function<void()>> due;

Advert advert() {
    if (chosen.advert) return *chosen.advert;
    const std::string wanted = setting("advert", "watched");
    return wanted == "closed" ? Advert::ClosedEarly : wanted == "fails" ? Advert::Fails : wanted == "none" ? Advert::None : Advert::Watched;
}

// The cross in the upper right corner.
Rect adCross() {
    const float size = float(screenHeight()) / 12;
    return {float(screenWidth()) - 1.5f * size, 0.5f * size, size, size};
}

void endAdvert(bool watched, bool failed = false) {
    adShown = false;
    if (failed && adFailed) adFailed();
    if (!failed && adClosed) adClosed(watched);
}

void stepAdvert() {
    if (!adShown) return;
    adTime += clock::frameTime();
    const bool touched = input::touchDown() && adCross().contains(input::touchPosition());
    const bool tapped = std::exchange(adTouched, touched) && !input::touchDown();
    if (tapped || input::escapePressed()) return endAdvert(false);
    if (adTime >= adLength) return endAdvert(true);
    if (adTime < adBreak) return;
    if (advert() == Advert::ClosedEarly) endAdvert(false);
    else if (advert() == Advert::Fails) endAdvert(false, true);
}

}  // namespace

void adsInit(std::string_view, std::function<void(bool rewarded)> closed, std::function<void()> failed) {
    adClosed = std::move(closed);
    adFailed = std::move(failed);
}

void adsLoad(std::string_view) {
    due.emplace_back([] { adLoaded = advert() != Advert::None; });
}

bool adsReady() { return adLoaded; }

// A desktop has no adverts: a title card stands in, which ends after some seconds or with a tap on its cross.
void adsShow() {
    if (!adLoaded) return;
    adLoaded = adTouched = false;
    adShown = true;
    adTime = 0;
}

void drawAdvert() {
    if (!adShown) return;
    const float width = float(screenWidth()), height = float(screenHeight());
    gui::setScale({1, 1});
    gui::setColor({0, 0, 0, 1});
    gui::drawTexture({0, 0, width, height}, loadTexture("Advert/bar"));
    gui::setColor({1, 1, 1, 1});
    const float shown = std::min(width, height * 16 / 9);
    gui::drawTexture({(width - shown) / 2, (height - shown * 9 / 16) / 2, shown, shown * 9 / 16}, loadTexture("Advert/card"));
    gui::drawTexture({0, height - 12, width * std::min(adTime / adLength, 1.0f), 12}, loadTexture("Advert/bar"));
    gui::drawTexture(adCross(), loadTexture("Advert/close"));
}

void socialInit(std::function<void(bool)>) {}
void socialActivate() {}
void socialLogin(std::function<void(std::string_view)> done) {
    due.emplace_back([done = std::move(done)] { done(chosen.socialUser); });
}

void analyticsEvent(std::string_view name) { log("event", name); }

Outcomes& outcomes() { return chosen; }
std::string_view lastLink() { return link; }
void noteLink(std::string_view url) { link = url; }
void step() {
    stepAdvert();
    for (const auto& answer : std::exchange(due, {})) answer();
}

}  // namespace engine::services
