#include "app/models/channel/testkit.h"

#include "base/clock.h"
#include "engine/engine.h"
#include "engine/http.h"
#include "native/network.h"
#include "native/valuetree.h"

using engine::TheEngine;

namespace {

// Each channel has its own names for the user and the proof of the login. This kit sets all of them.
constexpr const char* userNames[] = {"uid",    "userid",   "user_id",  "username", "mem_id",
                                     "openid", "loginUid", "bfuserid", "gameID",   "signkey"};
constexpr const char* proofNames[] = {
    "token",        "user_token", "sid", "sign",  "loginAccessToken", "session", "accessToken", "payToken",
    "gameAuthSign", "loginToken", "pf",  "pf_key"};

}  // namespace

TestKit::TestKit(std::string channel, std::string user) : user(std::move(user)) {
    constexpr int canSwitch = 1, hasCenter = 2, hasGuests = 8;
    values = script::Table::New(
        {{"platName", channel}, {"version", "1.0"}, {"platSupport", canSwitch + hasCenter + hasGuests}});
}

const TestKit::Operation* TestKit::LastOperation(int type) const {
    for (auto i = operations.rbegin(); i != operations.rend(); ++i)
        if (i->type == type) return &*i;
    return nullptr;
}

void TestKit::Take(const TqrNetMsg& message) {
    int type = message.Tag();
    operations.push_back({type, ReadTree(message).AsTable()});
    if (takes && takes(operations.back())) return;
    // The kit is kept alive until it has answered. It doesn't answer if it was replaced.
    auto kit = IPlatformInterface::getInstance().Kit();
    TheEngine().scheduler.Once(answerSeconds, [this, kit, operation = operations.back()] {
        if (IPlatformInterface::getInstance().Kit() == kit) Answer(operation.type, operation.parameters);
    });
}

void TestKit::Answer(int operation, const script::Table& parameters) {
    if (auto failure = failures.extract(operation)) return Report(status_, operation, failure.mapped());
    switch (operation) {
        case OptTp_PreInit: return Report(status_, operation);
        case OptTp_Init: return Report(2, operation);
        case OptTp_Login: return Login(parameters);
        case OptTp_Logout: return Report(2, operation);
        case OptTp_UserInfo: return;
        case OptTp_Pay: return Pay(parameters);
        case OptTp_Exit: return Exit();
        case OptTp_PrePay:
            return SendText(PlatService::Event,
                            values.Text("isguest") == "1" ? "prepay_err_guest" : "prepay_succ");
        case OptTp_Binding: values.Set("isguest", 0); return SendText(PlatService::Event, "binding_success");
        case OptTp_Facebook: return SendText(PlatService::Event, "facebook_1");
        case OptTp_Fuckout: return SendText(PlatService::Event, "fuckout_success");
        default: SendText(PlatService::Notice, "测试渠道没有这个界面"); Report(status_, operation);
    }
}

void TestKit::Report(int status, int lastOpt, const std::string& error, int curOpt) {
    logouts += status < status_;
    status_ = status;
    TqrNetMsg report(PlatService::Status);
    report.Write(status).Write(curOpt).Write(lastOpt).Write(error);
    WriteTree(report, values);
    NetWork::getInstance()->Deliver(report);
}

void TestKit::SendText(int service, const std::string& text) {
    NetWork::getInstance()->Deliver(TqrNetMsg(service).Write(text));
}

void TestKit::Login(const script::Table& parameters) {
    for (const char* name : userNames) values.Set(name, user);
    for (const char* name : proofNames) values.Set(name, "proof of " + user);
    values.Set("timestamp", "1");
    values.Set("platform", parameters.Int("loginStyle", 1));
    Report(3, OptTp_Login);
}

void TestKit::Pay(const script::Table& parameters) {
    Report(status_, OptTp_Pay);
    if (payAddress.empty()) return;
    // Sends all parameters, because one of them identifies the order for the account server. Which one
    // depends on the channel.
    std::string texts;
    for (const script::Entry& entry : parameters.Entries()) texts += entry.value.Text() + "\n";
    engine::SendHttp({.address = payAddress, .body = texts}, nullptr);
}

// A real kit asks in a window. Here the player must request the exit twice.
void TestKit::Exit() {
    double now = base::TheClock().MonotonicTime();
    if (now - exitAsked_ < 2) TheEngine().ending = true;
    exitAsked_ = now;
    SendText(PlatService::Notice, "再按一次退出游戏");
    Report(status_, OptTp_Exit);
}
