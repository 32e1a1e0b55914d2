-- Letters. The kinds are 2 for reports, 3 for rewards and 4 for letters from players. `Mail_Write` is in varying.lua.
return {
    Mail_Request = { "Asks for the next page of older letters",
        "kind",
        "lastId",  -- the last letter of the page before; 0: asks for the first page
        "unused",  -- 0
        data = {
            "kind unused1 unused2",
            "amount",  -- of letters on this page; less than 8: it is the last page
        },
    },
    Mail_DsRequest = { "Asks for the next page of letters to all players",
        "kind",
        "newestId",  -- the newest letter that has arrived; 0: none has
        "unused",    -- 0
        data = {
            "kind unused1 unused2",
            "amount",  -- of letters on this page; less than 8: it is the last page
        },
    },
    Mail_Detail = { "Asks for the fights that a report sums up", "exTag:s" },
    Mail_Read = { "Removes the red dot of one kind of letters", "kind", reply = false },
    Mail_Take = { "Takes the gifts in a letter", "mailId" },
    Mail_DsTake = { "Takes the gifts in a letter to all players", "dsmailId" },
    Mail_Delete = { "Deletes a letter", "kind",
        "mailId",  -- 0: all letters of this kind
    },
    Mail_DsDelete = { "Deletes a letter to all players from the player's mailbox", "dsmailId" },
}
