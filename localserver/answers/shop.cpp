// The shop's packages, and Lumars for items.
#include "answers/blocks.h"
#include "world/characters.h"
#include "world/shop.h"

#include <iterator>

namespace server {
namespace {

constexpr int noDate = -9999;
constexpr std::size_t currency = 3;                       // the item that pays for a Lumar

Record packageList(Context&, const Request&, Account&) {
    Record reply = success().count(std::int64_t(packages.size()));
    for (const Package& package : packages) {
        reply.add(package.id, "galvory.package" + std::to_string(package.id), package.type).text("");
        reply.add(package.price, package.credits, package.coin, package.items, "", "", noDate, noDate);
        reply.add(int(package.oneTime));
    }
    return reply;
}

Record offerList(Context& context, const Request&, Account& account) {
    account.offers = offersAt(context.now);
    const auto seconds = [&](std::time_t date) { return date ? date - context.now : noDate; };
    Record reply = success().count(std::int64_t(account.offers.size()));
    for (const Offer& offer : account.offers) {
        const Character& star = characterOf(exchangeStars[offer.star]);
        reply.add(offer.star + 1).text(star.name).add(5, int(SR), star.region, star.number);
        reply.zeros(3).add(int(currency), offer.price, seconds(offer.from), seconds(offer.until));
    }
    return reply;
}

Record exchange(Context& context, const Request& request, Account& account) {
    const std::size_t row = std::size_t(request.number("offer"));
    if (request.number("payment") != 1 || row > account.offers.size()) return refusal(0);
    const Offer& offer = account.offers[row - 1];
    if (!offer.isOpen(context.now) || offer.star < 0 || offer.star >= int(std::size(exchangeStars))) return refusal(0);
    if (int(account.stable.size()) >= account.stableSpaces) {
        return refusal(1).add(0, int(account.stable.size()), account.stableSpaces);
    }
    int& held = account.items[currency];
    if (held < offer.price) return refusal(2).add(held);
    held -= offer.price;
    const Lumar& lumar = context.world.addLumar(account, newcomer(account.id, SR, 0, exchangeStars[offer.star]));
    Record reply = success().add(int(account.stable.size()), held, account.items[4]).count(1);
    addLumar(reply, lumar, context.now);
    return reply;
}

Record paymentLumars(Context&, const Request&, Account&) { return success(); }   // nobody sells any

// Opens once a day.
Record chest(Context& context, const Request&, Account& account) {
    constexpr int credits = 20, cards = 5;
    const std::int64_t untilMidnight = day - context.now % day;
    if (!openChest(account, context.now)) return refusal(1).add(untilMidnight);
    context.world.book(account, Credits, credits, "chest");
    account.stud.cards += cards;
    Record reply = success().add(credits, 0, 0);
    reply.add(account.balance[Credits], account.balance[Coin], account.balance[Gold]);
    reply.zeros(7).add(account.stud.cards, 0);         // food, jockey coupons
    reply.zeros(9);                                       // not used
    return reply.add(newGifts(account, context.now), untilMidnight);
}

}  // namespace

const Family shopAnswers = {
    {"P06", Port::Shop, paymentLumars, "vldupk"},
    {"P07", Port::Shop, chest, "vldupkRn", {parameter("package", 6, 6)}},
    {"P05", Port::Record, packageList, "fvldupk"},
    {"H15", Port::Other, offerList, "vldupkn"},
    {"U30", Port::Game, exchange, "vldupkRn", {parameter("payment", 1, 2), parameter("offer", 1, 50)}},
};

}  // namespace server
