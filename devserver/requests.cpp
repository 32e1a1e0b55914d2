// Handling of requests: logins, and calls of the features' handlers.
#include <openssl/evp.h>

#include "base/log.h"
#include "devserver/client.h"
#include "devserver/newlord.h"
#include "devserver/refused.h"
#include "native/tags/refusals.h"
#include "row/own.h"

namespace dev {
namespace {

std::map<int, Handler>& Handlers() {
    static auto* handlers = new std::map<int, Handler>;
    return *handlers;
}
std::vector<void (*)(Lord&)>& LoginHandlers() {
    static auto* handlers = new std::vector<void (*)(Lord&)>;
    return *handlers;
}
std::vector<void (*)(Lord&)>& LogoutHandlers() {
    static auto* handlers = new std::vector<void (*)(Lord&)>;
    return *handlers;
}
std::vector<void (*)(Lord&, int)>& AfterRequestHandlers() {
    static auto* handlers = new std::vector<void (*)(Lord&, int)>;
    return *handlers;
}

// Returns the form in which a password is stored. The account's name is used as salt.
std::string Digest(const std::string& secret, const std::string& account) {
    constexpr int rounds = 20000;
    unsigned char digest[32];
    PKCS5_PBKDF2_HMAC(secret.data(), static_cast<int>(secret.size()),
                      reinterpret_cast<const unsigned char*>(account.data()),
                      static_cast<int>(account.size()), rounds, EVP_sha256(), sizeof digest, digest);
    std::string text;
    for (unsigned char byte : digest) text += base::Format("%02x", static_cast<int>(byte));
    return text;
}

// Returns the number of the first field that the request wants to change, or 0. In the request, it comes
// after the count of fields.
int64_t FirstField(const TqrNetMsg& request) try {
    request.ReadLLong();
    return request.ReadLLong();
} catch (const NetMsgError&) {
    return 0;
}

TqrNetMsg RefusalTo(const TqrNetMsg& request, const std::string& text) {
    const int tag = request.Tag();
    TqrNetMsg reply(tag);
    switch (RefusalOf(tag)) {
        case Refusal::FirstText: return reply.Write(text);
        case Refusal::TextAndWord: return reply.Write(text).Write("");
        case Refusal::FourthText: return reply.Write("").Write("").Write("").Write(text);
        case Refusal::ReportOfField: return reply.Write(1).Write(FirstField(request)).Write(text);
        case Refusal::Notice: break;
    }
    return push::MsgError{.reason = text, .tag = tag};
}

void ReportFailure(const TqrNetMsg& request, const std::exception& error) {
    printErrorWithoutThrow("request %d: %s", request.Tag(), error.what());
}

void RunLogoutHandlers(Lord& lord) {
    base::RunGuarded("a player's logout", [&] {
        lord.realm().RunTransaction(lord, [&] {
            for (auto leave : LogoutHandlers()) leave(lord);
        });
    });
}

}  // namespace

OnMessage::OnMessage(int tag, Handler handler) {
    if (!Handlers().emplace(tag, handler).second)
        throw std::logic_error(base::Format("there are two handlers for the request %d", tag));
}
OnLogin::OnLogin(void (*arrive)(Lord&)) { LoginHandlers().push_back(arrive); }
OnLogout::OnLogout(void (*leave)(Lord&)) { LogoutHandlers().push_back(leave); }
AfterEachRequest::AfterEachRequest(void (*follow)(Lord&, int)) { AfterRequestHandlers().push_back(follow); }

void Server::Client::LogOut() {
    if (!lord) return;
    Lord& gone = *std::exchange(lord, nullptr);
    const bool wasHere = gone.listener == listener.get();
    if (wasHere) {
        gone.listener = nullptr;
        gone.visit_ = std::make_shared<char>();
    }
    outgoing += listener->outgoing;
    listener = nullptr;
    if (wasHere) RunLogoutHandlers(gone);
}

void Server::CompleteLogouts() {
    for (Lord* lord : realm.Lords())
        if (!lord->FindOne<row::played>()) RunLogoutHandlers(*lord);
}

Lord* Server::FindByAccount(const std::string& account) {
    for (Lord* lord : realm.Lords())
        if (lord->account == account) return lord;
    return nullptr;
}

Lord& Server::FindOrCreateLord(const std::string& account) {
    Lord* lord = FindByAccount(account);
    if (lord) return *lord;
    RealmView everybody(realm, {{Room::All, 0}});
    realm.RunTransaction(everybody, [&] {
        lord = &realm.NewLord();
        lord->account = account;
        SetUpNewLord(*lord);
    });
    return *lord;
}

bool Server::IsPasswordRight(const std::string& account, const std::string& secret) {
    if (!password.empty()) return secret == password;
    const Lord* known = FindByAccount(account);
    // The first login sets the account's password.
    if (!known) FindOrCreateLord(account).secret = Digest(secret, account);
    return !known || known->secret.empty() || known->secret == Digest(secret, account);
}

void Server::Login(Client& client, const request::MsgTpChannelLogin& request) {
    const std::string& account = request.account;
    int result = refusedLogin_                                 ? std::exchange(refusedLogin_, 0)
                 : account.empty()                             ? 513
                 : !IsPasswordRight(account, request.password) ? 514
                                                               : 0;
    auto reply = [&](int64_t player) {
        client.Send(push::MsgTpChannelLogin{.result = result, .detail = 0, .playerId = player});
    };
    if (result != 0) return reply(0);
    Lord& lord = FindOrCreateLord(account);
    client.LogOut();  // the lord who was logged in on this connection
    for (auto& other : clients_)
        if (other->lord == &lord) {
            // Logged in on another device; with other codes the client would log in again at once.
            constexpr int elsewhere = 523;
            other->LogOut();
            other->outgoing += TqrNetMsg(push::MsgTpChannelLogin{.result = elsewhere, .detail = 0}).ToBytes();
            other->closing = true;
        }
    HandleLogin(lord);
    reply(lord.playerId());
    client.lord = &lord;
    client.listener = std::make_unique<Listener>(lord);
    lord.listener = client.listener.get();
    lord.listener->AppendAllRows();
    lord.Send(TimeMessage());
}

TqrNetMsg Server::TimeMessage() const { return push::Base_TimeSync{.time = realm.Now(), .zone = realm.zone}; }

void Server::HandleLogin(Lord& lord) {
    lord.realm().RunTransaction(lord, [&] {
        for (auto arrive : LoginHandlers()) arrive(lord);
    });
}

std::vector<int> Server::HandledTags() {
    std::vector<int> tags;
    for (const auto& [tag, handler] : Handlers()) tags.push_back(tag);
    return tags;
}

void Server::RunHandler(Lord& lord, TqrNetMsg request) {
    constexpr int64_t largest = int64_t{1} << 53;  // the largest number that a row can hold exactly
    request.SetLargestNumber(largest);
    int tag = request.Tag();
    auto handler = Handlers().find(tag);
    if (handler == Handlers().end())
        throw std::runtime_error(
            base::Format("the development server has no handler for the request %d", tag));
    lord.realm().RunTransaction(lord, [&] {
        handler->second(lord, request);
        for (auto follow : AfterRequestHandlers()) follow(lord, tag);
    });
}

std::string Server::SendRequest(Lord& lord, const TqrNetMsg& request) try {
    RunHandler(lord, request);
    return "";
} catch (const Refused& refusal) {
    return refusal.what();
} catch (const std::exception& error) {
    ReportFailure(request, error);
    return error.what();
}

void Server::HandleRequest(Client& client, const TqrNetMsg& request) {
    int tag = request.Tag();
    ++requests[tag];
    const auto refuse = [&](const std::string& text) { client.Send(RefusalTo(request, text)); };
    if (auto refusal = refusals_.extract(tag)) return refuse(refusal.mapped());
    try {
        if (tag == MSG_TAG::MsgTpChannelLogin)
            return Login(client, request::MsgTpChannelLogin::Read(request));
        if (tag == MSG_TAG::BugReport)
            return printInfo("RGB:ff0000client of %s reports: %s", client.lord ? client.lord->playerId() : 0,
                             request::BugReport::Read(request).text);
        if (tag == MSG_TAG::Base_TimeSync) return client.Send(TimeMessage());
        if (!client.lord) throw Refused("未登录");
        const size_t told = client.listener->outgoing.size();
        RunHandler(*client.lord, request);
        quirks.RemoveReply(request, client.listener->outgoing, told);
    } catch (const Refused& refusal) {
        printInfo("request %d: %s", tag, refusal.what());
        const auto* missing = dynamic_cast<const MissingRow*>(&refusal);
        refuse(missing ? missing->told : refusal.what());
    } catch (const std::exception& error) {
        ReportFailure(request, error);
        refuse("服务器出错了，请稍后重试");
    }
}

}  // namespace dev
