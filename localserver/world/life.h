// The rules of a Lumar's life. Training raises her abilities, and races teach her what they ask for. Once her growth
// period is over they also tire her, and training helps less from board to board, but always a little on the first one
// after a race: who trains well holds her best years for some weeks. Advancement begins a new growth period.
#pragma once
#include "world/lumar.h"

#include <string_view>

namespace server {

// Opens one cell at random, which raises its ability, much more when it completes a line. Where she has such a cell, one of
// the kind '1' to '5'.
void train(Lumar& lumar, char kind = 0);
// The rows, columns and diagonals of a board that are trained, whatever the abilities, or in one alone.
int fullLines(std::string_view board, bool oneAbility);
// Other cells on the same board. Trained ones stay, and those that the locks mark with "1".
void changeBoard(Lumar& lumar, std::string_view locks);
void beginBoard(Lumar& lumar);                // a new one; her growth period counts them

// How well the race suits her: of what it asks for, and of the running method that she runs in. Up to mostAptitude.
int suitability(const Lumar& lumar, const RaceTerms& race, int method);
// What she takes along from a race: aptitudes, tiredness, a new board.
void endRace(Lumar& lumar, const RaceTerms& race, int method, int place);
// What her last single race has taught her about one running method goes to this one, which is hers from now on.
void changeMethod(Lumar& lumar, int method);

void beginCareer(Lumar& lumar);               // as long as her stars allow
void completeCareer(Lumar& lumar);            // as long, where it was shorter
void advance(Lumar& lumar);                   // the next star: more races, a new growth period, higher ceilings

// The same for Lumars whose days nobody plays: so many hundredths of each board are trained before a race.
void trainAndRace(Lumar& lumar, const RaceTerms& race, int place, int diligence);

}  // namespace server
