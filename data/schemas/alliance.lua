-- Red packets, loans and building works stand in the feeds of the alliance and of the country, under one id.
local grabs = "countryRedId takePlayerId takePlayerName:s value time"

return {
    guild = "name:s tinyName:s presName:s level exp memberAmt countryId joinStyle joinMinLv flag fColor fEmblem outDesc:s inDesc:s "
        .. "lastApplyTime",
    guildmember = "memPlayerId guildId name:s level authority weekDevote devote joinTime lastOnline chest",
    guildapply = "guildId applyPlayerId name:s level fightpower time",
    guildfreecreate = "memPlayerId token",
    guildmemrecommond = "infoPlayerId name:s level fightPower",
    guildnote = "guildId noteGuildId noteName:s nodeGuildTinyName:s nodeGuildFlag nodeGuildFColor nodeGuildFEmblem note:s time",

    guildtalk = "guildId time type talkType talkPlayerId talkPlayerName:s talkParam:s content:s",
    guildred = { "guildId time sendPlayerName:s sendPlayerWorkId", children = { countryRedTaken = grabs } },
    countryRed = { "countryId time sendPlayerName:s sendPlayerWorkId", children = { countryRedTaken = grabs } },
    countryPlayer = "plyId totleAmt totleCoin",
    guildbuildinghelp = { "guildId helpTime endTime helpTotleAmount helpPlayerId helpPlayerName:s helpPlayerWorkId helpBuilding helpBuildLv",
        children = { guildbuildinghelpmember = "guildBuildingHelpId helpPlayerId" } },
    countryBuildingHelp = { "countryId helpTime endTime helpTotleAmount helpPlayerId helpPlayerName:s helpPlayerTitle:s helpPlayerWorkId "
        .. "helpBuilding helpBuildLv", children = { countryBuildingHelpmember = "countryBuildingHelpId helpPlayerId" } },
    guildborrow = "guildId borrowTime borrowPlayerId borrowPlayerName:s borrowPlayerWorkId borrowType borrowAmt lendPlayerId "
        .. "lendPlayerName:s lendTime",
    countryBorrow = "countryId borrowTime borrowPlayerId borrowPlayerName:s borrowPlayerWorkId borrowType borrowAmt lendPlayerId "
        .. "lendPlayerName:s lendTime",
    playerborrow = "borrowType buildAmt buildTime borrowPlayerId borrowPlayerName:s borrowAmt borrowTime lendPlayerId lendPlayerName:s "
        .. "lendTime endTime",

    guildraidinvite = "guildId time raidPlayerId raidPlayerName:s raidPlayerTitle:s targetPlayerGuildTinyName:s targetPlayerName:s",
    guildraiddefinvite = "guildId time defPlayerId defPlayerName:s defPlayerTitle:s",
    raid = "raidPlayerId assistDefenceTimes assistDispatchTimes",
}
