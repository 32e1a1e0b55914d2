#include "native/platforminterface.h"

IPlatformInterface& IPlatformInterface::getInstance() {
    static auto* bridge = new IPlatformInterface;
    return *bridge;
}

void IPlatformInterface::SendPlatformMsg(const TqrNetMsg& message) {
    if (auto kit = kit_) kit->Take(message);
}
