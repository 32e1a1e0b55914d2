-- Types of soldiers, and their training.
return {
    Soldier_Buy = { "Unlocks a type of soldiers", "tmplId" },
    Soldier_LevelUpgrade = { "Raises a type of soldiers by a level", "tmplId" },
    Soldier_StarUpgrade = { "Raises a type of soldiers by a star", "tmplId" },
    Soldier_Reset = { "Resets a type of soldiers and refunds its upgrades", "tmplId",
        "byLevel:b",  -- resets the level; otherwise the stars
    },
    Soldier_UnitedSkill = { "Raises a united skill of a type of soldiers by a level", "tmplId pos" },

    Soldier_Build = { "Trains soldiers", "tmplId amount",
        "unused?",  -- always 0
    },
    Soldier_Accele = { "Finishes a training for the price of the remaining time", "trainsoldierId" },
    Soldier_InstantBuild = { "Finishes or cancels a training", "trainsoldierId",
        "finishNow:b",  -- for the price of the whole training time; otherwise the soldiers' price is refunded
    },

    Team_HomeSoldierUpLv = { "Raises soldiers in reserve to the level of their type", "homesoldierId amount" },
    Team_SoldierUpLv = { "Raises a team's soldiers to the level of their type", "teamId tmplId" },
}
