// The ranch: Lumars who don't race yet. They may go to the stable, to another region and to other players.
#pragma once
#include "world/lumar.h"

#include <vector>

namespace server {

struct Account;

struct RanchLumar {
    int at = 1;                               // the region of the ranch she is on
    bool atAuction = false;                   // nothing can be done with her
    bool bound = false;                       // she can't go to another player
    bool given = false;                       // another player has given her, and the new owner doesn't know yet
    Lumar lumar;
};
void columns(Row& row, RanchLumar& each);

struct RanchState {
    bool settled = false;                     // the first ones have come
    bool transfersOpen = false;               // Lumars and foals may go to other players
};
void columns(Row& row, RanchState& state);

inline constexpr int ranchSpaces = 20;

void settleRanch(Account& account);           // the first Lumars and legends, where there have been none
int countOnRanch(const Account& account, int region);
int countGiven(const Account& account);       // on the ranch of the region played
std::vector<RanchLumar*> onRanch(Account& account);        // the same ranch, in their order

}  // namespace server
