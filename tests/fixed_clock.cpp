// Every test begins at the same moment, so that none depends on the hour: the client's clock and the local server's stand
// there at its start. GALVORY_TESTS_START=HOUR:MINUTE names another one.
#include "engine/clock.h"

#include <cstdio>
#include <cstdlib>

[[maybe_unused]] static const bool started = [] {
    engine::clock::Date start{2026, 6, 10, 9, 20, 0};
    if (const char* time = std::getenv("GALVORY_TESTS_START")) std::sscanf(time, "%d:%d", &start.hour, &start.minute);
    engine::clock::startDeviceAt(start);
    return true;
}();
