// Syndicates: joining and leading one, its funds and records, and its competitions.
#include "answers/blocks.h"
#include "world/rankings.h"

#include <algorithm>
#include <optional>

namespace server {
namespace {

// The player's syndicate as its members see it: 41 fields.
void addSyndicate(Record& reply, Context& context, const Syndicate& s, const Account& account) {
    const Standing leader = lifeOf(context.world, s.leader().user, context.now);
    const Member* own = s.member(account.id);
    reply.add(s.id, own ? own->position : 0, leader.user).text(leader.name).text(s.name);        //  0
    reply.add(s.region, s.level, dateText(s.founded).substr(0, 10));                             //  5
    reply.add(std::int64_t(s.members.size()), s.room(), std::int64_t(s.applications.size()));    //  8
    const auto ranked = syndicateStandings(context.world);
    const auto place = std::ranges::find(ranked, &s, &Standing::syndicate);
    reply.add(place == ranked.end() ? 0 : int(place - ranked.begin()) + 1);                      // 11
    addFigures(reply, s.total(&Member::all).figures);                                            // 12
    const Deeds season = s.total(&Member::season);
    reply.add(season.points);                                                                    // 21
    addFigures(reply, season.figures);
    reply.add(s.topTimes, s.open ? 1 : 0).text(s.notice);                                        // 31
    reply.add(s.funds[Gold], s.funds[Credits], s.funds[Coin]);                                   // 34
    reply.add(-9999, -9999, 0, "");                                                              // 37: championship
}

// Who asks must still be in the syndicate that the player sees. What each refusal is called differs.
struct Reasons {
    int left = 1, other = 2;
};
std::optional<Record> outside(Context& context, const Request& request, const Account& account, Reasons reasons = {}) {
    const Syndicate* own = context.world.syndicates.of(account.id);
    if (!own) return refusal(reasons.left);
    if (own->id == request.number("syndicate")) return {};
    Record reply = refusal(reasons.other);
    addSyndicate(reply, context, *own, account);
    return reply;
}
Syndicate& ownOf(Context& context, const Account& account) { return *context.world.syndicates.of(account.id); }
int positionOf(Context& context, const Account& account) { return ownOf(context, account).member(account.id)->position; }
// Too low a position, which the player learns of.
Record noRight(Context& context, const Account& account, int reason = 3) {
    return refusal(reason).add(positionOf(context, account));
}

Record syndicates(Context& context, const Request&, Account& account) {
    account.circle.membership = account.circle.applications = 0;
    if (const Syndicate* own = context.world.syndicates.of(account.id)) {
        Record reply = success().add(own->id);
        addSyndicate(reply, context, *own, account);
        return reply;
    }
    Record rows;
    int count = 0;
    for (const Syndicate& each : context.world.syndicates.all()) {
        if (!each.open || int(each.members.size()) >= each.room()) continue;
        if (std::ranges::count(each.applications, account.id, &Application::user)) continue;
        const Standing leader = lifeOf(context.world, each.leader().user, context.now);
        const Figures figures = each.total(&Member::all).figures;
        rows.add(each.id, leader.user).text(leader.name).text(each.name).add(each.region, each.level);
        rows.add(std::int64_t(each.members.size()), each.room(), figures.wins[International], figures.wins[G1]);
        ++count;
    }
    return success().add(0).count(count).append(rows);
}

Record found(Context& context, const Request& request, Account& account) {
    constexpr int price = 20, wins = 3;
    const std::string name = request.text("name");
    if (const int reason = refusedName(name, request.language)) {
        return Record().add("NG" + std::to_string(reason));
    }
    if (const Syndicate* own = context.world.syndicates.of(account.id)) {
        Record reply = refusal(3);
        addSyndicate(reply, context, *own, account);
        return reply;
    }
    if (account.figures.wins[G1] < wins) return refusal(4);
    if (context.world.syndicates.findByName(name)) return refusal(5);
    if (!context.world.book(account, Coin, -price, "syndicate founded")) return refusal(6).add(account.balance[Coin]);
    const Syndicate& fresh = context.world.syndicates.found(name, account.id, account.region, context.now);
    return success().add(fresh.id, account.balance[Coin], fresh.room());
}

Record apply(Context& context, const Request& request, Account& account) {
    constexpr std::size_t box = 20;
    constexpr std::time_t thinking = 40;
    if (const Syndicate* own = context.world.syndicates.of(account.id)) {
        Record reply = refusal(3);
        addSyndicate(reply, context, *own, account);
        return reply;
    }
    Syndicate* wanted = context.world.syndicates.find(request.number("syndicate"));
    if (!wanted || !wanted->open) return refusal(1);
    if (int(wanted->members.size()) >= wanted->room()) return refusal(2).add(wanted->room());
    if (std::ranges::count(wanted->applications, account.id, &Application::user)) return refusal(4);
    if (wanted->applications.size() >= box) return refusal(5);
    Account* leader = context.world.find(wanted->leader().user);
    wanted->applications.push_back({account.id, leader ? 0 : context.now + thinking});
    if (leader) ++leader->circle.applications;
    return success();
}

Record applications(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    const Syndicate& own = ownOf(context, account);
    Record reply = success().count(std::int64_t(own.applications.size()));
    for (const Application& each : own.applications) {
        const Standing s = lifeOf(context.world, each.user, context.now);
        reply.add(s.user, std::to_string(s.portrait), s.region, 0).text(s.name);
        reply.add(s.figures.wins[International], s.figures.wins[G1], s.figures.wins[G2]);
    }
    return reply;
}

Record admit(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account, {4, 5})) return *refused;
    if (positionOf(context, account) < SubLeader) return noRight(context, account, 1);
    Syndicate& own = ownOf(context, account);
    const std::int64_t user = request.number("player");
    const Standing fresh = lifeOf(context.world, user, context.now);
    if (fresh.user == 0) return refusal(7);
    if (own.member(user)) return refusal(6).text(fresh.name);
    if (int(own.members.size()) >= own.room()) return refusal(3).add(own.room());
    if (context.world.syndicates.of(user)) {
        context.world.syndicates.forgetApplications(user);
        return refusal(2);
    }
    context.world.syndicates.forgetApplications(user);
    Syndicates::join(own, user);
    if (Account* admitted = context.world.find(user)) ++admitted->circle.membership;
    return success().text(fresh.name);
}

