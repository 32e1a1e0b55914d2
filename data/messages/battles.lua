-- Battles for cities of the country war, and fights for a city's seat. A `record` is a fight's table as text, sent in pieces.
return {
    -- In the war's tutorial, requests with "Guide" in their names replace the others.
    War_CityBattleEnter = { "Begins to watch a city's battle", "cityId" },
    War_Guide_CityBattleEnter = { "Begins to watch a city's battle", "cityId" },
    War_CityBattleLeave = { "Stops watching the battle" },
    War_CityBattleWatchCombat = { "Begins or stops to watch the present fight of the battle", "begins:b" },
    War_Guide_CityBattleWatchCombat = { "Begins or stops to watch the present fight of the battle", "begins:b" },
    War_PushWatchCombat = { "Tells that two teams fight in the battle that the player watches",
        push = {
            "battleId cityId",
            "attackerId defenderId",  -- two \"warbattleteam\"
            "startTime:d record[]:s",
        },
    },
    War_BattleTeamDrop = { "Tells what a team has won in a fight of the battle",
        push = {
            "battleTeamId",
            "winTimes",  -- its wins in a row
            "prizes:drops",
        },
    },

    -- At a city's gate
    War_SeeScreen = { "Asks how often a part of the attackers' line at a gate has changed",
        "screen",   -- the part's number, from 1
        "changes",  -- the number of changes that the client knows
        reply = false, push = "screen changes",
    },
    War_ReqAutoBattle = { "Lets the player's teams at a gate ask for their turns automatically, or stops this", "playerId cityId" },
    War_ReqInBattleList = { "Asks for a team's turn to fight the guards of a gate", "playerId cityId wararmyId" },
    War_Assasin = { "Sends a team against the next guards of a gate at once", "playerId teamId",
        "battleId",  -- the \"warcitygatebattle\"
        reply = {
            "unused",  -- 0
            "record[]:s",
        },
    },
    War_PushBattleResult = { "Tells how a team's attack on the guards of a gate has ended",
        push = {
            "unused",  -- 0
            "battleTeamId",
            "result",  -- 1 won, 2 lost
            "devote",  -- the devotion that the player has earned
        },
    },

    War_CastellanFight = { "Challenges the holder of a city's seat", "playerId cityId",
        "teamIds[]?",  -- if left out, all teams fight
        reply = false,
        push = "refusal:s",  -- sent when the fight is over: why there was none, or \"\"
    },
    War_CastellanFightConfirm = { "Asks for the record of the player's latest fight for a city's seat, or deletes it", "cityId watches:b",
        reply = "fields[path:s type value:s]?",  -- if the player watches. `path` is like atkTeam.[1].level, `type` 1 for a number, 2 a text, 3 a boolean, 4 a table
    },
}
