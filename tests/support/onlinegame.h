// The whole client, logged in to a development server of its own, on an empty scene.
//
//     struct Gifts : OnlineGame {};
//     TEST_F(Gifts, ...) { Open("demo.uigift", 3); Tap("btGet"); EXPECT_TRUE(Until([&] { return
//     !Shows("btGet"); })); }
#pragma once
#include "devserver/server.h"
#include "support/game.h"

class OnlineGame : public Game {
  protected:
    void SetUp() override;
    void TearDown() override;
    dev::World& World() { return *server.FirstLord(); }  // changes reach the client with SyncWorld
    void SyncWorld();
    void GoOnAt(int64_t moment);  // the server's clock is put there, and the client's follows
    void SyncClock();
    void ThinOut();  // each team has a place left, and room for more soldiers on the others
    void LeaveWar();  // no season runs any more
    dev::Lord& Comrade(const std::string& name);  // another lord, of the same country

    dev::Server server;
    std::string account = "lord";  // "new...": his first days
};
