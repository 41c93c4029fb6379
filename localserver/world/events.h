// The race events that run one edition after another: 2 and 3 for a week, 4 for a month, 5 for a day.
#pragma once
#include "world/timetable.h"

#include <cstdint>
#include <ctime>
#include <string>

namespace server {

inline constexpr int runningEvents[] = {2, 3, 4, 5};

struct Edition {
    int event;
    std::int64_t number;                      // counted from the first one on
    std::time_t from, to;
    Race first() const { return raceOf((from - firstBlock) / blockSeconds, 1); }
    Race end() const { return raceOf((to - firstBlock) / blockSeconds, 1); }
};
Edition edition(int event, std::int64_t number);
Edition editionAt(int event, std::time_t now);

struct Reward {
    int from, to;                             // ranks
    int credits, coin, item, quantity;        // item 0: none
};
const Reward* rewardOf(int event, int rank);  // none for a rank that wins nothing
std::string rewards(int event);               // what each rank gets: groups of seven fields with "/"

}  // namespace server
