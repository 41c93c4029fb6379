// The server's small world: accounts with their balances in a ledger, and the Lumars they own.
#pragma once
#include "wire.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace server {

struct Lumar {
    std::int64_t id = 0;
    int region = 1, character = 1, picture = 1, grade = 5, cardClass = 5;
    std::string name, board;
    std::array<int, 5> ability{}, most{};     // speed, power, starting, heart, turn round
    std::array<int, 4> distance{};
    int turf = 0, dirt = 0, races = 0, wins = 0;
    int hair = 0, skin = 0, cloth = 0, color1 = 0, color2 = 0;
};

enum Balance { Gold, Credits, Coin, Balances };

struct Account {
    std::int64_t id = 0;
    std::string password, loginCode, name, recoveryPassword, language = "2";
    std::array<std::int64_t, Balances> balance{1000, 5000, 300};
    std::array<int, 37> items{};
    int region = 1, room = 101, freeRegions = 1;
    std::string regions = "1";
    int portrait = 1, portraitPoints = 20;
    std::set<int> claimedMissions;
    std::string giftDays = "1111111";         // a day of the login gift each; "1" is claimed
    std::array<std::time_t, 6> advertFrom{};  // when each advert reward can be earned again
    std::vector<Lumar> stable;
    // The last state-changing request and its answer: a re-send gets the same and books nothing.
    std::int64_t lastNumber = 0;              // 0 after a login, when the client draws a new one
    std::string lastRequest;
    Record lastAnswer;
};

class World {
public:
    World();
    // Players, balances and items of earlier runs come from this file, and go there with each save. Passwords don't: a
    // player of an earlier run brings the own one back.
    void keepIn(const std::string& file);
    void save() const;
    Account* find(std::int64_t id);
    Account* findByName(std::string_view name);
    Account* findByLoginCode(std::string_view code);
    // A new account, or one under an id that an earlier run gave out.
    Account& create(std::int64_t id, std::string_view name, std::string_view password);
    void renewLogin(Account& account);                     // a new login code; the one before serves no longer
    const Lumar& addLumar(Account& account, int number);   // the number decides who she is

    // Every change of a balance passes here. False, with nothing booked, when it doesn't reach.
    bool book(Account& account, Balance kind, std::int64_t amount, std::string_view why);
    void printLedger() const;

private:
    struct Entry {
        std::int64_t account;
        Balance kind;
        std::int64_t amount, after;
        std::string why;
    };
    std::map<std::int64_t, Account> accounts;
    std::vector<Entry> ledger;
    std::int64_t nextLumar = 5001;
    std::string file;                         // empty: nothing is kept
};

}  // namespace server
