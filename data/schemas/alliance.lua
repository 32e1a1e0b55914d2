-- Alliances, and the requests that players post to their alliance and country. A request to both is two records with the same id.
local loan = "borrowTime borrowPlayerId borrowPlayerName:s borrowPlayerWorkId borrowType borrowAmt lendPlayerId lendPlayerName:s lendTime"

return {
    guild = { "An alliance",
        "name:s tinyName:s",   -- full name and short name
        "presName:s",          -- the leader's name
        "level exp memberAmt countryId",
        "joinStyle",           -- 0: players of level `joinMinLv` or higher join at once, 1: they apply, 2: closed
        "joinMinLv",
        "flag fColor fEmblem", -- the flag's shape, colour and emblem
        "outDesc:s inDesc:s",  -- the descriptions for other players and for members
        "lastApplyTime",       -- time of the latest application
        "warDeclareAmt refreshTime",  -- declarations of war on the day of `refreshTime`
    },
    guildmember = { "A member of an alliance", "memPlayerId guildId name:s level",
        "authority",          -- 0 leader, 1 member, 2 officer, 3 vice leader (guild/authority)
        "weekDevote devote",  -- devotion in this week, and in all weeks before
        "joinTime",
        "lastOnline",         -- 0: online
        "chest",              -- last night's reward until it is taken: the member's place + 65536 * the alliance's level; 0: none
    },
    guildapply = { "An application to an alliance", "guildId applyPlayerId name:s level fightpower time" },
    guildfreecreate = { "The player's right to found an alliance for free", "memPlayerId",
        "token",  -- time at which the right expires
    },
    guildmemrecommond = { "A player without an alliance who can be invited", "infoPlayerId name:s level fightPower" },
    guildnote = { "An entry in an alliance's guest book",
        "guildId",      -- the alliance whose book it is
        "noteGuildId noteName:s nodeGuildTinyName:s nodeGuildFlag nodeGuildFColor nodeGuildFEmblem",  -- the writer and their alliance
        "note:s time",
    },
    guildtalk = { "A message or notice in an alliance's chat",
        "guildId time",
        "type",        -- 0 news, 1 a player's message
        "talkType",    -- kind of news: Guild_Talk… in res/config/constants/alliance.lua
        "talkPlayerId talkPlayerName:s",
        "talkParam:s", -- as in "talk"
        "content:s",
    },

    guildred = { "A red packet: diamonds for an alliance's members",
        "guildId time",
        "sendPlayerName:s sendPlayerWorkId",  -- the giver's name and post (war/warservant); 0: no post
    },
    countryRed = { "A packet of diamonds for a country's lords; fields as in \"guildred\"", "countryId time sendPlayerName:s sendPlayerWorkId" },
    countryRedTaken = { of = "guildred countryRed", "A player who has taken a share of a red packet", "countryRedId takePlayerId takePlayerName:s",
        "value",  -- amount of diamonds
        "time",
    },
    countryPlayer = { "A player's total from red packets",
        "plyId",
        "totleAmt totleCoin",  -- number of shares taken, and their diamonds in total
    },

    guildbuildinghelp = { "A request to an alliance for help with a construction",
        "guildId helpTime",
        "endTime",          -- when the construction ends
        "helpTotleAmount",  -- how many players may help
        "helpPlayerId helpPlayerName:s helpPlayerWorkId",  -- the player who asks, and their post (war/warservant); 0: none
        "helpBuilding helpBuildLv",                        -- row of home/building, and the level under construction
    },
    guildbuildinghelpmember = { of = "guildbuildinghelp", "A player who has helped", "guildBuildingHelpId helpPlayerId" },
    countryBuildingHelp = { "A request to a country for help with a construction; fields as in \"guildbuildinghelp\"",
        "countryId helpTime endTime helpTotleAmount helpPlayerId helpPlayerName:s",
        "helpPlayerTitle:s",  -- shown beside the player's name
        "helpPlayerWorkId helpBuilding helpBuildLv",
    },
    countryBuildingHelpmember = { of = "countryBuildingHelp", "A player who has helped", "countryBuildingHelpId helpPlayerId" },

    -- `borrowPlayerWorkId` is the borrower's title (war/wartitle), `borrowType` a currency. `lendPlayerId` is 0 until a player grants the loan.
    guildborrow = { "A request to an alliance for a loan", "guildId", loan },
    countryBorrow = { "A request to a country for a loan", "countryId", loan },
    playerborrow = { "A loan that the player has given or taken; both players have a record",
        "borrowType",         -- the currency
        "buildAmt buildTime", -- what the loan adds to the player's yields every `buildTime` seconds; below 0 for the borrower, who repays it
        "borrowPlayerId borrowPlayerName:s borrowAmt borrowTime lendPlayerId lendPlayerName:s lendTime",
        "endTime",            -- when the loan is paid back in full
    },

    guildraidinvite = { "A call to join a member's raid", "guildId time raidPlayerId raidPlayerName:s",
        "raidPlayerTitle:s",  -- shown beside the player's name
        "targetPlayerGuildTinyName:s targetPlayerName:s",
    },
    guildraiddefinvite = { "A call to defend a member's wall", "guildId time defPlayerId defPlayerName:s",
        "defPlayerTitle:s",   -- shown beside the player's name
    },

    -- Cities that alliances fight for
    warmap = { "A city that alliances can hold (war/warmap)", "cityId",
        "guildId",  -- the owner; 0: none
        "retreat",  -- 1: the alliance is giving the city up
        "level",
    },
    wardeclare = { "A declaration of war on a \"warmap\" city", "cityId guildId" },
    dsplayercity = { "A player's home in a \"warmap\" city", "memPlayerId cityId",
        "cityWork",      -- the player's post there (war/citywork/); 0: none
        "moveToCityId",  -- the city that the player is moving to; 0: none
    },
}
