// The local server, spoken to over sockets in this file's own few lines of protocol: a mistake that client and server
// shared would show here.
#include "harness/local_server.h"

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
    EXPECT_EQ(field(103), "~12~");
    const std::size_t afterItems = 105 + 2 * std::stoul(field(104));
    EXPECT_EQ(field(afterItems), "86400");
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
        EXPECT_EQ(page.size(), 3 + 4 + 10 * 108u);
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
    second.logIn(id + "|" + password + "||");
    EXPECT_EQ(second.login[23], "Anna Lee");
    EXPECT_EQ(second.login[27], "5100");                // credits, of which she bought 100
    // Passwords aren't kept: the first login after the restart set this one again.
    EXPECT_EQ(read(second.send(second.systemPort(), frame("U01|ab|1.32|2|English|" + id +
                                                          "|another||2|Android|device|KeyB|2026/03/21 10:00:00|")),
                   "U01").at(3),
              "P");
}

TEST_F(LocalServerTest, ASecondServerOnTheSamePortsSaysSoAndEnds) {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "localserver";
    std::FILE* second =
        ::popen((program.string() + " --settings " + server.settings() + " 2>&1 </dev/null").c_str(), "r");
    ASSERT_TRUE(second);
    char line[200] = "";
    EXPECT_TRUE(std::fgets(line, sizeof line, second));
    const std::string port = std::to_string(systemPort());
    EXPECT_EQ(line, "localserver: port " + port + " is taken, probably by another local server\n");
    EXPECT_EQ(WEXITSTATUS(::pclose(second)), 1);
}

}  // namespace
