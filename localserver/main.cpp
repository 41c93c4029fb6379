// A small game server for this machine: play and tests run against it. It listens on the loopback address only.
//
//   localserver --settings FILE [--keys FILE] [--accounts FILE] [--free-ports --write-settings FILE] [--with-parent]
//               [--tutorial] [--clock SECONDS] [--seed NUMBER] [--misbehave "..."]...
//
// With --tutorial new players begin with the tutorial. With --keys it takes the scrambling keys from there, wherever the
// settings say they are. With --accounts it knows its players again after a restart. With --free-ports it takes ports that
// nobody uses and writes a settings file that leads to them. With --with-parent it ends with its standard input. With
// --clock its clock is so far ahead of the machine's. With --seed its chances repeat.
//
// While it runs, each line on its standard input is a command, answered with "ok" or "what?":
//   clock SECONDS              sets its clock ahead of that
//   a misbehaviour             as misbehaviour.h tells them; "behave" ends them all
//   ledger                     lists the last bookings and what the accounts hold
//   requests                   lists the latest since the last call: code, numbers, "#" transaction number
//   race REGION BLOCK NUMBER   lists its runners from the winner on
//   tutorial                   new players begin with the tutorial from now on
//   lumars N                   with how many Lumars new accounts begin
//   recruits RARITY...         who comes next: N, R, SR, SSR
//   rows N                     how long each ranking is; -1: as it is
//   entrants N                 how many owners enter each medals race; -1: as they like
//   stories N                  every Lumar has won N races of her story's chapter and passed the others with a ninth place
//   wins N                     every player has won the last N races
//   bets N                     every player has an open bet on each of the last N races
//   abilities N                all Lumars of players have such abilities; with 5000 they beat anybody
//   letters N, gifts N         brings so many to every player
//   lines N                    brings so many to each chat room
//   syndicate POSITION MEMBERS puts the player seen last into a syndicate of so many: 9 as its leader, 8, 1, 0
#include "answers.h"
#include "misbehaviour.h"
#include "settings.h"
#include "world/chance.h"
#include "world/rankings.h"

#include <algorithm>
#include <arpa/inet.h>
#include <cctype>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <list>
#include <optional>
#include <netinet/tcp.h>
#include <poll.h>
#include <sstream>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>
#include <vector>

namespace {

using namespace server;
using Clock = std::chrono::steady_clock;

constexpr std::size_t largestRequest = 1 << 16, mostConnections = 500;
constexpr std::chrono::milliseconds turn{30}; // after which a long answer lets others have theirs

struct Listener {
    int handle;
    Port port;
};

// A sound request, and how its answer is to go wrong.
struct Asked {
    const Transaction* transaction = nullptr;
    Request request;
    std::vector<Misbehaviour> wrong;

    const Misbehaviour* told(std::string_view kind) const {
        const auto found = std::ranges::find(wrong, kind, &Misbehaviour::kind);
        return found == wrong.end() ? nullptr : &*found;
    }
};

struct Connection {
    int handle;
    Port port;
    std::string in, out;
    std::optional<Asked> asked;              // its answer takes long and isn't finished
    std::size_t sent = 0;
    bool inPieces = false;                   // three bytes at a time
    Clock::time_point from{};                // not before
    bool closed = false;
};

// Local time, as the client's dates are.
std::time_t localNow() {
    const std::time_t now = std::time(nullptr);
    std::tm fields{};
    localtime_r(&now, &fields);
    return timegm(&fields);
}

std::string withField(const std::string& data, std::size_t number, const std::string& value) {
    std::vector<std::string> fields;
    split(data, fields);
    if (number < fields.size()) fields[number] = value;
    Record changed;
    for (const std::string& field : fields) changed.add(field);
    return changed.data();
}

class Server {
public:
    Addresses addresses;
    Misbehaviours misbehaviours;
    World world;
    std::time_t startAhead = 0;              // seconds, for good

