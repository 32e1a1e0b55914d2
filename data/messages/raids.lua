-- Raids on other lords' castles, and the defence of the player's own. A `playerId` is the sender.
return {
    Raid_Investigate = { "Sends a spy to a castle", "playerId",
        "targetId",  -- a \"raidtarget\", or the opponent's id in a \"raidgroup\"
    },
    Raid_InvestigateRobot = { "Sends a spy to a castle of nobody", "playerId targetId" },
    Raid_PrepareDispatch = { "Asks for the castle of an opponent as a \"raidtarget\"", "playerId",
        "opponentId opponentType",  -- of the \"raidgroup\"
    },
    Raid_Dispatch = { "Sends teams to raid a castle", "playerId",
        "targetId",           -- a \"raidtarget\"
        "team1 team2 team3",  -- 0: none
    },
    Raid_AssistDispatch = { "Sends a team to an ally's raid", "playerId teamId",
        "invitationId",  -- a \"guildraidinvite\"
    },

    Raid_SetDefenceTeam = { "Puts a team at a place on the player's wall", "playerId",
        "pos",     -- from 1
        "teamId",  -- 0: leaves the place empty
    },
    Raid_SetProtect = { "Protects the player's castle from raids for some hours, or ends that", "playerId",
        "isOn:b",
    },
    Raid_AssistDefend = { "Sends a team to an ally's wall", "playerId teamId",
        "invitationId",  -- a \"guildraiddefinvite\"
    },

    Mgr_Raid = { "Tells that the story about raids has begun", reply = false },
}
