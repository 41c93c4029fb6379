#include "mistakes.h"

#include "engine/log.h"

#include <gtest/gtest.h>

namespace {

bool allowed = false;

class Watch : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        allowed = false;
        before = engine::mistakes();
    }
    void OnTestEnd(const testing::TestInfo&) override {
        EXPECT_TRUE(allowed || engine::mistakes() == before) << "the log names each MISTAKE once in a run";
    }
    int before = 0;
};

[[maybe_unused]] const bool watching = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new Watch);
    return true;
}();

}  // namespace

void allowMistakes() { allowed = true; }
