// How each transaction is answered.
#include "answers.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::int64_t day = 86'400;
constexpr int advertWait = 600;                        // seconds until the same advert reward can be earned again
constexpr std::int64_t largest = 1'000'000'000'000;

Record success() { return Record().add(""); }
Record refusal(int reason) { return Record().add("E").add(reason); }

void addLumar(Record& reply, const Lumar& l) {
    const auto code = [](int number) { return std::to_string(number + 10); };
    reply.add(l.id).add(l.region).text(l.name).add(1).zeros(4).add(12).add(l.races).add("0").add(100 * l.wins).add(40).add(l.races);
    reply.add(4000);
    for (const int value : l.ability) reply.add(value);
    for (const int value : l.most) reply.add(value);
    reply.add(l.turf).add(l.dirt).add(l.grade);
    for (const int value : l.distance) reply.add(value);
    reply.add("1").add(110).zeros(8);
    // Outfit: codes are numbers plus ten, two digits each.
    reply.add(code(l.skin)).add(code(l.hair) + code(l.color1)).add(code(0) + code(0)).add(11).add(code(l.cloth));
    reply.add(code(l.color1) + code(l.color2)).add(code(l.color2)).add(11).zeros(4).add(code(0) + code(l.color1)).add("").add("");
    reply.add(l.board).add("").add(0).add(110).add(l.character).add(l.picture).add(l.grade).add(l.cardClass).zeros(2);
    reply.zeros(12);                                   // the current period
    reply.zeros(4).add(l.wins).zeros(3).add(l.races - l.wins).add(0).add("").add("").zeros(10);
    reply.add(0).add("").add("").add("2026/01/01 00:00:00").add("").add(2).add(0);
}

void addRegion(Record& reply, const Account& account) {
    reply.add("Y").add(account.room).add(int(account.stable.size())).add(100).add(0).add(20).zeros(2).add("").zeros(18).add("~12~");
}

void addItems(Record& reply, const Account& account) {
    reply.count(std::ranges::count_if(account.items, [](int quantity) { return quantity > 0; }));
    for (int item = 1; item < int(account.items.size()); ++item) {
        if (account.items[std::size_t(item)] > 0) reply.add(item).add(account.items[std::size_t(item)]);
    }
}

void addRooms(Record& reply) {
    const std::vector<std::array<int, 3>> lists[] = {{{101, 1, 30}, {102, 1, 12}, {103, 1, 3}}, {{201, 2, 8}}, {}};
    for (const auto& list : lists) {
        reply.count(std::int64_t(list.size()));
        for (const auto& room : list) reply.add(room[0]).add(room[1]).add(room[2]);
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
    return Record().add(status[kind]).add(account.balance[kind]);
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
        if (const int reason = refusedName(name, request.number("language"))) return Record().add("NU" + std::to_string(reason));
        if (context.world.findByName(name)) return refusal(3);
        account = &context.world.create(0, name, {});
    } else if (!account) {
        // An account of an earlier run of this server goes on under its id.
        account = &context.world.create(request.user, name.empty() ? "Trainer" : name, request.givenPassword);
    } else if (account->password != request.givenPassword) {
        return Record().add("P");
    }
    context.world.newLoginCode(*account);
    const Account& a = *account;
    Record reply = success();
    reply.add(0).add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Game, Port::Shop, Port::Shop});
    reply.add("");
    addPorts(reply, context.addresses, {Port::Record, Port::Group, Port::Other, Port::Race, Port::Recruit, Port::Training, Port::Ranch});
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Message});
    reply.zeros(4);                                                   // 15 to 18: no maintenance
    reply.add(a.id).add("").add(a.password).add(a.loginCode).text(a.name).add(a.region).add("");
    for (const std::int64_t balance : a.balance) reply.add(balance);  // 26 to 28
    reply.add(a.portrait).zeros(2).add(100);                          // 29 to 32: action points full
    reply.zeros(35);                                                  // 33 to 67
    reply.add(1).add(a.giftDays).zeros(2).add(10).zeros(2).add("");   // 68 to 75
    addRegion(reply, a);
    addItems(reply, a);
    reply.add(day).zeros(1).add(a.recoveryPassword.empty() ? 0 : 1).zeros(3).add("").add(0);
    for (int advert = 1; advert <= 5; ++advert) reply.add(secondsLeft(context, a, advert));
    reply.add("").add("").add("").add(day).add(7 * day).add(2).add(3).add(5).add(2000).add(2800);
    for (int i = 0; i < 4 + 20; ++i) reply.add("");
    return reply;
}

