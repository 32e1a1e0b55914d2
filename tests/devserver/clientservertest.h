// Tests with a client and the development server in one process. They check the reply to a request, the
// records that it changes, and what the client's models make of them.
#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include "app/controls/askserver.h"
#include "base/log.h"
#include "devserver/server.h"
#include "engine/engine.h"
#include "native/network.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"

struct ClientServerTest : testing::Test {
    dev::Server server;

    static bool RunUntil(const std::function<bool()>& holds) {
        for (int i = 0; i < 5000 && !holds(); ++i) {
            engine::TheEngine().Step(0);
            usleep(200);
        }
        return holds();
    }

    void SetUp() override {
        // Each test starts shortly after noon, because the server runs many events at midnight and some at
        // each full hour.
        constexpr int64_t shortlyAfterNoon = 12 * 3600 + 60;
        const int64_t today = (server.realm.Now() + server.realm.zone) % secondsPerDay;
        server.realm.timeOffset += (shortlyAfterNoon - today + secondsPerDay) % secondsPerDay;
        MsgDelegate.AddDefaultHandler();
        NetWork& network = *NetWork::getInstance();
        GetManager<PlayerDataMgr>()._createSwap();
        GetManager<PlayerDataMgr>()._doSwap();
        network.RegService(MSG_TAG::MsgTpSessionConnect, [&](const TqrNetMsg&) {
            network.SendMsg(request::MsgTpChannelLogin{
                .account = "lord", .password = "word", .version = 0, .serviceKey = 0});
        });
        network.RegService(MSG_TAG::MsgTpSocketDisConnect, [](const TqrNetMsg&) {});
        network.RegService(MSG_TAG::MsgTpChannelLogin, [this](const TqrNetMsg& m) { login = m.ReadInt(); });
        network.RegService(MSG_TAG::MsgError, [this](const TqrNetMsg& m) {
            refusal = m.ReadString();
            MsgDelegate.UnWaitMsg(m.ReadInt());
        });
        network.Connect("127.0.0.1", server.Port());
        ASSERT_TRUE(RunUntil([&] { return login == 0 && OneRecord<record::hero>(); }));
    }
    void TearDown() override { NetWork::getInstance()->Close(); }

    // Sends a request. Returns its refusal, or an empty text when the server has accepted it.
    std::string SendRequest(const TqrNetMsg& request) {
        bool answered = false;
        refusal.clear();
        MsgDelegate.SendMsg(
            request, true,
            [&](const TqrNetMsg& reply) {
                answered = true;
                // Some replies begin with several texts, one for each field that can be refused.
                for (int texts = 0; texts < 4 && refusal.empty(); ++texts) refusal = reply.ReadRefusal();
            },
            [&](NoReply) { answered = true; });
        return RunUntil([&] { return answered; }) ? refusal : "no answer";
    }
    std::string SendRequest(int tag, const MessageDelegate::Values& values) {
        return SendRequest(MessageDelegate::BuildMessage(tag, values));
    }
    dev::RealmView& world() { return *server.FirstLord(); }
    void Set(const record::player::Fields& fields) {
        world().FindOrThrow<record::player>().Set(fields);
        server.FirstLord()->SendChanges();
        ASSERT_TRUE(RunUntil([&] { return OneRecord<record::player>(fields) != nullptr; }));
    }
    static int64_t Balance(int currency) {
        return static_cast<int64_t>(CostMgr::CheckCost(1, currency, 0).owned);
    }
    static int64_t Stack(int item) { return static_cast<int64_t>(CostMgr::CheckCost(4, item, 0).owned); }

    std::string refusal;
    int login = -1;  // result of the last login
};
