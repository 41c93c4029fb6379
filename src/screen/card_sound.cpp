// The sound of a recruited Lumar's card.
#include "screen/card_sound.h"

#include "engine/clock.h"
#include "screen/sound.h"

namespace BuyHorseF {

void PlayCardSound(int grade) {
    const engine::AudioClip rare[] = {SoundF::Audse_gachasr1, SoundF::Audse_gachasr2, SoundF::Audse_gachasr3};
    SoundF::SoundPlay(2, grade < 5 ? SoundF::Audse_gachaflip : rare[engine::randomBelow(3)], 0.5f, false);
}

}  // namespace BuyHorseF
