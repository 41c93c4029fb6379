// What the race sounds like: gate, hoof beats, crowd, voices.
#pragma once
#include "engine/audio.h"
#include "state/tables.h"

namespace MainF {

struct Sounds {
    engine::AudioClip AudHorseRun, AudRacingStart, AudStandOpen, AudPeopleBG, Audse_raceend, AudGate, AudRace_Edited;
    Table<engine::AudioClip, 9> Audse_girl;

    void Init_Sound();
    void start();                 // the start fanfare and the opening stalls
    void titleFanfare();
    void SoundControl();          // on every frame on which the runners have moved

private:
    void PlayPeopleSound(float leader);
    float lLastPeopleSoundVolume = 0, lLastPeopleSoundVolume2 = 0;   // crowd and finish roar
    bool falling = false;         // the crowd's volume
};

}  // namespace MainF
