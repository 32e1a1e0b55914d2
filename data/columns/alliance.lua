-- Tables of alliances, their cities, and the chat.
return {
    alliancelevel = { "guild/guild", "A level of alliances",
        "exp",         -- experience for the next level
        "member",      -- how many members it can have
        "warDeclare",  -- declarations of war a day
        "force",       -- how much force its cities can have together
    },
    alliancerank = { "guild/authority", "A rank in alliances",
        "title:v",      -- its name, or a function of the member and the time that returns it
        "authority:v",  -- names of its rights (Mail, Invite …), or a function that returns them; the leader has all
        "amount",       -- how many members can have it; 0: any number
    },
    alliancereward = { "guild/devotereward.*", "The week's reward for devotion, by the alliance's level",
        "rank",  -- the first place that gets it; the last one is before the next row
        "dropList:t",
    },
    declarationrule = { "war/wardeclare", "What an alliance needs before it declares war on a city, by the city's level",
        "amount level",  -- so many cities of at least this level
    },
    citypost = { "war/citywork.work", "A post for the resident with most devotion in the week, then for the next one",
        "name:s",
        "income",  -- coin a day
    },
    cityposts = { "war/citywork", "The posts in an alliance's city, by its level", "work:citypost" },

    chatrules = { "chat/chatcofig", "Settings of the chat",
        "limitLevel",        -- the player's level from which they can write to all
        "limitLevelDesc:s",  -- what players below it read instead
    },
    floatingtext = { "floatmsg", "A text that the server shows to players, with {1}, {2} … for its values", "desc:s" },
}
