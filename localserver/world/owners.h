// The other owners of the world, the same after each start: races, rankings, chat and mail are theirs, too.
#pragma once
#include "world/lumar.h"

#include <algorithm>
#include <cstdint>
#include <ctime>
#include <string>
#include <vector>

namespace server {

struct Owner {
    std::int64_t id = 0;                      // 0: the computer, which fills races
    std::string name;
    int language = 2, portrait = 1, region = 1, room = 101;
    int activity = 100;                       // in how many of a hundred races that suit they run
    int topLumars = 0;                        // titles
    int syndicate = 0;                        // where they begin, of those below; 0: in none
    Figures figures;                          // lifetimeOf() tells how far they have grown
    std::vector<Lumar> stable;                // before their first race: two for each class, one for each distance
};

const std::vector<Owner>& owners();           // 80 of them, the computer not among them
Figures lifetimeOf(const Owner& owner, std::time_t now);   // they race on as they have begun
const Owner& computer();
const Owner* findOwner(std::int64_t id);      // none for the computer

// One of their Lumars as she is on the day of that race. They live by the same rules as the players': one career after
// another, each from her first race to her last. It holds until she is asked for again.
struct Today {
    Lumar lumar;
    int condition = 0;                        // hers: whoever counts races asks for it millions of times
};
const Today& asOf(const Lumar& lumar, Race race);
std::size_t placeOf(const Lumar& lumar);      // among all of theirs, from 0 on; the computer's come last

// The syndicates that stand from the start, by their id. The first of its owners leads each.
struct FirstSyndicate {
    const char* name;
    int region;
};
inline constexpr FirstSyndicate firstSyndicates[] = {{"", 0},
                                                     {"Harbour Riders", 1},
                                                     {"The Long Furlong", 2},
                                                     {"桜花会", 3},
                                                     {"Green Meadow Club", 4},
                                                     {"Amigos del Viento", 5},
                                                     {"風雲馬會", 1},
                                                     {"Night Owls", 4},
                                                     {"星空骑士", 2}};

inline constexpr int rooms[][2] = {{101, 1}, {102, 1}, {103, 1}, {201, 2}};   // number and type
constexpr bool isRoom(std::int64_t number) {
    return std::ranges::any_of(rooms, [number](const auto& room) { return room[0] == number; });
}

}  // namespace server
