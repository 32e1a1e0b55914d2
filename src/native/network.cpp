#include "native/network.h"

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "base/log.h"
#include "base/mismatch.h"
#include "base/scheduler.h"
#include "base/system.h"

namespace {
constexpr int disconnected = 258, sessionUp = 259;  // MsgTpSocketDisConnect, MsgTpSessionConnect
constexpr int lowestServerTag = 512;  // the client itself and the channel's kit use lower ones
constexpr int connectSeconds = 10;
constexpr int usedSeconds = 30;   // an idle connection counts as unused after this time
constexpr int quietSeconds = 60;  // an unused connection is probed after this time without traffic

enum class ProbeMode { Used, Quiet, Away, Returned };

ProbeMode NextProbeMode(ProbeMode probeMode, bool isAway, bool isQuiet, bool isHeard) {
    if (isAway) return ProbeMode::Away;
    if (probeMode == ProbeMode::Away) return ProbeMode::Returned;
    if (isQuiet) return ProbeMode::Quiet;
    return isHeard || probeMode == ProbeMode::Quiet ? ProbeMode::Used : probeMode;
}

void SetProbeMode(int socket, ProbeMode probeMode) {
    const int dead = probeMode == ProbeMode::Returned ? (NetWork::deadSeconds + 2) / 3 : NetWork::deadSeconds;
    const int half = std::max(1, dead / 2);
    const bool isQuiet = probeMode == ProbeMode::Quiet;
    base::SetKeepAlive(socket, {.isProbed = probeMode != ProbeMode::Away,
                                .quiet = isQuiet ? quietSeconds : half,
                                .interval = std::max(1, dead / 4),
                                .dead = isQuiet ? dead : dead - half});
}
}  // namespace

// Shared by the game thread and the connection's own thread, which ends by itself once `closing` is set.
struct NetWork::Connection : std::enable_shared_from_this<NetWork::Connection> {
    std::string address;
    int port = 0;
    bool isKnown = false;  // an earlier connection to this address succeeded
    std::atomic<bool> away{false};
    std::atomic<Status> status{Status::Connecting};
    std::atomic<bool> closing{false};
    std::atomic<bool> silent{false};  // replaced by another connection; its messages are no longer delivered
    std::mutex mutex;
    std::string outgoing;
    std::vector<TqrNetMsg> heard;  // received messages that haven't been delivered yet
    std::shared_ptr<LocalServer> near;
    std::string received;  // the beginning of a message that isn't complete yet
    std::atomic<bool> withinMessage{false};
    int wake[2] = {-1, -1};  // a pipe that interrupts the thread's poll

    Connection() {
        if (!base::OpenPipe(wake)) throw std::runtime_error("can't create a pipe for the connection");
    }
    ~Connection() {
        close(wake[0]);
        close(wake[1]);
    }
    void WakeThread() {
        char byte = 0;
        [[maybe_unused]] auto written = write(wake[1], &byte, 1);  // a full pipe wakes the thread, too
    }

    void ClearWakeSignals() const {
        char bytes[64];
        while (read(wake[0], bytes, sizeof bytes) > 0) {}
    }

    void QueueMessage(TqrNetMsg message) {
        std::lock_guard lock(mutex);
        heard.push_back(std::move(message));
        if (heard.size() == 1)
            base::PostToMainThread(
                [self = shared_from_this()] { NetWork::getInstance()->DeliverAll(*self); });
    }

    // Reports that the session is up as soon as the connection is open. It doesn't wait for a message, since
    // the server may send nothing before the login.
    void ReportSessionUp() {
        static std::atomic<int> last{0};
        status = Status::Connected;
        QueueMessage(TqrNetMsg(sessionUp).Write(++last));
    }

    void Log(const char* what, const std::string& cause) const {
        base::PostToMainThread([text = base::Format("the game server %s:%d %s: %s", address, port, what,
                                                    cause)] { base::Print(text); });
    }

    // Connects to the server and returns the socket, or -1. A server that was reached before is tried again
    // until the time is up, since a phone that wakes up or leaves a lift has no network for a moment.
    int ConnectWithRetries() const {
        using Clock = std::chrono::steady_clock;
        const auto end = Clock::now() + std::chrono::seconds(connectSeconds);
        std::string cause;
        while (true) {
            const int socket = TryConnect(cause);
            if (socket >= 0 || closing) return socket;
            if (!isKnown || Clock::now() >= end) break;
            constexpr int none = -1;
            Wait(none, 300);
        }
        Log("can't be reached", cause);
        return -1;
    }

