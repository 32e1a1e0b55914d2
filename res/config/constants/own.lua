-- Rule constants whose values are this project's own choice, until the game server says otherwise.
{
    Base_ChangeName_Gold = 200,
    Arena_UIHeroMoveTime = 1.2, Arena_ScoreRankAmount = 32,
    War_CountryIncomeShare = 5,  -- percent of what a country's cities yield, to each of its lords
}
