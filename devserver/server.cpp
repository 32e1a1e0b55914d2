#include "devserver/server.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "base/clock.h"
#include "base/log.h"
#include "base/scheduler.h"
#include "native/msgtag.h"
#include "native/network.h"

namespace dev {
namespace {

std::map<int, Handler>& Handlers() {
    static auto* handlers = new std::map<int, Handler>;
    return *handlers;
}

std::vector<void (*)(Session&)>& LoginHandlers() {
    static auto* handlers = new std::vector<void (*)(Session&)>;
    return *handlers;
}
std::vector<void (*)(Session&, int)>& RequestHandlers() {
    static auto* handlers = new std::vector<void (*)(Session&, int)>;
    return *handlers;
}
std::vector<void (*)(Session&)>& SyncHandlers() {
    static auto* handlers = new std::vector<void (*)(Session&)>;
    return *handlers;
}

}  // namespace

On::On(int tag, Handler handler) {
    if (!Handlers().emplace(tag, handler).second)
        throw std::logic_error(base::Format("two handlers of the development server answer %d", tag));
}

OnLogin::OnLogin(void (*resume)(Session&)) { LoginHandlers().push_back(resume); }

OnRequest::OnRequest(void (*follow)(Session&, int)) { RequestHandlers().push_back(follow); }
OnSync::OnSync(void (*follow)(Session&)) { SyncHandlers().push_back(follow); }

// ---- one client

int64_t Session::Now() const { return static_cast<int64_t>(base::TheClock().Device()) + server_->timeOffset; }

void Session::Follow() {
    if (std::exchange(following_, true)) return;  // they may sync themselves
    for (auto follow : SyncHandlers()) follow(*this);
    following_ = false;
}

void Session::Sync() {
    if (!world_) return;
    Follow();
    if (auto changes = world_->TakeChanges()) outgoing_ += changes->Frame();
}

void Session::Send(const TqrNetMsg& message) {
    Sync();
    outgoing_ += message.Frame();
}

void Session::Refuse(const TqrNetMsg& request, const std::string& text) {
    Send(TqrNetMsg(MSG_TAG::MsgError).Write(text).Write(request.ReadType()));
}

void Session::After(double seconds, std::function<void()> work) {
    base::TheScheduler().Once(seconds, [alive = std::weak_ptr<char>(alive_), work = std::move(work)] {
        if (!alive.expired()) work();
    });
}

void Session::Login(const TqrNetMsg& request) {
    std::string account = request.ReadString(), password = request.ReadString();
    int result = account.empty() ? 513 : !server_->password.empty() && password != server_->password ? 514 : 0;
    if (result != 0) return Reply(request, result, 0);
    playerId_ = 1000 + static_cast<int64_t>(std::hash<std::string>()(account) % 1000000);
    auto& world = server_->worlds_[account];
    if (!world) world = World::Load(playerId_, account);
    world_ = world;
    for (auto resume : LoginHandlers()) resume(*this);
    Follow();
    world_->TakeChanges();
    Reply(request, 0, 0, playerId_);
    outgoing_ += world_->TakeChanges(true)->Frame();
    Send(TqrNetMsg(MSG_TAG::Base_TimeSync).Write(Now()).Write(serverZone));
}

void Session::Take(const TqrNetMsg& request) {
    int tag = request.ReadType();
    ++server_->requests[tag];
    if (auto refusal = server_->refusals_.extract(tag)) return Refuse(request, refusal.mapped());
    try {
        if (tag == MSG_TAG::MsgTpChannelLogin) return Login(request);
        if (tag == MSG_TAG::BugReport) return printInfo("RGB:ff0000client reports: %s", request.ReadString());
        if (tag == MSG_TAG::Base_TimeSync) return Reply(request, Now(), serverZone);
        auto handler = Handlers().find(tag);
        if (handler == Handlers().end()) throw std::runtime_error(base::Format("the development server has no answer to %d", tag));
        if (!world_) throw std::runtime_error("not logged in");
        handler->second(*this, request);
        for (auto follow : RequestHandlers()) follow(*this, tag);
        Sync();
    } catch (const std::exception& error) {
        printInfo("request %d: %s", tag, error.what());
        Refuse(request, error.what());
    }
}

// ---- all of them

Server::Server(int port) : port_(port) {
    Listen();
    timer_ = base::TheScheduler().Every(0, [this](double) { Run(); });
}

Server::~Server() {
    base::TheScheduler().Cancel(timer_);
    SetListening(false);
    for (auto& session : sessions_)
        if (session->socket_ >= 0) close(session->socket_);
}

void Server::Listen() {
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(port_));
    socklen_t size = sizeof address;
    if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener_, 16) != 0)
        throw std::runtime_error(base::Format("the development server can't listen on port %d", port_));
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    NetWork::Doors()[port_] = [this](std::function<void(std::string)> back) -> std::shared_ptr<NetWork::Near> {
        struct Client : NetWork::Near {
            std::weak_ptr<char> alive;
            Session* session;
            void Take(const std::string& bytes) override {
                if (!alive.expired()) session->incoming_ += bytes;
            }
            void Leave() override {
                if (!alive.expired()) session->left_ = true;
            }
        };
        auto session = std::make_unique<Session>();
        session->server_ = this;
        session->back_ = std::move(back);
        session->Send(TqrNetMsg(MSG_TAG::MsgTpSessionConnect).Write(++lastSession_));
        auto client = std::make_shared<Client>();
        client->alive = session->alive_;
        client->session = session.get();
        sessions_.push_back(std::move(session));
        return client;
    };
}

