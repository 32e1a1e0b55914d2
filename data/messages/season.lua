-- The war's seasons: joining and leaving them, the tutorial, and what a season gives to each player.
return {
    -- ---- joining and leaving

    War_SelectCountryInfo = { "Updates the countries' records before the player chooses one", data = {} },
    War_SelectCountry = { "Joins the war for a country",
        "playerId",   -- the sender
        "countryId",  -- 0: the server chooses one
    },
    War_WaitPlayerAmount = { "Tells when a player who waits for the next season gets a country",
        data = { "waiting? playing?",  -- numbers of players
            "resumeTime?",             -- 0: unknown
        },
    },
    Base_ClientChangeDsData = { "Notes that the player has seen the last season's result", reply = false,
        "tag:s recordId column:s value",  -- \"dsplayerinfo\", the record's id, \"warResult\", 0
    },
    Base_ClientChangeData = { "Notes that the player has seen the beginning of a season", reply = false,
        "tag:s recordId column:s value",  -- \"player\", the record's id, \"warCount\", the number of seasons
    },
    War_Leave = { "Stops watching the war map" },
    War_Frist_OpenView = { "Notes that the player has seen the season's target", reply = false },
    War_SeasonEscape = { "Leaves the season before its end" },
    WarCam_UpgradeWarLevel = { "Rises to the next war level with the next season" },

    -- ---- the tutorial

    WarGuide_Start = { "Begins to defend the capital" },
    WarGuide_End = { "Ends the defence of the capital, which is won" },
    War_Guide_OverCameraGuide = { "Notes that the player has seen which city to attack", reply = false },
    War_Guide_DispatchNpcArmy = { "Asks for help, since the player attacks the first large city" },
    War_Guide_OverWarGuide = { "Abandons the tutorial",
        "reason",  -- 1: the player knows the war, or the season is too old
    },
    War_Guide_StartWatch = { "Begins the introduction of the countries" },
    War_Guide_OverWatch = { "Ends the introduction of the countries" },

    -- ---- devotion and tasks

    War_ReqDevoteRank = { "Returns the lords who have earned the most devotion today", reply = {
        "lords[playerId name:s level devotion leaders[heroTmplId star]]",  -- `leaders`: the heroes of the lord's teams
    } },
    War_ReqTotalDevoteRank = { "Returns the lords who have earned the most devotion in this season",
        reply = "lords[playerId name:s level devotion]",
    },
    War_WarTaskTakeReward = { "Takes the reward for a task of the season",
        "taskTmplId",  -- war/wartask/
    },
    War_ForceBonusTake = { "Takes the reward for the force of the player's country" },

    -- ---- the treasure hunt

    War_WarTreasure_GetTreasure = { "Opens a box of the treasure hunt",
        "isLarge:b",  -- otherwise the small one in a city
    },
    War_WarTreasure_ConfirmRefreshTreasure = { "Answers whether an uncollected box moves to another city",
        "stays:b", reply = false,
    },
    War_WarTreasure_Wish = { "Takes the daily wish",
        "offerIds[]",  -- four of the \"Treasure\" records
    },
    War_WarTreasure_Refresh = { "Buys other offers for the daily wish",
        "playerId",  -- the sender
        reply = false,
    },
}
