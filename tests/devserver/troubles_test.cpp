// Ordinary problems of the computer that runs the server: it sleeps, its disk is full, its clock was wrong,
// the server is started twice, or the world was saved by an older version.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "base/scheduler.h"
#include "devserver/features/payments.h"
#include "devserver/newworld.h"
#include "devserver/people.h"
#include "devserver/rawclient.h"
#include "devserver/servertest.h"
#include "message/activity.h"
#include "message/session.h"
#include "record/activity.h"
#include "record/alliance.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/social.h"
#include "rules/clock/servertime.h"

namespace {

using namespace dev;

constexpr int64_t hour = 3600;

struct Troubles : ServerTest {
    const std::string file = testing::TempDir() + std::to_string(getpid()) + "troubles.realm",
                      earlier = file + "2";

    void SetUp() override {
        ServerTest::SetUp();
        Forget();
    }
    void TearDown() override {
        Forget();
        ServerTest::TearDown();
    }
    void Forget() const {
        for (const std::string& name : {file, earlier, file + ".unreadable"})
            for (const char* part : {"", "-wal", "-shm", "-lock"}) std::filesystem::remove(name + part);
    }
    static void Frame() { base::TheScheduler().Advance(0); }
    static int64_t TimeToldLast(const RawClient& device) {
        std::string_view bytes = device.heard;
        int64_t time = 0;
        for (TqrNetMsg message; TqrNetMsg::ExtractFirst(bytes, message);)
            if (message.Tag() == MSG_TAG::Base_TimeSync) time = message.ReadLLong();
        return time;
    }
};

// Each call of MonotonicTime() advances the time by 0.1 s.
struct SlowClock : base::ManualClock {
    using ManualClock::ManualClock;
    double passed = 0;
    double MonotonicTime() override { return passed += 0.1; }
};

}  // namespace

