// Requests on worker threads. A thread knows only the connection that it was made for, so one that outlives its request
// can't touch a later one.
#include "net/transport.h"

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/socket.h"
#include "state/records.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <memory>
#include <system_error>
#include <thread>

namespace NetF {
namespace {

enum Status { Ended, Connecting, Connected, Sending, Receiving };
enum Error { None, NoConnection, NotSent, NoReply };

constexpr std::size_t longestReply = 1 << 20;
constexpr int patience = 250;            // ms of one wait for the reply's next bytes
constexpr int connectLimit = 60'000;     // ms, in case that the game stands still; else step() ends it sooner

double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// What of these seconds counts as waiting. When the whole device has stood still, the answer may lie there already.
double counted(double seconds) {
    constexpr double slowFrame = 2;
    return std::min(seconds, slowFrame);
}

struct Connection {
    std::string host, frame;
    int port = 0;
    engine::Socket socket;
    std::atomic<int> status{Connecting}, error{None};
    std::atomic<bool> lookedAfter{false};        // by the main thread, since this one last asked
    std::string reply;                           // the thread's until the status is Ended

    void end(int why) {
        error = why;
        status = Ended;
    }
};

std::atomic<int> threads{0};
std::shared_ptr<Connection> current;
double waited = 0, lastTime = 0;         // seconds of the current phase, and when they were last counted

int receive(Connection& connection) {
    std::array<char, 1024> buffer;
    // While frames run they decide when it is enough; without them, as in the background, the thread gives up itself.
    double alone = 0, last = now();
    while (connection.status == Receiving && alone <= gNetTimeout) {
        const int count = connection.socket.read(buffer, patience);
        const double time = now();
        alone = connection.lookedAfter.exchange(false) ? 0 : alone + counted(time - last);
        last = time;
        if (count == -2) continue;
        if (count < 0 || connection.reply.size() > longestReply) break;
        if (count == 0) {
            // Closed early. As with a server that stays silent, the time-out ends it.
            std::this_thread::sleep_for(std::chrono::milliseconds(patience));
            continue;
        }
        bool complete = false;
        for (char& byte : std::span(buffer).first(std::size_t(count))) {
            if (byte & 0x80) byte = '?';         // replies are 7-bit
            complete |= byte == PubF::gInd[0];
        }
        connection.reply.append(buffer.data(), std::size_t(count));
        if (complete) return None;
    }
    if (connection.status == Receiving) engine::log("Receive Data Error!");
    return NoReply;
}

void run(Connection& connection) try {
    engine::log("NetConnect 4=", connection.host + "/" + std::to_string(connection.port));
    if (!connection.socket.connect(connection.host, connection.port, connectLimit)) {
        engine::log("Connection Error=", connection.host);
        return connection.end(NoConnection);
    }
    int expected = Connecting;
    if (!connection.status.compare_exchange_strong(expected, Connected)) return;
    connection.status.wait(Connected);           // the main thread's step begins the next phase
    if (connection.status != Sending) return;
    if (!connection.socket.write(connection.frame)) {
        engine::log("Receive Data Error!");
        return connection.end(NoReply);
    }
    expected = Sending;
    if (connection.status.compare_exchange_strong(expected, Receiving)) connection.end(receive(connection));
} catch (const std::exception&) {            // no thread for the name's look-up, or no memory for the reply
    connection.end(NoReply);
}

void finish(int error) {
    if (current) {
        current->status = Ended;
        current->status.notify_one();
        current->socket.close();
        current.reset();
    }
    gNetStatus = Ended;
    gNetError = error;
}

}  // namespace

void NetConnect(const std::string& host, int port, std::string_view frame) {
    finish(None);
    gNetReceiveStr.clear();
    if (threads >= gMaxThread) {
        engine::log("Error - No valid thread");
        return finish(NoConnection);
    }
    current = std::make_shared<Connection>();
    current->host = host;
    current->port = port;
    current->frame = frame;
    gNetStatus = Connecting;
    waited = 0;
    lastTime = engine::clock::realTime();
    ++threads;
    try {
        // Detached: a name that takes long to resolve must not hold up the end of the game.
        std::thread([connection = current] {
            run(*connection);
            connection->socket.close();
            --threads;
        }).detach();
    } catch (const std::system_error&) {     // the device has no thread left
        --threads;
        finish(NoConnection);
    }
}

void NetClose() { finish(gNetError); }

void step() {
    if (!current) return;
    current->lookedAfter = true;
    // Real time, since the game's own leaves out most of a slow frame; none while that stands still.
    const double time = engine::clock::realTime();
    if (engine::clock::timeScale() > 0) waited += counted(time - lastTime);
    lastTime = time;

    gNetStatus = current->status;
    if (gNetStatus == Ended) {
        if (current->error == None) gNetReceiveStr = std::move(current->reply);
        return finish(current->error);
    }
    if (waited > (gNetStatus <= Connected ? gNetConnectTimeout : gNetTimeout)) {
        engine::log(gNetStatus == Connecting  ? "Connecting Time out"
                    : gNetStatus == Connected ? "Send Data Time out"
                                              : "Send Receive data time out");
        return finish(gNetStatus == Connecting ? NoConnection : gNetStatus == Connected ? NotSent : NoReply);
    }
    if (gNetStatus == Connected) {
        waited = 0;
        gNetStatus = Sending;
        current->status = Sending;
        current->status.notify_one();
    }
}

}  // namespace NetF
