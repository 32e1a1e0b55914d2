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
}