Record change(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) < SubLeader) return noRight(context, account);
    Syndicate& own = ownOf(context, account);
    if (request.number("type") == 1) own.notice = request.text("notice");
    else own.open = request.number("open") == 1;
    return success();
}

Record refuseApplicant(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account, {2, 3})) return *refused;
    if (positionOf(context, account) < SubLeader) return noRight(context, account, 1);
    const std::int64_t user = request.number("player");
    std::erase_if(ownOf(context, account).applications, [&](const Application& each) { return each.user == user; });
    return success();
}

Record members(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    const Syndicate& own = ownOf(context, account);
    Record reply = success().count(std::int64_t(own.members.size()));
    for (const Member& m : own.members) {
        const Standing s = lifeOf(context.world, m.user, context.now);
        reply.add(m.user, std::to_string(s.portrait)).text(s.name).add(m.position, s.region);     //  0
        reply.zeros(12);                                                                        //  5: silks
        for (const int wins : s.figures.wins) reply.add(wins);                                  // 17
        reply.zeros(4);                                                                         // 21: titles
        addFigures(reply, m.all.figures);                                                       // 25
        for (const Deeds* deeds : {&m.season, &m.cup}) {                                        // 34
            reply.add(deeds->points);
            addFigures(reply, deeds->figures);
        }
        for (const RaceClass each : {G1, G2, G3}) reply.add(m.fights.figures.wins[each]);       // 54
        for (const int count : m.fights.figures.places) reply.add(count);
        for (const Balance each : {Gold, Credits, Coin}) reply.add(m.in[each], m.out[each]);    // 62
    }
    return reply;
}

Record removeMember(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    const int position = positionOf(context, account);
    if (position < SubLeader) return noRight(context, account);
    const Member* member = ownOf(context, account).member(request.number("player"));
    if (!member) return refusal(4);
    if (member->position >= position) return refusal(5);
    const std::int64_t user = member->user;
    context.world.syndicates.leave(user);
    if (Account* removed = context.world.find(user)) ++removed->circle.membership;
    return success();
}

