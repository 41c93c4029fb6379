// Balances and items: exchanges, purchases and gifts of gold.
#include "answers/blocks.h"

#include <algorithm>
#include <iterator>

namespace server {
namespace {

constexpr int refill = 60;                                // action points

Record recoverActionPoints(Context& context, const Request& request, Account& account) {
    switch (request.number("kind")) {
    case 1:
        if (const int left = takeAdvert(context, account, 1)) return refusal(1).add(left);
        break;
    case 2:
        if (!context.world.book(account, Coin, -30, "action points")) return tooLittle(account, Coin);
        break;
    default:
        if (account.items[12] < 1) return refusal(2).add(account.items[12]);
        --account.items[12];
        count(account, Task::Drink);
    }
    account.actionsFull -= refill;
    Record reply = success().add(account.balance[Coin]);
    addActionPoints(reply, account, context.now);
    return reply.add(secondsLeft(account.advertFrom[1], context.now), account.items[12]);
}

struct Plan {
    int item, plan, quantity;
    Balance currency;
    int price;
};
constexpr Plan plans[] = {
    {6, 1, 100, Coin, 20},    {6, 2, 1000, Coin, 150},   {6, 3, 10'000, Coin, 1000},
    {8, 1, 1, Credits, 200},  {8, 2, 10, Credits, 1500}, {8, 3, 100, Credits, 10'000},
    {9, 1, 1, Coin, 20},      {9, 2, 10, Coin, 150},     {9, 3, 100, Coin, 1000},
    {10, 1, 1, Coin, 30},     {10, 2, 10, Coin, 225},    {10, 3, 100, Coin, 1500},
    {15, 1, 1, Coin, 20},     {15, 2, 10, Coin, 150},    {15, 3, 100, Coin, 1000},
};

Record buyItem(Context& context, const Request& request, Account& account) {
    const auto plan = std::ranges::find_if(plans, [&](const Plan& each) {
        return each.item == request.number("item") && each.plan == request.number("plan");
    });
    if (plan == std::end(plans)) return refusal(0);        // not for sale
    if (!context.world.book(account, plan->currency, -plan->price, "item")) return tooLittle(account, plan->currency);
    account.items[std::size_t(plan->item)] += plan->quantity;
    Record reply = success().add(account.balance[Credits], account.balance[Coin], "");
    addItems(reply, account);
    return reply;
}

Record transferGold(Context& context, const Request& request, Account& account) {
    const Receiver receiver = receiverIn(context, request, account);
    if (!receiver.exists()) return refusal(1);
    if (account.recoveryPassword.empty()) return refusal(2);
    if (!account.recoveryPassword.is(request.text("recovery password"))) return refusal(3);
    const std::int64_t amount = request.number("gold");
    if (!context.world.book(account, Gold, -amount, "gift to a player")) return tooLittle(account, Gold);
    if (receiver.account) context.world.book(*receiver.account, Gold, amount, "gift from a player");
    return success().add(account.balance[Gold]).text(receiver.name);
}

Record coinToCredits(Context& context, const Request& request, Account& account) {
    const int kind = int(request.number("kind"));
    constexpr int coin[] = {0, 0, 10, 50}, credits[] = {0, 20, 100, 500};
    if (kind == 1) {
        if (const int left = takeAdvert(context, account, 2)) return refusal(1).add(left);
    } else if (!context.world.book(account, Coin, -coin[kind], "credits")) {
        return tooLittle(account, Coin);
    }
    context.world.book(account, Credits, credits[kind], "exchange");
    const int left = secondsLeft(account.advertFrom[2], context.now);
    return success().add(account.balance[Credits], account.balance[Coin], left);
}

Record advertToCoin(Context& context, const Request&, Account& account) {
    if (const int left = takeAdvert(context, account, 3)) return refusal(1).add(left);
    context.world.book(account, Coin, 1, "advert");
    return success().add(account.balance[Coin], secondsLeft(account.advertFrom[3], context.now));
}

// Recruit tickets, normal ones for credits and advanced ones for coin: as the plans sell them, the largest first.
Record buyTickets(Context& context, const Request& request, Account& account) {
    const bool credits = request.number("kind") == 1;
    const Balance kind = credits ? Credits : Coin;
    const int ticket = credits ? 8 : 9, count = int(request.number("tickets"));
    int left = count, price = 0;
    for (auto plan = std::rbegin(plans); plan != std::rend(plans); ++plan) {
        if (plan->item != ticket) continue;
        price += left / plan->quantity * plan->price;
        left %= plan->quantity;
    }
    if (!context.world.book(account, kind, -price, "tickets")) return tooLittle(account, kind);
    account.items[std::size_t(ticket)] += count;
    return success().add(account.balance[Credits], account.balance[Coin], account.items[8], account.items[9]);
}

Record upgradePortrait(Context& context, const Request&, Account& account) {
    if (account.portraitPoints < 10) return refusal(1);
    if (!context.world.book(account, Gold, -5, "portrait")) return tooLittle(account, Gold);
    account.portraitPoints -= 10;
    return success().add(account.balance[Gold], ++account.portrait, account.portraitPoints);
}

}  // namespace

const Family balanceAnswers = {
    {"U04", Port::Game, recoverActionPoints, "fvldurpkn", {parameter("kind", 1, 3)}},
    {"U06", Port::Game, buyItem, "fvldupkRn", {parameter("item", 1, 36), parameter("plan", 1, 3)}},
    {"U23", Port::Game, transferGold, "vldupkRn",
     {parameter("receiver", 1, largest), plain("recovery password", 10), parameter("gold", 1, largest)}},
    {"U24", Port::Game, coinToCredits, "vldupkRn", {parameter("kind", 1, 3)}},
    {"U26", Port::Game, upgradePortrait, "vldupkn"},
    {"U27", Port::Game, advertToCoin, "vfldupkn"},
    {"U28", Port::Game, buyTickets, "fvlduRpkn", {parameter("kind", 1, 2), parameter("tickets", 1, 100)}},
};

}  // namespace server
