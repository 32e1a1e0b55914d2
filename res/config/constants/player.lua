-- Offers that follow a rise of the lord's level: a monthly card, the growth plan.
{
    WarActivity_PopCardViewLevel = 5,
    WarActivity_PopGrowUpViewLevel = {10, 20, 30},
}
