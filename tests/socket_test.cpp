// TCP connections against a peer on this machine that is slow, silent, gone or closed from another thread.
#include "engine/socket.h"

#include <arpa/inet.h>
#include <chrono>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using engine::Socket;

namespace {

struct Listener {
    int fd = ::socket(AF_INET, SOCK_STREAM, 0), port = 0;
    Listener() {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        EXPECT_EQ(bind(fd, reinterpret_cast<sockaddr*>(&address), size), 0);
        EXPECT_EQ(listen(fd, 4), 0);
        getsockname(fd, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
    }
    ~Listener() { ::close(fd); }
    int accept() const { return ::accept(fd, nullptr, nullptr); }
};

double secondsOf(const auto& call) {
    const auto begin = std::chrono::steady_clock::now();
    call();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

}  // namespace

TEST(Sockets, CarryEverythingAndSayWhyTheyEnd) {
    const Listener listener;
    Socket socket;
    char buffer[1000];
    ASSERT_TRUE(socket.connect("localhost", listener.port, 2000));
    EXPECT_FALSE(socket.connect("localhost", listener.port, 2000));      // it has a connection
    const int peer = listener.accept();
    const std::string much(5'000'000, 'm');                              // more than any buffer on the way holds
    std::size_t got = 0;
    std::thread reader([&] {
        char part[65536];
        for (ssize_t size; got < much.size() && (size = ::read(peer, part, sizeof part)) > 0;) got += std::size_t(size);
    });
    EXPECT_TRUE(socket.write(much));
    reader.join();
    EXPECT_EQ(got, much.size());

    EXPECT_NEAR(secondsOf([&] { EXPECT_EQ(socket.read(buffer, 120), -2); }), 0.12, 0.06);
    ASSERT_EQ(::write(peer, "hello", 5), 5);
    EXPECT_EQ(socket.read(buffer, 2000), 5);
    ::close(peer);
    EXPECT_EQ(socket.read(buffer, 2000), 0);
}

TEST(Sockets, CloseFromAnotherThreadEndsABlockedCall) {
    const Listener listener;
    char buffer[10];
    const std::string endless(50'000'000, 'e');
    const std::function<void(Socket&)> blocked[] = {
        [&](Socket& socket) { EXPECT_EQ(socket.read(buffer, 60'000), -1); },
        [&](Socket& socket) { EXPECT_FALSE(socket.write(endless)); },
    };
    for (const auto& call : blocked) {
        Socket socket;
        ASSERT_TRUE(socket.connect("127.0.0.1", listener.port, 2000));
        std::thread closer([&] {
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            socket.close();
            socket.close();
        });
        EXPECT_LT(secondsOf([&] { call(socket); }), 1);
        closer.join();
        EXPECT_FALSE(socket.connect("127.0.0.1", listener.port, 2000));  // closed for good
    }
    EXPECT_EQ(engine::openSockets(), 0);
}

TEST(Sockets, FailInTime) {
    int closed = 0;
    { closed = Listener().port; }
    Socket socket;
    EXPECT_FALSE(socket.connect("127.0.0.1", closed, 2000));
    EXPECT_FALSE(socket.connect("127.0.0.1", 0, 2000));
    EXPECT_FALSE(socket.connect("127.0.0.1", 70000, 2000));
    EXPECT_FALSE(socket.write("nobody listens"));
    EXPECT_LT(secondsOf([&] { EXPECT_FALSE(socket.connect("no such host.invalid", 80, 300)); }), 1);
    EXPECT_LT(secondsOf([&] { EXPECT_FALSE(socket.connect("192.0.2.1", 80, 300)); }), 1);   // an address for documents
}
