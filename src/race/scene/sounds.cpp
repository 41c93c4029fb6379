// The race's sounds. Channel 0 has the gate and the buttons, 1 the hoof beats, 2 the start fanfare and the crowd, 3 the
// title fanfare, the voices and the finish roar, 4 the sound track.
#include "race/scene/sounds.h"

#include "engine/clock.h"
#include "screen/sound.h"
#include "simulation/card.h"
#include "simulation/race.h"
#include "state/account.h"
#include "state/frame.h"

#include <algorithm>
#include <string>

using namespace RunV;

namespace MainF {

void Sounds::Init_Sound() {
    const auto load = engine::loadClip;
    AudHorseRun = load(RaceCardF::gCur_RaceGround == 1 ? "New/se_raceturf" : "New/se_racedirt");
    AudRacingStart = load("RacingStart");
    AudStandOpen = load(RaceCardF::gCur_RaceClass == 8 ? "New/se_racestartGI" : "New/se_racestart");
    AudPeopleBG = load("New/se_race400");
    Audse_raceend = load("New/se_raceend");
    AudGate = load("New/Gate");
    AudRace_Edited = load("New/Race_Edited");
    for (int i = 1; i < Audse_girl.size(); ++i) Audse_girl[i] = load("New/se_girl" + std::to_string(i));
}

void Sounds::start() {
    if (PubF::gDisplayLevel > 1) SoundF::SoundPlay(2, AudRacingStart, 0.5f, false);
    SoundF::SoundPlay(0, AudStandOpen, 1, false);
}

void Sounds::titleFanfare() { SoundF::SoundPlay(3, AudGate, 0.5f, false); }

void Sounds::SoundControl() {
    const float leader = leaderHor();
    if (gRacMode == modeReplay) {
        SoundF::SoundPlay(1, AudHorseRun, 0.005f, true);
    } else if (gRacStatus < statusRunning) {
        return;
    } else if (lRaceCameraNo != 0) {
        SoundF::SoundPlay(4, AudRace_Edited, 0.1f, true);
        SoundF::SoundPlay(1, AudHorseRun, 0.3f, true);
        if (leader < gRacLastDistance[1] && engine::randomBelow(150) == 1) {
            SoundF::SoundPlay(3, Audse_girl[1 + engine::randomBelow(8)], 0.5f, false);
        }
    } else {
        SoundF::SoundPlay(4, AudRace_Edited, 0.8f, true);
    }
    PlayPeopleSound(leader);
}

// The crowd swells from the home straight on and roars over the last 100 m; behind the line both die away.
void Sounds::PlayPeopleSound(float leader) {
    const float seconds = PubF::gTimeElapsed / 1000;
    float &crowd = lLastPeopleSoundVolume, &roar = lLastPeopleSoundVolume2;
    if (leader < gRacRunDistance[4] - 5000) return;
    if (leader <= gRacDistance * 100) {
        crowd = falling ? std::max(crowd - 0.2f * seconds, 0.4f) : std::min(crowd + 0.4f * seconds, 0.6f);
        if (crowd == (falling ? 0.4f : 0.6f)) falling = !falling;
        SoundF::SoundPlay(2, AudPeopleBG, crowd, true);
        if (leader < gRacLastDistance[1]) return;
        roar = std::min(roar + 0.3f * seconds, 0.5f);
        SoundF::SoundPlay(3, Audse_raceend, roar, true);
        return;
    }
    falling = false;
    const auto fade = [seconds](float& volume, int channel, engine::AudioClip clip) {
        volume = std::max(volume - 0.02f * seconds, 0.0f);
        if (volume > 0) SoundF::SoundPlay(channel, clip, volume, true);
    };
    fade(crowd, 2, AudPeopleBG);
    fade(roar, 3, Audse_raceend);
}

}  // namespace MainF
