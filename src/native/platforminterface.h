// The interface to the channel's kit: the software of the store that a build is made for, with its logins,
// payments and accounts.
//
// An operation is sent to the kit as a message: its type is the operation, its body one value tree. The kit
// replies later with messages whose tags are in PlatService; NetWork passes them to their services.
#pragma once
#include <memory>

#include "native/netmsg.h"

enum PlatOpt : int {
    OptTp_PreInit = 99,
    OptTp_Init,
    OptTp_Login,
    OptTp_Logout,
    OptTp_AccountCenter,
    OptTp_UserInfo,
    OptTp_Pay,
    OptTp_Exit,
    OptTp_ServiceCenter,
    OptTp_PrePay,
    OptTp_Binding,
    OptTp_Facebook,
    OptTp_Fuckout,
    OptTp_CustomerService,
};

namespace PlatService {
enum : int {
    Status = 201,  // status, running operation, last operation, its error text, a table of values
    Notice = 202,  // a text for the player
    Event = 203,   // one word
};
}

class PlatformKit {
  public:
    virtual ~PlatformKit() = default;
    virtual void Take(const TqrNetMsg& message) = 0;
};

class IPlatformInterface {
  public:
    static IPlatformInterface& getInstance();

    // "WIFI" if data costs the player nothing, otherwise the kind of mobile network. The port for the device
    // keeps it up to date.
    const std::string& GetNetWorkStatus() const { return networkKind; }
    std::string networkKind = "WIFI";

    bool IsPlatformExist() const { return kit_ != nullptr; }
    void SendPlatformMsg(const TqrNetMsg& message);
    const std::shared_ptr<PlatformKit>& Kit() const { return kit_; }
    // Called before the game starts, and by tests.
    void SetKit(std::shared_ptr<PlatformKit> kit) { kit_ = std::move(kit); }

  private:
    std::shared_ptr<PlatformKit> kit_;
};
