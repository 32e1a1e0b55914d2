// Receives lists of rewards and keeps them by their keys. The server sends such a list before the reply that
// contains its key.
#include "message/activity.h"
#include "native/network.h"
#include "rules/economy/dropmanager.h"

namespace {
const ManagerPart<DropManager> dropManagerPart{[] {
    NetWork::getInstance()->RegService(push::Remote_DropInfo::messageTag, [](const TqrNetMsg& message) {
        auto content = push::Remote_DropInfo::Read(message);
        Drops().StoreRemoteDrop(content.key, std::move(content.rewards));
    });
}};
}  // namespace
