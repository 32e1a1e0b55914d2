-- Alliances: founding and joining them, ranks, cities and the guestbook. Their chat is in social.lua, `Guild_Change` in varying.lua.
return {
    Guild_All = { "Asks for all alliances", data = "" },
    Guild_Request = { "Asks for an alliance's members",
        "guildId",  -- 0: asks whether the player may found an alliance for free (\"guildfreecreate\")
        data = "",
    },
    Guild_Create = { "Founds an alliance",
        "playerId",  -- the sender
        "name:s",
        "tinyName:s",           -- the short name, of three letters
        "outDesc:s",            -- the description for other players
        "flag fColor fEmblem",  -- the flag's shape, colour and emblem
        "token",                -- that of \"guildfreecreate\"; 0: the player pays
        data = {
            "guildName:s",                     -- \"\": the alliance wasn't founded
            "nameRefusal:s tinyNameRefusal:s", -- why the name can't be used; \"\": it can
            "refusal:s",                       -- any other reason for a refusal
        },
    },

    Guild_Join = { "Joins an alliance or applies to it",
        "playerId",  -- the sender
        "guildId",
        "mailId?",   -- the invitation, if the player has one
    },
    Guild_ApplyShow = { "Asks for the applications to the player's alliance" },
    Guild_ApplyOpt = { "Answers an application",
        "playerId",          -- the applicant
        "decision",          -- 1: accepts, 2: refuses
        data = "refusal:s",  -- \"\": none. A refusal may delete the application
    },
    Guild_ApplySkip = { "Deletes all applications to the player's alliance" },
    Guild_MemRecommondReq = { "Asks for the next page of players who can be invited (\"guildmemrecommond\")",
        "lastId",  -- the last one of the page before; 0: asks for the first page
        "unused",  -- 0
        data = {
            "unused1 unused2",
            "amount",  -- of players on this page; less than 8: it is the last page
        },
    },
    Guild_MemInvite = { "Invites a player to the alliance",
        "playerId",  -- 0: the player with this name
        "name:s",
    },

    Guild_Member = { "Changes a member's rank, or ends a membership",
        "playerId",   -- the member
        "operation",  -- 1: expels the member, or leaves if it is the sender, 2: promotes, 3: demotes
    },
    Guild_TakeDevoteChest = { "Takes the reward for the member's devotion" },
    War_RetreatCity = { "Chooses the cities that the alliance gives up", "cityIds[]" },

    Guild_NoteShow = { "Asks for an alliance's guestbook", "guildId", data = "" },
    Guild_NoteWrite = { "Writes into an alliance's guestbook",
        "playerId",  -- the sender
        "guildId text:s",
    },
    Guild_NoteDelete = { "Deletes an entry in the guestbook of the player's alliance", "guildnoteId" },
}
