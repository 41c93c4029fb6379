// Who lives on the ranches.
#include "world/ranch.h"

#include "world/account.h"
#include "world/recruits.h"

#include <algorithm>

namespace server {

void columns(Row& row, RanchLumar& each) {
    row(each.at, each.atAuction, each.bound, each.given, each.lumar);
}

void columns(Row& row, RanchState& state) { row(state.settled, state.transfersOpen); }

void settleRanch(Account& account) {
    // An earlier server let players and their Lumars into a region that they had never opened.
    account.openRegion(account.region);
    for (const RanchLumar& each : account.ranchLumars) account.openRegion(each.at);
    if (account.ranch.settled) return;
    account.ranch.settled = true;
    const auto arrive = [&](Lumar lumar) -> RanchLumar& {
        lumar.id = account.newLumarId();
        return account.ranchLumars.emplace_back(RanchLumar{.at = account.region, .lumar = std::move(lumar)});
    };
    // As many as combine into one, and one to spare, who came with the account and stays with it.
    const Lumar same = newcomer(account.id, SR, account.region);
    for (int i = 0; i < 6; ++i) arrive(same).bound = i == 5;
    arrive(newcomer(account.id, SR, account.region)).atAuction = true;
    firstLegends(account);
}

int countOnRanch(const Account& account, int region) {
    return int(std::ranges::count(account.ranchLumars, region, &RanchLumar::at));
}

int countGiven(const Account& account) {
    return int(std::ranges::count_if(account.ranchLumars,
                                     [&](const RanchLumar& each) { return each.given && each.at == account.region; }));
}

std::vector<RanchLumar*> onRanch(Account& account) {
    std::vector<RanchLumar*> all;
    for (RanchLumar& each : account.ranchLumars) {
        if (each.at == account.region) all.push_back(&each);
    }
    return all;
}

}  // namespace server
