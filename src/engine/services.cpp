// Stand-ins for the outside services of a phone: adverts, social login, analytics.
#include "engine/device.h"

#include "engine/log.h"

#include <utility>
#include <vector>

namespace engine::services {
namespace {

Outcomes chosen;
std::string link;
std::function<void(bool)> adClosed;
std::function<void()> adFailed;
bool adLoaded = false;
std::vector<std::function<void()>> due;

}  // namespace

void adsInit(std::string_view, std::function<void(bool rewarded)> closed, std::function<void()> failed) {
    adClosed = std::move(closed);
    adFailed = std::move(failed);
}

void adsLoad(std::string_view) {
    due.emplace_back([] {
        adLoaded = chosen.adLoads;
        if (!adLoaded && adFailed) adFailed();
    });
}

bool adsReady() { return adLoaded; }

// A desktop shows no advert: it counts as watched, or given up.
void adsShow() {
    if (!adLoaded) return;
    adLoaded = false;
    due.emplace_back([] {
        if (adClosed) adClosed(chosen.adRewards);
    });
}

void socialInit(std::function<void(bool)>) {}
void socialActivate() {}
void socialLogin(std::function<void(std::string_view)> done) {
    due.emplace_back([done = std::move(done)] { done(chosen.socialUser); });
}

void analyticsUser(std::string_view) {}
void analyticsEvent(std::string_view name) { log("event", name); }

Outcomes& outcomes() { return chosen; }
std::string_view lastLink() { return link; }
void noteLink(std::string_view url) { link = url; }
void step() {
    for (const auto& answer : std::exchange(due, {})) answer();
}

}  // namespace engine::services
