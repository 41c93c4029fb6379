// The rules of the local server's world, as players meet them: what training and races do to a Lumar, how long she races,
// and what a month of play comes to.
#include "answers/race_blocks.h"
#include "server_player.h"
#include "world/life.h"
#include "world/owners.h"
#include "world/rankings.h"
#include "world/recruits.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <sstream>

using server::Race, server::RaceTerms;

namespace {

using server::day;

struct Rules : testing::Test {
    server::World world;
    std::time_t now = server::firstBlock + 2460 * day + 60;
    ServerPlayer player{world, now};

    Rules() {
        world.newStable = 0;
        player.logIn("Anna Lee");
    }
    server::Account& account() { return *world.find(std::stoll(player.id)); }
    std::string recruit(server::Rarity rarity, int character = 0) {
        return std::to_string(world.addLumar(account(), server::newcomer(account().id, rarity, 0, character)).id);
    }
    static std::vector<std::string> named(const std::string& lumar, Race race) {
        return {lumar, std::to_string(server::blockOf(race)), std::to_string(server::numberOf(race))};
    }

    // So many cells of her board, by fours as the game does it.
    void train(const ServerPlayer::Seen& lumar, int cells) {
        for (int left = std::min(cells, lumar.openCells()); left > 0;) {
            const int taken = left >= 4 ? 4 : 1;
            ASSERT_EQ(player.refusal("H02", {lumar.id, "1", std::to_string(taken)}), "");
            left -= taken;
        }
    }
    // The races open for entries; those that suit her best come first, where the player looks for them.
    std::vector<Race> choice(const ServerPlayer::Seen& lumar, bool withSense) const {
        std::vector<std::pair<int, Race>> found;
        for (Race race = server::upcoming(now) + 3; race < server::upcoming(now) + 63; ++race) {
            const RaceTerms terms = server::terms(race);
            const int suits = 3 * lumar.distance[server::bandOf(terms.distance)] + 2 * (terms.dirt ? lumar.dirt : lumar.turf) +
                              lumar.skill[std::size_t(1 + terms.turn)];
            const int tooGreat = terms.raceClass == server::G1 ? 2000 : terms.raceClass == server::G2 && lumar.grade < 8 ? 500 : 0;
            found.emplace_back(withSense ? tooGreat - suits : server::between(0, 1000), race);
        }
        std::ranges::sort(found);
        std::vector<Race> races;
        for (const auto& [order, race] : found) races.push_back(race);
        return races;
    }
    // The refusal that ended the search; "" when she is entered.
    std::string enter(const ServerPlayer::Seen& lumar, bool withSense) {
        for (const Race race : choice(lumar, withSense)) {
            const std::string refused = player.refusal("R01", named(lumar.id, race));
            if (refused != "5" && refused != "3") return refused;             // those are about the race
        }
        return "no race";
    }
    int place(const ServerPlayer::Seen& lumar) {                              // 0: no result
        const auto reply = player.ask("R04", {lumar.id, std::to_string(server::blockOf(lumar.entered)),
                                              std::to_string(server::numberOf(lumar.entered)), "0"});
        return reply[0].empty() ? std::stoi(reply.at(19)) : 0;
    }
};

// ---- One career ----

TEST_F(Rules, ACareerRisesHoldsDeclinesAndEnds) {
    const std::string id = recruit(server::SR);
    const ServerPlayer::Seen first = player.lumar(id);
    const int best = int(std::ranges::max_element(first.distance) - first.distance.begin());
    std::vector<int> level;                                                   // before each race
    std::array<int, 4> races{};                                               // by distance
    std::string refused;
    for (int race = 0; race < 300; ++race) {
        account().balance[server::Credits] = 5000;
        const int untrained = player.lumar(id).level;
        train(player.lumar(id), 16);
        const ServerPlayer::Seen lumar = player.lumar(id);
        level.push_back(lumar.level);
        refused = enter(lumar, true);
        if (!refused.empty()) break;
        now += day / 4;
        const ServerPlayer::Seen entered = player.lumar(id);
        ++races[server::bandOf(server::terms(entered.entered).distance)];
        ASSERT_GT(place(entered), 0);
        const ServerPlayer::Seen after = player.lumar(id);
        EXPECT_EQ(after.boards, lumar.boards + 1);
        EXPECT_EQ(after.ability == lumar.ability, lumar.grows());             // races take nothing while she grows
        EXPECT_TRUE(lumar.level > untrained || lumar.ability == lumar.most);  // and training helps to the end
    }
    EXPECT_EQ(refused, "37");
    EXPECT_EQ(player.refusal("W02", {"1", "1", "1", "1", id}), "37");
    const ServerPlayer::Seen last = player.lumar(id);
    EXPECT_EQ(last.races, last.racesAllowed);

    const int top = *std::ranges::max_element(level);
    const auto good = std::ranges::count_if(level, [&](int each) { return each > top * 95 / 100; });
    EXPECT_GT(top, first.level * 5 / 4);
    EXPECT_GE(good, 2 * 7 * 4);                                               // two to three weeks at four races a day
    EXPECT_LE(good, 3 * 7 * 4 + 4);
    EXPECT_LT(level.back(), top * 9 / 10);

    // No training helps her any more, or it would make her young again.
    server::Lumar& hers = *account().lumar(std::stoll(id));
    server::beginBoard(hers);
    for (int cell = 0; cell < 16; ++cell) server::train(hers);
    EXPECT_EQ(hers.openCells(), 0);
    EXPECT_EQ(hers.level(), last.level);

    // Her aptitudes have followed her races.
    EXPECT_GT(last.distance[std::size_t(best)], first.distance[std::size_t(best)] + 200);
    EXPECT_GT(last.skill[std::size_t(3 + last.style)], first.skill[std::size_t(3 + first.style)] + 200);
    for (std::size_t band = 0; band < 4; ++band) EXPECT_EQ(last.distance[band] > first.distance[band], races[band] > 0);

    // One advancement later she races again, and grows.
    server::Lumar material = server::newcomer(account().id, server::SR, last.region);
    const std::string other = std::to_string(world.addLumar(account(), material).id);
    account().items[6] = 10;
    ASSERT_EQ(player.refusal("H12", {id, "0", "0", other, "0", "0", "0", "0", "0"}), "");
    const ServerPlayer::Seen advanced = player.lumar(id);
    EXPECT_GT(advanced.racesAllowed, last.racesAllowed);
    EXPECT_TRUE(advanced.grows());
    EXPECT_GT(advanced.most, last.most);
    EXPECT_EQ(enter(advanced, true), "");
}

// A champion of the long races wins many over the mile, since there are more of them.
TEST(Careers, TheDistanceThatSheWasMadeForStaysHerBest) {
    for (const int character : {1, 6, 11, 16}) {
        server::Lumar lumar = server::newLumar(1, 1, 10, character);
        const auto best = [&] { return std::ranges::max_element(lumar.distance) - lumar.distance.begin(); };
        const auto madeFor = best();
        for (int number = 1; number <= server::racesInBlock; ++number) {
            const RaceTerms& race = server::terms(1, number);
            int& aptitude = lumar.distance[server::bandOf(race.distance)];
            const int before = aptitude;
            for (int i = 0; i < 100; ++i) server::endRace(lumar, race, lumar.style, 1);
            EXPECT_GE(aptitude, std::max(before, 900));
            EXPECT_EQ(best(), madeFor) << race.distance;
        }
    }
}

TEST(Careers, AfterEachRaceTrainingHelpsHoweverManyBoardsSheHasHad) {
    server::Lumar lumar = server::newLumar(1, 1, 5, 1);
    const auto gain = [&] {                                                   // of the whole board
        const int before = lumar.level();
        while (lumar.openCells() > 0) server::train(lumar);
        return lumar.level() - before;
    };
    for (int race = 1; race <= lumar.careerRaces; ++race) {
        EXPECT_TRUE(gain() > 0 || lumar.ability == lumar.most) << race;
        server::beginBoard(lumar);
        const int more = gain();
        EXPECT_TRUE(more == 0 || race < lumar.careerRaces / 2) << race;       // later it brings condition only
        server::endRace(lumar, server::terms(1, 1), lumar.style, 1);
    }
}

TEST_F(Rules, ALineOfAnyAbilitiesPaysAndAFullBoardBeginsANewOneThatCounts) {
    const std::string id = recruit(server::SR);
    server::Lumar& lumar = *account().lumar(std::stoll(id));
    const auto gain = [&](const char* board) {                                // of one cell
        lumar.board = board;
        const int before = lumar.level();
        EXPECT_EQ(player.refusal("H02", {id, "1", "1"}), "");
        return lumar.level() - before;
    };
    const int alone = gain("1234512345123451");
    EXPECT_GT(gain("ABCDE1ABCDEABCDE"), 2 * alone);
    now += 600;                                                               // the board is full, and a new one due
    EXPECT_EQ(player.ask("H18", {id}).at(3), "1");
    EXPECT_EQ(player.lumar(id).boards, 1);
}

// ---- Orders ----

// Those that suit the distance are worth their action points, but no race is lost for want of them, nor by others.
TEST_F(Rules, OrdersHelpALittleAndNeverHurt) {
    server::Lumar& lumar = *account().lumar(std::stoll(recruit(server::SR)));
    lumar.ability.fill(800);
    lumar.distance.fill(600);
    const auto meanPlace = [&](bool isLong, int told) {
        int races = 0, places = 0;
        for (Race race = server::upcoming(now); races < 500; ++race) {
            if ((server::terms(race).distance > 1600) != isLong) continue;
            account().runs = {{.race = race, .lumar = lumar.id, .strategy = {.first100 = told, .last800 = told},
                               .closed = true, .gift = {}, .runner = lumar}};
            const server::Card card = server::cardOf(world.all(), 1, race);
            places += std::ranges::find(card.runners, account().id, &server::Runner::owner)->place;
            ++races;
        }
        return double(places) / races;
    };
    for (const bool isLong : {false, true}) {
        const double without = meanPlace(isLong, 0), forward = meanPlace(isLong, 1), waiting = meanPlace(isLong, 2);
        EXPECT_EQ(isLong ? forward : waiting, without);
        EXPECT_LT(isLong ? waiting : forward, without - 0.2);
        EXPECT_GT(isLong ? waiting : forward, without - 0.8);
    }
}

TEST_F(Rules, TheFavouritesAreTheSameWhateverJockeysAreTold) {
    const server::Lumar& lumar = *account().lumar(std::stoll(recruit(server::SR)));
    const auto favourites = [&](Race race, const server::Strategy& told) {
        account().runs = {{.race = race, .lumar = lumar.id, .strategy = told, .closed = true, .gift = {}, .runner = lumar}};
        std::vector<std::pair<int, int>> all;
        for (const server::Runner& each : server::cardOf(world.all(), 1, race).runners)
            all.emplace_back(each.favourite, server::betPoints(each));
        return all;
    };
    for (Race race = server::upcoming(now); race < server::upcoming(now) + 50; ++race) {
        const auto before = favourites(race, {});
        for (int told = 1; told <= 2; ++told)
            EXPECT_EQ(favourites(race, {.method = lumar.style % 4 + 1, .first100 = told, .last800 = told}), before);
    }
}

// Nothing of the others' races is stored: every compiler's dice must fall as they always have, or games that go on would be
// told of other winners.
TEST(OthersRaces, AreTheSameOnEveryCompiler) {
    const std::map<Race, std::array<std::int64_t, 3>> finishers{{1033282, {100082, 100073, 10000004500009}},
                                                                {1033365, {100174, 10000004800011, 100142}},
                                                                {1033448, {100080, 100036, 10000002300008}},
                                                                {1033531, {100002, 10000002700001, 100053}},
                                                                {1033614, {10000003100001, 100059, 100013}}};
    int region = 0;
    for (const auto& [race, lumars] : finishers) {
        server::Card card = server::cardOf({}, ++region, race);
        std::ranges::sort(card.runners, {}, &server::Runner::place);
        for (std::size_t i = 0; i < lumars.size(); ++i) EXPECT_EQ(card.runners[i].lumar.id, lumars[i]) << race;
    }
}

// Though rules have changed since she ran: her place is in the rankings, and its prize may be spent.
TEST_F(Rules, ARaceThatHasBeenRunKeepsItsPlaces) {
    const std::string id = recruit(server::SR);
    ASSERT_EQ(enter(player.lumar(id), true), "");
    now += 6 * 3600;
    world.goOn(now);
    server::Run& run = account().runs.back();
    std::vector<std::int64_t> others;
    for (const int earlier : {run.place, 1, 5}) {
        run.place = earlier;
        server::Card card = server::cardOf(world.all(), run.region, run.race);
        std::ranges::sort(card.runners, {}, &server::Runner::place);
        std::vector<std::int64_t> order;
        for (const server::Runner& runner : card.runners) order.push_back(runner.lumar.id);
        EXPECT_TRUE(std::ranges::is_sorted(card.runners, std::greater(), &server::Runner::margin));
        EXPECT_EQ(order[std::size_t(earlier - 1)], std::stoll(id));
        std::erase(order, std::stoll(id));
        if (others.empty()) others = order;
        EXPECT_EQ(order, others);
    }
}

// ---- Races of several players ----

struct Rivals : Rules {
    ServerPlayer rival{world, now};
    std::string lumar = recruit(server::SR), rivals;

