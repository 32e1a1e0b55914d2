-- The connection, and what every client and server need.
return {
    MsgTpChannelLogin = { "Logs the player in; the first request of a connection",
        "account:s password:s",
        "version",     -- the client's version
        "serviceKey",  -- from the channel's web login
        data = {
            "result",     -- 0: the player is logged in; otherwise why not (docs/protocol.md)
            "detail?",    -- for the result 522: the version that the server requires
            "playerId?",  -- needed if the player is logged in
        },
        push = true,
    },
    Base_TimeSync = { "Asks for the server's time",
        data = {
            "time",  -- seconds since 1970 in UTC
            "zone",  -- seconds by which the server's time zone is ahead of UTC
        },
        push = true,
    },
    Base_ClientVersion = { "Asks players with an older version to restart the game", push = "version" },
    MsgError = { "Refuses a request whose reply has no place for a reason", push = {
        "reason:s",
        "tag",  -- the request's
    } },
    Error = { "Reports an error of the server; the player reads texts that the language files contain", push = "text:s" },
    BugReport = { "Reports an error of the client or a difference between client and server", "text:s", reply = false },

    Base_VersionCheck = { "Lists the server's game files, for the developer console", "folders[]:s",
        reply = "files[path:s checksum]",
    },
}
