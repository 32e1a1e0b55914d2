#include "devserver/web/accountserver.h"

#include <future>

#include "base/log.h"
#include "base/scheduler.h"
#include "devserver/features/payments.h"
#include "native/netmsg.h"
#include "native/ordersign.h"
#include "rules/tables/settings.h"

namespace {

std::map<std::string, std::string> ReadForm(const std::string& body) {
    std::map<std::string, std::string> form;
    for (size_t at = 0; at < body.size();) {
        size_t end = std::min(body.find('&', at), body.size()), equals = std::min(body.find('=', at), end);
        std::string value = body.substr(std::min(equals + 1, end), end - std::min(equals + 1, end));
        for (size_t i; (i = value.find("%26")) != std::string::npos;) value.replace(i, 3, "&");
        form[body.substr(at, equals - at)] = value;
        at = end + 1;
    }
    return form;
}

int64_t Number(const std::string& text) { return std::atoll(text.c_str()); }

// Returns the user from a login form. Each channel has another name for this field.
std::string UserOf(std::map<std::string, std::string>& form) {
    for (const char* name : {"uid", "userid", "user_id", "username", "mem_id", "openid", "bfuserid", "UID",
                             "platform_id", "playerId", "signkey", "access_token", "sid"})
        if (!form[name].empty()) return form[name];
    return {};
}

}  // namespace

AccountServer::AccountServer(dev::Server& game, int port)
    : game_(game),
      gamePort_(game.Port()),
      orderKey_(Setting("ORDER_KEY").Int()),
      server_([this](const std::string& request) { return Answer(request); }, port) {}

AccountServer::~AccountServer() { ending_ = true; }

bool AccountServer::RunAndSave(std::function<void(dev::Realm& realm)> work) {
    auto done = std::make_shared<std::promise<bool>>();
    auto result = done->get_future();
    base::PostToMainThread([this, done, work = std::move(work), life = std::weak_ptr(alive_)] {
        const bool worked = !life.expired() && base::RunGuarded("an order", [&] {
            work(game_.realm);
            if (game_.worldFile) game_.worldFile->Save();
        });
        done->set_value(worked);
    });
    constexpr auto look = std::chrono::milliseconds(20);
    while (result.wait_for(look) != std::future_status::ready)
        if (ending_) return false;
    return result.get();
}

void AccountServer::SetNextReply(const std::string& path, const std::string& page) {
    std::lock_guard lock(mutex_);
    next_[path] = page;
}

std::vector<std::string> AccountServer::Requests(const std::string& path) {
    std::lock_guard lock(mutex_);
    std::vector<std::string> bodies;
    for (const auto& [name, body] : requests_)
        if (name == path) bodies.push_back(body);
    return bodies;
}

std::string AccountServer::Answer(const std::string& request) {
    std::string path = PathOf(request), body = BodyOf(request);
    {
        std::lock_guard lock(mutex_);
        requests_.emplace_back(path, body);
        if (auto next = next_.extract(path)) return next.mapped();
    }
    if (path.ends_with("Login.do")) return Login(path, ReadForm(body));
    if (path == "/createOrder.do") return CreateOrder(ReadForm(body));
    if (path == "/ywPay.do") return ConfirmOrder(ReadForm(body));
    if (path == "/game/log/test") return Page(200, R"({"ret": 0})");
    if (path == "/testPay.do") return TakePayment(body);
    if (path == "/partner.html")
        return Page(200, "<!doctype html><title>Partner</title><h1>Thank you for looking in!</h1>");
    return Page(404, "");
}

std::string AccountServer::RefusalPage(int type, const std::string& text) {
    return Page(200, TqrNetMsg(type).Write(text).ToBytes());
}

std::string AccountServer::Login(const std::string& path, Form form) const {
    std::string user = UserOf(form), provider = path.substr(1, path.find("Login.do") - 1);
    if (user.empty()) return RefusalPage(1, "账号不存在");
    TqrNetMsg reply(1);
    reply.Write("").Write(provider + "_" + user).Write(provider).Write(user).Write("of this session");
    // Not the IP address, which the client takes for the developers' test network.
    reply.Write("localhost").Write(gamePort_).Write(1);
    return Page(200, reply.ToBytes());
}

bool AccountServer::IsSigned(Form& form) const {
    return Number(form["sign"]) ==
           OrderSign(Number(form["playerId"]), Number(form["itemId"]), Number(form["money"]), orderKey_);
}

std::string AccountServer::CreateOrder(Form form) {
    std::string id;
    if (!IsSigned(form)) return Page(200, R"({"result": 1, "msg": "the order was changed on its way"})");
    auto make = [&](dev::Realm& realm) {
        id = dev::MakeOrder(realm, Number(form["playerId"]), Number(form["itemId"]), Number(form["money"]));
    };
    if (!RunAndSave(make) || id.empty()) return Page(200, R"({"result": 2, "msg": "nobody sells this"})");
    return Page(200, R"({"result": 0, "cpOrderId": ")" + id + R"(", "sign": "of the order", "msg": ""})");
}

// Confirms a payment that the channel's shop has accepted.
std::string AccountServer::ConfirmOrder(Form form) {
    bool isPaid = IsSigned(form) && !form["openid"].empty();
    const bool isKept = RunAndSave([&](dev::Realm& realm) {
        isPaid = isPaid && (!hasPaid || hasPaid(form));
        if (isPaid) dev::PayOrderNamedIn(realm, form["cpOrderId"]);
    });
    return Page(200, isPaid && isKept ? R"({"result": "0"})" : R"({"result": "1"})");
}

std::string AccountServer::TakePayment(const std::string& notice) {
    const bool isKept = RunAndSave([&](dev::Realm& realm) { dev::PayOrderNamedIn(realm, notice); });
    return Page(isKept ? 200 : 500, "");  // otherwise the shop sends the notice again
}
