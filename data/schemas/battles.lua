-- Sieges of the war. The server sends these records to players who watch a siege.
return {
    warcitygatebattle = { "A fight at a city's gate", "cityId",
        "atkDataId",            -- the "warbattleteam" that is assassinating a defender; 0: none
        "attackAmt posamount",  -- number of attacking teams, and of places in their queue
    },
    warcitybattle = { "A fight inside a city", "cityId",
        "durable maxDurable",     -- the wall's strength now, and when undamaged
        "attackCountry",          -- as in "warcity"
        "attackAmt defenceAmt",   -- teams left on each side
        "atkQueue1 atkQueue2 atkQueue3 atkQueue4 atkQueue5 atkQueue6",  -- the first six "warbattleteam"s of each queue. The first one fights
        "defQueue1 defQueue2 defQueue3 defQueue4 defQueue5 defQueue6",
    },
    warbattleteam = { "A team in a fight at the gate or inside a city", "cityId",
        "armyPlayerId teamId",    -- 0 in a team of the garrison
        "battlePos",              -- place among the first six of the queue; 0: further behind
        "showPos",                -- place in the queue at the gate, from 1
        "isDefence",
        "name:s level countryId", -- the team's owner
        "heroTmplId heroLevel heroStar",
        "shadowDsArmyId",         -- the "dsArmy" if the team is a shadow
        "dropkeyId",              -- row of war/warnpcdrop: the reward for defeating the team; 0: none
        "warChariot warChariotUsed",  -- level of its siege chariot, and 1 once the chariot has thrown
        "crossBow",               -- level of its crossbow chariot
        "tiredTime",              -- as in "team"
    },
    warbattleteamsoldier = { of = "warbattleteam", "A stack of soldiers in the team (soldiers/)", "teamId pos tmplId star level",
        "amount deadAmt",  -- soldiers at the start, and how many of them have fallen
    },
    warcityIsAuto = { "Whether the player's teams at a gate fight automatically", "battleId joinPlayerId",
        "isAuto",  -- 1: the teams ask for fights automatically
    },
    assasinpos = { "A defender who is marked for assassination",
        "defDataId",  -- the defender's "warbattleteam"
    },

    warcitybattlejoiner = { "The player's victories in a city's battle", "cityId joinPlayerId winTimes" },
    battledevote = { "The player's part in a battle", "battleId warPlayerId devote" },
    wartempdrop = { of = "battledevote", "A reward that the player has won in the battle", "battledevoteId droptype dropparam dropamount" },
    battledevoterank = { "A row of a country's ranking for a battle", "battleId countryId warPlayerId rank devote name:s" },
    warcitybattlerank = { "Changes when there is news about a city's battle", "cityId" },
}
