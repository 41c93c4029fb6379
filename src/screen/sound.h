// Music and effects. Channel 1 carries the scene's music, channel 0 the effects of every screen, the others further ones.
#pragma once
#include "engine/audio.h"
#include "state/account.h"
#include "state/tables.h"

namespace SoundF {

using engine::AudioClip;

inline float gSoundVolume = 0.3f;     // what screens pass for effects
inline float gBGMusicVolume = 0.2f;   // full volume of the music

// field, path; the numbered ones load elements 1 to 3
#define SOUND_CLIPS(CLIP, CLIPS)                                                                                     \
    CLIP(AudLast5Sec, "Last5Sec") CLIP(AudSelect, "AudSelect") CLIP(AudClick, "AudClick") CLIP(AudCoin, "AudCoin")   \
    CLIP(AudCredits, "AudCredits") CLIP(AudClose, "AudClose") CLIP(AudBG_main, "New/main")                           \
    CLIP(AudBG_opening, "New/opening") CLIP(AudBG_racing, "New/racing") CLIP(AudBG_shop, "New/shop")                 \
    CLIP(AudBG_training, "New/training") CLIP(Audse_rest, "New/se_rest") CLIP(Audse_gachaflip, "New/se_gachaflip")   \
    CLIP(Audse_gachasr1, "New/se_gachasr1") CLIP(Audse_gachasr2, "New/se_gachasr2")                                  \
    CLIP(Audse_gachasr3, "New/se_gachasr3") CLIPS(Audse_fail, "New/se_fail_") CLIPS(Audse_good, "New/se_good_")      \
    CLIPS(Audse_perfect, "New/se_perfect_")

#define SOUND_CLIP(field, path) inline AudioClip field;
#define SOUND_CLIPS_FIELD(field, path) inline Table<AudioClip, 4> field;
SOUND_CLIPS(SOUND_CLIP, SOUND_CLIPS_FIELD)
#undef SOUND_CLIP
#undef SOUND_CLIPS_FIELD

void Prepare_AudioChannel(int channels);   // every scene's start: 3, the race scene 5
void Prepare_PubSound();                   // the shared clips, once per run
// Looped means kept playing while the call is repeated once per frame.
void SoundPlay(int channel, AudioClip clip, float volume, bool loop);
void SoundBGPlay(AudioClip clip);          // the scene's music, once per frame; a new one fades in
void StopBGSound();
void StopAllSound();

// An effect on channel 0 at the usual volume.
inline void playEffect(AudioClip clip) { SoundPlay(0, clip, gSoundVolume, false); }

}  // namespace SoundF
