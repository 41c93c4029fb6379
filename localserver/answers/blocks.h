// The records that several answers share.
#pragma once
#include "answers.h"

#include <ctime>

namespace server {

void addLumar(Record& reply, const Lumar& lumar, std::time_t now);   // 108 fields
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
Record enteredIn(Race race);                                         // refusal 1: she can't leave the stable before that
void addActionPoints(Record& reply, const Account& account, std::time_t now);   // the race at which they are full

// An advert's reward: the seconds left while it isn't due, else 0 and the wait begins anew.
int takeAdvert(Context& context, Account& account, int advert);
int secondsLeft(std::time_t until, std::time_t now);

// The rules for a name that somebody has typed: 0, or the number of the refusal.
int refusedName(const std::string& name, std::int64_t language, int longestChinese);
std::vector<std::int64_t> usersIn(const std::string& list);          // ids, each with "~" behind it

}  // namespace server
