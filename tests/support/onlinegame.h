// The whole client, logged in to its own development server, with an empty scene.
//
//     struct Gifts : OnlineGame {};
//     TEST_F(Gifts, ...) {
//         Open("demo.uigift", 3);
//         Tap("btGet");
//         EXPECT_TRUE(RunUntil([&] { return !Shows("btGet"); }));
//     }
#pragma once
#include "devserver/server.h"
#include "support/game.h"

class OnlineGame : public Game {
  protected:
    void SetUp() override;
    void TearDown() override;
    dev::RealmView& World() { return *server.FirstLord(); }  // call SyncWorld to send changes to the client
    void SyncWorld();
    // Changes a row, and sends the change to the client.
    template <class Kind>
    void Set(Kind& row, const typename Kind::Fields& fields) {
        row.Set(fields);
        SyncWorld();
    }
    void SetServerTime(int64_t moment);  // sets the server's clock; the client's clock follows
    void SyncClock();
    void MakeRoomInTeams();  // leaves a free slot in each team, and room for more soldiers in the other slots
    void LeaveWar();  // no season is running afterwards
    dev::Lord& AddCountryman(const std::string& name);  // another player of the same country

    dev::Server server;
    std::string account = "lord";  // names that begin with "new" start on the player's first day
};
