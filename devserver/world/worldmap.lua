-- The first world map: the home city is known, the treasure boxes are all there.
{
    mapOpen = { { mapId = 1, bonus = 0, treasure1 = 0, treasure2 = 0 } },
    building = { { tmplId = 1010001, status = 1 } },
}
