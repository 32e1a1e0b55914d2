{ -- The work queue, at the upper right of the city.
    viewName = "city.uicity", direction = "LEFT",
    acPot = { x = 1, y = 1 }, rect = { x = -94, y = -142, width = 90, height = 88 }, touchArea = { x = -88, y = -136, width = 78, height = 76 },
}
