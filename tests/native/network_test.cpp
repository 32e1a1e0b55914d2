#include "native/network.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "base/log.h"
#include "base/scheduler.h"

namespace {

// A server whose device answers for it while it does nothing itself.
struct Sleeper {
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    int port = 0;

    Sleeper() {
        const int little = 4096;
        setsockopt(listener, SOL_SOCKET, SO_RCVBUF, &little, sizeof little);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<const sockaddr*>(&address), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(listener, 1);
        port = ntohs(address.sin_port);
    }
    ~Sleeper() { close(listener); }
};

bool Becomes(NetWork::Status status, double seconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (NetWork::getInstance()->GetStatus() != status) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return true;
}

}  // namespace

TEST(Network, ALineIsDeadWhenNothingIsTakenAnyMoreAndNotWhenNobodySpeaks) {
    NetWork::deadSeconds = 1;
    const Sleeper server;
    std::string log;
    const auto print = base::SetPrintFunc([&](const std::string& line) { log += line; });
    NetWork& network = *NetWork::getInstance();
    network.Connect("127.0.0.1", server.port);
    ASSERT_TRUE(Becomes(NetWork::Status::Connected, 5));
    EXPECT_FALSE(Becomes(NetWork::Status::Closed, 2.5));
    network.SendMsg(TqrNetMsg(1).Write(std::string(TqrNetMsg::maximumSize / 2, 'x')));
    EXPECT_TRUE(Becomes(NetWork::Status::Closed, 10));
    base::RunPosted();
    base::SetPrintFunc(print);
    EXPECT_EQ(
        log, base::Format("the game server 127.0.0.1:%d is lost: %s", server.port, std::strerror(ETIMEDOUT)));
}
