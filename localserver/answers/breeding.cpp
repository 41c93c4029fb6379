// The stud farm: its list, breeding, foals and pedigrees, and the Lumars who leave the stable for it.
#include "answers/blocks.h"
#include "world/looks.h"

#include <algorithm>

namespace server {
namespace {

constexpr int breedingPrice = 50, cardsPrice = 10, growthPrice = 10, transferPrice = 3;   // coin and cards
constexpr int birthsPrice = 3, spacesPrice = 5, newSpaces = 5, mostSpaces = 1000;         // gold

int rowsOf(const Account& account) { return int(account.breeders.size()); }

void addBreederRow(Record& reply, const Breeder& b, std::time_t now) {           // 48 fields
    const Lumar& l = b.lumar;
    const std::array looks = outfitOf(l.picture);
    const Figures& all = l.career.all;
    const int wait = b.isFoal() ? secondsLeft(b.grownFrom, now) : 0;
    reply.add(b.row, l.region).text(l.name);                                      //  0
    reply.add(b.isFoal() ? (wait ? 1 : 2) : 4 + int(l.id % 5));                   //  3: age
    reply.add(b.role == Breeder::Dam ? "F" : "M", "", 0, 0);                      //  4: sex, period, weights
    addDistances(reply, l);                                                       //  8
    reply.add(std::to_string(l.style));                                           // 10
    for (const int level : heritage(l)) reply.add(level);                         // 11
    reply.zeros(4).add(800, 100);                                                 // 19: skills without a use; most points
    reply.add(looks[0], looks[1], l.character).text(l.name);                      // 25
    reply.add(l.id, l.grade, l.cardClass, l.grade);                               // 29
    for (const int wins : all.wins) reply.add(wins);                              // 33
    reply.add(l.career.results).zeros(2).add("", "");                             // 37: titles
    reply.add(int(b.role), b.births, b.mostBirths, b.births, wait, 0);            // 42
}

Record list(Context& context, const Request& request, Account& account) {
    const Page page = pageOf(request, account.breeders.size(), 2);
    if (page.first == 0) account.stud.arrived = 0;
    Record reply = success().add(rowsOf(account)).count(page.rows()).add(page.next);
    for (std::size_t i = page.first; i < page.last; ++i) addBreederRow(reply, account.breeders[i], context.now);
    return reply;
}

Record studIsFull(int reason, const Account& account) {
    return refusal(reason).add(rowsOf(account), account.stud.spaces);
}

Record breedFoal(Context& context, const Request& request, Account& account) {
    const Breeder* sire = breeder(account, request.number("sire"));
    const Breeder* dam = breeder(account, request.number("dam"));
    if (!sire || sire->isFoal() || sire->role != Breeder::Sire) return refusal(1);
    if (!dam || dam->isFoal() || dam->role != Breeder::Dam) return refusal(2);
    if (rowsOf(account) >= account.stud.spaces) return studIsFull(3, account);
    if (dam->births >= dam->mostBirths) return refusal(6).add(dam->births, dam->mostBirths);
    if (sire->births >= sire->mostBirths) return refusal(7).add(sire->births, sire->mostBirths);
    if (request.number("cards") == 1) {
        if (account.stud.cards < cardsPrice) return refusal(9).add(account.stud.cards);
        account.stud.cards -= cardsPrice;
    } else if (!context.world.book(account, Coin, -breedingPrice, "breeding")) {
        return refusal(8).add(account.balance[Coin]);
    }
    const Breeder& foal = breed(account, sire->row, dam->row, context.now);
    Record reply = success().add(account.balance[Coin], account.stud.cards, rowsOf(account));
    addBreederRow(reply, foal, context.now);
    return reply;
}

void remove(Account& account, std::int64_t row) {
    std::erase_if(account.breeders, [row](const Breeder& each) { return each.row == row; });
}

Record retireBreeder(Context&, const Request& request, Account& account) {
    const Breeder* leaving = breeder(account, request.number("row"));
    if (!leaving || leaving->isFoal()) return refusal(1);
    remove(account, leaving->row);
    return success().add(rowsOf(account), account.balance[Credits]);
}

Record buySpaces(Context& context, const Request&, Account& account) {
    if (account.stud.spaces >= mostSpaces) return refusal(2).add(account.stud.spaces);
    if (!context.world.book(account, Gold, -spacesPrice, "stud farm space")) return refusal(1).add(account.balance[Gold]);
    account.stud.spaces += newSpaces;
    return success().add(account.balance[Gold], account.stud.spaces);
}

Record toStable(Context& context, const Request& request, Account& account) {
    const int region = int(request.number("region"));
    const Breeder* foal = breeder(account, request.number("row"));
    if (!foal || !foal->isFoal()) return refusal(0);
    if (!account.hasOpened(region)) return refusal(1);
    if (const int wait = secondsLeft(foal->grownFrom, context.now)) return refusal(2).add(wait);
    const bool here = region == account.region;
    if (here && int(account.stable.size()) >= account.stableSpaces) {
        return refusal(3).add(int(account.stable.size()), account.stableSpaces);
    }
    const Breeder grown = *foal;
    remove(account, grown.row);
    Record reply = success();
    if (!here) {                                              // she waits on the ranch there
        RanchLumar& there = account.ranchLumars.emplace_back(RanchLumar{.at = region, .lumar = grown.lumar});
        there.lumar.id = account.newLumarId();
        account.descents.push_back({there.lumar.id, grown.father, grown.mother});
        return reply.add(0, rowsOf(account));
    }
    const Lumar& lumar = context.world.addLumar(account, grown.lumar);
    account.descents.push_back({lumar.id, grown.father, grown.mother});
    reply.add(int(account.stable.size()), rowsOf(account));
    addLumar(reply, lumar, context.now);
    return reply;
}

Record raiseBirths(Context& context, const Request& request, Account& account) {
    Breeder* parent = breeder(account, request.number("row"));
    if (!parent || parent->isFoal()) return refusal(0);
    const int more = birthsAtOnce(parent->role);
    if (parent->mostBirths + more > birthLimit(parent->role)) {
        return refusal(parent->role == Breeder::Sire ? 1 : 2).add(parent->mostBirths);
    }
    if (!context.world.book(account, Gold, -birthsPrice, "births")) return tooLittle(account, Gold);
    parent->mostBirths += more;
    return success().add(account.balance[Gold], parent->mostBirths);
}

Record growUp(Context& context, const Request& request, Account& account) {
    Breeder* foal = breeder(account, request.number("row"));
    if (!foal || !foal->isFoal()) return refusal(1);
    if (foal->grownFrom > context.now) {
        if (!context.world.book(account, Coin, -growthPrice, "growth")) return tooLittle(account, Coin);
        foal->grownFrom = context.now;
    }
    return success().add(account.balance[Coin], 0);
}

Record giveFoal(Context& context, const Request& request, Account& account) {
    const Breeder* foal = breeder(account, request.number("row"));
    if (!foal || !foal->isFoal()) return refusal(7);
    if (!account.ranch.transfersOpen) return refusal(9).add(0);
    const Receiver receiver = receiverIn(context, request, account);
    if (!receiver.exists()) return refusal(5);
    if (receiver.account && rowsOf(*receiver.account) >= receiver.account->stud.spaces) return refusal(6);
    if (!context.world.book(account, Coin, -transferPrice, "foal given away")) return tooLittle(account, Coin);
    const Breeder given = *foal;
    remove(account, given.row);
    if (receiver.account) {
        addBreeder(*receiver.account, given);
        ++receiver.account->stud.arrived;
    }
    return success().add(account.balance[Coin], rowsOf(account)).text(receiver.name);
}

// Lumars of the stable who leave it.

Record retire(Context& context, const Request& request, Account& account) {
    const Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return refusal(0);
    if (!mayLeave(account, *lumar, context.now)) return enteredIn(lumar->entered);
    const int cards = lumar->career.all.wins[G1];
    account.stud.cards += cards;
    account.dismiss(lumar->id);
    return success().add(int(account.stable.size()), cards, account.stud.cards);
}

Record toStud(Context& context, const Request& request, Account& account) {
    const Lumar* lumar = account.lumar(request.number("Lumar"));
    if (!lumar) return refusal(0);
    if (!mayLeave(account, *lumar, context.now)) return enteredIn(lumar->entered);
    if (rowsOf(account) >= account.stud.spaces) return studIsFull(2, account);
    if (lumar->career.all.wins[G1] < 1) return refusal(6);
    const Breeder& parent = sendToStud(account, *lumar);
    account.dismiss(parent.lumar.id);
    Record reply = success().add(int(account.stable.size()), rowsOf(account));
    addBreederRow(reply, parent, context.now);
    return reply;
}

// Pedigrees.

std::string pedigreeRecord(const Kin& kin) {
    std::string name = kin.name;
    std::ranges::replace(name, '~', ' ');
    const std::string written = toTransport(name);
    std::string record = std::to_string(kin.id) + "~" + written + "~" + std::to_string(kin.character) + "~" + written + "~" +
                         std::to_string(kin.region) + "~" + std::to_string(kin.grade) + "~" + std::to_string(kin.cardClass) +
                         "~" + std::to_string(kin.strengths.size()) + "~";
    for (const char skill : kin.strengths) record += {skill, '~'};
    return record;
}

// Rows tell the Lumar alone, not her character: others of that would get her pedigree.
Record pedigrees(Context& context, const Request& request, Account&) {
    Record rows;
    int count = 0;
    const auto add = [&](std::int64_t lumar, std::int64_t foal) {
        const Breeder* asked = findBreeder(context.world.all(), lumar, foal);
        if (!asked) return;
        ++count;
        rows.add(lumar, foal, 0);
        for (const Kin& kin : pedigreeOf(context.world.all(), *asked)) rows.add(pedigreeRecord(kin));
    };
    for (const char* side : {"Lumar 1", "Lumar 2"}) {
        if (const std::int64_t id = request.number(side)) add(id, 0);
    }
    if (const std::int64_t row = request.number("foal")) add(0, row);
    return count ? success().count(count).append(rows) : refusal(1);
}

}  // namespace

const Family breedingAnswers = {
    {"B12", Port::Ranch, pedigrees, "vldR",
     {idField("Lumar 1", 0), idField("Lumar 2", 0), parameter("character 1", 0, 9999), parameter("character 2", 0, 9999),
      idField("foal", 0)}},
    {"B14", Port::Ranch, retireBreeder, "ffvldupknR", {idField("row")}},
    {"B16", Port::Ranch, buySpaces, "fvfldupkn"},
    {"C03", Port::Ranch, list, "vldufpkR", {pageStart, pageSize, parameter("new ones only", 0, 0)}},
    {"C04", Port::Ranch, breedFoal, "fvldupknR", {idField("sire"), idField("dam"), parameter("cards", 0, 1)}},
    {"C06", Port::Ranch, toStable, "fvldupknR", {parameter("region", 1, 5), idField("row")}},
    {"C07", Port::Ranch, raiseBirths, "vldupknR", {idField("row")}},
    {"C08", Port::Ranch, growUp, "vldupknR", {idField("row")}},
    {"C09", Port::Ranch, giveFoal, "fvldupknR", {{Field::Digits, "receiver", 0, 9}, idField("row")}},
    {"H03", Port::Other, retire, "vldfupknR", {lumarId}},
    {"H07", Port::Other, toStud, "fvldupknR", {lumarId}},
};

}  // namespace server
