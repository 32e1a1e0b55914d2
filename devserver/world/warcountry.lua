-- What the player's country has besides its cities: officials, a treasury, shops and tasks.
{
    warCountryServant = {
        { tmplId = 2, warPlayerId = 71, countryId = 1, heroTmplId = 451, playerName = "老将军" },
        { tmplId = 3, warPlayerId = 72, countryId = 1, heroTmplId = 514, playerName = "女侯爵" },
    },
    warCountryServantApply = {
        { warPlayerId = 71, totalDevote = 5200, playerName = "老将军" }, { warPlayerId = 77, totalDevote = 3100, playerName = "游侠" },
        { warPlayerId = 78, totalDevote = 800, playerName = "磨坊主" },
    },
    countryresource = {
        { dropParam = 2, dropAmount = 64000, dailyAmount = 12000, dailyTime = 4000000000 }, { dropParam = 3, dropAmount = 42000, dailyAmount = 8000, dailyTime = 4000000000 },
        { dropParam = 4, dropAmount = 2000 }, { dropParam = 5, dropAmount = 15000 },
    },
    countryreslog = {
        { logTime = now - 9000, content = "国库收入{dropInfo}<rep val='dropParam=2:dropAmount=12000'/>" },
        { logTime = now - 5400, content = "国王封赏{name}{dropInfo}<rep val='name=老将军:dropParam=3:dropAmount=4000'/>" },
    },
    warshop = { { specialCount = 7 } },
    warshopitem = {
        { tmplId = 501 }, { tmplId = 502 }, { tmplId = 503 }, { tmplId = 504 }, { tmplId = 505 }, { tmplId = 506 }, { tmplId = 507 }, { tmplId = 508 }, { tmplId = 509 }, { tmplId = 510 },
    },
    warPlyTask = { { tmplId = 1, value = 1 }, { tmplId = 2, value = 4 }, { tmplId = 4, value = 2 }, { tmplId = 5, value = 3 } },
    warCountryTask = { { tmplId = 3, value = 1000, warcountryId = 1 } },
    wartreasure = { { dataId = 1, warPlayerId = playerId, cityId = 1, smallNum = 1, status = 1 } },
    smallTreasure = { { wartreasureId = 1, dropType = 1, dropParam = 13, dropValue = 50 } },
    bigTreasure = { { wartreasureId = 1, dropType = 1, dropParam = 1, dropValue = 100 }, { wartreasureId = 1, dropType = 4, dropParam = 174, dropValue = 1 } },
    Treasure = {
        { wartreasureId = 1, dropType = 1, dropParam = 2, dropValue = 20000 }, { wartreasureId = 1, dropType = 1, dropParam = 3, dropValue = 15000 },
        { wartreasureId = 1, dropType = 1, dropParam = 13, dropValue = 200 }, { wartreasureId = 1, dropType = 4, dropParam = 1001, dropValue = 5 },
        { wartreasureId = 1, dropType = 4, dropParam = 101, dropValue = 2 }, { wartreasureId = 1, dropType = 4, dropParam = 174, dropValue = 1 },
        { wartreasureId = 1, dropType = 1, dropParam = 6, dropValue = 800 }, { wartreasureId = 1, dropType = 4, dropParam = 196, dropValue = 3 },
    },
}
