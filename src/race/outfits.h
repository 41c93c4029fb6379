// What the runners of the race card wear: composed once a card, for the race card screen and the race.
#pragma once
#include "gui/composition.h"
#include "simulation/state.h"

namespace RaceF {
PubF::Outfit runnerOutfit(int runner);
}

namespace MainF {

// By runner number; an empty slot hasn't been composed yet.
inline RunV::PerRunner<engine::Texture> TexGirl, TexGirlHair, TexGirlNo;

// Composes what a runner still lacks, at most one picture a call, since each takes some milliseconds; true once she has
// everything on.
bool composeRunner(int runner);
// Dresses the model found last (gui/model.h) as that runner, with what is missing composed at once.
void dressRunner(int runner);
void clearRunnerPictures();

}  // namespace MainF
