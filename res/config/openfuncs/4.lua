{ -- The work queue, at the upper right of the city.
    viewName = "city.uicity", direction = "LEFT",
    acPot = { x = 1, y = 1 }, rect = { x = -106, y = -160, width = 100, height = 100 }, touchArea = { x = -100, y = -154, width = 88, height = 88 },
}
