-- Game modes: the abyss is begun, the arena has its ranking, two castles may be spied out.
(function()
    local function ranked(rank, id, name, level, score, heroes)
        local row = { dataId = 2 ^ 31 + rank, arenaPlayerId = id, arenaPlayerName = name, arenaPlayerLevel = level, score = score, winTimes = 60 - 9 * rank }
        for i, hero in ipairs(heroes) do
            row["heroTmplId" .. i], row["heroStar" .. i], row["heroLevel" .. i], row["fightPower" .. i] = hero, 5 - i, level - i, 9000 - 1000 * i
        end
        return row
    end
    return {
        abyss = { { tmplId = 1, layer = 3 } },
        lsarenaplayer = { { arenaTmplId = 1, score = 1180, winTimes = 7, arenaBuffId = 93102, arenaBuffLv = 2 } },
        arenaplayerrank = {
            ranked(1, 90001, "北境之狼", 34, 2130, { 514, 451, 611, 411 }), ranked(2, 90002, "银月", 33, 1890, { 611, 521, 311 }),
            ranked(3, 90003, "铁匠之子", 31, 1640, { 521, 513, 421 }), ranked(4, 90004, "风行者", 30, 1420, { 311, 211 }),
            ranked(5, playerId, "新领主", 12, 1180, { 514, 451 }),
        },
        raidtarget = {
            { dataId = 1, targetPlayerId = 90002, targetPlayerSite = 3204, targetPlayerName = "银月", targetPlayerLevel = 14, endTime = 4000000000, invCountryId = 2 },
            { dataId = 2, targetPlayerId = 90003, targetPlayerSite = 3305, targetPlayerName = "铁匠之子", targetPlayerLevel = 21, endTime = 4000000000, invCountryId = 3,
                targetPlayerWPTime = 4000000000 },
        },
    }
end)()
