-- Alliances, and what players ask of each other there and in their country. Who posts something there posts it in both: two records with one id.
local loan = "borrowTime borrowPlayerId borrowPlayerName:s borrowPlayerWorkId borrowType borrowAmt lendPlayerId lendPlayerName:s lendTime"

return {
    guild = { "An alliance",
        "name:s tinyName:s",   -- and its short name
        "presName:s",          -- its leader's name
        "level exp memberAmt countryId",
        "joinStyle joinMinLv", -- 0 whoever has that level joins, 1 he applies, 2 closed
        "flag fColor fEmblem", -- its flag: shape, colour, emblem
        "outDesc:s inDesc:s",  -- what others read of it, and what its members read
        "lastApplyTime",       -- the latest application
        "warDeclareAmt refreshTime",  -- declarations of war
    },
    guildmember = { "A member of an alliance", "memPlayerId guildId name:s level",
        "authority",          -- 0 leader, 1 member, 2 officer, 3 vice leader (guild/authority)
        "weekDevote devote",  -- devotion of this week, and of all former ones
        "joinTime",
        "lastOnline",         -- 0: he is playing
        "chest",              -- the last night's reward until he has taken it: his place + 65536 * the alliance's level; 0: none
    },
    guildapply = { "An application to an alliance", "guildId applyPlayerId name:s level fightpower time" },
    guildfreecreate = { "The player's right to found an alliance for nothing", "memPlayerId",
        "token",  -- until when it holds
    },
    guildmemrecommond = { "Somebody without an alliance who could be invited", "infoPlayerId name:s level fightPower" },
    guildnote = { "A line in an alliance's guest book",
        "guildId",      -- whose book it is
        "noteGuildId noteName:s nodeGuildTinyName:s nodeGuildFlag nodeGuildFColor nodeGuildFEmblem",  -- who wrote it, and his alliance
        "note:s time",
    },
    guildtalk = { "A line of an alliance's chat",
        "guildId time",
        "type",        -- 0 news, 1 somebody speaks
        "talkType",    -- of news: Guild_Talk… in res/config/constants/alliance.lua
        "talkPlayerId talkPlayerName:s",
        "talkParam:s", -- as in "talk"
        "content:s",
    },

    guildred = { "A packet of diamonds for an alliance's members",
        "guildId time",
        "sendPlayerName:s sendPlayerWorkId",  -- who gives it, and his post (war/warservant); 0: none
    },
    countryRed = { "A packet of diamonds for a country's lords; fields as in \"guildred\"", "countryId time sendPlayerName:s sendPlayerWorkId" },
    countryRedTaken = { of = "guildred countryRed", "Who has taken a share of it", "countryRedId takePlayerId takePlayerName:s",
        "value",  -- how many diamonds
        "time",
    },
    countryPlayer = { "What a player has taken from packets",
        "plyId",
        "totleAmt totleCoin",  -- shares, and their diamonds
    },

    guildbuildinghelp = { "A request for help with a building, to an alliance",
        "guildId helpTime",
        "endTime",          -- of the works
        "helpTotleAmount",  -- how many may help
        "helpPlayerId helpPlayerName:s helpPlayerWorkId",  -- who asks, and his post (war/warservant); 0: none
        "helpBuilding helpBuildLv",                        -- home/building, and the level that he works for
    },
    guildbuildinghelpmember = { of = "guildbuildinghelp", "Who has helped", "guildBuildingHelpId helpPlayerId" },
    countryBuildingHelp = { "The same, to a country", "countryId helpTime endTime helpTotleAmount helpPlayerId helpPlayerName:s",
        "helpPlayerTitle:s",  -- shown beside his name
        "helpPlayerWorkId helpBuilding helpBuildLv",
    },
    countryBuildingHelpmember = { of = "countryBuildingHelp", "Who has helped", "countryBuildingHelpId helpPlayerId" },

    -- `borrowPlayerWorkId` is the asker's title (war/wartitle), `borrowType` a currency; while `lendPlayerId` is 0, nobody has lent it.
    guildborrow = { "A request for a loan, to an alliance", "guildId", loan },
    countryBorrow = { "The same, to a country", "countryId", loan },
    playerborrow = { "A loan that the player has given or taken; both have a record of it",
        "borrowType",         -- the currency
        "buildAmt buildTime", -- what it adds to the player's yields in so many seconds; below 0: what he pays back
        "borrowPlayerId borrowPlayerName:s borrowAmt borrowTime lendPlayerId lendPlayerName:s lendTime",
        "endTime",            -- when it is paid back
    },

    guildraidinvite = { "A call to join a member's raid", "guildId time raidPlayerId raidPlayerName:s",
        "raidPlayerTitle:s",  -- shown beside his name
        "targetPlayerGuildTinyName:s targetPlayerName:s",
    },
    guildraiddefinvite = { "A call to defend a member's wall", "guildId time defPlayerId defPlayerName:s",
        "defPlayerTitle:s",   -- shown beside his name
    },

    -- cities that alliances fight for
    warmap = { "A city that alliances can hold (war/warmap)", "cityId",
        "guildId",  -- whose it is; 0: nobody's
        "retreat",  -- 1: its alliance gives it up
        "level",
    },
    wardeclare = { "An alliance that will attack such a city", "cityId guildId" },
    dsplayercity = { "A player's home in such a city", "memPlayerId cityId",
        "cityWork",      -- his post there (war/citywork/); 0: none
        "moveToCityId",  -- where he is moving; 0: nowhere
    },
}
