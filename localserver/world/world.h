// The server's small world: accounts with their balances in a ledger, and the Lumars they own.
#pragma once
#include "world/account.h"
#include "world/chat.h"
#include "world/recruits.h"
#include "world/syndicates.h"

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

namespace server {

class World {
public:
    World();
    // Players of earlier runs come from this file, and go there and to its twin with each save. A damaged one is put aside,
    // and the twin serves. False, with the reason told, when another server keeps it or it can't be put aside.
    bool keepIn(const std::string& file);
    bool save();                                           // false when there is no room: all is again as it was kept last
    Account* find(std::int64_t id);
    Account* findByName(std::string_view name);
    Account* findByLoginCode(std::string_view code);
    // A new account, or one under an id that an earlier run gave out.
    Account& create(std::int64_t id, std::string_view name, std::string_view password);
    Account& welcome(std::string_view name);        // a player's first account
    void renewLogin(Account& account);                     // a new login code; the one before serves no longer
    Lumar& addLumar(Account& account, int number);         // the number decides who she is
    Lumar& addLumar(Account& account, Lumar lumar);
    bool passStories(int races);                           // every Lumar has won so many of her chapter

    // What time has done since the last request: entries have closed, old races are forgotten.
    void goOn(std::time_t now);
    const std::map<std::int64_t, Account>& all() const { return accounts; }
    std::map<std::int64_t, Account>& everybody() { return accounts; }

    // Every change of a balance passes here. False, with nothing booked, when it doesn't reach.
    bool book(Account& account, Balance kind, std::int64_t amount, std::string_view why);
    void printLedger() const;                              // the last bookings, then what each account holds
    static constexpr std::size_t lastBookings = 20'000;
    static constexpr int largestId = 999'999'999;  // of a player

    Chat chat;
    Syndicates syndicates;

    int askedFrom = 1;                                     // the last asker's region: a request may name no player
    int newStable = 24;                                    // Lumars of a new account
    bool tutorial = false;                                 // new players have none, and begin with the tutorial
    std::vector<Rarity> nextRecruits;                      // told by a command, the next one first
    Rarity nextRarity(int ticket);                         // these, then chance
    int medalsOwners = -1;                                 // how many enter each medals race; -1: as they like
    int recordRows = -1;                                   // how long each ranking is; -1: as it is

private:
    struct Entry {
        std::int64_t account;
        Balance kind;
        std::int64_t amount, after;
        std::string why;
    };
    bool read(const std::string& copy);
    bool putAside(const std::string& copy);
    void forgetFuture(Account& account, std::time_t now);
    void runRaces(std::time_t now);
    void forgetRaces(std::time_t now);

    std::map<std::int64_t, Account> accounts;
    std::deque<Entry> ledger;                              // the last ones
    std::string file, saved;                               // empty: nothing is kept
    std::tuple<std::map<std::int64_t, Account>, Chat, Syndicates> kept;   // what `saved` tells, and who is logged in
};

// All accounts as text, and back. Rows of an unknown kind are left out. Where a number makes no sense, the text is empty
// or the answer false: what couldn't be read again isn't written.
std::string writeAccounts(const std::map<std::int64_t, Account>& accounts);
bool readAccounts(const std::string& text, std::map<std::int64_t, Account>& accounts);
// The file begins with a checksum of the rest, which is taken off again; false when the rest isn't what was written.
std::string withChecksum(const std::string& text);
bool takeChecksum(std::string& text);

}  // namespace server
