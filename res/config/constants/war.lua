-- The country war. The values are chosen for this project, and a game server can replace them.
{
    Default_Warmap_Scale = 0.6,
    RecoverMinDurable = 0.02, War_RecoverDefenceNpc = 0.05,  -- shares of a wall and of a garrison that are restored each minute
    War_TransTeamGold = 10, War_TransTeamSilver = 50,
    War_CityShadowAmount = 1, War_CityPowerShadowAmount = 2,
    War_Mini_Map_Icon = {"minicity1.png", "minicity1.png", "minicity2.png", "minicity2.png", "minicity3.png", "minicity3.png", "minicity4.png"},
    War_GiveupCityPowerReturndSiver = 0.5,  -- share of the silver spent on a fief that is returned when the player gives the fief up
    War_Upgradebuild_CostSilver = 100, War_Upgradebuild_ClearColdtime = 60, War_Citybuild_MaxColdTime = 6000,
    War_Upgradebuild_AddExp = 10, War_Upgradebuild_CityDevote = 10, War_Upgradebuild_CountryDevote = 10,
    WarTreasure_BoxLimitTime = 3600,
    War_Upgradebuild_AddColdtime = 600,
    War_CityMoveTime = 3600, War_OccupyColdTime = 300,  -- cooldowns after moving to another city, and after giving up a fief
    War_IncomeMaxTime = 1209600,  -- limit for the yield of a fief's buildings that hasn't been collected: the longest season

    -- Times in battles for cities and barriers, in seconds, in the order of the constants: from the first arrival to the first turn; a turn at the
    -- gate; a turn in which a stone is thrown at the wall inside the city; the longest fight; the shortest turn; the pause after a turn; from a
    -- team's fight at the gate until it can fight there again.
    War_BattleWaitTime = 10, War_WarCityGateTime = 10, War_WarCityDurableTime = 6,
    War_CombatTurnTime = 90, War_CombatMinTurnTime = 10, War_CombatTurnDelayTime = 5, War_GateAskColdTime = 30,
    War_CombatFieldId = 1, War_CombatPathBreakFieldId = 1,
    War_BattleWinDevote = 20, War_BattleLoseDevote = 5, War_CityBattleRankAmount = 30,
    War_TeamDead = 600,  -- seconds until a beaten team revives
    War_ProtectLevel = {9, 14},  -- player levels; up to the first one, beaten teams revive for free in the first season

    -- Fatigue points for a victory, a defeat and a march. Then skills that weaken teams: tired ones, attackers that are cut off, defenders that are
    -- surrounded, teams in a city that favours the other side, and monsters. The city's number selects a skill from the last two lists.
    War_BattleWinTired = 2, War_BattleLoseTired = 5, War_MoveEndTired = 1,
    War_TiredDebuff = {100010},
    War_PathBreakDebuff = {level = 1, tmplId = 100020}, War_SurroundDebuff = {level = 1, tmplId = 100020},
    War_CityBuff = {{level = 1, tmplId = 100040}, {level = 1, tmplId = 100050}, {level = 1, tmplId = 100060}, {level = 1, tmplId = 100070}},
    War_MonsterCityBuff = {{level = 1, tmplId = 100040}, {level = 1, tmplId = 100050}},

    WarCountryRes_BuildTime = 7200, WarCountryRes_TotalTime = 14400, WarCountryRes_SkipPlayerCityList = {},

    -- The tutorial's cities. Each is shown at the position of a city of the player's country. The first one and the capital belong to the country
    -- from the start. Each of the others can be attacked while the player has one of its `guideTasks`. 3002 and 3003 open one after the other when
    -- the capital is safe, so that players who ignore the king's tasks can fight as well.
    War_Guide_city_list = {3001, 3002, 3003, 3004, 3005, 3006},
    War_Guide_city_mapping = {
        {104, 105, 106, 107, 101, 1}, {204, 205, 206, 207, 201, 2}, {304, 305, 306, 307, 301, 3},
        {404, 405, 406, 407, 401, 4}, {504, 505, 506, 507, 501, 5}, {604, 605, 606, 607, 601, 6},
    },
    War_Guide_Mapping_FirstBoxCityId = {3002, 3005, 3006},
    War_Guide_citys = {
        [3001] = {name = "边境渔村", level = 1, army = 1, force = 0, durable = 0},
        [3002] = {name = "边境渡口", level = 1, army = 21, force = 0, durable = 0, guideTasks = {
            50102, 50005, 50012, 50006, 50103, 50015, 50016, 50023, 50007, 50113, 50011, 50026, 50027, 50024, 50017, 50104, 50108}},
        [3003] = {name = "边境麦田", level = 1, army = 22, force = 0, durable = 0, guideTasks = {
            50102, 50005, 50012, 50006, 50103, 50015, 50016, 50023, 50007, 50113, 50011, 50026, 50027, 50024, 50017, 50104, 50108,
            50110, 50105, 50025, 50019, 50013, 50014, 50115, 50106, 50107, 50120}},
        [3004] = {name = "边境磨坊", level = 1, army = 23, force = 0, durable = 0, guideTasks = {50130}},
        [3005] = {name = "北境之地", level = 3, army = 24, force = 50, durable = 2000, guideTasks = {50150}},
        [3006] = {name = "王城", level = 5, army = 15, force = 100, durable = 10000, guideTasks = {50101}},
    },
}
