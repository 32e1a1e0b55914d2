-- Titles, posts and the exchange shop of the war between countries. Durations are seconds.
{
    War_ChariotWarTitleLeveLimit = 3,  -- the title from which chariots may be built
    WarServant_Authority_ChangeDesc = 16, WarServant_InspireSkillId = 63101,
    -- Prices of the exchange shop by how often the player has bought today; buying heats it up until it must cool down.
    WarShop_SellExpensive = {[0] = 1, [10] = 1.2, [20] = 1.5, [35] = 2, [50] = 3},
    WarShop_CdTimeLimit = 3600, WarShop_ClearCdCost = 120, WarShop_CriticalMax = 20,
}