    Rivals() {
        rival.logIn("Bert Fox");
        server::Account& other = *world.find(std::stoll(rival.id));
        server::Lumar twin = *account().lumar(std::stoll(lumar));
        twin.id = 0;
        rivals = std::to_string(world.addLumar(other, twin).id);
    }
    void restart() {
        const std::string text = server::writeAccounts(world.all());
        world.everybody().clear();
        ASSERT_TRUE(server::readAccounts(text, world.everybody()));
        player.logIn("");
        rival.logIn("");
    }
    // Who came in where, as the result tells the player.
    static std::map<int, std::string> order(ServerPlayer& of, const std::string& her, Race race) {
        std::vector<std::string> parameters = named(her, race);
        parameters.push_back("1");
        const auto reply = of.ask("R04", parameters);
        std::map<int, std::string> names;
        constexpr std::size_t rows = 77, fields = 17;
        for (int row = 0; reply[0].empty() && row < std::stoi(reply.at(rows - 1)); ++row) {
            const auto runner = reply.begin() + std::ptrdiff_t(rows + std::size_t(row) * fields);
            names[std::stoi(runner[3])] = runner[5] + runner[6];
        }
        return names;
    }
};

TEST_F(Rivals, SeeTheSameRaceWheneverTheyLook) {
    ASSERT_EQ(enter(player.lumar(lumar), true), "");
    const Race race = player.lumar(lumar).entered;
    ASSERT_EQ(rival.refusal("R01", named(rivals, race)), "");
    now += 6 * 3600;
    const auto seen = order(player, lumar, race);
    ASSERT_GE(seen.size(), 8u);
    for (int week = 0; week < 5; ++week) {
        now += 7 * day;
        restart();
    }
    EXPECT_EQ(order(rival, rivals, race), seen);
    EXPECT_EQ(account().runs.size(), 1u);
    now += 3 * day;
    world.goOn(now);
    EXPECT_TRUE(account().runs.empty());                                      // nobody needs it any more
}

// Nobody has asked the server for days.
TEST_F(Rivals, AreBothPaidForAMedalsRace) {
    world.medalsOwners = server::medalsRunners - 2;
    std::int64_t number = server::newestMedalsRace(now);
    while (server::MedalsRace(number).terms.raceClass < server::G2) --number;   // for those who aren't great yet
    const std::string race = std::to_string(number);
    ASSERT_EQ(player.refusal("R15", {lumar, race, "0"}), "");
    now += 5;
    ASSERT_EQ(rival.refusal("R15", {rivals, race, "0"}), "");
    now += 3 * day;
    world.goOn(now);
    for (const ServerPlayer* each : {&player, &rival}) {
        const auto& letters = world.find(std::stoll(each->id))->letters;
        const auto isPrize = [](const server::Letter& letter) { return letter.title.starts_with("STM~GoldChamp_LetterTitle"); };
        EXPECT_EQ(std::ranges::count_if(letters, isPrize), 1);
    }
}

// ---- A month ----

// Three Lumars race four times a day. Whatever the world gives is taken and used.
struct Month : Rules {
    struct Week {
        std::int64_t credits = 0;
        int tickets = 0, stable = 0;                                          // tickets used in it
    };
    std::vector<Week> weeks;
    int races = 0, wins = 0;