    // Waits until the connection attempt has a result; false after the timeout. Only closing ends the wait
    // early: SendMsg and SetAway also wake the thread and are ignored here.
    bool Wait(int socket, int milliseconds) const {
        using Clock = std::chrono::steady_clock;
        const auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
        while (!closing) {
            const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now()).count();
            pollfd waits[] = {{socket, POLLOUT, 0}, {wake[0], POLLIN, 0}};
            if (left <= 0 || poll(waits, 2, static_cast<int>(left)) == 0) return false;
            if (waits[0].revents) return true;
            ClearWakeSignals();
        }
        return false;
    }

    int TryConnect(std::string& why) const {
        addrinfo hints{}, *list = nullptr;
        hints.ai_socktype = SOCK_STREAM;
        if (const int fault = getaddrinfo(address.c_str(), std::to_string(port).c_str(), &hints, &list)) {
            why = gai_strerror(fault);
            return -1;
        }
        int socket = -1, cause = 0;
        for (addrinfo* info = list; info && socket < 0 && !closing; info = info->ai_next) {
            socket = base::OpenSocket(info->ai_family, info->ai_socktype, info->ai_protocol);
            if (socket < 0) {
                cause = errno;
                continue;
            }
            cause = connect(socket, info->ai_addr, info->ai_addrlen) == 0 ? 0 : errno;
            if (cause == EINPROGRESS) {
                cause = ETIMEDOUT;
                socklen_t size = sizeof cause;
                if (Wait(socket, connectSeconds * 1000))
                    getsockopt(socket, SOL_SOCKET, SO_ERROR, &cause, &size);
            }
            if (cause) {
                close(socket);
                socket = -1;
            }
        }
        freeaddrinfo(list);
        if (socket < 0) why = std::strerror(cause);
        return socket;
    }

    void LogConnectionLoss(const std::string& cause) const {
        if (!closing) Log("is lost", cause);
    }

    // Sends the queued bytes. Returns false if the connection is broken.
    bool Send(int socket, bool& more) {
        std::lock_guard lock(mutex);
        while (!outgoing.empty()) {
            const long count = base::Send(socket, outgoing);
            if (count < 0 && errno != EAGAIN && errno != EINTR)
                return LogConnectionLoss(std::strerror(errno)), false;
            if (count <= 0) break;
            outgoing.erase(0, static_cast<size_t>(count));
        }
        more = !outgoing.empty();
        return true;
    }

    void Take(std::string_view some) {
        getInstance()->heard_ += some.size();
        received += some;
        std::string_view rest = received;
        TqrNetMsg message;
        while (TqrNetMsg::ExtractFirst(rest, message)) {
            if (message.Tag() >= lowestServerTag)
                QueueMessage(message);
            else
                base::PostToMainThread([tag = message.Tag()] {
                    printMismatch("message %d of the game server is ignored: its tags begin at %d", tag,
                                  lowestServerTag);
                });
        }
        received.erase(0, received.size() - rest.size());
        withinMessage = !received.empty();
    }

    // Receives all available bytes. Returns false if the connection has ended.
    bool Receive(int socket) {
        char buffer[64 << 10];
        while (true) {
            ssize_t count = recv(socket, buffer, sizeof buffer, 0);
            if (count < 0 && errno == EINTR) continue;
            if (count < 0 && errno == EAGAIN) return true;
            if (count <= 0)
                return LogConnectionLoss(count < 0 ? std::strerror(errno) : "it has closed the connection"),
                       false;
            Take({buffer, static_cast<size_t>(count)});
        }
    }

    void Run() {
        int socket = ConnectWithRetries();
        if (socket >= 0) {
            ReportSessionUp();
            bool more = false;
            ProbeMode probeMode = ProbeMode::Used;
            SetProbeMode(socket, probeMode);
            try {
                for (bool isLast = closing; Send(socket, more) && !isLast; isLast = closing) {
                    pollfd waits[] = {{socket, static_cast<short>(more ? POLLIN | POLLOUT : POLLIN), 0},
                                      {wake[0], POLLIN, 0}};
                    const bool rests = probeMode == ProbeMode::Quiet || probeMode == ProbeMode::Away;
                    const bool isQuiet = poll(waits, 2, rests ? -1 : usedSeconds * 1000) == 0;
                    const ProbeMode next = NextProbeMode(probeMode, away, isQuiet, waits[0].revents);
                    if (next != probeMode) SetProbeMode(socket, probeMode = next);
                    ClearWakeSignals();
                    if (!closing && (waits[0].revents & ~POLLOUT) && !Receive(socket)) break;
                }
            } catch (const std::exception& error) {
                base::PostToMainThread([text = std::string(error.what())] {
                    printInfo("RGB:ff0000the game server sent invalid data, so the connection is closed: %s",
                              text);
                });
            }
            close(socket);
        }
        status = Status::Closed;
        QueueMessage(TqrNetMsg(disconnected));
    }
};

