-- The player's city and its tavern.
return {
    Home_BuildingUpgrade = { "Builds or upgrades a building", "tmplId",
        "finishNow:b",    -- finishes the current upgrade for gold; otherwise begins one
        "levelAndPlace",  -- the next level + 65536 * the building queue's place (from 1; 0: any)
    },
    Home_BuyWorker = { "Buys a place in the building queue" },
    Home_BuyTrainer = { "Buys a place in the training queue" },
    Home_CollectAll = { "Collects the yields of the city and of the fields",
        reply = "cityYields[currency amount:d] fieldYields[currency amount:d]",
    },

    Home_Tavern = { "Recruits heroes",
        "style",   -- 2: for crystal; 3: for gold
        "amount",  -- 1 or 10
        data = "heroLevel prizes:drops",
    },
}
