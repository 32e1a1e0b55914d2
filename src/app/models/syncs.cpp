// Receives the server's changes to the player's records.
#include "native/network.h"
#include "native/tags/session.h"
#include "rules/records/playerdatamgr.h"

namespace {
const ManagerPart<PlayerDataMgr> playerDataMgrPart{[] {
    NetWork::getInstance()->RegService(MSG_TAG::MsgTpLogicSyncData,
                                       [](const TqrNetMsg& m) { GetManager<PlayerDataMgr>().OnSyncData(m); });
    NetWork::getInstance()->RegService(MSG_TAG::MsgTpLogicSyncDataByFilter, [](const TqrNetMsg& m) {
        GetManager<PlayerDataMgr>().OnSyncDataByFilter(m);
    });
}};
}  // namespace
