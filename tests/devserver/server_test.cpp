#include "devserver/server.h"
#include "record/player.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "app/controls/messagedelegate.h"
#include "base/clock.h"
#include "base/log.h"
#include "devserver/rawclient.h"
#include "devserver/refused.h"
#include "engine/engine.h"

namespace {

const dev::OnMessage spend{MSG_TAG::Mgr_Timer, [](dev::Lord& lord, const TqrNetMsg& request) {
                               auto& player = lord.FindOrThrow<record::player>();
                               int64_t price = request.ReadLLong();
                               if (player.gold() < price) throw dev::Refused("too poor");
                               player.Add({.gold = -price});
                               lord.Reply(request, "");
                           }};

// Runs frames in real time until the condition holds.
bool RunUntil(const std::function<bool()>& holds, int seconds = 5) {
    for (int i = 0; i < seconds * 1000 && !holds(); ++i) {
        engine::TheEngine().Step(0);
        usleep(1000);
    }
    return holds();
}

}  // namespace

TEST(DevServer, AnswersOthersWhileOneClientFloodsIt) {
    dev::Server server;
    RawClient busy(server), calm(server);
    auto frame = [] { engine::TheEngine().Step(0); };
    busy.LogIn("lord");
    calm.LogIn("another");
    frame();
    constexpr int flood = 2000;
    for (int i = 0; i < flood; ++i) busy.Send(TqrNetMsg(MSG_TAG::Mgr_Timer).Write(0));
    calm.Send(TqrNetMsg(MSG_TAG::Mgr_Timer).Write(0));
    frame();
    EXPECT_EQ(calm.ReceivedCount(MSG_TAG::Mgr_Timer), 1);
    EXPECT_LT(busy.ReceivedCount(MSG_TAG::Mgr_Timer), flood / 10);
    for (int i = 0; i < 100; ++i) frame();
    EXPECT_EQ(busy.ReceivedCount(MSG_TAG::Mgr_Timer), flood) << "every message is answered in the end";
}

TEST(DevServer, ClosesSilentConnections) {
    dev::Server server;
    std::vector<int> silent;
    for (int i = 0; i < 150; ++i) {
        silent.push_back(socket(AF_INET, SOCK_STREAM, 0));
        sockaddr_in address{.sin_family = AF_INET,
                            .sin_port = htons(static_cast<uint16_t>(server.Port())),
                            .sin_addr = {htonl(INADDR_LOOPBACK)}};
        ASSERT_EQ(connect(silent.back(), reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        engine::TheEngine().Step(0);
    }
    const auto isClosed = [](int socket) {
        char byte;
        return recv(socket, &byte, 1, MSG_DONTWAIT) == 0;
    };
    EXPECT_TRUE(RunUntil([&] { return isClosed(silent.front()); }));
    EXPECT_FALSE(isClosed(silent.back()))
        << "the newest connection stays open, since its player may still log in";
    for (int socket : silent) close(socket);
}

// The lord of the previous account is offline afterwards.
TEST(DevServer, AConnectionMayChangeItsAccount) {
    dev::Server server;
    RawClient client(server);
    auto frame = [] { engine::TheEngine().Step(0); };
    client.LogIn("lord");
    frame();
    dev::Lord& former = server.FindOrCreateLord("lord");
    EXPECT_TRUE(former.IsOnline());
    client.LogIn("another");
    frame();
    EXPECT_FALSE(former.IsOnline());
    EXPECT_TRUE(server.FindOrCreateLord("another").IsOnline());
    former.Send(TqrNetMsg(MSG_TAG::Mgr_Timer));
    server.realm.RunTransaction(former, [&] { former.FindOrThrow<record::player>().Add({.gold = 1}); });
}

TEST(DevServer, LogsInSyncsAndAnswers) {
    dev::Server server;
    MsgDelegate.AddDefaultHandler();
    bool up = false, down = false;
    int result = -1;
    NetWork& network = *NetWork::getInstance();
    network.RegService(MSG_TAG::MsgTpSessionConnect, [&](const TqrNetMsg&) {
        up = true;
        network.SendMsg(
            request::MsgTpChannelLogin{.account = "lord", .password = "word", .version = 0, .serviceKey = 0});
    });
    network.RegService(MSG_TAG::MsgTpSocketDisConnect, [&](const TqrNetMsg&) { down = true; });
    network.RegService(MSG_TAG::MsgTpChannelLogin, [&](const TqrNetMsg& m) { result = m.ReadInt(); });
    network.Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(RunUntil([&] { return result == 0 && OneRecord<record::player>(); }));
    int64_t gold = OneRecord<record::player>()->gold();

    std::string log;
    auto ask = [&](const script::Value& price) {
        MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::Mgr_Timer, {price}, true, [&](const TqrNetMsg& reply) {
            const std::string refusal = reply.ReadRefusal();
            log += refusal.empty() ? base::Format("%d ", OneRecord<record::player>()->gold() - gold)
                                   : refusal + " ";
        });
    };
    ask(10);
    ASSERT_TRUE(RunUntil([&] { return log == "-10 "; }))
        << log;  // the record changes before the reply arrives
    const int errors = base::ErrorCount();
    ask(gold);
    ASSERT_TRUE(RunUntil([&] { return log == "-10 too poor "; })) << log;
    EXPECT_EQ(base::ErrorCount(), errors);
    ask(1e17);  // more than a request may contain
    ASSERT_TRUE(RunUntil([&] { return log == "-10 too poor 服务器出错了，请稍后重试 "; })) << log;
    EXPECT_EQ(base::ErrorCount(), errors + 1) << "all that isn't a refusal is reported";

    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return down; }));
    server.SetListening(false);
    down = false;
    network.Connect();
    // The client retries for a while, since it was connected to this server before.
    ASSERT_TRUE(RunUntil([&] { return down; }, 15));
}
