// The ranch, the legends, and the equipment of the Lumars.
#include "answers/blocks.h"
#include "world/advancement.h"
#include "world/life.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::size_t rowsOnPage = 2;

// The ranch.

std::string levels(const auto& values) {
    std::string text;
    for (const int value : values) text += std::to_string(value) + '~';
    return text;
}

void addRanchLumar(Record& reply, const RanchLumar& each) {
    const Lumar& l = each.lumar;
    reply.add(l.id, l.character).text(l.name);             //  0
    reply.add(l.grade, l.cardClass, "F");                  //  3
    addDistances(reply, l);                                //  6
    reply.add(std::to_string(l.style));                    //  8
    reply.add("", "");                                     //  9: her parents
    reply.add(0, 24, 0);                                   // 11: no breeding role, two years old, no titles
    reply.add(l.outfit[0], l.outfit[1], levels(l.skill));  // 14
    reply.add(int(each.bound), 0, int(each.atAuction));    // 17
}

Record ranchList(Context&, const Request& request, Account& account) {
    const std::vector<RanchLumar*> all = onRanch(account);
    const Page page = pageOf(request, all.size(), rowsOnPage);
    for (std::size_t i = page.first; i < page.last; ++i) all[i]->given = false;
    Record reply = success().add(int(all.size()), countGiven(account)).count(page.rows()).add(page.next);
    for (std::size_t i = page.first; i < page.last; ++i) addRanchLumar(reply, *all[i]);
    return reply;
}

Record given(Context&, const Request&, Account& account) {
    Record reply = success().add(countOnRanch(account, account.region)).count(countGiven(account));
    for (RanchLumar* each : onRanch(account)) {
        if (!each->given) continue;
        each->given = false;
        addRanchLumar(reply, *each);
    }
    return reply;
}

// Her row. Who isn't there or stands at auction can't be dealt with: then it is none, and the reply says why.
RanchLumar* dealtWith(Account& account, std::int64_t id, Record& reply) {
    const auto found = std::ranges::find_if(account.ranchLumars, [&](const RanchLumar& each) {
        return each.lumar.id == id && each.at == account.region;
    });
    if (found == account.ranchLumars.end()) {
        reply = Record().add("R2");
    } else if (found->atAuction) {
        reply = Record().add("R4");
    } else {
        return &*found;
    }
    return nullptr;
}

void leave(Account& account, std::int64_t id) {
    std::erase_if(account.ranchLumars, [id](const RanchLumar& each) { return each.lumar.id == id; });
}

Record give(Context& context, const Request& request, Account& account) {
    Record reply;
    const RanchLumar* her = dealtWith(account, request.number("Lumar"), reply);
    if (!her) return reply;
    if (!account.ranch.transfersOpen) return refusal(9).add(0);
    const Receiver receiver = receiverIn(context, request, account);
    if (!receiver.exists()) return refusal(5);
    if (her->bound) return refusal(8);
    if (receiver.account && !receiver.account->hasOpened(her->at)) return refusal(4);
    if (receiver.account && countOnRanch(*receiver.account, her->at) >= ranchSpaces) return refusal(6);
    if (!context.world.book(account, Credits, -10, "Lumar to a player")) return tooLittle(account, Credits);
    RanchLumar gift = *her;
    leave(account, gift.lumar.id);
    gift.given = true;
    if (receiver.account) receiver.account->ranchLumars.push_back(std::move(gift));
    return success().add(account.balance[Credits], countOnRanch(account, account.region)).text(receiver.name);
}

Record release(Context&, const Request& request, Account& account) {
    Record reply;
    const RanchLumar* her = dealtWith(account, request.number("Lumar"), reply);
    if (!her) return reply;
    leave(account, her->lumar.id);
    return success().add(countOnRanch(account, account.region), account.balance[Credits]);
}

Record toStable(Context& context, const Request& request, Account& account) {
    Record reply;
    const RanchLumar* her = dealtWith(account, request.number("Lumar"), reply);
    if (!her) return reply;
    if (int(account.stable.size()) >= account.stableSpaces) {
        return refusal(3).add(int(account.stable.size()), account.stableSpaces);
    }
    Lumar lumar = her->lumar;
    if (const std::string name = request.text("name"); !name.empty() && name != lumar.name) {
        if (const int reason = refusedName(name, request.language)) {
            return Record().add("NH" + std::to_string(reason));
        }
        lumar.name = name;
    }
    leave(account, lumar.id);
    const Lumar& arrived = context.world.addLumar(account, std::move(lumar));
    reply = success().add(0, int(account.stable.size()), countOnRanch(account, account.region), 0);   // no tutorial, no mission
    addLumar(reply, arrived, context.now);
    return reply;
}

// Five of a kind become one of the next star.
Record combine(Context& context, const Request& request, Account& account) {
    std::vector<RanchLumar*> five;
    for (int slot = 1; slot <= 5; ++slot) {
        Record reply;
        RanchLumar* her = dealtWith(account, request.number("Lumar " + std::to_string(slot)), reply);
        if (!her) return reply;
        if (std::ranges::count(five, her)) return refusal(1);
        five.push_back(her);
    }
    const auto differs = [&](const RanchLumar* each) {
        return each->lumar.character != five[0]->lumar.character || each->lumar.grade != five[0]->lumar.grade;
    };
    if (std::ranges::any_of(five, differs) || five[0]->lumar.grade >= mostStars(five[0]->lumar)) return refusal(1);
    if (!context.world.book(account, Coin, -30, "Lumars combined")) return tooLittle(account, Coin);
    five[0]->bound = std::ranges::any_of(five, &RanchLumar::bound);
    advance(five[0]->lumar);
    const RanchLumar kept = *five[0];
    std::vector<std::int64_t> gone;                        // each who leaves moves the others
    for (std::size_t i = 1; i < five.size(); ++i) gone.push_back(five[i]->lumar.id);
    for (const std::int64_t id : gone) leave(account, id);
    return success().add(account.balance[Coin], countOnRanch(account, account.region), kept.lumar.grade,
                         levels(kept.lumar.skill), int(kept.bound));
}

