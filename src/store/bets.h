// The player's bets on timetabled races, kept on the phone until they are paid, and the list of those that aren't.
#pragma once
#include "state/tables.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace SaveDataF {

// Unpaid bets in one region, the oldest first; counted from 0.
inline List<int> gSaveBetRegion;
inline List<std::int64_t> gSaveBetRaceCount;   // block count
inline List<int> gSaveBetRacNo, gSaveBetServerNo;

// An unpaid bet. The pools' texts are the server's own and stay as they came. The caller saves the store.
void SaveBetting(int region, std::int64_t block, int race, int server, std::string_view win, std::string_view place,
                 std::string_view Q, std::string_view PQ, std::string_view SQ, std::string_view T, std::string_view ST);
// The seven pools as a record; "" when the player has no such bet.
std::string getBetting(int region, std::int64_t block, int race, int server);
void UpdateBettingPaid(int region, std::int64_t block, int race, int server);

// Lists the region's unpaid bets of the last 100 blocks anew. Clears away damaged records, and once per run those paid
// more than 30 blocks ago (while gDeleteOldRecord is false).
void getBettingNoPayRecord(int region);
void getCurBet(int region, std::int64_t block);   // gCurHaveBet of the current block or one of the two before it

}  // namespace SaveDataF
