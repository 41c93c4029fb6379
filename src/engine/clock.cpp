// The one source of time and chance.
#include "engine/clock.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <random>

namespace engine::clock {
namespace {

using std::chrono::duration;
using std::chrono::steady_clock;

const steady_clock::time_point started = steady_clock::now();
double fixedFrame = 0;        // seconds per frame; 0: measured
double fixedElapsed = 0;      // the run of real time while frames are fixed
double frame = 0;             // what this frame counts, unscaled
double played = 0;            // what all frames have counted
double lastBegin = -1;
float scale = 1;

double ahead = 0;             // seconds that the device's clock is taken to be ahead of what it shows

// The local clock runs with real time from a moment that was set; without one it is the device's.
bool localSet = false;
double localStart = 0;        // seconds since 1970, as if local time were universal
double localStartReal = 0;

double measured() { return duration<double>(steady_clock::now() - started).count(); }

double toSeconds(const Date& date) {
    std::tm fields{};
    fields.tm_year = date.year - 1900;
    fields.tm_mon = date.month - 1;
    fields.tm_mday = date.day;
    fields.tm_hour = date.hour;
    fields.tm_min = date.minute;
    return double(timegm(&fields)) + date.second;
}

Date toDate(double seconds) {
    const std::time_t whole = std::time_t(std::floor(seconds));
    std::tm fields{};
    gmtime_r(&whole, &fields);
    return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_hour, fields.tm_min,
            fields.tm_sec + (seconds - double(whole))};
}

// What the device's clock shows, as seconds since 1970.
double deviceTime() {
    const auto now = std::chrono::system_clock::now();
    const auto second = std::chrono::floor<std::chrono::seconds>(now);
    const std::time_t whole = std::chrono::system_clock::to_time_t(second);
    std::tm fields{};
    localtime_r(&whole, &fields);
    return double(timegm(&fields)) + duration<double>(now - second).count();
}

}  // namespace

float frameTime() { return float(frame) * scale; }
double gameTime() { return played; }
double realTime() { return fixedFrame > 0 ? fixedElapsed : measured(); }
float timeScale() { return scale; }
void setTimeScale(float value) { scale = std::max(0.0f, value); }

void beginFrame() {
    if (fixedFrame > 0) {
        fixedElapsed += fixedFrame;
        frame = std::min(fixedFrame, 0.1);
    } else {
        const double now = measured();
        frame = lastBegin < 0 ? 0 : std::min(now - lastBegin, 0.1);
        lastBegin = now;
    }
    played += frame * scale;
}

void setFixedFrame(double seconds) {
    if (fixedFrame <= 0 && seconds > 0) fixedElapsed = measured();
    fixedFrame = seconds;
    lastBegin = -1;
}

Date localTime() { return toDate(localSet ? localStart + realTime() - localStartReal : deviceTime() + ahead); }

void setLocalTime(const Date& now) {
    localSet = true;
    localStart = toSeconds(now);
    localStartReal = realTime();
}

void resetLocalTime() { localSet = false; }

void startDeviceAt(const Date& now) { ahead = std::round(toSeconds(now) - deviceTime()); }
double deviceAhead() { return ahead; }

}  // namespace engine::clock

namespace engine {
namespace {

std::mt19937_64& generator() {
    static std::mt19937_64 numbers{std::random_device{}()};
    return numbers;
}

}  // namespace

float random() { return float(generator()() >> 40) * 0x1p-24f; }

int randomBelow(int count) {
    if (count < 1) return 0;
    return std::uniform_int_distribution<int>(0, count - 1)(generator());
}

void setRandomSeed(std::uint64_t seed) { generator().seed(seed ? seed : std::random_device{}()); }

}  // namespace engine
