-- Until a monster of the world map rises again: the building's own time, more with each death, up to a limit.
{
    Exploremap_bgResId = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26},  -- picture of each map
    MapMonster_DeadTimeMax = 3600, MapMonster_DeadTimeGrow = 60,

    Combat_RoundTime = 180,  -- longest round on a land, in seconds
    Raid_CombatFieldId = 1, Raid_CombatMaxTime = 180,
    Raid_InvestigateCdTime = 300,  -- between two spies
}
