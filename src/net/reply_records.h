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
// Appends as many as the field says, and reveals the last one if she is rare.
void addHorses(int countField, int first);

// A breeding Lumar or foal: into a row of the breeding list, or with lAdd a new one.
int ChangeBornHorseInfo(int lNo, int lAdd, int lArrayID);

// Where the servers are (net/servers.h), and the daily maintenance.
void readServers(ReplyReader& in);

// What the player has in the region played, and the items.
int FillUserRegionInfo(int lNo);
int regionEnd(int first);
int FillUserItem(int lNo);
inline int itemsEnd(int first) { return rowsEnd(first, 2); }

// Makes a region the one played: its races, and what the phone keeps of them.
void UpdateRegionSaveData(int lTempRegion);

// Items in one field: their number, then number and quantity of each, every part ended by the separator. They come into
// the slots gItemStr_ and, if wanted, to the player's items.
void gItemStrToArr(std::string_view lItemStr, int lAddToUserItem, std::string_view lChar);

// A reward: its items go to the player, and its first six parts into the list that the new-item effect shows.
inline Table<int, 7> gEffectItemNo, gEffectItemQty;
void ReadyEffectItem(std::int64_t lAddCredits, int lAddCoin, std::string_view lAddItemStr, std::string_view lChar);
void showEffectItems(std::string_view key, TxtF::Fields fields = {});   // with the message of this key

// What the player shares with others is read in reply_lists.cpp.

// The chat rooms: three lists, shown as one.
int FillRoomList(int lNo);
inline int roomsEnd(int first) { return rowsEnd(rowsEnd(rowsEnd(first, 3), 3), 3); }

// The player's syndicate, and the fights between syndicates. The second reads a whole reply.
int FillGroupInfo(int lNo);
inline constexpr int groupInfoFields = 41;
bool FillGroupChampFightList(int lNo = 0);

// The player's ranks in the race events, and what each event still asks of the player.
int FillAllRanking(int lNo);
inline int rankingEnd(int first) { return rowsEnd(first, 2); }
bool RaceStarted(int lEventNo);

// The weather of the races to come in a region.
int UpdateRaceInfoNext(int lTempRegion, int lNo);
int raceInfoNextEnd(int first);

}  // namespace NetProcessF