Record recover(Context& context, const Request& request, Account&) {
    const std::string id = request.text("member id");
    Account* account = id.empty() ? nullptr : context.world.find(std::stoll(id));
    if (!account) return refusal(request.text("social id").empty() ? 4 : 6);   // a social id alone proves nothing
    if (account->recoveryPassword.empty() || request.text("recovery password") != account->recoveryPassword) return refusal(1);
    return success().add(account->password).add(account->id).count(0);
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
    return success().add(account.balance[Coin]).zeros(2).add(secondsLeft(context, account, 1)).add(account.items[12]);
}

Record buyItem(Context& context, const Request& request, Account& account) {
    const int item = int(request.number("item")), plan = int(request.number("plan"));
    constexpr int price[] = {0, 5, 10, 25}, quantity[] = {0, 1, 3, 10};
    if (!context.world.book(account, Coin, -price[plan], "item")) return tooLittle(account, Coin);
    account.items[std::size_t(item)] += quantity[plan];
    Record reply = success().add(account.balance[Credits]).add(account.balance[Coin]).add("");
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
    return success().add(account.balance[Credits]).add(account.balance[Coin]).add(secondsLeft(context, account, 2));
}

Record advertToCoin(Context& context, const Request&, Account& account) {
    if (const int left = takeAdvert(context, account, 3)) return refusal(1).add(left);
    context.world.book(account, Coin, 1, "advert");
    return success().add(account.balance[Coin]).add(secondsLeft(context, account, 3));
}

Record buyTickets(Context& context, const Request& request, Account& account) {
    const bool credits = request.number("kind") == 1;
    const int count = int(request.number("tickets"));
    const Balance kind = credits ? Credits : Coin;
    if (!context.world.book(account, kind, -count * (credits ? 30 : 3), "tickets")) return tooLittle(account, kind);
    account.items[credits ? 8 : 9] += count;
    return success().add(account.balance[Credits]).add(account.balance[Coin]).add(account.items[8]).add(account.items[9]);
}

// Missions: reach a number, claim credits. The values are the server's.
struct Mission {
    int slot, kind, type, target, credits;
};
constexpr Mission missions[] = {{1, 1, 1, 1, 50}, {2, 2, 3, 10, 100}, {3, 3, 5, 3, 30}};

Record events(Context&, const Request&, Account&) {
    Record reply = success();
    reply.add(0).count(std::int64_t(std::size(missions)));
    for (const Mission& mission : missions) {
        reply.add(mission.slot).add(mission.kind).add(mission.slot).add(mission.type).zeros(4).add(mission.target).add("0~");
        reply.add(mission.credits).zeros(3).add("");
    }
    return reply.count(0).add("");
}

Record missionValues(Context&, const Request&, Account&) {
    Record reply = success();
    reply.add(0).count(std::int64_t(std::size(missions)));
    for (const Mission& mission : missions) reply.add(mission.target);
    return reply.add(0);
}

Record claimMission(Context& context, const Request& request, Account& account) {
    const auto mission = std::ranges::find(missions, int(request.number("mission")), &Mission::slot);
    if (mission == std::end(missions)) return refusal(1).add(0);
    context.world.book(account, Credits, mission->credits, "mission");
    return success().add(mission->target + 1).add(account.balance[Credits]).add(account.balance[Coin]).add(mission->credits).add(0).add("0~");
}

Record dailyGift(Context& context, const Request& request, Account& account) {
    char& claimed = account.giftDays[std::size_t(request.number("day") - 1)];
    if (claimed == '1') return refusal(1);
    claimed = '1';
    context.world.book(account, Credits, 100, "daily gift");
    return success().add(account.giftDays).add(account.balance[Credits]).add(account.balance[Coin]).add(100).add(0).add("0~").count(0);
}

