// Rankings: each list is a row that says who is ranked, by what, and which columns a row of it has.
#include "answers/blocks.h"
#include "answers/race_blocks.h"
#include "world/chance.h"
#include "world/rankings.h"

#include <algorithm>
#include <utility>

namespace server {
namespace {

constexpr int pageLength = 25, longestWhole = 50, editionsBack = 10;

enum Shape { Paged, Whole, Counted };         // begins with the next page's start, with the first row, or with a count
enum Period { Current, Winners, Season, SeasonBefore, Life, LifeInRegion };

// Columns, a letter each:
// c rank or edition, u user id, f portrait as text, n name, r region, o chat room, k titles
// s S v the syndicate's id, name and level; m O its members and how many it has room for; V D E F top titles, funds
// p points, q points in this block, i 1 2 3 wins (international, G1 to G3), a b d e places, l all behind the third
// h H the Lumar's id and name, g G U stars, card class and advancements, P picture, R region
// t date, y z block and number of a race, I international race
// w bets won, B pool, M C N credits bet, won and left; x other numbers that mean nothing here
struct List {
    std::string_view code;
    Shape shape;
    Subject subject;
    Period period;
    int event;                                // whose editions count; 0: none
    std::string_view columns;
};
constexpr Subject T = Subject::Trainers, L = Subject::Lumars, S = Subject::Syndicates;
constexpr List lists[] = {
    {"D02", Paged, T, Current, 4, "cufn123abdel"},           {"D02H", Whole, T, Winners, 4, "cufn123abdel"},
    {"D03", Paged, T, Current, 5, "cufnpqi123abdel"},        {"D03H", Whole, T, Winners, 5, "cufnpi123abdel"},
    {"D34", Whole, T, Current, 2, "cufn123abdel"},           {"D34H", Whole, T, Winners, 2, "cufn123abdel"},
    {"D35", Whole, L, Current, 3, "chHgGURPun123abdel"},     {"D35H", Whole, L, Winners, 3, "chHgGURPun123abdel"},
    {"D52", Paged, T, Life, 0, "cufni123"},                  {"D51", Paged, T, LifeInRegion, 0, "cufni123"},
    {"D06", Counted, T, Season, 0, "ufnpi123abdel"},         {"D06P", Counted, T, SeasonBefore, 0, "ufnpi123abdel"},
    {"D11", Counted, L, Season, 0, "unHgGURPpi123abdel"},    {"D11P", Counted, L, SeasonBefore, 0, "ufnHpi123abdel"},
    {"D18", Counted, S, Season, 0, "sSufnpi123abdel"},       {"D18P", Counted, S, SeasonBefore, 0, "sSufnpi123abdel"},
    {"D56", Whole, T, Current, 4, "curn123abdl"},            {"D56H", Whole, T, Winners, 4, "curn123abdl"},
    {"D59", Paged, T, Current, 5, "cufnrpqi123abdel"},       {"D59H", Whole, T, Winners, 5, "cufnrpi123abdel"},
    {"D55", Whole, T, Current, 5, "curnpabdel"},             {"D55H", Whole, T, Winners, 5, "curnpabdel"},
    {"D09", Paged, L, Current, 3, "cHufnpqi123abdel"},       {"D09H", Whole, L, Winners, 3, "cHufnpi123abdel"},
    {"D57", Paged, L, Current, 3, "cHufnRxpqi123abdel"},     {"D57H", Whole, L, Winners, 3, "cHufnRxpi123abdel"},
    {"D58", Paged, L, Current, 3, "cHufnRpqi123abdel"},      {"D58H", Whole, L, Winners, 3, "cHufnRpi123abdel"},
    {"D24", Whole, L, Current, 3, "cHuRfnpi123abdel"},       {"D24H", Whole, L, Winners, 3, "cHuRfnpi123abdel"},
    {"D12", Paged, S, Current, 4, "csSrvufn123abdel"},       {"D12H", Counted, S, Winners, 4, "csSrvufn123abdel"},
    {"D13", Paged, S, Current, 5, "csSrvufnpqi123abdel"},    {"D13H", Counted, S, Winners, 5, "csSrvufnpi123abdel"},
    {"D60", Paged, S, Current, 5, "csSrvufnpqi123abdel"},    {"D60H", Counted, S, Winners, 5, "csSrvufnpi123abdel"},
    {"D17", Counted, S, Current, 4, "sSufni123abdelx"},      {"D19", Paged, S, Life, 0, "csSunrvmOVi123abdelDEF"},
    {"D20", Counted, T, Life, 0, "ufnk"},                    {"D21", Counted, L, Current, 3, "ufnk"},
    {"D07", Counted, T, Life, 0, "xtufn"},                   {"D08", Counted, L, Current, 3, "tufnH"},
    {"D53", Whole, L, Current, 3, "cHufnRop123abdelx"},      {"D54", Paged, L, Current, 3, "cyzIHufnxr"},
    {"D36", Whole, T, Current, 2, "cufnCw"},                 {"D36H", Whole, T, Winners, 2, "cufnCw"},
    {"D16", Whole, T, Current, 4, "cufnCw"},                 {"D16H", Whole, T, Winners, 4, "ufnCw"},
    {"D15", Whole, T, Current, 5, "ctufnBMCN"},              {"D15H", Whole, T, Winners, 5, "tufnBMCN"},
    {"D25", Counted, T, Current, 5, "ufnp"},
};

struct Ranked {
    std::int64_t rank;                        // or the edition that was won
    Standing standing;
};

void addCell(Record& reply, char column, const Ranked& row, std::time_t now) {
    const Standing& s = row.standing;
    const auto& [international, g1, g2, g3] = s.figures.wins;
    const Race race = upcoming(now) - 7 * row.rank;
    Dice dice{s.user, row.rank};
    const int bet = dice(1, 50) * 10, won = bet * dice(2, 30);
    switch (column) {
    case 'c': reply.add(row.rank); break;
    case 'u': reply.add(s.user); break;
    case 'f': reply.add(s.portrait); break;
    case 'n': reply.text(s.name); break;
    case 'r': reply.add(s.region); break;
    case 'p': reply.add(s.points); break;
    case 'q': reply.add(s.pointsInBlock); break;
    case 'i': reply.add(international); break;
    case '1': reply.add(g1); break;
    case '2': reply.add(g2); break;
    case '3': reply.add(g3); break;
    case 'a': reply.add(s.figures.places[0]); break;
    case 'b': reply.add(s.figures.places[1]); break;
    case 'd': reply.add(s.figures.places[2]); break;
    case 'e': reply.add(s.figures.places[3]); break;
    case 'l': reply.add(s.figures.places[3] + s.figures.places[4]); break;
    case 'h': reply.add(s.lumar->id); break;
    case 'H': reply.text(s.lumar->name); break;
    case 'g': reply.add(s.lumar->grade); break;
    case 'G': reply.add(s.lumar->cardClass); break;
    case 'U': reply.add(s.lumar->advanced); break;
    case 'R': reply.add(s.lumar->region); break;
    case 'P': reply.add(s.lumar->picture); break;
    case 's': reply.add(s.syndicate->id); break;
    case 'S': reply.text(s.syndicate->name); break;
    case 'v': reply.add(s.syndicate->level); break;
    case 'm': reply.add(std::int64_t(s.syndicate->members.size())); break;
    case 'O': reply.add(s.syndicate->room()); break;
    case 'V': reply.add(s.syndicate->topTimes); break;
    case 'D': reply.add(s.syndicate->funds[Gold]); break;
    case 'E': reply.add(s.syndicate->funds[Credits]); break;
    case 'F': reply.add(s.syndicate->funds[Coin]); break;
    case 'o': reply.add(s.room); break;
    case 'k': reply.add(s.figures.places[0] / 10); break;
    case 'w': reply.add(dice(1, 40)); break;
    case 'B': reply.add(dice(1, 7)); break;
    case 'I': reply.add(dice(1, 35)); break;
    case 'M': reply.add(bet); break;
    case 'C': reply.add(won); break;
    case 'N': reply.add(won - bet); break;
    case 't': reply.add(dateText(startOf(race))); break;
    case 'y': reply.add(blockOf(race)); break;
    case 'z': reply.add(numberOf(race)); break;
    default: reply.add(0);
    }
}

std::vector<Ranked> numbered(const std::vector<Standing>& standings) {
    std::vector<Ranked> rows;
    for (const Standing& standing : standings) rows.push_back({std::int64_t(rows.size()) + 1, standing});
    return rows;
}

std::vector<Standing> standingsOf(const Context& context, const List& list, const Edition& edition) {
    if (list.subject != Subject::Syndicates && (list.subject == Subject::Lumars) == (edition.event == 3)) {
        return eventStandings(context.world, edition, context.now);
    }
    const Race to = std::min(edition.end(), upcoming(context.now));
    return standings(context.world, list.subject, edition.event == 5 ? By::BestSeason : By::G1Wins, edition.first(), to);
}

std::vector<Ranked> rowsOf(Context& context, const List& list, const Request& request, int region) {
    if (list.code == "D24") return numbered(kingStandings(context.world, context.now));
    const int race = int(request.number("race"));
    if (list.code == "D53") return numbered(internationalEntries(context.world, race, context.now));
    const auto isCounted = [&](const Edition& edition) {
        context.unfinished = !countRaces(edition, context.now, context.mayGoOn);
        return !context.unfinished;
    };
    switch (list.period) {
    case Current: {
        const Edition current = editionAt(list.event, context.now);
        return isCounted(current) ? numbered(standingsOf(context, list, current)) : std::vector<Ranked>();
    }
    case Winners: {
        // The latest comes first, but they are counted as they were run: so the others live through that time once.
        std::vector<Ranked> rows;
        const std::int64_t current = editionAt(list.event, context.now).number;
        const std::int64_t first = std::max<std::int64_t>(current - editionsBack, 0);
        for (std::int64_t each = first; each < current; ++each) {
            if (!isCounted(edition(list.event, each))) return rows;
        }
        for (std::int64_t each = current - 1; each >= first; --each) {
            const auto standings = standingsOf(context, list, edition(list.event, each));
            if (!standings.empty()) rows.push_back({each, standings.front()});
        }
        return rows;
    }
    case Life:
        return numbered(list.subject == Subject::Syndicates ? syndicateStandings(context.world)
                                                            : lifetimeStandings(context.world, context.now));
    case LifeInRegion: return numbered(lifetimeStandings(context.world, context.now, region));
    default: {
        // A season is over as soon as its last race has started, and shows until the next one has a race.
        const Race next = upcoming(context.now);
        const std::int64_t season = list.period == Season ? blockOf(next - 1) : blockOf(next) - 1;
        auto users = standings(context.world, list.subject, By::Points, raceOf(season, 1), std::min(raceOf(season + 1, 1), next));
        // Syndicates have no room: they are the same in all.
        const std::int64_t room = request.number("room");
        const auto elsewhere = [&](const Standing& s) { return s.room != room; };
        if (list.subject != Subject::Syndicates) std::erase_if(users, elsewhere);
        return numbered(users);
    }
    }
}

// As long as a test wants it: the rows are repeated, as other users'.
void stretch(std::vector<Ranked>& rows, int wanted) {
    const std::size_t real = rows.size(), length = std::size_t(wanted);
    if (length < real) rows.resize(length);
    while (real && rows.size() < length) {
        Ranked row = rows[rows.size() % real];
        row.standing.user = std::int64_t(rows.size()) + 1;
        row.rank = std::int64_t(rows.size()) + 1;
        rows.push_back(row);
    }
}

Record ranking(Context& context, const Request& request, Account& account) {
    const List& list = *std::ranges::find(lists, std::string_view(request.code), &List::code);
    // Who stands in a numbered row doesn't show, and past seasons take long to work out.
    std::vector<Ranked> rows(1);
    if (!context.numbered) rows = rowsOf(context, list, request, context.world.askedFrom);
    Record reply = success();
    std::size_t first = 0, last = rows.size();
    if (context.world.recordRows >= 0) {
        stretch(rows, context.world.recordRows);
        last = rows.size();
    } else if (list.shape != Paged && int(rows.size()) > longestWhole) {
        last = longestWhole;
    }
    if (list.shape == Paged) {
        first = std::min(std::size_t(request.number("page start") - 1), rows.size());
        last = std::min(first + pageLength, rows.size());
        reply.add(last < rows.size() ? std::int64_t(last) + 1 : 0);
    }
    // The player comes last in a list that is told whole and doesn't reach that far; without a rank with 0.
    std::vector<Ranked> shown(rows.begin() + std::ptrdiff_t(first), rows.begin() + std::ptrdiff_t(last));
    const auto isOwn = [&](const Ranked& row) { return row.standing.user == account.id; };
    if (list.shape == Whole && list.period == Current && list.subject == Subject::Trainers && account.id &&
        context.world.recordRows < 0 && std::ranges::none_of(shown, isOwn)) {
        const auto own = std::ranges::find_if(rows, isOwn);
        Standing unranked;
        unranked.user = account.id;
        unranked.name = account.name;
        unranked.portrait = account.portrait;
        unranked.region = account.region;
        shown.push_back(own != rows.end() ? *own : Ranked{0, unranked});
    }
    if (list.code == "D25") reply.add(0);                 // no jackpots
    if (list.shape == Counted) reply.count(std::int64_t(shown.size()));
    for (const Ranked& row : shown) {
        for (std::size_t i = 0; i < list.columns.size(); ++i) {
            if (context.numbered) reply.add(int(i) + 1);
            else addCell(reply, list.columns[i], row, context.now);
        }
    }
    return reply;
}

// Who recruited most, with what the ranks win: percents of the coin that all have spent.
Record recruiters(Context& context, const Request& request, Account& account) {
    const auto all = lifetimeStandings(context.world, context.now);
    Record reply = success().add(account.items[2], 1000, dateText(context.now - day)).count(10);
    for (std::size_t i = 0; i < 10; ++i) {
        reply.add(all[i].user, 500 - 40 * int(i), dateText(context.now - std::time_t(i + 1) * 3600));
    }
    if (request.number("prize known") == 0) reply.add("1~10~2~5.5~3~2~").text("Silver Meadow").add(6, 1, 1, "F");
    return reply;
}

// The calendar of the running events, and the player's rank in each.
Record events(Context& context, const Request&, Account& account) {
    Record reply = success().count(std::int64_t(std::size(runningEvents)));
    for (const int event : runningEvents) {
        const Edition now = editionAt(event, context.now);
        reply.add(event, secondsUntil(now.from, context.now), secondsUntil(now.to, context.now), noDate);
        reply.add(secondsUntil(now.to, context.now), 1);              // the next edition begins at once
        for (int i = 0; i < 7; ++i) reply.add("");
        reply.add(rewards(event), "", "", "", "", 0);
    }
    addRanks(reply, context, account);
    return reply;
}

constexpr Field start = parameter("page start", 1, 100'000), syndicate = parameter("syndicate", 0, largest);

// The fields between the code and the check key; a chat room comes behind the request time.
std::pair<std::string_view, std::vector<Field>> fieldsOf(const List& list) {
    const auto isOneOf = [&](std::initializer_list<std::string_view> codes) {
        return std::ranges::find(codes, list.code) != codes.end();
    };
    if (isOneOf({"D02", "D03", "D59"})) return {"vlduR", {start}};
    if (isOneOf({"D34", "D35", "D56", "D36", "D16", "D55"})) return {"vldu", {}};
    if (isOneOf({"D12", "D13", "D60"})) return {"vldR", {syndicate, start}};
    if (isOneOf({"D08"})) return {"vlRd", {parameter("series", 1, 10)}};
    if (isOneOf({"D53"})) return {"vldR", {parameter("race", 61, 64)}};
    if (list.period == Season || list.period == SeasonBefore) return {"vldxyR", {parameter("room", 0, 9999)}};
    if (list.shape == Paged) return {"vldR", {start}};
    return {"vld", {}};
}

Family makeFamily() {
    Family family{
        {"R06", Port::Record, events, "vfldkuR", {parameter("champion level", 0, 99), syndicate}},
        {"D33", Port::Recruit, recruiters, "vlduR",
         {parameter("points", -1, largest), parameter("coin", -1, largest), plain("last recruitment", 20),
          parameter("prize known", 0, 1)}},
    };
    for (const List& list : lists) {
        const auto [layout, own] = fieldsOf(list);
        family.emplace_back(list.code, Port::Record, ranking, layout, own);
    }
    return family;
}

}  // namespace

const Family recordAnswers = makeFamily();

}  // namespace server
