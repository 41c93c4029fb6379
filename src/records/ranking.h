// A ranking: a list that the record server keeps. What it is about, what is held of it, and until when that holds.
// rankings.h has them all.
#pragma once
#include "state/columns.h"

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

namespace RecordF {

struct Ranking {
    enum Reply : char {
        Pages,           // begins with the start of the next page, 0 for none
        Rows,            // nothing but rows
        Counted,         // begins with their number
        OwnForm,         // its transaction reads it
        Elsewhere        // its code fills another ranking
    };
    // Until the next race is the upcoming one, or the next block begins; or by the device's clock.
    enum Holds : char { ForRace, ForBlock, SixHours, UntilNight, OneMinute };

    std::string_view code;                               // the transaction that loads it; "" none does
    tables::Columns table;
    const List<std::int64_t>* users = nullptr;           // a column of it: whose row it is
    Reply reply = Rows;
    Holds holds = ForRace;
    int event = 0;                                       // the race event that it ranks, or whose past winners it names
    int grace = 0;                                       // so many races of a new block, the old list still holds
    bool everywhere = false;                             // the same in all regions
    bool tellsUnranked = false;                          // the player has a row without a rank too, which takes no place
    const List<std::int64_t>* syndicates = nullptr;      // a column: the player's row is that of the player's syndicate
    std::int64_t* rank = nullptr;                        // where the player's rank goes, besides the race events' table
    std::int64_t (*subject)() = nullptr;                 // one list a room, series or race: the number of that; 0 none

    struct Stamp {
        std::int64_t block = 0;                          // of the upcoming race when it was loaded; 0 it wasn't
        int race = 0;
        PubF::DateTime until = 0;
    };
    struct Kept {
        Stamp stamp;
        PubF::Fields reply;
    };
    Stamp stamp{};
    int start = 1;                                       // where the next page starts, 0 when all are here
    int ownRow = 0, ownRank = 0;                         // the player's last row, and best rank; 0 none
    std::vector<int> places{};                           // the rows that are shown, in their order
    std::int64_t held = 0;                               // whose list it is now,
    std::map<std::int64_t, Kept> kept{};                 // and those of the others, as they came

    bool isPast() const { return holds == SixHours || holds == UntilNight; }
    int rows() const { return tables::size(table) > 0 ? tables::size(table) - 1 : 0; }
};

// Shows a ranking: loads it where what is held is too old, or its next page when it isn't opened first.
void load(Ranking& ranking, bool first);
void draw(Ranking& ranking);

// For the transactions. Adds what a reply brings; false, with nothing written, when the rows aren't whole or fewer than
// counted.
bool fill(Ranking& ranking, const PubF::Fields& reply);
void empty(Ranking& ranking);
void stampNow(Ranking& ranking);
Ranking* rankingOf(std::string_view code);               // that the code fills; null for none
Ranking* rankingOf(int event, bool past);

// Before another region or account.
void leaveRegion();
void leaveAccount();

}  // namespace RecordF