Record changeRegion(Context& context, const Request& request, Account& account) {
    account.region = int(request.number("region"));
    Record reply = success();
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Game, Port::Shop, Port::Shop});
    reply.add(context.addresses.host);
    addPorts(reply, context.addresses, {Port::Record, Port::Group, Port::Other, Port::Race, Port::Recruit, Port::Training, Port::Ranch});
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
    Record reply = success().add(account.balance[Coin]).add(account.regions).add(account.freeRegions);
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
    return success().add(account.balance[Gold]).add(++account.portrait).add(account.portraitPoints);
}

Record trophies(Context&, const Request&, Account&) {
    Record reply = success();
    for (int group = 1; group <= 5; ++group) reply.add(group == 1 ? "010770" : "").add(group == 1 ? 3 : 0);
    return reply;
}

// Parts, item 3 or 4, for one more Lumar.
Record exchangeParts(Context&, const Request& request, Account& account) {
    const int item = request.number("payment") == 1 ? 3 : 4;
    constexpr int price = 5;
    if (account.items[std::size_t(item)] < price) return refusal(item - 1).add(account.items[std::size_t(item)]);
    account.items[std::size_t(item)] -= price;
    Lumar lumar = account.stable[std::size_t(request.number("offer")) % account.stable.size()];
    lumar.id = account.stable.back().id + 100'000;
    account.stable.push_back(lumar);
    Record reply = success().add(int(account.stable.size())).add(account.items[3]).add(account.items[4]).count(1);
    addLumar(reply, lumar);
    return reply;
}

Record linkSocial(Context&, const Request&, Account&) { return success().zeros(2); }
Record unlinkSocial(Context&, const Request&, Account&) { return success(); }

