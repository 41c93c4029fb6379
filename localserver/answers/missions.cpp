// Missions and the daily gift.
#include "answers/blocks.h"
#include "world/characters.h"
#include "world/shop.h"

#include <algorithm>
#include <iterator>

namespace server {
namespace {

constexpr int noDate = -9999;

void addGiftPlan(Record& reply) {
    reply.add(1, noDate, noDate);                         // the plan's number, its start and end
    for (int day = 1; day <= giftDays; ++day) {
        const Payout& gift = dailyGifts[std::size_t(day - 1)];
        std::string lumars;
        if (day == giftDays) {
            lumars = std::to_string(std::size(giftStars)) + "~";
            for (const int star : giftStars) {
                lumars += toTransport(characterOf(star).name) + "~";
                for (const int value : {characterOf(star).region, star, 5, int(SR)}) lumars += std::to_string(value) + "~";
            }
        }
        reply.add(gift.credits, gift.coin, gift.items(), lumars.empty() ? 0 : 1, lumars, 0, "");   // five stars, six
    }
}

Record events(Context&, const Request&, Account&) {
    Record reply = success();
    addGiftPlan(reply);
    reply.count(missionCount);
    for (const Mission& mission : missions) {
        const int type = mission.forOwners() ? 1 : mission.ofSeason() ? 5 : 3;
        reply.add(mission.slot, mission.slot, mission.slot, type).zeros(4).add(mission.target, mission.reward.items());
        reply.add(mission.reward.credits, mission.reward.coin).zeros(2).add("");
    }
    return reply.count(0).add("");                        // no banners
}

Record missionValues(Context&, const Request&, Account& account) {
    Record reply = success().add(account.progress.block).count(missionCount);
    for (const Mission& mission : missions) reply.add(valueOf(account, mission));
    return reply.add(0);                                  // new Lumars
}

void give(Context& context, Account& account, const Payout& reward, std::string_view why) {
    if (reward.credits) context.world.book(account, Credits, reward.credits, why);
    if (reward.coin) context.world.book(account, Coin, reward.coin, why);
    if (reward.item) account.items[std::size_t(reward.item)] += reward.quantity;
}

Record claimMission(Context& context, const Request& request, Account& account) {
    const auto mission = std::ranges::find(missions, int(request.number("mission")), &Mission::slot);
    const auto refuse = [&](int reason, int value) {
        return refusal(reason).add(value, account.balance[Credits], account.balance[Coin]);
    };
    if (mission == missions.end()) return refuse(1, 0);
    const int value = valueOf(account, *mission);
    if (isClaimed(account, *mission)) return refuse(2, value);
    if (value < mission->target) return refuse(1, value);
    claim(account, *mission);
    const Payout& reward = mission->reward;
    give(context, account, reward, "mission");
    return success().add(valueOf(account, *mission), account.balance[Credits], account.balance[Coin], reward.credits,
                         reward.coin, reward.items());
}

Record dailyGift(Context& context, const Request& request, Account& account) {
    const int day = int(request.number("day")), chosen = int(request.number("chosen Lumar"));
    const std::string claimed = claimedGifts(account);
    const bool isClaimed = claimed[std::size_t(day - 1)] == '1';
    if (isClaimed || day != todaysGift(account)) {
        return refusal(isClaimed ? 1 : 2).add(todaysGift(account), claimed, account.balance[Credits], account.balance[Coin]);
    }
    if (int(account.stable.size()) >= account.stableSpaces) {
        return refusal(3).add(int(account.stable.size()), account.stableSpaces);
    }
    const bool bringsLumar = day == giftDays;
    if (bringsLumar && chosen == 0) return refusal(0);
    claimTodaysGift(account);
    const Payout& gift = dailyGifts[std::size_t(day - 1)];
    give(context, account, gift, "daily gift");
    Record reply = success().add(claimedGifts(account), account.balance[Credits], account.balance[Coin], gift.credits,
                                 gift.coin, gift.items());
    reply.count(bringsLumar);
    if (bringsLumar) {
        const Lumar lumar = newcomer(account.id, SR, 0, giftStars[chosen - 1]);
        addLumar(reply, context.world.addLumar(account, lumar), context.now);
    }
    return reply;
}

}  // namespace

const Family missionAnswers = {
    {"U09", Port::Record, events, "vlduR", {parameter("events loaded", 0, 1), parameter("gift plan", 0, largest)}},
    {"U13", Port::Game, claimMission, "fvldupkRn", {parameter("mission", 1, 50)}},
    {"U21", Port::Game, dailyGift, "vldupkRn", {parameter("day", 1, 7), parameter("chosen Lumar", 0, 5)}},
    {"U22", Port::Game, missionValues, "vldu"},
};

}  // namespace server
