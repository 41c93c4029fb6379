// Syndicates: members with what they do for them, funds, applications, and fights between two of them. All outlasts a
// restart.
#pragma once
#include "world/account.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>
#include <vector>

namespace server {

class World;

enum Position { PlainMember = 0, Senior = 1, SubLeader = 8, Leader = 9 };

struct Deeds {                                // races, and the champion points they have brought
    Figures figures;
    int points = 0;
    void add(RaceClass raceClass, int place, bool scores);
    void add(const Deeds& others);
};

struct Member {
    std::int64_t user = 0;
    int position = PlainMember;
    Deeds all{}, season{};                    // for the syndicate, and in the running block
    Deeds cup{}, fights{};                    // in the competition among the members, and against other syndicates
    std::array<std::int64_t, Balances> in{}, out{};   // paid to the funds, and from them
    std::int64_t cupBlock = 0;                // entered in the competition of this block; 0: in none
};

struct Application {
    std::int64_t user = 0;
    std::time_t answer = 0;                   // when a leader who is no player agrees; 0: a player decides
};

inline constexpr std::size_t mostFighters = 6;  // of each side
inline constexpr int farthestFight = 6;         // blocks from the running one on

struct Fight {                                // for one block: whose members get more points takes both stakes
    std::int64_t block = 0, opponent = 0;     // opponent 0: nobody has accepted yet
    std::int64_t credits = 0, coin = 0;
    std::vector<std::int64_t> own{}, others{};// who runs for each
    std::time_t answer = 0;                   // when another syndicate accepts
    bool over = false;                        // it still shows for a block
};

struct Syndicate {
    std::int64_t id = 0;
    std::string name, notice;
    int region = 1, level = 0, topTimes = 0;
    std::time_t founded = 0;
    bool open = true;                         // takes applications
    std::array<std::int64_t, Balances> funds{};
    std::time_t nextApplicant = 0;
    std::int64_t block = 0;                   // the season that the members' season figures are of
    std::vector<Member> members;              // the leader among them
    std::vector<Application> applications;
    std::vector<Fight> fights;                // its own challenges

    int room() const { return 10 + level; }
    Member* member(std::int64_t user);
    const Member* member(std::int64_t user) const { return const_cast<Syndicate*>(this)->member(user); }
    const Member& leader() const;
    Deeds total(Deeds Member::*of) const;
    bool stake(std::int64_t credits, std::int64_t coin);   // from the funds; false when they don't reach
};

// What it takes to rise from a level, and the bonus for the funds.
struct Rise {
    int g1Wins, credits, coin, gold;
};
const Rise* riseFrom(int level);              // none from the last

class Syndicates {
public:
    const std::vector<Syndicate>& all() const { return list; }
    Syndicate* find(std::int64_t id);
    const Syndicate* find(std::int64_t id) const { return const_cast<Syndicates*>(this)->find(id); }
    Syndicate* findByName(std::string_view name);
    Syndicate* of(std::int64_t user);         // whose member this player or owner is
    const Syndicate* of(std::int64_t user) const { return const_cast<Syndicates*>(this)->of(user); }

    Syndicate& found(std::string_view name, std::int64_t leader, int region, std::time_t now);
    static void join(Syndicate& syndicate, std::int64_t user, int position = PlainMember);
    void leave(std::int64_t user);            // with the last member it is gone
    void forgetApplications(std::int64_t user);

    // A race that has ended: part of the prize goes to the funds, which pay for great wins. What changes for the member.
    std::array<std::int64_t, Balances> race(std::int64_t user, RaceClass raceClass, int place, int prize, Race race);
    void goOn(World& world, std::time_t now); // owners race, agree and accept; fights end

    // For tests: the account is in one with so many members, in this position.
    void arrange(Account& account, int position, int members, std::time_t now);

    std::string write();                      // rows of the accounts file
    void read(const std::string& text);

private:
    std::vector<Syndicate> list;
    Race counted = 0;                         // the races of the other owners that have been counted
    std::int64_t lastId = 5'000'000'000;      // of players' syndicates: above 32 bits

    void begin(std::time_t now);
    static void forgetFuture(Syndicate& syndicate, std::time_t now);
    void countRaces(std::time_t now);
    void answerApplications(World& world, Syndicate& syndicate, std::time_t now);
    void bringApplicants(World& world, Syndicate& syndicate, std::time_t now);
    void followFights(const World& world, Syndicate& syndicate, std::time_t now);
    void end(const World& world, Syndicate& syndicate, Fight& fight);
};

}  // namespace server
