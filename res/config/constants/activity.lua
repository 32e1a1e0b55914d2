-- Events and offers.
{
    -- Positions of tabs in the activity centre that differ from the default, by key.
    War_ActivityName_index = {},

    -- The diamonds that players get for the day's first purchase, in percent of the usual number.
    Payment_DailyFirstPayRatio = 150,

    -- The heroes of the ranking event, whose second reward lets the player choose one of them (item 194), and the seconds after a season's start
    -- during which the event's red dot is shown.
    Activity_LimitedHero_Show = {514, 522, 531, 541}, Activity_LimitedHeroLastTime = 604800,
    Activity_LimitedHero_Points = {1, 3, 10},  -- score for recruiting a hero, by way of recruiting
}
