// The ways into what no control of the game opens yet, by name: for scripted play ("open NAME [VALUE]...") and tests.
// A way does what a control would do when it is tapped; what no control sets are its values. The rest is played by taps.
#pragma once
#include "harness/harness.h"
#include "hub/requests.h"
#include "screen/panels.h"
#include "state/records.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace ways {

// What stands behind the name, "" or 0 where it ends sooner.
struct Values {
    std::vector<std::string> list;
    std::string text(std::size_t at) const { return at < list.size() ? list[at] : ""; }
    std::int64_t number(std::size_t at) const { return PubF::toInt64(text(at)); }
};

struct WayIn {
    std::string_view name;
    void (*open)(const Values&);
};

inline constexpr WayIn all[] = {
    // Care of the selected Lumar
    {"H06", [](const Values& v) { MainScrF::gHorseComment = v.text(0); MainScrF::PrepareHorseComment(); }},
    {"H09", [](const Values& v) { MainScrF::gSelectHorseSkill = int(v.number(0)); MainScrF::PrepareSkillUpgrade(0); }},

    // Breeding

    // Ranch, legends, tips

    // Friends, syndicates, chat

    // Special races and rankings
};

enum class Answer { Opened, Busy, Unknown };

// Like a tap on a control: only while nothing is busy.
inline Answer open(harness::Player& player, std::string_view name, std::vector<std::string> values = {}) {
    const auto way = std::ranges::find(all, name, &WayIn::name);
    if (way == std::end(all)) return Answer::Unknown;
    if (PubF::busy()) return Answer::Busy;
    way->open({std::move(values)});
    player.frames(3);
    return Answer::Opened;
}

}  // namespace ways
