-- The player's country in the war, and their war team.
return {
    War_VisitCountryOnce = { "Opens the country's panel" },
    War_VisitCountryWork = { "Returns the country's lords with their titles",
        reply = {
            "lords[playerId name:s level title devotion]",  -- `title`: its place among the titles of the country's level
        },
    },
    War_UpgradeWarTitle = { "Rises to the next title" },
    War_TakeWarTitleReward = { "Takes the daily reward for the player's title" },
    War_UpgradeChariot = { "Improves the player's chariots",
        "playerId",  -- the sender
        "kind",      -- 1: crossbow chariots, 2: siege chariots
    },

    -- ---- offices and their orders

    War_ServantFight = { "Fights for the throne", "teamIds[]",
        reply = {
            "result",       -- 0: the throne was free, 1: won, 2: lost
            "replay[]:s?",  -- the pieces of the fight's recording, if there was a fight
        },
    },
    War_ServantApply = { "Applies for a post" },
    War_ServantRequestApply = { "Opens the list of applicants for posts" },
    War_ServantAppoint = { "Gives a post to an applicant", "playerId",
        "postId",  -- war/warservant; 0: the player loses their post
    },
    Country_ChangeDesc = { "Changes the country's announcement", "text:s" },
    War_ServantSignCity = { "Marks a city as the country's target",
        "markedCityId",  -- the present target
        "cityId",        -- 0: removes the mark
    },
    War_ServantAssembleCity = { "Calls the country's armies to a city", "cityId" },
    War_ServantInspire = { "Inspires all armies of the country",
        "cityId",  -- the city from whose page the order is given
    },

    -- ---- the treasury

    WarCountryRes_TakenReq = { "Returns the lords whom the king can award",
        reply = {
            "lords[playerId name:s level devotion titleId]",  -- `titleId`: war/wartitle/
        },
    },
    WarCountryRes_Take = { "Awards resources of the treasury to a lord", "playerId",
        "awardId",  -- war/resourcetake/
    },
    WarBalance_FoodAllowance = { "Takes the food that weaker countries get" },

    -- ---- war teams: two players who fight for the same country in each season

    WarCamUnion_Create = { "Founds a war team", "name:s" },
    WarCamUnion_ReqUnion = { "Returns the war teams",
        reply = "teams[teamId name:s leaderName:s leaderLevel members hasApplied:b]",
    },
    WarCamUnion_Apply = { "Applies to join a war team", "teamId" },
    WarCamUnion_ReqApply = { "Returns the players who want to join the war team",
        reply = "applicants[playerId name:s level fightPower]",
    },
    WarCamUnion_Join = { "Accepts a player into the war team", "playerId" },
    WarCamUnion_Quit = { "Leaves the war team, or removes its other member",
        "memberId",  -- of the \"warcamunionplayer\" record
    },
}
