-- Fights against guards, which the client simulates with the server's random seed. docs/protocol.md ("Fights") tells their course.
return {
    Combat_Start = { "Announces the fight that the player has asked for", push = {
        "source",       -- one of the constants CombatSource_..., plus 256 times one of battle::RULES
        "protect",      -- number of fallen soldiers in each stack who recover, beside those that the church saves
        "fieldId",      -- a row of combatmap/
        "seconds:d",    -- the longest duration of a round
        "playerLevel",  -- for guards that are as strong as the player; 0 if there are none
        "enemies[]",    -- rows of combatteam/
        "seed",
        "costs[currency amount:d]",
    } },
    Combat_TeamInfo = { "Chooses the player's teams for the fight",
        "teams[teamId attack:d defence:d magic:d soldiers:d stacks[attack:d defence:d speed:d hp:d dmgMin:d dmgMax:d]]",  -- their attributes, for comparison
    },
    Combat_End = { "Tells how the fight has ended for the player, and then what it brings",
        "checkValue",  -- of the last round
        "result",      -- a battle::RESULT; 0: the player begins the fight again
        "teams[teamId stacks[tmplId lost:d startSlot]]",  -- those that have fought
        reply = false,
        push = {
            "playerExp:d",
            "heroExp[]:d",  -- for each team that the player has chosen
            "protect:d",    -- as in Combat_Start
            "prizes:drops",
        },
    },

    Combat_TinyRoundResult = { "Sends the log of a round, which the client compares with its own", push = {
        "unused",      -- 0
        "nextRound",   -- the round's number plus 1
        "lines[]:s?",
    } },
    Combat_RoundEnd = { "Sends the result of a round, which the client keeps for developers", push = {
        "round part",  -- chosen by the server
        "isAttackerOut:b attackers[tmplId amount:d]",
        "isDefenderOut:b defenders[tmplId amount:d]",
        "lines[]:s",   -- the round's log
    } },
    Combat_DebugCheckLog = { "Simulates the first round of a recorded fight, for developers",
        "pieces[]:s",         -- the record's text
        data = "lines[]:s",  -- the round's log
    },
}
