// The sound of a recruited Lumar's card as it is turned up.
#pragma once

namespace BuyHorseF {
void PlayCardSound(int grade);   // a flip, from grade 5 on one of three fanfares
}
