// Who says what in the chat rooms.
#include "world/chat.h"

#include "wire.h"
#include "world/chance.h"
#include "world/owners.h"
#include "world/rankings.h"
#include "world/sayings.h"

#include <algorithm>
#include <cstdio>
#include <iterator>
#include <sstream>

namespace server {
namespace {

constexpr std::size_t lastLines = 30, mostLines = 1000;
constexpr std::time_t stillReading = 60;      // seconds since the last request
constexpr std::time_t lineLasts = 3 * day;

std::string digitsOf(std::time_t date) {
    std::string text = dateText(date);
    std::erase_if(text, [](char c) { return c < '0' || c > '9'; });
    return text;
}

// Of a line: seconds times 1000, and a counter.
std::string lineDate(std::int64_t date) {
    const std::string counter = std::to_string(date % 1000);
    return digitsOf(date / 1000) + std::string(3 - counter.size(), '0') + counter;
}

std::vector<const Owner*> ownersIn(const World& world, Place place, int language) {
    const Syndicate* syndicate = place < 0 ? world.syndicates.find(-place) : nullptr;
    std::vector<const Owner*> there;
    for (const Owner& owner : owners()) {
        const bool isThere = syndicate ? syndicate->member(owner.id) != nullptr : owner.room == place;
        if (isThere && (language == 0 || owner.language == language)) there.push_back(&owner);
    }
    return there;
}

// Small talk has no occasion but perhaps its hours.
bool fits(std::string_view saying, std::string_view occasion, std::time_t when) {
    const std::string condition(occasionOf(saying));
    int from = 0, to = 0;
    if (std::sscanf(condition.c_str(), "%d-%d", &from, &to) != 2) return condition == occasion;
    const int hour = int(when % day / 3600);
    return occasion.empty() && (from <= to ? from <= hour && hour < to : hour >= from || hour < to);
}

std::string spoken(std::string_view saying, std::time_t when) {
    constexpr std::string_view raceField = "{race}";
    std::string text(saying.substr(occasionOf(saying).size()));
    const auto at = text.find(raceField);
    if (at == text.npos) return text;
    return text.replace(at, raceField.size(), dateText(startOf(upcoming(when) + 3)).substr(11, 5));
}

}  // namespace

void Chat::add(Room& room, std::time_t when, std::int64_t sender, std::string_view name, std::string_view text) {
    room.last = std::max(std::int64_t(when) * 1000, room.last + 1);
    room.lines.push_back({lineDate(room.last), sender, std::string(name), std::string(text)});
    if (room.lines.size() > mostLines) room.lines.erase(room.lines.begin());
}

// Something that hasn't been heard for long, in any room and any language: so there is always something to say, nothing comes
// again soon, and there is no fixed order.
int Chat::nextSaying(std::string_view occasion, std::time_t when) const {
    const auto sayings = sayingsIn(1);
    std::vector<std::string_view> heard(sayings.size() + 1);   // the date of each
    for (const auto& [place, room] : rooms) {
        for (const ChatLine& line : room.lines) {
            if (std::size_t(line.saying) >= heard.size()) continue;
            std::string_view& last = heard[std::size_t(line.saying)];
            last = std::max<std::string_view>(last, line.date);
        }
    }
    std::vector<std::pair<std::string_view, int>> fitting;
    for (std::size_t number = 1; number <= sayings.size(); ++number) {
        if (fits(sayings[number - 1], occasion, when)) fitting.emplace_back(heard[number], int(number));
    }
    return longestAway(fitting, 7);           // half of the replies
}

// Whoever speaks next after a player replies, in the player's language.
void Chat::talk(const World& world, Room& room, Place place, std::time_t when) {
    announceChampions(world, room, place, when);
    when = std::max(when, room.last / 1000);  // no line is older than the one before
    const auto isSomebody = [](const ChatLine& line) { return line.sender != 0; };
    const auto before = std::find_if(room.lines.rbegin(), room.lines.rend(), isSomebody);
    const auto player = before == room.lines.rend() ? world.all().end() : world.all().find(before->sender);
    std::string_view occasion;
    std::vector<const Owner*> there;
    if (player != world.all().end()) {
        const bool asks = before->text.find('?') != before->text.npos || before->text.find("？") != before->text.npos;
        occasion = asks ? "answer|" : "reply|";
        there = ownersIn(world, place, player->second.language);
    }
    if (there.empty()) there = ownersIn(world, place, 0);
    if (there.size() > 1 && before != room.lines.rend()) std::erase(there, findOwner(before->sender));
    if (there.empty()) return;
    const Owner& owner = *there[std::size_t(between(0, int(there.size()) - 1))];
    const int saying = nextSaying(occasion, when);
    add(room, when, owner.id, owner.name, spoken(sayingsIn(owner.language)[std::size_t(saying - 1)], when));
    room.lines.back().saying = saying;
}

void Chat::announceChampions(const World& world, Room& room, Place place, std::time_t now) {
    if (place < 0) return;                    // not in syndicates
    std::vector<Edition> ended;
    for (const int event : runningEvents) {
        const Edition current = editionAt(event, now);
        if (current.from > room.championsUntil && current.number > 0) ended.push_back(edition(event, current.number - 1));
    }
    std::ranges::sort(ended, {}, &Edition::to);
    for (const Edition& each : ended) {
        room.championsUntil = each.to;
        const std::vector<Standing> ranked = eventStandings(world, each, now);
        if (ranked.empty()) continue;
        const Standing& first = ranked.front();
        const auto tell = [&](const char* key, const std::vector<std::string>& who) {
            add(room, each.to, 0, "", keyedMessage(key, who));
        };
        if (each.event == 2) tell("UserG2Champ_Chatroom", {first.name});
        if (each.event == 3) tell("HorseChamp_Chatroom", {first.lumar->name, first.name});
        if (each.event == 4) tell("UserG1Champ_Chatroom", {first.name});
        if (each.event == 5) tell("UserChamp_Chatroom", {first.name});
    }
}

Chat::Room& Chat::open(const World& world, Place place, std::time_t now) {
    Room& room = rooms[place];
    if (room.last / 1000 > tomorrow(now)) room = {};
    // They talk while nobody listens, too, though only the last of it is ever told. After a restart they go on where they
    // have stopped.
    const std::time_t earliest = now - 45 * 60;
    if (room.nextTalk == 0) room.nextTalk = room.last ? room.last / 1000 : earliest;
    while (room.nextTalk <= now) {
        talk(world, room, place, room.nextTalk);
        room.nextTalk = std::max(room.nextTalk, earliest) + between(60, 240);
    }
    // Whoever looks in, or sets the clock back, soon hears somebody.
    const bool looksIn = now < room.lastRead || now - room.lastRead > stillReading;
    if (looksIn) room.nextTalk = std::min<std::time_t>(room.nextTalk, now + between(3, 10));
    announceChampions(world, room, place, now);
    room.lastRead = now;
    std::erase_if(room.lines, [&, oldest = digitsOf(now - lineLasts)](const ChatLine& line) { return line.date < oldest; });
    return room;
}

std::vector<ChatLine> Chat::read(const World& world, Place place, std::string_view mark, std::time_t now) {
    const Room& room = open(world, place, now);
    const std::vector<ChatLine>& lines = room.lines;
    const bool knowsNone = mark.empty() || mark > lineDate(room.last);       // or those of a time that never was
    const auto first = knowsNone ? lines.end() - std::ptrdiff_t(std::min(lines.size(), lastLines))
                                 : std::ranges::find_if(lines, [&](const ChatLine& line) { return line.date > mark; });
    return {first, lines.end()};
}

void Chat::say(const World& world, Place place, std::time_t now, std::int64_t user, std::string_view name,
               std::string_view text) {
    Room& room = open(world, place, now);
    add(room, now, user, name, text);
    room.nextTalk = now + between(3, 8);      // the player's next look is 10 s away
}

void columns(Row& row, ChatLine& line) { row(line.date, line.sender, line.name, line.text, line.saying); }
void Chat::columns(Row& row, Room& room) {
    std::time_t lastRead = 0;                 // only in older files: kept, it would have each look write them
    row(room.last, lastRead, room.championsUntil);
}

std::string Chat::writeRooms() {
    std::string text;
    for (auto& [place, room] : rooms) {
        const auto add = [&, id = place](const char* topic, auto&& fill) {
            Row row;
            fill(row);
            text.append(topic).append("\t" + std::to_string(id) + "\t").append(row.line()) += '\n';
        };
        add("room", [&told = room](Row& row) { columns(row, told); });
        for (ChatLine& line : room.lines) add("line", [&](Row& row) { server::columns(row, line); });
    }
    return text;
}

void Chat::readRooms(const std::string& text) {
    std::istringstream in(text);
    for (std::string line; std::getline(in, line);) {
        const bool isRoom = line.starts_with("room\t");
        if (!isRoom && !line.starts_with("line\t")) continue;
        const auto idEnd = line.find('\t', 5);
        if (idEnd == line.npos) continue;
        Room& room = rooms[std::atoll(line.c_str() + 5)];
        Row row(std::string_view(line).substr(idEnd + 1));
        if (isRoom) columns(row, room);
        else server::columns(row, room.lines.emplace_back());
    }
}

void Chat::bring(const World& world, int count, std::time_t now) {
    for (const auto& [number, type] : server::rooms) {
        Room& room = open(world, number, now);
        const std::vector<const Owner*> there = ownersIn(world, number, 0);
        for (int i = 0; i < count; ++i) {
            const Owner& owner = *there[std::size_t(i) % there.size()];
            add(room, now, owner.id, owner.name, "Line " + std::to_string(i + 1));
        }
    }
}

}  // namespace server
