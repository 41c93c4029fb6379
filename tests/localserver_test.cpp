// The local server, spoken to over sockets in this file's own few lines of protocol: a mistake that client and server
// shared would show here.
#include "harness/local_server.h"
#include "state/roster.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>
#include <vector>

namespace {

constexpr std::size_t recordFields = MainScrF::horseRecordFields;
constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

int keyAt(int key, int position) { return letters[std::size_t(key - 1 + (position - 1) % 66) % letters.size()]; }

// A request with "|" for the end of each field, scrambled with key 1 from its 60th letter on.
std::string frame(std::string payload) {
    const std::string code = payload.substr(0, payload.find('|'));
    std::ranges::replace(payload, '|', '\x1f');
    int sum = 0, position = 60;
    for (char& c : payload) {
        int value = c + keyAt(1, position++);
        while (value > 126) value -= 99;
        c = char(value);
        sum += value;
    }
    const std::string total = std::to_string(sum);
    return code + "\x1fM " + payload + "01" + total + std::to_string(total.size()) + "60\x04";
}

// The fields of a scrambled reply: check key, deadline, date, status and data. None when its code isn't this.
std::vector<std::string> read(std::string reply, std::string_view code) {
    std::vector<std::string> fields;
    if (!reply.starts_with(std::string(code) + "\x1fM ") || !reply.ends_with('\x04')) return fields;
    const std::size_t end = reply.size() - 1;
    const int start = std::stoi(reply.substr(end - 2, 2)), digits = reply[end - 3] - '0';
    const std::size_t keyPlace = end - 3 - std::size_t(digits) - 2;
    const int key = std::stoi(reply.substr(keyPlace, 2));
    int position = start;
    std::string field;
    for (std::size_t i = code.size() + 3; i < keyPlace; ++i) {
        int value = reply[i] - keyAt(key, position++);
        while (value < 28) value += 99;
        if (value != 31) field += char(value);
        else fields.push_back(std::exchange(field, {}));
    }
    return fields;
}

// A server, and a player who speaks to it.
struct Visit {
    harness::LocalServer server;
    std::string account;                     // id, password and login code, as requests carry them
    std::vector<std::string> login;          // its fields, from the first one after the status

    explicit Visit(const std::string& accounts = {}) : server(accounts) {}

    int systemPort() const {
        std::ifstream in(server.settings());
        for (std::string line; std::getline(in, line);) {
            if (line.starts_with("system_ports = ")) return std::stoi(line.substr(15));
        }
        return 0;
    }

