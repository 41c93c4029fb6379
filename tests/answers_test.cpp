// What the local server grants once, and what it refuses to whoever asks by hand, whatever the game checks before.
#include "harness/harness.h"
#include "server_player.h"

#include <fstream>
#include <gtest/gtest.h>

namespace {

using namespace server;

struct Answers : testing::Test {
    World world;
    std::time_t now = firstBlock + 2460 * day + 60;
    ServerPlayer player{world, now};

    Answers() {
        world.newStable = 1;
        player.logIn("Anna Lee");
    }
    Account& account() { return *world.find(std::stoll(player.id)); }
    std::string lumar() { return std::to_string(account().stable.front().id); }
    std::string missionValue(std::size_t slot) { return player.ask("U22").at(2 + slot); }
};

// The file of a world with a longer id couldn't be read again.
TEST_F(Answers, AnIdOfMoreThanNineDigitsIsNobodys) {
    ServerPlayer stranger{world, now};
    stranger.id = "10000000000";
    stranger.password = "secret1234";
    EXPECT_EQ(stranger.refusal("U01", {"2", "English", "Somebody", "Phone", "phone"}), "P");
    EXPECT_EQ(world.find(10'000'000'000), nullptr);
}

TEST_F(Answers, AWorldThatCouldNotBeReadAgainIsNotWritten) {
    const harness::TemporaryFolder folder;
    const std::string file = folder.path() + "/accounts";
    const auto content = [&] {
        std::ifstream in(file);
        return std::string{std::istreambuf_iterator<char>(in), {}};
    };
    ASSERT_TRUE(world.keepIn(file));
    world.save();
    const std::string sound = content();
    ASSERT_NE(sound, "");
    account().balance[Coin] = std::int64_t(4e18);
    testing::internal::CaptureStderr();
    world.save();
    EXPECT_NE(testing::internal::GetCapturedStderr().find("can't write"), std::string::npos);
    EXPECT_EQ(content(), sound);
}

TEST_F(Answers, OnlyWhatTheRulesAllowIsDone) {
    const std::string onRanch = std::to_string(account().ranchLumars.front().lumar.id);
    for (const char* region : {"2", "3", "4", "5"}) {
        SCOPED_TRACE(region);
        EXPECT_EQ(player.refusal("U17", {region}), "1") << "never opened";
        EXPECT_EQ(player.refusal("B17", {region, onRanch}), "1");
    }
    EXPECT_EQ(account().region, 1);
    EXPECT_EQ(player.refusal("U18", {"2"}), "");
    EXPECT_EQ(player.refusal("U17", {"2"}), "");
    EXPECT_EQ(player.refusal("U20", {"7777"}), "1") << "a room that doesn't exist";
    EXPECT_EQ(player.refusal("MSG1", {"7777", "", player.id, "Anna Lee", "Hello?"}), "1");
    EXPECT_EQ(player.refusal("MSG2", {"7777", ""}), "1");
    EXPECT_EQ(player.refusal("U20", {"103"}), "");
    EXPECT_EQ(player.refusal("H08", {lumar(), "Either/Or"}), "NH2");

    // A skill by video waits as the other adverts do.
    EXPECT_EQ(player.refusal("H09", {lumar(), "1", "1"}), "");
    EXPECT_EQ(player.refusal("H09", {lumar(), "1", "1"}), "1");
    EXPECT_EQ(player.refusal("H09", {lumar(), "0", "1"}), "") << "for coin it doesn't";
    now += 600;
    EXPECT_EQ(player.refusal("H09", {lumar(), "1", "1"}), "");

    // Tickets cost the same wherever they are bought.
    const std::int64_t coin = account().balance[Coin];
    EXPECT_EQ(player.refusal("U28", {"2", "30"}), "ND");
    EXPECT_EQ(player.refusal("U28", {"2", "11"}), "");
    EXPECT_EQ(account().balance[Coin], coin - 150 - 20);
}

TEST_F(Answers, NobodyLeavesBeforeHerInternationalRace) {
    account().internationals.push_back({upcoming(now) + 1, account().stable.front().id});
    for (const char* code : {"H03", "H07", "H10"}) EXPECT_EQ(player.refusal(code, {lumar()}), "1") << code;
    EXPECT_EQ(player.refusal("H13", {lumar(), "0", "0", "0", "0", "0", "0", "0", "0", "0"}), "1");
    now += 3 * raceSeconds;
    EXPECT_EQ(player.refusal("H03", {lumar()}), "");
}

// Ten months of races take long to count: others are answered in between, also within a month.
TEST_F(Answers, PastWinnersAreCountedInTurns) {
    now += 2000 * day;                                   // no other test has counted those races
    player.turn = 1000;
    const ServerPlayer::Reply winners = player.ask("D02H");
    EXPECT_GT(player.turns, 10 + 1);
    EXPECT_EQ(winners.size(), 1 + 10 * 12u);
    player.turn = 1;
    EXPECT_EQ(player.ask("D02H"), winners);
    EXPECT_EQ(player.turns, 1);
}

TEST_F(Answers, EveryRankingHasItsRows) {
    now += 2 * 3600;                                     // international races are entered during the season
    const std::string room = std::to_string(owners().front().room);
    for (const Transaction& ranking : recordAnswers) {
        std::vector<std::string> parameters;
        for (const Field& field : ranking.fields) {
            if (field.kind == Field::Number) parameters.push_back(field.name == "room" ? room : std::to_string(field.min));
            if (field.kind == Field::Text) parameters.emplace_back();
        }
        EXPECT_GT(player.ask(ranking.code, parameters).size(), 6u) << ranking.code;
    }
}

TEST_F(Answers, OnlyBetsThatWereEverPlacedArePaid) {
    const std::int64_t credits = account().balance[Credits];
    const Race last = upcoming(now) - 1;
    const auto settle = [&](Race race) {
        return player.refusal("E02", {std::to_string(blockOf(race)), std::to_string(numberOf(race)), "0"});
    };
    int paid = 0;
    for (Race race = last; race > last - 30; --race) {
        EXPECT_EQ(settle(race), "5");
        account().bets.insert(int(race));
        const std::string answer = settle(race);
        EXPECT_TRUE(answer.empty() || answer == "5") << answer;      // the favourite has won, or hasn't
        paid += answer.empty();
        EXPECT_EQ(settle(race), "3") << "settled once";
    }
    EXPECT_GT(paid, 0);
    EXPECT_GE(account().balance[Credits], credits + 11 * paid);
}

// An early server kept no visits, only which gift the last login had and which ones were claimed.
TEST_F(Answers, WhatWasClaimedFromAnEarlyServerStaysClaimed) {
    account().visits.clear();
    account().progress.earlyDay = int(now / day);
    account().progress.earlyGift = 2;
    account().earlyClaims = "1100000";
    const std::string file = writeAccounts(world.all());
    world.everybody().clear();
    ASSERT_TRUE(readAccounts(file, world.everybody()));
    player.logIn("");
    EXPECT_EQ(player.refusal("U21", {"2", "0"}), "1");
    now += day;
    player.logIn("");
    EXPECT_EQ(todaysGift(account()), 3);
    EXPECT_EQ(claimedGifts(account()), "1100000");
    EXPECT_EQ(player.refusal("U21", {"3", "0"}), "");
}

// Whichever way the clock is set, a day has one gift, and a season pays each mission once.
TEST_F(Answers, WhatHasBeenClaimedStaysClaimed) {
    using Gifts = std::pair<int, std::string>;           // today's, and a "1" for each that is claimed
    const auto logIn = [&] {
        player.logIn("");
        return Gifts(todaysGift(account()), claimedGifts(account()));
    };
    const auto claim = [&](const char* gift) { return player.refusal("U21", {gift, "0"}); };
    EXPECT_EQ(claim("1"), "");
    now += day;
    EXPECT_EQ(logIn(), Gifts(2, "1000000"));
    EXPECT_EQ(claim("2"), "");
    EXPECT_EQ(player.refusal("P07", {"6"}), "");
    for (const std::time_t back : {day, 40 * day}) {
        now -= back;
        logIn();
        now += back;
        EXPECT_EQ(logIn(), Gifts(2, "1100000"));
        EXPECT_EQ(claim("2"), "1");
        EXPECT_EQ(player.refusal("P07", {"6"}), "1") << "the chest";
    }
    now += day;
    EXPECT_EQ(logIn(), Gifts(3, "1100000"));

    constexpr std::size_t winThree = 20;
    const auto win = [&] {
        world.goOn(now);
        count(account(), Task::WinG3, 3);
    };
    const auto claimWins = [&] { return player.refusal("U13", {std::to_string(winThree)}); };
    win();
    EXPECT_EQ(missionValue(winThree), "3");
    EXPECT_EQ(claimWins(), "");
    EXPECT_EQ(missionValue(winThree), "-1") << "claimed";
    now -= blockSeconds;
    world.goOn(now);
    now += blockSeconds;
    win();
    EXPECT_EQ(missionValue(winThree), "-1");
    EXPECT_EQ(claimWins(), "2");
    now += blockSeconds;
    EXPECT_EQ(missionValue(winThree), "0") << "a new season";
}

// Though it had waited for weeks: the answer to the claim may have been lost.
TEST_F(Answers, AGiftThatIsClaimedAgainHasntExpired) {
    const std::string gift = std::to_string(account().gifts.front().id);
    now += 20 * day;
    EXPECT_EQ(player.refusal("G02", {gift}), "");
    EXPECT_EQ(player.refusal("G02", {gift}), "2");
}

// Its answer may have been lost, and the player doesn't know that it holds.
TEST_F(Answers, APasswordCanBeChangedToTheOneThatHolds) {
    const auto change = [&](const char* from, const char* to) { return player.refusal("U03", {from, to}); };
    EXPECT_EQ(change("", "sunny1234"), "");
    EXPECT_EQ(change("sunny1234", "rainy5678"), "");
    EXPECT_EQ(change("sunny1234", "rainy5678"), "");
    EXPECT_EQ(change("sunny1234", "windy9012"), "1");
    EXPECT_EQ(change("", "windy9012"), "1");
    EXPECT_TRUE(account().recoveryPassword.is("rainy5678"));
}

// Whoever comes back after weeks finds the result, and has two days to watch the race.
TEST_F(Answers, ARaceCanBeWatchedOnceItsResultIsKnown) {
    Race race = upcoming(now) + 2;
    const auto its = [&](std::vector<std::string> before, const std::vector<std::string>& behind) {
        before.insert(before.end(), {std::to_string(blockOf(race)), std::to_string(numberOf(race))});
        before.insert(before.end(), behind.begin(), behind.end());
        return before;
    };
    const auto result = [&] { return player.refusal("R04", its({lumar()}, {"1"})); };
    const auto card = [&] { return player.refusal("R02", its({}, {"0", "-1", "0", "0", "4000"})); };
    while (player.refusal("R01", its({lumar()}, {})) != "") ASSERT_LT(++race, upcoming(now) + farthestEntry);
    now += 40 * day;
    EXPECT_EQ(result(), "");
    now += day;
    EXPECT_EQ(result(), "") << "its answer may have been lost";
    EXPECT_EQ(card(), "");
    now += 2 * day;
    EXPECT_EQ(card(), "4");
    EXPECT_TRUE(account().runs.empty());
}

// An answer was lost, she gave up and did something else, and taps the same button again.
TEST_F(Answers, WhatIsDoneAlreadyIsToldAgain) {
    Lumar& her = account().stable.front();
    const auto twice = [&](const char* code) {
        EXPECT_EQ(player.refusal(code, {lumar()}), "") << code;
        player.refusal("U04", {"1"});
        EXPECT_EQ(player.refusal(code, {lumar()}), "") << code << " again";
    };
    while (her.openCells()) ASSERT_EQ(player.refusal("H02", {lumar(), "1", "4"}), "");
    now += day;
    const int boards = her.boards;
    twice("H18");
    EXPECT_EQ(her.boards, boards + 1);
    her.story.missed = true;
    account().items[15] = 2;
    twice("H14");
    EXPECT_EQ(account().items[15], 1);
    her.story.passed = storyRaces;
    her.grade = 9;
    twice("H19");
    EXPECT_EQ(her.story.chapter, 2);
}

// After a day on which the clock was a year ahead, nobody waits for a year.
TEST_F(Answers, NoWaitOutlastsAClockThatIsSetBack) {
    now += 365 * day;
    EXPECT_EQ(player.refusal("U04", {"1"}), "");
    ASSERT_TRUE(spendActionPoints(account(), 90, now));
    now -= 365 * day;
    EXPECT_EQ(player.refusal("U04", {"1"}), "1");
    now += day;
    EXPECT_EQ(player.refusal("U04", {"1"}), "");
    EXPECT_EQ(actionPoints(account(), now), mostActionPoints);
}

TEST_F(Answers, WhatWasBegunUnderAClockThatWasAheadIsOver) {
    const std::int64_t gold = account().balance[Gold];
    now += 365 * day;
    while (account().stable.front().openCells()) ASSERT_EQ(player.refusal("H02", {lumar(), "1", "4"}), "");
    const std::string sire = std::to_string(account().breeders[0].row), dam = std::to_string(account().breeders[1].row);
    EXPECT_EQ(player.refusal("C04", {sire, dam, "0"}), "");
    // Her first friends have come with the requests above.
    const auto isStranger = [&](const Owner& owner) { return !acquaintance(account(), owner.id); };
    const std::string asked = std::to_string(std::ranges::find_if(owners(), isStranger)->id);
    EXPECT_EQ(player.refusal("F03", {asked}), "");
    EXPECT_EQ(player.refusal("N03", {"2"}), "");
    EXPECT_EQ(player.refusal("R07", {lumar()}), "");
    std::string answer;
    for (int race = 0; race < 5 && !(answer.empty() && race); ++race)
        answer = player.refusal("R15", {lumar(), std::to_string(newestMedalsRace(now) - race), "101"});
    ASSERT_EQ(answer, "");
    EXPECT_LT(account().balance[Gold], gold);

    now -= 365 * day;
    world.goOn(now);
    EXPECT_EQ(account().balance[Gold], gold);
    EXPECT_TRUE(account().medals.empty() && account().kings.empty());
    now += day;
    EXPECT_EQ(player.refusal("H18", {lumar()}), "") << "a new board";
    EXPECT_EQ(player.refusal("C06", {"1", std::to_string(account().breeders.back().row)}), "") << "the foal";
    EXPECT_EQ(player.refusal("F03", {asked}), "4") << "a friend by now";
    EXPECT_NE(world.syndicates.of(account().id), nullptr);
}

// The list is asked for with the stamp of the last one, which may be any date; and a clock may stand at the beginning.
TEST_F(Answers, MedalsRacesBeginWithTheWorld) {
    for (const std::time_t date : {now, firstBlock, firstBlock + 100}) {
        now = date;
        for (const char* stamp : {"", "2000/01/01 00:00:00", "2020/03/21 00:01:00", "9999/01/01 00:00:00", "soon"}) {
            const auto reply = player.ask("R14", {stamp});
            ASSERT_EQ(reply.at(0), "") << stamp;
            for (std::size_t row = 5; row < reply.size(); row += 19) EXPECT_GE(std::stoll(reply[row]), 0);
        }
    }
}

// Phones keep their letters, and ask for a text when it is opened, again where the answer was lost.
TEST_F(Answers, ALetterCanBeOpenedForAYear) {
    bringLetters(world, 2, now);
    const std::string letter = std::to_string(account().letters.back().id);
    const auto open = [&] { return player.ask("M02", {letter}); };
    const auto text = open();
    now += 100 * day;
    player.logIn("");
    EXPECT_EQ(open(), text);
    const auto list = player.ask("M01", {"0", "0", "0"});
    EXPECT_EQ(std::ranges::count(list, letter), 0) << "another phone doesn't begin with what has been read long ago";
    EXPECT_EQ(std::ranges::count(list, std::to_string(account().letters[1].id)), 1);
    now += 300 * day;
    player.logIn("");
    std::string instead;
    ASSERT_TRUE(fromTransport(open().at(1), instead));
    EXPECT_EQ(instead, "The text of this letter hasn't been kept.");
}

TEST_F(Answers, ABoxIsFullOfLettersThatWait) {
    ServerPlayer friendly{world, now};
    friendly.logIn("Ben Hill");
    bringLetters(world, 300, now);                           // owners' letters take no room
    for (int i = 0; i < 200; ++i) ASSERT_EQ(friendly.refusal("M03", {player.id, "Hello"}), "");
    EXPECT_EQ(friendly.refusal("M03", {player.id, "Hello"}), "1");
    player.ask("M02", {std::to_string(account().letters.back().id)});
    EXPECT_EQ(friendly.refusal("M03", {player.id, "Hello"}), "");
}

// Whoever takes up a challenge stakes as much: nobody wins what nobody has lost.
TEST_F(Answers, FightsMakeNoCredits) {
    world.syndicates.arrange(account(), Leader, 10, now);
    const std::string own = std::to_string(world.syndicates.of(account().id)->id);
    const auto staked = [&] {
        std::int64_t sum = 0;
        for (const Syndicate& each : world.syndicates.all()) {
            sum += each.funds[Coin];
            for (const Fight& fight : each.fights) sum += fight.over ? 0 : fight.coin * (fight.opponent ? 2 : 1);
        }
        return sum;
    };
    for (Syndicate& each : const_cast<std::vector<Syndicate>&>(world.syndicates.all())) each.funds[Coin] = 1000;
    const std::int64_t before = staked();
    const std::string block = std::to_string(blockOf(upcoming(now)) + 1);
    EXPECT_EQ(player.ask("N19", {own, block, "0", "900", player.id + "~"}).at(0), "");
    now += 60;
    world.goOn(now);
    EXPECT_NE(world.syndicates.of(account().id)->fights.back().opponent, 0);
    EXPECT_EQ(staked(), before);
    EXPECT_EQ(player.refusal("N19", {own, "1000000000000", "0", "100", ""}), "");
    EXPECT_LE(world.syndicates.of(account().id)->fights.back().block, blockOf(upcoming(now)) + farthestFight);
}

// Both have asked: they are friends, and who agrees all the same gets the friend's row.
TEST_F(Answers, WhoAskEachOtherAreFriends) {
    ServerPlayer other{world, now};
    other.logIn("Bella Doe");
    EXPECT_EQ(player.refusal("F03", {other.id}), "");
    EXPECT_EQ(other.refusal("F03", {player.id}), "4") << "already a friend";
    const auto reply = other.ask("F05", {player.id});
    ASSERT_EQ(reply.at(0), "");
    EXPECT_EQ(reply.at(1), player.id);
    EXPECT_EQ(countOf(account(), Acquaintance::Friend), 4);
    EXPECT_EQ(countOf(*world.find(std::stoll(other.id)), Acquaintance::Friend), 4);
}

// Whoever asks is counted, too, and so are owners, who agree a little later.
TEST_F(Answers, NobodyGetsMoreThanTwentyFriends) {
    for (const Owner& owner : owners()) player.refusal("F03", {std::to_string(owner.id)});
    now += 60;
    world.goOn(now);
    for (const Acquaintance& each : std::vector(account().acquaintances)) {
        if (each.kind != Acquaintance::AsksPlayer) continue;
        EXPECT_EQ(player.refusal("F05", {std::to_string(each.user)}), "");
    }
    EXPECT_EQ(countOf(account(), Acquaintance::Friend), mostFriends);

    player.ask("F06", {std::to_string(account().acquaintances.front().user), "0"});
    ServerPlayer first{world, now}, second{world, now};
    first.logIn("Bella Doe");
    second.logIn("Carla Ray");
    EXPECT_EQ(first.refusal("F03", {player.id}), "");
    EXPECT_EQ(second.refusal("F03", {player.id}), "3");
}

TEST_F(Answers, NoMemberOfAPlayersSyndicateLeavesForAnotherOne) {
    world.syndicates.arrange(account(), Leader, 10, now);
    const std::int64_t own = world.syndicates.of(account().id)->id;
    for (int founded = 1; founded <= 20; ++founded) {
        const std::string number = std::to_string(founded);
        const std::int64_t rival = world.create(0, "Rival " + number, "secret1234").id;
        world.syndicates.found("Club " + number, rival, 1, now);
        world.goOn(now);
        Syndicate& fresh = *world.syndicates.of(rival);
        for (const Application& each : fresh.applications) fresh.members.push_back({.user = each.user});
    }
    EXPECT_EQ(world.syndicates.find(own)->members.size(), 10u);
}

TEST_F(Answers, NobodyTakesTheNameOfAnOwnerOrNone) {
    ServerPlayer stranger{world, now};
    const auto refusal = [&](const std::string& name) {
        return stranger.refusal("U01", {"2", "English", name, "Phone", "phone"});
    };
    EXPECT_EQ(refusal("Old Tom"), "3");
    EXPECT_EQ(refusal("Computer"), "3");
    EXPECT_EQ(refusal("    "), "NU1");
    EXPECT_EQ(refusal("New Tom"), "");
}

// The new owner's missions open the others once they are finished; their gifts may wait.
TEST_F(Answers, FinishedMissionsOpenTheOthers) {
    constexpr int level = 3;
    const auto levelAtLogin = [&] {
        const auto reply = player.ask("U01", {"2", "English", "", "Phone", "phone"});
        const std::size_t items = 1 + 104;
        return reply.at(items + 1 + 2 * std::stoul(reply.at(items)) + level);
    };
    EXPECT_EQ(levelAtLogin(), "0");
    for (const Mission& mission : missions) {
        if (mission.forOwners() && mission.task != Task::OwnersMissions) count(account(), mission.task, mission.target);
    }
    EXPECT_EQ(levelAtLogin(), "1");
}

// Requests of all kinds, with whatever numbers and texts they may hold.
struct ByHand : Answers {
    ServerPlayer other{world, now};
    const std::vector<std::string> texts{"", "0", "1111", "Night Riders", "123456789~", "99 5A\x1d"};

    ByHand() {
        world.newStable = 12;
        other.logIn("Bella Doe");
    }
    static auto any(const auto& list) { return list[std::size_t(between(0, int(list.size()) - 1))]; }

    // Mostly such as make sense, so that much is granted.
    std::vector<std::int64_t> numbersFor(const Transaction& transaction, const Field& field) {
        std::vector<std::int64_t> numbers;
        if (field.name == "row" || field.name == "sire" || field.name == "dam") {
            for (const Breeder& each : account().breeders) numbers.push_back(each.row);
        } else if (field.max == lumarId.max && transaction.port == Port::Ranch) {
            for (const RanchLumar& each : account().ranchLumars) numbers.push_back(each.lumar.id);
        } else if (field.max == lumarId.max) {
            for (const Lumar& each : account().stable) numbers.push_back(each.id);
        } else if (field.name == "syndicate") {
            if (const Syndicate* own = world.syndicates.of(account().id)) numbers.push_back(own->id);
        } else if (field.name == "block") {
            for (const int ahead : {-1, 0, 0, 1}) numbers.push_back(blockOf(upcoming(now)) + ahead);
        } else if (field.name == "race") {
            for (const int ahead : {-1, 0, 1, 5, 9}) numbers.push_back(numberOf(upcoming(now) + ahead));
        } else if (field.max == largest) {
            numbers = {std::stoll(player.id), std::stoll(other.id), any(owners()).id, 10, 1000};
        }
        if (numbers.empty() || between(1, 8) == 1) return {field.min, field.max, between(0, 5), between(0, 70)};
        return numbers;
    }
    std::vector<std::string> parametersFor(const Transaction& transaction) {
        std::vector<std::string> parameters;
        for (const Field& field : transaction.fields) {
            if (field.kind == Field::Number) {
                const std::int64_t number = any(numbersFor(transaction, field));
                parameters.push_back(std::to_string(std::clamp(number, field.min, field.max)));
            } else if (field.kind == Field::Digits) {
                parameters.push_back(between(0, 1) ? other.id.substr(0, std::size_t(field.max)) : "");
            } else if (field.kind > Field::Digits) {
                parameters.push_back(any(texts));
            }
        }
        return parameters;
    }
};

// Nobody owes anything afterwards, no stable holds more than it can, and the world can be read again.
TEST_F(ByHand, NothingThatIsAskedBreaksTheWorld) {
    std::vector<const Transaction*> all;
    for (const Family* family : families()) {
        for (const Transaction& each : *family) {
            if (each.port != Port::System) all.push_back(&each);
        }
    }
    int granted = 0;
    for (int asked = 0; asked < 4'000; ++asked, now += between(0, 120)) {
        if (asked % 100 == 0) now += between(-2, 2) * day;     // the clock is set, too
        if (asked % 200 == 0) {
            account().balance.fill(100'000);
            account().items.fill(1000);
            if (int(account().stable.size()) < account().stableSpaces) world.addLumar(account(), asked);
        }
        const Transaction& transaction = *any(all);
        granted += player.refusal(transaction.code, parametersFor(transaction)).empty();
        for (const auto& [id, each] : world.all()) {
            ASSERT_GE(std::ranges::min(each.balance), 0) << transaction.code;
            ASSERT_GE(std::ranges::min(each.items), 0) << transaction.code;
            ASSERT_LE(int(each.stable.size()), each.stableSpaces) << transaction.code;
        }
    }
    EXPECT_GT(granted, 1000);
    EXPECT_NE(writeAccounts(world.all()), "");
}

// A list of requests may be shown around.
TEST(Requests, TheirSummariesTellNoSecrets) {
    const Transaction& transaction = *findTransaction("U03");
    Request request;
    request.code = "U03";
    const std::vector<std::string> payload{"U03", "ab", "1.32", "2", "2", "123456789", "ab", "11111111", "22222222",
                                           "33333333", "44444444", "17", "Key", "2026/03/21 10:00:00"};
    ASSERT_EQ(request.read(payload, transaction.fields), "");
    EXPECT_EQ(request.summary(), "U03 #17");
}

}  // namespace