    void lookIn() {
        player.logIn("");
        for (const server::Gift& gift : std::vector(account().gifts)) player.ask("G02", {std::to_string(gift.id)});
        for (const server::Mission& mission : server::missions) player.ask("U13", {std::to_string(mission.slot)});
        const int today = todaysGift(account());
        player.ask("U21", {std::to_string(today), today == server::giftDays ? "1" : "0"});
        for (int type = 1; type <= 3; ++type) {
            while (player.refusal("B02", {"1", std::to_string(type), "0"}).empty()) ++weeks.back().tickets;
        }
    }
    // The strongest who may still race.
    std::vector<ServerPlayer::Seen> team() {
        std::vector<ServerPlayer::Seen> all = player.stable();
        std::erase_if(all, [](const ServerPlayer::Seen& l) { return l.races >= l.racesAllowed || l.grade < 4; });
        std::ranges::stable_sort(all, std::greater(), [](const ServerPlayer::Seen& l) { return l.level + (l.grows() ? 1000 : 0); });
        all.resize(std::min<std::size_t>(all.size(), 3));
        return all;
    }
    // Those who are over make room, and what is left over buys tickets.
    void tidyUp() {
        for (const ServerPlayer::Seen& lumar : player.stable()) {
            if (lumar.races < lumar.racesAllowed && lumar.grade > 4) continue;
            player.ask("H13", {lumar.id, "0", "0", "0", "0", "0", "0", "0", "0", "0"});
        }
        while (account().balance[server::Credits] > 6000) ASSERT_EQ(player.refusal("U28", {"1", "10"}), "");
    }
    void play(bool withSense) {
        for (int today = 0; today < 28; ++today) {
            if (today % 7 == 0) weeks.emplace_back();
            lookIn();
            if (withSense) tidyUp();
            for (int race = 0; race < 4; ++race) {
                for (const ServerPlayer::Seen& lumar : team()) {
                    train(lumar, withSense ? 16 : 8);
                    enter(player.lumar(lumar.id), withSense);
                }
                now += day / 4;
                for (const ServerPlayer::Seen& lumar : player.stable()) {
                    if (!lumar.entered) continue;
                    ++races;
                    wins += place(lumar) == 1;
                }
            }
            weeks.back().credits = account().balance[server::Credits];
            weeks.back().stable = int(account().stable.size());
        }
        for (const Week& week : weeks) {
            EXPECT_GT(week.credits, weeks[0].credits / 3);
            EXPECT_LT(week.credits, weeks[0].credits * 3);
            EXPECT_GE(week.tickets, 10);                                      // gifts alone bring more
            EXPECT_LE(week.tickets, weeks[0].tickets);                        // in which those from the start were used, too
            EXPECT_LT(week.stable, 40);
        }
        EXPECT_GE(team().size(), 3u);                                         // successors have come in time
        expectTrueLedger();
    }
    // Each booking goes on from the one before, and the last one is what the account holds.
    void expectTrueLedger() {
        testing::internal::CaptureStdout();
        world.printLedger();
        std::istringstream lines(testing::internal::GetCapturedStdout());
        std::map<std::string, std::int64_t> balance{{"credits", 5000}, {"coin", 300}, {"gold", 1000}};
        std::string what, kind, is, why;
        for (std::int64_t id = 0, amount = 0, after = 0; lines >> what >> id; std::getline(lines, why)) {
            if (what != "ledger" || id != account().id) continue;
            lines >> kind >> amount >> is >> after;
            EXPECT_EQ(balance[kind] += amount, after) << kind;
        }
        EXPECT_EQ(balance["credits"], account().balance[server::Credits]);
        EXPECT_EQ(balance["coin"], account().balance[server::Coin]);
        EXPECT_EQ(balance["gold"], account().balance[server::Gold]);
    }
};

TEST_F(Month, OfSensiblePlayNeitherStarvesNorDrowns) { play(true); }
TEST_F(Month, OfCarelessPlayNeitherStarvesNorDrowns) { play(false); }

// Many careers at once, from the first race to the last. Who was recruited makes some difference.
TEST_F(Rules, SenseWinsOneRaceInFiveAndNoneOneInTwenty) {
    account().stableSpaces = 100;
    for (const bool withSense : {true, false}) {
        account().stable.clear();
        for (int i = 0; i < 20; ++i) recruit(i % 3 ? server::SR : server::R);
        int races = 0, wins = 0;
        for (int quarter = 0; quarter < 140; ++quarter) {
            account().balance[server::Credits] = 100'000;
            for (const ServerPlayer::Seen& lumar : player.stable()) {
                train(lumar, withSense ? 16 : 8);
                account().actionsFull = 0;
                enter(lumar, withSense);
            }
            now += day / 4;
            for (const ServerPlayer::Seen& lumar : player.stable()) {
                if (!lumar.entered) continue;
                ++races;
                wins += place(lumar) == 1;
            }
        }
        const double racesForAWin = double(races) / std::max(wins, 1);
        EXPECT_GT(racesForAWin, withSense ? 3 : 10);
        EXPECT_LT(racesForAWin, withSense ? 7 : 40);
    }
}

// ---- Race events ----

struct RaceEvents : Rules {
    struct List {
        int event;
        const char *code, *letter;
        std::size_t columns, user;                                            // where a row has its user
        bool paged;
    };
    static constexpr List lists[] = {{2, "D34", "UserG2Champ_Title", 12, 1, false},
                                     {3, "D35", "HorseChamp_Title", 18, 8, false},
                                     {4, "D02", "UserG1Champ_Title", 12, 1, true},
                                     {5, "D03", "UserChamp_Title", 15, 1, true}};

