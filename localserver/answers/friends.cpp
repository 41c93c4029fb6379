// Friends: the list with its requests, asking, agreeing, parting.
#include "answers/blocks.h"
#include "world/rankings.h"

#include <algorithm>

namespace server {
namespace {

// How a friend appears in the list.
void addFriend(Record& reply, Context& context, std::int64_t user) {
    const Standing s = lifeOf(context.world, user, context.now);
    reply.add(s.user, std::to_string(s.portrait)).text(s.name).add(s.room, std::to_string(s.region));
    addFigures(reply, s.figures);
    reply.zeros(4);                                          // titles
}

Record friends(Context& context, const Request&, Account& account) {
    account.circle.newRequests = 0;
    Record rows;
    int count = 0;
    for (const Acquaintance& each : account.acquaintances) {
        if (each.kind == Acquaintance::AskedByPlayer) continue;
        ++count;
        if (each.kind == Acquaintance::Friend) {
            rows.add(1);
            addFriend(rows, context, each.user);
            continue;
        }
        const Standing s = lifeOf(context.world, each.user, context.now);
        rows.add(2, s.user, s.room, std::to_string(s.portrait)).text(s.name);
        for (const int wins : s.figures.wins) rows.add(wins);
    }
    return success().count(count).append(rows);
}

// Friends, those who ask and owners who are about to agree take a place each. A player who was asked may never answer.
bool isFull(const Account& account) {
    const auto takesPlace = [](const Acquaintance& a) { return a.kind != Acquaintance::AskedByPlayer || a.answer != 0; };
    return std::ranges::count_if(account.acquaintances, takesPlace) >= mostFriends;
}

Record ask(Context& context, const Request& request, Account& account) {
    constexpr std::time_t thinking = 30;
    const std::int64_t user = request.number("player");
    const Standing asked = lifeOf(context.world, user, context.now);
    if (user == account.id) return refusal(6);
    if (asked.user == 0) return refusal(1);
    if (const Acquaintance* known = acquaintance(account, user)) {
        if (known->kind == Acquaintance::Friend) return refusal(4).text(asked.name);
        if (known->kind == Acquaintance::AskedByPlayer) return refusal(5).text(asked.name);
    }
    if (isFull(account)) return refusal(2).add(mostFriends);
    Account* other = context.world.find(user);
    if (other && isFull(*other)) return refusal(3);
    if (acquaintance(account, user)) {                       // who has asked the player needn't agree any more
        befriend(context.world, account, user);
        return refusal(4).text(asked.name);
    }
    account.acquaintances.push_back({user, Acquaintance::AskedByPlayer, other ? 0 : context.now + thinking});
    if (other) {
        other->acquaintances.push_back({account.id, Acquaintance::AsksPlayer});
        ++other->circle.newRequests;
    }
    return success().text(asked.name).add(0);
}

Record requests(Context&, const Request&, Account&) { return success(); }

Record agree(Context& context, const Request& request, Account& account) {
    const std::int64_t user = request.number("player");
    const Acquaintance* known = acquaintance(account, user);
    if (user == account.id) return refusal(2);
    if (!known || known->kind == Acquaintance::AskedByPlayer) return refusal(1);
    if (known->kind != Acquaintance::Friend) {               // else both have asked, or the answer was lost
        const Account* other = context.world.find(user);
        if (other && isFull(*other)) return refusal(3);
        befriend(context.world, account, user);
    }
    Record reply = success();
    addFriend(reply, context, user);
    return reply;
}

Record part(Context& context, const Request& request, Account& account) {
    const Acquaintance* known = acquaintance(account, request.number("player"));
    const int kind = request.number("request") == 1 ? Acquaintance::AsksPlayer : Acquaintance::Friend;
    if (known && known->kind == kind) forget(context.world, account, known->user);
    return success().add(countOf(account, Acquaintance::Friend), countOf(account, Acquaintance::AsksPlayer));
}

constexpr Field player = parameter("player", 1, largest);

}  // namespace

const Family friendAnswers = {
    {"F01", Port::Group, friends, "fvldupk"},
    {"F03", Port::Group, ask, "fvldfupkRn", {player}},
    {"F04", Port::Group, requests, "fvfldupkf"},
    {"F05", Port::Group, agree, "vfldupkRn", {player}},
    {"F06", Port::Group, part, "fvldupkRnf", {player, parameter("request", 0, 1)}},
};

}  // namespace server