    std::string send(int port, const std::string& request) {
        const int handle = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(std::uint16_t(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        std::string reply;
        if (::connect(handle, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 &&
            ::send(handle, request.data(), request.size(), 0) == ssize_t(request.size())) {
            char buffer[4096];
            for (ssize_t size; (size = ::recv(handle, buffer, sizeof buffer, 0)) > 0;) {
                reply.append(buffer, std::size_t(size));
            }
        }
        ::close(handle);
        return reply;
    }

    void logIn(const std::string& idPasswordName = "0||Anna Lee|") {
        login = read(send(systemPort(), frame("U01|ab|1.32|2|English|" + idPasswordName +
                                              "2|Android|device|LoginKey|2026/03/21 10:00:00|")),
                     "U01");
        ASSERT_GT(login.size(), 110u);
        login.erase(login.begin(), login.begin() + 4);
        account = login[19] + "|" + login[21] + "|" + login[22] + "|";
    }
    int port(std::size_t field) const { return std::stoi(login[field]); }

    // A request without check key and request time, and its reply from the status on.
    std::vector<std::string> ask(int port, const std::string& request) {
        std::string key = "Key";
        for (const char digit : std::to_string(10'000 + ++asked)) key += char('A' + digit - '0');
        auto reply = read(send(port, frame(request + key + "|2026/03/21 10:00:00|")), request.substr(0, request.find('|')));
        reply.erase(reply.begin(), reply.begin() + std::min<std::ptrdiff_t>(3, std::ptrdiff_t(reply.size())));
        return reply;
    }
    int asked = 0;
};

struct LocalServerTest : testing::Test, Visit {};

TEST_F(LocalServerTest, AFrameWorkedOutByHandIsAnsweredInFull) {
    const std::string request =
        "U01\037M "
        ")hj`@Bcrpvvdxf*TNTR]Sn\035pq1_`TwA[\\\0351\037Bpgvtok'mo\036ups.[v(^y+5I`chbdheiiYrr}tq|std017153460\004";
    EXPECT_EQ(frame("U01|ab|1.32|2|English|0||Anna Lee|2|Android|device|KeyKey|2026/03/21 10:00:00|"), request);
    const auto reply = read(send(systemPort(), request), "U01");
    ASSERT_GT(reply.size(), 110u);
    EXPECT_EQ(reply[0], "KeyKey");
    EXPECT_EQ(reply[1], "2026/03/21 11:00:00");
    EXPECT_EQ(reply[3], "");
    const auto field = [&](std::size_t number) { return reply[number + 4]; };
    EXPECT_EQ(field(1), "127.0.0.1");
    EXPECT_EQ(field(23), "Anna Lee");
    EXPECT_EQ(field(27), "5000");
    EXPECT_EQ(field(76), "Y");
    EXPECT_EQ(field(103), "~0~");
    const std::size_t afterItems = 105 + 2 * std::stoul(field(104));
    const int untilMidnight = std::stoi(field(afterItems));
    EXPECT_TRUE(untilMidnight > 0 && untilMidnight <= 86400) << untilMidnight;
    EXPECT_EQ(field(afterItems + 21), "2000");
    EXPECT_EQ(reply.size(), 4 + afterItems + 47);
    EXPECT_EQ(server.violations(), "");
}

TEST_F(LocalServerTest, EachViolationIsToldAndEndsTheConnection) {
    logIn();
    const int game = port(2), record = port(6);
    const std::string time = "2026/03/21 10:00:00|";
    std::string damaged = frame("U19|1.32|2|2|KeyA|" + time);
    damaged[8] ^= 1;
    const struct {
        int port;
        std::string request, violation;
    } cases[] = {
        {record, frame("X01|1.32|2|2|KeyB|" + time), "X01: code not served yet"},
        {game, frame("U19|1.32|2|2|KeyC|" + time), "U19: sent to the game port instead of the record port"},
        {record, frame("U19|1.32|2|KeyD|" + time), "U19: 5 fields instead of 6"},
        {record, frame("U19|1.31|2|2|KeyE|" + time), "U19: field 1 isn't a valid client version"},
        {record, frame("U19|1.32|02|2|KeyF|" + time), "U19: field 2 isn't a valid language"},
        {record, frame("U19|1.32|2|2|Key1|" + time), "U19: field 4 isn't a valid check key"},
        {record, frame("U19|1.32|2|2|KeyG|2026/02/30 10:00:00|"), "U19: field 5 isn't a valid request time"},
        {record, frame("U19|1.32|2|2|KeyH|2026/03/21 10:00:00"), "U19: the last field isn't ended"},
        {record, damaged, "U19: the payload can't be unscrambled"},
        {record, frame("U19|1.32|2|2|KeyL|" + time) + "\n", "?: more after the end of the request"},
        {record, std::string(70'000, 'x'), "?: a request without an end"},
        {game, frame("H01|1.32|2|2|" + account + "a1|0|4000|KeyI|" + time), "H01: field 7 isn't a valid filler"},
        {game, frame("U26|1.32|2|2|" + account + "999|KeyJ|" + time), "U26: field 7 isn't a valid transaction number"},
    };
    std::string expected;
    for (const auto& [port, request, violation] : cases) {
        EXPECT_EQ(send(port, request), "") << violation;
        expected += "violation: " + violation + "\n";
    }
    EXPECT_EQ(server.violations(), expected);
    EXPECT_NE(send(record, frame("U19|1.32|2|2|KeyK|" + time)), "");
}

TEST_F(LocalServerTest, TheSameRequestAgainIsBookedOnce) {
    logIn();
    const auto exchange = [&](const char* kindAndNumber, const char* key) {
        return read(send(port(2), frame("U24|1.32|2|2|" + account + kindAndNumber + key + "|2026/03/21 10:00:00|")),
                    "U24");
    };
    const std::vector<std::string> balances{"", "5100", "290", "0"};  // status, credits, coin, seconds to the advert
    for (const char* key : {"KeyA", "KeyB"}) {
        const auto reply = exchange("2|17|", key);
        ASSERT_EQ(reply.size(), 7u);
        EXPECT_EQ(std::vector(reply.begin() + 3, reply.end()), balances);
    }
    EXPECT_EQ(server.violations(), "");
    EXPECT_EQ(exchange("2|18|", "KeyC").at(4), "5200");
    EXPECT_EQ(exchange("3|18|", "KeyD").at(4), "5700");
    EXPECT_EQ(server.violations(), "violation: U24: the number of the request before, which was another one\n");
}

// A player whose account an earlier run of the server made must not be sent away: the game would offer to delete the
// data. The stable is the same again.
TEST_F(LocalServerTest, AnAccountOfAnEarlierRunGoesOn) {
    const auto stable = [](Visit& run) {
        run.logIn("234567891|secret1234|Old Hand|");
        EXPECT_EQ(run.login[19], "234567891");
        EXPECT_EQ(run.login[21], "secret1234");
        EXPECT_EQ(run.login[23], "Old Hand");
        const std::string request = "H01|1.32|2|2|" + run.account + "ab|0|4000|KeyA|2026/03/21 10:00:00|";
        auto page = read(run.send(run.port(2), frame(request)), "H01");
        EXPECT_EQ(page.size(), 3 + 4 + 10 * recordFields)
            << "addLumar() in localserver/answers/blocks.cpp sends other fields than src/state/roster_columns.inc lists";
        page.erase(page.begin(), page.begin() + 3);
        return page;
    };
    Visit later;
    EXPECT_EQ(stable(*this), stable(later));
}

TEST_F(LocalServerTest, PlayersAreKnownAgainAfterARestart) {
    const harness::TemporaryFolder folder;
    std::string id, password;
    {
        Visit first(folder.path() + "/accounts");
        first.logIn();
        id = first.login[19];
        password = first.login[21];
        read(first.send(first.port(2), frame("U24|1.32|2|2|" + first.account + "2|17|KeyA|2026/03/21 10:00:00|")), "U24");
    }
    Visit second(folder.path() + "/accounts");
    EXPECT_EQ(read(second.send(second.systemPort(), frame("U01|ab|1.32|2|English|" + id +
                                                          "|another||2|Android|device|KeyB|2026/03/21 10:00:00|")),
                   "U01").at(3),
              "P");
    second.logIn(id + "|" + password + "||");
    EXPECT_EQ(second.login[23], "Anna Lee");
    EXPECT_EQ(second.login[27], "5100");                // credits, of which she bought 100
    // Nobody else may read these: both hold secrets.
    using std::filesystem::perms;
    for (const std::string& file : {folder.path() + "/accounts", second.server.settings()})
        EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write) << file;
}

// On a full disk nothing is confirmed that a restart would lose; once there is room it is booked, and said, once.
TEST_F(LocalServerTest, WhatTheDiskCantHoldIsntDone) {
    const harness::TemporaryFolder folder;
    const std::string file = folder.path() + "/accounts", inTheWay = file + ".new";      // of every save
    const std::vector<std::string> failed{"C"}, bought{"", "5100", "290", "0"};
    std::string player = "0||Anna Lee|";
    for (const bool roomInTime : {false, true}) {
        Visit visit(file);
        visit.logIn(player);
        player = visit.login[19] + "|" + visit.login[21] + "||";
        EXPECT_EQ(visit.login[27] + " " + visit.login[28], "5000 300");
        const std::string purchase = "U24|1.32|2|2|" + visit.account + "2|17|", line = "MSG1|101||1|Anna|Good evening|";
        std::filesystem::create_directory(inTheWay);
        EXPECT_EQ(visit.ask(visit.port(14), line), failed);
        EXPECT_EQ(visit.ask(visit.port(2), purchase), failed);
        EXPECT_EQ(visit.ask(visit.port(2), purchase), failed);
        const std::string login = frame("U01|ab|1.32|2|English|" + player + "2|Android|device|KeyB|2026/03/21 10:00:00|");
        EXPECT_EQ(read(visit.send(visit.systemPort(), login), "U01").at(4), "9");
        std::filesystem::remove(inTheWay);
        if (roomInTime) {
            EXPECT_EQ(visit.ask(visit.port(2), purchase), bought);
            EXPECT_EQ(std::ranges::count(visit.ask(visit.port(14), line), "Good evening"), 1);
        }
    }
    Visit last(file);
    last.logIn(player);
    EXPECT_EQ(last.login[27] + " " + last.login[28], "5100 290");
}

// What can't be whole isn't overwritten; its twin serves, and without one it holds nobody up.
TEST_F(LocalServerTest, ADamagedAccountsFileIsPutAside) {
    const harness::TemporaryFolder folder;
    const std::string file = folder.path() + "/accounts";
    std::string player;
    {
        Visit first(file);
        first.logIn();
        player = first.login[19] + "|" + first.login[21] + "||";
    }
    std::ifstream in(file);
    const std::string whole{std::istreambuf_iterator<char>(in), {}}, rows = whole.substr(whole.find('\n') + 1);
    std::string extreme = rows;                         // as an earlier server wrote them, without a checksum
    const std::size_t post = extreme.rfind("\npost\t"), number = extreme.find('\t', post + 6) + 1;
    extreme.replace(number, extreme.find('\t', number) - number, "-9000000000000000000");
    int aside = 0;
    for (const std::string& damaged : {whole.substr(0, whole.size() / 2), "x" + whole, extreme, std::string()}) {
        SCOPED_TRACE(aside);
        ++aside;
        for (const bool twinToo : {false, true}) {
            std::ofstream(file) << damaged;
            if (twinToo) std::ofstream(file + ".twin") << damaged;
            Visit later(file);
            later.logIn(player);
            EXPECT_EQ(later.login[23] == "Anna Lee", !twinToo);
            EXPECT_NE(later.server.violations().find("put aside"), std::string::npos);
        }
        for (const std::string& copy : {file + ".damaged" + std::to_string(2 * aside), file + ".twin.damaged" + std::to_string(aside)}) {
            std::ifstream kept(copy);
            EXPECT_EQ(std::string(std::istreambuf_iterator<char>(kept), {}), damaged);
        }
        std::ofstream(file) << whole;
        Visit(file).logIn(player);
    }
    std::ofstream(file) << rows;                        // one of an earlier server is taken
    Visit last(file);
    last.logIn(player);
    EXPECT_EQ(last.login[23], "Anna Lee");
}

// The answer to a new player's first login was lost: the same device gets the account that stands by then.
TEST_F(LocalServerTest, ANewPlayersLostAnswerLosesNoName) {
    const auto status = [&](const std::string& deviceAndKey) {
        const auto reply = read(send(systemPort(), frame("U01|ab|1.32|2|English|0||Anna Lee|2|Android|" +
                                                         deviceAndKey + "|2026/03/21 10:00:00|")),
                                "U01");
        return reply.size() > 4 ? reply[3] + reply[4] + (reply[3].empty() ? reply[23] : "") : "none";
    };
    const std::string account = status("phone1|KeyA");
    EXPECT_EQ(status("phone2|KeyB"), "E3");
    EXPECT_EQ(status("phone1|KeyC"), account);
    logIn("0||Bert Lee|");                                   // any request but a login takes the name for good
    send(port(2), frame("U22|1.32|2|2|" + login[19] + "|KeyA|2026/03/21 10:00:00|"));
    EXPECT_EQ(read(send(systemPort(), frame("U01|ab|1.32|2|English|0||Bert Lee|2|Android|device|KeyB|"
                                            "2026/03/21 10:00:00|")),
                   "U01").at(3),
              "E");
}

// The fields of the first Lumars, but for the seconds until a new board.
std::vector<std::string> stableOf(Visit& visit) {
    auto page = visit.ask(visit.port(2), "H01|1.32|2|2|" + visit.account + "ab|0|4000|");
    for (std::size_t i = 4 + 10; i < page.size(); i += recordFields) page[i].clear();
    return page;
}

TEST_F(LocalServerTest, WhatAPlayerHasDoneOutlastsARestart) {
    const harness::TemporaryFolder folder;
    std::vector<std::string> stable, card;
    std::string player, race;
    {
        Visit first(folder.path() + "/accounts");
        first.logIn();
        player = first.login[19] + "|" + first.login[21] + "||";
        const auto page = stableOf(first);
        const std::string lumar = page.at(4), story = page.at(4 + 102);
        const std::string head = "1.32|2|2|" + first.account;
        EXPECT_EQ(first.ask(first.port(11), "H02|" + head + "1|" + lumar + "|1|4|").at(1), "4996");
        EXPECT_EQ(first.ask(first.port(8), "H08|ab|" + head + "2|" + lumar + "|Nova|").at(0), "");
        EXPECT_EQ(first.ask(first.port(9), "W02|ab|" + head.substr(0, head.find(first.login[22])) + story[0] + "|" +
                                               story[0] + "|" + std::to_string(std::stoi(story.substr(1, 2))) + "|1|" +
                                               lumar + "|" + first.login[22] + "|3|").at(0), "");
        EXPECT_EQ(first.ask(first.port(8), "H17|" + head + "5|" + lumar + "|11|1233|1010|11|11|2122|23|11|0|0|0|0|1014|||").at(1), "299");
        EXPECT_EQ(first.ask(first.port(12), "B11|1.32|ab|ab|2|2|" + first.account + "6|").at(2), "110");
        EXPECT_EQ(first.ask(first.port(2), "B19|" + head + "32|7|").at(2), "80");
        // Any race that one of her sisters may enter, at least two races ahead.
        const auto next = first.ask(first.port(6), "R10|1.32|2|2|" + first.login[22] + "|");
        const long latest = std::stol(next.at(3)) * 70 + std::stol(next.at(4)) - 1;
        for (long each = latest - 27; each <= latest && race.empty(); ++each) {
            const std::string wanted = std::to_string(each / 70) + "|" + std::to_string(each % 70 + 1) + "|";
            for (std::size_t i = 4 + recordFields; i + recordFields <= page.size() && race.empty(); i += recordFields) {
                const auto reply = first.ask(first.port(9), "R01|" + head + "4|" + page[i] + "|" + wanted);
                if (reply.at(0).empty()) race = wanted;
            }
        }
        ASSERT_NE(race, "");
        stable = stableOf(first);
    }
    Visit second(folder.path() + "/accounts");
    second.logIn(player);
    EXPECT_EQ(stableOf(second), stable);
    EXPECT_EQ(second.ask(second.port(12), "B11|1.32|ab|ab|2|2|" + second.account + "6|").at(2), "120");
    EXPECT_EQ(second.ask(second.port(2), "B19|1.32|2|2|" + second.account + "32|7|").at(2), "40");
    EXPECT_EQ(second.server.violations(), "");
}

// Races follow from their place in the timetable alone: also those from before the server's start.
TEST_F(LocalServerTest, OldRacesAreTheSameAgainForTwoDays) {
    const auto card = [](Visit& visit, int blocksBack) {
        visit.logIn("234567891|secret1234|Old Hand|");
        const auto next = visit.ask(visit.port(6), "R10|1.32|2|2|" + visit.login[22] + "|");
        const std::string block = std::to_string(std::stol(next.at(3)) - 2 - blocksBack);
        auto reply = visit.ask(visit.port(9), "R02|1.32|2|2|234567891|ab|secret1234|" + block + "|7|0|101|" +
                                                  visit.login[22] + "|1|0|0|4000|");
        if (reply.size() > 12) reply[10] = reply[11] = "";            // action points
        return reply;
    };
    Visit later;
    const auto once = card(*this, 3);
    ASSERT_GT(once.size(), 26 + 7 * 72u);
    EXPECT_EQ(once[6].size(), 200u);                                  // the seed
    EXPECT_EQ(card(later, 3), once);
    EXPECT_EQ(card(later, 13), (std::vector<std::string>{"E", "4"}));
}

// Usually nobody asks for them, however long the server runs.
TEST_F(LocalServerTest, OnlyTheLatestRequestsAreRemembered) {
    logIn();
    for (int second = 100; second < 600; ++second) ask(port(14), "MSG2|101|20260321100000" + std::to_string(second) + "|");
    const std::string requests = server.command("requests");
    EXPECT_TRUE(requests.starts_with("MSG2 101 20260321100000")) << requests.substr(0, 100);
    EXPECT_TRUE(requests.ends_with("\nMSG2 101 20260321100000599\n"));
    EXPECT_LT(std::ranges::count(requests, '\n'), 400);
    EXPECT_EQ(server.command("requests"), "");
}

TEST_F(LocalServerTest, ASecondServerOnTheSamePortsSaysSoAndEnds) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "localserver";
    std::FILE* second =
        ::popen(("'" + program.string() + "' --settings '" + server.settings() + "' 2>&1 </dev/null").c_str(), "r");
    ASSERT_TRUE(second);
    char line[200] = "";
    EXPECT_TRUE(std::fgets(line, sizeof line, second));
    const std::string port = std::to_string(systemPort());
    EXPECT_EQ(line, "localserver: port " + port + " is taken, probably by another local server\n");
    EXPECT_EQ(WEXITSTATUS(::pclose(second)), 1);
}

}  // namespace
