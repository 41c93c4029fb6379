// What the race screens draw alike, such as the parts of a runner's row. Places are design units.
#pragma once
#include "gui/label.h"
#include "gui/textures.h"
#include "screen/popup.h"
#include "screen/widgets/lumar.h"

namespace RaceF {

PubF::LumarLook runnerLook(int runner);
// In the colour of her owner: the player, another player, or the computer.
void drawRunnerNumber(int runner, float left, float top, float side);
void drawOwnerName(int runner, float left, float top, float width);
void drawRunnerMood(int runner, float left, float top);
void drawRunnerMethod(int runner, int left, int top);
void drawPopularity(int runner, float left, float top);

// What it takes to watch a race again, on a plate over its button; nothing where that is free.
void drawReplayPrice(int actionPoints, const popup::Button& button, float left, float top);

// The cup that a race of the programme is run for; none below the graded ones.
const engine::Texture& classCup(int group, int race);

}  // namespace RaceF