Record raceList(Context&, const Request&, Account&) {
    // Champion points by place; the order of the rows is binding: international, G1, G2, G3, local G1 to G3, the rest.
    constexpr int best[] = {30, 20, 12, 8, 10, 6, 4, 2};
    Record reply = success();
    reply.add(1).count(std::int64_t(std::size(best)));
    for (int row = 0; row < int(std::size(best)); ++row) {
        reply.add(1).add(row + 1).add(row >= 4 ? 1 : 0);
        for (int place = 0; place < 10; ++place) reply.add(std::max(best[row] >> place, 0));
        reply.add(0).add(2);
    }
    std::string needs;
    for (int grade = 4; grade <= 11; ++grade) {
        for (const int need : {1, grade < 7 ? 2 : 0, grade >= 7 ? 2 : 0, 0, grade * 2, grade}) needs += std::to_string(need) + "/";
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

constexpr Field code{Field::Code, "code"};
constexpr Field parameter(std::string_view name, std::int64_t min, std::int64_t max) { return {Field::Number, name, min, max}; }
constexpr Field plain(std::string_view name, std::int64_t longest) { return {Field::Text, name, 0, longest}; }

const Transaction transactions[] = {
    {"U01", Port::System, {code, filler, version, parameter("language", 1, 5), plain("system language", 20), userId, password,
                           {Field::Written, "player name", 0, 80}, deviceType, plain("device", 50), plain("device id", 100),
                           checkKey, requestTime}, login},
    {"U02", Port::System, {code, filler, filler, version, language, deviceType, filler, {Field::Digits, "member id", 0, 9},
                           plain("recovery password", 10), plain("social id", 20), checkKey, requestTime}, recover},
    {"U03", Port::Game, {code, filler, version, language, deviceType, userId, filler, password, loginCode, plain("old password", 10),
                         plain("new password", 10), number, checkKey, requestTime}, changePassword},
    {"U04", Port::Game, {code, filler, version, language, deviceType, userId, parameter("kind", 1, 3), password, loginCode, number,
                         checkKey, requestTime}, recoverActionPoints},
    {"U06", Port::Game, {code, filler, version, language, deviceType, userId, password, loginCode, parameter("item", 1, 36),
                         parameter("plan", 1, 3), number, checkKey, requestTime}, buyItem},
    {"U09", Port::Record, {code, version, language, deviceType, userId, parameter("events loaded", 0, 1),
                           parameter("gift plan", 0, largest), checkKey, requestTime}, events},
    {"U13", Port::Game, {code, filler, version, language, deviceType, userId, password, loginCode, parameter("mission", 1, 50),
                         number, checkKey, requestTime}, claimMission},
    {"U14", Port::Game, {code, filler, version, language, deviceType, userId, filler, password, loginCode, plain("social id", 20),
                         number, checkKey, requestTime}, linkSocial},
    {"U15", Port::Game, {code, filler, version, language, deviceType, userId, password, loginCode, filler, number, checkKey,
                         requestTime}, unlinkSocial},
    {"U17", Port::Game, {code, filler, version, language, userId, password, loginCode, parameter("region", 1, 5), deviceType,
                         checkKey, requestTime}, changeRegion},
    {"U18", Port::Game, {code, filler, version, language, deviceType, userId, password, loginCode, parameter("region", 1, 5), number,
                         checkKey, requestTime}, openRegion},
    {"U19", Port::Record, {code, version, language, deviceType, checkKey, requestTime}, roomList},
    {"U20", Port::Other, {code, version, language, deviceType, userId, password, loginCode, parameter("room", 0, 9999), number,
                          checkKey, requestTime}, changeRoom},
    {"U21", Port::Game, {code, version, language, deviceType, userId, password, loginCode, parameter("day", 1, 7),
                         parameter("chosen Lumar", 0, 5), number, checkKey, requestTime}, dailyGift},
    {"U22", Port::Game, {code, version, language, deviceType, userId, checkKey, requestTime}, missionValues},
    {"U23", Port::Game, {code, version, language, deviceType, userId, password, loginCode, parameter("receiver", 1, largest),
                         plain("recovery password", 10), parameter("gold", 1, largest), number, checkKey, requestTime}, transferGold},
    {"U24", Port::Game, {code, version, language, deviceType, userId, password, loginCode, parameter("kind", 1, 3), number, checkKey,
                         requestTime}, coinToCredits},
    {"U25", Port::Game, {code, version, language, deviceType, userId, password, loginCode, parameter("location", 1, 9), number,
                         checkKey, requestTime}, changeLocation},
    {"U26", Port::Game, {code, version, language, deviceType, userId, password, loginCode, number, checkKey, requestTime},
     upgradePortrait},
    {"U27", Port::Game, {code, version, filler, language, deviceType, userId, password, loginCode, number, checkKey, requestTime},
     advertToCoin},
    {"U28", Port::Game, {code, filler, version, language, deviceType, userId, parameter("kind", 1, 2), parameter("tickets", 1, 100),
                         password, loginCode, number, checkKey, requestTime}, buyTickets},
    {"U29", Port::Game, {code, version, language, deviceType, userId, password, loginCode, number, checkKey, requestTime}, trophies},
    {"U30", Port::Game, {code, version, language, deviceType, userId, password, loginCode, parameter("payment", 1, 2),
                         parameter("offer", 1, 50), number, checkKey, requestTime}, exchangeParts},
    {"R09", Port::Record, {code, version, filler, language, parameter("list start", 1, 1), deviceType, loginCode, checkKey,
                           requestTime}, raceList},
    {"H01", Port::Game, {code, version, language, deviceType, userId, password, loginCode, filler, parameter("page start", 0, 100'000),
                         parameter("page length", 1, 100'000), checkKey, requestTime}, roster},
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
    if (transaction.port == Port::System || !carries(transaction, Field::UserId)) return transaction.answer(context, request, nobody);
    Account* account = context.world.find(request.user);
    if (!account) return Record().add("D");   // this server has been started anew: the client logs in again
    if (carries(transaction, Field::Password) && request.givenPassword != account->password) {
        violation = "the password isn't the account's";
        return Record().add("S");
    }
    if (carries(transaction, Field::LoginCode) && request.givenLoginCode != account->loginCode) return Record().add("D");
    if (request.transaction == 0) return transaction.answer(context, request, *account);

    // The same request with the same number again: its answer was lost on the way, and nothing may be booked twice.
    const std::string identity = request.identity();
    if (identity != account->lastRequest) {
        const Record fresh = transaction.answer(context, request, *account);
        account->lastRequest = identity;
        account->lastAnswer = fresh;
    }
    return account->lastAnswer;
}

}  // namespace server
