#include "native/network.h"

#include <gtest/gtest.h>
#include <net/if.h>
#include <netinet/in.h>
#include <sched.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "base/log.h"
#include "base/scheduler.h"
#include "base/system.h"

namespace {

// A listening socket for which the kernel accepts connections. Nothing reads or answers what is sent.
struct Sleeper {
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    int port = 0;

    explicit Sleeper(int wished = 0) {
        const int little = 4096, again = 1;
        setsockopt(listener, SOL_SOCKET, SO_RCVBUF, &little, sizeof little);
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &again, sizeof again);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<uint16_t>(wished));
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<const sockaddr*>(&address), size);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        listen(listener, 1);
        port = ntohs(address.sin_port);
    }
    ~Sleeper() { close(listener); }
};

// A server in this process, to which the client is connected.
struct Speaker {
    std::function<void(std::string bytes)> say;

    Speaker() {
        struct Silent : NetWork::LocalServer {
            void Take(const std::string&) override {}
            void Leave() override {}
        };
        NetWork::LocalServers()[door] = [this](std::function<void(std::string bytes)> back) {
            say = std::move(back);
            return std::make_shared<Silent>();
        };
        NetWork::getInstance()->Connect("", door);
    }
    ~Speaker() { NetWork::LocalServers().erase(door); }

  private:
    static constexpr int door = 1;
};

bool Becomes(NetWork::Status status, double seconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (NetWork::getInstance()->GetStatus() != status) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return true;
}

enum class Line { Holds, IsLost, NoNetwork };
// Returns whether an idle connection survives the loss of its first keep-alive probe. Runs in its own network
// namespace, whose loopback device is down while that probe is sent.
Line LoseOneQuestion() {
    if (unshare(CLONE_NEWUSER | CLONE_NEWNET) != 0) return Line::NoNetwork;
    const int control = socket(AF_INET, SOCK_DGRAM, 0);
    const auto turn = [control](bool on) {
        ifreq loopback{};
        std::strcpy(loopback.ifr_name, "lo");
        loopback.ifr_flags = static_cast<short>(on ? IFF_UP : 0);
        return ioctl(control, SIOCSIFFLAGS, &loopback) == 0;
    };
    const auto wait = [](int milliseconds) {
        std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
    };
    if (!turn(true)) return Line::NoNetwork;
    const Sleeper server;
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(server.listener, reinterpret_cast<sockaddr*>(&address), &size);
    const int line = base::OpenSocket(AF_INET, SOCK_STREAM, 0);
    connect(line, reinterpret_cast<const sockaddr*>(&address), size);
    wait(100);
    base::SetKeepAlive(line, {.quiet = 2, .interval = 1, .dead = 2});
    wait(1500);
    turn(false);
    wait(1000);
    turn(true);
    wait(1500);
    char byte = 0;
    return recv(line, &byte, 1, 0) < 0 && errno == EAGAIN ? Line::Holds : Line::IsLost;
}

}  // namespace

TEST(Network, OneLostPacketDoesntEndAnIdleConnection) {
    const pid_t process = fork();
    if (process == 0) _exit(static_cast<int>(LoseOneQuestion()));
    int result = 0;
    waitpid(process, &result, 0);
    if (result == W_EXITCODE(static_cast<int>(Line::NoNetwork), 0))
        GTEST_SKIP() << "this machine doesn't allow a network namespace for tests";
    EXPECT_EQ(result, W_EXITCODE(static_cast<int>(Line::Holds), 0));
}

TEST(Network, OnlyAnUnresponsiveConnectionTimesOut) {
    NetWork::deadSeconds = 1;
    const Sleeper server;
    base::RunPostedWork();  // reports of earlier connections
    std::string log;
    const auto print = base::SetPrintFunc([&](const std::string& line) { log += line; });
    NetWork& network = *NetWork::getInstance();
    network.Connect("127.0.0.1", server.port);
    ASSERT_TRUE(Becomes(NetWork::Status::Connected, 5));
    EXPECT_FALSE(Becomes(NetWork::Status::Closed, 2.5));
    network.SendMsg(TqrNetMsg(1).Write(std::string(TqrNetMsg::maximumSize / 2, 'x')));
    EXPECT_TRUE(Becomes(NetWork::Status::Closed, 10));
    base::RunPostedWork();
    base::SetPrintFunc(print);
    EXPECT_EQ(
        log, base::Format("the game server 127.0.0.1:%d is lost: %s", server.port, std::strerror(ETIMEDOUT)));
}

TEST(Network, DataSentRightBeforeTheCloseArrives) {
    const Sleeper server;
    NetWork& network = *NetWork::getInstance();
    const std::string request = TqrNetMsg(1).Write("the last one").ToBytes();
    for (int i = 0; i < 200; ++i) {
        network.Connect("127.0.0.1", server.port);
        ASSERT_TRUE(Becomes(NetWork::Status::Connected, 5));
        network.SendMsg(TqrNetMsg(1).Write("the last one"));
        network.Close();
        const int line = accept(server.listener, nullptr, nullptr);
        std::string heard(request.size(), 0);
        const ssize_t count = recv(line, heard.data(), heard.size(), MSG_WAITALL);
        close(line);
        ASSERT_EQ(count, static_cast<ssize_t>(request.size())) << "the request was cut off, in attempt " << i;
        ASSERT_EQ(heard, request);
    }
}

