// The debug log: one line a call on the standard error stream. Never pass it a secret or a payload.
#pragma once
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

void log(std::string_view label, std::string_view value = {});

template <class Number>
    requires std::is_arithmetic_v<Number>
void log(std::string_view label, Number value) {
    log(label, std::string_view(std::to_string(value)));
}

// Prints the same label and value only the first time: for faults that a frame or a pass would repeat.
void logOnce(std::string_view label, std::string_view value = {});

// A mistake of the program itself, not of what comes from outside: printed once, and counted, so that a test in which
// one happens can fail.
void mistake(std::string_view label, std::string_view value = {});
int mistakes();

}  // namespace engine
