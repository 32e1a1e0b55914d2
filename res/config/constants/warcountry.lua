-- Titles, posts and the exchange shop of the war between countries. Durations are seconds.
{
    War_ChariotWarTitleLeveLimit = 3,  -- lowest title for building chariots
    WarServant_Authority_ChangeDesc = 16, WarServant_InspireSkillId = 10003,
    WarServant_KingTime = 86400, WarServant_AssembleTime = 600, WarServant_InspireTime = 600,
    WarServant_InspireAmount = 3,  -- inspirations of a country per day
    WarCamUnion_OfflineTime = 259200,  -- players who are offline for longer leave their war team
    War_ActivityCountryFight = 2,  -- number of cities that a country has to gain in a country fight
    War_MonsterHours = {9, 23},  -- first and last hour in which monsters attack villages; each attack is at half past the hour
    War_MonsterBossHours = {12, 21},
    War_EventScore = {win = 10, lose = 4, city = 50},
    War_FoodAllowance = 5000,  -- food for each level that a country is behind the first one
    -- Factors for the prices of the exchange shop by the number of the player's purchases today. Purchases heat the shop up until it must cool down.
    WarShop_SellExpensive = {[0] = 1, [10] = 1.2, [20] = 1.5, [35] = 2, [50] = 3},
    WarShop_CdTimeLimit = 3600, WarShop_ClearCdCost = 120, WarShop_CriticalMax = 20, WarShop_BuyCdTime = 300,
}
