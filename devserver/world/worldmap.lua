-- The first world map: the home city is known, and the first outpost; the treasure boxes are all there.
{
    mapOpen = { { mapId = 1, bonus = 0, treasure1 = 0, treasure2 = 0 } },
    building = { { tmplId = 1010001, status = 1 }, { tmplId = 1051001 } },
    -- Stories that wait at these outposts, and others that he has heard.
    lsTempData = {
        { type = 6, param = 1051005 }, { type = 6, param = 1051006 },
        { type = 8, param = 40002 }, { type = 8, param = 40012 }, { type = 8, param = 1, value = now },
    },
}
