// Every test begins at the same moment and with the same chance, whether it runs alone or after others: the client's clock
// and random numbers and, through the harness, those of its local server. GALVORY_TESTS_START=HOUR:MINUTE names another
// moment, GALVORY_TESTS_SEED=NUMBER other chances.
#include "engine/clock.h"
#ifdef WITH_SERVER
#include "world/chance.h"
#endif

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>

namespace {

// Which of all chances are played.
std::uint64_t chances() {
    const char* number = std::getenv("GALVORY_TESTS_SEED");
    return number ? std::strtoull(number, nullptr, 10) : 0;
}

// Each test has numbers of its own, so that nobody meets the Lumars of the test before.
std::uint64_t seedOf(const testing::TestInfo& test) {
    std::uint64_t seed = chances();
    for (const char* part : {test.test_suite_name(), ".", test.name()}) {
        for (; *part; ++part) seed = (seed * 31 + static_cast<unsigned char>(*part)) % 1'000'000'007;
    }
    return seed;
}

class SameStart : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        engine::clock::Date start{2026, 6, 10, 9, 20, 0};
        if (const char* time = std::getenv("GALVORY_TESTS_START")) std::sscanf(time, "%d:%d", &start.hour, &start.minute);
        engine::clock::resetLocalTime();
        engine::clock::startDeviceAt(start);
        engine::setRandomSeed(seedOf(test));
#ifdef WITH_SERVER
        server::seedChance(std::uint32_t(seedOf(test)));
#endif
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) std::printf("Again with the same chances: GALVORY_TESTS_SEED=%ju\n", std::uintmax_t(chances()));
    }
};

[[maybe_unused]] const bool added = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new SameStart);
    return true;
}();

}  // namespace
