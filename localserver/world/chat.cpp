// Who says what in the chat rooms.
#include "world/chat.h"

#include "wire.h"
#include "world/chance.h"
#include "world/owners.h"
#include "world/rankings.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <sstream>

namespace server {
namespace {

constexpr std::size_t lastLines = 30, mostLines = 1000;
constexpr std::time_t stillReading = 60;      // seconds since the last request
constexpr std::time_t lineLasts = 3 * day;

// By language, 1 to 5.
constexpr const char* smallTalk[][8] = {
    {},
    {"早晨！今日場地偏軟，大家小心步速 🌧️", "有冇人知GI報名要幾多級？", "我隻露瑪終於升到七星喇！！", "尾場大熱又輸，唉…",
     "沙田1200米，一檔真係好著數", "訓練場今日特別旺", "邊個有多餘嘅四星碎片？", "等緊下一場開跑，好緊張 😆"},
    {"Morning everyone! The turf is soft today ☔", "Anyone else entering the 14:20?", "Finally got my first GII win!!!",
     "Stamina or speed first? I can never decide. My best girl fades in the last 200 metres every single time, whatever the pace is.",
     "That photo finish was unreal 📸", "gg all", "My stable is full again…", "Does the draw matter over 2400 m?"},
    {"大家好，今天谁跑GII？", "刚抽到SSR，手都在抖 😂", "雨天还是选先行比较稳", "训练失败三次，心态崩了",
     "求推荐1600米的策略", "终于攒够碎片合成了！", "这赔率也太低了吧", "晚上八点那场一起报名吗？"},
    {"おはようございます！", "今日の馬場は重いですね☔", "やっと初勝利です！うれしい🎉", "差しと先行、どちらが好きですか？",
     "次のレース、応援よろしくお願いします", "直線だけで5人抜きました。すごかった…！", "訓練の成功率、もう少し上がらないかなあ", "おつかれさまでした〜"},
    {"¡Buenos días a todos! ☀️", "¿Alguien corre en la próxima?", "¡Por fin gané una GIII!", "La pista está pesada hoy, ojo con el ritmo",
     "Mi Lumar se cansa siempre en la recta 😅", "¡Vaya remontada!", "¿Velocidad o resistencia?", "Suerte a todos 🍀"},
};
constexpr const char* answers[][4] = {
    {},
    {"講得啱 👍", "你好呀！", "哈哈，我都係咁諗", "加油，等你好消息！"},
    {"Ha, same here!", "Good point 👍", "Hi there, welcome!", "Good luck in your next race!"},
    {"说得对 👍", "你好！", "哈哈，我也是", "加油！"},
    {"わかります！", "こんにちは 👋", "がんばってください！", "なるほど、参考になります"},
    {"¡Totalmente! 👍", "¡Hola!", "Jaja, a mí también", "¡Mucha suerte!"},
};

// As far as the letters tell: owners answer in the player's language.
int languageOf(std::string_view text) {
    bool chinese = false;
    for (const unsigned char c : text) {
        if (c == 0xE3) return 4;              // where kana begin
        chinese = chinese || (c >= 0xE4 && c <= 0xE9);
    }
    return chinese ? 3 : 2;
}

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

const Owner* someoneIn(const World& world, Place place, int language) {
    const Syndicate* syndicate = place < 0 ? world.syndicates.find(-place) : nullptr;
    std::vector<const Owner*> there;
    for (const Owner& owner : owners()) {
        const bool isThere = syndicate ? syndicate->member(owner.id) != nullptr : owner.room == place;
        if (isThere && (language == 0 || owner.language == language)) there.push_back(&owner);
    }
    return there.empty() ? nullptr : there[std::size_t(between(0, int(there.size()) - 1))];
}

}  // namespace

void Chat::add(Room& room, std::time_t when, std::int64_t sender, std::string_view name, std::string_view text) {
    room.last = std::max(std::int64_t(when) * 1000, room.last + 1);
    room.lines.push_back({lineDate(room.last), sender, std::string(name), std::string(text)});
    if (room.lines.size() > mostLines) room.lines.erase(room.lines.begin());
}

void Chat::talk(const World& world, Room& room, Place place, const Planned& planned) {
    for (int tries = 0; tries < 10; ++tries) {
        const Owner* owner = someoneIn(world, place, planned.language);
        if (!owner) owner = someoneIn(world, place, 0);
        if (!owner) return;
        const char* text = planned.answer ? answers[owner->language][between(0, 3)] : smallTalk[owner->language][between(0, 7)];
        const auto recent = room.lines.end() - std::ptrdiff_t(std::min<std::size_t>(room.lines.size(), 12));
        const bool said = std::any_of(recent, room.lines.end(), [&](const ChatLine& line) { return line.text == text; });
        if (said && tries < 9) continue;
        return add(room, planned.when, owner->id, owner->name, text);
    }
}

void Chat::announceChampions(const World& world, Room& room, std::time_t now) {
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
    if (place > 0) announceChampions(world, room, now);
    // After a while they have answered and gone on talking. After a restart, or when the clock has been set back, they do
    // it from now on.
    if (room.planned.empty() || now < room.lastRead || now - room.lastRead > stillReading) {
        room.planned = {{now + between(3, 10), 0, false}};
        if (!room.lines.empty() && world.all().contains(room.lines.back().sender)) {
            const Planned answer{std::min(now, room.lastRead) + between(3, 8), languageOf(room.lines.back().text), true};
            if (answer.when < now) talk(world, room, place, answer);
            else room.planned.push_back(answer);
        }
        const std::time_t from = std::max(now - 45 * 60, room.lastRead);
        for (std::time_t when = from + between(1, 6) * 60; when < now; when += between(1, 6) * 60) {
            talk(world, room, place, {when, 0, false});
        }
    }
    room.lastRead = now;
    std::erase_if(room.lines, [&, oldest = digitsOf(now - lineLasts)](const ChatLine& line) { return line.date < oldest; });
    while (true) {
        const auto next = std::ranges::min_element(room.planned, {}, &Planned::when);
        if (next->when > now) return room;
        const Planned said = *next;
        talk(world, room, place, said);
        room.planned.erase(next);
        if (!said.answer) room.planned.push_back({said.when + between(20, 60), 0, false});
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
    room.planned.push_back({now + between(3, 8), languageOf(text), true});   // the player's next look is 10 s away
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
        for (int i = 0; i < count; ++i) talk(world, room, number, {now, 0, false});
    }
}

}  // namespace server
