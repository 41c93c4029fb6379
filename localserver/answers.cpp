// How each transaction is answered.
#include "answers.h"

#include <algorithm>
#include <cctype>

namespace server {
namespace {

constexpr std::int64_t day = 86'400;
constexpr int today = 1;                               // of the login gift's seven days
constexpr int advertWait = 600;                        // seconds until the same advert reward can be earned again
constexpr std::int64_t largest = 1'000'000'000'000;

Record success() { return Record().add(""); }
Record refusal(int reason) { return Record().add("E", reason); }

// A Lumar's 108 fields; each row's number is that of its first.
void addLumar(Record& reply, const Lumar& l) {
    const auto code = [](int number) { return std::to_string(number + 10); };   // outfit codes have two digits
    const std::string none = code(0), first = code(l.color1), second = code(l.color2);
    reply.add(l.id, l.region).text(l.name);             //   0: id, region, name
    reply.add(1);                                       //   3: the name has been changed, which she allows once
    reply.zeros(2);                                     //   4: the race she is entered in
    reply.zeros(2);                                     //   6: the last race she ran
    reply.add(12, l.races);                             //   8: up period: its races, those run
    reply.add(0);                                       //  10: seconds until a new board may be started
    reply.add(100 * l.wins, 40, l.races);               //  11: points, races allowed, races run
    reply.add(4000);                                    //  14: ceiling of all abilities
    for (const int value : l.ability) reply.add(value); //  15: abilities
    for (const int value : l.most) reply.add(value);    //  20: what they can reach
    reply.add(l.turf, l.dirt, l.grade);                 //  25: goings, level
    for (const int value : l.distance) reply.add(value);//  28: aptitudes for the distances
    reply.add("1", 110);                                //  32: running style, condition
    reply.zeros(8);                                     //  34: skills
    reply.add(code(l.skin));                            //  42: face
    reply.add(code(l.hair) + first, none + none);       //  43: hair
    reply.add(code(1));                                 //  45: outfit, part A
    reply.add(code(l.cloth), first + second);           //  46: part B and its colours
    reply.add(second, code(1));                         //  48: parts C and D
    reply.zeros(4).add(none + first);                   //  50: colours of the parts E, F and G
    reply.add("", "");                                  //  55: equipment, shoes
    reply.add(l.board, "", 0, 110);                     //  57: training board, target, count, mood
    reply.add(l.character, l.picture, l.grade, l.cardClass);//  61: character, picture, grade, card class
    reply.zeros(2);                                     //  65: advancements
    reply.zeros(12);                                    //  67: the current period
    reply.zeros(4);                                     //  79: career: international, G1, G2, G3
    reply.add(l.wins, 0, 0, 0, l.races - l.wins);       //  83: first to fourth places, unplaced
    reply.add(0, "", "");                               //  88: prize money, results, trophies
    reply.zeros(10);                                    //  91: top Lumar, championships
    reply.add(0, "", "");                               // 101: story
    reply.add("2026/01/01 00:00:00", "");               // 104: birth, strategy
    reply.add(2, 0);                                    // 106: she may train and race; status
}

// Where the client finds each family of transactions.
void addServers(Record& reply, const Addresses& at) {
    const auto port = [&](Port family) { return at.port[int(family)]; };
    reply.add(at.host, port(Port::Game));
    reply.add(port(Port::Shop), port(Port::Shop));      // the first and the last of them
    reply.add(at.host, port(Port::Record));
    reply.add(port(Port::Group), port(Port::Other), port(Port::Race));
    reply.add(port(Port::Recruit), port(Port::Training), port(Port::Ranch));
    reply.add(at.host, port(Port::Message));
    reply.zeros(2);                                     // not used
    reply.zeros(2);                                     // no maintenance window
}

// The 28 fields of the player's record in the region.
void addRegion(Record& reply, const Account& account) {
    reply.add("Y", account.room);                       //  0: there is a record; chat room
    reply.add(int(account.stable.size()), 100);         //  2: Lumars, spaces for them
    reply.add(0, 20, 0);                                //  4: ranch, its spaces, new Lumars
    reply.add(0, "", 0);                                //  7: the current period: block, record, points
    reply.zeros(10);                                    // 10: races and places
    reply.zeros(2);                                     // 20: results waiting
    reply.zeros(3);                                     // 22: weather views, recruitments
    reply.zeros(2);                                     // 25: seconds to the adverts' recruitment and package
    reply.add("~12~");                                  // 27: one-time packages bought
}

void addItems(Record& reply, const Account& account) {
    reply.count(std::ranges::count_if(account.items, [](int quantity) { return quantity > 0; }));
    for (int item = 1; item < int(account.items.size()); ++item) {
        if (account.items[std::size_t(item)] > 0) reply.add(item, account.items[std::size_t(item)]);
    }
}

void addRooms(Record& reply) {
    const std::vector<std::array<int, 3>> lists[] = {{{101, 1, 30}, {102, 1, 12}, {103, 1, 3}}, {{201, 2, 8}}, {}};
    for (const auto& list : lists) {
        reply.count(std::int64_t(list.size()));
        for (const auto& room : list) reply.add(room[0], room[1], room[2]);
    }
}

// An advert's reward: the seconds left while it isn't due, else 0 and the wait begins anew.
int takeAdvert(Context& context, Account& account, int advert) {
    std::time_t& from = account.advertFrom[std::size_t(advert)];
    if (context.now < from) return int(from - context.now);
    from = context.now + advertWait;
    return 0;
}
int secondsLeft(const Context& context, const Account& account, int advert) {
    return int(std::max<std::time_t>(account.advertFrom[std::size_t(advert)] - context.now, 0));
}

Record tooLittle(const Account& account, Balance kind) {
    constexpr const char* status[] = {"NG", "NC", "ND"};
    return Record().add(status[kind], account.balance[kind]);
}

// The rules for a player's name: 0 or the number of the refusal.
int refusedName(const std::string& name, std::int64_t language) {
    int units = 0;
    bool ascii = true;
    for (const unsigned char c : name) {
        ascii = ascii && c < 128;
        if ((c & 0xC0) != 0x80) units += c >= 0xF0 ? 2 : 1;
    }
    if (name.empty()) return 1;
    const auto forbidden = [](unsigned char c) { return c < 32 || c == '"' || c == '/' || c == '\\'; };
    if (std::ranges::any_of(name, forbidden)) return 2;
    if (ascii) return units >= 4 && units <= 20 ? 0 : 3;
    if (language == 1 || language == 3) return units >= 2 && units <= 5 ? 0 : 4;
    if (language == 4) return units >= 2 && units <= 10 ? 0 : 5;
    return 6;
}

Record login(Context& context, const Request& request, Account&) {
    Account* account = context.world.find(request.user);
    const std::string name = request.text("player name");
    if (request.user == 0) {
        if (const int reason = refusedName(name, request.number("language"))) {
            return Record().add("NU" + std::to_string(reason));
        }
        if (context.world.findByName(name)) return refusal(3);
        account = &context.world.create(0, name, {});
    } else if (request.givenPassword.empty()) {
        return Record().add("P");
    } else if (!account) {
        // An account that this server has forgotten goes on under its id.
        const bool named = refusedName(name, request.number("language")) == 0;
        account = &context.world.create(request.user, named ? name : "Trainer", request.givenPassword);
    } else if (account->password.empty()) {
        account->password = request.givenPassword;      // the first login since this server's start
    } else if (account->password != request.givenPassword) {
        return Record().add("P");
    }
    context.world.renewLogin(*account);
    const Account& a = *account;
    Record reply = success();
    reply.add(0);                                       //  0: no tutorial
    addServers(reply, context.addresses);               //  1
    reply.add(a.id, "");                                // 19: id, social account
    reply.add(a.password, a.loginCode).text(a.name);    // 21
    reply.add(a.region, "");                            // 24: region, last update
    for (const std::int64_t balance : a.balance) reply.add(balance);
    reply.add(a.portrait);                              // 29
    reply.add(0, 0, 100);                               // 30: action points: full since, at most
    reply.zeros(9);                                     // 33: friends, payments, legends, foals
    reply.zeros(14);                                    // 42: lifetime figures and championships
    reply.zeros(12);                                    // 56: syndicate, badges, gift plan
    reply.add(today, a.giftDays);                       // 68: login gift: today, days claimed
    reply.zeros(2);                                     // 70: adverts seen
    reply.add(10, 0);                                   // 72: bet limit, the block it holds for
    reply.add(0, "");                                   // 74: Lumar transfers, coin packs with a bonus
    addRegion(reply, a);                                // 76
    addItems(reply, a);
    // From here on the places count from the end of the items.
    reply.add(day, 0);                                  //  0: seconds until a new login is asked
    reply.add(a.recoveryPassword.empty() ? 0 : 1);      //  2: has a recovery password
    reply.zeros(3).add("", 0);                          //  3: levels, world rank, advert unit, first payment
    for (int advert = 1; advert <= 5; ++advert) reply.add(secondsLeft(context, a, advert));
    reply.add("", "", "", day, 7 * day);                // 13: items and packages bought, seconds to the next resets
    reply.add(2, 3, 5, 2000, 2800);                     // 18: race entries: most wins, least levels
    for (int i = 0; i < 4 + 20; ++i) reply.add("");     // 23: training points, race prizes
    return reply;
}

Record recover(Context& context, const Request& request, Account&) {
    const std::string id = request.text("member id");
    Account* account = id.empty() ? nullptr : context.world.find(std::stoll(id));
    if (!account) return refusal(request.text("social id").empty() ? 4 : 6);   // a social id alone proves nothing
    if (account->recoveryPassword.empty() || request.text("recovery password") != account->recoveryPassword) {
        return refusal(1);
    }
    return success().add(account->password, account->id).count(0);
}

Record changePassword(Context&, const Request& request, Account& account) {
    const std::string fresh = request.text("new password");
    if (account.recoveryPassword != request.text("old password")) return refusal(1);
    const auto allowed = [](unsigned char c) { return std::isalnum(c) != 0; };
    if (fresh.size() < 8 || fresh.size() > 10 || !std::ranges::all_of(fresh, allowed)) return refusal(2);
    account.recoveryPassword = fresh;
    return success().zeros(2);
}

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
    }
    return success().add(account.balance[Coin]).zeros(2).add(secondsLeft(context, account, 1), account.items[12]);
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
    Account* receiver = context.world.find(request.number("receiver"));
    if (!receiver || receiver == &account) return refusal(1);
    if (account.recoveryPassword.empty()) return refusal(2);
    if (account.recoveryPassword != request.text("recovery password")) return refusal(3);
    const std::int64_t amount = request.number("gold");
    if (!context.world.book(account, Gold, -amount, "gift to a player")) return tooLittle(account, Gold);
    context.world.book(*receiver, Gold, amount, "gift from a player");
    return success().add(account.balance[Gold]).text(receiver->name);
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
    return success().add(account.balance[Credits], account.balance[Coin], secondsLeft(context, account, 2));
}

