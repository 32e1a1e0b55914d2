-- The lands. Beaten monsters stay away for some time. MapMonster_DeadTime…: how much this time grows with each further victory, and its limit.
{
    Exploremap_bgResId = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26},  -- picture of each map
    MapMonster_DeadTimeMax = 3600, MapMonster_DeadTimeGrow = 60,
    Resource_Get_Times = 3,  -- how often a day players can give up a field

    Combat_RoundTime = 180,  -- longest round of a fight in the lands, in seconds
    Raid_CombatFieldId = 1, Raid_CombatMaxTime = 180,
    Raid_InvestigateCdTime = 300,  -- seconds until the player can send spies again
}