void Server::SetListening(bool on) {
    if (on == (listener_ >= 0)) return;
    if (on) return Listen();
    NetWork::Doors().erase(port_);
    close(std::exchange(listener_, -1));
}

void Server::DropConnections() {
    for (auto& session : sessions_) session->closing_ = true;
}

void Server::Push(const TqrNetMsg& message) {
    for (auto& session : sessions_) session->Send(message);
}

Session* Server::FirstSession() {
    for (auto& session : sessions_)
        if (session->world_) return session.get();
    return nullptr;
}

Session* Server::SessionOf(int64_t playerId) {
    for (auto& session : sessions_)
        if (session->world_ && session->playerId_ == playerId) return session.get();
    return nullptr;
}

bool Server::Exchange(Session& session) {
    char buffer[64 << 10];
    while (!session.back_ && !session.closing_) {
        ssize_t count = recv(session.socket_, buffer, sizeof buffer, 0);
        if (count == 0) return false;
        if (count < 0) {
            if (errno != EAGAIN && errno != EINTR) return false;
            break;
        }
        session.incoming_.append(buffer, static_cast<size_t>(count));
    }
    try {
        std::string_view bytes = session.incoming_;
        TqrNetMsg request;
        while (TqrNetMsg::Take(bytes, request)) {
            auto delay = delays_.find(request.ReadType());
            if (delay == delays_.end())
                session.Take(request);
            else
                session.After(delay->second, [&session, request] { session.Take(request); });
        }
        session.incoming_.erase(0, session.incoming_.size() - bytes.size());
    } catch (const NetMsgError& error) {
        printInfo("a client sent no message: %s", error.what());
        return false;
    }
    if (session.back_) {
        if (session.left_) return false;
        if (!session.outgoing_.empty()) session.back_(std::exchange(session.outgoing_, {}));
        if (session.closing_) session.back_({});
        return !session.closing_;
    }
    while (!session.outgoing_.empty()) {
        ssize_t count = send(session.socket_, session.outgoing_.data(), session.outgoing_.size(), MSG_NOSIGNAL);
        if (count < 0 && errno != EAGAIN && errno != EINTR) return false;
        if (count <= 0) break;
        session.outgoing_.erase(0, static_cast<size_t>(count));
    }
    return !session.closing_;
}

void Server::Run() {
    while (listener_ >= 0) {
        int socket = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0) break;
        auto session = std::make_unique<Session>();
        session->server_ = this;
        session->socket_ = socket;
        session->Send(TqrNetMsg(MSG_TAG::MsgTpSessionConnect).Write(++lastSession_));
        sessions_.push_back(std::move(session));
    }
    std::erase_if(sessions_, [this](auto& session) {
        if (Exchange(*session)) return false;
        if (session->socket_ >= 0) close(session->socket_);
        return true;
    });
}

void Server::WaitForWork(int milliseconds) {
    std::vector<pollfd> waits{{listener_, POLLIN, 0}};
    for (auto& session : sessions_) waits.push_back({session->socket_, POLLIN, 0});
    poll(waits.data(), waits.size(), milliseconds);
}

}  // namespace dev
