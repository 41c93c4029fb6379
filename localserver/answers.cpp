// How each transaction is answered.
#include "answers.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::int64_t day = 86'400;
constexpr int advertWait = 600;                        // seconds until the same advert reward can be earned again
constexpr std::int64_t largest = 1'000'000'000'000;

Record success() { return Record().add(""); }
Record refusal(int reason) { return Record().add("E", reason); }

// The 108 fields of a Lumar; the numbers count them.
void addLumar(Record& reply, const Lumar& l) {
    const auto code = [](int number) { return std::to_string(number + 10); };   // outfit codes have two digits
    const std::string none = code(0), first = code(l.color1), second = code(l.color2);
    reply.add(l.id, l.region).text(l.name).add(1);                   // 3: the name can't be changed any more
    reply.zeros(4).add(12, l.races, "0", 100 * l.wins, 40, l.races); // 4 to 7: entries, 8: up period, 12: races allowed
    reply.add(4000);                                                 // 14: ceiling
    for (const int value : l.ability) reply.add(value);
    for (const int value : l.most) reply.add(value);
    reply.add(l.turf, l.dirt, l.grade);                              // 25
    for (const int value : l.distance) reply.add(value);
    reply.add("1", 110).zeros(8);                                    // 32: running style, condition, skills
    reply.add(code(l.skin), code(l.hair) + first, none + none);      // 42: outfit
    reply.add(11, code(l.cloth), first + second, second, 11).zeros(4).add(none + first, "", "");
    reply.add(l.board, "", 0, 110);                                  // 57: training
    reply.add(l.character, l.picture, l.grade, l.cardClass).zeros(2);
    reply.zeros(12);                                                 // 67: the current period
    reply.zeros(4).add(l.wins).zeros(3).add(l.races - l.wins);       // 79: the career
    reply.add(0, "", "").zeros(10);                                  // 88
    reply.add(0, "", "", "2026/01/01 00:00:00", "", 2, 0);           // 101: story, birth, strategy, new, status
}

void addRegion(Record& reply, const Account& account) {
    reply.add("Y", account.room, int(account.stable.size()), 100, 0, 20).zeros(2).add("").zeros(18).add("~12~");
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

void addPorts(Record& reply, const Addresses& at, std::initializer_list<Port> wanted) {
    for (const Port port : wanted) reply.add(at.port[int(port)]);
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

// The rules for a player's name: "" or the number of the refusal.
int refusedName(const std::string& name, std::int64_t language) {
    int units = 0;
    bool ascii = true;
    for (const unsigned char c : name) {
        ascii = ascii && c < 128;
        if ((c & 0xC0) != 0x80) units += c >= 0xF0 ? 2 : 1;
    }
    if (name.empty()) return 1;
    if (name.find_first_of("\"/\\") != name.npos) return 2;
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
    } else if (!account) {
        // An account of an earlier run of this server goes on under its id.
        account = &context.world.create(request.user, name.empty() ? "Trainer" : name, request.givenPassword);
    } else if (account->password != request.givenPassword) {
        return Record().add("P");
    }
    context.world.renewLogin(*account);
    const Account& a = *account;
    Record reply = success();
    reply.add(0, context.addresses.host);
    addPorts(reply, context.addresses, {Port::Game, Port::Shop, Port::Shop});
    reply.add("");
    addPorts(reply, context.addresses,
             {Port::Record, Port::Group, Port::Other, Port::Race, Port::Recruit, Port::Training, Port::Ranch});
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Message});
    reply.zeros(4);                                                   // 15 to 18: no maintenance
    reply.add(a.id, "", a.password, a.loginCode).text(a.name).add(a.region, "");
    for (const std::int64_t balance : a.balance) reply.add(balance);  // 26 to 28
    reply.add(a.portrait).zeros(2).add(100);                          // 29 to 32: action points full
    reply.zeros(35);                                                  // 33 to 67
    reply.add(1, a.giftDays).zeros(2).add(10).zeros(2).add("");   // 68 to 75
    addRegion(reply, a);
    addItems(reply, a);
    reply.add(day).zeros(1).add(a.recoveryPassword.empty() ? 0 : 1).zeros(3).add("", 0);
    for (int advert = 1; advert <= 5; ++advert) reply.add(secondsLeft(context, a, advert));
    reply.add("", "", "", day, 7 * day, 2, 3, 5, 2000, 2800);
    for (int i = 0; i < 4 + 20; ++i) reply.add("");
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
    if (fresh.size() < 8 || fresh.size() > 10) return refusal(2);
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

Record buyItem(Context& context, const Request& request, Account& account) {
    const int item = int(request.number("item")), plan = int(request.number("plan"));
    constexpr int price[] = {0, 5, 10, 25}, quantity[] = {0, 1, 3, 10};
    if (!context.world.book(account, Coin, -price[plan], "item")) return tooLittle(account, Coin);
    account.items[std::size_t(item)] += quantity[plan];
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
    if (claimed == '1') return refusal(1);
    claimed = '1';
    context.world.book(account, Credits, 100, "daily gift");
    return success().add(account.giftDays, account.balance[Credits], account.balance[Coin], 100, 0, "0~").count(0);
}

Record changeRegion(Context& context, const Request& request, Account& account) {
    account.region = int(request.number("region"));
    Record reply = success();
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Game, Port::Shop, Port::Shop});
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses,
             {Port::Record, Port::Group, Port::Other, Port::Race, Port::Recruit, Port::Training, Port::Ranch});
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Message});
    reply.zeros(4).add(account.regions);
    addRegion(reply, account);
    return reply;
}

Record openRegion(Context&, const Request& request, Account& account) {
    const std::string region = std::to_string(request.number("region"));
    if (account.regions.find(region) == account.regions.npos) account.regions += region;
    account.freeRegions = std::max(account.freeRegions - 1, 0);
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
    const int last = std::min(first + std::max(int(request.number("page length")) / 400, 1), total);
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
      parameter("page length", 1, 100'000)}},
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
    if (!account) return Record().add("D");   // this server has been started anew: the client logs in again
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