Record leave(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) == Leader && ownOf(context, account).members.size() > 1) return refusal(3);
    context.world.syndicates.leave(account.id);
    return success();
}

// Each gets the amounts as often as the position says, the leader nothing.
Record pay(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) != Leader) return refusal(3);
    Syndicate& own = ownOf(context, account);
    const std::array<std::int64_t, Balances> amount{request.number("gold"), request.number("credits"), request.number("coin")};
    if (amount == std::array<std::int64_t, Balances>{}) return refusal(5);
    const auto sharesOf = [](int position) {
        return position == Leader ? 0 : position == SubLeader ? 3 : position == Senior ? 2 : 1;
    };
    int shares = 0;
    for (const Member& member : own.members) shares += sharesOf(member.position);
    for (const auto& [kind, reason] : {std::pair(Credits, 6), {Coin, 7}, {Gold, 8}}) {
        if (own.funds[kind] < shares * amount[kind]) return refusal(reason).add(own.funds[kind]);
    }
    Record rows;
    for (Member& member : own.members) {
        Account* player = context.world.find(member.user);
        for (const Balance kind : {Gold, Credits, Coin}) {
            const std::int64_t part = sharesOf(member.position) * amount[kind];
            own.funds[kind] -= part;
            member.out[kind] += part;
            if (player && part) context.world.book(*player, kind, part, "from the syndicate");
        }
        const int part = sharesOf(member.position);
        rows.add(member.user, part * amount[Gold], part * amount[Coin], part * amount[Credits]);
    }
    Record reply = success().add(own.funds[Gold], own.funds[Coin], own.funds[Credits]);
    return reply.count(std::int64_t(own.members.size())).append(rows);
}

Record changeLeader(Context& context, const Request& request, Account& account) {
    constexpr int wins = 3;
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) != Leader) return noRight(context, account);
    Syndicate& own = ownOf(context, account);
    Member* next = own.member(request.number("player"));
    if (!next) return refusal(4);
    if (next->position != SubLeader) return refusal(6);
    if (lifeOf(context.world, next->user, context.now).figures.wins[G1] < wins) return refusal(5);
    own.member(account.id)->position = SubLeader;
    next->position = Leader;
    if (Account* leader = context.world.find(next->user)) ++leader->circle.membership;
    return success();
}

Record changePosition(Context& context, const Request& request, Account& account) {
    constexpr int mostSubLeaders = 3, mostSeniors = 8, g1WinsOfSubLeader = 10, winsOfSenior = 3;
    if (auto refused = outside(context, request, account)) return *refused;
    const int own = positionOf(context, account), wanted = int(request.number("position"));
    if (own < SubLeader) return noRight(context, account);
    Syndicate& syndicate = ownOf(context, account);
    Member* member = syndicate.member(request.number("player"));
    if (!member) return refusal(4);
    if (member->position >= own || wanted >= own || (wanted != PlainMember && wanted != Senior && wanted != SubLeader)) {
        return refusal(11);
    }
    const auto count = std::ranges::count(syndicate.members, wanted, &Member::position);
    const Figures& figures = member->all.figures;
    if (wanted == SubLeader && count >= mostSubLeaders) return refusal(7);
    if (wanted == Senior && count >= mostSeniors) return refusal(8);
    if (wanted == SubLeader && figures.wins[G1] < g1WinsOfSubLeader) return refusal(9);
    if (wanted == Senior && member->position < Senior && figures.places[0] < winsOfSenior) return refusal(10);
    member->position = wanted;
    if (Account* player = context.world.find(member->user)) ++player->circle.membership;
    return success();
}

Record deleteRecords(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) != Leader) return refusal(3);
    for (Member& member : ownOf(context, account).members) {
        switch (request.number("type")) {
        case 1: member.all.figures.wins[G1] = 0; break;
        case 2: member.all = member.season = {}; break;
        default: member.cup = {};
        }
    }
    return success();
}

// The block that the request names, as far as it is one of the next.
std::int64_t blockIn(const Request& request, std::int64_t first) {
    return std::clamp(request.number("block"), first, first + farthestFight - 1);
}

