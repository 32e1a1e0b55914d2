-- The forge: the last seconds that can be skipped for free, the minutes that a diamond skips, and the prices of additional places by
-- the number of open ones.
{
    War_Forege_FreeTime = 300, War_Forege_SpeedForgeEquip = 3, War_Forege_SloxOpen = {0, 100, 300, 600},
}
