// The debug log.
#include "engine/log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace engine {

void log(std::string_view label, std::string_view value) {
    std::string line(label);
    if (!value.empty()) line.append(" ").append(value);
    std::ranges::replace_if(line, [](unsigned char c) { return c < ' '; }, ' ');   // one call is one line
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);   // at once, so that lines of several threads don't mix
}

void logOnce(std::string_view label, std::string_view value) {
    static std::mutex mutex;
    static std::unordered_set<std::string> seen;
    std::string line(label);
    line.append(1, '\0').append(value);
    {
        std::lock_guard lock(mutex);
        if (seen.size() > 10'000 || !seen.insert(std::move(line)).second) return;
    }
    log(label, value);
}

namespace {
std::atomic<int> mistakeCount = 0;
}

void mistake(std::string_view label, std::string_view value) {
    ++mistakeCount;
    logOnce("MISTAKE: " + std::string(label), value);
}
int mistakes() { return mistakeCount; }

}  // namespace engine