// The competition among the members, for one block.
Record enterCup(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    Member& own = *ownOf(context, account).member(account.id);
    own.cupBlock = blockIn(request, blockOf(upcoming(context.now)));
    own.cup = {};
    return success();
}

Record cupEntries(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    Record rows;
    int count = 0;
    for (const Member& member : ownOf(context, account).members) {
        if (member.cupBlock < blockOf(upcoming(context.now))) continue;
        const Standing s = lifeOf(context.world, member.user, context.now);
        rows.add(s.user, std::to_string(s.portrait)).text(s.name).add(member.cup.points);
        addFigures(rows, member.cup.figures);
        ++count;
    }
    return success().count(count).append(rows);
}

Record leaveCup(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    ownOf(context, account).member(account.id)->cupBlock = 0;
    return success();
}

// Fights of the player's syndicate, and those that it could accept.
Record fightList(Context& context, const Syndicate& own) {
    const std::int64_t block = blockOf(upcoming(context.now));
    Record rows;
    int count = 0;
    for (const Syndicate& each : context.world.syndicates.all()) {
        for (const Fight& fight : each.fights) {
            const bool concerns = each.id == own.id || fight.opponent == own.id || fight.opponent == 0;
            if (!concerns || fight.over || fight.block < block) continue;
            const Syndicate* opponent = context.world.syndicates.find(fight.opponent);
            rows.add(fight.block, fight.credits, fight.coin, each.id).text(each.id == own.id ? "" : each.name);
            rows.add(fight.opponent).text(opponent ? opponent->name : "");
            ++count;
        }
    }
    return success().count(count).append(rows);
}

Record fights(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    return fightList(context, ownOf(context, account));
}

bool fightsIn(Context& context, const Syndicate& own, std::int64_t block) {
    return std::ranges::any_of(context.world.syndicates.all(), [&](const Syndicate& each) {
        return std::ranges::any_of(each.fights, [&](const Fight& fight) {
            return fight.block == block && (each.id == own.id || fight.opponent == own.id);
        });
    });
}

std::vector<std::int64_t> teamIn(const Request& request, const Syndicate& own) {
    std::vector<std::int64_t> team = usersIn(request.text("members"));
    std::erase_if(team, [&](std::int64_t user) { return !own.member(user); });
    if (team.size() > mostFighters) team.resize(mostFighters);
    return team;
}

// Takes the stakes from the funds; the refusal when they don't reach.
std::optional<Record> stake(Syndicate& own, std::int64_t credits, std::int64_t coin) {
    if (own.stake(credits, coin)) return {};
    return own.funds[Credits] < credits ? refusal(7).add(own.funds[Credits]) : refusal(8).add(own.funds[Coin]);
}

constexpr int notHis = 3;                                    // which the game leaves without a word

Record challenge(Context& context, const Request& request, Account& account) {
    constexpr std::time_t thinking = 40;
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) < SubLeader) return refusal(notHis);
    Syndicate& own = ownOf(context, account);
    const std::int64_t block = blockIn(request, blockOf(upcoming(context.now)) + 1);
    if (fightsIn(context, own, block)) return refusal(5);
    const std::int64_t credits = request.number("credits"), coin = request.number("coin");
    if (auto refused = stake(own, credits, coin)) return *refused;
    own.fights.push_back({.block = block, .credits = credits, .coin = coin, .own = teamIn(request, own),
                          .answer = context.now + thinking});
    return fightList(context, own);
}

Record accept(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    if (positionOf(context, account) < SubLeader) return refusal(notHis);
    Syndicate& own = ownOf(context, account);
    Syndicate* challenger = context.world.syndicates.find(request.number("opponent"));
    if (!challenger || challenger == &own) return refusal(notHis);
    const std::int64_t block = request.number("block");
    const auto fight = std::ranges::find_if(challenger->fights, [&](const Fight& each) {
        return each.block == block && each.opponent == 0 && !each.over;
    });
    if (fight == challenger->fights.end() || block <= blockOf(upcoming(context.now))) return refusal(notHis);
    if (fightsIn(context, own, block)) return refusal(5);
    if (auto refused = stake(own, fight->credits, fight->coin)) return *refused;
    fight->opponent = own.id;
    fight->others = teamIn(request, own);
    return success();
}

