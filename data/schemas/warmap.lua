-- Cities, armies and roads of the war's map. Cities are rows of war/warmap. A road's `pathKey` is one city's id * 4096 + the other's.
return {
    warcity = { "A city of the war",
        "cityId",
        "countryId",                   -- 0: unowned
        "attackCountry",               -- attackers: bit k for country k + 1, 64 for monsters; 0: peace
        "status",                      -- 0 peace, 1 fight at the gate, 2 fight inside the city
        "durable durRecoverTime",      -- the wall's strength at that time; it recovers over time
        "safeEndTime",                 -- nobody can attack the city before this time
        "activityType",                -- event in the city: 1 holy city, 2 monsters
        "npcDefAmt",                   -- teams of the garrison that are left in a siege
        "castellanName:s",             -- the player who holds the seat; "": nobody
        "isRecover",                   -- teams of the garrison at `durRecoverTime`; they recover over time
        "teamAmt",                     -- number of players' teams in the city
    },
    warcastellan = { "The holder of a city's seat",
        "cityId",  -- below 0: a fight for the seat of city -cityId is under way
        "armyPlayerId",
        "endTime name:s",
    },
    warcastellanteam = { of = "warcastellan", "A team that defends the seat", "castellanId teamPos heroTmplId heroLevel heroStar" },
    warcastellanteamheroskill = { of = "warcastellanteam", "A skill of the team's hero (skills/)", "teamId tmplId level" },
    warcastellanteamsoldier = { "A stack of soldiers in a \"warcastellanteam\" (soldiers/)", "teamId pos tmplId level star amount" },
    warcastellanteamsoldierskill = { of = "warcastellanteamsoldier", "A skill of the stack (skills/)", "teamsoldierId tmplId level" },
    warcityshadow = { "The player's shadow in a city: copies of a team that defend it", "warPlayerId cityId dsArmyId" },
    warcityTask = { "A task of a city; unused", "warcityId tmplId value" },

    -- What the player builds in cities. `warcityId` is the id of the "warcity"
    warplyPowerCity = { "One of the player's fiefs", "cityId",
        "warjoinerId",  -- the player's "warjoiner"
    },
    warPrivateBuild = { "A building on the player's fief (war/citybuild)", "warcityId tmplId level",
        "rewardFreshTime",  -- the yield since this time hasn't been collected
    },
    warPublicBuild = { "A public building of a city, upgraded by donations (war/citybuild)", "warcityId tmplId level exp" },
    warDevotePlayer = { "The player's devotion and spending for a city", "warcityId cityPlayerId cityDevote",
        "totalSilver",  -- silver that the player has spent there
    },

    wararmy = { "A player's team on the war's map",
        "teamId armyPlayerId heroTmplId",
        "cityId",               -- where the team stands, or the city that it left last
        "pathKey moveEndTime",  -- the road that the team is on, and its arrival at the end of the road; 0: it stands in a city
        "status",               -- -1: the team takes part in the battle for `cityId`
        "deadTime",             -- when the team revives
        "isInQueue",            -- 1: the team has asked for a fight at the gate
        "gateColdTime",         -- the team can't ask for a fight at the gate before this time
        "movePath:s",           -- the remaining cities after the end of the current road, "a,b"
        "name:s",               -- the owner's name
    },
    warguidearmy = { like = "wararmy", "A \"wararmy\" as shown by the war's tutorial" },
    warguide = { "The attack on the player's capital in the war's tutorial",
        "time",  -- when the attack began; 0: not yet
    },
    warpathbreak = { "A barrier that is open for the player", "pathKey",
        "newOpen",  -- 1: the player hasn't seen the barrier fall yet, and it still blocks their way
    },
    warpathbreakarmy = { "A team that attacks a barrier", "teamId moveEndTime pathKey" },

    visittempplayer = { "The player whose teams are being viewed", "countryId level name:s" },
    visitteam = { "A team of the \"visittempplayer\"",
        "pId",  -- id of the "visittempplayer"
        "teamPos heroTmplId heroStar heroLevel",
    },
    visitteamsoldier = { of = "visitteam", "A stack of soldiers in the team (soldiers/)", "teamId pos tmplId level star amount" },
}