Record advertToCoin(Context& context, const Request&, Account& account) {
    if (const int left = takeAdvert(context, account, 3)) return refusal(1).add(left);
    context.world.book(account, Coin, 1, "advert");
    return success().add(account.balance[Coin], secondsLeft(context, account, 3));
}

Record buyTickets(Context& context, const Request& request, Account& account) {
    const bool credits = request.number("kind") == 1;
    const int count = int(request.number("tickets"));
    const Balance kind = credits ? Credits : Coin;
    if (!context.world.book(account, kind, -count * (credits ? 30 : 3), "tickets")) return tooLittle(account, kind);
    account.items[credits ? 8 : 9] += count;
    return success().add(account.balance[Credits], account.balance[Coin], account.items[8], account.items[9]);
}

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
    if (claimed == '1') return refusal(1).add(today, account.giftDays);
    claimed = '1';
    context.world.book(account, Credits, 100, "daily gift");
    return success().add(account.giftDays, account.balance[Credits], account.balance[Coin], 100, 0, "0~").count(0);
}

Record changeRegion(Context& context, const Request& request, Account& account) {
    account.region = int(request.number("region"));
    Record reply = success();
    addServers(reply, context.addresses);
    reply.add(account.regions);
    addRegion(reply, account);
    return reply;
}

