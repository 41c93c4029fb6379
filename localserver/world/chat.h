// The chat rooms and the syndicates' chats: what players say, and the other owners, who talk while somebody reads and answer players.
#pragma once
#include "world/row.h"

#include <cstdint>
#include <ctime>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace server {

class World;

struct ChatLine {
    std::string date;                         // 17 digits, each line's later than the one before
    std::int64_t sender = 0;                  // 0: the system, whose lines are keyed messages
    std::string name, text;
    int saying = 0;                           // the number of what an owner says, the same in each language
};
void columns(Row& row, ChatLine& line);

// Where somebody speaks: the number of a room, or a syndicate.
using Place = std::int64_t;
constexpr Place syndicateChat(std::int64_t syndicate) { return -syndicate; }

class Chat {
public:
    // What has been said behind this mark, or the last lines for an empty one.
    std::vector<ChatLine> read(const World& world, Place place, std::string_view mark, std::time_t now);
    void say(const World& world, Place place, std::time_t now, std::int64_t user, std::string_view name,
             std::string_view text);
    void bring(const World& world, int count, std::time_t now);   // so many lines to each room, for tests

    // Rows of the accounts file.
    std::string writeRooms();
    void readRooms(const std::string& text);

private:
    struct Room {
        std::vector<ChatLine> lines;
        std::int64_t last = 0;                // the last line's date: seconds times 1000, and a counter
        std::time_t championsUntil = 0;       // those of editions that ended until then are announced
        std::time_t lastRead = 0, nextTalk = 0;   // nextTalk: when an owner speaks; both are 0 after a restart
    };
    std::map<Place, Room> rooms;
    static void columns(Row& row, Room& room);

    Room& open(const World& world, Place place, std::time_t now);
    static void add(Room& room, std::time_t when, std::int64_t sender, std::string_view name, std::string_view text);
    void talk(const World& world, Room& room, Place place, std::time_t when);
    int nextSaying(std::string_view occasion, std::time_t when) const;
    static void announceChampions(const World& world, Room& room, Place place, std::time_t now);
};

}  // namespace server
