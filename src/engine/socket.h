// A TCP client connection, for worker threads. close() may come from any thread, twice, and ends a blocked call.
#pragma once
#include <atomic>
#include <span>
#include <string>
#include <string_view>

namespace engine {

class Socket {
public:
    Socket();
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    bool connect(const std::string& host, int port, int timeoutMs);
    bool write(std::string_view bytes);                  // all of them, or false
    // Some bytes; 0 when the other side closed, -1 on an error or a close, -2 when the time is up.
    int read(std::span<char> buffer, int timeoutMs);
    // Ends the connection; the socket can't connect again.
    void close();

private:
    std::atomic<int> handle{-1};
    std::atomic<bool> closed{false};
};

// Sockets in the whole program, from the moment they are made; scripted play runs in real time while there is one.
int openSockets();

}  // namespace engine
