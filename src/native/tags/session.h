// Message tags of the connection and of services that every scene needs, shared with the game server.
// A tag is its manager's base plus an offset; never change one.
#pragma once

namespace MSG_TAG {

enum : int {
    MsgTag_System = 0,
    MsgTag_Net = 256,
    MsgTag_Session = 512,
    MsgTag_DBCache = 768,
    MsgTag_Logic = 1024,
    MsgTag_Main = 1280,
    MsgTag_Distinct = 1536,

    MsgTpSocketConnect = MsgTag_Net + 1,
    MsgTpSocketDisConnect = MsgTag_Net + 2,
    MsgTpSessionConnect = MsgTag_Net + 3,
    MsgTpChannelLogin = MsgTag_Session + 5,
    MsgTpLogicPlayerLogin = MsgTag_Logic + 1,
    MsgTpLogicPlayerLogout = MsgTag_Logic + 2,
    MsgTpLogicSyncData = MsgTag_Logic + 3,
    MsgTpLogicSyncDataByFilter = MsgTag_Logic + 6,

    Error = 7936,
    BugReport = 7937,
    MsgError = 7938,

    Mgr_Timer = 8448,

    Mgr_Cheat = 8960,
    Cheat_ModifyData = Mgr_Cheat + 1,

    Mgr_Base = 9728,
    Base_ClientChangeData = Mgr_Base + 1,
    Base_ClientChangeDsData = Mgr_Base + 2,
    Base_ClientOpt = Mgr_Base + 3,
    Base_ClientVersion = Mgr_Base + 4,
    Base_Name = Mgr_Base + 5,
    Base_PushFloatMsg = Mgr_Base + 6,
    Base_ReqOtherPlayerInfo = Mgr_Base + 7,
    Base_TimeSync = Mgr_Base + 8,
    Base_VersionCheck = Mgr_Base + 9,
    Base_LsTempData = Mgr_Base + 11,

    Mgr_Remote = 10240,
    Remote_DropInfo = Mgr_Remote + 1,
};

}  // namespace MSG_TAG
