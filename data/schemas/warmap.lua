-- Cities, armies and roads of the war's map. Cities are rows of war/warmap; a road's `pathKey` is the one city * 4096 + the other.
return {
    warcity = { "A city of the war",
        "cityId countryId",            -- 0: nobody's
        "attackCountry",               -- who attacks it: bit k for country k + 1, 64 for monsters; 0: peace
        "status",                      -- 0 peace, 1 a fight at the gate, 2 inside
        "durable durRecoverTime",      -- its wall at that time; it mends by itself
        "safeEndTime",                 -- nobody can attack it until then
        "activityType",                -- an event there: 1 holy city, 2 monsters
        "npcDefAmt",                   -- teams of its garrison that are left in a siege
        "castellanName:s",             -- who holds its seat; "": nobody
        "isRecover",                   -- teams of its garrison at `durRecoverTime`; they come back by themselves
        "teamAmt",                     -- players' teams that stand there
    },
    warcastellan = { "Who holds a city's seat",
        "cityId",  -- below 0: somebody fights for that city's seat
        "armyPlayerId",
        "endTime name:s",
    },
    warcastellanteam = { of = "warcastellan", "A team that defends the seat", "castellanId teamPos heroTmplId heroLevel heroStar" },
    warcastellanteamheroskill = { of = "warcastellanteam", "A skill of its hero (skills/)", "teamId tmplId level" },
    warcastellanteamsoldier = { "A stack of that team (soldiers/)", "teamId pos tmplId level star amount" },
    warcastellanteamsoldierskill = { of = "warcastellanteamsoldier", "A skill of that stack (skills/)", "teamsoldierId tmplId level" },
    warcityshadow = { "The player's shadow in a city: copies of a team that defend it", "warPlayerId cityId dsArmyId" },
    warcityTask = { "A task of a city; nobody reads it", "warcityId tmplId value" },

    -- what the player builds in cities; `warcityId` is the "warcity"
    warplyPowerCity = { "A fief of the player's", "cityId",
        "warjoinerId",  -- his "warjoiner"
    },
    warPrivateBuild = { "A building of his fief (war/citybuild)", "warcityId tmplId level",
        "rewardFreshTime",  -- since when its yield waits
    },
    warPublicBuild = { "A building of the city, raised by donations (war/citybuild)", "warcityId tmplId level exp" },
    warDevotePlayer = { "What the player has done for a city", "warcityId cityPlayerId cityDevote",
        "totalSilver",  -- that he has spent there
    },

    wararmy = { "A player's team on the war's map",
        "teamId armyPlayerId heroTmplId",
        "cityId",               -- where it stands, or which it left last
        "pathKey moveEndTime",  -- the road that it is on, and when it reaches its end; 0: it stands
        "status",               -- -1: it is in the battle for `cityId`
        "deadTime",             -- when it lives again
        "isInQueue",            -- 1: it has asked for a fight at the gate
        "gateColdTime",         -- from when it may ask again
        "movePath:s",           -- cities behind the road's end, "a,b"
        "name:s",               -- the player's
    },
    warguidearmy = { "The same team as the war's lessons show it; fields as in \"wararmy\"",
        "teamId armyPlayerId heroTmplId cityId pathKey moveEndTime status deadTime isInQueue gateColdTime movePath:s name:s",
    },
    warguide = { "The attack on the player's capital that the lessons show",
        "time",  -- when it began; 0: not yet
    },
    warpathbreak = { "A barrier that is open for the player", "pathKey",
        "newOpen",  -- 1: he hasn't seen it fall yet, and it still bars his way
    },
    warpathbreakarmy = { "A team that attacks a barrier", "teamId moveEndTime pathKey" },

    visittempplayer = { "The lord whose teams the player looks at", "countryId level name:s" },
    visitteam = { "One of these teams",
        "pId",  -- the "visittempplayer"
        "teamPos heroTmplId heroStar heroLevel",
    },
    visitteamsoldier = { of = "visitteam", "A stack of it (soldiers/)", "teamId pos tmplId level star amount" },
}
