-- The rows with which a new lord starts, besides the first team and a name. On the first land, the lord's own city is the first place to win back.
{
    player = { { dataId = playerId, level = 1, exp = 0, createTime = now, worker = 2, trainer = 1, coin = 2000, wood = 2000, stone = 1000,
        actionpt = 300, token = 30, challengeNum = 5, forgepos = 3, warGuide = 0, warGuideCamera = 0, warCount = 0 } },
    dsplayerinfo = { { infoPlayerId = playerId, warLevel = 1 } },
    map = { { mapId = 1 } },
    mapOpen = { { mapId = 1 } },
    building = { { tmplId = 1010001, status = 1 }, { tmplId = 1051001 } },
    homebuilding = {
        { tmplId = 101, level = 1 }, { tmplId = 102, level = 1 }, { tmplId = 106, level = 1 }, { tmplId = 107, level = 1 }, { tmplId = 108, level = 1 },
        { tmplId = 121, level = 1, refreshTime = now }, { tmplId = 122, level = 1, refreshTime = now }, { tmplId = 123, level = 1, refreshTime = now },
    },
    soldier = { { tmplId = 1101, level = 1 }, { tmplId = 1102, level = 1 } },
    homesoldier = { { tmplId = 1101, level = 1, amount = 40 }, { tmplId = 1102, level = 1, amount = 40 } },
    barrack = { { freeTime = 0 } },
    tavern = { { amount = 10, criticalCount = 9 } },  -- the first free draw of the best kind brings a hero
    playermail = { { type = 2 }, { type = 3 }, { type = 4 } },
    task = { { tmplId = 10001 } },
    plot = { { mapPlotId = 10001, combatPlotId = 10003 } },
    openfunc = { { index = 0, value0 = 4 } },
    lsTempData = {  -- stories that wait for the right moment
        { type = 5, param = 2 }, { type = 5, param = 4 }, { type = 5, param = 5 }, { type = 5, param = 6 }, { type = 5, param = 7 },
        { type = 5, param = 8 }, { type = 5, param = 9 }, { type = 5, param = 10 },
        { type = 6, param = 1051005 }, { type = 6, param = 1051006 },
    },
}
