-- Sieges, for whoever watches them.
return {
    warcitygatebattle = { "A fight at a city's gate", "cityId",
        "atkDataId",            -- the "warbattleteam" that assassinates a defender now; 0: none
        "attackAmt posamount",  -- attacking teams, and places in their line
    },
    warcitybattle = { "A fight inside a city", "cityId",
        "durable maxDurable",     -- its wall, and the whole one
        "attackCountry",          -- as in "warcity"
        "attackAmt defenceAmt",   -- teams that are left
        "atkQueue1 atkQueue2 atkQueue3 atkQueue4 atkQueue5 atkQueue6",  -- the first "warbattleteam"s of both lines; 1 fights
        "defQueue1 defQueue2 defQueue3 defQueue4 defQueue5 defQueue6",
    },
    warbattleteam = { "A team in such a fight", "cityId",
        "armyPlayerId teamId",    -- 0: of the garrison
        "battlePos",              -- its place among the first six; 0: behind them
        "showPos",                -- its place at the gate, from 1
        "isDefence",
        "name:s level countryId", -- its lord's
        "heroTmplId heroLevel heroStar",
        "shadowDsArmyId",         -- of shadows: their "dsArmy"
        "dropkeyId",              -- war/warnpcdrop: what its victor gets; 0: nothing
        "warChariot warChariotUsed",  -- level of its siege chariot, and 1 once that has thrown
        "crossBow",               -- level of its crossbow chariot
        "tiredTime",              -- as in "team"
    },
    warbattleteamsoldier = { of = "warbattleteam", "A stack of it (soldiers/)", "teamId pos tmplId star level",
        "amount deadAmt",  -- how many came, and how many of them have fallen
    },
    warcityIsAuto = { "How the player's teams behave at a gate", "battleId joinPlayerId",
        "isAuto",  -- 1: they ask for fights by themselves
    },
    assasinpos = { "A defender who is marked for assassination",
        "defDataId",  -- the "warbattleteam"
    },

    warcitybattlejoiner = { "The player's victories in a city's battle", "cityId joinPlayerId winTimes" },
    battledevote = { "The player's part in a battle", "battleId warPlayerId devote" },
    wartempdrop = { of = "battledevote", "What he has won in it", "battledevoteId droptype dropparam dropamount" },
    battledevoterank = { "A place in a country's ranking of a battle", "battleId countryId warPlayerId rank devote name:s" },
    warcitybattlerank = { "Tells that a city's battle has news", "cityId" },
}
