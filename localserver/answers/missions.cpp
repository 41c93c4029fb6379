// Missions and the daily gift.
#include "answers/blocks.h"

#include <algorithm>

namespace server {
namespace {

// Missions: reach a number, claim credits. The values are the server's.
struct Mission {
    int slot, kind, type, target, credits;
};
constexpr Mission missions[] = {{1, 1, 1, 1, 50}, {2, 2, 3, 10, 100}, {3, 3, 3, 3, 30}};

Record events(Context&, const Request&, Account&) {
    Record reply = success();
    reply.add(0).count(std::int64_t(std::size(missions)));
    for (const Mission& mission : missions) {
        reply.add(mission.slot, mission.kind, mission.slot, mission.type).zeros(4).add(mission.target, "0~");
        reply.add(mission.credits).zeros(3).add("");
    }
    return reply.count(0).add("");
}

Record missionValues(Context&, const Request&, Account& account) {
    Record reply = success();
    reply.add(0).count(std::int64_t(std::size(missions)));
    // At its target a mission can be claimed; past it, it has been.
    for (const Mission& mission : missions) {
        reply.add(mission.target + int(account.claimedMissions.count(mission.slot)));
    }
    return reply.add(0);
}

Record claimMission(Context& context, const Request& request, Account& account) {
    const auto mission = std::ranges::find(missions, int(request.number("mission")), &Mission::slot);
    if (mission == std::end(missions)) return refusal(1).add(0);
    if (!account.claimedMissions.insert(mission->slot).second) return refusal(2).add(mission->target + 1);
    context.world.book(account, Credits, mission->credits, "mission");
    return success().add(mission->target + 1, account.balance[Credits], account.balance[Coin], mission->credits, 0,
                         "0~");
}

Record dailyGift(Context& context, const Request& request, Account& account) {
    char& claimed = account.giftDays[std::size_t(request.number("day") - 1)];
    if (claimed == '1') return refusal(1).add(loginDay, account.giftDays);
    claimed = '1';
    context.world.book(account, Credits, 100, "daily gift");
    return success().add(account.giftDays, account.balance[Credits], account.balance[Coin], 100, 0, "0~").count(0);
}

}  // namespace

const Family missionAnswers = {
    {"U09", Port::Record, events, "vlduR", {parameter("events loaded", 0, 1), parameter("gift plan", 0, largest)}},
    {"U13", Port::Game, claimMission, "fvldupkRn", {parameter("mission", 1, 50)}},
    {"U21", Port::Game, dailyGift, "vldupkRn", {parameter("day", 1, 7), parameter("chosen Lumar", 0, 5)}},
    {"U22", Port::Game, missionValues, "vldu"},
};

}  // namespace server
