-- Events and offers.
{
    -- Positions of tabs in the activity centre that differ from the default, by key.
    War_ActivityName_index = {},

    -- The diamonds that players get for the day's first purchase, in percent of the usual number.
    Payment_DailyFirstPayRatio = 150,

    -- The heroes of the ranking event. The event's second reward (item 194) lets the player choose one of them. Its red dot can be shown
    -- until LastTime seconds after a season's start.
    Activity_LimitedHero_Show = {514, 522, 531, 541}, Activity_LimitedHeroLastTime = 604800,
    Activity_LimitedHero_Points = {1, 3, 10},  -- score for each recruited hero, by the kind of recruitment
}
