-- Tables of the arena, the abyss and raids.
return {
    arena = { "arena/arena", "An arena for lords of similar levels",
        "name:s playerLv",                -- the lowest level
        "combatTeamAmt",                  -- teams that fight on each side
        "combatFieldId combatMaxTime:n",  -- board (combatmap/), and seconds of a round
    },
    arenaconfig = { "arena/arenaconfig", "Settings of the arena",
        "systemshow",  -- scripts can read it, the game doesn't use it
    },
    arenafight = { "arena/arenafightscore.*", "What a fight of a run brings, by medal",
        "grpId fightCount",    -- the medal (arena/arenascoregroup) at the start of the run, and the number of the fight
        "winScore loseScore",  -- score after a victory, and after a run that ends with a defeat (below 0)
        "winDropList:t",       -- the screen expects coin first, then food
    },
    arenaretry = { "arena/arenafightrestart", "The price of repeating a lost fight",
        "restartCount",                    -- the day's repetition from which it is valid
        "costType costParam costValue:n",  -- the price must be in diamonds
    },
    arenabuff = { "arena/arenafightbuffs", "Help that can be bought for one fight",
        "id costvalue:n",     -- price in crystals
        "skillId skillLv:n",  -- (skills/)
    },
    arenaweekbuff = { "arena/arenaweekbuffs", "A skill for the week; each lord gets one of them (skills/)", "skillId skillLv" },
    medal = { "arena/arenascoregroup", "A medal of the arena",
        "id name:s",
        "score:n",  -- the lowest score
        "icon",     -- number of its picture
    },
    medalreward = { "arena/arenascoregroupreward.*", "What a medal brings",
        "grpId",            -- the medal
        "enterDropList:t",  -- when a player reaches it, once a week
        "endDropList:t",    -- at the end of each week
    },
    arenaplace = { "arena/arenarankreward.*", "The week's reward for places in the ranking",
        "rank",  -- the first place that gets it; the last one is before the next row
        "dropList:t",
    },

    abyss = { "abyss/abyss", "A tier of the abyss",
        "id name:s icon:s",
        "warLevel",    -- the war level that opens it; during that season its rewards are higher
        "dropList:t",  -- reward for beating all layers
    },
    abysslayer = { "abyss/abysslayer.*", "A layer of a tier",
        "layer name:s level",
        "monsterId",          -- its guards (worldmap/monster/)
        "fieldId maxTime:n",  -- board (combatmap/), and seconds of the fight
        "dropList:t",         -- reward for the victory
        "quickDropList:t",    -- added to it in the season of the tier's war level
    },

    spyprice = { "raid/investigatecost", "The price of spying on a castle",
        "playerLv",  -- the level of the castle's owner from which it is valid
        "cost:t",
    },
}
