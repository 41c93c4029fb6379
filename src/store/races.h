// The player's races of the last blocks of four hours, kept on the phone: the number of the server that ran each, and
// the result. From the results come the tallies gCur... of state/region.h.
//
// These entries are written once and never changed. Whoever writes sets gNeedSaveData.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace SaveDataF {

std::string getRaceServerStr(int region, std::int64_t block);   // a block's whole record
int getRaceServerNo(int region, std::int64_t block, int race);  // 0 when the player wasn't in it
void SaveRaceServerNo(int region, std::int64_t block, int race, int server);

// A result: the place, the Lumar's number, her name in the transport form and the number of entered players.
std::string getRaceResultStr(int region, std::int64_t block);
std::string getRaceResult(int region, std::int64_t block, int race, std::string_view record);   // from the block's record
void SaveRaceResult(int region, std::int64_t block, int race, std::string_view result);

void DeleteOldRaceServerNo();   // blocks that are 4 to 100 back, in every region
void DeleteOldRaceResult();

// A result that was asked for is missing until it comes: the server ends the entry as it answers, and the answer may get
// lost. The servers still tell it for two days from then on, however old the race is. What is noted or forgotten here is
// saved at once, since the game may be closed at any moment.
struct MissingResult {
    std::int64_t lumar, block;
    int race;
    std::int64_t askedIn;       // the block in which it was first asked for
};
std::vector<MissingResult> missingResults(int region);
bool noteAsked(int region, std::int64_t block, int race, std::int64_t lumar);   // false when it was missing already
void forgetAsked(int region, std::int64_t block, int race);

void getCurRaceResult(int region, std::int64_t block);   // the tallies of the current block or one of the two before it
// Results, tallies and bets of these three blocks for the region played: all, or only once another block has begun.
void getRecentRaces();
void followBlock();

}  // namespace SaveDataF
