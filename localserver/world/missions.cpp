// Counts missions and days.
#include "world/missions.h"

#include "world/account.h"

#include <algorithm>
#include <utility>

namespace server {

using enum Task;

constinit const std::array<Mission, missionCount> missions{{
    {1, OwnersMissions, 9, {1000, 30, 9, 5}},  {2, Training, 10, {100, 0, 0, 0}},  {3, Renaming, 3, {100, 0, 0, 0}},
    {4, FirstStory, 1, {300, 5, 0, 0}},        {5, Entry, 1, {100, 0, 12, 1}},     {6, Fragments, 1, {100, 0, 8, 1}},
    {7, Password, 1, {0, 5, 0, 0}},            {8, Drink, 3, {0, 0, 12, 2}},       {9, StoryG3, 3, {200, 0, 0, 0}},
    {10, StoryG2, 2, {200, 0, 6, 10}},         {11, Login, 2, {100, 0, 0, 0}},     {12, Login, 3, {200, 0, 0, 0}},
    {13, Board, 100, {500, 0, 0, 0}},          {14, Login, 30, {0, 50, 9, 1}},     {15, Recruit, 100, {0, 10, 8, 5}},
    {16, Entry, 300, {1000, 0, 0, 0}},         {17, WinG3, 100, {1000, 0, 0, 0}},  {18, WinG2, 100, {2000, 0, 0, 0}},
    {19, WinG1, 50, {3000, 30, 0, 0}},         {20, WinG3, 3, {100, 0, 0, 0}},     {21, WinG2, 3, {150, 0, 0, 0}},
    {22, WinG1, 3, {200, 0, 3, 1}},            {23, Points, 300, {300, 3, 3, 2}},
}};

constinit const std::array<Payout, giftDays> dailyGifts{{
    {200, 0, 0, 0}, {0, 0, 12, 1}, {0, 10, 0, 0}, {0, 0, 8, 10}, {500, 0, 0, 0}, {0, 0, 9, 3}, {}}};

void columns(Row& row, Progress& p) { row(p.done, p.block, p.earlyDay, p.logins, p.earlyGift); }
void columns(Row& row, Visit& v) { row(v.date, v.gift, v.giftClaimed, v.chestOpened); }

int count(Account& account, Task task, int times, bool ofSeason) {
    int moved = 0;
    for (const Mission& mission : missions) {
        int& done = account.progress.done[std::size_t(mission.slot)];
        if (mission.task != task || done >= mission.target || times < 1 || (mission.ofSeason() && !ofSeason)) continue;
        done = std::min(done + times, mission.target);
        moved = 1;
        if (mission.forOwners() && done == mission.target) count(account, OwnersMissions);
    }
    return moved;
}

namespace {

// How a claim is remembered. A season's mission can be claimed once in each of them.
constexpr int slots = 100;
int claimOf(const Account& account, const Mission& mission) {
    return (mission.ofSeason() ? int(account.progress.block) * slots : 0) + mission.slot;
}

}  // namespace

bool isClaimed(const Account& account, const Mission& mission) {
    return account.claimedMissions.contains(claimOf(account, mission));
}

void claim(Account& account, const Mission& mission) { account.claimedMissions.insert(claimOf(account, mission)); }

int valueOf(const Account& account, const Mission& mission) {
    if (!isClaimed(account, mission)) return account.progress.done[std::size_t(mission.slot)];
    return mission.ofSeason() ? -1 : mission.target + 1;
}

bool ownersMissionsDone(const Account& account) {
    return std::ranges::all_of(missions, [&](const Mission& mission) {
        return !mission.forOwners() || valueOf(account, mission) >= mission.target;
    });
}

void followSeason(Account& account, std::int64_t block) {
    constexpr int remembered = 100;           // seasons
    if (account.progress.block == block) return;
    account.progress.block = block;
    for (const Mission& mission : missions) {
        if (mission.ofSeason()) account.progress.done[std::size_t(mission.slot)] = 0;
    }
    std::erase_if(account.claimedMissions, [&](int claim) {
        return claim >= slots && claim / slots < block - remembered;
    });
}

namespace {

auto visitOn(auto& account, int date) {
    const auto found = std::ranges::find(account.visits, date, &Visit::date);
    return found == account.visits.end() ? nullptr : &*found;
}

Visit& visitNow(Account& account, std::time_t now) {
    constexpr std::size_t remembered = 100;
    const int today = int(now / day);
    if (Visit* visit = visitOn(account, today)) return *visit;
    const Visit* yesterday = visitOn(account, today - 1);
    const int gift = yesterday ? yesterday->gift % giftDays + 1 : 1;
    if (account.visits.size() >= remembered) account.visits.erase(account.visits.begin());
    count(account, Login);
    return account.visits.emplace_back(Visit{.date = today, .gift = gift});
}

}  // namespace

void countLogin(Account& account, std::time_t now) {
    Progress& progress = account.progress;
    ++progress.logins;
    if (account.visits.empty()) {
        const int inARow = std::min(progress.earlyGift, int(account.earlyClaims.size()));
        for (int gift = 1; gift <= inARow; ++gift) {
            const bool claimed = account.earlyClaims[std::size_t(gift - 1)] == '1';
            account.visits.push_back({.date = progress.earlyDay - inARow + gift, .gift = gift, .giftClaimed = claimed});
        }
    }
    account.loginDate = visitNow(account, now).date;
}

int todaysGift(const Account& account) {
    const Visit* today = visitOn(account, account.loginDate);
    return today ? today->gift : 0;
}

std::string claimedGifts(const Account& account) {
    std::string claimed(giftDays, '0');
    const int today = todaysGift(account);
    for (int gift = 1; gift <= today; ++gift) {
        const Visit* visit = visitOn(account, account.loginDate - today + gift);
        if (visit && visit->giftClaimed) claimed[std::size_t(gift - 1)] = '1';
    }
    return claimed;
}

void claimTodaysGift(Account& account) {
    if (Visit* today = visitOn(account, account.loginDate)) today->giftClaimed = true;
}

bool openChest(Account& account, std::time_t now) { return !std::exchange(visitNow(account, now).chestOpened, true); }

}  // namespace server
