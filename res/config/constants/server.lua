-- Constants for game servers; the client doesn't read them. Durations are in seconds. The values are chosen for this project, and a game server can
-- replace them.
{
    SvrTimeTp_Tick = 1, TimeSyncInterval = 60,
    Service_Global = 1, Service_Player = 2, CombatServiceAmount = 4,
    NoticeType_Global = 1, NoticeType_Campaign = 2,
    Notice_HeroQualityFour = 1, Notice_SoldierStarFive = 2, Notice_WarEmptyCityOccupy = 3, Notice_WarEnemyCityOccupy = 4,
    FloatMsg_RaidSucc = 3, FloatMsg_RaidFail = 4,

    -- The lands.
    BuildingOverDistance = 150, BuildingCurrencyMaxCollectTime = 43200, MoveConsumePrePixel = 0, TeamFoodCHARate = 0,

    -- Heroes, skills, the tavern, the training camp. Codes of the attributes that skills and equipment improve outside of fights.
    HeroSTRENGTH = 1, HeroCONSTITUTION = 2, HeroINTELLIGENCE = 3, HeroLEADERSHIP = 4,
    SkillMaxExp = 1000000, SkillResearchAmt = 3,
    TavernHalfPriceTime = 86400, TavernCriticalCrazy = 10,
    BootCamp_ResetTime = 86400, HomeBuildReduceByWarLevel = 0,
    Skill_SpType_Devote = 1, Skill_SpType_RaidRatio = 2, Skill_SpType_Coin = 3, Skill_SpType_Wood = 4, Skill_SpType_Stone = 5, Skill_SpType_Iron = 6,
    Skill_SpType_Crystal = 7, Skill_SpType_Exp = 8,
    Equip_SpType_DurReduce = 1, Equip_SpType_ExtraProb = 2, Equip_SpType_TiredReduce = 3, Equip_SpType_HeroExp = 4,

    -- Letters: the number that is kept, their lifetime, and their kinds.
    Mail_AmountLimit = 100, Mail_TimeLimit = 2592000,
    Mail_WriteCollect = 3, Mail_WriteGuildInvite = 4, Mail_WriteGuildKick = 5,
    Mail_WarAtkWin = 10, Mail_WarAtkLose = 11, Mail_WarDefWin = 12, Mail_WarDefLose = 13, Mail_WarCountryReward = 14, Mail_WarCountryExReward = 15,
    Mail_WarCountryRandReward = 16, Mail_WarCountryRankReward = 17,
    Mail_RaidAtkWin = 20, Mail_RaidAtkLose = 21, Mail_RaidDefWin = 22, Mail_RaidDefLose = 23, Mail_RaidAssistAtkWin = 24, Mail_RaidAssistAtkLose = 25,
    Mail_RaidAssistDefWin = 26, Mail_RaidAssistDefLose = 27, Mail_RaidInvestigate = 28, Mail_RaidStopAssistRaid = 29, Mail_RaidDispatchArmy = 30,
    Mail_RaidAssistDefence = 31, Mail_RaidStopAssistDefence = 32, Mail_RaidStopAssistDefenceLeader = 33,
    Mail_AimTask = 40, Mail_MonthlyReward = 41,
    Mail_WarMonsterCity = 50, Mail_WarCastellan = 51, Mail_WarPathBreakWin = 52, Mail_WarPathBreakLose = 53, Mail_WarLostCityWinReward = 54,
    Mail_WarLostCityLoseReward = 55, Mail_WarServantChange = 56, Mail_WarServantSalary = 57, Mail_WarServantSalaryDrop = 58,
    Mail_WarServantSalaryTime = 59, Mail_WarAllocateToJuniorCampaign = 60, Mail_WarEscapeWin = 61, Mail_WarEscapeDead = 62, Mail_WarEscapeAlive = 63,
    Mail_WarResultReward = 64, Mail_WarStayDown = 65, Mail_WarAlwaysStayDown = 66, Mail_WarUnionReward = 67, Mail_WarUpReward = 68,
    WarCamUnion_Mail_AcceptApply = 70, WarCamUnion_Mail_KickOut = 71, WarCamUnion_Mail_AutoLeave = 72,

    -- Alliances and countries.
    Guild_MemRecommondPushAmount = 8, Country_PushAmount = 20, Country_BorrowLendOver = 86400,
    DsPlace_PlayerLimit = 5000, DsPlace_PlayerSkipLimit = 4000,

    -- The war: its seasons, marches, cities and events.
    War_SeasonTime = 1209600, War_SeasonSleepTime = 43200, War_SeasonTotalTime = 1252800,
    War_CountryLimitLevel = 1, War_CountryRandReward = 0, War_ImmigrantCityTime = 3600,
    War_TeamMoveSpeed = 100, War_TeamMoveActPoint = 0, War_TeamAttackActPoint = 0, War_CastellanFightActPoint = 0,
    War_GridPixelWidth = 100, War_GridPixelHeight = 100,
    War_HolyIncomeIncrease = 100, War_PathBreakIncome = 0, War_KeepWinDebuff = {},
    War_WarCityBaoWeiDurCostAddRate = 0, War_WarCityJieDuanDurCostAddRate = 0,
    War_CityBattleRankLimitScore = 0, War_CityBattleMyTeamDeadExp = 0, War_CombatPathBreakMaxTime = 90,
    War_ActivityWeightMonster = 1, War_ActivityWeightHoly = 1, War_ActivityWeightNothing = 1, War_ActivityHolyCity = 1,
    War_ActivityMonsterRatio = 1, War_ActivityMonsterBossRatio = 1, War_ActivityMonsterBossPosMin = 1, War_ActivityMonsterBossPosMax = 5,
    War_ActivityMonsterBossCountryTimes = 1,
    War_ActivityCountryFightLastTime = 86400, War_ActivityCountryFightNotComplete = 0.5,
    War_ActivityCityJewel = 1, War_ActivityCityJewelLastTime = 3600, War_ActivityCityJewelRefreshTime = 600, War_ActivityCityJewelTakeLimit = 10,
    War_LostCityTime = 3600, War_LostCityMinDevoteReward = 1,

    -- Raids: stolen shares of the stored resources, protection, helpers.
    Raid_Ratio = 0.1, Raid_MaxRatio = 0.3, Raid_DefenceTime = 28800, Raid_UnderAttackProtect = 3600,
    Raid_AssistDispatchTimes = 5, Raid_InviteDispatchTimes = 5, Raid_AssistDefenceTimes = 5, Raid_InviteDefenceTimes = 5,
    Raid_MaxSite = 8, Raid_RobotMinAmt = 3,
}
