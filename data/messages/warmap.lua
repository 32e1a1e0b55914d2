-- The map of the country war: its cities, the player's fiefs, marching teams and events. The battles are in battles.lua.
return {
    War_Enter = { "Opens the map, or tells which part of it the player sees",
        "x:d y:d width:d height:d",  -- in points of the map's picture; all -1: opens the map
    },
    War_VisitCity = { "Asks for the holder of a city's seat", "cityId", reply = false },
    War_VisitJoinerArmy = { "Asks for another player's teams", "playerId" },
    War_MoveCity = { "Moves the player's residence to a city", "cityId", reply = false },

    War_ReqPublicBuild = { "Asks for the public buildings of a city", "cityId",
        reply = "fiefs",  -- number of players who have a fief there
    },
    War_BeCityPower = { "Founds a fief in a city", "playerId cityId",
        reply = "record[]:s",  -- the fight for the fief: pieces of a table as text; empty if there was none
    },
    War_GiveupCityPower = { "Gives up a fief for a part of the silver spent there", "cityId", reply = false },
    War_UpgradeCityBuilding = { "Upgrades a building on the player's fief, or donates to a public one", "playerId cityId",
        "tmplId",       -- a row of war/citybuild
        "toLimit:b?",  -- on a fief: buys all levels that the player's title allows
    },
    War_ClearBuildCd = { "Ends the player's cooldown for donations", "playerId" },
    War_TakeCityReward = { "Collects the yields of the player's fiefs", "playerId" },

    War_CityShadowCreate = { "Leaves a shadow of a team in a city", "playerId cityId",
        "pos",  -- the shadow's place in the city, from 1
        "teamId",
    },
    War_CityShadowDestroy = { "Removes a shadow of the player", "cityId pos" },

    -- In the war's tutorial, requests with "Guide" in their names replace the others.
    War_MoveArmy = { "Sends teams to cities on foot", "playerId countryId orders[teamId cityId]" },
    War_Guide_MoveArmy = { "Sends teams to cities on foot", "playerId countryId orders[teamId cityId]" },
    War_TransArmy = { "Teleports teams to a city", "playerId cityId teamIds[]" },
    War_Guide_TransArmy = { "Teleports teams to a city", "playerId cityId teamIds[]" },
    War_NoticeToPlayer_CityInBattle = { "Tells that a city is attacked where a busy team of the player is stationed", push = "teamId cityId" },
    War_MoveIn_NoticeCityInBattle = { "Sends teams to the defence of cities whose attack was reported while they were busy",
        "playerId countryId orders[teamId cityId]",
    },
    War_ReviveTeam = { "Revives a beaten team at once", "playerId teamId" },
    War_TeamTiredClear = { "Uses items that reduce a team's fatigue", "playerId teamId amount" },
    War_PathBreakClear = { "Sends a team against the barrier on a road", "playerId teamId pathKey" },
    War_PathBreakOpenAnima = { "Tells that the player has seen a barrier fall, and can pass it now", "warpathbreakId", reply = false },

    War_CityJewelTaken = { "Takes a jewel or a lucky bag from a city", "cityjewelId", reply = "prizes:drops" },
    War_WarHoly_ReqPlyScore = { "Asks for the ranking of the fight for the holy cities", reply = "players[playerId name:s score rank]" },
    War_WarHoly_SelfScoreRank = { "Tells the player's place in the fight for the holy cities", push = "score rank" },
    War_ViewActivityScore = { "Asks for the ranking of the countries' fight, the \"waractivityscorerank\" records", data = "" },
    War_DeclareWar = { "Lets the player's alliance declare war on a city", "cityId" },
    War_ImmigrantCity = { "Moves the player's castle into a city of the alliance",
        "playerId",  -- the sender
        "cityId",    -- 0: the player leaves their city
    },

    War_LostCityRank = { "Asks for a country's ranking of the fight for the lost cities, the \"lostdevoterank\" records",
        "countryId",  -- 0: the player's own
    },
}
