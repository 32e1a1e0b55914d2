-- The forge: the last seconds of a work that cost nothing to skip, how many minutes more a piece of gold buys, and what each
-- further place costs (by the number of open ones, from none).
{
    War_Forege_FreeTime = 300, War_Forege_SpeedForgeEquip = 3, War_Forege_SloxOpen = {0, 100, 300, 600},
}