// The last fight of the player's syndicate.
Record fightDetail(Context& context, const Request& request, Account& account) {
    if (auto refused = outside(context, request, account)) return *refused;
    const std::int64_t own = ownOf(context, account).id;
    const Fight* last = nullptr;
    const Syndicate* challenger = nullptr;
    for (const Syndicate& each : context.world.syndicates.all()) {
        for (const Fight& fight : each.fights) {
            if ((each.id != own && fight.opponent != own) || (last && fight.block < last->block)) continue;
            last = &fight;
            challenger = &each;
        }
    }
    if (!last) return refusal(notHis);
    const Syndicate* opponent = context.world.syndicates.find(last->opponent);
    Record rows;
    const auto addTeam = [&](const Syndicate* side, const std::vector<std::int64_t>& team) {
        for (const std::int64_t user : team) {
            const Standing s = lifeOf(context.world, user, context.now);
            const Member* member = side ? side->member(user) : nullptr;
            const Deeds deeds = member ? member->fights : Deeds();
            rows.add(side ? side->id : 0, s.user, std::to_string(s.portrait)).text(s.name).add(deeds.points);
            addFigures(rows, deeds.figures);
        }
    };
    addTeam(challenger, last->own);
    addTeam(opponent, last->others);
    Record reply = success().add(last->block, last->credits, last->coin, challenger->id).text(challenger->name);
    reply.add(last->opponent).text(opponent ? opponent->name : "");
    return reply.count(std::int64_t(last->own.size() + last->others.size())).append(rows);
}

constexpr Field syndicate = parameter("syndicate", 0, largest), player = parameter("player", 1, largest),
                block = parameter("block", 0, largest), team = plain("members", 600);

}  // namespace

const Family syndicateAnswers = {
    {"N01", Port::Group, syndicates, "fvldupk"},
    {"N02", Port::Group, found, "vldupkRn", {written("name", 80)}},
    {"N03", Port::Group, apply, "ffvldupkRn", {parameter("syndicate", 1, largest)}},
    {"N04", Port::Group, applications, "fvldupRk", {syndicate}},
    {"N05", Port::Group, admit, "ffvldupkRn", {syndicate, player}},
    {"N06", Port::Group, change, "vldupkRn",
     {syndicate, parameter("type", 1, 2), written("notice", 400), parameter("open", 0, 1)}},
    {"N07", Port::Group, refuseApplicant, "ffvldupkRn", {syndicate, player}},
    {"N08", Port::Group, members, "fvldupRk", {syndicate}},
    {"N10", Port::Group, removeMember, "ffvldupkRn", {syndicate, player}},
    {"N11", Port::Group, leave, "ffvldupkRn", {syndicate}},
    {"N12", Port::Group, pay, "fvldupkRn",
     {syndicate, parameter("gold", 0, 9'999'999), parameter("credits", 0, 9'999'999), parameter("coin", 0, 9'999'999)}},
    {"N13", Port::Group, changeLeader, "fvfldupkRn", {syndicate, player}},
    {"N14", Port::Group, deleteRecords, "ffvldupkR", {syndicate, parameter("type", 1, 3)}},
    {"N15", Port::Group, enterCup, "fvldupkRn", {syndicate, block}},
    {"N16", Port::Group, cupEntries, "fvldupRk", {syndicate}},
    {"N17", Port::Group, leaveCup, "fvldupkRn", {syndicate}},
    {"N18", Port::Group, fights, "fvldupRk", {syndicate}},
    {"N19", Port::Group, challenge, "fvldupkRn",
     {syndicate, block, parameter("credits", 0, 9'999'999), parameter("coin", 0, 9'999'999), team}},
    {"N21", Port::Group, accept, "fvldupkRn", {syndicate, block, parameter("opponent", 0, largest), team}},
    {"N22", Port::Group, fightDetail, "fvldupRk", {syndicate}},
    {"N23", Port::Group, changePosition, "fvfldupkRn", {syndicate, player, parameter("position", 0, 9)}},
};

}  // namespace server
