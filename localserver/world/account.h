// A player's account. Each topic of it is a small struct with its columns() in a file of its own, a member here and a
// row in accounts_file.cpp; then it outlasts a restart of the server.
#pragma once
#include "wire.h"
#include "world/friends.h"
#include "world/legends.h"
#include "world/lumar.h"
#include "world/missions.h"
#include "world/post.h"
#include "world/races.h"
#include "world/ranch.h"
#include "world/secret.h"
#include "world/tutorial.h"
#include "world/shop.h"
#include "world/special_races.h"
#include "world/stud.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <set>
#include <string>
#include <vector>

namespace server {

enum Balance { Gold, Credits, Coin, Balances };

struct Account {
    std::int64_t id = 0;
    std::string password;                     // after a restart it isn't known until the player's device has sent it
    std::vector<Secret> passwords;            // what is kept of it; a recovery after a restart adds another one
    std::string loginCode, name;
    int language = 2;                         // the one that the player has chosen, 1 to 5
    Secret recoveryPassword;
    std::string newOnDevice;                  // where it has been made, until its second request
    std::array<std::int64_t, Balances> balance{1000, 5000, 300};
    std::array<int, 37> items{};
    Race actionsFull = 0;                     // the race at which the action points are full again
    int region = 1, room = 101, freeRegions = 1, stableSpaces = 100;
    std::string regions = "1";
    int portrait = 1, portraitPoints = 20;
    std::set<int> claimedMissions;            // as isClaimed() reads them
    std::array<std::time_t, 6> advertFrom{};  // when each advert reward can be earned again
    int lumarsMade = 0;                       // numbers their ids
    int recruits = 0, limitedRecruits = 0;    // the second since the last one that was promised

    Figures figures;                          // races of a lifetime, the single ones among them
    std::array<Figures, 6> inRegion;          // those of the timetable, by region
    std::int64_t block = 0;                   // the block of four hours of the last race
    std::string wins;                         // a character for each race of that block: "1" won, else "0"
    int points = 0;                           // in that block
    std::array<std::string, 6> trophies;      // races won, by race group: their numbers with two digits

    // The races with a bet, open or settled. No bets are taken any more: these are of earlier days.
    std::set<int> bets, settledBets;

    Progress progress;                        // of missions and gifts
    std::vector<Visit> visits;                // the last days
    std::string earlyClaims;                  // of gifts, where an early server kept no visits: "1" or "0" for each
    std::vector<Offer> offers;                // Lumars for items, as the player was last told

    Tutorial tutorial;
    std::vector<Lumar> stable;
    std::vector<Run> runs;
    std::vector<Result> results;              // of the last year
    std::vector<FormerLumar> former;          // who have run them

    std::vector<MedalsEntry> medals;          // of the last days
    std::vector<InternationalEntry> internationals;
    std::vector<KingEntry> kings;
    SpecialCounts special;
    Stud stud;
    std::vector<Breeder> breeders;            // and their foals
    std::vector<Descent> descents;

    std::vector<Letter> letters;              // all of them, by id
    std::vector<Gift> gifts;
    PostState post;

    RanchState ranch;
    std::vector<RanchLumar> ranchLumars;      // of all regions
    std::vector<Legend> legends;
    std::vector<Acquaintance> acquaintances;
    Circle circle;

    // Nothing below is kept over a restart.
    std::time_t lastSeen = 0;
    int loginDate = 0;                        // of the last login, whose visit has today's gift
    // The last state-changing request and its answer: a re-send gets the same and books nothing.
    std::int64_t lastNumber = 0;              // 0 after a login
    std::string lastRequest;
    Record lastAnswer;
    // The last request that may be asked again under another number, and its answer.
    std::string settled;
    Record settledAnswer;

    void addPassword(const std::string& fresh);
    bool isPassword(const std::string& given) const;
    std::int64_t newLumarId() { return id * lumarsOfOwner + ++lumarsMade; }
    Lumar* lumar(std::int64_t wanted);
    const Lumar* everLumar(std::int64_t wanted) const;   // a former one, too
    void dismiss(std::int64_t lumar);         // she leaves the stable
    Run* run(std::int64_t lumar, Race race);
    Run* runIn(int wantedRegion, Race race);
    static Race oldestBet(std::time_t now) { return upcoming(now) - 100 * racesInBlock; }   // as players keep them
    void takeOver(const Lumar& lumar);        // her past counts as the player's
    void addTrophy(int group, int number);
    bool hasOpened(int which) const { return regions.find(char('0' + which)) != regions.npos; }
    void openRegion(int which) { regions += hasOpened(which) ? "" : std::to_string(which); }
    void addItems(const std::string& gift);   // an item string with "/"
};

void columns(Row& row, Account& account);     // but for the lists

inline constexpr int mostActionPoints = 100;
int actionPoints(const Account& account, std::time_t now);
// Each point spent moves the race at which they are full again on by one. False when they don't reach.
bool spendActionPoints(Account& account, int points, std::time_t now);

}  // namespace server
