-- Tables of the lands: places, their guards, what they yield, and exploration.
return {
    landplace = { "worldmap/building", "A place on a land",
        "id name:s",           -- the name 0 isn't shown
        "buildingtype:s",      -- what it is: outpost, respoint (a field), monster (a lair), bootcamp, attrschool, brush (a tower) …
        "param",               -- the row of its type's table (worldmap/respoint/ …); a portal's land, a hermit's story, a lair's group
        "enemyDesc:s",         -- the line below its name in the tooltip
        "desc:s?",             -- what a mechanism says when the player uses it; missing: a general text
        "monsterId",           -- its guards (worldmap/monster/); 0: nobody guards it
        "action:n",            -- action points for a fight, and for each sweep of a lair
        "arrivalCondition",    -- checked when the player's marker arrives (condition/): its steps then run instead of the tooltip; 0: none
        "occupyCondition",     -- the same when the player attacks the place
        "firstDropList:t",     -- a lair's reward for the first victory
        "dropList:t",          -- a lair's reward for later victories and sweeps; what a hermit or a camp gives when it is taken
        "opens:t",             -- ids of passages that open when it is taken
        "isOpen",              -- 1: the player doesn't have to open it
        "losemsg:s? goto:t?",  -- after a defeat: what the popup says, and the steps that its button runs; only in other servers' tables
    },
    guards = { "worldmap/monster", "The guards of a place or a barrier",
        "level",                          -- only shown; the strength depends on the teams
        "team1 team2 team3 team4 team5",  -- the teams to beat (combatteam/); only the abyss has more than three
        "fieldId",                        -- the board of the fight (combatmap/)
        "heroExp playerExp",              -- experience for a victory
        "dropList:t",                     -- reward for taking the place
    },
    lairlimit = { "worldmap/mapmonsterlimit", "A group of lairs, the `param` of their places",
        "countLimit",  -- victories and sweeps a day, for the whole group
    },

    -- What places offer
    field = { "worldmap/respoint", "A resource field",
        "yieldType",              -- the currency
        "yield:n yieldPeriod:n",  -- the amount, and the seconds in which it grows by that much
        "dropList:t",             -- what the tooltip shows as the yield of a gathering before the player holds the field
        "gatherTime",             -- seconds for which a team is busy there
    },
    fieldpause = { "worldmap/respointcd", "The pause after gathering, by how often the field was gathered on that day",
        "cdtime",  -- seconds until its currency can be gathered again
    },
    mine = { "worldmap/ore.*", "A mine",
        "id",                           -- its place (worldmap/building/)
        "type",                         -- the currency
        "recoverAmount:n recoverTime",  -- the amount, and the seconds in which it grows by that much
    },
    outpost = { "worldmap/outpost", "An outpost that must be opened for a price, only in other servers' tables",
        "cost:t? openDesc:s? btnDesc:s?",  -- the price, and the texts of the popup and its button
    },
    camp = { "worldmap/bootcamp", "A mercenary camp",
        "soldierTmplId level",  -- the soldiers that it sells (soldiers/)
        "amount time",          -- how many there are at a time, and after how many seconds there are as many again; a day if missing
        "price:t",              -- costs of one soldier, by level
    },
    school = { "worldmap/attrschool", "A school: one lesson adds to the attributes of all heroes", "attack defence magic soldiers" },
    towerstage = { "worldmap/brush.*", "A stage of a tower, to be beaten one after another",
        "id",
        "enemyDesc:s level",  -- name and level in the list of stages
        "monsterId",          -- its guards (worldmap/monster/)
        "dropList:t",         -- reward for the first victory
    },
    chest = { "worldmap/maptreasureconst", "A chest on a land",
        "style",                 -- 0: the player gets everything; 1: chooses one of the rewards; 2: is asked first, and pays
        "costType costValue:n",  -- currency and price, only for style 2; 0: free
        "droptype1 dropparam1 dropamount1 droptype2 dropparam2 dropamount2 droptype3 dropparam3 dropamount3",
    },

    -- The order in which places are discovered
    reach = { "worldmap/reach.*", "A place that isn't hidden, in the order of the districts",
        "buildId",
        "behind",   -- the gate that must be open before the player can get there; 0: none
        "sight:n",  -- distance at which it comes out of the fog
    },
    circle = { "worldmap/transfer", "A land with its transfer circle, in the order of the lands",
        "mapId name:s",
        "buildId",  -- the circle, which the player holds as soon as the land opens
    },

    -- The exploration map. Positions are in points of the land's picture, from its lower left corner.
    explored = { "worldmap/explore.*", "A place that counts for exploring a land, with its small chest",
        "buildId",
        "icon:s",  -- the region of the picture that gets its colours when the place is held (icon/exploremap/mask…)
        "dropList:t",
    },
    exploredall = { "worldmap/explorereward", "The last chest of a land, when all places are held and their chests taken", "dropList:t" },
    exploremark = { "worldmap/explorepoint", "The mark of a place that the player doesn't hold yet", "buildId posx:n posy:n" },
    explorelair = { "worldmap/explorebox.monster", "A lair in the region of a place, shown once the place's chest is taken",
        "buildId posx:n posy:n",
        "headid:s",  -- the portrait (heros/)
    },
    explorechest = { "worldmap/explorebox", "The small chest of a place on the picture", "buildId posx:n posy:n monster:explorelair" },
}
