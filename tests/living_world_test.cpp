// The world goes on by itself: a week of the player's races, trainings and purchases against the local server, and what
// that server keeps, drops and makes of the time in between.
#include "hub/training.h"
#include "in_hub.h"
#include "race/race_result.h"
#include "race_card.h"
#include "screen/panels.h"
#include "screen/widgets/race.h"
#include "shop/requests.h"
#include "simulation/rules.h"
#include "state/account.h"
#include "state/rules.h"
#include "world/chance.h"
#include "world/rankings.h"
#include "world/sayings.h"
#include "world/world.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <map>
#include <set>

using namespace PubF;

namespace {

struct AWeek : InHub {
    int races = 0, trainings = 0, purchases = 0;

    // Raises it as a screen does; what the reply opens is closed at once. False when it was refused.
    bool ask(const char* code, bool (*granted)() = [] { return true; }) {
        EXPECT_TRUE(run(code)) << code;
        const bool done = granted();
        ClearSystemProcess();
        return done;
    }

    void anHour() {
        for (int row = 1; row < gHORID.size(); ++row) {
            MainScrF::gSelectHorseNo = row;
            if (gHORRegisterRaceNo[row] > 0) {
                RaceResultF::gResultgetRaceCard = 0;
                MainScrF::gResult_Count = gHORRegisterRaceCount[row];
                MainScrF::gResult_RacNo = gHORRegisterRaceNo[row];
                races += ask("R04", [] { return gHORRegisterRaceNo[MainScrF::gSelectHorseNo] == 0; });
                continue;
            }
            if (gCredits > 500 && CheckNoofTrain(gHORTrainList[row]) >= 4) {
                MainScrF::gSelectTrainNo = 1;
                MainScrF::gNoofTrain = 4;
                trainings += ask("H02");
            }
            if (getCurActionPoint() >= 5 && findRace(row)) ask("R01");
        }
        MsgBoxF::gGetCreditsType = 2;
        purchases += gCoin >= 10 && ask("U24");
        ASSERT_FALSE(HasFailure());
    }

    // Each booking goes on from the one before, and the last one is what the account holds.
    void expectTrueLedger() {
        std::map<std::string, std::int64_t> balance;
        std::istringstream lines(server.command("ledger"));
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string what, account, kind, is;
            std::int64_t amount = 0, after = 0;
            words >> what >> account >> kind >> amount >> is >> after;
            if (what != "ledger" || account != std::to_string(gUserID)) continue;
            const auto before = balance.find(kind);
            EXPECT_TRUE(before == balance.end() || before->second + amount == after) << line;
            balance[kind] = after;
        }
        EXPECT_EQ(balance["credits"], gCredits);
        EXPECT_EQ(balance["coin"], gCoin);
    }
};

TEST_F(AWeek, LeavesEveryBalanceTrue) {
    ASSERT_TRUE(tap("Lang/btn_racecourse_eng"));             // where nothing is asked for by itself
    ASSERT_TRUE(game->waitForScene("RaceList"));
    ASSERT_TRUE(idle());
    game->setFrameRate(600);                                 // an answer is taken at once
    for (int hour = 0; hour < 7 * 24; ++hour) {
        anHour();
        if (HasFailure()) return;
        passTime(3600);
    }
    EXPECT_GT(races, 100);                                    // by the hour, and by how quick the machine is
    EXPECT_GT(trainings, 250);
    EXPECT_GT(purchases, 20);
    expectTrueLedger();
    game->setFrameRate(60);
    openAgain();                                             // items won come with the result's screen, or with the login
    matchesLedger();
}

// The server's side, hour by hour, with a player who looks in at each.
struct Years : testing::Test {
    static constexpr std::time_t day = 86'400;
    server::World world;
    server::Account& account = world.create(0, "Anna Lee", "secret1234");
    std::time_t now = server::firstBlock + 2460 * day + 5;

