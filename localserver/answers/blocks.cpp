// Writes the records that several answers share.
#include "answers/blocks.h"

#include <algorithm>
#include <sstream>

namespace server {

constexpr int advertWait = 600;                        // seconds until the same advert reward can be earned again

void addRace(Record& reply, Race race) { reply.add(race ? blockOf(race) : 0, race ? numberOf(race) : 0); }

bool mayLeave(const Account& account, const Lumar& lumar, std::time_t now) {
    return lumar.entered == 0 && !internationalOf(account, lumar, now);
}

Record enteredIn(Race race) {
    Record reply = refusal(1);
    addRace(reply, race);
    return reply;
}

void addActionPoints(Record& reply, const Account& account, std::time_t now) {
    addRace(reply, account.actionsFull > upcoming(now) ? account.actionsFull : 0);
}

void addFigures(Record& reply, const Figures& figures) {
    for (const int wins : figures.wins) reply.add(wins);
    for (const int count : figures.places) reply.add(count);
}

void addSingleFigures(Record& reply, const Figures& figures) {
    reply.add(figures.races());
    for (const int wins : figures.wins) reply.add(wins);
    for (int place = 0; place < 3; ++place) reply.add(figures.places[std::size_t(place)]);
    reply.add(figures.places[3] + figures.places[4]);
}

void addOutfit(Record& reply, const Lumar& l) {
    for (const int value : l.outfit) reply.add(value);
    reply.add("", "");                                  // equipment, shoes
}

void addDistances(Record& reply, const Lumar& l) {
    int shortest = 0, longest = 0;
    for (int metres = 1000; metres <= 3200; metres += 200) {
        if (!l.likes(metres)) continue;
        if (shortest == 0) shortest = metres;
        longest = metres;
    }
    reply.add(shortest, longest);
}

std::string trophyList(const Lumar& l) { return std::to_string(l.career.trophyCount) + "~" + l.career.trophies; }

void addLumar(Record& reply, const Lumar& l, std::time_t now) {
    const Figures& all = l.career.all;
    const auto figures = [&](const auto& values) {
        for (const int value : values) reply.add(value);
    };
    const int races = all.races();
    reply.add(l.id, l.region).text(l.name);             //   0: id, region, name
    reply.add(l.renamed);                               //   3
    addRace(reply, l.entered);                          //   4
    addRace(reply, l.lastRun);                          //   6
    reply.add(l.growthBoards, l.boards);                //   8: growth period: its end, and how far she is
    reply.add(secondsLeft(l.boardFrom, now));           //  10: until a new board may be started
    reply.add(l.rating(), l.racesAllowed(), races);                //  11: rating, races allowed, races run
    reply.add(l.ceiling());                                //  14: ceiling of all abilities
    figures(l.ability);                                 //  15
    figures(l.most);                                    //  20: what they can reach
    reply.add(l.turf, l.dirt, l.level());               //  25
    figures(l.distance);                                //  28
    reply.add(l.style, l.condition());                  //  32: running style, condition
    figures(l.skill);                                   //  34
    addOutfit(reply, l);                                //  42
    reply.add(l.board, "", 0, l.condition());           //  57: training board, target, count, mood
    reply.add(l.character, l.picture, l.grade, l.cardClass);//  61
    reply.add(l.advanced, 0);                           //  65: advancements
    reply.add(l.career.block, l.career.pointsInBlock, l.career.inBlock.races());   // 67: the current period
    addFigures(reply, l.career.inBlock);                //  70
    addFigures(reply, all);                             //  79: career
    reply.add(l.career.prizes, l.career.results, trophyList(l));   // 88
    reply.add(0);                                       //  91: top Lumar
    addSingleFigures(reply, l.career.single);           //  92
    reply.add(l.story.chapter, l.story.races, l.story.result());   // 101
    reply.add("2026/01/01 00:00:00", "");               // 104: birth, strategy
    reply.add(2, 0);                                    // 106: she may train and race; status
}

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

void addRegion(Record& reply, const Account& account) {
    reply.add("Y", account.room);                       //  0: there is a record; chat room
    reply.add(int(account.stable.size()), account.stableSpaces);   //  2
    reply.add(countOnRanch(account, account.region), ranchSpaces, countGiven(account));   // 4: its spaces, new Lumars
    reply.add(account.block, account.wins, account.points);   // 7: the current period
    const Figures& figures = account.inRegion[std::size_t(account.region)];
    reply.add(figures.races());                         // 10
    addFigures(reply, figures);                         // 11
    reply.zeros(2);                                     // 20: results waiting
    reply.add(account.special.weatherViews[std::size_t(account.region)]);   // 22
    reply.add(account.recruits, account.limitedRecruits);
    reply.zeros(2);                                     // 25: seconds to the adverts' recruitment and package
    // 27: one-time packages bought. An empty field lets the hub open the shop by itself, once.
    reply.add(account.progress.logins == 2 ? "" : "~0~");
}

void addItems(Record& reply, const Account& account) {
    reply.count(std::ranges::count_if(account.items, [](int quantity) { return quantity > 0; }));
    for (int item = 1; item < int(account.items.size()); ++item) {
        if (account.items[std::size_t(item)] > 0) reply.add(item, account.items[std::size_t(item)]);
    }
}

void addRooms(Record& reply, const World& world) {
    for (int type = 1; type <= 3; ++type) {
        reply.count(std::ranges::count_if(rooms, [&](const auto& room) { return room[1] == type; }));
        for (const auto& room : rooms) {
            const int number = room[0];
            if (room[1] != type) continue;
            const auto users = std::ranges::count(owners(), number, &Owner::room);
            reply.add(number, type, users + std::ranges::count_if(world.all(), [&](const auto& each) {
                return each.second.room == number;
            }));
        }
    }
}

Page pageOf(const Request& request, std::size_t rows, std::size_t longest) {
    const std::size_t first = std::min(std::size_t(request.number("page start")), rows);
    const std::size_t last = std::min(first + longest, rows);
    return {first, last, last < rows ? std::int64_t(last) : 0};
}

Receiver receiverIn(Context& context, const Request& request, const Account& asker) {
    const std::int64_t id = request.number("receiver");
    if (id == asker.id) return {};
    if (Account* account = context.world.find(id)) return {account, account->name};
    const Owner* owner = findOwner(id);
    return owner ? Receiver{nullptr, std::string(owner->name)} : Receiver{};
}

int takeAdvert(Context& context, Account& account, int advert) {
    std::time_t& from = account.advertFrom[std::size_t(advert)];
    if (context.now < from) return int(from - context.now);
    from = context.now + advertWait;
    return 0;
}

int secondsLeft(std::time_t until, std::time_t now) { return int(std::max<std::time_t>(until - now, 0)); }

int refusedName(const std::string& name, std::int64_t language, int longestChinese) {
    int units = 0;
    bool ascii = true;
    for (const unsigned char c : name) {
        ascii = ascii && c < 128;
        if ((c & 0xC0) != 0x80) units += c >= 0xF0 ? 2 : 1;
    }
    if (name.find_first_not_of(' ') == name.npos) return 1;
    const auto forbidden = [](unsigned char c) { return c < 32 || c == '"' || c == '/' || c == '\\'; };
    if (std::ranges::any_of(name, forbidden)) return 2;
    if (ascii) return units >= 4 && units <= 20 ? 0 : 3;
    if (language == 1 || language == 3) return units >= 2 && units <= longestChinese ? 0 : 4;
    if (language == 4) return units >= 2 && units <= 10 ? 0 : 5;
    return 6;
}

std::vector<std::int64_t> usersIn(const std::string& list) {
    std::vector<std::int64_t> users;
    std::istringstream in(list);
    for (std::string user; std::getline(in, user, '~');) users.push_back(std::atoll(user.c_str()));
    return users;
}

}  // namespace server
