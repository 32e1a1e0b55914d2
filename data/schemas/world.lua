-- The lands. `buildId` is a place in a land, a row of worldmap/building/.
return {
    map = { "The player's position in the lands",
        "mapId",      -- the current land
        "posX posY",  -- position of the player's marker, from the lower left
        "inCity",     -- 1: in the player's city
        "food",       -- fill level of the ring around the heroes' button; 10000: full
    },
    mapOpen = { "A land that the player has reached",
        "mapId",
        "bonus",  -- a bit for each discovery chest taken; -1: all have been taken
        "treasure1 treasure2 treasure3 treasure4 treasure5 treasure6",  -- a bit for each treasure box taken, 31 in each column
    },
    mapfog = { "Fog that the player has cleared", "areaId",
        "fogval",  -- a bit for each cleared piece
    },
    building = { "A place that the player knows (worldmap/building/)",
        "tmplId",
        "status",  -- 1 held by the player, 2 the player can walk through it, 3 both
    },
    respoint = { "A field that the player holds or has held",
        "buildId",
        "teamId startTime",  -- the team that gathers there, and since when; 0: none
        "yield freshTime",   -- the yield that was waiting at that time; more has come since
        "gatherTimes",       -- how often the player has gathered there today; each time makes the next cooldown longer
    },
    unoccupytimes = { "Fields that the player has given up", "amount refreshTime" },
    bootcamp = { "A camp where the player recruits", "buildId",
        "amount freshTime",  -- soldiers on offer, and when they were last refilled
    },
    brush = { "A place with several guards, who are fought one after another", "buildId",
        "passLv",  -- number of guards that the player has beaten
    },
    ore = { "A mine (worldmap/ore)",
        "tmplId",
        "amount freshTime",  -- the amount at that time; more has come since
    },
    mapMonster = { "A lair whose monsters the player has beaten (worldmap/building/)",
        "tmplId",
        "deadTime",       -- when the monsters come back
        "isCanSaoDang",   -- 1: the player can defeat them without a fight
        "deadCount",      -- victories in a row; each delays the monsters' return further
    },
    mapMonsterLimit = { "Victories over lairs of one kind (worldmap/mapmonsterlimit)", "tmplId deadCount refreshTime" },
}