    void pass(std::time_t seconds) {
        for (const std::time_t end = now + seconds; now < end; now += 3600) {
            world.goOn(now);
            server::deliver(world, account, now);
            const server::Race race = server::upcoming(now) - 1;
            account.runs.push_back({.race = race, .strategy = {}, .place = 1, .collected = now, .gift = {}, .runner = {}});
            account.results.push_back({race, 1, 1});
            account.settledBets.insert(int(race));
            for (server::Letter& letter : account.letters) letter.read = true;
            for (server::Gift& gift : account.gifts) gift.claimed = true;
            for (int minute = 0; minute < 20; ++minute) world.chat.read(world, 101, "", now + 30 * minute);
        }
    }
    std::vector<server::ChatLine> lines() { return world.chat.read(world, 101, "0", now); }
};

TEST_F(Years, OldThingsGoAndResultsStay) {
    pass(30 * day);
    const std::size_t gifts = account.gifts.size(), runs = account.runs.size(), bets = account.settledBets.size(),
                      said = lines().size();
    const std::int64_t oldest = account.letters.front().id;
    EXPECT_GT(said, 100u);
    pass(90 * day);
    EXPECT_EQ(account.letters.front().id, oldest) << "a phone may ask for its text";
    EXPECT_LT(account.gifts.size(), 2 * gifts + 5);
    EXPECT_LE(account.runs.size(), runs + 1);
    EXPECT_LE(account.settledBets.size(), bets + 1);
    EXPECT_LT(lines().size(), 2 * said);
    EXPECT_EQ(account.results.size(), 120u * 24);
    now += 300 * day;
    server::deliver(world, account, now);
    EXPECT_GT(account.letters.front().id, oldest);
    // Ids of letters and gifts that have gone aren't given again.
    const std::int64_t last = account.post.lastId;
    account.letters.clear();
    account.gifts.clear();
    server::addLetter(world, account, {});
    EXPECT_GT(account.letters.back().id, last);
}

TEST_F(Years, ARestartLosesNothingAndTheTimeInBetweenCounts) {
    pass(day);
    world.chat.say(world, 101, now, account.id, account.name, "Good night");
    account.recoveryPassword.set("lucky1234");
    ASSERT_TRUE(server::spendActionPoints(account, 60, now));
    const std::vector<server::ChatLine> before = lines();

    std::map<std::int64_t, server::Account> accounts;
    server::readAccounts(server::writeAccounts(world.all()), accounts);
    server::Account& again = accounts[account.id];
    server::Chat chat;
    chat.readRooms(world.chat.writeRooms());
    EXPECT_TRUE(again.recoveryPassword.is("lucky1234"));
    EXPECT_FALSE(again.recoveryPassword.is("lucky1235"));
    EXPECT_EQ(again.letters.size(), account.letters.size());
    EXPECT_EQ(again.post.lastId, account.post.lastId);

    now += 8 * 3600;                                         // a night
    EXPECT_EQ(server::actionPoints(again, now), 100);
    const std::vector<server::ChatLine> after = chat.read(world, 101, "0", now);
    ASSERT_GT(after.size(), before.size() + 3);              // they have talked on
    EXPECT_EQ(after[before.size() - 1].text, "Good night");
    EXPECT_TRUE(std::ranges::is_sorted(after, {}, &server::ChatLine::date));
}

// Chat, quit, start, chat, with any time in between; the clock may go back, too.
TEST_F(Years, TheChatGoesOnAfterAnyRestart) {
    constexpr std::time_t away[] = {0, 1, 59, 61, 5, 0, 3600, 2, -3600, 0, 3, -10, 86'400, -86'400, 60 * day, 1, -60 * day, 0};
    for (const std::time_t seconds : away) {
        SCOPED_TRACE(seconds);
        const std::string mark = lines().back().date, rooms = world.chat.writeRooms();
        world.chat = {};
        world.chat.readRooms(rooms);
        now += seconds;
        world.chat.say(world, 101, now, account.id, account.name, "Hello?");
        for (int look = 0; look < 2; ++look, now += 30) lines();
        std::string tomorrow = server::dateText(now + day);
        std::erase_if(tomorrow, [](unsigned char c) { return !std::isdigit(c); });
        const std::vector<server::ChatLine> all = lines(), fresh = world.chat.read(world, 101, mark, now);
        EXPECT_TRUE(std::ranges::is_sorted(all, {}, &server::ChatLine::date));
        EXPECT_TRUE(std::ranges::count(fresh, "Hello?", &server::ChatLine::text));
        EXPECT_GT(std::ranges::count_if(fresh, [&](const auto& line) { return line.sender != account.id; }), 0);
        EXPECT_LE(all.back().date, tomorrow + "999") << "a clock that was far ahead is forgotten";
    }
}