Record openRegion(Context& context, const Request& request, Account& account) {
    const std::string region = std::to_string(request.number("region"));
    if (account.regions.find(region) == account.regions.npos) {
        if (account.freeRegions > 0) --account.freeRegions;
        else if (!context.world.book(account, Coin, -3, "region")) return tooLittle(account, Coin);
        account.regions += region;
    }
    Record reply = success().add(account.balance[Coin], account.regions, account.freeRegions);
    addRegion(reply, account);
    return reply;
}

Record roomList(Context&, const Request&, Account&) {
    Record reply = success();
    addRooms(reply);
    return reply;
}

Record changeRoom(Context&, const Request& request, Account& account) {
    const int room = int(request.number("room"));
    account.room = room ? room : 102;
    Record reply = success().add(account.room);
    addRooms(reply);
    return reply;
}

Record changeLocation(Context& context, const Request&, Account&) { return success().add(context.addresses.host); }

Record upgradePortrait(Context& context, const Request&, Account& account) {
    if (account.portraitPoints < 10) return refusal(1);
    if (!context.world.book(account, Gold, -5, "portrait")) return tooLittle(account, Gold);
    account.portraitPoints -= 10;
    return success().add(account.balance[Gold], ++account.portrait, account.portraitPoints);
}

Record trophies(Context&, const Request&, Account&) {
    Record reply = success();
    for (int group = 1; group <= 5; ++group) reply.add(group == 1 ? "010770" : "", group == 1 ? 3 : 0);
    return reply;
}

