// Who is whose friend.
#include "world/friends.h"

#include "world/chance.h"
#include "world/world.h"

#include <algorithm>

namespace server {

void columns(Row& row, Acquaintance& a) { row(a.user, a.kind, a.answer); }
void columns(Row& row, Circle& c) { row(c.begun, c.newRequests, c.membership, c.applications); }

const Acquaintance* acquaintance(const Account& account, std::int64_t user) {
    const auto found = std::ranges::find(account.acquaintances, user, &Acquaintance::user);
    return found == account.acquaintances.end() ? nullptr : &*found;
}

int countOf(const Account& account, Acquaintance::Kind kind) {
    return int(std::ranges::count(account.acquaintances, int(kind), &Acquaintance::kind));
}

namespace {

void remove(Account& account, std::int64_t user) {
    std::erase_if(account.acquaintances, [&](const Acquaintance& a) { return a.user == user; });
}

void begin(Account& account) {
    constexpr int friends = 3, requests = 2;
    account.circle = {true, requests};
    const std::vector<Owner>& all = owners();
    const std::size_t first = std::size_t(Dice{account.id}(0, int(all.size()) - 1));
    for (std::size_t i = 0; i < friends + requests; ++i) {
        const Owner& owner = all[(first + i * 7) % all.size()];
        if (acquaintance(account, owner.id)) continue;
        account.acquaintances.push_back({owner.id, i < friends ? Acquaintance::Friend : Acquaintance::AsksPlayer});
    }
}

}  // namespace

void befriend(World& world, Account& account, std::int64_t user) {
    remove(account, user);
    account.acquaintances.push_back({user, Acquaintance::Friend});
    Account* other = world.find(user);
    if (!other) return;
    remove(*other, account.id);
    other->acquaintances.push_back({account.id, Acquaintance::Friend});
}

void forget(World& world, Account& account, std::int64_t user) {
    remove(account, user);
    if (Account* other = world.find(user)) remove(*other, account.id);
}

void followFriends(Account& account, std::time_t now) {
    if (!account.circle.begun) begin(account);
    for (Acquaintance& each : account.acquaintances) {
        if (each.kind != Acquaintance::AskedByPlayer || each.answer == 0 || now < each.answer) continue;
        each = {each.user, Acquaintance::Friend};
    }
}

bool isOnline(const World& world, std::int64_t user, std::time_t now) {
    constexpr std::time_t visit = 10 * 60, stillThere = 60;
    const auto account = world.all().find(user);
    if (account != world.all().end()) return now - account->second.lastSeen <= stillThere;
    const Owner* owner = findOwner(user);
    return owner && Dice{user, now / visit}(0, 100) < 15 + owner->activity / 2;
}

}  // namespace server
