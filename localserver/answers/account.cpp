// Accounts: login, recovery, passwords, regions and chat rooms.
#include "answers/blocks.h"
#include "answers/race_blocks.h"
#include "world/chance.h"
#include "world/rankings.h"

#include <algorithm>
#include <cctype>

namespace server {
namespace {

constexpr int longestChinese = 5;                 // of a player's name

bool isOwnersName(std::string_view name) {
    return name == computer().name || std::ranges::find(owners(), name, &Owner::name) != owners().end();
}

Record login(Context& context, const Request& request, Account&) {
    Account* account = context.world.find(request.user);
    const std::string name = request.text("player name");
    if (request.user == 0) {
        if (const int reason = refusedName(name, request.number("language"), longestChinese)) {
            return Record().add("NU" + std::to_string(reason));
        }
        account = context.world.findByName(name);
        const std::string device = request.text("device id");
        // Its first answer may have been lost: then the same device asks again.
        if (account ? device.empty() || account->newOnDevice != device : isOwnersName(name)) return refusal(3);
        if (!account) account = &context.world.welcome(name);
        account->newOnDevice = device;
        if (account->password.empty()) account->addPassword(letters(10));   // nobody has heard of the one before
    } else if (request.givenPassword.empty() || request.user > World::largestId || findOwner(request.user)) {
        return Record().add("P");
    } else if (!account) {
        // An account that this server has forgotten goes on under its id.
        const bool named = refusedName(name, request.number("language"), longestChinese) == 0;
        account = &context.world.create(request.user, named ? name : "Trainer", request.givenPassword);
    } else if (account->passwords.empty()) {
        account->addPassword(request.givenPassword);    // an earlier server kept none
    } else if (!account->isPassword(request.givenPassword)) {
        return Record().add("P");
    } else {
        account->password = request.givenPassword;
    }
    context.world.renewLogin(*account);
    countLogin(*account, context.now);
    if (!account->stud.opened) openStud(*account, context.now);
    account->language = int(request.number("language"));
    deliver(context.world, *account, context.now);      // a new one finds its first letter
    settleRanch(*account);
    const int step = stepAtLogin(*account);
    const Account& a = *account;
    Record reply = success();
    reply.add(step);                                    //  0: of the tutorial
    addServers(reply, context.addresses);               //  1
    reply.add(a.id, "");                                // 19: id, social account
    reply.add(a.password, a.loginCode).text(a.name);    // 21
    reply.add(a.region, "");                            // 24: region, last update
    for (const std::int64_t balance : a.balance) reply.add(balance);
    reply.add(a.portrait);                              // 29
    addActionPoints(reply, a, context.now);             // 30
    reply.add(mostActionPoints);                        // 32
    reply.add(countOf(a, Acquaintance::Friend), countOf(a, Acquaintance::AsksPlayer), a.circle.newRequests);   // 33
    reply.zeros(3);                                     // 36: payments
    reply.add(int(a.legends.size()));                   // 39
    reply.add(int(a.breeders.size()), a.stud.spaces);   // 40: the stud farm and its spaces
    reply.add(a.figures.races());                       // 42: races of a lifetime
    addFigures(reply, a.figures);                       // 43
    reply.zeros(4);                                     // 52: championships
    const Syndicate* syndicate = context.world.syndicates.of(a.id);
    reply.add(syndicate ? syndicate->id : 0, syndicate ? syndicate->member(a.id)->position : 0);   // 56
    reply.add(a.circle.membership, a.circle.applications, a.stud.arrived);   // 58: its news; new Lumars
    reply.add(newGifts(a, context.now));                // 61
    for (int kind = 1; kind <= 3; ++kind) reply.add(newLetters(a, kind));
    reply.zeros(3);                                     // 65: missions, packages, gift plan
    reply.add(todaysGift(a), claimedGifts(a));          // 68: login gift: today, days claimed
    reply.zeros(2);                                     // 70: adverts seen
    reply.add(10, 0);                                   // 72: bet limit, the block it holds for
    reply.add(int(a.ranch.transfersOpen), "");          // 74: Lumar transfers, coin packs with a bonus
    addRegion(reply, a);                                // 76
    addItems(reply, a);
    // From here on the places count from the end of the items.
    reply.add(day - context.now % day, 0);              //  0: seconds until a new login is asked, at midnight
    reply.add(a.recoveryPassword.empty() ? 0 : 1);      //  2: has a recovery password
    reply.add(int(ownersMissionsDone(a)), 0);           //  3: mission level, championship level
    reply.add(rankIn(lifetimeStandings(context.world, context.now), a.id), "", 0);   // 5: world rank, advert unit, first payment
    for (int advert = 1; advert <= 5; ++advert) reply.add(secondsLeft(a.advertFrom[std::size_t(advert)], context.now));
    reply.add("", "", "", day, 7 * day);                // 13: items and packages bought, seconds to the next resets
    reply.add(2, 3, 5, 2000, 2800);                     // 18: race entries: most wins, least levels
    reply.add("", "", "", "");                          // 23: training points
    for (int region = 1; region <= 5; ++region) {       // 27: race gifts
        for (const RaceClass each : {G3, G2, G1, International}) reply.add(raceGift(region, each));
    }
    return reply;
}

Record recover(Context& context, const Request& request, Account&) {
    const std::string id = request.text("member id");
    Account* account = id.empty() ? nullptr : context.world.find(std::stoll(id));
    if (!account) return refusal(request.text("social id").empty() ? 4 : 6);   // a social id alone proves nothing
    if (!account->recoveryPassword.is(request.text("recovery password"))) return refusal(1);
    if (account->password.empty()) account->addPassword(letters(12));   // this server has been started anew
    Record reply = success().add(account->password, account->id).count(std::int64_t(account->bets.size()));
    for (const int race : account->bets) {
        reply.add(account->region, blockOf(race), numberOf(race), serverNumber(account->region, race));
        reply.add("10", "", "", "", "", "", "");            // the stakes, to win and in the other pools
    }
    return reply;
}

Record changePassword(Context&, const Request& request, Account& account) {
    const std::string fresh = request.text("new password");
    const std::string old = request.text("old password");
    const Secret& current = account.recoveryPassword;
    // Whoever asks for the one that holds already hasn't heard of it: the answer was lost.
    if (current.empty() ? !old.empty() : !current.is(old) && !current.is(fresh)) return refusal(1);
    const auto allowed = [](unsigned char c) { return std::isalnum(c) != 0; };
    if (fresh.size() < 8 || fresh.size() > 10 || !std::ranges::all_of(fresh, allowed)) return refusal(2);
    account.recoveryPassword.set(fresh);
    return success().add(0, count(account, Task::Password));
}

Record linkSocial(Context&, const Request&, Account&) { return success().zeros(2); }

Record unlinkSocial(Context&, const Request&, Account&) { return success(); }

Record changeRegion(Context& context, const Request& request, Account& account) {
    const int region = int(request.number("region"));
    if (!account.hasOpened(region)) return refusal(1);
    account.region = region;
    Record reply = success();
    addServers(reply, context.addresses);
    reply.add(account.regions);
    addRegion(reply, account);
    return reply;
}

Record openRegion(Context& context, const Request& request, Account& account) {
    const int region = int(request.number("region"));
    if (!account.hasOpened(region)) {
        if (account.freeRegions > 0) --account.freeRegions;
        else if (!context.world.book(account, Coin, -3, "region")) return tooLittle(account, Coin);
        account.openRegion(region);
    }
    Record reply = success().add(account.balance[Coin], account.regions, account.freeRegions);
    addRegion(reply, account);
    return reply;
}

Record roomList(Context& context, const Request&, Account&) {
    Record reply = success();
    addRooms(reply, context.world);
    return reply;
}

Record changeRoom(Context& context, const Request& request, Account& account) {
    const int wanted = int(request.number("room")), room = wanted ? wanted : 102;
    if (!isRoom(room)) return refusal(1);
    account.room = room;
    Record reply = success().add(account.room);
    addRooms(reply, context.world);
    return reply;
}

Record changeLocation(Context& context, const Request&, Account&) { return success().add(context.addresses.host); }

}  // namespace

const Family accountAnswers = {
    {"U01", Port::System, login, "fvrruprdR",
     {parameter("language", 1, 5), plain("system language", 20), written("player name", 80), plain("device", 50),
      plain("device id", 100)}},
    {"U02", Port::System, recover, "ffvldfR",
     {{Field::Digits, "member id", 0, 9}, plain("recovery password", 10), plain("social id", 20)}},
    {"U03", Port::Game, changePassword, "fvldufpkRn", {plain("old password", 10), plain("new password", 10)}},
    {"U14", Port::Game, linkSocial, "fvldufpkRn", {plain("social id", 20)}},
    {"U15", Port::Game, unlinkSocial, "fvldupkfn"},
    {"U17", Port::Game, changeRegion, "fvlupkRd", {parameter("region", 1, 5)}},
    {"U18", Port::Game, openRegion, "fvldupkRn", {parameter("region", 1, 5)}},
    {"U19", Port::Record, roomList, "vld"},
    {"U20", Port::Other, changeRoom, "vldupkRn", {parameter("room", 0, 9999)}},
    {"U25", Port::Game, changeLocation, "vldupkRn", {parameter("location", 1, 9)}},
};

}  // namespace server
