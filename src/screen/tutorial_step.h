// What the tutorial's steps are made of. The steps themselves are the game's (game/tutorial_steps.cpp): they lead through
// all its screens.
#pragma once
#include "screen/tutorial.h"

#include <span>
#include <string_view>

namespace tutorial {

// Where a step belongs: a scene, and what is open there. Scenes without any step have no gate: the title, the intro and
// the race.
struct Place {
    std::string_view scene;
    bool (*isOpen)() = nullptr;
};

enum Speaker { Player = 0, Guide = -1, Lumar = 2 };

struct Point {
    float left = 0, top = 0;
};

constexpr int over = -1;               // as a next step: the tutorial ends

struct Step {
    int number;
    const Place& place;
    // A dialogue opens, once the countdown is over where there is one.
    std::string_view text = {};
    Speaker speaker = Player;
    int during = 0;                    // the step while it is open
    // Or the step waits for a control, or goes on at once.
    Control control = Control::None;
    bool untilDone = false;            // the tap isn't enough
    int next = 0;                      // 0: something else moves the step on
    Point hand = {};                   // points at the control
    void (*act)() = nullptr;           // before the dialogue; at the other steps each pass
    float countdown = 0;               // ms, for the next step that has one
    Topic topic = Topic::None;
};
extern const std::span<const Step> steps;

}  // namespace tutorial