NetWork* NetWork::getInstance() {
    static NetWork* network = new NetWork;  // never destroyed: its threads may outlive main
    return network;
}

std::map<int, NetWork::LocalConnector>& NetWork::LocalServers() {
    static auto* doors = new std::map<int, LocalConnector>;
    return *doors;
}

void NetWork::Connect(const std::string& address, int port) {
    RunDeferredWork();
    if (connection_) {
        connection_->silent = true;
        Close();
    }
    address_ = address;
    port_ = port;
    connection_ = std::make_shared<Connection>();
    connection_->address = address;
    connection_->port = port;
    connection_->isKnown = reached_ == std::pair(address, port);
    if (auto door = LocalServers().find(port); door != LocalServers().end()) {
        connection_->ReportSessionUp();
        std::weak_ptr<Connection> held = connection_;
        connection_->near = door->second([held](std::string bytes) {
            auto connection = held.lock();
            if (!connection || connection->closing) return;
            if (bytes.empty()) {  // the server has closed the connection
                connection->status = Status::Closed;
                connection->near = nullptr;
                return connection->QueueMessage(TqrNetMsg(disconnected));
            }
            connection->Take(bytes);
        });
        return;
    }
    std::thread([connection = connection_] { connection->Run(); }).detach();
}

void NetWork::SetAway(bool away) {
    if (!connection_) return;
    connection_->away = away;
    connection_->WakeThread();
}

void NetWork::Close() {
    if (!connection_) return;
    connection_->closing = true;
    if (auto near = std::exchange(connection_->near, nullptr)) {
        near->Leave();
        connection_->status = Status::Closed;
        return connection_->QueueMessage(TqrNetMsg(disconnected));
    }
    connection_->WakeThread();
}

void NetWork::SendMsg(const TqrNetMsg& message) {
    if (!connection_ || connection_->status == Status::Closed) return;
    if (connection_->near) return connection_->near->Take(message.ToBytes());
    {
        std::lock_guard lock(connection_->mutex);
        connection_->outgoing += message.ToBytes();
    }
    connection_->WakeThread();
}

NetWork::Status NetWork::GetStatus() const {
    return connection_ ? connection_->status.load() : Status::Closed;
}

bool NetWork::HasPartialMessage() const { return connection_ && connection_->withinMessage; }

void NetWork::RegService(int tag, Service service) { services_[tag] = std::move(service); }

void NetWork::DeliverAll(Connection& connection) {
    std::vector<TqrNetMsg> messages;
    {
        std::lock_guard lock(connection.mutex);
        messages.swap(connection.heard);
    }
    isDelivering_ = true;
    for (const TqrNetMsg& message : messages) {
        if (connection.silent) continue;
        if (message.Tag() == sessionUp) reached_ = {connection.address, connection.port};
        Deliver(message);
    }
    isDelivering_ = false;
    if (connection.status == Status::Closed && !connection.silent) RunDeferredWork();
}

void NetWork::RunAfterMessages(std::function<void()> work) {
    if (!isDelivering_ && last_.empty()) return work();
    static const auto timer = base::TheScheduler().Every(0, [this](double) { RunDeferredWorkIfQuiet(); });
    static_cast<void>(timer);
    if (last_.empty()) quietFrames_ = frames_ = 0;
    last_.push_back(std::move(work));
}

void NetWork::RunDeferredWorkIfQuiet() {
    constexpr int quiet = 2, most = 6;
    const uint64_t heard = heard_;
    quietFrames_ = std::exchange(heardBefore_, heard) == heard ? quietFrames_ + 1 : 0;
    if (!last_.empty() && (quietFrames_ >= quiet || ++frames_ > most)) RunDeferredWork();
}

// Runs the work for a message. If the message lacks a value, only this work ends, not the connection.
static void RunForMessage(const std::function<void()>& work) {
    base::RunGuarded("message", [&work] {
        try {
            work();
        } catch (const NetMsgError& error) {
            throw base::Mismatch("%s", error.what());
        }
    });
}

void NetWork::RunDeferredWork() {
    for (const auto& work : std::exchange(last_, {})) RunForMessage(work);
}

void NetWork::Deliver(const TqrNetMsg& message) {
    auto found = services_.find(message.Tag());
    if (found == services_.end()) found = services_.find(-1);
    if (found == services_.end() || !found->second) return;
    Service service = found->second;
    RunForMessage([&] { service(message); });
}