    // The player's rows, each from the place on; in the list of Lumars there may be several.
    std::vector<ServerPlayer::Reply> rows(const List& list, ServerPlayer& reader) const {
        std::vector<ServerPlayer::Reply> own;
        for (std::string page = "1"; page != "0";) {
            const auto reply = list.paged ? reader.ask(list.code, {page}) : reader.ask(list.code);
            page = list.paged ? reply.at(1) : "0";
            for (std::size_t at = list.paged ? 2 : 1; at + list.columns <= reply.size(); at += list.columns) {
                const auto first = reply.begin() + std::ptrdiff_t(at);
                if (reply[at + list.user] == player.id) own.emplace_back(first, first + std::ptrdiff_t(list.columns));
            }
        }
        return own;
    }
    // What has come for a place since then: letters by their titles, gifts by their credits.
    std::vector<std::string> since(std::int64_t id, const List& list) {
        std::vector<std::string> come;
        for (const server::Letter& letter : account().letters) {
            if (letter.id > id && letter.title.find(list.letter) != std::string::npos) come.push_back(letter.title);
        }
        for (const server::Gift& gift : account().gifts) {
            if (gift.id > id && gift.event == 1000 + list.event) come.push_back(std::to_string(gift.credits));
        }
        return come;
    }
};

// From one hour to another, for 45 days. The last races of a day are looked at on the next one.
struct ForDays : RaceEvents, testing::WithParamInterface<std::pair<int, int>> {};
INSTANTIATE_TEST_SUITE_P(RaceEvents, ForDays, testing::Values(std::pair(20, 22), std::pair(8, 24)),
                         [](const auto& info) { return info.param.first == 20 ? "Evenings" : "WholeDays"; });

TEST_P(ForDays, ListLetterAndPrizeNameTheSamePlace) {
    const auto [from, to] = GetParam();
    for (int i = 0; i < 24; ++i) world.addLumar(account(), i).grade = 8;       // else few races that count take them
    std::size_t rewards = 0;
    for (std::time_t today = now - 60, end = today + 45 * day; today < end; today += day) {
        for (now = today + from * 3600; now < today + to * 3600; now += 1800) {
            account().balance[server::Credits] = 5000;
            for (const ServerPlayer::Seen& lumar : player.stable()) {
                if (lumar.entered && place(lumar) == 0) continue;
                train(lumar, 16);
                enter(player.lumar(lumar.id), true);
            }
        }
        // Somebody reads the lists in a world of its own, just before midnight.
        server::World midnight = world;
        std::time_t itsClock = today + day - 10;
        ServerPlayer reader{midnight, itsClock};
        reader.id = player.id;
        const std::int64_t last = account().post.lastId;
        now = today + day + 8 * 3600;
        player.logIn("");
        for (const List& list : lists) {
            if (server::editionAt(list.event, itsClock).to != today + day) continue;
            std::vector<std::string> due, credits;
            for (const ServerPlayer::Reply& own : rows(list, reader)) {
                const server::Reward* reward = server::rewardOf(list.event, std::stoi(own[0]));
                if (!reward) continue;
                due.push_back(server::keyedMessage(list.letter, {own[0]}));
                credits.push_back(std::to_string(reward->credits));
            }
            rewards += due.size();
            due.insert(due.end(), credits.begin(), credits.end());
            EXPECT_EQ(since(last, list), due) << list.code;
        }
    }
    EXPECT_GE(rewards, 5u);                                                   // mostly about twenty
}

// Six wins of an evening, which nobody has looked at yet.
TEST_F(RaceEvents, RacesCountOnceTheyHaveBeenRun) {
    now += 21 * 3600;
    for (int i = 0; i < 24; ++i) {
        server::Lumar& lumar = world.addLumar(account(), i);
        lumar.grade = 8;
        lumar.ability.fill(5000);
    }
    int entered = 0;
    for (Race race = server::upcoming(now) + 3; race < server::editionAt(5, now).end() && entered < 6; ++race) {
        if (server::terms(race).raceClass != server::G1) continue;
        account().actionsFull = 0;
        account().balance[server::Credits] = 5000;
        for (const ServerPlayer::Seen& lumar : player.stable()) {
            if (lumar.entered || !player.refusal("R01", named(lumar.id, race)).empty()) continue;
            ++entered;
            break;
        }
    }
    ASSERT_EQ(entered, 6);
    now += 10 * 3600;
    const std::int64_t last = account().post.lastId;
    player.logIn("");
    EXPECT_EQ(since(last, lists[3]).size(), 2u);
    for (const ServerPlayer::Seen& lumar : player.stable()) EXPECT_TRUE(!lumar.entered || place(lumar) == 1);
    EXPECT_EQ(account().results.size(), 6u);
}

// Whichever way the clock is set, and though it was a year ahead.
TEST_F(RaceEvents, AnEditionIsPaidOnce) {
    const std::string id = recruit(server::SR);
    const auto winAndLook = [&] {
        for (Race race = server::editionAt(5, now).first(), wins = 0; wins < 30; ++race) {
            if (server::terms(race).raceClass != server::G1) continue;
            account().results.push_back({race, std::stoll(id), 1});
            ++wins;
        }
        const std::int64_t last = account().post.lastId;
        now += day;
        player.logIn("");
        return since(last, lists[3]).size();
    };
    EXPECT_EQ(winAndLook(), 2u);
    now -= day;
    player.logIn("");
    EXPECT_EQ(winAndLook(), 0u);
    now += 365 * day;
    player.logIn("");
    now -= 365 * day;
    player.logIn("");
    EXPECT_EQ(winAndLook(), 2u);
}

// Though others have played on meanwhile. Each of her ranked Lumars brings one.
TEST_F(RaceEvents, PrizesWaitForWhoeverWasAway) {
    const std::string lumars[] = {recruit(server::SR), recruit(server::SR)};
    const server::Edition week = server::editionAt(3, now);
    for (Race race = week.first(); race < week.end(); ++race) {
        if (server::terms(race).raceClass != server::G2) continue;
        for (const std::string& lumar : lumars) account().results.push_back({race, std::stoll(lumar), 1});
    }
    ServerPlayer other{world, now};
    other.logIn("Ben Hill");
    for (int away = 0; away < 40; ++away, now += day) other.logIn("");
    const std::int64_t last = account().post.lastId;
    player.logIn("");
    EXPECT_EQ(since(last, lists[1]),
              (std::vector<std::string>{"STM~HorseChamp_Title~1~", "STM~HorseChamp_Title~2~", "3000", "1500"}));
    now += 29 * day;
    player.logIn("");
    EXPECT_EQ(since(last, lists[1]).size(), 4u) << "a month from her return";
}

struct Wins : RaceEvents {
    const std::string id = recruit(server::SR);
    // In so many races of this class, from that one on; where they end.
    Race win(Race race, server::RaceClass raceClass, int wins) {
        for (; wins > 0; ++race) {
            if (server::terms(race).raceClass != raceClass) continue;
            account().results.push_back({race, std::stoll(id), 1});
            --wins;
        }
        return race;
    }
    static constexpr std::size_t best = 4, running = 5, g2 = 8, g3 = 9;      // columns of D03
};

TEST_F(Wins, OfTheBestSeasonAreRankedInTheSeasonsCompetition) {
    const Race first = server::editionAt(5, now).first(), second = first + server::racesInBlock;
    win(first, server::G2, 2);
    now = server::startOf(win(second, server::G3, 1)) + 1;
    const auto own = rows(lists[3], player).at(0);
    EXPECT_EQ(own.at(best), "24");
    EXPECT_EQ(own.at(running), "6");
    EXPECT_EQ(own.at(g2) + own.at(g3), "20");
    win(second, server::G1, 1);
    EXPECT_EQ(rows(lists[3], player).at(0).at(best), "36");
}

// The room's best are those of one season.
TEST_F(Wins, OfTheSeasonBeforeAreInItsOwnList) {
    const std::string room = std::to_string(account().room);
    const auto points = [&](const char* code) {
        const auto reply = player.ask(code, {room});
        const auto own = std::ranges::find(reply, player.id);
        return own == reply.end() ? "" : own[3];
    };
    win(server::editionAt(5, now).first(), server::G2, 3);
    now += 3 * 3600;
    EXPECT_EQ(points("D06") + "," + points("D06P"), "36,");
    now += 2 * 3600;
    EXPECT_EQ(points("D06") + "," + points("D06P"), ",36");
}

TEST_F(Wins, OfALumarWhoHasLeftAreRemembered) {
    win(server::editionAt(3, now).first(), server::G2, 100);
    now += 7 * day;
    const auto winner = [&] {
        const auto reply = player.ask("D35H");
        return std::vector(reply.begin() + 2, reply.begin() + 11);            // behind the edition
    };
    const auto before = winner();
    EXPECT_EQ(before.front(), id);
    ASSERT_EQ(player.refusal("H13", {id, "0", "0", "0", "0", "0", "0", "0", "0", "0"}), "");
    EXPECT_EQ(winner(), before);
}

// ---- Who is who ----

TEST_F(Rules, ACharacterHasOneNameAndOneRegion) {
    std::map<int, std::pair<std::string, int>> known;
    const auto meet = [&](int character, const std::string& name, int region) {
        const auto [found, isNew] = known.try_emplace(character, name, region);
        EXPECT_EQ(found->second, std::pair(name, region)) << character;
    };
    for (int i = 0; i < 200; ++i) recruit(server::Rarity(server::R + i % 3));
    for (int week = 0; week < 9; ++week, now += 7 * day) {
        const auto reply = player.ask("B01");
        for (std::size_t at = 4; at + 7 <= reply.size(); at += 7) {
            const int character = std::stoi(reply[at + 1]), region = std::stoi(reply[at + 5]);
            meet(character, reply[at + 2], region);
            const ServerPlayer::Seen arrived = player.lumar(recruit(server::SSR, character));
            EXPECT_EQ(arrived.grade == 6 && arrived.advanced == 0 ? 5 : arrived.grade, std::stoi(reply[at + 3]));
        }
    }
    account().stableSpaces = 499;
    for (const ServerPlayer::Seen& lumar : player.stable()) meet(lumar.character, lumar.name, lumar.region);
    for (const server::Owner& owner : server::owners()) {
        for (const server::Lumar& lumar : owner.stable) meet(lumar.character, lumar.name, lumar.region);
    }
    EXPECT_GT(known.size(), 60u);
    std::map<std::string, int> byName;
    for (const auto& [character, who] : known) EXPECT_TRUE(byName.emplace(who.first, character).second) << who.first;
}

// ---- Answers that must not mislead ----

TEST_F(Rules, ALumarThatHasLeftIsSaidToBeGone) {
    const std::string id = recruit(server::SR), gone = std::to_string(account().id * 100'000 + 99);
    std::vector<std::string> dressed(16);                                     // the last two are empty
    std::fill_n(dressed.begin(), 14, "11");
    dressed[0] = gone;
    EXPECT_EQ(player.refusal("H02", {gone, "1", "1"}), "H2");
    EXPECT_EQ(player.refusal("H12", {gone, "0", "0", id, "0", "0", "0", "0", "0"}), "H2");
    EXPECT_EQ(player.refusal("H12", {id, "0", "0", gone, "0", "0", "0", "0", "0"}), "H2");
    EXPECT_EQ(player.refusal("H13", {id, gone, "0", "0", "0", "0", "0", "0", "0", "0"}), "H2");
    EXPECT_EQ(player.refusal("H17", dressed), "H2");
    EXPECT_EQ(player.refusal("W02", {"1", "1", "1", "1", gone}), "H2");
    EXPECT_EQ(player.refusal("R01", named(gone, server::upcoming(now) + 5)), "H2");
    EXPECT_EQ(player.stable().size(), 1u);
}

TEST_F(Rules, AdvancementWithTooFewItemsNamesTheItem) {
    const std::string id = recruit(server::SR);
    const std::string material = std::to_string(
        world.addLumar(account(), server::newcomer(account().id, server::SR, player.lumar(id).region)).id);
    account().items[6] = 7;
    const auto reply = player.ask("H12", {id, "0", "0", material, "0", "0", "0", "0", "0"});
    EXPECT_EQ(std::vector(reply.begin(), reply.begin() + 3), (std::vector<std::string>{"NI", "6", "7"}));
}

TEST_F(Rules, ARunningMethodToldAfterASingleRaceIsKept) {
    const std::string id = recruit(server::SR);
    const server::Story::Next next = account().lumar(std::stoll(id))->story.next();
    const std::string group = std::to_string(next.group);
    ASSERT_EQ(player.refusal("W02", {group, group, std::to_string(next.number), "1", id}), "");
    const ServerPlayer::Seen raced = player.lumar(id);
    const int other = raced.style % 4 + 1;
    const auto reply = player.ask("R05S", {id, "1", "0", "0", "0", "0", std::to_string(raced.style), std::to_string(other), "0", "0", "0"});
    ASSERT_EQ(reply.at(0), "");
    const ServerPlayer::Seen told = player.lumar(id);
    EXPECT_EQ(told.style, other);
    EXPECT_LT(told.skill[std::size_t(3 + raced.style)], raced.skill[std::size_t(3 + raced.style)]);   // the lesson moves
    EXPECT_GT(told.skill[std::size_t(3 + other)], raced.skill[std::size_t(3 + other)]);
}

TEST_F(Rules, ARefillBringsSixtyActionPoints) {
    ASSERT_TRUE(server::spendActionPoints(account(), 90, now));
    ASSERT_EQ(player.refusal("U04", {"2"}), "");
    EXPECT_EQ(server::actionPoints(account(), now), 70);
    ASSERT_EQ(player.refusal("U04", {"2"}), "");
    EXPECT_EQ(server::actionPoints(account(), now), 100);
}

// When the last race of a block starts, the game's season is the next one already. Results of an earlier season count for
// lasting missions only.
TEST_F(Rules, TheLastRaceOfABlockCountsForTheSeasonThatItIsRunIn) {
    const Race last = server::raceOf(server::blockOf(server::upcoming(now)), server::racesInBlock);
    server::Lumar& lumar = *account().lumar(std::stoll(recruit(server::SR)));
    now = server::startOf(last) + 5;
    const auto win = [&](Race race) {
        world.goOn(now);
        server::finish(world, account(), lumar, {server::terms(1, 2), 2, 1, race, 1, 1, 0, ""});   // a GIII
        const auto values = player.ask("U22");
        constexpr std::size_t before = 2, lastingWins = 17, seasonsWins = 20;
        return std::pair(values.at(before + lastingWins), values.at(before + seasonsWins));
    };
    EXPECT_EQ(win(last - 1), std::pair(std::string("1"), std::string("0")));
    EXPECT_EQ(win(last), std::pair(std::string("2"), std::string("1")));
}

// What a clock that was days ahead leaves behind binds nobody when it is right again.
TEST_F(Rules, AClockSetBackFreesWhoIsEntered) {
    const std::string id = recruit(server::SR);
    const std::int64_t credits = account().balance[server::Credits];
    now += 5 * day;
    ASSERT_EQ(enter(player.lumar(id), true), "");
    now += 6 * 3600;
    world.goOn(now);                                                          // her race has been run
    now -= 5 * day;
    player.logIn("");
    EXPECT_EQ(player.lumar(id).entered, 0);
    EXPECT_EQ(account().balance[server::Credits], credits);
    EXPECT_TRUE(account().results.empty());
    account().actionsFull = 0;
    EXPECT_EQ(enter(player.lumar(id), true), "");
    now -= 3600;                                                              // an hour changes nothing
    EXPECT_NE(player.lumar(id).entered, 0);
}

// ---- Older worlds ----

constexpr std::string_view oldAccounts =
    "player|234567891|Anna Lee|1000|5320|300|0|30|0|12|8|0|40|0|10|10|10|0|3|0|0|5|0|0|0|0|0|0|0|0|0|0|22|0|0"
    "|0|0|0|120|0|0|0|0|0|1|101|1|100|1|1|20||1111111|0|0|0|0|0|0|3|14760|00101000000000000000000000000000000"
    "00000000000000000000000000000000000|40|||61|33556610|3639|29190305||0|0|0|2|2|9|13|3|0|4|8|0|0|0|0|0|0|0"
    "|0|0|0|1|0|1|2|0|0|2|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|\n"
    "lumar|234567891|23456789100001|Quick Ginger|0|2|52|52|5|5|732|601|449|671|514|951|913|898|914|898|383|61"
    "3|931|374|569|812|4|0|0|0|0|0|242453354|0|0|0|0|0|1|0|5|6|1|0|2|2|0|0|0|0|0|1|0|0|1|0|1|0|1|2|0|0|2|0|65"
    "6|38|2150524504215032450221355213332152921333284491922712466|333~529~355~53~55~|5|14760|14|1|14152295135"
    "55125362522934343422323831503|0|0||0|0|14|1123|1010|13|12|1816|16|11|0|0|0|0|1020|0|0|0|0|0|0|0|0|0|\n"
    "lumar|234567891|23456789100002|Nova|2|3|53|53|8|6|787|518|542|463|679|1079|1103|1179|986|1062|812|492|21"
    "2|60|871|715|4|0|0|0|0|0|1151A5D24A412224|0|0|0|0|0|1|2|1|4|1|0|1|4|0|1|1|1|3|0|0|1|4|0|1|2|1|4|1|0|1|4|"
    "1530|27|18227114361A2421510211366223201E454145422151911333|333~519~366~436~|4|0|27|1|1025349510253695266"
    "540434443318313733423|0|0||0|1|15|1121|1010|15|11|3031|26|11|0|0|0|0|1020|0|0|0|0|0|0|0|0|0|\n"
    "lumar|234567891|23456789100003|Morning Ferry|0|4|54|54|5|5|670|699|647|568|471|906|921|952|917|827|551|8"
    "58|348|178|522|416|4|0|0|0|0|0|455B1D3D4CD21535|0|0|0|0|0|0|0|3|3|1|0|1|2|0|0|0|1|1|0|0|0|0|0|0|0|3|3|1|"
    "0|1|2|256|21|24121113102143921261222612922726362|261~439~310~|3|0|21|1|124523353015506531553283355332333"
    "4434663|0|0||0|0|15|1215|1010|18|12|1126|26|11|0|0|0|0|1020|0|0|0|0|0|0|0|0|0|\n";

TEST(Worlds, AnOlderAccountsFileLoadsWithEveryLumar) {
    std::string text(oldAccounts);
    std::ranges::replace(text, '|', '\t');
    std::map<std::int64_t, server::Account> accounts;
    server::readAccounts(text, accounts);
    ASSERT_EQ(accounts.size(), 1u);
    const server::Account& account = accounts.begin()->second;
    EXPECT_EQ(account.balance[server::Credits], 5320);
    ASSERT_EQ(account.stable.size(), 3u);
    const char* const names[] = {"Quick Ginger", "Nova", "Morning Ferry"};
    const int levels[] = {2967, 2989, 3055}, races[] = {11, 10, 7};
    for (std::size_t i = 0; i < 3; ++i) {
        const server::Lumar& lumar = account.stable[i];
        EXPECT_EQ(lumar.name, names[i]);
        EXPECT_EQ(lumar.level(), levels[i]);
        EXPECT_EQ(lumar.career.all.races(), races[i]);
        EXPECT_TRUE(lumar.grows() && lumar.mayRace());                        // her best years are still to come
        EXPECT_GT(*std::ranges::min_element(lumar.skill), 0);
    }
    // And what she is from now on stays.
    std::map<std::int64_t, server::Account> again;
    server::readAccounts(server::writeAccounts(accounts), again);
    EXPECT_EQ(server::writeAccounts(again), server::writeAccounts(accounts));
}

// A part of a row learns a column, and so does the row behind it.
struct Part {
    int first = 1, added = 2;
    bool isNew;
};
void columns(server::Row& row, Part& part) {
    row(part.first);
    if (part.isNew) row(part.added);
}

TEST(Worlds, ARowAndItsPartsCanEachHaveNewColumns) {
    int before = 0, behind = 3, added = 4;
    Part older{.isNew = false}, newer{.isNew = true};
    const auto written = [&](Part& part) {
        part.first = 11, part.added = 12, behind = 13;
        server::Row row;
        row(before, part, behind);
        return row.line();
    };
    const std::string olderLine = written(older), newerLine = written(newer);
    const auto read = [&](const std::string& line, Part& part) {
        part.first = 1, part.added = 2, behind = 3;
        server::Row row(line);
        row(before, part, behind, added);
        EXPECT_TRUE(row.makesSense());
        return std::vector{part.first, part.added, behind, added};
    };
    EXPECT_EQ(read(olderLine, newer), (std::vector{11, 2, 13, 4}));
    EXPECT_EQ(read(newerLine, older), (std::vector{11, 2, 13, 4}));
    EXPECT_EQ(read(newerLine, newer), (std::vector{11, 12, 13, 4}));
    EXPECT_EQ(read("0\t11\t12\t13\t", newer), (std::vector{11, 12, 13, 4}));   // the first servers' rows are flat
}

}  // namespace
