// Sound clips and sources. On a machine without a sound card a clip plays for its length on the clock, in silence; a
// missing one ends at once.
#pragma once
#include "engine/scene.h"

#include <string_view>

namespace engine {

// A clip by its path without an ending. Clips live for the whole run; an unknown path gives an empty clip that still
// tells itself from others.
class AudioClip {
public:
    explicit operator bool() const { return id != 0; }
    friend bool operator==(const AudioClip&, const AudioClip&) = default;
    int id = 0;
};
AudioClip loadClip(std::string_view path);

// A source that sits on a scene object and vanishes with it.
class AudioSource {
public:
    explicit operator bool() const;
    void playOnce(AudioClip clip, float volume);
    void setClip(AudioClip clip);
    void setVolume(float volume);
    float volume() const;
    void play();                 // the clip that was set, from its start, once
    void stop();
    bool playing() const;
    std::uint32_t index = 0, generation = 0;
};
AudioSource addAudioSource(Object object);

// What was played last: for tests, which hear nothing.
std::string_view lastPlayedClip();

// For the frame loop.
void openAudio();
void stepAudio();    // starts clips that have been decoded meanwhile, stops sources whose object is gone
void holdAudio(bool held);   // while the app stands still; then all plays on from where it was
void closeAudio();

}  // namespace engine
