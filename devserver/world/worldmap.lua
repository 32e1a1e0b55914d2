-- The first world map: the home city is known, and the first outpost; the treasure boxes are all there.
{
    mapOpen = { { mapId = 1, bonus = 0, treasure1 = 0, treasure2 = 0 } },
    building = { { tmplId = 1010001, status = 1 }, { tmplId = 1051001 } },
    lsTempData = { { type = 6, param = 1051005 }, { type = 6, param = 1051006 } },  -- stories that wait at these outposts
}
