// A second player at a device of his own: another process of this program, whose frames keep step with ours. His part is a test of
// the same fixture, named DISABLED_ since nobody else runs it.
//
//     struct Friends : OnlineGame {
//         void SetUp() override { OtherDevice::SitDown(server.Port()); OnlineGame::SetUp(); }
//     };
//     TEST_F(Friends, DISABLED_Bran) { ... ASSERT_TRUE(Until([&] { return Tells("hello"); })); }
//     TEST_F(Friends, Meet) { OtherDevice bran("Friends.DISABLED_Bran", server); ...; EXPECT_TRUE(bran.HasPlayedHisPart()); }
#pragma once
#include "devserver/server.h"
#include "native/network.h"

class OtherDevice {
  public:
    OtherDevice(const std::string& test, dev::Server& server, const std::string& program = "/proc/self/exe");
    ~OtherDevice();
    bool HasPlayedHisPart();  // lets time pass until he has; his log tells what went wrong

    // In the other process: whoever connects to that port is led to the first one's server.
    static bool IsThis();
    static void SitDown(int port);

  private:
    void Frame();
    void Leave();

    dev::Server& server_;
    const std::string log_;
    int line_ = -1, process_ = 0, exit_ = -1;
    uint32_t visits_ = 0;
    uint64_t timer_ = 0;
    std::string heard_;
    std::shared_ptr<NetWork::Near> client_;
};
