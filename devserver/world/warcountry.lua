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
        { logTime = 1700000000, content = "国库收入{dropInfo}<rep val='dropParam=2:dropAmount=12000'/>" },
        { logTime = 1700003600, content = "国王封赏{name}{dropInfo}<rep val='name=老将军:dropParam=3:dropAmount=4000'/>" },
    },
    warshop = { { specialCount = 7 } },
    warshopitem = {
        { tmplId = 501 }, { tmplId = 502 }, { tmplId = 503 }, { tmplId = 504 }, { tmplId = 505 }, { tmplId = 506 }, { tmplId = 507 }, { tmplId = 508 }, { tmplId = 509 }, { tmplId = 510 },
    },
}
