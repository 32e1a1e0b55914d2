-- Rule constants with values chosen for this project. A game server can replace them.
{
    Base_ChangeName_Gold = 200,
    Arena_UIHeroMoveTime = 1.2, Arena_ScoreRankAmount = 32,
    War_CountryIncomeShare = 5,  -- percent of the yield of a country's cities that each of its players gets
}
