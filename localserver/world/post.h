// What waits for a player: letters, and gifts to claim. Both outlast a restart.
#pragma once
#include "world/row.h"
#include "world/timetable.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <set>
#include <string>

namespace server {

class World;
struct Account;

// Ids are the world's, not the account's: a letter's body is asked for by it alone.
struct Letter {
    enum Kind { System = 1, Personal };
    std::int64_t id = 0;
    std::time_t date = 0;
    int kind = System;
    std::int64_t sender = 0;                  // 0: the system, whose title and body are keyed messages
    std::string senderName, title, body;
    bool read = false;
};
void columns(Row& row, Letter& letter);

struct Gift {
    std::int64_t id = 0;
    std::time_t date = 0, until = 0;
    std::int64_t credits = 0, coin = 0;
    std::string items = "0~";                 // a count, then pairs of item and quantity
    int event = 0;                            // 1000 and the number of a race event
    std::string message, sender;
    bool claimed = false;
};
void columns(Row& row, Gift& gift);

inline constexpr std::time_t letterPause = 2 * day;            // the longest between two letters of other owners

// How far the player and the server have come with both.
struct PostState {
    std::array<std::int64_t, 4> fetched{};    // the highest letter that the phone has, by kind
    std::int64_t giftsSeen = 0;               // the highest gift that it has listed
    std::time_t nextLetter = 0;               // when another owner writes; 0: the player hasn't been welcomed yet
    std::array<std::int64_t, 6> editions{};   // the running edition of each race event, when it was last looked at
    std::set<int> paid;                       // the editions that have brought a reward
    std::int64_t lastId = 0;                  // the highest that a letter or gift has had here
};
void columns(Row& row, PostState& state);

// What has come since the last call: the welcome, owners' letters, and the rewards of race events that have ended. Called
// for whoever is there, so that nothing gets old while a player is away. Gifts go after a month, claimed or not: the answer
// to a claim may get lost. Letters stay for a year, since phones ask for their text when they are read.
void deliver(World& world, Account& account, std::time_t now);
void addLetter(World& world, Account& account, Letter letter);
void addGift(World& world, Account& account, Gift gift);
void bringLetters(World& world, int count, std::time_t now);   // to everybody, for tests
void bringGifts(World& world, int count, std::time_t now);

int newLetters(const Account& account, int kind);              // not fetched yet
int newGifts(const Account& account, std::time_t now);

}  // namespace server
