{ plot = 8021, plot2 = 8022, guide1 = { direction = 1, hideMask = 1 }, guide2 = { direction = 1, hideMask = 1 } }
