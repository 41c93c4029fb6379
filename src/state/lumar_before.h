// What a Lumar could do before her latest race or advancement. The replies keep it before they renew her row of the
// roster; the detail popup shows the difference.
#pragma once
#include "state/roster.h"

#include <cstdint>
#include <string>

namespace MainScrF {

// type, column of the roster without its "gHOR"
#define LUMAR_BEFORE_COLUMNS(X)                                                                                        \
    X(std::int64_t, ID)                                                                                                \
    X(int, SpeedPer) X(int, Power) X(int, Starting) X(int, Heart) X(int, TurnRound) X(int, MaxSpeedPer)                \
    X(int, MaxPower) X(int, MaxStarting) X(int, MaxHeart) X(int, MaxTurnRound) X(int, MaxValue) X(int, Green)          \
    X(int, Dirt) X(std::int64_t, Level) X(int, Distance1) X(int, Distance2) X(int, Distance3) X(int, Distance4)        \
    X(int, Fit) X(std::string, RunningMethod) X(int, Skill1) X(int, Skill2) X(int, Skill3) X(int, Skill4)              \
    X(int, Skill5) X(int, Skill6) X(int, Skill7) X(int, Skill8) X(int, StoryMode) X(std::string, StoryRaceList)        \
    X(std::string, StoryResult) X(int, TrainTime2)
#define X(type, name) inline type gOld_HOR##name{};
LUMAR_BEFORE_COLUMNS(X)
#undef X

inline void rememberLumar(int row) {
#define X(type, name) gOld_HOR##name = PubF::gHOR##name[row];
    LUMAR_BEFORE_COLUMNS(X)
#undef X
}

}  // namespace MainScrF
