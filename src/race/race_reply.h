// What the replies of several kinds of races have in common: each reads on from where the reader stands.
#pragma once
#include "net/reply.h"

namespace NetProcessF {

inline constexpr auto itemSeparator = "/";   // between the items of a prize

// Runners come as rows. Is this field of theirs 1 to N, each once?
bool numbersRunners(const PubF::Fields& fields, int first, int rowFields, int rows);
void readOutfit(ReplyReader& in, int r);
void readStrategy(ReplyReader& in, int r);   // the player's four choices, a digit each; "" leaves them
void openCard(int type);                     // the card screen, for RaceCardF::gRaceCardRaceType

// What a race changes of the Lumar who ran it.
void readAbilities(ReplyReader& in, int row);
void readSkills(ReplyReader& in, int row);
void readBoard(ReplyReader& in, int row);
void readCareer(ReplyReader& in, int row);
void readPeriod(ReplyReader& in, int row);
void readPlayerCareer(ReplyReader& in);
void reloadLumar();                          // the selected one's whole record, which a refusal brings from field 1 on

}  // namespace NetProcessF
