-- Rule constants. Durations are in seconds.
-- Given: everything. The game server has copies of these (docs/data.md).
{
    BuildingCurrencyGatherTime = 10800, BuildingCurrencyGatherToken = 6, BuildingCurrencyGatherCd = 600,

    CombatSource_Normal = 1, CombatSource_Raid = 2, CombatSource_War = 3, CombatSource_MapMonster = 4,
    CombatSource_WarPathBreak = 5, CombatSource_WarCastellan = 6, CombatSource_WarServant = 7, CombatSource_WarArena = 8,
    CombatSource_Abyss = 9,
    CombatProtect_Normal = 0, CombatProtect_RaidAtk = 0, CombatProtect_RaidDef = 0, CombatProtect_War = 0,
    CombatProtect_Monster = 0, CombatProtect_WarCastellan = 0, CombatProtect_WarPathBreak = 0,

    PreCostDef_Currency = 1, PreCostDef_TeamStatus = 2, PreCostDef_PlayerData = 4, PreCostDef_Item = 8, PreCostDef_CurrencyAdd = 16,

    HeroAmountLimit = 200, HeroSaleSkill = 800, HeroTrainTime = 18000,
    HeroTalendRandCost = {[2] = 5, [3] = 28, [4] = 68, [5] = 198, [6] = 398},  -- by hero quality
    InstantSoldierTrainPrice = 1, TeamSoldierAmount = 5, MaxTeamSoldierAmount = 5,
    TavernNormalPay = 250, TavernVIPPay = 1500, TavernVVIPPay = 208, TavernVVIPCrazyPay = 1988, TavernVIPCoupon = 174,
    SoldierResetRevertCost = 800, ActPoint_RecoverTime = 600, ActPoint_RecoverPoint = 1,
    Mail_PushAmount = 8, Mail_WriteSolo = 1, Mail_WriteGuild = 2,
    Team_ReliveCostTime = 60, Team_ReliveCost = {0, 0, 5, 5, 10, 10, 20, 20, 30, 30, 50, 70, 90},

    Country_RedItemTmplId = 100, Country_RedTotleRobTime = 10, Country_BorrowTotleLend = 3, Country_BorrowDown = 10,

    GuildWar_Timeout = 172800,
    War_FirstSeasonHour = {10, 15, 20},
    War_ArmyMoveTime = 15, War_PathBreakMoveTime = 20, War_IncomeTime = 3600, War_CastellanIncomeTime = 1800,
    War_BattleDoubleTiredTime = {from = {hour = 0, min = 0, second = 0}, to = {hour = 9, min = 0, second = 0}},
    War_TiredReduceTime = 300, War_TiredReduceItem = 101,
    War_WarCitySignCityEffectTime = 60, War_WarCitySignCityTime = 600,
    War_CastellanTime = 36000, War_CastellanProtectTime = 3600, War_CastellanIncomeIncrease = 500,
    War_ActivityHolyLastTime = 3600, War_ActivityHolyStartHour = 18, War_ActivityMonsterLastTime = 600,
    War_ActivityCityBigJewelMaxValue = {50, 50, 50, 50, 50, 50, 50, 50, 50},
    Raid_DispatchTime = 300, Raid_InvestigateValidTime = 3600, Raid_DispatchActPt = 10,
    Raid_TruceTime = {from = {hour = 0, min = 0, second = 0}, to = {hour = 9, min = 0, second = 0}},

    EquipRand_BlackSmithLv = 10, EquipRand_BlackChartSmithLv = 8,
    Abyss_NotQuickPassReduce = 500, Abyss_OpenLevel = 19,
    BarrackBuyReduceByMonthlyCard = 0.8,
    FoodAllowanceTime = {43200, 64800, 75600}, FoodAllowanceTakeTime = 7200,
    WarCamUnion_OpenWarLevel = 2, WarCamUnion_CreateGold = 100,

    TEAM_STATUS_IDLE = 0, TEAM_STATUS_GATHER = 1, TEAM_STATUS_COMBAT = 3, TEAM_STATUS_RAID = 4, TEAM_STATUS_DEAD = 5,
    TEAM_STATUS_PATHBREAK = 6, TEAM_STATUS_NOTIDLE = 255, TEAM_STATUS_WAR = 258, TEAM_STATUS_LOCKSOLDIER = 512,
    TEAM_STATUS_STATIONED = 1024, TEAM_STATUS_WARDEAD = 2048, TEAM_STATUS_LOCKCHANGE = 2304,
    TEAM_STATUS_WARIDLEMASK = 2559,

    -- The price of reviving a team immediately; n is the number of the player's revivals on that day + 1.
    GetReliveCost = function(n, seconds)
        local cost = {0, 0, 5, 5, 10, 10, 20, 20, 30, 30, 50, 70, 90}
        return math.ceil(seconds / 60) * cost[math.min(n, #cost)]
    end,
    War_MonsterCityAmount = function(city, info)
        return math.floor(math.min(city.monstermax, (city.monsteramt or 10) + 3 * info.teamAmt))
    end,
    War_MonsterCityBossAmount = function(city, info)
        return math.floor(math.min(city.monstermax, (city.monsteramt or 10) + 1.5 * info.teamAmt))
    end,
}
