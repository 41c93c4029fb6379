// Counts missions and days.
#include "world/missions.h"

#include "world/account.h"

#include <algorithm>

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

void columns(Row& row, Progress& p) { row(p.done, p.block, p.lastDay, p.logins, p.giftDay); }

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

int valueOf(const Account& account, const Mission& mission) {
    const bool claimed = account.claimedMissions.contains(mission.slot);
    // A season's mission shows as open from its target on, so the claimed one starts again from nothing.
    if (mission.ofSeason()) return claimed ? 0 : account.progress.done[std::size_t(mission.slot)];
    return claimed ? mission.target + 1 : account.progress.done[std::size_t(mission.slot)];
}

bool ownersMissionsClaimed(const Account& account) {
    return std::ranges::all_of(missions, [&](const Mission& mission) {
        return !mission.forOwners() || account.claimedMissions.contains(mission.slot);
    });
}

void followSeason(Account& account, std::int64_t block) {
    if (account.progress.block == block) return;
    account.progress.block = block;
    for (const Mission& mission : missions) {
        if (!mission.ofSeason()) continue;
        account.progress.done[std::size_t(mission.slot)] = 0;
        account.claimedMissions.erase(mission.slot);
    }
}

void countLogin(Account& account, std::time_t now) {
    Progress& progress = account.progress;
    const std::int64_t today = now / 86'400;
    ++progress.logins;
    if (today == progress.lastDay) return;
    const bool inARow = today == progress.lastDay + 1 && progress.giftDay < giftDays;
    if (!inARow) account.giftDays.assign(giftDays, '0');
    progress.giftDay = inARow ? progress.giftDay + 1 : 1;
    progress.lastDay = today;
    count(account, Login);
}

}  // namespace server
