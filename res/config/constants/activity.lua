-- Events and offers.
{
    -- Tabs of the activity centre that stand elsewhere than usual, by their keys.
    War_ActivityName_index = {},

    -- Percent of the diamonds that the day's first purchase brings.
    Payment_DailyFirstPayRatio = 150,

    -- Heroes that the ranking event shows: its second reward lets a player choose one of them (item 194). And how long its red dot may show
    -- from a season's start.
    Activity_LimitedHero_Show = {514, 522, 531, 541}, Activity_LimitedHeroLastTime = 604800,
    Activity_LimitedHero_Points = {1, 3, 10},  -- score for a hero recruited, by the style of recruiting
}
