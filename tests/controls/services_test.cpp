#include <gtest/gtest.h>
#include <sys/resource.h>

#include "app/controls/answered.h"
#include "app/controls/languages.h"
#include "app/controls/listening.h"
#include "app/controls/localconfig.h"
#include "app/controls/messagedelegate.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/widget.h"
#include "native/network.h"
#include "rules/clock/synctimer.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tables/serialize.h"
#include "script/script.h"
#include "support/openline.h"

TEST(Serialize, SurvivesARoundTrip) {
    script::Value value = script::Evaluate("{[1]=1, [2]='a', [10]={0.5}, x=true, y='q\"\\\\\\n'}", "t");
    std::string text = Serialize.serialize(value);
    EXPECT_EQ(text,
              "{\n    [1]=1,\n    [10]={\n        [1]=0.5,\n    },\n    [2]=\"a\",\n    [\"x\"]=true,\n"
              "    [\"y\"]=\"q\\\"\\\\\\n\",\n}");
    EXPECT_EQ(Serialize.serialize(Serialize.unserialize(text)), text);
    EXPECT_TRUE(Serialize.unserialize("{1,").IsNil());
    EXPECT_THROW(Serialize.serialize(script::Evaluate("{function() end}", "t")), script::Error);
}

TEST(Tables, ATableThatCantBeOpenedIsReadLater) {
    // Reads the table once while files can still be opened, since the sanitizer opens files when it meets a
    // type for the first time.
    ASSERT_GT(Config("place/pkplace").Length(), 0);
    ForgetConfigs();
    rlimit before{};
    getrlimit(RLIMIT_NOFILE, &before);
    const rlimit none{0, before.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    EXPECT_EQ(Config("place/pkplace").Length(), 0);
    setrlimit(RLIMIT_NOFILE, &before);
    EXPECT_GT(Config("place/pkplace").Length(), 0);
}

TEST(Localization, SwitchesTextsAndTablesInPlace) {
    Serialize.stringConvertFunc = [](const std::string& text) { return localization.GetDescChnOnly(text); };
    SetMultiLanguage("");
    script::Table countries = Config("place/pkplace");
    SetMultiLanguage("__en");
    EXPECT_EQ(countries.Sub(1).Text("name"), "Aston");
    EXPECT_EQ(GetDesc("获得{1}x{2}", "金币", 3), "Received 金币 x3");
    EXPECT_EQ(GetDesc("{1}{2}{9}", "{2}", "x"), "xx{9}");
    EXPECT_EQ(localization.Describe("updateTips", {}).AsTable().Length(), 4);
    EXPECT_EQ(localization.GetHtmlDesc(
                  "甲<lang tag='__en' val='A {n}'><lang tag='__tw' val='B'><rep val='n=英雄:m=2'>"),
              "A Heroes");
    EXPECT_EQ(localization.GetHtmlDesc("updateTips"), "updateTips");
    SetMultiLanguage("__th");
    EXPECT_EQ(countries.Sub(1).Text("name"), "แอสตัน");
    SetMultiLanguage("");
    EXPECT_EQ(localization.GetZhNum(10), "十");
}

TEST(Localization, AnUnknownSavedLanguageBecomesChinese) {
    SetMultiLanguage("");
    LocalConfig.SetConfig("currentLanguage", "__xx");
    DefaultLanguage();
    EXPECT_EQ(localization.GetLanguageTag(), "");
}

TEST(LogicGlobalDef, FindsConstantsByName) {
    EXPECT_EQ(LogicGlobalDef.Int("HeroSaleSkill"), 800);
    EXPECT_EQ(LogicGlobalDef.Number("HeroSaleSkil"), 0) << "an unknown name counts as 0";
    EXPECT_EQ(LogicGlobalDef.All().Func("GetReliveCost").Number({3, 90}), 10);
}

TEST(SyncTimer, FollowsTheServersTime) {
    base::ManualClock clock(1000000);
    base::SetClock(&clock);
    auto& engine = engine::TheEngine();
    ServerClock& timer = SyncTimer;
    timer.Reset();
    EXPECT_EQ(timer.GetServerTime(), 1000000);
    timer.ApplyServerTime(1700000000, 8 * 3600);
    engine.Step(10);
    EXPECT_EQ(timer.GetServerTime(), 1700000010);
    Calendar date = timer.GetLocalDate(1700000000);
    EXPECT_EQ(std::vector({date.year, date.month, date.day, date.hour, date.minute, date.weekday}),
              std::vector({2023, 11, 15, 6, 13, 4}));
    for (int64_t time : {0L, 951782400L, 1700000000L, 4102444799L, -86401L})
        EXPECT_EQ(timer.GetLocalTime(timer.GetLocalDate(time)), time);
    EXPECT_EQ(timer.GetLocalTime({2024, 1, 32}), timer.GetLocalTime({2024, 2, 1}));
    EXPECT_TRUE(timer.IsSameDay(1700000000, 1700000000 + 17 * 3600));
    EXPECT_FALSE(timer.IsSameDay(1700000000, 1700000000 + 18 * 3600));
    timer.Init();
    EXPECT_EQ(script::Evaluate("os.date('*t', 1700000000).hour", "t").Int(), 6);
    EXPECT_EQ(script::Evaluate("os.date('!%H:%M', 1700000000)", "t").Text(), "22:13")
        << "'!' asks for universal time, not for the server's";
    timer.ApplyServerTime(1600000000, 0);  // the server's time went back
    EXPECT_EQ(timer.Ratio(), 1);
    timer.ApplyServerTime(INT64_MAX, INT64_MIN);  // a broken message
    EXPECT_EQ(timer.GetLocalDate().year, 9999);
    EXPECT_NEAR(timer.GetLocalDate(INT64_MIN).year, 1, 1);
    timer.Reset();
    base::SetClock(nullptr);
}

TEST(MsgDelegate, ARequestHasOneOutcome) {
    std::string log;
    std::optional<SilentConnection> line(std::in_place);
    auto send = [&](int tag, bool wait = true) {
        MsgDelegate.SendSimpleWaitingMsg(
            tag, {1, "a", true}, wait, [&](const TqrNetMsg& message) { log += message.ReadString() + " "; },
            [&](NoReply reason) { log += std::to_string(static_cast<int>(reason)) + " "; });
    };
    send(9000);
    send(9000);
    send(9000, false);
    EXPECT_EQ(std::exchange(log, ""), "2 ");
    MsgDelegate.OnReceiveMsg(TqrNetMsg(9000).Write("first"));
    EXPECT_FALSE(MsgDelegate.IsWaiting(9000));
    MsgDelegate.UnWaitMsg(9000);
    EXPECT_EQ(std::exchange(log, ""), "first 0 ");
    send(9001);
    MsgDelegate.LockSendMsg("login");
    send(9002);
    MsgDelegate.UnLockSendMsg("login");
    MsgDelegate.Reset();
    MsgDelegate.OnReceiveMsg(TqrNetMsg(9001).Write(""));  // the request has ended already
    EXPECT_EQ(std::exchange(log, ""), "1 3 ");
    line.reset();
    send(9001);  // without a connection nothing is sent, and no request waits
    EXPECT_FALSE(MsgDelegate.IsWaiting(9001));
    EXPECT_EQ(log, "4 ");
    EXPECT_THROW(MessageDelegate::BuildMessage(9003, {script::Table::New()}), std::invalid_argument);
}

TEST(MsgDelegate, AReplyReachesItsRequest) {
    const SilentConnection line;
    std::string log;
    const auto ask = [&](int tag) {
        MsgDelegate.SendSimpleWaitingMsg(
            tag, {}, true, [&](const TqrNetMsg& message) { log += message.ReadString() + " "; },
            [&](NoReply) { log += "refused "; });
    };
    for (int reports = 0; reports < 4; ++reports) MsgDelegate.SendMsg(TqrNetMsg(9004));  // these get no reply
    ask(9004);
    MsgDelegate.SendMsg(TqrNetMsg(9004));
    ask(9005);
    MsgDelegate.OnReceiveMsg(TqrNetMsg(9004).Write("mine"));
    EXPECT_FALSE(MsgDelegate.IsWaiting(9004));
    MsgDelegate.UnWaitMsg(9005);
    ask(9004);
    MsgDelegate.OnReceiveMsg(TqrNetMsg(9004).Write("next"));
    EXPECT_EQ(std::exchange(log, ""), "mine refused next ");
    for (const char* who : {"first ", "second "})  // sent without `wait`
        MsgDelegate.SendSimpleWaitingMsg(9004, {}, false, [&log, who](const TqrNetMsg&) { log += who; }, {});
    for (int replies = 0; replies < 2; ++replies) MsgDelegate.OnReceiveMsg(TqrNetMsg(9004));
    EXPECT_EQ(log, "first second ");
}

TEST(MsgDelegate, AnIncompleteMessageAffectsNoOther) {
    const SilentConnection line;
    std::vector<base::Harm> harms;
    base::SetErrorHook([&](const std::string&, base::Harm harm) { harms.push_back(harm); });
    bool isFree = false;
    MsgDelegate.SendSimpleWaitingMsg(
        9007, {}, true, [](const TqrNetMsg& reply) { reply.ReadLLong(), reply.ReadLLong(); },
        [&](NoReply reason) { isFree = reason == NoReply::Unusable; });
    MsgDelegate.AddMsgHandle(9008, [](const TqrNetMsg& push) { push.ReadString(); });
    MsgDelegate.OnReceiveMsg(TqrNetMsg(9007).Write(1));
    NetWork::getInstance()->Deliver(TqrNetMsg(9008));
    EXPECT_TRUE(std::exchange(isFree, false));
    // The request's callback reads nothing, but the tag's handler needs a value. The request ends
    // nevertheless.
    MsgDelegate.SendSimpleWaitingMsg(
        9008, {}, true, [](const TqrNetMsg&) {}, [&](NoReply reason) { isFree = HasServerReplied(reason); });
    MsgDelegate.OnReceiveMsg(TqrNetMsg(9008));
    base::SetErrorHook(nullptr);
    EXPECT_TRUE(isFree);
    EXPECT_EQ(harms, std::vector(2, base::Harm::None))
        << "each error is reported once, and the connection stays";
}

TEST(MsgDelegate, TheLogOmitsTextsOfPlayers) {
    std::string log;
    const auto print = base::SetPrintFunc([&](const std::string& line) { log += line + "\n"; });
    MsgDelegate.SendMsg(TqrNetMsg(9006).Write(5).Write("to nobody else"));
    base::SetPrintFunc(print);
    EXPECT_TRUE(log.starts_with("SendSimpleMsg type=9006param_1=5param_2=(14 bytes)\n")) << log;
}

TEST(Deferred, CallsEndWithTheirNode) {
    auto& engine = engine::TheEngine();
    auto node = engine::New<engine::Node>();
    int repeated = 0, later = 0, queued = 0;
    SetFrequenceCall(*node, 0.25, [&] { ++repeated; });
    CallLater(node->WeakCallback([&] { ++later; }), 2);
    for (int i = 0; i < 3; ++i) DelayCallQueue([&] { ++queued; });
    engine.Step(1);
    node->Cleanup();
    engine.Step(2);
    EXPECT_EQ(repeated, 4);
    EXPECT_EQ(later, 0);
    EXPECT_EQ(queued, 3);
}

TEST(Deferred, CallbacksKeepTheirState) {
    auto& engine = engine::TheEngine();
    auto scene = engine::New<engine::Scene>("counting");
    engine.PushScene(scene);
    auto node = engine::New<engine::Widget>();
    scene->AddChild(node);
    std::map<std::string, int> counts;
    auto counter = [&](const std::string& name) {
        return [&counts, name, n = 0](auto&&...) mutable { counts[name] = ++n; };
    };
    scene->SetUpdate(counter("update"));
    addEnterFrame(*node, "frame", counter("frame"));
    node->Run(engine::Forever(engine::Call(counter("action"))));
    node->OnEnter(counter("enter"));
    node->OnClick(counter("click"));
    auto ack = node->WeakCallback(counter("ack"));
    engine.Step(2 * engine::frameSeconds);
    for (int i = 0; i < 2; ++i) {
        node->Click();
        ack();
        node->Reparent(*scene, 0);
    }
    EXPECT_EQ(counts,
              (std::map<std::string, int>{
                  {"ack", 2}, {"action", 2}, {"click", 2}, {"enter", 2}, {"frame", 2}, {"update", 2}}));

    node->Cleanup();  // a pooled node is used again after this
    addEnterFrame(*node, "other", counter("again"));
    engine.Step(2 * engine::frameSeconds);
    EXPECT_EQ(counts["frame"] * 10 + counts["again"], 22);
    engine.PopScene();
}
