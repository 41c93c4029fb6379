// The race's clock, time limits and running orders.
#include "simulation/rules.h"

#include "state/records.h"

#include <algorithm>

using namespace RunV;

namespace RunF {

// Gives a race its time by distance, runs its clocks, writes times as text, ranks the runners and
// eases values towards a target. Times are in milliseconds and runs in centimetres, so the
// distance in metres is multiplied by 100 before the two are compared. The clocks and the running
// order both read gRacRunHor, where runners are numbered from 1.
std::int64_t getRacLastTime(float distance) {
    struct Row {
        int distance, seconds;   // for races up to that distance
    };
    constexpr Row rows[] = {{1000, 62},  {1100, 70},  {1200, 75},  {1300, 82},  {1400, 88},  {1500, 93},
                            {1600, 105}, {1650, 110}, {1700, 115}, {1800, 118}, {1900, 129}, {2000, 135},
                            {2100, 143}, {2200, 150}, {2410, 165}, {2500, 175}, {2600, 185}};
    for (const Row& row : rows) {
        // The first row that is long enough counts, so the rows must stay in rising order: 1601 m
        // takes the row of 1650 and gives 110000.
        if (distance <= float(row.distance)) return row.seconds * 1000;
    }
    return 230000;
}

std::string DispRacTime(std::int64_t time, int digits) {
    if (time < 1) return "";
    const std::int64_t minutes = time / 60000, seconds = time / 1000 % 60;
    // The fraction is cut, not rounded: 83456 with 2 digits gives 1:23.45.
    const std::string fraction = PubF::leadingZeros(time % 1000, 3).substr(0, std::size_t(std::clamp(digits, 0, 3)));
    const std::string whole = minutes == 0 ? std::to_string(seconds)
                                           : std::to_string(minutes) + ":" + PubF::leadingZeros(seconds, 2);
    return whole + "." + fraction;
}

void CalRacTime(int h) {
    const std::int64_t line = std::int64_t(gRacDistance * 100);
    if (h == 0) {
        float leader = 0;
        for (int i = 1; i <= gNoofRacingHorse; ++i) leader = std::max(leader, gRacRunHor[i]);
        // The race's clock runs until the leader is past the line. Fractions of a centimetre
        // beyond it still count as on it.
        if (std::int64_t(leader) <= line) gRacTotalTime += gRacTimeFlag;
    } else if (h == gRacUserControlHorse && std::int64_t(gRacRunHor[h]) <= line) {
        gRacRunUserTime += gRacTimeFlag;
    }
}

void SortHorse() {
    // The field hardly changes from step to step, so the order before is nearly right. Level runners stand by number.
    const auto sort = [](PerRunner<int>& order, const PerRunner<float>& value) {
        // A 0 in the last place means that no order has been filled in for this field, so it
        // starts by number.
        if (order[gNoofRacingHorse] == 0) {
            for (int i = 1; i <= gNoofRacingHorse; ++i) order[i] = i;
        }
        for (int i = 2; i <= gNoofRacingHorse; ++i) {
            const int h = order[i];
            int at = i;
            for (; at > 1; --at) {
                const int before = order[at - 1];
                if (value[before] > value[h] || (value[before] == value[h] && before < h)) break;
                order[at] = before;
            }
            order[at] = h;
        }
    };
    sort(gRacRunSortHor, gRacRunHor);
    sort(gRacRunSortVer, gRacRunVer);
}

float CalNewCur(float target, float current, float rate, float seconds, float elapsed) {
    if (seconds == 0) return target;
    // If the rate is the whole way to go, the target is reached after 3 * seconds: with rate 90
    // and 1 second, 1000 ms move it by 30.
    const float step = rate * elapsed * 0.001f / (3 * seconds);
    return target < current ? std::max(current - step, target) : std::min(current + step, target);
}

}  // namespace RunF