    // Port 0 takes a free one. The port, or 0 when it is taken.
    int listenOn(int number, Port port) {
        const int handle = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
        const int on = 1;
        ::setsockopt(handle, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(std::uint16_t(number));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (::bind(handle, reinterpret_cast<sockaddr*>(&address), size) != 0 || ::listen(handle, 64) != 0) {
            ::close(handle);
            return 0;
        }
        ::getsockname(handle, reinterpret_cast<sockaddr*>(&address), &size);
        listeners.push_back({handle, port});
        if (port != Port::System) addresses.port[int(port)] = ntohs(address.sin_port);
        return ntohs(address.sin_port);
    }

    void run(bool withParent) {
        bool input = true;
        while (true) {
            // The oldest make room for the new.
            for (; connections.size() > mostConnections; connections.pop_front()) ::close(connections.front().handle);
            std::vector<pollfd> waits;
            waits.push_back({input ? STDIN_FILENO : -1, POLLIN, 0});
            for (const Listener& listener : listeners) waits.push_back({listener.handle, POLLIN, 0});
            const auto unfinished =
                std::ranges::find_if(connections, [](const Connection& each) { return each.asked.has_value(); });
            int timeout = unfinished == connections.end() ? -1 : 0;
            for (const Connection& connection : connections) {
                const bool waiting = connection.sent < connection.out.size();
                const auto left = std::chrono::ceil<std::chrono::milliseconds>(connection.from - Clock::now()).count();
                if (waiting && left > 0) timeout = int(timeout < 0 ? left : std::min<long long>(timeout, left));
                waits.push_back({connection.handle, short(POLLIN | (waiting && left <= 0 ? POLLOUT : 0)), 0});
            }
            const int ready = ::poll(waits.data(), waits.size(), timeout);
            if (ready < 0) continue;
            if (unfinished != connections.end() && (ready == 0 || Clock::now() > othersTurn))
                serve(*unfinished, *std::exchange(unfinished->asked, std::nullopt));
            if (waits[0].revents && !takeCommands()) {
                if (withParent) return;
                input = false;
            }
            for (std::size_t i = 0; i < listeners.size(); ++i) {
                if (waits[i + 1].revents) accept(listeners[i]);
            }
            std::size_t at = listeners.size() + 1;
            for (auto connection = connections.begin(); connection != connections.end();) {
                // Those accepted just now weren't waited for.
                const short events = at < waits.size() ? waits[at++].revents : short(0);
                if (events & (POLLIN | POLLHUP | POLLERR)) read(*connection);
                if (events & POLLOUT) write(*connection);
                if (connection->closed) {
                    ::close(connection->handle);
                    connection = connections.erase(connection);
                } else {
                    ++connection;
                }
            }
        }
    }

private:
    std::vector<Listener> listeners;
    std::list<Connection> connections;
    std::time_t ahead = 0;                   // seconds, by command
    std::string commands, lastKey, requests;
    Clock::time_point othersTurn{};          // its end: an answer that takes long goes on then, or when nobody else asks

    // There was no world before its first block.
    std::time_t now() const { return std::max(localNow() + startAhead + ahead, firstBlock); }

    bool takeCommands() {
        char buffer[1024];
        const ssize_t size = ::read(STDIN_FILENO, buffer, sizeof buffer);
        if (size <= 0) return size < 0 && (errno == EAGAIN || errno == EINTR);
        commands.append(buffer, std::size_t(size));
        for (std::size_t end; (end = commands.find('\n')) != commands.npos; commands.erase(0, end + 1)) {
            std::cout << (command(commands.substr(0, end)) ? "ok" : "what?") << std::endl;
        }
        return true;
    }

    bool command(const std::string& line) {
        if (line == "behave") misbehaviours.clear();
        else if (line == "ledger") world.printLedger();
        else if (line == "tutorial") world.tutorial = true;
        else if (line == "requests") std::cout << std::exchange(requests, {});
        else if (line.starts_with("clock ")) return std::sscanf(line.c_str(), "clock %ld", &ahead) == 1;
        else if (line.starts_with("rows ")) return std::sscanf(line.c_str(), "rows %d", &world.recordRows) == 1;
        else if (line.starts_with("entrants "))
            return std::sscanf(line.c_str(), "entrants %d", &world.medalsOwners) == 1;
        else if (line.starts_with("lumars ")) return std::sscanf(line.c_str(), "lumars %d", &world.newStable) == 1;
        else if (line.starts_with("race ")) return printRace(line);
        else if (line.starts_with("stories ")) return world.passStories(std::atoi(line.c_str() + 8));
        else if (line.starts_with("wins ")) winRaces(world, std::atoi(line.c_str() + 5), now());
        else if (line.starts_with("bets ")) placeBets(std::atoi(line.c_str() + 5));
        else if (line.starts_with("abilities ")) setAbilities(std::atoi(line.c_str() + 10));
        else if (line.starts_with("recruits ")) return setRecruits(line.substr(9));
        else if (line.starts_with("letters ")) bringLetters(world, std::atoi(line.c_str() + 8), now());
        else if (line.starts_with("gifts ")) bringGifts(world, std::atoi(line.c_str() + 6), now());
        else if (line.starts_with("lines ")) world.chat.bring(world, std::atoi(line.c_str() + 6), now());
        else if (line.starts_with("syndicate ")) return arrangeSyndicate(line);
        else return misbehaviours.add(line);
        return true;
    }

    bool printRace(const std::string& line) const {
        int region = 0, number = 0;
        long long block = 0;
        if (std::sscanf(line.c_str(), "race %d %lld %d", &region, &block, &number) != 3) return false;
        Card card = cardOf(world.all(), region, raceOf(block, number));
        std::ranges::sort(card.runners, {}, &Runner::place);
        for (const Runner& runner : card.runners) std::cout << runner.lumar.name << '\n';
        return true;
    }

    bool arrangeSyndicate(const std::string& line) {
        int position = 0, members = 0;
        if (std::sscanf(line.c_str(), "syndicate %d %d", &position, &members) != 2) return false;
        const auto seen = [](const auto& each) { return each.second.lastSeen; };
        Account& player = std::ranges::max_element(world.everybody(), {}, seen)->second;
        world.syndicates.arrange(player, position, members, now());
        return true;
    }

    void placeBets(int races) {
        for (auto& [id, account] : world.everybody()) {
            for (int back = 1; back <= races; ++back) account.bets.insert(int(upcoming(now())) - back);
        }
    }

    void setAbilities(int value) {
        for (auto& [id, account] : world.everybody()) {
            for (Lumar& lumar : account.stable) lumar.ability.fill(value);
        }
    }

    bool setRecruits(const std::string& names) {
        world.nextRecruits.clear();
        std::istringstream in(names);
        for (std::string name; in >> name;) {
            const std::optional<Rarity> rarity = rarityOf(name);
            if (!rarity) return false;
            world.nextRecruits.push_back(*rarity);
        }
        return true;
    }

    void accept(const Listener& listener) {
        const int handle = ::accept4(listener.handle, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
        if (handle >= 0) connections.push_back({.handle = handle, .port = listener.port, .in = {}, .out = {}, .asked = {}});
    }

    static void violation(std::string_view code, std::string_view reason) {
        std::cerr << "violation: " << code << ": " << reason << std::endl;
    }

    void read(Connection& connection) {
        char buffer[4096];
        const ssize_t size = ::recv(connection.handle, buffer, sizeof buffer, 0);
        if (size < 0 && (errno == EAGAIN || errno == EINTR)) return;
        if (size > 0) connection.in.append(buffer, std::size_t(size));
        const auto end = connection.in.find(frameEnd);
        if (end == std::string::npos) {
            connection.closed = size <= 0 || connection.in.size() > largestRequest;
            if (connection.closed && !connection.in.empty()) violation("?", "a request without an end");
        } else if (end + 1 < connection.in.size()) {
            violation("?", "more after the end of the request");
            connection.closed = true;
        } else if (size <= 0) {
            connection.closed = true;                // the client waits no longer
        } else if (Asked asked; check(connection, asked.transaction, asked.request)) {
            requests += asked.request.summary() + '\n';
            while (requests.size() > 10'000) requests.erase(0, requests.find('\n') + 1);   // mostly nobody asks for them
            asked.wrong = misbehaviours.take(asked.request.code);
            serve(connection, std::move(asked));
        } else {
            connection.closed = true;
        }
    }

    void write(Connection& connection) {
        const std::size_t left = connection.out.size() - connection.sent;
        const ssize_t size = ::send(connection.handle, connection.out.data() + connection.sent,
                                    connection.inPieces ? std::min<std::size_t>(left, 3) : left, MSG_NOSIGNAL);
        if (size <= 0) {
            connection.closed = errno != EAGAIN && errno != EINTR;
            return;
        }
        connection.sent += std::size_t(size);
        if (connection.inPieces) ::usleep(100);     // the client reads each piece by itself
        connection.closed = connection.sent == connection.out.size();
    }

    // The request of a frame; false, with the violation told, when it isn't as it must be.
    bool check(const Connection& connection, const Transaction*& transaction, Request& request) {
        const std::string_view frame(connection.in.data(), connection.in.size() - 1);
        const auto separator = frame.find(fieldEnd);
        const std::string code(frame.substr(0, separator));
        const bool isCode = !code.empty() && code.size() <= 5 &&
                            std::ranges::all_of(code, [](unsigned char c) { return std::isalnum(c); });
        const auto refuse = [&](std::string_view reason) {
            violation(isCode ? code : "?", reason);
            return false;
        };
        if (separator == frame.npos) return refuse("no code before the payload");
        transaction = findTransaction(code);
        if (!transaction) return refuse("code not served yet");
        if (transaction->port != connection.port) {
            return refuse("sent to the " + std::string(nameOf(connection.port)) + " port instead of the " +
                          std::string(nameOf(transaction->port)) + " port");
        }
        std::string payload;
        std::vector<std::string> fields;
        if (!unscramble(frame.substr(separator + 1), payload)) return refuse("the payload can't be unscrambled");
        if (!split(payload, fields)) return refuse("the last field isn't ended");
        request.code = code;
        if (const std::string reason = request.read(fields, transaction->fields); !reason.empty()) {
            return refuse(reason);
        }
        if (request.key == lastKey) return refuse("the check key of the request before");
        lastKey = request.key;
        return true;
    }

    void serve(Connection& connection, Asked asked) {
        const auto& request = asked.request;
        const auto told = [&](std::string_view kind) { return asked.told(kind); };
        if (told("silent")) return;
        if (told("close")) {
            connection.closed = true;
            return;
        }

        const std::time_t time = now();
        Context context{world, addresses, time, told("numbered") != nullptr,
                        [until = Clock::now() + turn] { return Clock::now() <= until; }};
        Record reply;
        if (const Misbehaviour* refusal = told("refuse")) {
            reply.add("E", refusal->value).zeros(3);
        } else if (const Misbehaviour* status = told("status")) {
            reply.add(status->value, 5, 30);
        } else {
            std::string reason;
            reply = answer(context, *asked.transaction, request, reason);
            if (context.unfinished) {
                othersTurn = Clock::now() + turn;
                connection.asked = std::move(asked);
                return;
            }
            if (!reason.empty()) violation(request.code, reason);
            // What the disk can't hold isn't done: the game asks again, and who is on the way into it is told why.
            const bool onTheWay = asked.transaction->port == Port::System;
            if (!world.save()) reply = onTheWay ? server::refusal(nothingKept) : Record().add("C");
        }
        if (told("drop")) {
            connection.closed = true;
            return;
        }

        std::string data = told("billion") ? reply.withCounts(1'000'000'000) : reply.data();
        if (told("empty")) std::erase_if(data, [](char c) { return c != fieldEnd; });
        for (const Misbehaviour& each : asked.wrong) {
            if (each.kind == "field") data = withField(data, each.field + 1, each.value);
        }
        if (told("long")) data.insert(0, 15'000'000, '0');
        if (told("cut")) data.resize(data.size() / 2);
        Record head;
        head.add(told("wrong-key") ? "SomebodyElse" : std::string_view(request.key));
        head.add(dateText(dateOf(request.time) + (told("old-deadline") ? -60 : 3600)), dateText(time));
        std::string body = told("plain") ? "N " + data : scramble(head.data() + data);
        if (told("damaged")) body[body.size() / 2] ^= 1;
        connection.out = std::string(told("wrong-code") ? "X99" : request.code) + fieldEnd + body + frameEnd;
        connection.from = Clock::now();
        if (const Misbehaviour* delay = told("delay")) {
            connection.from += std::chrono::milliseconds(std::atoi(delay->value.c_str()));
        }
        if (told("pieces")) {
            connection.inPieces = true;
            const int on = 1;                        // or the system joins them again
            ::setsockopt(connection.handle, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        }
    }
};

int usage() {
    std::cerr << "usage: localserver --settings FILE [--keys FILE] [--accounts FILE] [--free-ports --write-settings FILE] "
                 "[--with-parent] [--tutorial] [--clock SECONDS] [--seed NUMBER] [--misbehave \"...\"]\n";
    return 2;
}

}  // namespace

int main(int count, char** arguments) {
    std::string settingsFile, keysFile, accountsFile, writeTo;
    bool freePorts = false, withParent = false;
    Server server;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        const bool hasValue = i + 1 < count;
        if (option == "--free-ports") freePorts = true;
        else if (option == "--with-parent") withParent = true;
        else if (option == "--tutorial") server.world.tutorial = true;
        else if (option == "--settings" && hasValue) settingsFile = arguments[++i];
        else if (option == "--keys" && hasValue) keysFile = arguments[++i];
        else if (option == "--accounts" && hasValue) accountsFile = arguments[++i];
        else if (option == "--write-settings" && hasValue) writeTo = arguments[++i];
        else if (option == "--clock" && hasValue) server.startAhead = std::atol(arguments[++i]);
        else if (option == "--seed" && hasValue) seedChance(std::uint32_t(std::strtoul(arguments[++i], nullptr, 10)));
        else if (option == "--misbehave" && hasValue && server.misbehaviours.add(arguments[i + 1])) ++i;
        else return usage();
    }
    if (settingsFile.empty() || freePorts == writeTo.empty()) return usage();

    Settings settings;
    if (!settings.read(settingsFile)) {
        std::cerr << "localserver: no settings in " << settingsFile << '\n';
        return 1;
    }
    if (!keysFile.empty()) settings.values["keys_file"] = std::filesystem::absolute(keysFile).string();
    if (!loadKeys(settings.get("keys_file"))) {
        std::cerr << "localserver: no 50 keys of 66 characters in " << settings.get("keys_file") << '\n';
        return 1;
    }
    if (!accountsFile.empty() && !server.world.keepIn(accountsFile)) return 1;
    const auto listen = [&](int number, Port port) {
        const int taken = server.listenOn(number, port);
        if (taken == 0) {
            std::cerr << "localserver: port " << number << " is taken, probably by another local server\n";
            std::exit(1);
        }
        return taken;
    };
    const std::string range = freePorts ? "0" : settings.get("system_ports", "2000-2009");
    // "2000" alone has no "-": it is the last port, too.
    const int first = std::atoi(range.c_str()), last = std::atoi(range.substr(range.find('-') + 1).c_str());
    const int families = std::atoi(settings.get("local_ports", "2010").c_str());
    int system = 0;
    for (int number = first; number <= last; ++number) system = listen(number, Port::System);
    for (int port = int(Port::Game); port < ports; ++port) listen(freePorts ? 0 : families + port - 1, Port(port));
    if (freePorts) {
        settings.values["system_host"] = "127.0.0.1";
        settings.values["system_ports"] = std::to_string(system) + "-" + std::to_string(system);
        if (!settings.write(writeTo)) {
            std::cerr << "localserver: can't write " << writeTo << '\n';
            return 1;
        }
    }
    for (const int stop : {SIGTERM, SIGINT}) std::signal(stop, [](int) { ::_exit(0); });   // all is saved
    std::cout << "ready" << std::endl;
    server.run(withParent);
}