TEST_F(Troubles, AWorldHasOneServer) {
    auto first = std::make_unique<Server>(0, file);
    const auto refusal = [](const std::function<void()>& start) -> std::string {
        try {
            start();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_NE(refusal([&] { Server(0, file); }).find("./play --join"), std::string::npos);
    EXPECT_NE(refusal([&] { ReplaceWorld(file, earlier); }), "")
        << "a world that has a server can't be replaced";
}

TEST_F(Troubles, PlayersAreOfflineAfterTheServerWasKilled) {
    Server server(0, file);
    RawClient device(server);
    device.LogIn("lord");
    Frame();
    Lord& lord = server.FindOrCreateLord("lord");
    ASSERT_EQ(FoundAlliance(lord), "");
    EXPECT_EQ(lord.FindOrThrow<record::guildmember>().lastOnline(), 0);
    Frame();
    for (const char* part : {"", "-wal"}) std::filesystem::copy_file(file + part, earlier + part);
    EXPECT_GT(Server(0, earlier).FindOrCreateLord("lord").FindOrThrow<record::guildmember>().lastOnline(), 0);
}

TEST_F(Troubles, AWorldIsReplacedCompletelyOrNotAtAll) {
    const auto lords = [](const std::string& world) { return Server(0, world).realm.Lords().size(); };
    constexpr int64_t diamonds = 4;
    {
        Server server(0, file);
        const int64_t buyer = server.FindOrCreateLord("new payer").playerId();
        PayOrderNamedIn(server.realm, MakeOrder(server.realm, buyer, diamonds, 6800));
    }
    std::filesystem::create_directory(earlier + ".new");  // makes the copy fail, like a full disk
    std::ofstream(earlier + ".new/file") << "x";
    EXPECT_THROW(ReplaceWorld(file, earlier), std::exception);
    std::filesystem::remove_all(earlier + ".new");
    EXPECT_EQ(lords(file), 1U);

    for (const bool wasThere : {false, true, false}) {  // whether the player logs in to the new world
        ReplaceWorld(file, earlier);
        EXPECT_EQ(lords(earlier), 1U) << "a new world without players doesn't replace an earlier one";
        Server server(0, file);
        EXPECT_TRUE(server.realm.Lords().empty());
        if (!wasThere) continue;
        Server::HandleLogin(server.FindOrCreateLord("new payer"));
        EXPECT_EQ(SendRequest(server.FindOrCreateLord("new payer"), request::Activity_YuChongZhiReward()),
                  "");
    }
    Server server(0, file);
    Lord& payer = server.FindOrCreateLord("new payer");
    Server::HandleLogin(payer);
    EXPECT_EQ(payer.All<record::yuchongzhireward>({.nItemId = diamonds}).size(), 1U)
        << "purchases are delivered again in each new world";
}

TEST_F(Troubles, AnUnreadableWorldIsSetAsideForANewOne) {
    std::ofstream(file) << "a letter to my mother, which is long enough to be a page of it";
    EXPECT_THROW(Server(0, file), UnreadableWorld);
    ReplaceWorld(file, earlier);
    EXPECT_TRUE(std::filesystem::exists(file + ".unreadable"));
    EXPECT_FALSE(std::filesystem::exists(earlier));
    EXPECT_TRUE(Server(0, file).realm.Lords().empty());
}

TEST_F(Troubles, AfterSleepClientsAreAnsweredWhileTheWorldCatchesUp) {
    Server server;
    AddServerLords(server.realm);
    RawClient device(server);
    device.LogIn("lord");
    Frame();
    const size_t said = server.FirstLord()->All<record::talk>().size();
    SlowClock slow(noon);
    base::SetClock(&slow);
    slow.Advance(60 * hour);
    Frame();
    ASSERT_TRUE(server.realm.IsCatchingUp());
    int frames = 0;
    RawClient late(server);
    late.LogIn("lord late");
    for (int64_t before = 0; server.realm.IsCatchingUp(); ++frames) {
        EXPECT_EQ(late.ReceivedCount(MSG_TAG::MsgTpChannelLogin), 0)
            << "nobody is logged in while the world catches up";
        EXPECT_EQ(server.FirstLord()->All<record::talk>().size(), said)
            << "the server's lords don't talk while the world catches up";
        device.Send(request::Base_TimeSync{});
        Frame();
        const int64_t told = TimeToldLast(device);
        ASSERT_GE(told, before);
        before = told;
    }
    EXPECT_GT(frames, 10);
    while (server.realm.Now() < noon + 60 * hour) Frame();
    device.Send(request::Base_TimeSync{});
    Frame();
    EXPECT_EQ(TimeToldLast(device), noon + 60 * hour);
    EXPECT_GT(late.ReceivedCount(MSG_TAG::Error), 0) << "a waiting player is told the reason";
    Frame();
    EXPECT_EQ(late.ReceivedCount(MSG_TAG::MsgTpChannelLogin), 1);
    base::SetClock(&clock);
}

TEST_F(Troubles, ChangesThatAFullDiskDidntSaveArentSent) {
    auto server = std::make_unique<Server>(0, file);
    RawClient device(*server);
    device.LogIn("lord");
    Frame();
    server->worldFile->LimitSize(1);
    const std::string letter(100'000, 'x');
    server->realm.RunTransaction(*server->FirstLord(),
                                 [&] { server->FirstLord()->Add<record::talk>({.content = letter}); });
    device.heard.clear();
    for (int second = 0; second < 20; ++second) {
        device.Send(request::Base_TimeSync{});
        Frame();
        clock.Advance(1);
    }
    EXPECT_EQ(device.ReceivedCount(MSG_TAG::Base_TimeSync), 0);
    EXPECT_EQ(device.ReceivedCount(MSG_TAG::Error), 4) << "the player is told the reason every five seconds";
    server->worldFile->LimitSize(1'000'000);
    Frame();
    EXPECT_EQ(device.ReceivedCount(MSG_TAG::Base_TimeSync), 20);
    device.server->Leave();
    server = nullptr;
    Server again(0, file);
    EXPECT_TRUE(again.FindOrCreateLord("lord").FindOne<record::talk>({.content = letter}));
}

// The clock is corrected while the server runs, or before its next start.
TEST_F(Troubles, SettingTheClockBackStopsNothing) {
    for (const bool restarts : {false, true}) {
        Forget();
        clock.SetDeviceTime(noon + 29 * hour);
        auto server = std::make_unique<Server>(0, file);
        Frame();
        const int64_t reached = server->realm.Now();
        auto& work = server->FindOrCreateLord("lord").Add<record::trainsoldier>({.endTime = reached + 1200});
        Frame();
        const int64_t id = work.id();
        clock.SetDeviceTime(noon + 60);
        if (restarts) {
            server = nullptr;
            server = std::make_unique<Server>(0, file);
        }
        Frame();
        EXPECT_GE(server->realm.Now(), reached);
        Lord& lord = server->FindOrCreateLord("lord");
        {
            ScopedRecordSource scope(lord);
            EXPECT_EQ(ServerDate().hour, 12) << "the server's hour follows the clock";
        }
        ASSERT_TRUE(lord.Find<record::trainsoldier>(id));
        clock.Advance(1201);
        Frame();
        EXPECT_FALSE(lord.Find<record::trainsoldier>(id)) << restarts;
    }
}

TEST_F(Troubles, SettingTheClockForwardEndsNothing) {
    constexpr int64_t month = 30 * 24 * hour;
    for (const bool restarts : {false, true}) {
        Forget();
        clock.SetDeviceTime(noon);
        auto server = std::make_unique<Server>(0, file);
        const auto lookAt = [&](int64_t time) {
            server->FindOrCreateLord("lord").FindOrThrow<record::player>().Add({.exp = 1});
            if (restarts) server = nullptr;
            clock.SetDeviceTime(static_cast<double>(time));
            if (restarts) server = std::make_unique<Server>(0, file);
            Frame();
            return server->realm.Now();
        };
        Frame();
        EXPECT_EQ(lookAt(noon - month), noon) << restarts;
        clock.Advance(hour);
        Frame();
        EXPECT_EQ(server->realm.Now(), noon + hour) << "the server's time goes on";
        EXPECT_EQ(lookAt(noon + 2 * hour), noon + 2 * hour) << restarts;
        ScopedRecordSource scope(server->FindOrCreateLord("lord"));
        EXPECT_EQ(ServerDate().hour, 14);
    }
}

TEST_F(Troubles, YearsOfAWrongClockAreSkipped) {
    constexpr int64_t day = 24 * hour, years = 9 * 365 * day;
    for (const bool restarts : {false, true}) {
        Forget();
        clock.SetDeviceTime(noon - years);
        auto server = std::make_unique<Server>(0, file);
        Frame();
        server->FindOrCreateLord("lord");
        Frame();
        if (restarts) server = nullptr;
        clock.SetDeviceTime(noon);
        if (restarts) server = std::make_unique<Server>(0, file);
        Frame();
        EXPECT_EQ(server->realm.Now(), noon - years) << restarts;
        ScopedRecordSource scope(server->FindOrCreateLord("lord"));
        EXPECT_EQ(ServerDate().hour, 12);
        const int64_t reached = server->realm.Now();
        clock.Advance(day);
        Frame();
        EXPECT_EQ(server->realm.Now(), reached + day) << "the server's time goes on";
    }
}

TEST_F(Troubles, ExtendedLinesOfTasksContinueInOldWorlds) {
    constexpr int64_t fifthLand = 50611, sixthLand = 50412, waits = 65000, lastOne = 65110;
    {
        Server old(0, file);
        Lord& lord = old.FindOrCreateLord("lord");
        lord.DeleteAll<record::task>();
        lord.Add<record::task>({.tmplId = fifthLand, .value = -1});
        lord.Add<record::task>({.tmplId = waits, .value = -1, .completeTmplId = waits});
        lord.Add<record::task>({.tmplId = lastOne, .value = -1});
        old.worldFile->Save();
    }
    Server now(0, file);
    Lord& lord = now.FindOrCreateLord("lord");
    Server::HandleLogin(lord);
    EXPECT_EQ(lord.FindOrThrow<record::task>({.tmplId = sixthLand}).value(), 0);
    EXPECT_EQ(lord.FindOrThrow<record::task>({.tmplId = waits}).completeTmplId(), waits)
        << "the completed task waits until its reward is taken";
    EXPECT_EQ(lord.FindOrThrow<record::task>({.tmplId = lastOne}).value(), -1);
}
