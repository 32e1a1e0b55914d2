// Receives lists of rewards and keeps them by their keys. The server sends such a list before the reply that
// contains its key.
#include "native/network.h"
#include "native/tags/session.h"
#include "rules/economy/dropmanager.h"

namespace {
const ManagerPart<DropManager> dropManagerPart{[] {
    NetWork::getInstance()->RegService(MSG_TAG::Remote_DropInfo, [](const TqrNetMsg& msg) {
        int64_t key = msg.ReadLLong();
        DropList drops(static_cast<size_t>(msg.ReadCount()));
        for (Drop& drop : drops) {
            drop.type = msg.ReadLLong();
            drop.param = msg.ReadLLong();
            drop.amount = msg.ReadNumber();
        }
        Drops().StoreRemoteDrop(key, std::move(drops));
    });
}};
}  // namespace
