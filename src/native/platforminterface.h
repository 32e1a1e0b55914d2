// The bridge to the channel's kit: the software of the shop that a build is made for, with its logins,
// payments and accounts.
//
// An operation goes to the kit as a message: its type is the operation, its body one value tree. The kit
// answers later, through the services of the socket client that PlatService names.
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

    // "WIFI" where data costs the player nothing, else the kind of his mobile network. The device's port keeps it right.
    const std::string& GetNetWorkStatus() const { return networkKind; }
    std::string networkKind = "WIFI";

    bool IsPlatformExist() const { return kit_ != nullptr; }
    void SendPlatformMsg(const TqrNetMsg& message);
    const std::shared_ptr<PlatformKit>& Kit() const { return kit_; }
    void SetKit(std::shared_ptr<PlatformKit> kit) {
        kit_ = std::move(kit);
    }  // before the game starts; tests change it

  private:
    std::shared_ptr<PlatformKit> kit_;
};