std::time_t timeOf(const server::ChatLine& line) {
    std::tm said{};
    std::sscanf(line.date.c_str(), "%4d%2d%2d%2d%2d%2d", &said.tm_year, &said.tm_mon, &said.tm_mday, &said.tm_hour,
                &said.tm_min, &said.tm_sec);
    said.tm_year -= 1900;
    --said.tm_mon;
    return timegm(&said);
}

// Somebody reads all rooms for three hours. What is said is worth hearing: not a joke that has just been told in another room
// or another language, nor a race that has started.
TEST_F(Years, NoRoomFallsSilent) {
    for (const int hour : {8, 13, 23}) {
        SCOPED_TRACE(hour);
        now += day - now % day + hour * 3600;
        std::map<std::int64_t, std::string> mark;
        std::map<std::int64_t, std::time_t> heard;
        std::map<int, std::time_t> said;
        for (const std::time_t from = now, end = now + 3 * 3600; now < end; now += 10) {
            for (const auto& [room, type] : server::rooms) {
                for (const server::ChatLine& line : world.chat.read(world, room, mark[room], now)) {
                    mark[room] = line.date;
                    if (line.sender == 0 || timeOf(line) < from) continue;
                    heard[room] = timeOf(line);
                    std::time_t& last = said[line.saying];
                    EXPECT_LE(last, timeOf(line) - 3600) << line.date << ' ' << line.text;
                    last = timeOf(line);
                    EXPECT_EQ(line.text.find_first_of("{|"), line.text.npos) << line.text;
                    int starts = 0, minute = 0;
                    const auto colon = line.text.find(':');
                    if (colon == line.text.npos || colon < 2) continue;
                    if (std::sscanf(&line.text[colon - 2], "%2d:%2d", &starts, &minute) != 2) continue;
                    EXPECT_LT(((starts * 60 + minute) * 60 - timeOf(line) % day + day) % day, 15 * 60) << line.text;
                }
                EXPECT_LE(now - std::max(heard[room], from), 5 * 60) << room;
                if (HasFailure()) return;
            }
        }
    }
}

// Whoever looks in for a minute hears somebody, and whoever writes gets a reply in her language, however much she writes.
TEST_F(Years, SomebodyIsAlwaysThere) {
    for (const std::time_t end = now + 30 * day; now < end; now += server::between(2 * 60, 9 * 3600)) {
        account.language = server::between(1, server::languages);
        const int room = server::rooms[server::between(0, 3)][0];
        std::string mark = world.chat.read(world, room, "", now).back().date;
        now += 60;
        EXPECT_FALSE(world.chat.read(world, room, mark, now).empty()) << server::dateText(now);
        for (int lines = server::between(0, 30); lines > 0; --lines, now += 30) {
            world.chat.say(world, room, now, account.id, account.name, lines % 2 ? "Hello" : "Hello?");
            mark = world.chat.read(world, room, "", now).back().date;
            const std::vector<server::ChatLine> replies = world.chat.read(world, room, mark, now + 10);
            const auto reply = std::ranges::find_if(replies, [](const auto& line) { return line.sender != 0; });
            ASSERT_NE(reply, replies.end()) << server::dateText(now);
            EXPECT_EQ(server::findOwner(reply->sender)->language, account.language) << reply->text;
        }
    }
}

