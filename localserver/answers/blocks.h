// The records that several answers share.
#pragma once
#include "answers.h"

#include <cstddef>
#include <cstdint>
#include <ctime>
#include <string>

namespace server {

void addLumar(Record& reply, const Lumar& lumar, std::time_t now);   // as src/state/roster_columns.inc lists them
void addServers(Record& reply, const Addresses& at);                 // where the client finds each family: 18
void addRegion(Record& reply, const Account& account);               // the player's record in the region: 28
void addItems(Record& reply, const Account& account);                // a count and pairs of item and quantity
void addRooms(Record& reply, const World& world);                    // the three lists of chat rooms
void addFigures(Record& reply, const Figures& figures);              // wins by class, places, unplaced: 9
void addSingleFigures(Record& reply, const Figures& figures);        // races, wins by class, first to third, others: 9
void addOutfit(Record& reply, const Lumar& lumar);                   // her looks, equipment and shoes: 15
void addDistances(Record& reply, const Lumar& lumar);                // the shortest and the longest that she likes
std::string trophyList(const Lumar& lumar);
void addRace(Record& reply, Race race);                              // block and number; 0, 0 for none
// She is in no race that she would miss. Else refusal 1 names it, but for the international ones, which no roster shows.
bool mayLeave(const Account& account, const Lumar& lumar, std::time_t now);
Record enteredIn(Race race);
void addActionPoints(Record& reply, const Account& account, std::time_t now);   // the race at which they are full

// A list that the client fetches page by page: which rows are on the page asked for, and where the next one starts (0: there
// is none).
inline constexpr Field pageStart = parameter("page start", 0, 100'000), pageSize = parameter("page length", 4000, 4000);
struct Page {
    std::size_t first, last;                                         // from the first to before the last
    std::int64_t next;
    std::int64_t rows() const { return std::int64_t(last - first); }
};
Page pageOf(const Request& request, std::size_t rows, std::size_t longest);

// Whom the request names as "receiver", if anybody but the asker: a player, or one of the other owners.
struct Receiver {
    Account* account = nullptr;                                      // a player's
    std::string name;
    bool exists() const { return account || !name.empty(); }
};
Receiver receiverIn(Context& context, const Request& request, const Account& asker);

// An advert's reward: the seconds left while it isn't due, else 0 and the wait begins anew.
int takeAdvert(Context& context, Account& account, int advert);
int secondsLeft(std::time_t until, std::time_t now);

// The rules for a name that somebody has typed: 0, or the number of the refusal.
int refusedName(const std::string& name, std::int64_t language, int longestChinese = 4);
std::vector<std::int64_t> usersIn(const std::string& list);          // ids, each with "~" behind it

}  // namespace server
