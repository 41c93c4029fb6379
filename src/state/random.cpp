// Seed strings and random texts.
#include "state/random.h"

#include "engine/clock.h"

namespace PubF {
namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz1234567890";

// `kinds` limits the choice to the front of the alphabet: 52 leaves letters only, 62 adds the
// digits.
std::string randomText(int length, int kinds) {
    std::string text;
    for (int i = 0; i < length; ++i) text += alphabet[std::size_t(engine::randomBelow(kinds))];
    return text;
}

}  // namespace

float SeedString::draw() {
    if (!loaded()) return engine::random();
    int number = 0;
    for (std::size_t i = 0; i < 3; ++i) {
        // Wraps at the end: with 100 digits and next at 99, the places read are 99, 0 and 1.
        const std::size_t at = next + i < digits.size() ? next + i : next + i - digits.size();
        if (digits[at] < '0' || digits[at] > '9') {   // a damaged seed
            number = 0;
            break;
        }
        number = number * 10 + (digits[at] - '0');
    }
    // Moves one digit, not three: "1234..." gives 0.123, then 0.234. A damaged place moves on as
    // well, so later draws keep their positions.
    if (++next == digits.size()) next = 0;
    ++count;
    // "000" and damaged places give 0.001, so a loaded seed never yields 0.
    return number == 0 ? 0.001f : float(number) / 1000.0f;
}

// A SeedString made from this text draws the same numbers from here on, but counts them from 0
// again.
std::string SeedString::text() const { return digits.substr(next) + digits.substr(0, next); }

std::string RndSeed(int length) {
    std::string text;
    for (int i = 0; i < length; ++i) text += char('0' + engine::randomBelow(10));
    return text;
}

std::string RndStrNo() { return randomText(3 + engine::randomBelow(17), 52); }
std::string RndShortStrNo() { return randomText(2 + engine::randomBelow(3), 52); }
std::string RndKey(int length) { return randomText(length, 62); }

}  // namespace PubF
