-- Until a monster of the world map rises again: the building's own time, more with each death, up to a limit.
{
    Exploremap_bgResId = {},  -- pictures of maps that share one; others have their own
    MapMonster_DeadTimeMax = 3600, MapMonster_DeadTimeGrow = 60,

    Combat_RoundTime = 180,  -- longest round on a land, in seconds
    Raid_CombatFieldId = 1, Raid_CombatMaxTime = 180,
    Raid_InvestigateCdTime = 300,  -- between two spies
}
