// Who says what in the chat rooms.
#include "world/chat.h"

#include "wire.h"
#include "world/chance.h"
#include "world/owners.h"
#include "world/rankings.h"
#include "world/sayings.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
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

// For each owner a saying has its day, and the next one fifteen days later. It is said once on it: so nobody repeats
// anything within a fortnight, though nothing is remembered but what the rooms still show.
bool isItsDay(const Owner& owner, std::size_t saying, std::time_t when) {
    constexpr std::time_t round = 15 * day;
    return (when + Dice{owner.id, std::int64_t(saying), 8}(0, int(round) - 1)) % round < day;
}

// What stands before a saying tells when it fits.
std::string_view textOf(std::string_view saying) { return saying.substr(saying.find('|') + 1); }

bool fits(std::string_view saying, const Owner& owner, std::time_t when) {
    const std::string condition(saying.substr(0, saying.size() - textOf(saying).size()));
    if (condition.empty()) return true;
    int from = 0, to = 0;
    if (std::sscanf(condition.c_str(), "%d-%d", &from, &to) == 2) {
        const int hour = int(when % day / 3600);
        return from <= to ? from <= hour && hour < to : hour >= from || hour < to;
    }
    return (condition == "rain|") == rains(owner.region, upcoming(when));
}

constexpr std::string_view raceField = "{race}";

std::string spoken(std::string_view saying, std::time_t when) {
    std::string text(textOf(saying));
    const auto at = text.find(raceField);
    if (at == text.npos) return text;
    return text.replace(at, raceField.size(), dateText(startOf(upcoming(when) + 3)).substr(11, 5));
}

bool isSpoken(std::string_view text, std::string_view saying) {
    saying = textOf(saying);
    const auto at = saying.find(raceField);
    if (at == saying.npos) return text == saying;
    return text.starts_with(saying.substr(0, at)) && text.ends_with(saying.substr(at + raceField.size()));
}

}  // namespace

void Chat::add(Room& room, std::time_t when, std::int64_t sender, std::string_view name, std::string_view text) {
    room.last = std::max(std::int64_t(when) * 1000, room.last + 1);
    room.lines.push_back({lineDate(room.last), sender, std::string(name), std::string(text)});
    if (room.lines.size() > mostLines) room.lines.erase(room.lines.begin());
}

std::span<const std::string_view> Chat::sayingsFor(Kind kind, int language) {
    const Sayings& all = sayingsIn(language);
    return kind == SmallTalk ? all.smallTalk : kind == Reply ? all.replies : all.answers;
}

bool Chat::hasSaid(const Owner& owner, std::string_view saying) const {
    return std::ranges::any_of(rooms, [&](const auto& room) {
        return std::ranges::any_of(room.second.lines, [&](const ChatLine& line) {
            return line.sender == owner.id && isSpoken(line.text, saying);
        });
    });
}

// By whoever still has something to say that isn't the talk of the room already.
void Chat::talk(const World& world, Room& room, Place place, const Planned& planned) {
    announceChampions(world, room, place, planned.when);
    const std::time_t when = std::max(planned.when, room.last / 1000);   // no line is older than the one before
    const auto recent = room.lines.end() - std::ptrdiff_t(std::min<std::size_t>(room.lines.size(), 35));
    const auto isNews = [&](std::size_t saying) {
        return std::none_of(recent, room.lines.end(), [&](const ChatLine& line) {
            const Owner* speaker = findOwner(line.sender);
            return speaker && isSpoken(line.text, sayingsFor(planned.kind, speaker->language)[saying]);
        });
    };
    std::vector<const Owner*> there = ownersIn(world, place, planned.language);
    if (!room.lines.empty()) std::erase(there, findOwner(room.lines.back().sender));   // who has just spoken
    while (!there.empty()) {
        const auto next = there.begin() + between(0, int(there.size()) - 1);
        const Owner& owner = **next;
        there.erase(next);
        const auto known = sayingsFor(planned.kind, owner.language);
        std::vector<std::string_view> fitting;
        for (std::size_t each = 0; each < known.size(); ++each) {
            if (isItsDay(owner, each, when) && fits(known[each], owner, when) && isNews(each) &&
                !hasSaid(owner, known[each]))
                fitting.push_back(known[each]);
        }
        if (fitting.empty()) continue;
        const std::string_view saying = fitting[std::size_t(between(0, int(fitting.size()) - 1))];
        return add(room, when, owner.id, owner.name, spoken(saying, when));
    }
    if (planned.kind != SmallTalk) talk(world, room, place, {when});   // nobody replies, but the room is awake
}

// Owners answer in the player's language.
Chat::Planned Chat::replyTo(const World& world, const ChatLine& line, std::time_t when) {
    const auto player = world.all().find(line.sender);
    const bool isQuestion = line.text.find('?') != line.text.npos || line.text.find("？") != line.text.npos;
    return {when, isQuestion ? Answer : Reply, player == world.all().end() ? 0 : player->second.language};
}

void Chat::announceChampions(const World& world, Room& room, Place place, std::time_t now) {
    if (place < 0) return;                    // not in syndicates
    std::vector<Edition> ended;
    for (const int event : runningEvents) {
        const Edition current = editionAt(event, now);
        if (current.from > room.championsUntil && current.number > 0) ended.push_back(edition(event, current.number - 1));
    }
    room.championsUntil = std::max(room.championsUntil, now);
    std::ranges::sort(ended, {}, &Edition::to);
    for (const Edition& each : ended) {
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
    // After a while they have answered and gone on talking. After a restart, or when the clock has been set back, they do
    // it from now on.
    if (room.planned.empty() || now < room.lastRead || now - room.lastRead > stillReading) {
        room.planned = {{now + between(3, 10)}};
        if (!room.lines.empty() && world.all().contains(room.lines.back().sender)) {
            const Planned reply = replyTo(world, room.lines.back(), std::min(now, room.lastRead) + between(3, 8));
            if (reply.when < now) talk(world, room, place, reply);
            else room.planned.push_back(reply);
        }
        const std::time_t from = std::max(now - 45 * 60, room.lastRead);
        for (std::time_t when = from + between(1, 6) * 60; when < now; when += between(1, 6) * 60) {
            talk(world, room, place, {when});
        }
    }
    announceChampions(world, room, place, now);
    room.lastRead = now;
    std::erase_if(room.lines, [&, oldest = digitsOf(now - lineLasts)](const ChatLine& line) { return line.date < oldest; });
    while (true) {
        const auto next = std::ranges::min_element(room.planned, {}, &Planned::when);
        if (next->when > now) return room;
        const Planned said = *next;
        talk(world, room, place, said);
        room.planned.erase(next);
        if (said.kind == SmallTalk) room.planned.push_back({said.when + between(20, 60)});
    }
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
    room.planned.push_back(replyTo(world, room.lines.back(), now + between(3, 8)));   // the player's next look is 10 s away
}

void columns(Row& row, ChatLine& line) { row(line.date, line.sender, line.name, line.text); }
void Chat::columns(Row& row, Room& room) { row(room.last, room.lastRead, room.championsUntil); }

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
