// Connections, and the work of each frame.
#include "devserver/server.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/clock.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "devserver/client.h"
#include "native/network.h"
#include "native/tags/session.h"

namespace dev {

Server::Client::~Client() {
    LogOut();
    if (socket >= 0) close(socket);
}

Server::Server(int port, const std::string& worldPath) : port_(port) {
    if (!worldPath.empty()) {
        worldFile = std::make_unique<WorldFile>(realm, worldPath);
        CompleteLogouts();
    }
    if (const char* luck = std::getenv("LUCK")) realm.ChangeRandomSeed(std::stoull(luck));
    Listen();
    timer_ = base::TheScheduler().Every(0, [this](double) { Run(); });
}

Server::~Server() {
    base::TheScheduler().Cancel(timer_);
    SetListening(false);
}

void Server::Listen() {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const auto takes = [&](int port) {
        address.sin_port = htons(static_cast<uint16_t>(port));
        return bind(listener_, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
    };
    // Chooses a free port below the range that the system gives to outgoing connections, so that it is still
    // free when the server listens again.
    constexpr int first = 20000, count = 12000;
    static int turn = getpid() % count * 7919 % count;
    for (int tries = 0; port_ == 0 && tries < count; ++tries)
        if (const int port = first + ++turn % count; takes(port)) port_ = port;
    if ((ntohs(address.sin_port) != port_ && !takes(port_)) || listen(listener_, 16) != 0)
        throw std::runtime_error(
            base::Format("the development server can't listen on port %d: it may be in use", port_));
    NetWork::LocalServers()[port_] =
        [this](std::function<void(std::string)> sendBack) -> std::shared_ptr<NetWork::LocalServer> {
        struct LocalConnection : NetWork::LocalServer {
            std::weak_ptr<char> alive;
            Client* client;
            void Take(const std::string& bytes) override {
                if (!alive.expired()) client->incoming += bytes;
            }
            void Leave() override {
                if (!alive.expired()) client->left = true;
            }
        };
        auto client = std::make_unique<Client>();
        client->sendBack = std::move(sendBack);
        auto here = std::make_shared<LocalConnection>();
        here->alive = client->alive;
        here->client = client.get();
        clients_.push_back(std::move(client));
        return here;
    };
}

void Server::SetListening(bool on) {
    if (on == (listener_ >= 0)) return;
    if (on) return Listen();
    NetWork::LocalServers().erase(port_);
    close(std::exchange(listener_, -1));
}

void Server::DropConnections() {
    for (auto& client : clients_) client->closing = true;
}

void Server::SilenceConnections() {
    for (auto& client : clients_) {
        client->isCut = true;
        base::TheScheduler().Once(NetWork::deadSeconds,
                                  [client = client.get(), alive = std::weak_ptr<char>(client->alive)] {
            if (!alive.expired()) client->closing = true;
        });
    }
}

void Server::Broadcast(const TqrNetMsg& message) {
    for (auto& client : clients_) client->lord ? client->lord->Send(message) : client->Send(message);
}

Lord* Server::FirstLord() {
    for (auto& client : clients_)
        if (client->lord) return client->lord;
    return nullptr;
}

void Server::Receive(Client& client) {
    constexpr int mostAtOnce = 50;  // per frame, so that other clients don't have to wait
    char buffer[64 << 10];
    while (!client.sendBack && !client.closing && client.incoming.size() <= TqrNetMsg::maximumSize) {
        ssize_t count = recv(client.socket, buffer, sizeof buffer, 0);
        if (count == 0) client.left = true;
        if (count == 0 || (count < 0 && errno != EINTR)) break;
        if (count > 0) client.incoming.append(buffer, static_cast<size_t>(count));
    }
    if (client.isCut) client.incoming.clear();
    try {
        std::string_view bytes = client.incoming;
        TqrNetMsg request;
        int taken = 0;
        client.waits = false;
        for (std::string_view rest = bytes; taken < mostAtOnce && TqrNetMsg::ExtractFirst(rest, request);
             bytes = rest) {
            client.waits = request.Tag() != MSG_TAG::Base_TimeSync && realm.IsCatchingUp();
            if (client.waits) break;
            ++taken;
            auto delay = delays_.find(request.Tag());
            if (delay == delays_.end())
                HandleRequest(client, request);
            else
                base::TheScheduler().Once(
                    delay->second, [this, &client, request, alive = std::weak_ptr<char>(client.alive)] {
                    if (!alive.expired()) HandleRequest(client, request);
                });
        }
        client.hasMore = taken == mostAtOnce;
        client.incoming.erase(0, client.incoming.size() - bytes.size());
    } catch (const NetMsgError& error) {
        printInfo("a client sent invalid data, so its connection is closed: %s", error.what());
        client.left = true;
    }
}

void Server::Reply(Client& client) const {
    client.isLoginAnswered = client.lord != nullptr;
    std::string told = std::exchange(client.outgoing, {});
    if (client.listener) told += std::exchange(client.listener->outgoing, {});
    client.readyToSend += quirks.Any() ? client.delayQueue.QueueAndRelease(quirks, told, realm.Now()) : told;
}

bool Server::HasDelayedMessages() const {
    return std::ranges::any_of(clients_,
                               [](const auto& client) { return client->delayQueue.HasDelayedMessages(); });
}

bool Server::Send(Client& client) {
    if (client.left) return false;
    if (client.isCut) client.readyToSend.clear();
    if (client.sendBack) {
        if (!client.readyToSend.empty()) client.sendBack(std::exchange(client.readyToSend, {}));
        if (client.closing) client.sendBack({});
        return !client.closing;
    }
    while (!client.readyToSend.empty()) {
        ssize_t count =
            send(client.socket, client.readyToSend.data(), client.readyToSend.size(), MSG_NOSIGNAL);
        if (count < 0 && errno != EAGAIN && errno != EINTR) return false;
        if (count <= 0) break;
        client.readyToSend.erase(0, static_cast<size_t>(count));
    }
    return !client.closing;
}

bool Server::SaveRealm() {
    constexpr double pause = 5;  // seconds until the next attempt, since the disk may stay full for a while
    constexpr int noData = 516;
    if (!worldFile) return true;
    const double now = base::TheClock().MonotonicTime();
    if (now < nextSave_) return false;
    if (base::RunGuarded("all replies wait until the world can be saved", [this] { worldFile->Save(); }))
        return true;
    nextSave_ = now + pause;
    for (auto& client : clients_) {
        client->readyToSend += TqrNetMsg(push::Error{.text = "服务器无法保存进度，请检查磁盘空间"}).ToBytes();
        // Refuse the login, so that the player can try again instead of waiting.
        if (!client->isLoginAnswered && !client->outgoing.empty()) {
            client->LogOut();
            client->outgoing.clear();
            client->readyToSend +=
                TqrNetMsg(push::MsgTpChannelLogin{.result = noData, .detail = 0}).ToBytes();
        }
    }
    return false;
}

// Tells players whose requests are waiting that the realm is catching up. Requests wait until that is done:
// an action that a player started now would be over before they saw it.
void Server::NotifyWaitingClients() {
    constexpr double pause = 5;
    const double now = base::TheClock().MonotonicTime();
    if (now < nextNotice_) return;
    for (auto& client : clients_) {
        if (!client->waits) continue;
        client->readyToSend +=
            TqrNetMsg(push::Error{.text = "世界正在补上你不在时发生的事，请稍候"}).ToBytes();
        nextNotice_ = now + pause;
    }
}

void Server::Run() {
    constexpr double patience = 0.2;  // seconds of overdue work in one frame; then the clients are served
    const bool wasLate = realm.IsCatchingUp();
    realm.Advance(patience);
    if (wasLate && !realm.IsCatchingUp()) Broadcast(TimeMessage());
    while (listener_ >= 0) {
        int socket = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0) break;
        auto client = std::make_unique<Client>();
        client->socket = socket;
        clients_.push_back(std::move(client));
    }
    // Limits the number of connections without a login. Each connection uses a file descriptor. The process
    // has a limited number of them and also needs some for the game's tables and the world.
    constexpr int mostStrangers = 100;
    const auto isStranger = [](const auto& client) { return client->socket >= 0 && !client->lord; };
    auto tooMany = std::ranges::count_if(clients_, isStranger) - mostStrangers;
    for (auto& client : clients_)
        if (tooMany > 0 && isStranger(client)) client->closing = true, --tooMany;  // the oldest first
    // Replies are only sent after the world has been saved, so that no client is told
    // anything that could be lost.
    for (auto& client : clients_) Receive(*client);
    NotifyWaitingClients();
    if (SaveRealm())
        for (auto& client : clients_) Reply(*client);
    std::erase_if(clients_, [&](auto& client) { return !Send(*client); });
}

void Server::WaitForWork(int milliseconds) {
    if (std::ranges::any_of(clients_, [](const auto& client) { return client->hasMore; })) return;
    std::vector<pollfd> waits{{listener_, POLLIN, 0}};
    for (auto& client : clients_) waits.push_back({client->socket, POLLIN, 0});
    poll(waits.data(), waits.size(), milliseconds);
}

}  // namespace dev
