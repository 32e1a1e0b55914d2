// Message tags of the home city, the world map and raids, shared with the game server.
// A tag is its manager's base plus an offset; never change one.
#pragma once

namespace MSG_TAG {

enum : int {
    Mgr_Map = 8192,
    Map_ChangeFog = Mgr_Map + 1,
    Map_ChallengeBorderGuard = Mgr_Map + 2,
    Map_CollectTreasureBox = Mgr_Map + 3,
    Map_PosMove = Mgr_Map + 6,
    Map_GoHome = Mgr_Map + 7,
    Map_InCity = Mgr_Map + 8,
    Map_TakeDiscoveryBonus = Mgr_Map + 9,
    Map_Monster = Mgr_Map + 10,
    Map_MonsterSaoDangPrepare = Mgr_Map + 11,
    Map_MonsterSaoDang = Mgr_Map + 12,

    Mgr_Building = 9216,
    Building_Occupy = Mgr_Building + 1,
    Building_BootCampBuy = Mgr_Building + 2,
    Building_OreCollect = Mgr_Building + 3,
    Building_Transfer = Mgr_Building + 4,
    Building_ResPointGather = Mgr_Building + 5,
    Building_ResPointAccel = Mgr_Building + 6,
    Building_OutpostOpen = Mgr_Building + 9,
    Building_Discover = Mgr_Building + 10,
    Building_AttrSchoolCombat = Mgr_Building + 11,
    Building_BrushCombat = Mgr_Building + 12,
    Building_CurrencyGather = Mgr_Building + 13,
    Building_CurrencyGatherAccel = Mgr_Building + 14,
    Building_GiveUpOccupy = Mgr_Building + 15,
    Building_ReplaceOccupy = Mgr_Building + 16,
    Building_ResPointCancel = Mgr_Building + 17,
    Building_ResPointCollect = Mgr_Building + 18,

    Mgr_Home = 11008,
    Home_BarrackDecompose = Mgr_Home + 1,
    Home_BarrackDraw = Mgr_Home + 2,
    Home_BarrackExchange = Mgr_Home + 3,
    Home_BuildingUpgrade = Mgr_Home + 4,
    Home_BuyTrainer = Mgr_Home + 5,
    Home_BuyWorker = Mgr_Home + 6,
    Home_CollectAll = Mgr_Home + 7,
    Home_Tavern = Mgr_Home + 8,

    Mgr_Raid = 12800,
    Raid_AssistDefend = Mgr_Raid + 1,
    Raid_AssistDispatch = Mgr_Raid + 2,
    Raid_Dispatch = Mgr_Raid + 3,
    Raid_Investigate = Mgr_Raid + 4,
    Raid_InvestigateRobot = Mgr_Raid + 5,
    Raid_PrepareDispatch = Mgr_Raid + 6,
    Raid_SetDefenceTeam = Mgr_Raid + 7,
    Raid_SetProtect = Mgr_Raid + 8,
};

}  // namespace MSG_TAG