Record toRegion(Context& context, const Request& request, Account& account) {
    Record reply;
    RanchLumar* her = dealtWith(account, request.number("Lumar"), reply);
    if (!her) return reply;
    const int region = int(request.number("region"));
    if (region == her->at) return refusal(0);
    if (!account.hasOpened(region)) return refusal(1);
    if (countOnRanch(account, region) >= ranchSpaces) return refusal(2);
    if (!context.world.book(account, Gold, -1, "Lumar to another region")) return tooLittle(account, Gold);
    her->at = region;
    return success().add(account.balance[Gold], countOnRanch(account, account.region));
}

Record openTransfers(Context& context, const Request&, Account& account) {
    if (!account.ranch.transfersOpen && !context.world.book(account, Gold, -3, "transfers opened")) {
        return tooLittle(account, Gold);
    }
    account.ranch.transfersOpen = true;
    return success().add(account.balance[Gold]);
}

// Legends.

void addLegend(Record& reply, const Legend& l) {
    reply.add(l.id, l.region).text(l.name);
    reply.add("F", 0, l.skin, l.hair, l.grade, l.international, l.g1, "", l.seasonCups, l.worldCups, "", "");
}

Record legendList(Context&, const Request& request, Account& account) {
    const std::vector<Legend>& all = account.legends;
    const Page page = pageOf(request, all.size(), rowsOnPage);
    Record reply = success().add(int(all.size())).count(page.rows()).add(page.next);
    for (std::size_t i = page.first; i < page.last; ++i) addLegend(reply, all[i]);
    return reply;
}

Record toLegends(Context& context, const Request& request, Account& account) {
    const Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    if (!mayLeave(account, *lumar, context.now)) return enteredIn(lumar->entered);
    if (lumar->career.all.wins[G1] < winsOfALegend) return refusal(3);
    account.legends.push_back(legendOf(*lumar));
    account.dismiss(lumar->id);
    Record reply = success().add(account.balance[Coin], int(account.stable.size()), int(account.legends.size()));
    addLegend(reply, account.legends.back());
    return reply;
}

// Equipment.

constexpr int bestEquipment = 10;

Record upgrade(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    int& level = lumar->equipment[std::size_t(request.number("piece") - 1)];
    if (level >= std::min(bestEquipment, 1 + lumar->career.all.races())) return refusal(3).add(level);   // races raise the limit
    if (!context.world.book(account, Credits, -20, "equipment")) return refusal(1).add(account.balance[Credits]);
    ++level;
    Record reply = success().add(account.balance[Credits], account.balance[Coin]);
    for (const int each : lumar->equipment) reply.add(each);
    return reply.add(0, 0);                                // no tutorial, no mission
}

Record recolour(Context& context, const Request& request, Account& account) {
    Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return unknownLumar();
    // Places among the outfit's codes, whose letters number the pieces: the second is HB, the jacket.
    enum { HBColor = 5, HEColor1 = 8, HEColor2, HFColor1, HFColor2, HGColor1 };
    enum Piece { HB = 2, HE = 5, HF };
    const int piece = int(request.number("piece"));
    const int first = int(request.number("colour 1")) + 10, second = int(request.number("colour 2")) + 10;
    if (piece != HB && piece != HE && piece != HF) return refusal(0);
    if (!context.world.book(account, Credits, -10, "colours")) return refusal(1).add(account.balance[Credits]);
    auto& outfit = lumar->outfit;
    if (piece == HB) {
        outfit[HBColor] = first * 100 + second;
    } else {
        outfit[piece == HE ? HEColor1 : HFColor1] = first;
        outfit[piece == HE ? HEColor2 : HFColor2] = second;
    }
    return success().add(account.balance[Credits], outfit[HBColor], outfit[HEColor1], outfit[HEColor2], outfit[HFColor1],
                         outfit[HFColor2], outfit[HGColor1]);
}

}  // namespace

const Family ranchAnswers = {
    {"B03", Port::Ranch, give, "fvldupknR", {{Field::Digits, "receiver", 0, 9}, lumarId}},
    {"B04", Port::Ranch, release, "fvfldfupknR", {lumarId}},
    {"B08", Port::Ranch, toStable, "fvldufpknR", {lumarId, written("name", 80)}},
    {"B09", Port::Ranch, combine, "vfldupknR",
     {idField("Lumar 1"), idField("Lumar 2", 0), idField("Lumar 3", 0), idField("Lumar 4", 0), idField("Lumar 5", 0)}},
    {"B17", Port::Ranch, toRegion, "vldupknR", {parameter("region", 1, 5), lumarId}},
    {"B18", Port::Ranch, openTransfers, "vldupkn"},
    {"C01", Port::Ranch, ranchList, "vldufpkR", {pageStart, pageSize}},
    {"C02", Port::Ranch, given, "vldufpk"},
    {"C05", Port::Ranch, legendList, "vldupkR", {pageStart, pageSize}},
    {"H10", Port::Other, toLegends, "vlfdupknR", {lumarId}},
    {"I01", Port::Game, upgrade, "fvldupkRn", {lumarId, parameter("piece", 1, 4)}},
    {"I02", Port::Game, recolour, "vlfdupkRn",
     {lumarId, parameter("piece", 1, 7), parameter("colour 1", 0, 23), parameter("colour 2", 0, 23)}},
};

}  // namespace server
