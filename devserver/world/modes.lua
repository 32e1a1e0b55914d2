-- Game modes: the abyss is begun, a few fights of the arena are won, two castles may be spied out.
{
    abyss = { { tmplId = 1, layer = 3 } },
    lsarenaplayer = { { arenaTmplId = 1, score = 1180, winTimes = 7 } },
    raidtarget = {
        { dataId = 1, targetPlayerId = 90002, targetPlayerSite = 3204, targetPlayerName = "新月", targetPlayerLevel = 14, endTime = 4000000000, invCountryId = 2 },
        { dataId = 2, targetPlayerId = 90003, targetPlayerSite = 3305, targetPlayerName = "铁匠之子", targetPlayerLevel = 21, endTime = 4000000000, invCountryId = 3,
            targetPlayerWPTime = 4000000000 },
    },
}
