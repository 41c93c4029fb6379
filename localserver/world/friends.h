// A player's friends, and who has asked whom. The other owners answer within a minute, and some ask by themselves.
#pragma once
#include "world/row.h"

#include <cstdint>
#include <ctime>

namespace server {

class World;
struct Account;

struct Acquaintance {
    enum Kind { Friend, AsksPlayer, AskedByPlayer };
    std::int64_t user = 0;
    int kind = Friend;
    std::time_t answer = 0;                   // when an owner who has been asked agrees; 0: a player decides
};
void columns(Row& row, Acquaintance& acquaintance);

struct Circle {
    bool begun = false;                       // the first friends and requests are there
    int newRequests = 0;                      // since the player has seen the list
    int membership = 0, applications = 0;     // what is new in the syndicate, since the player has looked there
};
void columns(Row& row, Circle& circle);

inline constexpr int mostFriends = 20;

const Acquaintance* acquaintance(const Account& account, std::int64_t user);
int countOf(const Account& account, Acquaintance::Kind kind);
void befriend(World& world, Account& account, std::int64_t user);      // both know it
void forget(World& world, Account& account, std::int64_t user);        // friend or request, on both sides
void followFriends(Account& account, std::time_t now);                 // what time has brought
bool isOnline(const World& world, std::int64_t user, std::time_t now);

}  // namespace server
