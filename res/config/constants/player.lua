-- Player levels at which offers appear: a monthly card, the growth plan.
{
    WarActivity_PopCardViewLevel = 5,
    WarActivity_PopGrowUpViewLevel = {10, 20, 30},
}
