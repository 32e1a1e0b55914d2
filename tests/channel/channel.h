// Runs the game as the build of one channel, with its test kit, the account server and the
// game server in this process.
//
//     struct Orders : ChannelGame {};
//     TEST_F(Orders, ...) { Start("pelmoIOS"); EnterGame(); ... kit->LastOperation(OptTp_Pay) ... }
#pragma once
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/testchannel.h"
#include "devserver/server.h"
#include "devserver/web/accountserver.h"
#include "support/game.h"

class ChannelGame : public Game {
  protected:
    void SetUp() override;
    void TearDown() override;

    void Start(const std::string& channel);  // shows the login scene and creates `kit`
    void EnterGame();  // waits for the login and presses the button
    static bool IsOnMap();  // on a map or in the city
    static bool IsInGame() { return RunUntil(IsOnMap); }
    static int Stage() { return GetManager<LoginManager>().loginSta; }
    dev::RealmView& World() { return *server.FirstLord(); }

    dev::Server server;
    std::unique_ptr<AccountServer> accounts;
    std::shared_ptr<TestKit> kit;
};
