-- The lord's own lands: places, monsters and treasures. A `buildId` is a row of worldmap/building/.
return {
    Map_InCity = { "Tells that the player has entered the city, or left it for the lands", "inCity:b", reply = false },
    Map_PosMove = { "Tells where the player has gone on a land, to discover what is near", "x y mapId", reply = false },
    Map_ChangeFog = { "Clears fog from a land",
        "areaId",
        "fogval",  -- all cleared pieces of the area, one bit for each
        reply = false,
    },
    Building_Discover = { "Reveals a place", "buildId" },
    Building_Transfer = { "Travels to another land",
        "buildId",  -- a transfer circle that the player holds, or a portal
    },

    Building_Occupy = { "Takes a place, after a fight if it has guards", "buildId" },
    Building_OutpostOpen = { "Pays for opening the way behind an outpost", "buildId" },
    Building_AttrSchoolCombat = { "Learns what a school teaches all heroes", "buildId" },
    Building_BrushCombat = { "Fights for a stage of a tower", "buildId",
        "stage",  -- from 1
    },
    Building_BootCampBuy = { "Recruits soldiers in a camp", "buildId",
        "amount",  -- 0: only updates how many the camp offers
    },
    Building_OreCollect = { "Empties a mine",
        "tmplId",  -- a row of worldmap/ore/
        "amount", reply = false,
    },

    Building_ReplaceOccupy = { "Takes a field and gives up another one, since the player can't hold more", "buildId",
        "givenUp",  -- the other field's `buildId`
    },
    Building_GiveUpOccupy = { "Gives up a field", "buildId" },
    Building_CurrencyGather = { "Gathers what all fields yield of a currency", "currency" },
    Building_CurrencyGatherAccel = { "Ends the pause after gathering, for gold" },
    Building_ResPointAccel = { "Lets a team finish its work on a field at once, for gold", "buildId" },
    Building_ResPointCancel = { "Calls a team back from a field", "buildId", reply = false },
    Building_ResPointCollect = { "Collects what a team has gathered on a field", "buildId" },

    Map_Monster = { "Fights against the monsters of a lair", "buildId" },
    Map_MonsterSaoDangPrepare = { "Asks what a sweep of a lair brings", "buildId",
        reply = "heroExp:d",  -- for each sweep
    },
    Map_MonsterSaoDang = { "Sweeps a lair, which is a victory without a fight", "buildId",
        "times",  -- 1 or 3
        reply = "sweeps[prizes:drops]",
    },

    Map_CollectTreasureBox = { "Opens a treasure box on a land",
        "tmplId",  -- a row of worldmap/maptreasureconst/
        "choice",  -- the position of the reward in the box's list, if the player may choose; otherwise 0
        reply = false,
    },
    Map_TakeDiscoveryBonus = { "Opens a chest for the exploration of a land", "mapId",
        "chest",  -- the place's position in worldmap/explore/, or -1 for the last chest, which needs all others
    },
}