// Parts, item 3 or 4, for one more Lumar.
Record exchangeParts(Context& context, const Request& request, Account& account) {
    const int item = request.number("payment") == 1 ? 3 : 4;
    constexpr int price = 5;
    if (account.items[std::size_t(item)] < price) return refusal(item - 1).add(account.items[std::size_t(item)]);
    account.items[std::size_t(item)] -= price;
    const Lumar& lumar = context.world.addLumar(account, int(request.number("offer")));
    Record reply = success().add(int(account.stable.size()), account.items[3], account.items[4]).count(1);
    addLumar(reply, lumar);
    return reply;
}

Record linkSocial(Context&, const Request&, Account&) { return success().zeros(2); }
Record unlinkSocial(Context&, const Request&, Account&) { return success(); }

Record raceList(Context&, const Request&, Account& account) {
    // Champion points: race type, class, local, and the winner's, which halve with each place. The client finds a row
    // by its position, so their order is binding.
    constexpr int rows[][4] = {{1, 6, 0, 30}, {1, 7, 0, 20}, {1, 8, 0, 12}, {1, 8, 1, 8},
                               {2, 6, 0, 10}, {2, 7, 0, 6},  {2, 8, 0, 4},  {2, 8, 1, 2}};
    Record reply = success();
    reply.add(account.region).count(std::int64_t(std::size(rows)));
    for (const auto& [type, grade, local, winner] : rows) {
        reply.add(type, grade, local);
        for (int place = 0; place < 10; ++place) reply.add(winner >> place);
        reply.add(0, 2);
    }
    std::string needs;
    for (int grade = 4; grade <= 11; ++grade) {
        for (const int need : {1, grade < 7 ? 2 : 0, grade >= 7 ? 2 : 0, 0, grade * 2, grade}) {
            needs += std::to_string(need) + "/";
        }
    }
    return reply.count(0).add(needs);
}

Record roster(Context&, const Request& request, Account& account) {
    const int first = int(request.number("page start")), total = int(account.stable.size());
    const int last = std::min(first + 10, total);         // ten a page
    Record reply = success().add(total).count(std::max(last - first, 0)).add(last < total ? last : 0);
    for (int i = first; i < last; ++i) addLumar(reply, account.stable[std::size_t(i)]);
    return reply;
}

constexpr Field parameter(std::string_view name, std::int64_t min, std::int64_t max) {
    return {Field::Number, name, min, max};
}
constexpr Field plain(std::string_view name, std::int64_t longest) { return {Field::Text, name, 0, longest}; }

