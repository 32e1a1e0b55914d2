// A second player on another device: another process of this program, whose frames run in step with
// ours. The second player's part is a test of the same fixture. Its name begins with DISABLED_, so that
// it only runs in that process.
//
//     struct Friends : OnlineGame {
//         void SetUp() override { OtherDevice::ConnectToParent(server.Port()); OnlineGame::SetUp(); }
//     };
//     TEST_F(Friends, DISABLED_Bran) { ... ASSERT_TRUE(RunUntil([&] { return ShowsText("hello"); })); }
//     TEST_F(Friends, Meet) { OtherDevice bran("Friends.DISABLED_Bran", server); ...;
//     EXPECT_TRUE(bran.WaitUntilPassed()); }
#pragma once
#include "devserver/server.h"
#include "native/network.h"

class OtherDevice {
  public:
    OtherDevice(const std::string& test, dev::Server& server, const std::string& program = "/proc/self/exe");
    ~OtherDevice();
    bool WaitUntilPassed();  // runs frames until the other test has ended, and prints its log if it failed

    static bool IsChildProcess();
    // In the second player's process, makes connections to this port reach the server of the first process.
    static void ConnectToParent(int port);

  private:
    void Frame();
    void Leave();

    dev::Server& server_;
    const std::string log_;
    int line_ = -1, process_ = 0, exit_ = -1;
    uint32_t visits_ = 0;
    uint64_t timer_ = 0;
    std::string heard_;
    std::shared_ptr<NetWork::LocalServer> client_;
};
