// Recruitment, stable space, and fragments that become Lumars.
#include "answers/blocks.h"
#include "world/advancement.h"
#include "world/chance.h"
#include "world/characters.h"
#include "world/recruits.h"

#include <algorithm>

namespace server {
namespace {

constexpr int mostSpaces = 499, newSpaces = 10;       // more than that don't grow any further
constexpr int spacesPrice = 100, spacesGold = 30;
constexpr int starsOnArrival = 5;                     // a new SSR has six, which count as five until she advances

Record event(Context& context, const Request&, Account&) {
    const std::vector<int> stars = featured(context.now);
    const std::time_t seconds = weekEnd(context.now) - context.now;
    Record reply = success().count(std::int64_t(stars.size())).add(0, (seconds + 59) / 60);
    int number = 0;
    for (const int star : stars) {
        const Character& she = characterOf(star);
        reply.add(++number, star).text(she.name);
        reply.add(starsOnArrival, int(SSR), she.region, "");
    }
    return reply;
}

Lumar& join(Context& context, Account& account, Rarity rarity, int region, int character = 0) {
    return context.world.addLumar(account, newcomer(account.id, rarity, region, character));
}

Record recruit(Context& context, const Request& request, Account& account) {
    const int asked = int(request.number("recruits")), type = int(request.number("type"));
    if (asked != 1 && asked != 10) return refusal(0);
    int& held = account.items[std::size_t(tickets[type].item)];
    if (int(account.stable.size()) + asked > account.stableSpaces) {
        return refusal(2).add(0, int(account.stable.size()), account.stableSpaces);
    }
    if (held < asked) return refusal(8 + type).add(held);
    held -= asked;

    Yield gained{};
    std::vector<Lumar> decomposed;
    std::vector<std::int64_t> joined;
    const std::vector<int> stars = featured(context.now);
    for (int i = 0; i < asked; ++i) {
        const bool limited = type == LimitedTicket;
        const bool promised = limited && ++account.limitedRecruits >= featuredAfter;
        if (promised) account.limitedRecruits = 0;
        ++account.recruits;
        // A new player's first ten: one SR, an N, and none above.
        const bool first = account.tutorial.step == Tutorial::Begun;
        const Rarity rarity = first      ? (i == 0 ? SR : i == 1 ? N : std::min(context.world.nextRarity(type), R))
                              : promised ? SSR
                                         : context.world.nextRarity(type);
        if (rarity == N) {
            const int roll = between(1, 10), grade = roll <= 7 ? 1 : roll <= 9 ? 2 : 3;   // worth less than the ticket
            Lumar& lumar = decomposed.emplace_back(makeLumar(account.id, between(1, 2500), grade));
            lumar.cardClass = grade;
            const Yield& yield = yieldOf(grade);
            gained = {gained.credits + yield.credits, gained.fragments + yield.fragments, gained.item6 + yield.item6};
        } else {
            const bool star = limited && rarity == SSR;
            joined.push_back(join(context, account, rarity, 0,
                                  star ? stars[std::size_t(between(0, int(stars.size()) - 1))] : 0).id);
        }
    }
    count(account, Task::Recruit, asked);
    context.world.book(account, Credits, gained.credits, "decomposed recruits");
    account.items[1] += gained.fragments;
    account.items[6] += gained.item6;

    if (account.tutorial.step == Tutorial::Begun) makePupil(*account.lumar(joined.front()));
    Record reply = success().add(stepAfterRecruitment(account), account.balance[Coin], account.balance[Credits], account.portrait);
    for (const std::size_t item : {1, 6, 8, 9, 10}) reply.add(account.items[item]);
    reply.add(account.recruits, account.limitedRecruits, int(account.stable.size()));
    reply.add(gained.credits, gained.fragments, gained.item6).count(std::int64_t(decomposed.size()));
    for (const Lumar& lumar : decomposed) {
        reply.add(lumar.region).text(lumar.name);
        reply.add(lumar.level(), lumar.picture, lumar.grade, lumar.cardClass);
    }
    reply.count(std::int64_t(joined.size()));
    for (const std::int64_t id : joined) addLumar(reply, *account.lumar(id), context.now);
    return reply;
}

Record buySpace(Context& context, const Request&, Account& account) {
    if (account.stableSpaces > mostSpaces) return refusal(2).add(account.stableSpaces);
    if (!context.world.book(account, Coin, -spacesPrice, "stable space")) return tooLittle(account, Coin);
    account.stableSpaces += newSpaces;
    return success().add(account.balance[Coin], account.stableSpaces);
}

Record buySpaceForGold(Context& context, const Request&, Account& account) {
    if (account.stableSpaces > mostSpaces) return refusal(2).add(account.stableSpaces);
    if (!context.world.book(account, Gold, -spacesGold, "stable space")) return tooLittle(account, Gold);
    account.stableSpaces += newSpaces;
    return success().add(account.balance[Gold], account.stableSpaces);
}

Record combineFragments(Context& context, const Request& request, Account& account) {
    constexpr int regions[] = {0, 1, 3, 4, 2, 5};         // of each kind of fragment; 0: any
    const int item = int(request.number("fragments"));
    const bool fiveStar = item < 31;
    int& held = account.items[std::size_t(item)];
    const int price = fiveStar ? 50 : 40;
    if (held < price) return refusal(1).add(held);
    if (int(account.stable.size()) >= account.stableSpaces) {
        return refusal(3).add(int(account.stable.size()), account.stableSpaces);
    }
    held -= price;
    const Lumar& lumar = join(context, account, fiveStar ? SR : R, regions[item - (fiveStar ? 25 : 31)]);
    Record reply = success().add(item, held, count(account, Task::Fragments)).count(1);
    addLumar(reply, lumar, context.now);
    return reply;
}

}  // namespace

const Family recruitmentAnswers = {
    {"B01", Port::Record, event, "vld"},
    {"B02", Port::Recruit, recruit, "fvldupknR", {parameter("recruits", 1, 10), parameter("type", 1, 3), parameter("payment", 0, 0)}},
    {"B11", Port::Ranch, buySpace, "vffldupkn"},
    {"B19", Port::Game, combineFragments, "vldupkRn", {parameter("fragments", 25, 36)}},
    {"H04", Port::Other, buySpaceForGold, "fvfldupkn"},
};

}  // namespace server
