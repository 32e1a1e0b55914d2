-- Chats, and what players ask of their country and alliance. A request to both is two records with the same id.
return {
    Talk_Send = { "Writes in the chat of the world, a season or a country",
        "type",    -- 1: world, 2: season, 3: country
        "icon:s",  -- the `talkParam` of \"talk\"
        "text:s",
    },
    Guild_TalkCreate = { "Writes in the alliance's chat",
        "unused",  -- 0
        "text:s",
    },
    Guild_TalkRequest = { "Asks for the next page of older lines in the alliance's chat",
        "lastId",  -- the oldest line that has arrived; 0: none has
        "unused",  -- 0
        data = {
            "unused1 unused2",
            "amount",  -- of lines on this page; less than 8: it is the last page
        },
    },
    Country_Request = { "Asks for older red packets, loans and requests for help of the country",
        "time",  -- that of the oldest one that has arrived; 0: none has
        reply = "hasMore:b",
    },

    Country_RedCreate = { "Gives a red packet to the country and the alliance",
        "playerId",  -- the sender
    },
    Country_RedRob = { "Takes a share of a red packet",
        "redId",  -- a \"countryRed\" or \"guildred\"
    },

    Country_HelpCreate = { "Asks the country and the alliance for help with a construction",
        "playerId",  -- the sender
        "homebuildingId",
    },
    Country_HelpMember = { "Helps a player with a construction",
        "playerId",  -- the builder
        "helpId",    -- a \"countryBuildingHelp\" or \"guildbuildinghelp\"
    },
    Country_HelpAllMember = { "Helps all players who ask for it" },

    Country_BorrowCreate = { "Asks the country and the alliance for a loan",
        "playerId",  -- the sender
        "currency amount",
    },
    Country_BorrowCancel = { "Withdraws a request for a loan",
        "borrowId",  -- a \"countryBorrow\" or \"guildborrow\"
    },
    Country_BorrowLend = { "Grants a loan",
        "playerId",  -- the sender
        "borrowPlayerId",
        "borrowId",  -- a \"countryBorrow\" or \"guildborrow\"
    },
}