const Transaction transactions[] = {
    {"U01", Port::System, login,
     {filler, version, parameter("language", 1, 5), plain("system language", 20), userId, password,
      {Field::Written, "player name", 0, 80}, deviceType, plain("device", 50), plain("device id", 100)}},
    {"U02", Port::System, recover,
     {filler, filler, version, language, deviceType, filler, {Field::Digits, "member id", 0, 9},
      plain("recovery password", 10), plain("social id", 20)}},
    {"U03", Port::Game, changePassword,
     {filler, version, language, deviceType, userId, filler, password, loginCode, plain("old password", 10),
      plain("new password", 10), number}},
    {"U04", Port::Game, recoverActionPoints,
     {filler, version, language, deviceType, userId, parameter("kind", 1, 3), password, loginCode, number}},
    {"U06", Port::Game, buyItem,
     {filler, version, language, deviceType, userId, password, loginCode, parameter("item", 1, 36),
      parameter("plan", 1, 3), number}},
    {"U09", Port::Record, events,
     {version, language, deviceType, userId, parameter("events loaded", 0, 1), parameter("gift plan", 0, largest)}},
    {"U13", Port::Game, claimMission,
     {filler, version, language, deviceType, userId, password, loginCode, parameter("mission", 1, 50), number}},
    {"U14", Port::Game, linkSocial,
     {filler, version, language, deviceType, userId, filler, password, loginCode, plain("social id", 20), number}},
    {"U15", Port::Game, unlinkSocial,
     {filler, version, language, deviceType, userId, password, loginCode, filler, number}},
    {"U17", Port::Game, changeRegion,
     {filler, version, language, userId, password, loginCode, parameter("region", 1, 5), deviceType}},
    {"U18", Port::Game, openRegion,
     {filler, version, language, deviceType, userId, password, loginCode, parameter("region", 1, 5), number}},
    {"U19", Port::Record, roomList,
     {version, language, deviceType}},
    {"U20", Port::Other, changeRoom,
     {version, language, deviceType, userId, password, loginCode, parameter("room", 0, 9999), number}},
    {"U21", Port::Game, dailyGift,
     {version, language, deviceType, userId, password, loginCode, parameter("day", 1, 7),
      parameter("chosen Lumar", 0, 5), number}},
    {"U22", Port::Game, missionValues,
     {version, language, deviceType, userId}},
    {"U23", Port::Game, transferGold,
     {version, language, deviceType, userId, password, loginCode, parameter("receiver", 1, largest),
      plain("recovery password", 10), parameter("gold", 1, largest), number}},
    {"U24", Port::Game, coinToCredits,
     {version, language, deviceType, userId, password, loginCode, parameter("kind", 1, 3), number}},
    {"U25", Port::Game, changeLocation,
     {version, language, deviceType, userId, password, loginCode, parameter("location", 1, 9), number}},
    {"U26", Port::Game, upgradePortrait,
     {version, language, deviceType, userId, password, loginCode, number}},
    {"U27", Port::Game, advertToCoin,
     {version, filler, language, deviceType, userId, password, loginCode, number}},
    {"U28", Port::Game, buyTickets,
     {filler, version, language, deviceType, userId, parameter("kind", 1, 2), parameter("tickets", 1, 100), password,
      loginCode, number}},
    {"U29", Port::Game, trophies,
     {version, language, deviceType, userId, password, loginCode, number}},
    {"U30", Port::Game, exchangeParts,
     {version, language, deviceType, userId, password, loginCode, parameter("payment", 1, 2), parameter("offer", 1, 50),
      number}},
    {"R09", Port::Record, raceList,
     {version, filler, language, parameter("list start", 1, 1), deviceType, loginCode}},
    {"H01", Port::Game, roster,
     {version, language, deviceType, userId, password, loginCode, filler, parameter("page start", 0, 100'000),
      parameter("page length", 4000, 4000)}},
};

bool carries(const Transaction& transaction, Field::Kind kind) {
    return std::ranges::any_of(transaction.fields, [&](const Field& field) { return field.kind == kind; });
}

}  // namespace

const Transaction* findTransaction(std::string_view wanted) {
    const auto found = std::ranges::find(transactions, wanted, &Transaction::code);
    return found == std::end(transactions) ? nullptr : found;
}

Record answer(Context& context, const Transaction& transaction, const Request& request, std::string& violation) {
    Account nobody;
    const bool byId = carries(transaction, Field::UserId), byLoginCode = carries(transaction, Field::LoginCode);
    if (transaction.port == Port::System || !(byId || byLoginCode)) return transaction.answer(context, request, nobody);
    Account* account = byId ? context.world.find(request.user) : context.world.findByLoginCode(request.givenLoginCode);
    // This server has been started anew: the client logs in again.
    if (!account || account->password.empty()) return Record().add("D");
    if (carries(transaction, Field::Password) && request.givenPassword != account->password) {
        violation = "the password isn't the account's";
        return Record().add("S");
    }
    if (byLoginCode && request.givenLoginCode != account->loginCode) return Record().add("D");
    if (request.transaction == 0) return transaction.answer(context, request, *account);

    // The same request with the same number again: its answer was lost on the way, and nothing may be booked twice.
    const std::string identity = request.identity();
    if (identity != account->lastRequest) {
        if (request.transaction == account->lastNumber) {
            violation = "the number of the request before, which was another one";
        }
        const Record fresh = transaction.answer(context, request, *account);
        account->lastRequest = identity;
        account->lastAnswer = fresh;
        account->lastNumber = request.transaction;
    }
    return account->lastAnswer;
}

}  // namespace server
