#include "support/onlinegame.h"

#include <thread>

#include "app/controls/messagedelegate.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/login/loginmanager.h"
#include "devserver/features/warseason.h"
#include "native/tags/session.h"
#include "record/army.h"
#include "row/player.h"
#include "rules/clock/servertime.h"
#include "rules/clock/synctimer.h"
#include "rules/records/initialsync.h"

void OnlineGame::SetUp() {
    Game::SetUp();
    // One password for all accounts: hashing one per account takes a third of a short test's time.
    server.password = "any";
    auto& login = GetManager<LoginManager>();
    login.lockReset = true;  // enters no scene, because loading the city's pictures takes long
    login.loginSta = Sta_LsAllocate;
    login.Connect("127.0.0.1", server.Port());
    login.Login(account, server.password);
    ASSERT_TRUE(RunUntil([&] { return login.loginSta == Sta_LoginComplete; }));
    while (InitialSync::isReceiving) Step(0.5);
    Guides();  // the game's first scene starts them, too
    login.lockReset = false;
    engine::TheEngine().RunScene(engine::New<engine::Scene>("test"));
}

void OnlineGame::TearDown() {
    GetManager<LoginManager>().DoDisConnect();
    RunUntil([&] { return !server.FirstLord(); }, 1);
    Game::TearDown();
}

void OnlineGame::SyncWorld() {
    server.FirstLord()->SendChanges();
    for (int frame = 0; frame < 10; ++frame) {  // the same number of frames on every machine
        Step();
    }
    for (; server.HasDelayedMessages(); Step(0.05)) Step(0.1);
}

void OnlineGame::SetServerTime(int64_t moment) {
    server.realm.timeOffset += moment - ServerTime();
    SyncClock();
    ASSERT_TRUE(RunUntil([&] { return ServerTime() >= moment; }));
}

void OnlineGame::SyncClock() {
    SyncTimer.Reset();
    TellServer(request::Base_TimeSync{});
    ASSERT_TRUE(RunUntil([&] { return std::abs(ServerTime() - server.realm.Now()) < 5; }));
}

void OnlineGame::MakeRoomInTeams() {
    constexpr int64_t last = 4, some = 90;
    World().DeleteAll<record::teamsoldier>({.pos = last});
    for (auto* stack : World().All<record::teamsoldier>()) stack->Set({.amount = some});
    SyncWorld();
}

void OnlineGame::LeaveWar() {
    constexpr int64_t empty = 99;
    dev::LeaveWar(*server.FirstLord());
    dev::EnterSeason(*server.FirstLord(), empty);  // an unused season, for rows that a test adds
    SyncWorld();
}

dev::Lord& OnlineGame::AddCountryman(const std::string& name) {
    dev::Lord &player = *server.FirstLord(), &other = server.FindOrCreateLord("lord " + name);
    other.FindOrThrow<record::player>().Set({.name = name});
    if (other.FindOrThrow<row::dsplayerinfo>().countryId()) dev::LeaveWar(other);
    dev::EnterSeason(other, *player.RoomOf(dev::Room::Season));
    dev::JoinWar(other, player.FindOrThrow<row::dsplayerinfo>().countryId());
    return other;
}
