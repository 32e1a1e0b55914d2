-- The war's tutorial: `plot` is the story of the first battle, `plot2` the one of the battle for the large city. `guide1` and `guide2` describe
-- where the tutorial's hand points after these stories. `guide2` is the button that shows a battle's fight.
{
    plot = 8021, plot2 = 8022,
    guide1 = { direction = "UP", hideMask = 1, acPot = { x = 0.5, y = 0.5 }, rect = { x = -73, y = -40, width = 146, height = 80 }, touchArea = { x = -65, y = -32, width = 130, height = 64 } },
    guide2 = { direction = "UP", hideMask = 1, acPot = { x = 0.5, y = 0.5 }, rect = { x = -73, y = -40, width = 146, height = 80 }, touchArea = { x = -65, y = -32, width = 130, height = 64 } },
}