// Phones look every ten seconds, and whatever changes is written to the disk.
TEST_F(Years, ALookIntoTheChatWithoutNewsChangesNothing) {
    std::string mark = lines().back().date, kept = world.chat.writeRooms();
    int without = 0;
    for (int look = 0; look < 360; ++look) {
        now += 10;
        const std::vector<server::ChatLine> news = world.chat.read(world, 101, mark, now);
        if (!news.empty()) mark = news.back().date;
        EXPECT_EQ(kept == world.chat.writeRooms(), news.empty());
        without += news.empty();
        kept = world.chat.writeRooms();
    }
    EXPECT_GT(without, 200);
}

// Whoever writes a lot gets no reply again soon, nor the replies in a fixed order.
TEST_F(Years, RepliesVary) {
    std::vector<int> replies;
    std::set<std::pair<int, int>> inARow;
    for (int line = 0; line < 500; ++line, now += 30) {
        world.chat.say(world, 101, now, account.id, account.name, "Hello");
        const int reply = world.chat.read(world, 101, "", now + 10).back().saying;
        ASSERT_GT(reply, 0);
        const auto recent = replies.end() - std::min<std::ptrdiff_t>(std::ssize(replies), 7);
        EXPECT_EQ(std::find(recent, replies.end(), reply), replies.end()) << "after " << line;
        if (!replies.empty()) inARow.emplace(replies.back(), reply);
        replies.push_back(reply);
    }
    EXPECT_GT(inARow.size(), 100u);
}

// Who looks in after midnight finds the day's champions between what was said before and after.
TEST_F(Years, ChampionsAreAnnouncedWhenTheDayEnds) {
    const std::time_t midnight = now - now % day + day;
    now = midnight - 3600 + 5;
    lines();
    now += 3600 + 600;
    int announced = 0, said = 0;
    for (const server::ChatLine& line : lines()) {
        if (timeOf(line) == midnight) ++(line.sender == 0 ? announced : said);
    }
    EXPECT_GT(announced, 0);
    EXPECT_LE(said, 1);                          // by chance somebody speaks just then
}

// Where it rains for the server, players see rain, and all weathers that they know come.
TEST(Weather, IsTheSameOnBothSides) {
    std::set<int> seen;
    for (server::Race race = 0; race < 5000; ++race) {
        const int number = server::weather(1, race);
        const Weather* const shown = weatherOf(number);
        ASSERT_TRUE(shown) << number;
        EXPECT_EQ(shown->wet, server::rains(1, race)) << number;
        seen.insert(number);
    }
    EXPECT_FALSE(weatherOf(int(seen.size()) + 1));
}

// The server's numbers mean to the race what the player reads on the buttons: 1 goes forward, 2 waits.
TEST(Orders, ShowInTheRace) {
    using namespace RunV;
    const std::string markers = readFile(SOURCE_DIR "/assets/scenes/track-markers.txt");
    std::array<double, 3> early{}, late{};                   // her mean place with each order
    constexpr unsigned races = 30;
    for (std::size_t told = 0; told < early.size(); ++told) {
        for (unsigned race = 1; race <= races; ++race) {
            server::Runner her;
            her.adjust = {140, 140, 140, 2};
            server::instruct(her, {.first100 = int(told), .last800 = int(told)});
            RaceCard card = makeCard(1, 1800, 12, race);
            std::ranges::copy(her.adjust, card.runners[0].adj);
            ASSERT_EQ(card.start(markers), "");
            gRacStatus = statusRunning;
            const auto placeAt = [](float distance) {
                while (gRacRunHor[1] < distance) MainF::runRaceStep();
                return double(RunF::SortHorseHOR(1)) / races;
            };
            early[told] += placeAt(gRacFirstDistance[2]);
            late[told] += placeAt(gRacLastDistance[4]);
        }
    }
    for (const auto& places : {early, late}) {
        EXPECT_LT(places[1], places[0] - 0.5);
        EXPECT_GT(places[2], places[0] + 0.5);
    }
}

TEST_F(Years, TheOthersRaceOn) {
    const auto wins = [&] {
        int all = 0;
        for (const server::Standing& each : server::lifetimeStandings(world, now)) all += each.figures.wins[server::G1];
        return all;
    };
    const int before = wins();
    now += day;
    EXPECT_GT(wins(), before);
}

}  // namespace
