// The one source of time and chance. Tests set every value of it.
#pragma once
#include <cstdint>

namespace engine::clock {

// Seconds of game time that this frame counts: at most 0.1, times the time scale, 0 when that is 0.
float frameTime();
// The sum of all frame times. A frame that took long counts little here, too: the player has seen but one picture.
double gameTime();
// Seconds since the start, never scaled.
double realTime();
float timeScale();
void setTimeScale(float scale);

// Local date and time, with a fraction of a second.
struct Date {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0;
    double second = 0;
};
Date localTime();

// For the host of the game and for tests.
void beginFrame();                    // measures the frame time; called once per frame by the frame loop
void setFixedFrame(double seconds);   // each frame counts so many seconds, for real time and local time too; 0: measure
void setLocalTime(const Date& now);   // the local clock goes on from here
void resetLocalTime();                // back to the device's clock
void startDeviceAt(const Date& now);  // the device's clock counts as if it showed this now
double deviceAhead();                 // by how many seconds that is later than it shows

}  // namespace engine::clock

namespace engine {

// A random number in [0, 1), made of 24 bits so that no rounding to float yields 1.
float random();
// A random whole number from 0 to count - 1; 0 when count is below 1.
int randomBelow(int count);
// Repeatable numbers for tests; 0 goes back to real chance.
void setRandomSeed(std::uint64_t seed);

}  // namespace engine
