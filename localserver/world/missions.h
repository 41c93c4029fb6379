// Missions, and the gifts for days in a row.
#pragma once
#include "world/row.h"

#include <array>
#include <cstdint>
#include <ctime>
#include <string>

namespace server {

struct Account;

// At most one kind of item beside credits and coin.
struct Payout {
    int credits = 0, coin = 0, item = 0, quantity = 0;
    std::string items() const { return item ? "1~" + std::to_string(item) + "~" + std::to_string(quantity) + "~" : "0~"; }
};

// What missions count. The last ones of them count within a season, a block of the timetable.
enum class Task {
    OwnersMissions, Training, Renaming, FirstStory, Entry, Fragments, Password, Drink, StoryG3, StoryG2, Login, Board,
    Recruit, WinG3, WinG2, WinG1, Points
};
struct Mission {
    int slot;                                 // also the number of its text
    Task task;
    int target;
    Payout reward;
    bool forOwners() const { return slot <= 10; }        // new ones; they come first
    bool ofSeason() const { return slot >= 20; }
};
inline constexpr int missionCount = 23;
extern const std::array<Mission, missionCount> missions;

struct Progress {
    std::array<int, missionCount + 1> done{};            // by slot
    std::int64_t block = 0;                              // of the season's missions
    int logins = 0;
    int earlyDay = 0, earlyGift = 0;                     // of the last login, where an early server kept no visits
};
void columns(Row& row, Progress& progress);

// A day on which the player has been here, and what it has brought. It is remembered by its date: nothing comes twice when
// the clock is set back.
struct Visit {
    int date = 0, gift = 0;                              // days since 1970; which gift, 1 to 7
    bool giftClaimed = false, chestOpened = false;
};
void columns(Row& row, Visit& visit);

// 1 when a mission has come nearer to its goal, as replies tell it. What happened in an earlier season counts for the
// lasting missions only.
int count(Account& account, Task task, int times = 1, bool ofSeason = true);
// As the game reads it: claimed is what lies past the target, or below 0 for those of a season.
int valueOf(const Account& account, const Mission& mission);
bool isClaimed(const Account& account, const Mission& mission);
void claim(Account& account, const Mission& mission);
bool ownersMissionsDone(const Account& account);               // whether or not their gifts have been claimed
void followSeason(Account& account, std::int64_t block);       // a new one: its missions begin anew

constexpr int giftDays = 7;
extern const std::array<Payout, giftDays> dailyGifts;               // the last day brings a Lumar instead
void countLogin(Account& account, std::time_t now);            // each day in a row has its gift
// Of the day of the last login: its gift, 1 to 7, and a "1" for each of those up to it that has been claimed, else "0".
int todaysGift(const Account& account);
std::string claimedGifts(const Account& account);
void claimTodaysGift(Account& account);
bool openChest(Account& account, std::time_t now);             // false when it has been opened today

}  // namespace server
