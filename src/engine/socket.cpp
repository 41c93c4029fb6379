// A TCP client connection on POSIX sockets.
#include "engine/socket.h"

#include <algorithm>
#include <chrono>
#include <cerrno>
#include <fcntl.h>
#include <future>
#include <memory>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace engine {
namespace {

std::atomic<int> open{0};
constexpr int slice = 50;  // ms between looks at `closed`: a close from another thread ends a blocked call within it

using Clock = std::chrono::steady_clock;

struct Addresses {
    addrinfo* list = nullptr;
    ~Addresses() {
        if (list) freeaddrinfo(list);
    }
};
using Found = std::unique_ptr<Addresses>;

// The system's name lookup can take half a minute and can't be ended. So it runs on its own, and is left behind when
// the time is up or the socket closes.
Found lookUp(const std::string& host, int port, const std::atomic<bool>& closed, int& left) {
    std::promise<Found> promise;
    std::future<Found> found = promise.get_future();
    std::thread([host, port, promise = std::move(promise)]() mutable {
        auto addresses = std::make_unique<Addresses>();
        addrinfo hints{};
        hints.ai_socktype = SOCK_STREAM;
        if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &addresses->list) != 0) addresses->list = nullptr;
        promise.set_value(std::move(addresses));
    }).detach();
    for (; !closed && left > 0; left -= slice) {
        if (found.wait_for(std::chrono::milliseconds(slice)) == std::future_status::ready) return found.get();
    }
    return std::make_unique<Addresses>();
}

}  // namespace

Socket::Socket() { ++open; }

bool Socket::connect(const std::string& host, int port, int timeoutMs) {
    if (port < 1 || port > 65535 || handle.load() >= 0) return false;
    int left = timeoutMs;                    // counted by waits, so that a standstill of the device doesn't use it up
    const Found addresses = lookUp(host, port, closed, left);
    bool connected = false;
    for (const addrinfo* at = addresses->list; at && !connected && !closed; at = at->ai_next) {
        const int fd = ::socket(at->ai_family, at->ai_socktype | SOCK_CLOEXEC | SOCK_NONBLOCK, at->ai_protocol);
        if (fd < 0) continue;
        int error = ::connect(fd, at->ai_addr, at->ai_addrlen) == 0 ? 0 : errno;
        for (; error == EINPROGRESS && !closed && left > 0; left -= slice) {
            pollfd wait{fd, POLLOUT, 0};
            if (::poll(&wait, 1, slice) <= 0) continue;
            socklen_t size = sizeof error;
            getsockopt(fd, SOL_SOCKET, SO_ERROR, &error, &size);
        }
        if (error == 0) {
            const int on = 1;
            setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
            handle = fd;
            connected = true;
        } else {
            ::close(fd);
        }
    }
    return connected && !closed;
}

bool Socket::write(std::string_view bytes) {
    while (!bytes.empty() && !closed) {
        const ssize_t sent = ::send(handle, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (sent > 0) {
            bytes.remove_prefix(std::size_t(sent));
        } else if (errno == EAGAIN || errno == EWOULDBLOCK) {
            pollfd wait{handle, POLLOUT, 0};
            ::poll(&wait, 1, slice);
        } else if (errno != EINTR) {
            return false;
        }
    }
    return bytes.empty();
}

int Socket::read(std::span<char> buffer, int timeoutMs) {
    const auto end = Clock::now() + std::chrono::milliseconds(timeoutMs);
    while (!closed && handle >= 0) {
        const ssize_t got = ::recv(handle, buffer.data(), buffer.size(), 0);
        if (got >= 0) return int(got);
        if (errno != EAGAIN && errno != EWOULDBLOCK && errno != EINTR) return -1;
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count();
        if (left <= 0) return -2;
        pollfd wait{handle, POLLIN, 0};
        ::poll(&wait, 1, int(std::min<long long>(left, slice)));
    }
    return -1;
}

// Only shuts the connection down, which wakes a blocked call of another thread. The descriptor stays open until the
// destructor: the system could give its number to another file while that thread still uses it.
void Socket::close() {
    closed = true;
    if (const int fd = handle; fd >= 0) ::shutdown(fd, SHUT_RDWR);
}

Socket::~Socket() {
    close();
    if (const int fd = handle.exchange(-1); fd >= 0) ::close(fd);
    --open;
}

int openSockets() { return open; }

}  // namespace engine