// A reply is handled after the messages that the server sends right behind it, even if they arrive some
// milliseconds later.
TEST(Network, AReplyWaitsForTheMessagesRightBehindIt) {
    constexpr int reply = 1010, news = 1011;
    const Speaker server;
    NetWork& network = *NetWork::getInstance();
    std::string heard;
    network.RegService(reply,
                       [&](const TqrNetMsg&) { network.RunAfterMessages([&] { heard += "reply "; }); });
    network.RegService(news, [&](const TqrNetMsg&) { heard += "news "; });
    const auto frame = [&](bool hasNews) {
        if (hasNews) server.say(TqrNetMsg(news).ToBytes());
        base::RunPostedWork();
        base::TheScheduler().Advance(1 / 60.0);
    };
    server.say(TqrNetMsg(reply).ToBytes());
    for (const bool hasNews : {false, true, false, false, true}) frame(hasNews);
    EXPECT_EQ(heard, "news reply news ");
    heard.clear();
    server.say(TqrNetMsg(reply).ToBytes());
    for (int i = 0; i < 8; ++i) frame(true);
    EXPECT_EQ(heard, "news news news news news news news reply news ")
        << "a reply is delivered in time, even if news keeps coming";
    server.say(TqrNetMsg(reply).ToBytes());
    server.say("");
    heard.clear();
    frame(false);
    EXPECT_EQ(heard, "reply ") << "a reply is delivered at once when the connection has ended";
    for (int tag : {reply, news}) network.RegService(tag, nullptr);
}

TEST(Network, AServerCantSpeakForTheChannelsKit) {
    constexpr int kit = 201, first = 512;
    NetWork& network = *NetWork::getInstance();
    std::string heard;
    for (const int tag : {kit, first})
        network.RegService(tag, [&](const TqrNetMsg& message) { heard += message.ReadString(); });
    const Speaker server;
    server.say(TqrNetMsg(kit).Write("forged ").ToBytes() + TqrNetMsg(first).Write("real ").ToBytes());
    base::RunPostedWork();
    network.Deliver(TqrNetMsg(kit).Write("kit"));
    EXPECT_EQ(heard, "real kit");
    for (const int tag : {kit, first}) network.RegService(tag, nullptr);
}

TEST(Network, AKnownServerIsRetriedUntilItIsBack) {
    NetWork& network = *NetWork::getInstance();
    auto server = std::make_unique<Sleeper>();
    const int port = server->port;
    network.Connect("127.0.0.1", port);
    ASSERT_TRUE(Becomes(NetWork::Status::Connected, 5));
    std::this_thread::sleep_for(std::chrono::milliseconds(50));  // the report follows the status
    base::RunPostedWork();
    server.reset();
    network.Connect("127.0.0.1", port);
    EXPECT_FALSE(Becomes(NetWork::Status::Closed, 1));
    server = std::make_unique<Sleeper>(port);
    EXPECT_TRUE(Becomes(NetWork::Status::Connected, 5));
    network.Close();
    network.Connect("127.0.0.1", 1);
    EXPECT_TRUE(Becomes(NetWork::Status::Closed, 1)) << "a server that has never answered isn't tried again";
}

// The player switches to another program for a moment while the connection is being established slowly.
TEST(Network, ReturningToTheGameDoesntInterruptConnecting) {
    const Sleeper server;
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(server.listener, reinterpret_cast<sockaddr*>(&address), &size);
    std::vector<int> others;  // fill the server's accept queue, so that further connections have to wait
    for (int i = 0; i < 2; ++i) {
        others.push_back(socket(AF_INET, SOCK_STREAM, 0));
        ASSERT_EQ(connect(others.back(), reinterpret_cast<const sockaddr*>(&address), size), 0);
    }
    NetWork& network = *NetWork::getInstance();
    network.Connect("127.0.0.1", server.port);
    ASSERT_FALSE(Becomes(NetWork::Status::Connected, 0.2));
    for (const bool away : {true, false}) network.SetAway(away);
    EXPECT_FALSE(Becomes(NetWork::Status::Closed, 0.3));
    for (int i = 0; i < 2; ++i) close(accept(server.listener, nullptr, nullptr));
    EXPECT_TRUE(Becomes(NetWork::Status::Connected, 5));
    network.Close();
    for (const int other : others) close(other);
}

TEST(Network, ReturningToTheGameChecksTheConnection) {
    NetWork::deadSeconds = 12;
    const Sleeper server;
    NetWork& network = *NetWork::getInstance();
    network.Connect("127.0.0.1", server.port);
    ASSERT_TRUE(Becomes(NetWork::Status::Connected, 5));
    for (const bool away : {true, false}) {
        network.SetAway(away);
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    network.SendMsg(TqrNetMsg(1).Write(std::string(TqrNetMsg::maximumSize / 2, 'x')));
    EXPECT_TRUE(Becomes(NetWork::Status::Closed, 10));
}
