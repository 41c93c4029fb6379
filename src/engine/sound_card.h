// What sounds, and the sound card that it goes to. All of this is for the main thread, and only close() waits for the
// card: a second at most.
#pragma once
#include <cstdint>
#include <span>

namespace engine::soundcard {

inline constexpr int sampleRate = 44100;      // 16-bit stereo, as the card is opened

void open();
void close();                                 // no samples are read from now on
void hold(bool held);                         // all that sounds stands still, then goes on from where it was

// A source has one voice. Its samples have to stay in place for as long as sounds() tells of them.
void begin(int source, std::span<const std::int16_t> samples, bool goesRound, float volume);
void setVolume(int source, float volume);
void cut(int source);                         // it dies away
bool sounds(std::span<const std::int16_t> samples);

}  // namespace engine::soundcard
