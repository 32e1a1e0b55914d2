-- The war's tutorial: the stories of the first battle and of the large city's, and where the hand points afterwards (`guide2`: the
-- button that shows a battle's fight).
{
    plot = 8021, plot2 = 8022,
    guide1 = { direction = "UP", hideMask = 1, acPot = { x = 0.5, y = 0.5 }, rect = { x = -73, y = -40, width = 146, height = 80 }, touchArea = { x = -65, y = -32, width = 130, height = 64 } },
    guide2 = { direction = "UP", hideMask = 1, acPot = { x = 0.5, y = 0.5 }, rect = { x = -73, y = -40, width = 146, height = 80 }, touchArea = { x = -65, y = -32, width = 130, height = 64 } },
}
