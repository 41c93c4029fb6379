// The records that several replies carry, read from PubF::gArr. A reader begins at field lNo and returns the one behind
// the record, so that records can follow each other. Readers expect the layout to be checked: the ...End functions
// return the field behind a record, or `nowhere` when it isn't all there.
#pragma once
#include "net/reply.h"
#include "state/roster.h"
#include "state/tables.h"

#include <cstdint>
#include <string_view>

namespace NetProcessF {

// A Lumar of the player's: into a row of the roster, or with lAdd a new one, which is then selected.
int ChangeHorseInfo(int lNo, int lAdd, int lArrayID);
// The one selected in the stable, whom a request is about. She may be in another row when its reply comes.
void sendLumar(PubF::RecordWriter& own);
void sendLumar(PubF::RecordWriter& own, std::int64_t id);   // another one
int sentRow();                                  // 0: she isn't there any more
// Appends as many as the field says, and reveals the last one if she is rare.
void addHorses(int countField, int first);

// Where the servers are (net/servers.h), and the daily maintenance.
void readServers(ReplyReader& in);

// The player's items.
int FillUserItem(int lNo);
inline int itemsEnd(int first) { return rowsEnd(first, 2); }

// Items in one field: their number, then number and quantity of each, every part ended by the separator. They come into
// the slots gItemStr_ and, if wanted, to the player's items.
void gItemStrToArr(std::string_view lItemStr, int lAddToUserItem, std::string_view lChar);

// A reward: its items go to the player, and its first six parts into the list that the new-item effect shows.
inline Table<int, 7> gEffectItemNo, gEffectItemQty;
void ReadyEffectItem(std::int64_t lAddCredits, int lAddCoin, std::string_view lAddItemStr, std::string_view lChar);
void showEffectItems(std::string_view key, TxtF::Fields fields = {});   // with the message of this key

}  // namespace NetProcessF
