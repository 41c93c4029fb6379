// Music and effects.
#include "screen/sound.h"

#include "state/frame.h"

#include <algorithm>
#include <array>
#include <string>

namespace SoundF {
namespace {

constexpr int musicChannel = 1;
std::array<engine::AudioSource, 5> sources;
float musicVolume = 0;          // while it fades in
AudioClip music;                // asked for last

}  // namespace

void Prepare_AudioChannel(int channels) {
    const engine::Object object = engine::findObject("AudioChannel");
    for (int i = 0; i < std::min(channels, int(sources.size())); ++i) sources[std::size_t(i)] = engine::addAudioSource(object);
}

void Prepare_PubSound() {
#define SOUND_CLIP(field, path) field = engine::loadClip(path);
#define SOUND_CLIPS_FIELD(field, path) \
    for (int i = 1; i <= 3; ++i) field[i] = engine::loadClip(path + std::to_string(i));
    SOUND_CLIPS(SOUND_CLIP, SOUND_CLIPS_FIELD)
#undef SOUND_CLIP
#undef SOUND_CLIPS_FIELD
}

void SoundPlay(int channel, AudioClip clip, float volume, bool loop) {
    if (channel < 0 || channel >= int(sources.size())) return;
    if ((channel == musicChannel ? gBGMusic : gSoundOpen) != 1) return;
    engine::AudioSource& source = sources[std::size_t(channel)];
    if (!loop && channel != musicChannel) {
        source.playOnce(clip, volume);
    } else if (source.playing()) {
        source.setVolume(volume);
    } else {
        source.setClip(clip);
        source.setVolume(volume);
        source.play();
    }
}

void SoundBGPlay(AudioClip clip) {
    if (gBGMusic != 1) return;
    if (clip != music) {
        StopBGSound();
        music = clip;
    }
    musicVolume = std::min(musicVolume + PubF::gTimeElapsed / 20000, gBGMusicVolume);
    SoundPlay(musicChannel, clip, musicVolume, true);
}

void StopBGSound() {
    musicVolume = 0;
    sources[musicChannel].stop();
}

void StopAllSound() {
    for (engine::AudioSource& source : sources) source.stop();
}

}  // namespace SoundF
