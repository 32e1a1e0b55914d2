-- A grown lord, as the other files here; for looking around. `playerId` is the id of the account that logs in.
{
    player = { { dataId = playerId, name = account:match("^lord%d*%s*(%D.*)") or "新领主", level = tonumber(account:match("^lord(%d+)")) or 12, exp = 300,
        loginNum = 5, createTime = 1700000000, worker = 2,
        trainer = 2, gold = 5000, coin = 120000, wood = 110000, stone = 90000, iron = 50000, crystal = 20000,
        skillExp = 20000, actionpt = 100, token = 50, soldierium = 200, honor = 1000, achieve = 300, silver = 400,
        challengeNum = 5, forgepos = 3, warGuide = 3 } },
    dsplayerinfo = { { infoPlayerId = playerId, name = account:match("^lord%d*%s*(%D.*)") or "新领主" } },
    map = { { mapId = 1, posX = 688, posY = 2320, inCity = 1 } },
}
