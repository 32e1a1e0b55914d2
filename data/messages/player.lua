-- Players' names, profiles and rankings.
return {
    Base_Name = { "Gives the player a name", "name:s",
        "isRename:b",  -- otherwise it is the player's first name
    },
    Base_ReqOtherPlayerInfo = { "Asks for another player's profile", "playerId",
        reply = {
            "playerId name:s level exp fightPower",
            "attack defence magic soldiers",  -- what the player adds to each hero
            "guildId guildName:s guildTinyName:s",  -- 0 and \"\": the player has no alliance
            "guildTitle:s",  -- the player's rank in it
            "guildFlag guildFColor guildFEmblem",
        },
    },
    Rank_Request = { "Asks for a ranking",
        "tag:s",  -- that of its records: \"rankLevel\" or \"rankFightPowerHistroy\"
    },
    Base_PushFloatMsg = { "Shows a notice",
        push = {
            "noticeId",    -- a row of floatmsg/
            "texts[]:s?",  -- what fills the places in its text
        },
    },
}
