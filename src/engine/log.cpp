// The debug log.
#include "engine/log.h"

#include <cstdio>
#include <mutex>
#include <unordered_set>

namespace engine {

void log(std::string_view label, std::string_view value) {
    // One call of fprintf, so that lines of several threads don't mix.
    const char* gap = value.empty() ? "" : " ";
    std::fprintf(stderr, "%.*s%s%.*s\n", int(label.size()), label.data(), gap, int(value.size()), value.data());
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

}  // namespace engine
