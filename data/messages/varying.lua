-- Messages whose values depend on each other, so that the code writes and reads them one by one. Their values are only described here.
return {
    MsgTpLogicSyncData = { "Sends changed and deleted records (docs/protocol.md)",
        push = 'key, count, ["tag", structtag, count, [recordId, columns]], count, ["tag", structtag, count, [recordId]]' },
    MsgTpLogicSyncDataByFilter = { "Replaces records (docs/protocol.md)",
        push = 'key, count, ["tag", structtag, count, ["column", 1 or 2, value], count, [recordId, columns]]' },
    Cheat_ModifyData = { "Changes a record, for the developer console", '"tag", recordId, "column"',
        "value",  -- a number or a text, like the column
        reply = false,
    },
    Combat_RoundStart = { "Begins a round of a fight",
        "checkValue",   -- of the round before; 0 in the first one
        "teamPos",      -- the place of the player's team among the chosen ones, from 1
        "[startSlot]",  -- for each of the team's stacks; their number isn't sent
        reply = false,
    },
    Guild_Change = { "Changes an alliance's settings",
        -- each setting's number, from 0, with its values: "name", "tinyName", "outDesc", "inDesc", flag fColor fEmblem, joinStyle joinMinLv
        "count, [setting, values]",
        data = 'count, [setting, "refusal"]',  -- the refused settings
    },
    Mail_Write = { "Writes a letter",
        "playerId",                -- the sender
        "kind",                    -- 1: to one player, 2: to members of the alliance
        '"name" or audience',      -- the player's name; the members: 1 all, 3 elite and officers, 4 officers
        '"text"',
        data = '"refusal", "forbiddenWord"',
    },
}
