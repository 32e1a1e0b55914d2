-- Events and offers.
{
    -- Positions of tabs in the activity centre that differ from the default, by key.
    War_ActivityName_index = {},

    -- The diamonds from the day's first purchase, in percent.
    Payment_DailyFirstPayRatio = 150,

    -- The heroes of the ranking event; its second reward lets the player choose one of them (item 194). Then the seconds after a season's
    -- start during which its red dot is shown.
    Activity_LimitedHero_Show = {514, 522, 531, 541}, Activity_LimitedHeroLastTime = 604800,
    Activity_LimitedHero_Points = {1, 3, 10},  -- score for recruiting a hero, by way of recruiting
}
