-- The country war, as this project plays it until the game server says otherwise.
{
    Default_Warmap_Scale = 0.6,
    RecoverMinDurable = 0.02, War_RecoverDefenceNpc = 0.05,  -- shares that come back each minute
    War_TransTeamGold = 10, War_TransTeamSilver = 50,
    War_CityShadowAmount = 1, War_CityPowerShadowAmount = 2,
    War_Mini_Map_Icon = {"minicity1.png", "minicity1.png", "minicity2.png", "minicity2.png", "minicity3.png", "minicity3.png", "minicity4.png"},
    War_GiveupCityPowerReturndSiver = 100,
    War_Upgradebuild_CostSilver = 100, War_Upgradebuild_ClearColdtime = 60, War_Citybuild_MaxColdTime = 3600,
    War_Upgradebuild_AddExp = 10, War_Upgradebuild_CityDevote = 10, War_Upgradebuild_CountryDevote = 10,
    WarTreasure_BoxLimitTime = 3600,
    WarCountryRes_BuildTime = 7200, WarCountryRes_TotalTime = 14400, WarCountryRes_SkipPlayerCityList = {},

    -- The war's lessons: cities of their own, each standing on a city of the player's country. The first and the capital
    -- are held from the beginning; the others open with the king's tasks.
    War_Guide_city_list = {3001, 3002, 3003, 3004, 3005, 3006},
    War_Guide_city_mapping = {
        {104, 105, 106, 107, 101, 1}, {204, 205, 206, 207, 201, 2}, {304, 305, 306, 307, 301, 3},
        {404, 405, 406, 407, 401, 4}, {504, 505, 506, 507, 501, 5}, {604, 605, 606, 607, 601, 6},
    },
    War_Guide_Mapping_FirstBoxCityId = {3002, 3005, 3006},
    War_Guide_citys = {
        [3001] = {name = "边境渔村", level = 1, army = 1, force = 10, durable = 0},
        [3002] = {name = "边境渡口", level = 1, army = 1, force = 10, durable = 0, guideTasks = {50104}},
        [3003] = {name = "边境麦田", level = 1, army = 1, force = 10, durable = 0, guideTasks = {50120}},
        [3004] = {name = "边境磨坊", level = 1, army = 1, force = 10, durable = 0, guideTasks = {50130}},
        [3005] = {name = "边境要塞", level = 3, army = 13, force = 90, durable = 2000, guideTasks = {50150}},
        [3006] = {name = "王城", level = 5, army = 15, force = 150, durable = 10000},
    },
}
