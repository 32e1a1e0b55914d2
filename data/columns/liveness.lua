-- Tables of the day's activity in the war, and of the cards that announce events.
return {
    activitydeed = { "liveness/livenessdeed", "A deed that brings activity",
        "deed:s",  -- what is counted; war/wartask uses the same names
        "points",
        "kind:s",  -- deeds of the same kind share their limit
        "most",    -- points a day
    },
    activitytier = { "liveness/liveness", "Activity that brings chests",
        "liveValue",
        "bonusId bonusAmt",  -- kind and number of the chests
    },
    activitychest = { "liveness/livebonus", "A kind of chests",
        "dropId:v",  -- its content (liveness/livebonusdrop), or a function of the world level that returns it
        "critical",  -- how many of a thousand chests have twice the content
    },
    activitychestcontent = { "liveness/livebonusdrop", "The content of a chest", "dropId dropList:t" },

    eventtime = { "liveness/liveactivity.acTime", "When an event takes place, as a text",
        "warlevel:t",  -- the war levels for which it is true
        "desc:s",
    },
    eventcard = { "liveness/liveactivity", "The card of an event; war/warcampaignactivitytime decides when it really begins",
        "acName:s",
        "acType",      -- 1 monsters, 2 blessed cities, 3 patrols, 4 a race for new cities, 5 lucky bags
        "warlevel:t",  -- the war levels that show it; an empty list: all
        "acTime:eventtime",
        "acInfo:v",    -- the help button: a text, a function, or a popup {view, ask}; with `ask` the server is asked first
        "dropList:t",  -- rewards that the card shows
    },
}
