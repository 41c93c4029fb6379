// Advancement, decomposition and outfits.
#include "answers/blocks.h"
#include "world/advancement.h"
#include "world/life.h"
#include "world/looks.h"

#include <algorithm>

namespace server {
namespace {

// Lumars named by a request in so many slots, 0 being an empty one.
struct Named {
    std::vector<Lumar*> lumars;
    bool known = true, once = true;                       // each is the player's, and named once

    void take(Account& account, const Request& request, std::string_view slot, int slots) {
        for (int i = 1; i <= slots; ++i) {
            const std::int64_t id = request.number(std::string(slot) + std::to_string(i));
            if (id == 0) continue;
            Lumar* lumar = account.lumar(id);
            known = known && lumar;
            once = once && std::ranges::count(lumars, lumar) == 0;
            if (lumar) lumars.push_back(lumar);
        }
    }
    const Lumar* entered(const Account& account, std::time_t now) const {
        const auto found = std::ranges::find_if(lumars, [&](const Lumar* lumar) { return !mayLeave(account, *lumar, now); });
        return found == lumars.end() ? nullptr : *found;
    }
    void leave(Account& account) const {
        std::vector<std::int64_t> ids;
        for (const Lumar* lumar : lumars) ids.push_back(lumar->id);
        for (const std::int64_t id : ids) account.dismiss(id);
    }
};

Record combine(Context& context, const Request& request, Account& account) {
    Lumar* target = account.lumar(request.number("Lumar"));
    if (!target) return unknownLumar();
    if (target->entered) return enteredIn(target->entered);
    if (target->grade >= mostStars(*target)) return refusal(target->cardClass == SSR ? 7 : 9);

    Named all, same, region, sixStar;
    for (Named* group : {&all, &same}) group->take(account, request, "same ", 2);
    for (Named* group : {&all, &region}) group->take(account, request, "region ", 5);
    for (Named* group : {&all, &sixStar}) group->take(account, request, "six-star ", 1);
    if (!all.known) return unknownLumar();
    if (!all.once || std::ranges::count(all.lumars, target) > 0) return refusal(0);
    if (const Lumar* lumar = all.entered(account, context.now)) {
        Record reply = refusal(2).add(lumar->id);
        addRace(reply, lumar->entered);
        return reply;
    }
    const AdvancementNeeds& needs = needsOf(*target);
    const auto fit = [&](const Named& group, int need, auto suits) {
        return int(group.lumars.size()) == need && std::ranges::all_of(group.lumars, [&](const Lumar* lumar) {
                   return lumar->region == target->region && suits(*lumar);
               });
    };
    const int regionNeed = std::max(needs.fourStar, needs.fiveStar), regionStars = needs.fourStar ? 4 : 5;
    if (!fit(same, needs.same, [&](const Lumar& l) { return l.character == target->character; })) return refusal(3).add(needs.same);
    if (!fit(region, regionNeed, [&](const Lumar& l) { return countedStars(l) == regionStars; })) return refusal(4).add(regionNeed);
    if (!fit(sixStar, needs.sixStar, [](const Lumar& l) { return countedStars(l) == 6; })) return refusal(5).add(needs.sixStar);
    if (account.items[6] < needs.item6) return Record().add("NI", 6, account.items[6]);
    account.items[6] -= needs.item6;
    advance(*target);
    if (account.tutorial.advancing) ++account.tutorial.advancements;
    const std::int64_t id = target->id;
    all.leave(account);

    const Lumar& l = *account.lumar(id);                  // the others have moved up
    Record reply = success().add(int(account.stable.size()), l.grade, l.advanced, l.racesAllowed(), l.ceiling());
    for (const int value : l.ability) reply.add(value);
    for (const int value : l.most) reply.add(value);
    reply.add(l.turf, l.dirt, l.level());
    for (const int value : l.distance) reply.add(value);
    for (const int value : l.skill) reply.add(value);
    reply.add(l.growthBoards, l.story.chapter, l.story.races, l.story.result(), l.condition());
    return reply.add(account.items[6], account.items[7], 0);   // no mission
}

Record decompose(Context& context, const Request& request, Account& account) {
    Named named;
    named.take(account, request, "", 10);
    if (!named.known) return unknownLumar();
    if (!named.once || named.lumars.empty()) return refusal(0);
    if (const Lumar* lumar = named.entered(account, context.now)) {
        Record reply = refusal(1).add(lumar->id);
        addRace(reply, lumar->entered);
        return reply;
    }
    Yield gained{};
    for (const Lumar* lumar : named.lumars) {
        const Yield& yield = yieldOf(lumar->grade);
        gained = {gained.credits + yield.credits, gained.fragments + yield.fragments, gained.item6 + yield.item6};
    }
    context.world.book(account, Credits, gained.credits, "decomposition");
    account.items[1] += gained.fragments;
    account.items[6] += gained.item6;
    named.leave(account);
    return success().add(int(account.stable.size()), account.balance[Credits], account.items[1], account.items[6],
                         gained.credits, gained.fragments, gained.item6);
}

Record firstOutfits(Context&, const Request&, Account& account) {
    Record reply = success().count(std::int64_t(account.stable.size()));
    for (const Lumar& lumar : account.stable) {
        reply.add(lumar.id);
        for (const int value : outfitOf(lumar.picture)) reply.add(value);
        reply.add("", "");                                // equipment, shoes
    }
    return reply;
}

Record changeOutfit(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (!context.world.book(account, Coin, -1, "outfit")) return tooLittle(account, Coin);
    int part = 0;
    for (int& value : lumar->outfit) value = int(request.number("part " + std::to_string(++part)));
    return success().add(account.balance[Coin]);
}

constexpr Field id(std::string_view name) { return idField(name, 0); }
constexpr Field outfitPart(std::string_view name) { return parameter(name, 0, 9999); }

}  // namespace

const Family advancementAnswers = {
    {"H12", Port::Other, combine, "vldupknR",
     {lumarId, id("same 1"), id("same 2"), id("region 1"), id("region 2"), id("region 3"), id("region 4"), id("region 5"),
      id("six-star 1")}},
    {"H13", Port::Other, decompose, "vldupknR",
     {id("1"), id("2"), id("3"), id("4"), id("5"), id("6"), id("7"), id("8"), id("9"), id("10")}},
    {"H16", Port::Other, firstOutfits, "vldupkn"},
    {"H17", Port::Other, changeOutfit, "vldupknR",
     {lumarId, outfitPart("part 1"), outfitPart("part 2"), outfitPart("part 3"),
      outfitPart("part 4"), outfitPart("part 5"), outfitPart("part 6"), outfitPart("part 7"), outfitPart("part 8"),
      outfitPart("part 9"), outfitPart("part 10"), outfitPart("part 11"), outfitPart("part 12"), outfitPart("part 13"),
      plain("equipment", 0), plain("shoes", 0)}},
};

}  // namespace server
