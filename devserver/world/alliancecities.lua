-- Cities that alliances fight for: the player's alliance holds five and has little force left.
{
    warmap = {
        { cityId = 101, guildId = 1, level = 1 }, { cityId = 102, guildId = 1, level = 1 }, { cityId = 112, guildId = 1, level = 1 }, { cityId = 115, guildId = 1, level = 1 },
        { cityId = 215, guildId = 1, level = 1 }, { cityId = 201, guildId = 0, level = 2 }, { cityId = 202, guildId = 2, level = 1 }, { cityId = 203, guildId = 3, level = 1 },
    },
    wardeclare = { { cityId = 203, guildId = 2 } },
    dsplayercity = {
        { memPlayerId = 2001, cityId = 101, cityWork = 2 }, { memPlayerId = 2002, cityId = 101, cityWork = 1 }, { memPlayerId = 2003, cityId = 101 },
    },
}
